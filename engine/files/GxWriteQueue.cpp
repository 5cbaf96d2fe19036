/*
 * Writes files on one background thread, each first as a draft beside the old file and then moved
 * over it. Callers put writes into `queue_`, or into `open_` while a group is open; the writer
 * takes the first batch, asks each write for its bytes and settles the outcome in finishFirst.
 * What failed waits in `failedGroup_` or `failedAlone_` until a later batch takes it up. `mutex_`
 * guards all of these, and `changed_` wakes the writer for new work and waiting callers after
 * finished work. The thread starts with the first batch, and process exit waits until the queue is
 * empty.
 */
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

// True on the writer alone, which must not wait for the batch that it is writing itself.
thread_local bool isWriterThread = false;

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

// Reads errno, so no other call may come between the failure and this.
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
    // One call may take only part of the bytes, and a signal may interrupt it; both go round
    // again.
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
    // With the folder /w/, the path /w/a.dat is listed as a.dat. A line feed ends each name, so a
    // path can't contain one.
    for (const std::string& path : paths)
        list += path.substr(path.rfind(folder, 0) == 0 ? folder.size() : 0) + '\n';
    // The list goes through a draft as well, so it is found whole or not at all.
    if (!writeDraft(folder + kMoveList, list) || !moveDraft(folder + kMoveList)) {
        removeDraft(folder + kMoveList);
        return false;
    }
    syncFolder(folder);
    return true;
}

void removeMoveList(const std::string& folder) {
    // The moves must reach the disk before the list goes, or a power cut could undo one with
    // nothing left to finish it.
    syncFolder(folder);
    ::unlink((folder + kMoveList).c_str());
    syncFolder(folder); // A list that came back would vouch for the next save's unfinished drafts.
}

bool giveUp(const Paths& drafts) {
    std::for_each(drafts.begin(), drafts.end(), removeDraft);
    return false;
}

/// One file needs no list: its move is all or nothing by itself.
bool moveTogether(const Paths& drafts) {
    const std::string folder = GxFileUtils::get()->getWritablePath();
    const bool needsList = drafts.size() > 1;
    if (needsList && !writeMoveList(folder, drafts))
        return giveUp(drafts);
    bool moved = true;
    for (const std::string& path : drafts)
        moved &= moveDraft(path);
    // Some files may be new already: the list and the other drafts stay, for the next write or the next start.
    if (!moved)
        return needsList ? false : giveUp(drafts);
    if (needsList)
        removeMoveList(folder);
    else if (!drafts.empty())
        syncFolder(folder);
    return true;
}

template <class Writes>
bool writeTogether(const Writes& writes) {
    Paths drafts;
    const bool drafted = std::all_of(writes.begin(), writes.end(), [&](auto& write) {
        // Without bytes there is nothing to write, and the file counts as done. The path joins
        // `drafts` before its draft is written, so giveUp removes an unfinished one too.
        const std::optional<std::string> bytes = write.content();
        return !bytes || writeDraft(drafts.emplace_back(write.path), *bytes);
    });
    return drafted ? moveTogether(drafts) : giveUp(drafts);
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
        enqueue({{{path, std::move(content)}}, false});
}

void GxWriteQueue::writeAndWait(const std::string& path, Content content) {
    Lock lock(mutex_);
    // An older write in the open group would otherwise follow later and replace this one.
    erase(open_, path);
    enqueue({{{path, std::move(content)}}, false});
    lock.unlock();
    waitForAll();
}

void GxWriteQueue::beginGroup() {
    const Lock lock(mutex_);
    ++groupDepth_;
}

void GxWriteQueue::endGroup() {
    const Lock lock(mutex_);
    // Only the outermost end queues the group, even an empty one, which still retries what has
    // failed.
    if (--groupDepth_ == 0)
        enqueue({std::exchange(open_, {}), true});
}

void GxWriteQueue::finishInterruptedGroup() {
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

bool GxWriteQueue::isEveryGroupWritten() {
    const Lock lock(mutex_);
    return queue_.empty() && failedGroup_.empty();
}

void GxWriteQueue::waitFor(const std::string& path) {
    if (isWriterThread)
        return;
    Lock lock(mutex_);
    waitFor(path, lock);
}

void GxWriteQueue::release(const std::string& path) {
    Lock lock(mutex_);
    waitFor(path, lock);
    // The draft of a failed group may still be named in the move list, and would later be moved
    // over the file.
    if (find(failedGroup_, path))
        removeDraft(path);
    erase(failedGroup_, path);
    erase(failedAlone_, path);
}

void GxWriteQueue::waitForAll() {
    Lock lock(mutex_);
    changed_.wait(lock, [this] { return queue_.empty(); });
}

bool GxWriteQueue::hasFailed() {
    const Lock lock(mutex_);
    return hasFailed_;
}

void GxWriteQueue::waitFor(const std::string& path, Lock& lock) {
    if (const Write* write = find(open_, path)) {
        // A reader inside the group has to see its own write, so this file goes ahead of the
        // others. It is queued before the erase, as `write` points into `open_`.
        enqueue({{*write}, false});
        erase(open_, path);
    }
    changed_.wait(lock, [&] {
        return std::none_of(queue_.begin(), queue_.end(), [&](const Batch& batch) { return find(batch.writes, path); });
    });
}

void GxWriteQueue::enqueue(Batch batch) {
    // Neighbours that still wait become one, so that a burst of saves costs little more than its last.
    Batch* last = queue_.size() > 1 ? &queue_.back() : nullptr;
    // The first batch is never merged into, since the writer uses it without the lock. If x and y
    // wait as a group at the end, a lone write of x replaces the x in that group.
    if (last && (batch.isGroup ? last->isGroup : find(last->writes, batch.writes.front().path) != nullptr)) {
        for (Write& write : batch.writes)
            put(last->writes, std::move(write));
    } else {
        queue_.push_back(std::move(batch));
    }
    if (!std::exchange(started_, true))
        start();
    changed_.notify_all();
}

void GxWriteQueue::start() {
    std::thread(&GxWriteQueue::run, this).detach();
    // The empty group is a carrier: takeUpFailed fills it with the failed group, and finishFirst
    // puts the lone failures back into the queue.
    std::atexit([] {
        Lock lock(get()->mutex_);
        get()->enqueue({{}, true}); // The last try for what has failed.
        lock.unlock();
        get()->waitForAll();
    });
}

void GxWriteQueue::run() {
    isWriterThread = true;
    Lock lock(mutex_);
    for (;;) {
        changed_.wait(lock, [this] { return !queue_.empty(); });
        // Stays valid without the lock, because other threads add only behind it.
        Batch& batch = queue_.front();
        takeUpFailed(batch);
        lock.unlock();
        finishInterruptedGroup();
        const bool written = writeTogether(batch.writes);
        lock.lock();
        finishFirst(written);
        changed_.notify_all();
    }
}

void GxWriteQueue::takeUpFailed(Batch& batch) {
    for (const Write& write : batch.writes) {
        erase(failedAlone_, write.path);
        // A file of a failed group must not go in without the others.
        batch.isGroup |= find(failedGroup_, write.path) != nullptr;
    }
    if (!batch.isGroup)
        return;
    for (Write& write : std::exchange(failedGroup_, {})) {
        // The batch's own version is newer than the failed one and wins.
        if (!find(batch.writes, write.path))
            batch.writes.push_back(std::move(write));
    }
}

void GxWriteQueue::finishFirst(bool written) {
    Batch batch = std::move(queue_.front());
    queue_.pop_front();
    // Only a group brings the lone failures back, so one that fails again can't keep the queue
    // busy.
    if (batch.isGroup) {
        // Before all that waits, which may be newer data for the same files.
        for (Write& write : std::exchange(failedAlone_, {}))
            queue_.push_front({{std::move(write)}, false});
    }
    if (written) {
        // Cleared only when nothing waits and nothing failed is left.
        hasFailed_ &= !queue_.empty() || !failedGroup_.empty() || !failedAlone_.empty();
        return;
    }
    hasFailed_ = true;
    for (Write& write : batch.writes)
        put(batch.isGroup ? failedGroup_ : failedAlone_, std::move(write));
}
