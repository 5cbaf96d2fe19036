/*
 * Gives finishNowLayer::exitMenu a body that does nothing but invoke GX_NOT_BUILT.
 */
#include "store/finishNowLayer.h"

#include "base/GxLog.h"

void finishNowLayer::exitMenu() {
    GX_NOT_BUILT();
}
