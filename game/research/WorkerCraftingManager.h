#pragma once

#include "base/GxArray.h"
#include "base/GxDictionary.h"
#include "ext/RHDict.h"
#include "storage/ManagerInterface.h"

#include <string>
#include <vector>

class HDLabelTTF;
class Recipe;

class WorkerCraftingListener {
public:
    virtual ~WorkerCraftingListener() = default;
    virtual void onCraftingFinished(Recipe* recipe, bool finished) = 0;
    virtual void onCraftingStarted(Recipe* recipe) = 0;
    /// Every tick of the running crafting.
    virtual void onCraftingComputed(Recipe* recipe) = 0;
};

/// The recipes from which new workers are crafted: the one that runs, the one whose worker waits, those already seen.
class WorkerCraftingManager : public ManagerInterface {
public:
    static WorkerCraftingManager* get();
    static WorkerCraftingManager* create();
    WorkerCraftingManager();
    ~WorkerCraftingManager() override;
    bool init() override;

    void downloadGameData();
    /// What an open window offers, and what runs, stays as it was.
    void loadGameData();
    void saveData() override;
    void loadData() override;
    /// Writes recipes, workers and purse in one pass, so that a kill can't part them.
    void saveWithWorkers();

    bool isWorkerCraftingEnabled() const { return workerCraftingEnabled_; }
    void setWorkerCraftingEnabled(bool enabled) { workerCraftingEnabled_ = enabled; }

    /// By key.
    GxDictionary* getRecipes() const { return recipes_; }
    /// In the order of the file.
    GxArray* getRecipesArray() const { return recipesArray_; }
    // Both give null when no recipe that the player may see fits.
    Recipe* searchRecipeForWorkerData(const RHDict& worker) const;
    Recipe* searchRecipeForComponentData(const RHDict& worker) const;

    void addVisitedRecipe(const std::string& key);
    bool isANewRecipe(const std::string& key) const;
    /// The recipes that are new, or ready to start.
    int getNumberOfNotificationForCarftingMenu();

    Recipe* getCurrentCraftingRecipe() const;
    void setCurrentCraftingRecipe(Recipe* recipe);
    Recipe* getFinishedCraftingRecipe() const;
    /// Hands the finished recipe's worker over, if one waits.
    void deliverFinishedWorker();

    void addListener(WorkerCraftingListener* listener) { listeners_.push_back(listener); }
    void removeListener(WorkerCraftingListener* listener);
    void onCraftingStarted(Recipe* recipe);
    void onCraftingComputed(Recipe* recipe);
    void onCraftingFinished(Recipe* recipe, bool finished);

    // Rarity 0 counts as 1.
    static GxColor3B getColorForRarity(int rarity);
    static std::string getRarityName(int rarity);
    HDLabelTTF* getLabelForRarity(int rarity) const;

private:
    /// The recipe whose name is saved under the first key.
    Recipe* findSavedRecipe(const RHDict& save, const std::vector<std::string>& keys);

    bool workerCraftingEnabled_ = false;
    GxPointer<Recipe> currentCraftingRecipe_, finishedCraftingRecipe_;
    GxPointer<GxDictionary> recipes_ = GxDictionary::create();
    GxPointer<GxArray> recipesArray_ = GxArray::create();
    GxPointer<GxArray> visitedRecipes_ = GxArray::create();
    RHDict unknownRecipes_; // What was saved of those that the table lacks. It stays in the file.
    std::vector<WorkerCraftingListener*> listeners_;
};
