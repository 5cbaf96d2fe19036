package com.tulvex.revhavengearmill;

import com.tulvex.revhavengearmill.device.Commands;
import com.tulvex.revhavengearmill.device.DeviceClock;
import com.tulvex.revhavengearmill.device.Journal;
import com.tulvex.revhavengearmill.device.LateWriter;
import com.tulvex.revhavengearmill.device.UiThread;
import java.io.IOException;
import java.nio.charset.StandardCharsets;
import java.nio.file.Files;
import java.nio.file.Path;
import java.util.ArrayList;
import java.util.List;
import org.json.JSONArray;
import org.json.JSONException;

/** The device's local notifications. Each is kept with its time until it is cancelled or opened. */
public final class NotificationsManager {
    private record Notification(double time, String text, String type, String sound) {
        JSONArray toJson() {
            return new JSONArray(List.of(time, text, type, sound));
        }

        static Notification fromJson(JSONArray fields) throws JSONException {
            return new Notification(fields.getDouble(0), fields.getString(1), fields.getString(2), fields.getString(3));
        }
    }

    /** The game schedules its reminders anew whenever it is left, so the oldest ones give way. */
    private static final int MAX_NOTIFICATIONS = 64;

    private static final List<Notification> NOTIFICATIONS = new ArrayList<>();
    private static Path file;

    private NotificationsManager() {}

    /** Notifications outlive the game's process in a file of this folder. */
    public static synchronized void keepIn(Path saveFolder) {
        file = saveFolder.resolve("Notifications.dat");
        if (!Files.exists(file))
            return;
        try {
            JSONArray kept = new JSONArray(Files.readString(file));
            for (int i = 0; i < kept.length(); i++)
                NOTIFICATIONS.add(Notification.fromJson(kept.getJSONArray(i)));
        } catch (IOException | JSONException | StackOverflowError problem) { // The parser has no depth limit.
            System.err.println("Cannot read the notifications in " + file + ": " + problem.getMessage());
        }
    }

    public static synchronized void addNotification(double delay, boolean visible, String text, String type,
                                                    String sound) {
        Journal.record("NotificationsManager.addNotification", delay, visible, text, type, sound);
        if (!Double.isFinite(delay)) // It would never be due, and JSON has no such number.
            return;
        if (NOTIFICATIONS.size() == MAX_NOTIFICATIONS)
            NOTIFICATIONS.remove(0);
        NOTIFICATIONS.add(new Notification(DeviceClock.now() + delay, text, type, sound));
        save();
    }

    public static synchronized void cancelByType(String text, String type, String sound) {
        Journal.record("NotificationsManager.cancelByType", text, type, sound);
        if (NOTIFICATIONS.removeIf(notification -> notification.type().equals(type)))
            save();
    }

    /** `notification TYPE`: the player opens one that is due. `noNotification TYPE` fails when one is. */
    static void addCommands(Commands commands) {
        commands.add("notification", arguments -> open(arguments.text(0)));
        commands.add("noNotification", arguments -> expectNone(arguments.text(0)));
    }

    private static synchronized void open(String type) {
        if (!NOTIFICATIONS.removeIf(notification -> isShown(notification, type)))
            throw new IllegalStateException("no notification of the type " + type + " is due");
        save();
        UiThread.post(() -> GearmillBox2D.onLocalNotifReceived(type));
    }

    private static synchronized void expectNone(String type) {
        if (NOTIFICATIONS.stream().anyMatch(notification -> isShown(notification, type)))
            throw new IllegalStateException("a notification of the type " + type + " is due");
    }

    private static boolean isShown(Notification notification, String type) {
        return notification.type().equals(type) && notification.time() <= DeviceClock.now();
    }

    private static void save() {
        if (file == null)
            return;
        JSONArray kept = new JSONArray(NOTIFICATIONS.stream().map(Notification::toJson).toList());
        LateWriter.replace(file, kept.toString().getBytes(StandardCharsets.UTF_8));
    }
}
