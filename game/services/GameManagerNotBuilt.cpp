/*
 * Gives GameManager members for codes, tweets, messages and leaderboards bodies that do no more
 * than call GX_NOT_BUILT(). Those with a result then return an empty value: false, zero or null.
 * Callbacks are left untouched, so a caller that waits for an answer gets none from here. C++
 * allows a program one definition of each member, so a body here can't be linked together with a
 * full one elsewhere.
 */
#include "services/GameManager.h"

#include "base/GxLog.h"

void GameManager::displayEnterFriendCode() {
    GX_NOT_BUILT();
}

bool GameManager::referalCodeIsActivated() const {
    GX_NOT_BUILT();
    // False reads as a locked code: displayReferalCode then shows the offer for that case.
    return {};
}

void GameManager::startToActivateReferalCode() {
    GX_NOT_BUILT();
}

void GameManager::displayEnterReferalCode() {
    GX_NOT_BUILT();
}

void GameManager::verifyReferalCode(const std::string& code) {
    GX_NOT_BUILT();
}

void GameManager::addFriendByReferalCode(const std::string& code) {
    GX_NOT_BUILT();
}

void GameManager::shareReferalCodeOnTwitter() {
    GX_NOT_BUILT();
}

void GameManager::postTweeterMessage(const std::string& message, const std::string& imagePath, bool withReferralCode) {
    GX_NOT_BUILT();
}

void GameManager::deleteMessageFromMessagesList(const std::string& requestKey, FlagCallback callback) {
    GX_NOT_BUILT();
}

void GameManager::sendMessage(GxDictionary* message) {
    GX_NOT_BUILT();
}

// onSuccessLogin calls this at every successful login, just before the comparison with the cloud
// save.
void GameManager::fetchAllLeaderboard() {
    GX_NOT_BUILT();
}

void GameManager::updateAllScore() {
    GX_NOT_BUILT();
}

void GameManager::updateCarBuiltScore() {
    GX_NOT_BUILT();
}

bool GameManager::checkBanleaderboard() {
    GX_NOT_BUILT();
    return {};
}

game::GameLeaderboard* GameManager::getLeaderboardForTitle(const std::string& boardId) {
    GX_NOT_BUILT();
    // Callers have to expect null: fetchRows and fetchLeaderboardForRequests stop there without
    // asking for scores.
    return {};
}

void GameManager::getBestLeaderBoardScoreForTitle(const std::string& boardId) {
    GX_NOT_BUILT();
}

void GameManager::getWorldLeaderBoardScoreForTitle(const std::string& boardId) {
    GX_NOT_BUILT();
}

void GameManager::getAllFriendsScoreOnLeaderBoard(game::GameLeaderboard* board) {
    GX_NOT_BUILT();
}

void GameManager::requestForLeaderboard(const std::string& boardId, int score,
                                        std::function<void(game::Score*)> callback) {
    GX_NOT_BUILT();
}

void GameManager::fetchLeaderboardForRequests(const std::string& boardId, int score, int count) {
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
