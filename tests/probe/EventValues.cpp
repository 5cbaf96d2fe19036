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
    {"consequence", [](const std::string& json) { EventManager::get()->applyConsequence(parse(json)); }},
    {"event", [](const std::string& json) { EventManager::get()->addCustomEventToPool(parse(json)); }},
    {"localEvents", [] { EventManager::get()->addLocalOnlineEvent(); }},
    {"offer", [](const std::string& name) { EventManager::get()->displayCustomOffer(name); }},
    {"mysteryCard", [](const std::string& json) { player().addMysteryCardByData(parse(json)); }},
    {"mysteryCardAt", [](int position) { player().addMysteryCardByIndex(position); }},
};

} // namespace
