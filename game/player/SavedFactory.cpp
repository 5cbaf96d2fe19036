#include "player/SavedFactory.h"

#include "base/GxText.h"
#include "ext/GxLocalize.h"
#include "ext/RHDict.h"
#include "platform/PlatformInterface.h"
#include "player/Player.h"

#include <algorithm>

SavedFactory SavedFactory::ofThisDevice() {
    const Player& player = *Player::get();
    return {player.getGeneralPlayerLevel(), player.getGeneralCashValue(), PlatformInterface::getCurrentTime()};
}

SavedFactory SavedFactory::of(const RHDict& mainSave) {
    const double milliseconds = mainSave.getDouble("timeStamp");
    return {std::max(mainSave.getInt("generalPlayerLevel"), 1), mainSave.getInt("generalCashValue"),
            milliseconds / 1000};
}

std::string SavedFactory::describe(const char* textKey) const {
    const std::string date = PlatformInterface::formatTime(GxLocalize("lbl_factory_date"), savedAt);
    return gxFormatText(GxLocalize(textKey), level, date, cash);
}
