#include "services/GameManager.h"

#include "base/GxArray.h"
#include "base/GxDictionary.h"
#include "base/GxLog.h"
#include "platform/AdsService.h"
#include "platform/PlatformInterface.h"
#include "storage/SharedManager.h"

GameManager* GameManager::get() {
    return SharedManager<GameManager>::get();
}

bool GameManager::init() {
    loadData();
    GX_NOT_BUILT(); // The account service starts here, and the store is asked for its items after the ads.
    AdsService::get();
    return true;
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

game::User* GameManager::getCurrentUser() const {
    GX_NOT_BUILT();
    return nullptr;
}

void GameManager::displayEnterReferalCode() {
    GX_NOT_BUILT();
}

void GameManager::fetchCurrentUser() {
    GX_NOT_BUILT();
}

void GameManager::loginWithCallBack() {
    GX_NOT_BUILT();
}

void GameManager::linkGame() {
    GX_NOT_BUILT();
}

void GameManager::displayEnterFriendCode() {
    GX_NOT_BUILT();
}

std::string GameManager::getCurrentUserNickname() const {
    GX_NOT_BUILT();
    return {};
}

std::string GameManager::getStoreId() const {
    GX_NOT_BUILT();
    return {};
}

void GameManager::deliverGiftToReferee() {
    GX_NOT_BUILT();
}

void GameManager::addFriendByID(const std::string& id, const std::string& friendType) {
    GX_NOT_BUILT();
}

GxDictionary* GameManager::getAllItemInBank() const {
    GX_NOT_BUILT();
    return GxDictionary::create();
}

game::ItemData* GameManager::getItemDataFromItemId(const std::string& itemId) const {
    GX_NOT_BUILT();
    return nullptr;
}
