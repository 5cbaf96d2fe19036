/*
 * Keeps a row of cards within its bounds while it scrolls sideways; showing a card and dragging
 * both end in scrollTo, which also updates the card index.
 */
#include "ui/HorizontalScrollingList.h"

#include "ui/RHMenuInterface.h"

HorizontalScrollingList* HorizontalScrollingList::create(RHMenuInterface* owner) {
    return gxCreate<HorizontalScrollingList>(owner);
}

bool HorizontalScrollingList::init(RHMenuInterface* owner) {
    owner_ = owner;
    addContent(CardRow::Axis::Horizontal, {0, 1 - getContentSize().height / 2});
    return true;
}

void HorizontalScrollingList::rowMenuAddItem(ShopCardInterface* card) {
    row_->add(card, ShopCardInterface::kPitch * ShopCardInterface::getScaleFactor());
}

// With a width of 480, a card at 300 needs the content at 240 - 300 = -60.
void HorizontalScrollingList::showCard(const ShopCardInterface* card) {
    scrollTo(getContentSize().width / 2 - card->getPosition().x);
}

void HorizontalScrollingList::scrollTo(float x) {
    content_->setPositionX(keepInBounds(x));
    updateCardIndexOnScreen();
}

bool HorizontalScrollingList::onTouchBegan(const GxTouch& touch) {
    // An owner that is gone refuses the touch too.
    return owner_ && owner_->acceptsTouches() && CardCarousel::onTouchBegan(touch);
}
