#pragma once

#include "graphics/GxTextProvider.h"
#include "graphics/GxTexture.h"
#include "scene/GxNode.h"

struct GxBitmapFont;

/// A text set from the pictures of a ".fnt" file (the text form, one page, in points). Anchored at its centre.
class GxLabelBMFont : public GxNode, public GxTextProvider {
public:
    /// Null when the font or its picture is missing or broken.
    static GxLabelBMFont* create(const std::string& text, const std::string& fontFile);
    using GxNode::init;
    bool init(const std::string& text, const std::string& fontFile);

    /// Characters that the font lacks are left out.
    void setString(const std::string& text);
    const std::string& getString() const override { return text_; }
    GxTexture* getTexture() const { return texture_; }

    void draw(const GxTransform& nodeToTarget) override;

private:
    struct Letter {
        GxPoint corner; // Its top left, from the label's top left.
        GxRect rect;
    };

    const GxBitmapFont* font_ = nullptr;
    GxPointer<GxTexture> texture_;
    std::string text_;
    std::vector<Letter> letters_;
};
