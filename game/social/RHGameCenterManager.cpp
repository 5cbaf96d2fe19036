#include "social/RHGameCenterManager.h"

#include "base/GxLog.h"

void RHGameCenterManager::signInGameCenter(std::function<void()> done, bool flag) {
    GX_NOT_BUILT();
}

void RHGameCenterManager::cleanupGameCenter(std::function<void()> done) {
    GX_NOT_BUILT();
}

bool RHGameCenterManager::isGameCenterAvailable() {
    GX_NOT_BUILT();
    return false;
}
