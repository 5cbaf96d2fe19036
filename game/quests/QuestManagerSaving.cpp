/*
 * Writes the state of the quests into one dictionary and rebuilds it from there. The file names
 * the level and the quest by number, so loading needs the quest table first, then the level, then
 * the running quest, each step relying on the one before. While a quest runs its own data holds
 * the progress, and storeProgress copies that into the dictionary that is saved. Files in an older
 * form are read too, and marked to be saved anew.
 */
#include "quests/QuestManager.h"

#include "campaigns/CampaignManager.h"
#include "ext/RHArray.h"
#include "player/Player.h"
#include "player/SaveFileNames.h"
#include "quests/Quest.h"

namespace {

constexpr const char* kProgress = "currentQuestSave";
// Only read, never written.
constexpr const char* kOlderProgress = "currentQuestIndexData";
constexpr const char* kPausedProgress = "pauseQuestSave";
constexpr const char* kLevelEntries = "currentQuestLevelSave";
constexpr const char* kLevel = "curQuestLevel";
constexpr const char* kIndex = "curQuestIndex";
constexpr const char* kIsActive = "isQuestActive";

} // namespace

void QuestManager::saveData() {
    // Without the table the progress is unknown, and the file has it.
    if (Player::get()->getGeneralXpValue() < 1 || allQuestData_->isEmpty())
        return;
    storeProgress();
    const RHDict file = RHDict::create();
    file.setDictionary(kProgress, currentQuestSave_);
    file.setDictionary(kPausedProgress, pauseQuestSave_);
    file.setArray(kLevelEntries, currentQuestLevelSave_);
    file.setInt(kLevel, curQuestLevel_);
    file.setInt(kIndex, curQuestIndex_);
    file.setBool(kIsActive, questIsActive_);
    Player::get()->saveDictionary(file, SaveFile::kQuests);
}

// Pairs the objectives by position, so the save must have them in the quest's order. Without a
// running quest the last copy stays as it is.
void QuestManager::storeProgress() {
    if (!questIsActive_)
        return;
    const Quest quest = currentQuest();
    const Quest save(currentQuestSave_);
    int index = 0;
    for (const QuestObjective& objective : quest.getObjectives())
        save.getObjective(index++).setProgress(objective.getProgress());
    save.setBool(kIsComplete, quest.getBool(kIsComplete));
    save.setDouble(kStartTime, quest.getDouble(kStartTime));
}

void QuestManager::loadData() {
    // A game restored from the cloud inherits nothing from the one that it replaces.
    if (questIsActive_)
        resetCurrentQuestData();
    readQuestTable();

    const RHDict file = Player::get()->loadDictionary(SaveFile::kQuests);
    // The older form has no level entries. An empty file passes for it too, but loading then stops
    // at the count below, before any level or quest is restored.
    const bool isOlderForm = file.getArray(kLevelEntries)->isEmpty();
    currentQuestSave_ = file.getDictionary(isOlderForm ? kOlderProgress : kProgress);
    pauseQuestSave_ = isOlderForm ? GxDictionary::create() : file.getDictionary(kPausedProgress);
    curQuestIndex_ = file.getInt(kIndex);
    if (file.count() == 0)
        return;

    restoreLevel(file);
    if (isOlderForm)
        Player::get()->setShallSaveEventData(true);
    if (file.getBool(kIsActive))
        restoreRunningQuest();
    checkIfQuestLevelComplete();
}

void QuestManager::restoreLevel(const RHDict& file) {
    const int level = file.getInt(kLevel);
    if (!allQuestData_->at<GxArray>(level)) {
        gxLogError("%s names the quest level %i, which doesn't exist", SaveFile::kQuests, level);
        // The level that was current stays, with its entries.
        return;
    }
    curQuestLevel_ = level;
    // This makes fresh entries, so the file's must replace them afterwards and not before.
    initCurrentQuestLevelSave();
    currentQuestLevelSave_ = file.getArray(kLevelEntries);
    addMissingLevelEntries();
}

void QuestManager::restoreRunningQuest() {
    CampaignManager* campaigns = CampaignManager::get();
    // A campaign under way supplies the quest itself. When it is paused, or none has started, the
    // saved numbers pick one from the level's table.
    if (campaigns->isCampaignStarted() && !campaigns->isCampaignPaused()) {
        questIsActive_ = true;
        campaigns->loadStageData(campaigns->getCurrentStageData());
    } else if (GxDictionary* quest = getQuestData(curQuestLevel_, curQuestIndex_)) {
        if (!Quest(quest).asksFor(OBJECTIVE_TYPE::DragRace)) // A race ends with the game, and is taken again.
            loadQuestData(quest);
    } else {
        gxLogError("%s names the quest %i, which doesn't exist", SaveFile::kQuests, curQuestIndex_);
    }
}
