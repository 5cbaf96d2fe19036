#pragma once

#include "online/GameTypes.h"
#include "online/QVApplication.h"
#include "services/CashPurchaseService.h"
#include "services/GameManager.h"

#include <optional>

/// The player's account at the makers' backend.
/// Settings: `backend_server` ("https://host"), `backend_sandbox_server` and `backend_app_id`.
class QVManager : public GameManager, public CashPurchaseService, private tulvex::QVApplication {
public:
    using UserCallback = game::Callback<tulvex::QVUser*>;

    static QVManager* get();
    QVManager();

    bool initAccountService(FlagCallback callback = {}) override;
    bool isInitialized() const override;
    void fetchCurrentUser() override;
    /// One attempt. A player without an id is registered first.
    void tryToFetchCurrentUser(UserCallback callback);
    void registerNewUser(UserCallback callback);
    void displayPromptToLogin() override;

    void getSocialStatus(const std::string& socialId, AccountCallback callback) override;
    void linkAccount(const std::string& socialId, FlagCallback callback) override;
    /// For who has signed in and whose game has no social account yet.
    void linkAccountIfFree();
    void delinkAccount(AccountCallback callback) override;

    // Empty when the device has none.
    std::string getStoreId() const override;
    std::string getSocialToken() const override;
    std::string getDeviceId() const override;
    std::string getStoreKey() const override;
    std::string getStoreName() const;
    double getOnlineTime() const override;
    /// Null while nobody is logged in.
    tulvex::QVUser* getUser() const;

private:
    void startWhenFactoryStands();
    void fetchCurrencyRate();
    void welcome(tulvex::QVUser* user);
    void linkStoreAccountIfFree(tulvex::QVUser* user);
    void fetchReferalCode(tulvex::QVUser* user);

    // What the backend's client asks
    Identity getIdentity() const override;
    bool isConnected() const override;
    double parseDate(const std::string& text, const std::string& pattern) const override;
    void reportEvent(const std::string& name) override { logGameEvent(name); }
    void onProfileIdReceived() override;
    std::string getLoggedInUserId() const override { return currentUser_ ? getCurrentUserId() : std::string(); }
    void onReferalCodeAnswered() override { startToActivateReferalCode(); }
    void push(const std::string& userId, const std::string& message, const std::string& campaignId,
              const std::string& deeplink, std::function<void(bool)> callback) override;

    std::optional<double> uptimeAtConfiguration_;
    bool mayLogIn_ = false;
    bool isLoggingIn_ = false;
    /// Another login was asked for meanwhile, perhaps as somebody else.
    bool mustLogInAgain_ = false;
};
