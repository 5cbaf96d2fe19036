#pragma once

#include "graphics/GxTexture.h"

class GxImage;
class GxNode;

/// An off-screen target. Between `begin` and `end`, `draw(node)` draws into it, origin bottom left, in points.
/// Its texture is upside down (the first row is the bottom one) and may outlive it; images and files are upright.
/// Without a GL context it has its size and stays transparent.
class GxRenderTexture final : public GxObject {
public:
    /// Enough for art that is drawn at scale 2 on this screen.
    static int getArtDensity();

    /// Null for a size that is empty or too large. Pictures sized for the screen or for upload ask for density 1.
    static GxRenderTexture* create(int width, int height, int density = getArtDensity());
    bool init(int width, int height, int density);
    ~GxRenderTexture() override;

    void begin();
    /// Straight alpha; parts above 1 count as 1.
    void beginWithClear(float red, float green, float blue, float alpha);
    /// The node and its children, as if it had no parent. Null is skipped.
    void draw(GxNode* node);
    void end();

    GxTexture* getTexture() const { return texture_; }
    GxImage* createImage() const;
    /// A relative path lies in the writable folder.
    bool saveToFile(const std::string& path) const;

private:
    GxPointer<GxTexture> texture_;
    bool open_ = false;
};
