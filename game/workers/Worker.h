#pragma once

#include "scene/GxNode.h"

#include <string>

class Car;
class DisplayWorkingPointInterface;
class GxDictionary;

/// A hired worker on the factory floor.
class Worker : public GxNode {
public:
    std::string getName() const;
    GxDictionary* getWorkerData() const;
    /// Repairs data saved by older versions.
    void patchFor1701Modificator();

    bool canGoToCar(GxNode* target);
    void goToCar(GxNode* target, float power);
    bool belongsToSender(const DisplayWorkingPointInterface* target) const;
    void stopWorking();
    float calculateSpeedFactorForCar(Car* car) const;
    float calculateSpeedFactorOfMovingToChest() const;
    float calculateTimeToReachNode(GxNode* node, float speedFactor) const;
    static Worker* create(int modelIndex, GxPoint position, bool fromSavedData);
    static Worker* createWithSprite(int modelIndex, GxPoint position, bool fromSavedData, GxDictionary* figure);
    static Worker* createWithWorkerData(int modelIndex, GxPoint position, bool fromSavedData, GxDictionary* data);
    void checkIfNeedToDropAfterResumeActive();
};
