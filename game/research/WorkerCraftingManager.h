#pragma once

#include "storage/ManagerInterface.h"

/// The recipes from which new workers are crafted.
class WorkerCraftingManager : public ManagerInterface {
public:
    static WorkerCraftingManager* get();

    void saveData() override;
    void loadData() override;

    void setWorkerCraftingEnabled(bool enabled);
    int getNumberOfNotificationForCarftingMenu();
    void loadGameData();
};
