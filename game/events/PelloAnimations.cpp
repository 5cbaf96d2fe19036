/*
 * Turns the animation steps of a script into actions and plays them on a registered page element.
 * applyAnimations finds the node, has actionOf build an action for each step through the kActions
 * table, and runs the results one after another as a single sequence. Step stands between the data
 * and the actions, so that makers which take numbers receive them already limited.
 */
#include "events/PelloController.h"

#include "actions/GxActions.h"
#include "base/GxNumbers.h"
#include "ext/GxForeach.h"
#include "ext/StringUtils.h"

#include <algorithm>
#include <cmath>

namespace {

// Bounds numbers in both directions: 1e300 becomes 10000, and -1e300 becomes -10000.
constexpr double kLargestParameter = 10'000;

/// The parameters of one step, kept within what an action can play.
class Step {
public:
    explicit Step(const RHDict& data) : data_(data) {}

    float number(const char* key) const {
        const double value = data_.getDouble(key);
        // NaN has to be caught first, because clamp would let it through and count would then
        // convert it to int, which is undefined.
        return std::isnan(value) ? 0 : static_cast<float>(std::clamp(value, -kLargestParameter, kLargestParameter));
    }
    // The value is already within the limit, so the conversion can't overflow. Fractions are cut
    // off, 2.9 to 2, and negative counts become 0.
    int count(const char* key) const { return std::max(static_cast<int>(number(key)), 0); }
    float duration() const { return std::max(number("duration"), 0.0f); }
    GxPoint point() const { return {number("x"), number("y")}; }
    bool flag() const { return data_.getBool("value"); }

private:
    RHDict data_;
};

using In = const Step&;

// Maps the "type" of a step to its maker. A new type needs only an entry here, with its parameters
// read through Step.
const std::map<std::string, std::function<GxAction*(In)>> kActions = {
    {"MoveBy", [](In s) { return GxMoveBy::create(s.duration(), s.point()); }},
    {"MoveTo", [](In s) { return GxMoveTo::create(s.duration(), s.point()); }},
    {"JumpBy", [](In s) { return GxJumpBy::create(s.duration(), s.point(), s.number("height"), s.count("jumps")); }},
    {"JumpTo", [](In s) { return GxJumpTo::create(s.duration(), s.point(), s.number("height"), s.count("jumps")); }},
    {"OrbitCamera", [](In s) { return GxOrbit::create(s.duration(), s.number("angleZ"), s.number("deltaAngleZ")); }},
    {"Hide", [](In) { return GxHide::create(); }},
    {"Show", [](In) { return GxShow::create(); }},
    {"Blink", [](In s) { return GxBlink::create(s.duration(), s.count("blinks")); }},
    {"FlipX", [](In s) { return GxFlipX::create(s.flag()); }},
    {"FlipY", [](In s) { return GxFlipY::create(s.flag()); }},
    {"RotateBy", [](In s) { return GxRotateBy::create(s.duration(), s.number("angle")); }},
    {"RotateTo", [](In s) { return GxRotateTo::create(s.duration(), s.number("angle")); }},
    {"ScaleBy", [](In s) { return GxScaleBy::create(s.duration(), s.number("scale")); }},
    {"ScaleTo", [](In s) { return GxScaleTo::create(s.duration(), s.number("scale")); }},
    {"DelayTime", [](In s) { return GxDelay::create(s.duration()); }},
    {"FadeIn", [](In s) { return GxFadeIn::create(s.duration()); }},
    {"FadeOut", [](In s) { return GxFadeOut::create(s.duration()); }},
    {"FadeTo", [](In s) { return GxFadeTo::create(s.duration(), std::min(s.count("opacity"), 255)); }},
};

/// Null for an unknown type.
GxAction* actionOf(const RHDict& data) {
    const auto maker = kActions.find(data.getString("type"));
    if (maker == kActions.end())
        return nullptr;
    const Step step(data);
    GxAction* action = maker->second(step);
    // Only this step is repeated, not the sequence around it. Without the key it plays once.
    return data.hasObject("repeat") ? GxRepeat::create(action, step.count("repeat")) : action;
}

} // namespace

// Registering an identifier again replaces the earlier node. The table is shared by all events.
void PelloController::addNode(GxNode* node, int identifier) {
    nodes_[identifier] = node;
}

void PelloController::applyAnimations(const RHArray& steps, const std::string& target, const std::string& event) {
    // A target of "5" finds the node registered as 1005.
    const auto node = nodes_.find(gxSaturatedSum(StringUtils::parseInt(target), kFirstNodeIdentifier));
    // The entry outlives its node, so finding the identifier isn't enough.
    if (node == nodes_.end() || node->second.isNull())
        return;
    std::vector<GxAction*> actions;
    for (const RHDict step : GxForeach<GxDictionary>(steps)) {
        // A step of unknown type drops out and the others keep their order.
        if (GxAction* action = actionOf(step))
            actions.push_back(action);
    }
    // When no step was usable, no sequence is created.
    if (!actions.empty())
        node->second->runAction(GxSequence::create(actions));
}
