#include "battle/Battle.h"
#include "campaigns/CampaignManager.h"
#include "events/EventManager.h"
#include "events/OnlineEventWindow.h"
#include "gacha/GachaManager.h"
#include "platform/AdsService.h"
#include "platform/PlatformInterface.h"
#include "products/CarLockManager.h"
#include "research/ResearchManager.h"
#include "services/GameManager.h"
#include "social/SocialManager.h"
#include "support/Jvm.h"
#include "support/PlayerFixture.h"
#include "workers/Worker.h"
#include "workers/WorkerManager.h"

namespace {

constexpr double kHour = 3600;
constexpr double kDay = 24 * kHour;

struct {
    bool campaignRuns = false, campaignPaused = false, finalStage = false;
    bool loggedIn = false, referred = false, socialSession = false;
    int windowDraw = 37;
    std::string progress = "6/8";
    GxPointer<GxDictionary> currentVariables;
} answers;

GxDictionary* dictionaryWith(const char* key, const char* text) {
    GxDictionary* dictionary = GxDictionary::create();
    dictionary->setText(key, text);
    return dictionary;
}

Worker* newWorker() {
    return gxAutorelease(new Worker());
}

} // namespace

// What the criteria ask of other subjects. In this program these definitions take the place of the library's, so that
// each question has an answer of its own, and a criterion that asks the wrong one is found out.
// clang-format off
std::string Worker::getName() const { return "Ada"; }
Worker* WorkerManager::hasWorker(const std::string& name) { return name == "Ada" ? newWorker() : nullptr; }
GxArray* WorkerManager::getBattleTeamArray() { return GxArray::create({newWorker()}); }
bool WorkerManager::isBattleWorkerAssigned(int slot) { return slot == 2; }
int WorkerManager::getTeamWF() { return 31; }
int WorkerManager::computeWfForWorkerPool() { return 32; }
int WorkerManager::computeTeamBattleForce(int count) { return 100 * count; }
int WorkerManager::computeAverageTeamBattleForce(int count) { return 10 * count; }
int ResearchManager::getMaxWorkerPerCar() const { return 4; }
float ResearchManager::getValueForTechName(const std::string& name) const { return name == "speed" ? 36.9f : 0; }
int CarLockManager::getNumberOfCarBuilt(int model) const { return model == 3 ? 2 : 0; }
bool CarLockManager::isCarIndexLocked(int model) { return model > 4; }
int GachaManager::countGachaUse() const { return 35; }
int GachaManager::countGachaUse(const std::string& machine) const { return machine == "big" ? 2 : 0; }
float Battle::getCurrentRandomNumber() const { return 38.9f; }
int OnlineEventWindow::getCurrentRandomNumber() const { return answers.windowDraw; }

GxDictionary* EventManager::getCurrentEventVariable() { return answers.currentVariables; }
GxArray* EventManager::getAllCustomEvent() const { return GxArray::create({dictionaryWith("eventIdentifier", "easter")}); }
bool EventManager::isTimerStarted(const std::string& name) { return name == "hunt"; }
double EventManager::getTotalPlayTime() const { return 3.5 * kHour; }
double EventManager::getTotalMenuTime() const { return 2.4 * kHour; }
double EventManager::getSecondLeftForCurrentEvent() { return 7 * kDay; }

GxDictionary* CampaignManager::getCurrentCampaignDic() const { return answers.campaignRuns ? GxDictionary::create() : nullptr; }
std::string CampaignManager::getCurrentProgressString() { return answers.progress; }
bool CampaignManager::isCampaignPaused(GxDictionary*) { return answers.campaignPaused; }
bool CampaignManager::isFinalStage(const Campaign*) { return answers.finalStage; }

bool GameManager::isLogin() const { return answers.loggedIn; }
bool GameManager::hasEnableReferalCode() const { return answers.referred; }
GxArray* GameManager::getAllGamePlayingFriends() const { return GxArray::create({GxDictionary::create()}); }
bool SocialManager::isSessionValid() const { return answers.socialSession; }
int SocialManager::getFriendsInvited() const { return 33; }
int SocialManager::getNumberOfGrandPrixNotification() const { return 34; }
// clang-format on

GxDictionary* WorkerManager::getAllMonsterData() const {
    GxDictionary* pool = dictionaryWith("Yeti", "yeti.png");
    pool->setText("Nameless", "");
    const RHDict monsters = RHDict::create();
    monsters.setDictionary("MonsterPool", pool);
    return monsters;
}

GxDictionary* EventManager::getVariableForEventIdentifier(const std::string& identifier) {
    return dictionaryWith("eggs", identifier == "easter" ? "9" : "0");
}

float EventManager::getDiscountForItemType(const std::string& type, int index) {
    if (type == "car" && index == 3)
        return 20;
    return index != 0 ? 0 : type == "campaign" ? 1 : type == "donut" ? 0.5f : 0;
}

namespace {

class Groups : public PlayerFixture {
protected:
    ~Groups() override { answers = {}; }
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
    Jvm::advance(23.9 * kDay);
    CampaignManager::get()->setCurrentStage(3);
    CampaignManager::get()->setAllEventHistory(GxArray::create({RHDict::create(), RHDict::create()}));
    player().setCurrentOnlineEventWindow(gxAutorelease(new OnlineEventWindow()));
    player().setCurrentBattleScene(gxAutorelease(new Battle()));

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
        {"TeamWF", 31},
        {"PoolWF", 32},
        {"TeamBF", 400},
        {"AverageTeamBF", 40},
        {"FriendsPlaying", 1},
        {"FriendsInvited", 33},
        {"GrandPrixNotification", 34},
        {"EventScore", 6},
        {"StageProgress", 75},
        {"GachaUse", 35},
        {"Hour", 5},
        {"TimeLeft", 7 * kDay},
        {"DayLeft", 7},
        {"TechValue:speed:", 36},
        {"Random", 37},
        {"RandomBattle", 38},
    };
    for (const auto& [name, value] : measures) {
        for (const int limit : {value - 1, value, value + 1}) {
            const std::string rest = name + std::to_string(limit);
            EXPECT_EQ(player().belongToGroup("min" + rest), limit <= value) << rest;
            EXPECT_EQ(player().belongToGroup("max" + rest), limit >= value) << rest;
        }
    }
}

TEST_F(Groups, CriteriaAreReadAsTheyAreWritten) {
    player().setGeneralPlayerLevel(7);
    player().setActiveGrandPrix(4);
    player().setAcquisitionNetwork("Big Ad Network");
    player().setAcquisitionCampaign("spring");
    player().setAcquisitionAdGroup("kids");
    player().setAcquisitionCreative("");
    player().setLastTimeOfPay(Jvm::kStartTime - 7 * kDay);
    player().finishTutorial("brand");
    player().startTutorial("quest");
    const std::string version = std::to_string(PlatformInterface::appVersion());
    const int tier = AdsService::get()->getCountryTier();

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
        {"maxDaysSinceRewarded7", true},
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
    CampaignManager::get()->setCurrentCampaignId("spring");
    answers.campaignRuns = true;
    const struct {
        const char* holds;
        std::vector<const char*> fail;
    } cases[] = {
        {"hasWorker:Ada", {"hasWorker:Bob", "hasWorker"}},
        {"workerInBattleTeam:Ada", {"workerInBattleTeam:ada", "workerInBattleTeam"}},
        {"isBattleWorkerAssigned:2", {"isBattleWorkerAssigned:1", "isBattleWorkerAssigned2"}},
        {"monsterIsLoaded:Yeti", {"monsterIsLoaded:Nameless", "monsterIsLoaded:Ada", "monsterIsLoaded"}},
        {"carBuilt3", {"carBuilt4"}},
        {"carIsUnlocked4", {"carIsUnlocked5"}},
        {"liveEventActive:easter", {"liveEventActive:east", "liveEventActive"}},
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
    answers.campaignRuns = false;
    EXPECT_FALSE(player().belongToGroup("campaignActive:spring"));
}

TEST_F(Groups, EventVariablesAreComparedAndCountedUp) {
    answers.currentVariables = record({{"eggs", "4"}}).data();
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
    for (const auto& [criterion, holds] : inTurn)
        EXPECT_EQ(player().belongToGroup(criterion), holds) << criterion;
}

TEST_F(Groups, AValueThatMeansNothingIsNeitherAboveNorBelowALimit) {
    player().setCurrentOnlineEventWindow(gxAutorelease(new OnlineEventWindow()));
    for (const int draw : {0, 1, 100, 101}) {
        answers.windowDraw = draw;
        EXPECT_EQ(player().mustBeOfAnyGroup("minRandom0,maxRandom200"), draw == 1 || draw == 100) << draw;
    }
    for (const char* progress : {"6", "0/0"}) {
        answers.progress = progress;
        EXPECT_FALSE(player().mustBeOfAnyGroup("minStageProgress0,maxStageProgress100")) << progress;
    }
}

TEST_F(Groups, SwitchesFollowTheState) {
    const std::pair<const char*, std::function<void()>> switches[] = {
        {"cheatAreOn", [] { player().setCheatOn(true); }},
        {"fileHackDetected", [] { player().setFileHackDetected(true); }},
        {"hasReferral", [] { player().setReferalUserId("42"); }},
        {"campaignFinalGoalIsAchieved", [] { CampaignManager::get()->setIsFinalGoalAchieved(true); }},
        {"campaignIsPaused", [] { answers.campaignPaused = true; }},
        {"campaignFinalStage", [] { answers.finalStage = true; }},
        {"playnetIsLogin", [] { answers.loggedIn = true; }},
        {"referalCodeIsActivated", [] { answers.referred = true; }},
        {"facebookIsConnected", [] { answers.socialSession = true; }},
    };
    for (const auto& [criterion, switchOn] : switches) {
        EXPECT_FALSE(player().belongToGroup(criterion)) << criterion;
        switchOn();
        EXPECT_TRUE(player().belongToGroup(criterion)) << criterion;
    }
}

TEST_F(Groups, ListsStopAtTheCriterionThatDecides) {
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
    player().mustBeGroups("curLevel2,minCheating0");
    player().mustBeOfAnyGroup("curLevel1,minCheating0");
    EXPECT_EQ(log.count("CHEAT PROBA"), 0);
}

} // namespace
