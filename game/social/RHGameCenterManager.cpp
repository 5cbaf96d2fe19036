#include "social/RHGameCenterManager.h"

#include "base/GxLog.h"

void RHGameCenterManager::signInGameCenter(std::function<void()> done, bool flag) {
    GX_NOT_BUILT();
}
