#include "ui/Rest.h"

#include "actions/GxActions.h"
#include "ext/GxCallLambda.h"
#include "scene/GxTouchDispatcher.h"

namespace {

constexpr int kRestTag = 41;

} // namespace

void letRest(GxNode* node, float seconds) {
    node->stopActionByTag(kRestTag);
    // Who has touched it before it was awake may be holding it still.
    const auto wake = [] { GxTouchDispatcher::get()->forgetTap(); };
    node->runAction(GxSequence::create({GxDelay::create(seconds), GxCallLambda::create(wake)}), kRestTag);
}

bool isResting(const GxNode* node) {
    return node && node->getActionByTag(kRestTag);
}
