package com.cv.vodariro;

/**
 * What the game asks of the platform. It finds these methods by name and signature, and calls them
 * on its main thread. Answers go through the natives, always by way of {@link MainLoop}.
 */
public class SysFunc {
    /** Keeps this object: the game looks every method up on its class. */
    public native void Register();

    static native void ButtonClickReturn(int boxId, int buttonIndex);

    static native void onPayResult(boolean success);

    static native void sendHeartBeat();

    /** Status 0 is success. */
    static native void HttpReturn(String reply, int status, int key);

    /** 0: bytes wait, 1: the peer has closed. */
    static native void haveBytes(int kind);

    /** A TV box logs the player in; the session has 16 bytes. */
    static native void BundleLoginData(int area, String user, byte[] session);

    static native void BundleRoomData(String name, int id, String ip, int port, int maxPlayer,
            int tableCnt, int chairCnt, int tableStyle, int playType, int roomMode,
            String roomRule);

    // Storage

    public static void SaveIntData(String key, int value) {
        Guard.run(() -> Storage.FIRST.putInt(key, value));
    }

    public static int LoadIntData(String key) {
        return Guard.ask(() -> Storage.FIRST.getInt(key), 0);
    }

    public static void SaveStringData(String key, String value) {
        Guard.run(() -> Storage.FIRST.putText(key, value));
    }

    public static String LoadStringData(String key) {
        return Guard.ask(() -> Storage.FIRST.getText(key), null);
    }

    public static void RemoveData(String key) {
        Guard.run(() -> Storage.FIRST.remove(key));
    }

    public static void SaveSDData(String key, String value) {
        Guard.run(() -> Storage.SECOND.putText(key, value));
    }

    public static String LoadSDData(String key) {
        return Guard.ask(() -> Storage.SECOND.getText(key), null);
    }

    // Device

    public static int[] GetCurNet() {
        return Guard.ask(Device::network, null);
    }

    public static int[] GetCurBattery() {
        return Guard.ask(Device::battery, null);
    }

    public static int[] GetCurCalendar() {
        return Guard.ask(Device::calendar, null);
    }

    public static String GetDeviceName() {
        return Guard.ask(Device::model, null);
    }

    public static String GetInfoFormJava(int index) {
        return Guard.ask(() -> Device.info(index), null);
    }

    // What a phone shows over the game, or makes itself felt with

    public static void SysMessageBox(String title, String message, String buttons, int boxId) {
        Guard.run(() -> Overlay.ask(title, message, buttons,
                button -> ButtonClickReturn(boxId, button)));
    }

    public static void AddLoadingView(int x, int y, int style) {
        Guard.run(() -> Overlay.showLoading(x, y, style));
    }

    public static void RemoveLoadingView() {
        Guard.run(Overlay::hideLoading);
    }

    public static void QuakeTimes(int milliseconds) {
        Guard.run(() -> Overlay.quake(milliseconds));
    }

    /** A phone changes its keyboard for a password; a desktop's stays as it is. */
    public static void SetInputPassword(boolean password) {}

    public static void SetSound(String file, String text, int kind) {
        Guard.run(() -> Desktop.setNotificationSound(file));
    }

    public static void LocalNotification(String text) {
        Guard.run(() -> Desktop.notify(text));
    }

    /** A desktop has no telephone. */
    public static void SendSMS(String receiver, String text) {}

    // Purchases: a desktop has no shop, so the player decides in a box what the shop would answer

    public static void PayProduct(String productId, int quantity, int kind, String orderId) {
        Guard.run(() -> {
            String purchase = Storage.FIRST.getText("KW_DATA_PURCHASE"); // the store wrote it
            Overlay.ask("购买", "确定" + (purchase == null ? "购买选中的商品" : purchase) + "吗？",
                    "购买|取消", button -> onPayResult(button == 0));
        });
    }

    public static void operateTimer(boolean start, int milliseconds) {
        Guard.run(() -> HeartBeat.operate(start, milliseconds));
    }

    // Web

    public static void WebInvoke_toJava(String address, String name, int width, int height, int x,
            int y, int offsetX, int offsetY, int command) {
        Guard.run(() -> WebPages.operate(command, address, name));
    }

    public static void HttpGet(String url, int key) {
        Guard.run(() -> WebClient.request(url, null, key));
    }

    public static void HttpPost(String url, String body, int key) {
        Guard.run(() -> WebClient.request(url, body, key));
    }

    // The one TCP connection

    /** The port arrives with a sign: 40000 as -25536. */
    public static boolean Connect(short port, String host) {
        return Guard.ask(() -> Connection.open(host, Short.toUnsignedInt(port)), false);
    }

    public static void Close() {
        Guard.run(Connection::close);
    }

    public static byte[] Recv(int capacity) {
        return Guard.ask(() -> Connection.receive(capacity), null);
    }

    public static int Send(byte[] bytes, int length) {
        return Guard.ask(() -> Connection.send(bytes, length), 0);
    }

    // A TV box has a lobby of its own, which starts the game with a room. A desktop has none.

    public static boolean isTV() {
        return false;
    }

    public static void EnterTV() {}

    // Usage reports

    public static void onInitTalkingData(String applicationId, String channelId) {
        Guard.run(() -> UsageLog.write("start", applicationId, channelId));
    }

    public static void onEventTalkingData(String eventId, String parameters) {
        Guard.run(() -> UsageLog.write("event", eventId, parameters));
    }

    public static void onPlayerAccountTalkingData(String account) {
        Guard.run(() -> UsageLog.writePlayer(account));
    }
}
