#pragma once

#include "quests/ObjectiveType.h"
#include "storage/ManagerInterface.h"

class GxArray;

/// The running quest and its objectives.
class QuestManager : public ManagerInterface {
public:
    static QuestManager* get();

    void saveData() override;
    void loadData() override;

    bool incrementObjectiveAmount(OBJECTIVE_TYPE type, double amount);
    bool questIsActive() const;
    int getNumberOfNewQuest() const;
    int getCurQuestLevel() const;
    GxArray* getCurrentQuestLevelData() const;
};
