#pragma once

#include "graphics/GxLayerColor.h"

/// A layer that runs from one colour to another. The node's colour is the start colour; its opacity scales both ends.
class GxLayerGradient : public GxLayerColor {
public:
    static constexpr GxPoint kTopToBottom{0, -1};

    /// As large as the window.
    static GxLayerGradient* create(GxColor4B start, GxColor4B end, GxPoint direction = kTopToBottom);
    bool initWithColors(GxColor4B start, GxColor4B end, GxPoint direction = kTopToBottom);

    void setStartColor(GxColor3B color) { setColor(color); }
    GxColor3B getStartColor() const { return getColor(); }
    void setEndColor(GxColor3B color) { endColor_ = color; }
    GxColor3B getEndColor() const { return endColor_; }
    void setStartOpacity(std::uint8_t opacity) { startOpacity_ = opacity; }
    std::uint8_t getStartOpacity() const { return startOpacity_; }
    void setEndOpacity(std::uint8_t opacity) { endOpacity_ = opacity; }
    std::uint8_t getEndOpacity() const { return endOpacity_; }
    void setVector(GxPoint direction) { direction_ = direction; }
    GxPoint getVector() const { return direction_; }

    void draw(const GxTransform& nodeToTarget) override;

private:
    GxColor3B endColor_;
    std::uint8_t startOpacity_ = 255;
    std::uint8_t endOpacity_ = 255;
    GxPoint direction_ = kTopToBottom;
};
