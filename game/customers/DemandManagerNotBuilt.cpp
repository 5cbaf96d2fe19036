/*
 * Defines an applyConsequenceOnDemand on RHDict that just calls GX_NOT_BUILT.
 */
#include "customers/DemandManager.h"

#include "base/GxLog.h"

void DemandManager::applyConsequenceOnDemand(const RHDict& consequence) {
    GX_NOT_BUILT();
}
