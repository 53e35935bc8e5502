package com.cv.vodariro;

import java.util.concurrent.CompletableFuture;
import java.util.concurrent.TimeUnit;
import java.util.concurrent.locks.LockSupport;

/** Starts the game on a desktop. */
public final class Main {
    private static final String USAGE =
            "Arguments: [--size WIDTHxHEIGHT] [--frames COUNT] [--picture FILE.png]";
    /** The game and the display's driver run on this thread; Java's usual megabyte is little. */
    private static final long STACK_BYTES = 8 << 20;

    private int width = 1280;
    private int height = 800;
    private int frames;
    private String picture;

    private Main(String[] arguments) {
        for (int i = 0; i < arguments.length; i += 2) {
            if (i + 1 == arguments.length) {
                throw new IllegalArgumentException(arguments[i]);
            }
            read(arguments[i], arguments[i + 1]);
        }
    }

    private void read(String name, String value) {
        switch (name) {
            case "--size" -> {
                String[] size = value.split("x");
                if (size.length != 2) {
                    throw new IllegalArgumentException(value);
                }
                width = Integer.parseUnsignedInt(size[0]);
                height = Integer.parseUnsignedInt(size[1]);
            }
            case "--frames" -> frames = Integer.parseUnsignedInt(value);
            case "--picture" -> picture = value;
            default -> throw new IllegalArgumentException(name);
        }
    }

    public static void main(String[] arguments) {
        Main game;
        try {
            game = new Main(arguments);
        } catch (IllegalArgumentException unknown) {
            System.err.println(USAGE);
            System.exit(2);
            return;
        }
        Thread mainThread = new Thread(null, game::run, "game", STACK_BYTES);
        mainThread.setUncaughtExceptionHandler((thread, failure) -> {
            failure.printStackTrace();
            System.exit(1);
        });
        mainThread.start();
    }

    private void run() {
        // Web requests go through the proxy of the player's desktop.
        System.setProperty("java.net.useSystemProxies", "true");
        String library = System.getProperty("vodariro.library");
        if (library != null) {
            System.load(library);
        } else {
            System.loadLibrary("vodariro");
        }
        Thread game = Thread.currentThread();
        Background.atTheEnd(() -> halt(game));
        Device.setScreen(width, height);
        // The game's first calls come from inside the initialisation.
        new SysFunc().Register();
        GameView.init(width, height);
        GameView.run(frames, picture);
    }

    /** Ctrl-C takes the libraries away while the game still draws: the next frame would crash. */
    private static void halt(Thread game) {
        if (!game.isAlive()) {
            return;
        }
        CompletableFuture<Void> halted = new CompletableFuture<>();
        MainLoop.post(() -> {
            halted.complete(null);
            while (true) {
                LockSupport.park();
            }
        });
        halted.completeOnTimeout(null, 1, TimeUnit.SECONDS).join();
    }
}
