#pragma once

#include "base/GxGeometry.h"

#include <string>

/// One setting of a label, made from its plain value.
template <class T>
struct GxLabelOption {
    constexpr GxLabelOption(T value) : value(value) {}

    T value;
};

using _GxLabelFontSize = GxLabelOption<float>;
using _GxLabelUpscale = GxLabelOption<float>;
using _GxLabelHAlignment = GxLabelOption<GxTextAlignment>;
using _GxLabelVAlignment = GxLabelOption<GxVerticalTextAlignment>;

/// What `GxLabelTTFUtil::create` makes a label from.
struct GxLabelOptions {
    std::string text;
    /// Empty for the default font.
    std::string fontName;
    /// The box to wrap in; zero for one that fits the text.
    GxSize size;
    _GxLabelFontSize fontSize = 8;
    /// Renders this much finer, for a label that will be shown enlarged.
    _GxLabelUpscale upscale = 1;
    _GxLabelHAlignment hAlignment = GxTextAlignment::Left;
    _GxLabelVAlignment vAlignment = GxVerticalTextAlignment::Top;
};
