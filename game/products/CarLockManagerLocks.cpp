/*
 * Decides which models are locked and how near each is to being unlocked. A model's status starts
 * from the objectives in its catalogue entry; checkCarLockStatus judges these one by one, adds up
 * their shares as a percentage and opens the lock when all are met. The judging reads live state
 * from the player, the events, the research and the shops, so asking whether a model is locked can
 * itself unlock it. Parts count differently: their number is kept in the objective and raised by
 * incrementCollectedPart. Changes to locks and parts mark the lock data for saving.
 */
#include "products/CarLockManager.h"

#include "events/EventManager.h"
#include "ext/GxForeach.h"
#include "platform/PlatformInterface.h"
#include "player/Player.h"
#include "quests/AchievementChecker.h"
#include "quests/ObjectiveType.h"
#include "quests/QuestManager.h"
#include "research/ResearchManager.h"
#include "services/GameManager.h"
#include "shops/CommercialShop.h"
#include "social/RHGameCenterManager.h"
#include "ui/EventPrompt.h"
#include "ui/Notices.h"

namespace {

constexpr const char* kIsLocked = "isLocked";
constexpr const char* kCondition = "Condition";
constexpr const char* kAmount = "ObjectiveAmount";
constexpr const char* kRace1Achievement = "hasRaceFor1Cash_id";
constexpr const char* kRace2Achievement = "hasRaceFor2Cash_id";
/// Only collecting the result completes a breeding.
constexpr double kMostOfABreeding = 0.99;

/// How far an objective is: `value` of `amount`.
struct Standing {
    // Objectives that are simply met or not fill in this field alone and leave the amount at 0.
    bool isMet = false;
    float value = 0;
    float amount = 0;

    // With a share of 50, 3 of 10 gives 15. A met objective gives its full share even if the value
    // has gone past the amount. An amount of 0 makes the division infinite or not a number, and
    // this counts as no progress.
    float partOf(float share) const {
        const float part = isMet ? share : share * value / amount;
        return std::isfinite(part) ? part : 0;
    }
};

OBJECTIVE_TYPE typeOf(const RHDict& objective) {
    return OBJECTIVE_TYPE(objective.getInt("ObjectiveType"));
}

// Compares in the caller's own type; only the progress is turned into float, so large whole
// numbers aren't rounded before the decision.
template <class Number>
Standing compare(Number value, Number amount) {
    return {value >= amount, static_cast<float>(value), static_cast<float>(amount)};
}

// The achievement is posted whenever a met race objective is judged, which ends once the model is
// unlocked and no longer judged.
Standing judgeRace(bool hasRaced, const char* achievement) {
    if (hasRaced)
        RHGameCenterManager::postAchievement(achievement, 100);
    return {hasRaced};
}

Standing judgeBreeding(const RHDict& breeding, int carIndex) {
    const double length = breeding.getDouble("breedingLength");
    // The breeding under way counts only for the model it will result in. Writing the test as
    // !(length > 0) also turns away a length that is not a number, before the division below.
    if (breeding.getDictionaryEx("currentCombination").getInt("resultCar") != carIndex || !(length > 0))
        return {};
    // A breeding of 200 seconds begun 50 seconds ago gives 0.25. The clamp keeps a clock set to
    // before the start from giving negative progress.
    const double elapsed = (PlatformInterface::getCurrentTime() - breeding.getDouble("startDate")) / length;
    return {false, static_cast<float>(std::clamp(elapsed, 0.0, kMostOfABreeding)), 1};
}

// Turns one objective into a Standing without changing the objective. Types that return only a yes
// or no show no progress until they are met.
Standing judge(const CarLockManager& catalogue, const RHDict& objective, int carIndex) {
    const Player* player = Player::get();
    // The amount is read twice: whole for counts and levels, and as a float for objectives
    // measured in fractions.
    const int amount = objective.getInt(kAmount);
    const auto realAmount = static_cast<float>(objective.getDouble(kAmount));
    const int subject = objective.getInt("ObjectiveObjectIndex");

    switch (typeOf(objective)) {
    case OBJECTIVE_TYPE::ProductsOfModel:
        return compare(catalogue.getNumberOfCarBuilt(subject), amount);
    case OBJECTIVE_TYPE::PlayerLevel:
        return compare(player->getGeneralPlayerLevel(), amount);
    case OBJECTIVE_TYPE::Model:
        return judgeBreeding(catalogue.getBreedStatus(), carIndex);
    case OBJECTIVE_TYPE::Research:
        return {ResearchManager::get()->isTechnologyAcquired(objective.getString("researchTrigger"), amount)};
    case OBJECTIVE_TYPE::ShopBuilding:
        return {catalogue.isBuildingConstructed(subject, amount)};
    case OBJECTIVE_TYPE::RaceStake1:
        return judgeRace(player->hasRaceFor1Cash(), kRace1Achievement);
    case OBJECTIVE_TYPE::RaceStake2:
        return judgeRace(player->hasRaceFor2Cash(), kRace2Achievement);
    case OBJECTIVE_TYPE::Shops:
        return {static_cast<int>(player->getCommercialShopLine()->count()) >= amount};
    case OBJECTIVE_TYPE::Zombies:
        return compare<float>(EventManager::get()->getLifeTimeZombieShot(), realAmount);
    case OBJECTIVE_TYPE::Referrals:
        return compare<float>(player->getNumberOfReferee(), realAmount);
    // The four kinds of part share one rule: the count is stored in the objective itself.
    case OBJECTIVE_TYPE::AmberParts:
    case OBJECTIVE_TYPE::BoneParts:
    case OBJECTIVE_TYPE::DnaParts:
    case OBJECTIVE_TYPE::EggParts:
        return compare<float>(objective.getDouble("currentObjectiveAmount"), realAmount);
    case OBJECTIVE_TYPE::OnlineVictories:
        return compare<float>(player->getRaceWithStrangerWon(), realAmount);
    case OBJECTIVE_TYPE::EventVariable: {
        const RHDict variables =
            EventManager::get()->getVariableForEventIdentifier(objective.getString("changeVariableIdentifier"));
        const auto value = static_cast<float>(variables.getDouble(objective.getString("variableName")));
        return {value >= amount, value, realAmount};
    }
    // MysteryCard ends up here too and is never met by judging; checkCarLockStatus has its own
    // rule for it.
    default:
        return {};
    }
}

std::vector<RHDict> objectivesOfType(const GxArray* objectives, OBJECTIVE_TYPE type) {
    std::vector<RHDict> found;
    for (const RHDict objective : GxForeach<GxDictionary>(objectives)) {
        if (typeOf(objective) == type)
            found.push_back(objective);
    }
    return found;
}

} // namespace

void CarLockManager::initCarToLockStatus(int carIndex) {
    const std::string key = RHDict::getCarKey(carIndex);
    // A status that already exists is kept, since it holds the player's progress. This lets
    // addMissingLockStatuses run again after new models arrive.
    if (carLockStatus_->get<GxDictionary>(key))
        return;
    const RHDict entry = getEntry(carIndex);
    GxArray* objectives = entry.getArray(kCondition);
    const RHDict status = RHDict::create();
    status.copyKeysFromDict({"LevelRequired"}, entry);
    // A model without objectives is unlocked from the start.
    status.setInt(kIsLocked, !objectives->isEmpty());
    status.setArray(kCondition, objectives);
    carLockStatus_->setObject(key, status);
}

void CarLockManager::addMissingLockStatuses() {
    for (int model = 1; model <= getModelCount(); ++model)
        initCarToLockStatus(model);
}

void CarLockManager::checkCarLockStatus(int carIndex) {
    const RHDict status = getStatus(carIndex);
    if (status.getInt(kIsLocked) == 0)
        status.setInt(kPercentageKey, 100);
    // From here on only a status of exactly 1 is judged, so an unlocked model is never locked
    // again by this method.
    if (status.getInt(kIsLocked) != 1)
        return;

    const GxArray* objectives = status.getArray(kCondition);
    float percentage = 0;
    // Stays true for an empty list, so a locked model without objectives is unlocked at this
    // check.
    bool areAllMet = true;
    for (const RHDict objective : GxForeach<GxDictionary>(objectives)) {
        const Standing standing = judge(*this, objective, carIndex);
        if (standing.isMet)
            objective.setInt("ObjectiveIsComplete", 1);
        // The objectives weigh the same: with four of them each is worth 25, and one that is half
        // done adds 12.5.
        percentage += standing.partOf(100.0f / objectives->count());
        areAllMet &= standing.isMet;
    }
    // A mystery model is unlocked by having been built once, whatever its other objectives say.
    if (isCardTypeMystery(carIndex) && getNumberOfCarBuilt(carIndex) > 0) {
        percentage = 100;
        areAllMet = true;
    }
    status.setDouble(kPercentageKey, percentage);
    if (!areAllMet)
        return;

    // Set before the announcement. Later checks then return early, so the unlocking is announced
    // once.
    status.setInt(kIsLocked, 0);
    Player::get()->setShallSaveCarLockData(true);
    announceUnlocked(carIndex);
}

// Without a main game layer no notice is added, but the model stays unlocked. The index is
// captured by value because the prompt is created later.
void CarLockManager::announceUnlocked(int carIndex) {
    if (Player::get()->getMainGameLayer())
        Notices::add({"unlocked " + std::to_string(carIndex),
                      [carIndex] { return EventPrompt::createForNewCarUnlock(carIndex); }});
}

void CarLockManager::checkAllCarLockStatus() {
    // The number of statuses serves as the highest index, so the statuses have to run from 1
    // without gaps.
    for (int model = 1; model <= static_cast<int>(carLockStatus_->count()); ++model)
        checkCarLockStatus(model);
}

// Not a plain query: it judges the objectives first, and may thereby unlock the model and add a
// notice.
bool CarLockManager::isCarIndexLocked(int carIndex) {
    checkCarLockStatus(carIndex);
    return getStatus(carIndex).getInt(kIsLocked) != 0;
}

GxArray* CarLockManager::getConditionForCarIndex(int carIndex) const {
    return getStatus(carIndex).getArray(kCondition);
}

bool CarLockManager::isCardTypeMystery(int carIndex) const {
    return !objectivesOfType(getConditionForCarIndex(carIndex), OBJECTIVE_TYPE::MysteryCard).empty();
}

// The result of the last check; nothing is judged anew here.
float CarLockManager::getCurrentCompletitionPercentage(int carIndex) const {
    return static_cast<float>(getStatus(carIndex).getDouble(kPercentageKey));
}

// Opens the lock without looking at the objectives. It adds no notice, and neither will the next
// check, which finds the model already unlocked.
void CarLockManager::unlockCarIndex(int carIndex) {
    const RHDict status = getStatus(carIndex);
    status.setInt("unlockPercentage", 100);
    status.setInt(kIsLocked, 0);

    GameManager::get()->logGameEvent("CAR_UNLOCKED", {{"CAR_MODEL", std::to_string(carIndex)}});
    Player::get()->setShallSaveCarLockData(true);
}

void CarLockManager::unlockAllCar() {
    for (int model = 1; model <= getModelCount(); ++model)
        unlockCarIndex(model);
}

void CarLockManager::incrementCollectedPart(int objectiveType, int carIndex) {
    for (const RHDict& objective : objectivesOfType(getConditionForCarIndex(carIndex), OBJECTIVE_TYPE(objectiveType))) {
        QuestManager::get()->incrementCurrentObjectiveAmmount(objective, 1);
        Player::get()->setShallSaveCarLockData(true);
    }
    // Checked at once, so that the last part needed unlocks the model without waiting for the next
    // general check.
    checkCarLockStatus(carIndex);
}

// Counts the player's shops of this model; an amount of 0 is met even without a shop.
bool CarLockManager::isBuildingConstructed(int shopModel, int amount) const {
    int count = 0;
    for (const CommercialShop* shop : GxForeach<CommercialShop>(Player::get()->getCommercialShopLine()))
        count += shop->getLocalModelIndex() == shopModel;
    return count >= amount;
}

// Counts the models that are unlocked, not those that were built. Each one is checked on the way,
// so the call can unlock models.
int CarLockManager::getTotalDifferentCarBuit() {
    int unlocked = 0;
    for (int model = 1; model <= getModelCount(); ++model)
        unlocked += !isCarIndexLocked(model);
    return unlocked;
}

int CarLockManager::getLevelRequiredForCarIndex(int carIndex) const {
    const std::vector<RHDict> levels = objectivesOfType(getConditionForCarIndex(carIndex), OBJECTIVE_TYPE::PlayerLevel);
    // If several level objectives are present the last one decides, not the highest; 0 means that
    // no level is asked for.
    return levels.empty() ? 0 : levels.back().getInt(kAmount);
}

void CarLockManager::initRegisteredAchievements() {
    // Registers only what is already earned at this moment. The checker receives the same question
    // again rather than the answer, so a later call looks at the state of that time.
    const auto registerIfEarned = [](const std::string& id, auto isEarned) {
        if (isEarned()) {
            GameManager::get()->getAchievementsChecker()->registerSaveDataAchievement(
                id, [isEarned](const std::string&) { return isEarned(); });
        }
    };
    for (int model = 1; model <= getModelCount(); ++model)
        registerIfEarned(getBuiltAchievement(model), [model] { return get()->getNumberOfCarBuilt(model) != 0; });
    registerIfEarned(kRace1Achievement, [] { return Player::get()->hasRaceFor1Cash(); });
    registerIfEarned(kRace2Achievement, [] { return Player::get()->hasRaceFor2Cash(); });
    // Comes last, after the registrations above.
    RHGameCenterManager::loadAchievements();
}
