package com.tulvex.revhavengearmill;

import com.tulvex.revhavengearmill.device.BinaryPlist;
import com.tulvex.revhavengearmill.device.Desktop;
import com.tulvex.revhavengearmill.device.Device;
import com.tulvex.revhavengearmill.device.DeviceClock;
import com.tulvex.revhavengearmill.device.DeviceFiles;
import com.tulvex.revhavengearmill.device.Journal;
import java.io.IOException;
import java.nio.charset.StandardCharsets;
import java.nio.file.Files;
import java.nio.file.Path;
import java.text.DateFormat;
import java.text.ParsePosition;
import java.text.SimpleDateFormat;
import java.time.DayOfWeek;
import java.time.Instant;
import java.util.Date;
import java.util.Locale;
import java.util.TimeZone;
import org.json.JSONObject;

/** What the library asks of the device. The bridge logs an exception and gives the game the neutral answer. */
public final class PlatformInterface {
    /** Stored in every save. The game migrates saves below 1.702 at each load, so this must stay above. */
    private static final float APP_VERSION = 1.8f;
    private static final float APP_VERSION_CODE = 180;
    /** Dates are data, not display: one locale, whose weeks begin on Sunday, whatever the device's language. */
    private static final Locale DATE_LOCALE = Locale.US;

    private PlatformInterface() {}

    // Clock and dates

    public static double getCurrentTime() {
        return DeviceClock.now();
    }

    public static double getSystemUptime() {
        return DeviceClock.uptime();
    }

    public static String getBootId() {
        return DeviceClock.bootId();
    }

    public static String formatTime(String pattern, double time) {
        return dateFormat(pattern).format(new Date(millisOf(time)));
    }

    /** 0 when the text doesn't fit the pattern. */
    public static double dateFromString(String text, String pattern) {
        Date date = dateFormat(pattern).parse(text, new ParsePosition(0));
        return date == null ? 0 : date.getTime() / 1000.0;
    }

    public static double weekday() {
        DayOfWeek day = Instant.ofEpochMilli(millisOf(DeviceClock.now())).atZone(DeviceClock.zone()).getDayOfWeek();
        return day == DayOfWeek.SUNDAY ? 0 : day.getValue();
    }

    private static DateFormat dateFormat(String pattern) {
        if (pattern.contains("X"))
            throw new IllegalArgumentException("Older phones don't know the letter X of " + pattern);
        DateFormat format = new SimpleDateFormat(pattern, DATE_LOCALE);
        format.setTimeZone(TimeZone.getTimeZone(DeviceClock.zone()));
        return format;
    }

    private static long millisOf(double time) {
        return Math.round(time * 1000);
    }

    // Versions, device and country

    public static float appVersion() {
        return APP_VERSION;
    }

    public static String appVersionString() {
        return Float.toString(APP_VERSION);
    }

    public static float appVersionCode() {
        return APP_VERSION_CODE;
    }

    public static String systemVersion() {
        return System.getProperty("os.version");
    }

    public static String deviceModelNumber() {
        return System.getProperty("os.name") + " " + System.getProperty("os.arch");
    }

    public static String defaultUserAgent() {
        return "DinoWorks/" + appVersionString() + " (" + deviceModelNumber() + "; " + systemVersion() + ")";
    }

    public static String getAdvertisingID() {
        return Device.advertisingId();
    }

    public static String getUserCountry() {
        return new Locale("", Device.country()).getDisplayCountry(Locale.ENGLISH);
    }

    public static String getUserCountryCode() {
        return Device.country();
    }

    public static double getUserCountryCodeHash() {
        return Device.country().hashCode();
    }

    // Network, window and launch

    public static boolean isConnectedToNet() {
        return Device.isConnected();
    }

    public static boolean hasWindowFocus() {
        return Device.hasFocus();
    }

    public static void hideSplash() {
        Journal.record("PlatformInterface.hideSplash");
        GameSurface.hideSplash();
    }

    public static void setIsStartUpComplete(boolean complete) {
        Journal.record("PlatformInterface.setIsStartUpComplete", complete);
        GearmillBox2D.setStartUpComplete(complete);
    }

    // Links, alerts and the picture picker

    public static void openUrl(String url) {
        Journal.record("PlatformInterface.openUrl", url);
        Desktop.open(url);
    }

    public static boolean tryOpenUrl(String url) {
        Journal.record("PlatformInterface.tryOpenUrl", url);
        return Desktop.open(url);
    }

    public static boolean tryOpenUrl(String url, JSONObject parameters) {
        Journal.record("PlatformInterface.tryOpenUrl", url, parameters);
        return parameters == null ? Desktop.open(url) : Desktop.post(url, parameters);
    }

    public static boolean showAlert(String title, String message, String button) {
        Journal.record("PlatformInterface.showAlert", title, message, button);
        Desktop.alert(title, message, button);
        return true;
    }

    public static void pickImageFromLocalStorage(long handle) {
        Journal.record("PlatformInterface.pickImageFromLocalStorage");
        Desktop.pickPicture(path -> {
            String result = path.isEmpty() ? "{}" : "{\"path\":" + JSONObject.quote(path) + "}";
            GearmillBox2D.onCompletedActivityJNI(handle, result);
        });
    }

    // Files

    public static void copyFile(String from, String to) throws IOException {
        DeviceFiles.replace(Path.of(to), Files.readAllBytes(Path.of(from)));
    }

    public static String[] getDirectoryContent(String folder, String extension) throws IOException {
        return DeviceFiles.namesIn(Path.of(folder), extension).toArray(String[] ::new);
    }

    public static String getDirectoryFilesString(String folder, String separator) throws IOException {
        return String.join(separator, DeviceFiles.namesIn(Path.of(folder), ""));
    }

    public static String getFileContent(String path) throws IOException {
        return new String(Files.readAllBytes(Path.of(path)), StandardCharsets.UTF_8);
    }

    public static boolean binToXmlFile(String path) throws IOException {
        String xml = BinaryPlist.toXml(Files.readAllBytes(Path.of(path)));
        if (xml == null)
            return false;
        DeviceFiles.replace(Path.of(path), xml.getBytes(StandardCharsets.UTF_8));
        return true;
    }
}
