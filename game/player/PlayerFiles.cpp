/*
 * Writes the player's progress to disk, in one save file for each kind of data, and turns it back
 * into shops, workers, cars and loot. Loading takes the backup where the main file is useless, and
 * saving leaves a file alone when the data in memory may be incomplete. loadPlayerData has to run
 * before loadWorkerLine, which picks its patches by the save version set there. Shops that the
 * table lacks wait in waiting_.unknownShops and are written back, while cars of a missing species
 * are cleared. The last two methods announce features that have become available.
 */
#include "player/Player.h"

#include "audio/GxAudio.h"
#include "base/GxRandom.h"
#include "events/EventManager.h"
#include "ext/GxForeach.h"
#include "ext/RHArray.h"
#include "factory/JumpingIcon.h"
#include "factory/MainGameLayer.h"
#include "files/GxDataFaults.h"
#include "platform/PlatformInterface.h"
#include "player/BoughtCash.h"
#include "player/Energy.h"
#include "player/PlayerClock.h"
#include "player/SaveFileNames.h"
#include "player/SavedFactory.h"
#include "products/Car.h"
#include "products/CarLockManager.h"
#include "quests/LevelUpLayer.h"
#include "scene/GxDirector.h"
#include "services/GameManager.h"
#include "shops/CommercialShop.h"
#include "shops/CommercialShopBuilder.h"
#include "storage/DiskDataManager.h"
#include "storage/SaveOnDisk.h"
#include "ui/EventPrompt.h"
#include "ui/Notices.h"
#include "workers/Worker.h"
#include "workers/WorkerManager.h"

#include <algorithm>
#include <cmath>

namespace {

constexpr int kMinJackpot = 1000;
// A loaded production line with fewer slots is ignored, and the present one stays.
constexpr std::size_t kMinProductionSlots = 2;
constexpr float kSavedLootReach = 80;
// Widened from float, this is about 1.70000005, so a saved version of 1.7 falls under the `<=`
// whether it was stored as float or double.
constexpr double kLastVersionWithoutRarity = 1.7f;
constexpr double kFirstVersionWithSoundModificators = 1.7019f;

// An empty list leaves the file as it was, so a list that couldn't be loaded doesn't replace a
// good save.
void writeList(GxArray* list, const std::string& name) {
    if (list && !list->isEmpty())
        DiskDataManager::saveDocument(list, name);
}

/// What an unreadable table describes can't be loaded. Its save file is left alone, for when the table is back.
bool hasCatalogue() {
    return CarLockManager::get()->getTotalNumberOfCar() > 0;
}

/// It holds no progress, or one of its fields is damaged and there is a good backup.
bool isUseless(GxDictionary* save) {
    // The count has to be taken before the trial load: a higher one afterwards means that this
    // save has damaged fields.
    const unsigned faultsBefore = GxDataFaults::count();
    // A throwaway record, so the trial doesn't touch the player.
    PlayerDataRecord record;
    record.loadDataFrom(save);
    if (SaveOnDisk(SaveFile::kPlayer).isWorseThanBackup() && GxDataFaults::count() != faultsBefore)
        return true;
    // A fraction of a coin counts as none, but a single experience point makes the save worth
    // keeping.
    return record.getGeneralXpValue() == 0 && std::trunc(record.getGeneralCoinValue()) == 0;
}

// Drops all the expired changes at once, where getCurrentQualityFactor removes one per call.
GxArray* runningQualityChanges(const GxArray* changes, double now) {
    GxArray* running = GxArray::create();
    for (const RHDict change : GxForeach<GxDictionary>(changes)) {
        if (change.getInt("qualityChange") != 0 && change.getDouble("expirationDate") >= now)
            running->addObject(change.data());
    }
    return running;
}

/// Loading fills up to the maximum at most, and moves `creditedUntil` on by the time that this has used. The rest of
/// the time away is left to `restoreDonutAfterNimb`, which also fills the room that bought units add.
int energyAfterLoading(const Energy& energy, double now, double& creditedUntil) {
    // With 30 bought, 40 in total and a maximum of 60, the sum of 70 is above the maximum: nothing
    // is refilled and 40 stays. The sum is formed in double because two large ints could overflow.
    if (static_cast<double>(energy.bought) + energy.total > energy.maximum)
        return std::max(energy.total, energy.bought);
    const int total = energy.refilled(now - creditedUntil, energy.maximum);
    // Only the time of whole units is used up. If 1,000 seconds away bring 3 units at 300 seconds
    // each, the mark moves by 900 and the other 100 seconds still count.
    creditedUntil += (static_cast<double>(total) - energy.total) * energy.secondsPerUnit;
    return total;
}

CommercialShop* createShop(int model) {
    return CommercialShopBuilder::get()->createCommercialShop(model, false);
}

/// False when the table lacks it.
bool restoreShop(const RHDict& saved) {
    const int model = saved.getInt("localModelIndex");
    // The table is asked first, so no shop is created for a model that it doesn't know.
    CommercialShop* shop = CommercialShop::isGetCommercialShopDictionnary(model) ? createShop(model) : nullptr;
    if (!shop) {
        gxLogError("%s names the shop %i, which doesn't exist", SaveFile::kCommercialLine, model);
        return false;
    }
    shop->setLocalParkingSpotData(saved.getDictionary("localParkingSpotData"));
    shop->setEmployeeData(saved.getArray("employeeArray"));
    shop->setCollectData(saved.getDictionary("collectData"));
    shop->restoreAllCars();
    return true;
}

// The line is a list of rows, each a list of workers. A file with nothing but empty rows isn't
// empty itself, yet it holds nobody, so the rows have to be looked into.
bool holdsWorkers(const GxArray* workerLine) {
    return std::any_of(workerLine->begin(), workerLine->end(), [](const GxObject* row) {
        const auto* workers = dynamic_cast<const GxArray*>(row);
        return workers && !workers->isEmpty();
    });
}

void repairRarity(const RHDict& worker) {
    // Humans may have a rarity of 0. For the others it means that the value was never stored, and
    // it is copied from the model with the same name.
    if (worker.getInt("rarity") != 0 || worker.getString("WorkerModel") == "Human")
        return;
    const RHDict model = WorkerManager::get()->getWorkerByName(worker.getString("name"));
    worker.setInt("rarity", model.getInt("rarity"));
}

// Turns a saved record into the status text of its slot: a carToBuild below 1 is "free", anything
// else "occupied". An entry that is no record passes through unchanged.
GxObject* statusOfSavedSlot(GxObject* slot) {
    auto* record = dynamic_cast<GxDictionary*>(slot);
    if (!record)
        return slot;
    return GxString::create(RHDict(record).getInt("carToBuild") < 1 ? "free" : "occupied");
}

/// A species that the game no longer has takes its whole record along.
void clearSlot(int slot) {
    const Player* player = Player::get();
    // A blank record is written over the old one in place, so the slot keeps its position. The
    // status text below must change with it, as the two lists run in parallel.
    if (auto* record = player->getProductionLineToSave()->at<GxDictionary>(slot))
        CarDataRecord().saveDataTo(record);
    if (auto* status = player->getProductionLine()->at<GxString>(slot))
        status->setText("free");
}

GxDictionary* drawLevelUpPile() {
    const RHDict pile = RHDict::create();
    pile.setInt("lootItem", gxRandomBelow(2) == 0 ? JumpingIcon::kCoins : JumpingIcon::kDonuts);
    pile.setInt("rewardValue", 1 + static_cast<int>(gxRandomBelow(LevelUpLayer::kMostPerPile)));
    pile.setBool("silent", true);
    pile.setBool(JumpingIcon::kComesByItself, true);
    return pile.data();
}

void announceFeature(Player& player, const std::string& tutorial, EventPrompt* (*createPrompt)()) {
    // The notice may be shown after this call has returned, so both lambdas hold their own copy of
    // the tutorial's name. The player is held by reference and has to outlive the notice.
    const auto isNew = [&player, tutorial] {
        return !player.isTutorialStarted(tutorial) && !player.isTutorialFinished(tutorial);
    };
    const auto introduce = [&player, tutorial, createPrompt] {
        // Started only when the prompt is really created. From then on isNew is false, and further
        // checks announce nothing.
        player.startTutorial(tutorial);
        return createPrompt();
    };
    if (isNew())
        Notices::add({tutorial, introduce, isNew});
}

/// Letters could once finish tutorials that don't exist. Thousands of them fill the file, and the game forgot each new
/// one behind them. The true ones came first.
GxDictionary* withoutInventedNames(GxDictionary* tutorials) {
    constexpr std::size_t kMostTutorials = 2000, kSurelyTrue = 300;
    if (!tutorials || tutorials->count() <= kMostTutorials)
        return tutorials;
    std::vector<std::string> names = tutorials->allKeys();
    // There are more than 2,000 names at this point, so this can only shorten the list.
    names.resize(kSurelyTrue);
    GxDictionary* rest = GxDictionary::create();
    RHDict(rest).copyKeysFromDict(names, tutorials);
    return rest;
}

} // namespace

// During a tutorial or before the start is complete, only the pending constructions are written.
// Otherwise the clock values are brought up to date first, as saveDataTo copies them into the
// save.
void Player::savePlayerData() {
    const DiskDataManager::SavePass pass;
    if (!isRunningTutorial() && isStartUpComplete()) {
        updateTimeSinceBoot();
        if (currentDayOfMonth_ == 0)
            PlayerClock::get().useToday(PlayerClock::kPlay); // The first day brings no gift.
        // Has to come after the test for 0, which is how the first day is recognised.
        currentDayOfMonth_ = EventManager::get()->getCurrentDayOfTheMonth();
        lastTimeOfPlay_ = PlatformInterface::getCurrentTime();
        // loadPlayerData started these marks from the earlier lastTimeOfPlay_. That has just
        // become the present, so they are dropped.
        session_.donutsCreditedUntil = session_.fuelCreditedUntil = 0;

        const RHDict save = RHDict::create();
        saveDataTo(save);
        PlayerClock::get().saveTo(save);
        // These fields are stored beside the player's record. Each is read back by name in
        // loadPlayerData, so a key has to change in both places.
        save.setDouble("version", PlatformInterface::appVersion());
        save.setDouble("rewardedVideosTimestamp", getRewardedVideosTimestamp());
        save.setInt("rewardedVideosWatched", getRewardedVideosWatched());
        save.setInt("levelUpPiles", getLevelUpPiles());
        save.setArray("lootToPickUp", getLootToPickUp());
        // A game without experience isn't written, which keeps a blank player from replacing a
        // real save.
        if (generalXpValue_ != 0) {
            saveDictionary(save, SaveFile::kPlayer);
            BoughtCash::save();
            GameManager::get()->onPlayerSaved();
        }
    }
    saveDictionary(getPendingConstructionData(), SaveFile::kPendingConstruction);
}

void Player::saveMysteryCardPool() {
    saveArray(getMysteryCardPool(), SaveFile::kMysteryCards);
}

void Player::saveTutorialData() {
    saveDictionary(getAllTutorialSave(), SaveFile::kTutorials);
}

void Player::saveCommercialLine() {
    // Without the car or shop tables the shops may not have been restored, and the line in memory
    // would be too short.
    if (!hasCatalogue() || RHArray(getAllShopPool()).count() == 0)
        return;
    GxArray* line = GxArray::create();
    for (const CommercialShop* shop : GxForeach<CommercialShop>(getCommercialShopLine())) {
        const RHDict saved = RHDict::create();
        saved.setInt("localModelIndex", shop->getLocalModelIndex());
        saved.setArray("employeeArray", shop->getEmployeeData());
        saved.setDictionary("localParkingSpotData", shop->getLocalParkingSpotData());
        saved.setDictionary("collectData", shop->getCollectData());
        line->addObject(saved.data());
    }
    // Shops that couldn't be restored go back unchanged, behind the known ones, and can return
    // with a later table.
    line->addObjectsFromArray(waiting_.unknownShops);
    writeList(line, SaveFile::kCommercialLine);
}

void Player::saveProductionLine() {
    if (!hasCatalogue())
        return;
    const DiskDataManager::SavePass pass;
    writeList(getProductionLineToSave(), SaveFile::kProductionLine);
    // The queue doesn't go through writeList, because it is rightly empty once everything is
    // built, and that has to be saved too.
    saveArray(getCarToBuildPool(), SaveFile::kBuildQueue);
}

void Player::saveWorkerLine() {
    writeList(getWorkerLine(), SaveFile::kWorkerLine);
}

void Player::loadPlayerData() {
    RHDict save = loadDictionary(SaveFile::kPlayer);
    // Decided before anything is loaded into the player, so a rejected file leaves no values
    // behind.
    if (isUseless(save)) {
        save = loadDictionaryBackup(SaveFile::kPlayer);
        if (!save.data()->isEmpty())
            shallSaveAllDataTurnOn(); // Else the useless file would be copied over its good backup.
    }
    if (save.data()->isEmpty()) {
        gxLogError("%s and its backup are unreadable: the player starts with a new game's values", SaveFile::kPlayer);
        lastTimeOfPlay_ = PlatformInterface::getCurrentTime();
        updateTimeSinceBoot();
        generalXpValue_ = 1; // A game without any isn't saved, and gives way to the cloud's without a question.
    } else {
        loadDataFrom(save);
        // loadWorkerLine compares this with the versions that need patches.
        setSaveVersion(save.getDouble("version"));
    }
    PlayerClock::get().loadFrom(save);
    SavedFactory::noteStart();
    // Raises a missing or smaller jackpot to 1,000.
    jackpotValue_ = std::max(jackpotValue_, kMinJackpot);
    if (generalPlayerLevel_ == 0)
        generalPlayerLevel_ = 1;
    GxAudio::get()->setEffectsVolume(generalSoundIsOn() ? 1 : 0); // A game restored here may have had it off.
    setBackgroundMusicVolume(1);

    const double now = PlatformInterface::getCurrentTime();
    setCarBuiltData(loadDictionary(SaveFile::kCarsBuilt));
    setPendingConstructionData(loadDictionary(SaveFile::kPendingConstruction));
    setCarToBuildPool(loadArray(SaveFile::kBuildQueue));
    setMysteryCardPool(loadArray(SaveFile::kMysteryCards));
    setCarCollectionPool(loadArray(SaveFile::kCarCollection));
    setFriendsWorkerPool(loadArray(SaveFile::kFriendWorkers));
    setQualityPool(runningQualityChanges(loadArray(SaveFile::kQualityChanges), now));
    setPlayerAvatarDic(loadDictionary(SaveFile::kAvatar));
    setAllTutorialSave(withoutInventedNames(loadDictionary(SaveFile::kTutorials)));

    BoughtCash::forgetUnsaved();
    // Both marks begin where the last session ended. After a failed load lastTimeOfPlay_ was set
    // to the present above, so there is next to no time away to refill for.
    session_.donutsCreditedUntil = session_.fuelCreditedUntil = lastTimeOfPlay_;
    generalDonutValue_ = energyAfterLoading(Energy::donutsOf(*this), now, session_.donutsCreditedUntil);
    // Fuel of 0 isn't refilled here, and its mark stays at lastTimeOfPlay_.
    if (generalFuelValue_ != 0)
        generalFuelValue_ = energyAfterLoading(Energy::fuelOf(*this), now, session_.fuelCreditedUntil);

    setRewardedVideosWatched(save.getInt("rewardedVideosWatched"));
    setRewardedVideosTimestamp(save.getDouble("rewardedVideosTimestamp"));
    setLevelUpPiles(save.getInt("levelUpPiles"));
    setLootToPickUp(save.getArray("lootToPickUp"));
    // Patches convert older saves; a new game has nothing to convert.
    if (!save.data()->isEmpty())
        applyPatches(save);
}

void Player::loadCommercialLine() {
    const GxArray* line =
        SaveOnDisk::loadBetter(SaveFile::kCommercialLine, [](const GxArray* shops) { return !shops->isEmpty(); });
    // Emptied first, or a second load would list the same shops twice and save them so.
    waiting_.unknownShops->removeAllObjects();
    for (GxDictionary* saved : GxForeach<GxDictionary>(line)) {
        if (!restoreShop(saved))
            waiting_.unknownShops->addObject(saved);
    }
    // Also reached when none of the saved shops is known: the player then begins with shop 0.
    if (getCommercialShopLine()->isEmpty())
        createShop(0);
}

void Player::loadWorkerRevealPool() {
    setWorkerRevealPool(DiskDataManager::loadArrayOrBackup(SaveFile::kWorkerReveals));
}

void Player::loadWorkerLine() {
    setWorkerLine(SaveOnDisk::loadBetter(SaveFile::kWorkerLine, holdsWorkers));
    updateWorkerLine(); // Who finds no row for his model isn't saved.
    spawnSavedWorker();

    // Works on the workers just spawned. A save of version 1.7 gets both patches, one of 1.701
    // only the second.
    for (Worker* worker : GxForeach<Worker>(getWorkerPool())) {
        if (getSaveVersion() <= kLastVersionWithoutRarity)
            repairRarity(worker->getWorkerData());
        if (getSaveVersion() < kFirstVersionWithSoundModificators)
            worker->patchFor1701Modificator();
    }
}

void Player::spawnSavedWorker() {
    if (!mainGameLayer_)
        return;
    const RHArray line = getWorkerLine();
    for (int model = 0; model < line.count(); ++model) {
        for (int index = 0; index < RHArray(line.getArrayAt(model)).count(); ++index) {
            // addWorker is given only the model, so the index set before each call tells the
            // workers of one row apart. It goes back to 0 after the last one.
            setWorkerCreationIndex(index);
            mainGameLayer_->addWorker(model, true);
        }
    }
    setWorkerCreationIndex(0);
}

void Player::loadProdutionLine() {
    GxArray* slots = DiskDataManager::loadArrayOrBackup(SaveFile::kProductionLine);
    if (slots->count() >= kMinProductionSlots) {
        setProductionLineToSave(slots);
        setProductionLine(GxArray::create());
        // Builds the list of status texts slot by slot, so both lists have the same length and
        // order.
        for (GxObject* slot : *slots)
            getProductionLine()->addObject(statusOfSavedSlot(slot));
    }
    spawnSavedCars();
}

void Player::spawnSavedCars() {
    const int modelCount = RHDict(CarLockManager::get()->getAllCarData()).count();
    // A copy, so the loop doesn't depend on what creating a car does to the original list.
    const RHArray slots = GxArray::createWithArray(getProductionLineToSave());
    for (int slot = 0; slot < slots.count(); ++slot) {
        const RHDict saved = slots.getDictionaryExAt(slot);
        const int model = saved.getInt("carToBuild");
        // Models run from 1 to modelCount. With 40 models, 0 and 41 clear the slot and 40 is still
        // built. An empty slot takes the same way and is simply made free again.
        if (model < 1 || model > modelCount)
            clearSlot(slot);
        else if (Car* car = createCar(slot, true))
            car->setCarToBuild(model);
    }
}

void Player::spawnSavedLoot() {
    if (!getRavo())
        return;
    // Whatever appears enters itself in the new list.
    const GxPointer<GxArray> loot = std::exchange(waiting_.loot, {});
    if (waiting_.levelUpPiles > 0)
        LevelUpLayer::bringOffers(); // The game ended before he had left that screen.
    // The count is taken and set to 0 in one step, so a second call draws no more piles, and a
    // saved number above kPileCount is cut to it.
    for (int piles = std::min(std::exchange(waiting_.levelUpPiles, 0), LevelUpLayer::kPileCount); piles > 0; --piles)
        loot->addObject(drawLevelUpPile());
    // The middle of the screen in the coordinates of the node, so the loot lands in view however
    // far that has scrolled.
    const float middle = getRavo()->convertToNodeSpace(GxDirector::get()->getWinSize().center()).x;
    for (GxDictionary* saved : GxForeach<GxDictionary>(loot)) {
        const GxPoint place{middle + gxRandomAround(kSavedLootReach), -gxRandomAround(10)};
        if (auto* icon = dynamic_cast<JumpingIcon*>(EventManager::get()->makeLootAppear(saved, place, nullptr)))
            icon->waitForPlayer(saved);
    }
}

// Can be called repeatedly: announceFeature adds no notice once the tutorial has been started or
// finished.
void Player::checkCraftingFeatureUnlock() {
    if (isCraftingAvailable())
        announceFeature(*this, "workerCrafting", EventPrompt::createNewFeatureCrafting);
}

void Player::checkRestRoomAvailable() {
    if (isRestRoomAvailable())
        announceFeature(*this, "restRoom", EventPrompt::createNewFeatureRestRoom);
}
