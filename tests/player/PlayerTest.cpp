/*
 * Tests the player's stored state and the rules around it: currencies, texts, game tables,
 * production queue, tutorials and popups. Tests call the shared player() directly, then compare
 * its getters, its save file, the event log or the scene with expected values. The groups are
 * fixtures built on PlayerFixture, and several are plain aliases of it, which gives them a suite
 * name of their own without new code. Effects that arrive later need time to pass first, so those
 * tests step frames or seconds between the call and the check.
 */
#include "app/StartUpLayer.h"
#include "ext/GxThreadExecutor.h"
#include "ext/HDLabelTTF.h"
#include "ext/NotificationListener.h"
#include "ext/RHArray.h"
#include "factory/MainGameLayer.h"
#include "scene/GxScene.h"
#include "support/Frames.h"
#include "support/Jvm.h"
#include "support/PlayerFixture.h"
#include "ui/GuiInfo.h"
#include "ui/Notices.h"
#include "workers/Worker.h"

#include <climits>
#include <cmath>

namespace {

constexpr double kHour = 3600;
constexpr double kDay = 24 * kHour;

class Currencies : public PlayerFixture {
protected:
    using Purse = std::tuple<int, double, int, int>;

    // Cash, coins, donuts and fuel, in that order. One tuple lets a test show that a call changed
    // one currency and left the other three alone. The tests here start from 10, 1200, 20 and 10.
    static Purse purse() {
        return {player().getGeneralCashValue(), player().getGeneralCoinValue(), player().getGeneralDonutValue(),
                player().getGeneralFuelValue()};
    }

    /// The offers that have been made so far.
    static std::string offers() {
        // The names are checked in a fixed order and each one found is followed by a space, so the
        // result tells which offers were made but not when. Expected strings therefore need the
        // trailing space, as in "welcomeKit donut ".
        std::string made;
        for (const std::string offer : {"welcomeKit", "donut", "doubleCombo", "mysteryCard"})
            made += player().isTutorialFinished(offer + "Offer") ? offer + " " : "";
        return made;
    }
};

// The pairs hold the total and the bought part of it, so 130 with 100 bought means 30 free ones.
// Free donuts fill up to 30 plus the bought ones: 28 with 10 bought and a grant of 15 ends at 40,
// not 43. A total that is already 30 or more gets nothing, which is why 35 with 10 bought stays at
// 35. Buying has no such limit but stops at INT_MAX instead of wrapping round.
TEST_F(Currencies, FreeDonutsStopAtTheMaximumAndBoughtOnesGoFirst) {
    // These helpers return a closure without arguments, so that a table row can hold the call and
    // run it after the purse has been set.
    const auto grant = [](int amount) { return [=] { player().addFreeDonuts(amount); }; };
    const auto buy = [](int amount) { return [=] { player().addPayingDonuts(amount); }; };
    const auto spend = [](int amount) { return [=] { player().substractDonuts(amount); }; };
    const struct {
        std::pair<int, int> before;
        std::function<void()> change;
        std::pair<int, int> after;
    } cases[] = {
        {{28, 0}, grant(5), {30, 0}},      {{35, 10}, grant(5), {35, 10}},
        {{28, 10}, grant(15), {40, 10}},   {{28, 0}, grant(INT_MAX), {30, 0}},
        {{30, 0}, buy(100), {130, 100}},   {{30, 5}, buy(INT_MAX), {INT_MAX, INT_MAX}},
        {{130, 100}, spend(50), {80, 50}}, {{10, 3}, spend(5), {5, 0}},
        {{10, 3}, spend(11), {10, 3}},     {{30, 0}, [] { player().addOneDonuts(); }, {30, 0}},
    };
    for (const auto& c : cases) {
        player().setGeneralDonutValue(c.before.first);
        player().setPayingDonuts(c.before.second);
        c.change();
        // The pointer difference is the index of the row, which names the failing case in the
        // output.
        EXPECT_EQ(std::pair(player().getGeneralDonutValue(), player().getPayingDonuts()), c.after) << &c - cases;
    }
}

TEST_F(Currencies, EveryChangeReachesTheDiskWithTheNextSave) {
    player().addXp(1);
    const std::function<void()> changes[] = {
        [] { player().addCoins(1); },        [] { player().substractCoins(2); }, [] { player().addCash(3); },
        [] { player().substractCash(4); },   [] { player().addFreeDonuts(5); },  [] { player().addPayingDonuts(6); },
        [] { player().substractDonuts(7); }, [] { player().substractFuel(8); },  [] { player().addFreeFuel(1); },
        [] { player().addPayingFuel(2); },   [] { player().addOneFuel(); },
    };
    // The save before the change leaves nothing pending from earlier steps, so the second save has
    // this change alone as its reason to write. A change that didn't mark the data for saving
    // would come back from the restart with the old purse.
    for (const auto& change : changes) {
        player().saveAllData(false);
        change();
        const Purse expected = purse();
        player().saveAllData(false);
        restart();
        EXPECT_EQ(purse(), expected) << &change - changes;
    }
    // The changes add up over the restarts: coins 1200 + 1 - 2 = 1199, cash 10 + 3 - 4 = 9, donuts
    // 20 + 5 + 6 - 7 = 24, fuel 10 - 8 + 1 + 2 + 1 = 6.
    EXPECT_EQ(purse(), Purse(9, 1199, 24, 6));
}

TEST_F(Currencies, CashIsSavedWithinAFrame) {
    player().addXp(1);
    player().addCash(15);
    // No save is requested here; running a single frame has to be enough for the file to hold 10 +
    // 15 = 25.
    play(1);
    EXPECT_EQ(RHDict(saved("PlayerSaveData.dat")).getInt("generalCashValue"), 25);
    player().substractCash(5);
    play(1);
    EXPECT_EQ(RHDict(saved("PlayerSaveData.dat")).getInt("generalCashValue"), 20);
}

TEST_F(Currencies, AShortageCostsNothing) {
    // The amounts are one more than the purse holds, the tightest case that must be refused. A
    // negative amount is refused too, as it would otherwise add cash.
    EXPECT_FALSE(player().substractCash(11));
    EXPECT_FALSE(player().substractCash(-1));
    EXPECT_FALSE(player().substractCoins(1201));
    EXPECT_FALSE(player().substractDonuts(21));
    EXPECT_FALSE(player().substractFuel(11));
    EXPECT_FALSE(player().substractToVariable("eggs", 1, "easter"));
    EXPECT_EQ(purse(), Purse(10, 1200, 20, 10));
}

// Negative gains stop at zero: 50 coins minus 300 leave 0. They also leave the lifetime total of
// earned coins as it was, and lost experience doesn't take a level back.
TEST_F(Currencies, ALossTakesNoMoreThanThereIsAndIsNoEarning) {
    player().setGeneralCoinValue(50);
    const double earned = player().getTotalCoinEarned();
    player().addCoins(-300);
    EXPECT_EQ(player().getGeneralCoinValue(), 0);
    EXPECT_EQ(player().getTotalCoinEarned(), earned);

    const int level = player().getGeneralPlayerLevel();
    player().addXp(-1'000'000);
    EXPECT_EQ(player().getGeneralXpValue(), 0);
    EXPECT_EQ(player().getGeneralPlayerLevel(), level);
}

TEST_F(Currencies, APriceIsPaidWholeOrNotAtAll) {
    // Builds an affordable price in four currencies and then sets the given key to 1000. A key
    // that isn't a price, such as "other", leaves the price affordable.
    const auto price = [](const char* tooHigh) {
        const RHDict result =
            record({{"priceInCash", "3"}, {"priceInCoins", "100"}, {"priceInDonuts", "2"}, {"priceInFuel", "1"}});
        result.setInt(tooHigh, 1000);
        return result;
    };
    // The price is raised by the second argument, so 0.5 turns 1000 coins into 1500, more than the
    // 1200 in the purse. The other parts stay affordable, so an unchanged purse shows that nothing
    // was taken before the shortage was found.
    for (const char* key : {"priceInCash", "priceInCoins", "priceInDonuts", "priceInFuel", "priceInVariable"}) {
        EXPECT_FALSE(player().payPriceForDic(price(key), 0.5f)) << key;
        EXPECT_EQ(purse(), Purse(10, 1200, 20, 10)) << key;
    }
    // An empty price counts as paid but spends no cash, so neither it nor the refusals above may
    // leave a spending event.
    EXPECT_TRUE(player().payPriceForDic({}, 0));
    EXPECT_EQ(log.count("CASH_SPENT"), 0);

    EXPECT_TRUE(player().payPriceForDic(price("other"), 0.5f));
    // With half added and fractions cut off, 3 cash become 4, 100 coins 150, 2 donuts 3 and 1 fuel
    // stays 1. That leaves 10 - 4 = 6, 1200 - 150 = 1050, 20 - 3 = 17 and 10 - 1 = 9.
    EXPECT_EQ(purse(), Purse(6, 1050, 17, 9));
    EXPECT_EQ(log.count("CASH_SPENT"), 1);
}

TEST_F(Currencies, TheLastDonutBringsOneOfferADayThatFitsTheLevel) {
    // Each row is a level and the offers made up to then, so the strings only grow. Level 10
    // brings nothing while 9 brings the welcome kit, and a repeated level 34 brings the second
    // offer on the next day and no third one.
    const std::pair<int, const char*> days[] = {
        {10, ""},
        {9, "welcomeKit "},
        {14, "welcomeKit "},
        {34, "welcomeKit donut "},
        {34, "welcomeKit donut doubleCombo "},
        {34, "welcomeKit donut doubleCombo "},
        {35, "welcomeKit donut doubleCombo mysteryCard "},
    };
    player().setGeneralPlayerLevel(35);
    // Leaves one of the 20 donuts, so the first spending in the loop takes the last one.
    player().substractDonuts(19);
    for (const auto& [level, made] : days) {
        player().setGeneralPlayerLevel(level);
        // Setting the flag again stands for a new day. The second spending below then shows that
        // one day doesn't bring two offers.
        player().setCanDisplayADonutsPrompt(true);
        player().substractDonuts(1);
        player().substractDonuts(1);
        EXPECT_EQ(offers(), made) << level;
    }
}

TEST_F(Currencies, TheLastCashBringsTheWelcomeKitUnlessMoreIsOnItsWay) {
    // Awarded cash that is still pending counts as cash on its way, so emptying the purse makes no
    // offer yet.
    player().setPendingAwardedCash(5);
    player().substractCash(10);
    EXPECT_EQ(offers(), "");
    // The 5 pending as spent cancel the 5 awarded. Spending 0 changes no balance, but it runs the
    // check again, and now the offer is made.
    player().setPendingSpentCash(5);
    player().substractCash(0);
    EXPECT_EQ(offers(), "welcomeKit ");
    EXPECT_FALSE(player().canDisplayAGetFreeCash());
}

TEST_F(Currencies, TheLevelFollowsTheExperience) {
    // The getter gives access to the player's own table, so emptying and refilling it here changes
    // the thresholds that addXp uses.
    player().getXpData()->removeAllObjects();
    for (const char* threshold : {"0", "100", "250"})
        player().getXpData()->addObject(GxString::create(threshold));
    // Counted from zero, the sums are 99.9, 100.8, 101.8, 250.8 and 251.8. Level 2 comes at 101.8
    // and not at 100.8, so merely reaching the threshold of 100 isn't enough; the same holds for
    // 250. Beyond the last threshold the level stays at 3, however large the gain.
    for (const auto& [gain, level] : {std::pair{99.9, 1}, {0.9, 1}, {1.0, 2}, {149.0, 2}, {1.0, 3}, {1e12, 3}}) {
        player().addXp(gain);
        EXPECT_EQ(player().getGeneralPlayerLevel(), level) << player().getGeneralXpValue();
    }
    player().getXpData()->removeAllObjects(); // As when the table is damaged.
    // With no thresholds to compare, the level reached before is kept instead of falling back.
    player().addXp(1);
    EXPECT_EQ(player().getGeneralPlayerLevel(), 3);
}

// Money spent makes wealth plausible: 20,000 cash scores 4 with 10 dollars spent, but 0 with 20,
// even with 1001 donuts and 101 cards. Points from different currencies add up, as in the last
// row, which is the row before plus 2 for the cash. The score is worked out afresh each time, so
// rows don't build on each other.
TEST_F(Currencies, ImplausibleWealthRaisesTheCheatScore) {
    const struct {
        int cash, dollars;
        double coins;
        int donuts, cards, score;
    } cases[] = {
        {10'000, 0, 1e8, 1000, 100, 0},  {10'001, 0, 0, 0, 0, 2},  {20'000, 10, 0, 0, 0, 4},
        {20'000, 20, 0, 1001, 101, 0},   {0, 5, 1e8 + 1, 0, 0, 4}, {0, 0, 1e9, 1001, 101, 12},
        {10'001, 0, 1e9, 1001, 101, 14},
    };
    for (const auto& c : cases) {
        log.clear();
        player().setGeneralCashValue(c.cash);
        player().setDollarSpent(c.dollars);
        player().setGeneralCoinValue(c.coins);
        player().setGeneralDonutValue(c.donuts);
        player().setMysteryCardBought(c.cards);
        EXPECT_EQ(player().checkCheaterProbability(), c.score) << &c - cases;
        // A score of 12 isn't reported yet, 14 is. The log is cleared for each row, so a report
        // from an earlier one can't be counted.
        EXPECT_EQ(log.count("REPORT CHEATER CANDIDATE"), c.score > 12) << &c - cases;
    }
    // The purse is still that of the last row, which scored 14, so an index of 0 can only come
    // from the switch.
    player().setAntiCheatSystemIsOn(false);
    player().checkCheaterProbability();
    EXPECT_EQ(player().getCheatingIndex(), 0);
}

using Texts = PlayerFixture;

// Minutes are left out when they are zero, while seconds stay and take two digits: 7530.9 seconds
// are 2h5m30s, and an hour is 1h00s. Without days the hours run on, so 2 days and 3 hours give
// 51h. Negative time gives an empty text.
TEST_F(Texts, TimeLeft) {
    const struct {
        double seconds;
        const char* separator;
        bool showDays;
        const char* text;
    } cases[] = {
        {0, "", false, "00s"},
        {kHour, "", false, "1h00s"},
        {7530.9, "", true, "2h5m30s"},
        {2 * kDay + 3 * kHour + 4, " ", true, "2 d 3 h 04 s "},
        {2 * kDay + 3 * kHour, "", false, "51h00s"},
        {kDay, "", true, "1d0h00s"},
        {30 * kDay, "", true, "30d00s"},
        {400 * kDay, "", true, "40d0h00s"},
        {-1, "", false, ""},
    };
    for (const auto& c : cases) {
        EXPECT_EQ(player().getLocalizedStringForRemainingTime(c.seconds, c.separator, c.showDays), c.text);
        // A start 100 seconds ago and a duration 100 seconds longer leave the same time, so both
        // methods must give the same text.
        EXPECT_EQ(
            player().getLocalizedStringForStartDate(Jvm::kStartTime - 100, c.seconds + 100, c.separator, c.showDays),
            c.text);
    }
    // The last argument replaces the current time: started at 1000 and seen at 1000, all 65
    // seconds are left.
    EXPECT_EQ(player().getLocalizedStringForStartDate(1000, 65, "", false, 1000), "1m05s");
}

TEST_F(Texts, CompactIntervals) {
    // Unlike the countdown above, this form keeps zero parts and doesn't pad. From a day on it
    // drops the seconds: 90061 is 1 day, 1 hour, 1 minute and 1 second, shown as 1d1h1m. NaN gives
    // an empty text.
    for (const auto& [seconds, text] :
         {std::pair{5.0, "0m5s"}, {3599.0, "59m59s"}, {3600.0, "1h0m0s"}, {90061.0, "1d1h1m"}, {std::nan(""), ""}})
        EXPECT_EQ(player().convertTimeIntervalInString(seconds)->getText(), text);
}

TEST_F(Texts, BigValues) {
    // The plain string rounds while the label cuts off: 1260 is "1.3k" in one and "1" with unit
    // "k" in the other. The label also has no unit for billions, so 3.456e9 stays in millions
    // there.
    const struct {
        float value;
        const char *text, *number, *unit;
    } cases[] = {
        {999.6f, "1000", "999", ""}, {1260, "1.3k", "1", "k"},   {2000, "2k", "2", "k"},
        {-1500, "-1.5k", "-1", "k"}, {2e6f, "2.0M", "2.0", "M"}, {3.456e9f, "3.46B", "3456.0", "M"},
    };
    for (const auto& c : cases) {
        EXPECT_EQ(player().getLocalizedBigValueStringString(c.value)->getText(), c.text);
        const HDLabelTTF* label = player().getBigValueString(c.value);
        // The unit is a child label with tag 2. Values below a thousand have none, so the null
        // result of the cast stands for an empty unit.
        const auto* unit = dynamic_cast<HDLabelTTF*>(label->getChildByTag(2));
        EXPECT_EQ(label->getString(), c.number);
        EXPECT_EQ(unit ? unit->getString() : "", c.unit);
    }
}

TEST_F(Texts, LanguageNamesAndFontScales) {
    const RHDict scales = RHDict::create();
    // A stored scale of 0 is treated like a missing one and gives 1, since text scaled by 0 would
    // vanish.
    scales.setDictionary("CardsTitles", record({{"fr", "0.8"}, {"tw", "0"}}));
    player().setFontScaleData(scales);
    for (const auto& [code, factor] : {std::pair{"fr", 0.8f}, {"tw", 1.0f}, {"de", 1.0f}}) {
        player().setLanguage(code);
        EXPECT_EQ(player().getFontSizeMultiplier("CardsTitles"), factor) << code;
        EXPECT_EQ(player().getFontSizeMultiplier("Unknown"), 1);
    }
    player().setLanguage("en");
    EXPECT_EQ(player().getLocalizedLanguage(), "English");
    // Language codes are matched with their case, so "EN" finds no name.
    player().setLanguage("EN");
    EXPECT_EQ(player().getLocalizedLanguage(), "");
}

TEST_F(Texts, TipsComeInTheSentenceOfTheirCategory) {
    const RHDict tips = RHDict::create();
    // The tip contains "%s" on purpose: it must come out unchanged and not be taken for a
    // placeholder.
    tips.setArray("labWarning", GxArray::create({GxString::create("100%s hot")}));
    tips.setArray("missions", GxArray::create());
    tips.setArray("breeding", GxArray::create({GxString::create("plain")}));
    // When a localized list exists it wins over the plain one, and its entries are keys to
    // translate: the result is "None" and not "plain".
    tips.setArray("localizedBreeding", GxArray::create({GxString::create("msg_none")}));
    player().setTipsPool(tips);
    for (const auto& [category, text] : {std::pair{"labWarning", "&OCareful: 100%s hot"},
                                         {"missions", "&GMissions: "},
                                         {"breeding", "&YTip: None"},
                                         {"unknown", "None"}})
        EXPECT_EQ(player().getLocalizedTipsStringForCategory(category)->getText(), text);
    EXPECT_EQ(player().getLocalizedRandomWorkerName()->getText(), "Catman");
}

using GameData = PlayerFixture;

TEST_F(GameData, TheShippedTablesAreFound) {
    for (const RHArray table : {player().getAllMysteryCardData(), player().getAllCoinPool(), player().getAllShopPool(),
                                player().getAllUpgradesPool(), player().getXpData()})
        EXPECT_GT(table.count(), 0);
    for (const RHDict table : {player().getTipsPool(), player().getDonutsData(), player().getCarOptionData(),
                               player().getAllTutorialData(), player().getFontScaleData(), player().getCashFileData()})
        EXPECT_GT(table.count(), 0);

    const GxString* lowest = player().getStringStatusForLevel(0);
    const GxString* highest = player().getStringStatusForLevel(100);
    EXPECT_NE(lowest->getText(), highest->getText());
    // These are pointer comparisons: level 500 must return the very object of level 100, and level
    // 99 a different one.
    EXPECT_NE(player().getStringStatusForLevel(99), highest);
    EXPECT_EQ(player().getStringStatusForLevel(500), highest);
}

using Production = PlayerFixture;

TEST_F(Production, ModelsLeaveTheQueueInTheOrderTheyCame) {
    // Model 0 means nothing to build, so it neither enters the queue nor marks the production data
    // for saving.
    player().addCarToBuild(0);
    EXPECT_FALSE(player().hasAnyCarToBuild());
    EXPECT_FALSE(player().isShallSaveProductionData());

    player().addCarToBuild(4);
    player().addCarToBuild(2);
    // Goes straight into the pool, past addCarToBuild, to stand for a bad entry that is already
    // queued. Such an entry, like the unknown 999, comes out as model 1 and still uses up its
    // place.
    player().getCarToBuildPool()->addObject(GxString::create("-3"));
    player().addCarToBuild(999); // A species that the game no longer has.
    for (const int model : {4, 2, 1, 1}) {
        ASSERT_TRUE(player().hasAnyCarToBuild());
        EXPECT_EQ(player().getCurrentCarTobuild(), model);
    }
    EXPECT_FALSE(player().hasAnyCarToBuild());
}

/// With a factory layer that isn't set up, and so holds nothing.
class InTheFactory : public PlayerFixture {
protected:
    InTheFactory() { player().setMainGameLayer(gxAutorelease(new MainGameLayer())); }
};

TEST_F(InTheFactory, AQueuedModelTurnsTheCameraToTheProductionLine) {
    player().getMainGameLayer()->setScale(2);
    player().setCameraNode(GxNode::create());
    player().getCameraNode()->setPosition({-900, 30});
    player().addCarToBuild(1);
    // Checked without stepping a frame, so the camera has to jump at once. Only x moves; y keeps
    // its 30.
    EXPECT_EQ(player().getCameraNode()->getPosition(), GxPoint(-200, 30));
}

TEST_F(InTheFactory, SeveralNewLevelsScheduleOneLevelUpScreen) {
    const GxNode* factory = player().getMainGameLayer();
    player().addXp(1);
    // Experience that brings no new level must not schedule anything, which makes the count of 1
    // below the work of the two larger gains.
    EXPECT_EQ(factory->numberOfRunningActions(), 0u);
    player().addXp(1000);
    player().addXp(100'000);
    EXPECT_EQ(factory->numberOfRunningActions(), 1u);
    EXPECT_FALSE(player().canShowLevelUp());
}

TEST_F(InTheFactory, TheEighthWorkerAnnouncesTheRestRoomOnce) {
    stepSeconds(2); // The finger is at rest.
    for (int workers = 1; workers <= 9; ++workers) {
        // Cleared on each round so that the flag tells whether this worker caused a change. The
        // tutorial stays started from the eighth worker on, but the flag may be set in that round
        // alone.
        player().setShallSaveTutorialData(false);
        player().getWorkerPool()->addObject(gxAutorelease(new Worker()));
        player().checkRestRoomAvailable();
        for (int frame = 0; frame < 4; ++frame) {
            stepFrames(1);
            Notices::update(1);
        }
        EXPECT_EQ(player().isTutorialStarted("restRoom"), workers >= 8) << workers;
        EXPECT_EQ(player().isShallSaveTutorialData(), workers == 8) << workers;
    }
}

using Tutorials = PlayerFixture;

TEST_F(Tutorials, StartFinishAndReset) {
    // Resetting a tutorial that was never started must not create an entry for it.
    player().resetTutorial("brand");
    EXPECT_TRUE(player().getAllTutorialSave()->isEmpty());
    EXPECT_FALSE(player().isShallSaveTutorialData());

    player().startTutorial("brand");
    EXPECT_TRUE(player().isTutorialStarted("brand"));
    std::vector<bool> finishedWhenPosted;
    NotificationListener listener;
    // Records whether the tutorial already counts as finished when the notification arrives. The
    // listener is declared after the vector it writes to, so it is destroyed first.
    listener.beginListen("tutorial_brand", [&] { finishedWhenPosted.push_back(player().isTutorialFinished("brand")); });
    player().finishTutorial("brand");
    player().finishTutorial("brand");
    player().finishTutorial("avoidErase");
    // The first notification is sent before the finish is recorded, and finishing again still
    // notifies. Listeners can use this to tell a first finish from a repeated one.
    EXPECT_EQ(finishedWhenPosted, std::vector({false, true}));
    EXPECT_EQ(log.count("TUTORIAL_STEP_FINISHED"), 2);

    player().resetTutorial("brand");
    EXPECT_FALSE(player().isTutorialFinished("brand"));
    // A reset takes back the finish but not the start.
    EXPECT_TRUE(player().isTutorialStarted("brand"));
}

using Popups = PlayerFixture;

TEST_F(Popups, StackAboveEverythingInTheOrderOfOpening) {
    GxScene* scene = showScene();
    scene->addChild(GxNode::create(), -5);
    GxNode* first = GxNode::create();
    GxNode* second = GxNode::create();
    player().addPopupWindow(first, 0);
    player().addPopupWindow(second, 100);
    player().addPopupWindow(nullptr, 0);
    // A popup goes one above the highest order so far, plus its own offset: 0 + 0 + 1 = 1, then 1
    // + 100 + 1 = 102. The child at -5 doesn't pull the first one below zero, and the null popup
    // changes nothing.
    EXPECT_EQ(first->getZOrder(), 1);
    EXPECT_EQ(second->getZOrder(), 102);
    EXPECT_EQ(second->getParent(), scene);
    EXPECT_EQ(player().getCurrentWindow(), second);
}

TEST_F(Popups, WaitForTheEndOfStartUpWithoutHoldingUpOtherTasks) {
    // Without its set-up, the start-up screen stays.
    showScene(gxAutorelease(new StartUpLayer()));
    bool taskRan = false;
    GxThreadExecutor::get()->runOnMainThread([&] { taskRan = true; });
    // A weak reference doesn't keep the node alive, so finding it after a second of waiting shows
    // that the pending request does.
    const GxWeakRef<GxNode> popup = GxNode::create();
    player().addPopupWindowDelayed(popup, 0);
    stepSeconds(1);
    EXPECT_TRUE(taskRan);
    ASSERT_TRUE(popup);
    EXPECT_FALSE(popup->getParent());

    GxScene* next = showScene();
    stepSeconds(0.2);
    EXPECT_EQ(popup->getParent(), next);
}

TEST_F(Popups, TheLoadingCircleHoldsOneGuiLevel) {
    GxScene* scene = showScene();
    player().showLoadingCircle();
    player().showLoadingCircle();
    EXPECT_EQ(scene->getChildCount(), 1u);
    EXPECT_EQ(player().getZOrderPopupWindow(), 700);
    // A single hide undoes both shows, since the second show added neither a circle nor a GUI
    // level.
    player().hideLoadingCircle();
    EXPECT_EQ(scene->getChildCount(), 0u);
    EXPECT_TRUE(GuiInfo::isOnGuiLevel(0));

    // This level belongs to someone else. After the circle has died with its scene, two hides must
    // give back the circle's own level once and leave this one in place.
    GuiInfo::pushGui();
    player().showLoadingCircle();
    showScene();
    stepFrames(2); // The circle dies with its scene.
    player().hideLoadingCircle();
    player().hideLoadingCircle();
    EXPECT_TRUE(GuiInfo::isOnGuiLevel(1));
}

} // namespace
