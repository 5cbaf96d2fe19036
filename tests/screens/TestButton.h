/*
 * Gives test screens captions and coloured buttons. TestButton::add builds a rectangle around a
 * middle point, labels it through addCaption and stores the action. A touch that begins inside is
 * claimed, and its end runs the action, wherever the finger is by then.
 */
#pragma once

#include "graphics/GxLabel.h"
#include "graphics/GxLayerColor.h"

#include <functional>

inline GxLabel* addCaption(GxNode* parent, const std::string& text, GxPoint position) {
    constexpr float kFontSize = 16;
    GxLabel* label = GxLabel::create(text, kGxDefaultFont, kFontSize);
    label->setPosition(position);
    parent->addChild(label);
    return label;
}

/// A plain button for test screens. It acts when the finger that went down on it is lifted.
class TestButton : public GxLayerColor {
public:
    static TestButton* add(GxNode* parent, const std::string& caption, GxPoint middle, std::function<void()> action) {
        auto* button = gxAutorelease(new TestButton());
        button->initWithColor(kColor, kSize.width, kSize.height);
        // A layer is placed by its lower left corner: the middle (240, 80) gives (185, 62).
        button->setPosition(middle - kSize.center());
        button->setTouchEnabled(true);
        button->action_ = std::move(action);
        addCaption(button, caption, kSize.center());
        parent->addChild(button);
        return button;
    }

    bool onTouchBegan(const GxTouch& touch) override {
        return GxRect({}, kSize).containsPoint(convertTouchToNodeSpace(touch));
    }

    // The action may remove this button from its scene, so nothing follows it.
    void onTouchEnded(const GxTouch& touch) override { action_(); }

private:
    static constexpr GxSize kSize{110, 36};
    static constexpr GxColor4B kColor{240, 130, 40, 255};

    std::function<void()> action_;
};
