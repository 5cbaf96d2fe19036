#include "workers/WorkerManager.h"

#include "storage/SharedManager.h"

WorkerManager* WorkerManager::get() {
    return SharedManager<WorkerManager>::get();
}
