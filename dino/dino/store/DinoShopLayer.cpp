/*
 * Supplies the car store with this edition's table of model tabs. The static getCategoryString and
 * the virtual getModelTabs both read that one table, so a change to a row reaches the names and
 * the tabs together.
 */
#include "dino/store/DinoShopLayer.h"

namespace {

const CarShopLayer::ModelTabs kModelTabs = {
    {"CATEGORY_SUPER_CAR", "title_car_shop_super_car", "lbl_car_shop_choose_super_car", 4},
    {"CATEGORY_GREEN", "title_car_shop_green", "lbl_car_shop_choose_green_car", 7},
    {"CATEGORY_EXPERIMENTAL", "title_car_shop_sedan", "lbl_car_shop_choose_sedan", 6},
    {"CATEGORY_HYBRID", "title_car_shop_sport", "lbl_car_shop_choose_sport_car", 2},
    {"CATEGORY_FLIERS", "title_car_shop_cabriolet", "lbl_car_shop_choose_cabriolet", 5},
    {"CATEGORY_GRAZERS", "title_car_shop_suv", "lbl_car_shop_choose_suv", 3},
    {"CATEGORY_STOMPERS", "title_car_shop_wagon", "lbl_car_shop_choose_wagon", 1},
    {"CATEGORY_NIBBLERS", "title_car_shop_coupe", "lbl_car_shop_choose_coupe", 0},
};

} // namespace

GxScene* DinoShopLayer::scene() {
    return sceneWith(create());
}

DinoShopLayer* DinoShopLayer::create() {
    return gxCreate<DinoShopLayer>();
}

std::string DinoShopLayer::getCategoryString(int tab) {
    return getNameOfTab(kModelTabs, tab);
}

// The reference stays good for the whole run, since the table is a constant of the file and
// belongs to no layer.
const CarShopLayer::ModelTabs& DinoShopLayer::getModelTabs() const {
    return kModelTabs;
}
