#pragma once

#include "base/GxWeakRef.h"
#include "ext/GxSpriteExt.h"

#include <deque>
#include <functional>

/// What can be tapped on a screen, card or bar. Targets are named while drawing and tested in that order; the first
/// one that is hit is pressed, and then its action runs. One that has left the screen is forgotten.
class TapTargets {
public:
    using Action = std::function<void()>;

    class Target {
    public:
        Target(GxNode* node, Action action) : node_(node), action_(std::move(action)) {}

        /// The larger area of a close button.
        Target& asCloseButton();
        /// Scales the area that counts.
        Target& reach(float factor);
        /// While this says no, the touch goes on to the next target.
        Target& when(std::function<bool()> condition);
        /// Played at once, before the press.
        Target& sound(std::string file);
        Target& press(float seconds, float scale = GxSpriteExt::kPressScale);
        /// The action runs at once. So it does for a node that is no sprite.
        Target& withoutPress();
        /// Lower ranks are tested first. All begin with 0.
        Target& rank(int rank);

    private:
        friend class TapTargets;

        bool isHit(const GxTouch& touch) const;

        GxWeakRef<GxNode> node_;
        Action action_;
        std::function<bool()> condition_;
        std::string sound_;
        float reach_ = 1;
        float pressSeconds_ = GxSpriteExt::kPressSeconds;
        float pressScale_ = GxSpriteExt::kPressScale;
        bool isPressed_ = true;
        int rank_ = 0;
    };

    /// The owner lives while one of its actions is due or runs, so these may capture `this`.
    explicit TapTargets(GxNode* owner) : owner_(owner) {}

    /// A null node is never hit. The result is for use in the same statement.
    Target& add(GxNode* node, Action action);
    template <class Owner, class Result>
    Target& add(GxNode* node, Result (Owner::*method)()) {
        return add(node, [owner = static_cast<Owner*>(owner_), method] { (owner->*method)(); });
    }
    void clear() { targets_.clear(); }

    bool isHit(const GxTouch& touch) const { return find(touch) != nullptr; }
    /// False when nothing is hit.
    bool tap(const GxTouch& touch);

private:
    const Target* find(const GxTouch& touch) const;

    GxNode* owner_;
    std::deque<Target> targets_;
};
