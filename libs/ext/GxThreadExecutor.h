#pragma once

#include "scene/GxNode.h"

#include <functional>
#include <vector>

using GxTask = std::function<void()>;

/// Hands work to the main thread and to background threads. A node only so that it can have a timer.
class GxThreadExecutor : public GxNode {
public:
    /// The first call belongs on the main thread, first thing at launch; after it any thread may ask.
    static GxThreadExecutor* get();
    static GxThreadExecutor* create();
    /// Lets go of the instance; its waiting tasks never run.
    static void cleanupOnExit();
    bool init() override;

    /// Any thread. One task runs each frame, the one queued last first.
    void runOnMainThread(GxTask task);
    /// Main thread only. The delay counts the frames' time; with 0 the task runs in the next frame.
    void runOnMainThread(GxTask task, float delay);
    void runOnBackgroundThread(GxTask task);
    void dispatchTasks(float seconds);

private:
    std::vector<GxTask> tasks_;
};

void gxPerformTaskOnMainThread(GxTask task);
/// Runs the task on a new thread, or at once on this one when no thread can be started.
void gxPerformTaskOnGlobalThread(GxTask task);
/// Waits for all background tasks. The process does so too when it exits.
void gxWaitAllTasksDone();
