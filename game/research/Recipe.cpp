/*
 * Carries a crafting from the check of its components to the report of its end. init() reads the
 * entry, startCrafting() uses up the picked workers, and runClock() sets the dates and schedules
 * computeRemainingTime(). Either that tick or speedUp() marks the recipe finished and calls
 * endCrafting(), which stops the clock before it tells WorkerCraftingManager. That manager also
 * holds the one recipe being crafted, which blocks the start of another.
 */
#include "research/Recipe.h"

#include "base/GxNumbers.h"
#include "base/GxString.h"
#include "base/GxTime.h"
#include "events/EventManager.h"
#include "ext/GxForeach.h"
#include "platform/PlatformInterface.h"
#include "player/Player.h"
#include "research/WorkerCraftingManager.h"
#include "scene/GxScheduler.h"
#include "services/GameManager.h"
#include "store/finishNowLayer.h"
#include "workers/Worker.h"
#include "workers/WorkerManager.h"
#include "workers/WorkerPortrait.h"
#include "workers/WorkerRules.h"

#include <algorithm>

namespace {

constexpr float kSecondsPerTick = 0.3f;
constexpr int kDurationWithCheats = 30;
constexpr int kHighestScoreOfTier[] = {5000, 15000, 40000, 60000, 120000};

// Counts the limits that the score exceeds. A score of 5000 is still tier 1, 5001 is tier 2, and
// anything above 120000 is tier 6.
int tierOf(int score) {
    return 1 + static_cast<int>(std::count_if(std::begin(kHighestScoreOfTier), std::end(kHighestScoreOfTier),
                                              [score](int highest) { return score > highest; }));
}

// The result is either a whole description or the name of a worker to look up. describeCrafting()
// writes the first form.
RHDict resultOf(const RHDict& entry) {
    if (entry.hasDictionary("Result"))
        return entry.getDictionary("Result");
    const std::string name = entry.getString("Result");
    return name.empty() ? nullptr : WorkerManager::get()->getWorkerByName(name);
}

} // namespace

Recipe* Recipe::create(GxDictionary* entry) {
    return gxCreate<Recipe>(entry);
}

bool Recipe::init(GxDictionary* dictionary) {
    const RHDict entry = dictionary;
    const RHDict result = resultOf(entry);
    // Both refusals come before the first member is written, so a failed init() leaves the
    // recipe's fields as they were.
    if (!result.hasObject("workerModelData") && !result.hasObject("characterIndex"))
        return false;
    GxArray* components = GxArray::create();
    for (const GxString* name : GxForeach<GxString>(entry.getArray("Workers"))) {
        GxDictionary* component = WorkerManager::get()->getWorkerByName(name->getText());
        if (!component)
            return false;
        components->addObject(component);
    }

    data_ = entry;
    key_ = entry.getString("Key");
    name_ = entry.getString("Name");
    workers_ = components;
    workerResultData_ = result;
    category_ = tierOf(computeWfOfDescription(result));
    // A negative duration or price in the entry counts as 0.
    fullDuration_ = Player::get()->cheatAreOn() ? kDurationWithCheats : std::max(0, entry.getInt("Duration"));
    priceInCash_ = std::max(0, entry.getInt("PriceInCash"));
    priceInCoins_ = std::max(0, entry.getInt("PriceInCoins"));
    return true;
}

bool Recipe::visibleForCurrentUser() const {
    return EventManager::get()->isDataForCurrentUser(data_);
}

// Searches the roster anew for each component. If a name appears twice and its workers score 300,
// 100 and 200, the first turn picks 100 and the second 200.
std::vector<Worker*> Recipe::pickComponents() const {
    std::vector<Worker*> picked;
    for (const RHDict component : GxForeach<GxDictionary>(workers_)) {
        Worker* weakest = nullptr;
        WorkerManager::get()->countWorker(component.getString("name"), [&](Worker* worker) {
            // A worker that was picked for an earlier component can't serve again.
            const bool isFree = std::find(picked.begin(), picked.end(), worker) == picked.end();
            if (isFree && !isOfCommonModel(worker->getWorkerData()) &&
                (!weakest || WorkerManager::computeWfForWorker(worker) < WorkerManager::computeWfForWorker(weakest)))
                weakest = worker;
            return isFree;
        });
        // A null is pushed too, so that index i here stays index i in workers_. The details window
        // pairs the two lists that way.
        picked.push_back(weakest);
    }
    return picked;
}

// Also stores the count. getNbWorkersOwned() and getShareOwned() read that stored number and don't
// look at the roster themselves.
int Recipe::computeNbWorkersOwned() {
    const std::vector<Worker*> picked = pickComponents();
    const auto missing = std::count(picked.begin(), picked.end(), nullptr);
    return nbWorkersOwned_ = static_cast<int>(picked.size() - missing);
}

float Recipe::getShareOwned() const {
    // A recipe without components counts as fully owned, which also avoids a division by zero.
    return getNbWorkersNeeded() == 0 ? 1 : static_cast<float>(nbWorkersOwned_) / getNbWorkersNeeded();
}

bool Recipe::canStartCrafting() {
    return !started_ && visibleForCurrentUser() && hasAllWorker() &&
           !WorkerCraftingManager::get()->getCurrentCraftingRecipe();
}

bool Recipe::startCrafting() {
    if (!canStartCrafting())
        return false;
    // canStartCrafting() has just found a worker for each component, so this second pick holds no
    // null. Nothing that changes the roster may come between the two.
    for (Worker* worker : pickComponents())
        WorkerManager::get()->eraseWorker(worker);
    runClock(PlatformInterface::getCurrentTime(), fullDuration_);

    WorkerCraftingManager& crafting = *WorkerCraftingManager::get();
    crafting.onCraftingStarted(this);
    crafting.setCurrentCraftingRecipe(this);
    // Saving comes last, after the workers are gone, the clock is set and this recipe is the
    // current one.
    crafting.saveWithWorkers();
    GameManager::get()->logGameEvent("CRAFTING_START", {{"recipe", key_}});
    return true;
}

void Recipe::resumeCrafting(int startDate, int duration) {
    if (started_)
        return;
    WorkerCraftingManager::get()->setCurrentCraftingRecipe(this);
    // The start date may lie far back. With a start at 1000, a duration of 600 and the time now
    // 1900, the remaining time is -300 and the first tick ends the crafting.
    runClock(startDate, duration != 0 ? duration : fullDuration_);
}

void Recipe::runClock(double startDate, int duration) {
    started_ = true;
    finished_ = false;
    startDate_ = startDate;
    runningDuration_ = duration;
    remainingTime_ = startDate + duration - PlatformInterface::getCurrentTime();
    GxScheduler::get()->schedule(this, &Recipe::computeRemainingTime, kSecondsPerTick);
}

void Recipe::computeRemainingTime() {
    WorkerCraftingManager::get()->onCraftingComputed(this);
    // Worked out from the dates, not by subtracting ticks, so a late tick loses no time and a
    // change by moveStart() or skipTime() is picked up by the next one.
    remainingTime_ = startDate_ + runningDuration_ - PlatformInterface::getCurrentTime();
    if (!finished_ && remainingTime_ <= 0) {
        // Must be set before endCrafting(), which passes the flag on to the manager.
        finished_ = true;
        endCrafting();
    }
}

float Recipe::getProgress() const {
    // Not clamped: an overdue crafting gives more than 1. Skipping can bring the duration to 0 or
    // below, and that counts as done.
    return runningDuration_ > 0 ? static_cast<float>(1 - remainingTime_ / runningDuration_) : 1;
}

void Recipe::speedUp() {
    if (!started_)
        return;
    const double shareLeft = runningDuration_ > 0 ? remainingTime_ / runningDuration_ : 0;
    GameManager::get()->logGameEvent(
        "SPEEDUP_CRAFTING", {{"RECIPE", key_},
                             {"COMPLETION", std::to_string(gxSaturatedInt(shareLeft * 100))},
                             {"CASH_SPENT", std::to_string(gxSaturatedInt(remainingTime_ / kSecondsPerHour + 5))}});
    GameManager::get()->logGameEvent("CASH_SPENT", {{"USE", "speed up crafting"}, {"value", key_}});
    finished_ = true;
    endCrafting();
}

void Recipe::skipTime() {
    // The shorter duration is what lasts, since the next tick computes the remaining time from it.
    // Reducing the remaining time as well keeps the getters right until then. With 3600 of 7200
    // seconds left, a skip of 1800 moves the progress from 0.5 to 0.67.
    runningDuration_ -= static_cast<int>(finishNowLayer::kSecondsPerVideo);
    remainingTime_ -= finishNowLayer::kSecondsPerVideo;
    Player::get()->setShallSaveRecipeData(true);
}

void Recipe::endCrafting() {
    // The recipe is already idle when the manager hears of the end. finished_ is left untouched by
    // this call, so it can still be reported.
    abandonCrafting();
    WorkerCraftingManager::get()->onCraftingFinished(this, finished_);
}

void Recipe::abandonCrafting() {
    started_ = false;
    GxScheduler::get()->unschedule(this, &Recipe::computeRemainingTime);
}

GxDictionary* Recipe::describeCrafting() const {
    // The keys are changed in a new dictionary, because data_ still describes the recipe itself.
    // The result goes in as a full description, so reading it back needs no lookup by name.
    const RHDict entry = GxDictionary::createWithDictionary(data_);
    entry.removeKeys({"Workers"});
    entry.setDictionary("Result", workerResultData_);
    return entry;
}
