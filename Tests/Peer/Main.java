package com.cv.vodariro.peer;

import com.sun.net.httpserver.HttpServer;
import java.io.BufferedReader;
import java.io.IOException;
import java.io.InputStreamReader;
import java.net.InetAddress;
import java.net.InetSocketAddress;
import java.net.ServerSocket;
import java.net.Socket;
import java.net.URISyntaxException;
import java.nio.charset.StandardCharsets;
import java.nio.file.Path;
import java.util.ArrayDeque;
import java.util.Arrays;
import java.util.Deque;
import java.util.List;
import java.util.concurrent.Executors;
import java.util.concurrent.TimeUnit;
import java.util.function.Function;

/**
 * Plays the platform's servers on this machine: login, rooms, one table, web services. Checks
 * everything that clients send, as real servers would.
 *
 * <pre>
 * java -jar vodariro-peer.jar [--ports LOBBY,ROOM,ROOM,WEB] [--resources FOLDER]
 *         [--accounts FILE] [--table PROGRAM] [--second MILLISECONDS] [FAULT...]
 * </pre>
 *
 * Port 0 is any free one. Accounts last until the program ends, or with a file until it is deleted.
 * A second of the table may be shorter than one of the clock. The first line of the output is
 * "ready" with the ports; then comes a line for each event, and one that begins with "WRONG" for
 * each thing that a real server would refuse. Lines of the input switch faults: "full", "no full";
 * "cut" breaks all connections to the rooms, "remove" takes the player from his table, "forget"
 * ends his login, "second activity" adds one to the room list. The end of the input ends the
 * program, with exit code 1 if anything was wrong.
 */
public final class Main {
    private static final int[] PORTS = {14008, 14100, 14101, 18080};

    private Main() {}

    public static void main(String[] words) throws IOException, URISyntaxException {
        Path programs = Path.of(Main.class.getProtectionDomain().getCodeSource().getLocation()
                .toURI()).getParent();
        int[] ports = PORTS;
        Path resources = Path.of("Resources");
        Path accounts = null;
        String table = programs.resolve("TableProcess").toString();
        String second = "1000";
        Deque<String> rest = new ArrayDeque<>(Arrays.asList(words));
        while (!rest.isEmpty() && rest.peek().startsWith("--")) {
            switch (rest.pop()) {
                case "--ports" -> ports = Arrays.stream(rest.pop().split(","))
                        .mapToInt(Integer::parseInt).toArray();
                case "--resources" -> resources = Path.of(rest.pop());
                case "--accounts" -> accounts = Path.of(rest.pop());
                case "--table" -> table = rest.pop();
                case "--second" -> second = rest.pop();
                default -> throw new IllegalArgumentException("see the head of Main.java");
            }
        }
        Platform platform = new Platform(new Settings(resources),
                accounts == null ? new Accounts() : Accounts.from(accounts),
                List.of(table, second));
        open(platform, ports);
        if (accounts != null) {
            saveAtTheEnd(platform, accounts);
        }
        rest.forEach(platform::command);

        BufferedReader input =
                new BufferedReader(new InputStreamReader(System.in, StandardCharsets.UTF_8));
        for (String line = input.readLine(); line != null; line = input.readLine()) {
            platform.command(line);
        }
        System.exit(platform.hasFailed() ? 1 : 0);
    }

    /** Who closes the game in the middle of a hand flees: his table still tells what that costs. */
    private static void saveAtTheEnd(Platform platform, Path file) {
        Runtime.getRuntime().addShutdownHook(new Thread(() -> {
            platform.tableEnd.completeOnTimeout(null, 1, TimeUnit.SECONDS).join();
            synchronized (platform) {
                platform.accounts.save(file);
            }
        }));
    }

    private static void open(Platform platform, int[] ports) throws IOException {
        ServerSocket lobby = socket(ports[0]);
        ServerSocket firstRoom = socket(ports[1]);
        ServerSocket secondRoom = socket(ports[2]);
        HttpServer web = HttpServer.create(
                new InetSocketAddress(InetAddress.getLoopbackAddress(), ports[3]), 0);
        String lobbyAddress = "127.0.0.1:" + lobby.getLocalPort();
        String webAddress = "http://127.0.0.1:" + web.getAddress().getPort();

        platform.rooms = new RoomList(firstRoom.getLocalPort(), secondRoom.getLocalPort(),
                webAddress, platform.settings);
        serve(lobby, client -> new LobbyLink(platform, client));
        serve(firstRoom, client -> new RoomLink(platform, firstRoom.getLocalPort(), client));
        serve(secondRoom, client -> new RoomLink(platform, secondRoom.getLocalPort(), client));
        web.createContext("/", new WebServices(platform, webAddress, lobbyAddress));
        web.setExecutor(Executors.newCachedThreadPool(Main::thread));
        web.start();
        platform.tell("ready " + lobby.getLocalPort() + " " + firstRoom.getLocalPort() + " "
                + secondRoom.getLocalPort() + " " + web.getAddress().getPort());
    }

    private static ServerSocket socket(int port) throws IOException {
        return new ServerSocket(port, 0, InetAddress.getLoopbackAddress());
    }

    private static void serve(ServerSocket server, Function<Socket, Link> link) {
        runAside(() -> {
            try {
                while (true) {
                    runAside(link.apply(server.accept()));
                }
            } catch (IOException failure) {
                throw new IllegalStateException(failure);
            }
        });
    }

    static void runAside(Runnable work) {
        thread(work).start();
    }

    /** Ends with the program. */
    private static Thread thread(Runnable work) {
        Thread thread = new Thread(work);
        thread.setDaemon(true);
        return thread;
    }
}
