/*
 * Keeps the player's social profile, friends, and records of erased requests and gift dates, and
 * saves them in one document. Connecting runs from approveConnection through updateUser to
 * takeProfile, which stores the profile and then tells the caller the player's id; an empty id
 * stands for failure. Pictures are looked up as files on disk by a name made from the social id.
 */
#include "social/SocialManager.h"

#include "base/GxNotificationCenter.h"
#include "base/GxSafeName.h"
#include "ext/RHArray.h"
#include "graphics/GxSprite.h"
#include "platform/PlatformInterface.h"
#include "player/Player.h"
#include "services/QVManager.h"
#include "social/FacebookManager.h"
#include "social/ProfileWindow.h"
#include "social/SocialRequest.h"
#include "storage/DiskDataManager.h"

namespace {

// Counted over replies in a row; a profile with content sets the count back to 0.
constexpr int kMostEmptyProfiles = 3;
constexpr const char* kErasedKey = "erasedRequests";
constexpr const char* kGiftDatesKey = "giftDates";

} // namespace

// The one instance is the Facebook manager, so virtual calls made through it reach that class.
SocialManager* SocialManager::get() {
    return FacebookManager::get();
}

// Saving

void SocialManager::saveData() {
    const RHDict save = RHDict::create();
    save.setDictionary("userDic", userDict_);
    save.setArray("allFBFriends", allFriends_);
    save.setBool("connectedMoreThanOnce", connectedMoreThanOnce_);
    save.setInt("friendsInvited", friendsInvited_);
    // Left out when empty; loadData then finds nothing to add.
    if (erasedRequestIds_->count() > 0)
        save.setDictionary(kErasedKey, erasedRequestIds_);
    if (giftDates_->count() > 0)
        save.setDictionary(kGiftDatesKey, giftDates_);
    DiskDataManager::saveDocument(save.data(), getSaveFileName());
}

void SocialManager::loadData() {
    // Has to come before loading, which reads the file under the same name.
    DiskDataManager::convertIfNeeded(getSaveFileName());
    const RHDict save = DiskDataManager::loadDictionaryOrBackup(getSaveFileName());
    userDict_ = save.getDictionary("userDic");
    connectedMoreThanOnce_ = save.getBool("connectedMoreThanOnce");
    friendsInvited_ = save.getInt("friendsInvited");
    // Copied into the dictionaries that exist already, so entries made before loading stay unless
    // the save has the same key.
    RHDict(erasedRequestIds_).copyAll(save.getDictionary(kErasedKey));
    RHDict(giftDates_).copyAll(save.getDictionary(kGiftDatesKey));
    // Needs connectedMoreThanOnce_ from above. An empty list is taken only if he has connected
    // more than once, and without a valid session allFriends_ stays as it was.
    if (GxArray* friends = save.getArray("allFBFriends");
        (friends->count() > 0 || connectedMoreThanOnce_) && isSessionValid())
        allFriends_ = friends;
}

// The profile

void SocialManager::approveConnection(IdCallback callback) {
    // The callback is answered on this path too, so the caller isn't left waiting.
    if (!isSessionValid())
        return callback("");
    Player::get()->setShallConnectToSocialPlatform(true);
    updateUser(std::move(callback));
    checkAllFriendsThatHaveAppInstalled();
    loggedAsRevhaven_ = true;
    // Doesn't wait for the profile: whoever needs the id has to use the callback.
    GxNotificationCenter::get()->postNotification("Event.SocialLoginComplete");
}

// Gives the callback the id, or an empty text if the session is invalid or the request fails.
void SocialManager::updateUser(IdCallback callback) {
    if (!isSessionValid())
        return callback("");
    SocialRequest::createForGraphPath(
        "me", [this, callback](GxDictionary* profile) { takeProfile(profile, callback); },
        [callback] { callback(""); });
}

void SocialManager::takeProfile(const RHDict& profile, const IdCallback& callback) {
    // Three empty replies bring the count to 3. The next reply is then not read, and the count
    // starts again from 0.
    if (profileRetryCount_ >= kMostEmptyProfiles) {
        profileRetryCount_ = 0;
        return callback("");
    }
    ++profileRetryCount_;
    if (profile.count() == 0)
        return callback("");

    userDict_ = profile.data();
    playerId_ = profile.getString("id");
    profileRetryCount_ = 0;
    Player::get()->setShallSaveSocialData(true);
    // Called after the profile and id are stored, so the callback can already read both.
    callback(playerId_);

    // The picture goes to the game's own services, so this waits for a login there.
    if (GameManager::get()->isLogin()) {
        adoptProfilePicture();
        QVManager::get()->linkAccountIfFree();
    }
    if (!connectedMoreThanOnce_) {
        postStartPlaying();
        GxNotificationCenter::get()->postNotification("Event.UserDataUpdate");
    }
}

void SocialManager::adoptProfilePicture() {
    // The upload sits in the callback because it needs the picture to be fetched first.
    ProfileWindow::fetchSocialPicture([] { Player::get()->uploadProfileIconOnS3(); });
}

// An empty shared app id is taken as the sign that there is no connection yet.
void SocialManager::ensureConnected() {
    if (getSharedAppId().empty())
        connect(false);
}

std::string SocialManager::getSenderName() const {
    return isSessionValid() ? RHDict(userDict_).getString("name") : GameManager::get()->getCurrentUserNickname();
}

// Pictures

bool SocialManager::isUserPictureLoaded(const std::string& socialId) const {
    const std::string name = getPictureName(socialId);
    // The name becomes part of a path, so one that isn't plain counts as not loaded and the disk
    // isn't asked.
    return gxIsPlainName(name) && PlatformInterface::fileExists(DiskDataManager::getEncryptedDocumentPath(name));
}

GxSprite* SocialManager::getUserPicture(const std::string& socialId, const std::string&) {
    // Named with its class to bypass overrides: the sprite below is made from the very file that
    // this version looks for.
    if (!SocialManager::isUserPictureLoaded(socialId))
        return nullptr;
    return GxSprite::create(DiskDataManager::getEncryptedDocumentPath(getPictureName(socialId)));
}
