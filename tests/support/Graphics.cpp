/*
 * Draws scenes and nodes into images and measures them. A single off-screen window serves the
 * whole process; drawScreen and drawNode open it on demand, so a test can begin with either. Image
 * rows run from the top while points count from the bottom left, and colorAt makes the turn, also
 * for paintedArea.
 */
#include "support/Graphics.h"

#include "graphics/GxImage.h"
#include "graphics/GxRenderTexture.h"
#include "graphics/GxRenderer.h"
#include "scene/GxDirector.h"
#include "scene/GxView.h"
#include "scene/GxWindow.h"
#include "support/TestProcess.h"

namespace {

GxWindow* window = nullptr;

// The widest difference among the four channels decides: at a tolerance of 2, 253 matches 255 and
// 252 doesn't.
MATCHER_P2(IsNear, expected, tolerance, "is about " + testing::PrintToString(expected)) {
    return std::max({std::abs(arg.r - expected.r), std::abs(arg.g - expected.g), std::abs(arg.b - expected.b),
                     std::abs(arg.a - expected.a)}) <= tolerance;
}

} // namespace

void startGraphics() {
    if (window)
        return;
    disableLeakCheck();
    window = GxWindow::open(GxWindow::Kind::Offscreen, 960, 640).release();
    ASSERT_TRUE(window) << "No OpenGL ES 2 context";
    GxView::get()->setDesignResolutionSize({480, 320});
}

void loseGraphicsContext() {
    ASSERT_TRUE(window && window->recreateContext());
}

GxImage* drawScreen() {
    startGraphics();
    GxDirector::get()->drawScreen();
    return GxRenderer::get()->captureScreen();
}

GxImage* drawNode(GxNode* node, int width, int height) {
    startGraphics();
    GxRenderTexture* canvas = GxRenderTexture::create(width, height, 1);
    canvas->beginWithClear(0, 0, 0, 0);
    canvas->draw(node);
    canvas->end();
    return canvas->createImage();
}

GxColor4B screenColorAt(GxPoint point) {
    GxPointer<GxImage> screen = drawScreen();
    screen.deautorelease();
    const GxPoint pixel = GxView::get()->pointToPixel(point);
    return screen->getPixel(pixel.x, pixel.y);
}

GxColor4B colorAt(const GxImage* image, GxPoint point) {
    // In an image 10 pixels high, y = 0 reads row 9 and y = 9.5 reads row 0.
    return image->getPixel(point.x, image->getHeight() - 1 - int(point.y));
}

GxRect paintedArea(const GxImage* image) {
    // An alpha of 32 still counts as nothing; without a pixel above it the area stays empty.
    constexpr int kFaint = 32;
    GxRect area;
    for (int y = 0; y < image->getHeight(); ++y)
        for (int x = 0; x < image->getWidth(); ++x)
            if (colorAt(image, {x, y}).a > kFaint)
                area = area.isEmpty() ? GxRect(x, y, 1, 1) : area.unionWith({x, y, 1, 1});
    return area;
}

std::string writePicture(const std::string& name, int width, int height,
                         const std::vector<std::vector<GxColor4B>>& colors, int density) {
    GxBitmap bitmap(width * density, height * density, density);
    for (int y = 0; y < bitmap.height; ++y) {
        // Picks the colour by integer division: two rows of colours over four rows of pixels give
        // 0, 0, 1, 1. Neither the list nor a row may be empty.
        const auto& row = colors[y * colors.size() / bitmap.height];
        for (int x = 0; x < bitmap.width; ++x)
            bitmap.at(x, y) = row[x * row.size() / bitmap.width];
    }
    const std::string path = temporaryFolder() + name;
    EXPECT_TRUE(GxImage::create(std::move(bitmap))->saveToFile(path));
    return path;
}

testing::Matcher<GxColor4B> IsColor(GxColor4B expected, int tolerance) {
    return IsNear(expected, tolerance);
}

// The plus signs turn the channels into ints, which would otherwise print as characters.
void PrintTo(const GxColor4B& color, std::ostream* out) {
    *out << "(" << +color.r << ", " << +color.g << ", " << +color.b << ", " << +color.a << ")";
}
