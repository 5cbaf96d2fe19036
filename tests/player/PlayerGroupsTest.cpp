/*
 * Checks the small language of criteria by which players are sorted into groups: a name with a
 * limit, such as "minLevel7", or a name with arguments after colons, such as "hasWorker:Ugg", and
 * comma-separated lists of these. The fixture builds a game in which the managers have something
 * to answer. Each test then sets up a state and runs a table of criteria through belongToGroup()
 * or the list methods. Chance and time are under control: seeds are pinned until they give the
 * wanted draw, and the clock moves only when told to.
 */
#include "base/GxRandom.h"
#include "battle/Battle.h"
#include "campaigns/CampaignManager.h"
#include "events/EventManager.h"
#include "events/OnlineEventWindow.h"
#include "ext/GxJSONConverter.h"
#include "gacha/GachaManager.h"
#include "platform/AdsService.h"
#include "platform/PlatformInterface.h"
#include "products/CarLockManager.h"
#include "research/ResearchManager.h"
#include "services/GameManager.h"
#include "social/SocialManager.h"
#include "support/Frames.h"
#include "support/GameFixture.h"
#include "support/Json.h"
#include "support/Jvm.h"
#include "support/TestServer.h"
#include "workers/Worker.h"
#include "workers/WorkerManager.h"

namespace {

// Times are in seconds, as the clock and the play times take them.
constexpr double kHour = 3600;
constexpr double kDay = 24 * kHour;

/// Opens the current event's window under a seed with which it draws that number.
void openWindowThatDraws(std::size_t number) {
    // Tries the seeds 1, 2, 3 and so on until the first draw below 100 is the wanted one. The
    // number must be under 100, or the search never ends.
    long seed = 0;
    do
        gxPinRandomSeed(++seed);
    while (gxRandomBelow(100) != number);
    // The trial draw has used up the first number of this seed, so the seed is pinned again and
    // the window gets that same number.
    gxPinRandomSeed(seed);
    OnlineEventWindow::createForBody(EventManager::get()->getCurrentOnlineEvent());
}

void signInToSocialNetwork() {
    TestServer::start();
    Jvm::setNetwork(true);
    SocialManager::get()->connect(true);
    // The session becomes valid only after frames have passed. A failed ASSERT leaves this helper
    // but not the test.
    ASSERT_TRUE(stepUntil([] { return SocialManager::get()->isSessionValid(); }));
}

/// Each question has an answer of its own, so that a criterion that asks the wrong one is found out.
class Groups : public GameFixture {
protected:
    Groups() {
        startFactory();
        // 36.9 is not a whole number, so the criterion on this value also shows what becomes of
        // the fraction.
        events().applyConsequence(parse(R"({'ressources': {'searchConsequence': [
            {'researchTrigger': 'speed', 'triggerValue': 36.9}, {'researchTrigger': 'maxWorkerPerCar', 'triggerValue': 3}]}})"));
        events().setCurrentOnlineEvent(
            parse("{'eventIdentifier': 'winter', 'startDate': '2024-06-01 12:00', 'lengthInHours': 168}"));
        // Five uses in all, two of them of "big": enough to tell the total from the count of a
        // single machine.
        for (const char* machine : {"big", "big", "small", "small", "small"})
            GachaManager::get()->setGachaUse(machine);
        workers().addWorkerByData(workers().getWorkerByName("Ugg"), /*reveal*/ false);
        workers().assignBattleWorker(workers().hasWorker("Ugg"), 2);
    }

    static EventManager& events() { return *EventManager::get(); }
    static WorkerManager& workers() { return *WorkerManager::get(); }
    static CampaignManager& campaigns() { return *CampaignManager::get(); }

    /// Of five stages, each of which asks for that many products.
    static void startCampaign(int amount) {
        // The stages are alike and counted from 0, so the last is stage 4. An amount of 0 gives a
        // goal for which no percentage of progress exists.
        const std::string stage =
            "{'questCondition': [{'ObjectiveType': 1, 'ObjectiveObjectIndex': 1, 'ObjectiveAmount': " +
            std::to_string(amount) + "}]}";
        const RHDict event =
            parse("{'eventIdentifier': 'spring', 'startDate': '2024-06-01 11:00', 'lengthInHours': 999,"
                  "'isCampaign': 1, 'campaignLoad': {'campaignID': 'spring', 'campaignStage': [" +
                  stage + "," + stage + "," + stage + "," + stage + "," + stage + "]}}");
        events().addCustomEventToPool(event);
        campaigns().startCampaignForMessage(event);
    }
};

TEST_F(Groups, EveryMeasureHoldsUpToAndFromItsValue) {
    player().setGeneralPlayerLevel(12);
    player().setGeneralDonutValue(13);
    player().setGeneralFuelValue(14);
    player().setDollarSpent(15);
    player().setNumberOfRace(16);
    player().setRaceWithStrangerWon(17);
    player().setMysteryCardBought(18);
    player().setNumberOfReferee(19);
    player().setNumberOfPlayDays(21);
    player().setRandomGroup(22);
    player().setGeneralCoinValue(1e9);
    // Noon on 1 June plus 23 days and 22 hours is 10:00 on 25 June, the start of the event set
    // below, so all its 168 hours, or 7 days, are left. Whole days count, which makes 23 since the
    // start.
    Jvm::advance(23 * kDay + 22 * kHour);
    startCampaign(8);
    // Stage 3 with 6 of the 8 products: 6 / 8 gives the 75 expected for the progress.
    campaigns().forceStage(3, 6);
    events().setCurrentOnlineEvent(
        parse("{'eventIdentifier': 'summer', 'startDate': '2024-06-25 10:00', 'lengthInHours': 168}"));
    // 6.5 hours of play and 2.4 in menus make 8.9; the table expects 8.
    events().setTotalPlayTime(6.5 * kHour);
    events().setTotalMenuTime(2.4 * kHour);
    SocialManager::get()->setFriendsInvited(33);
    SocialManager::get()->getRequestPool()->addObject(
        GxJSONConverter::getDictionary(R"({"data": {"RT": "4", "stakeIndex": "4"}})"));
    GameManager::get()->setAllGamePlayingFriends(GxArray::create({RHDict::create()}));
    campaigns().setAllEventHistory(GxArray::create({RHDict::create(), RHDict::create()}));
    // The window shows the current event, so this has to come after the event is set.
    openWindowThatDraws(37);
    Battle* battle = Battle::create(RHDict::create());

    const std::pair<std::string, int> measures[] = {
        {"Level", 12},
        {"DonutsLeft", 13},
        {"FuelLeft", 14},
        {"Spent", 15},
        {"Race", 16},
        {"OnlineVictory", 17},
        {"MysteryCardBought", 18},
        {"Referral", 19},
        {"NumberOfPlayDays", 21},
        {"RandomGroup", 22},
        {"DaysSinceStarted", 23},
        {"Cheating", 4},
        {"CampaignStage", 3},
        {"EventHistory", 2},
        {"TeamWF", workers().getTeamWF()},
        {"PoolWF", workers().computeWfForWorkerPool()},
        {"TeamBF", workers().computeTeamBattleForce(3)},
        {"AverageTeamBF", workers().computeTeamBattleForce(3) / 3},
        {"FriendsPlaying", 1},
        {"FriendsInvited", 33},
        {"GrandPrixNotification", 1},
        {"EventScore", 6},
        {"StageProgress", 75},
        {"GachaUse", 5},
        {"Hour", 8},
        {"TimeLeft", 7 * kDay},
        {"DayLeft", 7},
        {"TechValue:speed:", 36},
        {"Random", 37},
        {"RandomBattle", static_cast<int>(battle->getCurrentRandomNumber())},
    };
    // Each measure is asked just below, at and just above its value. For level 12, "min" holds
    // with 11 and 12 but not 13, and "max" with 12 and 13 but not 11.
    for (const auto& [name, value] : measures) {
        for (const int limit : {value - 1, value, value + 1}) {
            // Names that take an argument end in a colon, so the limit follows it, as in
            // "minTechValue:speed:36".
            const std::string rest = name + std::to_string(limit);
            EXPECT_EQ(player().belongToGroup("min" + rest), limit <= value) << rest;
            EXPECT_EQ(player().belongToGroup("max" + rest), limit >= value) << rest;
        }
    }
    // Not earlier, because the last measure asks the battle for its number.
    battle->cleanup();
}

TEST_F(Groups, CriteriaAreReadAsTheyAreWritten) {
    player().setGeneralPlayerLevel(7);
    player().setActiveGrandPrix(4);
    // The network is matched by a part of its name, "Ad Net", with case respected. The campaign
    // and the ad group have to match in full.
    player().setAcquisitionNetwork("Big Ad Network");
    player().setAcquisitionCampaign("spring");
    player().setAcquisitionAdGroup("kids");
    // Empty on purpose of the table: "attributionCreative:" asks for an empty name and holds,
    // while without the colon there is no question and it fails.
    player().setAcquisitionCreative("");
    // Exactly 7 days ago. The criterion holds when more days have passed than its limit says, so 6
    // holds and 7 does not.
    player().setLastTimeOfPay(Jvm::kStartTime - 7 * kDay);
    player().finishTutorial("brand");
    player().startTutorial("quest");
    const std::string version = std::to_string(PlatformInterface::appVersion());
    const int tier = AdsService::get()->getCountryTier();

    // A level limit is read up to the first character that does not fit: "7:1" and "7.9" give 7, "
    // 8" gives 8, and no number at all gives 0, so "minLevel" holds and "maxLevelabc" does not.
    // "activeGrandPrix" skips one character after its name, whatever it is: ":4" and "14" both ask
    // for 4, while "4" leaves nothing. Time limits keep their fraction: the event has 168 hours or
    // 604,800 seconds left, which is more than 604799.5. A technology that nobody set counts as 0.
    const std::pair<std::string, bool> cases[] = {
        {"", false},
        {"nonsense", false},
        {"MINLEVEL1", false},
        {" minLevel1", false},
        {"minLevel", true},
        {"minLevelabc", true},
        {"maxLevelabc", false},
        {"minLevel-3", true},
        {"minLevel 8", false},
        {"maxLevel7:1", true},
        {"minLevel7.9", true},
        {"minLevel99999999999", false},
        {"curLevel7", true},
        {"curLevel6", false},
        {"activeGrandPrix:4", true},
        {"activeGrandPrix14", true},
        {"activeGrandPrix4", false},
        {"activeGrandPrix", false},
        {"attributionNetwork:Ad Net", true},
        {"attributionNetwork:ad", false},
        {"attributionNetwork", false},
        {"attributionCampaign:spring", true},
        {"attributionCampaign:spr", false},
        {"attributionAdGroup:kids", true},
        {"attributionAdGroup:spring", false},
        {"attributionCreative:", true},
        {"attributionCreative", false},
        {"maxDaysSincePay6", true},
        {"maxDaysSincePay7", false},
        {"maxDaysSincePay99999", false},
        {"maxDaysSinceRewarded7", true},
        {"maxDaysSinceRewarded99999", false},
        {"tutorialFinished:brand", true},
        {"tutorialFinished:quest", false},
        {"tutorialFinished", false},
        {"minVersion" + version, true},
        {"maxVersion" + version, true},
        {"minVersion999.5", false},
        {"maxVersion0.1", false},
        {"countryTier" + std::to_string(tier), true},
        {"countryTier" + std::to_string(tier + 1), false},
        {"maxTimeLeft604799.5", false},
        {"minDayLeft7.5", false},
        {"maxGachaUse2:big", true},
        {"maxGachaUse1:big", false},
        {"maxGachaUse2:big:red", false},
        {"maxTechValue:speed", false},
        {"maxTechValue:other:0", true},
        // No battle and no event window.
        {"minRandom", false},
        {"maxRandom100", false},
        {"minRandomBattle", false},
        {"maxRandomBattle100", false},
        {"maxRandomGroup99", true},
    };
    for (const auto& [criterion, holds] : cases)
        EXPECT_EQ(player().belongToGroup(criterion), holds) << criterion;
}

TEST_F(Groups, QuestionsReachTheManagersWithTheirArguments) {
    // Asked while no campaign is running: an empty name must not match the absence of one.
    EXPECT_FALSE(player().belongToGroup("campaignActive:"));
    CarLockManager::get()->addCarToBuildData(3);
    // A discount may be negative or below one per cent and still counts as a discount.
    events().applyConsequence(parse(R"({'ressources': {'timers': [{'start': 'hunt', 'duration': 60}], 'discount': [
        {'itemType': 'car', 'itemIndex': 3, 'discountPercentage': -20}, {'itemType': 'campaign', 'discountPercentage': 1},
        {'itemType': 'donut', 'discountPercentage': 0.5}]}})"));
    startCampaign(8);
    Jvm::advance(1);
    // Beside each criterion that holds stand near misses: another name or number, a different
    // case, only part of the name, or no argument at all.
    const struct {
        const char* holds;
        std::vector<const char*> fail;
    } cases[] = {
        {"hasWorker:Ugg", {"hasWorker:Bob", "hasWorker"}},
        {"workerInBattleTeam:Ugg", {"workerInBattleTeam:ugg", "workerInBattleTeam"}},
        {"isBattleWorkerAssigned:2", {"isBattleWorkerAssigned:1", "isBattleWorkerAssigned2"}},
        {"monsterIsLoaded:goblin", {"monsterIsLoaded:Ada", "monsterIsLoaded:", "monsterIsLoaded"}},
        {"carBuilt3", {"carBuilt4"}},
        {"carIsUnlocked1", {"carIsUnlocked5"}},
        {"liveEventActive:spring", {"liveEventActive:spr", "liveEventActive"}},
        {"isTimerStarted:hunt", {"isTimerStarted:nap", "isTimerStarted"}},
        {"discountForItem:car:3", {"discountForItem:car:4", "discountForItem:shop:3", "discountForItem:campaign"}},
        {"discountForItem:donut:0", {"discountForCampaign:donut"}}, // Half a per cent.
        {"discountForCampaign:campaign", {"discountForCampaign:car", "discountForCampaign"}},
        {"campaignActive:spring", {"campaignActive:summer", "campaignActivespring"}},
    };
    for (const auto& c : cases) {
        EXPECT_TRUE(player().belongToGroup(c.holds)) << c.holds;
        for (const char* criterion : c.fail)
            EXPECT_FALSE(player().belongToGroup(criterion)) << criterion;
    }
    // The criterion held a moment ago, so this shows that the running campaign is asked anew and
    // that none at all is an answer too.
    campaigns().setCurrentCampaignDic(nullptr);
    EXPECT_FALSE(player().belongToGroup("campaignActive:spring"));
}

TEST_F(Groups, EventVariablesAreComparedAndCountedUp) {
    RHDict(events().getCurrentEventVariable()).setInt("eggs", 4);
    RHDict(events().getVariableForEventIdentifier("easter")).setInt("eggs", 9);
    // The order matters because the "inc" criteria change what they ask about. From 4, the
    // incomplete one changes nothing, "equ5" counts up to 5 and holds, and "max5" counts up to 6
    // and fails. That the last row finds 6 shows that the count goes up even when the comparison
    // fails.
    const std::pair<const char*, bool> inTurn[] = {
        {"currentVariable:eggs:equ4", true},      {"currentVariable:eggs:min4.5", false},
        {"currentVariable:eggs:max4", true},      {"currentVariable:eggs:max", false},
        {"currentVariable:eggs:any4", false},     {"currentVariable:eggs:", false},
        {"currentVariable:eggs", false},          {"currentVariable:hens:equ0", true},
        {"eventVariable:easter:eggs:equ9", true}, {"eventVariable:winter:eggs:equ9", false},
        {"eventVariable:eggs:max9", false},       {"incCurrentVariable:eggs", false},
        {"incCurrentVariable:eggs:equ5", true},   {"incCurrentVariable:eggs:max5", false},
        {"currentVariable:eggs:equ6", true},
    };
    // Cleared first, so that the flag found set at the end comes from the counting.
    player().setShallSaveEventData(false);
    for (const auto& [criterion, holds] : inTurn)
        EXPECT_EQ(player().belongToGroup(criterion), holds) << criterion;
    EXPECT_TRUE(player().isShallSaveEventData());
}

TEST_F(Groups, AValueThatMeansNothingIsNeitherAboveNorBelowALimit) {
    // A draw of 0 stands for no number, so even limits that would include it fail. 1 and 99 are
    // the ends of the range that counts.
    for (const int draw : {0, 1, 99}) {
        openWindowThatDraws(draw);
        EXPECT_EQ(player().mustBeOfAnyGroup("minRandom0,maxRandom200"), draw > 0) << draw;
    }
    // With an amount of 0 the progress would be a division by zero, so neither limit may hold.
    startCampaign(0);
    EXPECT_FALSE(player().mustBeOfAnyGroup("minStageProgress0,maxStageProgress100"));
}

TEST_F(Groups, SwitchesFollowTheState) {
    startCampaign(8);
    // The state is not reset between the rows, so each switch has to leave the criteria after it
    // off. Every criterion is asked before and after its switch, which rules out one that always
    // holds.
    const std::pair<const char*, std::function<void()>> switches[] = {
        {"cheatAreOn", [] { player().setCheatOn(true); }},
        {"fileHackDetected", [] { player().setFileHackDetected(true); }},
        {"hasReferral", [] { player().setReferalUserId("42"); }},
        {"campaignFinalGoalIsAchieved", [] { campaigns().setIsFinalGoalAchieved(true); }},
        {"campaignFinalStage", [] { campaigns().forceStage(4, 0); }},
        {"campaignIsPaused", [] { campaigns().pauseCampaign(); }},
        {"playnetIsLogin", [] { GameManager::get()->setLogin(true); }},
        {"referalCodeIsActivated", [] { GameManager::get()->setEnableReferalCode(true); }},
        {"facebookIsConnected", [] { signInToSocialNetwork(); }},
    };
    for (const auto& [criterion, switchOn] : switches) {
        EXPECT_FALSE(player().belongToGroup(criterion)) << criterion;
        switchOn();
        EXPECT_TRUE(player().belongToGroup(criterion)) << criterion;
    }
}

TEST_F(Groups, ListsStopAtTheCriterionThatDecides) {
    // The level is 1 here. An empty list satisfies all four methods. Otherwise the second column
    // is the opposite of the first, and the fourth of the third. A trailing comma adds an empty
    // criterion, which does not hold, so "curLevel1," no longer holds as a whole.
    const struct {
        const char* list;
        bool all, notAll, any, none;
    } cases[] = {
        {"", true, true, true, true},
        {"curLevel1,minLevel1", true, false, true, false},
        {"curLevel1,curLevel2", false, true, true, false},
        {"curLevel2,curLevel3", false, true, false, true},
        {"curLevel1,", false, true, true, false},
    };
    for (const auto& c : cases) {
        EXPECT_EQ(player().mustBeGroups(c.list), c.all) << c.list;
        EXPECT_EQ(player().mustNotBeGroups(c.list), c.notAll) << c.list;
        EXPECT_EQ(player().mustBeOfAnyGroup(c.list), c.any) << c.list;
        EXPECT_EQ(player().mustNotBeOfAnyGroup(c.list), c.none) << c.list;
    }
    // Asking for "minCheating0" would write to the log. In both lists the first criterion already
    // decides, one by failing and one by holding, so an empty log shows that the second is not
    // evaluated.
    player().mustBeGroups("curLevel2,minCheating0");
    player().mustBeOfAnyGroup("curLevel1,minCheating0");
    EXPECT_EQ(log.count("CHEAT PROBA"), 0);
}

} // namespace
