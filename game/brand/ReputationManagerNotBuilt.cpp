/*
 * Gives increaseReputation a body that only invokes GX_NOT_BUILT.
 */
#include "brand/ReputationManager.h"

#include "base/GxLog.h"

void ReputationManager::increaseReputation(int amount) {
    GX_NOT_BUILT();
}
