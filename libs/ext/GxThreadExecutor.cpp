#include "ext/GxThreadExecutor.h"

#include "actions/GxActionManager.h"
#include "actions/GxComposedActions.h"
#include "ext/GxCallLambda.h"
#include "scene/GxScheduler.h"

#include <condition_variable>
#include <cstdlib>
#include <memory>
#include <mutex>
#include <system_error>
#include <thread>

namespace {

GxThreadExecutor* instance = nullptr;
std::mutex taskLock;

/// Counts the running background tasks. Their threads are detached, so each is reclaimed as it ends.
class BackgroundTasks {
public:
    static BackgroundTasks& get() {
        static auto* tasks = new BackgroundTasks();
        return *tasks;
    }

    void run(GxTask task) {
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
        idle_.wait(lock, [this] { return running_ == 0; });
    }

private:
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
    GxActionManager::get()->removeAllActionsFromTarget(executor);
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
    GxAction* later = GxSequence::create({GxDelay::create(delay), GxCallLambda::create(std::move(task))});
    GxActionManager::get()->addAction(later, this, false);
}

void GxThreadExecutor::runOnBackgroundThread(GxTask task) {
    gxPerformTaskOnGlobalThread(std::move(task));
}

void GxThreadExecutor::dispatchTasks(float) {
    GxTask task;
    {
        const std::lock_guard lock(taskLock);
        if (tasks_.empty())
            return;
        task = std::move(tasks_.back());
        tasks_.pop_back();
    }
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
