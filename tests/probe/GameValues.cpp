/*
 * Gives scripts the player's balances, the camera, the sound and the clocks to read, and lets them
 * add to the balances or spend from them. The tables register their entries while the program
 * starts, long before there is a player, so their functions look the player up anew at each call.
 * That lookup, player(), is shared with the other subjects and throws until the game has created
 * one, which the script gets to see as a refusal.
 */
#include "probe/PlayGift.h"
#include "probe/PlayValue.h"

#include "audio/GxAudio.h"
#include "base/GxArray.h"
#include "platform/PlatformInterface.h"
#include "player/Player.h"
#include "scene/GxDirector.h"
#include "ui/GuiInfo.h"

#include <stdexcept>

namespace {

// World nodes move with the camera node, so a view further right has a smaller x.
float cameraX() {
    return existing(player().getCameraNode()).getPosition().x;
}

// With the last room at 1500, the camera at -400 and a screen 480 wide, 620 remain. Zero or less
// means that the last room's x is on the screen or left of it.
float streetBeyondRightEdge() {
    return player().getLastRoomX() + cameraX() - GxDirector::get()->getWinSize().width;
}

// "started" asks for the player itself before it calls player(), so it reads as 0 where the others
// would throw.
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
    {"recentSounds", [] { return GxAudio::get()->getRecentEffects().size(); }},
    {"cameraX", cameraX},
    {"cameraY", [] { return existing(player().getCameraNode()).getPosition().y; }},
    {"beyondRightEdge", streetBeyondRightEdge},
    {"time", PlatformInterface::getCurrentTime},
    {"uptime", PlatformInterface::getSystemUptime},
    {"objects", GxObject::getLiveCount},
};

// The amounts are read from the script's text by the PlayGift constructor that takes a function of
// an int.
const PlayGift gifts[] = {
    {"coins", [](int amount) { player().addCoins(amount); }},
    {"cash", [](int amount) { player().addCash(amount); }},
    {"donuts", [](int amount) { player().addPayingDonuts(amount); }},
    {"xp", [](int amount) { player().addXp(amount); }},
    {"cards", [](int amount) { player().addMysteryCard(amount); }},
};

} // namespace

Player& player() {
    return existing(Player::get());
}

bool chargePlayer(const std::string& currency, int amount) {
    if (currency == "coins")
        return player().substractCoins(amount);
    if (currency == "cash")
        return player().substractCash(amount);
    if (currency == "donuts")
        return player().substractDonuts(amount);
    if (currency == "fuel")
        return player().substractFuel(amount);
    // False is kept for a player who can't pay, so a misspelt currency has to fail in another way.
    throw std::invalid_argument("there is no such currency");
}
