#pragma once

#include "ext/RHDict.h"
#include "store/ShopCard.h"
#include "ui/Rest.h"

/// A card that sells one entry of a pool of packs: a title, a second line, a picture and a price.
class ShopCardPack : public ShopCard {
protected:
    /// Reads the entry, without any discount. Packs count from 1. False, and an empty entry, outside the pool.
    bool readPack(const RHArray& pool, int packNumber);
    /// What the running events take off this pack.
    float getDiscount(const std::string& itemType) const;

    /// The frame with the title, the second line and the picture, turning in. Null means the entry's "Gfx".
    void addFace(float titleWidthFraction, float extraTitleWidth = 0, GxSprite* picture = nullptr);
    /// The buy button with the present price; again after the price has changed.
    void drawBuyButton();
    /// Tells analytics of the purchase, with the pack's index under the key.
    void reportPack(const std::string& event, const std::string& key) const;
    /// Lets "+quantity" rise from the card.
    void floatQuantity(const std::string& symbol);
    /// After a purchase the card takes no taps for a moment. The shortage popup closes.
    void rest(RHMenuInterface* menu = nullptr);

    RHDict packData_;
    /// From 0, whereas `create` counts from 1.
    int packIndex_ = 0;
    int quantity_ = 0;
    std::string title_;
    std::string line2String_;

    static constexpr float kSecondsUntilPopupCloses = 1;
};
