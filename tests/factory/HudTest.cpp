/*
 * Runs the game's HUD the way a player would: it taps sprites found by picture name, steps the
 * clock, then reads back what stands on screen. The free functions search the node tree and turn
 * nodes into world points, and the fixture starts a factory for each test and gives short access
 * to its HUD, camera and store. Changes made to the player or to a pool reach the HUD only as
 * frames go by, so nearly every check comes after a wait. Tests that need another screen push a
 * second HUD over the factory's, which stays alive underneath.
 */
#include "base/GxString.h"
#include "ext/HDLabelTTF.h"
#include "ext/RHDict.h"
#include "factory/HUDLayer.h"
#include "factory/JumpingIcon.h"
#include "factory/MainGameLayer.h"
#include "factory/Sky.h"
#include "platform/AdsService.h"
#include "player/MarkTags.h"
#include "scene/GxDirector.h"
#include "scene/GxTouchDispatcher.h"
#include "store/CarShopLayer.h"
#include "support/Frames.h"
#include "support/GameFixture.h"
#include "support/Jvm.h"
#include "ui/EventPrompt.h"
#include "ui/GuiInfo.h"

#include <gmock/gmock.h>

namespace {

using testing::Contains;
using testing::ElementsAre;
using testing::IsSupersetOf;

/// A press, and the slide or the scene change that it starts.
constexpr double kPressSeconds = 0.5;

// Collects depth first, each match ahead of its own descendants and the root left out. Lists
// compared with ElementsAre rely on that order. A child of another type is still searched, so
// matches may sit at any depth.
template <class Node>
std::vector<Node*> allBelow(const GxNode& root) {
    std::vector<Node*> found;
    for (GxNode* child : root.getChildren()) {
        if (auto* node = dynamic_cast<Node*>(child))
            found.push_back(node);
        for (Node* node : allBelow<Node>(*child))
            found.push_back(node);
    }
    return found;
}

// Gives the first sprite in tree order whose picture name starts with the text, or null. Prefixes
// must be long enough to tell neighbours apart: "donutBar." with its dot skips
// donutBarProgress.png, which "donutBar" alone would also match.
GxSprite* picture(const GxNode& root, const std::string& name) {
    for (GxSprite* sprite : allBelow<GxSprite>(root)) {
        if (testing::Value(sprite->getPictureName(), testing::StartsWith(name)))
            return sprite;
    }
    return nullptr;
}

// The centre is taken in the node's own space and then converted, so the positions and scales of
// its parents count. The result can serve directly as a touch point.
GxPoint middleOf(const GxNode* node) {
    return node->convertToWorldSpace(node->getContentSize().center());
}

// Null counts as off screen, so the result of picture() can be passed unchecked. Only the middle
// is tested: a node that sticks out by less than half still counts as visible.
bool isOnScreen(const GxNode* node) {
    return node && node->isShown() && GxRect({}, GxDirector::get()->getWinSize()).containsPoint(middleOf(node));
}

// Labels that are hidden or have slid out of the window are skipped, so a test can also prove that
// a text is gone.
std::vector<std::string> texts(const GxNode& root) {
    std::vector<std::string> shown;
    for (const HDLabelTTF* label : allBelow<HDLabelTTF>(root)) {
        if (isOnScreen(label))
            shown.push_back(label->getString());
    }
    return shown;
}

void tap(const GxNode* node) {
    // A fatal assertion in a helper ends only the helper. The test is marked as failed but goes on
    // after the call.
    ASSERT_TRUE(node);
    tapAt(middleOf(node));
    stepSeconds(kPressSeconds);
}

class HudTest : public GameFixture {
protected:
    void SetUp() override {
        startFactory();
        player().setCanShowLevelUp(false);
        player().finishTutorial("donutBar");
    }

    // These helpers look their object up on each call, so nothing goes stale when a scene changes
    // or the menu is rebuilt. part() searches the factory's HUD only; for a pushed screen or the
    // store, call picture() with that node. store() is null while no store is open.
    static HUDLayer& hud() { return *factory().getMainHud(); }
    static GxNode& camera() { return *player().getCameraNode(); }
    static GxSprite* part(const std::string& name) { return picture(hud(), name); }
    static CarShopLayer* store() { return player().getShopScene(); }
    // Needs an open store. The two frames let the scene change happen before the factory is used
    // again; a test that taps next waits longer.
    static void leaveStore() {
        store()->exitMenu();
        stepFrames(2);
    }
    // Puts a HUD over a bare layer and makes its scene the top one. The name decides which parts
    // the HUD gets, and the single frame lets the new scene start before the caller touches it.
    static HUDLayer& pushScreen(const std::string& name) {
        HUDLayer* other = HUDLayer::create(GxLayer::create(), name);
        GxDirector::get()->pushScene(GxScene::createWithChild(other));
        stepFrames(1);
        return *other;
    }
    // An alert here is just a dictionary with a position. The tests tell alerts apart by x, so y
    // is the same for all.
    static void raiseAlert(GxArray* pool, float x) {
        const RHDict alert = RHDict::create();
        alert.setPoint("alertPosition", {x, 77});
        pool->addObject(alert.data());
    }
};

// The bars

TEST_F(HudTest, ANewHudShowsTheSumsGroupedOrShortened) {
    // The rows sit on both sides of the switch to short forms, which differs between the two sums:
    // coins shorten from 100 000 on, while experience is still written in full at 999 999.
    const struct {
        double coins;
        int xp;
        const char* coinsText;
        const char* xpText;
    } cases[] = {
        {999, 0, "999", "0 xp"},
        {99'999, 999'999, "99 999", "999 999 xp"},
        {100'000, 1'000'000, "100k", "1.0M xp"},
        {2'500'000'000, 40, "2.50B", "40 xp"},
    };
    // The cash label must include what is still pending: 1000 + 300 - 50 gives the "1 250"
    // expected in each row.
    player().setGeneralCashValue(1000);
    player().setPendingAwardedCash(300);
    player().setPendingSpentCash(50);
    for (const auto& one : cases) {
        player().setGeneralCoinValue(one.coins);
        player().setGeneralXpValue(one.xp);
        // A new HUD is built for each row and never updated, so the texts must be right from
        // creation, without counting up to them.
        const HUDLayer* fresh = HUDLayer::create(GxLayer::create(), HUDLayer::kFactoryScreen);
        EXPECT_THAT(texts(*fresh), IsSupersetOf({one.coinsText, one.xpText, "1 250"}));
    }
}

TEST_F(HudTest, CoinsCountInDecimalStepsBothWays) {
    // Sets the shown sum and the real one apart, then records each step of the HUD's way from one
    // to the other. The limit of 20 ticks turns a counter that never arrives into a failed
    // comparison instead of an endless loop.
    const auto count = [](double from, double to) {
        hud().setCurCoins(from);
        player().setGeneralCoinValue(to);
        std::vector<double> shown;
        for (int tick = 0; tick < 20 && hud().getCurCoins() != to; ++tick) {
            // Calling update with no elapsed time shows that the counter moves one step per call,
            // whatever the frame length.
            hud().update(0);
            shown.push_back(hud().getCurCoins());
        }
        return shown;
    };
    // The steps shrink with the distance left: 12 345 starts with one step of 10 000, the
    // remaining 2 345 takes two of 1 000, then come three of 100, four of 10 and a last one of 5.
    EXPECT_THAT(count(0, 12'345),
                ElementsAre(10'000, 11'000, 12'000, 12'100, 12'200, 12'300, 12'310, 12'320, 12'330, 12'340, 12'345));
    EXPECT_THAT(texts(hud()), Contains("12 345"));
    // Downwards the same holds for a distance of 18: 10, then 5, then the last 3 at once.
    EXPECT_THAT(count(100, 82), ElementsAre(90, 85, 82));
}

TEST_F(HudTest, AShowerOfGainsLeavesEveryBarAndLabelAsItWas) {
    stepSeconds(2); // The badge of the quests has come.
    // Takes a snapshot of position, scale and colour for the money bars and their labels.
    // Positions are rounded so that tiny float differences after an animation don't count as a
    // change.
    const auto looks = [] {
        std::vector<std::tuple<float, float, float, int, int, int>> all;
        for (const GxSprite* sprite : allBelow<GxSprite>(*part("coins_bar.png")->getParent())) {
            // "ar.png" matches the ends of coins_bar.png, cashbar.png and LevelBar.png alike.
            // Labels tagged as new markers are left out, as they don't belong to the sums.
            const bool isMoney = sprite->getPictureName().find("ar.png") != std::string::npos ||
                                 (dynamic_cast<const HDLabelTTF*>(sprite) && sprite->getTag() != MarkTags::kNew);
            // The experience gauge is excluded because its scale follows the experience, which the
            // gains below really change.
            if (isMoney && sprite != part("XpProgressBar.png"))
                all.emplace_back(std::round(sprite->getPosition().x), std::round(sprite->getPosition().y),
                                 sprite->getScale(), sprite->getColor().r, sprite->getColor().g, sprite->getColor().b);
        }
        return all;
    };
    const auto before = looks();
    // Guards the comparisons below: two empty snapshots would be equal and prove nothing.
    ASSERT_EQ(before.size(), 10u);
    // Gains come every 7 frames, so that new ones arrive while the effects of earlier ones are
    // still running. An effect that took a half-grown bar for its resting state would leave it
    // changed for good.
    for (int gain = 0; gain < 12; ++gain) {
        player().addCoins(130);
        player().addCash(17);
        player().addXp(3);
        player().addPayingDonuts(1);
        stepFrames(7);
    }
    // Proves that the bars were really caught in motion; otherwise the equality after the wait
    // would be worthless.
    EXPECT_NE(looks(), before);
    stepSeconds(3);
    EXPECT_EQ(looks(), before);
    EXPECT_FALSE(player().getForbidClicks());
}

TEST_F(HudTest, PendingCashIsCountedAndItsWaitingMarkGoesOnceItIsSettled) {
    GxSprite* bar = part("cashbar");
    player().displayLoadingOnTopOfSprite(bar);
    // A new game has 10 in cash, so 90 pending must show as 100. Taking the pending sum back to 0
    // brings the label to 10 again and removes the waiting mark.
    player().setPendingAwardedCash(90);
    stepSeconds(1);
    EXPECT_THAT(texts(hud()), Contains("100"));
    EXPECT_TRUE(bar->getChildByTag(MarkTags::kWaiting));

    player().setPendingAwardedCash(0);
    stepSeconds(1);
    EXPECT_THAT(texts(hud()), Contains("10"));
    EXPECT_FALSE(bar->getChildByTag(MarkTags::kWaiting));
}

TEST_F(HudTest, TheExperienceGaugeSurvivesAnyTable) {
    // The table holds the experience at which each level starts, and a full gauge has scale 24.
    // Level 2 runs from 100 to 300, so 150 gives 50 / 200 * 24 = 6. Values outside the level are
    // clamped to 0 or 24. The last level, a level of zero length and an empty table all give a
    // full gauge, and level 0 is treated as level 1: 50 / 100 * 24 = 12.
    const struct {
        std::vector<int> table;
        int level, xp;
        float scale;
    } cases[] = {
        {{0, 100, 300}, 2, 150, 6},
        {{0, 100, 300}, 2, 900, 24},
        {{0, 100, 300}, 2, 50, 0},
        {{0, 100, 300}, 3, 300, 24},
        {{0, 100, 100}, 2, 100, 24},
        {{0, 100, 300}, 0, 50, 12},
        {{}, 1, 0, 24},
    };
    for (const auto& one : cases) {
        player().getXpData()->removeAllObjects();
        for (const int start : one.table)
            player().getXpData()->addObject(GxString::create(std::to_string(start)));
        player().setGeneralPlayerLevel(one.level);
        player().setGeneralXpValue(one.xp);
        stepSeconds(1.5);
        EXPECT_FLOAT_EQ(part("XpProgressBar.png")->getScaleX(), one.scale) << one.level << " " << one.xp;
    }
}

TEST_F(HudTest, TheDonutGaugeFillsAndAsksForMoreWhenEmpty) {
    // The text keeps the true numbers while the fill stops at 1, as 45 of 30 shows. A maximum of 0
    // must not lead to a division by zero and counts as full; no donuts at all replaces the
    // numbers with the invitation.
    const struct {
        int donuts, most;
        const char* text;
        float filled;
    } cases[] = {{15, 30, "15/30", 0.5f}, {0, 30, "Get more!", 0}, {45, 30, "45/30", 1}, {3, 0, "3/0", 1}};
    const GxSprite* gauge = part("donutBarProgress.png");
    for (const auto& one : cases) {
        player().setGeneralDonutValue(one.donuts);
        player().setMaxDonut(one.most);
        stepSeconds(0.1);
        EXPECT_THAT(texts(hud()), Contains(one.text));
        // The gauge is cropped rather than scaled, so its fill is its own width compared with that
        // of its whole texture.
        EXPECT_FLOAT_EQ(gauge->getContentSize().width, gauge->getTexture()->getContentSize().width * one.filled);
    }
}

TEST_F(HudTest, EachScreenGetsItsOwnParts) {
    // The expected names must keep the order of the list searched below, since the two vectors are
    // compared element by element.
    const std::pair<const char*, std::vector<std::string>> cases[] = {
        {"MainGame", {"rhgmLoginIcon", "coins_bar", "cashbar", "LevelBar", "donutBar.", "actionButton"}},
        {"CarShopLayer", {"rhgmLoginIcon", "coins_bar", "cashbar", "donutBar."}},
        {"dragRacing", {"rhgmLoginIcon", "coins_bar", "cashbar", "donutBar.", "fuelBar."}},
        {"CollectionLayer", {"coins_bar"}},
    };
    for (const auto& [screen, expected] : cases) {
        HUDLayer& other = pushScreen(screen);
        // Both calls are made on every screen, including those without an action button or a fuel
        // bar, where they must do no harm.
        other.hideActionMenu();
        other.flashFuel();
        stepSeconds(1.1);
        std::vector<std::string> shown;
        for (const char* name : {"rhgmLoginIcon", "coins_bar", "cashbar", "LevelBar", "donutBar.", "fuelBar.",
                                 "actionButton", "workerButton", "optionIcon"}) {
            if (isOnScreen(picture(other, name)))
                shown.push_back(name);
        }
        EXPECT_EQ(shown, expected) << screen;
    }
}

TEST_F(HudTest, TheFuelBarOutlastsHidingAndCanBeRemoved) {
    player().setMaxFuel(10);
    HUDLayer& race = pushScreen(HUDLayer::kRaceScreen);
    player().setGeneralFuelValue(4);
    race.hideAllButDonuts();
    stepSeconds(0.1);
    // ElementsAre demands that the fuel figure is the only text left. The fill is 4 of 10 on a
    // full width of 31, hence 12.4.
    EXPECT_THAT(texts(race), ElementsAre("4"));
    EXPECT_FLOAT_EQ(picture(race, "fuelBarFill")->getContentSize().width, 31 * 0.4f);

    race.disableFuelBar();
    race.restoreAllBar();
    stepSeconds(0.1);
    // Without the dot the prefix covers both the bar and its fill, so neither may remain.
    // Restoring the other bars must not bring them back.
    EXPECT_FALSE(picture(race, "fuelBar"));
    EXPECT_THAT(texts(race), IsSupersetOf({"1 200", "10", "20/30"}));
}

TEST_F(HudTest, MoneySpentOnAnotherScreenIsNotCountedAgainInTheFactory) {
    pushScreen("CarShopLayer");
    player().substractCoins(777);
    stepSeconds(1.5);
    // The factory's HUD lies under the pushed screen, yet its shown sum must already match the
    // real one, so that the loss isn't counted down a second time on return.
    EXPECT_EQ(hud().getCurCoins(), player().getGeneralCoinValue());
}

// The store

TEST_F(HudTest, ABarOpensTheStoreAtItsCurrencyAndTurnsTheOpenStoreToIt) {
    const std::pair<const char*, int> bars[] = {
        {"coins_bar", kCoinsCategory}, {"cashbar", kCashCategory}, {"donutBar.", kDonutsCategory}};
    for (const auto& [bar, category] : bars) {
        tap(part(bar));
        ASSERT_TRUE(store()) << bar;
        EXPECT_EQ(store()->getShownCategory(), category);
        // The inner loop also taps the bar through which the store was opened, so asking for the
        // category already shown is covered too.
        for (const auto& [otherBar, otherCategory] : bars) {
            tap(picture(*store(), otherBar));
            EXPECT_EQ(store()->getShownCategory(), otherCategory);
        }
        // After one tap in the factory and three in the store there must still be just one GUI
        // level, or leaving once would not free the buttons.
        EXPECT_TRUE(GuiInfo::isOnGuiLevel(1));
        leaveStore();
        stepSeconds(kPressSeconds);
    }
}

TEST_F(HudTest, AShortagePromptOpensTheStoreAtWhatIsShort) {
    // Pointers to the factory functions are stored, not prompts, so each prompt is created only
    // when its turn comes and the one before it is done.
    const std::pair<EventPrompt* (*)(), int> prompts[] = {{EventPrompt::createForNoMoreDonuts, kDonutsCategory},
                                                          {EventPrompt::createForGetMoreCash, kCashCategory}};
    for (const auto& [create, category] : prompts) {
        EventPrompt* prompt = create();
        player().addPopupWindow(prompt, 0);
        stepSeconds(1.5);
        tap(picture(*prompt, "greenButton"));
        ASSERT_TRUE(store());
        EXPECT_EQ(store()->getShownCategory(), category);
        leaveStore();
    }
}

TEST_F(HudTest, ALongCoinShowerDropsAllItsIcons) {
    std::set<GxPointer<JumpingIcon>> seen;
    player().startCoinShower(100);
    // Icons come and go during the shower, so each frame is searched. The set counts an icon once
    // however many frames it lives, and the total must be exactly the 100 asked for.
    for (int frame = 0; frame < 6 * 60; ++frame) {
        stepFrames(1);
        for (JumpingIcon* icon : allBelow<JumpingIcon>(factory()))
            seen.insert(icon);
    }
    EXPECT_EQ(seen.size(), 100u);
}

TEST_F(HudTest, PopupsAndTutorialsKeepTheButtonsFromActing) {
    // The point is remembered beforehand because the button leaves the screen while a popup is up;
    // the tap must go where it used to be.
    const GxPoint actionButton = middleOf(part("actionButton"));
    GuiInfo::pushGui();
    tapAt(actionButton);
    tap(part("coins_bar"));
    EXPECT_FALSE(isOnScreen(part("actionButton")));
    GuiInfo::popGui();

    // In the second half the button stays visible but must not act. The checks at the end cover
    // both halves, as a store or menu opened by an earlier tap would still be there.
    player().setRunningTutorial(true);
    factory().setLockCamera(true);
    for (const char* name : {"coins_bar", "donutBar.", "actionButton"})
        tap(part(name));
    EXPECT_TRUE(isOnScreen(part("actionButton")));
    EXPECT_FALSE(store());
    EXPECT_FALSE(hud().getActionMenu());
}

TEST_F(HudTest, TheDonutBarCheatsOnlyWithTheCheatsOn) {
    const int cash = player().getGeneralCashValue();
    tap(part("donutBar."));
    // With cheats off the tap must open the store, which leaveStore() relies on. With them on it
    // grants 100 000 in cash instead and opens nothing.
    EXPECT_EQ(player().getGeneralCashValue(), cash);
    leaveStore();
    stepSeconds(kPressSeconds);

    player().setCheatOn(true);
    tap(part("donutBar."));
    EXPECT_EQ(player().getGeneralCashValue(), cash + 100'000);
    EXPECT_FALSE(store());
}

TEST_F(HudTest, TheMenuOpensTheMysteryCardsAndIsClosedOnTheWayBack) {
    player().finishTutorial("mysteryCard");
    tap(part("actionButton"));
    tap(part("mysteryButton"));
    ASSERT_TRUE(store());
    EXPECT_EQ(store()->getShownCategory(), kMysteryCardsCategory);
    leaveStore();
    stepSeconds(1);
    EXPECT_FALSE(hud().getActionMenu());
}

// The action menu

TEST_F(HudTest, TheMenuLiftsTheFactoryAndPutsItBackAtAnyFrameRate) {
    const GxPoint cameraAtRest = camera().getPosition();
    const float skyAtRest = factory().getSky()->getPosition().y;
    // The rounds share one factory and nothing is reset between them, so an error left by one
    // frame length also shows in the next. 0.0173 doesn't divide a second evenly, and 0.15 makes
    // very coarse steps.
    for (const float frame : {1 / 60.0f, 1 / 30.0f, 0.05f, 0.1f, 0.15f, 0.0173f}) {
        SCOPED_TRACE(frame);
        // Stands in for tap(), so that the animations run in frames of the tested length.
        const auto press = [frame](const char* name) {
            tapAt(middleOf(part(name)));
            for (float time = 0; time < 1; time += frame)
                GxDirector::get()->stepFrame(frame);
        };
        press("actionButton");
        EXPECT_FALSE(isOnScreen(part("actionButton")));
        EXPECT_TRUE(isOnScreen(part("optionIcon")));
        // The menu is already open here. A second toggle must not lift the camera again: the
        // height stays at exactly one button bar above rest.
        hud().toggleActionMenu();
        stepSeconds(0.2);
        EXPECT_FLOAT_EQ(camera().getPosition().y,
                        cameraAtRest.y + part("bottomButtonBar")->getBoundingBox().size.height);
        EXPECT_GT(factory().getSky()->getPosition().y, skyAtRest);

        press("closeButton");
        EXPECT_EQ(part("actionButton")->getScale(), 2);
        EXPECT_FALSE(isOnScreen(part("optionIcon")));
        // Compared exactly, not nearly: a camera moved back by summed steps could miss its place
        // by a little more on each round.
        EXPECT_EQ(camera().getPosition(), cameraAtRest);
        EXPECT_FLOAT_EQ(factory().getSky()->getPosition().y, skyAtRest);
    }
}

TEST_F(HudTest, NewMarkersGoAsTheirTutorialsAreSeen) {
    // Closes and reopens the menu, so that its buttons are built from the current state of the
    // tutorials, then names the sprite under each new marker in tree order.
    const auto marked = [] {
        hud().hideActionMenu();
        hud().toggleActionMenu();
        std::vector<std::string> names;
        for (const GxSprite* sprite : allBelow<GxSprite>(hud())) {
            if (sprite->getTag() == MarkTags::kNew)
                names.push_back(static_cast<GxSprite*>(sprite->getParent())->getPictureName());
        }
        return names;
    };
    hud().unhideActionMenuAndAlert();
    EXPECT_THAT(marked(), ElementsAre("actionButton.png", "workerButton.png", "collectionButton.png", "worldIcon.png",
                                      "mysteryButton.png", "questButton.png", "labIcon.png"));
    for (const char* tutorial : {"playnetConnect", "workerList", "collection"})
        player().finishTutorial(tutorial);
    EXPECT_THAT(marked(), ElementsAre("actionButton.png", "mysteryButton.png", "questButton.png", "labIcon.png"));
    for (const char* tutorial : {"quest", "lab"})
        player().finishTutorial(tutorial);
    // The action button loses its own marker although the mystery button inside the menu still has
    // one.
    EXPECT_THAT(marked(), ElementsAre("mysteryButton.png"));
    // A picture that can't be found yields null instead of a button.
    EXPECT_EQ(hud().addButtonToBottomInterface("missing.png", "Nothing", 6), nullptr);
}

TEST_F(HudTest, BadgesCountWhatWaitsInTheMenus) {
    // A badge shrunk to scale 0 counts as none, just like a missing one; both give an empty text.
    const auto badge = [](const char* button) {
        const GxNode* sprite = part(button)->getChildByTag(MarkTags::kBadge);
        return sprite && sprite->getScale() > 0 ? allBelow<HDLabelTTF>(*sprite).at(0)->getString() : "";
    };
    // Starting cards and rewarded videos would add to the counts, so both are taken out first.
    player().getMysteryCardPool()->removeAllObjects();
    player().setRewardedMaxVideosPerInterval(0);
    for (const char* tutorial : {"playnetConnect", "breeding"})
        player().finishTutorial(tutorial);
    tap(part("actionButton"));
    tap(part("closeButton"));

    player().addMysteryCard(3);
    // Only unrevealed cards count: 3 - 1 = 2, and with one car and two quests the badge shows 5.
    RHDict(player().getMysteryCardPool()->at<GxDictionary>(0)).setInt("isRevealed", 1);
    player().getCarCollectionPool()->addObject(RHDict::create());
    stepSeconds(1.1);
    EXPECT_EQ(badge("actionButton"), "5"); // With the two quests of a new game.
    player().finishTutorial("lab");
    stepSeconds(1.1);
    EXPECT_EQ(badge("actionButton"), "5") << "a single species has no partner to breed with";
    hud().hideActionMenuAndAlert(); // A count that changes meanwhile is drawn when the button is back.
    player().getCarCollectionPool()->addObject(RHDict::create());
    stepSeconds(1.1);
    hud().unhideActionMenuAndAlert();
    stepSeconds(1.1);
    EXPECT_EQ(badge("actionButton"), "6");
    // Back to a single car, which is the "1" expected from the collection below.
    player().getCarCollectionPool()->removeLastObject();

    // Reopens the menu before reading, since the badges of its buttons are to reflect the network
    // and login state of that moment.
    const auto menuBadges = [&] {
        hud().hideActionMenu();
        hud().toggleActionMenu();
        return std::vector{badge("workerButton"), badge("collectionButton"), badge("mysteryButton"), badge("labIcon")};
    };
    Jvm::setNetwork(true);
    EXPECT_THAT(menuBadges(), ElementsAre("", "", "", "")) << "nobody is logged in";
    player().setCheatOn(true);
    EXPECT_THAT(menuBadges(), ElementsAre("", "1", "2", ""));
    // Losing the network clears the collection's count but leaves that of the unrevealed cards.
    Jvm::setNetwork(false);
    EXPECT_THAT(menuBadges(), ElementsAre("", "", "2", ""));
}

TEST_F(HudTest, APublishedVideoQuotaWithoutLimitDoesNotOverflowTheBadges) {
    Jvm::setNetwork(true);
    AdsService::get()->requestRewardedVideo("");
    // With the quota at the largest int, adding even one card would overflow, which is undefined
    // for signed numbers. The sum must stop at INT_MAX.
    player().setRewardedMaxVideosPerInterval(INT_MAX);
    player().addMysteryCard(1);
    player().getCarCollectionPool()->addObject(RHDict::create());
    stepSeconds(1.1);
    EXPECT_EQ(hud().getNotificationNumberForMysteryMenu(), INT_MAX);
}

TEST_F(HudTest, AButtonCaughtInMidHopComesDownAgain) {
    Jvm::setNetwork(true);
    player().setCheatOn(true);
    player().addMysteryCard(1);
    const GxPoint place = part("mysteryButton")->getPosition();
    // The menu is closed twice after a tenth of a second, while the button may be in the air, and
    // once after a full second. Were the hop to start from wherever the button hangs, each
    // interruption would leave it higher.
    for (const double seconds : {0.1, 0.1, 1.0}) {
        hud().toggleActionMenu();
        stepSeconds(seconds);
        hud().hideActionMenu();
    }
    EXPECT_NEAR(part("mysteryButton")->getPosition().y, place.y, 0.01);
}

// The scroll bar

TEST_F(HudTest, TheScrollBarPansTheFactoryUpToItsEnds) {
    GxTouchDispatcher* finger = GxTouchDispatcher::get();
    const GxSprite* track = part("whiteSquare");
    const GxNode* thumb = track->getChildAt(0);
    const float length = player().getLastRoomX();
    const float start = camera().getPosition().x;

    // Passes no time, so the camera's new place is due to the finger alone and not to a running
    // animation.
    const auto moveTo = [finger](GxPoint place) {
        finger->touchMoved(place);
        finger->beginFrame(0);
    };
    finger->touchBegan({100, 16});
    EXPECT_EQ(track->getOpacity(), 200);
    moveTo({118, 16});
    // The camera moves against the finger: 18 points to the right shift it left by a sixteenth of
    // the factory's length, so 288 points would span the whole.
    EXPECT_NEAR(camera().getPosition().x, start - length / 16, 0.01);
    moveTo({380, 16});
    // Far beyond the track the camera stops at its end, 20 points past the last room at a width of
    // 480. The other end is at -20.
    EXPECT_EQ(camera().getPosition().x, 480 - length + 20);
    moveTo({100, 16});
    EXPECT_EQ(camera().getPosition().x, -20);
    finger->touchEnded({100, 16});
    stepSeconds(0.5);
    EXPECT_EQ(track->getOpacity(), 0);
    // The thumb starts at 26 and has 264 points of travel, so the camera's -20 puts it 20 / length
    // of that way along.
    EXPECT_NEAR(thumb->getPosition().x, 26 + 20 / length * 264, 0.01);

    tap(part("actionButton"));
    // The open menu has lifted the camera; scrolling may change x only and must keep this height.
    const float raised = camera().getPosition().y;
    finger->touchBegan({200, 20});
    moveTo({201, 20});
    EXPECT_FLOAT_EQ(camera().getPosition().y, raised);
}

// Alerts

TEST_F(HudTest, AnAlertTakesThePlayerToItsPlace) {
    player().getToolAlertPool()->removeAllObjects(); // That of the empty nest.
    raiseAlert(player().getToolAlertPool(), -700);
    raiseAlert(player().getToolAlertPool(), -100);
    raiseAlert(player().getDonutAlertPool(), -900);
    stepSeconds(0.6);
    EXPECT_FALSE(part("alertButton"));
    const float height = camera().getPosition().y;
    tap(part("toolAlert"));
    // The first alert of the pool wins over the one at -100. Only x is taken from it: the camera
    // keeps its height although the alert lies at 77.
    EXPECT_EQ(camera().getPosition(), GxPoint(-700, height));
    tap(part("alertDonut"));
    EXPECT_EQ(camera().getPosition(), GxPoint(-900, height));

    player().getToolAlertPool()->removeAllObjects();
    stepSeconds(0.6);
    EXPECT_FALSE(isOnScreen(part("toolAlert")));
    EXPECT_EQ(part("alertDonut")->getScale(), 1);
}

TEST_F(HudTest, AlertsShowOnlyWhileThePlayerCanFollowThem) {
    // A popup, hidden buttons or a locked camera each suffice to hide the alert. A running
    // tutorial overrides the first two, but not the lock, as the last two rows show.
    const struct {
        bool popup, hidden, locked, tutorial, shown;
    } cases[] = {
        {false, false, false, false, true}, {true, false, false, false, false}, {false, true, false, false, false},
        {false, false, true, false, false}, {true, true, false, true, true},    {true, false, true, true, false},
    };
    player().finishTutorial("firstCar");
    raiseAlert(player().getAlertPool(), -300);
    for (const auto& one : cases) {
        // Lives for one round of the loop, so the level it locks is released before the next case.
        GUILevelLocker popup(/*lockNow*/ one.popup);
        one.hidden ? hud().hideActionMenuAndAlert() : hud().unhideActionMenuAndAlert();
        factory().setLockCamera(one.locked);
        player().setRunningTutorial(one.tutorial);
        stepSeconds(0.6);
        EXPECT_EQ(isOnScreen(part("alertButton")), one.shown) << "case " << &one - cases;
    }
}

// Ads and replays

TEST_F(HudTest, OneInterstitialIsShownAtTheStartAndTheBannerKeepsOutOfTheWay) {
    for (const char* command : {"network on", "country IN", "interstitials on", "banner on"})
        Jvm::command(command);
    player().finishTutorial("firstCar");
    player().setInterstitialVideosInterval(0);
    const AdsService& ads = *AdsService::get();
    // The banner comes between 4.5 and 5.5 seconds after the start, so both sides of that moment
    // are checked.
    stepSeconds(4.5);
    EXPECT_FALSE(ads.isBannerShown());
    stepSeconds(1);
    EXPECT_TRUE(ads.isBannerShown());
    Jvm::waitForCallbacks();

    tap(part("actionButton"));
    stepSeconds(3);
    EXPECT_FALSE(ads.isBannerShown());
    tap(part("closeButton"));
    EXPECT_TRUE(ads.isBannerShown());
    player().setRunningTutorial(true);
    stepSeconds(3);
    EXPECT_FALSE(ads.isBannerShown());

    pushScreen("CarShopLayer");
    // The new screen's HUD gets more time than the first one needed, and still the journal must
    // hold a single interstitial for the start of the game.
    stepSeconds(6);
    EXPECT_EQ(journalCount("showInterstitial(GameStart)"), 1);
}

TEST_F(HudTest, TheCommunityButtonShowsAndEndsARecording) {
    Jvm::command("recording on");
    HUDLayer& other = pushScreen("CarShopLayer");
    player().startManualReplayRecording();
    stepSeconds(0.2);
    EXPECT_EQ(other.getCommunityButton()->getChildCount(), 1u);

    // A disabled button must ignore the tap and leave the recording running; once enabled again,
    // the same tap ends it and removes the icon.
    other.setEnableCommunityButton(false);
    tap(picture(other, "streamIcon"));
    EXPECT_TRUE(picture(other, "recordingIcon"));
    other.setEnableCommunityButton(true);
    tap(picture(other, "streamIcon"));
    EXPECT_FALSE(player().isCurrentlyRecording());
    EXPECT_FALSE(picture(other, "recordingIcon"));
}

} // namespace
