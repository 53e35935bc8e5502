package com.cv.vodariro;

import java.io.IOException;
import java.nio.ByteBuffer;
import java.nio.charset.StandardCharsets;
import java.nio.file.Files;
import java.nio.file.Path;
import java.security.GeneralSecurityException;
import java.security.SecureRandom;
import java.util.Base64;
import java.util.regex.Pattern;
import javax.crypto.Cipher;
import javax.crypto.spec.GCMParameterSpec;
import javax.crypto.spec.SecretKeySpec;

/** Encrypts the players' passwords in the store, under a key that only this user can read. */
final class Secret {
    private static final Pattern PASSWORD_KEYS =
            Pattern.compile("KW_DATA_(TEMP_KEY|QUICK_REG_KEY|SAVE_KEY_-?\\d+_-?\\d+)");
    private static final int KEY_BYTES = 32;
    private static final int VECTOR_BYTES = 12;
    private static final int TAG_BITS = 128;
    private static final SecureRandom RANDOM = new SecureRandom();

    private static SecretKeySpec key;

    private Secret() {}

    static boolean isSecret(String storageKey) {
        return PASSWORD_KEYS.matcher(storageKey).matches();
    }

    static String encrypt(String storageKey, String value) {
        if (value.isEmpty()) {
            return value;
        }
        byte[] vector = new byte[VECTOR_BYTES];
        RANDOM.nextBytes(vector);
        try {
            byte[] encrypted = cipher(Cipher.ENCRYPT_MODE, storageKey, vector)
                    .doFinal(value.getBytes(StandardCharsets.UTF_8));
            return Base64.getEncoder().encodeToString(
                    ByteBuffer.allocate(vector.length + encrypted.length)
                            .put(vector).put(encrypted).array());
        } catch (GeneralSecurityException failure) {
            // A password that can't be protected is not kept.
            Guard.report("A password can't be stored", failure);
            return "";
        }
    }

    /** Null for a value that was not encrypted here under this key. */
    static String decrypt(String storageKey, String value) {
        if (value.isEmpty()) {
            return null;
        }
        try {
            byte[] bytes = Base64.getDecoder().decode(value);
            byte[] vector = new byte[VECTOR_BYTES];
            ByteBuffer.wrap(bytes).get(vector);
            byte[] text = cipher(Cipher.DECRYPT_MODE, storageKey, vector)
                    .doFinal(bytes, VECTOR_BYTES, bytes.length - VECTOR_BYTES);
            return new String(text, StandardCharsets.UTF_8);
        } catch (GeneralSecurityException | RuntimeException foreign) {
            Guard.report("A stored password can't be read", foreign);
            return null;
        }
    }

    /** Bound to its place in the store: a value copied to another key doesn't decrypt. */
    private static Cipher cipher(int mode, String storageKey, byte[] vector)
            throws GeneralSecurityException {
        Cipher cipher = Cipher.getInstance("AES/GCM/NoPadding");
        cipher.init(mode, key(), new GCMParameterSpec(TAG_BITS, vector));
        cipher.updateAAD(storageKey.getBytes(StandardCharsets.UTF_8));
        return cipher;
    }

    private static SecretKeySpec key() {
        if (key == null) {
            key = new SecretKeySpec(keyBytes(Folders.DATA.resolve("storage.key")), "AES");
        }
        return key;
    }

    private static byte[] keyBytes(Path file) {
        byte[] fresh = new byte[KEY_BYTES];
        RANDOM.nextBytes(fresh);
        try {
            if (!holdsKey(file)) {
                Folders.alone(() -> {
                    if (!holdsKey(file)) {
                        Folders.write(file, fresh);
                    }
                });
            }
            return Files.readAllBytes(file);
        } catch (IOException failure) {
            Guard.report("Passwords will be forgotten with the end of the game", failure);
            return fresh;
        }
    }

    private static boolean holdsKey(Path file) throws IOException {
        return Files.exists(file) && Files.size(file) == KEY_BYTES;
    }
}
