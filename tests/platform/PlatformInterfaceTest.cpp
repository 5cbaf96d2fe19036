/*
 * Tests the platform layer for dates, durations, device facts, links, the image picker, files and
 * property lists. Tests built on the PlatformTest fixture start Java first and then point the
 * writable path at a documents folder. They steer the Java side through Jvm, call
 * PlatformInterface, and compare three things: the returned answer, the calls noted in the Java
 * journal and the lines captured from the log. The plain TEST cases do without the fixture, so
 * they must not depend on anything its SetUp prepares.
 */
#include "platform/PlatformInterface.h"

#include "Jni/JavaObject.h"
#include "Jni/JavaString.h"
#include "ext/RHDict.h"
#include "ext/StringUtils.h"
#include "files/GxFileUtils.h"
#include "graphics/GxImage.h"
#include "graphics/GxSprite.h"
#include "platform/PlatformJava.h"
#include "support/Frames.h"
#include "support/Jvm.h"
#include "support/LogCapture.h"
#include "support/TestProcess.h"

#include <array>
#include <gmock/gmock.h>

using testing::ElementsAre;
using testing::IsEmpty;

namespace {

constexpr double kHour = 3600;
constexpr double kDay = 24 * kHour;
constexpr double kWeek = 7 * kDay;
constexpr double kSunday = Jvm::kStartTime + 12 * kHour; // 2024-06-02 00:00 UTC

/// Written by Python's plistlib.
constexpr const char* kBinaryPlist =
    "62706c6973743030d60102030405060708090e0f10546e616d65516e546c697374547768656e5464617461546c6f6e6767005200260044"
    "0020003c00e9003e13fffffffffffffffba40a0b0c0d233ff80000000000000911012c51203341c6054e000000004268695f1017666966"
    "7465656e206c657474657273206f72206d6f726508151a1c21262b303f484d56575a5c6568000000000000010100000000000000110000"
    "0000000000000000000000000082";
/// An array that holds itself.
constexpr const char* kCyclicPlist = "62706c6973743030a10008"
                                     "0000000000000101"
                                     "0000000000000001"
                                     "0000000000000000"
                                     "000000000000000a";

// Reads two digits at a time, so "0a" becomes the single byte 10. Appending to a std::string keeps
// zero bytes, which a C string would end at. The input needs an even number of digits, and
// std::stoi throws on a pair that does not begin as a hex number.
std::string fromHex(const std::string& hex) {
    std::string bytes;
    for (size_t i = 0; i < hex.size(); i += 2)
        bytes += static_cast<char>(std::stoi(hex.substr(i, 2), nullptr, 16));
    return bytes;
}

// One array lets a single comparison cover all six parts, and a failure prints them together.
std::array<int, 6> fields(DurationParts parts) {
    return {parts.years, parts.months, parts.days, parts.hours, parts.minutes, parts.seconds};
}

class PlatformTest : public testing::Test {
protected:
    void SetUp() override {
        Jvm::start();
        // The folder lies below the temporary one, so files that a test puts straight into
        // temporaryFolder() stay out of the document listings.
        GxFileUtils::get()->setWritablePath(temporaryFolder() + "documents");
    }

    // The file is written before the path is returned, so a call can stand directly as the
    // argument of a function that needs an existing file. The default content is plain text and
    // therefore unreadable as a picture.
    static std::string document(const std::string& name, const std::string& content = "content") {
        const std::string path = PlatformInterface::getDocumentPath(name);
        writeFile(path, content);
        return path;
    }

    // As a member it is constructed before SetUp runs, so the capture is already in place when
    // Java starts.
    LogCapture log;
};

TEST(Durations, SplitIntoUnitsOfFixedLength) {
    // A month counts 30 days and a year twelve such months, so 365 days (31536000 s) give one year
    // and 5 days. Fractions are dropped, and a negative duration has negative parts: -90 is -1
    // minute and -30 seconds. A huge value is capped at 2147483647 s, which is 69 * 360 + 15 days,
    // 3 hours, 14 minutes and 7 seconds.
    const std::pair<double, std::array<int, 6>> cases[] = {
        {59.9, {0, 0, 0, 0, 0, 59}},    {90061, {0, 0, 1, 1, 1, 1}},  {2592000, {0, 1, 0, 0, 0, 0}},
        {31536000, {1, 0, 5, 0, 0, 0}}, {-90, {0, 0, 0, 0, -1, -30}}, {1e300, {69, 0, 15, 3, 14, 7}}};
    for (const auto& [seconds, expected] : cases)
        EXPECT_EQ(fields(PlatformInterface::convertDurationToDate(seconds)), expected) << seconds;
    // The second time is subtracted from the first, so 1000 and 910 leave 90 seconds.
    EXPECT_THAT(fields(PlatformInterface::getBetweenDate(1000, 910)), ElementsAre(0, 0, 0, 0, 1, 30));

    TimeValue value;
    // A fraction of .25 is exact in binary, so the microseconds can be compared without a
    // tolerance.
    doubleToTimeval(value, 12.25);
    EXPECT_EQ(std::pair(value.seconds, value.microseconds), std::pair(12, 250000));
}

TEST(DatePatterns, BecomeCFormats) {
    // A run of the same zone letter becomes one %z whatever its length, but a change between Z and
    // z starts a new run, hence "%z%z" for "Zz". Quotes around literal text vanish, and the run of
    // S is replaced by the number passed in, here 123, instead of a format code.
    const std::pair<const char*, const char*> cases[] = {{"yyyy-MM-dd HH:mm:ss", "%Y-%m-%d %H:%M:%S"},
                                                         {"yyyy-MM-dd'T'HH:mm:ss.SSSSSSZ", "%Y-%m-%dT%H:%M:%S.123%z"},
                                                         {"H:mm", "%I:%M"},
                                                         {"dd.MM.yyyy e", "%d.%m.%Y %u"},
                                                         {"ZZZZ zzz", "%z %z"},
                                                         {"Zz", "%z%z"},
                                                         {"dd dd", "%d dd"}};
    for (const auto& [pattern, format] : cases)
        EXPECT_EQ(convertNSFormatToCFormat(pattern, 123), format);
}

TEST_F(PlatformTest, DatesFollowTheTimeZone) {
    EXPECT_EQ(PlatformInterface::formatCurrentTime("yyyy-MM-dd HH:mm"), "2024-06-01 12:00");
    // Weekdays count from Sunday as 0, so this Saturday is 6.
    EXPECT_EQ(PlatformInterface::weekday(), 6);

    // Auckland is 12 hours ahead of UTC in June, so the unchanged instant moves from Saturday noon
    // to Sunday midnight, and both the date and the weekday must follow.
    Jvm::setTimeZone("Pacific/Auckland");
    EXPECT_EQ(PlatformInterface::formatCurrentTime("yyyy-MM-dd HH:mm"), "2024-06-02 00:00");
    EXPECT_EQ(PlatformInterface::weekday(), 0);
    EXPECT_EQ(PlatformInterface::dateFromString("2024-06-02 00:00", "yyyy-MM-dd HH:mm"), Jvm::kStartTime);
    // An offset in the text wins over the Auckland zone still in force: 14:00 at two hours ahead
    // of UTC is 12:00 UTC, the start time.
    for (const std::string offset : {"+0200", "+02:00", "GMT+02:00"}) // Older phones write the last.
        EXPECT_EQ(PlatformInterface::dateFromString("2024-06-01T14:00:00" + offset, "yyyy-MM-dd'T'HH:mm:ssZZZZ"),
                  Jvm::kStartTime)
            << offset;

    // Failures come back as plain values: 0 for a text that does not fit its pattern, an empty
    // text for a pattern that cannot be used.
    EXPECT_EQ(PlatformInterface::dateFromString("soon", "yyyy-MM-dd"), 0);
    EXPECT_EQ(PlatformInterface::formatCurrentTime("qq"), "");
}

TEST_F(PlatformTest, WeeksBeginOnSundayInEveryLanguage) {
    // Each of these languages could change the result: a French week starts on Monday, Arabic may
    // use other digits, and Java can give Thai the Buddhist calendar with another year.
    for (const char* language : {"fr-FR", "ar-EG", "th-TH"}) {
        JavaObject::CallStaticMethod("java/util/Locale", "setDefault", "(Ljava/util/Locale;)V",
                                     JavaObject::CallStaticObjectMethod("java/util/Locale", "forLanguageTag",
                                                                        "(Ljava/lang/String;)Ljava/util/Locale;",
                                                                        JavaString(language).data()));
        // June 2024 begins on a Saturday, so its first week is one day long. One second before
        // Sunday midnight is still week 1, and midnight itself is already week 2.
        EXPECT_EQ(PlatformInterface::formatTime("yyyy W", kSunday - 1), "2024 1") << language;
        EXPECT_EQ(PlatformInterface::formatTime("yyyy W", kSunday), "2024 2") << language;
    }
}

TEST_F(PlatformTest, TheWeekStartIsKeptForAWeek) {
    // 3723.25 s is 1 hour, 2 minutes and 3.25 seconds. Only whole units are taken off the clock,
    // so the quarter second remains in the answer.
    Jvm::setTime(kSunday + 2 * kDay + 3723.25);
    EXPECT_EQ(PlatformInterface::dateOfLastSundayMidnight(), kSunday + 0.25);

    // The order of the pairs matters, because the week start found at the first one is kept. An
    // hour before it gives a negative answer, exactly one week later still counts from it, and 7
    // seconds more make it move on to the next Sunday.
    const std::pair<double, double> clockAndAnswer[] = {{5, 5}, {-kHour, -kHour}, {kWeek, kWeek}, {kWeek + 7, 7}};
    for (const auto& [sinceSunday, answer] : clockAndAnswer) {
        Jvm::setTime(kSunday + sinceSunday);
        EXPECT_EQ(PlatformInterface::timeSinceWeekStarted(), answer);
    }
}

TEST_F(PlatformTest, SettingTheClockLeavesTheUptime) {
    Jvm::advance(10);
    // Sets the wall clock back by 500 s after 10 s have passed, which makes -490 for the current
    // time, while the uptime counts only the 10 s.
    Jvm::command("clock -500");
    EXPECT_EQ(PlatformInterface::getCurrentTime(), Jvm::kStartTime - 490);
    EXPECT_EQ(PlatformInterface::getSystemUptime(), Jvm::kStartUptime + 10);
    EXPECT_EQ(PlatformInterface::getShowSplashTime(), Jvm::kStartTime);
}

TEST_F(PlatformTest, JavaAnswersEveryQuestionAboutTheDevice) {
    EXPECT_GT(PlatformInterface::appVersion(), 1.702f) << "older saves are migrated at every load";
    EXPECT_EQ(std::stof(PlatformInterface::appVersionString()), PlatformInterface::appVersion());
    EXPECT_GT(std::stoi(PlatformInterface::appVersionCodeString()), 0);
    for (auto ask :
         {PlatformInterface::systemVersion, PlatformInterface::deviceModelNumber, PlatformInterface::defaultUserAgent})
        EXPECT_NE(ask(), "");
    EXPECT_TRUE(PlatformInterface::hasWindowFocus());

    Jvm::command("country FR");
    EXPECT_EQ(PlatformInterface::getUserCountry(), "France");
    EXPECT_EQ(PlatformInterface::getUserCountryCode(), "FR");
    EXPECT_EQ(PlatformInterface::getUserCountryCodeHash(), StringUtils::hashCode("FR"));

    PlatformInterface::hideSplash();
    PlatformInterface::setIsStartUpComplete(true);
    // ElementsAre wants exactly these entries in this order, so the questions asked above must
    // leave no trace in the journal.
    EXPECT_THAT(Jvm::journal(),
                ElementsAre("PlatformInterface.hideSplash()", "PlatformInterface.setIsStartUpComplete(true)"));
}

TEST_F(PlatformTest, OnlyAnEmptyTextIsAskedForTwice) {
    // An empty answer causes one repeat, so the log shows two calls. Once Java has a text the
    // first answer is enough, and the total rises by just one, to 3.
    EXPECT_EQ(PlatformInterface::getAdvertisingID(), "");
    EXPECT_EQ(log.count("methodName = getAdvertisingID"), 2);
    Jvm::command("advertisingId abc");
    EXPECT_EQ(PlatformInterface::getAdvertisingID(), "abc");
    EXPECT_EQ(log.count("methodName = getAdvertisingID"), 3);

    // The counter is 0 on the first call and gives the empty text; the second call sees 1 and
    // gives the text that must be returned.
    int asked = 0;
    EXPECT_EQ(PlatformJava::askTwice([&] { return asked++ ? "second" : ""; }), "second");
}

TEST_F(PlatformTest, OnlyWebAndMailLinksOpen) {
    const RHDict parameters = RHDict::create();
    parameters.setString("user", "Rex");
    PlatformInterface::openUrl("");
    EXPECT_FALSE(PlatformInterface::tryOpenUrl(""));
    EXPECT_FALSE(PlatformInterface::tryOpenUrl("", parameters));
    EXPECT_EQ(log.count("Logic error: empty address"), 2);
    // An empty address must be stopped before it reaches Java.
    EXPECT_THAT(Jvm::journal(), IsEmpty());

    // The space and the semicolon must arrive in Java unchanged, as part of one address.
    PlatformInterface::openUrl("https://example.org/a b;c");
    EXPECT_TRUE(PlatformInterface::tryOpenUrl("https://example.org/form", parameters));
    EXPECT_THAT(Jvm::journal(), ElementsAre("PlatformInterface.openUrl(https://example.org/a b;c)",
                                            "PlatformInterface.tryOpenUrl(https://example.org/form, {user=Rex})"));

    EXPECT_TRUE(PlatformInterface::tryOpenUrl("mailto:rex@example.org"));
    for (const char* link : {"file:///etc/passwd", "/bin/sh", "--help", "birds://user?name=rex"})
        EXPECT_FALSE(PlatformInterface::tryOpenUrl(link)) << link;
    // With no browser to take it, even an accepted kind of link must report false.
    Jvm::command("browser off");
    EXPECT_FALSE(PlatformInterface::tryOpenUrl("https://example.org"));
}

TEST_F(PlatformTest, ThePickerDeliversOnlyAReadablePictureAndOnALaterFrame) {
    // Runs one complete choice and returns the width of each picture delivered. The callback holds
    // widths by reference, so the frames that deliver it have to run before the lambda returns.
    const auto pick = [](const std::string& file) {
        if (!file.empty())
            Jvm::command("picker " + file);
        std::vector<float> widths;
        PlatformInterface::pickImageFromLocalStorage(
            [&](GxSprite* picture) { widths.push_back(picture->getContentSize().width); });
        Jvm::waitForCallbacks();
        // Java has answered by now, but the picture may reach the game only when a frame is
        // stepped.
        EXPECT_THAT(widths, IsEmpty());
        stepFrames(2);
        return widths;
    };
    const std::string picture = temporaryFolder() + "chosen.png";
    // The second round expects 20 from the same path, which fails if a picture loaded earlier
    // under that name is used again.
    for (int width : {12, 20}) { // The same file, changed in between.
        ASSERT_TRUE(GxImage::create(GxBitmap(width, 8))->saveToFile(picture));
        EXPECT_THAT(pick(picture), ElementsAre(width));
    }
    // Without a picker command nothing is chosen, and the choice of the round before must not come
    // back.
    EXPECT_THAT(pick(""), IsEmpty());
    EXPECT_THAT(pick(document("broken.png")), IsEmpty());
    // All four choices are answered by Java, though only two of them deliver a picture.
    EXPECT_EQ(log.count("pickImageFromLocalStorage: callback"), 4);
}

TEST(FilesWithoutJava, AreMovedMeasuredAndRemoved) {
    LogCapture log;
    GxFileUtils::get()->setWritablePath(temporaryFolder());
    const std::string from = PlatformInterface::getDocumentPath("a.dat");
    const std::string to = PlatformInterface::getDocumentPath(GxString::create("b.dat"));
    writeFile(temporaryFolder() + "a.dat", "12345");

    EXPECT_TRUE(PlatformInterface::moveFile(from, to));
    // The first move took the source away, so the repeat fails and logs the single message counted
    // below.
    EXPECT_FALSE(PlatformInterface::moveFile(from, to));
    EXPECT_EQ(log.count("Cannot rename file '" + from + "' to '" + to + ".'"), 1);
    EXPECT_EQ(PlatformInterface::getFileSize(to), 5u);
    // A missing file measures 0, the same as an empty one, so the size cannot tell whether a file
    // exists.
    EXPECT_EQ(PlatformInterface::getFileSize(from), 0u);

    PlatformInterface::removeFile(to);
    // Removing twice is allowed: the second call only logs that the file does not exist.
    PlatformInterface::removeFile(to);
    EXPECT_FALSE(PlatformInterface::fileExists(to));
    EXPECT_EQ(log.count("Removed '" + to + "'"), 1);
    EXPECT_EQ(log.count("Failed to remove '" + to + "', file does not exist."), 1);

    EXPECT_FALSE(PlatformInterface::fileExists(nullptr));
    EXPECT_EQ(PlatformInterface::getDocumentPath(nullptr), "");
    EXPECT_EQ(PlatformInterface::getResourcePath(nullptr), "");
}

TEST_F(PlatformTest, ACopyReplacesItsTargetOnlyWhenThereIsASource) {
    const std::string backup = document("Save.dat_back", "old");
    PlatformInterface::copyFile(PlatformInterface::getDocumentPath("Save.dat"), backup);
    EXPECT_EQ(readFile(backup), "old");
    EXPECT_EQ(log.count("Save.dat not found"), 1);

    // The argument writes the source before copyFile runs. The emoji takes four bytes in UTF-8 and
    // must survive both the copy and the reading.
    PlatformInterface::copyFile(document("Save.dat", "new 🦖"), backup);
    EXPECT_EQ(PlatformInterface::getFileContent(backup), "new 🦖");
    // The filter looks at the end of the name, so "Save.dat_back" is not listed although it
    // contains ".dat".
    EXPECT_THAT(PlatformInterface::getDirectoryContent(PlatformInterface::getDocumentDir(), ".dat"),
                ElementsAre("Save.dat"));
}

TEST_F(PlatformTest, ClearingTheDocumentsKeepsThePlayersData) {
    PlatformInterface::clearDocumentDir(); // Must not take the empty folder itself.
    for (const char* name : {"Save.dat", "Save.dat_back", "a.req", "b.bin2", "c.bin3", "GameValue.plist", "logo.png",
                             "RacingSaveData.plist", "avatarProfileIcon.png", "Extra_Car_data.plist"})
        ASSERT_TRUE(GxFileUtils::writeFile(PlatformInterface::getDocumentPath(name), "content"));
    PlatformInterface::clearDocumentDir();
    // Only GameValue.plist and logo.png are gone. The ending alone does not decide, since other
    // plist and png files stay. An empty filter lists every name, with capitals sorted before
    // small letters.
    EXPECT_THAT(PlatformInterface::getDirectoryContent(PlatformInterface::getDocumentDir(), ""),
                ElementsAre("Extra_Car_data.plist", "RacingSaveData.plist", "Save.dat", "Save.dat_back", "a.req",
                            "avatarProfileIcon.png", "b.bin2", "c.bin3"));
}

TEST_F(PlatformTest, ABinaryPropertyListBecomesXml) {
    const std::string path = document("list.plist", fromHex(kBinaryPlist));
    ASSERT_TRUE(PlatformInterface::binToXmlFile(path));
    std::string xml = readFile(path);
    // Line breaks are dropped so that the comparison depends on content and order, not on layout.
    StringUtils::replace_all(xml, "\n", "");
    // Markup characters must be escaped, and a text of one space is wrapped in CDATA. The last
    // text is long on purpose: from fifteen letters on, the length no longer fits in the marker
    // byte of the binary format.
    EXPECT_THAT(xml, testing::EndsWith("<dict><key>name</key><string>R&amp;D &lt;é&gt;</string>"
                                       "<key>n</key><integer>-5</integer>"
                                       "<key>list</key><array><real>1.5</real><true/><integer>300</integer>"
                                       "<string><![CDATA[ ]]></string></array>"
                                       "<key>when</key><date>2024-06-01T00:00:00Z</date>"
                                       "<key>data</key><data>aGk=</data>"
                                       "<key>long</key><string>fifteen letters or more</string></dict></plist>"));
}

TEST_F(PlatformTest, AnyOtherFileIsNotConverted) {
    const std::string sound = fromHex(kBinaryPlist);
    // In turn: an empty file, a list that is already XML, one whose trailer is cut short by 9
    // bytes, one that lacks 40 bytes in the middle so that its offsets no longer fit, and one that
    // would recurse without end.
    for (const std::string& content : {std::string(), std::string("<plist/>"), sound.substr(0, sound.size() - 9),
                                       sound.substr(0, 20) + sound.substr(60), fromHex(kCyclicPlist)}) {
        const std::string path = document("list.plist", content);
        EXPECT_FALSE(PlatformInterface::binToXmlFile(path));
        // A refused file must keep its bytes, because the conversion writes its result to the same
        // path.
        EXPECT_EQ(readFile(path), content);
    }
    EXPECT_EQ(log.count("Java exception"), 0);
}

} // namespace
