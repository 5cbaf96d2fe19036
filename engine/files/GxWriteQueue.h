#pragma once

#include <condition_variable>
#include <functional>
#include <mutex>
#include <optional>
#include <string>
#include <vector>

/// Writes files on one background thread, so that neither a crash nor a full disk leaves half of one. The newest data
/// for a path win. What couldn't be written is kept and tried again at the end of the next group, and at exit.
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
    /// Completes the group that the last run was moving into place when it ended. Call before reading its files.
    static void finishInterruptedGroup();

    /// Call before reading the file. A write that is waited for leaves the open group.
    void waitFor(const std::string& path);
    /// Call before deleting, moving or replacing the file: waits, and gives up a write of it that failed.
    void release(const std::string& path);
    void waitForAll();

    /// The paths whose writes have failed since the last call.
    std::vector<std::string> takeFailedPaths();

private:
    struct Write {
        std::string path;
        Content content;
        bool due = true; // False after a failure, until the next try.
    };
    using Writes = std::vector<Write>;
    using Lock = std::unique_lock<std::mutex>;

    GxWriteQueue() = default;

    void queueAlone(Write write);
    void retryFailed();
    void wakeWriter();
    bool hasWork() const;
    void run();
    void perform(Writes writes, Writes& origin, Lock& lock);

    std::mutex mutex_;
    std::condition_variable changed_;
    int groupDepth_ = 0;
    Writes open_;    // The group that is being collected.
    Writes grouped_; // All ended groups that aren't on disk yet. They go in as one.
    Writes alone_;
    std::vector<std::string> writing_;
    std::vector<std::string> failed_;
    std::string folder_; // Where a group's list of moves is kept.
    bool started_ = false;
};
