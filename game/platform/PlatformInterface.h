#pragma once

#include <cstddef>
#include <cstdint>
#include <functional>
#include <string>
#include <vector>

class GxSprite;
class GxString;
class RHDict;

/// Posted on the main thread when somebody sets the device's clock, or its time zone.
inline constexpr const char* kEventTimeChanged = "Event.TimeChanged";
inline constexpr const char* kEventTimeZoneChanged = "Event.TimeZoneChanged";

/// A duration in units of fixed length: a month has 30 days, a year 12 such months.
struct DurationParts {
    int years = 0;
    int months = 0;
    int days = 0;
    int hours = 0;
    int minutes = 0;
    int seconds = 0;
};

struct TimeValue {
    int32_t seconds = 0;
    int32_t microseconds = 0;
};

/// The game's one door to the device. What Java doesn't answer is false, 0 or empty.
class PlatformInterface {
public:
    PlatformInterface() = delete;

    // Clock and dates. Times are seconds since 1970; patterns are those of Java's SimpleDateFormat.
    static double getCurrentTime();
    /// Seconds since the device booted, sleep included. The user can't set it.
    static double getSystemUptime();
    static std::string formatTime(const std::string& pattern, double time);
    static std::string formatCurrentTime(const std::string& pattern);
    static double dateFromString(const std::string& text, const std::string& pattern);
    /// 0 is Sunday.
    static int weekday();
    static double dateOfLastSundayMidnight();
    static double timeSinceWeekStarted();
    static DurationParts getBetweenDate(double a, double b);
    static DurationParts convertDurationToDate(double duration);

    // Versions, device and country
    static float appVersion();
    static std::string appVersionString();
    static int appVersionCode();
    static std::string appVersionCodeString();
    static std::string systemVersion();
    static std::string platformName();
    static std::string deviceModelNumber();
    static std::string defaultUserAgent();
    static std::string getAdvertisingID();
    static std::string getUserCountry();
    static std::string getUserCountryCode();
    static double getUserCountryCodeHash();
    static bool isCarVersion() { return false; }
    static bool isCarVarnixVersion() { return false; }

    // Network, window and launch
    static bool isConnectedToNet();
    static bool hasWindowFocus();
    static double getShowSplashTime();
    static void hideSplash();
    static void setIsStartUpComplete(bool complete);

    // Links, alerts and the picture picker
    static void openUrl(const std::string& url);
    static bool tryOpenUrl(const std::string& url);
    static bool tryOpenUrl(const std::string& url, const RHDict& parameters);
    static void showAlert(std::string title, std::string message, std::string button);
    /// Calls back on a later frame, and only when the player chose a picture that can be read.
    static void pickImageFromLocalStorage(std::function<void(GxSprite*)> callback);

    // Paths and files. These need no Java.
    static std::string getDocumentDir();
    static std::string getDocumentPath(const std::string& name);
    static std::string getDocumentPath(const GxString* name);
    static std::string getResourcePath(const std::string& name);
    static std::string getResourcePath(const GxString* name);
    static bool fileExists(const std::string& path);
    static bool fileExists(const GxString* path);
    static size_t getFileSize(const std::string& path);
    static void removeFile(const std::string& path);
    static bool moveFile(const std::string& from, const std::string& to);

    // Files, through Java
    static void copyFile(const std::string& from, const std::string& to);
    static std::vector<std::string> getDirectoryContent(const std::string& folder, const std::string& extension);
    static std::string getFileContent(const std::string& path);
    /// Rewrites a binary property list as XML. Any other file stays as it is.
    static bool binToXmlFile(const std::string& path);
    /// Deletes what was downloaded into the document folder. Saves and stored requests stay.
    static void clearDocumentDir();
};

/// A date pattern as a format for strftime; "SSSSSS" becomes `fraction`.
std::string convertNSFormatToCFormat(const std::string& pattern, int fraction);
void doubleToTimeval(TimeValue& record, double time);
