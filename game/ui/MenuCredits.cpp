#include "ui/MenuCredits.h"

#include "base/GxLog.h"

MenuCredits* MenuCredits::create() {
    GX_NOT_BUILT();
    return nullptr;
}
