#pragma once

#include "base/GxWeakRef.h"
#include "graphics/GxSprite.h"

class GxRenderTexture;
class RHDict;

/// The option box's list. Its rows are drawn once on a tall canvas, and its texture rectangle is the window on that.
/// From the canvas's top, band 0 is empty, band 1 buys all options, and the options follow.
class OptionBoxAccessoriesList : public GxSprite {
public:
    static constexpr GxSize kWindowSize{112, 134};
    /// The window's y when it shows the first rows.
    static constexpr float kTopOffset = 352;
    static constexpr int kAllOptionsBand = 1;
    static constexpr int kFirstOptionBand = 2;

    static OptionBoxAccessoriesList* create(const RHDict& model, const RHDict& spot);

    using GxSprite::init;
    bool init(const RHDict& model, const RHDict& spot);
    void setTextureRect(const GxRect& window) override;
    /// How far the window can go down until it shows the last row.
    float getLongestScroll() const;
    /// The band under the finger; 0 when the list has no options.
    int getTouchedIndex(const GxTouch& touch) const;
    void draw(const GxTransform&) override {}

private:
    void drawRows(GxRenderTexture& canvas, const RHDict& model, const RHDict& spot);
    void renderToRealSize(GxRenderTexture& canvas, GxSprite* row, int band) const;

    float windowOffset_ = 0;
    float rowHeight_ = 0;
    int bandCount_ = 0;
    /// Pixels a point: the canvas is as sharp as the screen.
    float deviceScale_ = 1;
    GxWeakRef<GxSprite> innerSprite_;
};
