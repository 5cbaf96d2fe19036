#pragma once

#include "storage/ManagerInterface.h"

class HDLabelTTF;

class RHDict;
class Recipe;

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
    /// The recipe that produces him; null when there is none.
    Recipe* searchRecipeForWorkerData(const RHDict& worker) const;
    bool isWorkerCraftingEnabled() const;
    Recipe* searchRecipeForComponentData(const RHDict& worker) const;
};
