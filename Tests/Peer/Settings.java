package com.cv.vodariro.peer;

import java.io.IOException;
import java.nio.file.Files;
import java.nio.file.Path;
import java.util.HashMap;
import java.util.HexFormat;
import java.util.Map;

/** What clients and servers have agreed on: the two files that ship with the game. */
final class Settings {
    private final Map<String, String> values = new HashMap<>();

    Settings(Path resources) throws IOException {
        for (String file : new String[] {"ServiceSettings.json", "LobbyData.json"}) {
            values.putAll(Json.read(Files.readString(resources.resolve(file))));
        }
    }

    String text(String name) {
        String value = values.get(name);
        if (value == null) {
            throw new IllegalStateException("no setting " + name);
        }
        return value;
    }

    int number(String name) {
        return Integer.parseInt(text(name));
    }

    byte[] bytes(String name) {
        return HexFormat.of().parseHex(text(name));
    }
}
