/*
 * Joins the game's social features to the network's Java client. Calls go out through static Java
 * methods; where an answer is wanted, its callback is parked in JavaHandles and the number travels
 * along. Graph queries go through FacebookRequest instead. Signing in leads to the approval in the
 * base class, signing out empties the state kept here and there. Pictures are filed under network
 * ids, so backend ids are translated by userIdToFBID first. Sharing and inviting pass through
 * whenPermissionsAreAsked, which needs a session.
 */
#include "social/FacebookManager.h"

#include "Jni/AJavaStaticMethod.h"
#include "Jni/JavaHandles.h"
#include "addons/GxImageLoadQueue.h"
#include "base/GxNumbers.h"
#include "base/GxSafeName.h"
#include "base/GxSettings.h"
#include "ext/GxForeach.h"
#include "ext/RHArray.h"
#include "ext/StringUtils.h"
#include "files/GxUserSettings.h"
#include "graphics/GxTextureCache.h"
#include "online/GameServices.h"
#include "online/QVUser.h"
#include "platform/PlatformInterface.h"
#include "platform/PlatformJava.h"
#include "player/Player.h"
#include "racing/RacingManager.h"
#include "services/GameManager.h"
#include "social/FacebookRequest.h"
#include "storage/DiskDataManager.h"
#include "storage/SharedManager.h"

using facebook::kJavaClass;

namespace {

constexpr const char* kTokenSetting = "FBAccessTokenKey";

/// The number that Java hands back with its answer; 0 when nobody waits for it.
template <class Callback>
jlong awaiting(Callback callback) {
    // The callback is tested as a bool, which a capturing lambda doesn't allow; signInToAskWho
    // therefore wraps its own in a FlagCallback.
    return callback ? JavaHandles::add(std::move(callback)) : 0;
}

std::string askJava(const char* method) {
    return PlatformJava::askTwice(
        [method] { return JavaObject::CallStaticStringMethod(kJavaClass, method, "()Ljava/lang/String;"); });
}

// Takes two lookups, one after the other: the network id gives the backend's user id, and that
// gives the user. A person who doesn't play, can't be found or is the current player adds no
// friend.
void befriendPlayerOf(const RHDict& person) {
    const auto onUser = [person](bool found, game::Error*, game::User* user) {
        if (!found || !user || user->uid() == GameManager::get()->getCurrentUserId())
            return;
        // Set before addFriend, so that the user is handed over with his network id and name.
        user->setSocialUser(game::SocialUser::create(person.getString("id"), person.getString("name")));
        GameManager::get()->addFriend(user, SocialManager::get()->getBuildFriendType());
    };
    tulvex::QVUser::fetchLinkedUser("facebook", "facebookIds", person.getString("id"),
                                    [onUser](bool plays, const std::string& userId) {
                                        if (plays)
                                            game::People::getUser(GxString::create(userId), onUser);
                                    });
}

} // namespace

FacebookManager* FacebookManager::get() {
    return SharedManager<FacebookManager>::get();
}

FacebookManager::FacebookManager() {
    tags_ = {/*friendType*/ "facebook", /*prefix*/ "FB", /*analytics*/ "FACEBOOK", /*analyticsMixedCase*/ "Facebook"};
}

// The session

void FacebookManager::connect(bool login, FlagCallback done) {
    // An empty callback is replaced here, so the paths below can call it without a test.
    if (!done)
        done = [](bool) {};
    // Having a session is not enough for success: `done` gets true when the approval comes back
    // with an id. A failed sign-in also clears what was known of the last user.
    const FlagCallback onSignIn = [this, done](bool success) {
        if (success)
            return approveConnection([done](const std::string& id) { done(!id.empty()); });
        logOut();
        done(false);
    };
    // A valid session goes straight to the approval. Otherwise Java is asked if the game is logged
    // in, or if a login is wanted and there is a net. When neither holds, `done` gets true
    // although no session exists, so a caller who needs one must ask isSessionValid().
    if (isSessionValid())
        onSignIn(true);
    else if (GameManager::get()->isLogin() || (login && PlatformInterface::isConnectedToNet()))
        JavaObject::CallStaticMethod(kJavaClass, "connectJNI", "(ZJ)V", login, awaiting(onSignIn));
    else
        done(true);
    // These are set at once; Java's answer to the sign-in may still be on its way.
    Player::get()->setShallSaveSocialData(true);
    Player::get()->setShallSavePlayerData(true);
}

void FacebookManager::signInToAskWho(IdCallback done) {
    // Each failure, be it the sign-in or the query, ends in an empty id, so `done` has one case to
    // test.
    const auto ask = [done](bool signedIn) {
        if (!signedIn)
            return done("");
        FacebookRequest::createForGraphPath(
            "me", [done](const RHDict& profile) { done(profile.getString("id")); }, [done] { done(""); });
    };
    // Without a login at the GameManager no sign-in is started, and the empty id comes back at
    // once.
    if (isSessionValid() || !GameManager::get()->isLogin())
        ask(isSessionValid());
    else
        JavaObject::CallStaticMethod(kJavaClass, "connectJNI", "(ZJ)V", true, awaiting(FlagCallback(ask)));
}

bool FacebookManager::isSessionValid() const {
    return JavaObject::CallStaticBooleanMethod(kJavaClass, "isSessionValid", "()Z");
}

std::string FacebookManager::getAccessToken() const {
    return askJava("getAccessToken");
}

std::string FacebookManager::getSharedAppId() const {
    return askJava("getAppId");
}

void FacebookManager::getPermissions() {
    FacebookRequest::createForGraphPath("me/permissions");
}

void FacebookManager::checkWritePermissions(FlagCallback done) {
    JavaObject::CallStaticMethod(kJavaClass, "checkWritePermissionsJNI", "(J)V", awaiting(std::move(done)));
}

// Drops the user, his friends and his id on the game's side before Java is told to end the
// session. The empty player id matters to FriendCard, which must not take a card without an id for
// the player's own.
void FacebookManager::logOut() {
    Player::get()->setShallConnectToSocialPlatform(false);
    setUserDict(GxDictionary::create());
    allFriends_ = GxArray::create();
    setPlayerID("");
    Player::get()->setShallSaveSocialData(true);
    JavaObject::CallStaticBooleanMethod(kJavaClass, "logoutJNI", "()Z");
}

void FacebookManager::fbDidLogout() {
    // A stored token decides whether the settings are touched, so nothing is written or flushed
    // when there was none.
    if (GxUserSettings* settings = GxUserSettings::get(); !settings->getStringForKey(kTokenSetting).empty()) {
        settings->setStringForKey(kTokenSetting, "");
        settings->setStringForKey("FBExpirationDateKey", "0.0");
        settings->flush();
    }
    setUserDict(GxDictionary::create());
    RHArray(getRequestPool()).removeAllObjects();
    RacingManager::get()->showOpenChallenges();
    Player::get()->setShallSaveSocialData(true);
}

// Friends

void FacebookManager::checkAllFriendsThatHaveAppInstalled() {
    // The flag says that the reply has come, not that the friends are there: each person still
    // needs lookups of his own. It is set on failure too, so that nobody waits forever.
    const auto onReply = [this](const RHDict& reply) {
        setHasReceivedFriendDic(true);
        for (GxDictionary* person : GxForeach<GxDictionary>(reply.getArray("data")))
            befriendPlayerOf(person);
    };
    FacebookRequest::createForGraphPath("me/friends", onReply, [this] { setHasReceivedFriendDic(true); });
}

// An id that belongs to no friend, or to one without a "social" record, comes back unchanged.
// Network ids can therefore be passed in as well.
std::string FacebookManager::userIdToFBID(const std::string& userId) const {
    const RHDict record = GameManager::get()->getFriendByID(userId);
    return record.hasObject("social") ? record.getDictionaryEx("social").getString("id") : userId;
}

// Translates the id just as isUserPictureLoaded and preloadUserImage do; if one of them didn't, it
// would look for the picture under another name.
GxSprite* FacebookManager::getUserPicture(const std::string& userId, const std::string& unused) {
    return SocialManager::getUserPicture(userIdToFBID(userId), unused);
}

bool FacebookManager::isUserPictureLoaded(const std::string& userId) const {
    return SocialManager::isUserPictureLoaded(userIdToFBID(userId));
}

void FacebookManager::preloadUserImage(const std::string& userId, const std::string& fileName, PictureCallback done) {
    const std::string socialId = userIdToFBID(userId);
    // Without a file name the picture is filed under the name made from the network id, not from
    // the id that was passed in.
    const std::string name = fileName.empty() ? getPictureName(socialId) : fileName;
    GxImageLoadQueue* downloads = GxImageLoadQueue::sharedQueue();
    if (downloads->isCached(name))
        return;
    const std::string url = GxSettings::get("facebook_graph_server", "https://graph.social.example") + '/' +
                            gxPercentEncode(socialId) + "/picture?height=128&width=128";
    // On success the texture is replaced before `done` runs, so the caller can draw the new
    // picture right away. On failure the textures stay as they are and `done` gets false.
    downloads->addImageToQueue(url, name, [done](bool success, const std::string& loaded) {
        if (success) {
            const std::string path = DiskDataManager::getEncryptedDocumentPath(loaded);
            GxTextureCache::get()->removeTextureForKey(path); // The file may have held another picture.
            GxTextureCache::get()->addImage(path);
        }
        if (done)
            done(success, loaded);
    });
}

// The network's dialogs

void FacebookManager::whenPermissionsAreAsked(std::function<void()> step) {
    // The step runs whatever the answer about the permissions is. Without a session it is dropped,
    // not kept for after the sign-in, so a share or an invitation has to be started again.
    if (isSessionValid())
        checkWritePermissions([step](bool) { step(); });
    else
        connect(true);
}

void FacebookManager::shareLink(const std::string& link, const std::string& picture, const std::string& text,
                                FlagCallback done) {
    // Captures copies, because the step runs after the permissions have been answered, when the
    // caller's strings may be gone.
    whenPermissionsAreAsked([=] {
        AJavaStaticMethod method(kJavaClass, "shareLinkJNI",
                                 "(Ljava/lang/String;Ljava/lang/String;Ljava/lang/String;J)V");
        method.callVoid(0, method.arg(link), method.arg(picture), method.arg(text), awaiting(done));
    });
}

void FacebookManager::inviteFriends(InviteCallback done) {
    whenPermissionsAreAsked(
        [done] { JavaObject::CallStaticMethod(kJavaClass, "inviteFriendsJNI", "(J)V", awaiting(done)); });
}

// The returned string is empty on all paths, so it tells nothing about success. With a session the
// request leaves once the permissions have been answered, whether they were granted or not.
std::string FacebookManager::sendRequest(const std::string& graphPath, const RHDict& request, const std::string&,
                                         const std::string&) {
    // The request reaches its receiver without the network too, so nobody is asked to sign in for it.
    if (graphPath != kRequestPath || !isSessionValid())
        return {};
    checkWritePermissions([this, request](bool) {
        AJavaStaticMethod method(kJavaClass, "sendRequestJNI",
                                 "(Ljava/lang/String;Lorg/json/JSONObject;Ljava/lang/String;)V");
        // "to" may hold a backend id, but the network knows its own ids, hence the translation.
        method.callVoid(0, method.arg(userIdToFBID(request.getString("to"))), method.argJsonObject(request),
                        method.arg(request.getString("actionType")));
    });
    return {};
}

// Counts the people invited by a dialog that wasn't canceled and whose "data" marks it as an
// invitation. A "to" of "a,b,c" adds 3, and the sum stops at the limit of its type instead of
// wrapping round.
void FacebookManager::checkInviteFriend(const std::string& result, const RHDict& dialog) {
    gxLog("result %s", result.c_str());
    if (result.find("canceled") == std::string::npos &&
        dialog.getString("data").find("isInvite") != std::string::npos) {
        const auto invited = static_cast<int>(StringUtils::split(dialog.getString("to"), ',').size());
        setFriendsInvited(gxSaturatedSum(getFriendsInvited(), invited));
    }
    gxLog("result string %s", result.c_str());
}
