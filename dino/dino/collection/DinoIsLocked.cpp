#include "dino/collection/DinoIsLocked.h"

#include "base/GxLog.h"

DinoIsLocked* DinoIsLocked::create(int carIndex) {
    GX_NOT_BUILT();
    return nullptr;
}
