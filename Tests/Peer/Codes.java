package com.cv.vodariro.peer;

import java.nio.charset.Charset;
import java.nio.charset.StandardCharsets;
import java.security.GeneralSecurityException;
import java.security.MessageDigest;
import java.security.SecureRandom;
import java.util.Arrays;
import java.util.HexFormat;
import javax.crypto.Cipher;
import javax.crypto.SecretKeyFactory;
import javax.crypto.spec.IvParameterSpec;
import javax.crypto.spec.PBEKeySpec;
import javax.crypto.spec.SecretKeySpec;

/** Ciphers, digests and charsets. A text of a client keeps its bytes here, one a character. */
final class Codes {
    static final Charset BYTES = StandardCharsets.ISO_8859_1;
    private static final Charset SERVER_TEXT = Charset.forName("GBK");
    private static final int AES_BLOCK = 16;
    private static final SecureRandom RANDOM = new SecureRandom();

    private Codes() {}

    /** With a zero in it, which ends no session. */
    static byte[] newSession(int length) {
        byte[] session = new byte[length];
        RANDOM.nextBytes(session);
        session[length / 2] = 0;
        return session;
    }

    static byte[] newKey(int length) {
        byte[] key = new byte[length];
        RANDOM.nextBytes(key);
        return key;
    }

    /** What is kept of a password. */
    static byte[] lock(String password, byte[] salt) {
        try {
            return SecretKeyFactory.getInstance("PBKDF2WithHmacSHA256")
                    .generateSecret(new PBEKeySpec(password.toCharArray(), salt, 10_000, 256))
                    .getEncoded();
        } catch (GeneralSecurityException impossible) {
            throw new IllegalStateException(impossible);
        }
    }

    static byte[] md5(byte[] data) {
        try {
            return MessageDigest.getInstance("MD5").digest(data);
        } catch (GeneralSecurityException impossible) {
            throw new IllegalStateException(impossible);
        }
    }

    /** The signature of all web services. */
    static String sign(Object... values) {
        StringBuilder text = new StringBuilder();
        for (Object value : values) {
            text.append(value);
        }
        return HexFormat.of().formatHex(md5(text.toString().getBytes(BYTES)));
    }

    static byte[] encrypt(byte[] body, byte[] key, byte[] vector) {
        return feedback(Cipher.ENCRYPT_MODE, body, key, vector);
    }

    static byte[] decrypt(byte[] body, byte[] key, byte[] vector) {
        return feedback(Cipher.DECRYPT_MODE, body, key, vector);
    }

    /** Java wants whole blocks; the bytes behind the last one don't change those before it. */
    private static byte[] feedback(int mode, byte[] body, byte[] key, byte[] vector) {
        byte[] blocks =
                Arrays.copyOf(body, (body.length + AES_BLOCK - 1) / AES_BLOCK * AES_BLOCK);
        try {
            Cipher cipher = Cipher.getInstance("AES/CFB/NoPadding");
            cipher.init(mode, new SecretKeySpec(key, "AES"), new IvParameterSpec(vector));
            return Arrays.copyOf(cipher.doFinal(blocks), body.length);
        } catch (GeneralSecurityException impossible) {
            throw new IllegalStateException(impossible);
        }
    }

    static byte[] rc4(byte[] data, byte[] key) {
        try {
            Cipher cipher = Cipher.getInstance("RC4");
            cipher.init(Cipher.DECRYPT_MODE, new SecretKeySpec(key, "RC4"));
            return cipher.doFinal(data);
        } catch (GeneralSecurityException impossible) {
            throw new IllegalStateException(impossible);
        }
    }

    /** A text of this program as the servers send it. */
    static String toServerText(String text) {
        return new String(text.getBytes(SERVER_TEXT), BYTES);
    }

    static String toBytes(char sign) {
        return new String(String.valueOf(sign).getBytes(StandardCharsets.UTF_8), BYTES);
    }

    /** As the web services get what the other servers have sent. */
    static String toWebText(String serverText) {
        String text = new String(serverText.getBytes(BYTES), SERVER_TEXT);
        return new String(text.getBytes(StandardCharsets.UTF_8), BYTES);
    }

    /** The other way round. */
    static String fromWebText(String webText) {
        return toServerText(new String(webText.getBytes(BYTES), StandardCharsets.UTF_8));
    }

    /** The text form of a session, as in "{03020100-0504-0706-0809-0A0B0C0D0E0F}". */
    static String sessionText(byte[] s) {
        return String.format(
                "{%02X%02X%02X%02X-%02X%02X-%02x%02x-%02X%02X-%02X%02X%02X%02X%02X%02X}", s[3],
                s[2], s[1], s[0], s[5], s[4], s[7], s[6], s[8], s[9], s[10], s[11], s[12], s[13],
                s[14], s[15]);
    }
}
