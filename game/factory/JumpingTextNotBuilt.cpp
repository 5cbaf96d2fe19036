/*
 * Defines both JumpingText factory functions as bodies that run GX_NOT_BUILT and return null, so
 * no node is made.
 */
#include "factory/JumpingText.h"

#include "base/GxLog.h"

JumpingText* JumpingText::createWithText(const std::string& text, const std::string& iconName, GxPoint point) {
    GX_NOT_BUILT();
    return {};
}

JumpingText* JumpingText::createWithTextDelayed(const std::string& text, const std::string& iconName, GxPoint point,
                                                float delay) {
    GX_NOT_BUILT();
    return {};
}
