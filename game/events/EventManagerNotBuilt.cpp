/*
 * Defines EventManager methods whose whole body is GX_NOT_BUILT(), so no body names a parameter or
 * an event field. Four of them, for opening messages, checking invitations and answering friend
 * requests, also have full definitions in EventManagerMessages.cpp. C++ allows one definition of
 * each in a program, so it links one of the two files, not both.
 */
#include "events/EventManager.h"

#include "base/GxLog.h"

void EventManager::makeAFriendAcceptedRequestEvent(const std::string& friendId) {
    GX_NOT_BUILT();
}

void EventManager::makeAFriendErrorRequestEvent(const std::string& text) {
    GX_NOT_BUILT();
}

void EventManager::downloadOnlineEvent() {
    GX_NOT_BUILT();
}

void EventManager::checkMessageToOpen() {
    GX_NOT_BUILT();
}

void EventManager::makeAFindCustomerEvent() {
    GX_NOT_BUILT();
}

void EventManager::makeATVReport() {
    GX_NOT_BUILT();
}

void EventManager::makeASpyShot() {
    GX_NOT_BUILT();
}

void EventManager::makeBigEvent() {
    GX_NOT_BUILT();
}

void EventManager::makeBrandReport() {
    GX_NOT_BUILT();
}

void EventManager::makeSaintPatrick() {
    GX_NOT_BUILT();
}

void EventManager::makeStageKitUnlock(int carIndex) {
    GX_NOT_BUILT();
}

void EventManager::checkIfFirstCarIsBuilt() {
    GX_NOT_BUILT();
}

void EventManager::checkIfNewCarInCollectionIsBuilt(int carIndex) {
    GX_NOT_BUILT();
}

void EventManager::makeADailyFreeGift() {
    GX_NOT_BUILT();
}

void EventManager::makeZombieAttack() {
    GX_NOT_BUILT();
}

void EventManager::addZombieShot() {
    GX_NOT_BUILT();
}

void EventManager::checkPendingInvitation() {
    GX_NOT_BUILT();
}

void EventManager::checkPendingChallenge() {
    GX_NOT_BUILT();
}

void EventManager::onLoadCheckUpdate() {
    GX_NOT_BUILT();
}

void EventManager::onLoadReportComplete() {
    GX_NOT_BUILT();
}
