package com.cv.vodariro.peer;

import com.sun.net.httpserver.HttpExchange;
import com.sun.net.httpserver.HttpHandler;
import java.awt.Color;
import java.awt.Graphics;
import java.awt.image.BufferedImage;
import java.io.ByteArrayOutputStream;
import java.io.IOException;
import java.nio.charset.StandardCharsets;
import java.util.Arrays;
import java.util.stream.Collectors;
import javax.imageio.ImageIO;

/** Everything that clients ask by HTTP, but for the store and the registration. */
final class WebServices implements HttpHandler {
    private static final String ANNOUNCEMENT = "XYZ欢迎#祝您游戏愉快;每日签到有礼&客服";
    private static final int BAD_REQUEST = 400;

    static {
        // Java is often installed without windows, which it would load to paint the pictures.
        System.setProperty("java.awt.headless", "true");
    }

    private final Platform platform;
    private final Store store;
    private final Registration registration;
    private final String web;
    private final String lobby;

    WebServices(Platform platform, String web, String lobby) {
        this.platform = platform;
        this.web = web;
        this.lobby = lobby;
        store = new Store(platform, web);
        registration = new Registration(platform);
    }

    @Override
    public void handle(HttpExchange exchange) throws IOException {
        String path = exchange.getRequestURI().getPath();
        String query = exchange.getRequestURI().getRawQuery();
        String body = new String(exchange.getRequestBody().readAllBytes(), Codes.BYTES);
        int status = 200;
        byte[] reply = {};
        synchronized (platform) {
            platform.awaitEnd(Fault.SILENCE);
            try {
                reply = path.startsWith("/p/") ? picture(path)
                        : answer(path, new Form(query == null ? "" : query), new Form(body))
                                .getBytes(StandardCharsets.UTF_8);
                status = platform.has(Fault.STATUS_500) ? 500 : status;
            } catch (Mismatch | IllegalArgumentException wrong) {
                platform.fail("web " + path, wrong.getMessage());
                status = BAD_REQUEST;
            }
        }
        exchange.sendResponseHeaders(status, reply.length == 0 ? -1 : reply.length);
        exchange.getResponseBody().write(reply);
        exchange.close();
    }

    private String answer(String path, Form query, Form form) {
        return switch (path) {
            case "/gameinfo" -> gameInfo(query);
            case "/rooms" -> {
                query.check("treeid", RoomList.TREE);
                query.check("nodeid", RoomList.NODE);
                platform.tell("web room counts");
                yield platform.rooms.playerCounts();
            }
            case "/log" -> log(query);
            case "/announce" -> {
                checkGameType(query);
                yield ANNOUNCEMENT;
            }
            case "/fillup" -> fillUp(query);
            case "/store" -> store.answer(form);
            case "/signin" -> signIn(form);
            case "/task" -> taskReward(form);
            case "/daily" -> registration.dailyPresent(form);
            case "/register" -> registration.register(form);
            case "/quick/topt", "/quick/send_msm" -> registration.quick(path, form);
            case "/match" -> matchContact(form);
            case "/lfc/widget/index.php" -> matchSignUp(query, form);
            case "/partner" -> partnerStatus(query);
            case "/matchinfo", "/activity", "/apk" ->
                    "<meta charset=\"utf-8\"><h1>测试用的服务器，这一页没有内容。</h1>";
            default -> throw new Mismatch("there is no such service");
        };
    }

    private void checkGameType(Form query) {
        query.check("gametype", platform.settings.number("GAME_TYPE") + 1000);
    }

    private String gameInfo(Form query) {
        platform.checkDevice(query.text("IMEI"));
        Mismatch.unless(!query.text("m").isEmpty(), "no device name");
        Mismatch.unless(query.text("v").matches("\\d+"), "no system version");
        query.check("type", platform.settings.text("CHANNEL_TYPE"));
        query.check("cv", "1.0.0");
        checkGameType(query);
        Mismatch.unless(query.text("dataacq").matches("(\\d+'\\d+'\\d+,?)*"),
                "usage counters: " + query.text("dataacq"));
        platform.tell("web game information");
        return lobby + "|a|b|1.2.3|notes|" + web + "/apk|1|"
                + platform.settings.text("KEYWORD");
    }

    private String log(Form query) {
        String kind = query.text("req");
        String signed = switch (kind) {
            case "L.I.1" ->
                    "gameid imei mac channel m clienttype appversion osversion os nettype";
            case "L.U.1" -> "gameid areaid account imei";
            case "C.N.1" -> "gameid areaid imei channel";
            case "C.V.1" -> "gameid areaid imei channel os appversion";
            case "FB.C.1" -> "gameid areaid account imei kind content os m nettype";
            default -> throw new Mismatch("there is no such log: " + kind);
        };
        String text = Arrays.stream(signed.split(" ")).map(query::text)
                .collect(Collectors.joining());
        query.check("sign", Codes.sign(text, platform.settings.text("logSignKey")));
        query.check("gameid", Player.GAME_ID);
        platform.checkDevice(query.text("imei"));
        if (kind.equals("L.U.1")) {
            query.check("areaid", platform.loggedIn().area);
            query.check("account", platform.loggedIn().number);
        }
        platform.tell("web log " + kind);
        return switch (kind) {
            case "C.N.1" -> """
                    {"code":0,"status":0,"msg":"","content":[{"tip":"%s"}]}"""
                    .formatted(ANNOUNCEMENT);
            case "C.V.1" -> """
                    {"code":0,"msg":"","is_update":0,"update":{}}""";
            default -> """
                    {"code":0,"data":0,"status":0,"id":1,"msg":""}""";
        };
    }

    /** The values' names here are only places in the configured address. */
    private String fillUp(Form query) {
        Player player = platform.loggedIn();
        query.check("a", player.area);
        query.check("b", player.platformId);
        query.check("c", player.platformNumber);
        String session = Codes.sessionText(player.roomSession);
        query.check("d", session.substring(1, session.length() - 1));
        Mismatch.unless(!query.text("e").isEmpty(), "no name");
        Mismatch.unless(query.text("f").matches("[01]"), "no sex");
        player.account.nickname = Codes.fromWebText(query.text("e"));
        player.account.hasChosenNickname = true;
        player.account.isMan = query.text("f").equals("1");
        return """
                {"errno":"0","errmsg":"ok"}""";
    }

    private String signIn(Form form) {
        Player player = platform.loggedIn();
        form.check("session", Codes.sessionText(player.tempSession));
        form.check("numid", player.number);
        form.check("md5", Codes.sessionText(player.tempSession));
        form.check("userid", player.userId);
        form.check("nickname", Codes.toWebText(player.nickname));
        form.check("areaid", player.area);
        form.check("gameid", Player.GAME_ID);
        if (platform.has(Fault.NO_SIGN_IN)) {
            return """
                    {"code":3,"message":"今天不能签到。"}""";
        }
        platform.tell("web sign-in");
        player.account.points += 10 + 5;
        return """
                {"code":0,"message":"签到成功，明天再来！","data":{"today_sign":true,"times":1,\
                "today_send":10,"all_send":10,"rank_num":123,"rank_award":5}}""";
    }

    private String taskReward(Form form) {
        Player player = platform.loggedIn();
        form.check("gameid", Player.GAME_ID);
        form.check("areaid", player.area);
        form.check("numid", player.number);
        form.check("session", Codes.sessionText(player.tempSession));
        form.check("userid", player.userId);
        form.check("nickname", player.nickname);
        form.check("md5",
                Codes.sign(form.text("imei"), platform.settings.text("taskRewardSalt")));
        platform.tell("web task reward");
        return """
                {"code":0,"message":"ok","data":{"data":50,"send":50}}""";
    }

    /** Type 0 signs a player up for matches, others ask whether he has done so. */
    private String matchContact(Form form) {
        Player player = platform.loggedIn();
        String game = platform.settings.text("MATCH_GAME_ID");
        form.check("gameid", game);
        form.check("username", Codes.toWebText(player.nickname));
        checkMatch(form, platform.settings.text("MATCH_ID"), game);
        platform.tell("web match contact");
        boolean isNew = form.text("type").equals("0");
        int answer = isNew ? 1 : player.account.hasSignedUp ? 11 : 12;
        player.account.hasSignedUp |= isNew;
        return """
                {"errno":%d,"msg":"","data":""}""".formatted(answer);
    }

    private String matchSignUp(Form query, Form form) {
        query.check("c", "match_sign_up");
        query.check("a", "sign_up");
        checkMatch(form, "1", "");
        platform.tell("web match sign-up");
        return """
                {"errno":11,"msg":"","data":""}""";
    }

    /** Whether a partner's members-only room knows the player: not yet. */
    private String partnerStatus(Form query) {
        platform.loggedIn().checkNumber(query.text("area"), query.text("number"));
        platform.tell("web partner status");
        return """
                {"status":1}""";
    }

    private void checkMatch(Form form, String match, String game) {
        Player player = platform.loggedIn();
        Mismatch.unless(form.text("type").matches("\\d+"), "no type");
        form.text("phone");
        form.check("matchid", match);
        String area = form.text("areaid");
        String number = form.text("numid");
        player.checkNumber(area, number);
        form.check("userid", Codes.toWebText(player.userId));
        form.check("sign", Codes.sign(Codes.sign(area, number, game), match,
                platform.settings.text("matchSalt")));
    }

    /** Coins for goods. A page of rooms keeps the words on its tab: its picture is clear. */
    private static byte[] picture(String path) throws IOException {
        BufferedImage image = new BufferedImage(280, 200, BufferedImage.TYPE_INT_ARGB);
        if (!path.startsWith("/p/panel")) {
            Graphics brush = image.getGraphics();
            brush.setColor(new Color(0x103c2b));
            brush.fillRect(0, 0, image.getWidth(), image.getHeight());
            for (int coin = 0; coin < 3; ++coin) {
                brush.setColor(new Color(0xa8752a));
                brush.fillOval(10 + 88 * coin, 62, 84, 84);
                brush.setColor(new Color(0xf3c765));
                brush.fillOval(10 + 88 * coin, 56, 84, 84);
            }
        }
        ByteArrayOutputStream file = new ByteArrayOutputStream();
        ImageIO.write(image, "png", file);
        return file.toByteArray();
    }
}
