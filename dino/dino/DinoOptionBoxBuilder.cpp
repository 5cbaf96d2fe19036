#include "dino/DinoOptionBoxBuilder.h"

#include "base/GxLog.h"

OptionBox* DinoOptionBoxBuilder::createOptionBox(const std::string& spot, CommercialShop* shop) {
    GX_NOT_BUILT();
    return nullptr;
}
