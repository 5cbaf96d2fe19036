/*
 * Checks the functions that turn text into values and back: formatting, numbers, geometry, cuts in
 * UTF-8, names, settings and the random sequence. Most tests run a table of inputs, with malformed
 * ones among them, since broken text must give a defined result. Where the C library already
 * defines the answer, its own function supplies the expected value.
 */
#include "base/GxGeometry.h"
#include "base/GxRandom.h"
#include "base/GxSafeName.h"
#include "base/GxSettings.h"
#include "base/GxString.h"
#include "base/GxText.h"
#include "support/LogCapture.h"
#include "support/TestProcess.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <climits>

TEST(Text, TableTextsTakeOnlyThePlaceholdersThatTheCallerFills) {
    // The arguments' types matter as well as the placeholders: a text passes over %d and fills the
    // next %s, and -0.5 becomes 0 for %d. What nobody fills, such as %n, %x or a lone percent
    // sign, stays as written. An inserted text is not read again, so "%s%n" survives, and a
    // surplus argument is dropped. The apostrophe groups digits with no-break spaces: 999 stays
    // whole, 1234567 gets two.
    const std::pair<std::string, std::string> cases[] = {
        {gxFormatText("%s has %i of %d, 100%%", "Rex", 3, 4u), "Rex has 3 of 4, 100%"},
        {gxFormatText("%@ %f %.1f %02d", std::string("a"), 2.5, 0.25f + 1, 7), "a 2.500000 1.2 07"},
        {gxFormatText("%s and %s", "one"), "one and %s"},
        {gxFormatText("%n%x%p %d", 5), "%n%x%p 5"},
        {gxFormatText("%d then %s", "text"), "%d then text"},
        {gxFormatText("50% off, %i%", 5), "50% off, 5%"},
        {gxFormatText("%s", "%s%n", "second"), "%s%n"},
        {gxFormatText("%999999999d", 1), "%999999999d"},
        {gxFormatText("%d %d", LLONG_MAX, -0.5), "9223372036854775807 0"},
        {gxFormatText("%'i, %'d and %'i", 999, -1000, 1234567), "999, -1\u00a0000 and 1\u00a0234\u00a0567"},
    };
    for (const auto& [got, wanted] : cases)
        EXPECT_EQ(got, wanted);
}

TEST(Text, NumbersReadExactlyAsInC) {
    // 9007199254740993 is 2^53 + 1, which a double cannot hold, so it checks the rounding. The
    // last entry is too large for a long long.
    std::vector<std::string> texts = {"",
                                      "-",
                                      ".",
                                      ".00000000000000003",
                                      "5.",
                                      ".5",
                                      " 7",
                                      "+7",
                                      "1e3",
                                      "0x10",
                                      "12abc",
                                      "1.2.3",
                                      "1.2345e6",
                                      "1.23456:",
                                      "1x2.500000",
                                      "x.500000",
                                      "-0.5",
                                      "9007199254740993",
                                      "0.9007199254740993",
                                      "0.00000000000000000000003",
                                      "99999999999999999999"};
    // Adds numbers of both signs with none to nine decimals.
    for (int i = 0; i < 2000; ++i)
        texts.push_back(gxFormat("%.*f", i % 10, (gxRandom() - 1e9) / (1 + gxRandomBelow(1000))));
    for (const std::string& text : texts) {
        // The two C functions differ on purpose: "0x10" is 16 for strtod, but 0 for strtoll in
        // base 10, which stops at the x. "1e3" is 1000 and 1.
        EXPECT_EQ(GxString(text).doubleValue(), std::strtod(text.c_str(), nullptr)) << text;
        const long long whole = std::strtoll(text.c_str(), nullptr, 10);
        EXPECT_EQ(gxToLongLong(text.c_str()), whole) << text;
        // Values beyond an int stop at its limits and do not wrap around.
        EXPECT_EQ(gxToInt(text.c_str()), std::clamp<long long>(whole, INT_MIN, INT_MAX)) << text;
    }
}

TEST(Text, LongTextsAndHugeNumbersConvert) {
    const std::string longText(1000, 'x');
    EXPECT_EQ(gxFormat("<%s>", longText.c_str()), "<" + longText + ">");
    EXPECT_EQ(gxToInt(" 12.9 coins"), 12);
    EXPECT_EQ(gxToInt("99999999999"), INT_MAX);
}

TEST(Text, IsCutBetweenCharacters) {
    // The characters take 1, 2 and 4 bytes. A limit of 6 leaves 3 for the last one, so the cut
    // moves back to the end of the é.
    EXPECT_EQ(gxCutText("aé🦖", 6), "aé");
    EXPECT_EQ(gxCutText("aé🦖", 7), "aé🦖");
    EXPECT_EQ(gxCutText("é", 1), "");
    EXPECT_EQ(gxCountCharacters("aé🦖"), 3u);
}

TEST(Geometry, ReadsPointsAndRectanglesOrGivesZero) {
    EXPECT_EQ(gxPointFromText("{1.5, -2}"), GxPoint(1.5, -2));
    EXPECT_EQ(gxRectFromText("{{1,2},{3,4}}"), GxRect(1, 2, 3, 4));
    // A text that is only partly right gives the zero point, not the part that could be read:
    // "{1,2" must not become (1, 2).
    for (const char* text : {"", "1,2", "{1}", "{1,2", "{1,2,3}", "{{1,2},{3,4}}", "}1,2{", "{,2}"})
        EXPECT_EQ(gxPointFromText(text), GxPoint()) << text;
    for (const char* text : {"", "{1,2}", "{{1,2"})
        EXPECT_EQ(gxRectFromText(text), GxRect()) << text;
}

TEST(SafeNames, NothingLeavesItsFolder) {
    // Two dots are refused even inside a name, and the byte FF cannot occur in UTF-8.
    for (const char* name : {"", ".", "..", "a/b", "a\\b", "a..b", "a\n", "a\xFF"})
        EXPECT_FALSE(gxIsPlainName(name)) << name;
    for (const char* path : {"/a", "a/", "a//b", "a/../b"})
        EXPECT_FALSE(gxIsPlainPath(path)) << path;
    EXPECT_TRUE(gxIsPlainPath("dino/œuf 1.png"));
    // The second argument lists what stays as it is besides letters and the like. The é is encoded
    // by its two bytes, C3 and A9.
    EXPECT_EQ(gxPercentEncode("a/é ?~", "/"), "a/%C3%A9%20%3F~");
}

TEST(Random, FollowsTheCLibraryAndKeepsAPinnedSeed) {
    gxPinRandomSeed(42);
    // Must have no effect, because the seed is pinned; otherwise the draws would follow 7.
    gxSeedRandom(7);
    srand48(42);
    // The draws alternate, so they agree only if gxRandom() keeps a state apart from that of
    // lrand48().
    for (int draw = 0; draw < 100; ++draw)
        ASSERT_EQ(gxRandom(), lrand48());
}

TEST(Settings, TheEnvironmentBeatsFilesAndABrokenLineIsNotShown) {
    LogCapture log;
    // A value may contain equals signs, since the line is split at the first. The fourth line has
    // none, and the log must give its number without its text, which may be a secret.
    writeFile(temporaryFolder() + "settings.ini", "# hosts\npush_host = a.example \nkey=abc==\nhunter2\n");
    // The variable's name is the key in capitals after DINO_.
    setenv("DINO_PUSH_HOST", "b.example", true);
    ASSERT_TRUE(GxSettings::loadFile(temporaryFolder() + "settings.ini"));
    EXPECT_EQ(GxSettings::get("push_host"), "b.example");
    EXPECT_EQ(GxSettings::get("key"), "abc==");
    EXPECT_EQ(GxSettings::get("other", "fallback"), "fallback");
    EXPECT_EQ(log.count("line 4"), 1);
    EXPECT_EQ(log.count("hunter2"), 0);
}
