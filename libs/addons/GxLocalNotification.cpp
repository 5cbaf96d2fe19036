#include "addons/GxLocalNotification.h"

#include "addons/AddonJavaClass.h"
#include "ext/StringUtils.h"
#include "platform/PlatformInterface.h"

namespace {

constexpr AddonJavaClass kManager{"com/tulvex/revhavengearmill/NotificationsManager", "NotificationsManager"};

} // namespace

std::unique_ptr<GxLocalNotification> GxLocalNotification::create(double delay, const std::string& alertText,
                                                                 Action action, const std::string& sound,
                                                                 const std::string& userDefinedType) {
    auto notification = std::make_unique<GxLocalNotification>();
    notification->delay_ = delay;
    notification->alertText_ = alertText;
    notification->action_ = action;
    notification->sound_ = sound;
    notification->userDefinedType_ = userDefinedType;
    return notification;
}

void GxLocalNotification::send() const {
    gxLog("System version %s, remove emoji", PlatformInterface::systemVersion().c_str());
    const JavaString text(StringUtils::removeEmoji(alertText_));
    kManager.call("addNotification", "(DZLjava/lang/String;Ljava/lang/String;Ljava/lang/String;)V", delay_, true,
                  text.data(), JavaString(userDefinedType_).data(), JavaString(sound_).data());
}

void GxLocalNotification::createAndSend(double delay, const std::string& alertText, Action action,
                                        const std::string& sound, const std::string& userDefinedType) {
    if (!isCorrectNotification(alertText)) {
        gxLog("Incorrect local notification %s", alertText.c_str());
        return;
    }
    gxLog("Create local notification: delay=%.2f, userDefinedType=%s, alertText=%s", delay, userDefinedType.c_str(),
          alertText.c_str());
    create(delay, alertText, action, sound, userDefinedType)->send();
}

void GxLocalNotification::createAndSendMissedYou(double delay, const std::string& alertText,
                                                 const std::string& userDefinedType) {
    createAndSend(delay, alertText, Action::Open, "liquid_shake.mp3", userDefinedType);
}

bool GxLocalNotification::isCorrectNotification(const std::string& alertText) {
    constexpr std::string_view kKeyPrefix = "notif";
    const bool isKey = alertText.size() == kKeyPrefix.size() + 1 && StringUtils::hasPrefix(alertText, kKeyPrefix) &&
                       alertText.back() >= '0' && alertText.back() <= '9';
    return !alertText.empty() && !isKey;
}

void GxLocalNotification::cancelAllWithType(const std::string& userDefinedType, const std::string& sound) {
    const JavaString empty(""), type(userDefinedType), soundFile(sound);
    if (AddonJavaClass::ranOutOfMemory(empty) || AddonJavaClass::ranOutOfMemory(type) ||
        AddonJavaClass::ranOutOfMemory(soundFile)) {
        gxLogTagged(GxLogPriority::Debug, kManager.logTag, "%s %d: OutOfMemoryError", __FILE_NAME__, __LINE__);
        return;
    }
    kManager.call("cancelByType", "(Ljava/lang/String;Ljava/lang/String;Ljava/lang/String;)V", empty.data(),
                  type.data(), soundFile.data());
}

void GxLocalNotification::increaseBadgeCount() {
    ++badgeCount_;
    updateBadgeCount();
}

void GxLocalNotification::decreaseBadgeCount() {
    --badgeCount_;
    updateBadgeCount();
}
