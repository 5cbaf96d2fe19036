#include "products/CarLockManager.h"

#include "actions/GxActions.h"
#include "base/GxString.h"
#include "ext/StringUtils.h"
#include "player/Player.h"
#include "player/SaveFileNames.h"
#include "storage/DiskDataManager.h"
#include "storage/SharedManager.h"

namespace {

constexpr int kFirstModel = 1;
constexpr int kPreloadedModels = 60;
constexpr int kDefaultTutorialWp = 70;
constexpr float kSecondsUntilServerCheck = 0.1f;
constexpr float kSecondsBetweenBreedingChecks = 2;
constexpr const char* kAlbumRows = "NumberOfCarPerRow";

GxDictionary* readTable(const std::string& name) {
    return DiskDataManager::createWithContentsOfEncryptedFile(DiskDataManager::getEncryptedResourcePath(name));
}

GxDictionary* loadCollection(const RHDict& catalogue) {
    GxDictionary* saved = Player::get()->loadDictionary(SaveFile::kCollection);
    if (saved->objectForKey(kAlbumRows))
        return saved;
    const RHDict fresh = RHDict::create();
    fresh.setArray(kAlbumRows, catalogue.getArray(kAlbumRows));
    return fresh;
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
    initAllBreedingPossibility();

    onEnter(); // In no scene, its action and timer would wait for ever.
    runAction(GxSequence::create({GxDelay::create(kSecondsUntilServerCheck),
                                  GxCallFunc::create(this, &CarLockManager::checkIfCarDataAreAvailableOnServer)}));
    newCarListener_.beginListenWithParam(
        "Event.NewCarBuilt", [this](const char* model) { addCarToBuildData(StringUtils::parseInt(model)); });
    schedule(&CarLockManager::computeBreeding, kSecondsBetweenBreedingChecks);
    return true;
}

void CarLockManager::initData() {
    const RHDict catalogue = DiskDataManager::deserializeDictFromEncryptedXML(
        DiskDataManager::getEncryptedResourcePath("dino/GD_data/Dino_data.plist"));
    setCollectionData(loadCollection(catalogue));
    setPaintColor(readTable("Paint_color.plist"));
    setAllCarAndCollectionData(catalogue);
    setAllCarData(catalogue.getDictionary("CarPool"));
    if (catalogue.hasDictionary("TutorialCar"))
        tutorialCar_ = catalogue.getDictionaryEx("TutorialCar");
    stageKitData_ = readTable("StageKitData.plist");

    loadExtraCarData();
    for (unsigned model = kFirstModel; model <= getTotalNumberOfCar(); ++model)
        initCarToLockStatus(static_cast<int>(model));
    lastCarBuilt_ = RHDict(Player::get()->getCarBuiltData()).getInt("lastCarBuilt");
}

GxDictionary* CarLockManager::getCarData(int carIndex) const {
    if (auto* entry = allCarData_->get<GxDictionary>(RHDict::getCarKey(carIndex)))
        return entry;
    if (auto* first = allCarData_->get<GxDictionary>(RHDict::getCarKey(kFirstModel))) {
        gxLog("%s : CarIndex = %i not found", __func__, carIndex);
        return first;
    }
    gxLog("%s : Default CarIndex not found", __func__);
    return GxDictionary::create();
}

GxString* CarLockManager::getLocalizedCarNameForIndex(int carIndex) const {
    return GxString::create(RHDict(getCarData(carIndex)).getLocalizedString("Name"));
}

unsigned CarLockManager::getTotalNumberOfCar() const {
    return static_cast<unsigned>(allCarData_->count());
}

int CarLockManager::getTutorialWp() const {
    for (const char* key : {"TutorialWP_A", "TutorialWP_B"}) {
        const RHDict variant = tutorialCar_.getDictionaryEx(key);
        if (Player::get()->mustBeGroups(variant.getString("mustBeGroups")))
            return variant.getInt("value");
    }
    return kDefaultTutorialWp;
}

void CarLockManager::loadData() {
    initData();
}
