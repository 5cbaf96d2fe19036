/*
 * Draws the option rows once into a texture and then shows a movable part of it, so scrolling
 * costs no redrawing. Drawing and hit testing both divide the canvas into bands of equal height,
 * counted from its top, and must agree on them. setTextureRect moves the visible part and
 * remembers its offset, which getTouchedIndex needs to turn a touch into a band.
 */
#include "shops/OptionBoxAccessoriesList.h"

#include "base/GxText.h"
#include "ext/GxLocalize.h"
#include "graphics/GxRenderTexture.h"
#include "scene/GxView.h"
#include "shops/ProductOptions.h"
#include "ui/Layout.h"

#include <algorithm>
#include <cmath>

namespace {

// In points. The window's top starts at 352 + 134 = 486, which leaves 26 points above it for the
// empty band 0.
constexpr float kCanvasHeight = 512;
constexpr float kRowGap = 2;

bool isBought(const RHDict& option) {
    return option.getInt("isEquiped") == 1;
}

GxSprite* makeRow(const std::string& name, bool isChecked, float nameHeight) {
    GxSprite* row = GxSprite::createOrEmpty(isChecked ? "optionChecked.png" : "optionToBuyButton.png");
    addLabel(row, name, 16, ofParent(0, nameHeight) + GxPoint(4, 0))
        .anchor(0, 0.5f)
        .scale(0.5f)
        .shrinkToWidth(isChecked ? 84 : 100);
    return row;
}

/// Null for an option that is neither bought nor for sale.
GxSprite* makeOptionRow(const RHDict& option, const RHDict& model) {
    const std::string name = option.getLocalizedString("Name");
    if (isBought(option))
        return makeRow(name, true, 0.5f);
    if (!ProductOptions::isForSale(option)) {
        gxLogError("%s : %s", "init", "Value \"isEquiped\" in dict is neither 1 not 0.");
        return nullptr;
    }
    // The name sits higher than in a bought row to leave room for the price below.
    GxSprite* row = makeRow(name, false, 0.7f);
    GxNode* price = addLabel(row, gxFormatText("%'i", ProductOptions::costOf(option, model)), 20,
                             ofParent(1, 0.25f) + GxPoint(-3, 0))
                        .anchor(1, 0.5f)
                        .scale(0.5f);
    addSprite(price, "coinSymbol.png", ofParent(0, 0.5f) + GxPoint(-16, 0)).anchor(0, 0.5f);
    return row;
}

} // namespace

OptionBoxAccessoriesList* OptionBoxAccessoriesList::create(const RHDict& model, const RHDict& spot) {
    return gxCreate<OptionBoxAccessoriesList>(model, spot);
}

bool OptionBoxAccessoriesList::init(const RHDict& model, const RHDict& spot) {
    deviceScale_ = GxView::get()->getScale();
    GxRenderTexture* canvas =
        GxRenderTexture::create(kWindowSize.width * deviceScale_, kCanvasHeight * deviceScale_, 1);
    // Without a canvas there is nothing to show, so init fails.
    if (!canvas)
        return false;
    canvas->beginWithClear(0, 0, 0, 0);
    drawRows(*canvas, model, spot);
    canvas->end();

    setContentSize(kWindowSize);
    // The canvas is measured in pixels, so the sprite is scaled back to points.
    innerSprite_ = addAt(this, createWithTexture(canvas->getTexture()), {0, 0}).anchor(0, 0).scale(1 / deviceScale_);
    // A render texture is stored upside down.
    innerSprite_->setFlipY(true);
    // Needs innerSprite_; before that exists, only the offset is recorded.
    setTextureRect({{0, kTopOffset}, kWindowSize});
    return true;
}

void OptionBoxAccessoriesList::drawRows(GxRenderTexture& canvas, const RHDict& model, const RHDict& spot) {
    const std::vector<RHDict> options = ProductOptions::offeredFor(spot);
    // With no options this is true, and the row for all options appears checked.
    const bool areAllBought = std::all_of(options.begin(), options.end(), isBought);
    renderToRealSize(canvas, makeRow(GxLocalize("lbl_option_box_all_options"), areAllBought, 0.5f), kAllOptionsBand);

    int band = kFirstOptionBand;
    for (const RHDict& option : options) {
        if (GxSprite* row = makeOptionRow(option, model)) {
            // Taken from the option rows, so it stays 0 without any, which getTouchedIndex tests
            // for.
            rowHeight_ = row->getContentSize().height + kRowGap;
            renderToRealSize(canvas, row, band);
        }
        // Advances even when no row was drawn. The gap keeps the later bands in step with the
        // options' order, on which a tap relies.
        ++band;
    }
    bandCount_ = band;
}

void OptionBoxAccessoriesList::renderToRealSize(GxRenderTexture& canvas, GxSprite* row, int band) const {
    // The middle of the band. A row 24 high takes 26 with its gap, so band 1 is centred at 512 -
    // 1.5 * 26 = 473.
    const float y = kCanvasHeight - (band + 0.5f) * (row->getContentSize().height + kRowGap);
    row->setAnchorPoint({0, 0.5f});
    row->setPosition(GxPoint(2, y) * deviceScale_);
    row->setScale(deviceScale_);
    canvas.draw(row);
}

void OptionBoxAccessoriesList::setTextureRect(const GxRect& window) {
    windowOffset_ = window.origin.y;
    if (innerSprite_)
        innerSprite_->setTextureRect({window.origin * deviceScale_, window.size * deviceScale_});
}

float OptionBoxAccessoriesList::getLongestScroll() const {
    // The canvas shows 512 - 352 = 160 points before any scrolling. Ten bands of 26 need 260, so
    // the window can go down by 100; a short list gives 0.
    return std::max(0.0f, bandCount_ * rowHeight_ - (kCanvasHeight - kTopOffset));
}

int OptionBoxAccessoriesList::getTouchedIndex(const GxTouch& touch) const {
    if (rowHeight_ == 0)
        return 0;
    const float belowFirstRowTop =
        kTopOffset - windowOffset_ + kWindowSize.height - kRowGap - convertTouchToNodeSpace(touch).y;
    // With rows of 26, a touch at y 120 is 12 below the first row's top, which is band 1; scrolled
    // by 26 it is 38 below, band 2. Rounding down, not towards zero, keeps a touch just above the
    // first row out of band 1.
    return static_cast<int>(std::floor(belowFirstRowTop / rowHeight_)) + kAllOptionsBand;
}
