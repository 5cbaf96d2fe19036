#include "probe/PlayGift.h"
#include "probe/PlayValue.h"

#include "events/EventManager.h"
#include "events/EventOrigin.h"
#include "player/Player.h"

#include <algorithm>

namespace {

void receiveMessage(const std::string& json) {
    const RHDict messages = RHDict::create();
    messages.setDictionary("message", parseJson(json));
    EventOrigin::markAsMessage(messages.getDictionary("message"));
    EventManager::get()->addCustomEventByName("message", messages, /*stampStartDate*/ false);
}

const PlayValue values[] = {
    {"events", [] { return EventManager::get()->getAllCustomEvent()->count(); }},
    {"playTime", [] { return EventManager::get()->getTotalPlayTime(); }},
    {"mysteryCards", [] { return player().getMysteryCardPool()->count(); }},
};

const PlayGift gifts[] = {
    {"consequence", [](const std::string& json) { EventManager::get()->applyConsequence(parseJson(json)); }},
    {"mysteryCard", [](const std::string& json) { player().addMysteryCardByData(parseJson(json)); }},
    {"event", [](const std::string& json) { EventManager::get()->addCustomEventToPool(parseJson(json)); }},
    {"message", PlayGift::Giver(receiveMessage)},
    {"localEvents", [] { EventManager::get()->addLocalOnlineEvent(); }},
    {"offer", [](const std::string& name) { EventManager::get()->displayCustomOffer(name); }},
    {"mysteryCardAt", [](int position) { player().addMysteryCardByIndex(position); }},
};

} // namespace
