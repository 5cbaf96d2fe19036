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
#include "player/CloudSaveFiles.h"
#include "player/SaveFileNames.h"
#include "services/GameManager.h"
#include "social/SocialManager.h"
#include "storage/DiskDataManager.h"
#include "ui/EventPrompt.h"

#include <algorithm>

namespace {

using CloudSaveFiles::kExperienceKey;
using CloudSaveFiles::readMainSave;
using Window = GxPointer<EventUploadDataWindow>;

constexpr const char* kAvatarName = "avatarProfileIcon.png";
constexpr const char* kComparedCopyName = "tempSave.plist";
constexpr const char* kUploadedCopyName = "tempUpload.plist";

void failLoading(const Window& window) {
    if (window)
        window->finishWithError();
    Player::get()->showCloudLoadingError();
}

// ---- Upload

/// Sends the other files, deletes those that only the cloud's last game had, and sends the main file, by which a cloud
/// save counts as newer. A stage begins when the one before has succeeded. Also a failed one waits for all its answers,
/// so that none of its files can arrive after those of the player's next try.
class SaveUpload : public GxObject {
public:
    explicit SaveUpload(std::string folder) : folder_(std::move(folder)) {}

    void start() {
        // Read now, since the game goes on saving while the others travel.
        mainFile_ = GxFileUtils::get()->readFile(CloudSaveFiles::findUploadSource(SaveFile::kPlayer)).value_or("");
        if (mainFile_.empty())
            fail();
        else
            sendOtherFiles();
        endStep();
    }

private:
    using Stage = void (SaveUpload::*)();

    void sendOtherFiles() {
        next_ = &SaveUpload::deleteFormerFiles;
        int count = 1;
        for (const std::string& name : Player::get()->getAllFileToSaveName()) {
            if (name == SaveFile::kPlayer)
                continue;
            if (const std::string path = CloudSaveFiles::findUploadSource(name); !path.empty()) {
                ++count;
                send(name, path);
            } else if (!CloudSaveFiles::isPartOfTheGame(name)) {
                formerFiles_.push_back(name);
            }
        }
        window_->setNumberOfCallBackToWait(count);
    }

    void deleteFormerFiles() {
        next_ = &SaveUpload::sendMainFile;
        for (const std::string& name : formerFiles_) {
            ++openSteps_;
            CloudFolder::file(folder_ + name)->deleteOnCloud([self = GxPointer(this)](GxCloudError* error) {
                self->takeAnswer(CloudFolder::isMissing(error) ? nullptr : error);
            });
        }
    }

    void sendMainFile() {
        const std::string path = PlatformInterface::getDocumentPath(kUploadedCopyName);
        if (!GxFileUtils::writeFile(path, mainFile_))
            return fail();
        send(SaveFile::kPlayer, path);
        PlatformInterface::removeFile(path);
    }

    void send(const std::string& name, const std::string& path) {
        ++openSteps_;
        CloudFolder::file(folder_ + name)->uploadToCloud(path, [self = GxPointer(this)](GxCloudError* error) {
            self->window_->increaseProgression();
            self->takeAnswer(error);
        });
    }

    void takeAnswer(const GxCloudError* error) {
        if (error) {
            gxLog("upload to cloud - %s", error->prettyPrint());
            fail();
        }
        endStep();
    }

    void fail() {
        failed_ = true;
        Player::get()->showCloudSavingError();
    }

    void endStep() {
        if (--openSteps_ > 0)
            return;
        if (failed_)
            return window_->finishWithError();
        if (const Stage stage = std::exchange(next_, nullptr)) {
            openSteps_ = 1;
            (this->*stage)();
            endStep();
        }
    }

    std::string folder_;
    std::string mainFile_;
    std::vector<std::string> formerFiles_;
    Stage next_ = nullptr;
    int openSteps_ = 1; // The stage's own call, and each of its requests.
    bool failed_ = false;
    Window window_ = EventUploadDataWindow::createUploadWindow();
};

// ---- Comparison

std::string clearedPathForComparison() {
    const std::string path = PlatformInterface::getDocumentPath(kComparedCopyName);
    if (PlatformInterface::fileExists(path))
        PlatformInterface::removeFile(path);
    return path;
}

void concludeComparison(const Player::SaveComparison& callback, const Window& window, const std::string& path,
                        const GxCloudError* error) {
    const bool isVerdict = error ? CloudFolder::isMissing(error) : !readMainSave(path).isNull();
    if (isVerdict) {
        if (window)
            window->uploadFinishAnimation();
        Player::get()->compareSaveGameFromServer(callback, path, SaveFile::kPlayer);
    } else if (error && error->developerNote.find("Request has expired") != std::string::npos) {
        if (window)
            window->finishWithError();
        Player::get()->addPopupWindow(EventPrompt::createIncorrectTime(), 0);
    } else {
        failLoading(window);
    }
}

/// Shows the login prompt when there is no folder.
std::string findOldSaveFolder() {
    const std::string folder = CloudFolder::ofOldSave();
    if (folder.empty()) {
        gxLog("USER IS NOT LOG IN FACEBOOK");
        Player::get()->addPopupWindow(EventPrompt::createForNeedSocialLogin(), 1);
    }
    return folder;
}

// ---- Restore and deletion

/// The listing can hold other folders whose names begin alike.
void listFolder(const std::string& folder, const char* job, std::function<void(GxArray*, const Window&)> onListed) {
    const Window window = EventUploadDataWindow::createFetchingListOfFileWindow();
    const std::string prefix = folder.substr(0, folder.size() - 1);
    GxCloud::createDir(GxCloud::saveBucket())->updateFilesListAsync(prefix, [=](GxArray* files, GxCloudError* error) {
        if (!error)
            return onListed(files, window);
        CloudFolder::logError(job, error);
        failLoading(window);
    });
}

/// Only what lies in the folder itself: other players can write below it, under any name.
std::vector<std::string> findSaveFiles(const std::string& folder, const GxArray* files) {
    const std::vector<std::string> saveNames = Player::get()->getAllFileToSaveName();
    std::vector<std::string> names;
    for (const GxCloudFile* file : GxForeach<GxCloudFile>(files)) {
        gxLog("file %s", file->getName().c_str());
        std::copy_if(saveNames.begin(), saveNames.end(), std::back_inserter(names),
                     [&](const std::string& name) { return file->getName() == folder + name; });
    }
    return names;
}

/// The window gives its verdict after the last answer, by the files that it finds then.
void downloadSaveFiles(const std::string& folder, const GxArray* files) {
    const std::vector<std::string> names = findSaveFiles(folder, files);
    const Window window = EventUploadDataWindow::createDownloadWindow();
    window->setFilesToRestore(names);
    CloudSaveFiles::removeDownloads();
    for (const std::string& name : names) {
        const std::string localName = CloudSaveFiles::downloadNameOf(name);
        CloudFolder::file(folder + name)->downloadFromCloud(localName, [window, localName](GxCloudError* error) {
            if (error) {
                gxLog("%s", error->prettyPrint());
                Player::get()->showCloudLoadingError();
            }
            gxLog("file name : %s", localName.c_str());
            window->increaseProgression();
        });
    }
}

void restoreFrom(const std::string& folder, const char* job) {
    if (folder.empty())
        return;
    listFolder(folder, job, [folder](GxArray* files, const Window& window) {
        // Closed first, so that it takes neither its GUI level nor the tutorial flag from under the next window.
        window->exitMenu();
        downloadSaveFiles(folder, files);
    });
}

void deleteAndLog(GxCloudFile* file) {
    file->deleteOnCloud([name = basename(file->getName())](GxCloudError* error) {
        if (error)
            gxLog("%s", error->prettyPrint());
        gxLog("deleted file name : %s", CloudSaveFiles::downloadNameOf(name).c_str());
    });
}

} // namespace

void Player::upLoadUSerDataOnS3() {
    gxLog("UPLOADING ON S3 SERVER");
    const std::string folder = CloudFolder::ofPlayer();
    if (!CloudFolder::checkIsOnline() || folder.empty())
        return;
    gxLog("USER IS LOG IN FACEBOOK");
    gxAutorelease(new SaveUpload(folder))->start();
}

void Player::uploadOnS3FilePath(const std::string& localPath, const std::string& key, bool eraseAfterUpload) {
    if (!CloudFolder::checkIsOnline())
        return;
    if (!gxIsPlainPath(key))
        return gxLogError("'%s' is no key of the cloud storage", key.c_str());
    const Window window = EventUploadDataWindow::createForSendingMessage();
    gxLog("SENDING %s to %s", localPath.c_str(), key.c_str());
    CloudFolder::file(key)->uploadToCloud(localPath, [=](GxCloudError* error) {
        if (error)
            CloudFolder::logError("cloud upload - ", error);
        else if (eraseAfterUpload)
            window->setFileToErase(localPath);
        window->exitMenu();
    });
}

void Player::uploadProfileIconOnS3() {
    const std::string folder = CloudFolder::ofPlayer();
    if (!PlatformInterface::isConnectedToNet() || folder.empty() ||
        !PlatformInterface::fileExists(PlatformInterface::getDocumentPath(kAvatarName)))
        return;
    CloudFolder::file(folder + kAvatarName)->uploadToCloud(kAvatarName, [](GxCloudError* error) {
        if (error)
            gxLog("upload to cloud - %s", error->prettyPrint());
    });
}

void Player::checkIfSaveGameOnServerIsMoreAdvanced(SaveComparison callback, bool showWindow) {
    const std::string folder = CloudFolder::ofPlayer();
    if (!CloudFolder::checkIsOnline() || folder.empty())
        return;
    const Window window = showWindow ? EventUploadDataWindow::createFetchingListOfFileWindow() : nullptr;
    if (window) {
        window->setNumberOfCallBackToWait(2);
        window->increaseProgression();
    }

    const std::string path = clearedPathForComparison();
    const auto conclude = [=](GxCloudError* error) {
        if (error)
            CloudFolder::logError("cloud file loading - ", error);
        concludeComparison(callback, window, path, error);
    };
    CloudFolder::file(folder + SaveFile::kPlayer)->downloadFromCloud(path, [=](GxCloudError* error) {
        if (!error)
            return conclude(nullptr);
        CloudFolder::logError("cloud file loading - ", error);
        CloudFolder::file(folder + DiskDataManager::getEncryptedFileName(SaveFile::kPlayer))
            ->downloadFromCloud(path, conclude);
    });
}

void Player::compareSaveGameFromServer(SaveComparison callback, const std::string& localPath, const std::string&) {
    const RHDict cloudSave = readMainSave(localPath);
    const std::string cloudVersion = cloudSave.getString("version");
    const std::string currentVersion = PlatformInterface::appVersionString();
    gxLog("CLOUD LOADING currentVersion: %s, cloudVersion: %s", currentVersion.c_str(), cloudVersion.c_str());

    const bool isLocalAsAdvanced = cloudSave.getInt(kExperienceKey) <= generalXpValue_;
    // In single precision, as the version is when it is saved.
    const auto toNumber = [](const std::string& version) { return static_cast<float>(gxToDouble(version.c_str())); };
    if (!isLocalAsAdvanced && toNumber(cloudVersion) > toNumber(currentVersion))
        EventManager::get()->displaySaveGameVersionIsMoreAdvanced();
    if (callback)
        callback(isLocalAsAdvanced);
}

void Player::downLoadUserDataOnS3() {
    if (CloudFolder::checkIsOnline())
        restoreFrom(CloudFolder::ofPlayer(), "");
}

void Player::finishedDownListOfSaveFile(GxArray* files) {
    if (const std::string folder = CloudFolder::ofPlayer(); !folder.empty())
        downloadSaveFiles(folder, files);
}

void Player::checkIfOldSaveGameOnServerIsMoreAdvanced() {
    if (!CloudFolder::checkIsOnline())
        return;
    const std::string folder = findOldSaveFolder();
    if (folder.empty())
        return;
    gxLog("Facebook playerID = %s", SocialManager::get()->getPlayerID().c_str());
    const Window window = EventUploadDataWindow::createFetchingListOfFileWindow();
    cloud_.oldSaveCheckWindow = window.data();
    window->increaseProgression();

    const std::string path = clearedPathForComparison();
    CloudFolder::file(folder + SaveFile::kPlayer)->downloadFromCloud(path, [=](GxCloudError* error) {
        if (error)
            CloudFolder::logError("", error);
        if (error ? CloudFolder::isMissing(error) : !readMainSave(path).isNull())
            window->saveUploadedCallback(error, path);
        else
            failLoading(window);
    });
}

void Player::compareOldSaveGameFromServer(const std::string& localPath) {
    if (readMainSave(localPath).getInt(kExperienceKey) >= generalXpValue_)
        EventManager::get()->displayOldSaveGameIsMoreAdvanced();
    else
        EventManager::get()->displayOldSaveGameIsLessAdvanced();
}

void Player::downLoadOldUserDataOnS3() {
    if (CloudFolder::checkIsOnline())
        restoreFrom(findOldSaveFolder(), "cloud files list update - ");
}

void Player::compareSaveGameFail() {
    if (const Window window = static_cast<EventUploadDataWindow*>(std::exchange(cloud_.oldSaveCheckWindow, nullptr)))
        window->exitMenu();
}

void Player::showCloudSavingError() {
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
    listFolder(folder, "", [folder](GxArray* files, const Window&) {
        for (GxCloudFile* file : GxForeach<GxCloudFile>(files)) {
            gxLog("file %s", file->getName().c_str());
            if (StringUtils::hasPrefix(file->getName(), folder))
                deleteAndLog(file);
        }
    });
}

void Player::deleteFileOnS3ServerAtPath(const std::string& key) {
    if (gxIsPlainPath(key) && !CloudFolder::ofPlayer().empty())
        CloudFolder::file(key)->deleteOnCloud(nullptr);
}

GxString* Player::getS3UserSaveFolderStringFromUserDoubleValue(double id) const {
    return GxString::create(gxFormat("%s%f", GameManager::get()->getBuildPrefix().c_str(), id));
}
