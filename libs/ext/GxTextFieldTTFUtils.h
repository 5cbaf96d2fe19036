#pragma once

#include "graphics/GxTextField.h"

namespace GxTextFieldTTFUtils {

/// An empty, left aligned field of 400 by 100 points in the default font at size 12, whatever size is asked for.
inline GxTextField* createWithSize(GxSize unused) {
    return GxTextField::create("", {400, 100}, GxTextAlignment::Left, kGxDefaultFont, 12);
}

} // namespace GxTextFieldTTFUtils
