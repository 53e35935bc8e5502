package com.cv.vodariro.peer;

/** Who is logged in. The servers know him by what each has given him. */
final class Player {
    static final int GAME_ID = 11;

    final boolean isGuest;
    /** A guest of the configured area; its room servers take him for a member. */
    final boolean isNameless;
    final String userId;
    final String platformId;
    final String platformNumber = "70001";
    final String nickname;
    final String identity;
    final byte[] roomSession = Codes.newSession(16);

    /** A room server gives him another number: that of his seat at the table. */
    int area;
    int number = 5001;
    byte[] tempSession = new byte[16];
    byte[] gameSession;
    String orderId = "";
    int silver = 1000;

    Player(int area, String name, boolean isGuest, boolean isNameless, String identity) {
        this.area = area;
        this.isGuest = isGuest;
        this.isNameless = isNameless;
        this.identity = identity;
        userId = isGuest ? "yk5001" : name;
        platformId = isGuest ? "" : name;
        nickname = Codes.toServerText(isGuest ? "游客" : "测试 & 玩家");
    }

    /** As the services write it: "0" has no account. */
    String accountFlag() {
        return isGuest ? "0" : "1";
    }
}
