#pragma once

#include <functional>
#include <string>

/// The push service: registers this device, and sends messages to other players' devices.
/// Settings: `push_server` ("https://host"), `push_app_id` and `push_rest_key`.
class OneSignalService {
public:
    static OneSignalService* get();

    /// After each login: ties the device to the player's backend id.
    void init();
    /// Empty until the service has registered the device.
    std::string getUserId();
    std::string getPushToken() const;
    bool isSubscribed() const;

    /// An empty heading isn't sent. `completion` is called once, on a later frame, and nothing is retried.
    void postNotification(const std::string& targetPlayerId, const std::string& heading, const std::string& message,
                          const std::string& campaignId, const std::string& deepLink,
                          std::function<void(bool)> completion);

private:
    std::string userId_;
};
