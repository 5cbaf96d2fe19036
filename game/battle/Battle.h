#pragma once

#include "scene/GxLayer.h"

class RHDict;
class GxScene;
class Worker;

/// The dungeon battle.
class Battle : public GxLayer {
public:
    float getCurrentRandomNumber() const;
    int getRespawnCost() const;
    void payToReliveTeam();
    void drawYouLose();

    // For the fighters
    void performNextAttack();
    void workerDied(Worker* fighter);
    void updateLifeBar();
    /// Holds the popups and effects.
    GxNode* getBattleNode() const;
    GxNode* getCameraNode() const;

    static GxScene* scene(const RHDict& battle);
    void refresh();
    void exitMenu();
    bool applyItemConsequence(const RHDict& item);
};
