/*
 * Decides whether the player belongs to a group that is described by a text such as "minLevel7" or
 * "hasWorker:Ada". belongToGroup compares the beginning of the text with the keys of kQuestions,
 * then with those of kMeasures, and the first that fits gives the answer. The four methods that
 * take a list, separated by commas, ask it for one criterion after another and stop as soon as the
 * result is certain. That matters because asking can have effects: "incCurrentVariable" counts up,
 * and "minCheating" runs the whole cheat check.
 */
#include "player/PlayerGroups.h"

#include "base/GxTime.h"
#include "battle/Battle.h"
#include "campaigns/CampaignManager.h"
#include "events/EventManager.h"
#include "events/OnlineEventWindow.h"
#include "ext/GxForeach.h"
#include "ext/RHArray.h"
#include "ext/StringUtils.h"
#include "gacha/GachaManager.h"
#include "platform/AdsService.h"
#include "platform/PlatformInterface.h"
#include "player/Player.h"
#include "products/CarLockManager.h"
#include "research/ResearchManager.h"
#include "services/GameManager.h"
#include "social/SocialManager.h"
#include "workers/Worker.h"
#include "workers/WorkerManager.h"

#include <algorithm>
#include <cmath>
#include <optional>

namespace {

// A draw outside 1 to 100 is treated as if there had been none.
constexpr double kLowestDraw = 1;
constexpr double kHighestDraw = 100;
/// Is neither at least nor at most anything.
constexpr double kNoValue = NAN;

/// A criterion whose key is known: "minLevel7" has the operand "7", "hasWorker:Ada" the argument "Ada".
struct Criterion {
    Player& player;
    // Only a reference, so a criterion must not outlive the call of belongToGroup that made it.
    const std::string& text;
    std::string operand;
    std::vector<std::string> pieces;

    int number() const { return StringUtils::parseInt(operand); }
    double real() const { return StringUtils::parseDouble(operand); }
    // The first piece is the key itself: "eventVariable:sale:visits:min3" has four pieces and
    // three arguments.
    std::size_t argumentCount() const { return pieces.size() - 1; }
    /// Counted from 1.
    std::string argument(std::size_t index = 1) const { return index < pieces.size() ? pieces[index] : ""; }
};

using In = const Criterion&;

double secondsSince(double time) {
    return PlatformInterface::getCurrentTime() - time;
}

bool isOlderThanDays(double time, int days) {
    // Multiplied as double because the number comes from a text: 30,000 days are about 2.59
    // billion seconds, more than a 32-bit int holds.
    return secondsSince(time) > static_cast<double>(days) * kSecondsPerDay;
}

// ---- Workers

bool isInBattleTeam(In c) {
    for (const Worker* worker : GxForeach<Worker>(WorkerManager::get()->getBattleTeamArray())) {
        gxLog("workerName %s", worker->getName().c_str());
        gxLog("workerName to Check %s", c.argument().c_str());
        if (worker->getName() == c.argument())
            return true;
    }
    return false;
}

bool isMonsterLoaded(In c) {
    const RHDict monsters = WorkerManager::get()->getAllMonsterData();
    return monsters.getDictionaryEx("MonsterPool").hasObject(c.argument());
}

int teamSize() {
    return ResearchManager::get()->getMaxWorkerPerCar();
}

// Takes the technology from the first argument, and the measure's limit comes from the second, as
// in "minTechValue:speed:3". With fewer than two the result is no value, and neither "min" nor
// "max" holds.
double techValue(In c) {
    return c.argumentCount() < 2 ? kNoValue : std::trunc(ResearchManager::get()->getValueForTechName(c.argument()));
}

// ---- Events

/// The comparison is "min", "max" or "equ" with a number.
bool variablePasses(const RHDict& variables, const std::string& name, const std::string& comparison) {
    // Both sides are narrowed to float, so that "equ" can match a fraction that was stored with
    // less precision than the text gives.
    const auto value = static_cast<float>(variables.getDouble(name));
    // The first three letters name the comparison and the rest is the limit: "min3" holds from 3
    // up. Any other word gives false.
    const std::string kind = comparison.substr(0, 3);
    // Cuts by the real length of kind, since a position of 3 would throw on a text that is
    // shorter.
    const auto limit = static_cast<float>(StringUtils::parseDouble(comparison.substr(kind.size())));
    return (kind == "min" && value >= limit) || (kind == "max" && value <= limit) || (kind == "equ" && value == limit);
}

bool currentVariablePasses(In c) {
    return variablePasses(EventManager::get()->getCurrentEventVariable(), c.argument(1), c.argument(2));
}

// Counts up before it compares. Starting from 0, "incCurrentVariable:visits:min3" first holds the
// third time it is asked. Each asking changes the event's data, even when the answer is no, so
// they are marked for saving.
bool incrementedVariablePasses(In c) {
    const RHDict variables = EventManager::get()->getCurrentEventVariable();
    variables.setDouble(c.argument(1), variables.getDouble(c.argument(1)) + 1);
    c.player.setShallSaveEventData(true);
    return variablePasses(variables, c.argument(1), c.argument(2));
}

bool eventVariablePasses(In c) {
    gxLog("eventVariable %s", c.text.c_str());
    return variablePasses(EventManager::get()->getVariableForEventIdentifier(c.argument(1)), c.argument(2),
                          c.argument(3));
}

bool hasItemDiscount(In c) {
    return EventManager::get()->getDiscountForItemType(c.argument(1), StringUtils::parseInt(c.argument(2))) != 0;
}

double hoursPlayed(In) {
    const EventManager* events = EventManager::get();
    // Adds time in play and in menus, then cuts to whole hours: 9,000 seconds are 2.
    return std::trunc((events->getTotalPlayTime() + events->getTotalMenuTime()) / kSecondsPerHour);
}

double secondsLeftInEvent(In) {
    return EventManager::get()->getSecondLeftForCurrentEvent();
}

template <class Screen>
double drawOf(Screen* screen) {
    // Without an open screen there is no draw. The NaN also fails the range check below and comes
    // out as no value again.
    const double draw = screen ? std::trunc(screen->getCurrentRandomNumber()) : kNoValue;
    return draw >= kLowestDraw && draw <= kHighestDraw ? draw : kNoValue;
}

double gachaUses(In c) {
    if (c.argumentCount() > 1)
        return kNoValue;
    // Without an argument the uses of all gachas count, with one those of the gacha it names.
    return c.argumentCount() ? GachaManager::get()->countGachaUse(c.argument()) : GachaManager::get()->countGachaUse();
}

// ---- Campaigns

bool isCampaignActive(In c) {
    const CampaignManager* campaigns = CampaignManager::get();
    // The id alone isn't enough; the campaign's data must be there too.
    return campaigns->getCurrentCampaignId() == c.argument() && campaigns->getCurrentCampaignDic();
}

double stagePercent(In) {
    const std::vector<std::string> progress =
        StringUtils::split(CampaignManager::get()->getCurrentProgressString(), '/');
    // A text without a slash has no total to compare with, so neither "min" nor "max" holds.
    if (progress.size() < 2)
        return kNoValue;
    // "3/8" gives 37.5. The 100.0 comes first to make the whole calculation floating point; with
    // ints, 3 / 8 would be 0.
    return static_cast<float>(100.0 * StringUtils::parseInt(progress[0]) / StringUtils::parseInt(progress[1]));
}

// ---- The keys

/// A key that is a question of its own. With fewer arguments than it needs, it doesn't hold.
struct Question {
    // Compared with the beginning of the criterion. A key that begins with another one therefore
    // has to stand before it in the table, or it is never reached.
    const char* key;
    // A plain function pointer, so the lambdas in the table can't capture anything and get what
    // they need from the criterion.
    bool (*holds)(In);
    std::size_t arguments = 0;
};

// clang-format off
constexpr Question kQuestions[] = {
    {"curLevel", [](In c) { return c.player.getGeneralPlayerLevel() == c.number(); }},
    {"tutorialFinished", [](In c) { return c.player.isTutorialFinished(c.argument()); }},
    {"cheatAreOn", [](In c) { return c.player.cheatAreOn(); }},
    {"fileHackDetected", [](In c) { return c.player.getFileHackDetected(); }},
    {"hasReferral", [](In c) { return !c.player.getReferalUserId().empty(); }},
    {"activeGrandPrix", [](In c) { return c.player.getActiveGrandPrix() == StringUtils::parseInt(c.operand, 1); }},
    {"attributionAdGroup", [](In c) { return c.player.getAcquisitionAdGroup() == c.argument(); }, 1},
    {"attributionCampaign", [](In c) { return c.player.getAcquisitionCampaign() == c.argument(); }, 1},
    {"attributionCreative", [](In c) { return c.player.getAcquisitionCreative() == c.argument(); }, 1},
    {"attributionNetwork",
     [](In c) { return c.player.getAcquisitionNetwork().find(c.argument()) != std::string::npos; }, 1},
    // Despite their names, these two hold when more days than the number have passed.
    {"maxDaysSincePay", [](In c) { return isOlderThanDays(c.player.getLastTimeOfPay(), c.number()); }},
    {"maxDaysSinceRewarded", [](In c) { return isOlderThanDays(c.player.getLastTimeRewarded(), c.number()); }},

    {"carBuilt", [](In c) { return CarLockManager::get()->getNumberOfCarBuilt(c.number()) != 0; }},
    {"carIsUnlocked", [](In c) { return !CarLockManager::get()->isCarIndexLocked(c.number()); }},

    {"hasWorker", [](In c) { return WorkerManager::get()->hasWorker(c.argument()) != nullptr; }},
    {"workerInBattleTeam", isInBattleTeam},
    {"isBattleWorkerAssigned:",
     [](In c) { return WorkerManager::get()->isBattleWorkerAssigned(StringUtils::parseInt(c.argument())); }, 1},
    {"monsterIsLoaded", isMonsterLoaded, 1},

    {"currentVariable", currentVariablePasses, 2},
    {"incCurrentVariable", incrementedVariablePasses, 2},
    {"eventVariable", eventVariablePasses, 3},
    {"liveEventActive", [](In c) { return EventManager::get()->getEventForIdentifier(c.argument()) != nullptr; }, 1},
    {"discountForItem", hasItemDiscount, 2},
    {"discountForCampaign", [](In c) { return EventManager::get()->getDiscountForItemType(c.argument(), 0) >= 1; }},
    {"isTimerStarted", [](In c) { return EventManager::get()->isTimerStarted(c.argument()); }, 1},

    {"campaignActive:", isCampaignActive},
    {"campaignIsPaused", [](In) { return CampaignManager::get()->isCampaignPaused(); }},
    {"campaignFinalStage", [](In) { return CampaignManager::get()->isFinalStage(); }},
    {"campaignFinalGoalIsAchieved", [](In) { return CampaignManager::get()->isFinalGoalAchieved(); }},

    {"playnetIsLogin", [](In) { return GameManager::get()->isLogin(); }},
    {"referalCodeIsActivated", [](In) { return GameManager::get()->hasEnableReferalCode(); }},
    {"facebookIsConnected", [](In) { return SocialManager::get()->isSessionValid(); }},
    {"countryTier", [](In c) { return AdsService::get()->getCountryTier() == c.number(); }},
};

/// Gives two keys: "min" + name holds from the limit up, "max" + name from the limit down.
struct Measure {
    const char* name;
    // May return kNoValue, and then both keys of the measure give false.
    double (*value)(In);
    // By default the number that directly follows the name, so 7 in "minLevel7".
    double (*limit)(In) = [](In c) -> double { return c.number(); };
};

// A value and its limit must have the same unit. The time left is in seconds, so "DayLeft"
// multiplies its limit: 1.5 days become 129,600. "Cheating" has side effects, since
// checkCheaterProbability stores the score and may upload the save or lift a ban.
constexpr Measure kMeasures[] = {
    {"Level", [](In c) -> double { return c.player.getGeneralPlayerLevel(); }},
    {"DonutsLeft", [](In c) -> double { return c.player.getGeneralDonutValue(); }},
    {"FuelLeft", [](In c) -> double { return c.player.getGeneralFuelValue(); }},
    {"Spent", [](In c) -> double { return c.player.getDollarSpent(); }},
    {"Race", [](In c) -> double { return c.player.getNumberOfRace(); }},
    {"OnlineVictory", [](In c) -> double { return c.player.getRaceWithStrangerWon(); }},
    {"MysteryCardBought", [](In c) -> double { return c.player.getMysteryCardBought(); }},
    {"Referral", [](In c) -> double { return c.player.getNumberOfReferee(); }},
    {"NumberOfPlayDays", [](In c) -> double { return c.player.getNumberOfPlayDays(); }},
    {"DaysSinceStarted", [](In c) { return std::trunc(secondsSince(c.player.getFirstTimeOfPlay()) / kSecondsPerDay); }},
    {"Cheating", [](In c) -> double { return c.player.checkCheaterProbability(); }},
    {"Version", [](In) -> double { return PlatformInterface::appVersion(); },
     [](In c) -> double { return static_cast<float>(c.real()); }},

    // The first name that fits is taken, so "Random" comes after those that begin with it.
    {"RandomGroup", [](In c) -> double { return c.player.getRandomGroup(); }},
    {"RandomBattle", [](In c) { return drawOf(c.player.getCurrentBattleScene()); }},
    {"Random", [](In c) { return drawOf(c.player.getCurrentOnlineEventWindow()); }},

    {"TeamWF", [](In) -> double { return WorkerManager::get()->getTeamWF(); }},
    {"PoolWF", [](In) -> double { return WorkerManager::get()->computeWfForWorkerPool(); }},
    {"TeamBF", [](In) -> double { return WorkerManager::get()->computeTeamBattleForce(teamSize()); }},
    {"AverageTeamBF", [](In) -> double { return WorkerManager::get()->computeAverageTeamBattleForce(teamSize()); }},
    {"TechValue", techValue, [](In c) -> double { return StringUtils::parseInt(c.argument(2)); }},
    {"GachaUse", gachaUses},

    {"Hour", hoursPlayed},
    {"TimeLeft", secondsLeftInEvent, [](In c) { return c.real(); }},
    {"DayLeft", secondsLeftInEvent, [](In c) { return c.real() * kSecondsPerDay; }},

    {"EventHistory", [](In) -> double { return RHArray(CampaignManager::get()->getAllEventHistory()).count(); }},
    {"CampaignStage", [](In) -> double { return CampaignManager::get()->getCurrentStage(); }},
    {"StageProgress", stagePercent},
    {"EventScore",
     [](In) -> double { return StringUtils::parseInt(CampaignManager::get()->getCurrentProgressString()); }},

    {"FriendsPlaying", [](In) -> double { return RHArray(GameManager::get()->getAllGamePlayingFriends()).count(); }},
    {"FriendsInvited", [](In) -> double { return SocialManager::get()->getFriendsInvited(); }},
    {"GrandPrixNotification", [](In) -> double { return SocialManager::get()->getNumberOfGrandPrixNotification(); }},
};
// clang-format on

/// The first criterion of the list with the wanted answer. Those after it aren't asked: asking can have an effect.
std::optional<std::string> firstThatIs(bool wanted, Player& player, const std::string& list) {
    for (const std::string& criterion : StringUtils::split(list, ',')) {
        if (player.belongToGroup(criterion) == wanted)
            return criterion;
    }
    // Reached only when each criterion gave the opposite answer.
    return std::nullopt;
}

} // namespace

// Tells whether belongToGroup would know the criterion, without asking it, so nothing is counted
// or changed. It has to follow the same rules for prefixes and arguments. For measures only the
// name is checked, not the number or the arguments behind it.
bool isPlayerGroup(const std::string& criterion) {
    const auto begins = [&criterion](const std::string& key) { return StringUtils::hasPrefix(criterion, key); };
    const std::size_t arguments = StringUtils::split(criterion, ':').size() - 1;
    return std::any_of(
               std::begin(kQuestions), std::end(kQuestions),
               [&](const Question& question) { return begins(question.key) && arguments >= question.arguments; }) ||
           std::any_of(std::begin(kMeasures), std::end(kMeasures), [&](const Measure& measure) {
               return begins(std::string("min") + measure.name) || begins(std::string("max") + measure.name);
           });
}

bool Player::belongToGroup(const std::string& criterion) {
    // Gives a criterion only when the text begins with the key. What follows the key becomes the
    // operand, while the pieces are split from the whole text.
    const auto read = [&](std::string_view key) -> std::optional<Criterion> {
        if (!StringUtils::hasPrefix(criterion, key))
            return std::nullopt;
        return Criterion{*this, criterion, criterion.substr(key.size()), StringUtils::split(criterion, ':')};
    };

    for (const Question& question : kQuestions) {
        // The first fitting key is final. With too few arguments the answer is false, and the
        // measures aren't tried any more.
        if (const auto c = read(question.key))
            return c->argumentCount() >= question.arguments && question.holds(*c);
    }
    for (const Measure& measure : kMeasures) {
        // Limits are included on both sides: at level 7, "maxLevel7" and "minLevel7" both hold.
        if (const auto c = read(std::string("max") + measure.name))
            return measure.value(*c) <= measure.limit(*c);
        if (const auto c = read(std::string("min") + measure.name)) {
            const bool holds = measure.value(*c) >= measure.limit(*c);
            if (StringUtils::hasPrefix(criterion, "minNumberOfPlayDays"))
                gxLog("numberOfPlayDays = %d / %d / %d", getNumberOfPlayDays(), c->number(), holds);
            return holds;
        }
    }
    // A criterion that nobody knows counts as not belonging. mustBeGroups then refuses the player,
    // while mustNotBeOfAnyGroup lets him pass.
    return false;
}

// Each criterion has to hold. "minLevel5,maxLevel9" accepts level 7 and refuses 12.
bool Player::mustBeGroups(const std::string& list) {
    return list.empty() || !firstThatIs(false, *this, list);
}

// One criterion that fails is enough, so only somebody who belongs to all the groups is refused.
// "minLevel5,maxLevel9" refuses level 7 and accepts 12. To exclude the members of each single
// group, use mustNotBeOfAnyGroup.
bool Player::mustNotBeGroups(const std::string& list) {
    return list.empty() || firstThatIs(false, *this, list);
}

// One criterion that holds is enough, and those behind it aren't asked.
bool Player::mustBeOfAnyGroup(const std::string& list) {
    return list.empty() || firstThatIs(true, *this, list);
}

// Each criterion has to fail: level 12 is refused by "minLevel5,maxLevel9" because the first one
// holds. An empty list finds no group and passes without a test of its own.
bool Player::mustNotBeOfAnyGroup(const std::string& list) {
    const std::optional<std::string> group = firstThatIs(true, *this, list);
    if (group)
        gxLog("IS PART OF %s but it should not", group->c_str());
    return !group;
}

// A new dictionary for each call, with the values of that moment; it doesn't follow later changes.
GxDictionary* Player::getPlayerStateDic() const {
    const RHDict state = RHDict::create();
    state.setInt("level", getGeneralPlayerLevel());
    state.setInt("dollarSpent", getDollarSpent());
    state.setInt("gameQuarter", EventManager::get()->getGameQuarter());
    return state;
}
