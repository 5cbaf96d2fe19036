/*
 * Turns the quads of nodes into draw calls for the device. `drawQuad` queues them while texture
 * and blend function stay the same, and `flush` sends the queue off. Queued quads are drawn with
 * the target and scissor then in force, so whatever changes either of these flushes first. Targets
 * form a stack with the screen at the bottom; after each change `applyTarget` derives the size,
 * the drawing flag and the scissor from its top.
 */
#include "graphics/GxRenderer.h"

#include "graphics/GxDevice.h"
#include "graphics/GxImage.h"
#include "graphics/GxPictureSources.h"
#include "scene/GxView.h"

#include <cmath>

// An entry of the stack. The screen's is open only from `beginFrame` to `endFrame`, and only in a
// frame that goes to the screen.
struct GxRenderer::Target {
    GxPointer<GxTexture> texture; // Null for the screen.
    bool open = false;
    GxRect viewport;              // In pixels.
    std::vector<GxRect> scissors; // In points, each inside the one before.
};

namespace {

/// A picture that is enlarged more than this looks soft.
constexpr float kSharpEnlargement = 1.15f;

// True only when all four corners lie beyond the same edge. A slanted quad that passes by a corner
// of the target may be kept, which costs some drawing but changes nothing in the picture.
bool liesOutside(const GxQuad& quad, GxSize size) {
    const GxPoint &a = quad.bottomLeft.position, &b = quad.bottomRight.position;
    const GxPoint &c = quad.topLeft.position, &d = quad.topRight.position;
    return (a.x < 0 && b.x < 0 && c.x < 0 && d.x < 0) || (a.y < 0 && b.y < 0 && c.y < 0 && d.y < 0) ||
           (a.x > size.width && b.x > size.width && c.x > size.width && d.x > size.width) ||
           (a.y > size.height && b.y > size.height && c.y > size.height && d.y > size.height);
}

const GxPatchwork* patchworkOf(const GxTexture* texture) {
    const bool isFile = texture && texture->getSource()->isFile;
    // `GxFileSource::read` sets `isFile`, which is what the static cast relies on.
    return isFile ? static_cast<const GxFileSource*>(texture->getSource())->getPatchwork() : nullptr;
}

/// Gives a text the pixels that it needs in a window that has grown, or under a node that is scaled up.
void keepSharp(GxTexture* texture, const GxQuad& quad, float pixelsPerPoint) {
    const auto* source = dynamic_cast<const GxScalableSource*>(texture->getSource());
    if (!source)
        return;
    // Compares the height of the quad's left edge in pixels with the texture rows it spans. 20
    // points at 3 pixels a point show 60; with 30 rows present the ratio is 2, and 2 / 1.15 rounds
    // up to a factor of 2.
    const float shown = (quad.topLeft.position - quad.bottomLeft.position).length() * pixelsPerPoint;
    const float present = std::abs(quad.topLeft.texCoords.y - quad.bottomLeft.texCoords.y) * source->height;
    // Written as a negation so that NaN returns too. At least one row has to be present, as the
    // factor divides by it.
    if (!(present >= 1 && shown > present * kSharpEnlargement && shown < GxBitmap::kMaxSide))
        return;
    if (auto sharper = source->sharpened(std::ceil(shown / present / kSharpEnlargement)))
        texture->setSource(std::move(sharper));
}

} // namespace

GxRenderer* GxRenderer::get() {
    static auto* renderer = new GxRenderer;
    return renderer;
}

// Starts with the screen's entry, closed, so that `targets_.back()` is valid before the first
// frame.
GxRenderer::GxRenderer() : targets_(1) {}

GxRenderer::~GxRenderer() = default;

void GxRenderer::attachContext() {
    GxDevice::get()->attach();
    applyTarget();
}

void GxRenderer::detachContext() {
    // The queued quads need the context, so they go out before it is detached.
    flush();
    GxDevice::get()->detach();
    applyTarget();
}

bool GxRenderer::hasContext() const {
    return GxDevice::get()->isAttached();
}

void GxRenderer::beginFrame(GxColor4F clear, bool toScreen) {
    GX_ASSERT(targets_.size() == 1, "An off-screen target was left open");
    flush();
    targets_.resize(1);
    drawCalls_ = 0;
    if (toScreen)
        GxDevice::get()->beginFrame();
    targets_[0] = {nullptr, toScreen, GxView::get()->getViewport(), {}};
    applyTarget();
    // Clearing works on the current target, so it has to follow `applyTarget`. The screen's alpha
    // is 1 whatever colour is passed.
    clearTarget({clear.r, clear.g, clear.b, 1});
}

void GxRenderer::fillScreen(GxColor4B color) {
    drawQuad(gxMakeQuad({}, {{}, targetSize_}, {}, gxPremultiplied(color.rgb(), color.a)), nullptr);
}

void GxRenderer::endFrame() {
    flush();
    // A stepped frame swaps no buffers, so nothing else would make GL work off what was queued.
    if (std::exchange(drewOffScreen_, false) && !targets_[0].open && hasContext())
        GxDevice::get()->finish();
    targets_[0].open = false;
    applyTarget();
}

GxImage* GxRenderer::captureScreen() {
    if (!hasContext())
        return nullptr;
    flush();
    const GxSize size = GxView::get()->getFrameSize();
    // Takes the whole frame instead of the viewport, past the stack; `applyTarget` below puts the
    // stack's target back.
    GxDevice::get()->setTarget(nullptr, {{}, size}, size);
    GxBitmap bitmap = GxDevice::get()->readPixels(size.width, size.height, 1);
    applyTarget();
    bitmap.flipVertically();
    return GxImage::create(std::move(bitmap));
}

void GxRenderer::drawQuad(const GxQuad& quad, GxTexture* texture, GxBlendFunc blend) {
    if (!drawing_ || liesOutside(quad, targetSize_))
        return;
    // Pixels a point: a viewport of 1440 pixels for 480 points gives 3.
    if (texture && !texture->getSource()->isFile)
        keepSharp(texture, quad, targets_.back().viewport.size.width / targetSize_.width);
    if (texture != texture_ || blend != blend_ || quads_.size() >= GxDevice::kMaxQuads) {
        flush();
        texture_ = texture;
        blend_ = blend;
    }
    if (const GxPatchwork* patchwork = patchworkOf(texture))
        patchwork->cut(quad, quads_);
    else
        quads_.push_back(quad);
}

void GxRenderer::flush() {
    if (quads_.empty())
        return;
    GxDevice::get()->draw(quads_, texture_, blend_);
    ++drawCalls_;
    quads_.clear();
    texture_ = nullptr;
}

void GxRenderer::pushScissor(const GxRect& rect) {
    flush();
    std::vector<GxRect>& scissors = targets_.back().scissors;
    const GxRect outer = scissors.empty() ? GxRect({}, targetSize_) : scissors.back();
    // An empty rectangle is pushed as well, so that `popScissor` finds its entry and everything
    // until then is clipped away.
    scissors.push_back(rect.isEmpty() ? GxRect() : outer.intersectionWith(rect));
    applyScissor();
}

void GxRenderer::popScissor() {
    flush();
    if (!targets_.back().scissors.empty())
        targets_.back().scissors.pop_back();
    applyScissor();
}

void GxRenderer::pushTarget(GxTexture* texture) {
    flush();
    // The new entry has no scissors, so those of the target below don't clip what is drawn off
    // screen.
    targets_.push_back({texture, true, {0, 0, texture->getPixelsWide(), texture->getPixelsHigh()}, {}});
    drewOffScreen_ = true;
    applyTarget();
}

void GxRenderer::clearTarget(GxColor4F color) {
    flush();
    if (drawing_)
        GxDevice::get()->clear(gxPremultiplied(color));
}

void GxRenderer::popTarget() {
    flush();
    // The screen's entry stays, even after one `popTarget` too many.
    if (targets_.size() > 1)
        targets_.pop_back();
    applyTarget();
}

GxBitmap GxRenderer::readPixels(GxTexture* texture) {
    const int width = texture->getPixelsWide();
    const int height = texture->getPixelsHigh();
    // Pushing flushes first, so quads still queued for this very texture are among the pixels that
    // are read.
    pushTarget(texture);
    GxBitmap bitmap = drawing_ ? GxDevice::get()->readPixels(width, height, texture->getDensity())
                               : GxBitmap(width, height, texture->getDensity());
    popTarget();
    return bitmap;
}

void GxRenderer::applyTarget() {
    const Target& target = targets_.back();
    targetSize_ = target.texture ? target.texture->getContentSize() : GxView::get()->getDesignResolutionSize();
    // The size has to be set before, as the device gets it here. The scissor comes last, since its
    // conversion uses both the size and the flag.
    drawing_ = target.open && hasContext() && GxDevice::get()->setTarget(target.texture, target.viewport, targetSize_);
    applyScissor();
}

void GxRenderer::applyScissor() {
    if (!drawing_)
        return;
    const Target& target = targets_.back();
    if (target.scissors.empty()) {
        GxDevice::get()->setScissor(std::nullopt);
        return;
    }
    const GxRect& rect = target.scissors.back();
    // Points become pixels with one scale for both axes: at scale 2 and a viewport that starts at
    // 40, x = 10 becomes 60.
    const float scale = target.viewport.size.width / targetSize_.width;
    GxDevice::get()->setScissor(
        rect.isEmpty() ? GxRect() : GxRect(target.viewport.origin + rect.origin * scale, rect.size * scale));
}
