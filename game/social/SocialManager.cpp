#include "social/SocialManager.h"

#include "base/GxArray.h"
#include "base/GxDictionary.h"
#include "base/GxLog.h"
#include "storage/SharedManager.h"

SocialManager* SocialManager::get() {
    return SharedManager<SocialManager>::get();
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

void SocialManager::connect(bool login, std::function<void(bool)> done) {
    GX_NOT_BUILT();
}

void SocialManager::logOut() {
    GX_NOT_BUILT();
}

GxDictionary* SocialManager::getUserDict() const {
    GX_NOT_BUILT();
    return GxDictionary::create();
}

GxArray* SocialManager::getAllFBFriends() const {
    GX_NOT_BUILT();
    return GxArray::create();
}

GxArray* SocialManager::getPendingFriendPool() const {
    GX_NOT_BUILT();
    return GxArray::create();
}

bool SocialManager::addRequest(GxDictionary* request) {
    GX_NOT_BUILT();
    return false;
}

void SocialManager::sendRequestType(int type, const std::string& recipientId) {
    GX_NOT_BUILT();
}
