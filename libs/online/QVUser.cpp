/*
 * Turns backend records into users and sends the requests that register, change, log in and find
 * them. Registration is a chain: registerUser() gets the id, resetPassword() follows, then
 * registerReferalCode(), and each step starts in the reply to the one before. Its lambdas hold a
 * GxPointer to the user, so he lives until the last reply. Login gathers credentials from the id,
 * the store account, the device and the social token, and answers with a new user and the
 * session's token. The look-ups of linked accounts all go through askWhoHas().
 */
#include "online/QVUser.h"

#include "base/GxSafeName.h"
#include "base/GxSettings.h"
#include "base/GxText.h"
#include "ext/GxForeach.h"
#include "online/QVApplication.h"
#include "online/QVClient.h"

#include <openssl/evp.h>

// The conversion to the base class needs the full definition of QVUser, which is included here.
game::User* game::User::create(tulvex::QVUser* user) {
    return user;
}

namespace tulvex {
namespace {

constexpr const char* kUsers = "users";
constexpr const char* kFriendCodes = "friend-codes";

std::string pathOf(const std::string& profileId) {
    return '/' + gxPercentEncode(profileId);
}

std::string textIn(const QVResponse* response, const char* key) {
    return RHDict(response->getData()).getString(key);
}

void report(const game::Callback<>& callback, bool success) {
    if (callback)
        callback(success, nullptr);
}

// Passes on the reply's flag alone; its error code and message are dropped.
QVClient::Callback reportingFlagTo(game::Callback<> callback) {
    return [callback](QVResponse* response) { report(callback, response->isSuccessful()); };
}

void addCredential(GxArray* credentials, const char* domain, const std::string& identifier, const std::string& auth) {
    const RHDict credential = RHDict::create();
    credential.setString("domain", domain);
    credential.setString("identifier", identifier);
    credential.setString("auth", auth);
    credential.setString("password", "");
    credentials->addObject(credential);
}

// An empty identifier adds nothing, so an empty array tells the login that it has nothing to go
// by. The password is derived from the identifier, so it differs from domain to domain.
void addIfKnown(GxArray* credentials, const char* domain, const std::string& identifier) {
    if (!identifier.empty())
        addCredential(credentials, domain, identifier, QVUser::generatePasswordForUser(identifier));
}

/// Older versions stored a mail address in its place.
std::string storeIdOf(const RHDict& record) {
    const std::string stored = record.getString(QVUser::kStoreKey);
    // A mail address reads as no store id, and updateUser() then leaves the field out.
    return stored.find('@') == std::string::npos ? stored : "";
}

} // namespace

QVUser* QVUser::create(GxDictionary* record) {
    return gxCreate<QVUser>(record);
}

bool QVUser::init(GxDictionary* dictionary) {
    if (!dictionary) {
        gxLog("User not created, data null");
        return false;
    }
    const RHDict record = dictionary;
    // Cutting comes first, so the second step has at most kLongestText bytes to work on.
    username_ = gxToOneLine(gxCutText(record.getString("username"), kLongestText));
    pictureUrl_ = gxCutText(record.getString("pictureUrl"), kLongestText);
    profileId_ = record.getString("profileId");
    facebookId_ = record.getString("facebookId");
    deviceIds_ = record.getArrayEx("deviceIds");
    storeId_ = storeIdOf(record);
    // Derived from the id, so this must come after profileId_ is read.
    password_ = generatePasswordForUser(profileId_);
    return true;
}

// Compares with each stored id first, so a repeated call leaves the list as it was.
bool QVUser::addDeviceId(const std::string& id) {
    for (int index = 0; index < deviceIds_.count(); ++index) {
        if (deviceIds_.getStringAt(index)->getText() == id)
            return false;
    }
    deviceIds_.addObject(GxString::create(id));
    return true;
}

// Takes the MD5 digest of the text followed by the salt and writes it as 32 hex digits. The same
// text and salt give the same password each time, so it can be made anew from an id wherever it is
// needed. A change to the salt, the order or the format changes every password and must be matched
// by the backend.
std::string QVUser::generatePasswordForUser(const std::string& text) {
    const std::string salted = text + GxSettings::get("backend_salt");
    // An MD5 digest has 16 bytes, so it fills this buffer exactly.
    unsigned char digest[16];
    EVP_Digest(salted.data(), salted.size(), digest, nullptr, EVP_md5(), nullptr);
    std::string password;
    // The leading zero must stay: byte 10 becomes "0a", not "a".
    for (const unsigned char byte : digest)
        password += gxFormat("%02x", byte);
    return password;
}

// Requests of this user

void QVUser::registerUser(game::Callback<> callback) {
    const RHDict body = RHDict::create();
    body.setString("username", username_);
    body.setString("pictureUrl", pictureUrl_);
    body.setArray("deviceIds", deviceIds_);
    // There is no id yet to derive a password from, so a text shared with the backend takes its
    // place until finishRegistration() has it reset.
    body.setString("password", generatePasswordForUser(GxSettings::get("backend_registration_text")));
    body.setString(kStoreKey, QVApplication::get().getStoreId());

    const auto onReply = [self = GxPointer(this), callback](QVResponse* response) {
        // The id must be set before the two calls below: finishRegistration() judges by it, and
        // the application can read it when told. A failed reply empties it, and the application is
        // told then too.
        self->profileId_ = response->isSuccessful() ? textIn(response, "profileId") : "";
        QVApplication::get().onProfileIdReceived();
        self->finishRegistration(callback);
    };
    QVClient::sendToService(kUsers, "", GxHttpMethod::Post, onReply, body);
}

void QVUser::finishRegistration(game::Callback<> callback) {
    // Both outcomes end here, so each callback is preceded by its event.
    const auto end = [callback](bool success) {
        QVApplication::get().reportEvent(success ? "REGISTER_SUCCESS" : "REGISTER_FAILED");
        report(callback, success);
    };
    if (profileId_.empty())
        return end(false);
    // A failed reset fails the registration, though the id stays. The referral code decides
    // nothing: its flag is ignored and the end is a success either way.
    resetPassword([self = GxPointer(this), end](bool success, game::Error*) {
        if (!success)
            return end(false);
        self->registerReferalCode([end](bool, game::Error*) { end(true); }); // A later login asks again.
    });
}

void QVUser::registerReferalCode(game::Callback<> callback) {
    const RHDict body = RHDict::create();
    body.setString("profileId", profileId_);
    const auto onReply = [self = GxPointer(this), callback](QVResponse* response) {
        // Success means that a code has come, whatever the reply's own flag says. The application
        // is told after the callback, and also when there is no code.
        self->referalCode_ = textIn(response, "code");
        report(callback, !self->referalCode_.empty());
        QVApplication::get().onReferalCodeAnswered();
    };
    QVClient::sendToService(kFriendCodes, "", GxHttpMethod::Post, onReply, body);
}

void QVUser::updateUser(game::Callback<> callback) {
    const RHDict body = RHDict::create();
    body.setString("profileId", profileId_);
    body.setString("username", username_);
    body.setString("pictureUrl", pictureUrl_);
    // Left out when empty, as is the store id below. Emptying either one in the user therefore
    // doesn't reach the backend through this request.
    if (!facebookId_.empty())
        body.setString("facebookId", facebookId_);
    body.setString("password", password_);
    if (!storeId_.empty())
        body.setString(kStoreKey, storeId_);
    body.setArray("deviceIds", deviceIds_);
    QVClient::sendToService(kUsers, pathOf(profileId_), GxHttpMethod::Put, reportingFlagTo(callback), body);
}

void QVUser::resetPasswordforId(const std::string& profileId, game::Callback<> callback) {
    QVClient::sendToService(kUsers, pathOf(profileId) + "/resetPassword", GxHttpMethod::Post,
                            reportingFlagTo(callback));
}

// Sends up to four credentials in one request, in the order profile, store, device, social
// network. The callback must not be empty.
void QVUser::getUserAndCreateSession(const std::string& profileId,
                                     game::Callback<QVUser*, const std::string&> callback) {
    GxArray* credentials = GxArray::create();
    addIfKnown(credentials, "profile", profileId);
    addIfKnown(credentials, kStoreName, QVApplication::get().getStoreId());
    // This check must stay above the next two additions. A device id or a social token goes along
    // with a profile id or store account but doesn't start a login by itself.
    if (credentials->isEmpty())
        return callback(false, nullptr, nullptr, "");
    addIfKnown(credentials, "device", QVApplication::get().getDeviceId()); // The store account can change.
    // On a borrowed device, only this shows that the profile is his. The token itself says whose it is.
    if (const std::string token = QVApplication::get().getSocialToken(); !token.empty())
        addCredential(credentials, "facebook", "", token);
    // QVClient::get() is used below, so this comes first. Without a client the callback isn't
    // called.
    if (!QVClient::isInitialized())
        return;

    const RHDict body = RHDict::create();
    body.setString("appId", QVClient::get()->getApplicationId());
    body.setString("appVersion", QVApplication::get().getIdentity().version);
    body.setArray("domainsCredentials", credentials);
    // The credentials hold passwords and perhaps the social token, so the log may get the masked
    // form but not body.
    const RHDict masked = QVClient::withoutSecrets(body);
    gxLog("try to login with credentials %s", masked.getArrayEx("domainsCredentials").prettyPrint().c_str());

    const auto onReply = [callback](QVResponse* response) {
        const RHDict profile = RHDict(response->getData()).getDictionary("profile");
        // The flag alone isn't enough: a profile without an id also counts as a failed login.
        if (!response->isSuccessful() || profile.getString("profileId").empty())
            return callback(false, nullptr, nullptr, "");
        callback(true, nullptr, create(profile), textIn(response, "token"));
    };
    QVClient::sendToService(kUsers, "/session/auto", GxHttpMethod::Post, onReply, body);
}

// Look-ups

void QVUser::getUser(const std::string& profileId, game::Callback<QVUser*> callback) {
    QVClient::sendToService(kUsers, pathOf(profileId), GxHttpMethod::Get, [callback](QVResponse* response) {
        // Callers must go by the flag, not by the pointer. An error response carries an empty
        // dictionary, from which create() makes a blank user, so a non-null user can come with
        // false.
        callback(response->isSuccessful() && response->getData(), nullptr, create(response->getData()));
    });
}

void QVUser::getUsers(const std::string& ids, game::Callback<GxArray*> callback) {
    // The comma is named to the encoder because it separates the ids.
    const std::string path = "?profileIds=" + gxPercentEncode(ids, ",");
    QVClient::sendToService(kUsers, path, GxHttpMethod::Get, [callback](QVResponse* response) {
        GxArray* users = GxArray::create();
        const RHArray records = response->getArrayData();
        for (int index = 0; index < records.count(); ++index) {
            // Entries that aren't dictionaries are skipped, so the list can be shorter than the
            // ids asked for. Match the users by uid(), not by index.
            if (GxDictionary* record = records.getDictionaryAt(index))
                users->addObject(create(record));
        }
        callback(response->isSuccessful(), nullptr, users);
    });
}

void QVUser::getUsers(GxArray* ids, game::Callback<GxArray*> callback) {
    std::string text;
    // The last id gets its comma too: 12 and 34 become "12,34,". An empty array gives an empty
    // text, and the request is still sent.
    for (const GxString* id : GxForeach<GxString>(ids))
        text += id->getText() + ',';
    getUsers(text, std::move(callback));
}

// Takes two requests, from the code to the profile id and from there to the record. After a
// successful first reply, getUser() takes over the callback and its result is the final one.
void QVUser::fetchUserWithFriendCode(const std::string& code, game::Callback<QVUser*> callback) {
    const std::string path = "?code=" + gxPercentEncode(code);
    QVClient::sendToService(kFriendCodes, path, GxHttpMethod::Get, [callback](QVResponse* response) {
        if (response->isSuccessful())
            getUser(textIn(response, "profileId"), callback);
        else
            callback(false, nullptr, nullptr);
    });
}

// The reply names the profile under the value that was asked for. With "google", "googleIds" and
// "123" the path is "/google/links?googleIds=123", and the id is read from the field "123". True
// with an empty id means a free account. Domain and key go into the path unencoded.
void QVUser::askWhoHas(const std::string& domain, const std::string& key, const std::string& value,
                       LinkCallback callback) {
    const std::string path = '/' + domain + "/links?" + key + '=' + gxPercentEncode(value);
    QVClient::sendToService(kUsers, path, GxHttpMethod::Get, [value, callback](QVResponse* response) {
        callback(response->isSuccessful(), textIn(response, value.c_str()));
    });
}

void QVUser::fetchLinkedUser(const std::string& domain, const std::string& key, const std::string& value,
                             LinkCallback callback) {
    askWhoHas(domain, key, value, [callback](bool answered, const std::string& profileId) {
        // Folds two cases into false: no successful reply, and a reply that names no profile.
        const bool isLinked = answered && !profileId.empty();
        callback(isLinked, isLinked ? profileId : "");
    });
}

void QVUser::askWhoHasStoreAccount(LinkCallback callback) {
    const std::string storeId = QVApplication::get().getStoreId();
    // Without a store account there is nothing to ask, so false comes at once, before this
    // returns.
    if (storeId.empty())
        return callback(false, "");
    // The query wants the plural, so "googleId" becomes "googleIds".
    askWhoHas(kStoreName, std::string(kStoreKey) + 's', storeId, std::move(callback));
}

void QVUser::fetchUserWithStoreId(LinkCallback callback) {
    // Drops the first flag, so a free account and an unsuccessful reply look the same here. Use
    // askWhoHasStoreAccount() to tell them apart.
    askWhoHasStoreAccount([callback](bool, const std::string& profileId) { callback(!profileId.empty(), profileId); });
}

} // namespace tulvex
