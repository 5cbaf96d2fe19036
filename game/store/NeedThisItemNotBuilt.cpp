/*
 * Holds setSenderAs, whose whole body is the GX_NOT_BUILT macro.
 */
#include "store/NeedThisItem.h"

#include "base/GxLog.h"

void NeedThisItem::setSenderAs(RHMenuInterface* menu) {
    GX_NOT_BUILT();
}
