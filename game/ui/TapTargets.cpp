/*
 * Decides which target a touch belongs to and runs its action, with a sound and a press animation
 * where these are set. add() collects the targets, the chained setters adjust the new one, and
 * tap() asks find() for the winner.
 */
#include "ui/TapTargets.h"

#include "audio/GxAudio.h"
#include "ui/RHMenuInterface.h"

#include <algorithm>

TapTargets::Target& TapTargets::Target::asCloseButton() {
    return reach(GxSpriteExt::kCloseButtonReach);
}

TapTargets::Target& TapTargets::Target::reach(float factor) {
    reach_ = factor;
    return *this;
}

TapTargets::Target& TapTargets::Target::when(std::function<bool()> condition) {
    condition_ = std::move(condition);
    return *this;
}

TapTargets::Target& TapTargets::Target::sound(std::string file) {
    sound_ = std::move(file);
    return *this;
}

TapTargets::Target& TapTargets::Target::press(float seconds, float scale) {
    pressSeconds_ = seconds;
    pressScale_ = scale;
    return *this;
}

TapTargets::Target& TapTargets::Target::withoutPress() {
    isPressed_ = false;
    return *this;
}

TapTargets::Target& TapTargets::Target::rank(int rank) {
    rank_ = rank;
    return *this;
}

// The condition is asked last, once the node is known to be running and under the touch.
bool TapTargets::Target::isHit(const GxTouch& touch) const {
    return node_ && node_->isRunning() && GxSpriteExt::doStandardCheck(node_, touch, reach_, 1) &&
           (!condition_ || condition_());
}

TapTargets::Target& TapTargets::add(GxNode* node, Action action) {
    // Drops targets whose node is gone. This can move the others, so a reference from an earlier
    // add() must not be kept.
    const auto isGone = [](const Target& target) { return target.node_.isNull(); };
    targets_.erase(std::remove_if(targets_.begin(), targets_.end(), isGone), targets_.end());
    return targets_.emplace_back(node, std::move(action));
}

const TapTargets::Target* TapTargets::find(const GxTouch& touch) const {
    const Target* first = nullptr;
    for (const Target& target : targets_) {
        // The strict comparison lets the earlier of two equal ranks win. With ranks 0, 0 and -1
        // all hit, the first is taken, the second skipped, and the third replaces the first.
        if ((!first || target.rank_ < first->rank_) && target.isHit(touch))
            first = &target;
    }
    return first;
}

bool TapTargets::tap(const GxTouch& touch) {
    const Target* target = find(touch);
    if (!target)
        return false;
    if (!target->sound_.empty())
        GxAudio::get()->playEffect(target->sound_);

    // A copy, since an action may draw the targets anew. What has come over the window during the press would go with a
    // screen that closes now, or lie under what opens.
    auto* menu = dynamic_cast<RHMenuInterface*>(owner_);
    const bool isOnTop = menu && menu->acceptsTouches();
    // Holding the owner also keeps `menu` valid, which is the same object. The second
    // acceptsTouches() test counts just where the first one, at the tap, said yes.
    const Action action = [owner = GxPointer<GxNode>(owner_), menu, isOnTop, action = target->action_] {
        if (action && (!isOnTop || menu->acceptsTouches()))
            action();
    };
    auto* button = dynamic_cast<GxSprite*>(target->node_.data());
    if (button && target->isPressed_)
        GxSpriteExt::pressButton(button, action, target->pressSeconds_, target->pressScale_);
    else
        action();
    return true;
}
