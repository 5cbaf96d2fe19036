#include "battle/Battle.h"

#include "base/GxLog.h"

float Battle::getCurrentRandomNumber() const {
    GX_NOT_BUILT();
    return 0;
}
