#include "dino/store/DinoShopCardCar.h"

DinoShopCardCar* DinoShopCardCar::create(int carIndex) {
    return gxCreate<DinoShopCardCar>(carIndex);
}

void DinoShopCardCar::initCarIcon(GxSprite* frame, int carIndex, int colorIndex) {
    ShopCardCar::initCarIcon(frame, carIndex, colorIndex);
    if (!carIcon_)
        return;
    carIcon_->setAnchorPoint({0.5f, 0});
    carIcon_->setPosition(size_.center() - GxPoint{0, 35});
    carIcon_->setScale(0.8f); // The frame has the card's scale already.
}
