#pragma once

#include "scene/GxLayer.h"

/// The store screen.
class CarShopLayer : public GxLayer {
public:
    /// Categories count from 1.
    virtual void setActiveCategory(int category);
    void updateRewardedButton();
    bool getScrollBarNodeIsLocked() const;
};
