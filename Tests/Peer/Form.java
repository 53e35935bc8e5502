package com.cv.vodariro.peer;

import java.net.URLDecoder;
import java.util.LinkedHashMap;
import java.util.Map;

/** The named values of an address or a form. */
final class Form {
    private final Map<String, String> values = new LinkedHashMap<>();

    Form(String text) {
        for (String field : text.isEmpty() ? new String[0] : text.split("&")) {
            String[] parts = field.split("=", 2);
            Mismatch.unless(parts.length == 2, "a field without a value: " + field);
            values.put(parts[0], parts[1]);
        }
    }

    boolean has(String name) {
        return values.containsKey(name);
    }

    String text(String name) {
        return URLDecoder.decode(plain(name), Codes.BYTES);
    }

    /** For values that clients don't encode although they may hold a "+". */
    String plain(String name) {
        String value = values.get(name);
        Mismatch.unless(value != null, "no field " + name);
        return value;
    }

    void check(String name, Object expected) {
        Mismatch.check(name, expected.toString(), text(name));
    }
}
