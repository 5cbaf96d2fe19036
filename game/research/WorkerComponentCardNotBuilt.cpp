#include "research/WorkerComponentCard.h"

#include "base/GxLog.h"

WorkerComponentCard* WorkerComponentCard::create(GxNode* owner, const RHDict& worker, bool available) {
    GX_NOT_BUILT();
    return {};
}

GxSize WorkerComponentCard::getSize() const {
    GX_NOT_BUILT();
    return {};
}

GxSprite* WorkerComponentCard::getBackground() const {
    GX_NOT_BUILT();
    return {};
}
