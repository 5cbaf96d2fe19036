#pragma once

#include "base/GxObject.h"

#include <string>

/// Takes the player to what an opened local or push notification was about. Main thread only.
class NotificationBridge : public GxObject {
public:
    static NotificationBridge* get();

    /// Replaces one that hasn't been handled yet.
    void setPendingNotification(const std::string& type) { pendingType_ = type; }
    /// Twice a second. A notification that started the game waits until start-up is complete.
    void handlePendingNotification(float seconds = 0);
    void parseUserType(const std::string& type);
    /// Opens the page of a gift that waits in the mail.
    void displayReward(const std::string& fileName);

private:
    NotificationBridge();

    std::string pendingType_;
    bool hasStarted_ = false;
};
