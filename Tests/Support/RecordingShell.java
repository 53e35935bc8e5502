package com.cv.vodariro;

import java.nio.charset.StandardCharsets;
import java.util.ArrayList;
import java.util.Arrays;
import java.util.HashMap;
import java.util.List;
import java.util.Map;
import java.util.stream.Collectors;

/**
 * Stands in for the shell in tests: writes down every call and answers what the test has set, else
 * null, 0 or false. The answer "throw" throws.
 */
public final class RecordingShell {
    private static final List<String> calls = new ArrayList<>();
    private static final Map<String, String> answers = new HashMap<>();

    /** Everything called since the last time, one call a line. */
    public static String takeCalls() {
        String text = String.join("\n", calls);
        calls.clear();
        return text;
    }

    /** Lists of numbers are joined by ",", bytes are Latin-1 text. A null takes the answer back. */
    public static void setAnswer(String method, String answer) {
        answers.put(method, answer);
    }

    private static String note(String method, Object... arguments) {
        calls.add(method + Arrays.stream(arguments).map(String::valueOf)
                .collect(Collectors.joining(", ", "(", ")")));
        String answer = answers.get(method);
        if ("throw".equals(answer)) {
            throw new IllegalStateException(method);
        }
        return answer;
    }

    private static int number(String answer) {
        return answer == null ? 0 : Integer.parseInt(answer);
    }

    private static int[] numbers(String answer) {
        return answer == null ? null
                : Arrays.stream(answer.split(",")).mapToInt(Integer::parseInt).toArray();
    }

    public static void QuakeTimes(int milliseconds) {
        note("QuakeTimes", milliseconds);
    }

    public static void SetInputPassword(boolean password) {
        note("SetInputPassword", password);
    }

    public static int[] GetCurNet() {
        return numbers(note("GetCurNet"));
    }

    public static int[] GetCurBattery() {
        return numbers(note("GetCurBattery"));
    }

    public static int[] GetCurCalendar() {
        return numbers(note("GetCurCalendar"));
    }

    public static void SaveIntData(String key, int value) {
        note("SaveIntData", key, value);
    }

    /** Answers may be set for one key, as in "LoadIntData KW_DATA_CALENDAR". */
    public static int LoadIntData(String key) {
        String answer = note("LoadIntData", key);
        return number(answers.getOrDefault("LoadIntData " + key, answer));
    }

    public static void SaveStringData(String key, String value) {
        note("SaveStringData", key, value);
    }

    public static String LoadStringData(String key) {
        String answer = note("LoadStringData", key);
        return answers.getOrDefault("LoadStringData " + key, answer);
    }

    public static void RemoveData(String key) {
        note("RemoveData", key);
    }

    public static void SaveSDData(String key, String value) {
        note("SaveSDData", key, value);
    }

    public static String LoadSDData(String key) {
        return note("LoadSDData", key);
    }

    public static void SetSound(String file, String text, int kind) {
        note("SetSound", file, text, kind);
    }

    public static void SendSMS(String receiver, String text) {
        note("SendSMS", receiver, text);
    }

    public static void LocalNotification(String text) {
        note("LocalNotification", text);
    }

    public static String GetDeviceName() {
        return note("GetDeviceName");
    }

    public static void AddLoadingView(int x, int y, int style) {
        note("AddLoadingView", x, y, style);
    }

    public static void RemoveLoadingView() {
        note("RemoveLoadingView");
    }

    /** Answers may be set for one index, as in "GetInfoFormJava4". */
    public static String GetInfoFormJava(int index) {
        note("GetInfoFormJava", index);
        return answers.get("GetInfoFormJava" + index);
    }

    public static void SysMessageBox(String title, String message, String buttons, int boxId) {
        note("SysMessageBox", title, message, buttons, boxId);
    }

    public static void PayProduct(String productId, int quantity, int kind, String orderId) {
        note("PayProduct", productId, quantity, kind, orderId);
    }

    public static void operateTimer(boolean start, int milliseconds) {
        note("operateTimer", start, milliseconds);
    }

    public static void WebInvoke_toJava(String address, String name, int width, int height, int x,
            int y, int offsetX, int offsetY, int command) {
        note("WebInvoke_toJava", address, name, width, height, x, y, offsetX, offsetY, command);
    }

    public static boolean isTV() {
        return Boolean.parseBoolean(note("isTV"));
    }

    public static void EnterTV() {
        note("EnterTV");
    }

    public static void HttpGet(String url, int key) {
        note("HttpGet", url, key);
    }

    public static void HttpPost(String url, String body, int key) {
        note("HttpPost", url, body, key);
    }

    public static boolean Connect(short port, String host) {
        return Boolean.parseBoolean(note("Connect", port, host));
    }

    public static void Close() {
        note("Close");
    }

    /** Gives all that is set, whatever the capacity. */
    public static byte[] Recv(int capacity) {
        String answer = note("Recv", capacity);
        return answer == null ? null : answer.getBytes(StandardCharsets.ISO_8859_1);
    }

    public static int Send(byte[] bytes, int length) {
        note("Send", new String(bytes, StandardCharsets.ISO_8859_1), length);
        return length;
    }

    public static void onInitTalkingData(String applicationId, String channelId) {
        note("onInitTalkingData", applicationId, channelId);
    }

    public static void onEventTalkingData(String eventId, String parameters) {
        note("onEventTalkingData", eventId, parameters);
    }

    public static void onPlayerAccountTalkingData(String account) {
        note("onPlayerAccountTalkingData", account);
    }
}
