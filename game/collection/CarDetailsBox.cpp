#include "collection/CarDetailsBox.h"

#include "base/GxLog.h"

CarDetailsBox* CarDetailsBox::create(int carIndex) {
    GX_NOT_BUILT();
    return nullptr;
}
