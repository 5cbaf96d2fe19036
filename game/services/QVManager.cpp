/*
 * Logs the player in to the backend and starts what depends on it. The configuration comes first,
 * then startWhenFactoryStands opens the way for logins, and fetchCurrentUser repeats its attempt
 * until welcome receives a user. A device without a profile id is registered on the way. welcome
 * then sets off the friend code, the store link and the social connection, which go on by
 * themselves. Since replies come late, several of them check that the user is still the same, or
 * still unlinked, before they change anything.
 */
#include "services/QVManager.h"

#include "base/GxRandom.h"
#include "base/GxSafeName.h"
#include "base/GxSettings.h"
#include "base/GxText.h"
#include "events/EventManager.h"
#include "ext/GxAfter.h"
#include "online/MatchMaker.h"
#include "online/QVClient.h"
#include "online/QVUser.h"
#include "platform/OneSignalService.h"
#include "platform/PlatformInterface.h"
#include "platform/PlatformJava.h"
#include "player/CloudSave.h"
#include "player/Player.h"
#include "scene/GxDirector.h"
#include "services/QVBank.h"
#include "services/TrialSignIn.h"
#include "social/SocialManager.h"
#include "storage/DiskDataManager.h"
#include "storage/SharedManager.h"

using tulvex::QVClient;
using tulvex::QVResponse;
using tulvex::QVUser;

namespace {

constexpr float kSecondsBetweenLogins = 3;
constexpr float kSecondsBetweenRateRequests = 20;
constexpr float kSecondsBetweenCodeRequests = 30;
constexpr float kSecondsBetweenLinkRequests = 30;
constexpr const char* kFormerSaveFile = "MBSaveData.dat";

std::string configurationUrl() {
    // Reserved names: without a setting, nothing is sent to a server that isn't ours.
    const std::string server = Player::get() && Player::get()->isSandbox()
                                   ? GxSettings::get("backend_sandbox_server", "https://meta-dev.tulvex.example")
                                   : GxSettings::get("backend_server", "https://meta.tulvex.example");
    return server + "/api/application/" + gxPercentEncode(GxSettings::get("backend_app_id")) + "/configuration";
}

std::string askActivity(const char* method) {
    // The JNI signature stands for no arguments and a String result, so only such static methods
    // of the activity can be named here.
    return PlatformJava::askTwice([method] {
        return JavaObject::CallStaticStringMethod(PlatformJava::kActivityClass, method, "()Ljava/lang/String;");
    });
}

// A nickname in the former save file wins. Otherwise the remainder keeps the number within nine
// digits, and the format pads it: 42 becomes gamer000000042.
std::string nameForNewPlayer() {
    const RHDict former =
        DiskDataManager::deserializeDictFromEncryptedXML(DiskDataManager::getEncryptedDocumentPath(kFormerSaveFile));
    const std::string nickname = former.getString("currentUserNickname");
    return nickname.empty() ? gxFormat("gamer%09d", static_cast<int>(gxRandom() % 1'000'000'000)) : nickname;
}

void askWhoHasSocialAccount(const std::string& socialId, QVUser::LinkCallback callback) {
    QVUser::askWhoHas("facebook", "facebookIds", socialId, std::move(callback));
}

} // namespace

QVManager* QVManager::get() {
    return SharedManager<QVManager>::get();
}

QVManager::QVManager() {
    tags_ = {/*friendType*/ "qv", /*playingFriends*/ "QV", /*buildPrefix*/ "MB", /*savePrefix*/ "QV"};
}

// Starting

bool QVManager::initAccountService(FlagCallback) {
    onStartLogin();
    gxLog("initAccountService...");
    // Once the client stands, another call only asks for a new login. True means that the start is
    // under way, not that he is logged in.
    if (isInitialized()) {
        fetchCurrentUser();
        return true;
    }
    QVClient::create(configurationUrl(), [this] {
        // Noted as the configuration arrives, because getOnlineTime adds to the server's time what
        // has passed since this moment.
        uptimeAtConfiguration_ = PlatformInterface::getSystemUptime();
        schedule(&QVManager::startWhenFactoryStands);
    });
    return true;
}

bool QVManager::isInitialized() const {
    return QVClient::isInitialized();
}

/// Earlier, loading would overwrite gifts and goods, and the empty game would give way to an older cloud save. Once the
/// factory's scene has come, the player may be anywhere.
void QVManager::startWhenFactoryStands() {
    const bool isSceneToCome = GxDirector::get()->getRunningScene() != GxDirector::get()->getComingScene();
    if (isSceneToCome || !Player::get() || !Player::get()->isStartUpComplete())
        return;
    unschedule(&QVManager::startWhenFactoryStands);
    // Has to be set before fetchCurrentUser, which otherwise returns without doing anything.
    mayLogIn_ = true;
    fetchCurrentUser();
    fetchCurrencyRate();
    getPendingTransactionMgr().dateOldPayments();
    tulvex::QVBank::retrieveUncompletedPurchases();
}

/// Nothing can be bought without them.
void QVManager::fetchCurrencyRate() {
    tulvex::QVBank::fetchCurrencyRate([this](bool, const RHDict& rates) {
        // The rates decide, not the success flag: after a failure, rates from an earlier reply are
        // good enough and no further request is scheduled.
        if (rates.isNull())
            scheduleOnce(&QVManager::fetchCurrencyRate, kSecondsBetweenRateRequests);
    });
}

/// By the uptime, since a clock that is set would end events before their time, and bring prizes.
double QVManager::getOnlineTime() const {
    // Until the configuration has come, or when it bears no time, the device's clock has to do.
    // Otherwise a server time of 1000 that came at uptime 50 gives 1030 at uptime 80.
    if (!uptimeAtConfiguration_ || QVClient::get()->getConfigurationTime() <= 0)
        return PlatformInterface::getCurrentTime();
    return QVClient::get()->getConfigurationTime() + PlatformInterface::getSystemUptime() - *uptimeAtConfiguration_;
}

// Logging in

void QVManager::fetchCurrentUser() {
    // Only one login runs at a time. A call during it isn't lost: it leaves this mark, and the
    // reply then starts a new login instead of using its result. A call at any other time clears
    // the mark.
    mustLogInAgain_ = isLoggingIn_;
    if (!mayLogIn_ || isLoggingIn_)
        return;
    isLoggingIn_ = true;
    // Takes off a retry that is still waiting, or it would start a second login after this one.
    unschedule(&QVManager::fetchCurrentUser);
    tryToFetchCurrentUser([this](bool success, game::Error*, QVUser* user) {
        // Must come before the call below, which would otherwise take this finished login for a
        // running one, set the mark again and return.
        isLoggingIn_ = false;
        if (mustLogInAgain_)
            fetchCurrentUser();
        else if (success && user)
            welcome(user);
        else
            scheduleOnce(&QVManager::fetchCurrentUser, kSecondsBetweenLogins);
    });
}

// Asks for a session with the known id. When there is no valid id, it registers a profile, keeps
// its id and calls itself once more, so that the new profile gets its session in the same way.
void QVManager::tryToFetchCurrentUser(UserCallback callback) {
    const auto afterRegistration = [this, callback](bool success, game::Error*, QVUser* user) {
        if (!isCurrentUserValid())
            setCurrentUserId(user->uid()); // Also after a failure, or the next attempt would register him again.
        if (!success)
            return callback(false, nullptr, nullptr);
        getMatchMaker()->updateMyMatchMakingProperties();
        tryToFetchCurrentUser(callback);
    };
    const auto afterSession = [=](bool success, game::Error* error, QVUser* user, const std::string& token) {
        if (success && user) {
            gxLog("getUserAndCreateSession sucess");
            // The token is set before the callback, because welcome sends further requests to the
            // backend at once.
            QVClient::get()->setSessionToken(token);
            callback(true, error, user);
            getMatchMaker()->updateMyMatchMakingProperties();
        } else if (!isCurrentUserValid()) {
            // Only a device without a valid id is registered. With one, the failure is just
            // reported and fetchCurrentUser tries again later; registering here would give him a
            // second profile whenever the connection fails.
            registerNewUser(afterRegistration);
        } else {
            if (isConnected())
                logGameEvent("LOGIN_FAILED");
            callback(false, nullptr, nullptr);
        }
    };
    QVUser::getUserAndCreateSession(getCurrentUserId(), afterSession);
}

void QVManager::registerNewUser(UserCallback callback) {
    const RHDict record = RHDict::create();
    record.setString("username", nameForNewPlayer());
    record.setString(getStoreKey(), getStoreId());
    record.setArray("deviceIds", GxArray::create({GxString::create(getDeviceId())}));
    const GxPointer<QVUser> user = QVUser::create(record);
    // The closure keeps the user alive until the reply, and passes it on after a failure too,
    // since afterRegistration reads its id in both cases.
    user->registerUser([user, callback](bool success, game::Error* error) { callback(success, error, user); });
}

void QVManager::welcome(QVUser* user) {
    gxLog("fetchCurrentUser success with QVID : %s", user->uid().c_str());
    logGameEvent("LOGIN_SUCCESS");
    // Set before the requests below, because fetchReferalCode drops a reply whose user isn't the
    // current one.
    currentUser_ = user;
    setCurrentUserId(user->uid());
    onSuccessLogin();

    fetchReferalCode(user);
    activateReferalCodeIfMissing();
    if (user->getStoreId().empty())
        linkStoreAccountIfFree(user);
    if (user->addDeviceId(getDeviceId()))
        user->updateUser({});
    TrialSignIn::endLeftover();
    if (Player::get()->shallConnectToSocialPlatform())
        SocialManager::get()->connect(false);
    Player::get()->setShallSaveSocialData(true);
}

/// On a borrowed device it stays with the owner's profile, which a new installation finds by it.
void QVManager::linkStoreAccountIfFree(QVUser* user) {
    QVUser::askWhoHasStoreAccount([this, user = GxPointer(user)](bool answered, const std::string& holderId) {
        // No answer counts like a taken account: nothing is changed, and a later login may ask
        // again.
        if (!answered || !holderId.empty())
            return;
        // Set first, since updateUser sends the profile as it stands, and taken back on failure.
        // Otherwise the profile would seem linked, and welcome wouldn't try again.
        user->setStoreId(getStoreId());
        user->updateUser([user](bool success, game::Error*) {
            if (!success)
                user->setStoreId("");
        });
    });
}

/// Again and again until it has come.
void QVManager::fetchReferalCode(QVUser* user) {
    // Each round checks that its user is still the current one. After a login has brought another
    // user object, the old chain ends and the one that welcome started goes on alone.
    const auto askAgain = [this, user = GxPointer(user)] {
        gxAfter(this, kSecondsBetweenCodeRequests, [this, user] {
            if (user == getUser())
                fetchReferalCode(user);
        });
    };
    const auto onReply = [this, askAgain, user = GxPointer(user)](QVResponse* response) {
        if (user != getUser())
            return;
        if (!response->isSuccessful())
            return askAgain();
        // A successful reply may hold no code, which means that he has none yet. One is registered
        // then, and only a failure of that leads to another round.
        const std::string code = RHDict(response->getData()).getString("code");
        if (!code.empty())
            return user->setReferalCode(code);
        user->registerReferalCode([askAgain](bool success, game::Error*) {
            if (!success)
                askAgain();
        });
    };
    QVClient::sendToService("friend-codes", "?profileId=" + gxPercentEncode(user->uid()), GxHttpMethod::Get, onReply);
}

void QVManager::displayPromptToLogin() {
    EventManager::get()->displayCustomOffer("loginPlaynet");
}

QVUser* QVManager::getUser() const {
    return static_cast<QVUser*>(getCurrentUser());
}

// Links

void QVManager::getSocialStatus(const std::string& socialId, AccountCallback callback) {
    const GxPointer<QVUser> user = getUser();
    if (!user)
        return callback(false, "", "");
    askWhoHasSocialAccount(socialId, [user, callback](bool answered, const std::string& holderId) {
        // His own linked id goes along with the holder's, so that the caller can tell his own link
        // from someone else's. It is read when the reply comes, not when the question is sent.
        callback(answered, user->facebookId(), holderId);
    });
}

void QVManager::linkAccount(const std::string& socialId, FlagCallback callback) {
    const GxPointer<QVUser> user = getUser();
    if (!user)
        return callback(false);
    // Kept so that a failed update puts the former link back, and the profile doesn't claim one
    // that the backend hasn't confirmed.
    const std::string formerId = user->facebookId();
    user->setFacebookId(socialId);
    user->updateUser([user, formerId, callback](bool success, game::Error*) {
        if (!success)
            user->setFacebookId(formerId);
        callback(success);
    });
}

/// Again and again until it is linked, or known to be another's.
void QVManager::linkAccountIfFree() {
    const std::string socialId = SocialManager::get()->getPlayerID();
    if (!getUser() || socialId.empty())
        return;
    if (getUser()->facebookId() == socialId && CloudSave::lastCompared().isNull())
        return CloudSave::backUpFirstTime(); // He may have signed in before there was anything to save.
    // A profile that is linked to another social account is left as it is.
    if (!getUser()->facebookId().empty())
        return;
    // A retry runs the whole method again and so reads the social id afresh. If he has signed out
    // by then, it ends there.
    const auto tryAgain = [this] { scheduleOnce(&QVManager::linkAccountIfFree, kSecondsBetweenLinkRequests); };
    askWhoHasSocialAccount(socialId, [this, socialId, tryAgain](bool answered, const std::string& holderId) {
        if (!answered)
            return tryAgain();
        // Checked once more, since the user may have gone or been linked while the question was
        // under way.
        if (!holderId.empty() || !getUser() || !getUser()->facebookId().empty())
            return;
        linkAccount(socialId, [tryAgain](bool success) { success ? CloudSave::backUpQuietly() : tryAgain(); });
    });
}

void QVManager::delinkAccount(AccountCallback callback) {
    // The uptime is noted when the configuration arrives, so without it there is no client to send
    // with yet.
    if (!uptimeAtConfiguration_)
        return callback(false, "", "");
    // The id is encoded because it is a part of the path, where a slash in it would make another
    // path.
    const std::string path = "/links/" + getStoreName() + '/' + gxPercentEncode(getStoreId());
    QVClient::sendToService("users", path, GxHttpMethod::Delete,
                            [callback](QVResponse* response) { callback(response->isSuccessful(), "", ""); });
}

// The device

std::string QVManager::getStoreId() const {
    return askActivity("getUserId");
}

std::string QVManager::getSocialToken() const {
    // When the session isn't valid, the caller gets an empty text rather than a stale token.
    return SocialManager::get()->isSessionValid() ? SocialManager::get()->getAccessToken() : "";
}

std::string QVManager::getDeviceId() const {
    return askActivity("getDeviceId");
}

std::string QVManager::getStoreKey() const {
    return QVUser::kStoreKey;
}

std::string QVManager::getStoreName() const {
    return QVUser::kStoreName;
}

QVManager::Identity QVManager::getIdentity() const {
    return {PlatformInterface::platformName(), PlatformInterface::systemVersion(),
            PlatformInterface::appVersionString(), PlatformInterface::appVersionCodeString()};
}

bool QVManager::isConnected() const {
    return PlatformInterface::isConnectedToNet();
}

double QVManager::parseDate(const std::string& text, const std::string& pattern) const {
    return PlatformInterface::dateFromString(text, pattern);
}

// Opens the saving of the player's data, as welcome does for the social data.
void QVManager::onProfileIdReceived() {
    Player::get()->setShallSavePlayerData(true);
}

void QVManager::push(const std::string& userId, const std::string& message, const std::string& campaignId,
                     const std::string& deeplink, std::function<void(bool)> callback) {
    OneSignalService::get()->postNotification(userId, "", message, campaignId, deeplink, std::move(callback));
}
