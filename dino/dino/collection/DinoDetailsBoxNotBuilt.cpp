/*
 * Defines create for a build without the details window, so it can't be linked together with
 * DinoDetailsBox.cpp.
 */
#include "dino/collection/DinoDetailsBox.h"

#include "base/GxLog.h"

DinoDetailsBox* DinoDetailsBox::create(int carIndex) {
    GX_NOT_BUILT();
    return {};
}
