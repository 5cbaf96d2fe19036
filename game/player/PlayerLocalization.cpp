/*
 * Adds text references to the player's data by handing each stored part, together with its source
 * from the game's tables, to TextReferences. addLocalizationReferences runs the steps one after
 * another. Workers, shops and cars are changed in memory and marked for saving through a flag,
 * whereas items, relics and quests are changed both in their save file, which is written at once,
 * and in the loaded data.
 */
#include "player/Player.h"

#include "ext/GxForeach.h"
#include "player/SaveFileNames.h"
#include "player/TextReferences.h"
#include "products/CarLockManager.h"
#include "quests/QuestManager.h"
#include "shops/CommercialShop.h"
#include "storage/DiskDataManager.h"
#include "workers/WorkerManager.h"

namespace {

using ListRepair = void (*)(const RHArray& stored, const RHArray& sources);

/// The loaded list is repaired too, or its next save would undo the repair of the file.
void repairList(ListRepair repair, const char* fileName, GxArray* loaded, const RHArray& sources) {
    GxArray* saved = DiskDataManager::loadArrayOrBackup(fileName);
    repair(saved, sources);
    // The file is written back here, so the callers set no save flag.
    DiskDataManager::saveDocument(saved, fileName);
    repair(loaded, sources);
}

// Pairs stored data with the catalogue by model key. The loop follows the catalogue, so a stored
// model that it doesn't list stays as it was.
void repairEachModel(void (*repair)(const RHDict& stored, const RHDict& model), const RHDict& storedByModel) {
    const RHDict catalogue = CarLockManager::get()->getAllCarData();
    for (const std::string& model : catalogue.getAllKeys())
        repair(storedByModel.getDictionary(model), catalogue.getDictionary(model));
}

} // namespace

void Player::addLocalizationReferences() {
    addWorkerLineLocalization();
    addWorkerLineMonsterLocalization();
    addCommercialLineLocalization();
    addCarLockSaveLocalization();
    addCollectionLocalization();
    addItemLocalization();
    addQuestLocalization();
}

// Workers and monsters share getWorkerLine(), so the same line is handed over here and in the next
// method, each time with the table of its own kind.
void Player::addWorkerLineLocalization() {
    const RHDict workerData = WorkerManager::get()->getAllWorkerData();
    TextReferences::addToWorkers(getWorkerLine(), workerData.getArray("WorkerModel"));
    setShallSaveWorkerData(true);
}

void Player::addWorkerLineMonsterLocalization() {
    const RHDict monsterData = WorkerManager::get()->getAllMonsterData();
    TextReferences::addToMonsters(getWorkerLine(), monsterData.getDictionary("MonsterPool"));
    setShallSaveWorkerData(true);
}

void Player::addCommercialLineLocalization() {
    const RHArray options = RHDict(getCarOptionData()).getArray("OptionList");
    for (const CommercialShop* shop : GxForeach<CommercialShop>(getCommercialShopLine())) {
        TextReferences::addToJobSlots(shop->getEmployeeData(), getAllShopPool());
        TextReferences::addToParkingSpots(shop->getLocalParkingSpotData(), options);
    }
    // Friends' employees are kept in a pool outside the shops, so the loop above doesn't reach
    // them.
    TextReferences::addToFriendEmployees(getFriendsWorkerPool(), getAllShopPool());
    setShallSavePlayerData(true);
}

void Player::addCarConditionsLocalization(const RHDict& model, const RHDict& stored) {
    // The order turns round here: callers give the model first, TextReferences takes the stored
    // data first.
    TextReferences::addToConditions(stored, model);
}

void Player::addCarLockSaveLocalization() {
    repairEachModel(TextReferences::addToConditions, CarLockManager::get()->getCarLockStatus());
    setShallSaveCarLockData(true);
}

void Player::addCollectionLocalization() {
    const RHDict collection = CarLockManager::get()->getCollectionData();
    repairEachModel(TextReferences::addToCollectionEntry, collection.getDictionary("CarPool"));
    setShallSaveCarLockData(true);
}

void Player::addItemLocalization() {
    const RHDict itemData = DiskDataManager::loadTable("ItemData.plist");
    WorkerManager* workers = WorkerManager::get();
    repairList(TextReferences::addToItems, SaveFile::kItems, workers->getItemPool(), itemData.getArray("ItemPool"));
    repairList(TextReferences::addToRelics, SaveFile::kRelics, workers->getRelicPool(), itemData.getArray("RelicPool"));
}

void Player::addQuestLocalization() {
    constexpr const char* kFileName = SaveFile::kQuests;
    const RHArray levels = RHDict(DiskDataManager::loadTable("questData.plist")).getArray("Quest");
    const RHDict saved = DiskDataManager::loadDictionaryOrBackup(kFileName);
    // The level number is an index into the table: 3 in the file picks the fourth array of
    // "Quest".
    TextReferences::addToQuests(saved.getArray("currentQuestLevelData"),
                                levels.getArrayAt(saved.getInt("curQuestLevel")));
    DiskDataManager::saveDocument(saved.data(), kFileName);

    const QuestManager* quests = QuestManager::get();
    // The running manager may stand at another level than the file, so its data are paired with
    // its own level.
    TextReferences::addToQuests(quests->getCurrentQuestLevelData(), levels.getArrayAt(quests->getCurQuestLevel()));
}
