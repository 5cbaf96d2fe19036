package com.tulvex.revhavengearmill;

import com.tulvex.revhavengearmill.device.Device;
import com.tulvex.revhavengearmill.device.DeviceClock;
import com.tulvex.revhavengearmill.device.UiThread;
import java.io.IOException;
import java.nio.charset.StandardCharsets;
import java.nio.file.Path;
import java.util.UUID;

/** The activity: it loads the game's library and tells it what happens to the application. */
public final class GearmillBox2D {
    private static volatile double splashTime;
    private static volatile boolean startUpComplete;

    private GearmillBox2D() {}

    public static void main(String[] arguments) {
        try {
            System.exit(new WindowedGame().run(arguments));
        } catch (IllegalArgumentException mistake) {
            System.err.println("Cannot start the game: " + mistake.getMessage());
            System.exit(1);
        } catch (IOException problem) {
            System.err.println(problem.getMessage());
            GameSurface.showProblem("Dino Works", problem.getMessage()); // Not everybody starts it from a terminal.
            System.exit(1);
        }
    }

    /** Loads the library. Until the game hides it, the launch splash counts as shown. */
    public static void onCreate(String library) {
        splashTime = DeviceClock.now();
        System.load(Path.of(library).toAbsolutePath().toString());
        DeviceClock.onTimeSet(() -> UiThread.post(GearmillBox2D::onTimeChanged));
        DeviceClock.onZoneSet(() -> UiThread.post(GearmillBox2D::onTimeZoneChanged));
    }

    /** The folder takes the saved game, and a dump when the library crashes. On the game's thread. */
    public static void keepFilesIn(Path documents) {
        GameSurface.setFolders(Installation.RESOURCES.toString(), documents.toString());
        NotificationsManager.keepIn(documents);
        jniFacebook.keepSessionBeside(documents);
        jniQV.keepBeside(documents);
        setUpBreakpad(documents.toAbsolutePath().toString());
    }

    /** Opens a surface as large as the setting `size` says, and starts the game on it. */
    public static boolean launch(boolean onScreen) {
        checkSetting("device", "phone", "phone|tablet", "phone or tablet");
        String size = checkSetting("size", "960x640", "[1-9][0-9]{2,3}x[1-9][0-9]{2,3}", "one such as 1920x1080");
        String[] sides = size.split("x");
        return GameSurface.open(onScreen, Integer.parseInt(sides[0]), Integer.parseInt(sides[1]));
    }

    /** The setting's value, or the usual one. With a value that doesn't match the pattern the game doesn't start. */
    static String checkSetting(String key, String usual, String pattern, String advice) {
        String value = GameSurface.getSetting(key, usual);
        if (!value.equals(usual) && !value.matches(pattern))
            throw new IllegalArgumentException(key + "=" + value + " isn't understood; give " + advice);
        return value;
    }

    /** Without the focus the game is in the background. On the game's thread. */
    public static void onWindowFocusChanged(boolean focused) {
        if (focused == Device.hasFocus())
            return;
        Device.setFocus(focused);
        if (focused)
            GameSurface.resume();
        else
            GameSurface.pause();
    }

    /** The store account. Each profile has its own, unless the setting `account` names another's. */
    public static String getUserId() {
        return identifier("account");
    }

    /** Each profile is a device of its own, unless the setting `device_id` names another's. */
    public static String getDeviceId() {
        return identifier("device_id");
    }

    private static String identifier(String setting) {
        String name = GameSurface.getSetting(setting, GameSurface.getSetting("profile", "default"));
        return UUID.nameUUIDFromBytes((setting + " " + name).getBytes(StandardCharsets.UTF_8)).toString();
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

    private static native void setUpBreakpad(String dumpFolder);

    // Any thread may call these; the game acts on a later frame.

    /** The answer of the picture picker: {"path": FILE}, or {} when nothing was chosen. */
    static native void onCompletedActivityJNI(long handle, String result);

    static native void onRequestAccountsPermissionJNI();

    static native void onLocalNotifReceived(String payload);

    private static native void onTimeChanged();

    private static native void onTimeZoneChanged();
}
