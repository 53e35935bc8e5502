package com.cv.vodariro;

import java.io.ByteArrayOutputStream;
import java.io.IOException;
import java.io.StringReader;
import java.nio.charset.StandardCharsets;
import java.nio.file.Files;
import java.nio.file.NoSuchFileException;
import java.nio.file.Path;
import java.nio.file.StandardCopyOption;
import java.nio.file.attribute.BasicFileAttributes;
import java.util.LinkedHashMap;
import java.util.List;
import java.util.Map;
import java.util.Properties;
import java.util.function.Supplier;
import java.util.function.UnaryOperator;

/**
 * A key-value store in one file. Every change is in the file before the call returns, since the
 * next thing may be the end of the process. Games that run side by side share the file: each reads
 * what the others have written, and adds its changes to that.
 */
final class Storage {
    static final Storage FIRST;
    /** Keeps what has to outlive the first. */
    static final Storage SECOND;

    static {
        Folders.clearLeftovers();
        FIRST = new Storage("storage.properties");
        SECOND = new Storage("device.properties");
        Background.atTheEnd(() -> {
            FIRST.finish();
            SECOND.finish();
        });
    }

    private static final String FIRST_LINE = "values";
    private static final String LAST_LINE = "#end\n";
    private static final String NUMBER = "int/";
    private static final String TEXT = "text/";
    /** Every change writes the whole file, and what a server says may be as long as it likes. */
    private static final int LONGEST_TEXT = 1 << 14;

    private final Path file;
    private Properties values = new Properties();
    /** The file that was read or written here last; another game replaces it by a new one. */
    private List<Object> known;
    /** Makes a value's new text of its old one, by key; null is none. */
    private final Map<String, UnaryOperator<String>> unsaved = new LinkedHashMap<>();

    private Storage(String name) {
        file = Folders.DATA.resolve(name);
        refresh();
    }

    private void refresh() {
        try {
            List<Object> current = identity();
            if (current.equals(known)) {
                return;
            }
            values = parse(Files.readString(file, StandardCharsets.ISO_8859_1));
            known = current;
        } catch (NoSuchFileException firstStart) {
            // Nothing is stored yet.
        } catch (IOException | IllegalArgumentException damaged) {
            Guard.report(file.getFileName() + " can't be read and is set aside", damaged);
            setAside();
        }
    }

    /** A file that is cut off, or zeroed by a power cut, would pass for one with fewer values. */
    private static Properties parse(String content) throws IOException {
        boolean isWhole = content.startsWith("#" + FIRST_LINE) ? content.endsWith(LAST_LINE)
                : content.startsWith("#"); // as it was written before the lines were introduced
        if (!isWhole) {
            throw new IOException("It is not whole");
        }
        Properties found = new Properties();
        found.load(new StringReader(content));
        return found;
    }

    /** Who reads doesn't wait for the folder's lock: files are replaced as a whole. */
    private synchronized String read(String key) {
        try {
            if (!identity().equals(known)) {
                refresh();
                apply();
            }
        } catch (IOException noFile) {
            // Then this game's own values hold.
        }
        return values.getProperty(key);
    }

    private List<Object> identity() throws IOException {
        BasicFileAttributes attributes = Files.readAttributes(file, BasicFileAttributes.class);
        return List.of(attributes.fileKey(), attributes.lastModifiedTime());
    }

    private void setAside() {
        try {
            Files.move(file, file.resolveSibling(file.getFileName() + ".damaged"),
                    StandardCopyOption.REPLACE_EXISTING);
        } catch (IOException failure) {
            Guard.report(file.getFileName() + " can't be set aside", failure);
        }
    }

    void putInt(String key, int value) {
        put(NUMBER + key, Integer.toString(value));
    }

    int getInt(String key) {
        try {
            String value = read(NUMBER + key);
            return value == null ? 0 : Integer.parseInt(value);
        } catch (NumberFormatException editedByHand) {
            return 0;
        }
    }

    void putText(String key, String value) {
        if (key.length() + value.length() > LONGEST_TEXT) {
            System.err.println("A text is too long to be stored");
            return;
        }
        put(TEXT + key, Secret.isSecret(key) ? Secret.encrypt(key, value) : value);
    }

    /** Null when there is none. */
    String getText(String key) {
        String value = read(TEXT + key);
        return value != null && Secret.isSecret(key) ? Secret.decrypt(key, value) : value;
    }

    /** For what is made once: when two games begin at the same time, both get the first one's. */
    String getTextOrPut(String key, Supplier<String> source) {
        if (getText(key) == null) {
            String fresh = source.get();
            change(Map.of(TEXT + key, stored -> stored != null ? stored : fresh));
        }
        return getText(key);
    }

    void remove(String key) {
        change(Map.of(NUMBER + key, stored -> null, TEXT + key, stored -> null));
    }

    private void put(String key, String value) {
        change(Map.of(key, stored -> value));
    }

    private synchronized void change(Map<String, UnaryOperator<String>> changes) {
        boolean isLate = !unsaved.isEmpty();
        unsaved.putAll(changes);
        try {
            Folders.alone(() -> saveChanges(isLate));
        } catch (IOException failure) {
            if (!isLate) {
                Guard.report(file.getFileName() + " can't be written now and is tried again",
                        failure);
            }
            apply();
        }
    }

    /** Changes that had to wait are made again to what other games have written meanwhile. */
    private void saveChanges(boolean isLate) throws IOException {
        refresh();
        if (apply() || isLate) {
            save();
        }
        unsaved.clear();
    }

    /** Says whether it made a difference. */
    private boolean apply() {
        Object before = values.clone();
        unsaved.forEach((key, change) -> values.compute(key,
                (same, stored) -> change.apply((String) stored)));
        return !values.equals(before);
    }

    private synchronized void finish() {
        if (!unsaved.isEmpty()) {
            try {
                Folders.aloneAtLast(() -> saveChanges(true));
            } catch (IOException failure) {
                Guard.report(file.getFileName() + " has lost the last changes", failure);
            }
        }
    }

    private void save() throws IOException {
        ByteArrayOutputStream content = new ByteArrayOutputStream();
        values.store(content, FIRST_LINE);
        content.writeBytes(LAST_LINE.getBytes(StandardCharsets.ISO_8859_1));
        Folders.write(file, content.toByteArray());
        known = identity();
    }
}
