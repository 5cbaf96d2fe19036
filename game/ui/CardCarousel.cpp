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

bool CardCarousel::onTouchBegan(const GxTouch& touch) {
    moved_ = false;
    return true;
}

void CardCarousel::onTouchMoved(const GxTouch& touch) {
    moved_ |= CardRow::isDragStep(touch);
    followFinger(touch.getDelta());
    row_->highlightCardAt(touch);
}

void CardCarousel::onTouchEnded(const GxTouch& touch) {
    if (moved_)
        return;
    for (ShopCardInterface* card : row_->getCards()) {
        if (card->getParent() && GxSpriteExt::doStandardCheck(card->getCardSprite(), touch) && !card->isItemLocked())
            card->hasBeenSelected(nullptr);
    }
}
