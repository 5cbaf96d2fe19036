/*
 * Builds the pieces that the brand's windows share. Each helper sizes and places its nodes by
 * shares of the box's content size, adds them to the parent it is given and returns the new node,
 * so callers can hang more on it. Gauges are fields with a coloured fill, a caption and the
 * number.
 */
#include "brand/BrandDialog.h"

#include "base/GxNumbers.h"
#include "graphics/GxLayerGradient.h"
#include "ui/Plate.h"

#include <algorithm>

namespace {

constexpr std::size_t kGaugesPerColumn = 3;

GxSize shareOf(const GxNode* node, float width, float height) {
    return {node->getContentSize().width * width, node->getContentSize().height * height};
}

// The lower bounds belong to the better colour: 50 is green, 49 and 30 are yellow, 29 is orange.
GxColor3B colorOfFill(int value) {
    return value >= 50 ? GxColor3B{88, 203, 93} : value >= 30 ? GxColor3B{255, 228, 41} : GxColor3B{255, 102, 0};
}

} // namespace

GxSprite* BrandDialog::addReportBox(GxNode* window, const std::string& title) {
    window->addChild(GxSpriteExt::createDarkBackground(), -1);
    GxSprite* box = addSprite(window, "dialogBox2.png", ofScreen(0.5f, 0.5f)).scale(2).softShadow();
    addLabel(box, title, 20, ofParent(0.5f, 0.9f)).scale(0.5f).shadow({2, -2});
    return box;
}

GxSprite* BrandDialog::addPanel(GxSprite* box, float height, float y) {
    return addPlate(box, shareOf(box, 0.92f, height), {22, 41, 74}, ofParent(0.5f, y)).opacity(150);
}

GxSprite* BrandDialog::addField(GxSprite* box, Place place) {
    return addPlate(box, shareOf(box, 0.4f, 0.075f), kGxWhite, place, 3.5f);
}

GxSprite* BrandDialog::addGauge(GxSprite* box, std::size_t index, float top, const std::string& caption, int value) {
    // Indexes run down the left column, then the right. Index 4 with a top of 0.68 goes to x 0.75
    // and, one row down, to 0.55.
    const float x = index < kGaugesPerColumn ? 0.25f : 0.75f;
    GxSprite* gauge = addField(box, ofParent(x, top - 0.13f * (index % kGaugesPerColumn)));
    // Only the fill is clamped: 150 fills the bar like 100, while its label still reads 150.
    const GxSize fill = shareOf(box, 0.375f * std::clamp(value, 0, 100) / 100, 0.05f);
    addPlate(gauge, fill, colorOfFill(value), ofParent(0.025f, 0.5f)).anchor(0, 0.5f).z(1);
    addLabel(gauge, caption, 8, ofParent(0.05f, 1.02f)).scale(0.5f).anchor(0, 0).color({147, 245, 255});
    addLabel(gauge, std::to_string(value), 8, centered()).scale(0.5f).color(kValueColor).z(4);
    return gauge;
}

// A change of 5 on a base of 20 gives 25. Results beyond the range of int are held at its limits.
int BrandDialog::percentOf(double change, double base) {
    return base == 0 ? 0 : gxSaturatedInt(change / base * 100);
}
