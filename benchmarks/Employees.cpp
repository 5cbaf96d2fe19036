/*
 * Times the list of 300 workers in two ways: opening and closing it, and scrolling it while it
 * stays open. Both first fill the worker pool and send everyone to rest, outside the measured
 * loop. The time for opening includes the frame that openMenu steps.
 */
#include "Figure.h"
#include "RunningFactory.h"

#include "factory/MainGameLayer.h"
#include "player/Player.h"
#include "workers/EmployeesMenu.h"
#include "workers/WorkerManager.h"
#include "workers/WorkerRules.h"

namespace {

/// They rest, so that the frames are the list's.
void hireThreeHundred() {
    constexpr int kRookie = 1;
    Player* player = Player::get();
    player->finishTutorial("workerList");
    player->finishTutorial("restRoom");
    stepFrames(1);
    // Ends only once the pool holds 300, so it relies on addWorker to enlarge the pool.
    while (player->getWorkerPool()->count() < 300)
        player->getMainGameLayer()->addWorker(kRookie, false);
    for (Worker* worker : roster())
        WorkerManager::get()->putWorkerToRest(worker);
    stepFrames(kFramesUntilTheSkyIsFull);
}

EmployeesMenu* openMenu() {
    EmployeesMenu* menu = EmployeesMenu::createWithItems();
    Player::get()->addPopupWindow(menu, 0);
    stepFrames(1);
    return menu;
}

void openEmployees(benchmark::State& state) {
    const RunningFactory factory;
    hireThreeHundred();
    for (auto _ : state)
        openMenu()->exitMenu();
}

void scrollEmployees(benchmark::State& state) {
    const RunningFactory factory;
    hireThreeHundred();
    EmployeesMenu* menu = openMenu();
    int frame = 0;
    for (auto _ : state) {
        // Frames 0 to 699 drag by 10, frames 700 to 1399 by -10, and so on, so the list travels
        // back and forth.
        const float step = frame++ / 700 % 2 == 0 ? 10 : -10;
        menu->onTouchMoved({{240, 100 + step}, {240, 100}, {240, 100}});
        stepFrames(1);
    }
    menu->exitMenu();
}

const Figure kOpen("opening the list of 300 workers", openEmployees, std::chrono::milliseconds(100));
const Figure kScroll("a frame that scrolls 300 workers", scrollEmployees, std::chrono::milliseconds(2));

} // namespace
