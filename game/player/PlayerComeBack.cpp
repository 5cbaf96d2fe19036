#include "player/Player.h"

#include "base/GxNumbers.h"
#include "events/EventManager.h"
#include "ext/MCBCallLambda.h"
#include "factory/MainGameLayer.h"
#include "social/SocialManager.h"

namespace {

constexpr float kSecondsUntilWelcomeBack = 0.2f;

/// Days are those of the month, so this is negative in a new one. 0 for a game that was never saved.
int daysSinceLastSave(const Player& player) {
    const int lastDay = player.getCurrentDayOfMonth();
    return lastDay == 0 ? 0 : gxSaturatedDifference(EventManager::get()->getCurrentDayOfTheMonth(), lastDay);
}

void beginNewDay(Player& player) {
    player.resetTutorial("secondSession");
    player.setCurrentInterstitialDisplay(0);
    player.setCanDisplayAGetFreeCash(true);
    player.setCanDisplayADonutsPrompt(true);
    SocialManager::get()->setFriendsInvited(0);
    if (!player.isTimeCheatDetected()) {
        EventManager::get()->makeADailyFreeGift();
        player.setShallSaveEventData(true);
    }
    // Also without a gift: only a save records the day, and until then each check would begin it anew.
    player.setShallSavePlayerData(true);
    player.setTimeCheatDetected(false);
    player.setNumberOfPlayDays(gxSaturatedSum(player.getNumberOfPlayDays(), 1));
}

} // namespace

void Player::checkLastTimeYouPlayed() {
    if (!isCheated())
        restoreDonutAfterNimb();
    EventManager::get()->checkTheHour();
    gxLog("lastKnowDayOfPlaying%i", currentDayOfMonth_);
    if (daysSinceLastSave(*this) > 0)
        beginNewDay(*this);
    else
        EventManager::get()->bringBackDailyGift();
    waiting_.dayOfLastReturn = EventManager::get()->getCurrentDayOfTheMonth();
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
    return static_cast<float>(daysSinceLastSave(*this)) > generalPlayerLevel_ * getComeBackFactor() ? 1 : 0;
}
