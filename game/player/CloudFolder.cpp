/*
 * Builds the keys of a player's cloud folder, and reads what comes back from the store. A folder
 * is a build prefix, a plain id and a slash; the player's own and that of the old save take prefix
 * and id from different managers. `file()` sets the download limit on the object before anyone can
 * use it.
 */
#include "player/CloudFolder.h"

#include "S3/GxCloud.h"
#include "S3/GxCloudFile.h"
#include "base/GxSafeName.h"
#include "ext/StringUtils.h"
#include "files/GxFileUtils.h"
#include "files/GxPropertyListSerialization.h"
#include "platform/PlatformInterface.h"
#include "player/Player.h"
#include "services/GameManager.h"
#include "social/SocialManager.h"
#include "ui/EventPrompt.h"

namespace {

constexpr int kNotFound = 404;

// Callers have to check for an empty result: joined to a file name, it would give a key outside
// all user folders.
std::string folderOf(const std::string& prefix, const std::string& id) {
    return gxIsPlainName(id) ? prefix + id + '/' : std::string();
}

} // namespace

std::string CloudFolder::of(const std::string& userId) {
    return folderOf(GameManager::get()->getBuildPrefix(), userId);
}

std::string CloudFolder::ofPlayer() {
    return of(GameManager::get()->getCurrentUserId());
}

std::string CloudFolder::ofOldSave() {
    return folderOf(SocialManager::get()->getBuildPrefix(), SocialManager::get()->getPlayerID());
}

GxCloudFile* CloudFolder::file(const std::string& key) {
    GxCloudFile* file = GxCloud::createFile(GxCloud::saveBucket(), key);
    file->limitDownload(kMostBytes);
    return file;
}

bool CloudFolder::checkIsOnline() {
    if (PlatformInterface::isConnectedToNet())
        return true;
    Player::get()->addPopupWindow(EventPrompt::createForNoInternet(), 1);
    return false;
}

bool CloudFolder::isMissing(const GxCloudError* error) {
    // The status alone would also be that of a wrong bucket, or of a hotel's login page.
    return error && error->httpStatusCode == kNotFound && error->developerNote.find("NoSuchKey") != std::string::npos;
}

void CloudFolder::logError(const char* job, const GxCloudError* error) {
    gxLog("operator() : %s%s", job, error->prettyPrint());
}

GxDictionary* CloudFolder::readDictionary(const std::string& path) {
    const GxFileUtils* files = GxFileUtils::get();
    std::string bytes = files->readFile(path).value_or("");
    // A binary file is converted in its own place and read again, since the parser below takes
    // XML.
    if (StringUtils::hasPrefix(bytes, "bplist") && PlatformInterface::binToXmlFile(path))
        bytes = files->readFile(path).value_or("");
    return bytes.empty() ? nullptr : GxPropertyListSerialization::dictionaryFromXML(bytes, path);
}
