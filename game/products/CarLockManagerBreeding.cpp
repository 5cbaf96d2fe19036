/*
 * Works out which pairs of models can be bred, and follows the one breeding that runs. Both live
 * in breedStatus_: the lists of pairs and breeders, which initAllBreedingPossibility gathers from
 * the unlocking objectives, and the parents, start and length of the current breeding. The queries
 * for partners leave out pairs whose result is already unlocked. computeBreeding is called by the
 * manager's timer and, once the time is up, hands over to breedingIsFinish, which queues the
 * prompt once.
 */
#include "products/CarLockManager.h"

#include "addons/GxLocalNotification.h"
#include "base/GxNumbers.h"
#include "ext/GxForeach.h"
#include "ext/GxLocalize.h"
#include "ext/GxUtils.h"
#include "ext/RHArray.h"
#include "platform/PlatformInterface.h"
#include "player/Player.h"
#include "products/BreedingKeys.h"
#include "quests/ObjectiveType.h"
#include "ui/EventPrompt.h"
#include "ui/Notices.h"

using namespace BreedingKeys;

namespace {

constexpr const char* kBreeders = "breeder";

GxString* numberText(int number) {
    return GxString::create(std::to_string(number));
}

// The array is stored back after the change, because the status may not have held the list before,
// as on the first entry.
void appendTo(const RHDict& status, const char* list, GxObject* entry) {
    GxArray* entries = status.getArray(list);
    entries->addObject(entry);
    status.setArray(list, entries);
}

GxArray* combinationsOf(const RHDict& status) {
    return status.getArray(kCombinations);
}

// Models count from 1, so 0 means that no parent is chosen.
bool hasParents(const RHDict& status) {
    return status.getInt(kLeft) != 0 && status.getInt(kRight) != 0;
}

// The text of the remaining time is empty once nothing remains, so this agrees with that text.
bool isOver(const RHDict& status) {
    return Player::get()->getLocalizedStringForStartDate(status.getDouble(kStart), status.getDouble(kLength)).empty();
}

} // namespace

// What can be bred

void CarLockManager::initAllBreedingPossibility() {
    // Counts the lock statuses, so these must be complete and numbered without gaps for every
    // model to be reached.
    for (int model = 1; model <= static_cast<int>(carLockStatus_->count()); ++model) {
        for (const RHDict objective : GxForeach<GxDictionary>(getConditionForCarIndex(model))) {
            if (OBJECTIVE_TYPE(objective.getInt("ObjectiveType")) == OBJECTIVE_TYPE::Model)
                addPossibleCombination(objective, model);
        }
    }
}

// Such an objective keeps its two parents in fields with other names. Example: model 12 with an
// ObjectiveAmount of 3 and an ObjectiveObjectIndex of 7 becomes left 3, right 7, result 12.
void CarLockManager::addPossibleCombination(const RHDict& objective, int resultCar) {
    const RHDict combination = RHDict::create();
    for (const auto& [parent, source] : {std::pair{kLeft, "ObjectiveAmount"}, {kRight, "ObjectiveObjectIndex"}}) {
        // The parents are listed as breeders even if the pair itself is then dropped as known.
        addToPossibleBreeder(objective.getInt(source));
        combination.setInt(parent, objective.getInt(source));
    }
    combination.copyKeysFromDict({kBreedTime}, objective);
    combination.setInt(kResult, resultCar);
    if (!isCombinationAlreadyIn(combination))
        appendTo(breedStatus_, kCombinations, combination.data());
}

void CarLockManager::addToPossibleBreeder(int carIndex) {
    for (const GxString* breeder : GxForeach<GxString>(RHDict(breedStatus_).getArray(kBreeders))) {
        if (breeder->intValue() == carIndex)
            return;
    }
    appendTo(breedStatus_, kBreeders, numberText(carIndex));
}

// Compares the result alone, so each model keeps the first pair found for it and later pairs for
// the same model are dropped.
bool CarLockManager::isCombinationAlreadyIn(const RHDict& combination) const {
    for (const RHDict listed : GxForeach<GxDictionary>(combinationsOf(breedStatus_))) {
        if (listed.getInt(kResult) == combination.getInt(kResult))
            return true;
    }
    return false;
}

// The order of the parents does not matter: 3 with 7 finds the same entry as 7 with 3. If several
// entries name the pair, the first is returned.
GxDictionary* CarLockManager::getCombinationForCar1(int firstParent, int secondParent) const {
    for (const RHDict combination : GxForeach<GxDictionary>(combinationsOf(breedStatus_))) {
        const std::pair parents{combination.getInt(kLeft), combination.getInt(kRight)};
        if (parents == std::pair{firstParent, secondParent} || parents == std::pair{secondParent, firstParent})
            return combination;
    }
    return nullptr;
}

// Example: with the pair 3 and 7 giving 12, model 3 gets partner 7 as long as 12 is locked, and
// none from this pair afterwards.
GxArray* CarLockManager::getBreedableCarWithCarIndex(int carIndex) {
    GxArray* partners = GxArray::create();
    for (const RHDict combination : GxForeach<GxDictionary>(combinationsOf(breedStatus_))) {
        const int left = combination.getInt(kLeft);
        const int right = combination.getInt(kRight);
        // A pair only ever gives the first result that names it.
        if (!isCarIndexLocked(RHDict(getCombinationForCar1(left, right)).getInt(kResult)))
            continue;
        if (left == carIndex)
            partners->addObject(numberText(right));
        // Not an else: the model may stand on either side, and one paired with itself is added by
        // both tests.
        if (right == carIndex)
            partners->addObject(numberText(left));
    }
    return partners;
}

// Models without a partner are left out. The rest are ordered by how near they are to unlocking,
// with unlocked ones counted as 100 and so at the front.
GxArray* CarLockManager::getAllBreedableCar() {
    GxArray* candidates = GxArray::create();
    for (const GxString* breeder : GxForeach<GxString>(RHDict(breedStatus_).getArray(kBreeders))) {
        const int model = breeder->intValue();
        if (getBreedableCarWithCarIndex(model)->isEmpty())
            continue;
        const RHDict candidate = RHDict::create();
        candidate.setInt("carIndex", model);
        // A model that was unlocked outright has no fresh percentage yet.
        candidate.setInt("unlockPercentage",
                         isCarIndexLocked(model) ? gxSaturatedInt(getCurrentCompletitionPercentage(model)) : 100);
        candidates->addObject(candidate.data());
    }
    GxArray* models = GxArray::create();
    // The percentage served for sorting alone; the caller gets plain model numbers as text.
    for (const RHDict candidate : GxForeach<GxDictionary>(sortArray(candidates, "unlockPercentage")))
        models->addObject(numberText(candidate.getInt("carIndex")));
    return models;
}

// Highest value first, and the values are compared as whole numbers.
GxArray* CarLockManager::sortArray(const GxArray* dictionaries, const std::string& key) {
    const auto valueOf = [&key](GxObject* entry) { return RHDict(dynamic_cast<GxDictionary*>(entry)).getInt(key); };
    return gxSortedArray(dictionaries, [&](GxObject* a, GxObject* b) { return valueOf(a) > valueOf(b); });
}

// The running breeding

void CarLockManager::computeBreeding() {
    // Once the prompt is queued the flag stops further rounds, otherwise the timer would queue one
    // every 2 seconds.
    if (!hasParents(breedStatus_) || RHDict(breedStatus_).getBool(kPrompted))
        return;
    gxLog("Computing remaining time.");
    // For a player marked as cheated the breeding is not ended but stays pending, and is tested
    // again on the next round.
    if (isOver(breedStatus_) && !Player::get()->isCheated())
        breedingIsFinish();
}

void CarLockManager::breedingIsFinish() {
    // Returns before the flag is set, so the timer tries again until there is a connection.
    if (!PlatformInterface::isConnectedToNet())
        return;
    RHDict(breedStatus_).setBool(kPrompted, true);
    // The notice carries its own test, because the breeding may be reset or cleared between
    // queueing and showing.
    Notices::add({"breeding", EventPrompt::createForBreedingIsFinish,
                  [this] { return hasParents(breedStatus_) && isOver(breedStatus_); }});
}

// Starts the countdown over and keeps parents and length: at time 1000 with a length of 600, the
// finish becomes 1600. A length of 0 means there is nothing to restart.
void CarLockManager::resetBreeding() {
    const RHDict status = breedStatus_;
    const double length = status.getDouble(kLength);
    if (length == 0)
        return;
    const double now = PlatformInterface::getCurrentTime();
    status.setDouble(kStart, now);
    status.setDouble(kFinish, now + length);
    Player::get()->setShallSaveCarLockData(true);
}

GxSprite* CarLockManager::getLoadingBarForCurrentBreeding() {
    const RHDict status = breedStatus_;
    const double start = status.getDouble(kStart);
    const double length = status.getDouble(kLength);
    // Without a breeding, start and length are both 0, so the current time is past the end and the
    // result is null, just as after a finished one.
    return PlatformInterface::getCurrentTime() < start + length ? Player::get()->createProgressBar(start, length)
                                                                : nullptr;
}

// The player's setting is read when the notification is scheduled, not when it is due.
void CarLockManager::completeBreedingNotification(int seconds) {
    if (Player::get()->generalNotificationIsOn()) {
        GxLocalNotification::createAndSend(seconds, GxLocalize("notification_android_breeding"),
                                           GxLocalNotification::Action::Open, "", "breeding");
    }
}
