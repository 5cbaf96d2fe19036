#pragma once

#include "base/GxWeakRef.h"
#include "scene/GxLayer.h"

#include <functional>
#include <string>

class GxSprite;

struct ButtonParams {
    /// Without one the button takes no touches.
    std::string image;
    std::string text;
    std::function<void()> callback;
    float scale = 1;
};

/// A picture and a text, centred on the node's origin. It shrinks while pressed, and acts at once when released.
class Button : public GxLayer {
public:
    static Button* create();
    static Button* create(const ButtonParams& params);
    void initWithParams(const ButtonParams& params);

    GxSprite* getBg() const { return background_; }
    /// The new picture takes over the children of the old one.
    void setBg(GxSprite* picture);
    /// The picture's, unscaled.
    GxSize getContentSize() const override { return size_; }
    float getInitialScale() const { return params_.scale; }
    void setEnabled(bool enabled) { enabled_ = enabled; }

    /// Both are for the picture and the text, not for the node.
    void runAction(GxAction* action);
    void stopActions();

    bool onTouchBegan(const GxTouch& touch) override;
    void onTouchEnded(const GxTouch& touch) override;
    void onTouchCancelled(const GxTouch& touch) override;

private:
    bool isHit(const GxTouch& touch) const;

    ButtonParams params_;
    GxWeakRef<GxSprite> background_;
    GxWeakRef<GxSprite> label_;
    GxSize size_;
    bool enabled_ = true;
};
