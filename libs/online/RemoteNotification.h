#pragma once

#include "online/QVApplication.h"

namespace game {

struct RemoteNotificationPayload {
    int kind = 0;
    std::string message;
};

/// Push notifications.
class RemoteNotification {
public:
    /// This backend has no such switch: pushes are always on.
    static void setRemoteNotificationsEnabled(bool enabled) {}

    static void sendToUserId(const std::string& userId, const RemoteNotificationPayload& payload,
                             std::function<void(bool)> callback, const std::string& campaignId,
                             const std::string& deeplink) {
        tulvex::QVApplication::get().push(userId, payload.message, campaignId, deeplink, std::move(callback));
    }
};

} // namespace game
