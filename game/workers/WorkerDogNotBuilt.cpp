/*
 * Defines sniffAtPosition with GX_NOT_BUILT as its whole body, ignoring the position.
 */
#include "workers/WorkerDog.h"

#include "base/GxLog.h"

void WorkerDog::sniffAtPosition(GxPoint position) {
    GX_NOT_BUILT();
}
