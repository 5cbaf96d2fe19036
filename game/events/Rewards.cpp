/*
 * Shared helpers for paying out rewards: they limit counts, file an earned event among the custom
 * ones, and bring up a scene or the factory floor.
 */
#include "events/Rewards.h"

#include "events/EventManager.h"
#include "ext/RHDict.h"
#include "factory/MainGameLayer.h"
#include "player/Player.h"
#include "scene/GxDirector.h"

namespace {

constexpr int kMostThingsAtOnce = 1000;

} // namespace

int Rewards::withinReason(int count) {
    if (count <= kMostThingsAtOnce)
        return count;
    gxLogOnce("A reward of %i things is cut to %i", count, kMostThingsAtOnce);
    return kMostThingsAtOnce;
}

void Rewards::repeat(int count, const std::function<void()>& give) {
    // A count of zero or less gives nothing.
    for (int left = withinReason(count); left > 0; --left)
        give();
}

std::string Rewards::deliver(std::string name, const RHDict& event) {
    EventManager& events = *EventManager::get();
    // With "gift" and "gift+" taken, the new one becomes "gift++".
    while (events.getEventForIdentifier(name))
        name += '+';
    const RHDict earned = event.copy();
    // Works on a copy, so the caller's event keeps its start and length.
    earned.removeKeys({"startDate", "lengthInHours"});
    const RHDict source = RHDict::create();
    source.setDictionary(name, earned);
    events.addCustomEventByName(name, source, /*stampStartDate*/ false);
    return name;
}

void Rewards::pushScene(GxScene* scene) {
    if (scene)
        GxDirector::get()->pushScene(scene);
}

void Rewards::showFactoryAt(float cameraX) {
    const Player& player = *Player::get();
    // Only the horizontal position changes, as the camera keeps its height.
    if (player.getMainGameLayer() && player.getCameraNode())
        player.getMainGameLayer()->moveCameraTo({cameraX, player.getCameraNode()->getPosition().y}, 0);
}
