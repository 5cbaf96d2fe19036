#include "social/SocialManager.h"

#include "base/GxLog.h"

SocialManager* SocialManager::get() {
    static auto* instance = new SocialManager();
    return instance;
}

std::string SocialManager::getPlayerID() const {
    GX_NOT_BUILT();
    return {};
}

int SocialManager::getFriendsInvited() const {
    GX_NOT_BUILT();
    return 0;
}

int SocialManager::getNumberOfAllNotification() const {
    GX_NOT_BUILT();
    return 0;
}

int SocialManager::getNumberOfGrandPrixNotification() const {
    GX_NOT_BUILT();
    return 0;
}

void SocialManager::saveData() {
    GX_NOT_BUILT();
}

void SocialManager::loadData() {
    GX_NOT_BUILT();
}

bool SocialManager::isSessionValid() const {
    GX_NOT_BUILT();
    return false;
}

void SocialManager::setFriendsInvited(int count) {
    GX_NOT_BUILT();
}

GxArray* SocialManager::getRequestPool() const {
    GX_NOT_BUILT();
    return nullptr;
}

void SocialManager::connect(bool login, std::function<void(bool)> done) {
    GX_NOT_BUILT();
}

void SocialManager::logOut() {
    GX_NOT_BUILT();
}
