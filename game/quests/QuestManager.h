#pragma once

#include "base/GxArray.h"
#include "base/GxDictionary.h"
#include "base/GxWeakRef.h"
#include "quests/ObjectiveType.h"
#include "storage/ManagerInterface.h"

#include <string>

class GxSprite;
class HDLabelTTF;
class LaboratoryMenu;
class Quest;
class QuestCustomer;
class QuestMenu;
class QuestTruck;
class RHDict;

/// The quests on offer and the one that runs. They come in levels: the player does those of a level in any order, one
/// at a time, and then gets the next level's. A campaign hands in quests of its own. Main thread only.
class QuestManager : public ManagerInterface {
public:
    static QuestManager* get();
    bool init() override;

    // ---- Levels (QuestManager.cpp)

    /// Makes the level `getCurQuestLevel` current, with all its quests new and open.
    void initCurrentQuestLevelSave();
    void checkIfQuestLevelComplete();
    /// The last level stays for ever.
    void questLevelCompleted();
    int getNumberOfQuest() const;
    int getNumberOfUnfinishedQuest() const;
    int getNumberOfNewQuest() const;
    bool checkIfQuestIsComplete(int index) const;
    /// Until the quest list has shown it.
    bool isQuestNew(int index) const;
    void setQuestAsNotNew(int index);
    /// Null when the table has no such quest.
    GxDictionary* getQuestData(int level, int index) const;

    // ---- Starting and clearing a quest (QuestManager.cpp)

    void acceptQuest(int index);
    void acceptQuestData(const RHDict& quest);
    /// Makes it the running quest, with the progress of `getCurrentQuestSave`. A time limit starts anew.
    void loadQuestData(const RHDict& quest);
    void initCurrentQuestSave();
    void resetCurrentQuestData();
    void displayCustomerAndTruck();

    // ---- The save file (QuestManagerSaving.cpp)

    void saveData() override;
    void loadData() override;

    // ---- Progress (QuestManagerProgress.cpp). The objective may also be a locked model's.

    void setCurrentObjectiveAmmount(const RHDict& objective, int amount);
    void setCurrentObjectiveAmmount(int index, int amount);
    void incrementCurrentObjectiveAmmount(const RHDict& objective, int amount);
    void incrementCurrentObjectiveAmmount(int index, int amount);
    /// Advances the running quest's first objective of that type; false when there is none.
    bool incrementObjectiveAmount(OBJECTIVE_TYPE type, double amount);
    /// Counts one delivered item. Always false.
    bool checkQuestConditionForType(OBJECTIVE_TYPE type, int objectIndex);
    void checkQuestObjectives();
    /// Whether the current quest still needs such an item. Ask `questIsActive` first.
    bool checkIfIsQuestItemForConditionType(OBJECTIVE_TYPE type, int objectIndex) const;
    bool checkIfObjectiveIsCompleteForObjective(int index) const;

    // The countdown of a timed quest
    void displayTimer();
    void stopTimer();
    void updateTimer();

    // The end of a quest
    void questSuccessed();
    void failQuest();
    void acceptAndSuccessQuest(int index);
    /// What the ordered products would have sold for; it is paid on top of the reward.
    int getAllCurrentQuestCarSalingPrice() const;

    // ---- Texts and pictures (QuestManagerLabels.cpp)

    std::string getLocalizedCurrentQuestName() const;
    /// The sentence of the first objective that the player hasn't reached.
    std::string getLocalizedCurrentGoal() const;
    /// Never null: invisible for a quest without an icon.
    GxSprite* getCurrentQuestIcon() const;
    /// The objective's sentence, with its value as a coloured child.
    HDLabelTTF* getStringForObjectiveDic(const RHDict& objective) const;
    /// "1/3"; null when the current quest has no such objective.
    HDLabelTTF* getLabelForObjectiveAmountForQuestIndex(int index) const;
    GxSprite* makeRewardSpriteAndLabel(const std::string& symbolFile, int amount) const;

    // ---- State. The containers are shared, not copied.

    /// An array of levels, each an array of quests. The running quest writes its progress into these.
    GxArray* getAllQuestData() const { return allQuestData_; }
    void setAllQuestData(GxArray* levels) { allQuestData_ = levels; }
    GxArray* getCurrentQuestLevelData() const { return currentQuestLevelData_; }
    void setCurrentQuestLevelData(GxArray* quests) { currentQuestLevelData_ = quests; }
    GxArray* getCurrentQuestLevelSave() const { return currentQuestLevelSave_; }
    void setCurrentQuestLevelSave(GxArray* entries) { currentQuestLevelSave_ = entries; }
    /// After a quest has ended, still that quest.
    GxDictionary* getCurrentQuestData() const { return currentQuestData_; }
    void setCurrentQuestData(GxDictionary* quest) { currentQuestData_ = quest; }
    /// Follows the running quest's progress.
    GxDictionary* getCurrentQuestSave() const { return currentQuestSave_; }
    void setCurrentQuestSave(GxDictionary* save) { currentQuestSave_ = save; }
    /// Where a paused campaign keeps its progress.
    GxDictionary* getPauseQuestSave() const { return pauseQuestSave_; }
    void setPauseQuestSave(GxDictionary* save) { pauseQuestSave_ = save; }
    int getCurQuestIndex() const { return curQuestIndex_; }
    void setCurQuestIndex(int index) { curQuestIndex_ = index; }
    int getCurQuestLevel() const { return curQuestLevel_; }
    void setCurQuestLevel(int level) { curQuestLevel_ = level; }
    bool questIsActive() const { return questIsActive_; }
    void setQuestIsActive(bool active) { questIsActive_ = active; }
    bool getHasWinQuest() const { return hasWinQuest_; }
    void setHasWinQuest(bool won) { hasWinQuest_ = won; }

    // Null while there is none
    QuestMenu* getActiveQuestMenu() const { return activeQuestMenu_; }
    void setActiveQuestMenu(GxWeakRef<QuestMenu> list) { activeQuestMenu_ = list; }
    QuestTruck* getCurrentQuestTruck() const { return currentQuestTruck_; }
    void setCurrentQuestTruck(GxWeakRef<QuestTruck> truck) { currentQuestTruck_ = truck; }
    QuestCustomer* getCurrentQuestCustomer() const { return currentQuestCustomer_; }
    void setCurrentQuestCustomer(GxWeakRef<QuestCustomer> giver) { currentQuestCustomer_ = giver; }
    /// The missions hub.
    LaboratoryMenu* getActiveQuestBackgroundMenu() const { return activeQuestBackgroundMenu_; }
    void setActiveQuestBackgroundMenu(GxWeakRef<LaboratoryMenu> hub) { activeQuestBackgroundMenu_ = hub; }

private:
    static constexpr const char* kIsComplete = "QuestIsComplete";
    static constexpr const char* kStartTime = "questStartTime";
    static constexpr const char* kTimeLimit = "timer";

    Quest currentQuest() const;
    RHDict levelEntry(int index) const;
    void readQuestTable();
    void addMissingLevelEntries();
    void startAfresh(const Quest& quest);
    void closeHub();
    void storeProgress();
    void restoreLevel(const RHDict& saved);
    void restoreRunningQuest();
    void removeTimerLabel();
    void finishQuest(bool withReward);

    GxPointer<GxArray> allQuestData_ = GxArray::create();
    GxPointer<GxArray> currentQuestLevelData_ = GxArray::create();
    GxPointer<GxArray> currentQuestLevelSave_ = GxArray::create();
    GxPointer<GxDictionary> currentQuestData_ = GxDictionary::create();
    GxPointer<GxDictionary> currentQuestSave_ = GxDictionary::create();
    GxPointer<GxDictionary> pauseQuestSave_ = GxDictionary::create();
    int curQuestIndex_ = 0;
    int curQuestLevel_ = 0;
    bool questIsActive_ = false;
    bool hasWinQuest_ = false;
    bool payingReward_ = false; // The reward may advance the quest's own objectives.
    GxWeakRef<QuestMenu> activeQuestMenu_;
    GxWeakRef<QuestTruck> currentQuestTruck_;
    GxWeakRef<QuestCustomer> currentQuestCustomer_;
    GxWeakRef<LaboratoryMenu> activeQuestBackgroundMenu_;
    GxWeakRef<GxNode> questTimerLabel_;
};
