#pragma once

#include "base/GxWeakRef.h"
#include "ext/GxForeach.h"
#include "probe/TargetFinder.h"
#include "scene/GxNode.h"

#include <optional>
#include <string>

/// What he sees. Nodes die while he acts or waits: keep one in a `GxWeakRef`, or look again.
namespace evening {

/// As in a script: a text or a ".png", with "*" for anything; or a node, or a place. Of several, the topmost.
class Target {
public:
    Target(const char* name) : name_(name) {}
    Target(std::string name) : name_(std::move(name)) {}
    Target(const GxNode* node) : node_(node) {}
    template <class Node>
    Target(const GxWeakRef<Node>& node) : node_(node.data()) {}
    Target(GxPoint place) : place_(place) {}

    /// Nothing while it isn't on the screen.
    std::optional<GxPoint> place() const;
    std::string describe() const;

private:
    std::string name_;
    GxWeakRef<const GxNode> node_;
    std::optional<GxPoint> place_;
};

inline bool sees(const Target& target) {
    return target.place().has_value();
}

/// The node is a label with this whole text.
bool reads(const GxNode& node, const std::string& text);
/// On that window, and on none that lies under it.
std::optional<GxPoint> placeOfText(const GxNode* window, const std::string& text);

/// Those of the running scene that aren't hidden, also beside the screen, from back to front.
template <class Node>
std::vector<Node*> all() {
    std::vector<Node*> found;
    for (GxNode* node : TargetFinder::unhiddenNodes()) {
        if (auto* match = dynamic_cast<Node*>(node))
            found.push_back(match);
    }
    return found;
}

/// The first of `all` that passes the test; null without one.
template <class Node, class Test>
Node* first(const Test& test) {
    for (Node* node : all<Node>()) {
        if (test(*node))
            return node;
    }
    return nullptr;
}

/// The same for one of the player's lists.
template <class Thing, class Test>
Thing* first(const GxArray* list, const Test& test) {
    for (Thing* thing : GxForeach<Thing>(list)) {
        if (test(*thing))
            return thing;
    }
    return nullptr;
}

/// The first one on the screen.
template <class Node>
Node* shown() {
    return first<Node>([](const Node& node) { return sees(&node); });
}

/// The window or menu screen that takes touches; null in the factory.
GxNode* topWindow();

template <class Window>
bool isOnTop() {
    return dynamic_cast<Window*>(topWindow()) != nullptr;
}

/// With no window over it.
bool isInFactory();
/// The tutorial of that name shows a page, or waits for him to do his part.
bool isBeingTaught(const std::string& tutorial);

} // namespace evening
