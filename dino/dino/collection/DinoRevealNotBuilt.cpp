/*
 * Defines the reveal's scene for a build without it, so it can't be linked together with
 * DinoReveal.cpp.
 */
#include "dino/collection/DinoReveal.h"

#include "base/GxLog.h"

GxScene* DinoReveal::scene(int carIndex) {
    GX_NOT_BUILT();
    return {};
}
