/*
 * Builds no scene: it invokes GX_NOT_BUILT and returns null.
 */
#include "workers/WorkerReveal.h"

#include "base/GxLog.h"

GxScene* WorkerReveal::scene(GxDictionary* workerData, bool isNewWorker) {
    GX_NOT_BUILT();
    return {};
}
