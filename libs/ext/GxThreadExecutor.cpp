/*
 * Runs tasks on the main thread, frame by frame, and on detached threads. The scheduler calls
 * dispatchTasks, which first runs the delayed tasks that are due and then one from tasks_.
 * Background tasks go to BackgroundTasks, which counts them so that gxWaitAllTasksDone can wait
 * for zero. taskLock guards tasks_; the delayed list has no lock, which is why it belongs to the
 * main thread.
 */
#include "ext/GxThreadExecutor.h"

#include "scene/GxScheduler.h"

#include <algorithm>
#include <condition_variable>
#include <cstdlib>
#include <iterator>
#include <memory>
#include <mutex>
#include <system_error>
#include <thread>

namespace {

GxThreadExecutor* instance = nullptr;
std::mutex taskLock;

struct DelayedTask {
    GxTask task;
    double secondsLeft;
};

/// No actions, since those end when another factory is loaded. Main thread only.
std::vector<DelayedTask>& delayedTasks() {
    static auto& tasks = *new std::vector<DelayedTask>; // What they hold must not die after the engine.
    return tasks;
}

void runDueTasks(float seconds) {
    constexpr double kTolerance = 1e-6; // Three frames must still make a twentieth of a second.
    std::vector<DelayedTask>& tasks = delayedTasks();
    for (DelayedTask& delayed : tasks)
        delayed.secondsLeft -= seconds;
    // Waiting tasks move to the front and due ones to the back, both in the order they were
    // queued, so tasks due in the same frame run oldest first.
    const auto due = std::stable_partition(tasks.begin(), tasks.end(),
                                           [](const DelayedTask& delayed) { return delayed.secondsLeft > kTolerance; });
    const std::vector<DelayedTask> now(std::make_move_iterator(due), std::make_move_iterator(tasks.end()));
    tasks.erase(due, tasks.end()); // First, since a task may add others.
    for (const DelayedTask& delayed : now)
        delayed.task();
}

/// Counts the running background tasks. Their threads are detached, so each is reclaimed as it ends.
class BackgroundTasks {
public:
    static BackgroundTasks& get() {
        static auto* tasks = new BackgroundTasks();
        return *tasks;
    }

    void run(GxTask task) {
        // Counted before the thread starts, or a wait could see zero with the task still on its
        // way.
        begin();
        // Shared, so that the task is still here when its thread couldn't be started.
        auto shared = std::make_shared<GxTask>(std::move(task));
        const auto body = [this, shared] {
            if (*shared)
                (*shared)();
            *shared = nullptr;
            end();
        };
        try {
            std::thread(body).detach();
        } catch (const std::system_error& error) {
            gxLogError("GxThreadExecutor: cannot start a thread (%s); the task runs on the calling one", error.what());
            body();
        }
    }

    void wait() {
        std::unique_lock lock(mutex_);
        // Must not be reached from a background task: its own count would keep it waiting forever.
        idle_.wait(lock, [this] { return running_ == 0; });
    }

private:
    // Registered with the first background task. The object is never deleted, so it is still there
    // at exit.
    BackgroundTasks() { std::atexit(gxWaitAllTasksDone); }

    void begin() {
        const std::lock_guard lock(mutex_);
        ++running_;
    }

    void end() {
        const std::lock_guard lock(mutex_);
        --running_;
        idle_.notify_all();
    }

    std::mutex mutex_;
    std::condition_variable idle_;
    int running_ = 0;
};

} // namespace

GxThreadExecutor* GxThreadExecutor::get() {
    if (!instance) {
        instance = create();
        // cleanupOnExit adopts this reference and so releases it.
        instance->retain();
    }
    return instance;
}

GxThreadExecutor* GxThreadExecutor::create() {
    return gxCreate<GxThreadExecutor>();
}

void GxThreadExecutor::cleanupOnExit() {
    const auto executor = GxPointer<GxThreadExecutor>::adopt(std::exchange(instance, nullptr));
    if (!executor)
        return;
    GxScheduler::get()->unscheduleAllForTarget(executor);
    delayedTasks().clear();
}

bool GxThreadExecutor::init() {
    GxScheduler::get()->schedule(this, &GxThreadExecutor::dispatchTasks);
    return true;
}

void GxThreadExecutor::runOnMainThread(GxTask task) {
    const std::lock_guard lock(taskLock);
    tasks_.push_back(std::move(task));
}

void GxThreadExecutor::runOnMainThread(GxTask task, float delay) {
    delayedTasks().push_back({std::move(task), delay});
}

void GxThreadExecutor::runOnBackgroundThread(GxTask task) {
    gxPerformTaskOnGlobalThread(std::move(task));
}

void GxThreadExecutor::dispatchTasks(float seconds) {
    runDueTasks(seconds);
    GxTask task;
    {
        const std::lock_guard lock(taskLock);
        if (tasks_.empty())
            return;
        task = std::move(tasks_.back());
        tasks_.pop_back();
    }
    // Called with the lock released, since the task may queue another and one thread can't lock
    // this mutex twice.
    if (task)
        task();
}

void gxPerformTaskOnMainThread(GxTask task) {
    GxThreadExecutor::get()->runOnMainThread(std::move(task));
}

void gxPerformTaskOnGlobalThread(GxTask task) {
    BackgroundTasks::get().run(std::move(task));
}

void gxWaitAllTasksDone() {
    BackgroundTasks::get().wait();
}
