#pragma once

#include <string>

class GxDictionary;
class GxSprite;
class RHDict;

/// The roster of workers, their figures and the battle team.
class WorkerManager {
public:
    static WorkerManager* get();

    GxDictionary* getWorkerByName(const std::string& name);
    GxSprite* getWorkerSpriteForWorkerData(const RHDict& worker, bool dark);
    int getTeamSpeed();
    int getTeamStamina();
    int getTeamQuality();
    int getTeamWP();
    int getTeamWF();
};
