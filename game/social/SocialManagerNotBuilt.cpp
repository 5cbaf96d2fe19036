#include "social/SocialManager.h"

#include "base/GxLog.h"

std::string SocialManager::sendRequestWithDic(GxDictionary* payload, GxArray* recipients) {
    GX_NOT_BUILT();
    return {};
}

void SocialManager::eraseGameRequest(const std::string& id) {
    GX_NOT_BUILT();
}

void SocialManager::postLevelUp() {
    GX_NOT_BUILT();
}

void SocialManager::postFinancialResult(GxDictionary* report) {
    GX_NOT_BUILT();
}
