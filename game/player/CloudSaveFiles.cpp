#include "player/CloudSaveFiles.h"

#include "ext/RHDict.h"
#include "ext/StringUtils.h"
#include "files/GxFileUtils.h"
#include "files/GxPropertyListSerialization.h"
#include "files/GxWriteQueue.h"
#include "platform/PlatformInterface.h"
#include "player/Player.h"
#include "player/SaveFileNames.h"
#include "storage/DiskDataManager.h"

#include <algorithm>
#include <map>

namespace {

std::string pathOf(const std::string& name) {
    return PlatformInterface::getDocumentPath(name);
}

bool contains(const std::vector<std::string>& texts, const std::string& text) {
    return std::find(texts.begin(), texts.end(), text) != texts.end();
}

void removeIfPresent(const std::string& path) {
    GxWriteQueue::get()->release(path);
    if (PlatformInterface::fileExists(path))
        PlatformInterface::removeFile(path);
}

/// Dictionaries are read in memory: their file reader leaves a copy behind of whatever it doesn't understand.
bool readsAs(const std::string& name, const std::string& path) {
    const GxFileUtils* files = GxFileUtils::get();
    std::string bytes = files->readFile(path).value_or("");
    if (StringUtils::hasPrefix(bytes, "bplist") && PlatformInterface::binToXmlFile(path))
        bytes = files->readFile(path).value_or("");
    if (bytes.empty())
        return false;

    const bool isList = bytes.find("<array") < bytes.find("<dict");
    if (isList && name != SaveFile::kPlayer)
        return GxPropertyListSerialization::readArray(path);
    const RHDict dictionary = GxPropertyListSerialization::dictionaryFromXML(bytes, path);
    return name == SaveFile::kPlayer ? dictionary.hasObject("generalXpValue") : !dictionary.isNull();
}

/// As one group of writes, which not even a crash can split.
bool replaceSaveFiles(const std::vector<std::string>& names) {
    std::map<std::string, std::optional<std::string>> bytesByPath;
    for (const std::string& name : names) {
        const std::string download = pathOf(CloudSaveFiles::downloadNameOf(name));
        gxLog("from %s to %s", download.c_str(), pathOf(name).c_str());
        if (!(bytesByPath[pathOf(name)] = GxFileUtils::get()->readFile(download)))
            return false;
    }

    GxWriteQueue* queue = GxWriteQueue::get();
    queue->beginGroup();
    for (const auto& [path, bytes] : bytesByPath)
        queue->write(path, [content = bytes] { return content; });
    queue->endGroup();
    queue->waitForAll();

    bool allWritten = true;
    for (const auto& [path, bytes] : bytesByPath) {
        allWritten &= GxFileUtils::get()->readFile(path) == bytes;
        queue->release(path); // A failed write would be tried again with the next save of the game that goes on.
    }
    return allWritten;
}

} // namespace

std::string CloudSaveFiles::findUploadSource(const std::string& name) {
    for (const std::string& path : {pathOf(name), pathOf(name + DiskDataManager::kBackupSuffix)}) {
        if (readsAs(name, path))
            return path;
    }
    return {};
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
    if (!installed)
        return false;
    for (const std::string& name : Player::get()->getAllFileToSaveName()) {
        removeIfPresent(pathOf(name + DiskDataManager::kBackupSuffix));
        if (!contains(names, name))
            removeIfPresent(pathOf(name));
    }
    return true;
}
