#pragma once

#include "ui/CardCarousel.h"

/// A carousel that scrolls up and down, twice as fast as the finger.
class VerticalScrollingList : public CardCarousel {
public:
    static VerticalScrollingList* create();
    bool init() override;

    void addItem(ShopCardInterface* card);
    void showCard(const ShopCardInterface* card);
    /// Also beyond the ends.
    void scrollTo(float y);
    float getScrollPosition() const { return content_->getPosition().y; }

private:
    void followFinger(GxPoint step) override { scrollTo(keepInBounds(getScrollPosition() + 2 * step.y)); }
};
