#include "probe/evening/Eyes.h"

#include "factory/HUDLayer.h"
#include "factory/MainGameLayer.h"
#include "graphics/GxTextField.h"
#include "player/Player.h"
#include "probe/PlayValue.h"
#include "quests/TutorialMenu.h"
#include "ui/GuiInfo.h"

namespace evening {

std::optional<GxPoint> Target::place() const {
    if (name_.empty())
        return node_ ? TargetFinder::placeOf(*node_) : place_;
    using TargetFinder::Kind;
    const bool isPicture = name_.find(".png") != std::string::npos;
    const std::vector<GxPoint> places = TargetFinder::find(isPicture ? Kind::Picture : Kind::Text, name_);
    return places.empty() ? std::nullopt : std::optional(places.back());
}

std::string Target::describe() const {
    return name_.empty() ? "what he wants to touch" : name_;
}

bool reads(const GxNode& node, const std::string& text) {
    const auto* label = dynamic_cast<const GxTextProvider*>(&node);
    return label && label->getString() == text;
}

GxNode* topWindow() {
    if (isInFactory())
        return nullptr;
    const std::vector<GxNode*> nodes = TargetFinder::unhiddenNodes();
    for (auto node = nodes.rbegin(); node != nodes.rend(); ++node) {
        auto* menu = dynamic_cast<RHMenuInterface*>(*node);
        if (menu && menu->acceptsTouches() && !dynamic_cast<HUDLayer*>(menu))
            return *node;
    }
    return nullptr;
}

bool isInFactory() {
    const MainGameLayer* factory = player().getMainGameLayer();
    return factory && factory->isRunning() && player().isStartUpComplete() && GuiInfo::isOnGuiLevel(0);
}

bool isBeingTaught(const std::string& tutorial) {
    return player().isRunningTutorial() &&
           first<TutorialMenu>([&](const TutorialMenu& menu) { return menu.getTutorialName() == tutorial; });
}

} // namespace evening
