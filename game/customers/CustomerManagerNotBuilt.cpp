#include "customers/CustomerManager.h"

#include "base/GxLog.h"

bool CustomerManager::zombieOn() const {
    GX_NOT_BUILT();
    return {};
}
