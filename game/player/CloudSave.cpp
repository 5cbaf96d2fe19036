/*
 * Sends the whole game to the player's cloud folder and fetches it back. A backup first saves to
 * disk, then sends the single files, and the packed main file only when those have arrived. The
 * quiet backups first `look` at the cloud's main save and stop unless it may be replaced. A
 * restore downloads the main file: a pack is unpacked at once, while an older save leads to a
 * listing and one download for each file. Answers come in callbacks, so what they need is captured
 * by value.
 */
#include "player/CloudSave.h"

#include "S3/GxCloud.h"
#include "events/EventUploadDataWindow.h"
#include "ext/GxForeach.h"
#include "ext/RHDict.h"
#include "files/GxFileUtils.h"
#include "platform/PlatformInterface.h"
#include "player/BoughtCash.h"
#include "player/CloudFolder.h"
#include "player/CloudSaveFiles.h"
#include "player/Player.h"
#include "player/SaveFileNames.h"
#include "services/GameManager.h"
#include "storage/DiskDataManager.h"

#include <algorithm>
#include <memory>
#include <vector>

namespace {

using Window = GxPointer<EventUploadDataWindow>;

constexpr const char* kUploadedCopyName = "tempUpload.plist";
constexpr const char* kDownloadedCopyName = "tempDownload.plist";
constexpr int kTries = 6;
constexpr double kSecondsOfPatience = 25; // A silent line takes longer to fail.

// ---- Upload

/// The copy that is overwritten may hold cash that was bought on another device.
void bringCashOfLastBackup() {
    const RHDict copy = CloudSave::lastCompared();
    const RHDict bought = DiskDataManager::loadDictionaryOrBackup(SaveFile::kBoughtCash);
    const int cash = BoughtCash::bring(CloudSaveFiles::readPacked(copy, SaveFile::kBoughtCash), bought);
    if (cash == 0)
        return;
    // Cash that was spent over there doesn't come back: if 500 is missing here and the copy has
    // 120 left, 120 is added. The ledger notes all 500, so a second run adds nothing.
    Player::get()->addCash(std::min(cash, copy.getInt("generalCashValue")));
    Player::get()->saveDictionary(bought, SaveFile::kBoughtCash);
}

void saveCurrentGame() {
    DiskDataManager::get()->setWriteOnMainThread(true); // Else `saveAfterExit` would write file by file.
    const DiskDataManager::SavePass pass;
    // Inside the pass and before the player is saved, so that the added cash and its ledger entry
    // are part of the game that is sent.
    bringCashOfLastBackup();
    Player::get()->saveAfterExit();
}

using Answer = std::function<void(bool success)>;

GxCloudFile::Callback logged(const Answer& answer) {
    return [answer](const GxCloudError* error) {
        if (error)
            gxLog("upload to cloud - %s", error->prettyPrint());
        answer(!error);
    };
}

/// On a weak line a try gets lost now and then. But the player waits, so a line that stays silent has only one.
void insist(const std::function<void(const Answer& answer)>& send, const Answer& answer,
            double start = Player::get()->uptime(), int triesLeft = kTries) {
    send([=](bool success) {
        // `start` is handed on from the first call, so the 25 seconds count over all tries.
        // Failures after 10, 20 and 30 seconds end with the third; a first try that fails only
        // after 30 is also the last.
        if (success || triesLeft == 1 || Player::get()->uptime() - start > kSecondsOfPatience)
            answer(success);
        else
            insist(send, answer, start, triesLeft - 1);
    });
}

/// By themselves, for the older versions that don't know of packs.
void sendOtherFiles(CloudSaveFiles::Paths files, const std::string& folder, const Answer& answer) {
    files.erase(SaveFile::kPlayer);
    const auto answers = std::make_shared<std::vector<bool>>();
    // With three files `count` is 4: their answers and the one given by hand at the end. Only the
    // last of these calls `answer`, so it comes once, and not before all uploads have ended. The
    // list is shared, since each copy of `take` has to count in the same one.
    const auto take = [=, count = files.size() + 1](bool success) {
        answers->push_back(success);
        if (answers->size() == count)
            answer(std::count(answers->begin(), answers->end(), false) == 0);
    };
    for (const auto& file : files) {
        const auto send = [=](const Answer& ended) {
            CloudFolder::file(folder + file.first)->uploadToCloud(file.second, logged(ended));
        };
        insist(send, take);
    }
    take(true); // There may be none.
}

void sendMainFile(const std::string& game, const std::string& folder, const Answer& answer) {
    const std::string path = PlatformInterface::getDocumentPath(kUploadedCopyName);
    if (!GxFileUtils::writeFile(path, game))
        return answer(false);
    const RHDict sent = CloudSaveFiles::readMainSave(path);
    // Noted before the upload, since the object may arrive and only its answer be lost. The cloud
    // would then hold a save that this device doesn't know as its own.
    CloudSaveFiles::rememberAsOwn(sent, /*hasArrived*/ false);
    const Answer finish = [=](bool success) {
        if (success)
            CloudSaveFiles::rememberAsOwn(sent, /*hasArrived*/ true);
        answer(success);
    };
    CloudFolder::file(folder + SaveFile::kPlayer)->uploadToCloud(path, logged(finish));
    PlatformInterface::removeFile(path);
}

/// The main file goes last, since by it a save counts as newer.
void sendSavedGame(const std::string& folder, const Answer& answer) {
    const CloudSaveFiles::Paths files = CloudSaveFiles::findReadableFiles();
    const std::string game = CloudSaveFiles::pack(files);
    // `pack` gives an empty text when there is no readable main save.
    if (game.empty() || game.size() > CloudFolder::kMostBytes) // What is longer is never fetched again.
        return answer(false);
    const auto sendMain = [=](const Answer& ended) { sendMainFile(game, folder, ended); };
    sendOtherFiles(files, folder, [=](bool success) { success ? insist(sendMain, answer) : answer(false); });
}

void backUpOver(bool (*isReplaceable)(const RHDict& cloudSave)) {
    const std::string userId = GameManager::get()->getCurrentUserId();
    // No value means that the cloud's state is unknown, and ends the backup. A null save means
    // that there is none, and goes on to `isReplaceable`.
    CloudSave::look(userId, [=](const std::optional<RHDict>& save) {
        // The player may have changed while the download ran. His game mustn't go over a save that
        // was looked up for another.
        const bool isSamePlayer = userId == GameManager::get()->getCurrentUserId();
        if (save && isSamePlayer && Player::get()->getGeneralXpValue() > 0 && isReplaceable(*save)) {
            saveCurrentGame();
            sendSavedGame(CloudFolder::ofPlayer(), [](bool) {});
        }
    });
}

// ---- Restore

void fail(const Window& window, const char* job, const GxCloudError* error) {
    CloudFolder::logError(job, error);
    window->finishWithError();
    Player::get()->showCloudLoadingError();
}

Window openDownloadWindow(const std::string& userId, const CloudSave::Step& then) {
    Window window = EventUploadDataWindow::createDownloadWindow();
    window->setNumberOfCallBackToWait(1);
    window->setUserOfRestoredGame(userId);
    window->setWhenDone(then);
    return window;
}

/// Only what lies in the folder itself: other players can write below it, under any name.
std::vector<std::string> findSaveFiles(const std::string& folder, const GxArray* files) {
    const std::vector<std::string> saveNames = Player::get()->getAllFileToSaveName();
    std::vector<std::string> names;
    for (const GxCloudFile* file : GxForeach<GxCloudFile>(files)) {
        gxLog("file %s", file->getName().c_str());
        // The whole key must match. For the folder "ab/", files in "abc/" or "ab/x/" don't equal
        // folder plus save name.
        std::copy_if(saveNames.begin(), saveNames.end(), std::back_inserter(names),
                     [&](const std::string& name) { return file->getName() == folder + name; });
    }
    return names;
}

/// The window gives its verdict after the last answer, by the files that it finds then.
void downloadFiles(const std::string& folder, const GxArray* files, const Window& window) {
    const std::vector<std::string> names = findSaveFiles(folder, files);
    window->setFilesToRestore(names);
    for (const std::string& name : names) {
        const std::string localName = CloudSaveFiles::downloadNameOf(name);
        CloudFolder::file(folder + name)->downloadFromCloud(localName, [window, localName](GxCloudError* error) {
            if (error) {
                gxLog("%s", error->prettyPrint());
                Player::get()->showCloudLoadingError();
            }
            gxLog("file name : %s", localName.c_str());
            // Counts after an error too, else the window would wait for an answer that has already
            // been given.
            window->increaseProgression();
        });
    }
}

} // namespace

void CloudSave::backUp(Step then) {
    const std::string folder = CloudFolder::ofPlayer();
    // In both cases `then` isn't called, and without a folder the player sees nothing.
    if (!CloudFolder::checkIsOnline() || folder.empty())
        return;
    saveCurrentGame(); // Before the window, which marks the player as busy.
    const Window window = EventUploadDataWindow::createUploadWindow();
    window->setNumberOfCallBackToWait(1);
    window->setWhenDone(std::move(then));
    sendSavedGame(folder, [window](bool success) {
        if (success)
            return window->increaseProgression();
        window->finishWithError();
        Player::get()->showCloudSavingError();
    });
}

// With 500 experience here, an own cloud save with 480 may be replaced, but one with 520 stays,
// since this device has fallen behind it.
bool CloudSave::mayReplace(const RHDict& cloudSave) {
    return cloudSave.isNull() ||
           (CloudSaveFiles::isOwn(cloudSave) &&
            cloudSave.getInt(CloudSaveFiles::kExperienceKey) <= Player::get()->getGeneralXpValue());
}

void CloudSave::backUpQuietly() {
    backUpOver(mayReplace);
}

void CloudSave::backUpFirstTime() {
    backUpOver([](const RHDict& cloudSave) { return cloudSave.isNull(); });
}

RHDict CloudSave::lastCompared() {
    return CloudSaveFiles::readMainSave(PlatformInterface::getDocumentPath(kComparedCopyName));
}

// There are three answers: no value when it can't be told, a null save when the store says that
// there is none, or the save itself. Offline or without a folder, the answer comes before `look`
// returns.
void CloudSave::look(const std::string& userId, std::function<void(std::optional<RHDict>)> answer) {
    const std::string folder = CloudFolder::of(userId);
    if (folder.empty() || !PlatformInterface::isConnectedToNet())
        return answer({});
    const std::string path = PlatformInterface::getDocumentPath(kDownloadedCopyName);
    CloudFolder::file(folder + SaveFile::kPlayer)->downloadFromCloud(path, [path, answer](GxCloudError* error) {
        if (error)
            return answer(CloudFolder::isMissing(error) ? std::optional(RHDict()) : std::nullopt);
        const RHDict save = CloudSaveFiles::readMainSave(path);
        PlatformInterface::removeFile(path);
        // A file that arrived but doesn't read counts as unknown. As a null save it would let a
        // backup overwrite it.
        answer(save.isNull() ? std::nullopt : std::optional(save));
    });
}

void CloudSave::load(const std::string& folder, const std::string& userId, const char* job, Step then) {
    if (folder.empty())
        return;
    // Files of an earlier download could pass for files of this one.
    CloudSaveFiles::removeDownloads();
    PlatformInterface::removeFile(PlatformInterface::getDocumentPath(kComparedCopyName)); // It may be another player's.
    const Window window = openDownloadWindow(userId, then);
    const std::string path = PlatformInterface::getDocumentPath(kDownloadedCopyName);
    CloudFolder::file(folder + SaveFile::kPlayer)->downloadFromCloud(path, [=](GxCloudError* error) {
        if (error)
            return fail(window, job, error);
        const std::vector<std::string> names = CloudSaveFiles::unpack(path);
        PlatformInterface::removeFile(path);
        // A pack brings all files in one download, so the window can finish at once. No names mean
        // a save without a pack or a main file that doesn't read; then the folder is listed.
        if (!names.empty()) {
            window->setFilesToRestore(names);
            return window->uploadFinishAnimation();
        }
        const std::string prefix = folder.substr(0, folder.size() - 1); // Other folders can begin alike.
        GxCloud::createDir(GxCloud::saveBucket())
            ->updateFilesListAsync(prefix, [=](GxArray* files, GxCloudError* problem) {
                if (problem)
                    fail(window, job, problem);
                else
                    downloadFiles(folder, files, window);
            });
    });
}

void CloudSave::loadFiles(const std::string& folder, const std::string& userId, const GxArray* files) {
    CloudSaveFiles::removeDownloads();
    downloadFiles(folder, files, openDownloadWindow(userId, {}));
}
