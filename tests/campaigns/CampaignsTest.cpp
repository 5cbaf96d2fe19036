/*
 * Runs campaigns from their start to their end, with pauses, replacements and reloads, and checks
 * their rewards, previews and leaderboards. A test publishes an event as JSON, starts its campaign
 * and then moves it on through the managers, just as the game does. The current stage is a quest
 * in the quest manager, where the player's own quest may stand instead, so many tests check that
 * one does not harm the other. The clock begins at 12:00, halfway through the two hours of each
 * published event, and stands still until a test advances it.
 */
#include "campaigns/CampaignManager.h"

#include "base/GxText.h"
#include "campaigns/CampaignEventPreview.h"
#include "events/EventManager.h"
#include "ext/GxJSONConverter.h"
#include "quests/Quest.h"
#include "quests/QuestManager.h"
#include "services/GameManager.h"
#include "support/Frames.h"
#include "support/GameFixture.h"
#include "support/Json.h"
#include "support/Jvm.h"

#include <gmock/gmock.h>

namespace {

using testing::ElementsAre;
using Texts = std::vector<std::string>;

// One objective of two pieces, so a stage made of it is complete after two calls of deliver().
constexpr const char* kTwoCompys = "{'ObjectiveType':1,'ObjectiveAmount':2,'ObjectiveObjectIndex':1}";

class CampaignsTest : public GameFixture {
protected:
    void SetUp() override {
        startFactory();
        player().addXp(1); // Campaigns are saved from then on.
    }

    static CampaignManager& campaigns() { return *CampaignManager::get(); }
    static EventManager& events() { return *EventManager::get(); }
    static QuestManager& quests() { return *QuestManager::get(); }
    static std::string progress() { return campaigns().getCurrentProgressString(); }
    static void deliver() { quests().checkQuestConditionForType(OBJECTIVE_TYPE::ProductsOfModel, 1); }

    // The tests that let a campaign run out of time call this before they ask whether it is over.
    static void goOnline() {
        Jvm::setNetwork(true);
        GameManager::get()->setLogin(true);
    }

    /// JSON with single quotes.
    static RHDict data(const std::string& json) { return parse(json); }

    /// Puts an event into the pool that runs for another hour.
    static RHDict publish(const std::string& id, const std::string& keys) {
        // The keys are pasted in between a comma and a brace, so they must hold at least one pair
        // and no comma at the end.
        const RHDict event =
            data("{'eventIdentifier':'" + id + "','startDate':'2024-06-01 11:00','lengthInHours':2," + keys + "}");
        events().addCustomEventToPool(event);
        return event;
    }

    /// Each text is the objectives of one stage.
    static RHDict publishCampaign(const std::string& id, const Texts& stages, const std::string& keys = {}) {
        // One text may hold several objectives separated by commas; they then belong to the same
        // stage.
        std::string list;
        for (const std::string& objectives : stages)
            list += (list.empty() ? "" : ",") + ("{'questCondition':[" + objectives + "]}");
        // The extra keys go into campaignLoad in front of others, so they must end with a comma.
        // bodyResult is the message for the prize, and its reward button is where the consequence
        // of a rank is put.
        return publish(id, "'isCampaign':1,'bodyResult':[{'isRewardButton':1,'buttonPool':[{'buttonText':'Take'}]}],"
                           "'campaignLoad':{" +
                               keys + "'campaignID':'" + id + "','campaignTitle':'Fair'," + "'campaignStage':[" + list +
                               "]}");
    }

    static void start(const Texts& stages = {kTwoCompys, kTwoCompys}) {
        campaigns().startCampaignForMessage(publishCampaign("fair", stages));
    }

    // An element without the key gives an empty text, so the result has as many entries as the
    // array and the positions match.
    static Texts column(const RHArray& elements, const char* key) {
        Texts texts;
        for (int index = 0; index < elements.count(); ++index)
            texts.push_back(elements.getDictionaryExAt(index).getString(key));
        return texts;
    }

    // Takes the first button of a row, which is where cards keep their action, rank and
    // consequence.
    static RHDict cardOf(const RHArray& zone, int row) {
        return zone.getDictionaryExAt(row).getArrayEx("buttonPool").getDictionaryAt(0);
    }
};

TEST_F(CampaignsTest, WhatIsNoCampaignStartsNothingAndFailsNoQuest) {
    // The player's own quest is active throughout, so a pause or a forced stage that acts without
    // a campaign would show as a lost or changed quest.
    quests().acceptQuest(0);
    campaigns().startCampaignForMessage(nullptr);
    campaigns().startCampaignForMessage(publish("plain", "'name':'News'"));
    // Marked as a campaign but without a stage, so there is nothing to start.
    campaigns().startCampaignForMessage(publishCampaign("hollow", {}));
    campaigns().pauseCampaign();
    campaigns().forceStage(0, 1);
    EXPECT_FALSE(campaigns().isCampaignStarted());
    EXPECT_FALSE(campaigns().getCampaignPaused());
    EXPECT_TRUE(quests().questIsActive());
    EXPECT_EQ(progress(), "0/2");
    EXPECT_EQ(campaigns().getCampaignId(), "none");
    EXPECT_EQ(campaigns().getTotalProgressString(), "0%");
}

TEST_F(CampaignsTest, ALootsChanceMovesTowardsItsLastOneAsTheCampaignRuns) {
    const RHArray table = data("{'loots':[{'probability':0,'endProbability':80}]}").getArray("loots");
    // Draws 1000 times and counts the draws that give a loot.
    const auto countDrops = [&] {
        int drops = 0;
        for (int draw = 0; draw < 1000; ++draw)
            drops += campaigns().getRandomLootFromArray(table) != nullptr;
        return drops;
    };
    // Without a campaign the first probability holds, which is 0.
    EXPECT_EQ(countDrops(), 0);
    start(); // Half of its time is over.
    // Halfway from 0 to 80 is 40 percent, or 400 of 1000 draws. The standard deviation is about
    // 15, so a margin of 60 hardly ever fails by chance.
    EXPECT_NEAR(countDrops(), 400, 60);
}

TEST_F(CampaignsTest, AForcedStageTakesItsPointsUnlessItDoesNotExist) {
    start();
    // Stages count from 0, so this is the second one, with one of its two points reached.
    campaigns().forceStage(1, 1);
    // Both numbers lie just outside the two stages and must leave the forced one as it is.
    for (const int stage : {-1, 2})
        campaigns().forceStage(stage, 1);
    EXPECT_EQ(campaigns().getStageProgressString(), "2/2");
    EXPECT_EQ(progress(), "1/2");
    // One full stage and half of the other: 1.5 of 2.
    EXPECT_EQ(campaigns().getTotalProgressString(), "75%");
}

TEST_F(CampaignsTest, WinsShotsFriendsAndVariablesAdvanceTheirObjectives) {
    start({"{'ObjectiveType':13,'ObjectiveAmount':9},{'ObjectiveType':11,'ObjectiveAmount':1},"
           "{'ObjectiveType':12,'ObjectiveAmount':3},{'ObjectiveType':20,'ObjectiveAmount':8,'variableName':'eggs'}"});
    const auto objective = [](int index) { return campaigns().getLocalizedCurrentCampaignObjectiveString(index); };
    // Puts an entry of 50 percent for the campaign in force, under which the racing call with 3
    // below scores 4.
    events().addDiscountDic(data("{'all':[{'itemType':'fair','discountPercentage':50}]}").getArray("all"),
                            "2024-06-01 11:00", 2);
    campaigns().incrementRacingObjectiveForCampaignId("fair", 5, 3);
    // Calls with another id must not count for the running campaign. The same goes for the last
    // change of the variable, which would otherwise turn 4 into 7.
    campaigns().incrementRacingObjectiveForCampaignId("other", 0, 3);
    campaigns().addZombieShot();
    campaigns().addZombieShot();
    campaigns().addFriendByReferal();
    events().applyChangeVariableForEventIdentifier("fair", data("{'changeVariable':['set:eggs:6']}"));
    events().applyChangeVariableForEventIdentifier("fair", data("{'changeVariable':['sub:eggs:2']}"));
    events().applyChangeVariableForEventIdentifier("other", data("{'changeVariable':['set:eggs:7']}"));

    // 6 less 2 leaves 4 for the variable, and an index past the last objective gives "Nothing".
    EXPECT_THAT((Texts{objective(0), objective(1), objective(2), objective(3), objective(4)}),
                ElementsAre("4/9", "2 zombies", "1/3 friends", "4/8", "Nothing"));
    // Each objective counts up to its goal: 4 + 1 + 1 + 4 is 10, out of 9 + 1 + 3 + 8.
    EXPECT_EQ(progress(), "10/21"); // The second shot is past its goal.
}

TEST_F(CampaignsTest, APausedCampaignLeavesThePlayersOwnQuestAlone) {
    start();
    campaigns().pauseCampaign();
    quests().acceptQuest(0);
    // This call, the new version of the event and the end of the campaign each concern the paused
    // campaign. The current quest is the player's, so none of them may advance, replace or remove
    // it.
    campaigns().incrementRacingObjectiveForCampaignId("fair", 0, 1);
    publish("fair", "'version':2,'campaignLoad':{'campaignID':'fair'}");
    campaigns().endCampaign();
    EXPECT_TRUE(quests().questIsActive());
    EXPECT_FALSE(Quest(quests().getCurrentQuestData()).isCampaignQuest());
    EXPECT_EQ(progress(), "0/2");

    // The campaign that ended while paused must not block the next one.
    campaigns().startCampaignForMessage(publishCampaign("next", {kTwoCompys}));
    EXPECT_TRUE(campaigns().isCampaignActive());
}

TEST_F(CampaignsTest, APausedCampaignEndsWithoutThePlayersOwnQuest) {
    start();
    campaigns().pauseCampaign();
    quests().acceptQuest(0);
    goOnline();
    // Brings the clock to the end of the event.
    Jvm::advance(3600);
    campaigns().checkIfCampaignIsOver();
    EXPECT_FALSE(campaigns().isCampaignStarted());
    EXPECT_TRUE(quests().questIsActive());
}

TEST_F(CampaignsTest, AReplacedCampaignsTimeDoesNotEndTheNewOne) {
    const RHDict first = publishCampaign("first", {kTwoCompys});
    campaigns().startCampaignForMessage(first);
    // Moves the replaced campaign's event into the past. If the check still looked at it, the
    // campaign that has just started would end at once.
    first.setString("startDate", "2024-05-01 00:00");
    start();
    goOnline();
    campaigns().checkIfCampaignIsOver();
    EXPECT_TRUE(quests().questIsActive());

    // Its own dates still hold when the event has gone.
    events().eraseEvent(events().getEventForIdentifier("fair"));
    EXPECT_FLOAT_EQ(campaigns().getEventPercentageProgress(), 0.5f);
    Jvm::advance(3600);
    campaigns().checkIfCampaignIsOver();
    EXPECT_FALSE(campaigns().isCampaignStarted());
}

TEST_F(CampaignsTest, ASavedCampaignWithoutItsEventGoesAndTakesItsQuestAlong) {
    start();
    deliver();
    campaigns().storeRank(4, "Earlier");
    events().eraseEvent(events().getEventForIdentifier("fair"));
    campaigns().saveData();
    // Empties the history in memory, so that the rank of 4 can come back only from the file.
    campaigns().setAllEventHistory(nullptr);
    quests().saveData();

    campaigns().loadData();
    quests().loadData();
    // Comes after both loads, so that the campaign and its quest are in place when it finds that
    // the event is missing.
    campaigns().finishLoading();
    EXPECT_FALSE(campaigns().isCampaignStarted());
    EXPECT_FALSE(quests().questIsActive());
    EXPECT_EQ(campaigns().getAverageRankings(), "4.0");
}

TEST_F(CampaignsTest, ARunningCampaignEndsAsItWasBegun) {
    start({kTwoCompys, kTwoCompys, kTwoCompys});
    deliver();
    deliver();
    ASSERT_EQ(campaigns().getStageProgressString(), "2/3");
    // The new version has a single empty stage. The running campaign must keep the three it was
    // started with, even though it is loaded afresh.
    publish("fair", "'version':2,'campaignLoad':{'campaignID':'fair','campaignStage':[{}]}");
    campaigns().saveData();
    quests().saveData();

    campaigns().loadData();
    quests().loadData();
    campaigns().finishLoading();
    EXPECT_EQ(campaigns().getStageProgressString(), "2/3");
}

TEST_F(CampaignsTest, TheFirstBracketThatHoldsTheRankIsThePrize) {
    // Rank 7 fits both 5:20 and 0:10, and the one written first wins. A key without a colon, or
    // with nothing after it, is no bracket, so '7' is passed over and rank 21 gets nothing. The
    // ends belong to a bracket, as rank 20 shows, but rank 0 has no prize even though 0:10 begins
    // there.
    const std::string brackets = "'relativeReward':{'7':{'n':1},'5:20':{'n':2},'0:10':{'n':3},'21:':{'n':4}},";
    const std::pair<int, int> prizes[] = {{7, 2}, {20, 2}, {1, 3}, {21, 0}, {0, 0}};
    for (const auto& [rank, prize] : prizes) {
        // A new id for each rank keeps the campaigns apart.
        const std::string id = "fair" + std::to_string(rank);
        campaigns().startCampaignForMessage(publishCampaign(id, {kTwoCompys}, brackets));
        campaigns().applyRelativeRewardForRank(campaigns().getCurrentCampaignDic(), rank);
        const RHDict message = events().getEventForIdentifier("bodyResult");
        EXPECT_EQ(cardOf(message.getArray("body"), 0).getDictionaryEx("consequence").getInt("n"), prize) << rank;
        // The message is looked up by an identifier that is the same each time, so it must go
        // before the next round.
        events().eraseEvent(message);
    }
    // The ranks 7, 20, 1, 21 and 0 add up to 49, and 49 / 5 is 9.8. With 551 the sum is 600 over
    // six ranks, and 100 is shown without a decimal.
    EXPECT_EQ(campaigns().getAverageRankings(), "9.8");
    campaigns().storeRank(551, "Poor");
    EXPECT_EQ(campaigns().getAverageRankings(), "100");
}

TEST_F(CampaignsTest, ALateRankLeavesTheNextCampaignAndOtherPrizesAlone) {
    const std::string brackets = "'relativeReward':{'1:1':{'n':1}},";
    const RHDict first = publishCampaign("first", {kTwoCompys}, brackets).getDictionary("campaignLoad");
    const RHDict second = publishCampaign("second", {kTwoCompys}, brackets).getDictionary("campaignLoad");
    start();
    // Neither of these campaigns is the running one. Their ranks must not end it, and the second
    // prize must not replace the first, so the pool holds three events without a name and two
    // rewards.
    campaigns().applyRelativeRewardForRank(first, 1);
    campaigns().applyRelativeRewardForRank(second, 1);
    EXPECT_TRUE(campaigns().isCampaignActive());
    EXPECT_THAT(column(events().getAllCustomEvent(), "name"), ElementsAre("", "", "", "Reward", "Reward"));
}

TEST_F(CampaignsTest, APrizeThatIsDueOutlivesItsEventTheNextCampaignAndARestart) {
    const RHDict first = publishCampaign("first", {kTwoCompys}, "'relativeReward':{'1:1':{'n':7}},");
    campaigns().startCampaignForMessage(first);
    // Two deliveries finish the only stage, so from here on the campaign waits for its rank.
    deliver();
    deliver();
    start();
    events().eraseEvent(first);
    campaigns().saveData();
    // Saving, resetting and loading stand for a restart: what was kept about the prize must have
    // gone through the file.
    campaigns().reset();
    campaigns().loadData();

    // The handle held by the test still has the campaign's data, although its event has left the
    // pool.
    campaigns().applyRelativeRewardForRank(first.getDictionary("campaignLoad"), 1);
    const RHDict message = events().getEventForIdentifier("bodyResult");
    EXPECT_EQ(cardOf(message.getArray("body"), 0).getDictionaryEx("consequence").getInt("n"), 7);
    EXPECT_EQ(campaigns().getCampaignId(), "fair");
}

TEST_F(CampaignsTest, ThePreviewOfTheHighestPriorityShowsUntilItsEventIsOver) {
    // Publishes an event and returns the preview shown after it. The pointer keeps a replaced
    // preview alive, so that it can still be compared and asked for its parent.
    const auto offer = [](const std::string& id, int priority, const std::string& pictures = "rodeoPreview1.png") {
        publish(id, "'eventPreviewPrio':" + std::to_string(priority) + ",'eventPreviewImage':'" + pictures + "'");
        return GxPointer<CampaignEventPreview>(campaigns().getCurrentEventPreview());
    };
    const auto first = offer("first", 2);
    // An equal priority does not push out the preview that is already there.
    EXPECT_EQ(offer("equal", 2), first);
    // The first picture leads out of its folder and is refused with a line in the log, while the
    // preview itself still appears.
    const auto higher = offer("higher", 3, "../PlayerSaveData.png,rodeoPreview2.png");
    EXPECT_EQ(higher->getPrio(), 3);
    EXPECT_FALSE(first->getParent());
    EXPECT_EQ(log.count("'../PlayerSaveData.png' is no file name"), 1);

    Jvm::advance(3600);
    // The preview goes away by itself once frames have run past the end of its event.
    stepSeconds(1.1);
    EXPECT_FALSE(higher->getParent());
    // Asking for the preview by name must not bring back an event that is over.
    campaigns().displayEventPreviewImage("first");
    EXPECT_FALSE(campaigns().getCurrentEventPreview());
}

TEST_F(CampaignsTest, PrizesAreListedByRank) {
    // The brackets are written out of order, and 'odd' is not one. The rows must come sorted by
    // their first rank, without it.
    publishCampaign("fair", {kTwoCompys},
                    "'relativeReward':{'11:50':{'ressources':{'worker':{'name':'Max'},'carToUnlock':3}},'odd':{'n':1},"
                    "'6:10':{'ressources':{'fuel':2}},'1:2':{'ressources':{'coins':5,'cash':9}},'3:5':{'n':1}},");
    const RHArray zone = campaigns().getDynamicZoneForRelativeRewards("fair");
    // Each bracket gives two rows, a heading and its prize. A prize without resources leaves its
    // text empty, and cash stands before coins whatever their order in the data.
    EXPECT_THAT(column(zone, "text"), ElementsAre("First prize", "+9 &CH& +5 &CS& ", "3 - 5", "", "6 - 10", "+2 &FS& ",
                                                  "11 - 50", " + &workerSprite:Max + &carSprite:3"));
    // The headings have a colour and the prize rows have none.
    EXPECT_THAT(column(zone, "textColor"),
                ElementsAre("255,175,0,255", "", "206,206,206,255", "", "205,133,63,255", "", "255,255,255,255", ""));
    // An unknown campaign gives an empty array and not null, so a caller can walk it at once.
    EXPECT_TRUE(campaigns().getDynamicZoneForRelativeRewards("unknown")->isEmpty());
}

TEST_F(CampaignsTest, RewardIconsStandInOrderWithShortAmounts) {
    const RHDict row = CampaignManager::makeShortEventDicForConsequence(
        data("{'ressources':{'coins':2500000,'donuts':1500,'cash':999,'carToUnlock':3,"
             "'relicPool':[{'itemSprite':'a'},{'itemSprite':'b'},{'itemSprite':'c'}]}}"));
    const RHArray slots = row.getArray("buttonPool");
    Texts amounts;
    for (int index = 0; index < slots.count(); ++index) {
        const RHDict icon = slots.getDictionaryAt(index);
        amounts.push_back(icon.getArrayEx("textPool").getDictionaryExAt(0).getString("textString"));
    }
    // The order is cash, donuts, coins, car and relics, not that of the data. Amounts are cut and
    // not rounded: 1500 becomes 1k and 2500000 becomes 2M. The car shows no amount, and each relic
    // has a slot of its own.
    EXPECT_THAT(amounts, ElementsAre("x999", "x1k", "x2M", "", "x1", "x1", "x1"));
}

TEST_F(CampaignsTest, AnIntervalNamesTheRowsOfABoard) {
    // The first number is the starting rank, the third the step and the fourth the number of rows:
    // 11 + 3 * 5 gives 26. A rank below 1 is shown as 1. Too few numbers or a negative count give
    // no rows, and a huge count stops at 100 rows, with ranks held at INT_MAX where they would
    // overflow.
    const struct {
        const char* interval;
        int rows, lastRank;
    } cases[] = {{"11,0,5,4", 4, 26},
                 {"-5,0,1,2", 2, 1},
                 {"0,5", 0, 0},
                 {"1,0,1,-3", 0, 0},
                 {"1,0,2000000000,2000000000", 100, INT_MAX}};
    for (const auto& [interval, rows, lastRank] : cases) {
        const RHArray zone = campaigns().getDynamicZoneForLeaderboard("fair", interval, "points", "msg_points");
        // The heading is row 0, so the last rank stands in the row whose index equals the number
        // of rows.
        EXPECT_EQ(zone.count(), 1 + rows) << interval;
        EXPECT_EQ(cardOf(zone, rows).getInt("rankingNumber"), lastRank) << interval;
    }

    // The board of opponents takes no id; the button's action gets it from the running campaign.
    start();
    EXPECT_EQ(cardOf(campaigns().getDynamicZoneForRacingOpponent("0,0,0,2"), 2).getString("buttonAction"),
              "startRaceForLeaderboard:fair");
}

TEST_F(CampaignsTest, AStartMessageCarriesItsStageAndLeavesTheEventAsItWas) {
    const RHDict event = data(std::string("{'isCampaign':1,'body':[{'isObjective':1,'text':'Bring %@!'},"
                                          "{'buttonPool':[{'buttonAction':'startCampaign'}]}],'campaignLoad':{"
                                          "'campaignID':'fair','campaignTitle':'Fair','campaignStage':[{'n':1},"
                                          "{'questCondition':[") +
                              kTwoCompys + "]}]}}");
    // Keeps the event as text, because the message has to be built from a copy: stage, objective
    // text and flags may change there but not in the source.
    const std::string before = event.prettyPrint();
    campaigns().buildMessageToAddInCustomEventPool(event, 1);

    const RHDict message = events().getEventForIdentifier("fair");
    // The placeholder is filled from stage 1, the one asked for. Stage 0 has no objective.
    EXPECT_EQ(column(message.getArray("body"), "text")[0], "Bring 0/2 Compy!");
    // The start button carries the whole stage as a quest, which takes its name from the
    // campaign's title.
    const Quest stage = cardOf(message.getArray("body"), 1).getDictionary("campaignContent");
    EXPECT_EQ(stage.getName(), "Fair");
    EXPECT_EQ(stage.getObjective(0).getTarget(), 2);
    EXPECT_FALSE(message.hasObject("isCampaign"));
    EXPECT_EQ(event.prettyPrint(), before);
}

} // namespace
