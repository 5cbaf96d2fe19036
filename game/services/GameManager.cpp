#include "services/GameManager.h"

#include "base/GxArray.h"
#include "base/GxLog.h"
#include "platform/PlatformInterface.h"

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

void GameManager::saveData() {
    GX_NOT_BUILT();
}

void GameManager::loadData() {
    GX_NOT_BUILT();
}

bool GameManager::isLogin() const {
    GX_NOT_BUILT();
    return false;
}

bool GameManager::hasEnableReferalCode() const {
    GX_NOT_BUILT();
    return false;
}

double GameManager::getOnlineTime() const {
    GX_NOT_BUILT();
    return PlatformInterface::getCurrentTime();
}

void GameManager::logGameEvent(const std::string& name, GxDictionary* properties) {
    gxLog("logGameEvent %s", name.c_str());
    GX_NOT_BUILT();
}
