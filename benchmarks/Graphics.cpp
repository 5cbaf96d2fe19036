/*
 * Times 10,000 moving sprites drawn by the engine against a hand-written GL loop, and the creation
 * of short labels with a repeated text. The sprite loops each open an offscreen window and share
 * the movers, the sheet and the sizes, so their load is alike. Each checks its outcome after the
 * loop and reports an error if it isn't as expected. The label functions share showKnownText and
 * differ only in the lambda that creates the label.
 */
#include "Figure.h"

#include "base/GxRandom.h"
#include "ext/GxLabelTTFUtil.h"
#include "ext/HDLabelTTF.h"
#include "graphics/GxImage.h"
#include "graphics/GxLabel.h"
#include "graphics/GxRenderer.h"
#include "scene/GxWindow.h"

#include <GLES2/gl2.h>

#include <algorithm>

namespace {

constexpr int kSpriteCount = 10000;
constexpr int kWidth = 960;
constexpr int kHeight = 640;
constexpr int kSheetSide = 64;
constexpr int kSpriteSide = 8;
constexpr int kFrameCount = kSheetSide / kSpriteSide;

struct Mover {
    float x, y, speed;
    // Column of the sheet's top row, from 0 to 7: sprite 13 shows column 5, which starts at pixel
    // 40.
    int frame;

    // Starts again at the left edge: 959.5 plus a speed of 1.5 is 961, not below 960, so x becomes
    // 0.
    void advance() { x = x + speed < kWidth ? x + speed : 0; }
};

std::vector<Mover> makeMovers() {
    std::vector<Mover> movers;
    for (int index = 0; index < kSpriteCount; ++index)
        movers.push_back(
            {gxRandomFraction() * kWidth, gxRandomFraction() * kHeight, 1 + gxRandomFraction(), index % kFrameCount});
    return movers;
}

GxBitmap makeSheet() {
    GxBitmap sheet(kSheetSide, kSheetSide);
    // No colour part exceeds alpha, as premultiplied pixels require; usePlainSheet blends to
    // match.
    std::fill(sheet.pixels.begin(), sheet.pixels.end(), GxColor4B{100, 50, 0, 200});
    return sheet;
}

// Returns null after marking the run as skipped; the caller must then leave before its first GL
// call.
std::unique_ptr<GxWindow> openWindow(benchmark::State& state) {
    auto window = GxWindow::open(GxWindow::Kind::Offscreen, kWidth, kHeight);
    if (!window)
        state.SkipWithError("No OpenGL ES 2 context");
    return window;
}

void drawSprites(benchmark::State& state) {
    const auto window = openWindow(state);
    if (!window)
        return;
    GxTexture* sheet = GxTexture::createWithImage(GxImage::create(makeSheet()));
    GxNode* root = GxNode::create();
    std::vector<Mover> movers = makeMovers();
    std::vector<GxSprite*> sprites;
    for (const Mover& mover : movers) {
        sprites.push_back(GxSprite::createWithTexture(sheet, {mover.frame * kSpriteSide, 0, kSpriteSide, kSpriteSide}));
        root->addChild(sprites.back());
    }

    for (auto _ : state) {
        for (int index = 0; index < kSpriteCount; ++index) {
            movers[index].advance();
            sprites[index]->setPosition({movers[index].x, movers[index].y});
        }
        GxRenderer::get()->beginFrame({0, 0, 0, 1}, true);
        root->visit({});
        GxRenderer::get()->endFrame();
        window->swap();
    }
    // All sprites share one texture, so they should go out as a single batch. More calls would
    // mean that the figure times something else.
    if (GxRenderer::get()->getDrawCallCount() != 1)
        state.SkipWithError("The sprites weren't drawn in one call");
}

void usePlainProgram() {
    const std::pair<GLenum, const char*> sources[] = {
        {GL_VERTEX_SHADER, "attribute vec4 corner; varying vec2 at;"
                           "void main() { gl_Position = vec4(corner.xy, 0, 1); at = corner.zw; }"},
        {GL_FRAGMENT_SHADER, "precision highp float; uniform sampler2D sheet; varying vec2 at;"
                             "void main() { gl_FragColor = texture2D(sheet, at); }"}};
    const GLuint program = glCreateProgram();
    for (const auto& [kind, source] : sources) {
        const GLuint shader = glCreateShader(kind);
        glShaderSource(shader, 1, &source, nullptr);
        glCompileShader(shader);
        glAttachShader(program, shader);
    }
    // A binding takes effect at the next link, so it has to come before glLinkProgram.
    glBindAttribLocation(program, 0, "corner");
    glLinkProgram(program);
    glUseProgram(program);
}

void usePlainSheet() {
    GLuint texture = 0;
    glGenTextures(1, &texture);
    glBindTexture(GL_TEXTURE_2D, texture);
    glTexImage2D(GL_TEXTURE_2D, 0, GL_RGBA, kSheetSide, kSheetSide, 0, GL_RGBA, GL_UNSIGNED_BYTE,
                 makeSheet().pixels.data());
    // The default filter expects mipmaps, and only level 0 is uploaded; without this line the
    // texture would count as incomplete.
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, GL_LINEAR);
    glEnable(GL_BLEND);
    glBlendFunc(GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
}

void drawVertexArray(benchmark::State& state) {
    struct Corner {
        float x, y, u, v;
    };
    const auto window = openWindow(state);
    if (!window)
        return;
    usePlainProgram();
    usePlainSheet();
    std::vector<Mover> movers = makeMovers();
    std::vector<Corner> corners(kSpriteCount * 4);
    // 10,000 sprites have 40,000 corners, so the highest index is 39,999. Sixteen bits suffice up
    // to 16,384 sprites.
    std::vector<GLushort> indexes;
    // Two triangles a sprite, which share the corners 1 and 2: sprite 2 gives 8, 9, 10 and 10, 9,
    // 11.
    for (int sprite = 0; sprite < kSpriteCount; ++sprite)
        for (int corner : {0, 1, 2, 2, 1, 3})
            indexes.push_back(sprite * 4 + corner);
    glViewport(0, 0, kWidth, kHeight);
    // With no buffer bound, GL takes the pointers below as addresses in our own memory. The one to
    // the corners is handed over once, so that vector mustn't be resized afterwards.
    glBindBuffer(GL_ARRAY_BUFFER, 0);
    glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, 0);
    glVertexAttribPointer(0, 4, GL_FLOAT, GL_FALSE, sizeof(Corner), corners.data());

    // Clip space is 2 wide, so half a sprite is 4 pixels * 2 / 960, the same as 8 / 960.
    constexpr float kHalfWidth = float(kSpriteSide) / kWidth;
    constexpr float kHalfHeight = float(kSpriteSide) / kHeight;
    constexpr float kCell = 1.0f / kFrameCount;
    for (auto _ : state) {
        Corner* corner = corners.data();
        for (Mover& mover : movers) {
            mover.advance();
            // Maps pixels to the range from -1 to 1: x = 240 gives -0.5.
            const float x = mover.x * (2.0f / kWidth) - 1;
            const float y = mover.y * (2.0f / kHeight) - 1;
            const float u = mover.frame * kCell;
            *corner++ = {x - kHalfWidth, y - kHalfHeight, u, kCell};
            *corner++ = {x + kHalfWidth, y - kHalfHeight, u + kCell, kCell};
            *corner++ = {x - kHalfWidth, y + kHalfHeight, u, 0};
            *corner++ = {x + kHalfWidth, y + kHalfHeight, u + kCell, 0};
        }
        glClear(GL_COLOR_BUFFER_BIT);
        glDrawElements(GL_TRIANGLES, indexes.size(), GL_UNSIGNED_SHORT, indexes.data());
        window->swap();
    }
    // GL keeps an error until it is asked for, so one check here covers the setup and all frames.
    if (glGetError() != GL_NO_ERROR)
        state.SkipWithError("GL refused the vertex array");
}

template <class Create>
void showKnownText(benchmark::State& state, Create create) {
    const std::string text = "1,250";
    // Besides proving that there is a picture, this first label makes the text a known one before
    // timing starts.
    if (const GxSprite* first = create(text); !first || !first->getTexture())
        return state.SkipWithError("The label is empty");
    for (auto _ : state) {
        benchmark::DoNotOptimize(create(text));
        GxAutoreleasePool::drain();
    }
}

void showGameLabel(benchmark::State& state) {
    showKnownText(state, [](const std::string& text) { return GxLabelTTFUtil::create(text, 16); });
}

void showPlainLabel(benchmark::State& state) {
    showKnownText(state, [](const std::string& text) { return GxLabel::create(text, "", 16); });
}

const Figure kSprites("10,000 moving sprites of one sheet", drawSprites, 2, drawVertexArray);
const Figure kGameLabel("the game's label with a text just shown", showGameLabel, std::chrono::microseconds(5));
const Figure kPlainLabel("plain label with a text just shown", showPlainLabel, std::chrono::microseconds(5));

} // namespace
