/*
 * Drives the event engine with small JSON events and rewards and checks what it pays, keeps and
 * forgets. A test puts an event into the pool with add, or hands a reward straight to
 * applyConsequence with grant, lets time pass and then reads coins, variables, discounts or the
 * pool. Rules and timers are run by explicit checks, by a grant or by play. The state sits in the
 * EventManager and the player, so the steps within a test build on one another and their order
 * matters. A relaunch shows what the saved log brings back.
 */
#include "base/GxTime.h"
#include "events/EventsFixture.h"
#include "ext/GxForeach.h"
#include "research/ResearchManager.h"
#include "services/GameManager.h"
#include "storage/DiskDataManager.h"
#include "support/Frames.h"
#include "support/TestProcess.h"
#include "ui/GuiInfo.h"

using testing::Contains;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;
using testing::Not;

namespace {

constexpr const char* kLog = "allEventLog.dat";

/// The device's clock starts at 2024-06-01 12:00.
class Events : public EventsFixture {
protected:
    // The returned event is the very object handed to the pool, so a test can compare it by
    // address or erase it later. Passing keys drops the default version, so name it again where
    // versions matter.
    static RHDict add(const std::string& identifier, const std::string& keys = "'version':1") {
        const RHDict event = data("{'eventIdentifier':'" + identifier + "'," + keys + "}");
        events().addCustomEventToPool(event);
        return event;
    }
    static std::vector<std::string> identifiersIn(GxArray* pool) {
        std::vector<std::string> identifiers;
        for (const RHDict event : GxForeach<GxDictionary>(pool))
            identifiers.push_back(EventManager::identifierOf(event));
        return identifiers;
    }
    static std::vector<std::string> pool() { return identifiersIn(events().getAllCustomEvent()); }
    static std::string paying(int coins) {
        return "'consequence':{'ressources':{'coins':" + std::to_string(coins) + "}}";
    }
    // Passing keys replaces the default 'checkDelay' too. A rule with nothing but conditions
    // therefore carries no 'checkDelay', unless the caller adds one.
    static std::string rule(int coins, const std::string& keys = "'checkDelay':'eventDriven'") {
        return "{'action':'applyConsequence'," + paying(coins) + "," + keys + "}";
    }
    // Makes a bare event the current one. Timers started afterwards belong to it, until another
    // event is shown.
    static void show(const std::string& identifier) {
        events().setCurrentOnlineEvent(data("{'eventIdentifier':'" + identifier + "'}"));
    }
    // The timer is named 'egg' in each test, so a second start under the same event meets the
    // first one. The keys bring the duration and the reward.
    static void startTimer(const std::string& keys) { grant("'timers':[{'start':'egg'," + keys + "}]"); }
    static std::string variable(const std::string& event, const char* name) {
        return RHDict(events().getVariableForEventIdentifier(event)).getString(name);
    }
};

// ---- The pool

TEST_F(Events, OnlyAHigherVersionReplacesItsTwin) {
    const RHDict first = add("a", "'version':2");
    add("b");
    // The flag is cleared here so that the check below proves two things at once: neither an equal
    // version nor an event for another group asks for a save.
    player().setShallSaveEventData(false);
    add("a", "'version':2");
    add("c", "'mustBeGroups':'minLevel5'");
    EXPECT_EQ(events().getEventForIdentifier("a"), first.data());
    EXPECT_FALSE(player().isShallSaveEventData());

    // Versions compare as fractions, so 2.5 beats 2. The replacement goes to the end of the pool,
    // which turns a, b into b, a.
    add("a", "'version':2.5");
    EXPECT_THAT(pool(), ElementsAre("b", "a"));
    EXPECT_TRUE(player().isShallSaveEventData());
}

TEST_F(Events, AGiftThatPaysOnArrivalPaysOnce) {
    // Three deliveries pay 1 + 1 + 100 = 102. The plain gift repeats its version, the corrected
    // one rises from 1 to 3 and still pays once, and the guarded one finishes the very tutorial
    // that its own group condition then excludes.
    for (int delivery = 1; delivery < 4; ++delivery) {
        add("plain", "'version':1,'isAutoApply':1," + paying(1));
        add("corrected", "'version':" + std::to_string(delivery) + ",'isAutoApply':1," + paying(1));
        add("guarded", "'isAutoApply':1,'mustNotBeOfAnyGroup':'tutorialFinished:gift',"
                       "'consequence':{'ressources':{'coins':100,'finishTutorial':'gift'}}");
    }
    EXPECT_EQ(coins(), 102);
    EXPECT_THAT(pool(), IsEmpty());
}

TEST_F(Events, ErasingTakesRulesAndTimersAlongAndIsSaved) {
    // The event is made the current one before the timer starts, which ties the timer to it.
    // Otherwise erasing the event would have no timer to take along.
    events().setCurrentOnlineEvent(
        add("a", "'eventDrivenActions':[" + rule(1, "'conditions':{'mustBeGroups':'minLevel5'}") + "]"));
    startTimer("'duration':5," + paying(10));
    grant("'changeVariable':['set:x:1'],'changeVariableIdentifier':'a'");
    player().setShallSaveEventData(false);
    events().eraseCurrentOnlineEvent();
    EXPECT_TRUE(player().isShallSaveEventData());

    // Both payments are now due: level 5 meets the rule's condition, and ten seconds outlast the
    // timer's five. The coins stay at 0 because rule and timer went with the event, while its
    // variable x is kept.
    player().setGeneralPlayerLevel(5);
    events().checkAllEventDrivenAction();
    play(10);
    EXPECT_EQ(coins(), 0);
    EXPECT_THAT(pool(), IsEmpty());
    EXPECT_EQ(variable("a", "x"), "1.000000");
}

TEST_F(Events, DatesAreReadAsTextOrSeconds) {
    // At noon, a start at 13:00 plus 2 hours leaves 3 hours, or 10'800 seconds. The start in
    // seconds is 11:00, so its hour ends right now, and 0 seconds left counts as no longer valid.
    // Without a start date the length is ignored: 2024-06-01 is a Saturday, and its noon is 6.5
    // days after Sunday began.
    const struct {
        const char* event;
        double secondsLeft;
        bool started;
    } cases[] = {
        {"{'startDate':'2024-06-01 13:00','lengthInHours':2}", 10'800, false},
        {"{'startDate':'2024-06-01 12:00','lengthInHours':0.5}", 1800, true},
        {"{'startDate':'1717239600.0','lengthInHours':1}", 0, true},
        {"{'startDate':'2020-01-01 00:00'}", 1000, true},
        {"{'lengthInHours':1}", 6.5 * 24 * 3600, true}, // The time since Sunday began.
        {"{'version':1}", 6.5 * 24 * 3600, true},
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.event);
        const RHDict event = data(c.event);
        EXPECT_EQ(events().getSecondLeftForDic(event, true), c.secondsLeft);
        EXPECT_EQ(events().checkIfTimeIsValid(event), c.secondsLeft > 0);
        EXPECT_EQ(events().isStartDatePast(event), c.started);
        EXPECT_FALSE(events().isEventOutdated(event)); // Nobody is logged in.
    }
}

// ---- Rules

TEST_F(Events, ARuleWaitsForItsConditionAndRunsOnceAlsoAcrossARestart) {
    add("a", "'eventDrivenActions':[" + rule(7, "'conditions':{'mustBeGroups':'minLevel2'}") + "]");
    events().checkAllEventDrivenAction();
    EXPECT_EQ(coins(), 0);
    player().setGeneralPlayerLevel(2);
    // No explicit check follows the new level. Granting a donut is enough to have the waiting rule
    // looked at again, and it pays its 7 coins.
    grant("'donuts':1");
    EXPECT_EQ(coins(), 7);

    play(1);
    // The relaunch throws the engine's memory away, so the note that this rule has run must reach
    // the log first. Without it the check below would pay another 7 coins.
    player().saveAfterExit();
    relaunch();
    events().checkAllEventDrivenAction();
    EXPECT_EQ(coins(), 7);
}

TEST_F(Events, ARepeatingRuleIsNotStartedByItsOwnReward) {
    // The rule pays through applyConsequence, which itself sets off rules. Two checks must still
    // give 2 coins, one for each, and not an endless chain.
    add("a", "'eventDrivenActions':[" + rule(1, "'checkDelay':'eventDriven','triggerOnlyOnce':false") + "]");
    events().checkAllEventDrivenAction();
    events().checkAllEventDrivenAction();
    EXPECT_EQ(coins(), 2);
}

TEST_F(Events, OneRewardSetsOffEachRuleOnce) {
    std::string rules;
    // The first grant pays 12 times 1 and then 100, which makes 112. The rule worth 100 stands in
    // event a but waits for the tutorial that b's rule finishes, so it has to be reached after b
    // has run. The second grant pays the twelve repeating rules again, giving 124, while the other
    // two are used up.
    for (int count = 0; count < 12; ++count)
        rules += rule(1, "'checkDelay':'eventDriven','triggerOnlyOnce':false") + ",";
    rules += rule(100, "'checkDelay':'eventDriven','conditions':{'mustBeGroups':'tutorialFinished:chain'}");
    add("a", "'eventDrivenActions':[" + rules + "]");
    add("b", "'eventDrivenActions':[{'action':'applyConsequence','checkDelay':'eventDriven',"
             "'consequence':{'ressources':{'finishTutorial':'chain'}}}]");
    grant("'donuts':1");
    EXPECT_EQ(coins(), 112);
    grant("'donuts':1");
    EXPECT_EQ(coins(), 124);
}

TEST_F(Events, ANewVersionsRulesGoOnWhereTheOldOnesStood) {
    // The amounts differ by powers of ten, so the total tells which rules have run: 11 means the
    // first two, and 1000 would mean the one still waiting for level 2.
    const std::string first = rule(1), second = rule(10),
                      late = rule(1000, "'conditions':{'mustBeGroups':'minLevel2'}");
    add("a", "'eventDrivenActions':[" + first + "," + second + "," + late + "]");
    events().checkAllEventDrivenAction();
    EXPECT_EQ(coins(), 11);

    // Version 2 raises the first amount from 1 to 2, yet that rule counts as done, so just the new
    // 100 is paid: 11 + 100 = 111. Version 3 drops the first rule, which moves the others up a
    // place, and none of them may pay again because of that.
    const struct {
        const char* change;
        std::string rules;
        int coinsAfter;
    } cases[] = {
        {"a corrected amount, and one more", rule(2) + "," + second + "," + late + "," + rule(100), 111},
        {"the first is gone", second + "," + late + "," + rule(100), 111},
        {"none", "", 111},
    };
    int version = 1;
    for (const auto& c : cases) {
        SCOPED_TRACE(c.change);
        add("a", "'version':" + std::to_string(++version) + ",'eventDrivenActions':[" + c.rules + "]");
        events().checkAllEventDrivenAction();
        EXPECT_EQ(coins(), c.coinsAfter);
    }
    // Level 2 would now release the 1000 coins, but the last version has no rules left, so the
    // waiting one is gone as well.
    player().setGeneralPlayerLevel(2);
    events().checkAllEventDrivenAction();
    EXPECT_EQ(coins(), 111);
}

TEST_F(Events, AVersionForOthersTakesBackWhatTheOldOneLeft) {
    // The week runs from June 1 to June 8. A higher version for the same week that excludes the
    // player withdraws discount, variable and event, even if the player had erased the event
    // before. An equal version (c) changes nothing, and one that starts on June 8 (d) leaves the
    // present week alone.
    const std::string week = "'startDate':'2024-06-01 00:00','lengthInHours':168,";
    const struct {
        const char* name;
        std::string next;
        bool isDismissed, isWithdrawn;
    } cases[] = {
        {"a", week + "'version':2,'mustBeGroups':'minLevel99'", false, true},
        {"b", week + "'version':2,'mustBeGroups':'minLevel99'", true, true},
        {"c", week + "'version':1,'mustBeGroups':'minLevel99'", false, false},
        {"d", "'version':2,'mustBeGroups':'minLevel99','startDate':'2024-06-08 00:00','lengthInHours':168", false,
         false},
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.name);
        const std::string itemType = std::string("'itemType':'") + c.name + "'";
        const RHDict event = add(c.name, "'version':1," + week + "'discount':[{" + itemType +
                                             ",'discountPercentage':20}],"
                                             "'notification':[{'text':'Soon','fireDelayInHours':20}]");
        grant("'changeVariable':['set:voted:1'],'changeVariableIdentifier':'" + std::string(c.name) + "'");
        // A few frames pass before the next version arrives, so the announcement can go out first
        // and there is something to take back.
        stepFrames(3);
        if (c.isDismissed)
            events().eraseEvent(event);
        add(c.name, c.next);
        EXPECT_EQ(events().getDiscountForItemType(c.name, 0), c.isWithdrawn ? 0 : 20);
        EXPECT_EQ(variable(c.name, "voted"), c.isWithdrawn ? "" : "1.000000");
        EXPECT_EQ(events().getEventForIdentifier(c.name) != nullptr, !c.isWithdrawn);
    }
    // An announcement is named by its event and its delay, so a with 20 hours becomes a20.000000.
    // It is due at 20:00, 20 hours after the start at midnight, and a day's advance from noon goes
    // well past that. Those of a and b were withdrawn, c's was not.
    Jvm::advance(24 * 3600);
    Jvm::command("noNotification a20.000000");
    Jvm::command("noNotification b20.000000");
    Jvm::command("notification c20.000000");
}

TEST_F(Events, NextWeeksEventOfTheSameNameBeginsAnew) {
    // The start date decides whether a higher version is the same event. Version 2 keeps it, so
    // the vote stays and the rule doesn't pay again. Version 3 starts a week later, so the vote is
    // cleared and the rule pays a second time: 7 + 7 = 14.
    const std::string gift = "'lengthInHours':168,'eventDrivenActions':[" + rule(7) + "]";
    add("poll", "'version':1,'startDate':'2024-06-01 00:00'," + gift);
    events().checkAllEventDrivenAction();
    grant("'changeVariable':['set:voted:1'],'changeVariableIdentifier':'poll'");
    add("poll", "'version':2,'startDate':'2024-06-01 00:00'," + gift);
    events().checkAllEventDrivenAction();
    EXPECT_EQ(variable("poll", "voted"), "1.000000");
    EXPECT_EQ(coins(), 7);

    Jvm::advance(7 * 24 * 3600);
    add("poll", "'version':3,'startDate':'2024-06-08 00:00'," + gift);
    events().checkAllEventDrivenAction();
    EXPECT_EQ(variable("poll", "voted"), "");
    EXPECT_EQ(coins(), 14);
}

TEST_F(Events, ARuleWithADelayRunsOncePerDelay) {
    add("a", "'eventDrivenActions':[" + rule(1, "'checkDelay':3600,'triggerOnlyOnce':false") + "]");
    // The seconds add up from step to step: paid at 0, still waiting at 3599, paid again at 3600.
    // The last check comes at the same moment as the one before and must pay nothing.
    for (const auto& [seconds, paid] : {std::pair(0, 1), {3599, 1}, {1, 2}, {0, 2}}) {
        Jvm::advance(seconds);
        events().checkAllEventDrivenAction();
        EXPECT_EQ(coins(), paid);
    }
}

// ---- Discounts and announcements

std::vector<float> percents() {
    // Reads the discounts on car models 3, 4 and 5, in that order. A 0 means that none holds at
    // the moment.
    std::vector<float> found;
    for (const int model : {3, 4, 5})
        found.push_back(EventManager::get()->getDiscountForItemType("car", model));
    return found;
}

TEST_F(Events, ADiscountRunsInItsWindowAndTheNewestOfAnItemHolds) {
    Jvm::setTimeZone("America/New_York");
    // The sale began two hours ago, so after 22 more hours the delay of 24 is reached and model 4
    // gets its -50. Model 5 stays at 0: one entry asks for level 5, and the other has a start date
    // that can't be read.
    add("sale", "'startDate':'2024-06-01 10:00','lengthInHours':48,'discount':["
                "{'itemType':'car','itemIndex':3,'discountPercentage':-20},"
                "{'itemType':'car','itemIndex':4,'discountPercentage':-50,'fireDelayInHours':24},"
                "{'itemType':'car','itemIndex':5,'discountPercentage':-90,'mustBeGroups':'minLevel5'},"
                "{'itemType':'car','itemIndex':5,'discountPercentage':-99,'startDate':'June 1'}]");
    EXPECT_THAT(percents(), ElementsAre(-20, 0, 0));
    Jvm::advance(22 * 3600);
    EXPECT_THAT(percents(), ElementsAre(-20, -50, 0));
    grant("'discount':[{'itemType':'car','itemIndex':3,'discountPercentage':-5}]");
    EXPECT_THAT(percents(), ElementsAre(-5, -50, 0));
    Jvm::advance(3600);
    EXPECT_THAT(percents(), ElementsAre(-20, -50, 0)); // The reward's hour is over, the sale isn't.
    // It is now 25 hours after the sale's start. Version 2 takes the discounts on models 3 and 4
    // away, and its own second entry waits for hour 26, when the later -60 wins over the -10 that
    // is still running.
    add("sale", "'version':2,'startDate':'2024-06-01 10:00','lengthInHours':48,'discount':["
                "{'itemType':'car','itemIndex':5,'discountPercentage':-10},"
                "{'itemType':'car','itemIndex':5,'discountPercentage':-60,'fireDelayInHours':26}]");
    EXPECT_THAT(percents(), ElementsAre(0, 0, -10));
    Jvm::advance(3600);
    EXPECT_THAT(percents(), ElementsAre(0, 0, -60));
    Jvm::advance(48 * 3600);
    EXPECT_THAT(percents(), ElementsAre(0, 0, 0));
}

TEST_F(Events, WhatAnUndatedEventBringsCountsFromItsArrival) {
    // The event has no start date, so the hours of its discounts and its announcement count from
    // delivery. Model 4 is reduced during the first hour and model 5 during the second, while
    // model 3, with no length of its own, stays reduced even a week later.
    const std::string keys =
        "'version':1,'lengthInHours':3,'notification':[{'text':'Soon','fireDelayInHours':2}],'discount':["
        "{'itemType':'car','itemIndex':3,'discountPercentage':-20},"
        "{'itemType':'car','itemIndex':4,'discountPercentage':-30,'lengthInHours':1},"
        "{'itemType':'car','itemIndex':5,'discountPercentage':-40,'lengthInHours':1,'fireDelayInHours':1}]";
    const RHDict fair = add("fair", keys);
    stepFrames(5);
    // Two hours are 7200 seconds. The frames before may have used up a fraction of a second, so
    // 7199.9 is accepted as well.
    EXPECT_THAT(Jvm::journal(), Contains(testing::ContainsRegex(R"(addNotification\((7200|7199\.9).*Soon)")));
    EXPECT_THAT(percents(), ElementsAre(-20, -30, 0));
    Jvm::advance(3600);
    EXPECT_THAT(percents(), ElementsAre(-20, 0, -40));
    // The player has erased it, and it is delivered again.
    events().eraseEvent(fair);
    // A second delivery after erasing must not restart the hours: model 4 would be back at -30 if
    // they were counted from now.
    add("fair", keys);
    EXPECT_THAT(pool(), ElementsAre("fair"));
    EXPECT_THAT(percents(), ElementsAre(-20, 0, -40));
    Jvm::advance(7 * 24 * 3600);
    EXPECT_THAT(percents(), ElementsAre(-20, 0, 0));
}

TEST_F(Events, AnnouncementsAreSentUnlessPastOrSwitchedOff) {
    Jvm::setTimeZone("Asia/Tokyo");
    // The event starts at 13:00 and the text follows two hours later, at 15:00, which is 3 hours
    // or 10800 seconds from noon. The other text was due at 11:00 and is dropped. The reward's own
    // text counts from the grant: 5 hours are 18000 seconds.
    const std::string keys = "'startDate':'2024-06-01 13:00','notification':["
                             "{'text':'Soon','fireDelayInHours':2},{'text':'Missed','startDate':'2024-06-01 11:00'}]";
    add("fair", keys);
    grant("'notification':[{'text':'Thanks','fireDelayInHours':5}]");
    stepFrames(5);
    EXPECT_THAT(Jvm::journal(), Contains(testing::ContainsRegex(R"(addNotification\(10800.*Soon, fair2\.000000)")));
    EXPECT_THAT(Jvm::journal(), Contains(testing::ContainsRegex(R"(addNotification\((18000|17999\.9).*Thanks)")));
    EXPECT_THAT(Jvm::journal(), Not(Contains(HasSubstr("Missed"))));

    // With notifications switched off, the new version must also take back the announcement that
    // the first one has already sent. Four hours later it is 16:00, past the 15:00 at which it
    // would have shown.
    player().setGeneralNotificationIsOn(false);
    add("fair", keys + ",'version':2");
    stepFrames(5);
    Jvm::advance(4 * 3600);
    Jvm::command("noNotification fair2.000000");
}

// ---- Timers

TEST_F(Events, ATimerPaysOnceAndAPauseKeepsItsSeconds) {
    const RHDict start = data("{'ressources':{'timers':[{'start':'egg','duration':60," + paying(1) + "}]}}");
    events().applyConsequence(start);
    play(35);
    // 35 of the 60 seconds are used up, and the hour spent in the pause must not count. The 25
    // seconds after the resume reach the end exactly, where nothing is paid yet; the coin comes
    // within the next five.
    grant("'timers':[{'pause':'egg'}]");
    Jvm::advance(3600);
    grant("'timers':[{'resume':'egg'}]");
    play(25);
    EXPECT_EQ(coins(), 0);
    play(5);
    EXPECT_EQ(coins(), 1);
    EXPECT_FALSE(events().isTimerStarted("egg"));

    // The same dictionary is applied a second time. Its full 60 seconds show that the first run
    // has not changed the data it was started from.
    events().applyConsequence(start);
    EXPECT_EQ(events().getRemainingTime("egg"), 60);
}

TEST_F(Events, ARepeatingTimerCatchesUp) {
    // 190 seconds hold three full rounds of 60, and the timer then starts a fresh round of 60
    // without the 10 left over. With 451 rounds of one second, the total after five checks counts,
    // not how they share the work. A duration of 0 or less would repeat without end, so it pays
    // once and stops.
    const struct {
        int duration, secondsAway, payments;
        bool goesOn;
    } cases[] = {{60, 190, 3, true}, {1, 451, 451, true}, {0, 100, 1, false}, {-5, 100, 1, false}};
    for (const auto& c : cases) {
        SCOPED_TRACE(c.duration);
        player().setGeneralCoinValue(0);
        startTimer("'repeat':true,'duration':" + std::to_string(c.duration) + "," + paying(1));
        Jvm::advance(c.secondsAway);
        for (int check = 0; check < 5; ++check)
            events().checkAllTimers();
        EXPECT_EQ(coins(), c.payments);
        EXPECT_EQ(events().isTimerStarted("egg"), c.goesOn);
        EXPECT_EQ(events().getRemainingTime("egg"), c.goesOn ? c.duration : 0);
    }
}

TEST_F(Events, TimersOfOneNameBelongToTheirEventsAndWaitForThem) {
    // Both timers are called 'egg' but belong to different events. While b is shown just its 100
    // are paid; a's timer is long over, yet it pays its 1 when a is shown again.
    show("a");
    startTimer("'duration':5," + paying(1));
    show("b");
    startTimer("'duration':5," + paying(100));
    play(10);
    EXPECT_EQ(coins(), 100);
    show("a");
    play(1);
    EXPECT_EQ(coins(), 101);
}

TEST_F(Events, ATimersRewardCanStartItAnewOrStopIt) {
    // The reward starts a timer of the same name while the old one is finishing. Clearing the old
    // one must not remove the new one, which has about 96 of its 100 seconds left.
    startTimer("'duration':1,'consequence':{'ressources':{'timers':[{'start':'egg','duration':100}]}}");
    play(5);
    EXPECT_GT(events().getRemainingTime("egg"), 90);
    startTimer("'duration':1,'repeat':true,'consequence':{'ressources':{'coins':1,'timers':[{'stop':'egg'}]}}");
    Jvm::advance(1.5);
    play(1);
    // How many rounds are paid before the stop takes hold is left open. The test asks for at least
    // one, and for none afterwards.
    const double paid = coins();
    play(10);
    EXPECT_GT(paid, 0);
    EXPECT_EQ(coins(), paid);
}

TEST_F(Events, ATimerOnTimeSpentStandsStillWhileTheGameIsClosed) {
    // Time with a window open goes to the menu total, so the two totals already differ by 50
    // seconds when the timer starts.
    GuiInfo::pushGui();
    play(50);
    GuiInfo::popGui();
    startTimer("'duration':20,'alwaysActive':false," + paying(1));
    play(5);
    player().saveAfterExit();
    relaunch(3600);
    // 20 seconds less the 5 played leave 15, and the hour away takes nothing off. A timer that ran
    // on the clock would be over by now.
    EXPECT_EQ(events().getRemainingTime("egg"), 15);
    play(17);
    EXPECT_EQ(coins(), 1);
}

// ---- Variables

TEST_F(Events, VariablesAreChangedInSinglePrecisionAndStayFinite) {
    // Each change works on the value before it. An unknown word, a missing value and a division by
    // zero leave it alone, while an empty value sets 0. 16777216 is 2 to the 24th, where a float
    // can no longer hold the next whole number, so adding 1 is lost. Overflow stops at the largest
    // float, and nan becomes 0.
    const std::pair<const char*, const char*> inTurn[] = {
        {"add:x:10", "10.000000"},
        {"sub:x:5", "5.000000"},
        {"mul:x:0.5", "2.500000"},
        {"div:x:0", "2.500000"},
        {"div:x:2:ignored", "1.250000"},
        {"set:x", "1.250000"},
        {"reset:x:1", "1.250000"},
        {"set:x:", "0.000000"},
        {"setx:x:16777216", "16777216.000000"},
        {"add:x:1", "16777216.000000"},
        {"mul:x:1e38", "340282346638528859811704183484516925440.000000"},
        {"set:x:nan", "0.000000"},
    };
    for (const auto& [change, value] : inTurn) {
        grant(std::string("'changeVariable':['") + change + "']");
        EXPECT_EQ(variable("tempIdentifier", "x"), value) << change;
    }
}

// ---- Rewards

TEST_F(Events, CurrenciesArePaidAfterTheWishAndCashIsReported) {
    GameManager::get()->initAnalyticsService();
    // The wish comes first: 120 doubled is 240, and 50 more make 290. Paying the 50 first would
    // give 340.
    player().setGeneralCashValue(120);
    grant("'cash':50,'wish':'doubleCash','coins':300,'donuts':40,'fuel':3,'xp':20,'dollarSpent':2,'zombieShot':4");
    grant("'coins':-100");
    EXPECT_EQ(player().getGeneralCashValue(), 290);
    EXPECT_EQ(coins(), 200);
    EXPECT_EQ(player().getGeneralDonutValue(), 60);
    EXPECT_EQ(player().getGeneralFuelValue(), 13);
    EXPECT_EQ(player().getGeneralXpValue(), 21);
    EXPECT_EQ(player().getDollarSpent(), 2);
    EXPECT_EQ(events().getLifeTimeZombieShot(), 4);
    for (const char* report : {"CASH_GAIN.*wish doubleCash.*240", "CASH_GAIN.*applyConsequence.*50"})
        EXPECT_THAT(Jvm::journal(), Contains(testing::ContainsRegex(report)));
}

TEST_F(Events, AWishEnlargesAndFillsTheDonutBar) {
    grant("'wish':'upgradeDonutsBar:5'");
    grant("'wish':'upgradeDonutsBar:2'");
    // The two upgrades add up, 5 + 2 = 7, and the donuts are filled to the new limit: 37 is 30
    // plus those 7.
    EXPECT_EQ(ResearchManager::get()->getExtraDonutsLimit(), 7);
    EXPECT_EQ(player().getGeneralDonutValue(), 37);
}

TEST_F(Events, CardsAreDrawnByWeightAndNeverFromNothing) {
    // This is the player's own pool and not a copy: the grants below fill it, and removeAllObjects
    // empties it between the cases.
    const RHArray cards = player().getMysteryCardPool();
    grant("'mysteryCardByData':{'guaranteedLoot':[{'id':'sure'}],'nbOfItems':200,"
          "'cardLoot':[{'id':'never','weight':0},{'id':'rare'},{'id':'often','weight':9}]}");
    std::map<std::string, int> drawn;
    for (const RHDict card : GxForeach<GxDictionary>(cards))
        ++drawn[card.getString("id")];
    EXPECT_EQ(cards.getDictionaryExAt(0).getString("id"), "sure");
    EXPECT_EQ(drawn["rare"] + drawn["often"], 200);
    // Without a weight a card counts 1, so 'rare' has 1 chance in 10, or about 20 of 200 draws.
    // The margin of 15 is more than three standard deviations, which keeps chance failures rare.
    EXPECT_NEAR(drawn["rare"], 20, 15);

    // No loot gives no cards, but loot that has no weight at all still gives the number asked for.
    // A huge amount is cut to 1000.
    const std::pair<const char*, int> cases[] = {
        {"'mysteryCardByData':{'nbOfItems':3}", 0},
        {"'mysteryCardByData':{'nbOfItems':3,'cardLoot':[{'weight':0}]}", 3},
        {"'mysteryCardByIndex':{'amount':3,'pool':''}", 0},
        {"'mysteryCard':2000000000", 1000},
        {"'mysteryCardByIndex':{'amount':2,'pool':'6'}", 2},
    };
    for (const auto& [resources, count] : cases) {
        cards.removeAllObjects();
        grant(resources);
        EXPECT_EQ(cards.count(), count) << resources;
    }
    // This looks at the cards the last case has left, so that case has to stay at the end.
    EXPECT_EQ(cards.getDictionaryExAt(1).getInt("cardIndexWithinType"), 7);
}

TEST_F(Events, CollectingAllCardsFirstTurnsThemAndThenPaysWhatTheyShow) {
    player().setGeneralPlayerLevel(9);
    // The XP is set to the table's entry for level 9, so the huge XP card raises the level while
    // the cards are being collected. The coin card must still pay by the old level.
    player().setGeneralXpValue(RHArray(player().getXpData()).getIntAt(8));
    for (const char* card : {"{'ModelType':'freeXp','Value':1000000}", "{'ModelType':'freeCoin','Value':300}",
                             "{'ModelType':'freeCash','Value':50}", "{'ModelType':'freeCash','Value':25}",
                             "{'ModelType':'freeDonuts','Value':4}", "{'ModelType':'freeCar','Value':2}",
                             "{'ModelType':'applyConsequence','consequence':{'ressources':{'mysteryCard':1}}}"})
        player().addMysteryCardByData(data(card));
    player().addMysteryCardByIndex(100'000);
    player().setShallSavePlayerData(false);

    events().collectAllMysteryCard();
    EXPECT_EQ(player().getNumberOfUnrevealedMysteryCard(), 0);
    EXPECT_TRUE(player().isShallSavePlayerData());
    EXPECT_EQ(coins(), 0);

    events().collectAllMysteryCard();
    EXPECT_EQ(coins(), 300); // At the level of before the first card.
    EXPECT_EQ(player().getGeneralCashValue(), 85);
    EXPECT_EQ(player().getGeneralDonutValue(), 24);
    EXPECT_EQ(player().getCurrentCarTobuild(), 2);
    // One card's reward is itself a mystery card. It arrives during the collecting and stays in
    // the pool for the next time.
    EXPECT_EQ(player().getMysteryCardPool()->count(), 1u);
}

// ---- The clock and the log

TEST_F(Events, TheWelcomeKitComesOnceAndSurvivesADamagedLog) {
    GuiInfo::pushGui();
    play(300);
    GuiInfo::popGui();
    // The 300 seconds in the menu don't count towards the kit. After 420 seconds of play it is
    // still missing, and the next second brings it.
    play(420);
    EXPECT_EQ(events().getTotalMenuTime(), 300);
    EXPECT_EQ(events().getTotalPlayTime(), 420);
    EXPECT_THAT(pool(), IsEmpty());
    play(1);
    EXPECT_THAT(pool(), ElementsAre("welcomeKitOffer"));

    play(180); // Until the next backup.
    EXPECT_THAT(identifiersIn(RHDict(saved(kLog)).getArray("allCustomEvent")), ElementsAre("welcomeKitOffer"));
    // The log is cut off in the middle of a key. Two seconds of play are far too few to earn the
    // kit afresh, so finding it again shows that the earlier state was recovered.
    writeFile(document(kLog), "<plist><dict><key>totalPl");
    relaunch();
    play(2);
    EXPECT_THAT(pool(), ElementsAre("welcomeKitOffer"));
    events().eraseEvent(events().getEventForIdentifier("welcomeKitOffer"));
    play(2);
    EXPECT_THAT(pool(), IsEmpty());
}

TEST_F(Events, BeforeTheFirstSecondOfPlayOnlyWhatHasComeIsSaved) {
    player().saveAfterExit();
    // With no play and no event there is nothing worth a file. One event is enough to have the log
    // written, even without a second of play.
    EXPECT_EQ(saved(kLog), nullptr);
    add("a");
    player().saveAfterExit();
    relaunch();
    EXPECT_THAT(pool(), ElementsAre("a"));
}

TEST_F(Events, TheLogComesBackAndTheServerFlushesOldVersions) {
    add("old", "'version':2");
    add("new", "'version':3,'lengthInHours':1,'startDate':'2024-06-01 12:00',"
               "'discount':[{'itemType':'coins','discountPercentage':20}]");
    grant("'zombieShot':57,'changeVariable':['set:x:3'],'changeVariableIdentifier':'new'");
    play(900);
    // The flush list is stored before the relaunch, because the pool is expected to be clean right
    // after launch. Version 2 is below 3 and goes; version 3 is not below 3 and stays. The kit is
    // there because 900 seconds of play are more than it needs.
    player().saveDictionary(
        data("{'flushEventPool':[{'eventID':'old','bellowVersion':3},{'eventID':'new','bellowVersion':3}]}"),
        "gameValue.dat");
    player().saveAfterExit();
    relaunch();
    EXPECT_THAT(pool(), ElementsAre("new", "welcomeKitOffer"));
    EXPECT_EQ(events().getLifeTimeZombieShot(), 57);
    EXPECT_EQ(events().getDiscountForItemType("coins", 0), 20);
    EXPECT_EQ(variable("new", "x"), "3.000000");
    EXPECT_EQ(events().getGameQuarter(), 1);
    play(1);
    EXPECT_EQ(events().getTotalPlayTime(), 901);
}

TEST_F(Events, TheDayOfTheMonthFollowsTheClock) {
    EXPECT_EQ(events().getCurrentDayOfTheMonth(), 1);
    // Noon on June 1 plus 36 hours is midnight at the start of June 3. Another 29 days lead past
    // June 30 to July 2.
    Jvm::advance(36 * 3600);
    play(10);
    EXPECT_EQ(events().getCurrentDayOfTheMonth(), 3);
    Jvm::advance(29 * kSecondsPerDay);
    play(10);
    EXPECT_EQ(events().getCurrentDayOfTheMonth(), 2) << "of July";
}

} // namespace
