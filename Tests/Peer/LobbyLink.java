package com.cv.vodariro.peer;

import java.net.Socket;
import java.util.Arrays;
import java.util.HexFormat;
import java.util.Map;
import java.util.Set;

/** The login server: versions, the player, the room list and a session for the web services. */
final class LobbyLink extends Link {
    private static final int GUEST_AREA = 3;
    private static final int LIST_VERSION = 5;
    private static final int LIST_FILE = 3;
    private static final int MAC_LENGTH = 12;

    /** Kinds of accounts. */
    private static final int NAMED = 0;
    private static final int CONFIGURED = 1;
    private static final int GUEST = 3;
    private static final int NAMELESS = 5;

    private enum Answer { WELCOME(0), INCOMPLETE(2), NO_NAMELESS(5), WRONG(41);
        final int code;

        Answer(int code) {
            this.code = code;
        }
    }

    /** Which messages may come after one; 11 ends the handshake. */
    private static final Map<Integer, Set<Integer>> ORDER = Map.of(
            11, Set.of(10113, 10111), 10113, Set.of(10115), 10115, Set.of(10101),
            10101, Set.of(10101, 10117), 10117, Set.of(10119), 10119, Set.of(10119, 10111),
            10111, Set.of());

    private int last = 11;
    private int area;

    LobbyLink(Platform platform, Socket socket) {
        super(platform, "lobby", socket);
    }

    @Override
    protected void take(Message in) {
        Mismatch.unless(ORDER.get(last).contains(in.id), "doesn't belong after " + last);
        last = in.id;
        switch (in.id) {
            case 10113 -> {
                area = in.i32();
                Mismatch.check("second number", 0, in.i32());
                Mismatch.check("third number", 0, in.i32());
                send(new Packet(10114).u8(0));
            }
            case 10115 -> {
                checkClientArea(in);
                Mismatch.check("lobby version", packedVersion(), in.i32());
                send(new Packet(10116).i32(platform.has(Fault.OLD_CLIENT) ? 3 : 0, 0));
            }
            case 10101 -> login(in);
            case 10117 -> {
                checkClientArea(in);
                RoomList list = platform.rooms;
                int size = list.size() - (platform.has(Fault.LIST_SIZE) ? 1 : 0);
                send(new Packet(10118).i32(LIST_VERSION).i16(1).raw(list.digest()).i32(size, 0)
                        .i16(LIST_FILE).text(RoomList.FILE_NAME));
            }
            case 10119 -> {
                Mismatch.check("list version", LIST_VERSION, in.i32());
                checkClientArea(in);
                Mismatch.check("file", LIST_FILE, in.i16());
                sendRoomList();
            }
            case 10111 -> giveSession(in);
            default -> throw new Mismatch("an unknown message");
        }
        in.end();
    }

    /** The client belongs to the configured area, also when its user is a guest. */
    private void checkClientArea(Message in) {
        int configured = platform.settings.number("AREA_ID");
        Mismatch.check("area", area == GUEST_AREA ? configured : area, in.i32());
        Mismatch.check("area type", platform.settings.number("AREA_TYPE_ID"), in.i32());
    }

    private int packedVersion() {
        int[] parts = Arrays.stream(platform.settings.text("LOBBY_VERSION").split("\\."))
                .mapToInt(Integer::parseInt).toArray();
        return parts[0] << 22 | parts[1] << 9 | parts[2] << 5 | parts[3];
    }

    private void login(Message in) {
        Mismatch.check("kind", 2, in.u8());
        int kind = in.u8();
        int userArea = in.i32();
        String name = in.text();
        String password = in.text();
        String identity = in.text();
        checkIdentity(identity);
        int system = in.i32();
        Mismatch.unless(system >= 1200 && system <= 1212, "no system version: " + system);
        Mismatch.check("reserved number", 0, in.i32());
        Mismatch.check("reserved flag", 0, in.u8());
        Mismatch.check("area type", platform.settings.number("AREA_TYPE_ID"), in.i32());
        int width = in.i32();
        int height = in.i32();
        Mismatch.unless(width > 0 && height > 0, "no screen: " + width + " x " + height);
        Mismatch.check("second reserved number", 0, in.i32());
        Mismatch.check("third reserved number", 0, in.i32());
        Mismatch.check("third text", "", in.text());
        byte[] signed = new Packet(0).text(platform.settings.text("lobbyCheckText"), name)
                .i32(height).text(identity).body();
        Mismatch.unless(Arrays.equals(Codes.md5(signed), in.raw(16)), "wrong check digest");
        Mismatch.check("second text", "", in.text());

        boolean isGuest = kind == GUEST || kind == NAMELESS;
        if (isGuest) {
            Mismatch.unless(name.isEmpty() || name.contains("yk"), "a guest has a name");
            Mismatch.check("a guest's password", "", password);
        }
        if (kind == GUEST) {
            area = userArea; // also after a refusal in the configured one
            Mismatch.check("a guest's area", GUEST_AREA, userArea);
        }
        Mismatch.check("area", area, userArea);
        Account account = isGuest ? platform.accounts.guest : platform.accounts.named(name);
        answer(judge(kind, account, password), new Player(userArea, name, account, isGuest,
                kind == NAMELESS, identity));
    }

    private Answer judge(int kind, Account account, String password) {
        if (kind == GUEST) {
            return platform.has(Fault.NO_GUESTS) ? Answer.WRONG : Answer.WELCOME;
        }
        if (kind == NAMELESS) {
            return platform.has(Fault.NO_NAMELESS) ? Answer.NO_NAMELESS : Answer.WELCOME;
        }
        boolean isConfigured = area == platform.settings.number("AREA_ID");
        Mismatch.unless(kind == NAMED || kind == CONFIGURED && isConfigured,
                "no account kind for area " + area + ": " + kind);
        if (account == null || !account.opensWith(password)) {
            return Answer.WRONG;
        }
        return account.hasChosenNickname ? Answer.WELCOME : Answer.INCOMPLETE;
    }

    private void answer(Answer answer, Player player) {
        boolean isKnown = answer == Answer.WELCOME || answer == Answer.INCOMPLETE;
        if (isKnown) {
            platform.player = player;
        }
        tell("login " + answer.toString().toLowerCase());
        send(new Packet(10102).u8(answer.code).i32(isKnown ? player.number : 0)
                .text(player.userId, player.platformId, player.platformNumber, player.nickname)
                .u8(player.sex).i32(3, 0).raw(player.roomSession).i32(0, 0, 0, 0, 0).text("").i32(0)
                .i32(platform.settings.number("AREA_TYPE_ID")).text("").i32(0, 0));
    }

    /** Digits of the ciphered identifier with the network address behind it. */
    private void checkIdentity(String identity) {
        Mismatch.unless(identity.matches("([0-9a-f]{2})+"), "the identity is not hexadecimal");
        byte[] plain = Codes.rc4(HexFormat.of().parseHex(identity),
                platform.settings.bytes("defaultKey"));
        String text = new String(plain, Codes.BYTES);
        Mismatch.unless(text.matches("[0-9a-f]+") && text.length() > MAC_LENGTH,
                "the identity can't be deciphered");
        platform.checkDevice(text.substring(0, text.length() - MAC_LENGTH));
    }

    private void sendRoomList() {
        RoomList list = platform.rooms;
        for (int i = 0; i < list.chunkCount(); ++i) {
            byte[] chunk = list.chunk(i);
            send(new Packet(10120).u8(0).text(RoomList.FILE_NAME)
                    .i32(list.chunkCount(), i, chunk.length).raw(chunk));
        }
        tell("room list");
    }

    private void giveSession(Message in) {
        Player player = platform.loggedIn();
        Mismatch.check("area", player.area, in.i32());
        Mismatch.check("reserved number", 0, in.i32());
        Mismatch.unless(Arrays.equals(player.roomSession, in.raw(16)), "wrong room session");
        Mismatch.check("user", player.userId, in.text());
        Mismatch.check("identity", player.identity, in.text());
        Mismatch.check("anonymous", player.isGuest ? 1 : 0, in.u8());
        boolean refuses = platform.has(Fault.NO_SESSION);
        if (!refuses) {
            player.tempSession = Codes.newSession(16);
        }
        tell("session " + (refuses ? "refused" : "given"));
        send(new Packet(10112).u8(refuses ? 1 : 0).raw(player.tempSession).i32(0));
        if (platform.has(Fault.HANG_UP)) {
            close();
        }
    }
}
