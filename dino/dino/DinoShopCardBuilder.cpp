#include "dino/DinoShopCardBuilder.h"

#include "base/GxLog.h"
#include "dino/store/DinoShopCardCar.h"

ShopCardMystery* DinoShopCardBuilder::createShopCardMystery(int index) {
    GX_NOT_BUILT();
    return nullptr;
}

ShopCardMystery* DinoShopCardBuilder::createShopCardMystery(GxDictionary* data) {
    GX_NOT_BUILT();
    return nullptr;
}

ShopCardCar* DinoShopCardBuilder::createShopCardCar(int carIndex) {
    return DinoShopCardCar::create(carIndex);
}
