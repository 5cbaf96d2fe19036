// He takes the quests that he can do, one after the other.

#include "probe/evening/Hubs.h"

#include "player/Player.h"
#include "quests/Quest.h"
#include "quests/QuestDetailsBox.h"
#include "quests/QuestManager.h"
#include "quests/QuestMenu.h"

#include <algorithm>

namespace evening {
namespace {

QuestManager& quests() {
    return *QuestManager::get();
}

Quest questAt(int index) {
    return quests().getQuestData(quests().getCurQuestLevel(), index);
}

// Only an objective that asks for products of a model can be out of reach; its object index is
// then a species, which must be unlocked. Objectives of other types pass.
bool isWithinReach(const QuestObjective& objective) {
    return objective.getType() != OBJECTIVE_TYPE::ProductsOfModel || isUnlocked(objective.getObjectIndex());
}

// Gives the lowest index in the current level whose quest is incomplete and wholly within reach. A
// quest without objectives passes too, because all_of holds for an empty range.
std::optional<int> nextQuest() {
    for (int index = 0; index < quests().getNumberOfQuest(); ++index) {
        const std::vector<QuestObjective> objectives = questAt(index).getObjectives();
        if (!quests().checkIfQuestIsComplete(index) && std::all_of(objectives.begin(), objectives.end(), isWithinReach))
            return index;
    }
    return std::nullopt;
}

bool wantsQuest() {
    return hubsAreOpen() && !quests().questIsActive() && nextQuest();
}

// Dereferences nextQuest() unchecked, so it may run only while wantsQuest() holds.
void takeQuest() {
    const std::string name = questAt(*nextQuest()).getName();
    openMenu(HUDLayer::kQuests);
    wait(1);
    tap("epicQuest.png");
    expectWindow<QuestMenu>();
    wait(3); // New cards fly in.
    tap(name);
    expectWindow<QuestDetailsBox>();
    wait(2);
    tap("Accept");
    expect("the quest to begin", [] { return quests().questIsActive(); });
    note("quest " + name);
}

const Errand questing("taking a quest", Errand::kOuting, wantsQuest, takeQuest);
const Milestone finished("finished a level of quests", [] { return quests().getCurQuestLevel() > 0; });

} // namespace

// Dinosaurs still on the line count as delivered: with a target of 3, a progress of 1 and two on
// the line, 1 + 2 < 3 fails and the objective is passed over. So 0 can also mean that enough are
// on their way.
int orderedSpecies() {
    if (!quests().questIsActive())
        return 0;
    for (const QuestObjective& objective : Quest(quests().getCurrentQuestData()).getObjectives()) {
        const int species = objective.getObjectIndex();
        if (objective.getType() == OBJECTIVE_TYPE::ProductsOfModel &&
            objective.getProgress() + countOnLine(species) < objective.getTarget())
            return species;
    }
    return 0;
}

} // namespace evening
