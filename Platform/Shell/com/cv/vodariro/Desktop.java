package com.cv.vodariro;

import java.io.IOException;
import java.net.URI;
import java.nio.file.Files;
import java.nio.file.Path;
import java.util.List;

/** The player's desktop: its browser and its notifications. */
final class Desktop {
    private static final String SOUND_KEY = "shell/notification sound";

    private Desktop() {}

    static void open(URI address) {
        run(List.of("xdg-open", address.toString()));
    }

    static void setNotificationSound(String file) {
        Storage.FIRST.putText(SOUND_KEY, file);
    }

    static void notify(String text) {
        String sound = Storage.FIRST.getText(SOUND_KEY);
        Path file = sound == null ? null : Folders.resource(sound);
        String hint = file != null && Files.exists(file) ? "string:sound-file:" + file
                : "string:sound-name:message";
        run(List.of("notify-send", "--hint=" + hint, "--", text));
    }

    /** Arguments stay apart all the way: no shell reads them. */
    private static void run(List<String> command) {
        try {
            new ProcessBuilder(command)
                    .redirectOutput(ProcessBuilder.Redirect.DISCARD)
                    .redirectError(ProcessBuilder.Redirect.DISCARD)
                    .start();
        } catch (IOException missing) {
            System.err.println("This desktop has no " + command.get(0));
        }
    }
}
