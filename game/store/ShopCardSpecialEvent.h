#pragma once

#include "store/ShopCard.h"

/// Tells that a wanted worker comes only from special events. A tap does nothing.
class ShopCardSpecialEvent : public ShopCard {
public:
    static ShopCardSpecialEvent* create();
    bool init() override;

    bool isItemLocked() const override { return true; }
    void displayConfirmationButtonWithSender(GxNode*, GxMethod<GxObject*>) override {}
    bool hasBeenSelected(RHMenuInterface*) override { return true; }
};
