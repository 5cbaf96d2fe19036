/*
 * Resolves names against the search folders, reads whole files and replaces them in one step. A
 * read first waits for a queued write of that name, then resolves it and opens the file. A write
 * goes to a temporary file, is forced to the disk and is then renamed over the target. The folders
 * are shared between threads and guarded by `mutex_`; writers are kept apart by locks chosen by
 * path.
 */
#include "files/GxFileUtils.h"

#include "base/GxLog.h"
#include "files/GxWriteQueue.h"

#include <cstdio>
#include <filesystem>
#include <memory>
#include <sys/stat.h>
#include <unistd.h>

namespace {

struct FileCloser {
    void operator()(std::FILE* file) const { std::fclose(file); }
};
using File = std::unique_ptr<std::FILE, FileCloser>;

// An empty path stays empty, as a "/" would turn it into the root of the file system.
std::string asFolder(const std::string& path) {
    return path.empty() || path.back() == '/' ? path : path + '/';
}

std::optional<std::size_t> sizeOfFile(const std::string& path) {
    struct stat status {};
    if (stat(path.c_str(), &status) != 0 || !S_ISREG(status.st_mode))
        return std::nullopt;
    return status.st_size;
}

/// The content is on the disk when this returns, so that a power cut after the move can't leave an empty file.
bool writeDurably(const std::string& path, std::string_view content) {
    // The "e" keeps the descriptor from being inherited by a program that the process starts.
    const File file(std::fopen(path.c_str(), "wbe"));
    if (!file)
        return false;
    // For no content `fwrite` would return 0, which looks like a failure.
    if (!content.empty() && std::fwrite(content.data(), content.size(), 1, file.get()) != 1)
        return false;
    // The order matters: `fflush` hands the C library's buffer to the system, and only then can
    // `fdatasync` bring it to the disk.
    return std::fflush(file.get()) == 0 && fdatasync(fileno(file.get())) == 0;
}

/// Writers of one path share its temporary file, so they take turns.
std::mutex& writeLockOf(const std::string& path) {
    static std::mutex locks[16];
    // Equal paths get the same lock. Different ones may share one too, which costs no more than a
    // wait.
    return locks[std::hash<std::string>()(path) % std::size(locks)];
}

} // namespace

GxFileUtils* GxFileUtils::get() {
    static auto* instance = new GxFileUtils();
    return instance;
}

void GxFileUtils::setResourceRoot(const std::string& folder) {
    const std::lock_guard lock(mutex_);
    resourceRoot_ = folder.empty() ? folder : asFolder(std::filesystem::absolute(folder));
}

std::string GxFileUtils::getResourceRoot() const {
    const std::lock_guard lock(mutex_);
    return resourceRoot_;
}

void GxFileUtils::setWritablePath(const std::string& folder) {
    std::error_code error;
    std::filesystem::create_directories(folder, error);
    if (error)
        gxLogError("Cannot create the writable folder '%s': %s", folder.c_str(), error.message().c_str());
    GxWriteQueue::get()->waitForAll();
    std::unique_lock lock(mutex_);
    writablePath_ = asFolder(std::filesystem::absolute(folder, error));
    // The mutex isn't recursive, so a call from here that asks for one of the folders would hang
    // if it were still held.
    lock.unlock();
    GxWriteQueue::finishInterruptedGroup();
}

std::string GxFileUtils::getWritablePath() const {
    const std::lock_guard lock(mutex_);
    return writablePath_;
}

void GxFileUtils::setSearchPaths(const std::vector<std::string>& folders) {
    const std::lock_guard lock(mutex_);
    searchPaths_.clear();
    for (const std::string& folder : folders) {
        if (!folder.empty())
            searchPaths_.push_back(asFolder(folder));
    }
    searchPaths_.emplace_back();
}

std::vector<std::string> GxFileUtils::getSearchPaths() const {
    const std::lock_guard lock(mutex_);
    return searchPaths_;
}

std::string GxFileUtils::fullPathForFilename(const std::string& name) const {
    if (name.empty() || isAbsolutePath(name))
        return name;
    const std::lock_guard lock(mutex_);
    for (const std::string& folder : searchPaths_) {
        // With the root "/data/" and the folder "hd/", "a.png" is looked for as "/data/hd/a.png".
        std::string path = (isAbsolutePath(folder) ? folder : resourceRoot_ + folder) + name;
        if (sizeOfFile(path))
            return path;
    }
    return {};
}

std::string GxFileUtils::fullPathFromRelativeFile(const std::string& name, const std::string& otherFile) {
    // Without a "/" `rfind` gives npos, and adding 1 makes that 0, so `name` comes back alone.
    return otherFile.substr(0, otherFile.rfind('/') + 1) + name;
}

bool GxFileUtils::isFileExist(const std::string& name) const {
    // Waits before looking, or a file whose first write is still queued would seem to be missing.
    GxWriteQueue::get()->waitFor(name);
    return sizeOfFile(fullPathForFilename(name)).has_value();
}

std::optional<std::string> GxFileUtils::readFile(const std::string& name) const {
    std::string content;
    return readFileInto(content, name) ? std::optional(std::move(content)) : std::nullopt;
}

bool GxFileUtils::readFileInto(std::string& content, const std::string& name) const {
    GxWriteQueue::get()->waitFor(name);
    const File file(std::fopen(fullPathForFilename(name).c_str(), "rbe"));
    struct stat status {};
    // Asks the open file, not the path, so the size belongs to what is read even when the path is
    // replaced meanwhile. A folder can be opened for reading, too, and is turned down here.
    if (!file || fstat(fileno(file.get()), &status) != 0 || !S_ISREG(status.st_mode))
        return false;
    content.resize(status.st_size);
    // After a short read `content` has been changed already, so it is of use only when this
    // returns true.
    return std::fread(content.data(), 1, content.size(), file.get()) == content.size();
}

bool GxFileUtils::writeFile(const std::string& path, std::string_view content) {
    return replaceFile(path, content) == WriteResult::Written;
}

GxFileUtils::WriteResult GxFileUtils::replaceFile(const std::string& path, std::string_view content) {
    GxWriteQueue::get()->release(path);
    const std::lock_guard lock(writeLockOf(path));
    // Lies beside the target because a rename replaces a file in one step only within one file
    // system.
    const std::string temporary = path + "_temp";
    const bool written = writeDurably(temporary, content);
    if (written && std::rename(temporary.c_str(), path.c_str()) == 0)
        return WriteResult::Written;
    unlink(temporary.c_str());
    return written ? WriteResult::CannotMove : WriteResult::CannotWrite;
}
