#include "factory/Sky.h"

#include "base/GxLog.h"

void Sky::moveScrolling(float distance) {
    GX_NOT_BUILT();
}
