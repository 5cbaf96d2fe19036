/*
 * Gives the standing update a body that holds just the not-built marker.
 */
#include "online/MatchMaker.h"

#include "base/GxLog.h"

void tulvex::MatchMaker::updateMyMatchMakingProperties() {
    GX_NOT_BUILT();
}
