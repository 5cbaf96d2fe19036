#pragma once

#include "scene/GxNode.h"

#include <string>

/// A short text, with a small picture after it, that pops up, fades and removes itself after 1.5 seconds.
/// The node stays at its parent's origin; scale and colour are those of the text.
class JumpingText : public GxNode {
public:
    /// The icon may be empty. The caller adds the result to the node in whose coordinates the point is.
    static JumpingText* createWithText(const std::string& text, const std::string& icon, GxPoint point);
    static JumpingText* createWithTextDelayed(const std::string& text, const std::string& icon, GxPoint point,
                                              float delay);
    bool init(const std::string& text, const std::string& icon, GxPoint point, float delay);

    /// It is 0.5 at first.
    void setScale(float scale) override { setScale(scale, scale); }
    void setScale(float x, float y) { label_->setScale(x, y); }
    void setColor(GxColor3B color) override { label_->setColor(color); }
    void performKill() { removeFromParent(); }

private:
    GxPointer<GxNode> label_;
};
