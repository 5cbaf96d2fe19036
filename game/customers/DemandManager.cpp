/*
 * Keeps the list of timed changes in demand and adds them up on request. Consequences of events
 * become modifiers with an end time, a timer drops those that are over, and the sum for the whole
 * market is stored in currentDemand_. Demand for a category or a car is summed afresh from the
 * same list at each call. Saving and loading pass through the record base class, and the chests
 * are gathered just before a save and rebuilt just after a load.
 */
#include "customers/DemandManager.h"

#include "base/GxNumbers.h"
#include "ext/GxForeach.h"
#include "ext/RHDict.h"
#include "factory/TreasureChest.h"
#include "platform/PlatformInterface.h"
#include "player/Player.h"
#include "player/SaveFileNames.h"
#include "products/CarLockManager.h"
#include "storage/DiskDataManager.h"
#include "storage/SharedManager.h"

namespace {

constexpr float kSecondsBetweenChecks = 3;
// Stands in "vehicleTarget" for a modifier that is tied to no category, so no real category may
// use this number.
constexpr int kWholeMarket = -1;

} // namespace

DemandManager* DemandManager::get() {
    return SharedManager<DemandManager>::get();
}

DemandManager* DemandManager::create() {
    return gxCreate<DemandManager>();
}

void DemandManager::cleanupOnExit() {
    SharedManager<DemandManager>::release();
}

bool DemandManager::init() {
    // The stored general demand can lag behind the list by up to this interval.
    schedule(&DemandManager::checkAllDemand, kSecondsBetweenChecks);
    return true;
}

void DemandManager::saveData() {
    // Starts from a new array at each save, so chests that are gone drop out. It has to be filled
    // before saveDataTo writes the record.
    allChest_ = GxArray::create();
    for (const TreasureChest* chest : GxForeach<TreasureChest>(Player::get()->getAllChestToSave())) {
        GxDictionary* entry = GxDictionary::create();
        chest->saveToDictionary(entry);
        // A chest that wrote nothing into its entry is left out.
        if (!entry->isEmpty())
            allChest_->addObject(entry);
    }
    GxDictionary* record = GxDictionary::create();
    saveDataTo(record);
    DiskDataManager::saveDocument(record, SaveFile::kDemand);
}

void DemandManager::loadData() {
    // Must come first, as the loop below reads the chest list that it fills.
    loadDataFrom(DiskDataManager::loadDictionaryOrBackup(SaveFile::kDemand));
    for (const RHDict entry : GxForeach<GxDictionary>(allChest_)) {
        if (entry.hasObject("chestDic"))
            TreasureChest::create(entry.getDictionary("chestDic"), Player::get()->getRavo(),
                                  entry.getPoint("position"));
    }
}

void DemandManager::applyConsequenceOnDemand(GxDictionary* consequence) {
    const RHDict general = RHDict(consequence).getObject<GxDictionary>("generalDemand");
    if (general.isNull())
        return;
    gxLog("generalDemand %s", general.prettyPrint().c_str());
    modifyGeneralDemandValue(general.getInt("demandChange"), general.getDouble("demandChangeDuration"));
    // Each entry becomes a modifier with its own change, category and duration, independent of the
    // general one.
    for (const RHDict specific : GxForeach<GxDictionary>(RHDict(consequence).getArray("specificDemand"))) {
        modifySpecificDemandValue(specific.getInt("demandChange"), specific.getInt("vehicleTarget"),
                                  specific.getDouble("demandChangeDuration"));
    }
}

void DemandManager::modifyGeneralDemandValue(int change, double seconds) {
    modifySpecificDemandValue(change, kWholeMarket, seconds);
}

// Adds a modifier without merging it with earlier ones, so repeated calls pile up. At time 1000
// with 60 seconds it expires at 1060. Category sums include it at once, the stored general demand
// from the next check on.
void DemandManager::modifySpecificDemandValue(int change, int category, double seconds) {
    const double now = PlatformInterface::getCurrentTime();
    const RHDict modifier = RHDict::create();
    modifier.setDouble("startOfEffect", now);
    modifier.setDouble("expirationDate", now + seconds);
    modifier.setInt("demandChange", change);
    modifier.setDouble("demandChangeDuration", seconds);
    modifier.setInt("vehicleTarget", category);
    demandModificator_->addObject(modifier);
    Player::get()->setShallSaveBrandData(true);
}

void DemandManager::checkAllDemand() {
    const double now = PlatformInterface::getCurrentTime();
    for (const RHDict modifier : GxForeach<GxDictionary>(demandModificator_)) {
        // A modifier is over at the very second it expires: with an end at 1060 it still counts at
        // 1059 and is dropped at 1060.
        const bool lasts = modifier.getDouble("expirationDate") > now;
        if (!lasts)
            demandModificator_->removeObject(modifier);
    }
    // Summed after the removal, so that expired modifiers no longer weigh in.
    currentDemand_ = getDemandForCarCategory(kWholeMarket);
}

// Matches the category exactly and does not look at the end time, so an expired modifier counts
// until the next check. Changes of 10 and -3 for one category give 7.
float DemandManager::getDemandForCarCategory(int category) const {
    float sum = 0;
    for (const RHDict modifier : GxForeach<GxDictionary>(demandModificator_)) {
        if (modifier.getInt("vehicleTarget") == category)
            sum += static_cast<float>(modifier.getInt("demandChange"));
    }
    return sum;
}

// A car may belong to several categories, and their sums are added: 10 from one and 5 from another
// give 15. The categories come as strings and are turned into numbers for the comparison.
int DemandManager::getDemandForCarIndex(int carIndex) const {
    float total = 0;
    for (const GxString* category : GxForeach<GxString>(CarLockManager::get()->getCarCategory(carIndex)))
        total += getDemandForCarCategory(category->intValue());
    return gxSaturatedInt(total);
}
