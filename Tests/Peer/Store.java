package com.cv.vodariro.peer;

import java.io.Serializable;
import java.util.Base64;
import java.util.HashSet;
import java.util.List;
import java.util.Locale;
import java.util.Map;
import java.util.Set;
import java.util.stream.Collectors;

/** Sells points: the list, an order before the payment, the proof after it. */
final class Store {
    private record Product(String id, int points, int price) implements Serializable {
        String priceText() {
            return String.format(Locale.ROOT, "%.2f", (double) price);
        }
    }

    /** Keeps the buyer's number: he may have another one when he claims his points. */
    record Order(String id, Product product, String userId, int area, int number,
            String accountFlag) implements Serializable {
        void checkData(Form form, String end) {
            Mismatch.check("data", area + "|" + number + "|" + accountFlag + end,
                    decoded(form, "datastr"));
        }
    }

    private static final List<Product> PRODUCTS =
            List.of(new Product("1001.6", 6000, 6), new Product("1001.30", 33000, 30));
    private static final String SEPARATOR = "=|=|=";

    private final Platform platform;
    private final String web;
    private final Map<String, Order> orders;
    private final Set<Order> credited;
    private final Set<String> sessions = new HashSet<>(); // in which points were claimed

    Store(Platform platform, String web) {
        this.platform = platform;
        this.web = web;
        orders = platform.accounts.orders;
        credited = platform.accounts.creditedOrders;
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
                {"propid":"%s","pic":"%s/p/%s.png","name":"%d","parprice":"%d","desc":"%d 开心豆"}"""
                .formatted(product.id, web, product.id, product.points, product.price,
                        product.points))
                .collect(Collectors.joining(",", "{\"error\":0,\"msg\":\"\",\"data\":[", "]}"));
    }

    private String order(Form form) {
        Player player = platform.loggedIn();
        Order order = new Order("ORD2024%04d".formatted(orders.size() + 1), product(form),
                player.userId, player.area, player.number, player.accountFlag());
        form.check("remark", Codes.sign(
                Codes.sign(order.product.id, salt(), SEPARATOR, order.area), order.number));
        order.checkData(form, "");
        orders.put(order.id, order);
        return """
                {"error":0,"data":"%s"}""".formatted(order.id);
    }

    private String cancel(Form form) {
        Order order = booked(form, 3);
        Mismatch.unless(!credited.contains(order), "a paid order is cancelled");
        form.check("remark", Codes.sign(
                Codes.sign(order.product.id, salt(), SEPARATOR, order.area), order.id));
        order.checkData(form, "|" + order.id);
        return "{}";
    }

    private String charge(Form form) {
        Player player = platform.loggedIn();
        Order order = booked(form, 4);
        Map<String, String> receipt = Json.readSigned(decoded(form, "receipt"));
        Mismatch.check("members of the receipt", "[md5, receipt_data, session]",
                receipt.keySet().toString());
        String session = Codes.sessionText(player.tempSession);
        if (!session.equals(receipt.get("session"))) {
            platform.tell("web store outdated " + order.id);
            return """
                    {"error":2,"msg":"请重新登录。"}""";
        }
        Mismatch.unless(sessions.add(session), "a second claim in the same session");
        Mismatch.check("md5", Codes.sign(player.userId, "|", session), receipt.get("md5"));
        Mismatch.check("buyer", order.userId, player.userId);
        String price = order.product.priceText();
        form.check("remark", Codes.sign(Codes.sign(order.product.id, salt(), SEPARATOR, order.area,
                SEPARATOR, order.number, SEPARATOR, price), order.id));
        order.checkData(form,
                "|" + price + "|" + order.id + "|" + Player.GAME_ID + "|1.0.0");

        if (platform.has(Fault.STATUS_500) && sessions.size() % 2 == 0) {
            return ""; // every other time it fails before the points are credited
        }
        if (!credited.add(order)) {
            platform.tell("web store refused " + order.id);
            return """
                    {"error":9,"msg":"这笔订单已经到账。"}""";
        }
        player.account.points += order.product.points;
        platform.tell("web store credited " + order.id);
        return """
                {"error":0,"msg":"","data":{"depDesType":"8","depValue":"%d"}}"""
                .formatted(order.product.points);
    }

    /** The order's id is one of the values between "|". */
    private Order booked(Form form, int place) {
        String id = decoded(form, "datastr").split("\\|")[place];
        Mismatch.unless(orders.containsKey(id), "there is no order " + id);
        Mismatch.check("product", orders.get(id).product, product(form));
        return orders.get(id);
    }

    private String salt() {
        return platform.settings.text("storeSalt");
    }

    private static Product product(Form form) {
        String id = form.text("productkey");
        return PRODUCTS.stream().filter(product -> product.id.equals(id)).findFirst()
                .orElseThrow(() -> new Mismatch("there is no product " + id));
    }

    private static String decoded(Form form, String field) {
        return new String(Base64.getDecoder().decode(form.plain(field)), Codes.BYTES);
    }
}
