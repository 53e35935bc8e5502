package com.cv.vodariro.peer;

import java.net.URLDecoder;
import java.time.LocalDate;
import java.util.Base64;
import java.util.List;
import java.util.Map;

/** New accounts and the daily present: services that sign a JSON text. */
final class Registration {
    private static final String OK = "{\"code\":0,\"message\":\"现在可以用它登录了。\"}";
    private static final String TAKEN = "{\"code\":1,\"message\":\"这个名字已经有人用了。\"}";
    private static final String DAY_SIGNS = "ABCDEFGHIJKLMNOPQRSTUVWXYZ0123456789";
    private static final int SECONDS_PER_DAY = 86400;
    /** How old a token may be. */
    private static final int TOKEN_SECONDS = 10;
    private static final int SEED_LENGTH = 23;
    private static final int TOKEN_LENGTH = 32;

    private final Platform platform;

    Registration(Platform platform) {
        this.platform = platform;
    }

    String register(Form form) {
        boolean onlyAsks = form.has("method");
        if (onlyAsks) {
            form.check("method", "CheckUserid");
        }
        Map<String, String> info = signed(form, "register_info",
                onlyAsks ? "nameCheckSalt" : "registrationSalt",
                onlyAsks ? List.of("areaid", "userid")
                        : List.of("areaid", "nickname", "pwd", "sex", "userid"));
        String name = Codes.fromWebText(info.get("userid"));
        Mismatch.unless(!name.isEmpty(), "no user");
        Mismatch.check("areaid", platform.settings.text("AREA_ID"), info.get("areaid"));
        if (!onlyAsks) {
            Mismatch.check("nickname", info.get("userid"), info.get("nickname"));
            Mismatch.unless(!info.get("pwd").isEmpty(), "no password");
            Mismatch.unless(info.get("sex").matches("[01]"), "no sex");
        }
        platform.tell(onlyAsks ? "web name check" : "web registration");
        if (platform.accounts.named(name) != null) {
            return TAKEN;
        }
        if (!onlyAsks) {
            platform.accounts.add(name, Codes.fromWebText(info.get("pwd"))).isMan =
                    info.get("sex").equals("1");
        }
        return OK;
    }

    String dailyPresent(Form form) {
        Player player = platform.loggedIn();
        Map<String, String> info = signed(form, "request_info", "dailyPresentSalt",
                List.of("areaid", "gameid", "userid"));
        Mismatch.check("areaid", "" + player.area, info.get("areaid"));
        Mismatch.check("gameid", "" + Player.GAME_ID, info.get("gameid"));
        Mismatch.check("userid", Codes.toWebText(player.userId), info.get("userid"));
        platform.tell("web daily present");
        LocalDate today = LocalDate.now();
        if (today.equals(player.account.lastPresent)) {
            return "{\"code\":1,\"message\":\"今天已经领过了，明天再来！\"}";
        }
        player.account.lastPresent = today;
        player.account.points += 50;
        return """
                {"code":0,"message":"送您 50 开心豆，祝您好手气！","data":{"data":50,"send":50}}""";
    }

    private Map<String, String> signed(Form form, String field, String salt, List<String> names) {
        String text = form.text(field);
        form.check("md5key", Codes.sign(text, platform.settings.text(salt)));
        return members(text, names);
    }

    private static Map<String, String> members(String text, List<String> names) {
        Map<String, String> members = Json.readSigned(text);
        Mismatch.check("members", names, List.copyOf(members.keySet()));
        return members;
    }

    /** A new account for this device, or a message to a telephone. */
    String quick(String path, Form form) {
        String secret = platform.settings.text("appSecret");
        form.check("appid", 1);
        String token = form.text("token");
        String scrambled = form.plain("args");
        form.check("signature",
                Codes.sign("appid=1|args=" + scrambled + "|token=" + token + "|" + secret));

        byte[] arguments =
                Base64.getDecoder().decode(URLDecoder.decode(scrambled, Codes.BYTES));
        for (int i = 0; i < arguments.length; ++i) {
            arguments[i] -= (byte) secret.charAt(i % secret.length());
        }
        boolean isMessage = path.endsWith("send_msm");
        String text = new String(arguments, Codes.BYTES);
        Map<String, String> members = isMessage
                ? members(text, List.of("gameid", "mobile", "password", "userid"))
                : members(text, text.contains("pt_userid")
                        ? List.of("gameid", "imei", "openudid", "pt_userid")
                        : List.of("gameid", "imei", "openudid"));
        Mismatch.check("gameid", platform.settings.text("GAME_ID"), members.get("gameid"));
        if (!isMessage) {
            platform.checkDevice(members.get("openudid"));
        }
        checkToken(token);
        platform.tell(isMessage ? "web account message" : "web quick registration");
        return isMessage ? OK : """
                {"code":0,"message":"ok","data":{"send_sr":0,"send_jf":100,"last_sr":0,\
                "last_jf":0,"account":{"pt_userid":"q1","pt_pwd":"p1","yk_numid":"0"}}}""";
    }

    private void checkToken(String token) {
        long now = System.currentTimeMillis() / 1000;
        for (long time = now - TOKEN_SECONDS; time <= now; ++time) {
            if (token.equals(token(time))) {
                return;
            }
        }
        throw new Mismatch("the token is not from the last seconds");
    }

    private String token(long time) {
        int day = (int) ((time + SECONDS_PER_DAY - 1) / SECONDS_PER_DAY);
        StringBuilder token = new StringBuilder();
        for (int digit : new int[] {day / 1296, day % 1296 / 36, day % 36}) {
            token.append(DAY_SIGNS.charAt(digit));
        }
        String seed = platform.settings.text("tokenPrefix") + platform.device().substring(0, 6)
                + time;
        if (seed.length() < SEED_LENGTH) {
            seed += SEED_LENGTH - 1 - seed.length() ^ platform.settings.number("tokenMask");
        }
        token.append(Codes.sign(seed.substring(0, Math.min(seed.length(), SEED_LENGTH))));
        token.setLength(TOKEN_LENGTH);
        return swapCase(token.toString());
    }

    private static String swapCase(String text) {
        StringBuilder swapped = new StringBuilder();
        for (char sign : text.toCharArray()) {
            swapped.append(Character.isUpperCase(sign) ? Character.toLowerCase(sign)
                    : Character.toUpperCase(sign));
        }
        return swapped.toString();
    }
}
