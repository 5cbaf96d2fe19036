#pragma once

#include "ext/RHArray.h"
#include "online/GameTypes.h"
#include "online/SocialUser.h"

namespace tulvex {

/// A player's record at the backend, and the requests that make, change and find such records.
/// Settings: `backend_salt` and `backend_registration_text`, which the backend must share.
class QVUser : public game::User {
public:
    static constexpr const char* kStoreKey = "googleId";
    static constexpr const char* kStoreName = "google";
    /// Of a name or a picture's address, in bytes. Anybody can write his own, and a friend's are in each save.
    static constexpr std::size_t kLongestText = 1000;

    using LinkCallback = std::function<void(bool success, const std::string& profileId)>;

    /// Null for null.
    static QVUser* create(GxDictionary* record);
    bool init(GxDictionary* record);

    // The record
    std::string uid() const override { return profileId_; }
    std::string nickname() const override { return username_; }
    void setNickname(const std::string& name) override { username_ = name; }
    std::string thumbnailUrl() const override { return pictureUrl_; }
    void setThumbnailUrl(const std::string& url) override { pictureUrl_ = url; }
    std::string referalCode() const override { return referalCode_; }
    void setReferalCode(const std::string& code) override { referalCode_ = code; }
    int grade() const override { return 0; }
    game::SocialUser* getSocialUser() const override { return socialUser_; }
    void setSocialUser(game::SocialUser* user) override { socialUser_ = user; }
    std::string facebookId() const { return facebookId_; }
    void setFacebookId(const std::string& id) { facebookId_ = id; }
    std::string getStoreId() const { return storeId_; }
    void setStoreId(const std::string& id) { storeId_ = id; }
    void setPassword(const std::string& password) { password_ = password; }
    /// False when it was there already.
    bool addDeviceId(const std::string& id);
    static std::string generatePasswordForUser(const std::string& text);

    // Requests of this user. Here the callback may be empty.
    /// Gets the user his id, password and referral code. An id that has come stays, also when the rest fails.
    void registerUser(game::Callback<> callback);
    void registerReferalCode(game::Callback<> callback);
    void updateUser(game::Callback<> callback) override;
    void resetPassword(game::Callback<> callback) { resetPasswordforId(profileId_, std::move(callback)); }
    static void resetPasswordforId(const std::string& profileId, game::Callback<> callback);

    /// The login, by the id, by the device's store account, or by both. The answer has the session's token.
    static void getUserAndCreateSession(const std::string& profileId,
                                        game::Callback<QVUser*, const std::string&> callback);

    // Look-ups
    static void getUser(const std::string& profileId, game::Callback<QVUser*> callback);
    /// Each id is followed by a comma.
    static void getUsers(const std::string& ids, game::Callback<GxArray*> callback);
    static void getUsers(GxArray* ids, game::Callback<GxArray*> callback);
    static void fetchUserWithFriendCode(const std::string& code, game::Callback<QVUser*> callback);
    /// The profile that an outside account is linked to.
    static void fetchLinkedUser(const std::string& domain, const std::string& key, const std::string& value,
                                LinkCallback callback);
    /// The same, but it also tells a free account from a lost question: that one isn't answered.
    static void askWhoHas(const std::string& domain, const std::string& key, const std::string& value,
                          LinkCallback callback);
    static void askWhoHasStoreAccount(LinkCallback callback);
    static void fetchUserWithStoreId(LinkCallback callback);

private:
    void finishRegistration(game::Callback<> callback);

    std::string profileId_;
    std::string referalCode_;
    std::string username_;
    std::string password_;
    std::string facebookId_;
    std::string pictureUrl_;
    std::string storeId_;
    RHArray deviceIds_;
    GxPointer<game::SocialUser> socialUser_;
};

} // namespace tulvex
