/*
 * Shows a column of cards and scrolls it by setting the y of its content, which also brings the
 * card index up to date.
 */
#include "ui/VerticalScrollingList.h"

#include <algorithm>

VerticalScrollingList* VerticalScrollingList::create() {
    return gxCreate<VerticalScrollingList>();
}

bool VerticalScrollingList::init() {
    addContent(CardRow::Axis::Vertical, {1 - getContentSize().width / 2, 0});
    return true;
}

void VerticalScrollingList::addItem(ShopCardInterface* card) {
    row_->add(card, ShopCardInterface::kPitch);
}

void VerticalScrollingList::showCard(const ShopCardInterface* card) {
    const CardRow::Cards cards = row_->getCards();
    const auto isIt = [card](const ShopCardInterface* other) { return other == card; };
    const auto index = std::find_if(cards.begin(), cards.end(), isIt) - cards.begin();
    // In a list 300 high, the card at index 2 gives 100 minus two scaled pitches. A card that
    // isn't found counts as one past the last.
    scrollTo(getContentSize().height / 3 - index * ShopCardInterface::kPitch * ShopCardInterface::getScaleFactor());
}

void VerticalScrollingList::scrollTo(float y) {
    content_->setPositionY(y);
    updateCardIndexOnScreen();
}
