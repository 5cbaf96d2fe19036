/*
 * Compares the card's height in the world with its limits and moves its children between the node
 * tree and a list of its own.
 */
#include "ui/ListCard.h"

#include "ui/ListPanel.h"

#include <utility>

void ListCard::checkIsOnScreen() {
    const float y = getParent() ? getParent()->convertToWorldSpace(getPosition()).y : getPosition().y;
    onScreen_ = y > bottom_ && y < top_ + ListPanel::getLift();
    if (onScreen_) {
        for (GxNode* child : std::exchange(detachedChildren_, {}))
            addChild(child);
    } else if (getChildCount() > 0) {
        for (GxNode* child : getChildren())
            detachedChildren_.emplace_back(child);
        // Without cleanup the children keep their actions, which can go on when the card comes
        // back.
        removeAllChildren(/*cleanup*/ false);
    }
}

void ListCard::cleanup() {
    // Their waiting actions would keep them alive.
    for (GxNode* child : std::exchange(detachedChildren_, {}))
        child->cleanup();
    CardInterface::cleanup();
}
