#include "factory/JumpingIcon.h"

#include "base/GxLog.h"

JumpingIcon* JumpingIcon::create(GxNode* parent, GxPoint origin, int kind, int amount, float heightOffset,
                                 bool deferWhilePopup) {
    GX_NOT_BUILT();
    return nullptr;
}

void JumpingIcon::collectNow() {
    GX_NOT_BUILT();
}
