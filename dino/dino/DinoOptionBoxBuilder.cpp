/*
 * Turns a spot and its shop into a DinoOptionBox.
 */
#include "dino/DinoOptionBoxBuilder.h"

#include "dino/shops/DinoOptionBox.h"

OptionBox* DinoOptionBoxBuilder::createOptionBox(const std::string& spot, CommercialShop* shop) {
    return DinoOptionBox::create(spot, shop);
}
