#include "racing/DragRacing.h"

#include "base/GxLog.h"

GxScene* DragRacing::scene() {
    GX_NOT_BUILT();
    return nullptr;
}
