#pragma once

#include "ext/GxForeach.h"
#include "ext/RHDict.h"
#include "workers/Worker.h"

#include <string>

// What the worker and his manager both read out of records and models.

/// The player's workers, in the order in which they joined.
GxForeach<Worker> roster();

inline RHDict recordOf(const Worker* worker) {
    return worker->getWorkerData();
}

/// Rookies and engineers have names drawn by chance. Neither they nor their namesakes are announced.
bool isOfCommonModel(const RHDict& record);

/// The tint of a resting worker's card and window.
constexpr GxColor3B kRestingColor{60, 77, 143};

/// How many effects of items a worker can have at a time.
constexpr std::size_t kItemSlots = 3;
bool hasFreeItemSlot(const Worker* worker);

/// Only from the factory, online, and when the server allows crafting.
bool canOpenCraftingMenu();

/// What an item, or a running effect, does to a worker.
RHDict workerConsequenceOf(const RHDict& item);

/// A stat of a record: the model's value, which is its "Max" at level 10, and what items have changed.
struct StatValue {
    /// `percentages` are the running effects, added up.
    StatValue(const RHDict& record, const RHDict& percentages, const std::string& stat, int level);

    /// The part that comes from running effects.
    int bonus;
    int total;
};

int getStaminaForWorker(const RHDict& record, int level);
int getWorkingPointsForWorker(const RHDict& record, int level);

/// How good a model is at one kind of work. Its lists "strong" and "weak" hold texts of the form
/// "target:work:endurance:quality:speed"; a field that is left out reads as 0, and a weakness beats a strength.
struct TargetFactors {
    static constexpr std::size_t kAllFields = 5;

    // Entries with fewer fields than asked for are passed over.
    static TargetFactors forProduct(const RHDict& model, int carIndex, std::size_t minFields = 0);
    static TargetFactors forChest(const RHDict& model, std::size_t minFields = 0);
    /// Building sites and fighters are the same to everybody.
    static TargetFactors forTarget(const RHDict& model, const GxNode* target, int carIndex);

    float work = 1;
    float endurance = 1;
    float quality = 1;
    float speed = 1;
    bool isStrong = false;
};

/// Evenly between the two.
float randomBetween(float low, float high);
bool withChance(int percent);
/// One of several takes of a sound, numbered from 1.
int randomTake(int count);
