/*
 * Puts the touch's location through the director's conversion on each call.
 */
#include "scene/GxTouch.h"

#include "scene/GxDirector.h"

GxPoint GxTouch::getLocationInView() const {
    return GxDirector::get()->convertToGL(location);
}
