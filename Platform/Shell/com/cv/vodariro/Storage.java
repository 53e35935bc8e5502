package com.cv.vodariro;

import java.io.ByteArrayOutputStream;
import java.io.IOException;
import java.io.InputStream;
import java.nio.file.Files;
import java.nio.file.NoSuchFileException;
import java.nio.file.Path;
import java.nio.file.StandardCopyOption;
import java.util.Properties;

/**
 * A key-value store in one file. Every change is in the file before the call returns, since the
 * next thing may be the end of the process; reading costs no file access.
 */
final class Storage {
    static final Storage FIRST = new Storage("storage.properties");
    /** Keeps what has to outlive the first. */
    static final Storage SECOND = new Storage("device.properties");

    private static final String NUMBER = "int/";
    private static final String TEXT = "text/";

    private final Path file;
    private final Properties values = new Properties();

    private Storage(String name) {
        file = Folders.DATA.resolve(name);
        try (InputStream input = Files.newInputStream(file)) {
            values.load(input);
        } catch (NoSuchFileException firstStart) {
            // Nothing is stored yet.
        } catch (IOException | IllegalArgumentException damaged) {
            Guard.report(name + " can't be read and is set aside", damaged);
            setAside();
        }
    }

    private void setAside() {
        values.clear();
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
            return Integer.parseInt(values.getProperty(NUMBER + key, "0"));
        } catch (NumberFormatException editedByHand) {
            return 0;
        }
    }

    void putText(String key, String value) {
        put(TEXT + key, Secret.isSecret(key) ? Secret.encrypt(key, value) : value);
    }

    /** Null when there is none. */
    String getText(String key) {
        String value = values.getProperty(TEXT + key);
        return value != null && Secret.isSecret(key) ? Secret.decrypt(key, value) : value;
    }

    void remove(String key) {
        boolean number = values.remove(NUMBER + key) != null;
        boolean text = values.remove(TEXT + key) != null;
        if (number || text) {
            save();
        }
    }

    private void put(String key, String value) {
        if (!value.equals(values.setProperty(key, value))) {
            save();
        }
    }

    private void save() {
        ByteArrayOutputStream content = new ByteArrayOutputStream();
        try {
            values.store(content, null);
            Folders.write(file, content.toByteArray());
        } catch (IOException failure) {
            Guard.report(file.getFileName() + " can't be written", failure);
        }
    }
}
