/*
 * Loads the model catalogue and its companion tables, and reads and writes the player's progress
 * on them. init fills the tables through initData and then starts the listener and timers that
 * keep them current. loadData puts the saved locks in place and runs initData again, which fills
 * in what the save lacks, and then takes over the running breeding. One test, isHealthy, guards
 * the lock data in both directions: it judges the saves on loading and keeps damaged locks from
 * being written.
 */
#include "products/CarLockManager.h"

#include "base/GxString.h"
#include "ext/GxAfter.h"
#include "ext/RHArray.h"
#include "ext/StringUtils.h"
#include "player/Player.h"
#include "player/SaveFileNames.h"
#include "storage/DiskDataManager.h"
#include "storage/SaveOnDisk.h"
#include "storage/SharedManager.h"

namespace {

constexpr int kFirstModel = 1;
constexpr int kPreloadedModels = 60;
constexpr int kDefaultTutorialWp = 70;
constexpr float kSecondsUntilServerCheck = 0.1f;
constexpr float kSecondsBetweenBreedingChecks = 2;
constexpr const char* kLocks = "carLockStatus";
constexpr const char* kBreeding = "breedStatus";

// A saved collection without album rows counts as none: a new one is started, holding just the
// rows of the catalogue.
GxDictionary* loadCollection(const RHDict& catalogue) {
    GxDictionary* saved = Player::get()->loadDictionary(SaveFile::kCollection);
    if (saved->objectForKey(CarLockManager::kAlbumRowsKey))
        return saved;
    const RHDict fresh = RHDict::create();
    fresh.setArray(CarLockManager::kAlbumRowsKey, catalogue.getArray(CarLockManager::kAlbumRowsKey));
    return fresh;
}

/// Model 1 is never locked, so a list that says otherwise is damaged, or was never judged.
bool isHealthy(const RHDict& locks) {
    return RHDict(locks.getCarDictionary(kFirstModel)).getInt(CarLockManager::kPercentageKey) == 100;
}

} // namespace

CarLockManager* CarLockManager::get() {
    return SharedManager<CarLockManager>::get();
}

CarLockManager* CarLockManager::create() {
    return gxCreate<CarLockManager>();
}

void CarLockManager::cleanupOnExit() {
    SharedManager<CarLockManager>::release();
}

bool CarLockManager::init() {
    if (!ManagerInterface::init())
        return false;
    setCarPreloaded(kPreloadedModels);
    initData();
    // Needs the lock statuses that initData has just completed, since it walks through them.
    initAllBreedingPossibility();

    onEnter(); // In no scene, its action and timer would wait for ever.
    gxAfter(this, kSecondsUntilServerCheck, &CarLockManager::checkIfCarDataAreAvailableOnServer);
    // The event carries the model number as text, as Car::callAddToCarBuild posts it.
    newCarListener_.beginListenWithParam(
        "Event.NewCarBuilt", [this](const char* model) { addCarToBuildData(StringUtils::parseInt(model)); });
    schedule(&CarLockManager::computeBreeding, kSecondsBetweenBreedingChecks);
    return true;
}

void CarLockManager::initData() {
    const RHDict catalogue = DiskDataManager::loadTable("dino/GD_data/Dino_data.plist");
    setCollectionData(loadCollection(catalogue));
    setPaintColor(DiskDataManager::loadTable("Paint_color.plist"));
    setAllCarAndCollectionData(catalogue);
    setAllCarData(catalogue.getDictionary("CarPool"));
    // Without this table the tutorial data stays as it was.
    if (catalogue.hasDictionary("TutorialCar"))
        tutorialCar_ = catalogue.getDictionaryEx("TutorialCar");
    stageKitData_ = DiskDataManager::loadTable("StageKitData.plist");

    loadExtraCarData();
    // Comes after the extra models are loaded, so that they get a status too. Statuses that exist
    // are kept, which lets loadData set the saved ones beforehand.
    addMissingLockStatuses();
    lastCarBuilt_ = RHDict(Player::get()->getCarBuiltData()).getInt("lastCarBuilt");
}

void CarLockManager::saveData() {
    gxLog("starting to save CarLockManager");
    // Lives to the end of the method, so it spans all the writes below.
    const DiskDataManager::SavePass pass;
    // Damaged locks are not written, so the file on disk keeps its last good state. The breeding
    // shares that file and is skipped with them, while the other files are still saved.
    if (isHealthy(carLockStatus_)) {
        const RHDict data = RHDict::create();
        data.setDictionary(kLocks, carLockStatus_);
        data.setDictionary(kBreeding, breedStatus_);
        DiskDataManager::saveDocument(data, SaveFile::kModelLocks);
    }
    Player* player = Player::get();
    player->saveDictionary(player->getCarBuiltData(), SaveFile::kCarsBuilt);
    player->saveArray(player->getCarCollectionPool(), SaveFile::kCarCollection);
    player->saveDictionary(collectionData_, SaveFile::kCollection);
    gxLog("Ending to save CarLockManager");
}

void CarLockManager::loadData() {
    const RHDict saved = SaveOnDisk::loadBetter(
        SaveFile::kModelLocks, [](const RHDict& save) { return isHealthy(save.getDictionaryEx(kLocks)); });
    // Must come before initData, which otherwise would give every model a fresh status.
    setCarLockStatus(saved.getDictionary(kLocks));
    initData();

    // Just the keys of a running breeding come from the save. The lists of pairs and breeders stay
    // as init built them from the catalogue, so an old save cannot bring back outdated ones.
    const std::vector<std::string> runningBreeding = {"breedingLength", "finishDate",    "currentCombination",
                                                      "leftBreedCar",   "rightBreedCar", "startDate"};
    const RHDict breeding = breedStatus_;
    // Removed first, so that a key missing from the save does not keep its value from before the
    // load.
    breeding.removeKeys(runningBreeding);
    breeding.copyKeysFromDict(runningBreeding, saved.getDictionaryEx(kBreeding));

    Player::get()->checkIfNewCarInCollection();
    checkAllCarLockStatus();
}

GxDictionary* CarLockManager::getCarData(int carIndex) const {
    if (auto* entry = allCarData_->get<GxDictionary>(RHDict::getCarKey(carIndex)))
        return entry;
    // The caller gets model 1's own entry here, so anything written through it changes model 1.
    if (auto* first = allCarData_->get<GxDictionary>(RHDict::getCarKey(kFirstModel))) {
        gxLog("%s : CarIndex = %i not found", __func__, carIndex);
        return first;
    }
    gxLog("%s : Default CarIndex not found", __func__);
    return GxDictionary::create();
}

unsigned CarLockManager::getTotalNumberOfCar() const {
    return static_cast<unsigned>(allCarData_->count());
}

// Variant A is tried before B, and the first whose group fits the player wins. If neither fits,
// the result is 70.
int CarLockManager::getTutorialWp() const {
    for (const char* key : {"TutorialWP_A", "TutorialWP_B"}) {
        const RHDict variant = tutorialCar_.getDictionaryEx(key);
        if (Player::get()->mustBeGroups(variant.getString("mustBeGroups")))
            return variant.getInt("value");
    }
    return kDefaultTutorialWp;
}
