/*
 * Measures two things about dinosaurs: the time of a frame while five are being worked on, and the
 * engine objects that remain after many were raised and removed. Both start from clearLine and use
 * addDinosaur and beginStep to put a dinosaur in a slot and at a given step. The count raises ten,
 * then ninety more, and answers the difference, so what is created only once drops out.
 */
#include "Figure.h"
#include "RunningFactory.h"

#include "dino/growth/Dino.h"
#include "factory/MainGameLayer.h"
#include "player/Player.h"
#include "workers/WorkerManager.h"

#include <stdexcept>

namespace {

/// Without tutorials, and with an empty line.
void clearLine() {
    Player& player = *Player::get();
    for (const std::string& name : RHDict(player.getAllTutorialData()).getAllKeys())
        player.finishTutorial(name);
    player.setCanShowLevelUp(false);
    // Takes the first car until none is left, so it relies on eraseObject to remove the car from
    // the array.
    while (Car* car = player.getCarArray()->at<Car>(0)) {
        car->freeOccupiedProductionLineSlot();
        car->eraseObject();
    }
}

Car& addDinosaur(int slot, int model) {
    Car& dino = *Player::get()->createCar(slot, false);
    dino.setCarToBuild(model);
    dino.loadCarSprite();
    return dino;
}

void beginStep(Car& dino, int step) {
    dino.setCarBuildingStep(step);
    dino.buildNextStep(step);
}

void workOnFiveDinosaurs(benchmark::State& state) {
    const RunningFactory factory;
    clearLine();
    for (std::size_t count = Player::get()->getWorkerPool()->count(); count < 10; ++count)
        WorkerManager::get()->addWorkerByIndex(1, /*reveal*/ false);
    stepFrames(kFramesUntilTheSkyIsFull);

    // Slot 0 gets model 1 at step 3, slot 4 gets model 5 at step 15.
    constexpr int kBusiestStepOfRoom[] = {3, 5, 8, 12, 15};
    for (int slot = 0; slot < 5; ++slot) {
        Car& dino = addDinosaur(slot, slot + 1);
        beginStep(dino, kBusiestStepOfRoom[slot]);
        // Keeps the step from being completed while frames are measured.
        dino.setRequiredWorkingPoint(1e9);
    }
    stepFrames(600);
    // Looks only at the last of the five; without work there, the frames would be too cheap.
    if (!Player::get()->getCarArray()->at<Car>(4)->getWorkHasStarted())
        return state.SkipWithError("no worker came");
    measureFrames(state);
    clearLine();
}

long objectsOfHundredDinosaursBeyondTen() {
    const RunningFactory factory;
    clearLine();
    Player::get()->getWorkerPool()->removeAllObjects();
    stepFrames(10 * 60 * 60); // The idle factory itself gathers objects in its first minutes.
    const auto objectsAfterRaising = [](int count) {
        for (int number = 0; number < count; ++number) {
            Car& dino = addDinosaur(4, 1); // From the last slot it slides nowhere.
            for (int step = 1; step <= 16; ++step) {
                beginStep(dino, step);
                // The pool is empty, so the points that workers would earn are filled in by hand.
                dino.setCurrentWorkingPoint(dino.getRequiredWorkingPoint());
                stepFrames(1);
                // Waits at most 120 frames and stops early once the dinosaur is finished. Running
                // out of frames is no error: the next step simply begins.
                for (int frame = 0; frame < 120 && !dino.isFinishBuilding(); ++frame)
                    stepFrames(1);
            }
            clearLine();
        }
        // Clouds and birds come and go, so the quietest moment of two minutes counts.
        auto fewest = GxObject::getLiveCount();
        for (int second = 0; second < 120; ++second) {
            stepFrames(60);
            fewest = std::min(fewest, GxObject::getLiveCount());
        }
        return static_cast<long>(fewest);
    };
    const long afterTen = objectsAfterRaising(10);
    const long afterHundred = objectsAfterRaising(90);
    // Under another scene the factory would stand still and the counts would say nothing about it.
    if (!Player::get()->getMainGameLayer()->isRunning())
        throw std::logic_error("another scene covers the factory");
    // 50,000 objects after ten and 50,080 after all hundred give 80, within the limit of 90.
    return afterHundred - afterTen;
}

const Figure kFiveDinosaurs("a frame with five dinosaurs being worked on", workOnFiveDinosaurs,
                            std::chrono::milliseconds(1));
// Less than one a dinosaur: new passers-by and their pictures stay, too.
const Figure kHundredDinosaurs("what a hundred dinosaurs leave behind, beyond ten", objectsOfHundredDinosaursBeyondTen,
                               90);

} // namespace
