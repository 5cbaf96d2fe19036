#include "play/PlayValue.h"

#include "app/GuiInfo.h"
#include "base/GxArray.h"
#include "platform/PlatformInterface.h"
#include "player/Player.h"

#include <stdexcept>

namespace {

template <class Singleton>
Singleton& existing(Singleton* instance) {
    if (!instance)
        throw std::invalid_argument("the game has no such value yet");
    return *instance;
}

Player& player() {
    return existing(Player::get());
}

const PlayValue values[] = {
    {"started", [] { return Player::get() && player().isStartUpComplete(); }},
    {"coins", [] { return player().getGeneralCoinValue(); }},
    {"cash", [] { return player().getGeneralCashValue(); }},
    {"donuts", [] { return player().getGeneralDonutValue(); }},
    {"fuel", [] { return player().getGeneralFuelValue(); }},
    {"xp", [] { return player().getGeneralXpValue(); }},
    {"level", [] { return player().getGeneralPlayerLevel(); }},
    {"guiLevel", [] { return existing(GuiInfo::get()).getIsInMenuLevel(); }},
    {"workers", [] { return existing(player().getWorkerPool()).count(); }},
    {"time", PlatformInterface::getCurrentTime},
    {"uptime", PlatformInterface::getSystemUptime},
    {"objects", GxObject::getLiveCount},
};

} // namespace
