/*
 * Loads and saves the player's state together with that of the managers, each as a pass over
 * `Step` entries under one mutex. Loading runs its steps in a fixed order, then marks the player
 * as loaded, which saving requires. Saving goes by groups: a flag in `changed_` decides whether
 * the files of a group are written, unless the session asks for everything. A finished save
 * requests a backup, which `makeAllBackUp` makes later, and the loaders turn to such a backup when
 * a file is missing, empty or judged worse.
 */
#include "player/Player.h"

#include "base/GxText.h"
#include "brand/BrandManager.h"
#include "brand/ReputationManager.h"
#include "campaigns/CampaignManager.h"
#include "customers/DemandManager.h"
#include "events/EventManager.h"
#include "ext/GxForeach.h"
#include "ext/RHArray.h"
#include "files/GxWriteQueue.h"
#include "gacha/GachaManager.h"
#include "online/QVUser.h"
#include "platform/PlatformInterface.h"
#include "player/DeferredSave.h"
#include "player/SaveFileNames.h"
#include "products/CarLockManager.h"
#include "quests/QuestManager.h"
#include "racing/RacingManager.h"
#include "research/ResearchManager.h"
#include "research/WorkerCraftingManager.h"
#include "services/GameManager.h"
#include "services/Outbox.h"
#include "shops/CommercialShop.h"
#include "social/SocialManager.h"
#include "storage/DiskDataManager.h"
#include "storage/SaveOnDisk.h"
#include "ui/EventPrompt.h"
#include "workers/WorkerManager.h"

#include <mutex>

namespace {

/// Keeps the two passes apart. Nothing that a pass calls may start another one.
std::mutex mutexData;

// `saveArray` and `loadArray` must agree on this key. Arrays saved under another one wouldn't be
// found.
constexpr const char* kArrayKey = "arraySaved";

// `logText` may be null in the load steps, where it is checked. `saveAllData` prints it unchecked,
// so a step for saving needs a text.
struct Step {
    void (*run)(Player&);
    const char* logText;
};

// Together with `load` and `own` this turns managers and member functions into plain functions of
// one signature, so that a table can hold them all as pointers.
template <class Manager>
void save(Player&) {
    Manager::get()->saveData();
}

template <class Manager>
void load(Player&) {
    Manager::get()->loadData();
}

template <void (Player::*operation)()>
void own(Player& player) {
    (player.*operation)();
}

void saveQualityPool(Player& player) {
    player.saveArray(player.getQualityPool(), SaveFile::kQualityChanges);
}

/// In one pass with the shops, which know who works where.
void saveFriendsWorkerPool(Player& player) {
    player.saveArray(player.getFriendsWorkerPool(), SaveFile::kFriendWorkers);
}

// A step of its own because it has to wait for the quests: `CampaignManager` loads its data first,
// then `QuestManager`, and only then is the campaign finished.
void finishLoadingCampaign(Player&) {
    CampaignManager::get()->finishLoading();
}

/// Older versions took a friend's name and picture address from his profile at any length.
void shortenTexts(const RHDict& person) {
    // The dictionary is changed in place, so whoever else holds it sees the short text. A text of
    // exactly the longest size stays as it is.
    for (const char* key : {"name", "imageUrl"}) {
        if (const std::string text = person.getString(key); text.size() > tulvex::QVUser::kLongestText)
            person.setString(key, gxCutText(text, tulvex::QVUser::kLongestText));
    }
}

/// Who works in a shop has two more records.
void shortenTextsOfFriends(Player& player) {
    // Needs the friends and the shops in memory, so its step has to stay behind those of
    // `GameManager` and `loadCommercialLine`.
    for (const GxArray* people : {GameManager::get()->getAllGamePlayingFriends(), player.getFriendsWorkerPool()}) {
        for (GxDictionary* person : GxForeach<GxDictionary>(people))
            shortenTexts(person);
    }
    for (const CommercialShop* shop : GxForeach<CommercialShop>(player.getCommercialShopLine())) {
        for (const RHDict job : GxForeach<GxDictionary>(shop->getEmployeeData()))
            shortenTexts(job.getDictionaryEx("assignedEmployee"));
    }
}

/// Research comes first: the limits of what is loaded after it depend on it.
constexpr Step kLoadSteps[] = {
    {load<ResearchManager>, "LoadResearchManager Data Succeed"},
    {own<&Player::loadPlayerData>, "LoadPlayer Data Succeed"},
    {load<BrandManager>, "BrandManager Data Succeed"},
    {own<&Player::loadCommercialLine>, "loadCommercialLine Data Succeed"},
    {own<&Player::loadWorkerRevealPool>, "loadWorkerRevealPool Data Succeed"},
    {own<&Player::loadWorkerLine>, "loadWorkerLine Data Succeed"},
    {load<CarLockManager>, "CarLockManager Data Succeed"},
    {load<RacingManager>, "RacingManager Data Succeed"},
    {load<DemandManager>, "DemandManager Data Succeed"},
    {load<WorkerCraftingManager>, "WorkerCraftingManager Data Succeed"},
    {load<EventManager>, "EventManager Data Succeed"},
    {load<ReputationManager>, "ReputationManager Data Succeed"},
    {load<WorkerManager>, "WorkerManager Data Succeed"},
    {load<CampaignManager>, "CampaignManager Data Succeed"},
    {load<QuestManager>, "sharedQuestManager Data Succeed"},
    {finishLoadingCampaign, nullptr},
    {own<&Player::loadProdutionLine>, "productionLine Data Succeed"},
    {load<SocialManager>, "SocialManager Data Succeed"},
    {load<Outbox>, nullptr},
    {load<GameManager>, nullptr},
    {shortenTextsOfFriends, nullptr},
    {load<GachaManager>, "GachaManager Data Succeed"},
    {own<&Player::spawnSavedLoot>, nullptr},
};

} // namespace

// Writes the groups that have changed. `force` passes the pause check and nothing else: a running
// tutorial or an unfinished start still stops the save.
void Player::saveAllData(bool force) {
    // Also a forced pass: `savePlayerData` waits for the tutorial's end, and the other files would get ahead of it.
    if (isRunningTutorial() || (isPauseActions() && !force))
        return;
    // Until loading is over, memory doesn't hold the saved state, and a save would put unfinished
    // data over good files.
    if (!isPlayerLoaded() || !isStartUpComplete())
        return;

    // The flag comes by reference and is cleared after the last step of its group. A group without
    // changes is skipped, unless `shallSaveAllData` is set.
    const auto saveGroup = [this](bool& changed, std::initializer_list<Step> steps) {
        if (!changed && !session_.shallSaveAllData)
            return;
        for (const Step& step : steps) {
            gxLog("%s begin", step.logText);
            step.run(*this);
        }
        changed = false;
    };

    // Taken after the early returns, so a save that is refused anyway doesn't wait for a running
    // load. A `std::mutex` can't be locked twice by the same thread, so a step that called
    // `saveAllData` again would hang. The `SavePass` below is declared later and so ends before
    // the lock is released.
    const std::lock_guard lock(mutexData);
    const DiskDataManager::SavePass pass;
    saveGroup(changed_.player, {{own<&Player::saveCommercialLine>, "saveCommercialLine"},
                                {own<&Player::savePlayerData>, "savePlayerData"},
                                {own<&Player::saveMysteryCardPool>, "saveMysteryCardPool"},
                                {saveQualityPool, "saveQualityPool"},
                                {saveFriendsWorkerPool, "saveFriendsWorkerPool"}});
    saveGroup(changed_.production, {{own<&Player::saveProductionLine>, "saveProductionLine"}});
    saveGroup(changed_.carLock, {{save<CarLockManager>, "CarLockManager"}});
    // Files in one group share a flag and are written together: a change to the worker line alone
    // also writes the data of `WorkerManager`.
    saveGroup(changed_.worker,
              {{save<WorkerManager>, "WorkerManager"}, {own<&Player::saveWorkerLine>, "saveWorkerLine"}});
    saveGroup(changed_.brand, {{save<BrandManager>, "BrandManager"},
                               {save<ReputationManager>, "ReputationManager"},
                               {save<DemandManager>, "DemandManager"}});
    saveGroup(changed_.racing, {{save<RacingManager>, "RacingManager"}});
    saveGroup(changed_.event, {{save<EventManager>, "EventManager"},
                               {save<QuestManager>, "QuestManager"},
                               {save<CampaignManager>, "CampaignManager"}});
    saveGroup(changed_.research, {{save<ResearchManager>, "ResearchManager"}});
    saveGroup(changed_.social,
              {{save<GameManager>, "GameManager"}, {save<SocialManager>, "SocialManager"}, {save<Outbox>, "Outbox"}});
    saveGroup(changed_.tutorial, {{own<&Player::saveTutorialData>, "saveTutorialData"}});
    saveGroup(changed_.gacha, {{save<GachaManager>, "GachaManager"}});
    saveGroup(changed_.recipe, {{save<WorkerCraftingManager>, "RecipeManager"}});

    if (generalXpValue_ != 0) // Before, the player's own file isn't written.
        runTasksWhenWritten();
    // Cleared only here, because every group above reads it. Cleared earlier, it would make the
    // remaining groups skip their unchanged files.
    session_.shallSaveAllData = false;
    session_.needBackup = true;
    session_.lastSaveDataTimestamp = PlatformInterface::getCurrentTime();
}

void Player::checkIfShouldSaveAllData() {
    static bool toldThatNothingIsSaved = false;
    saveAllData(false);
    // Said again only after it has worked in between.
    const bool fails = GxWriteQueue::get()->hasFailed();
    // The exchange has to stand first, so that a success is remembered too. For the results works,
    // fails, fails, works, fails the window comes at the second and the fifth call. With `fails`
    // in front, a success would never reset the memory and the fifth call would stay silent.
    if (!std::exchange(toldThatNothingIsSaved, fails) && fails)
        addPopupWindowDelayed(EventPrompt::createForFullDisk(), 0);
}

// Writes every group, whatever its flag says. The tutorial state and the main thread setting are
// changed for this one pass and put back afterwards, so an early return added in between would
// leave them wrong.
void Player::saveAfterExit() {
    shallSaveAllDataTurnOn();
    DiskDataManager::get()->setWriteOnMainThread(true);
    // A tutorial holds saves back. It is still open when the player returns, and keeps others from opening over it.
    const bool wasTaught = isRunningTutorial();
    setRunningTutorial(false);
    saveAllData(true);
    setRunningTutorial(wasTaught);
    DiskDataManager::get()->setWriteOnMainThread(false);
}

// More than a question: when the player's file is gone but a backup can stand in for it, the
// backup is copied to its place, where the loading steps will look.
bool Player::saveFileExist() {
    const std::string path = DiskDataManager::getEncryptedDocumentPath(SaveFile::kPlayer);
    if (PlatformInterface::fileExists(path))
        return true;
    const std::optional<std::string> backup = DiskDataManager::backupInsteadOf(SaveFile::kPlayer);
    if (backup)
        PlatformInterface::copyFile(*backup, path);
    return backup.has_value();
}

void Player::loadAllData() {
    {
        // The inner block releases the lock before the checks and the backup below, so they don't
        // run while it is held.
        const std::lock_guard lock(mutexData);
        // Every file is converted before the first step reads, since a step may read any of them.
        for (const std::string& name : getAllFileToSaveName())
            DiskDataManager::convertIfNeeded(name);
        for (const Step& step : kLoadSteps) {
            step.run(*this);
            if (step.logText)
                gxLog("%s", step.logText);
        }
    }
    // From here on `saveAllData` no longer refuses for want of loaded data, so this has to follow
    // the whole pass.
    setPlayerLoaded(true);
    checkCraftingFeatureUnlock();
    checkRestRoomAvailable();
    checkCheaterProbability();
    // Loading itself is no change worth writing, so the groups start with clear flags.
    // `shallSaveAllData` isn't touched: if it was set on the way, the next save still writes
    // everything.
    changed_ = {};
    // Many a session is shorter than the time until the first backup. What a backup stood in for is written first.
    session_.needBackup = !session_.shallSaveAllData;
    makeAllBackUp();
}

// Both the conversion in `loadAllData` and `makeAllBackUp` go by this list, so a new save file has
// to be added here, or they will pass it over. Two names take a prefix from a manager, which is
// why the list is built at each call.
std::vector<std::string> Player::getAllFileToSaveName() const {
    return {SaveFile::kPlayer,
            SaveFile::kTutorials,
            SaveFile::kEvents,
            SaveFile::kBrand,
            SaveFile::kCarsBuilt,
            SaveFile::kBuildQueue,
            SaveFile::kModelLocks,
            SaveFile::kAvatar,
            SaveFile::kCollection,
            SaveFile::kMysteryCards,
            SaveFile::kCarCollection,
            SaveFile::kCommercialLine,
            SaveFile::kDemand,
            SocialManager::get()->getBuildPrefix() + "SaveData.dat",
            SaveFile::kFriendWorkers,
            SaveFile::kItems,
            SaveFile::kSkills,
            SaveFile::kRelics,
            SaveFile::kQualityChanges,
            SaveFile::kPendingConstruction,
            SaveFile::kProductionLine,
            SaveFile::kQuests,
            SaveFile::kReputation,
            SaveFile::kResearch,
            SaveFile::kWorkerLine,
            SaveFile::kWorkerReveals,
            GameManager::get()->getSavePrefix() + "SaveData.dat",
            SaveFile::kCampaigns,
            SaveFile::kRecipes,
            SaveFile::kGacha,
            SaveFile::kRaces,
            SaveFile::kOutbox,
            SaveFile::kBoughtCash};
}

void Player::makeAllBackUp() {
    // The request is used up here. Further calls copy nothing until a save has asked for a backup
    // again.
    if (!std::exchange(session_.needBackup, false))
        return;
    for (const std::string& name : getAllFileToSaveName())
        makeABackUpOfFile(name);
}

void Player::makeABackUpOfFile(const std::string& name) {
    DiskDataManager::makeBackup(name);
}

// The stamp is put into the dictionary that the caller passed, not into a copy. It is in
// milliseconds: a time of 1700000000.5 becomes "1700000000500". As text it keeps all its digits,
// where an `int` would overflow.
void Player::saveDictionary(const RHDict& dictionary, const std::string& name) {
    dictionary.setString("timeStamp", gxFormat("%.0f", PlatformInterface::getCurrentTime() * 1000));
    DiskDataManager::saveDocument(dictionary.data(), name);
}

// An array goes into a dictionary of its own, because `saveDictionary` needs one for the time
// stamp.
void Player::saveArray(const RHArray& array, const std::string& name) {
    const RHDict envelope = RHDict::create();
    envelope.setArray(kArrayKey, array);
    saveDictionary(envelope, name);
}

// Gives the file's dictionary if it can be read and isn't empty, otherwise what
// `loadDictionaryBackup` finds.
GxDictionary* Player::loadDictionary(const std::string& name) {
    gxLog("loadDicrionary : %s", name.c_str());
    // Who edits the player's values plays with them, and is found out by their integrity value.
    const SaveOnDisk file(name);
    // Any file but the player's is passed over when its backup is better. The player's own is read
    // even then, and gives way to the backup only when nothing can be read from it.
    const bool standsAsItIs = name == SaveFile::kPlayer || !file.isWorseThanBackup();
    GxDictionary* dictionary = standsAsItIs ? file.readDictionary() : nullptr;
    gxLog("loadDicrionary complete");
    if (dictionary && !dictionary->isEmpty())
        return dictionary;
    gxLog("loadDicrionary backup");
    return loadDictionaryBackup(name);
}

// Without a backup the result is a new empty dictionary and not null, so a first start needs no
// special case.
GxDictionary* Player::loadDictionaryBackup(const std::string& name) {
    const std::optional<std::string> backup = DiskDataManager::backupInsteadOf(name);
    return backup ? DiskDataManager::deserializeDictFromEncryptedXML(*backup) : GxDictionary::create();
}

GxArray* Player::loadArray(const std::string& name) {
    return RHDict(DiskDataManager::loadDictionaryOrBackup(name)).getArray(kArrayKey);
}

// For "CashData" this reads "CashData.dat" and falls back to "CashData.plist". The kept copy
// counts only while it is exactly as the game wrote it, so an edited one loses to the table.
GxDictionary* Player::loadPropertyList(const std::string& table) {
    const SaveOnDisk file(table + ".dat");
    GxDictionary* kept = file.readDictionary();
    return kept && file.isAsWritten() ? kept : DiskDataManager::loadTable(table + ".plist");
}
