package com.cv.vodariro.peer;

import java.io.ByteArrayOutputStream;
import java.io.IOException;
import java.nio.charset.Charset;
import java.util.Arrays;
import java.util.List;
import java.util.Random;
import java.util.stream.Collectors;
import java.util.zip.DeflaterOutputStream;

/** The file that tells clients where the rooms are: packed text in the servers' encoding. */
final class RoomList {
    static final String FILE_NAME = "mobilegamelist.zip";
    static final String TREE = "11";
    static final String NODE = "22";
    private static final int CHUNK_BYTES = 3000;
    private static final int CHUNKS = 3;

    /** Options are for the client, as "name=value". */
    record Room(int area, int id, int port, String name, int players, String options) {}

    private final List<Room> rooms;
    private final String web;
    private final Settings settings;
    private String moreActivities = "";
    private byte[] packed;

    RoomList(int firstPort, int secondPort, String web, Settings settings) {
        rooms = List.of(new Room(0, 101, firstPort, "初级房", 12, ""),
                new Room(0, 102, firstPort, "维修中", 0, ""), // hidden below
                new Room(0, 103, secondPort, "中级房", 34, ""),
                new Room(1, 201, secondPort, "高级房", 5, ""),
                new Room(1, 202, secondPort, "周赛房", 6, "popupurl=" + web + "/matchinfo"),
                new Room(1, 203, secondPort, "会员房", 7,
                        "mustsign=" + web + "/partner?area={AREAID}&amp;number={NUMID}"));
        this.web = web;
        this.settings = settings;
        packed = packIntoChunks(text());
    }

    /** For those who log in from now on. */
    void addActivity() {
        moreActivities += "###acturl=" + web + "/activity?2;actname=端午活动;acttime=6月";
        packed = packIntoChunks(text());
    }

    /** Rooms of an area without a keyword are for other games. */
    private String text() {
        return """
                <?xml version="1.0" encoding="GBK"?>
                <list>
                <area treeid="1" nodeid="2"><room id="901" ip="127.0.0.1" port="1" maxplayers="9" \
                playtype="1" caption="别的游戏"/></area>
                <area keyword="%5$s" treeid="11" nodeid="22" comroom="%1$s/p/panel0.png" \
                config="acturl=%1$s/activity;actname=新春活动;acttime=1月1日至31日;\
                urlroominfo=%1$s/rooms?treeid=%%s&amp;nodeid=%%s%4$s" \
                matchconfig="maturl=%1$s/matchinfo;matname=周赛" hidegui="1.0.0;%6$s;;0-1">
                %2$s</area>
                <area keyword="%5$s" treeid="11" nodeid="22" comroom="%1$s/p/panel1.png">
                %3$s</area>
                </list>
                """.formatted(web, roomsOf(0), roomsOf(1), moreActivities, settings.text("KEYWORD"),
                settings.text("CHANNEL_TYPE"));
    }

    private String roomsOf(int area) {
        return rooms.stream().filter(room -> room.area == area).map(room -> """
                <room id="%d" ip="127.0.0.1" port="%d" caption="三家电脑陪您打" maxplayers="200" \
                playtype="2" config2="roomname=%s;%s"/>
                """.formatted(room.id, room.port, room.name, room.options))
                .collect(Collectors.joining());
    }

    /** A comment that can't be packed well fills the file up. */
    private static byte[] packIntoChunks(String text) {
        StringBuilder filled = new StringBuilder(text);
        Random random = new Random(1);
        while (true) {
            byte[] packed = pack(filled.toString().getBytes(Charset.forName("GBK")));
            if (packed.length > (CHUNKS - 1) * CHUNK_BYTES) {
                return packed;
            }
            filled.append("<!-- ");
            for (int i = 0; i < 50; ++i) {
                filled.append(Integer.toHexString(random.nextInt()));
            }
            filled.append(" -->\n");
        }
    }

    private static byte[] pack(byte[] text) {
        ByteArrayOutputStream packed = new ByteArrayOutputStream();
        try (DeflaterOutputStream stream = new DeflaterOutputStream(packed)) {
            stream.write(text);
        } catch (IOException impossible) {
            throw new IllegalStateException(impossible);
        }
        return packed.toByteArray();
    }

    int size() {
        return packed.length;
    }

    byte[] digest() {
        return Codes.md5(packed);
    }

    int chunkCount() {
        return CHUNKS;
    }

    byte[] chunk(int index) {
        return Arrays.copyOfRange(packed, index * CHUNK_BYTES,
                Math.min(packed.length, (index + 1) * CHUNK_BYTES));
    }

    int firstPort() {
        return rooms.get(0).port;
    }

    boolean isOnServer(int roomId, int port) {
        return rooms.stream().anyMatch(room -> room.id == roomId && room.port == port);
    }

    /** Two leading fields, then every room that clients can see with its players. */
    String playerCounts() {
        return "0" + rooms.stream().filter(room -> room.players > 0)
                .map(room -> ":" + room.id + ":" + room.players).collect(Collectors.joining());
    }
}
