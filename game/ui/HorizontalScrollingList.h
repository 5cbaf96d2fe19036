#pragma once

#include "ui/CardCarousel.h"

class RHMenuInterface;

/// A carousel that scrolls sideways. It lets touches pass while its owner is covered.
class HorizontalScrollingList : public CardCarousel {
public:
    static HorizontalScrollingList* create(RHMenuInterface* owner);
    using CardCarousel::init;
    bool init(RHMenuInterface* owner);

    void rowMenuAddItem(ShopCardInterface* card);
    /// Brings it to the middle of the screen, as far as the row's ends allow.
    void showCard(const ShopCardInterface* card);
    void scrollTo(float x);
    float getScrollPosition() const { return content_->getPosition().x; }

    bool onTouchBegan(const GxTouch& touch) override;

private:
    void followFinger(GxPoint step) override { scrollTo(getScrollPosition() + step.x); }

    GxWeakRef<RHMenuInterface> owner_;
};
