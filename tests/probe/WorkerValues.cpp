/*
 * Gives play scripts two tables of words: gifts, which change the workers, items and research, and
 * values, which read them back as numbers. The entries look up WorkerManager, ResearchManager and
 * Player only when they are called, so building the tables touches nothing of the game. Whatever
 * concerns a single worker goes through firstWorker(), which throws when the roster is empty.
 * Gifts that need more than a number take one string and split it at the spaces or search for it
 * by name.
 */
#include "probe/PlayGift.h"
#include "probe/PlayValue.h"

#include "ext/RHArray.h"
#include "ext/StringUtils.h"
#include "player/Player.h"
#include "research/ResearchManager.h"
#include "workers/WorkerManager.h"
#include "workers/WorkerRules.h"

#include <stdexcept>

namespace {

// The loop returns on its first pass and is left only by an empty roster. Callers therefore get a
// usable reference or an exception, and need no null check.
Worker& firstWorker() {
    for (Worker* worker : roster())
        return *worker;
    throw std::invalid_argument("there is no worker");
}

int countWorkersWho(Worker::State state) {
    int count = 0;
    for (const Worker* worker : roster())
        count += worker->getCurState() == state;
    return count;
}

/// Only the first worker stays on the floor, so that a script's finger finds no other.
void restOthers() {
    // With an empty roster the body never runs, so firstWorker() isn't reached and nothing is
    // thrown.
    for (Worker* worker : roster()) {
        if (worker != &firstWorker())
            WorkerManager::get()->putWorkerToRest(worker);
    }
}

// Items are searched before skills, and the first match ends the search, so an item wins over a
// skill of the same name. The consequence is applied to a copy of the entry, not to the one in the
// manager's list.
void useOnFirstWorker(const std::string& itemName) {
    WorkerManager* workers = WorkerManager::get();
    for (const GxArray* list : {workers->getAllItemData(), workers->getAllSkillsItem()}) {
        for (const RHDict item : GxForeach<GxDictionary>(list)) {
            if (item.getString("itemName") == itemName)
                return workers->applyItemConsequence(item.copy(), &firstWorker());
        }
    }
    throw std::invalid_argument("there is no such item");
}

// The trigger is wrapped as the only consequence of a makeshift research, so that it enters the
// tech tree by the same call as a research would. "speed 3" sets the trigger "speed" to "3";
// "speed" alone sets it to "1". Further words are ignored.
void grantTechnology(const std::string& nameAndValue) {
    const std::vector<std::string> words = StringUtils::split(nameAndValue, ' ');
    const RHDict grant = RHDict::create(), research = RHDict::create();
    grant.setString("researchTrigger", words.front());
    grant.setString("triggerValue", words.size() > 1 ? words[1] : "1");
    research.setArray("searchConsequence", GxArray::create({grant.data()}));
    ResearchManager::get()->addResearchToTechTree(research);
}

// Needs two words, the category first and the index last: "abc 4" starts index 4 of the category
// "abc".
void startResearch(const std::string& categoryAndIndex) {
    const std::vector<std::string> words = StringUtils::split(categoryAndIndex, ' ');
    ResearchManager::get()->startResearchCategory(words.front(), StringUtils::parseInt(words.back()));
}

void completeAllResearch() {
    ResearchManager& research = *ResearchManager::get();
    constexpr int kMostOfALevel = 20;
    // Goes over the three categories again until the completed count reaches the total, trying the
    // indices 0 to 19 in each.
    while (research.getNumberOfTotalCompleteResearch() < research.getNumberOfTotalResearch()) {
        for (const char* category :
             {ResearchManager::kCarResearch, ResearchManager::kFactoryResearch, ResearchManager::kShopResearch}) {
            for (int index = 0; index < kMostOfALevel; ++index) {
                if (research.getStatusOfResearchOfCategory(category, index) == ResearchManager::kCompleted)
                    continue;
                // completeCurrentResearch() takes no argument and works on what is current, so the
                // start has to come directly before it.
                research.startResearchCategory(category, index);
                research.completeCurrentResearch();
            }
        }
    }
}

// The word of a gift is handed on as a number or as text, depending on what its function takes;
// "solitude" and "allResearch" take nothing.
const PlayGift gifts[] = {
    {"worker", [](int model) { WorkerManager::get()->addWorkerByIndex(model, /*reveal*/ false); }},
    {"item", [](int index) { WorkerManager::get()->addItemByIndex(index); }},
    {"skill", [](int index) { WorkerManager::get()->addSkillByIndex(index); }},
    {"relic", [](int index) { WorkerManager::get()->addRelicByIndex(index); }},
    {"effect", useOnFirstWorker},
    {"stamina", [](int stamina) { firstWorker().setStamina(static_cast<float>(stamina)); }},
    {"solitude", restOthers},
    {"technology", grantTechnology},
    {"research", startResearch},
    {"allResearch", completeAllResearch},
};

// Those that begin with "worker" are the first worker's.
const PlayValue values[] = {
    {"workerState", [] { return firstWorker().getCurState(); }},
    {"workerY", [] { return firstWorker().getPosition().y; }},
    {"workerScale", [] { return firstWorker().getScale(); }},
    {"workerWp", [] { return firstWorker().getCurWp(); }},
    {"workerStamina", [] { return firstWorker().getStamina(); }},
    {"workerXp", [] { return firstWorker().getCurXp(); }},
    {"strolling", [] { return countWorkersWho(Worker::kIdle); }},
    {"working", [] { return countWorkersWho(Worker::kWorking); }},
    {"hungry", [] { return countWorkersWho(Worker::kHungry); }},
    {"donutAlerts", [] { return RHArray(Player::get()->getDonutAlertPool()).count(); }},
    {"items", [] { return WorkerManager::getQuantityOfItemInPool(WorkerManager::get()->getItemPool()); }},
    {"skills", [] { return WorkerManager::getQuantityOfItemInPool(WorkerManager::get()->getSkillPool()); }},
    {"researching", [] { return ResearchManager::get()->isResearchActive(); }},
    {"workersPerProduct", [] { return ResearchManager::get()->getMaxWorkerPerCar(); }},
};

} // namespace
