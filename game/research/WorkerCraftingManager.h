#pragma once

#include "storage/ManagerInterface.h"

class HDLabelTTF;

/// The recipes from which new workers are crafted.
class WorkerCraftingManager : public ManagerInterface {
public:
    static WorkerCraftingManager* get();

    void saveData() override;
    void loadData() override;

    HDLabelTTF* getLabelForRarity(int rarity) const;
    void setWorkerCraftingEnabled(bool enabled);
    int getNumberOfNotificationForCarftingMenu();
    void loadGameData();
};
