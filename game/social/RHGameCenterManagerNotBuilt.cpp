/*
 * Gives entry points of the game service bodies without any logic of their own: the two that open
 * a screen return false, the others return nothing.
 */
#include "social/RHGameCenterManager.h"

#include "base/GxLog.h"

void RHGameCenterManager::postAchievement(const std::string& identifier, int percent) {
    GX_NOT_BUILT();
}

bool RHGameCenterManager::showAchievements(const std::function<void()>& done) {
    GX_NOT_BUILT();
    return {};
}

bool RHGameCenterManager::showLeaderboard(const std::function<void()>& done) {
    GX_NOT_BUILT();
    return {};
}

void RHGameCenterManager::loadAchievements() {
    GX_NOT_BUILT();
}

void RHGameCenterManager::reportScoreForCategory(long long score, const std::string& category) {
    GX_NOT_BUILT();
}
