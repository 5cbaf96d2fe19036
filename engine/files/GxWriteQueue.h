#pragma once

#include <condition_variable>
#include <deque>
#include <functional>
#include <mutex>
#include <optional>
#include <string>
#include <vector>

/// Writes files on one background thread, so that neither a crash nor a full disk leaves half of one. They reach the
/// disk in the order they were handed over. What couldn't be written is kept and tried again with the next group, and
/// at exit, unless newer data replace it.
/// Paths are absolute. Any thread may wait; groups belong to the main thread.
class GxWriteQueue {
public:
    /// Makes the file's bytes, on the writer's thread. Nothing leaves the file as it is.
    using Content = std::function<std::optional<std::string>()>;

    static GxWriteQueue* get();

    /// Joins the open group, if there is one.
    void write(const std::string& path, Content content);
    /// Joins no group, and returns when the queue is empty.
    void writeAndWait(const std::string& path, Content content);

    /// The files of a group go in together: after a crash all of them are new, or none. Groups nest.
    void beginGroup();
    void endGroup();
    /// Completes the group whose moves broke off, because one failed or the last run ended.
    static void finishInterruptedGroup();
    /// False while one waits, or has failed.
    bool isEveryGroupWritten();

    /// Call before reading the file. A write that is waited for leaves the open group.
    void waitFor(const std::string& path);
    /// Call before deleting, moving or replacing the file: waits, and gives up a write of it that failed.
    void release(const std::string& path);
    void waitForAll();
    /// From a failed write on, until all that waited has been written.
    bool hasFailed();

private:
    struct Write {
        std::string path;
        Content content;
    };
    using Writes = std::vector<Write>;
    /// A group, or one write. A single write that keeps failing must not hold up the groups.
    struct Batch {
        Writes writes;
        bool isGroup;
    };
    using Lock = std::unique_lock<std::mutex>;

    GxWriteQueue() = default;

    void waitFor(const std::string& path, Lock& lock);
    void enqueue(Batch batch);
    void start();
    void run();
    void takeUpFailed(Batch& batch);
    void finishFirst(bool written);

    std::mutex mutex_;
    std::condition_variable changed_;
    int groupDepth_ = 0;
    Writes open_;             // The group that is being collected.
    std::deque<Batch> queue_; // The first belongs to the writer, and stays here until it is done.
    Writes failedGroup_;      // All groups that failed. They go in as one.
    Writes failedAlone_;
    bool hasFailed_ = false; // Also while what has failed is being tried again.
    bool started_ = false;
};
