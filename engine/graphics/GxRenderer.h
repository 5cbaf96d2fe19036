#pragma once

#include "graphics/GxQuad.h"
#include "graphics/GxTexture.h"

#include <vector>

class GxImage;

/// Collects quads, and draws those that follow each other with one texture and blend function in one call.
/// Without a GL context everything works but nothing is drawn.
class GxRenderer {
public:
    static GxRenderer* get();

    // From the window. Textures and off-screen pictures come back by themselves in the next context.
    /// A new context is current.
    void attachContext();
    /// The context is still current, but about to be destroyed.
    void detachContext();
    bool hasContext() const;

    // From the director
    /// Without `toScreen` nothing reaches GL; off-screen targets draw all the same.
    void beginFrame(GxColor4F clear, bool toScreen);
    /// Lays a colour with straight alpha over everything drawn so far.
    void fillScreen(GxColor4B color);
    void endFrame();
    /// The window's pixels as last drawn; null without a context. Call it before the buffers are swapped.
    GxImage* captureScreen();

    // From nodes
    /// False in a frame that nobody sees: `draw` may return at once.
    bool isDrawing() const { return drawing_; }
    /// Without a texture the quad has its vertex colours.
    void drawQuad(const GxQuad& quad, GxTexture* texture, GxBlendFunc blend = {});
    /// In points of the target. Nested rectangles intersect. `GxScissor` pairs the two calls.
    void pushScissor(const GxRect& rect);
    void popScissor();

    // From off-screen targets, which may nest.
    void pushTarget(GxTexture* texture);
    void clearTarget(GxColor4F color);
    void popTarget();
    /// Premultiplied, in the texture's own row order; transparent without a context.
    GxBitmap readPixels(GxTexture* texture);

    /// Since the last `beginFrame`.
    int getDrawCallCount() const { return drawCalls_; }

private:
    struct Target;

    GxRenderer();
    ~GxRenderer();
    void flush();
    void applyTarget();
    void applyScissor();

    std::vector<Target> targets_; // The screen, then the open off-screen targets.
    std::vector<GxQuad> quads_;
    GxPointer<GxTexture> texture_;
    GxBlendFunc blend_;
    int drawCalls_ = 0;
    bool drawing_ = false;
    bool drewOffScreen_ = false;
    GxSize targetSize_; // In points.
};

/// Clips what is drawn during its life to a rectangle in points of the target.
class GxScissor {
public:
    explicit GxScissor(const GxRect& rect) { GxRenderer::get()->pushScissor(rect); }
    GxScissor(const GxScissor&) = delete;
    GxScissor& operator=(const GxScissor&) = delete;
    ~GxScissor() { GxRenderer::get()->popScissor(); }
};
