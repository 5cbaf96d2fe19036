#pragma once

#include "store/ShopCard.h"

/// Shows the dungeon world in which a wanted worker is found, and leads there.
class ShopCardWorld : public ShopCard {
public:
    /// Worlds count from 1.
    static ShopCardWorld* createForWorld(int worldIndex);
    using GxNode::init;
    bool init(int worldIndex);

    bool isItemLocked() const override { return locked_; }
    /// A locked world opens the list of worlds instead, for a player who may enter dungeons.
    void displayConfirmationButtonWithSender(GxNode* sender, GxMethod<GxObject*> selector) override;
    bool hasBeenSelected(RHMenuInterface* menu) override;

private:
    int worldIndex_ = 0;
    bool locked_ = true;
};
