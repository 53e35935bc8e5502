package com.cv.vodariro;

import java.io.File;
import java.io.IOException;
import java.nio.channels.FileChannel;
import java.nio.channels.FileLock;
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
    private static final long LAST_WAIT_NANOS = 5_000_000_000L;
    private static final long LOCK_LOOK_NANOS = 500_000;
    /** Places in the lock file. */
    private static final int FOLDER = 0;
    private static final int TURN = 1;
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

    /** While no other game on this folder does the same. Not to be nested. */
    static void alone(Work work) throws IOException {
        alone(work, isHeldUp ? 0 : LOCK_WAIT_NANOS);
    }

    /** For the end of the game, after which there is no other try. */
    static void aloneAtLast(Work work) throws IOException {
        alone(work, LAST_WAIT_NANOS);
    }

    private static synchronized void alone(Work work, long patience) throws IOException {
        Files.createDirectories(DATA);
        try (FileChannel channel = FileChannel.open(DATA.resolve("lock"),
                StandardOpenOption.CREATE, StandardOpenOption.WRITE)) {
            lock(channel, System.nanoTime() + patience);
            work.run();
        }
    }

    /**
     * A game that stores steadily would take the lock again before anybody sees it free. Whoever
     * holds the turn is the next, so it has to queue up.
     */
    private static void lock(FileChannel channel, long deadline) throws IOException {
        FileLock turn = lock(channel, TURN, deadline);
        lock(channel, FOLDER, deadline);
        if (turn != null) {
            turn.release();
        }
        isHeldUp = false;
    }

    /** Null where locks are unknown, as in some network folders; a game on its own needs none. */
    private static FileLock lock(FileChannel channel, int place, long deadline)
            throws IOException {
        while (true) {
            FileLock lock;
            try {
                lock = channel.tryLock(place, 1, false);
            } catch (IOException unsupported) {
                return null;
            }
            if (lock != null) {
                return lock;
            }
            // A game that was stopped in the middle of it would hold up all others.
            isHeldUp = System.nanoTime() >= deadline;
            if (isHeldUp) {
                throw new IOException("Another game doesn't let go of the folder");
            }
            LockSupport.parkNanos(LOCK_LOOK_NANOS);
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
