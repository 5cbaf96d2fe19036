#pragma once

#include "store/ShopCardPack.h"

/// Sells a treasure chest, which lands in the factory for the workers to open.
class ShopCardChest : public ShopCardPack {
public:
    /// Chests count from 1 in ChestData.plist.
    static ShopCardChest* create(int chestNumber);
    using GxNode::init;
    bool init(int chestNumber);

    bool hasBeenSelected(RHMenuInterface* menu) override;

private:
    GxSprite* makePicture() const;
    void placeChest() const;
};
