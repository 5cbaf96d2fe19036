/*
 * Builds paths, and checks, moves, copies, reads and deletes files. Some of this uses GxFileUtils
 * or the C library; copying, listing and reading text go through Java. GxWriteQueue has to be kept
 * in step: getDirectoryContent and getFileContent first wait for queued writes, while removing,
 * moving and copying first have the queue release the path that they change. clearDocumentDir
 * waits, lists the document folder, and removes what isPlayerData doesn't claim.
 */
#include "platform/PlatformInterface.h"

#include "base/GxLog.h"
#include "base/GxString.h"
#include "ext/StringUtils.h"
#include "files/GxFileUtils.h"
#include "files/GxWriteQueue.h"
#include "platform/PlatformJava.h"

#include <algorithm>
#include <cerrno>
#include <cstdio>

using namespace PlatformJava;

namespace {

/// Save files, stored requests and their companions, backups included, and the picture that the player made. Also the
/// published tables that his dinosaurs, workers and research are from: without them these would be lost.
bool isPlayerData(const std::string& name) {
    constexpr const char* kMarks[] = {".dat",
                                      ".req",
                                      ".bin2",
                                      ".bin3",
                                      "RacingSaveData.plist",
                                      "avatarProfileIcon.png",
                                      "Extra_Car_data.plist",
                                      "Extra_ResearchData.plist",
                                      "GachaData.plist",
                                      "RecipeData.plist",
                                      "WorkerData.plist"};
    // A mark may stand anywhere in the name, so "save.dat.bak" is kept for its ".dat". Upper and
    // lower case differ. A new kind of save file needs a mark here, or clearDocumentDir deletes
    // it.
    return std::any_of(std::begin(kMarks), std::end(kMarks),
                       [&](const char* mark) { return name.find(mark) != std::string::npos; });
}

} // namespace

std::string PlatformInterface::getDocumentDir() {
    return GxFileUtils::get()->getWritablePath();
}

std::string PlatformInterface::getDocumentPath(const std::string& name) {
    // No separator is added between the two, so the folder's path has to end with one.
    return getDocumentDir() + name;
}

std::string PlatformInterface::getDocumentPath(const GxString* name) {
    return name ? getDocumentPath(name->getText()) : "";
}

std::string PlatformInterface::getResourcePath(const std::string& name) {
    return GxFileUtils::get()->fullPathForFilename(name);
}

std::string PlatformInterface::getResourcePath(const GxString* name) {
    return name ? getResourcePath(name->getText()) : "";
}

bool PlatformInterface::fileExists(const std::string& path) {
    return GxFileUtils::get()->isFileExist(path);
}

bool PlatformInterface::fileExists(const GxString* path) {
    return path && fileExists(path->getText());
}

size_t PlatformInterface::getFileSize(const std::string& path) {
    // The whole file is read just to count its bytes, which is costly for a big one. A result of 0
    // can mean an empty file or one that couldn't be read.
    const auto content = GxFileUtils::get()->readFile(path);
    return content ? content->size() : 0;
}

void PlatformInterface::removeFile(const std::string& path) {
    // The queue has to let go of the path before the file is deleted, since a write that landed
    // afterwards would create it again.
    GxWriteQueue::get()->release(path);
    // On failure errno is tested straight after std::remove, before another call can change it.
    // The caller isn't told of a failure; it only shows in the log.
    if (std::remove(path.c_str()) == 0)
        gxLog("Removed '%s'", path.c_str());
    else if (errno == EACCES || errno == EPERM)
        gxLog("Failed to remove '%s', access denied.", path.c_str());
    else if (errno == ENOENT)
        gxLog("Failed to remove '%s', file does not exist.", path.c_str());
    else
        gxLog("Failed to remove '%s', unknown error", path.c_str());
}

bool PlatformInterface::moveFile(const std::string& from, const std::string& to) {
    GxWriteQueue::get()->release(from);
    GxWriteQueue::get()->release(to);
    // On Android rename replaces a file that already has the new name, and it fails when the two
    // paths lie on different file systems.
    if (std::rename(from.c_str(), to.c_str()) == 0)
        return true;
    gxLog("Cannot rename file '%s' to '%s.'", from.c_str(), to.c_str());
    return false;
}

void PlatformInterface::copyFile(const std::string& from, const std::string& to) {
    // Checked first, so a missing source leaves the queue and the target untouched.
    if (!fileExists(from)) {
        gxLog("File %s not found", from.c_str());
        return;
    }
    GxWriteQueue::get()->release(to);
    AJavaStaticMethod method(kClass, "copyFile", "(Ljava/lang/String;Ljava/lang/String;)V");
    method.callVoid(0, method.arg(from), method.arg(to));
}

std::vector<std::string> PlatformInterface::getDirectoryContent(const std::string& folder,
                                                                const std::string& extension) {
    // A new file whose write is still queued would be missing from the list.
    GxWriteQueue::get()->waitForAll();
    AJavaStaticMethod method(kClass, "getDirectoryContent",
                             "(Ljava/lang/String;Ljava/lang/String;)[Ljava/lang/String;");
    return method.callStringVector(0, method.arg(folder), method.arg(extension));
}

std::string PlatformInterface::getFileContent(const std::string& path) {
    // Only the writes to this path matter here, so the rest of the queue isn't waited for.
    GxWriteQueue::get()->waitFor(path);
    AJavaStaticMethod method(kClass, "getFileContent", "(Ljava/lang/String;)Ljava/lang/String;");
    return method.callString(0, method.arg(path));
}

bool PlatformInterface::binToXmlFile(const std::string& path) {
    AJavaStaticMethod method(kClass, "binToXmlFile", "(Ljava/lang/String;)Z");
    return method.callBool(0, method.arg(path));
}

void PlatformInterface::clearDocumentDir() {
    // The wait comes before the listing, or a file written a moment later would escape it and stay
    // behind.
    GxWriteQueue::get()->waitForAll();
    AJavaStaticMethod method(kClass, "getDirectoryFilesString",
                             "(Ljava/lang/String;Ljava/lang/String;)Ljava/lang/String;");
    const std::string names = method.callString(0, method.arg(getDocumentDir()), method.arg(","));
    for (const std::string& name : StringUtils::split(names, ',')) {
        // An empty folder gives one empty name, whose path is the folder itself.
        if (!name.empty() && !isPlayerData(name))
            removeFile(getDocumentPath(name));
    }
}
