#include "probe/PlayGift.h"
#include "probe/PlayValue.h"

#include "events/EventManager.h"
#include "ext/GxJSONConverter.h"
#include "player/Player.h"

#include <algorithm>

namespace {

/// JSON with single quotes.
GxDictionary* parse(std::string json) {
    std::replace(json.begin(), json.end(), '\'', '"');
    GxDictionary* data = GxJSONConverter::getDictionary(json);
    if (data->isEmpty())
        throw std::invalid_argument("that is no dictionary");
    return data;
}

const PlayValue values[] = {
    {"events", [] { return EventManager::get()->getAllCustomEvent()->count(); }},
    {"playTime", [] { return EventManager::get()->getTotalPlayTime(); }},
    {"mysteryCards", [] { return player().getMysteryCardPool()->count(); }},
};

const PlayGift gifts[] = {
    {"consequence", [](const std::string& json) { EventManager::get()->applyConsequence(parse(json)); }},
    {"mysteryCard", [](const std::string& json) { player().addMysteryCardByData(parse(json)); }},
    {"mysteryCardAt", [](int position) { player().addMysteryCardByIndex(position); }},
};

} // namespace
