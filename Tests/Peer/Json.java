package com.cv.vodariro.peer;

import java.util.LinkedHashMap;
import java.util.List;
import java.util.Map;
import java.util.regex.Matcher;
import java.util.regex.Pattern;

/** Objects whose members are texts and numbers: no others are configured or sent. */
final class Json {
    private static final String MEMBER = "\"(\\w+)\":\\s*(?:\"((?:[^\"\\\\]|\\\\.)*)\"|(-?\\d+))";
    private static final Pattern MEMBERS = Pattern.compile(MEMBER);
    /** Only signs of the game's names and passwords: no line breaks and the like. */
    private static final Pattern ESCAPES = Pattern.compile("\\\\(u([0-9a-fA-F]{4})|.)");
    private static final Pattern COMPACT = Pattern.compile(
            "\\{(" + MEMBER.replace("\\s*", "") + ",?)*(?<!,)\\}\n");

    private Json() {}

    static Map<String, String> read(String text) {
        Map<String, String> members = new LinkedHashMap<>();
        for (Matcher member = MEMBERS.matcher(text); member.find(); ) {
            members.put(member.group(1),
                    member.group(2) != null ? unescape(member.group(2)) : member.group(3));
        }
        return members;
    }

    private static String unescape(String text) {
        return ESCAPES.matcher(text).replaceAll(escape -> Matcher.quoteReplacement(
                escape.group(2) == null ? escape.group(1)
                        : Codes.toBytes((char) Integer.parseInt(escape.group(2), 16))));
    }

    /** What clients sign has one form only: no blanks, sorted names, a line end. */
    static Map<String, String> readSigned(String text) {
        Mismatch.unless(COMPACT.matcher(text).matches(), "not the compact form: " + text.strip());
        Map<String, String> members = read(text);
        List<String> names = List.copyOf(members.keySet());
        Mismatch.check("order of the names", names.stream().sorted().toList(), names);
        return members;
    }
}
