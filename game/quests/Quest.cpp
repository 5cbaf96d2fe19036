/*
 * Reads and updates quests through the dictionaries that hold them. The objectives handed out
 * share their data with the quest, so progress written to one of them shows in the quest itself.
 */
#include "quests/Quest.h"

#include "ext/RHArray.h"

#include <algorithm>

void QuestObjective::advanceTo(int amount) const {
    setProgress(amount);
    // A later, smaller amount lowers the progress but never clears the completion.
    if (amount >= getTarget())
        setComplete(true);
}

std::vector<QuestObjective> Quest::getObjectives() const {
    const RHArray list = getArray(kObjectives);
    std::vector<QuestObjective> objectives;
    for (int index = 0; index < list.count(); ++index)
        objectives.emplace_back(list.getDictionaryExAt(index));
    return objectives;
}

QuestObjective Quest::getObjective(int index) const {
    return getArrayEx(kObjectives).getDictionaryExAt(index);
}

bool Quest::asksFor(OBJECTIVE_TYPE type) const {
    const std::vector<QuestObjective> objectives = getObjectives();
    return std::any_of(objectives.begin(), objectives.end(),
                       [type](const QuestObjective& objective) { return objective.getType() == type; });
}

int Quest::getReward(std::string_view resource) const {
    // The key has to be spelled as it is here to match the data.
    return RHDict(getConsequence()).getDictionaryEx("ressources").getInt(resource);
}
