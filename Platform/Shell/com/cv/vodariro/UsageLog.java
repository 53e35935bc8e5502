package com.cv.vodariro;

import java.io.IOException;
import java.nio.file.Files;
import java.nio.file.Path;
import java.nio.file.StandardCopyOption;
import java.nio.file.StandardOpenOption;
import java.time.LocalDateTime;
import java.time.temporal.ChronoUnit;

/** The game's usage reports. No service takes them on a desktop, so they stay in a local file. */
final class UsageLog {
    private static final long LARGEST_BYTES = 1 << 20;

    private UsageLog() {}

    /**
     * The account is "id;level;area;name;sex", and the id may be the machine's network address.
     * Whoever reads the file needn't know who plays: only the level goes there.
     */
    static void writePlayer(String account) {
        write("player", "level " + account.split(";")[1]);
    }

    static void write(String kind, String... values) {
        Path file = Folders.DATA.resolve("usage.log");
        String line = LocalDateTime.now().truncatedTo(ChronoUnit.SECONDS) + "\t" + kind + "\t"
                + String.join("\t", values) + "\n";
        try {
            Files.createDirectories(Folders.DATA);
            if (Files.exists(file) && Files.size(file) > LARGEST_BYTES) {
                Files.move(file, Folders.DATA.resolve("usage.old.log"),
                        StandardCopyOption.REPLACE_EXISTING);
            }
            Files.writeString(file, line, StandardOpenOption.CREATE, StandardOpenOption.APPEND);
        } catch (IOException failure) {
            Guard.report("A usage report can't be written", failure);
        }
    }
}
