#pragma once

#include "storage/ManagerInterface.h"

#include <string>

class GxArray;
class GxDictionary;
class GxSprite;
class RHDict;
class Worker;

/// The roster of workers, their figures and the battle team.
class WorkerManager : public ManagerInterface {
public:
    static WorkerManager* get();

    void saveData() override;
    void loadData() override;

    GxDictionary* getWorkerByName(const std::string& name);
    GxSprite* getWorkerSpriteForWorkerData(const RHDict& worker, bool dark);
    int getTeamSpeed();
    int getTeamStamina();
    int getTeamQuality();
    int getTeamWP();
    int getTeamWF();
    GxDictionary* getAllWorkerData() const;
    GxDictionary* getAllMonsterData() const;
    Worker* hasWorker(const std::string& name);
    int computeWfForWorkerPool();
    void eraseAllTempWorker();
    GxArray* getBattleTeamArray();
    bool isBattleWorkerAssigned(int slot);
    int computeTeamBattleForce(int count);
    int computeAverageTeamBattleForce(int count);
    GxDictionary* getWorkerDicForCharacterIndex(int characterIndex);
    void addRandomItem();
    GxArray* getItemPool() const;
    GxArray* getRelicPool() const;
};
