#include "services/GameManager.h"

#include "base/GxLog.h"

void GameManager::updateCarBuiltScore() {
    GX_NOT_BUILT();
}

AchievementChecker* GameManager::getAchievementsChecker() {
    GX_NOT_BUILT();
    return {};
}
