/*
 * Tests the prompts: how they cover each other and swallow touches, what answer each button gives,
 * and what certain prompts do to the player. A prompt is created by a factory method of
 * EventPrompt and handed to the player, which opens it; the tests then press its buttons by the
 * names of their pictures. A table of prepared prompts follows, and each one is opened, measured
 * and closed in English and in French. Weak references and the GUI level show that a closed prompt
 * has left nothing behind.
 */
#include "player/SavedFactory.h"
#include "support/FindAll.h"
#include "ui/UiFixture.h"

#include "actions/GxActions.h"
#include "audio/GxAudio.h"
#include "battle/Battle.h"
#include "scene/GxTouchDispatcher.h"
#include "screens/TestButton.h"
#include "services/GameManager.h"
#include "support/Jvm.h"
#include "ui/EventPrompt.h"
#include "workers/Worker.h"

#include <fstream>

using namespace testing;

namespace {

/// It holds no GUI level.
Battle* createOffstageBattle() {
    // Both callers keep the result in a GxPointer, so it outlives the frame in which it was
    // created.
    Battle* battle = gxCreate<Battle>();
    battle->cleanup();
    return battle;
}

// Counts the requests to end the game, so a test can check them and go on running.
struct Application : GxApplication {
    bool applicationDidFinishLaunching() override { return true; }
    void applicationDidEnterBackground() override {}
    void applicationWillEnterForeground() override {}
    void applicationWillTerminate() override { ++terminations; }
    void refreshObjects() override {}

    int terminations = 0;
};

struct Prompt : UiFixture {
    explicit Prompt(const char* language = "en") : UiFixture(language) {}

    static constexpr double kEntranceSeconds = 0.6;

    // The weak reference is what a test checks after closing: it turns null when the prompt is
    // destroyed.
    GxWeakRef<EventPrompt> show(EventPrompt* prompt) {
        const GxWeakRef<EventPrompt> result = prompt;
        player().addPopupWindow(prompt, 0);
        stepSeconds(kEntranceSeconds);
        return result;
    }

    // An empty text for the orange button gives a prompt with one answer and a close button.
    // Answers are numbered from the green button, 0, to the orange one, 1.
    EventPromptData question(const std::string& orangeButton) {
        EventPromptData data;
        data.title = "Hello";
        data.button1Text = "Yes";
        data.button2Text = orangeButton;
        data.callback = [this](int answer) {
            answers.push_back(answer);
            levelsAtAnswer.push_back(guiLevel());
        };
        return data;
    }

    static GxNode* windowOf(const EventPrompt* prompt) { return prompt->getChildAt(0); }
    // The comparison is exact, so the entrance has to end on this very point and not just near it.
    static bool hasLanded(const EventPrompt* prompt) { return windowOf(prompt)->getPosition() == GxPoint{240, 160}; }

    Application application;
    std::vector<int> answers;
    std::vector<int> levelsAtAnswer;
};

TEST_F(Prompt, CoversWhatIsOpen) {
    const auto lower = show(EventPrompt::createWithData(question("")));
    const auto urgent = show(EventPrompt::createForNoInternet());
    EXPECT_EQ(guiLevel(), 2);
    // The later prompt has to get this press. The answers stay empty because the green button of
    // the lower one was not reached.
    press(picture("greenButton.png"));
    EXPECT_FALSE(urgent);
    EXPECT_THAT(answers, IsEmpty());
    press(picture("greenButton.png"));
    EXPECT_FALSE(lower);
    EXPECT_THAT(answers, ElementsAre(0));
}

TEST_F(Prompt, OneThatIsNeverShownLeavesNothingBehind) {
    const GxWeakRef<Worker> worker = gxCreate<Worker>();
    const GxWeakRef<EventPrompt> offer = EventPrompt::createNewFeatureFuse(worker);
    const GxWeakRef<EventPrompt> question = EventPrompt::createForNeedGameLogin();
    // The prompts hold a GUI level from their creation, before anything shows them. One frame
    // later nobody owns them any more, and the worker and both levels must go with them.
    EXPECT_EQ(guiLevel(), 2);
    stepFrames(1);
    EXPECT_FALSE(worker || offer || question);
    EXPECT_EQ(guiLevel(), 0);
}

TEST_F(Prompt, SwallowsAllTouches) {
    constexpr GxPoint kCorner{60, 20};
    int tapsBeneath = 0;
    TestButton::add(scene, "Beneath", kCorner, [&] { ++tapsBeneath; });
    // Shows that the button works while uncovered; otherwise the count below would prove nothing.
    tapAt(kCorner);
    EXPECT_EQ(tapsBeneath, 1);

    show(EventPrompt::createWithData(question("")));
    tapAt(kCorner);
    GxTouchDispatcher::get()->touchBegan(kCorner);
    // The touch began beside the green button, so ending on it must not give an answer either.
    GxTouchDispatcher::get()->touchEnded(middleOf(picture("greenButton.png")));
    stepSeconds(kPressSeconds);
    EXPECT_EQ(tapsBeneath, 1);
    EXPECT_THAT(answers, IsEmpty());
}

TEST_F(Prompt, EachWayOutGivesItsAnswer) {
    const struct {
        const char* orangeButton;
        const char* pressed; // Null for the back key.
        std::vector<int> answers;
    } cases[] = {
        {"", "greenButton.png", {0}},    {"", "closeButton.png", {}}, {"No", "greenButton.png", {0}},
        {"No", "orangeButton.png", {1}}, {"No", nullptr, {}},
    };
    // Each row opens a new prompt and leaves it one way. With "No" and the orange button the
    // answer is 1; the cross and the back key close the prompt without calling back.
    for (const auto& way : cases) {
        SCOPED_TRACE(way.pressed ? way.pressed : "back key");
        answers.clear();
        const auto prompt = show(EventPrompt::createWithData(question(way.orangeButton)));
        // Exactly one of the two must be there: a prompt with a second button has no cross, and
        // one without it needs the cross.
        EXPECT_NE(!picture("closeButton.png"), !picture("orangeButton.png"));
        way.pressed ? press(picture(way.pressed)) : pressBack();
        EXPECT_EQ(answers, way.answers);
        // Rows without an answer pass here too, since Each accepts an empty list. The level is
        // already 0 when the callback runs, so the prompt must give it up first.
        EXPECT_THAT(levelsAtAnswer, Each(0)); // What an answer opens is the only window then.
        EXPECT_FALSE(prompt);
        EXPECT_EQ(guiLevel(), 0);
    }
}

TEST_F(Prompt, TheLoginQuestionGoesOnceTheUserIsKnown) {
    const auto prompt = show(EventPrompt::createForNeedGameLogin());
    ASSERT_TRUE(prompt);
    // Nothing is pressed: the prompt has to notice the login by itself and close within 0.2
    // seconds.
    GameManager::get()->setCurrentUserId("42");
    stepSeconds(0.2);
    EXPECT_FALSE(prompt);
    EXPECT_EQ(guiLevel(), 0);
}

TEST_F(Prompt, RevivesTheTeamOnlyWhileItsBattleLasts) {
    // Without a battle there is no team to revive, and the factory method returns null.
    EXPECT_FALSE(EventPrompt::createForBattleRestoreLife());
    const GxPointer<Battle> battle = createOffstageBattle();
    player().setCurrentBattleScene(battle.data());
    const auto prompt = show(EventPrompt::createForBattleRestoreLife());
    // The battle ends while its prompt is open, so the green button can only close it.
    player().setCurrentBattleScene(nullptr);
    press(picture("greenButton.png"));
    EXPECT_FALSE(prompt);
    EXPECT_EQ(player().getGeneralCashValue(), 10);
}

TEST_F(Prompt, TheDailyGiftWaitsWhileFriendsAreInvited) {
    const auto prompt = show(EventPrompt::createForDailyGift());
    press(picture("orangeButton.png"));
    // The orange button leads to the invitation, and the gift must still be there to take
    // afterwards.
    ASSERT_TRUE(prompt);
    EXPECT_TRUE(prompt->getParent());
}

TEST_F(Prompt, AChangedClockCostsTheFreeDonutsAndFuelTwice) {
    player().addPayingDonuts(3);
    player().addPayingFuel(2);
    // Reads both stocks as one pair, so a failure shows donuts and fuel together.
    const auto stock = [] { return std::pair(player().getGeneralDonutValue(), player().getGeneralFuelValue()); };
    show(EventPrompt::createForTimeHasChanged());
    EXPECT_EQ(stock(), std::pair(3, 2));

    player().addFreeDonuts(5);
    player().addFreeFuel(5);
    // Closing takes the free goods a second time. If they went only on opening, the stock would
    // now be 8 and 7; the 3 and 2 that were paid for have to stay.
    pressBack();
    EXPECT_EQ(stock(), std::pair(3, 2));
}

TEST_F(Prompt, AKnownLanguageIsSavedAndEndsTheGame) {
    player().addXp(1);
    // A language the game doesn't have must change nothing and must not end the game.
    show(EventPrompt::createForChangeLanguage("xx"));
    press(picture("greenButton.png"));
    EXPECT_EQ(player().getLanguage(), "en");
    EXPECT_EQ(application.terminations, 0);

    // Stands for a picture stored in the old language, which must be deleted along with the
    // change.
    std::ofstream(document("banner.png")) << "in English";
    show(EventPrompt::createForChangeLanguage("fr"));
    press(picture("greenButton.png"));
    // Read from the disk and not from the player, because the next start has nothing else to go
    // by.
    EXPECT_EQ(RHDict(saved("PlayerSaveData.dat")).getString("language"), "fr");
    EXPECT_FALSE(std::ifstream(document("banner.png")));
    EXPECT_EQ(application.terminations, 1);
}

TEST_F(Prompt, NamesTheUpgradedModel) {
    const auto prompt = show(EventPrompt::createForStageKitCar(2));
    EXPECT_THAT(shown<HDLabelTTF>(prompt), Contains(Property(&HDLabelTTF::getString, "Triceratops")));
}

TEST_F(Prompt, ShowsAFriendsNameAsTextWhateverCodesItHolds) {
    const RHDict person = RHDict::create();
    person.setString("id", "42");
    // The name is written like a code for a sprite. Taken as one, it would draw the picture; here
    // the letters themselves must appear in a label.
    person.setString("name", "&sprite:whiteSquare.png:99");
    // The prompts get just the id "42" and have to find the name in this list.
    GameManager::get()->setAllGamePlayingFriends(GxArray::create({person.data()}));
    for (const auto create : {&EventPrompt::createFriendAcceptedRequest, &EventPrompt::createFriendAlreadyAdded}) {
        const auto prompt = show(create("42"));
        EXPECT_FALSE(picture("whiteSquare.png"));
        EXPECT_THAT(shown<HDLabelTTF>(prompt), Contains(Property(&HDLabelTTF::getString, HasSubstr("whiteSquare"))));
        pressBack();
    }
}

// All prepared prompts

#define PROMPT(call)                                                                                                   \
    {                                                                                                                  \
#call, [] { return EventPrompt::call; }                                                                        \
    }
// The macro pairs the text of each call, used as the name in failure messages, with a lambda that
// makes it. Nothing is created until the test calls the lambda, when the fixture exists. Commas
// within a call do no harm because they stand inside its parentheses.
const std::pair<const char*, EventPrompt* (*)()> kPrepared[] = {
    PROMPT(createForNewsReport()),
    PROMPT(createForCollection()),
    PROMPT(createForDailyGift()),
    PROMPT(createForNewCarInCollection()),
    PROMPT(createForBreedingIsFinish()),
    PROMPT(createForCraftingIsFinish()),
    PROMPT(createForStageKitCar(1)),
    PROMPT(createForNewCarUnlock(1)),
    PROMPT(createForNoMoreDonuts()),
    PROMPT(createForGetMoreCash()),
    PROMPT(createForTimeHasChanged()),
    PROMPT(createForNewLanguage()),
    PROMPT(createForChangeLanguage("xx")),
    PROMPT(createForMustPauseCampaign()),
    PROMPT(createForBattleRestoreLife()),
    PROMPT(createNewFeatureRestRoom()),
    PROMPT(createNewFeatureCrafting()),
    PROMPT(createNewFeatureFuse(nullptr)),
    PROMPT(createForExitGame()),
    PROMPT(createForNoInternet()),
    PROMPT(createForNoMail()),
    PROMPT(createForNoSMS()),
    PROMPT(createForRequestSent()),
    PROMPT(createForSuccessPostOnSocial()),
    PROMPT(createForNeedSocialLogin()),
    PROMPT(createForNeedGameLogin()),
    PROMPT(createForUpgradeGamePlatform()),
    PROMPT(createForTransactionRestored()),
    PROMPT(createDoYouWantToDownloadSave()),
    PROMPT(createDoYouWantToDownloadSaveMoreAdvancedVersion()),
    PROMPT(createDoYouWantToUploadSave()),
    PROMPT(createDoYouWantToDownloadOldSave()),
    PROMPT(createOldSaveGameIsLessAdvanced()),
    PROMPT(createForFullDisk()),
    PROMPT(createForCloudSavingError()),
    PROMPT(createForCloudLoadingError()),
    PROMPT(createIncorrectTime()),
    PROMPT(createForWrongTime()),
    PROMPT(createFriendAcceptedRequest("42")),
    PROMPT(createFriendErrorRequest("42")),
    PROMPT(createFriendAlreadyAdded("42")),
    PROMPT(createForChallengeResponded(nullptr)),
    PROMPT(createForLoadOrLink()),
    PROMPT(createForLoadDeviceLinkOrDelete({30, 12345, 1.7e9}, {})),
    PROMPT(createForLoadSocialAccount({30, 12345, 1.7e9}, "lbl_factory_of_owner", true, {})),
    PROMPT(createForOpenPayment()),
    PROMPT(createForSwitchSocialAccount({})),
    PROMPT(createForAlreadyLink()),
    PROMPT(createForLinkError()),
    PROMPT(createForMissingBackup()),
    PROMPT(createForSuccessLinkSocialAccount({})),
};
#undef PROMPT

struct PreparedPrompts : Prompt, WithParamInterface<const char*> {
    PreparedPrompts() : Prompt(GetParam()) {
        // Without a current battle the prompt that restores life would be null and fail the test.
        player().setCurrentBattleScene(battle.data());
        player().finishTutorial("donutBar");
    }

    // Trims the left and right sides and keeps the height. A margin of 6 turns a width of 100 into
    // 88, and a margin of -1 widens it to 102.
    static GxRect inset(const GxRect& area, float margin) {
        return {area.origin + GxPoint{margin, 0}, {area.size.width - 2 * margin, area.size.height}};
    }

    static bool holds(const GxRect& outer, const GxRect& inner) {
        // Two opposite corners are enough for upright rectangles.
        return outer.containsPoint(inner.origin) && outer.containsPoint({inner.maxX(), inner.maxY()});
    }

    /// Every word is translated, stays inside its button or the window, and keeps clear of the rest.
    void expectTextsToFit(EventPrompt* prompt) {
        constexpr float kRim = 6;
        GxNode* window = windowOf(prompt);
        // Starts with the buttons and grows with every label, so each new label is compared with
        // the buttons and all labels before it.
        std::vector<GxRect> taken;
        for (const char* name : {"closeButton.png", "greenButton.png", "orangeButton.png"}) {
            if (const GxSprite* button = picture(name))
                taken.push_back(areaOf(button));
        }
        for (const HDLabelTTF* label : shown<HDLabelTTF>(window)) {
            SCOPED_TRACE(label->getString());
            // An underscore points to a key without a translation, such as lbl_factory_of_owner, a
            // percent sign to a value not filled in, and an ampersand to a code left in the text.
            EXPECT_EQ(label->getString().find_first_of("_%&"), std::string::npos);
            const GxRect area = areaOf(label);
            const GxNode* parent = label->getParent();
            // A label on a sprite other than the window is the text of a button and is measured
            // against that. It skips the overlap check, where it would collide with the button it
            // stands on.
            if (parent != window && dynamic_cast<const GxSprite*>(parent)) {
                // A label with a set width may fill its button, so it gets one point of slack on
                // each side instead of a rim of 6.
                const bool wraps = label->getDimensions().width > 0;
                EXPECT_TRUE(holds(inset(areaOf(parent), wraps ? -1 : kRim), area));
                continue;
            }
            EXPECT_TRUE(holds(inset(areaOf(window), kRim), area));
            // A label is taller than its letters.
            const GxRect letters{area.origin + GxPoint{0, area.size.height * 0.15f},
                                 {area.size.width, area.size.height * 0.7f}};
            // The letters are taken as the middle 70 percent: a label 20 points high that starts
            // at 100 counts from 103 to 117.
            for (const GxRect& other : taken)
                EXPECT_FALSE(letters.intersectsRect(other));
            taken.push_back(letters);
        }
    }

    // Members are built after the base class, so the player is there before the battle is created.
    const GxPointer<Battle> battle = createOffstageBattle();
};

TEST_P(PreparedPrompts, FitTheirWindowAndCloseWithTheGreenButton) {
    for (const std::string& tutorial : RHDict(player().getAllTutorialData()).getAllKeys())
        player().finishTutorial(tutorial);
    for (const auto& [name, create] : kPrepared) {
        SCOPED_TRACE(name);
        const auto prompt = show(create());
        ASSERT_TRUE(prompt);
        EXPECT_TRUE(hasLanded(prompt));
        expectTextsToFit(prompt);
        stepSeconds(1); // Some buttons rest first.
        press(picture("greenButton.png"));
        EXPECT_FALSE(prompt);
        // Gives a window opened by the button time to appear before the back key is sent.
        stepFrames(2);
        pressBack(); // Whatever the button has opened.
        stepFrames(2);
        // A level left over would spoil the following prompts, so the test stops at the first one
        // that leaves something open.
        ASSERT_EQ(guiLevel(), 0);
    }
    // Over the whole table the game may be ended once. The prompt for the unknown language "xx"
    // adds nothing to the count.
    EXPECT_EQ(application.terminations, 1);
}

// Runs everything once for each language, since the length of the texts, and so their fit, depends
// on it.
INSTANTIATE_TEST_SUITE_P(In, PreparedPrompts, Values("en", "fr"));

} // namespace
