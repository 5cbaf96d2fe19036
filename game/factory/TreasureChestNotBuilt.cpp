#include "factory/TreasureChest.h"

#include "base/GxLog.h"

TreasureChest* TreasureChest::create(GxDictionary* chest, GxNode* parent, GxPoint position) {
    GX_NOT_BUILT();
    return {};
}
