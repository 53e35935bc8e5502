package com.cv.vodariro;

import java.io.File;
import java.io.IOException;
import java.nio.channels.FileChannel;
import java.nio.file.Files;
import java.nio.file.Path;
import java.nio.file.StandardCopyOption;
import java.nio.file.StandardOpenOption;

/** Where the shell keeps its files: the same folder that the engine writes to. */
final class Folders {
    static final Path DATA = data();

    private Folders() {}

    private static Path data() {
        String given = environment("VODARIRO_DATA");
        if (given != null) {
            return Path.of(given);
        }
        String shared = environment("XDG_DATA_HOME");
        if (shared != null) {
            return Path.of(shared, "vodariro");
        }
        String home = environment("HOME");
        return Path.of(home != null ? home : System.getProperty("user.home"), ".local", "share",
                "vodariro");
    }

    /** A file that ships with the game. */
    static Path resource(String name) {
        String given = environment("VODARIRO_RESOURCES");
        if (given != null) {
            return Path.of(given, name).toAbsolutePath();
        }
        String library = System.getProperty("vodariro.library");
        Path folder = library != null ? Path.of(library).toAbsolutePath().getParent()
                : Path.of(System.getProperty("java.library.path").split(File.pathSeparator, 2)[0]);
        return folder.resolve("Resources").resolve(name).toAbsolutePath();
    }

    private static String environment(String name) {
        String value = System.getenv(name);
        return value == null || value.isEmpty() ? null : value;
    }

    interface Work {
        void run() throws IOException;
    }

    /** While no other game on this folder does the same. For the main thread, not to be nested. */
    static void alone(Work work) throws IOException {
        Files.createDirectories(DATA);
        try (FileChannel channel = FileChannel.open(DATA.resolve("lock"),
                StandardOpenOption.CREATE, StandardOpenOption.WRITE)) {
            lock(channel);
            work.run();
        }
    }

    private static void lock(FileChannel channel) {
        try {
            channel.lock();
        } catch (IOException unsupported) {
            // Some network folders know no locks; a game on its own needs none.
        }
    }

    /** Whole or not at all, even when the process is killed meanwhile. Only the user may read it. */
    static void write(Path file, byte[] content) throws IOException {
        Files.createDirectories(file.getParent());
        Path fresh = Files.createTempFile(file.getParent(), file.getFileName().toString(), ".new");
        try {
            Files.write(fresh, content);
            Files.move(fresh, file, StandardCopyOption.ATOMIC_MOVE);
        } finally {
            Files.deleteIfExists(fresh);
        }
    }
}
