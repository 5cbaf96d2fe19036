#pragma once

#include "graphics/GxSprite.h"

#include <functional>

class ActionWithSprite;
class GxLayerGradient;
class HDLabelTTF;

/// What screens do with their sprites and labels. The helpers keep no state; they mark the nodes instead.
class GxSpriteExt {
public:
    static constexpr int kCaptionTag = 10;
    static constexpr int kShadowTag = 100;
    static constexpr int kGlowTag = 19881;
    static constexpr int kAttractActionTag = 109;
    static constexpr int kBlinkActionTag = 988;
    static constexpr float kPressSeconds = 0.3f;
    static constexpr float kPressScale = 0.75f;
    static constexpr float kCloseButtonReach = 1.2f;
    static constexpr GxColor4B kWordShadowColor{0, 0, 0, 40};

    GxSpriteExt() = delete;

    // Texts
    /// Lays out a text with codes (see `ColoredLabelWord`), wrapped at the box's width; its height isn't used.
    /// The node has no size: its origin is the middle of the box and of the lines. Each word is a child, tagged with
    /// its line number from 1. With `typewriter` the words fade in one after the other, with voices.
    /// Arabic words run from the right, and Chinese, Japanese and Thai wrap without blanks.
    static GxNode* makeColoredLabel(const std::string& text, GxSize box, GxTextAlignment alignment, float fontSize,
                                    GxColor3B color, bool shadow, GxColor4B shadowColor = kWordShadowColor,
                                    bool typewriter = false, const std::string& fontName = {});
    /// Adds a dark copy behind a sprite or label and returns it; null for null.
    static GxSprite* makeShadowSprite(GxSprite* sprite);
    static void updateShadowedLabelText(HDLabelTTF* label, const std::string& text);

    // Looks
    /// A new sprite, 10 points larger on each side. The given one is left with anchor (0, 0) at (10, 10).
    static GxSprite* makeOutlineSprite(GxSprite* sprite);
    /// Tints a sprite or layer to each colour in turn, `count` times, and then back. A running blink goes on instead.
    static void makeSpriteBlink(GxNode* node, GxColor3B first, GxColor3B second, int count, float duration);
    /// Fades in by itself once it is added.
    static GxLayerGradient* createDarkBackground();
    /// Only its own children, not theirs. Null has none.
    static void tintSpritesOf(const GxNode* parent, GxColor3B color);
    /// Centres the sprite in the window and scales it evenly until it leaves no edge free.
    static void coverWindow(GxSprite* sprite);
    static GxSprite* useAliasTexParams(GxSprite* sprite);
    static GxSprite* setTextureRectForUpscaled(GxSprite* sprite, const GxRect& rect);
    static GxSprite* upscaleOwnTextureRect(GxSprite* sprite);
    static ActionWithSprite* createActionWithSprite(GxSprite* sprite, void (*function)(GxSprite*));

    // Buttons
    static GxSprite* makeButton(const std::string& text, float fontSize, const std::string& picture);
    static GxSprite* makeButtonWithFrameSprite(const std::string& text, float fontSize, const std::string& frame);
    static GxSprite* getShareVideoButton();
    static GxSprite* makeButtonScaleToAttract(GxSprite* sprite);
    /// The press: the button dips and glows, no button answers for `duration`, and then the callback is made,
    /// unless the button was cleaned up meanwhile.
    static void validateButton(GxSprite* button, GxObject* target, GxMethod<GxObject*> callback,
                               float duration = kPressSeconds, float pressScale = kPressScale);
    static void validateButton(GxSprite* button, GxObject* target, std::nullptr_t noCallback,
                               float duration = kPressSeconds, float pressScale = kPressScale);
    static void pressButton(GxSprite* button, std::function<void()> callback, float duration = kPressSeconds,
                            float pressScale = kPressScale);
    /// Looks like a press, and blocks nothing.
    static void flash(GxSprite* sprite);

    // Hit tests. They fail for null, for what is hidden, and during a press.
    static bool doStandardCheck(const GxNode* sprite, const GxTouch& touch);
    /// A single factor has no effect; of two, the first enlarges the area.
    static bool doStandardCheck(const GxNode* sprite, const GxTouch& touch, float factor);
    static bool doStandardCheck(const GxNode* sprite, const GxTouch& touch, float factor, float secondFactor);
    static bool doCloseButtonCheck(const GxNode* sprite, const GxTouch& touch);
    static bool doCarCheck(const GxNode* sprite, const GxTouch& touch);
};
