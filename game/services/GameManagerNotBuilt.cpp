#include "services/GameManager.h"

#include "base/GxLog.h"

void GameManager::addFriendByID(const std::string& id, const std::string& friendType) {
    GX_NOT_BUILT();
}

void GameManager::displayEnterFriendCode() {
    GX_NOT_BUILT();
}

void GameManager::preloadUserImage(const std::string& userId, const std::string& url,
                                   std::function<void(bool ok, const std::string& path)> callback) {
    GX_NOT_BUILT();
}

bool GameManager::isUserPictureLoaded(const std::string& userId) const {
    GX_NOT_BUILT();
    return {};
}

GxSprite* GameManager::getUserPicture(const std::string& userId, const std::string& placeholder) {
    GX_NOT_BUILT();
    return {};
}

bool GameManager::referalCodeIsActivated() const {
    GX_NOT_BUILT();
    return {};
}

std::string GameManager::getReferalCodeString() const {
    GX_NOT_BUILT();
    return {};
}

void GameManager::startToActivateReferalCode() {
    GX_NOT_BUILT();
}

void GameManager::displayEnterReferalCode() {
    GX_NOT_BUILT();
}

void GameManager::deliverGiftToReferee() {
    GX_NOT_BUILT();
}

void GameManager::fetchAllLeaderboard() {
    GX_NOT_BUILT();
}

void GameManager::updateCarBuiltScore() {
    GX_NOT_BUILT();
}

double GameManager::getScoreForWeeklyLeaderboard(const std::string& boardId) {
    GX_NOT_BUILT();
    return {};
}

void GameManager::incrementScoreForWeeklyLeaderboard(std::string boardId, double amount) {
    GX_NOT_BUILT();
}

void GameManager::postValueOnLeaderboard(double value, game::GameLeaderboard* board) {
    GX_NOT_BUILT();
}

void GameManager::displayReferalCode() {
    GX_NOT_BUILT();
}
