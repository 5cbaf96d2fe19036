#include "dino/growth/Dino.h"

#include "base/GxLog.h"

Dino* Dino::create(GxNode* parent, int slot, bool restoring) {
    GX_NOT_BUILT();
    return nullptr;
}
