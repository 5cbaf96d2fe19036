#include "research/WorkerCraftingManager.h"

#include "base/GxLog.h"
#include "base/GxString.h"
#include "base/GxText.h"
#include "ext/GxForeach.h"
#include "ext/GxLabelTTFUtil.h"
#include "ext/GxLocalize.h"
#include "ext/HDLabelTTF.h"
#include "player/Player.h"
#include "player/SaveFileNames.h"
#include "research/Recipe.h"
#include "research/WorkerCraftingMenu.h"
#include "storage/DiskDataManager.h"
#include "storage/RemoteAssetsManager.h"
#include "storage/SharedManager.h"
#include "ui/EventPrompt.h"
#include "ui/Notices.h"
#include "ui/Palette.h"
#include "workers/WorkerManager.h"

#include <algorithm>

namespace {

constexpr const char* kTableFile = "RecipeData.plist";
/// What is saved of a running recipe.
const std::vector<std::string> kRunningKeys = {"currentRecipeKey", "startDate", "Duration"};
/// Whole, by their keys: the makers may change them in the table, or remove them.
constexpr const char* kPaidRecipesKey = "paidRecipes";
/// From rarity 1; the last one serves all higher ones too.
constexpr GxColor3B kRarityColors[] = {{205, 212, 220}, kBrightBlue, {255, 216, 0}, {255, 140, 240}, {255, 165, 60}};

void announceNewWorker() {
    Notices::add({"crafting", EventPrompt::createForCraftingIsFinish,
                  [] { return WorkerCraftingManager::get()->getFinishedCraftingRecipe() != nullptr; }});
}

} // namespace

WorkerCraftingManager* WorkerCraftingManager::get() {
    return SharedManager<WorkerCraftingManager>::get();
}

WorkerCraftingManager* WorkerCraftingManager::create() {
    return gxCreate<WorkerCraftingManager>();
}

WorkerCraftingManager::WorkerCraftingManager() = default;
WorkerCraftingManager::~WorkerCraftingManager() = default;

bool WorkerCraftingManager::init() {
    downloadGameData();
    return true;
}

// Table and save file

void WorkerCraftingManager::downloadGameData() {
    RemoteAssetsManager::get()->cacheDictionary(kTableFile, [](bool arrived) {
        if (arrived)
            get()->loadGameData();
    });
}

void WorkerCraftingManager::loadGameData() {
    recipes_ = GxDictionary::create();
    recipesArray_ = GxArray::create();
    const RHDict table = DiskDataManager::loadFromDiskOrResources(kTableFile);
    for (const RHDict entry : GxForeach<GxDictionary>(table.getArray("Recipes"))) {
        Recipe* recipe = Recipe::create(entry);
        if (!recipe)
            continue;
        recipes_->setObject(recipe->getKey(), recipe);
        recipesArray_->addObject(recipe);
    }
    if (WorkerCraftingMenu* menu = Player::get()->getCraftingMenu())
        menu->resetRecipeList();
}

void WorkerCraftingManager::saveData() {
    const RHDict save = RHDict::create();
    save.copyAll(unknownRecipes_);
    if (currentCraftingRecipe_) {
        save.setString("currentRecipeKey", currentCraftingRecipe_->getKey());
        save.setString("startDate", gxFormat("%f", currentCraftingRecipe_->getStartDate()));
        save.setInt("Duration", currentCraftingRecipe_->getDuration());
    }
    if (finishedCraftingRecipe_)
        save.setString("finishedCraftingRecipeKey", finishedCraftingRecipe_->getKey());
    const RHDict paid = RHDict::create();
    for (const Recipe* recipe : {currentCraftingRecipe_.data(), finishedCraftingRecipe_.data()}) {
        if (recipe)
            paid.setDictionary(recipe->getKey(), recipe->describeCrafting());
    }
    save.setDictionary(kPaidRecipesKey, paid);
    save.setArray("visitedRecipes", visitedRecipes_);
    DiskDataManager::saveDocument(save.data(), SaveFile::kRecipes);
}

void WorkerCraftingManager::loadData() {
    if (const GxPointer<Recipe> running = std::exchange(currentCraftingRecipe_, nullptr))
        running->abandonCrafting(); // It belongs to the game before a restore from the cloud.
    const RHDict save = Player::get()->loadDictionary(SaveFile::kRecipes);
    unknownRecipes_ = RHDict::create();
    if (Recipe* running = findSavedRecipe(save, kRunningKeys))
        running->resumeCrafting(save.getInt("startDate"), save.getInt("Duration"));
    finishedCraftingRecipe_ = findSavedRecipe(save, {"finishedCraftingRecipeKey"});
    if (finishedCraftingRecipe_)
        announceNewWorker();
    visitedRecipes_ = save.getArray("visitedRecipes");
}

Recipe* WorkerCraftingManager::findSavedRecipe(const RHDict& save, const std::vector<std::string>& keys) {
    const std::string recipeKey = save.getString(keys.front());
    if (recipeKey.empty())
        return nullptr;
    Recipe* recipe = Recipe::create(save.getDictionaryEx(kPaidRecipesKey).getDictionary(recipeKey));
    if (!recipe) // Older versions saved only its key.
        recipe = recipes_->get<Recipe>(recipeKey);
    if (!recipe) {
        gxLog("Recipe must be exist in the recipe list");
        unknownRecipes_.copyKeysFromDict(keys, save);
    }
    return recipe;
}

void WorkerCraftingManager::saveWithWorkers() {
    Player& player = *Player::get();
    player.setShallSaveRecipeData(true);
    player.setShallSaveWorkerData(true);
    player.saveAllData(true);
}

// Questions about recipes

Recipe* WorkerCraftingManager::searchRecipeForWorkerData(const RHDict& worker) const {
    for (Recipe* recipe : GxForeach<Recipe>(recipesArray_)) {
        if (RHDict(recipe->getWorkerResultData()).getString("name") == worker.getString("name") &&
            recipe->visibleForCurrentUser())
            return recipe;
    }
    return nullptr;
}

Recipe* WorkerCraftingManager::searchRecipeForComponentData(const RHDict& worker) const {
    const std::string name = worker.getString("name");
    for (Recipe* recipe : GxForeach<Recipe>(recipesArray_)) {
        for (const RHDict component : GxForeach<GxDictionary>(recipe->getWorkers())) {
            gxLog("%s / %s", component.getString("name").c_str(), name.c_str());
            if (component.getString("name") == name && recipe->visibleForCurrentUser())
                return recipe;
        }
    }
    return nullptr;
}

void WorkerCraftingManager::addVisitedRecipe(const std::string& key) {
    visitedRecipes_->addObject(GxString::create(key));
    Player::get()->setShallSaveRecipeData(true);
}

bool WorkerCraftingManager::isANewRecipe(const std::string& key) const {
    for (const GxString* visited : GxForeach<GxString>(visitedRecipes_)) {
        if (visited->getText() == key)
            return false;
    }
    return true;
}

int WorkerCraftingManager::getNumberOfNotificationForCarftingMenu() {
    if (!Player::get()->isCraftingAvailable())
        return 0;
    int count = 0;
    for (const std::string& key : RHDict(recipes_).getAllKeys())
        count += recipes_->get<Recipe>(key)->hasAllWorker();
    return count;
}

// The crafting

Recipe* WorkerCraftingManager::getCurrentCraftingRecipe() const {
    return currentCraftingRecipe_;
}

void WorkerCraftingManager::setCurrentCraftingRecipe(Recipe* recipe) {
    currentCraftingRecipe_ = recipe;
}

Recipe* WorkerCraftingManager::getFinishedCraftingRecipe() const {
    return finishedCraftingRecipe_;
}

void WorkerCraftingManager::deliverFinishedWorker() {
    const GxPointer<Recipe> recipe = std::exchange(finishedCraftingRecipe_, nullptr);
    if (!recipe)
        return;
    WorkerManager& workers = *WorkerManager::get();
    const RHDict result = recipe->getWorkerResultData();
    const int model = result.hasObject("characterIndex") ? workers.getWorkerIndex(result) : -1;
    if (model >= 0) {
        workers.addWorkerByIndex(model, true);
    } else if (result.hasObject("workerModelData")) {
        workers.addWorkerByData(result, true);
    } else { // The makers have removed him, too. Those who have him keep him.
        GxArray* models = workers.getWorkerModels();
        models->addObject(result.data());
        workers.addWorkerByIndex(static_cast<int>(models->count()) - 1, true);
        models->removeLastObject();
    }
    saveWithWorkers();
}

void WorkerCraftingManager::removeListener(WorkerCraftingListener* listener) {
    listeners_.erase(std::remove(listeners_.begin(), listeners_.end(), listener), listeners_.end());
}

void WorkerCraftingManager::onCraftingStarted(Recipe* recipe) {
    for (WorkerCraftingListener* listener : listeners_)
        listener->onCraftingStarted(recipe);
}

void WorkerCraftingManager::onCraftingComputed(Recipe* recipe) {
    for (WorkerCraftingListener* listener : listeners_)
        listener->onCraftingComputed(recipe);
}

void WorkerCraftingManager::onCraftingFinished(Recipe* recipe, bool finished) {
    for (WorkerCraftingListener* listener : std::vector(listeners_))
        listener->onCraftingFinished(recipe, finished);
    if (finished) {
        finishedCraftingRecipe_ = recipe;
        announceNewWorker();
    }
    currentCraftingRecipe_ = nullptr;
    saveWithWorkers();
}

// Rarities

GxColor3B WorkerCraftingManager::getColorForRarity(int rarity) {
    return kRarityColors[std::clamp(rarity, 1, static_cast<int>(std::size(kRarityColors))) - 1];
}

std::string WorkerCraftingManager::getRarityName(int rarity) {
    return GxLocalize(gxFormat("title_rarity%d", std::max(rarity, 1)));
}

HDLabelTTF* WorkerCraftingManager::getLabelForRarity(int rarity) const {
    HDLabelTTF* label = GxLabelTTFUtil::create(getRarityName(rarity), 10);
    label->setColor(getColorForRarity(rarity));
    return label;
}
