/*
 * Makes the dinosaur edition's store cards. A mystery card comes from either an index or a
 * dictionary, and the argument's type picks the matching create.
 */
#include "dino/DinoShopCardBuilder.h"

#include "dino/store/DinoShopCardCar.h"
#include "dino/store/DinoShopCardMystery.h"

ShopCardMystery* DinoShopCardBuilder::createShopCardMystery(int index) {
    return DinoShopCardMystery::create(index);
}

ShopCardMystery* DinoShopCardBuilder::createShopCardMystery(GxDictionary* data) {
    return DinoShopCardMystery::create(data);
}

ShopCardCar* DinoShopCardBuilder::createShopCardCar(int carIndex) {
    return DinoShopCardCar::create(carIndex);
}
