// He tries the quickest recipe, then crafts the workers that he lacks, and hires what their recipes take.

#include "probe/evening/Hubs.h"

#include "player/Player.h"
#include "research/Recipe.h"
#include "research/RecipeCard.h"
#include "research/RecipeDetailsWindow.h"
#include "research/WorkerComponentCard.h"
#include "research/WorkerCraftingManager.h"
#include "research/WorkerCraftingMenu.h"
#include "workers/WorkerManager.h"

#include <algorithm>
#include <map>

namespace evening {
namespace {

const Milestone crafted("crafted a worker");

WorkerCraftingManager& workshop() {
    return *WorkerCraftingManager::get();
}

/// By their models, one entry for each worker.
std::vector<int> missingFor(const Recipe& recipe) {
    const WorkerManager& workers = *WorkerManager::get();
    std::map<std::string, int> needed;
    std::vector<int> missing;
    for (const RHDict component : GxForeach<GxDictionary>(recipe.getWorkers())) {
        // The count goes up before it is compared. If a recipe takes the same worker twice and he
        // has one, the first gives 1 > 1 and adds nothing, the second gives 2 > 1 and adds one
        // entry.
        if (const std::string name = component.getString("name"); ++needed[name] > workers.countWorker(name))
            missing.push_back(workers.getWorkerIndex(component));
    }
    return missing;
}

// Adds the price of the missing workers to that of the recipe, so that he doesn't hire for a
// recipe that he then can't pay.
bool isWithinMeans(const Recipe& recipe) {
    double coins = recipe.getPriceInCoins();
    for (const int model : missingFor(recipe)) {
        // A price of 0 is taken to mean that the worker can't be bought, which rules out the whole
        // recipe.
        if (priceOfWorker(model) == 0)
            return false;
        coins += priceOfWorker(model);
    }
    return recipe.getPriceInCoins() > 0 && coins <= spareCoins();
}

/// Null while the workshop is closed or busy.
const Recipe* nextRecipe() {
    if (!hubsAreOpen() || !workshop().isWorkerCraftingEnabled() || !player().isCraftingAvailable() ||
        workshop().getCurrentCraftingRecipe() || workshop().getFinishedCraftingRecipe())
        return nullptr;
    const Recipe* quickest = nullptr;
    for (const Recipe* recipe : GxForeach<Recipe>(workshop().getRecipesArray())) {
        // Until the first success any recipe will do, even for a worker he has. After that only
        // those count whose worker he lacks.
        const bool isWanted = !isNoted(crafted.name) || WorkerManager::get()->countWorker(recipe->getName()) == 0;
        // The comparison is strict, so of two equally quick recipes the earlier one stays.
        if (isWanted && isWithinMeans(*recipe) && (!quickest || recipe->getDuration() < quickest->getDuration()))
            quickest = recipe;
    }
    return quickest;
}

void lookAtComponent() {
    tap(shown<WorkerRecipeComponentCard>());
    wait(2);
    // A GivenUp without a reason is an interruption to run() in Evening.cpp: the errand comes
    // again after 2 seconds, with no complaint and no longer rest.
    if (isBeingTaught("workerDetails"))
        throw GivenUp{};
    back();
}

void craft() {
    // Asks again for what the errand's condition has just found, and relies on it not being null.
    const GxPointer<const Recipe> recipe = nextRecipe();
    // Hires one worker and ends the errand. While the recipe stays the best choice the errand
    // falls due again, until nobody is missing and the crafting itself begins.
    if (const std::vector<int> missing = missingFor(*recipe); !missing.empty())
        return hire(missing.front());

    openLaboratory("CRAFT");
    expectWindow<WorkerCraftingMenu>();
    // The card is recognised by the recipe object that it holds, not by its title.
    tap(browseFor<SelectableRecipeCard>([&](const RecipeCard& card) { return card.getRecipe() == recipe.data(); }));
    if (!waitUntil([] { return sees("Craft"); }, 2))
        lookAtComponent(); // The tutorial asks for that.
    tap("Craft");
    expectWindow<RecipeDetailsWindow>();
    tap(shown<StartCraftingCard>());
    expect("the crafting to start", [] { return workshop().getCurrentCraftingRecipe(); });
    note("crafting " + recipe->getName());
    // The crafting has already begun, so it doesn't matter if the window is still there after 5
    // seconds.
    waitUntil([] { return !isOnTop<RecipeDetailsWindow>(); }, 5);
}

void fetchWorker() {
    openLaboratory("CRAFT");
    expect("the new worker", [] { return !workshop().getFinishedCraftingRecipe(); });
    note(crafted.name);
}

// nextRecipe serves as the condition as it is, a pointer that isn't null counting as due.
const Errand errands[] = {
    {"crafting", Errand::kOuting, nextRecipe, craft},
    {"fetching a crafted worker", Errand::kOuting, [] { return workshop().getFinishedCraftingRecipe(); }, fetchWorker},
};

} // namespace
} // namespace evening
