package com.cv.vodariro.peer;

import java.io.IOException;
import java.net.Socket;
import java.util.Arrays;

/** A room server, and behind it the game server of the one table that it has. */
final class RoomLink extends Link {
    /** That of all players at the table. */
    private static final int TABLE_AREA = 1;

    private static final int UNKNOWN_PLAYER = 7;
    private static final int FACE = 3;
    private static final int PLAYER_IMAGE_BYTES = 376;
    private static final int LONGEST_TABLE_MESSAGE = 3072;
    /** A client that only wants the user's record is gone by then. */
    private static final int LOOKUP_MILLISECONDS = 300;

    /** Who was removed from his table may not have heard of it yet. */
    private enum Place { OUTSIDE, IN_ROOM, CALLED_TO_TABLE, AT_TABLE, REMOVED }

    private final int port;
    private Place place = Place.OUTSIDE;
    private Player player;
    private String shownName; // guests choose one themselves; the web services know the account's
    private int room;
    private Table table;
    private byte[] gameSession;

    RoomLink(Platform platform, int port, Socket socket) {
        super(platform, "room", socket);
        this.port = port;
        synchronized (platform) {
            platform.roomLinks.add(this);
            if (platform.has(Fault.NO_ROOMS)
                    || platform.has(Fault.ONE_ROOM_SERVER) && port == platform.rooms.firstPort()) {
                close();
            }
        }
    }

    @Override
    protected void take(Message in) {
        switch (in.id) {
            case 2 -> {
                require(place != Place.OUTSIDE);
                Mismatch.check("minutes", 0, in.i16());
                send(new Packet(2).i16(0));
            }
            case 113 -> checkVersion(in.i32());
            case 11001 -> enter(in);
            case 11003 -> {
                require(place != Place.OUTSIDE);
                room = in.i32();
                Mismatch.check("flag", 1, in.u8());
                Mismatch.unless(platform.rooms.isOnServer(room, port), "no room here: " + room);
                describeRoom();
            }
            case 11351 -> queue(in.i32());
            case 11050 -> {
                require(place != Place.OUTSIDE);
                Mismatch.check("value", 1, in.i32());
                send(new Packet(11051).u8(0).i32(100, 10, 1).u8(0, 0, 0));
                if (place == Place.IN_ROOM && !platform.has(Fault.CHOSEN_SEATS)) {
                    callToTable();
                }
            }
            case 11016 -> {
                require(place == Place.IN_ROOM);
                Mismatch.check("action", 1, in.u8());
                Mismatch.check("table", 1, in.i16());
                int seat = in.u8();
                Mismatch.unless(seat < 4, "no seat: " + seat);
                Mismatch.check("text", "", in.text());
                send(new Packet(11017).u8(0));
                callToTable();
            }
            case 11100 -> openTable(in);
            case 11201 -> {
                require(place == Place.AT_TABLE || place == Place.REMOVED);
                int id = in.i16();
                int length = in.i16();
                Mismatch.unless(length >= 0 && length <= LONGEST_TABLE_MESSAGE,
                        "length of a table's message: " + length);
                byte[] body = in.raw(length);
                if (table != null) {
                    table.send(id, body);
                }
            }
            case 11101 -> {
                require(place == Place.AT_TABLE || place == Place.REMOVED);
                leaveTable();
            }
            case 107 -> talk(in);
            default -> throw new Mismatch("an unknown message");
        }
        in.end();
    }

    private void require(boolean isRightPlace) {
        Mismatch.unless(isRightPlace, "doesn't belong " + place);
    }

    /** Of the client when it comes, of the game at a table. */
    private void checkVersion(int version) {
        boolean comes = place == Place.OUTSIDE;
        require(comes || place == Place.CALLED_TO_TABLE);
        Mismatch.check("version",
                platform.settings.number(comes ? "CLIENT_VERSION" : "GAME_VERSION"), version);
        send(new Packet(114).u8(0).i32(version));
    }

    private void enter(Message in) {
        require(place == Place.OUTSIDE);
        player = platform.player;
        int anonymous = in.u8();
        int area = in.i32();
        int number = in.i32();
        String userId = in.text();
        String secondText = in.text();
        byte[] session = in.raw(16);
        byte[] digest = in.raw(16);
        String thirdText = in.text();
        String nickname = in.text();
        int kind = in.u8();
        int system = in.i32();
        if (player == null) { // he has logged in before the servers were started anew
            send(new Packet(11002).u8(UNKNOWN_PLAYER).i32(0, 0).raw(new byte[32]));
            return;
        }

        boolean isNameless = player.isNameless;
        Mismatch.check("anonymous", player.isGuest && !isNameless ? 1 : 0, anonymous);
        Mismatch.check("area",
                isNameless ? platform.settings.number("AREA_ID") : player.area, area);
        Mismatch.check("number", player.number, number);
        Mismatch.check("user", player.userId, userId);
        Mismatch.check("second text", "", secondText);
        Mismatch.unless(Arrays.equals(player.roomSession, session), "wrong room session");
        Mismatch.check("third text", "", thirdText);
        if (!player.isGuest) {
            Mismatch.check("nickname", player.nickname, nickname);
        }
        shownName = nickname;
        Mismatch.check("kind", 2, kind);
        Mismatch.unless(system >= 1200 && system <= 1212, "no system version: " + system);

        // The digest is that of the client's record in memory, unused bytes included.
        Packet image = new Packet(0).u8(anonymous, 0, 0, 0).i32(area, number);
        field(image, userId, 51);
        field(image, secondText, 51);
        image.raw(session);
        field(image, thirdText, 201);
        field(image, nickname, 21);
        image.u8(kind, 0, 0, 0).i32(system).raw(new byte[16]);
        Mismatch.check("size of the record", PLAYER_IMAGE_BYTES, image.body().length);
        Mismatch.unless(Arrays.equals(Codes.md5(image.body()), digest), "wrong check digest");

        place = Place.IN_ROOM;
        player.renumber(TABLE_AREA, player.account.number);
        gameSession = Codes.newSession(32);
        send(new Packet(11002).u8(0).i32(player.area, player.number).raw(gameSession));
    }

    private static void field(Packet image, String text, int size) {
        image.raw(Arrays.copyOf(text.getBytes(Codes.BYTES), size));
    }

    private void describeRoom() {
        send(new Packet(11004).u8(0).i16(0, Player.GAME_ID, 0).i32(0).text("Room").i16(0)
                .u8(0, 0, 0).i16(0, 0).i16(0, 0).text("", "", "", "", "", ""));
    }

    /** Room 0 is any room: of a quick player, or of a client that only looks up its user. */
    private void queue(int asked) {
        require(place != Place.OUTSIDE);
        Mismatch.unless(asked == 0 || asked == room, "the queue of another room: " + asked);
        if (platform.has(Fault.FULL) && port == platform.rooms.firstPort()) {
            tell(room + " full");
            send(new Packet(11008).u8(2, 0).i32(0));
            return;
        }
        leaveTable();
        if (platform.has(Fault.CROWDED) && asked != 0) {
            send(new Packet(101).u8(0).text("", Codes.toServerText("FCGR|这个房间人太多了。"))
                    .i32(0).u8(0).i32(0).text("").u8(2));
            return;
        }
        send(describePlayer(0));
        if (asked == 0) {
            awaitSilence(LOOKUP_MILLISECONDS);
        } else {
            admit();
        }
    }

    @Override
    protected void onSilence() {
        admit();
    }

    private void admit() {
        tell(room + " entered");
        send(new Packet(11352).u8(0).i32(0, 0));
        send(new Packet(11041).i32(room));
        if (platform.has(Fault.CHOSEN_SEATS)) {
            describeTable();
        }
    }

    private Packet describePlayer(int tableNumber) {
        Account account = player.account;
        return new Packet(11009).i32(player.area, player.number)
                .text(player.userId, shownName).i32(0).u8(player.sex).i64(account.points, 200)
                .i32(300).i32(account.games).i32(0).text("").i16(0).i16(tableNumber).u8(0).i16(0)
                .i32(0, 0).i32(0, 0, FACE);
    }

    private void describeTable() {
        send(new Packet(11014).i16(1).u8(0, 0, 4, 0).text("", "", "").u8(0));
    }

    private void callToTable() {
        place = Place.CALLED_TO_TABLE;
        describeTable();
        send(describePlayer(1));
        send(new Packet(11013).u8(0));
    }

    private void openTable(Message in) {
        require(place == Place.CALLED_TO_TABLE);
        Mismatch.unless(Arrays.equals(gameSession, in.raw(32)), "wrong game session");
        Mismatch.check("area", player.area, in.i32());
        Mismatch.check("number", player.number, in.i32());
        Mismatch.check("room", room, in.i32());
        place = Place.AT_TABLE;
        send(new Packet(11103).u8(0));
        tell("table opened");
        table = new Table(platform.tableCommand, this::deliver);
        platform.tableEnd = table.end;
        Account account = player.account;
        table.send(Table.PLAYER,
                new Packet(0).text(shownName).i32(account.number).u8(player.sex)
                        .i32(account.points).i32(account.games).body());
    }

    /** The table's own thread brings its messages. */
    private void deliver(Table from, int id, byte[] body) {
        synchronized (platform) {
            if (id == Table.PLAYER) {
                keepResult(new Message(id, body));
            } else if (from == table) {
                sendAtOnce(new Packet(11200).i16(id, body.length).raw(body));
            }
        }
    }

    private void keepResult(Message in) {
        player.account.points += in.i32();
        for (int i = 0; i < player.account.games.length; ++i) {
            player.account.games[i] += in.i32();
        }
        in.end();
        if (place == Place.IN_ROOM) { // he has left, and may have fled: that cost him points
            sendAtOnce(describePlayer(0));
        }
    }

    /** What answers no message of the player. */
    private void sendAtOnce(Packet packet) {
        send(packet);
        try {
            flush();
        } catch (IOException gone) {
            // He has left by himself. What he sent before still has to be read.
        }
    }

    /**
     * A line that was typed, or an emotion. The whole table gets it, the speaker as well, with his
     * numbers in place of the listener's. A line for one of the robots ends here.
     */
    private void talk(Message in) {
        require(place == Place.AT_TABLE || place == Place.REMOVED);
        int isForAll = in.u8();
        int colour = in.i32();
        int area = in.i32();
        int number = in.i32();
        String line = in.text();
        Mismatch.unless(isForAll <= 1, "no kind of talk: " + isForAll);
        if (isForAll == 1) {
            Mismatch.check("listener's area", 0, area);
            Mismatch.check("listener's number", 0, number);
            send(new Packet(107).u8(1).i32(colour, player.area, player.number).text(line));
        }
        tell("talk");
    }

    /** The server may do so at any time. */
    void removePlayer() {
        if (place == Place.AT_TABLE) {
            leaveTable();
            place = Place.REMOVED;
            sendAtOnce(new Packet(11104).u8(0));
        }
    }

    /** The whole table hears of it, also who leaves. */
    private void leaveTable() {
        if (table != null) {
            table.close();
            table = null;
            send(new Packet(11200).i16(7, 72).i32(player.area, player.number).raw(new byte[64]));
            tell("table left");
        }
        if (place != Place.OUTSIDE) {
            place = Place.IN_ROOM;
        }
    }

    @Override
    protected void onEnd() {
        if (place == Place.IN_ROOM) {
            tell("left without a seat");
        }
        leaveTable();
        platform.roomLinks.remove(this);
    }
}
