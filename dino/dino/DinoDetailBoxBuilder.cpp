#include "dino/DinoDetailBoxBuilder.h"

#include "base/GxLog.h"

CarDetailsBox* DinoDetailBoxBuilder::createCarDetailBox(int carIndex) {
    GX_NOT_BUILT();
    return nullptr;
}
