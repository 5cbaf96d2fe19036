#include "workers/WorkerDetails.h"

#include "base/GxLog.h"

WorkerDetails* WorkerDetails::create(Worker* worker) {
    GX_NOT_BUILT();
    return nullptr;
}
