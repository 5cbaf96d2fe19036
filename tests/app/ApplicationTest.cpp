/*
 * Takes the game through launch, start-up screen, factory, background, return and termination, and
 * checks what each step leaves behind. The fixture's launch() only begins the start: the frames
 * stepped afterwards bring up the start-up screen and then the factory, while startFactory() is
 * used where a test needs the factory at once. Results are read from the player, from the save
 * file and from a journal of calls to the Java side. Tests clear that journal just before the step
 * they examine, because launching writes to it too. Device, locale, save and clock have to be set
 * before the launch that reads them.
 */
#include "addons/DeviceInfo.h"
#include "app/FrameBufferOwner.h"
#include "app/StartUpLayer.h"
#include "audio/GxAudio.h"
#include "base/GxSettings.h"
#include "base/GxText.h"
#include "ext/NotificationListener.h"
#include "factory/MainGameLayer.h"
#include "files/GxFileUtils.h"
#include "graphics/GxSprite.h"
#include "graphics/GxTextureCache.h"
#include "scene/GxDirector.h"
#include "scene/GxKeyDispatcher.h"
#include "scene/GxView.h"
#include "storage/DiskDataManager.h"
#include "support/Frames.h"
#include "support/GameFixture.h"
#include "support/Jvm.h"
#include "support/TestProcess.h"

#include <gmock/gmock.h>
#include <optional>

namespace {

using Texts = std::vector<std::string>;

class ApplicationTest : public GameFixture {
protected:
    // Writes a save that holds nothing but the language. The text goes in unescaped, so a value
    // such as "<fr" makes the whole file malformed, which the Damaged case relies on.
    static void writeSave(const std::string& language) {
        writeFile(document("PlayerSaveData.dat"),
                  "<plist><dict><key>language</key><string>" + language + "</string></dict></plist>");
    }
    // Null before the screen is shown and again once another scene has replaced it, so it also
    // serves as the condition for stepUntil().
    static StartUpLayer* startUpScreen() {
        const GxScene* scene = GxDirector::get()->getRunningScene();
        return scene ? dynamic_cast<StartUpLayer*>(scene->getChildAt(0)) : nullptr;
    }
};

TEST(Resolution, TheDesignSizeFollowsTheScreensAreaAndShape) {
    const struct {
        const char* device; // A phone's window is 5 inches wide, a tablet's 8.
        GxSize frame;
        bool isTablet;
        GxSize design;
    } cases[] = {
        {"phone", {960, 640}, false, {480, 320}},     {"phone", {1920, 1080}, false, {568.889, 320}},
        {"phone", {1000, 799}, false, {480, 383.52}}, {"phone", {1000, 800}, true, {560, 448}}, // 20 square inches.
        {"tablet", {2048, 1536}, true, {560, 420}},   {"tablet", {1280, 800}, true, {672, 420}},
        {"tablet", {600, 900}, true, {560, 840}},
    };
    for (const auto& [device, frame, isTablet, design] : cases) {
        SCOPED_TRACE(gxFormat("%s %gx%g", device, frame.width, frame.height));
        GxSettings::set("device", device);
        GxView::get()->setFrameSize(frame);
        AppDelegate::enableMultiresolutionByNormalizationToPhoneOrTablet();
        EXPECT_EQ(DeviceInfo::isTabletDevice(), isTablet);
        EXPECT_NEAR(GxDirector::get()->getWinSize().width, design.width, 0.01);
        EXPECT_NEAR(GxDirector::get()->getWinSize().height, design.height, 0.01);
    }

    // Works on the 600x900 tablet left by the last case: the size is now measured against 480x320,
    // though the device still counts as a tablet.
    AppDelegate::enableMultiresolutionByNormalizationToIPhone();
    EXPECT_EQ(GxDirector::get()->getWinSize(), GxSize(480, 720));
    EXPECT_TRUE(DeviceInfo::isTabletDevice());
}

TEST(Language, TheDevicesLocaleBecomesOneOfTheGamesCodes) {
    const std::pair<const char*, const char*> cases[] = {{"ja_JP", "jp"}, {"ko", "kr"},    {"zh_CN", "cn"},
                                                         {"zh_TW", "tw"}, {"vi", "vn"},    {"pt_BR", "pt"},
                                                         {"hu", "en"},    {"pl_PL", "en"}, {"", "en"}};
    for (const auto& [locale, code] : cases) {
        GxSettings::set("lang", locale);
        EXPECT_EQ(AppDelegate::getDeviceLanguage(), code) << locale;
    }
    // The match is exact: capitals and the locale's own spelling are refused, and so is anything
    // that is more than a code, since a code also names a folder in the search paths.
    for (const char* code : {"EN", "ja", "", "../fr"})
        EXPECT_FALSE(AppDelegate::isGrantLanguage(code)) << code;
}

struct LanguageCase {
    // Becomes the end of the test's name, so it must be unique and made of letters, digits or
    // underscores.
    const char* name;
    const char* saved; // Null: no save file.
    const char* device;
    const char* chosen;
    Texts searchPaths;
};

class LaunchLanguage : public ApplicationTest, public testing::WithParamInterface<LanguageCase> {};

TEST_P(LaunchLanguage, IsTheSavedOneElseTheDevices) {
    const LanguageCase& given = GetParam();
    if (given.saved)
        writeSave(given.saved);
    GxSettings::set("lang", given.device);
    launch();
    EXPECT_EQ(player().getLanguage(), given.chosen);
    EXPECT_EQ(GxFileUtils::get()->getSearchPaths(), given.searchPaths);
    // Both folders are searched in order, so the French text wins only where "fr/" comes first.
    EXPECT_EQ(DiskDataManager::get()->getLocalizedString("btn_yes"), given.searchPaths[0] == "fr/" ? "Oui" : "Yes");
}

// An empty or unreadable language counts as none, and the device's is used. An unknown one that
// was saved stays with the player, as "pl" does, but adds no folder, so the texts come from "en/".
// In the Damaged case the device's "pl" turns into "en" instead, because device locales are mapped
// to the game's codes.
INSTANTIATE_TEST_SUITE_P(Each, LaunchLanguage,
                         testing::Values(LanguageCase{"FirstStart", nullptr, "fr", "fr", {"fr/", "en/", ""}},
                                         LanguageCase{"Saved", "en", "fr", "en", {"en/", ""}},
                                         LanguageCase{"SavedEmpty", "", "fr", "fr", {"fr/", "en/", ""}},
                                         LanguageCase{"SavedUnknown", "pl", "fr", "pl", {"en/", ""}},
                                         LanguageCase{"Damaged", "<fr", "pl", "en", {"en/", ""}}),
                         [](const auto& info) { return info.param.name; });

// The pair holds the seconds the splash has stood before the launch and the seconds it is expected
// to stay after it.
class SplashDelay : public ApplicationTest, public testing::WithParamInterface<std::pair<double, double>> {};

// After 2 seconds the screen is due about 121 frames later, after 2.5 seconds at once. A clock
// that was set back by half a second counts as half a second, so the wait can't become negative or
// endless. The limit of 200 frames lets a screen that never comes fail the test instead of hanging
// it.
TEST_P(SplashDelay, LastsAsLongAgainUnlessTheSplashHasStoodForOverTwoSeconds) {
    const auto [shownFor, delay] = GetParam();
    Jvm::advance(shownFor);
    launch();
    int frames = 0;
    for (; !startUpScreen() && frames < 200; ++frames) {
        ASSERT_EQ(journalCount("hideSplash"), 0);
        stepFrames(1);
    }
    EXPECT_NEAR(frames, delay * 60 + 1, 1);
    EXPECT_EQ(journalCount("hideSplash"), 1);
}

INSTANTIATE_TEST_SUITE_P(Each, SplashDelay,
                         testing::Values(std::pair(2.0, 2.0), std::pair(2.5, 0.0), std::pair(-0.5, 0.5)));

TEST_F(ApplicationTest, TheStartUpScreenCoversTheWindowAndIsGoneWithItsPictureOnceTheFactoryStands) {
    GxView::get()->setFrameSize({1280, 600});
    launch();
    ASSERT_TRUE(stepUntil(startUpScreen));
    // Weak, so that the test doesn't itself keep alive the screen whose end it checks below.
    const GxWeakRef<GxNode> screen = startUpScreen();
    const GxRect picture = screen->getChildAt(0)->getBoundingBox();
    EXPECT_NEAR(picture.minX(), 0, 0.01);
    EXPECT_NEAR(picture.maxX(), GxDirector::get()->getWinSize().width, 0.01);
    // In so wide a window the picture is fitted to the width and hangs over the lower edge, rather
    // than leaving bars at the sides.
    EXPECT_LT(picture.minY(), 0);
    EXPECT_FALSE(player().isStartUpComplete());
    startUpScreen()->rotateBg();
    startUpScreen()->rotateBg();
    EXPECT_EQ(screen->getChildAt(0)->getRotation(), 20);

    // A popup that comes too early waits for the factory.
    const GxPointer<GxNode> popup = GxNode::create();
    player().addPopupWindow(popup, 0);
    stepSeconds(0.5);
    EXPECT_TRUE(player().isStartUpComplete());
    EXPECT_EQ(popup->getParent(), &factory());
    EXPECT_TRUE(screen.isNull());
    EXPECT_FALSE(GxTextureCache::get()->textureForKey("mirel_logo_splash_2.png"));
}

TEST_F(ApplicationTest, LeavingDuringStartUpTouchesNoSaveAndTheStartGoesOnAfterwards) {
    writeSave("fr");
    const std::string save = readFile(document("PlayerSaveData.dat"));
    launch();
    ASSERT_TRUE(stepUntil(startUpScreen));
    Jvm::clearJournal();

    application().applicationDidEnterBackground();
    // Twice as long as the start needs after the return, so it is the pause that holds it back,
    // not a lack of time.
    stepSeconds(1);
    EXPECT_TRUE(application().isAppPaused());
    EXPECT_TRUE(startUpScreen());
    EXPECT_THAT(Jvm::journal(), testing::IsEmpty());
    EXPECT_EQ(readFile(document("PlayerSaveData.dat")), save);

    application().applicationWillEnterForeground();
    stepSeconds(0.5);
    EXPECT_FALSE(application().isAppPaused());
    EXPECT_TRUE(player().isStartUpComplete());
}

TEST_F(ApplicationTest, AFactoryMadeInTheBackgroundRunsAfterTheReturn) {
    launch();
    ASSERT_TRUE(stepUntil(startUpScreen));
    application().applicationDidEnterBackground();
    // Called directly, to stand for loading that finishes after the game was left. The new factory
    // must not set the director going again before the return.
    startUpScreen()->loadAllGameData();
    EXPECT_FALSE(GxDirector::get()->isAnimating());

    application().applicationWillEnterForeground();
    stepFrames(3);
    EXPECT_TRUE(factory().isRunning());
    EXPECT_GT(GxDirector::get()->getDeltaTime(), 0);
}

TEST_F(ApplicationTest, TheBackgroundSavesSilencesAndSetsRemindersAndTheReturnCatchesUp) {
    startFactory();
    player().setGeneralXpValue(1); // A game without experience isn't saved.
    player().setGeneralCashValue(77);
    // Starts from none, so that the donuts found after the return are just those earned while
    // away.
    player().setGeneralDonutValue(0);
    player().setInManipulation(true);
    GxAudio::get()->playMusic("dialogLoop.mp3", true);
    Jvm::clearJournal();

    application().applicationDidEnterBackground();
    EXPECT_THAT(readFile(document("PlayerSaveData.dat")), testing::HasSubstr(">77<"));
    EXPECT_GT(journalCount("addNotification"), 0);
    EXPECT_EQ(journalCount("jniFacebook.endSession"), 1);
    EXPECT_FALSE(GxAudio::get()->isMusicPlaying());

    // The extra second keeps the third donut clear of the boundary.
    Jvm::advance(3 * player().getSecondsForFreeDonuts() + 1);
    application().applicationWillEnterForeground();
    EXPECT_EQ(player().getGeneralDonutValue(), 3);
    EXPECT_FALSE(player().isInManipulation());
    EXPECT_EQ(journalCount("jniFacebook.startSession"), 1);

    // Only the first touch brings the music back, and it still reaches the factory.
    EXPECT_FALSE(GxAudio::get()->isMusicPlaying());
    tapAt({240, 160});
    EXPECT_TRUE(GxAudio::get()->isMusicPlaying());
    // Music paused by hand stays paused at the next tap, which shows that the wish to resume was
    // used up by the first.
    GxAudio::get()->pauseMusic();
    tapAt({240, 160});
    EXPECT_FALSE(GxAudio::get()->isMusicPlaying());
}

TEST_F(ApplicationTest, TheBackgroundClosesTheKeyboard) {
    // Does nothing with the text; it only has to be a delegate that holds the keyboard.
    struct Field : GxTypingDelegate {
        void insertText(const std::string&) override {}
        void deleteBackward() override {}
        void replaceText(const std::string&) override {}
    } field;
    startFactory();
    ASSERT_TRUE(GxKeyDispatcher::get()->attachKeyboard(&field));
    application().applicationDidEnterBackground();
    EXPECT_EQ(GxKeyDispatcher::get()->getTypingDelegate(), nullptr);
}

TEST_F(ApplicationTest, TerminatingSavesAndEnds) {
    startFactory();
    player().setGeneralXpValue(1);
    player().setGeneralCashValue(77);
    application().applicationWillTerminate();
    EXPECT_THAT(readFile(document("PlayerSaveData.dat")), testing::HasSubstr(">77<"));
    EXPECT_EQ(journalCount("jniFacebook.endSession"), 1);
    stepFrames(1);
    EXPECT_TRUE(GxDirector::get()->hasEnded());
}

// At this point the game holds no loaded progress, so saving would replace the player's file with
// an empty start. The production line must not be written either.
TEST_F(ApplicationTest, TerminatingBeforeTheSaveIsLoadedLeavesItAlone) {
    writeSave("fr");
    const std::string save = readFile(document("PlayerSaveData.dat"));
    launch();
    application().applicationWillTerminate();
    EXPECT_EQ(readFile(document("PlayerSaveData.dat")), save);
    EXPECT_FALSE(GxFileUtils::get()->isFileExist(document("productionLineToSave.dat")));
}

struct Painter : FrameBufferOwner {
    void refreshTexture() override {
        ++refreshes;
        // The task is taken out before it runs. A task that starts another refresh would otherwise
        // find itself here again and never end.
        if (const auto task = std::exchange(once, nullptr))
            task();
    }

    int refreshes = 0;
    std::function<void()> once;
};

TEST_F(ApplicationTest, ANewContextReachesEveryLivingOwnerOnce) {
    startFactory();
    int announcements = 0;
    NotificationListener listener;
    listener.beginListen("event_come_to_foreground", [&] { ++announcements; });
    // Optionals let a painter be destroyed at a chosen moment: the last before the walk, the
    // second by the first in the middle of it. Neither may be called afterwards, and the third
    // must still get its turn.
    std::optional<Painter> painters[4]; // Walked in this order.
    for (auto& painter : painters)
        painter.emplace();
    painters[3].reset();
    painters[0]->once = [&] { painters[1].reset(); };
    Jvm::clearJournal();

    application().refreshObjects();
    EXPECT_EQ(painters[0]->refreshes, 1);
    EXPECT_EQ(painters[2]->refreshes, 1);
    EXPECT_EQ(announcements, 1);
    EXPECT_EQ(journalCount("hideSplash"), 1);

    // A reload begun inside another takes over from it.
    painters[0]->once = [] { application().refreshObjects(); };
    application().refreshObjects();
    // The outer reload brings the first painter to 2 and the inner one to 3. The third painter is
    // reached by the inner reload alone, so it stops at 2, and the splash is hidden once more, not
    // twice.
    EXPECT_EQ(painters[0]->refreshes, 3);
    EXPECT_EQ(painters[2]->refreshes, 2);
    EXPECT_EQ(journalCount("hideSplash"), 2);
}

} // namespace
