/*
 * Connects the player to the saves in the cloud: it uploads, downloads, compares and deletes them,
 * and shows how that went. Progress is compared by experience points, read from a copy that is
 * downloaded to a path of its own, so the running game isn't touched. The transfers answer later
 * through callbacks, which hold copies of the window's pointer and of the paths they need. Most
 * actions first ask CloudFolder whether the device is online or the player has a folder, and end
 * quietly if not. The prompts for errors are kept in cloud_, so that they don't pile up.
 */
#include "player/Player.h"

#include "S3/GxCloud.h"
#include "base/GxSafeName.h"
#include "base/GxText.h"
#include "events/EventManager.h"
#include "events/EventUploadDataWindow.h"
#include "ext/GxForeach.h"
#include "ext/StringUtils.h"
#include "files/GxFileUtils.h"
#include "platform/PlatformInterface.h"
#include "player/CloudFolder.h"
#include "player/CloudSave.h"
#include "player/CloudSaveFiles.h"
#include "player/SaveFileNames.h"
#include "services/GameManager.h"
#include "services/Outbox.h"
#include "social/SocialManager.h"
#include "storage/DiskDataManager.h"
#include "ui/EventPrompt.h"
#include "ui/Notices.h"

#include <algorithm>

namespace {

using CloudSaveFiles::kExperienceKey;
using CloudSaveFiles::readMainSave;
using Window = GxPointer<EventUploadDataWindow>;

/// The login compares again and again, but says so once a run.
bool toldOfWrongTime = false;

void failLoading(const Window& window) {
    // Needs a window; a comparison in the background has none and must not come here.
    window->finishWithError();
    Player::get()->showCloudLoadingError();
}

// ---- Comparison

std::string clearedPathForComparison() {
    // A copy left from an earlier comparison would be read as the result of this one if the
    // download failed.
    const std::string path = PlatformInterface::getDocumentPath(CloudSave::kComparedCopyName);
    if (PlatformInterface::fileExists(path))
        PlatformInterface::removeFile(path);
    return path;
}

/// A save that is damaged in the cloud itself counts as none. Else it would keep out the mail, and the next backup.
void concludeComparison(const Player::SaveComparison& callback, const Window& window, const std::string& path,
                        const GxCloudFile& file, const GxCloudError* error) {
    const bool isVerdict = CloudFolder::isMissing(error) || file.isDownloadProven() || !readMainSave(path).isNull();
    // There is a verdict when the cloud has no such file, when the download is proven to have
    // arrived as it was stored, or when the save can be read. Any other outcome may be a fault of
    // the transfer, and says nothing about the player's progress.
    if (isVerdict) {
        if (window)
            window->uploadFinishAnimation();
        Player::get()->compareSaveGameFromServer(callback, path, SaveFile::kPlayer);
    } else if (error && error->developerNote.find("Request has expired") != std::string::npos) {
        if (window) {
            // Whoever waits at a window is told each time; in the background, the exchange lets
            // only the first case of a run add a notice.
            window->finishWithError();
            Player::get()->addPopupWindow(EventPrompt::createIncorrectTime(), 0);
        } else if (!std::exchange(toldOfWrongTime, true)) {
            Notices::add({"incorrectTime", EventPrompt::createIncorrectTime});
        }
    } else if (window) { // Who didn't ask isn't told.
        failLoading(window);
    }
}

/// Shows the login prompt when there is no folder.
std::string findOldSaveFolder() {
    // An empty result means that the prompt has been ordered already, so a caller needs no message
    // of its own.
    const std::string folder = CloudFolder::ofOldSave();
    if (folder.empty()) {
        gxLog("USER IS NOT LOG IN FACEBOOK");
        Player::get()->addPopupWindow(EventPrompt::createForNeedSocialLogin(), 1);
    }
    return folder;
}

// ---- Deletion

void deleteAndLog(GxCloudFile* file) {
    // The name is taken now, because the answer comes later and this callback doesn't hold the
    // file.
    file->deleteOnCloud([name = basename(file->getName())](GxCloudError* error) {
        if (error)
            gxLog("%s", error->prettyPrint());
        gxLog("deleted file name : %s", CloudSaveFiles::downloadNameOf(name).c_str());
    });
}

} // namespace

void Player::upLoadUSerDataOnS3() {
    gxLog("UPLOADING ON S3 SERVER");
    CloudSave::backUp();
}

void Player::uploadOnS3FilePath(const std::string& localPath, const std::string& key, bool eraseAfterUpload) {
    if (!CloudFolder::checkIsOnline())
        return;
    // Refuses a key that isn't a plain path before a window opens or anything is sent.
    if (!gxIsPlainPath(key))
        return gxLogError("'%s' is no key of the cloud storage", key.c_str());
    const Window window = EventUploadDataWindow::createForSendingMessage();
    gxLog("SENDING %s to %s", localPath.c_str(), key.c_str());
    // The local file is marked for erasing only after a successful upload, and before exitMenu.
    // After an error it stays on the device.
    CloudFolder::file(key)->uploadToCloud(localPath, [=](GxCloudError* error) {
        if (error)
            CloudFolder::logError("cloud upload - ", error);
        else if (eraseAfterUpload)
            window->setFileToErase(localPath);
        window->exitMenu();
    });
}

void Player::uploadProfileIconOnS3() {
    // The message carries only the folder, not the picture itself. Without a folder nothing is
    // sent.
    const RHDict change = RHDict::create();
    change.setString("folder", CloudFolder::ofPlayer());
    if (!CloudFolder::ofPlayer().empty())
        Outbox::get()->send(Outbox::kPicture, CloudFolder::ofPlayer(), change);
}

void Player::checkIfSaveGameOnServerIsMoreAdvanced(SaveComparison callback, bool showWindow) {
    const std::string folder = CloudFolder::ofPlayer();
    // The callback isn't called in this case, so a caller must not wait for it. The same holds
    // when the download fails without a verdict.
    if (!CloudFolder::checkIsOnline() || folder.empty())
        return;
    const Window window = showWindow ? EventUploadDataWindow::createFetchingListOfFileWindow() : nullptr;
    if (window) {
        window->setNumberOfCallBackToWait(2);
        window->increaseProgression();
    }

    const std::string path = clearedPathForComparison();
    // The callbacks hold this pointer, so the file is still there when concludeComparison asks it
    // about the download.
    const GxPointer<GxCloudFile> file = CloudFolder::file(folder + SaveFile::kPlayer);
    file->downloadFromCloud(path, [=](GxCloudError* error) {
        if (error)
            CloudFolder::logError("cloud file loading - ", error);
        // Only a file that is missing leads on to the former, encrypted name. After any other
        // error the newer save may well exist, and an old one must not be taken for it.
        if (!CloudFolder::isMissing(error))
            return concludeComparison(callback, window, path, *file, error);
        const GxPointer<GxCloudFile> former =
            CloudFolder::file(folder + DiskDataManager::getEncryptedFileName(SaveFile::kPlayer));
        former->downloadFromCloud(path, [=](GxCloudError* problem) {
            if (problem)
                CloudFolder::logError("cloud file loading - ", problem);
            concludeComparison(callback, window, path, *former, problem);
        });
    });
}

void Player::compareSaveGameFromServer(SaveComparison callback, const std::string& localPath, const std::string&) {
    const RHDict cloudSave = readMainSave(localPath);
    const std::string cloudVersion = cloudSave.getString("version");
    const std::string currentVersion = PlatformInterface::appVersionString();
    gxLog("CLOUD LOADING currentVersion: %s, cloudVersion: %s", currentVersion.c_str(), cloudVersion.c_str());

    // A tie goes to the device: 500 points in the cloud against 500 here count as no progress to
    // fetch, 501 do.
    const bool isLocalAsAdvanced = cloudSave.getInt(kExperienceKey) <= generalXpValue_;
    // In single precision, as the version is when it is saved.
    const auto toNumber = [](const std::string& version) { return static_cast<float>(gxToDouble(version.c_str())); };
    // Without a callback, the player hears of a save only if it has more experience and also comes
    // from a higher version than the running one.
    if (callback)
        callback(isLocalAsAdvanced); // It asks by itself, and one question is enough.
    else if (!isLocalAsAdvanced && toNumber(cloudVersion) > toNumber(currentVersion))
        EventManager::get()->displaySaveGameVersionIsMoreAdvanced();
}

void Player::downLoadUserDataOnS3() {
    if (CloudFolder::checkIsOnline())
        CloudSave::load(CloudFolder::ofPlayer(), GameManager::get()->getCurrentUserId(), "");
}

void Player::finishedDownListOfSaveFile(GxArray* files) {
    // A list that arrives when the player has no folder is dropped.
    if (const std::string folder = CloudFolder::ofPlayer(); !folder.empty())
        CloudSave::loadFiles(folder, GameManager::get()->getCurrentUserId(), files);
}

void Player::checkIfOldSaveGameOnServerIsMoreAdvanced() {
    if (!CloudFolder::checkIsOnline())
        return;
    const std::string folder = findOldSaveFolder();
    if (folder.empty())
        return;
    gxLog("Facebook playerID = %s", SocialManager::get()->getPlayerID().c_str());
    const Window window = EventUploadDataWindow::createFetchingListOfFileWindow();
    // Kept so that compareSaveGameFail can close the window from outside this callback.
    cloud_.oldSaveCheckWindow = window.data();
    window->increaseProgression();

    const std::string path = clearedPathForComparison();
    CloudFolder::file(folder + SaveFile::kPlayer)->downloadFromCloud(path, [=](GxCloudError* error) {
        if (error)
            CloudFolder::logError("", error);
        // With an error, only a missing file is passed on to the window, together with the error;
        // without one, only a save that can be read. The rest counts as failed loading.
        if (error ? CloudFolder::isMissing(error) : !readMainSave(path).isNull())
            window->saveUploadedCallback(error, path);
        else
            failLoading(window);
    });
}

void Player::compareOldSaveGameFromServer(const std::string& localPath) {
    // Here a tie goes to the cloud, unlike in compareSaveGameFromServer: equal experience shows
    // the old save as more advanced.
    if (readMainSave(localPath).getInt(kExperienceKey) >= generalXpValue_)
        EventManager::get()->displayOldSaveGameIsMoreAdvanced();
    else
        EventManager::get()->displayOldSaveGameIsLessAdvanced();
}

void Player::downLoadOldUserDataOnS3() {
    if (CloudFolder::checkIsOnline())
        CloudSave::load(findOldSaveFolder(), GameManager::get()->getCurrentUserId(), "cloud files list update - ");
}

void Player::compareSaveGameFail() {
    // The exchange clears the member before the window closes, so a second call finds null and
    // does nothing.
    if (const Window window = static_cast<EventUploadDataWindow*>(std::exchange(cloud_.oldSaveCheckWindow, nullptr)))
        window->exitMenu();
}

void Player::showCloudSavingError() {
    // While cloud_ holds a prompt, further errors open no second one. Loading errors have a
    // pointer of their own, so neither kind hides the other.
    if (cloud_.savingErrorPrompt)
        return;
    cloud_.savingErrorPrompt = EventPrompt::createForCloudSavingError();
    addPopupWindowDelayed(cloud_.savingErrorPrompt, 0);
}

void Player::showCloudLoadingError() {
    if (cloud_.loadingErrorPrompt)
        return;
    cloud_.loadingErrorPrompt = EventPrompt::createForCloudLoadingError();
    addPopupWindowDelayed(cloud_.loadingErrorPrompt, 0);
}

void Player::deleteCloudGame() {
    const std::string folder = CloudFolder::ofPlayer();
    if (folder.empty())
        return;
    const Window window = EventUploadDataWindow::createFetchingListOfFileWindow();
    // Cuts off the last character, the separator that the folder ends in. For "ab12/" the list is
    // asked for "ab12" and may also bring files of "ab123/"; the comparison with the whole folder
    // below keeps those from being deleted.
    const std::string prefix = folder.substr(0, folder.size() - 1); // Other folders can begin alike.
    GxCloud::createDir(GxCloud::saveBucket())->updateFilesListAsync(prefix, [=](GxArray* files, GxCloudError* error) {
        if (error) {
            CloudFolder::logError("", error);
            return failLoading(window);
        }
        for (GxCloudFile* file : GxForeach<GxCloudFile>(files)) {
            gxLog("file %s", file->getName().c_str());
            if (StringUtils::hasPrefix(file->getName(), folder))
                deleteAndLog(file);
        }
    });
}

void Player::deleteFileOnS3ServerAtPath(const std::string& key) {
    // No callback is given, so a failed deletion isn't reported here.
    if (gxIsPlainPath(key) && !CloudFolder::ofPlayer().empty())
        CloudFolder::file(key)->deleteOnCloud(nullptr);
}

GxString* Player::getS3UserSaveFolderStringFromUserDoubleValue(double id) const {
    // %f writes six decimals: the prefix "x" and the id 42 give "x42.000000". Another format would
    // give the same user a different name.
    return GxString::create(gxFormat("%s%f", GameManager::get()->getBuildPrefix().c_str(), id));
}
