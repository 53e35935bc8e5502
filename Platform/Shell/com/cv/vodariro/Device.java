package com.cv.vodariro;

import java.io.IOException;
import java.net.Inet4Address;
import java.net.InetAddress;
import java.net.NetworkInterface;
import java.net.SocketException;
import java.nio.file.DirectoryStream;
import java.nio.file.Files;
import java.nio.file.Path;
import java.time.LocalDateTime;
import java.util.Comparator;
import java.util.HexFormat;
import java.util.List;
import java.util.Locale;
import java.util.UUID;
import java.util.stream.Stream;

/** What this machine is and how it is doing, in the terms of a phone. */
final class Device {
    private static final String VERSION = "1.0.0";
    private static final double PIXELS_PER_INCH = 96;
    private static final String NO_MAC_ADDRESS = "020000000000";
    private static final int OLD_IDENTIFIER_LENGTH = 16;

    private static final int NO_NETWORK = 0;
    private static final int LOCAL_NETWORK = 1;
    private static final int WIRELESS_LEVELS = 70;

    private static final int CHARGING = 2;
    private static final int DISCHARGING = 3;
    private static final int FULL = 5;

    private static int screenWidth = 1280;
    private static int screenHeight = 800;

    private Device() {}

    /** The game's window is the screen that its layouts are made for. */
    static void setScreen(int width, int height) {
        screenWidth = width;
        screenHeight = height;
    }

    /** The texts that the game asks for by number. */
    static String info(int index) {
        return switch (index) {
            case 0 -> identifier().substring(0, OLD_IDENTIFIER_LENGTH);
            case 1 -> "com.cv.vodariro";
            case 2 -> VERSION;
            case 3 -> System.getProperty("os.version").split("\\.", 2)[0];
            case 4 -> Integer.toString(screenWidth);
            case 5 -> Integer.toString(screenHeight);
            case 6 -> macAddress();
            case 7 -> identifier();
            case 8 -> String.format(Locale.ROOT, "%.1f",
                    Math.hypot(screenWidth, screenHeight) / PIXELS_PER_INCH);
            case 9 -> ipAddress();
            default -> null;
        };
    }

    static String model() {
        return System.getProperty("os.name") + " " + System.getProperty("os.arch");
    }

    /** Drawn once and kept, so that it says nothing about the machine or its user. */
    private static String identifier() {
        return Storage.SECOND.getTextOrPut("shell/identifier",
                () -> UUID.randomUUID().toString().replace("-", ""));
    }

    /** Interfaces that lead out of this machine, in the system's order. */
    private static List<NetworkInterface> interfaces() {
        try {
            return NetworkInterface.networkInterfaces()
                    .filter(Device::leadsOut)
                    .sorted(Comparator.comparingInt(NetworkInterface::getIndex))
                    .toList();
        } catch (SocketException none) {
            return List.of();
        }
    }

    private static boolean leadsOut(NetworkInterface candidate) {
        try {
            return candidate.isUp() && !candidate.isLoopback()
                    && candidate.inetAddresses().anyMatch(a -> !a.isLinkLocalAddress());
        } catch (SocketException gone) {
            return false;
        }
    }

    private static String macAddress() {
        for (NetworkInterface candidate : interfaces()) {
            try {
                byte[] address = candidate.getHardwareAddress();
                if (address != null && address.length == 6) {
                    return HexFormat.of().formatHex(address);
                }
            } catch (SocketException gone) {
                // The next one will do.
            }
        }
        return NO_MAC_ADDRESS;
    }

    private static String ipAddress() {
        return interfaces().stream().flatMap(NetworkInterface::inetAddresses)
                .filter(Inet4Address.class::isInstance)
                .map(InetAddress::getHostAddress)
                .findFirst().orElse("");
    }

    /** Type, signal level, number of levels; a cable counts as a full signal. */
    static int[] network() {
        if (interfaces().isEmpty()) {
            return new int[] {NO_NETWORK, 0, WIRELESS_LEVELS};
        }
        return new int[] {LOCAL_NETWORK, wirelessLevel(), WIRELESS_LEVELS};
    }

    private static int wirelessLevel() {
        try (Stream<String> lines = Files.lines(Path.of("/proc/net/wireless"))) {
            // Two lines of headings, then "wlan0: 0000   54.  -56.  -256 ...": the link's quality.
            return lines.skip(2).map(line -> line.strip().split("[\\s.]+"))
                    .mapToInt(fields -> Integer.parseInt(fields[2]))
                    .findFirst().orElse(WIRELESS_LEVELS);
        } catch (IOException | RuntimeException noWireless) {
            return WIRELESS_LEVELS;
        }
    }

    /** Level, scale, status, plugged; a machine without a battery counts as a full one. */
    static int[] battery() {
        try (DirectoryStream<Path> supplies =
                Files.newDirectoryStream(Path.of("/sys/class/power_supply"), "BAT*")) {
            for (Path battery : supplies) {
                int level = Integer.parseInt(Files.readString(battery.resolve("capacity")).strip());
                boolean discharging =
                        Files.readString(battery.resolve("status")).startsWith("Discharging");
                return new int[] {level, 100,
                        discharging ? DISCHARGING : level == 100 ? FULL : CHARGING,
                        discharging ? 0 : 1};
            }
        } catch (IOException | NumberFormatException unknown) {
            // As without a battery.
        }
        return new int[] {100, 100, FULL, 1};
    }

    /** Local time: year, month from 1, day, hour, minute, second. */
    static int[] calendar() {
        LocalDateTime now = LocalDateTime.now();
        return new int[] {now.getYear(), now.getMonthValue(), now.getDayOfMonth(), now.getHour(),
                now.getMinute(), now.getSecond()};
    }
}
