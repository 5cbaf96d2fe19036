#pragma once

namespace game {

/// Push notifications.
class RemoteNotification {
public:
    /// This backend has no such switch: pushes are always on.
    static void setRemoteNotificationsEnabled(bool enabled) {}
};

} // namespace game
