/*
 * Enlarges cards on tablets: a pitch of 120 becomes 132 there.
 */
#include "store/ShopCardInterface.h"

#include "addons/DeviceInfo.h"

float ShopCardInterface::getScaleFactor() {
    return DeviceInfo::isTabletDevice() ? 1.1f : 1.0f;
}
