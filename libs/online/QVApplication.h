#pragma once

#include <functional>
#include <string>

namespace tulvex {

/// What the backend's client needs of the application and its device. The last one that was made answers.
class QVApplication {
public:
    struct Identity {
        std::string platform, systemVersion, version, versionCode;
    };

    static QVApplication& get() { return *instance_; }

    virtual Identity getIdentity() const = 0;
    virtual bool isConnected() const = 0;
    virtual double parseDate(const std::string& text, const std::string& pattern) const = 0;
    /// The device's store account; empty when it has none.
    virtual std::string getStoreId() const = 0;
    virtual std::string getDeviceId() const = 0;
    /// Proves the social account that is signed in; empty without one.
    virtual std::string getSocialToken() const = 0;
    /// Empty until a login has succeeded.
    virtual std::string getLoggedInUserId() const = 0;

    virtual void reportEvent(const std::string& name) = 0;
    virtual void onProfileIdReceived() = 0;
    virtual void onReferalCodeAnswered() = 0;
    virtual void push(const std::string& userId, const std::string& message, const std::string& campaignId,
                      const std::string& deeplink, std::function<void(bool)> callback) = 0;

protected:
    QVApplication() { instance_ = this; }
    virtual ~QVApplication() = default;

private:
    static inline QVApplication* instance_ = nullptr;
};

} // namespace tulvex
