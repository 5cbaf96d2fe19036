/*
 * Holds the defaults that kinds of action fall back on, and the step that ties an action to its
 * node.
 */
#include "actions/GxAction.h"

GxAction* GxAction::reverse() const {
    GX_ASSERT(false, "GxAction: this action has no reverse");
    return GxCopy(this);
}

void GxAction::seek(double time) {
    // The end is compared first to give exactly 1. Dividing would give no number when the duration
    // is 0 or infinite.
    update(time == duration_ ? 1 : static_cast<float>(time) / static_cast<float>(duration_));
}

void GxAction::begin(GxNode* target, const GxAction* whole) {
    target_ = target;
    whole_ = whole;
    start();
}
