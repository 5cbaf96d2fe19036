/*
 * Checks the text, record, JSON and property list helpers, the object store, the node scaling
 * helpers and the capture of touches. Most record tests turn a JSON text into an RHDict, change or
 * read it through the wrapper, and compare values or the JSON written back. Scalars are kept as
 * texts, so reading a number, colour, point or date means parsing, and much here pins down what
 * happens to empty, malformed or missing input. The touch tests at the end put real listeners on a
 * scene and note the order in which they hear taps.
 */
#include "ext/GxJSONConverter.h"
#include "ext/GxLocalize.h"
#include "ext/GxPrettyPrint.h"
#include "ext/GxUtils.h"
#include "ext/QVObjectRegisterer.h"
#include "ext/RHArray.h"
#include "ext/StringUtils.h"
#include "ext/TargetedTouchHandlerCapture.h"
#include "files/GxFileUtils.h"
#include "files/GxPropertyListSerialization.h"
#include "scene/GxLayer.h"
#include "scene/GxScene.h"
#include "storage/DiskDataManager.h"
#include "support/Frames.h"
#include "support/Jvm.h"
#include "support/LogCapture.h"
#include "support/TestProcess.h"

#include <gmock/gmock.h>

#include <climits>

namespace {

using testing::ElementsAre;

RHDict record(const char* json) {
    return GxJSONConverter::getDictionary(json);
}

std::string json(const GxDictionary* dictionary) {
    return GxJSONConverter::getJSON(dictionary)->getText();
}

TEST(Record, ScalarsAreStoredAsTextsAndSeenThroughEveryCopy) {
    const RHDict first = RHDict::create();
    // Copying the wrapper shares the dictionary underneath, so what is set through the second is
    // read through the first. Only copy() makes a separate one.
    const RHDict second = first;
    second.setInt("i", -5);
    second.setDouble("d", 2.5);
    second.setBool("b", true);
    second.setPoint("p", {1, 2});
    // A null array stores nothing, not even the key, as the JSON below shows.
    second.setArray("nothing", nullptr);
    const RHDict deepCopy = first.copy();
    // The value does not fit 32 bits, so it must come back through getLongLongInt. The deep copy
    // taken before keeps -5.
    second.setString("i", "9000000000");

    EXPECT_EQ(json(deepCopy), R"({"i":"-5","d":"2.500000","b":"1","p":"{1.000000,2.000000}"})");
    EXPECT_EQ(first.getLongLongInt("i"), 9000000000);
    EXPECT_EQ(first.getPoint("p"), GxPoint(1, 2));
}

TEST(Record, TheFallbackStandsOnlyForAMissingText) {
    const RHDict values = record(R"({"word":"abc","empty":"","real":"12.9","inner":{},"no":"false","NO":"FALSE"})");
    // A text that is present but not numeric gives 0, while an empty text, a container or a
    // missing key gives the fallback. A fraction is cut off, so 12.9 becomes 12. As a flag only
    // the lower case "false" is false; "FALSE" counts as true.
    const std::tuple<const char*, int, double, bool> cases[] = {
        {"word", 0, 0, true},    {"empty", 7, 7, true}, {"real", 12, 12.9, true}, {"inner", 7, 7, true},
        {"missing", 7, 7, true}, {"no", 0, 0, false},   {"NO", 0, 0, true},
    };
    for (const auto& [key, integer, real, flag] : cases) {
        EXPECT_EQ(values.getInt(key, 7), integer) << key;
        EXPECT_EQ(values.getDouble(key, 7), real) << key;
        EXPECT_EQ(values.getBool(key, true), flag) << key;
    }
    EXPECT_EQ(values.getPoint("word", {3, 4}), GxPoint());
    EXPECT_EQ(values.getPoint("empty", {3, 4}), GxPoint(3, 4));
    EXPECT_EQ(values.getGxString("empty", nullptr), nullptr);
}

TEST(Record, TheWrongKindCountsAsMissing) {
    const RHDict values = record(R"({"text":"5","list":["","x",{"a":"1"}],"inner":{"a":"1"}})");
    // A container of the wrong kind is answered with an empty one rather than null, so callers can
    // go on reading.
    EXPECT_TRUE(values.getArray("inner")->isEmpty());
    EXPECT_TRUE(values.getDictionary("list")->isEmpty());
    EXPECT_FALSE(values.hasDictionary("list"));
    EXPECT_EQ(values.getGxString("inner")->getText(), "");
    EXPECT_EQ(values.getObject<GxNode>("text"), nullptr);

    const RHArray list = values.getArrayEx("list");
    // The wrapper points to the stored array itself, so changes through it reach the record.
    EXPECT_EQ(list.data(), values.getObject("list"));
    // Unlike an empty text under a key, an empty text in an array is read as 0 and not as the
    // fallback.
    EXPECT_EQ(list.getIntAt(0, 9), 0);
    EXPECT_EQ(list.getDictionaryExAt(2).getInt("a"), 1);
    EXPECT_TRUE(list.getDictionaryExAt(1).isNull());
    // Index 2 exists but holds a dictionary. It is treated like the indexes before and after the
    // array.
    for (const int index : {-1, 2, 3}) {
        EXPECT_EQ(list.getIntAt(index, 9), 9);
        EXPECT_EQ(list.getStringAt(index)->getText(), "");
        EXPECT_EQ(list.getArrayAt(index), nullptr);
    }
}

TEST(Record, WrappersAroundNothingAreHarmless) {
    const RHDict source = record(R"({"a":"1","b":"2"})");
    LogCapture log;
    const RHDict none;
    // Setting and reading through an empty wrapper stays silent; the calls further down are
    // ignored too but leave messages.
    none.setInt("a", 1);
    EXPECT_EQ(none.getInt("a", 7), 7);
    EXPECT_EQ(none.getArrayEx("a").count(), 0);
    EXPECT_TRUE(none.getWorkerDictionary(3)->isEmpty());
    EXPECT_TRUE(log.lines().empty());

    none.copyAll(source);
    none.removeKeys({"a"});
    RHArray().addObject(source);
    // The total agrees with one message for each of the two entries copied, one for the removal
    // and one for the added object.
    EXPECT_EQ(log.count("dereferencing null pointer"), 4);

    // An address as low as 4088 lies within the first 4096 bytes and cannot be a real object. The
    // wrapper becomes null instead of keeping it.
    EXPECT_TRUE(RHDict(reinterpret_cast<GxDictionary*>(4088)).isNull());
    EXPECT_EQ(log.count("RHDict: incorrect object address (4088)"), 1);
}

TEST(Record, KeysAreCopiedAndRemovedInPlace) {
    const RHDict target = record(R"({"a":"old","b":"old","c":"old"})");
    const RHDict source = record(R"({"d":"new","b":"new","e":{}})");
    // The source has no "a", so the target keeps its old one instead of losing it. The replaced
    // "b" stays in its place in the order.
    target.copyKeysFromDict({"a", "b"}, source);
    EXPECT_EQ(json(target), R"({"a":"old","b":"new","c":"old"})");
    target.copyAll(source);
    // Copying a dictionary onto itself must neither lose nor double entries, even though it is
    // read and written at once.
    target.copyAll(target);
    target.removeKeys({"a", "missing"});
    EXPECT_EQ(json(target), R"({"b":"new","c":"old","d":"new","e":{}})");
    // The inner dictionary is shared with the source, not cloned.
    EXPECT_EQ(target.getObject("e"), source.getObject("e"));
}

TEST(Record, ColoursKeepTheLowByteOfEachPart) {
    // Of 300 the low byte is 44, and of -1 it is 255. A missing third part is 0, and an empty text
    // gives the fallback. The separate keys follow the same rule as bytes, 510 giving 254, but as
    // floats they are divided by 255 without a limit, so 510 gives 2.0 and 51 gives 0.2.
    const RHDict colours = record(R"({"short":"255,128","wild":"300,-1,3,4","empty":"","Red":"510","Blue":"51"})");
    EXPECT_EQ(colours.getColor3B("short", kGxWhite), (GxColor3B{255, 128, 0}));
    EXPECT_EQ(colours.getColor4B("wild", {}), (GxColor4B{44, 255, 3, 4}));
    EXPECT_EQ(colours.getColor3B("empty", kGxWhite), kGxWhite);
    EXPECT_EQ(colours.readAsRGB(), (GxColor3B{254, 0, 51}));
    EXPECT_THAT(colours.readAsColor4F(), testing::FieldsAre(2.0f, 0.0f, 0.2f, 1.0f));
}

TEST(Record, ATranslatedTwinBeatsThePlainKey) {
    // The table of translations must be on disk, and the root and search path set, before the
    // first text is looked up.
    writeFile(temporaryFolder() + "en/localized-messages.plist",
              "<plist><dict><key>msg_egg</key><string>Egg</string></dict></plist>");
    GxFileUtils::get()->setResourceRoot(temporaryFolder());
    GxFileUtils::get()->setWritablePath(temporaryFolder() + "documents");
    GxFileUtils::get()->setSearchPaths({"en"});
    DiskDataManager::createInstance();

    // The twin key counts only if its message has a translation; otherwise the plain text is
    // shown, or an empty text if there is none. The plain text itself is not translated. The
    // reference names the twin's message whether or not it is known.
    const std::tuple<const char*, const char*, const char*> cases[] = {
        {R"({"localizedName":"msg_egg","name":"plain"})", "Egg", "msg_egg"},
        {R"({"localizedName":"msg_unknown","name":"plain"})", "plain", "msg_unknown"},
        {R"({"localizedName":"msg_unknown"})", "", "msg_unknown"},
        {R"({"name":"msg_egg"})", "msg_egg", "msg_egg"},
    };
    for (const auto& [entries, shown, reference] : cases) {
        EXPECT_EQ(record(entries).getLocalizedString("name"), shown) << entries;
        EXPECT_EQ(record(entries).getLocalizedReference("name"), reference) << entries;
    }
    const RHArray tips = record(R"({"tips":["plain"],"localizedTips":["msg_egg"]})").getLocalizedArrayEx("tips");
    EXPECT_EQ(tips.getLocalizedStringAt(0)->getText(), "Egg");
    EXPECT_EQ(record(R"({"tips":["plain"]})").getLocalizedArray("tips")->count(), 1u);
    EXPECT_EQ(GxLocalizedKey(""), "localized");
}

TEST(Record, AStartDateIsParsedOnceForEachText) {
    Jvm::start();
    // A plain number is taken as seconds and keeps its fraction. Reading it adds no entry to the
    // record.
    const RHDict event = record(R"({"startDate":"1462096800.5"})");
    EXPECT_EQ(event.getStartDate(), 1462096800.5);
    EXPECT_EQ(event.count(), 1);

    event.setString("startDate", "2016-05-01 10:00");
    EXPECT_EQ(event.getStartDate(), 1462096800);
    Jvm::setTimeZone("Asia/Tokyo"); // A second parse would be nine hours off.
    EXPECT_EQ(event.getStartDate(), 1462096800);

    // Dates are written to the minute with the zone of the moment. 90 s after 10:00 UTC is
    // 19:01:30 in Tokyo, so the half minute is lost and 60 s are read back, even after the zone
    // has changed.
    event.setStartDate(1462096800 + 90);
    EXPECT_EQ(event.getString("startDate"), "2016-05-01 19:01+09:00");
    Jvm::setTimeZone("America/New_York");
    EXPECT_EQ(event.getStartDate(), 1462096800 + 60);
    // Seconds and spaces at the end are ignored, and the offset may have a colon or not: 19:00 at
    // +0900 is the same instant as 10:00Z.
    for (const char* date : {"2016-05-01 10:00", "2016-05-01 10:00:59", "2016-05-01 10:00 ", "2016-05-01 10:00Z",
                             "2016-05-01 19:00+0900", "2016-05-01 19:00:59 +09:00 "}) {
        event.setString("startDate", date);
        EXPECT_EQ(event.getStartDate(), 1462096800) << date;
    }
    // Both a date and a time are needed; anything less gives 0.
    for (const char* text : {"June 1", "2016-05-01", "10:00", ""}) {
        event.setString("startDate", text);
        EXPECT_EQ(event.getStartDate(), 0) << text;
    }
}

TEST(Record, IsReadBackByAnotherProcess) {
    const std::string path = temporaryFolder() + "record.dat";
    const auto writeAndEnd = [&] {
        Jvm::start();
        const RHDict event = RHDict::create();
        event.setStartDate(Jvm::kStartTime);
        // Reading the date before writing makes sure that whatever the reading leaves behind
        // survives the trip as well.
        event.getStartDate();
        event.setString("title", "Rex 🦖 & <Co>");
        const RHDict stop = RHDict::create();
        stop.setPoint("at", {-1.5, 320});
        // A text of a single space inside a nested array would vanish if the XML reader trimmed
        // its texts.
        event.setArray("stops", GxArray::create({stop, GxArray::create({GxString::create(" ")})}));
        // The JSON goes into a second file as the expected value, because the reading process
        // cannot see the writer's objects.
        writeFile(path + ".json", json(event));
        std::_Exit(GxPropertyListSerialization::serializeToXML(event, path) ? 0 : 1);
    };
    // The exit assertion runs the lambda in a child process, so only the files can carry anything
    // over. If writing fails, the test ends here.
    ASSERT_EXIT(writeAndEnd(), testing::ExitedWithCode(0), "");

    const RHDict event = GxPropertyListSerialization::deserializeDictFromXML(path);
    EXPECT_EQ(json(event), readFile(path + ".json"));
    EXPECT_EQ(event.getStartDate(), Jvm::kStartTime);
    EXPECT_EQ(event.getString("title"), "Rex 🦖 & <Co>");
    EXPECT_EQ(event.getArrayEx("stops").getDictionaryExAt(0).getPoint("at"), GxPoint(-1.5, 320));
}

TEST(Json, EveryScalarIsReadAsAText) {
    // Numbers become texts with six decimals, true becomes "1", and false and null become "0". A
    // repeated key keeps its first place but takes the last value, and the escaped surrogate pair
    // joins into one character.
    EXPECT_EQ(json(record(R"({"a":1,"b":true,"c":null,"d":[1.5,"x",false],"e":{"f":"\ud83e\udd96"},"b":"again"})")),
              R"({"a":"1.000000","b":"again","c":"0","d":["1.500000","x","0"],"e":{"f":"🦖"}})");
}

TEST(Json, AnythingButAnObjectGivesAnEmptyDictionary) {
    // The last text opens 100000 arrays. It must be refused with the usual message and not exhaust
    // the stack.
    for (const std::string& text :
         {std::string(), std::string("[1]"), std::string(R"({"a":)"), R"({"a":)" + std::string(100000, '[')}) {
        const LogCapture log;
        EXPECT_TRUE(GxJSONConverter::getDictionary(text)->isEmpty());
        EXPECT_EQ(log.count("wrong json format"), 1);
    }
}

TEST(Json, WhatItCannotExpressIsLeftOut) {
    const RHDict values = RHDict::create();
    values.setNode("node", GxNode::create());
    values.setArray("list",
                    GxArray::create({GxNumber::create(2.5), GxNode::create(), GxBool::create(true), GxNull::create()}));
    const LogCapture log;
    // In the dictionary the node is dropped together with its key, in the array without a gap, and
    // each of the two is logged. Number, bool and null objects are written as real JSON values,
    // not as texts.
    EXPECT_EQ(json(values), R"({"list":[2.5,true,null]})");
    EXPECT_EQ(log.count("unrecognized type"), 2);
    EXPECT_EQ(json(nullptr), "{}");
}

TEST(PrettyPrint, NestsContainers) {
    const RHDict values = record(R"({"a":"x","b":[],"c":[{"k":"v"}]})");
    EXPECT_STREQ(gxPrettyPrint(values), "{\n    'a': 'x', \n    'b': (\n    ), \n    'c': (\n        {\n"
                                        "            'k': 'v'\n        }\n    )\n}");
    EXPECT_STREQ(gxPrettyPrint(nullptr), "NULL");
    // The first number indents the brackets and the second the entries; the dictionary one level
    // deeper gets 2 and 4.
    EXPECT_EQ(values.getArrayEx("c").prettyPrint(0, 2), "\n[\n  \n  {\n    k : v\n  }\n]");
    EXPECT_EQ(record(R"({"a":"1","b":"2"})").prettyPrint(1, 3), "\n {\n   a : 1,\n   b : 2\n }");
}

TEST(Strings, OnlyTheArrayFormOfSplitDropsAnEmptyLastPiece) {
    const std::tuple<const char*, std::vector<std::string>, int> cases[] = {
        {"", {""}, 0}, {"a,b,", {"a", "b", ""}, 2}, {",a", {"", "a"}, 2}, {"a,,b", {"a", "", "b"}, 3}};
    // The array starts with an old element to show that splitting clears it first; otherwise every
    // count would be one too high.
    const RHArray array = GxArray::create({GxString::create("left over")});
    for (const auto& [text, pieces, countInArray] : cases) {
        EXPECT_EQ(StringUtils::split(text, ','), pieces);
        EXPECT_EQ(StringUtils::join(pieces, ','), text);
        StringUtils::split(text, ',', array);
        EXPECT_EQ(array.count(), countInArray) << text;
    }
    std::vector<int> numbers{9};
    // The leading space is skipped, a piece that is no number gives 0, and the empty last piece is
    // kept as 0. The old 9 is gone.
    StringUtils::splitToIntegers("1, -2,x,", ',', numbers);
    EXPECT_THAT(numbers, ElementsAre(1, -2, 0, 0));
}

TEST(Strings, Numbers) {
    using namespace StringUtils;
    // The hash multiplies by 31 for each byte: 97 * 961 + 98 * 31 + 99 is 96354. Bytes count as
    // unsigned and the sum wraps at 32 bits. The parsers take a start offset, give 0 for one
    // outside the text, and clamp a number that is too large.
    const std::pair<double, double> cases[] = {
        {hashCode("abc"), 96354},           {hashCode("\xC3"), 195},        {hashCode("polygenelubricants"), INT_MIN},
        {parseInt("ab12", 2), 12},          {parseInt("12", 7), 0},         {parseInt("12", -1), 0},
        {parseInt("99999999999"), INT_MAX}, {parseDouble("x2.5y", 1), 2.5},
    };
    for (const auto& [got, wanted] : cases)
        EXPECT_EQ(got, wanted);
}

TEST(Strings, Texts) {
    using namespace StringUtils;
    // The function changes its text in place and returns whether it did so; the prefix makes a
    // refusal visible in the result.
    const auto replaced = [](std::string text, const char* pattern, const char* replacement) {
        return replace(text, pattern, replacement) ? text : "unchanged " + text;
    };
    // Truncation counts characters, not bytes. Case changes touch only ASCII letters, which is why
    // é and the signs just after z and Z are tried. Replaced text is not searched again, so "aa"
    // ends as "aaaa" and not in an endless loop. One argument fills the first %s, or %@ if there
    // is no %s. Formatted output stops at 4095 characters, so the 1 at the end of the padding is
    // cut off.
    const std::pair<std::string, std::string> cases[] = {
        {truncateUtf8("héllo", 2), "hé"},
        {truncateUtf8("héllo", 0), ""},
        {truncateUtf8("hé", 2), "hé"},
        {toAlphanumericString("aZ9 é"), "aZ9..."},
        {toUpperCase("azé{") + toLowerCase("AZÉ["), "AZé{azÉ["},
        {trim("\t a b\v\n") + trim("  "), "a b"},
        {replaced("aa", "a", "aa"), "aaaa"},
        {replaced("aa", "", "b"), "unchanged aa"},
        {format1arg("%@ %s %s", "A"), "%@ A %s"},
        {format1arg("%d %@", "A"), "%d A"},
        {format("%5000d", 1), std::string(4095, ' ')},
        {escape_xml("<&>'\""), "&lt;&amp;&gt;&apos;&quot;"},
        {unescape_xml("&amp;lt;"), "<"},
        {extractFileDir("dir/sub/file.png") + "|" + extractFileDir("file.png"), "dir/sub/|"},
        {extractFileName("dir/file.png") + "|" + extractFileName("dir/"), "file.png|"},
        {removeEmoji("a🍩b\u2B50\uFE0Fc\u2B50🦖"), "abc\u2B50🦖"},
        {to_string(-3) + " " + to_string(3.0) + " " + to_string(1e6) + " " + to_string(1.0 / 3), "-3 3 1e+06 0.333333"},
    };
    for (const auto& [got, wanted] : cases)
        EXPECT_EQ(got, wanted);
    EXPECT_FALSE(hasSuffix("at", ".dat") || hasPrefix("no", "notif"));
}

TEST(ObjectStore, HoldsOneValueForEachKeyUntilItIsReplacedOrRemoved) {
    const auto first = std::make_shared<int>(1), second = std::make_shared<int>(2);
    tulvex::QVObjectRegisterer store;
    store.registerObject("rail", first);
    store.registerObject("rail", second);
    EXPECT_EQ(store.getRegisteredObject<std::shared_ptr<int>>("rail"), second);
    // Replacing a value releases the old one, which leaves only this test's own pointer.
    EXPECT_EQ(first.use_count(), 1);
    EXPECT_THROW(store.getRegisteredObject<int>("rail"), std::bad_cast);

    store.unregisterObject("rail");
    EXPECT_EQ(second.use_count(), 1);
    EXPECT_THAT([&] { store.getRegisteredObject<int>("rail"); },
                testing::ThrowsMessage<std::out_of_range>("key rail not found"));
}

TEST(NodeHelpers, ScalesFitASizeAndMultiplyUpToTheRoot) {
    GxNode* parent = GxNode::create();
    GxNode* child = GxNode::create();
    parent->addChild(child);
    parent->setScale(0.5f, 3);
    child->setContentSize({10, 0});
    gxScaleNodeToFitSize(child, {40, 40});
    // The width asks for 40 / 10 = 4, and a height of 0 leaves that axis at 1. Multiplied by the
    // parent's 0.5 and 3 this makes 2 and 3.
    EXPECT_EQ(gxGetNodeScaleRelativeToScene(child), GxPoint(2, 3));
}

template <class Base>
struct Listener : Base {
    // The capture is declared last, so it is built after the other members and destroyed before
    // them.
    Listener(std::string& heard, char name, int priority) : heard(heard), name(name), touches(this, priority, true) {}
    bool onTouchBegan(const GxTouch&) override {
        heard += name;
        return true;
    }
    void onTouchEnded(const GxTouch&) override {
        // The callback may give up the last other reference to this object, yet the next line
        // still uses a member. The capture has to keep the owner alive until the handler returns.
        if (whenTapped)
            whenTapped();
        heard += '.';
    }

    std::string& heard;
    char name;
    std::function<void()> whenTapped;
    TargetedTouchHandlerCapture touches;
};

struct TouchableNode : GxNode, GxTouchDelegate {};

TEST(TouchCapture, ServesFromCaptureToReleaseWithTheLatestPriority) {
    std::string heard;
    Listener<GxTouchDelegate> a(heard, 'a', 1), b(heard, 'b', 2);
    showScene();
    tapAt({});
    a.touches.capture();
    b.touches.capture();
    stepSeconds(0.5f); // Or it would be a double tap, which spares what has only just come.
    tapAt({});
    // Capturing again while already captured only changes the settings. At 0 b now comes before a
    // and no longer keeps the touch, so both hear the tap.
    b.touches.capture(0, false);
    tapAt({});
    b.touches.release();
    tapAt({});
    EXPECT_EQ(heard, "a."
                     "ba.."
                     "a.");
}

TEST(TouchCapture, AnOwnerMayDieInItsOwnHandler) {
    std::string heard;
    showScene();
    // Neither owner is autoreleased, so the test holds a reference to each that must be given up
    // by hand.
    auto* node = new Listener<TouchableNode>(heard, 'n', 0);
    auto* layer = new Listener<GxLayer>(heard, 'l', 1);
    const std::size_t objects = GxObject::getLiveCount();
    node->whenTapped = [node] { node->release(); };
    layer->whenTapped = [layer] { layer->touches.release(); };
    node->touches.capture();
    layer->touches.capture();
    layer->release(); // Its capture keeps it alive.

    // The first tap goes to the node at 0 and the second to the layer at 1. The third finds nobody
    // left and must do no harm.
    for (int i = 0; i < 3; ++i)
        tapAt({});
    stepFrames(1);
    EXPECT_EQ(heard, "n.l.");
    // The count was taken with both owners alive, so they are gone and two further objects with
    // them.
    EXPECT_EQ(GxObject::getLiveCount(), objects - 4);
}

} // namespace
