/*
 * Tests how menus and windows share the screen and the touches, from the bare GUI level up to the
 * options screen. Input goes in as taps and back keys, and time passes in stepped frames. Weak
 * references show whether a menu is really gone, and a GUI level of 0 shows that nothing has kept
 * its lock. The options tests also look at the journal of the Java side, at the audio volumes and
 * at the state after a restart.
 */
#include "ui/UiFixture.h"

#include "audio/GxAudio.h"
#include "ext/GxLocalize.h"
#include "scene/GxDirector.h"
#include "scene/GxTouchDispatcher.h"
#include "support/Jvm.h"
#include "ui/EventPrompt.h"
#include "ui/MenuOptions.h"
#include "ui/RHButton.h"
#include "ui/RHMenuLayer.h"

#include <algorithm>
#include <array>

using namespace testing;

namespace {

// The GUI level

using GuiLevel = UiFixture;

// Counts the changes it is told of and can run one reaction in the middle of being told.
struct Listener : GuiLevelChangeListener {
    Listener() { GuiInfo::registerChangeListener(this); }
    void onChangedGuiLevel() override {
        ++calls;
        // The reaction is taken out of the member before it runs, so a further change can't run it
        // again.
        if (auto once = std::exchange(reaction, nullptr))
            once();
    }

    int calls = 0;
    std::function<void()> reaction;
};

TEST_F(GuiLevel, TheLastWindowStillOpenIsTheTopOneInWhateverOrderTheyClose) {
    // next_permutation starts from the sorted order and returns false after 2, 1, 0, so all six
    // orders are tried.
    std::array<int, 3> order{0, 1, 2};
    do {
        std::array<GUILevelLocker, 3> windows{GUILevelLocker(true), GUILevelLocker(false), GUILevelLocker(true)};
        EXPECT_FALSE(windows[1].acceptsTouches());
        // The first call opens the window on top of the other two. The second must change nothing,
        // as the level is expected to be 3 and not 4.
        windows[1].lock(); // The second was the last to open.
        windows[1].lock();
        // Sorted from bottom to top, so the back is the one window that may take touches. With the
        // order 2, 0, 1 the middle one closes first, which leaves windows 0 and 1 and a level of
        // 2.
        std::vector<const GUILevelLocker*> open{&windows[0], &windows[2], &windows[1]};
        for (const int closing : order) {
            ASSERT_EQ(guiLevel(), static_cast<int>(open.size()));
            for (const GUILevelLocker& window : windows)
                EXPECT_EQ(window.acceptsTouches(), &window == open.back());
            EXPECT_EQ(open.back()->getMenuLevel(), guiLevel());

            GuiInfo::pushGui(); // A loading circle comes over them, and goes after one of them has closed.
            EXPECT_FALSE(open.back()->acceptsTouches());
            windows[closing].unlock();
            // Unlocking twice must count once. From three windows and the circle the level goes
            // from 4 to 3, then popGui brings it to 2; a second deduction would end at 1.
            windows[closing].unlock();
            GuiInfo::popGui();
            open.erase(std::find(open.begin(), open.end(), &windows[closing]));
        }
        EXPECT_EQ(guiLevel(), 0);
    } while (std::next_permutation(order.begin(), order.end()));
    // One pop too many must not take the level below zero.
    GuiInfo::popGui();
    EXPECT_EQ(guiLevel(), 0);
}

TEST_F(GuiLevel, AWindowFromTheFrameOfASceneChangeOpensInTheComingScene) {
    GxScene* coming = GxScene::create();
    GxDirector::get()->pushScene(coming);
    EventPrompt* prompt = EventPrompt::createForNoInternet();
    // No frame has run since pushScene, so the change of scene is still under way when the prompt
    // is added.
    player().addPopupWindow(prompt, 0);
    stepFrames(2);
    EXPECT_TRUE(prompt->isRunning());
    EXPECT_TRUE(prompt->acceptsTouches());
    EXPECT_EQ(prompt->getParent(), coming);
    // The prompt is not closed by hand; it has to give back its level when its scene goes.
    GxDirector::get()->popScene();
    stepFrames(2);
    EXPECT_EQ(guiLevel(), 0);
}

TEST_F(GuiLevel, AMenuThatOutlivesARestartLeavesTheNewGamesLevelAlone) {
    GUILevelLocker old(true);
    // The reset sets the level to 0 although the old locker has not been unlocked.
    Player::get()->resetData();
    EXPECT_EQ(guiLevel(), 0);
    const GUILevelLocker popup(true);
    // The 1 belongs to the new popup. If the old locker still counted, its unlock would bring the
    // level to 0 with a window open.
    old.unlock();
    EXPECT_EQ(guiLevel(), 1);

    old.lock();
    old.unlock();
    EXPECT_EQ(guiLevel(), 1);
}

TEST_F(GuiLevel, ListenersMayComeGoAndDieWhileTheyAreTold) {
    // The plus signs turn the lambda and the function into plain pointers of one type for the
    // list. The first round pushes two levels and the second pops them again.
    for (const auto change : {+[] { GuiInfo::pushGui(); }, +GuiInfo::popGui}) {
        Listener first;
        auto doomed = std::make_unique<Listener>();
        Listener last;
        std::unique_ptr<Listener> newcomer;
        // This listener has already registered itself in its constructor; being registered twice
        // must not get it told twice.
        GuiInfo::registerChangeListener(&last);
        // While the listeners are being told, one leaves, one joins and one is destroyed, all from
        // inside a callback.
        first.reaction = [&] {
            GuiInfo::unregisterChangeListener(&first);
            newcomer = std::make_unique<Listener>();
            doomed.reset();
        };
        change();
        change();
        // The first left during the first change and heard one. The last heard both. The newcomer
        // joined during the first and is told from the second on.
        EXPECT_EQ(first.calls, 1);
        EXPECT_EQ(last.calls, 2);
        EXPECT_EQ(newcomer->calls, 1);
    }
}

// The two menu bases

template <class Base>
struct Menu : Base {
    // Lets a test make the menu refuse to close.
    bool canExit() override { return mayExit; }
    // The base is a template parameter, so the inherited method is found only through this.
    void exitMenu() override { this->removeFromParent(); }

    bool mayExit = true;
};

template <class Base>
struct MenuBases : UiFixture {
    // The caller gets a weak reference, which turns null once the scene lets go of the menu. The
    // frame lets the menu settle before the next one opens.
    GxWeakRef<Menu<Base>> open() {
        auto* menu = gxCreate<Menu<Base>>();
        scene->addChild(menu);
        stepFrames(1);
        return menu;
    }
};

using Bases = Types<RHMenuNode, RHMenuLayer>;
TYPED_TEST_SUITE(MenuBases, Bases);

TYPED_TEST(MenuBases, EachBackKeyClosesTheTopMenuUnlessItRefuses) {
    const auto lower = this->open();
    const auto upper = this->open();
    EXPECT_FALSE(lower->acceptsTouches());

    // A top menu that refuses must also keep the key from the menu below, so both are still there
    // after it.
    upper->mayExit = false;
    this->pressBack();
    ASSERT_TRUE(upper && lower);

    upper->mayExit = true;
    this->pressBack();
    EXPECT_FALSE(upper);
    ASSERT_TRUE(lower);
    EXPECT_TRUE(lower->acceptsTouches());

    this->pressBack();
    EXPECT_FALSE(lower);
    EXPECT_EQ(this->guiLevel(), 0);
}

TYPED_TEST(MenuBases, StaysWhenTheBackKeyClosesAPopupThatEnteredWithIt) {
    const GxWeakRef<Menu<TypeParam>> menu = gxCreate<Menu<TypeParam>>();
    // The prompt is a child before the menu enters the scene, so both start to listen for the key
    // at the same moment. One press must close the prompt alone.
    menu->addChild(EventPrompt::createForNoInternet());
    this->scene->addChild(menu);
    this->pressBack();
    ASSERT_TRUE(menu);
    EXPECT_EQ(menu->getChildCount(), 0u);
}

using FullScreenMenu = UiFixture;

TEST_F(FullScreenMenu, IgnoresTheBackKeyWhileItFadesIn) {
    const GxWeakRef<Menu<RHMenuLayer>> menu = gxCreate<Menu<RHMenuLayer>>();
    GxDirector::get()->pushScene(GxScene::createWithChild(menu), 0.2f);
    // Two frames are meant to fall within the 0.2 seconds of the transition; the 0.3 seconds
    // further down go past its end.
    stepFrames(2);
    pressBack();
    ASSERT_TRUE(menu);
    stepSeconds(0.3);
    pressBack();
    EXPECT_FALSE(menu);
}

// Buttons

struct Button : UiFixture {
    static constexpr GxPoint kPlace{240, 160};

    RHButton* show(RHButton* button) {
        button->setPosition(kPlace);
        scene->addChild(button);
        return button;
    }

    int clicks = 0;
};

TEST_F(Button, FiresOnceForATapThatEndsOnItWhileEnabled) {
    RHButton* button = show(RHButton::create("Go", [this] { ++clicks; }));
    // No time passes between the taps, and the click comes later than the touch. The second tap
    // falls into the first one's wait and must not add a click.
    tapAt(kPlace);
    tapAt(kPlace);
    EXPECT_EQ(clicks, 0);
    stepSeconds(1);
    EXPECT_EQ(clicks, 1);

    GxTouchDispatcher::get()->touchBegan(kPlace);
    // The touch began on the button but ends away from it, so it must not count. The wait below
    // covers this touch and the tap on the disabled button together.
    GxTouchDispatcher::get()->touchEnded({10, 10});
    button->setEnabled(false);
    tapAt(kPlace);
    stepSeconds(1);
    EXPECT_EQ(clicks, 1);
    EXPECT_EQ(button->getbackground()->getOpacity(), 100);

    button->setEnabled(true);
    press(button);
    EXPECT_EQ(clicks, 2);
}

TEST_F(Button, ShowsItsPriceAndMayRemoveItself) {
    // Declared ahead of the button because the callback captures it by reference and uses it when
    // pressed.
    GxWeakRef<RHButton> button;
    button = show(RHButton::createForCash(25, [&] { button->removeFromParent(); }));
    EXPECT_TRUE(picture("cashSymbol.png"));
    EXPECT_EQ(shown<HDLabelTTF>(scene).at(0)->getString(), "25");
    button->setTextLabel("30");
    // ElementsAre allows exactly one label, so the new text must replace the 25 and not stand
    // beside it.
    EXPECT_THAT(shown<HDLabelTTF>(scene), ElementsAre(Property(&HDLabelTTF::getString, "30")));

    press(button);
    EXPECT_FALSE(button);
}

// The options screen

struct Options : UiFixture {
    Options() {
        player().finishTutorial("menuOptionTutorial");
        player().addXp(1);
    }

    static void open() {
        MenuOptions::createAndShow();
        stepSeconds(0.5);
    }
};

TEST_F(Options, CloseByButtonOrBackKeyButOnlyWhileTheyAreOnTop) {
    for (const bool byKey : {false, true}) {
        SCOPED_TRACE(byKey);
        open();
        const auto close = [this, byKey] { byKey ? pressBack() : press(picture("closeButton.png")); };
        {
            // Raises the level to 2, so the options are no longer on top and the attempt to close
            // them must have no effect.
            const GUILevelLocker cover(true);
            close();
            ASSERT_EQ(guiLevel(), 2);
        }
        close();
        stepFrames(1);
        EXPECT_EQ(guiLevel(), 0);
        EXPECT_EQ(scene->getChildCount(), 0u);
    }
}

TEST_F(Options, SoundSwitchActsAtOnceAndSurvivesACrash) {
    open();
    for (const float volume : {0.f, 1.f, 0.f}) {
        // The picture shows the present state: to reach volume 0 the test has to find the switch
        // that says on.
        press(picture(volume ? "switchOff.png" : "switchOn.png"));
        EXPECT_EQ(GxAudio::get()->getEffectsVolume(), volume);
        EXPECT_EQ(GxAudio::get()->getMusicVolume(), volume);
        play(8);
    }
    EXPECT_TRUE(player().generalNotificationIsOn());
    press(picture("closeButton.png"));

    // Nothing is saved at this point, so the choice must already have been written.
    restart();
    EXPECT_FALSE(player().generalSoundIsOn());
}

TEST_F(Options, NotificationSwitchCancelsTheReminders) {
    open();
    Jvm::clearJournal();
    // Index 1 is the second switch on the screen. The check on the sound makes sure that the first
    // was left alone.
    press(picture("switchOn.png", 1));
    EXPECT_FALSE(player().generalNotificationIsOn());
    EXPECT_TRUE(player().generalSoundIsOn());
    for (const char* type : {"breeding", "research", "donuts", "allCarAreSold", "missYou"})
        EXPECT_THAT(Jvm::journal(), Contains(AllOf(HasSubstr("cancel"), HasSubstr(type))));

    Jvm::clearJournal();
    // The sound is still on, so the one switch that shows off is the one for notifications and
    // needs no index.
    press(picture("switchOff.png"));
    EXPECT_TRUE(player().generalNotificationIsOn());
    EXPECT_THAT(Jvm::journal(), Not(Contains(HasSubstr("cancel"))));
}

TEST_F(Options, RateButtonOpensTheStorePage) {
    open();
    Jvm::clearJournal();
    press(picture("greenButton.png"));
    EXPECT_THAT(Jvm::journal(), Contains(HasSubstr("details?id=")));
}

TEST_F(Options, ShowsTheFlagOfTheLanguageOrTheEnglishOne) {
    // There is no flag for "xx", which has to lead to the English one.
    for (const auto& [language, flag] :
         {std::pair{"jp", "interfaceLanguageJapaneseFlag.png"}, {"xx", "interfaceLanguageEnglishFlag.png"}}) {
        player().setLanguage(language);
        open();
        EXPECT_TRUE(picture(flag)) << language;
        press(picture("closeButton.png"));
    }
}

TEST_F(Options, LoginLabelGoesBackWhenTheLoginFails) {
    open();
    const auto labels = shown<HDLabelTTF>(
        scene, [](HDLabelTTF* label) { return label->getString() == GxLocalize("btn_menu_options_fb_log_in"); });
    ASSERT_EQ(labels.size(), 1u);
    press(labels[0]);
    // The label changes as soon as it is pressed, before the login has an outcome, and has to
    // change back after the failure.
    EXPECT_EQ(labels[0]->getString(), GxLocalize("btn_menu_options_fb_log_out"));
    stepSeconds(0.5);
    EXPECT_EQ(labels[0]->getString(), GxLocalize("btn_menu_options_fb_log_in"));

    // The checks end with the screen.
    const GxWeakRef<MenuOptions> menu = shown<MenuOptions>(scene).at(0);
    press(picture("closeButton.png"));
    EXPECT_FALSE(menu);
}

TEST_F(Options, CloudBackupWaitsForItsTutorialAndSaysWhenOffline) {
    open();
    MenuOptions* menu = shown<MenuOptions>(scene).at(0);
    EXPECT_FALSE(picture("uploadPixelIcon.png"));
    // Called directly, since the button isn't there before the tutorial is finished; even so, no
    // prompt may come.
    menu->validateUpLoad();
    EXPECT_THAT(shown<EventPrompt>(scene), IsEmpty());

    player().finishTutorial("cloudSaving");
    menu->performTutorialActionByName("tutorialSaveNow");
    stepSeconds(0.5);
    EXPECT_THAT(shown<EventPrompt>(scene), SizeIs(1));

    // An unknown action name must be logged once and do no more.
    menu->performTutorialActionByName("dance");
    EXPECT_EQ(log.count("MenuOptions does not support such TutorialMenuDelegate action"), 1);
}

} // namespace
