// What really reaches the screen and the off-screen targets.

#include "files/GxFileUtils.h"
#include "graphics/GxGrid.h"
#include "graphics/GxImage.h"
#include "graphics/GxLayerGradient.h"
#include "graphics/GxProgressTimer.h"
#include "graphics/GxRenderTexture.h"
#include "graphics/GxRenderer.h"
#include "graphics/GxTextureCache.h"
#include "scene/GxDirector.h"
#include "scene/GxView.h"
#include "support/Frames.h"
#include "support/Graphics.h"
#include "support/TestProcess.h"

namespace {

constexpr GxColor4B kRed{255, 0, 0, 255}, kGreen{0, 255, 0, 255}, kBlue{0, 0, 255, 255};
// kClear has zero in every channel, alpha included.
constexpr GxColor4B kWhite{255, 255, 255, 255}, kBlack{0, 0, 0, 255}, kClear{};

class Drawing : public testing::Test {
protected:
    void SetUp() override {
        startGraphics();
        GxFileUtils::get()->setResourceRoot(temporaryFolder());
        // Colours are listed from the top row down: red and green above, blue and white below,
        // each a square of 10. Four different corners make a flip or a turn visible.
        writePicture("corners.png", 20, 20, {{kRed, kGreen}, {kBlue, kWhite}}, 4);
        writePicture("white.png", 16, 16, {{kWhite}}, 4);
    }

    /// With its lower left corner at the place.
    static GxSprite* placed(GxSprite* sprite, GxPoint place = {}) {
        sprite->setAnchorPoint({});
        sprite->setPosition(place);
        return sprite;
    }
    static GxSprite* placed(const std::string& name, GxPoint place = {}) {
        return placed(GxSprite::create(name), place);
    }
    static GxRenderTexture* canvasWith(GxNode* node) {
        GxRenderTexture* canvas = GxRenderTexture::create(20, 20);
        // The ground is white but fully transparent, so a mistake in handling its alpha would show
        // as a light patch.
        canvas->beginWithClear(1, 1, 1, 0);
        canvas->draw(node);
        canvas->end();
        return canvas;
    }
};

class ClippedNode : public GxNode {
public:
    void visit(const GxTransform& parentToTarget) override {
        // Has to live until the children are drawn, as its end lifts the clip. The rectangle is
        // used as given, without applying the node's transform.
        const GxScissor scissor(clip);
        GxNode::visit(parentToTarget);
    }

    GxRect clip;
};

GxNode* clipped(const GxRect& clip, GxNode* child) {
    auto* node = gxCreate<ClippedNode>();
    node->clip = clip;
    node->addChild(child);
    return node;
}

} // namespace

TEST_F(Drawing, SpritesStandUprightAndFlipAndTurn) {
    const struct {
        bool flipX, flipY;
        float rotation;
        GxColor4B topLeft;
    } cases[] = {{false, false, 0, kRed},
                 {true, false, 0, kGreen},
                 {false, true, 0, kBlue},
                 {true, true, 0, kWhite},
                 {false, false, 90, kBlue}};
    GxSprite* sprite = GxSprite::create("corners.png");
    // The sprite is centred here, so the probe at 95, 55 lies in its upper left quarter. A
    // clockwise turn by 90 degrees brings the lower left corner, blue, to that place.
    sprite->setPosition({100, 50});
    showScene(sprite);
    for (const auto& test : cases) {
        sprite->setFlipX(test.flipX);
        sprite->setFlipY(test.flipY);
        sprite->setRotation(test.rotation);
        EXPECT_THAT(screenColorAt({95, 55}), IsColor(test.topLeft));
    }
}

TEST_F(Drawing, RectanglesCountFromTheTopAndMayExceedThePicture) {
    // Counted from the bottom, this rectangle would show white instead of green.
    EXPECT_THAT(colorAt(drawNode(placed(GxSprite::create("corners.png", {10, 0, 10, 10})), 10, 10), {5, 5}),
                IsColor(kGreen));

    const GxImage* band = drawNode(placed(GxSprite::create("white.png", {0, 0, 300, 40}), {5, 5}), 320, 50);
    EXPECT_EQ(paintedArea(band), GxRect(5, 5, 300, 40));
    // The outermost pixels: the area starts at 5, so its last column is 5 + 300 - 1 = 304 and its
    // top row 5 + 40 - 1 = 44.
    for (GxPoint point : {GxPoint(5, 44), GxPoint(150, 20), GxPoint(304, 5)})
        EXPECT_EQ(colorAt(band, point), kWhite);
}

TEST_F(Drawing, APictureThatIsReadInManyBandsArrivesWhole) {
    writePicture("tall.png", 100, 301, {{kRed}, {kGreen}, {kBlue}}, 4);
    const GxImage* drawn = drawNode(placed("tall.png"), 110, 310);
    EXPECT_EQ(paintedArea(drawn), GxRect(0, 0, 100, 301));
    // A third of 301 is a little over 100 rows, so 99 from either end stay clear of the blurred
    // seams. Going through every row finds a band that is missing or misplaced.
    for (int y = 0; y < 99; ++y) {
        EXPECT_EQ(colorAt(drawn, {50, y}), kBlue) << y;
        EXPECT_EQ(colorAt(drawn, {50, 300 - y}), kRed) << y;
    }
}

TEST_F(Drawing, BlendFunctionsMeanWhatTheyDoForStraightAlpha) {
    // The sprite's alpha is 128/255 * 128/255, about 0.252. Normal blending gives red 255 * 0.252
    // + 100 * 0.748 = 139 and leaves 75 of the other channels; additive gives 100 + 64 = 164. The
    // shadow ignores the sprite's colour and only darkens, 100 * 0.748 = 75. The second case
    // equals the first because colours are already multiplied by their alpha when they are
    // blended.
    const struct {
        GxBlendFunc blend;
        GxColor4B expected;
    } cases[] = {{kGxBlendNormal, {139, 75, 75, 255}},
                 {{kGxOne, kGxOneMinusSrcAlpha}, {139, 75, 75, 255}},
                 {kGxBlendAdditive, {164, 100, 100, 255}},
                 {kGxBlendShadow, {75, 75, 75, 255}}};
    GxScene* scene = showScene(GxLayerColor::create({100, 100, 100, 255}));
    GxSprite* sprite = placed(writePicture("veil.png", 10, 10, {{{255, 255, 255, 128}}}));
    sprite->setColor({255, 0, 0});
    sprite->setOpacity(128);
    scene->addChild(sprite);
    for (const auto& test : cases) {
        sprite->setBlendFunc(test.blend);
        EXPECT_THAT(screenColorAt({5, 5}), IsColor(test.expected));
    }
}

TEST_F(Drawing, AGlowTakesNoRimFromItsTransparentSurroundings) {
    GxSprite* glow = placed(writePicture("glow.png", 2, 1, {{kRed, {255, 255, 255, 0}}}));
    glow->setScale(50);
    glow->setBlendFunc(kGxBlendAdditive);
    showScene(glow);
    // Halfway between the two pixels. Mixing the colours before applying alpha would bring in half
    // of the invisible white and give about {127, 64, 64}; multiplied first, it adds nothing.
    EXPECT_THAT(screenColorAt({50, 25}), IsColor({127, 0, 0, 255}));
}

TEST_F(Drawing, OnlyFilesOfDensityOneAreSampledByNearestNeighbour) {
    for (int density : {1, 4}) {
        GxSprite* sprite = placed(writePicture(std::to_string(density) + ".png", 2, 1, {{kRed, kBlue}}, density));
        sprite->setScale(100);
        // The colours meet at x 100, so just left of it linear sampling mixes in nearly half of
        // the blue, while nearest-neighbour sampling gives pure red.
        EXPECT_GT(colorAt(drawNode(sprite, 200, 4), {98, 2}).b, 80);
        sprite->getTexture()->setAliasTexParameters();
        EXPECT_EQ(colorAt(drawNode(sprite, 200, 4), {98, 2}) == kRed, density == 1);
    }
}

TEST_F(Drawing, NeighboursShareADrawCallAndSteppedFramesMakeNone) {
    GxScene* scene = showScene();
    // Calls follow changes of texture in drawing order: three whites, two corners, one white make
    // 3. The sprite added after them lies wholly off the screen and would otherwise make a fourth.
    for (const char* name : {"white.png", "white.png", "white.png", "corners.png", "corners.png", "white.png"})
        scene->addChild(placed(name));
    scene->addChild(placed("corners.png", {-100, 0}));
    drawScreen();
    EXPECT_EQ(GxRenderer::get()->getDrawCallCount(), 3);
    stepFrames(1);
    EXPECT_EQ(GxRenderer::get()->getDrawCallCount(), 0);
}

TEST_F(Drawing, MoreQuadsThanOneCallHoldsAreAllDrawn) {
    // 16-bit indices reach 65,536 vertices, or 16,384 quads, and 130 * 130 = 16,900 is more. Each
    // quad covers one pixel of the canvas, so a lost one leaves a pixel that is not green.
    constexpr int kSide = 130;
    GxRenderTexture* canvas = GxRenderTexture::create(kSide, kSide, 1);
    canvas->begin();
    for (int index = 0; index < kSide * kSide; ++index)
        GxRenderer::get()->drawQuad(gxMakeQuad({}, {index % kSide, index / kSide, 1, 1}, {}, kGreen), nullptr);
    canvas->end();
    EXPECT_THAT(canvas->createImage()->getBitmap().pixels, testing::Each(kGreen));
}

TEST_F(Drawing, GradientsRunAlongTheirDirectionAndFadeAsAWhole) {
    GxLayerGradient* layer = GxLayerGradient::create(kRed, {0, 0, 255, 100});
    layer->setContentSize({100, 100});
    // Without a direction the gradient runs downwards, from red at the top to the half-transparent
    // blue at the bottom.
    EXPECT_THAT(colorAt(drawNode(layer, 100, 100), {50, 99}), IsColor(kRed));
    EXPECT_THAT(colorAt(drawNode(layer, 100, 100), {50, 0}), IsColor({0, 0, 255, 100}, 6));

    // The direction's length must not matter, hence the 3. setColor() replaces the start colour,
    // and the opacity scales both ends: the far alpha becomes 100 * 128 / 255 = 50.
    layer = GxLayerGradient::create(kRed, {0, 0, 255, 100}, {3, 0});
    layer->setContentSize({100, 100});
    layer->setColor({0, 255, 0});
    layer->setOpacity(128);
    EXPECT_THAT(colorAt(drawNode(layer, 100, 100), {0, 0}), IsColor({0, 255, 0, 128}));
    EXPECT_NEAR(colorAt(drawNode(layer, 100, 100), {99, 99}).a, 50, 2);
}

TEST_F(Drawing, ScissorsNestAndFollowTheViewport) {
    // With bars the viewport no longer starts at the window's corner, so a scissor that ignores
    // the offset would cut in the wrong place.
    GxView::get()->setDesignResolutionSize({320, 320}); // Leaves bars at both sides.
    // The clips overlap from 30 to 60 across and from 10 to 40 up; the red probes lie just inside
    // those bounds and most of the black ones just outside.
    GxScene* scene = showScene(clipped({10, 10, 50, 50}, clipped({30, 0, 100, 40}, GxLayerColor::create(kRed))));
    // An empty clip must hide everything rather than count as no clip, which would flood the black
    // probes with blue. The same holds for the next pair, whose clips do not meet; the probe at
    // 52, 52 lies in its inner one.
    scene->addChild(clipped({100, 100, 0, 0}, GxLayerColor::create(kBlue)));
    scene->addChild(clipped({0, 0, 5, 5}, clipped({50, 50, 5, 5}, GxLayerColor::create(kBlue))));
    // Drawn last and outside the clips above, to show that they have been lifted.
    scene->addChild(placed("white.png", {200, 200}));

    for (GxPoint inside : {GxPoint(31, 11), GxPoint(59, 39)})
        EXPECT_EQ(screenColorAt(inside), kRed);
    for (GxPoint outside : {GxPoint(29, 20), GxPoint(61, 20), GxPoint(40, 9), GxPoint(40, 41), GxPoint(52, 52)})
        EXPECT_EQ(screenColorAt(outside), kBlack);
    EXPECT_EQ(screenColorAt({205, 205}), kWhite);
}

TEST_F(Drawing, OffScreenPicturesAreUpsideDownAsTexturesAndUprightAndStraightAsFiles) {
    GxSprite* figure = placed("corners.png");
    figure->setOpacity(128);
    GxRenderTexture* canvas = canvasWith(figure);
    // Saving goes to the writable folder, which lies under the resource root, so the file can be
    // loaded back as "documents/figure.png".
    GxFileUtils::get()->setWritablePath(temporaryFolder() + "documents");
    ASSERT_TRUE(canvas->saveToFile("figure.png"));

    const GxImage* file = GxImage::createWithFile("documents/figure.png");
    EXPECT_EQ(file->getBitmap().width, 80);
    EXPECT_EQ(file->getWidth(), 20);
    // Red is 255, not 128: the file's colours are no longer multiplied by their alpha.
    EXPECT_THAT(file->getPixel(5, 5), IsColor({255, 0, 0, 128}));
    // The sprite shows the canvas upside down, so its upper left is the figure's lower left, blue.
    EXPECT_THAT(colorAt(drawNode(placed(GxSprite::createWithTexture(canvas->getTexture())), 20, 20), {5, 15}),
                IsColor({0, 0, 255, 128}));
}

TEST_F(Drawing, ASilhouetteDrawnOffScreenKeepsItsShapeOnAClearGround) {
    GxScene* scene = showScene(GxLayerColor::create(kGreen));
    // The silhouette covers the canvas from x 10 on, leaving the left half clear. At y 10 it is
    // hit whichever way up the canvas is shown.
    GxSprite* shadow = placed("white.png", {10, 0});
    shadow->setBlendFunc(kGxBlendShadow);
    scene->addChild(placed(GxSprite::createWithTexture(canvasWith(shadow)->getTexture())));
    EXPECT_EQ(screenColorAt({15, 10}), kBlack);
    EXPECT_EQ(screenColorAt({5, 10}), kGreen);
}

TEST_F(Drawing, TargetsNestWithoutLosingWhatWasDrawn) {
    GxRenderTexture* outer = GxRenderTexture::create(40, 20, 1);
    outer->begin();
    outer->draw(GxLayerColor::create(kBlue, 40, 20));
    {
        const GxScissor scissor({20, 0, 10, 20});
        // The inner canvas is filled while the outer target and its scissor are active. That
        // scissor starts at 20, where the inner canvas ends, so applying it there would leave the
        // canvas empty. Afterwards it must work again: the red is 20 wide but shows only from 20
        // to 30.
        GxTexture* inner = canvasWith(GxLayerColor::create(kRed))->getTexture();
        outer->draw(placed(GxSprite::createWithTexture(inner), {20, 0}));
    }
    outer->end();
    const GxImage* image = outer->createImage();
    EXPECT_EQ(colorAt(image, {10, 10}), kBlue);
    EXPECT_EQ(colorAt(image, {25, 10}), kRed);
    EXPECT_EQ(colorAt(image, {35, 10}), kBlue);
}

TEST_F(Drawing, EverythingComesBackAfterALostContext) {
    // Only what lies outside it can go.
    GxFileUtils::get()->setResourceRoot(temporaryFolder() + "resources");
    const std::string path = writePicture("gone.png", 20, 20, {{kRed, kGreen}});
    GxTextureCache::get()->addImageAsync(path);
    GxScene* scene = showScene(placed(path));
    scene->addChild(placed(
        GxSprite::createWithTexture(canvasWith(placed(temporaryFolder() + "corners.png"))->getTexture()), {30, 0}));
    // With the file gone, its picture can only come back from what is kept in memory.
    std::remove(path.c_str());
    const GxBitmap before = drawScreen()->getBitmap();
    ASSERT_EQ(screenColorAt({5, 5}), kRed);
    // The canvas is shown upside down, which puts the blue corner at the top.
    ASSERT_EQ(screenColorAt({35, 15}), kBlue);

    loseGraphicsContext();
    loseGraphicsContext(); // Before anything was drawn again.
    GxTextureCache::get()->reloadAllTextures();
    EXPECT_TRUE(drawScreen()->getBitmap().pixels == before.pixels);
    // This time nobody asks for a reload, so drawing has to bring everything back by itself.
    loseGraphicsContext();
    EXPECT_TRUE(drawScreen()->getBitmap().pixels == before.pixels);
}

TEST_F(Drawing, ProgressBarsUncoverTheirPictureFromTheMidpoint) {
    // The bar grows from the midpoint along the axes whose rate is 1; an axis with rate 0 is shown
    // in full. From the upper right corner, 25 per cent of 20 on both axes leaves a square of 5
    // starting at 15, 15. More than 100 per cent counts as 100.
    const struct {
        GxPoint midpoint, rate;
        float percentage;
        GxRect shown;
    } cases[] = {{{0, 0}, {1, 0}, 25, {0, 0, 5, 20}},   {{0, 0}, {0, 1}, 40, {0, 0, 20, 8}},
                 {{1, 1}, {1, 1}, 25, {15, 15, 5, 5}},  {{0.5f, 0.5f}, {1, 0}, 50, {5, 0, 10, 20}},
                 {{0, 0}, {1, 0}, 250, {0, 0, 20, 20}}, {{0, 0}, {1, 0}, 0, {}}};
    const GxImage* whole = drawNode(placed("corners.png"), 20, 20);
    GxProgressTimer* bar = GxProgressTimer::create(GxSprite::create("corners.png"));
    bar->setPosition({10, 10});
    for (const auto& test : cases) {
        bar->setMidpoint(test.midpoint);
        bar->setBarChangeRate(test.rate);
        bar->setPercentage(test.percentage);
        const GxImage* image = drawNode(bar, 20, 20);
        EXPECT_EQ(paintedArea(image), test.shown) << test.percentage;
        // Steps 6 up only where the shown part is higher than that, to stay inside it. Comparing
        // with the whole picture at the same point proves that it is uncovered, not squeezed.
        const GxPoint probe = test.shown.origin + GxPoint(2, 6 * (test.shown.size.height > 6));
        EXPECT_EQ(colorAt(image, probe), test.shown.isEmpty() ? kClear : colorAt(whole, probe)) << test.percentage;
    }
}

TEST_F(Drawing, AGridBendsANodeWithItsChildren) {
    GxSprite* sprite = placed("corners.png", {10, 10});
    sprite->addChild(GxLayerColor::create(kBlack, 4, 4));
    // One column and two rows give vertices 0 to 1 across and 0 to 2 up, placed in the sprite's
    // own coordinates.
    GxGrid* grid = GxGrid::attach(sprite, 1, 2);
    const GxImage* flat = drawNode(sprite, 60, 60);
    EXPECT_EQ(paintedArea(flat), GxRect(10, 10, 20, 20));
    EXPECT_EQ(colorAt(flat, {15, 25}), kRed);
    EXPECT_EQ(colorAt(flat, {12, 12}), kBlack);

    // Lifts the top edge from 20 to 40, so the upper row stretches over 10 to 40 while the lower
    // one keeps its shape and its blue.
    grid->setVertex(0, 2, {0, 40});
    grid->setVertex(1, 2, {20, 40});
    // There is no third vertex across, so this call must change nothing.
    grid->setVertex(2, 2, {500, 500});
    const GxImage* stretched = drawNode(sprite, 60, 60);
    EXPECT_EQ(paintedArea(stretched), GxRect(10, 10, 20, 40));
    EXPECT_EQ(colorAt(stretched, {15, 45}), kRed);
    EXPECT_EQ(colorAt(stretched, {15, 17}), kBlue);

    GxGrid::detach(sprite);
    EXPECT_EQ(paintedArea(drawNode(sprite, 60, 60)), GxRect(10, 10, 20, 20));
}
