/*
 * Tests a touch in the node's own space, after ruling out untouchable nodes and times when the
 * player forbids clicks.
 */
#include "ui/UnderFinger.h"

#include "ext/GxRectUtils.h"
#include "ext/GxUtils.h"
#include "player/Player.h"
#include "scene/GxTouch.h"

namespace {

// A scale of 0 on either axis leaves no area to touch.
bool isTouchable(const GxNode* node) {
    return isCorrectObjectAddress(node) && node->isVisible() && node->getScaleX() != 0 && node->getScaleY() != 0;
}

} // namespace

bool isUnderFinger(const GxNode* node, const GxTouch& touch, float factor) {
    if (Player::get()->getForbidClicks() || !isTouchable(node) || !isTouchable(node->getParent()))
        return false;
    const GxSize grown = node->getContentSize() * factor;
    const GxRect area{-toPoint(grown) * ((factor - 1) / 2), grown * factor};
    return GxRectContainsPoint(area, node->convertTouchToNodeSpace(touch));
}
