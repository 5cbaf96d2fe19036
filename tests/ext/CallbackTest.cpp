/*
 * Checks when callbacks run, on which thread and how often, for the main-thread queue, background
 * tasks, delayed actions and notification listeners. Most tests pass in a task made by note(),
 * which appends to one string; notesOfFrames() then steps the frames and marks the end of each
 * with '|'. The resulting string shows both the order of the calls and the frame each one fell in.
 */
#include "actions/GxActions.h"
#include "base/GxNotificationCenter.h"
#include "base/GxString.h"
#include "ext/GxThreadExecutor.h"
#include "ext/JumpRotateAction.h"
#include "ext/MCBCallLambda.h"
#include "ext/NotificationListener.h"
#include "scene/GxScene.h"
#include "support/Frames.h"
#include "support/LogCapture.h"

#include <gtest/gtest.h>
#include <pthread.h>
#include <thread>

using namespace std::chrono_literals;

namespace {

class Callbacks : public testing::Test {
protected:
    GxTask note(const std::string& text) {
        return [this, text] { notes += text; };
    }
    std::string notesOfFrames(int count) {
        while (count--) {
            stepFrames(1);
            notes += '|';
        }
        // The notes are emptied as they are returned, so a second call reports its own frames
        // only.
        return std::exchange(notes, {});
    }
    static void post(const char* name, GxObject* object = nullptr) {
        GxNotificationCenter::get()->postNotification(name, object);
    }

    std::string notes;
};

TEST_F(Callbacks, OneQueuedTaskRunsEachFrameTheNewestFirst) {
    // The executor is fetched on this thread before the other one starts queueing.
    GxThreadExecutor::get();
    std::thread([&] {
        gxPerformTaskOnMainThread(note("A"));
        gxPerformTaskOnMainThread(nullptr);
        gxPerformTaskOnMainThread([&] { gxPerformTaskOnMainThread(note("queued by B")); });
        gxPerformTaskOnMainThread(note("C"));
    }).join();
    // One entry is taken per frame, newest first: C, then B, which queues a new task that is now
    // the newest, then that task, then the null task, then A. B and the null task write nothing
    // but still use up their frames. The sixth frame finds the queue empty.
    EXPECT_EQ(notesOfFrames(6), "C||queued by B||A||");
}

TEST_F(Callbacks, DelayedTasksRunOnceInActionTime) {
    stepFrames(1); // The first frame takes no time.
    GxThreadExecutor::get()->runOnMainThread(note("late"), 0.05f);
    GxThreadExecutor::get()->runOnMainThread(note("soon"), 0);
    // Even a delay of 0 waits for the next frame instead of calling at once.
    EXPECT_EQ(notes, "");
    EXPECT_EQ(notesOfFrames(4), "soon||late||");
}

TEST_F(Callbacks, CleaningUpDropsWaitingTasks) {
    const GxWeakRef<GxThreadExecutor> executor = GxThreadExecutor::get();
    executor->runOnMainThread(note("queued"));
    executor->runOnMainThread(note("delayed"), 0);
    // Both kinds of waiting task must go: the one in the queue and the one waiting on its delay.
    GxThreadExecutor::cleanupOnExit();
    EXPECT_EQ(notesOfFrames(2), "||");
    EXPECT_TRUE(executor.isNull());
}

TEST_F(Callbacks, BackgroundTasksAreWaitedFor) {
    std::atomic<int> doneElsewhere{0};
    for (int task = 0; task < 8; ++task)
        GxThreadExecutor::get()->runOnBackgroundThread([&, main = std::this_thread::get_id()] {
            std::this_thread::sleep_for(20ms);
            doneElsewhere += std::this_thread::get_id() != main;
        });
    gxWaitAllTasksDone();
    EXPECT_EQ(doneElsewhere, 8);
}

TEST_F(Callbacks, TheProcessEndsOnlyAfterItsBackgroundTasks) {
    const auto writeAndExit = [] {
        gxPerformTaskOnGlobalThread([] {
            std::this_thread::sleep_for(300ms);
            std::fputs("written", stderr);
        });
        std::exit(0);
    };
    // The statement runs in a child process. Its exit must wait out the 300 ms, or "written" would
    // never reach stderr.
    EXPECT_EXIT(writeAndExit(), testing::ExitedWithCode(0), "written");
}

TEST_F(Callbacks, WithoutAThreadTheTaskRunsAtOnce) {
    pthread_attr_t usual, impossible;
    pthread_getattr_default_np(&usual);
    pthread_attr_init(&impossible);
    // A stack of 2^50 bytes can't be reserved, so starting a thread with these default attributes
    // fails.
    pthread_attr_setstacksize(&impossible, std::size_t{1} << 50);
    pthread_setattr_default_np(&impossible);
    LogCapture log;
    gxPerformTaskOnGlobalThread(note("ran"));
    // Restored before the checks, so that later threads can start again.
    pthread_setattr_default_np(&usual);

    EXPECT_EQ(notes, "ran");
    EXPECT_EQ(log.count("cannot start a thread"), 1);
    // Must return at once: the task that ran here may not be left counted as pending.
    gxWaitAllTasksDone();
}

TEST_F(Callbacks, ADelayedLambdaAndItsCopyEachCallOnce) {
    GxScene* scene = showScene();
    GxAction* action = MCBPlatformSupport::MCBCallLambda::createWithDelay(0.02f, note("x"));
    // The copy is made before the original runs, and each keeps its own call: two x in the second
    // frame, as 0.02 seconds is longer than one frame. The null lambda must simply do nothing.
    scene->runAction(GxCopy(action));
    scene->runAction(action);
    scene->runAction(MCBPlatformSupport::MCBCallLambda::create(nullptr));
    EXPECT_EQ(notesOfFrames(3), "|xx||");
}

TEST_F(Callbacks, ATurningJumpStartsItsTurnAtZero) {
    GxNode* node = GxNode::create();
    showScene(node);
    node->setRotation(45);
    node->runAction(GxCopy(JumpRotateAction::create(1, {100, 0}, 30, 1, 360)));
    stepFrames(30);
    // Halfway, the turn stands at 360 / 2 = 180, without the node's earlier 45 added, and the
    // single jump is at its full height of 30.
    EXPECT_NEAR(node->getRotation(), 180, 0.01);
    EXPECT_NEAR(node->getPosition().y, 30, 0.01);
    stepFrames(30);
    EXPECT_EQ(node->getRotation(), 360);
    EXPECT_EQ(node->getPosition(), GxPoint(100, 0));
}

TEST_F(Callbacks, AListenerCallsItsLatestTaskUntilItEnds) {
    NotificationListener listener;
    listener.endListen();
    listener.beginListen("bell", note("first"));
    // Listening again to the same name replaces the task, while "horn" below is added beside
    // "bell". A notification without an object arrives as an empty text.
    listener.beginListen("bell", note("second "));
    post("bell");
    listener.beginListenWithParam("horn", [&](const char* text) { notes += "<" + std::string(text) + ">"; });
    post("bell");
    post("horn", GxString::create("loud"));
    post("horn");
    listener.endListen();
    post("horn");
    EXPECT_EQ(notes, "second <loud><>");
}

TEST_F(Callbacks, AListenerMayBeDestroyedByItsOwnTask) {
    auto listener = std::make_unique<NotificationListener>();
    // Forty characters are too long for the usual in-place string storage, so the text lives on
    // the heap. Reading it after reset() checks that the running task outlives its listener. The
    // second post finds nobody, so the size stays 40.
    listener->beginListen("bell", [&, text = std::string(40, 'x')] {
        listener.reset();
        notes += text;
    });
    post("bell");
    post("bell");
    EXPECT_EQ(notes.size(), 40u);
}

} // namespace
