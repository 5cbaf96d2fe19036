package com.tulvex.revhavengearmill;

import com.tulvex.revhavengearmill.device.DeviceClock;
import com.tulvex.revhavengearmill.device.UiThread;
import java.nio.file.Path;

/** The activity: it loads the game's library and tells it what happens to the application. */
public final class GearmillBox2D {
    private static volatile double splashTime;
    private static volatile boolean startUpComplete;

    private GearmillBox2D() {}

    /** Loads the library. Until the game hides it, the launch splash counts as shown. */
    public static void onCreate(String library) {
        splashTime = DeviceClock.now();
        System.load(Path.of(library).toAbsolutePath().toString());
        DeviceClock.onTimeSet(() -> UiThread.post(GearmillBox2D::onTimeChanged));
        DeviceClock.onZoneSet(() -> UiThread.post(GearmillBox2D::onTimeZoneChanged));
    }

    public static double getShowSplashTime() {
        return splashTime;
    }

    /** Whether the game has said that its factory stands. */
    public static boolean isStartUpComplete() {
        return startUpComplete;
    }

    static void setStartUpComplete(boolean complete) {
        startUpComplete = complete;
    }

    // Any thread may call these; the game acts on a later frame.

    /** The answer of the picture picker: {"path": FILE}, or {} when nothing was chosen. */
    static native void onCompletedActivityJNI(long handle, String result);

    static native void onLocalNotifReceived(String payload);

    private static native void onTimeChanged();

    private static native void onTimeZoneChanged();
}
