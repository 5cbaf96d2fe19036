#pragma once

// What the brand's three windows have in common.

#include "ui/Layout.h"

namespace BrandDialog {

inline constexpr GxColor3B kValueColor{0, 111, 160};
inline constexpr GxColor3B kSubtitleColor{255, 238, 144};

/// The quality and the five image values, in two columns of three.
struct Gauge {
    const char* infoKey;
    const char* reportCaption;
    const char* editorCaption;
};
inline constexpr Gauge kGauges[] = {
    {"curQuality", "lbl_brand_quality", "lbl_brand_quality"},
    {"safetyValue", "lbl_brand_safety", "lbl_brand_safety"},
    {"innovationValue", "lbl_brand_innovation", "lbl_brand_innovation"},
    {"sportinessValue", "lbl_brand_sport", "lbl_brand_sportiness"},
    {"comfortValue", "lbl_brand_comfort", "lbl_brand_comfort"},
    {"luxuryValue", "lbl_brand_luxury", "lbl_brand_luxury"},
};

/// The box of a report, with its title, over a dark background.
GxSprite* addReportBox(GxNode* window, const std::string& title);
/// A dark strip across the box. Height and place are shares of the box's height.
GxSprite* addPanel(GxSprite* box, float height, float y);
/// A white field of the size of a gauge.
GxSprite* addField(GxSprite* box, Place place);
/// The gauge of that index, filled by the value out of 100. `top` is the first row's share of the box's height.
GxSprite* addGauge(GxSprite* box, std::size_t index, float top, const std::string& caption, int value);

/// The change in per cent of the base; 0 for a base of 0.
int percentOf(double change, double base);

} // namespace BrandDialog
