#include "services/GameManager.h"

#include "base/GxLog.h"

bool GameManager::referalCodeIsActivated() const {
    GX_NOT_BUILT();
    return {};
}

void GameManager::preloadUserImage(const std::string& userId, const std::string& url,
                                   std::function<void(bool ok, const std::string& path)> callback) {
    GX_NOT_BUILT();
}

bool GameManager::isUserPictureLoaded(const std::string& userId) const {
    GX_NOT_BUILT();
    return {};
}

GxSprite* GameManager::getUserPicture(const std::string& userId, const std::string& placeholder) {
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
