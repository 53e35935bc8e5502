package com.cv.vodariro;

import java.io.ByteArrayInputStream;
import java.io.IOException;
import java.net.URI;
import java.net.http.HttpRequest;
import java.util.Iterator;
import java.util.Map;
import java.util.concurrent.ConcurrentHashMap;
import java.util.regex.Pattern;
import javax.imageio.ImageIO;
import javax.imageio.ImageReader;
import javax.imageio.stream.MemoryCacheImageInputStream;

/** Pictures for the game, and pages in the player's browser. */
final class WebPages {
    private static final int DOWNLOAD_PICTURE = 0;
    private static final int OPEN_URL = 1;
    private static final int SHOW_PAGE = 2;
    private static final int CANCEL_PAGE = 3;
    private static final int REFRESH = 4;
    private static final int SHOW_LOCAL_PAGE = 5;

    /** The name comes from a server, so it must not lead out of the folder. */
    private static final Pattern PICTURE_NAME = Pattern.compile("[A-Za-z0-9_-][A-Za-z0-9._-]*");

    private static final int LARGEST_SIDE = 2048;

    /** The address that each picture is being fetched from. */
    private static final Map<String, String> WANTED = new ConcurrentHashMap<>();

    /** What a phone would show inside the game; null for none. */
    private static URI page;

    static {
        // On a desktop Java would load its own windows with the first picture, and fail where it
        // was installed without them.
        System.setProperty("java.awt.headless", "true");
    }

    private WebPages() {}

    static void operate(int command, String address, String name) {
        try {
            carryOut(command, address, name);
        } catch (IllegalArgumentException notForTheWeb) {
            System.err.println("That is no web address; it is not opened");
        }
    }

    private static void carryOut(int command, String address, String name) {
        switch (command) {
            case DOWNLOAD_PICTURE -> download(address, name);
            case OPEN_URL -> Desktop.open(WebAddress.parse(address));
            case SHOW_PAGE -> show(WebAddress.parse(address));
            // The game draws its own pages too; a browser would only cover them.
            case CANCEL_PAGE, SHOW_LOCAL_PAGE -> page = null;
            case REFRESH -> show(page);
            default -> { }
        }
    }

    private static void show(URI address) {
        page = address;
        if (page != null) {
            Desktop.open(page);
        }
    }

    private static void download(String address, String name) {
        if (!PICTURE_NAME.matcher(name).matches()) {
            System.err.println("A picture's name is not a file name; it is not fetched");
            return;
        }
        HttpRequest request = HttpRequest.newBuilder(WebAddress.parse(address)).build();
        // The game has stored the address under the picture's name, and asks again only for another
        // one. So it may stand there only once the picture is kept, or a failure would be for good.
        boolean stored = address.equals(Storage.FIRST.getText(name));
        if (stored) {
            Storage.FIRST.remove(name);
        }
        // Two areas may name one picture: the later address counts, however long each one takes.
        WANTED.put(name, address);
        WebClient.send(request, WebClient.body()).whenComplete((picture, failure) -> {
            if (failure != null || !WebClient.isGood(picture) || !canBeShown(picture.body())) {
                System.err.println("The picture " + name + " is missing, damaged, too large or no "
                        + "PNG, JPEG, GIF or BMP file; it is not shown");
            } else if (WANTED.remove(name, address) && keep(picture.body(), name) && stored) {
                MainLoop.post(() -> Storage.FIRST.putText(name, address));
            }
        });
    }

    /**
     * What is kept is never fetched again. So it must be no page that a network answers with in the
     * server's place, no half of a picture, and none that fills the memory: 100 kilobytes can hold
     * 3 gigabytes. For the same reason one is read at a time.
     */
    private static synchronized boolean canBeShown(byte[] file) {
        try (var input = new MemoryCacheImageInputStream(new ByteArrayInputStream(file))) {
            Iterator<ImageReader> readers = ImageIO.getImageReaders(input);
            if (!readers.hasNext()) {
                return false;
            }
            ImageReader reader = readers.next();
            reader.setInput(input, true, true);
            return Math.max(reader.getWidth(0), reader.getHeight(0)) <= LARGEST_SIDE
                    && reader.read(0) != null;
        } catch (IOException | RuntimeException damaged) {
            return false;
        }
    }

    private static boolean keep(byte[] picture, String name) {
        try {
            Folders.write(Folders.DATA.resolve(name + ".png"), picture);
            return true;
        } catch (IOException failure) {
            Guard.report("A picture can't be kept", failure);
            return false;
        }
    }
}
