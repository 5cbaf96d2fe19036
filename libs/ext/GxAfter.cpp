#include "ext/GxAfter.h"

#include "actions/GxActions.h"
#include "ext/GxCallLambda.h"

GxAction* gxAfter(GxNode* node, float seconds, std::function<void()> task) {
    return node->runAction(GxSequence::create({GxDelay::create(seconds), GxCallLambda::create(std::move(task))}));
}
