#include "factory/TreasureChest.h"

#include "base/GxLog.h"

void TreasureChest::openFail() {
    GX_NOT_BUILT();
}
