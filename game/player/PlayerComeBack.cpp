/*
 * Brings the player's state up to date in one fixed order: energy is refilled unless the cheated
 * flag stands, then the day is either opened by beginNewDay or has its gift brought back. A long
 * enough absence also schedules a welcome. The cheated flag is read near the start and cleared
 * last, so one standing flag costs one refill.
 */
#include "player/Player.h"

#include "base/GxNumbers.h"
#include "events/EventManager.h"
#include "ext/MCBCallLambda.h"
#include "factory/MainGameLayer.h"
#include "player/PlayerClock.h"
#include "player/PromisedGifts.h"
#include "social/SocialManager.h"

namespace {

constexpr float kSecondsUntilWelcomeBack = 0.2f;

void beginNewDay(Player& player) {
    player.resetTutorial("secondSession");
    player.setCurrentInterstitialDisplay(0);
    player.setCanDisplayAGetFreeCash(true);
    player.setCanDisplayADonutsPrompt(true);
    SocialManager::get()->setFriendsInvited(0);
    // Read before it is cleared below: a detected time cheat costs the day's gift, yet the play
    // day still counts.
    if (player.isTimeCheatDetected()) {
        PlayerClock::get().skipToday();
    } else {
        EventManager::get()->makeADailyFreeGift();
        player.setShallSaveEventData(true);
    }
    player.setTimeCheatDetected(false);
    player.setNumberOfPlayDays(gxSaturatedSum(player.getNumberOfPlayDays(), 1));
}

} // namespace

void Player::checkLastTimeYouPlayed() {
    checkBootTime(false);
    if (!isCheated())
        restoreDonutAfterNimb();
    EventManager::get()->checkTheHour();
    gxLog("lastKnowDayOfPlaying%i", currentDayOfMonth_);
    PromisedGifts::promiseThoseOfReminders();
    // A stored day of 0 ends the test before useToday is called.
    if (currentDayOfMonth_ != 0 && PlayerClock::get().useToday(PlayerClock::kPlay))
        beginNewDay(*this);
    else
        EventManager::get()->bringBackDailyGift();
    if (isComeBackToTheGame() == 1) {
        runAction(MCBPlatformSupport::MCBCallLambda::createWithDelay(kSecondsUntilWelcomeBack, [this] {
            if (MainGameLayer* factory = getMainGameLayer())
                factory->displayWelcomeBack();
        }));
    }
    setCheated(false);
}

float Player::isComeBackToTheGame() const {
    gxLog("currentDay%i lastKnowDayOfPlaying%i", EventManager::get()->getCurrentDayOfTheMonth(), currentDayOfMonth_);
    // The comparison is strict: at level 10 with a factor of 0.5, 5 days away give 0 and 6 give 1.
    return static_cast<float>(PlayerClock::getDaysAway()) > generalPlayerLevel_ * getComeBackFactor() ? 1 : 0;
}
