/*
 * Loads the game data and the player's three item pools, answers questions about worker models and
 * writes the JSON of requests to friends. Worker data comes from a usable download if there is
 * one, otherwise from the game's own table, and may be replaced later when a new download arrives.
 * Model lookups read the current data on each call, so they follow such a replacement.
 */
#include "workers/WorkerManager.h"

#include "base/GxString.h"
#include "ext/GxJSONConverter.h"
#include "ext/RHArray.h"
#include "ext/RHDict.h"
#include "player/SaveFileNames.h"
#include "social/RequestType.h"
#include "storage/DiskDataManager.h"
#include "storage/RemoteAssetsManager.h"
#include "storage/SharedManager.h"

namespace {

constexpr const char* kWorkerData = "WorkerData.plist";
constexpr float kSecondsBetweenExpiryChecks = 10;

/// Null when there is none that the game could live on.
GxDictionary* readDownloadedWorkerData() {
    // Only a copy in the documents folder counts as a download; without one the caller falls back
    // on other data.
    if (DiskDataManager::getFileAvailable(kWorkerData) != DiskDataManager::kInDocuments)
        return nullptr;
    const RHDict data =
        DiskDataManager::deserializeDictFromEncryptedXML(DiskDataManager::getEncryptedDocumentPath(kWorkerData));
    // A list with no model or just one is refused, so a broken download can't replace working
    // data.
    if (data.getArrayEx("WorkerModel").count() > 1)
        return data;
    gxLogError("The downloaded %s lacks the first workers' model", kWorkerData);
    return nullptr;
}

GxString* describeRequest(int type, bool isInvitation = false) {
    const RHDict request = RHDict::create();
    request.setInt("RT", type);
    // The key is left out, not set to 0, for anything but an invitation.
    if (isInvitation)
        request.setInt("isInvite", 1);
    return GxJSONConverter::getJSON(request.data());
}

} // namespace

WorkerManager* WorkerManager::get() {
    return SharedManager<WorkerManager>::get();
}

WorkerManager* WorkerManager::create() {
    return gxCreate<WorkerManager>();
}

void WorkerManager::cleanupOnExit() {
    SharedManager<WorkerManager>::release();
}

bool WorkerManager::init() {
    GxDictionary* downloaded = readDownloadedWorkerData();
    setAllWorkerData(downloaded ? downloaded : DiskDataManager::loadTable(kWorkerData));
    const RHDict items = DiskDataManager::loadTable("ItemData.plist");
    setAllItemData(items.getArray("ItemPool"));
    setAllSkillsItem(items.getArray("SkillPool"));
    setAllRelicData(items.getArray("RelicPool"));
    setAllMonsterData(DiskDataManager::loadTable("MonsterData.plist"));

    // Asked for after the local data is set, so that a download replaces it and not the other way
    // round.
    checkIfWorkerDataAreAvailableOnServer();
    schedule(&WorkerManager::checkIfNeedToEraseTempWorker, kSecondsBetweenExpiryChecks);
    return true;
}

void WorkerManager::saveData() {
    // Each pool must go to the same file that `loadData` reads it from.
    DiskDataManager::saveDocument(itemPool_, SaveFile::kItems);
    DiskDataManager::saveDocument(skillPool_, SaveFile::kSkills);
    DiskDataManager::saveDocument(relicPool_, SaveFile::kRelics);
}

void WorkerManager::loadData() {
    setItemPool(DiskDataManager::loadArrayOrBackup(SaveFile::kItems));
    setSkillPool(DiskDataManager::loadArrayOrBackup(SaveFile::kSkills));
    setRelicPool(DiskDataManager::loadArrayOrBackup(SaveFile::kRelics));
}

// The answer may come later, so the callback captures nothing and asks for the manager again. If
// nothing arrived or the file is refused, the present data stays. New data may order its models
// differently, so an index kept from before may then mean another model.
void WorkerManager::checkIfWorkerDataAreAvailableOnServer() {
    RemoteAssetsManager::get()->cacheDictionary(kWorkerData, [](bool arrived) {
        if (GxDictionary* downloaded = arrived ? readDownloadedWorkerData() : nullptr)
            get()->setAllWorkerData(downloaded);
    });
}

GxArray* WorkerManager::getWorkerModels() const {
    return RHDict(allWorkerData_).getArray("WorkerModel");
}

int WorkerManager::getNumberOfDifferentWorkerModel() const {
    return RHArray(getWorkerModels()).count();
}

// The limit is the number of prices, whether they are stored as a dictionary or an array: three
// entries allow three workers.
int WorkerManager::getMaxNumberOfWorkerPerCategory(int modelIndex) const {
    const RHDict model = RHArray(getWorkerModels()).getDictionaryAt(modelIndex);
    return model.hasDictionary("Price") ? model.getDictionaryEx("Price").count() : model.getArrayEx("Price").count();
}

// Turns a "characterIndex" into a place in the list, the reverse of `getCharacterIndex`. If the
// model at place 4 has "characterIndex" 17, a description with 17 gives 4. Callers must check for
// -1 before using the result as an index.
int WorkerManager::getWorkerIndex(const RHDict& description) const {
    for (int index = 0; index < getNumberOfDifferentWorkerModel(); ++index) {
        if (getCharacterIndex(index) == description.getInt("characterIndex"))
            return index;
    }
    return -1;
}

int WorkerManager::getCharacterIndex(int modelIndex) const {
    return RHArray(getWorkerModels()).getDictionaryExAt(modelIndex).getInt("characterIndex");
}

GxString* WorkerManager::getLocalizedLevelName(int level) const {
    const RHArray names = RHDict(allWorkerData_).getLocalizedArray("LevelName");
    // A level without a name gives a single space, so the caller still gets a string to show.
    return names.getObjectAt(level) ? names.getLocalizedStringAt(level) : GxString::create(" ");
}

GxString* WorkerManager::getShortDicForRandomGift() const {
    return describeRequest(RequestType::kGift);
}

GxString* WorkerManager::getShortDicForWorkAtMyFactory() const {
    return describeRequest(RequestType::kWorkOffer);
}

GxString* WorkerManager::getShortDicForReferalCodeGift() const {
    return describeRequest(RequestType::kReferral);
}

// Has the same type as a random gift; only "isInvite" tells the two apart.
std::string WorkerManager::getShortDicForInvitationGift() const {
    return describeRequest(RequestType::kGift, /*isInvitation*/ true)->getText();
}
