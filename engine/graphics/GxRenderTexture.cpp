/*
 * Draws nodes into a texture by way of the renderer's stack of targets. `begin` pushes the texture
 * and `end` pops it, and `open_` keeps a repeated call of either from touching the stack.
 * `createImage` reads the pixels back, turns them upright and makes their alpha straight.
 */
#include "graphics/GxRenderTexture.h"

#include "files/GxFileUtils.h"
#include "graphics/GxImage.h"
#include "graphics/GxPictureSources.h"
#include "graphics/GxRenderer.h"
#include "scene/GxNode.h"
#include "scene/GxView.h"

#include <algorithm>
#include <cmath>

int GxRenderTexture::getArtDensity() {
    // Scale 2.3 gives 4.6 and so 5; scale 1.3 gives 3, which is raised to 4.
    return std::clamp(std::ceil(2 * GxView::get()->getScale()), 4.0f, 8.0f);
}

GxRenderTexture* GxRenderTexture::create(int width, int height, int density) {
    return gxCreate<GxRenderTexture>(width, height, density);
}

bool GxRenderTexture::init(int width, int height, int density) {
    // Multiplied as doubles, since the product of two large ints could overflow before the check.
    if (density < 1 || !GxBitmap::isAllowedSize(double(width) * density, double(height) * density)) {
        gxLogOnce("An off-screen target of %d x %d points can't be made", width, height);
        return false;
    }
    auto source = std::make_shared<GxCanvasSource>(width * density, height * density, density);
    texture_ = GxPointer<GxTexture>::adopt(new GxTexture(std::move(source)));
    return true;
}

GxRenderTexture::~GxRenderTexture() {
    // Takes a target that is still open off the stack. The renderer pops whichever is on top, so
    // nested targets have to end in the reverse order of their `begin`.
    end();
}

void GxRenderTexture::begin() {
    if (!std::exchange(open_, true))
        GxRenderer::get()->pushTarget(texture_);
}

void GxRenderTexture::beginWithClear(float red, float green, float blue, float alpha) {
    begin();
    GxRenderer::get()->clearTarget({red, green, blue, alpha});
}

void GxRenderTexture::draw(GxNode* node) {
    GX_ASSERT(open_, "Drawing into an off-screen target that wasn't begun");
    if (node && open_)
        node->visit({});
}

void GxRenderTexture::end() {
    if (std::exchange(open_, false))
        GxRenderer::get()->popTarget();
}

GxImage* GxRenderTexture::createImage() const {
    GxBitmap bitmap = GxRenderer::get()->readPixels(texture_);
    bitmap.flipVertically();
    bitmap.unpremultiply();
    return GxImage::create(std::move(bitmap));
}

bool GxRenderTexture::saveToFile(const std::string& path) const {
    // A blank file would be taken for the picture in every later run.
    if (!GxRenderer::get()->hasContext())
        return false;
    GxPointer<GxImage> image = createImage();
    image.deautorelease();
    return image->saveToFile(GxFileUtils::isAbsolutePath(path) ? path : GxFileUtils::get()->getWritablePath() + path);
}
