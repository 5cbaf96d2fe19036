#include "customers/Customer.h"

#include "base/GxLog.h"

GxSprite* Customer::getAFullCopyOfVisual() {
    GX_NOT_BUILT();
    return {};
}
