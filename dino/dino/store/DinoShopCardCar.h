#pragma once

#include "store/ShopCardCar.h"

/// A model's card on which the dinosaur stands on the ground.
class DinoShopCardCar : public ShopCardCar {
public:
    static DinoShopCardCar* create(int carIndex);

private:
    void initCarIcon(GxSprite* frame, int carIndex, int colorIndex) override;
};
