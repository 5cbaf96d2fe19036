/*
 * Sums up a game by level, cash and time of last play, taken either from the running player or
 * from a main save, and puts that into a localized text. noteStart has to run first, because
 * ofThisDevice relies on the two values it keeps.
 */
#include "player/SavedFactory.h"

#include "base/GxText.h"
#include "ext/GxLocalize.h"
#include "ext/RHDict.h"
#include "platform/PlatformInterface.h"
#include "player/Player.h"

#include <algorithm>

namespace {

/// A run that has only just begun doesn't make the factory the newer one of two.
constexpr double kSecondsThatCountAsPlay = 300;

double playedBefore = 0;
double uptimeAtStart = 0;

} // namespace

void SavedFactory::noteStart() {
    playedBefore = Player::get()->getLastTimeOfPlay();
    uptimeAtStart = PlatformInterface::getSystemUptime();
}

SavedFactory SavedFactory::ofThisDevice() {
    const Player& player = *Player::get();
    // Measured by the system's uptime, which doesn't jump when the clock is set. Up to 300 seconds
    // into a run, the earlier time of play is still reported, unless there was none.
    const bool hasGoneOn = PlatformInterface::getSystemUptime() - uptimeAtStart > kSecondsThatCountAsPlay;
    return {player.getGeneralPlayerLevel(), player.getGeneralCashValue(),
            hasGoneOn || playedBefore == 0 ? PlatformInterface::getCurrentTime() : playedBefore};
}

SavedFactory SavedFactory::of(const RHDict& mainSave) {
    const double milliseconds = mainSave.getDouble("timeStamp");
    // The save counts in milliseconds, so 5000 becomes 5 seconds. A level below 1 is raised to 1.
    return {std::max(mainSave.getInt("generalPlayerLevel"), 1), mainSave.getInt("generalCashValue"),
            milliseconds / 1000};
}

std::string SavedFactory::describe(const char* textKey) const {
    const std::string date = PlatformInterface::formatTime(GxLocalize("lbl_factory_date"), savedAt);
    // Translations have to take the values in this order: level, date, cash.
    return gxFormatText(GxLocalize(textKey), level, date, cash);
}
