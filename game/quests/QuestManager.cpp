#include "quests/QuestManager.h"

#include "base/GxArray.h"
#include "base/GxLog.h"
#include "storage/SharedManager.h"

QuestManager* QuestManager::get() {
    return SharedManager<QuestManager>::get();
}

void QuestManager::saveData() {
    GX_NOT_BUILT();
}

void QuestManager::loadData() {
    GX_NOT_BUILT();
}

bool QuestManager::incrementObjectiveAmount(OBJECTIVE_TYPE type, double amount) {
    GX_NOT_BUILT();
    return false;
}

bool QuestManager::questIsActive() const {
    GX_NOT_BUILT();
    return false;
}

int QuestManager::getNumberOfNewQuest() const {
    GX_NOT_BUILT();
    return 0;
}

int QuestManager::getCurQuestLevel() const {
    GX_NOT_BUILT();
    return 0;
}

GxArray* QuestManager::getCurrentQuestLevelData() const {
    GX_NOT_BUILT();
    return GxArray::create();
}
