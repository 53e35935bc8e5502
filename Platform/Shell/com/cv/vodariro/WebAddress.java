package com.cv.vodariro;

import java.net.URI;
import java.nio.charset.StandardCharsets;

/** Addresses as the game builds them: with raw spaces, quotes and Chinese text in them. */
final class WebAddress {
    private static final String ALLOWED = "-._~:/?#@!$&'()*+,;=";

    private WebAddress() {}

    /** @throws IllegalArgumentException for anything but a web address on one line */
    static URI parse(String text) {
        URI address = URI.create(encode(text));
        String scheme = address.getScheme();
        if (address.getHost() == null
                || !("http".equalsIgnoreCase(scheme) || "https".equalsIgnoreCase(scheme))) {
            throw new IllegalArgumentException("not a web address");
        }
        return address;
    }

    private static String encode(String text) {
        byte[] bytes = text.getBytes(StandardCharsets.UTF_8);
        StringBuilder encoded = new StringBuilder();
        for (int i = 0; i < bytes.length; i++) {
            char c = (char) (bytes[i] & 0xff);
            if (c == '\r' || c == '\n') {
                throw new IllegalArgumentException("a line break in an address");
            }
            if (isAllowed(c) || isInHost(c, encoded)
                    || c == '%' && isHex(bytes, i + 1) && isHex(bytes, i + 2)) {
                encoded.append(c);
            } else {
                encoded.append(String.format("%%%02X", (int) c));
            }
        }
        return encoded.toString();
    }

    private static boolean isAllowed(char c) {
        return c < 128 && Character.isLetterOrDigit(c) || ALLOWED.indexOf(c) >= 0;
    }

    /** Brackets hold a host's numeric address; everywhere else they are a player's text. */
    private static boolean isInHost(char c, StringBuilder before) {
        return (c == '[' || c == ']') && before.lastIndexOf("/") < "https://".length();
    }

    private static boolean isHex(byte[] bytes, int index) {
        return index < bytes.length && Character.digit(bytes[index], 16) >= 0;
    }
}
