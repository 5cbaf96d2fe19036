#pragma once

#include "graphics/GxLayerColor.h"

/// A layer that runs from one colour to another. The node's colour is the start colour; its opacity scales both ends.
class GxLayerGradient : public GxLayerColor {
public:
    static constexpr GxPoint kTopToBottom{0, -1};

    /// As large as the window.
    static GxLayerGradient* create(GxColor4B start, GxColor4B end, GxPoint direction = kTopToBottom);
    bool initWithColors(GxColor4B start, GxColor4B end, GxPoint direction = kTopToBottom);

    void draw(const GxTransform& nodeToTarget) override;

private:
    GxColor3B endColor_;
    std::uint8_t startOpacity_ = 255;
    std::uint8_t endOpacity_ = 255;
    GxPoint direction_ = kTopToBottom;
};
