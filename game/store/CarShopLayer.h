#pragma once

#include "scene/GxLayer.h"

/// The store screen.
class CarShopLayer : public GxLayer {
public:
    /// Categories count from 1.
    virtual void setActiveCategory(int category);
    void updateRewardedButton();
    bool getScrollBarNodeIsLocked() const;
    /// The store's own number of the tab on display. For donuts and coins it is one less than the `StoreCategory`.
    int getActiveCategory() const;
    void callLoadNewCategory();
    void updateTips();
    void updateShopCard(int category);
};
