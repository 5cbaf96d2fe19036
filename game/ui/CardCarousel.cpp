/*
 * Moves a row of shop cards with the finger and selects the card under it on release. A subclass
 * decides in followFinger how the row moves, and calls addContent before touches arrive, since the
 * handlers work on row_. Touches are captured from onEnter until onExit.
 */
#include "ui/CardCarousel.h"

#include "ext/GxSpriteExt.h"

#include <algorithm>

void CardCarousel::addContent(CardRow::Axis axis, GxPoint start) {
    row_ = CardRow::create(axis);
    content_ = GxNode::create();
    content_->setPosition(start);
    content_->addChild(row_, 100);
    addChild(content_);
}

// Positions run from 0 down to minus the row's length: three cards with a scaled pitch of 100
// allow -300 to 0, and an empty row only 0.
float CardCarousel::keepInBounds(float position) const {
    const float length = row_->getCardCount() * ShopCardInterface::kPitch * ShopCardInterface::getScaleFactor();
    return std::clamp(position, -length, 0.0f);
}

void CardCarousel::onEnter() {
    GxLayer::onEnter();
    capture_.capture();
}

void CardCarousel::onExit() {
    capture_.release();
    GxLayer::onExit();
}

void CardCarousel::onTouchMoved(const GxTouch& touch) {
    followFinger(touch.getDelta());
    row_->highlightCardAt(touch);
}

void CardCarousel::onTouchEnded(const GxTouch& touch) {
    for (ShopCardInterface* card : row_->getCards()) {
        if (card->getParent() && GxSpriteExt::doStandardCheck(card->getCardSprite(), touch) && !card->isItemLocked())
            card->hasBeenSelected(nullptr);
    }
}
