/*
 * Runs the content tools as shell commands in a temporary checkout and judges them by exit status,
 * printed text and the files they leave. The constructor copies the tools and writes a few sources
 * that pass the check. Each test then adds, changes or breaks sources with write and calls run,
 * which replaces `output` each time. Builds are examined through the pictures in out/, checks
 * through the complaints they print.
 */
#include "files/GxFileUtils.h"
#include "graphics/GxImage.h"
#include "graphics/GxSprite.h"
#include "graphics/GxSpriteFrameCache.h"
#include "support/Graphics.h"
#include "support/TestProcess.h"

#include <filesystem>

using testing::HasSubstr;
namespace fs = std::filesystem;

namespace {

/// A checkout that holds the tools and next to no content.
class ContentTools : public testing::Test {
protected:
    // The members are initialised before this body runs, although they are declared further down,
    // so root can be used here.
    ContentTools() {
        fs::copy(sourceFolder() + "tools", root + "tools", fs::copy_options::recursive);
        // The pattern covers names that the game uses but the checkout doesn't hold, such as
        // downloadedEvents.plist in a later test. The part after the # is a remark.
        write("tools/not-shipped.txt", "downloaded*.plist # from the server\n");
        // Both languages take a string and then a number. A translation with another order or
        // other types would fail the check.
        writeTexts("en", "%s has %i");
        writeTexts("fr", "%s en a %i");
        writeArt("#f00");
        // Names no sheet, so dot1.png becomes a file of its own in out/. The digit in its name
        // lets patterns such as dot%i.png find it.
        write("art/other.svg", R"(<svg><picture name="dot1.png" size="2 2"><circle r="1"/></picture></svg>)");
    }

    void write(const std::string& name, const std::string& content) const { writeFile(root + name, content); }

    void writeTexts(const std::string& language, const std::string& text) const {
        write("resources/" + language + "/localized-messages.plist",
              "<plist><dict><key>msg_has</key><string>" + text + "</string></dict></plist>");
    }

    // Both pictures use one piece, which fills the size of its picture. blue.png keeps the piece's
    // own paint and own.png passes in the given colour, so another colour changes own.png alone.
    // Only own.png is also written as a separate file.
    void writeArt(const std::string& colour) const {
        write("art/bars.svg", R"(<svg sheet="bars" size="6 3">
            <piece id="bar" paint="#00f"><rect width="{W}" height="{H}" fill="{paint}"/></piece>
            <picture name="blue.png"><bar/></picture>
            <picture name="own.png" also="file"><bar paint=")" +
                                  colour + R"("/></picture></svg>)");
    }

    /// Leaves what the tool printed in `output`.
    bool run(const std::string& tool) {
        // Changing folder first lets the tool work on relative paths, and the && makes a failed
        // change count as a failed run. Errors are sent to the log after it is opened, so both
        // kinds of output land in it.
        const int status = std::system(("cd '" + root + "' && tools/" + tool + " out >log 2>&1").c_str());
        // Read even when the tool failed, since the complaints are what many tests look for.
        output = readFile(root + "log");
        return status == 0;
    }

    GxImage* built(const std::string& name) const { return GxImage::createWithFile(root + "out/" + name); }

    // Has to end in a slash, because names are appended to it directly.
    const std::string root = temporaryFolder();
    std::string output;
};

TEST_F(ContentTools, FramesKeepTheirPlaceAndTheirDensityThoughOnlyTheirInkIsStored) {
    // Joins the sheet of bars.svg from a second source. At density 16 the ink of 0.125 by 2 units
    // is 2 by 32 pixels, in a picture that is otherwise empty.
    write("art/fine.svg", R"(<svg sheet="bars"><picture name="fine.png" size="200 100" density="16">
        <rect x="10" y="1" width="0.125" height="2" fill="#0f0"/></picture></svg>)");
    ASSERT_TRUE(run("build-resources")) << output;
    GxFileUtils::get()->setResourceRoot(root + "out/");
    GxSpriteFrameCache::get()->addSpriteFramesWithFile("bars.plist");

    // One unit becomes 16 pixels, with the lower left corner of the sprite at the origin. A
    // picture of 6 by 3 thus paints 96 by 48.
    const auto enlarged = [](const char* frame, bool flipped = false) {
        GxSprite* sprite = GxSprite::create(frame);
        sprite->setAnchorPoint({});
        sprite->setScale(16);
        sprite->setFlipY(flipped);
        return drawNode(sprite, 200, 60);
    };
    const std::pair<const char*, GxColor4B> bars[] = {{"blue.png", {0, 0, 255, 255}}, {"own.png", {255, 0, 0, 255}}};
    for (const auto& [name, colour] : bars) {
        const GxImage* bar = enlarged(name);
        EXPECT_EQ(paintedArea(bar), GxRect(0, 0, 96, 48)) << name;
        // Opposite corners show whether a neighbour in the sheet or an empty edge has slipped into
        // the frame.
        for (GxPoint corner : {GxPoint(0, 0), GxPoint(95, 47)})
            EXPECT_THAT(colorAt(bar, corner), IsColor(colour)) << name;
    }
    // The size is that of the whole picture, although little more than its ink is stored.
    EXPECT_EQ(GxSprite::create("fine.png")->getContentSize(), GxSize(200, 100));
    // The ink lies 1 to 3 units below the top. Flipped, it lies 1 to 3 units above the bottom,
    // which is 16 to 48 pixels; upright it would be far above this canvas of 60. Its left edge is
    // at 10 times 16.
    EXPECT_EQ(paintedArea(enlarged("fine.png", true)), GxRect(160, 16, 2, 32));
    // Stored whole, fine.png alone would need 3200 by 1600 pixels.
    EXPECT_LT(built("bars.png")->getBitmap().pixels.size(), 100u * 100);

    EXPECT_EQ(built("own.png")->getWidth(), 6);
    // 24 pixels for 6 units: without a density of its own a picture gets 4 pixels a unit.
    EXPECT_EQ(built("own.png")->getBitmap().width, 24);
    EXPECT_FALSE(fs::exists(root + "out/blue.png"));
}

TEST_F(ContentTools, OnlyWhatChangedIsBuiltAgainAndWhatIsGoneIsRemoved) {
    ASSERT_TRUE(run("build-resources")) << output;
    // A mark in place of the real picture. It survives only if the next build leaves dot1.png
    // alone while it makes own.png anew.
    write("out/dot1.png", "untouched");
    writeArt("#0f0");
    ASSERT_TRUE(run("build-resources")) << output;
    EXPECT_THAT(built("own.png")->getPixel(0, 0), IsColor({0, 255, 0, 255}));
    EXPECT_EQ(readFile(root + "out/dot1.png"), "untouched");

    // The source is unchanged, so the build has to notice that the result itself is missing.
    fs::remove(root + "out/dot1.png");
    ASSERT_TRUE(run("build-resources")) << output;
    EXPECT_TRUE(built("dot1.png"));

    // JSON that breaks off inside a string, as after an interrupted write, must not stop the next
    // build.
    write("out.json", R"({"stamp": "cut sho)");
    ASSERT_TRUE(run("build-resources")) << output;

    fs::remove(root + "art/other.svg");
    ASSERT_TRUE(run("build-resources")) << output;
    EXPECT_FALSE(fs::exists(root + "out/dot1.png"));
}

TEST_F(ContentTools, ABrokenSourceFailsEveryBuildUntilItIsMended) {
    // Each row is a file, its content and a part of the expected complaint. dot1.png clashes with
    // the picture that other.svg makes. An empty number is refused and not read as 0, and the
    // score is blamed by line, here the second.
    const struct {
        const char *file, *content, *complaint;
    } cases[] = {
        {"art/bad.svg", R"(<svg><picture name="a.png" size="2 2"><pil/></picture></svg>)", "<pil> is neither"},
        {"art/bad.svg", R"(<svg><picture name="a.png" size="2 2"><rect x="{nil}"/></picture></svg>)", "art/bad.svg"},
        {"art/bad.svg", R"(<svg><picture name="dot1.png" size="2 2"/></svg>)", "two sources make dot1.png"},
        {"resources/bad.plist", "<plist><dict></plist>", "resources/bad.plist"},
        {"resources/bad.plist", "<plist><dict><key>a</key><key>b</key><true/></dict></plist>", "a has no value"},
        {"resources/bad.plist", "<plist><dict><key>a</key><true/><key>a</key><true/></dict></plist>", "a stands twice"},
        {"resources/bad.plist", "<plist><array><date>2024-06-01</date></array></plist>", "<date> is no value"},
        {"resources/bad.plist", "<plist><dict><key>a</key><real/></dict></plist>", "a is empty, which is no number"},
        {"host/published/bad.plist", "<plist><dict></plist>", "host/published/bad.plist"},
        {"sound/bad.score", "sound a.mp3\n  kazoo 0.1: C4\n", "sound/bad.score:2"},
    };
    for (const auto& [file, content, complaint] : cases) {
        write(file, content);
        // The second attempt shows that a failed source isn't taken for finished just because it
        // hasn't changed since.
        for (int attempt = 0; attempt < 2; ++attempt) {
            EXPECT_FALSE(run("check-content")) << content;
            EXPECT_THAT(output, HasSubstr(complaint));
        }
        // Removed before the next row, so that its complaint can't mix with the following ones.
        fs::remove(root + file);
    }
    // The same checkout passes once the bad files are gone, so the failures have left nothing
    // behind that blocks it.
    EXPECT_TRUE(run("check-content")) << output;
}

TEST_F(ContentTools, TheCheckAcceptsNamesThatExistOrArePutTogether) {
    // A name in a remark doesn't count, and the quote in single quotes opens no string. dot%i.png
    // and the ending 1.png both fit dot1.png, and msg_ fits msg_has. The last call names the
    // fields that the event below uses, so that none of them goes unread.
    write("game/Sample.cpp", R"(
        // Once "gone.png".
        void show(const std::string& name, int count) {
            use("blue.png", "bars.plist", "dot%i.png", name + "1.png", "downloadedEvents.plist", '"', "msg_" + name);
            gxFormatText(GxLocalize("msg_has"), name, std::max(count, 1));
            read("version", "startDate", "imageName", "title", "finishTutorial", "mustBeGroups", "tutorialFinished:");
        })");
    write("host/published/active/_en/server-localized-messages.plist",
          "<plist><dict><key>title_spring</key><string>Spring</string></dict></plist>");
    // Empty is enough, as the check asks only whether the picture is there.
    write("host/published/general/spring.png", "");
    // The marks in double braces are accepted as part of a date. The groups may ask for gift23
    // although this event finishes gift24, whereas the next test has gfit turned down.
    write("host/published/general/OnlineEvent.plist", R"(<plist><dict><key>spring</key><dict>
        <key>version</key><integer>1</integer>
        <key>startDate</key><string>{{today}} 00:00{{offset}}</string>
        <key>imageName</key><string>spring.png</string>
        <key>localizedTitle</key><string>title_spring</string>
        <key>finishTutorial</key><string>gift24</string>
        <key>mustBeGroups</key><string>tutorialFinished:gift24,tutorialFinished:gift23</string></dict></dict></plist>)");
    EXPECT_TRUE(run("check-content")) << output;
}

TEST_F(ContentTools, TheCheckNamesSlipsThatWouldReachEveryPlayer) {
    // The fields are read here so that the complaints concern their values and not fields that
    // nothing reads.
    write("game/Sample.cpp", R"(void f() { read("PriceCoins", "SaleValue", "mustBeGroups", "tutorialFinished:"); })");
    write("resources/dino/GD_data/Dino_data.plist", R"(<plist><dict><key>CarPool</key><dict><key>Car1</key><dict>
        <key>PriceCoins</key><integer>9</integer>
        <key>SaleValue</key><integer>9</integer></dict></dict></dict></plist>)");
    write("resources/ResearchData.plist",
          "<plist><dict><key>CarResearch</key><array><array/></array>"
          "<key>FactoryResearch</key><array/><key>ShopResearch</key><array/></dict></plist>");
    // Car1 lacks the SaleValue that the shipped Car1 has. The published entry has to be whole in
    // itself; it isn't filled up from the shipped one.
    write("host/published/Extra_Car_data.plist", R"(<plist><dict><key>CarPool</key><dict><key>Car1</key><dict>
        <key>PriceCoins</key><integer>5</integer></dict></dict></dict></plist>)");
    // Leaves out CarResearch, which has one level in the shipped table.
    write("host/published/Extra_ResearchData.plist", "<plist><dict><key>ShopResearch</key><array/></dict></plist>");
    write("host/published/OnlineEvent.plist", R"(<plist><dict><key>gift</key><dict>
        <key>startDate</key><string>June 1</string>
        <key>finishTutorial</key><string>gift</string>
        <key>mustBeGroups</key><string>tutorialFinished:gfit</string></dict></dict></plist>)");
    // One run must bring all six complaints, so the check has to go on after the first.
    EXPECT_FALSE(run("check-content"));
    for (const char* complaint :
         {"Car1 is no whole species: it lacks SaleValue", "CarResearch has 0 levels", "gift has no version",
          "Extra_Car_data.plist: it has no version", "startDate is June 1", "nothing ever finishes gfit"})
        EXPECT_THAT(output, HasSubstr(complaint));
}

TEST_F(ContentTools, TheCheckReportsWhatIsMissingOrDoesNotFit) {
    write("game/Sample.cpp", R"(int countEggs();
        void show(const std::string& name) {
            use("red.png", "voice%i.mp3", "lbl_absent", GxLocalize("oddKey"));
            gxFormatText(GxLocalize("msg_has"), name);
            gxFormatText(GxLocalize("msg_has"), nest->countEggs(), 2);
            read("price%i", "workers");
        })");
    // With Car1 as the only species, the index 99 in the shop below points at nothing.
    write("resources/dino/GD_data/Dino_data.plist",
          "<plist><dict><key>CarPool</key><dict><key>Car1</key><dict/></dict></dict></plist>");
    // price1 fits the price%i that the sample reads, but priec1 fits nothing. The two packs spell
    // one field differently, which is reported for the list as a whole.
    write("resources/shop.plist", R"(<plist><dict>
        <key>price1</key><integer>900</integer>
        <key>priec1</key><integer>9</integer>
        <key>researchTrigger</key><string>workres</string>
        <key>lootItem</key><integer>77</integer>
        <key>packs</key><array><dict><key>price1</key><integer>1</integer></dict>
            <dict><key>Price1</key><integer>1</integer></dict></array>
        <key>ObjectiveType</key><integer>1</integer>
        <key>ObjectiveObjectIndex</key><integer>99</integer></dict></plist>)");
    // Research brings workers to 4 and to no other value, so the lock on 3 that follows can't be
    // met by it.
    write("resources/ResearchData.plist", R"(<plist><dict>
        <key>CarResearch</key><array/>
        <key>FactoryResearch</key><array><array><dict><key>searchConsequence</key><array><dict>
            <key>researchTrigger</key><string>workers</string>
            <key>triggerValue</key><string>4</string></dict></array></dict></array></array>
        <key>ShopResearch</key><array/></dict></plist>)");
    write("resources/lock.plist", R"(<plist><dict>
        <key>ObjectiveType</key><integer>4</integer>
        <key>ObjectiveAmount</key><integer>3</integer>
        <key>researchTrigger</key><string>workers</string></dict></plist>)");
    // The asset and the skeleton are judged together: own.png with a drawn bone named eye asks for
    // own_eye.png.
    write("resources/data.plist", R"(<plist><dict>
        <key>localizedTips</key><array><string>tip</string></array>
        <key>asset</key><string>own.png</string>
        <key>skeleton</key><string>rex.json</string></dict></plist>)");
    // Has neither the walk animation nor the machoire bone that the check expects of a skeleton
    // named in the data.
    write("art/rex.svg", R"(<svg><skeleton name="rex"><animation name="idle" seconds="1"/>
        <bone name="eye"><circle r="2"/></bone><bone name="ride"/></skeleton></svg>)");
    // The same two placeholders in the other order, which would hand a number to %s.
    writeTexts("fr", "%i pour %s");

    EXPECT_FALSE(run("check-content"));
    for (const char* complaint :
         {"Sample.cpp:3: no file or frame red.png", "no file or frame voice%i.mp3", "no text lbl_absent",
          "no text oddKey", "Sample.cpp:4: msg_has has placeholders", "Sample.cpp:5: msg_has has placeholders",
          "reads no priec1", "no researchTrigger workres", "lootItem is 77", "packs has both Price1 and price1",
          "species 99", "asks for workers 3", "data.plist: no text tip", "no file or frame own_eye.png",
          "rex.json has no bone machoire", "rex.json has no animation walk",
          "fr/localized-messages.plist: msg_has has placeholders"})
        EXPECT_THAT(output, HasSubstr(complaint));
}

} // namespace
