/*
 * Packs the save files into one dictionary for the cloud, unpacks them, and puts a downloaded game
 * in the place of the local one. Downloads lie beside the save files under names of their own
 * until `installDownloads` has checked and changed them there. Only then does `replaceSaveFiles`
 * touch the local game, in one group of writes. The list `names` grows on the way, since a file
 * that isn't in it isn't installed. Two user settings keep the time stamps by which a cloud save
 * is known as this device's own.
 */
#include "player/CloudSaveFiles.h"

#include "base/GxNumbers.h"
#include "events/LoadedEvents.h"
#include "files/GxFileUtils.h"
#include "files/GxPropertyListSerialization.h"
#include "files/GxUserSettings.h"
#include "files/GxWriteQueue.h"
#include "platform/PlatformInterface.h"
#include "player/BoughtCash.h"
#include "player/CloudFolder.h"
#include "player/Player.h"
#include "player/SaveFileNames.h"
#include "services/GameManager.h"
#include "storage/DiskDataManager.h"
#include "storage/SaveOnDisk.h"
#include "storage/SaveSeal.h"

#include <algorithm>
#include <map>

namespace {

constexpr const char* kFilesKey = "files";
constexpr const char* kTimeKey = "timeStamp";
constexpr const char* kOwnSaveSetting = "ownCloudSave";
constexpr const char* kSentSaveSetting = "sentCloudSave";

using BytesByPath = std::map<std::string, std::optional<std::string>>;

std::string pathOf(const std::string& name) {
    return PlatformInterface::getDocumentPath(name);
}

std::string backupPathOf(const std::string& name) {
    return pathOf(name + DiskDataManager::kBackupSuffix);
}

bool contains(const std::vector<std::string>& texts, const std::string& text) {
    return std::find(texts.begin(), texts.end(), text) != texts.end();
}

void removeIfPresent(const std::string& path) {
    // Released first, so that no write still kept for this path brings the file back.
    GxWriteQueue::get()->release(path);
    if (PlatformInterface::fileExists(path))
        PlatformInterface::removeFile(path);
}

bool readsAs(const std::string& name, const std::string& path) {
    const std::string bytes = GxFileUtils::get()->readFile(path).value_or("");
    if (bytes.empty())
        return false;
    if (name == SaveFile::kPlayer)
        return !CloudSaveFiles::readMainSave(path).isNull();
    // The tag that comes first tells the outer type, so a list of records isn't tried as a record.
    // A missing tag gives the largest position: with "<array" at 50 and no "<dict" it is a list;
    // with neither, it is tried as a dictionary and then as a list.
    const bool looksLikeList = bytes.find("<array") < bytes.find("<dict");
    return (!looksLikeList && CloudFolder::readDictionary(path)) || GxPropertyListSerialization::readArray(path);
}

/// The save file, or its backup when the file is damaged. Empty when neither reads.
std::string findReadable(const std::string& name) {
    if (readsAs(name, pathOf(name)) && !SaveOnDisk(name).isWorseThanBackup())
        return pathOf(name);
    return readsAs(name, backupPathOf(name)) ? backupPathOf(name) : "";
}

// ---- What changes in the other game before it is played here

using Files = std::vector<std::string>;

RHDict readDownload(const std::string& name) {
    GxDictionary* file = CloudFolder::readDictionary(pathOf(CloudSaveFiles::downloadNameOf(name)));
    return file ? file : GxDictionary::create();
}

bool writeDownload(const RHDict& file, const std::string& name, Files& names) {
    // A file that didn't come from the cloud has to join the list, or `replaceSaveFiles` would
    // leave it out.
    if (!contains(names, name))
        names.push_back(name);
    return GxFileUtils::writeFile(pathOf(CloudSaveFiles::downloadNameOf(name)),
                                  SaveSeal::seal(GxPropertyListSerialization::toXML(file.data())));
}

bool setOwner(const std::string& userId, Files& names) {
    const std::string name = GameManager::get()->getSavePrefix() + "SaveData.dat";
    const RHDict account = readDownload(name);
    if (account.getString("currentUserId") == userId)
        return true;
    account.setString("currentUserId", userId);
    account.setBool("hasConnectedMoreThanOnce", true);
    return writeDownload(account, name, names);
}

bool keepLanguageAndCash(bool isSamePlayer, Files& names) {
    const Player& player = *Player::get();
    const RHDict save = readDownload(SaveFile::kPlayer);
    const RHDict bought = readDownload(SaveFile::kBoughtCash);
    const int cash =
        isSamePlayer ? BoughtCash::bring(DiskDataManager::loadDictionaryOrBackup(SaveFile::kBoughtCash), bought) : 0;
    save.setString("language", player.getLanguage());
    if (cash > 0) {
        PlayerDataRecord record; // It knows the integrity value.
        record.loadDataFrom(save.data());
        // Cash that was spent here isn't given back: with 500 missing there, 120 in hand here and
        // 300 in the other save, the sum becomes 420.
        record.setGeneralCashValue(
            gxSaturatedSum(record.getGeneralCashValue(), std::min(cash, player.getGeneralCashValue())));
        record.saveDataTo(save.data());
    }
    // The ledger goes in together with the cash, else the same purchases would count as missing
    // again at the next load.
    return writeDownload(save, SaveFile::kPlayer, names) &&
           (cash == 0 || writeDownload(bought, SaveFile::kBoughtCash, names));
}

void removeLinks(GxObject* data) {
    if (const auto* list = dynamic_cast<GxArray*>(data)) {
        std::for_each(list->begin(), list->end(), removeLinks);
    } else if (auto* record = dynamic_cast<GxDictionary*>(data)) {
        // Done before the loop, since removing a key during the walk could break it. The loop then
        // goes down through nested lists and records; other values end the descent.
        RHDict(record).removeKeys({"link"});
        for (const auto& [key, value] : *record)
            removeLinks(value);
    }
}

/// Others can write to the folder, and a page could lead the player to theirs. Loot, cards and quests bring pages, too.
bool distrustPages(Files& names) {
    for (const std::string name :
         {SaveFile::kEvents, SaveFile::kCampaigns, SaveFile::kPlayer, SaveFile::kMysteryCards, SaveFile::kQuests}) {
        if (!contains(names, name))
            continue;
        const RHDict file = readDownload(name);
        removeLinks(file.data());
        if (name == SaveFile::kEvents)
            file.setBool(kLoadedEventsKey, true);
        if (!writeDownload(file, name, names))
            return false;
    }
    return true;
}

// ---- Taking its place

/// What would be left of the local game beside these files: all backups, and the other save files.
std::vector<std::string> findLeftovers(const std::vector<std::string>& names) {
    std::vector<std::string> paths;
    for (const std::string& name : Player::get()->getAllFileToSaveName()) {
        // Backups go even for files that are replaced, since `findReadable` could prefer an old
        // one to the new file.
        paths.push_back(backupPathOf(name));
        if (!contains(names, name))
            paths.push_back(pathOf(name));
    }
    return paths;
}

/// As one group of writes, which not even a crash can split.
bool writeTogether(const BytesByPath& files) {
    GxWriteQueue* queue = GxWriteQueue::get();
    queue->beginGroup();
    for (const auto& [path, bytes] : files)
        queue->write(path, [content = bytes] { return content; });
    queue->endGroup();
    queue->waitForAll();

    bool allWritten = true;
    for (const auto& [path, bytes] : files) {
        // Reading the files back is the test of success. `&=` doesn't stop the loop at a mismatch,
        // so each path is still released.
        allWritten &= GxFileUtils::get()->readFile(path) == bytes;
        queue->release(path); // A failed write would be tried again with the next save of the game that goes on.
    }
    return allWritten;
}

bool replaceSaveFiles(const std::vector<std::string>& names) {
    BytesByPath files;
    for (const std::string& name : names) {
        const std::string download = pathOf(CloudSaveFiles::downloadNameOf(name));
        gxLog("from %s to %s", download.c_str(), pathOf(name).c_str());
        // All downloads are in memory before the first write, so one that can't be read leaves the
        // local game as it was.
        if (!(files[pathOf(name)] = GxFileUtils::get()->readFile(download)))
            return false;
    }
    // Emptied with the group, since the game may be killed before it can delete them.
    const std::vector<std::string> leftovers = findLeftovers(names);
    // Only files that exist, else the group would create empty ones. `readsAs` takes an empty file
    // for unreadable, so after a crash before the removal none of them passes for a save.
    for (const std::string& path : leftovers) {
        if (PlatformInterface::fileExists(path))
            files[path] = "";
    }
    if (!writeTogether(files))
        return false;
    std::for_each(leftovers.begin(), leftovers.end(), removeIfPresent);
    return true;
}

} // namespace

// The experience key tells a main save from other dictionaries. A pack has it too, since `pack`
// builds on the main save.
RHDict CloudSaveFiles::readMainSave(const std::string& path) {
    const RHDict save = CloudFolder::readDictionary(path);
    return save.hasObject(kExperienceKey) ? save : RHDict();
}

CloudSaveFiles::Paths CloudSaveFiles::findReadableFiles() {
    Paths paths;
    for (const std::string& name : Player::get()->getAllFileToSaveName()) {
        if (const std::string path = findReadable(name); !path.empty())
            paths[name] = path;
    }
    return paths;
}

std::string CloudSaveFiles::pack(const Paths& paths) {
    const auto mainFile = paths.find(SaveFile::kPlayer);
    if (mainFile == paths.end())
        return {};
    const RHDict files = RHDict::create();
    // The files go in as whole texts, the main one among them. So the outer record can gain its
    // "files" entry, while `unpack` gives back a main file without it.
    for (const auto& [name, path] : paths)
        files.setString(name, GxFileUtils::get()->readFile(path).value_or(""));
    const RHDict game = readMainSave(mainFile->second);
    game.setDictionary(kFilesKey, files.data());
    return GxPropertyListSerialization::toXML(game.data());
}

RHDict CloudSaveFiles::readPacked(const RHDict& game, const std::string& name) {
    const std::string xml = game.getDictionaryEx(kFilesKey).getString(name);
    return xml.empty() ? nullptr : GxPropertyListSerialization::dictionaryFromXML(xml, name);
}

std::vector<std::string> CloudSaveFiles::unpack(const std::string& path) {
    const RHDict files = readMainSave(path).getDictionaryEx(kFilesKey);
    std::vector<std::string> names;
    // Goes by the game's own list of names, so a strange key in the pack never becomes a path.
    for (const std::string& name : Player::get()->getAllFileToSaveName()) {
        if (!files.hasObject(name))
            continue;
        names.push_back(name);
        // A failed write isn't reported here; `areDownloadsComplete` notices it when it reads the
        // file.
        GxFileUtils::writeFile(pathOf(downloadNameOf(name)), files.getString(name));
    }
    return names;
}

// Two stamps are needed while the fate of an upload is unknown: if A has arrived and B was sent
// without an answer, the cloud may hold either, and both are own. A save without a stamp is
// refused, since it could match a setting that was never written.
bool CloudSaveFiles::isOwn(const RHDict& mainSave) {
    const std::string time = mainSave.getString(kTimeKey);
    const auto isIn = [&](const char* setting) { return GxUserSettings::get()->getStringForKey(setting) == time; };
    return !time.empty() && (isIn(kOwnSaveSetting) || isIn(kSentSaveSetting));
}

void CloudSaveFiles::rememberAsOwn(const RHDict& mainSave, bool hasArrived) {
    GxUserSettings::get()->setStringForKey(hasArrived ? kOwnSaveSetting : kSentSaveSetting,
                                           mainSave.getString(kTimeKey));
    // `sendMainFile` starts its upload after this, so a crash during the upload doesn't lose the
    // stamp.
    GxUserSettings::get()->flush();
}

std::string CloudSaveFiles::downloadNameOf(const std::string& name) {
    return name + "_server";
}

void CloudSaveFiles::removeDownloads() {
    for (const std::string& name : Player::get()->getAllFileToSaveName())
        removeIfPresent(pathOf(downloadNameOf(name)));
}

bool CloudSaveFiles::areDownloadsComplete(const std::vector<std::string>& names) {
    return contains(names, SaveFile::kPlayer) && std::all_of(names.begin(), names.end(), [](const std::string& name) {
               return readsAs(name, pathOf(downloadNameOf(name)));
           });
}

// The chain stops at the first step that fails, and its order matters: the check comes before any
// change, the changes are made in the downloads, and the local files are replaced last. `names` is
// a copy, which the steps may extend.
bool CloudSaveFiles::installDownloads(std::vector<std::string> names, const std::string& userId) {
    const bool isSamePlayer = userId == GameManager::get()->getCurrentUserId();
    const bool installed = areDownloadsComplete(names) && setOwner(userId, names) &&
                           keepLanguageAndCash(isSamePlayer, names) && distrustPages(names) && replaceSaveFiles(names);
    if (installed)
        rememberAsOwn(readMainSave(pathOf(SaveFile::kPlayer)), /*hasArrived*/ true);
    // After a failure too, so that half-changed downloads don't stay behind.
    removeDownloads();
    return installed;
}
