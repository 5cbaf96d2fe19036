/*
 * Stores a promise as a tutorial that is started but not finished, so it is kept in the tutorial
 * save.
 */
#include "player/PromisedGifts.h"

#include "base/GxTime.h"
#include "platform/PlatformInterface.h"
#include "player/Player.h"
#include "player/PlayerClock.h"

void PromisedGifts::promise(const std::string& name) {
    // Starting comes first because it creates the entry that the reset needs. The reset makes a
    // gift owed again that was taken before.
    Player::get()->startTutorial(name);
    Player::get()->resetTutorial(name);
}

bool PromisedGifts::isPromised(const std::string& name) {
    return Player::get()->isTutorialStarted(name) && !Player::get()->isTutorialFinished(name);
}

void PromisedGifts::promiseThoseOfReminders() {
    const Player* player = Player::get();
    const double last = player->getLastTimeOfPlay();
    // Without an earlier time of play nobody counts as having been away.
    const double secondsAway = last == 0 ? 0 : PlatformInterface::getCurrentTime() - last;
    for (const auto& [reminder, days] : {std::pair(kCardReminder, kDaysUntilCard), {kCashReminder, kDaysUntilCash}}) {
        // useToday comes last, so a reminder's day is used up only when the other conditions hold.
        // Three days away bring the card alone, four bring both gifts.
        if (secondsAway >= days * kSecondsPerDay && !player->isTimeCheatDetected() &&
            PlayerClock::get().useToday(reminder))
            promise(reminder);
    }
}
