/*
 * Sends at most one crash dump per call and deletes the others. The chosen dump gets a description
 * file, both are packed together on another thread, and the upload starts back on the main thread.
 * After success the files are deleted; after a failure they stay, and the description file tells
 * the next attempt to skip the packing.
 */
#include "app/AppDelegate.h"

#include "S3/GxCloud.h"
#include "base/GxRandom.h"
#include "ext/GxThreadExecutor.h"
#include "ext/RHDict.h"
#include "ext/StringUtils.h"
#include "platform/PlatformInterface.h"
#include "player/Player.h"
#include "services/GameManager.h"
#include "storage/DiskDataManager.h"

#include <fstream>
#include <zlib.h>

namespace {

using ReportCallback = std::function<void(const std::string& reportId)>;

constexpr int kCallsPerUpload = 50;
// Any number from 0 to 49 gives the same odds; from `kCallsPerUpload` up it would never be drawn.
constexpr int kLuckyDraw = 7;
constexpr const char* kInfoSuffix = ".info";
constexpr const char* kPackedSuffix = ".gz";

bool shallSendThisTime() {
    const bool isDrawn = static_cast<int>(gxRandomBelow(kCallsPerUpload)) == kLuckyDraw;
    return isDrawn || StringUtils::hasPrefix(GameManager::get()->getCurrentUserNickname(), "dev-") ||
           Player::get()->cheatAreOn();
}

// The dump, its packed form and its description share one name and go together: a.dmp takes
// a.dmp.gz and a.dmp.info with it.
void removeDump(const std::string& name) {
    for (const char* suffix : {"", kPackedSuffix, kInfoSuffix})
        PlatformInterface::removeFile(PlatformInterface::getDocumentPath(name + suffix));
}

void writeDescription(const std::string& path) {
    const RHDict info = RHDict::create();
    info.setString("time", PlatformInterface::formatCurrentTime("yyyy-MM-dd_HH:mm"));
    info.setString("user_name", GameManager::get()->getCurrentUserNickname());
    info.setString("user_id", GameManager::get()->getCurrentUserId());
    info.setString("app_version", PlatformInterface::appVersionString());
    info.setString("app_version_code", PlatformInterface::appVersionCodeString());
    info.setString("system_version", PlatformInterface::systemVersion());
    info.setBool("is_connected_to_internet", PlatformInterface::isConnectedToNet());
    DiskDataManager::get()->serializeToEncryptedXML(info.data(), path);
    // The description is packed next, so it has to be on the disk first.
    DiskDataManager::waitForWrites();
}

void appendFile(gzFile packed, const std::string& path) {
    std::ifstream file(path, std::ios::binary);
    if (!file)
        gxLog("Minidump compressing error: no file %s", path.c_str());
    char block[4096];
    // The last block is often short: 10000 bytes come as 4096, 4096 and 1808. That last `read`
    // fails, so the loop asks for the count and not for the stream's state. A file that did not
    // open gives 0 at once and adds nothing.
    while (file.read(block, sizeof block).gcount() > 0)
        gzwrite(packed, block, static_cast<unsigned>(file.gcount()));
}

/// Any thread.
void packDump(const std::string& path) {
    const gzFile packed = gzopen((path + kPackedSuffix).c_str(), "wb");
    if (!packed)
        return gxLog("Minidump compressing error: cannot open gzip file %s", path.c_str());
    appendFile(packed, path);
    // Parts the dump from its description.
    gzputs(packed, "\n\n");
    appendFile(packed, path + kInfoSuffix);
    gzclose(packed);
}

void uploadPackedDump(const std::string& name, const ReportCallback& callback) {
    const std::string path = PlatformInterface::getDocumentPath(name + kPackedSuffix);
    // Packing has failed, and the description file would keep later calls from packing again, so
    // the dump is given up.
    if (!PlatformInterface::fileExists(path)) {
        removeDump(name);
        return callback("");
    }
    const std::string day = PlatformInterface::formatCurrentTime("yyyy-MM-dd");
    // Without a day its folder drops out, and no double slash is left behind.
    const std::string key = "android-native/" + PlatformInterface::appVersionCodeString() + '/' +
                            (day.empty() ? "" : day + '/') + name + kPackedSuffix;
    GxCloud::createFile(GxCloud::crashBucket(), key)->uploadToCloud(path, [name, callback](GxCloudError* error) {
        if (error)
            gxLog("Cannot upload google-breakpad crash minidump: %s", error->prettyPrint());
        else
            removeDump(name);
        callback(error ? "" : name);
    });
}

void sendDump(const std::string& name, const ReportCallback& callback) {
    const std::string path = PlatformInterface::getDocumentPath(name);
    if (PlatformInterface::fileExists(path + kInfoSuffix)) // An earlier upload has failed.
        return uploadPackedDump(name, callback);
    writeDescription(path + kInfoSuffix);
    gxPerformTaskOnGlobalThread([=] {
        packDump(path);
        gxPerformTaskOnMainThread([=] { uploadPackedDump(name, callback); });
    });
}

} // namespace

void AppDelegate::uploadRecentCrashMinidumps(std::function<void(const std::string&)> callback) {
    const std::vector<std::string> dumps =
        PlatformInterface::getDirectoryContent(PlatformInterface::getDocumentDir(), ".dmp");
    const bool sendsOne = shallSendThisTime() && !dumps.empty();
    // Index 0 is spared for sending: of three dumps the second and third go, or all three if none
    // is sent.
    for (std::size_t index = sendsOne ? 1 : 0; index < dumps.size(); ++index)
        removeDump(dumps[index]);
    if (sendsOne)
        sendDump(dumps.front(), callback);
    else
        callback("");
}
