/*
 * Fetches other players' profile pictures from the cloud and finds them again on the device.
 * preloadUserImage downloads a file, checks its size and shape and puts it into the texture cache;
 * the other two methods look for files on the device and download nothing. All three build their
 * paths from the user id, which must pass isUsableId first, and from the current save prefix.
 */
#include "services/GameManager.h"

#include "S3/GxCloudFile.h"
#include "base/GxLog.h"
#include "files/GxFileUtils.h"
#include "graphics/GxImageCodec.h"
#include "graphics/GxSprite.h"
#include "graphics/GxTextureCache.h"
#include "platform/PlatformInterface.h"
#include "player/CloudFolder.h"

namespace {

/// Ids come from other players, and become parts of file names and keys.
bool isUsableId(const std::string& id) {
    // The search finds nothing wrong in an empty string, hence the separate check. Hex digits and
    // dashes alone are let through, which keeps slashes and dots out of the paths.
    return !id.empty() && id.find_first_not_of("0123456789abcdefABCDEF-") == std::string::npos;
}

std::string downloadPath(const std::string& userId, const std::string& prefix) {
    return PlatformInterface::getDocumentPath(userId + prefix + "picture.png");
}

/// Empty when there is none.
std::string findPicture(const std::string& userId, const std::string& prefix) {
    if (!isUsableId(userId))
        return {};
    // The temp_ file wins over the downloaded one when both exist.
    for (const std::string& path :
         {PlatformInterface::getDocumentPath("temp_" + prefix + userId + ".png"), downloadPath(userId, prefix)}) {
        if (PlatformInterface::fileExists(path))
            return path;
    }
    return {};
}

// 300 × 1024 = 307,200 bytes.
constexpr std::size_t kMostBytes = 300 << 10;

/// Any file can lie in a player's folder. A small one can unpack to a huge picture, or have thousands of patches.
bool isProfilePicture(const std::string& path) {
    constexpr int kLongestSide = 512;
    // A file that can't be read is inspected as empty content. A picture of 512 by 512 still fits;
    // one of 513 by 10 doesn't.
    const auto shape = GxImageCodec::inspect(GxFileUtils::get()->readFile(path).value_or(""));
    return shape && shape->width <= kLongestSide && shape->height <= kLongestSide && shape->patches.empty();
}

} // namespace

void GameManager::preloadUserImage(const std::string& userId, const std::string& url,
                                   std::function<void(bool, const std::string&)> callback) {
    if (!callback)
        callback = [](bool, const std::string&) {};
    if (!isUsableId(userId))
        return callback(false, "");
    const std::string path = downloadPath(userId, getSavePrefix());
    GxCloudFile* picture = CloudFolder::file(getOnlineDirectory(userId) + "/avatarProfileIcon.png");
    picture->limitDownload(kMostBytes);
    picture->downloadFromCloud(path, [path, callback](GxCloudError* error) {
        const bool isUsable = !error && isProfilePicture(path);
        GxTextureCache::get()->removeTextureForKey(path); // He may have changed his picture.
        // The check comes before the file is decoded into a texture. A file that fails it is
        // deleted, or findPicture would return it later. After a download error nothing is deleted
        // here.
        if (isUsable)
            GxTextureCache::get()->addImage(path);
        else if (!error)
            PlatformInterface::removeFile(path);
        callback(isUsable, path);
    });
}

bool GameManager::isUserPictureLoaded(const std::string& userId) const {
    return !findPicture(userId, getSavePrefix()).empty();
}

GxSprite* GameManager::getUserPicture(const std::string& userId, const std::string& placeholder) {
    gxLog("getUserPicture: userId=%s", userId.c_str());
    const std::string path = findPicture(userId, getSavePrefix());
    gxLog("getUserPicture: finalFilePath=%s", path.c_str());
    // Null means that there is no picture on this device, and the caller has to cope with that.
    return path.empty() ? nullptr : GxSprite::create(path);
}
