#include "files/GxWriteQueue.h"

#include "base/GxLog.h"
#include "files/GxFileUtils.h"

#include <algorithm>
#include <cerrno>
#include <cstdio>
#include <cstdlib>
#include <cstring>
#include <fcntl.h>
#include <thread>
#include <unistd.h>
#include <utility>

namespace {

constexpr const char* kDraftSuffix = "_temp";
// While this file exists, the drafts that it names are complete and must be moved.
constexpr const char* kMoveList = ".pending-moves";

using Paths = std::vector<std::string>;

thread_local bool isWriterThread = false;

bool contains(const Paths& paths, const std::string& path) {
    return std::find(paths.begin(), paths.end(), path) != paths.end();
}

template <class Writes>
auto* find(Writes& writes, const std::string& path) {
    const auto found = std::find_if(writes.begin(), writes.end(), [&](auto& write) { return write.path == path; });
    return found == writes.end() ? nullptr : &*found;
}

template <class Writes>
void erase(Writes& writes, const std::string& path) {
    if (auto* write = find(writes, path))
        writes.erase(writes.begin() + (write - writes.data()));
}

template <class Writes>
void put(Writes& writes, typename Writes::value_type write) {
    if (auto* older = find(writes, write.path))
        *older = std::move(write);
    else
        writes.push_back(std::move(write));
}

template <class Writes>
bool anyDue(const Writes& writes) {
    return std::any_of(writes.begin(), writes.end(), [](auto& write) { return write.due; });
}

bool fail(const std::string& path) {
    gxLogError("Cannot write '%s': %s. The old file stays.", path.c_str(), std::strerror(errno));
    return false;
}

void removeDraft(const std::string& path) {
    ::unlink((path + kDraftSuffix).c_str());
}

/// When this succeeds, the draft would survive a power cut.
bool writeDraft(const std::string& path, std::string_view bytes) {
    const int file = ::open((path + kDraftSuffix).c_str(), O_WRONLY | O_CREAT | O_TRUNC | O_CLOEXEC, 0666);
    if (file < 0)
        return fail(path);
    while (!bytes.empty()) {
        const ssize_t written = ::write(file, bytes.data(), bytes.size());
        if (written > 0)
            bytes.remove_prefix(written);
        else if (errno != EINTR)
            break;
    }
    const bool complete = (bytes.empty() && ::fdatasync(file) == 0) || fail(path);
    ::close(file);
    return complete;
}

bool moveDraft(const std::string& path) {
    return std::rename((path + kDraftSuffix).c_str(), path.c_str()) == 0 || fail(path);
}

void syncFolder(const std::string& folder) {
    if (const int file = ::open(folder.c_str(), O_RDONLY | O_DIRECTORY | O_CLOEXEC); file >= 0) {
        ::fsync(file);
        ::close(file);
    }
}

/// Names inside the folder are listed without it, since the system may move the folder between two runs.
bool writeMoveList(const std::string& folder, const Paths& paths) {
    std::string list;
    for (const std::string& path : paths)
        list += path.substr(path.rfind(folder, 0) == 0 ? folder.size() : 0) + '\n';
    if (!writeDraft(folder + kMoveList, list) || !moveDraft(folder + kMoveList)) {
        removeDraft(folder + kMoveList);
        return false;
    }
    syncFolder(folder);
    return true;
}

void removeMoveList(const std::string& folder) {
    syncFolder(folder);
    ::unlink((folder + kMoveList).c_str());
    syncFolder(folder); // A list that came back would vouch for the next save's unfinished drafts.
}

template <class Writes>
bool writeTogether(const Writes& writes, const std::string& folder) {
    Paths drafts;
    bool good = std::all_of(writes.begin(), writes.end(), [&](auto& write) {
        const std::optional<std::string> bytes = write.content();
        return !bytes || writeDraft(drafts.emplace_back(write.path), *bytes);
    });
    const bool needsList = drafts.size() > 1;
    if (good && (!needsList || writeMoveList(folder, drafts))) {
        for (const std::string& path : drafts)
            good &= moveDraft(path);
        if (needsList)
            removeMoveList(folder);
    } else {
        good = false;
    }
    if (!good)
        std::for_each(drafts.begin(), drafts.end(), removeDraft);
    return good;
}

} // namespace

GxWriteQueue* GxWriteQueue::get() {
    // Never destroyed: files are read and written until the last moment.
    static auto* const instance = new GxWriteQueue;
    return instance;
}

void GxWriteQueue::write(const std::string& path, Content content) {
    const Lock lock(mutex_);
    if (groupDepth_ > 0)
        put(open_, {path, std::move(content)});
    else
        queueAlone({path, std::move(content)});
}

void GxWriteQueue::writeAndWait(const std::string& path, Content content) {
    Lock lock(mutex_);
    erase(open_, path);
    queueAlone({path, std::move(content)});
    lock.unlock();
    waitForAll();
}

void GxWriteQueue::beginGroup() {
    const Lock lock(mutex_);
    ++groupDepth_;
}

void GxWriteQueue::endGroup() {
    std::string folder = GxFileUtils::get()->getWritablePath();
    const Lock lock(mutex_);
    if (--groupDepth_ > 0)
        return;
    folder_ = std::move(folder);
    for (Write& write : std::exchange(open_, {})) {
        erase(alone_, write.path);
        put(grouped_, std::move(write));
    }
    retryFailed();
}

void GxWriteQueue::finishInterruptedGroup() {
    get()->waitForAll();
    const std::string folder = GxFileUtils::get()->getWritablePath();
    const std::optional<std::string> list = GxFileUtils::get()->readFile(folder + kMoveList);
    if (!list)
        return;
    gxLog("Finishing an interrupted save");
    for (std::size_t start = 0, end; (end = list->find('\n', start)) != std::string::npos; start = end + 1) {
        const std::string name = list->substr(start, end - start);
        const std::string path = GxFileUtils::isAbsolutePath(name) ? name : folder + name;
        if (::access((path + kDraftSuffix).c_str(), F_OK) == 0)
            moveDraft(path);
    }
    removeMoveList(folder);
}

void GxWriteQueue::waitFor(const std::string& path) {
    if (isWriterThread)
        return;
    Lock lock(mutex_);
    if (const Write* write = find(open_, path)) {
        queueAlone(*write);
        erase(open_, path);
    }
    changed_.wait(lock, [&] {
        const Write* alone = find(alone_, path);
        return !contains(writing_, path) && !(alone && alone->due) && !(find(grouped_, path) && anyDue(grouped_));
    });
}

void GxWriteQueue::release(const std::string& path) {
    waitFor(path);
    const Lock lock(mutex_);
    erase(grouped_, path);
    erase(alone_, path);
}

void GxWriteQueue::waitForAll() {
    Lock lock(mutex_);
    changed_.wait(lock, [this] { return writing_.empty() && !hasWork(); });
}

std::vector<std::string> GxWriteQueue::takeFailedPaths() {
    const Lock lock(mutex_);
    return std::exchange(failed_, {});
}

void GxWriteQueue::queueAlone(Write write) {
    // A group that still waits must not go in without this file, nor with older data for it.
    Writes& writes = find(grouped_, write.path) ? grouped_ : alone_;
    put(writes, std::move(write));
    wakeWriter();
}

void GxWriteQueue::retryFailed() {
    for (Writes* writes : {&grouped_, &alone_}) {
        for (Write& write : *writes)
            write.due = true;
    }
    wakeWriter();
}

void GxWriteQueue::wakeWriter() {
    if (!std::exchange(started_, true)) {
        std::thread(&GxWriteQueue::run, this).detach();
        std::atexit([] {
            Lock lock(get()->mutex_);
            get()->retryFailed();
            lock.unlock();
            get()->waitForAll();
        });
    }
    changed_.notify_all();
}

bool GxWriteQueue::hasWork() const {
    return anyDue(grouped_) || anyDue(alone_);
}

void GxWriteQueue::run() {
    isWriterThread = true;
    Lock lock(mutex_);
    for (;;) {
        changed_.wait(lock, [this] { return hasWork(); });
        if (anyDue(grouped_)) {
            perform(std::exchange(grouped_, {}), grouped_, lock);
        } else {
            const auto next = std::find_if(alone_.begin(), alone_.end(), [](const Write& write) { return write.due; });
            Writes one;
            one.push_back(std::move(*next));
            alone_.erase(next);
            perform(std::move(one), alone_, lock);
        }
        changed_.notify_all();
    }
}

void GxWriteQueue::perform(Writes writes, Writes& origin, Lock& lock) {
    for (const Write& write : writes)
        writing_.push_back(write.path);
    const std::string folder = folder_;
    lock.unlock();
    if (writeTogether(writes, folder))
        writes.clear();
    lock.lock();
    writing_.clear();

    for (Write& write : writes) {
        if (!contains(failed_, write.path))
            failed_.push_back(write.path);
        write.due = false;
        if (!find(grouped_, write.path) && !find(alone_, write.path))
            origin.push_back(std::move(write));
    }
}
