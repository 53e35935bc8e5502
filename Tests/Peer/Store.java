package com.cv.vodariro.peer;

import java.util.Base64;
import java.util.List;
import java.util.Locale;
import java.util.Map;
import java.util.stream.Collectors;

/** Sells points: the list, an order before the payment, the proof after it. */
final class Store {
    private record Product(String id, int points, int price) {
        String priceText() {
            return String.format(Locale.ROOT, "%.2f", (double) price);
        }
    }

    private static final List<Product> PRODUCTS =
            List.of(new Product("1001.6", 6000, 6), new Product("1001.30", 33000, 30));
    private static final String SEPARATOR = "=|=|=";

    private final Platform platform;
    private final String web;
    private int orders;

    Store(Platform platform, String web) {
        this.platform = platform;
        this.web = web;
    }

    String answer(Form form) {
        String method = form.text("method");
        String reply = switch (method) {
            case "NewProplist" -> list(form);
            case "SubmitLog" -> order(form);
            case "DelLog" -> cancel(form);
            case "NewCharge" -> charge(form);
            default -> throw new Mismatch("the store can't do " + method);
        };
        platform.tell("web store " + method);
        return reply;
    }

    private String list(Form form) {
        form.check("storekey", "com.cv.vodariro");
        form.check("remark", Codes.sign(form.text("storekey"), salt()));
        return PRODUCTS.stream().map(product -> """
                {"propid":"%s","pic":"%s/p/%s.png","name":"%d","parprice":"%d","desc":"%d 游戏豆"}"""
                .formatted(product.id, web, product.id, product.points, product.price,
                        product.points))
                .collect(Collectors.joining(",", "{\"error\":0,\"msg\":\"\",\"data\":[", "]}"));
    }

    private String order(Form form) {
        Player player = platform.loggedIn();
        Product product = product(form);
        form.check("remark", Codes.sign(
                Codes.sign(product.id, salt(), SEPARATOR, player.area), player.number));
        checkData(form, "");
        player.orderId = "ORD2024%04d".formatted(++orders);
        return """
                {"error":0,"data":"%s"}""".formatted(player.orderId);
    }

    private String cancel(Form form) {
        Player player = platform.loggedIn();
        Product product = product(form);
        form.check("remark", Codes.sign(
                Codes.sign(product.id, salt(), SEPARATOR, player.area), player.orderId));
        checkData(form, "|" + player.orderId);
        return "{}";
    }

    private String charge(Form form) {
        Player player = platform.loggedIn();
        Product product = product(form);
        Mismatch.unless(!player.orderId.isEmpty(), "nothing is ordered");
        String price = product.priceText();
        form.check("remark", Codes.sign(Codes.sign(product.id, salt(), SEPARATOR, player.area,
                SEPARATOR, player.number, SEPARATOR, price), player.orderId));
        checkData(form, "|" + price + "|" + player.orderId + "|" + Player.GAME_ID + "|1.0.0");

        Map<String, String> receipt = Json.readSigned(decoded(form, "receipt"));
        String session = Codes.sessionText(player.tempSession);
        Mismatch.check("members of the receipt", "[md5, receipt_data, session]",
                receipt.keySet().toString());
        Mismatch.check("session", session, receipt.get("session"));
        Mismatch.check("md5", Codes.sign(player.userId, "|", session), receipt.get("md5"));

        player.orderId = "";
        player.silver += product.points;
        return """
                {"error":0,"msg":"","data":{"depDesType":"8","depValue":"%d"}}"""
                .formatted(product.points);
    }

    private String salt() {
        return platform.settings.text("storeSalt");
    }

    private static Product product(Form form) {
        String id = form.text("productkey");
        return PRODUCTS.stream().filter(product -> product.id.equals(id)).findFirst()
                .orElseThrow(() -> new Mismatch("there is no product " + id));
    }

    private void checkData(Form form, String end) {
        Player player = platform.loggedIn();
        Mismatch.check("data", player.area + "|" + player.number + "|" + player.accountFlag() + end,
                decoded(form, "datastr"));
    }

    private static String decoded(Form form, String field) {
        return new String(Base64.getDecoder().decode(form.plain(field)), Codes.BYTES);
    }
}
