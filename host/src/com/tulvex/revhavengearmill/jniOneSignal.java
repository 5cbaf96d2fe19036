package com.tulvex.revhavengearmill;

import com.tulvex.revhavengearmill.device.Commands;
import com.tulvex.revhavengearmill.device.Device;
import com.tulvex.revhavengearmill.device.Journal;
import com.tulvex.revhavengearmill.device.UiThread;
import java.nio.charset.StandardCharsets;
import java.util.UUID;

/** The device's side of the push service. It registers the device once it has a player and a network. */
public final class jniOneSignal {
    private static volatile String playerId;
    private static volatile boolean registered;

    private jniOneSignal() {}

    public static void init(String backendUserId) {
        Journal.record("jniOneSignal.init", backendUserId);
        playerId = backendUserId;
    }

    public static String getUserId() {
        Journal.record("jniOneSignal.getUserId");
        return issue("user");
    }

    public static String getPushToken() {
        Journal.record("jniOneSignal.getPushToken");
        return issue("token");
    }

    public static boolean isSubscribed() {
        registered |= playerId != null && Device.isConnected();
        return registered;
    }

    /** `push PAYLOAD`: the player opens a push notification. */
    static void addCommands(Commands commands) {
        commands.add("push", arguments -> open(arguments.text(0)));
    }

    private static void open(String payload) {
        UiThread.post(() -> notificationOpenedHandler(payload));
    }

    /** The same identifier for the same player in every run. */
    private static String issue(String kind) {
        byte[] name = (kind + " of " + playerId).getBytes(StandardCharsets.UTF_8);
        return isSubscribed() ? UUID.nameUUIDFromBytes(name).toString() : "";
    }

    private static native void notificationOpenedHandler(String payload);
}
