#pragma once

#include "graphics/GxSprite.h"

struct ProgressBarParams {
    enum Direction { kHorizontal = 0, kVertical = 1 };

    /// Empty for none.
    std::string backgroundImage;
    /// A file, not a sheet's frame: it is cut.
    std::string fillImage;
    /// Of both pictures.
    GxPoint anchor{0, 0.5f};
    /// The fill keeps its left or its top part; with any other value it stays whole.
    int direction = kHorizontal;
    /// Empties as the value rises.
    bool inverted = false;
};

/// A picture that is cut to a fraction, over a background.
class ProgressBar : public GxNode {
public:
    static ProgressBar* create();
    void initWithArgs(const ProgressBarParams& params);

    /// Shows a value from 0 to 1. The owner calls it; a bar is never scheduled.
    void update(float value) override;
    float getWidth() const { return fillSize_.width; }
    float getHeight() const { return fillSize_.height; }

private:
    GxSprite* addPicture(const std::string& name, GxPoint anchor);

    GxPointer<GxSprite> fill_;
    GxSize fillSize_;
    int direction_ = ProgressBarParams::kHorizontal;
    bool inverted_ = false;
};
