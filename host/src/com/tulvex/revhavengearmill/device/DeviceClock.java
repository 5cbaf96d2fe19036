package com.tulvex.revhavengearmill.device;

import java.io.IOException;
import java.nio.file.Files;
import java.nio.file.Path;
import java.time.ZoneId;
import java.time.ZoneOffset;
import java.util.TimeZone;

/** The device's clock, uptime and time zone: this machine's, until a test stops them and moves them by hand. */
public final class DeviceClock {
    public static final int FRAMES_PER_SECOND = 60;
    /** A smaller change of the clock against the uptime is the system correcting its drift. */
    private static final double SMALLEST_CLOCK_CHANGE = 2;

    private static boolean stopped;
    private static double stoppedTime;
    private static double stoppedUptime;
    private static int stoppedBoots;
    /** Counted, not added up, so that 60 frames are exactly a second. */
    private static long frames;
    private static ZoneId zone = ZoneId.systemDefault();
    private static double lastBootTime = Double.NaN;
    private static Runnable timeListener = () -> {};
    private static Runnable zoneListener = () -> {};

    private DeviceClock() {}

    /** Seconds since 1970. */
    public static synchronized double now() {
        return stopped ? stoppedTime + steppedSeconds() : System.currentTimeMillis() / 1000.0;
    }

    /** Seconds since the device booted, sleep included. */
    public static synchronized double uptime() {
        return stopped ? stoppedUptime + steppedSeconds() : systemUptime();
    }

    /** Another one after each boot. */
    public static synchronized String bootId() {
        return stopped ? "boot " + stoppedBoots : systemBootId();
    }

    public static synchronized ZoneId zone() {
        return zone;
    }

    public static synchronized void onTimeSet(Runnable listener) {
        timeListener = listener;
    }

    public static synchronized void onZoneSet(Runnable listener) {
        zoneListener = listener;
    }

    /** Tells the listeners what was set on this machine since the last call. */
    public static synchronized void noticeSystemChanges() {
        double bootTime = now() - uptime();
        if (Math.abs(bootTime - lastBootTime) > SMALLEST_CLOCK_CHANGE)
            timeListener.run();
        lastBootTime = bootTime;

        // Java remembers the system's zone in both of these.
        System.clearProperty("user.timezone");
        TimeZone.setDefault(null);
        setZone(ZoneId.systemDefault());
    }

    /** From now on time passes only when it is told to. A clock that stops does so in UTC. */
    public static synchronized void stopAt(double time, double uptime) {
        if (!stopped)
            zone = ZoneOffset.UTC;
        stopped = true;
        stoppedTime = time;
        stoppedUptime = uptime;
        frames = 0;
    }

    /** The user switches the device off and on. */
    public static synchronized void reboot() {
        stopAt(now(), 0);
        ++stoppedBoots;
    }

    public static synchronized int boots() {
        return stoppedBoots;
    }

    public static synchronized void setBoots(int boots) {
        stoppedBoots = boots;
    }

    public static synchronized void advanceFrames(long count) {
        frames += count;
    }

    /** The user sets the clock; the uptime stays. */
    public static synchronized void shift(double seconds) {
        stoppedTime += seconds;
        timeListener.run();
    }

    public static synchronized void setZone(ZoneId newZone) {
        if (newZone.equals(zone))
            return;
        zone = newZone;
        zoneListener.run();
    }

    public static void addCommands(Commands commands) {
        commands.add("clock", arguments -> shift(arguments.number(0)));
        commands.add("timezone", arguments -> setZone(ZoneId.of(arguments.text(0))));
    }

    private static double steppedSeconds() {
        return (double)frames / FRAMES_PER_SECOND;
    }

    private static String systemBootId() {
        try {
            return Files.readString(Path.of("/proc/sys/kernel/random/boot_id")).trim();
        } catch (IOException unavailable) {
            return "";
        }
    }

    /** System.nanoTime stands still while the machine sleeps, which the game would take for cheating. */
    private static double systemUptime() {
        try {
            return Double.parseDouble(Files.readString(Path.of("/proc/uptime")).split(" ")[0]);
        } catch (IOException | NumberFormatException unavailable) {
            return System.nanoTime() / 1e9;
        }
    }
}
