#include "workers/Worker.h"

#include "base/GxDictionary.h"
#include "base/GxLog.h"

std::string Worker::getName() const {
    GX_NOT_BUILT();
    return {};
}

GxDictionary* Worker::getWorkerData() const {
    GX_NOT_BUILT();
    return GxDictionary::create();
}

void Worker::patchFor1701Modificator() {
    GX_NOT_BUILT();
}

bool Worker::canGoToCar(GxNode* target) {
    GX_NOT_BUILT();
    return false;
}

void Worker::goToCar(GxNode* target, float power) {
    GX_NOT_BUILT();
}

bool Worker::belongsToSender(const DisplayWorkingPointInterface* target) const {
    GX_NOT_BUILT();
    return false;
}

void Worker::stopWorking() {
    GX_NOT_BUILT();
}

float Worker::calculateSpeedFactorForCar(Car* car) const {
    GX_NOT_BUILT();
    return 0;
}

float Worker::calculateSpeedFactorOfMovingToChest() const {
    GX_NOT_BUILT();
    return 0;
}

float Worker::calculateTimeToReachNode(GxNode* node, float speedFactor) const {
    GX_NOT_BUILT();
    return 0;
}

Worker* Worker::create(int modelIndex, GxPoint position, bool fromSavedData) {
    GX_NOT_BUILT();
    return nullptr;
}

Worker* Worker::createWithSprite(int modelIndex, GxPoint position, bool fromSavedData, GxDictionary* figure) {
    GX_NOT_BUILT();
    return nullptr;
}

Worker* Worker::createWithWorkerData(int modelIndex, GxPoint position, bool fromSavedData, GxDictionary* data) {
    GX_NOT_BUILT();
    return nullptr;
}

void Worker::checkIfNeedToDropAfterResumeActive() {
    GX_NOT_BUILT();
}
