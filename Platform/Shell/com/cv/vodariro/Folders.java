package com.cv.vodariro;

import java.io.File;
import java.io.IOException;
import java.nio.channels.FileChannel;
import java.nio.file.DirectoryIteratorException;
import java.nio.file.DirectoryStream;
import java.nio.file.Files;
import java.nio.file.Path;
import java.nio.file.StandardCopyOption;
import java.nio.file.StandardOpenOption;
import java.time.Instant;
import java.util.concurrent.locks.LockSupport;

/** Where the shell keeps its files: the same folder that the engine writes to. */
final class Folders {
    static final Path DATA = data();

    private static final String UNFINISHED = ".new";
    private static final long LOCK_WAIT_NANOS = 200_000_000;
    private static boolean isHeldUp;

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

    private static void lock(FileChannel channel) throws IOException {
        long deadline = System.nanoTime() + (isHeldUp ? 0 : LOCK_WAIT_NANOS);
        while (!isLocked(channel)) {
            // A game that was stopped in the middle of it would hold up all others.
            isHeldUp = System.nanoTime() >= deadline;
            if (isHeldUp) {
                throw new IOException("Another game doesn't let go of the folder");
            }
            LockSupport.parkNanos(LOCK_WAIT_NANOS / 20);
        }
        isHeldUp = false;
    }

    private static boolean isLocked(FileChannel channel) {
        try {
            return channel.tryLock() != null;
        } catch (IOException unsupported) {
            // Some network folders know no locks; a game on its own needs none.
            return true;
        }
    }

    /** What writers left behind that were killed. Those at work now are younger. */
    static void clearLeftovers() {
        Instant old = Instant.now().minusSeconds(60);
        try (DirectoryStream<Path> leftovers = Files.newDirectoryStream(DATA, "*" + UNFINISHED)) {
            for (Path file : leftovers) {
                if (Files.getLastModifiedTime(file).toInstant().isBefore(old)) {
                    Files.deleteIfExists(file);
                }
            }
        } catch (IOException | DirectoryIteratorException nothingToClear) {
            // The first start has no folder yet.
        }
    }

    /** Whole or not at all, even when the process is killed meanwhile. Only the user may read it. */
    static void write(Path file, byte[] content) throws IOException {
        Files.createDirectories(file.getParent());
        Path fresh = Files.createTempFile(file.getParent(), file.getFileName().toString(),
                UNFINISHED);
        try {
            // On the disk first: after a power cut the new name could stand for an empty file.
            Files.write(fresh, content, StandardOpenOption.WRITE, StandardOpenOption.SYNC);
            Files.move(fresh, file, StandardCopyOption.ATOMIC_MOVE);
        } finally {
            Files.deleteIfExists(fresh);
        }
    }
}
