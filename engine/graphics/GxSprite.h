#pragma once

#include "graphics/GxQuad.h"
#include "graphics/GxTexture.h"
#include "scene/GxNode.h"

class GxSpriteFrame;

/// Shows a rectangle of a texture. Anchored at its centre; its content size follows the rectangle.
class GxSprite : public GxNode {
public:
    /// Without a picture.
    static GxSprite* create();
    /// The frame of a loaded sheet, else the file. Null when there is neither, which is logged once.
    static GxSprite* create(const std::string& name);
    /// A part of that picture, counted from the picture's own top left.
    static GxSprite* create(const std::string& name, const GxRect& rect);
    /// Never null, for code that uses the result unasked.
    static GxSprite* createOrEmpty(const std::string& name);
    static GxSprite* createOrEmpty(const std::string& name, const GxRect& rect);
    /// Null gives a sprite without a picture.
    static GxSprite* createWithTexture(GxTexture* texture);
    static GxSprite* createWithTexture(GxTexture* texture, const GxRect& rect);
    /// Null for null.
    static GxSprite* createWithSpriteFrame(GxSpriteFrame* frame);
    GxSprite();
    ~GxSprite() override;

    // For derived classes; they fail where the `create` functions give null.
    bool initWithPicture(const std::string& name);
    bool initWithTexture(GxTexture* texture);
    bool initWithTexture(GxTexture* texture, const GxRect& rect);
    bool initWithSpriteFrame(GxSpriteFrame* frame);

    /// Keeps the rectangle.
    virtual void setTexture(GxTexture* texture);
    virtual GxTexture* getTexture() const { return texture_; }
    /// In points from the top left of the texture, also when that is a sheet. Beyond the texture its edge repeats.
    virtual void setTextureRect(const GxRect& rect);
    const GxRect& getTextureRect() const { return rect_; }
    /// Null changes nothing.
    void setDisplayFrame(GxSpriteFrame* frame);
    GxSpriteFrame* getDisplayFrame() const;
    /// The frame or file that is shown, without folders; empty for texts and off-screen pictures.
    const std::string& getPictureName() const;

    // Flips mirror the picture only, not the children.
    void setFlipX(bool flipped) { flipX_ = flipped; }
    void setFlipY(bool flipped) { flipY_ = flipped; }
    bool isFlipX() const { return flipX_; }
    bool isFlipY() const { return flipY_; }
    void setBlendFunc(GxBlendFunc blend) { blend_ = blend; }
    GxBlendFunc getBlendFunc() const { return blend_; }

    void draw(const GxTransform& nodeToTarget) override;
    /// Draws a part of the picture, given in fractions from its lower left corner.
    void drawPart(const GxTransform& nodeToTarget, const GxRect& part) const;

private:
    GxRect getTexCoords() const;

    GxPointer<GxTexture> texture_;
    GxRect rect_;
    GxBlendFunc blend_;
    bool flipX_ = false;
    bool flipY_ = false;
    GxPointer<GxSpriteFrame> frame_;
};
