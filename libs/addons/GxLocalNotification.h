#pragma once

#include <memory>
#include <string>

/// A reminder that the device shows after a delay, also while the game is closed. Its type groups reminders for
/// cancelling, and tells the game which one the player opened.
class GxLocalNotification {
public:
    enum class Action { Open };

    static std::unique_ptr<GxLocalNotification> create(double delay, const std::string& alertText, Action action,
                                                       const std::string& sound, const std::string& userDefinedType);
    void send() const;

    /// Sends nothing for an incorrect text.
    static void createAndSend(double delay, const std::string& alertText, Action action, const std::string& sound,
                              const std::string& userDefinedType);
    static void createAndSendMissedYou(double delay, const std::string& alertText, const std::string& userDefinedType);
    /// False for the empty text and for "notif0" to "notif9", which are keys that weren't translated.
    static bool isCorrectNotification(const std::string& alertText);
    static void cancelAllWithType(const std::string& userDefinedType, const std::string& sound);

    static void increaseBadgeCount();
    static void decreaseBadgeCount();
    static int getBadgeCount() { return badgeCount_; }
    /// This platform shows no badge.
    static void updateBadgeCount() {}

private:
    static inline int badgeCount_ = 0;

    double delay_ = 0;
    std::string alertText_;
    Action action_ = Action::Open;
    std::string sound_;
    std::string userDefinedType_;
};
