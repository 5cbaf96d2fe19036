package com.tulvex.revhavengearmill.device;

/** Facts about the device that change, or that a test may set. */
public final class Device {
    private static volatile boolean connected;
    private static volatile boolean focused = true;
    private static volatile String country = "US";
    private static volatile String advertisingId = "";

    private Device() {}

    public static boolean isConnected() {
        return connected;
    }

    public static void setConnected(boolean isConnected) {
        connected = isConnected;
    }

    public static boolean hasFocus() {
        return focused;
    }

    public static void setFocus(boolean hasFocus) {
        focused = hasFocus;
    }

    /** Two capitals, as in ISO 3166. */
    public static String country() {
        return country;
    }

    public static void setCountry(String code) {
        country = code;
    }

    /** Empty: this device has none, unless a test gives it one. */
    public static String advertisingId() {
        return advertisingId;
    }

    public static void addCommands(Commands commands) {
        commands.add("network", arguments -> connected = arguments.flag(0));
        commands.add("country", arguments -> country = arguments.text(0));
        commands.add("advertisingId", arguments -> advertisingId = arguments.text(0));
    }
}
