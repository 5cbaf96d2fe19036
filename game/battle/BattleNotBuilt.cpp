#include "battle/Battle.h"

#include "base/GxLog.h"

GxScene* Battle::scene(const RHDict& battle) {
    GX_NOT_BUILT();
    return {};
}
