/*
 * Gives the tests named access to the running game: a table of values to read, and two functions
 * that give to the player or charge them by name. Access to the player goes through helpers that
 * turn a missing object into an exception, so a request made too early fails with a message
 * instead of using a null pointer.
 */
#include "play/PlayValue.h"

#include "app/GuiInfo.h"
#include "audio/GxAudio.h"
#include "base/GxArray.h"
#include "base/GxText.h"
#include "platform/PlatformInterface.h"
#include "player/Player.h"
#include "scene/GxDirector.h"

#include <stdexcept>

namespace {

// The reference is borrowed from the singleton or its owner and is never null, so callers can
// chain calls on it.
template <class Singleton>
Singleton& existing(Singleton* instance) {
    if (!instance)
        throw std::invalid_argument("the game has no such value yet");
    return *instance;
}

Player& player() {
    return existing(Player::get());
}

float cameraX() {
    return existing(player().getCameraNode()).getPosition().x;
}

// With the last room at 2000, the camera at -500 and a window 480 wide, 1020 units are left. At 0
// that position meets the right edge.
float streetBeyondRightEdge() {
    return player().getLastRoomX() + cameraX() - GxDirector::get()->getWinSize().width;
}

// The entries hold functions, so each value is read when it is asked for. "started" tests the
// pointer itself and answers false without a player, where entries that use player() throw.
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
    {"effectsVolume", [] { return GxAudio::get()->getEffectsVolume(); }},
    {"musicVolume", [] { return GxAudio::get()->getMusicVolume(); }},
    {"cameraX", cameraX},
    {"beyondRightEdge", streetBeyondRightEdge},
    {"time", PlatformInterface::getCurrentTime},
    {"uptime", PlatformInterface::getSystemUptime},
    {"objects", GxObject::getLiveCount},
};

} // namespace

void givePlayer(const std::string& what, const std::string& argument) {
    const int amount = gxToInt(argument.c_str());
    // The lambdas refer to amount and argument, which is fine as they run before the function
    // returns. "tutorial" uses the text itself, not the number.
    const std::map<std::string, std::function<void()>> gifts = {
        {"coins", [&] { player().addCoins(amount); }},         {"cash", [&] { player().addCash(amount); }},
        {"donuts", [&] { player().addPayingDonuts(amount); }}, {"xp", [&] { player().addXp(amount); }},
        {"cards", [&] { player().addMysteryCard(amount); }},   {"tutorial", [&] { player().finishTutorial(argument); }},
    };
    const auto gift = gifts.find(what);
    if (gift == gifts.end())
        throw std::invalid_argument("there is no such gift");
    gift->second();
}

// Returns the player's own answer for the currency. An unknown name throws, so it cannot be
// mistaken for a refused charge.
bool chargePlayer(const std::string& currency, int amount) {
    if (currency == "coins")
        return player().substractCoins(amount);
    if (currency == "cash")
        return player().substractCash(amount);
    if (currency == "donuts")
        return player().substractDonuts(amount);
    if (currency == "fuel")
        return player().substractFuel(amount);
    throw std::invalid_argument("there is no such currency");
}
