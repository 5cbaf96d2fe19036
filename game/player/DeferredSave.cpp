/*
 * Joins two kinds of waiting: for the running action to end before a save, and for that save to
 * reach the disk before a task runs. A task starts in unsavedTasks; the save pass moves it to
 * tasksBeingSaved, and a repeated look at the write queue runs it once every group is written.
 */
#include "player/DeferredSave.h"

#include "ext/GxThreadExecutor.h"
#include "files/GxWriteQueue.h"
#include "player/Player.h"
#include "scene/GxScheduler.h"

#include <utility>
#include <vector>

namespace {

constexpr float kSecondsBetweenLooksAtTheDisk = 0.1f;

using Tasks = std::vector<std::function<void()>>;
Tasks unsavedTasks, tasksBeingSaved;

void lookAtTheDisk() {
    if (!GxWriteQueue::get()->isEveryGroupWritten())
        return GxThreadExecutor::get()->runOnMainThread(lookAtTheDisk, kSecondsBetweenLooksAtTheDisk);
    // The list is emptied first, so a save pass begun by a task starts its own look.
    for (const auto& task : std::exchange(tasksBeingSaved, {}))
        task();
}

struct DeferredSave : GxObject {
    void run() {
        // Forced, since the action may have been a race's stake, and the race has begun by now.
        if (Player* player = Player::get())
            player->saveAllData(/*force*/ true);
    }
};

} // namespace

void saveAfterThisAction() {
    if (!Player::get()->isPauseActions())
        GxScheduler::get()->schedule(gxAutorelease(new DeferredSave), &DeferredSave::run, 0, /*repeat*/ 0);
}

void whenOnDisk(std::function<void()> task) {
    unsavedTasks.push_back(std::move(task));
    saveAfterThisAction();
}

void runTasksWhenWritten() {
    if (unsavedTasks.empty())
        return;
    // Read before the loop fills the list, or no look would ever start.
    const bool isLooking = !tasksBeingSaved.empty();
    for (auto& task : std::exchange(unsavedTasks, {}))
        tasksBeingSaved.push_back(std::move(task));
    if (!isLooking)
        GxThreadExecutor::get()->runOnMainThread(lookAtTheDisk, kSecondsBetweenLooksAtTheDisk);
}
