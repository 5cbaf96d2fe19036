#pragma once

#include "scene/GxLayer.h"

/// The store screen.
class CarShopLayer : public GxLayer {
public:
    /// Categories count from 1.
    virtual void setActiveCategory(int category);
    void updateRewardedButton();
    bool getScrollBarNodeIsLocked() const;
    /// The row, which counts from 0.
    int getActiveCategory() const;
    void callLoadNewCategory();
    void updateTips();
    void updateShopCard(int category);
};
