/*
 * GachaResult::scene here calls GX_NOT_BUILT() and returns a null scene.
 */
#include "gacha/GachaResult.h"

#include "base/GxLog.h"

GxScene* GachaResult::scene(Gacha* machine, GxDictionary* prize) {
    GX_NOT_BUILT();
    return {};
}
