// What the game has opened to him, and what it still holds back.

#include "probe/evening/Hubs.h"

#include "base/GxText.h"
#include "ext/RHArray.h"
#include "player/Player.h"
#include "products/CarLockManager.h"
#include "quests/QuestManager.h"
#include "research/Recipe.h"
#include "research/ResearchManager.h"
#include "research/WorkerCraftingManager.h"
#include "workers/WorkerManager.h"

namespace evening {
namespace {

using Names = std::vector<std::string>;

void addSpecies(Names& names) {
    for (const int species : allSpecies()) {
        if (isUnlocked(species))
            names.push_back("species " + RHDict(CarLockManager::get()->getCarData(species)).getString("Name"));
    }
}

void addMissions(Names& names) {
    // The current level counts from 0, so level 0 is listed as 1.
    names.push_back(gxFormat("quests of level %d", QuestManager::get()->getCurQuestLevel() + 1));
    // Lists the short name and not the event's full identifier, so the entry stays the same when
    // another event with that beginning is published.
    for (const char* mission : {"raceTrack", "dungeon", "luckyBalls", "rodeo"}) {
        if (isAmongMissions(mission))
            names.push_back(std::string("mission ") + mission);
    }
}

/// Each tab of the research list shows one level of its items.
void addResearch(Names& names) {
    const ResearchManager& laboratory = *ResearchManager::get();
    for (const GxArray* items : {laboratory.getCurrentLevelCarSearch(), laboratory.getCurrentLevelFactorySearch(),
                                 laboratory.getCurrentLevelShopSearch()}) {
        // Goes through the current level of each of the three branches; the items of later levels
        // aren't listed until their level is reached.
        for (const RHDict item : GxForeach<GxDictionary>(items))
            names.push_back("research " + item.getString("title"));
    }
}

void addLaboratory(Names& names) {
    // Needs no test of its own, since `listOpenings` comes here only when the hubs are open.
    // Research is added once the lesson on breeding is over.
    names.push_back("breeding");
    if (player().isTutorialFinished("breeding"))
        addResearch(names);
    if (player().isCraftingAvailable())
        names.push_back("crafting");
}

// For tomorrow

int countLockedSpecies() {
    int locked = 0;
    // Each `false` from `isUnlocked` adds 1.
    for (const int species : allSpecies())
        locked += !isUnlocked(species);
    return locked;
}

int countWorkersNeverHad() {
    const WorkerManager& workers = *WorkerManager::get();
    int models = 0;
    // Models without a price in coins are left out, as in `nextHire`, which could never hire them.
    // For a model of which he has none, `priceOfWorker` reads the first step of its price list.
    for (int model = 0; model < workers.getNumberOfDifferentWorkerModel(); ++model)
        models += priceOfWorker(model) > 0 && workers.getNumberOfWorkerSameCategory(model) == 0;
    return models;
}

int countLaterQuestLevels() {
    const QuestManager& quests = *QuestManager::get();
    // One less than the number of levels, as the current one counts from 0: of 10 levels with the
    // current at 3, 6 are left, and at 9 none.
    return RHArray(quests.getAllQuestData()).count() - 1 - quests.getCurQuestLevel();
}

int countOpenResearch() {
    const ResearchManager& laboratory = *ResearchManager::get();
    return laboratory.getNumberOfTotalResearch() - laboratory.getNumberOfTotalCompleteResearch();
}

int countRecipesNeverMade() {
    int recipes = 0;
    // A recipe counts for as long as `countWorker` finds nobody of its name.
    for (const Recipe* recipe : GxForeach<Recipe>(WorkerCraftingManager::get()->getRecipesArray()))
        recipes += WorkerManager::get()->countWorker(recipe->getName()) == 0;
    return recipes;
}

// Each name comes with a function and not a number, so the count is made when it is asked for and
// follows the game.
const PlayValue values[] = {
    {"speciesLeft", countLockedSpecies},        {"workersLeft", countWorkersNeverHad},
    {"questLevelsLeft", countLaterQuestLevels}, {"researchLeft", countOpenResearch},
    {"recipesLeft", countRecipesNeverMade},
};

} // namespace

// Species come first and don't depend on the hubs. Missions and the laboratory are reached through
// them, so until they open the list holds species alone.
std::vector<std::string> listOpenings() {
    Names names;
    addSpecies(names);
    if (hubsAreOpen()) {
        addMissions(names);
        addLaboratory(names);
    }
    return names;
}

} // namespace evening
