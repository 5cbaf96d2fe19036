/*
 * Defines applyConsequenceOnImage as a bare GX_NOT_BUILT, leaving the consequence unread.
 */
#include "brand/BrandManager.h"

#include "base/GxLog.h"

void BrandManager::applyConsequenceOnImage(const RHDict& consequence) {
    GX_NOT_BUILT();
}
