/*
 * Places cards at even steps along one axis and takes those far from the screen out of the scene
 * for a while. cards_ holds them all in order, and detached_ notes those that checkWhoIsOnScreen
 * took out, so that it puts back no others. Callers must therefore check a card's parent before
 * they treat it as visible.
 */
#include "store/CardRow.h"

#include "ext/GxSpriteExt.h"
#include "scene/GxDirector.h"
#include "scene/GxTouch.h"

#include <cmath>

namespace {

constexpr float kCheckSeconds = 0.1f;
constexpr int kCardZ = 10;
constexpr float kLeftmostReach = 100;
constexpr float kHighlightScale = 1.1f;

} // namespace

CardRow* CardRow::create(Axis axis) {
    return gxCreate<CardRow>(axis);
}

bool CardRow::init(Axis axis) {
    axis_ = axis;
    setPositionY(GxDirector::get()->getWinSize().height / 2);
    schedule(&CardRow::checkWhoIsOnScreen, kCheckSeconds);
    return true;
}

// Detached cards are no children of the row, so the node's own cleanup wouldn't reach them.
void CardRow::cleanup() {
    clear();
    GxNode::cleanup();
}

void CardRow::add(ShopCardInterface* card, float pitch) {
    cards_.emplace_back(card);
    // The new card is already counted: at a pitch of 100 the first stands at 100 and the third at
    // 300.
    const float place = getCardCount() * pitch;
    card->setPosition(axis_ == Axis::Horizontal ? GxPoint(place, 0) : GxPoint(0, place));
    addChild(card, kCardZ);
}

void CardRow::clear() {
    detached_.clear();
    // The member is emptied before the first card goes, while the loop's own list still holds the
    // cards.
    for (ShopCardInterface* card : std::exchange(cards_, {})) {
        // checkWhoIsOnScreen takes cards out without cleanup, so those outside the scene get
        // theirs here.
        if (card->getParent())
            card->removeFromParent();
        else
            card->cleanup();
    }
}

GxPoint CardRow::getScreenPosition(const ShopCardInterface* card) const {
    return getParent() ? getParent()->convertToWorldSpace(card->getPosition()) : card->getPosition();
}

float CardRow::getScreenPlace(const ShopCardInterface* card) const {
    const GxPoint position = getScreenPosition(card);
    return axis_ == Axis::Horizontal ? position.x : position.y;
}

int CardRow::findLastCardOnScreen() const {
    constexpr float kAcross = 10; // Only the place along the row matters.
    const GxRect screen({-1, -1}, GxDirector::get()->getWinSize());
    // Runs from the end, so the first card that meets the screen is the last one on it.
    for (int number = getCardCount(); number > 0; --number) {
        const ShopCardInterface* card = cards_[number - 1];
        const GxSize size(card->getTextureWidth(), card->getTextureHeight());
        const float place = getScreenPlace(card);
        const GxPoint centre = axis_ == Axis::Horizontal ? GxPoint(place, kAcross) : GxPoint(kAcross, place);
        if (GxRect(centre - size.center(), size).intersectsRect(screen))
            return number;
    }
    return 0;
}

ShopCardInterface* CardRow::highlightCardAt(const GxTouch& touch) {
    clearHighlight();
    for (ShopCardInterface* card : cards_) {
        if (card->getParent() && isInReach(card) && GxSpriteExt::doStandardCheck(card->getCardSprite(), touch)) {
            card->setScale(kHighlightScale);
            return card;
        }
    }
    return nullptr;
}

void CardRow::clearHighlight() {
    for (ShopCardInterface* card : cards_)
        card->setScale(1);
}

bool CardRow::isInReach(const ShopCardInterface* card) const {
    // Looks at x for a column too, since the edge to keep clear of is the left one.
    return getScreenPosition(card).x > kLeftmostReach;
}

void CardRow::checkWhoIsOnScreen() {
    const GxSize window = GxDirector::get()->getWinSize();
    const float length = axis_ == Axis::Horizontal ? window.width : window.height;
    for (ShopCardInterface* card : getCards()) {
        // In a window 480 wide a card leaves once its centre is more than 480 from the middle,
        // which is 240 past the edge, and returns below that.
        const float fromMiddle = std::abs(getScreenPlace(card) - length / 2);
        if (fromMiddle > length && card->getParent()) {
            // Without cleanup the card keeps its actions and timers for its return.
            card->removeFromParentAndCleanup(false);
            detached_.insert(card);
        } else if (fromMiddle < length && detached_.erase(card)) {
            addChild(card, kCardZ);
        }
    }
}
