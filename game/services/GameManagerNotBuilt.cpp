#include "services/GameManager.h"

#include "base/GxLog.h"

bool GameManager::referalCodeIsActivated() const {
    GX_NOT_BUILT();
    return {};
}

void GameManager::displayBalanceButton() {
    GX_NOT_BUILT();
}

void GameManager::hideBalanceButton() {
    GX_NOT_BUILT();
}

void GameManager::updateCarBuiltScore() {
    GX_NOT_BUILT();
}

AchievementChecker* GameManager::getAchievementsChecker() {
    GX_NOT_BUILT();
    return {};
}
