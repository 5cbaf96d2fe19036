#pragma once

#include "graphics/GxQuad.h"
#include "scene/GxLayer.h"

/// A layer filled with its colour and opacity.
class GxLayerColor : public GxLayer {
public:
    /// As large as the window.
    static GxLayerColor* create(GxColor4B color = {});
    static GxLayerColor* create(GxColor4B color, float width, float height);
    GxLayerColor();
    bool initWithColor(GxColor4B color);
    bool initWithColor(GxColor4B color, float width, float height);

    void setBlendFunc(GxBlendFunc blend) { blend_ = blend; }
    GxBlendFunc getBlendFunc() const { return blend_; }

    void draw(const GxTransform& nodeToTarget) override;

private:
    GxBlendFunc blend_;
};
