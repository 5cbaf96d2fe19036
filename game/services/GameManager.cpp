#include "services/GameManager.h"

#include "base/GxArray.h"
#include "base/GxLog.h"

GameManager* GameManager::get() {
    static auto* instance = new GameManager();
    return instance;
}

std::string GameManager::getCurrentUserId() const {
    GX_NOT_BUILT();
    return {};
}

bool GameManager::isCurrentUserValid() const {
    return !getCurrentUserId().empty();
}

std::string GameManager::getReferalCodeString() const {
    GX_NOT_BUILT();
    return {};
}

double GameManager::getScoreForWeeklyLeaderboard(const std::string& boardId) {
    GX_NOT_BUILT();
    return 0;
}

GxArray* GameManager::getAllGamePlayingFriends() const {
    GX_NOT_BUILT();
    return GxArray::create();
}
