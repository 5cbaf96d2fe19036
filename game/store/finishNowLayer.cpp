#include "store/finishNowLayer.h"

#include "base/GxLog.h"

finishNowLayer* finishNowLayer::create(GxCallFunc* onDone, GxCallFunc* onUpdate, double endTime, int price) {
    GX_NOT_BUILT();
    return nullptr;
}
