#include "player/CloudSaveFiles.h"

#include "files/GxFileUtils.h"
#include "files/GxPropertyListSerialization.h"
#include "files/GxWriteQueue.h"
#include "platform/PlatformInterface.h"
#include "player/CloudFolder.h"
#include "player/Player.h"
#include "player/SaveFileNames.h"
#include "storage/DiskDataManager.h"
#include "storage/SaveOnDisk.h"

#include <algorithm>
#include <map>

namespace {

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
    const bool looksLikeList = bytes.find("<array") < bytes.find("<dict");
    return (!looksLikeList && CloudFolder::readDictionary(path)) || GxPropertyListSerialization::readArray(path);
}

/// What would be left of the local game beside these files: all backups, and the other save files.
std::vector<std::string> findLeftovers(const std::vector<std::string>& names) {
    std::vector<std::string> paths;
    for (const std::string& name : Player::get()->getAllFileToSaveName()) {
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
        if (!(files[pathOf(name)] = GxFileUtils::get()->readFile(download)))
            return false;
    }
    // Emptied with the group, since the game may be killed before it can delete them.
    const std::vector<std::string> leftovers = findLeftovers(names);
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

RHDict CloudSaveFiles::readMainSave(const std::string& path) {
    const RHDict save = CloudFolder::readDictionary(path);
    return save.hasObject(kExperienceKey) ? save : RHDict();
}

bool CloudSaveFiles::isPartOfTheGame(const std::string& name) {
    return PlatformInterface::fileExists(pathOf(name)) || PlatformInterface::fileExists(backupPathOf(name));
}

std::string CloudSaveFiles::findUploadSource(const std::string& name) {
    if (readsAs(name, pathOf(name)) && !SaveOnDisk(name).isWorseThanBackup())
        return pathOf(name);
    return readsAs(name, backupPathOf(name)) ? backupPathOf(name) : "";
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

bool CloudSaveFiles::installDownloads(const std::vector<std::string>& names) {
    const bool installed = areDownloadsComplete(names) && replaceSaveFiles(names);
    removeDownloads();
    return installed;
}
