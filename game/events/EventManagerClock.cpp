/*
 * Counts the time spent in the game and runs the checks that depend on it. Each call of
 * updateSessionLengthOfPlay adds one second to either play or menu time, and the built-in events,
 * the lock checks, the welcome kit and the game quarter are derived from these totals.
 * makeAllCheck does its work only on GUI level 0, so nothing it announces is started from within a
 * menu.
 */
#include "events/EventManager.h"

#include "base/GxNumbers.h"
#include "events/OnlineEventWindow.h"
#include "ext/GxForeach.h"
#include "ext/StringUtils.h"
#include "platform/PlatformInterface.h"
#include "player/Player.h"
#include "products/CarLockManager.h"
#include "ui/GuiInfo.h"
#include "ui/Notices.h"

namespace {

constexpr int kSecondsBetweenLockChecks = 4;
constexpr int kSecondsPerQuarter = 900;

constexpr const char* kWelcomeKit = "welcomeKitOffer";
constexpr double kWelcomeKitFrom = 720;
constexpr double kWelcomeKitUntil = 1200;

/// Each page with "forceOpen" opens by itself until the player has seen it, whatever he was doing when it arrived.
void announceForcedPages(EventManager& events) {
    if (!Player::get()->isTutorialFinished("carIsReadyToSale"))
        return;
    const auto isUnseen = [](const RHDict& event) {
        return !event.isNull() && !event.hasObject(OnlineEventWindow::kSeenKey);
    };
    for (const RHDict event : GxForeach<GxDictionary>(events.getAllCustomEvent())) {
        if (!event.hasObject("forceOpen") || !isUnseen(event) || !events.canBeShown(event))
            continue;
        // Only the name is kept, and the event is looked up again on use. If it was erased
        // meanwhile, the lookup gives null, isUnseen is false and the page isn't wanted any more.
        const auto find = [&events, name = EventManager::identifierOf(event)] {
            return events.getEventForIdentifier(name);
        };
        // Returns null because displayCurrentOnlineEvent hands the window to the player itself.
        const auto open = [&events, find] {
            events.setCurrentOnlineEvent(find());
            events.displayCurrentOnlineEvent();
            return nullptr;
        };
        Notices::add({"event " + EventManager::identifierOf(event), open, [=] { return isUnseen(find()); }});
    }
}

} // namespace

void EventManager::makeAllCheck() {
    if (!GuiInfo::isOnGuiLevel(0))
        return;
    // The field is reset to 0 before the call, so one upgrade is announced once.
    if (mustMakeCarStageKitUpgrade_ != 0)
        makeStageKitUnlock(std::exchange(mustMakeCarStageKitUpgrade_, 0));
    checkNewProducts();
    announceForcedPages(*this);
    makeOwedZombieAttack();
    if (!Player::get()->isRunningTutorial())
        checkBuiltInEvents();
    // True at 120 and 124 seconds but not in between, so it relies on the time moving on between
    // checks.
    if (getFullTimeSpent() % kSecondsBetweenLockChecks == 0)
        CarLockManager::get()->checkAllCarLockStatus();
    if (RHArray(Player::get()->getPendingFriendPool()).count() > 0)
        checkPendingInvitation();
}

// Zero cars seen means that counting hasn't begun. With 37 cars built, the first check matches no
// first car and just adopts 37, without announcing old ones; the 38th is then handled as new.
void EventManager::checkNewProducts() {
    if (totalCarBuiltSeen_ == 0)
        checkIfFirstCarIsBuilt();
    else
        checkIfNewCarInCollectionIsBuilt(Player::get()->getLastCarBuilt());
    if (totalCarBuiltSeen_ == 0)
        totalCarBuiltSeen_ = Player::get()->getTotalCarBuilt();
}

// Time in a tutorial counts as menu time. The total is read back from the event log before adding,
// so the log decides and the member follows it.
void EventManager::updateSessionLengthOfPlay() {
    const bool isPlaying = GuiInfo::isOnGuiLevel(0) && !Player::get()->isRunningTutorial();
    const char* key = isPlaying ? kPlaySecondsKey : kMenuSecondsKey;
    double& total = isPlaying ? totalPlayTime_ : totalMenuTime_;
    total = eventLog_.getDouble(key) + 1;
    eventLog_.setDouble(key, total);
    checkWelcomeKit();
}

void EventManager::checkWelcomeKit() {
    const double total = totalPlayTime_ + totalMenuTime_;
    // Both limits are excluded: the kit can come from second 721 to 1199. Finishing the tutorial
    // of the same name marks it as given, so it comes once.
    if (total > kWelcomeKitFrom && total < kWelcomeKitUntil && !Player::get()->isTutorialFinished(kWelcomeKit)) {
        addCustomEventByName(kWelcomeKit, customOfferData_);
        Player::get()->finishTutorial(kWelcomeKit);
    }
}

void EventManager::checkTheHour() {
    lastTimeOfPlay_ = PlatformInterface::getCurrentTime();
    std::vector<int> fields;
    // A text such as "14:00:00" gives day 14 and midnight, which holds for that whole minute. With
    // fewer than three numbers the day stays as it was.
    StringUtils::splitToIntegers(PlatformInterface::formatCurrentTime("dd:HH:mm"), ':', fields);
    if (fields.size() < 3)
        return;
    currentDayOfTheMonth_ = fields[0];
    const bool isMidnight = fields[1] == 0 && fields[2] == 0;
    makeNightlyZombieAttack(isMidnight);
}

int EventManager::getFullTimeSpent() const {
    return gxSaturatedSum(totalPlayTime_, totalMenuTime_);
}

int EventManager::getGameQuarter() const {
    // Whole quarters of an hour: 899 seconds are quarter 0 and 900 are quarter 1.
    return getFullTimeSpent() / kSecondsPerQuarter;
}
