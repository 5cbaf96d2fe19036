/*
 * Tells what the player can see: where a text or picture is, which window lies on top, and whether
 * he is in the factory. Names are given in English and looked up in the current language through a
 * table that is built once. Target::place() searches the screen by name, while placeOfText() walks
 * down from one window and stays inside it. The other functions read the state of the scene and
 * the player afresh on each call, so their answers hold only for the moment.
 */
#include "probe/evening/Eyes.h"

#include "ext/GxLocalize.h"
#include "ext/RHDict.h"
#include "factory/HUDLayer.h"
#include "factory/MainGameLayer.h"
#include "files/GxPropertyListSerialization.h"
#include "graphics/GxTextField.h"
#include "platform/PlatformInterface.h"
#include "player/Player.h"
#include "probe/PlayValue.h"
#include "quests/TutorialMenu.h"
#include "ui/GuiInfo.h"

#include <algorithm>
#include <iterator>
#include <map>

namespace evening {
namespace {

/// His errands know the English texts. Several keys can share one, with a translation each.
std::vector<std::string> translationsOf(const std::string& english) {
    // Turns the English table round, from text to keys, on the first call. A multimap keeps the
    // keys that share a text, where a map would drop all but one.
    static const auto keys = [] {
        std::multimap<std::string, std::string> byText;
        const RHDict table = GxPropertyListSerialization::readDictionary(
            PlatformInterface::getResourcePath("en/localized-messages.plist"));
        for (const std::string& key : table.getAllKeys())
            byText.emplace(table.getString(key), key);
        return byText;
    }();
    std::vector<std::string> texts;
    // A text that isn't in the table gives an empty range and so no translations.
    const auto [first, last] = keys.equal_range(english);
    std::transform(first, last, std::back_inserter(texts), [](const auto& entry) { return GxLocalize(entry.second); });
    return texts;
}

} // namespace

std::optional<GxPoint> Target::place() const {
    // Without a name the target is a node or, failing that, a fixed point.
    if (name_.empty())
        return node_ ? TargetFinder::placeOf(*node_) : place_;
    using TargetFinder::Kind;
    const bool isPicture = name_.find(".png") != std::string::npos;
    // The English text itself stays in the pattern, followed by its translations, so labels that
    // are never translated are found too. Two translations A and B of "Yes" give "Yes||A||B".
    // Picture names are used as they are.
    std::string pattern = name_;
    for (const std::string& text : isPicture ? std::vector<std::string>() : translationsOf(name_))
        pattern += "||" + text;
    const std::vector<GxPoint> places = TargetFinder::find(isPicture ? Kind::Picture : Kind::Text, pattern);
    // With several matches the last one found is taken.
    return places.empty() ? std::nullopt : std::optional(places.back());
}

std::string Target::describe() const {
    return name_.empty() ? "what he wants to touch" : name_;
}

// Nodes that carry no text fail the cast and give false. The label must match the English text or
// a translation of it in full, not in part.
bool reads(const GxNode& node, const std::string& text) {
    const auto* label = dynamic_cast<const GxTextProvider*>(&node);
    if (!label)
        return false;
    const std::vector<std::string> texts = translationsOf(text);
    return label->getString() == text || std::count(texts.begin(), texts.end(), label->getString()) > 0;
}

// Looks at the node itself before its children, depth first, and returns the first match. Null
// gives no place.
std::optional<GxPoint> placeOfText(const GxNode* window, const std::string& text) {
    if (!window)
        return std::nullopt;
    if (reads(*window, text))
        return Target(window).place();
    for (const GxNode* part : window->getChildren()) {
        if (const std::optional<GxPoint> place = placeOfText(part, text))
            return place;
    }
    return std::nullopt;
}

GxNode* topWindow() {
    if (isInFactory())
        return nullptr;
    const std::vector<GxNode*> nodes = TargetFinder::unhiddenNodes();
    // Goes from the last node to the first, so the later of two open windows is the answer.
    for (auto node = nodes.rbegin(); node != nodes.rend(); ++node) {
        auto* menu = dynamic_cast<RHMenuInterface*>(*node);
        // The HUD is a menu that takes touches as well, but it belongs to the factory and doesn't
        // count as a window.
        if (menu && menu->acceptsTouches() && !dynamic_cast<HUDLayer*>(menu))
            return *node;
    }
    return nullptr;
}

// Without a factory layer it is false, as during the start. The GUI level must be 0, so an open
// window that raises it makes this false although the factory still runs behind.
bool isInFactory() {
    const MainGameLayer* factory = player().getMainGameLayer();
    return factory && factory->isRunning() && player().isStartUpComplete() && GuiInfo::isOnGuiLevel(0);
}

// A running tutorial isn't enough: its menu has to be there and bear this name.
bool isBeingTaught(const std::string& tutorial) {
    return player().isRunningTutorial() &&
           first<TutorialMenu>([&](const TutorialMenu& menu) { return menu.getTutorialName() == tutorial; });
}

} // namespace evening
