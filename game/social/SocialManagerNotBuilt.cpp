/*
 * Gives members of SocialManager bodies that do none of their work: each calls GX_NOT_BUILT, and
 * those with a result then return an empty value, which is false, zero, an empty string or a null
 * pointer. Several of them, such as acceptRequest and the counts, are also defined in the files
 * that do the work, so one program can link only one of the two sets.
 */
#include "social/SocialManager.h"

#include "base/GxLog.h"

bool SocialManager::getHasReceivedFriendDic() const {
    GX_NOT_BUILT();
    return {};
}

// The body doesn't call done, so nothing that waits for the answer may depend on it.
void SocialManager::inviteFriends(std::function<void(bool success, int count)> done) {
    GX_NOT_BUILT();
}

void SocialManager::preloadUserImage(const std::string& socialId, const std::string& fileName,
                                     std::function<void(bool success, const std::string&)> done) {
    GX_NOT_BUILT();
}

std::string SocialManager::sendRequestWithDic(GxDictionary* payload, GxArray* recipients) {
    GX_NOT_BUILT();
    return {};
}

void SocialManager::eraseGameRequest(const std::string& id, const std::string& senderId) {
    GX_NOT_BUILT();
}

void SocialManager::acceptRequest(GxDictionary* request) {
    GX_NOT_BUILT();
}

// Zero is also what an empty request pool gives.
int SocialManager::getNumberOfGiftNotification() const {
    GX_NOT_BUILT();
    return {};
}

int SocialManager::getNumberOfRaceNotification() const {
    GX_NOT_BUILT();
    return {};
}

int SocialManager::getNumberOfMailNotification() const {
    GX_NOT_BUILT();
    return {};
}

int SocialManager::getNumberOfJobNotification() const {
    GX_NOT_BUILT();
    return {};
}

// The result is a null pointer, not an empty text, and the same holds for the button texts and
// sprites below.
GxString* SocialManager::getLocalizedStringForRequestDic(const RHDict& request) {
    GX_NOT_BUILT();
    return {};
}

GxString* SocialManager::getLocalizedFirstButtonStringForRequestType(int type) {
    GX_NOT_BUILT();
    return {};
}

GxString* SocialManager::getLocalizedSecondStringForRequestType(int type) {
    GX_NOT_BUILT();
    return {};
}

GxSprite* SocialManager::getSecondButtonForRequestType(GxSprite* background, int type) {
    GX_NOT_BUILT();
    return {};
}

GxSprite* SocialManager::getFacebookConnectButton() {
    GX_NOT_BUILT();
    return {};
}

void SocialManager::postShareReferalCode() {
    GX_NOT_BUILT();
}

void SocialManager::postOnFacebookWall(const std::string& text, const std::string& picture) {
    GX_NOT_BUILT();
}

void SocialManager::postLevelUp() {
    GX_NOT_BUILT();
}

void SocialManager::postFinancialResult(GxDictionary* report) {
    GX_NOT_BUILT();
}

void SocialManager::postNewCarDiscovered(int carIndex) {
    GX_NOT_BUILT();
}

void SocialManager::postNewWorkerDiscovered(const RHDict& worker) {
    GX_NOT_BUILT();
}
