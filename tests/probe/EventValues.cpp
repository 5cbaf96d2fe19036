#include "probe/PlayGift.h"
#include "probe/PlayValue.h"

#include "events/EventManager.h"
#include "player/Player.h"

#include <algorithm>

namespace {

const PlayValue values[] = {
    {"events", [] { return EventManager::get()->getAllCustomEvent()->count(); }},
    {"playTime", [] { return EventManager::get()->getTotalPlayTime(); }},
    {"mysteryCards", [] { return player().getMysteryCardPool()->count(); }},
};

const PlayGift gifts[] = {
    {"consequence", [](const std::string& json) { EventManager::get()->applyConsequence(parseJson(json)); }},
    {"mysteryCard", [](const std::string& json) { player().addMysteryCardByData(parseJson(json)); }},
    {"event", [](const std::string& json) { EventManager::get()->addCustomEventToPool(parseJson(json)); }},
    {"localEvents", [] { EventManager::get()->addLocalOnlineEvent(); }},
    {"offer", [](const std::string& name) { EventManager::get()->displayCustomOffer(name); }},
    {"mysteryCardAt", [](int position) { player().addMysteryCardByIndex(position); }},
};

} // namespace
