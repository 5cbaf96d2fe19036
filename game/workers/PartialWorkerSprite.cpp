/*
 * Draws a worker's figure from his description, in the normal and not the dark version, for
 * `PartialSprite` to show.
 */
#include "workers/PartialWorkerSprite.h"

#include "workers/WorkerManager.h"

PartialWorkerSprite* PartialWorkerSprite::create(const RHDict& description) {
    return gxCreate<PartialWorkerSprite>(description);
}

bool PartialWorkerSprite::init(const RHDict& description) {
    return PartialSprite::init(WorkerManager::get()->getWorkerSpriteForWorkerData(description, /*dark*/ false));
}
