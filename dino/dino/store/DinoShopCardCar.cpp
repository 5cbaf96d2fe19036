#include "dino/store/DinoShopCardCar.h"

#include <algorithm>

DinoShopCardCar* DinoShopCardCar::create(int carIndex) {
    return gxCreate<DinoShopCardCar>(carIndex);
}

void DinoShopCardCar::initCarIcon(GxSprite* frame, int carIndex, int colorIndex) {
    ShopCardCar::initCarIcon(frame, carIndex, colorIndex);
    if (!carIcon_)
        return;
    carIcon_->setAnchorPoint({0.5f, 0});
    carIcon_->setPosition(size_.center() - GxPoint{0, 35});
    constexpr float kUsualScale = 0.8f; // The frame has the card's scale already.
    constexpr float kTallest = 51;      // Or its head would cover the dino points.
    carIcon_->setScale(std::min(kUsualScale, kTallest / carIcon_->getContentSize().height));
}
