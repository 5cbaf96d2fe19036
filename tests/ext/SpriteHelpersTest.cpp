/*
 * Exercises the sprite, rectangle, sheet and particle helpers by putting real nodes on a stage,
 * feeding them touches and letting time pass in steps. The button tests share one fixture, where a
 * menu is the parent of a close button and counts both its own exits and the touches that the
 * button lets through. A tap thus runs from the dispatcher to the button and, after the press
 * effect, on to exitMenu. Tests that read pixels call startGraphics before they draw. Steps of
 * time add up within a test, so changing one shifts the checks after it.
 */
#include "audio/GxAudio.h"
#include "ext/GxParticleEffects.h"
#include "ext/GxRectUtils.h"
#include "ext/GxSecuritySpriteCache.h"
#include "ext/GxSpriteExt.h"
#include "ext/PartialSprite.h"
#include "ext/RHDict.h"
#include "graphics/GxImage.h"
#include "products/CarLockManager.h"
#include "scene/GxLayer.h"
#include "scene/GxTouchDispatcher.h"
#include "support/Graphics.h"
#include "support/StageFixture.h"
#include "ui/RHCloseButton.h"
#include "ui/RHMenuInterface.h"

namespace {

constexpr GxPoint kMiddle{240, 160};
constexpr GxColor4B kRed{255, 0, 0, 255};
constexpr GxColor4B kClear{};

class Menu : public GxLayer, public RHMenuInterface {
public:
    void exitMenu() override {
        ++exits;
        if (leaves)
            removeFromParent();
    }
    // The raised count is not zero, so as a bool it accepts the touch.
    bool onTouchBegan(const GxTouch&) override { return ++touches; }

    int exits = 0;
    int touches = 0;
    bool leaves = false;
};

class Button : public StageFixture {
protected:
    // Menu and button both get -5, so the menu's touch count tells whether the button took a touch
    // or let it pass.
    Button() : menu(show(gxCreate<Menu>(), {})) {
        button = RHCloseButton::create(menu, -5);
        button->setPosition(kMiddle);
        menu->addChild(button);
        menu->setTouchPriority(-5);
        menu->setTouchEnabled(true);
    }

    static void slide(GxPoint from, GxPoint to) {
        GxTouchDispatcher::get()->touchBegan(from);
        GxTouchDispatcher::get()->touchMoved(to);
        GxTouchDispatcher::get()->touchEnded(to);
    }

    // The fixture owns the menu but only watches the button, so dropping this pointer lets both be
    // freed once the menu leaves the stage.
    GxPointer<Menu> menu;
    GxWeakRef<RHCloseButton> button;
};

TEST_F(Button, APressDipsGlowsBansClicksAndThenActs) {
    // A rest scale other than 1 shows that the dip is relative: 1.5 is three quarters of 2.
    button->setScale(2);
    tapAt(kMiddle);
    EXPECT_EQ(menu->touches, 0);
    EXPECT_EQ(GxAudio::get()->getRecentEffects().back().file, "click.mp3");

    stepSeconds(0.15);
    EXPECT_NEAR(button->getScale(), 1.5, 0.06);
    EXPECT_GT(button->getChildByTag(GxSpriteExt::kGlowTag)->getOpacity(), 100);
    // This tap falls into the ban on clicks and must add no second exit. The action is still
    // waiting at 0.25 s and has run by 0.33 s.
    tapAt(kMiddle);
    stepSeconds(0.1);
    EXPECT_EQ(menu->exits, 0);
    stepSeconds(0.08);
    EXPECT_EQ(menu->exits, 1);
    EXPECT_FALSE(player->getForbidClicks());

    stepSeconds(1);
    EXPECT_EQ(menu->exits, 1);
    EXPECT_EQ(button->getScale(), 2);
    EXPECT_EQ(button->getChildCount(), 0u);
}

TEST_F(Button, ASecondPressWhileTheFirstGlowLingersActsToo) {
    tapAt(kMiddle);
    // By now the action has run and clicks are allowed again, but the first glow is not yet gone.
    // Both glows must be removed in the end.
    stepSeconds(0.35);
    tapAt(kMiddle);
    stepSeconds(1);
    EXPECT_EQ(menu->exits, 2);
    EXPECT_EQ(button->getChildCount(), 0u);
}

TEST_F(Button, AFlashInMidBounceStillReturnsToTheRestScale) {
    button->setScale(2, 3);
    GxSpriteExt::validateButton(button, menu, &Menu::exitMenu);
    stepSeconds(0.1);
    // The second flash starts while the scale is off its rest value. If it took the current scale
    // as the one to return to, the button would stay shrunken. It brings no action of its own, and
    // the first one must still run once.
    GxSpriteExt::validateButton(button, menu, nullptr);
    stepSeconds(1);
    EXPECT_EQ(GxPoint(button->getScaleX(), button->getScaleY()), GxPoint(2, 3));
    EXPECT_EQ(menu->exits, 1);
}

TEST_F(Button, TheCloseButtonNeedsBothEndsOfAnAcceptedTouchOnIt) {
    // The first slide is taken by the button but ends off it, so nothing closes. The second begins
    // beside the button and goes to the menu, which makes the one touch counted.
    slide(kMiddle, {10, 10});
    slide({10, 10}, kMiddle);
    EXPECT_EQ(menu->touches, 1);

    // A hidden button and one whose predicate refuses both let the tap through, raising the menu's
    // count from 1 to 3.
    button->setVisible(false);
    tapAt(kMiddle);
    button->setVisible(true);
    button->setTouchPredicate([](const GxTouch&) { return false; });
    tapAt(kMiddle);
    stepSeconds(1);
    EXPECT_EQ(menu->touches, 3);
    EXPECT_EQ(menu->exits, 0);

    int ownCloses = 0;
    // A null predicate lifts the refusal. The close action then runs in place of exitMenu, so the
    // menu counts no exit.
    button->setTouchPredicate(nullptr);
    button->setCloseAction([&] { ++ownCloses; });
    tapAt(kMiddle);
    stepSeconds(1);
    EXPECT_EQ(ownCloses, 1);
    EXPECT_EQ(menu->exits, 0);
}

TEST_F(Button, AMenuThatClosesItselfIsFreedAndClicksComeBack) {
    menu->leaves = true;
    const GxWeakRef<Menu> watched = menu.data();
    // With the fixture's reference gone, leaving the stage destroys the menu and its button in the
    // middle of the press. The ban on clicks must be lifted all the same.
    menu = nullptr;
    tapAt(kMiddle);
    stepSeconds(0.4);
    EXPECT_TRUE(watched.isNull());
    EXPECT_TRUE(button.isNull());
    EXPECT_FALSE(player->getForbidClicks());
}

using SpriteHelpers = StageFixture;

TEST_F(SpriteHelpers, ABlinkIgnoresASecondOneAndEndsInTheFirstColour) {
    constexpr GxColor3B kOwn{10, 20, 30};
    GxSprite* sprite = show(GxSprite::create("whiteSquare.png"));
    sprite->setColor(kOwn);
    GxSpriteExt::makeSpriteBlink(sprite, kGxBlack, kGxWhite, 2, 0.5f);
    stepSeconds(1);
    EXPECT_GT(sprite->getColor().r, 240);
    // At this moment the sprite is nearly white. A second blink that was let in would remember
    // that as the colour to restore, and kOwn would be lost.
    GxSpriteExt::makeSpriteBlink(sprite, kGxBlack, kGxBlack, 9, 0.5f);
    stepSeconds(1.55);
    EXPECT_EQ(sprite->getColor(), kOwn);
    EXPECT_EQ(sprite->numberOfRunningActions(), 0u);
}

TEST_F(SpriteHelpers, AnOutlineStandsUprightAroundTheShapeAndIsHollow) {
    startGraphics();
    // Only the upper left quarter is painted.
    GxSprite* shape = GxSprite::create(writePicture("corner.png", 40, 40, {{kRed, kClear}, {kClear, kClear}}));
    // The outline adds a margin of 10 on each side of the 40 point picture. With y pointing up,
    // the painted quarter then covers x from 10 to 30 and y from 30 to 50, so its centre is (20,
    // 40). An upside-down result would have its centre at y 20.
    GxSprite* outline = GxSpriteExt::makeOutlineSprite(GxSpriteExt::useAliasTexParams(shape));
    ASSERT_EQ(outline->getContentSize(), GxSize(60, 60));

    outline->setAnchorPoint({0, 0});
    const GxImage* image = drawNode(outline, 60, 60);
    const GxRect area = paintedArea(image);
    EXPECT_NEAR(area.center().x, 20, 1);
    EXPECT_NEAR(area.center().y, 40, 1);
    EXPECT_NEAR(area.size.width, 23, 2);
    // The point at x 9 lies just outside the shape's left edge at 10, where the line runs, while
    // (20, 40) is the middle and must be empty.
    EXPECT_GT(colorAt(image, {9, 40}).a, 100);
    EXPECT_EQ(colorAt(image, {20, 40}).a, 0);
}

TEST_F(SpriteHelpers, APartialSpriteShowsItsWindowOnly) {
    startGraphics();
    PartialSprite* partial = show(PartialSprite::create(GxSprite::create(writePicture("red.png", 40, 40, {{kRed}}))));
    EXPECT_THAT(screenColorAt(kMiddle), testing::Not(IsColor(kRed)));

    // Nothing is drawn until a window is set. This one is 20 by 10 and shows at x from 230 to 250
    // and y from 150 to 160; each outside point lies 2 beyond one edge.
    partial->setVisibleRect({30, 30, 20, 10});
    EXPECT_THAT(screenColorAt({232, 152}), IsColor(kRed));
    EXPECT_THAT(screenColorAt({248, 158}), IsColor(kRed));
    for (const GxPoint outside : {GxPoint(228, 155), GxPoint(252, 155), GxPoint(240, 148), GxPoint(240, 162)})
        EXPECT_THAT(screenColorAt(outside), testing::Not(IsColor(kRed))) << outside.x << "," << outside.y;
}

TEST_F(SpriteHelpers, TheProtectedCacheMarksASheetOnlyWhenItsTextureLoads) {
    GxSecuritySpriteCache cache;
    cache.addSpriteFramesWithSecurityFile("rainbow.plist");
    cache.addSpriteFramesWithSecurityFile("absent.plist");
    cache.addSpriteFramesWithSecurityFile("smiley.plist", "smiley.png");
    EXPECT_TRUE(cache.isSheetLoaded("rainbow.plist"));
    EXPECT_FALSE(cache.isSheetLoaded("absent.plist"));
    EXPECT_FALSE(cache.isSheetLoaded("smiley.plist"));

    // A missing plist name and a missing texture name are told apart in the log, with one message
    // for each call.
    cache.addSpriteFramesWithSecurityFile(nullptr);
    cache.addSpriteFramesWithSecurityFile("a.plist", static_cast<const char*>(nullptr));
    EXPECT_EQ(log.count("plist filename should not be NULL"), 1);
    EXPECT_EQ(log.count("texture name should not be null"), 1);
}

TEST(RectUtils, EdgesCountAndSizesMayBeNegative) {
    constexpr GxRect kSquare{0, 0, 10, 10};
    EXPECT_TRUE(GxRectContainsPoint(kSquare, {10, 10}));
    EXPECT_FALSE(GxRectContainsPoint(kSquare, {10.01, 5}));
    EXPECT_TRUE(GxRectContainsPoint({3, 4, 0, 0}, {3, 4}));
    // The first rectangle shares only the corner (10, 10), the second crosses the square with no
    // corner inside it, and the third has negative sizes and really spans 9 to 15.
    for (const GxRect touching : {GxRect(10, 10, 5, 5), GxRect(-5, 4, 30, 2), GxRect(15, 15, -6, -6)})
        EXPECT_TRUE(GxRectIntersectsRect(kSquare, touching)) << touching.minX();
    for (const GxRect apart : {GxRect(20, 0, 5, 5), GxRect(0, 20, 10, 5)})
        EXPECT_FALSE(GxRectIntersectsRect(kSquare, apart)) << apart.minX();
    // A difference of 0.0005 counts as equal, one of 0.002 does not.
    EXPECT_TRUE(GxRectIsEqualToRect(kSquare, {0.0005, 0, 10, 10}));
    EXPECT_FALSE(GxRectIsEqualToRect(kSquare, {0, 0, 10, 10.002}));
}

using Particles = StageFixture;

TEST_F(Particles, EveryEffectEmitsAndRemovesItselfInTime) {
    const struct {
        const char* name;
        GxParticleSystem* (*make)();
        double seconds; // Of emitting, and a particle's mean life.
    } cases[] = {
        {"coins", []() -> GxParticleSystem* { return GxParticleCoins::create(5000); }, 1.2},
        {"stars", []() -> GxParticleSystem* { return GxParticleExplosionStars::create(30); }, 1.03},
        {"hearts", []() -> GxParticleSystem* { return GxParticleHeart::create(30); }, 2.5},
        {"sparks", []() -> GxParticleSystem* { return GxParticleMetalSparkles::create(30); }, 1.5},
        {"paint", []() -> GxParticleSystem* { return GxParticlePaint::create(2); }, 6.2},
        {"smoke", []() -> GxParticleSystem* { return GxParticleSmokeTrail::create(30); }, 1},
        {"sparkles", []() -> GxParticleSystem* { return GxParticleSparkles::create(); }, 20.8},
        {"trail", []() -> GxParticleSystem* { return GxParticleSparklesTrail::create(30); }, 1.3},
        {"rays", []() -> GxParticleSystem* { return GxParticleSpeedUpRay::create(); }, 1.5},
    };
    for (const auto& expected : cases) {
        SCOPED_TRACE(expected.name);
        const GxWeakRef<GxParticleSystem> effect = show(expected.make());
        EXPECT_NE(effect->getTexture(), nullptr);
        // The coins are asked for 5000 particles, so this checks the upper limit.
        EXPECT_LE(effect->getTotalParticles(), 1000);
        // Each effect must be alive 0.45 s before its stated time and gone 0.3 s after it. For
        // smoke, with 1 s, that means particles at 0.55 s and no node at 1.3 s.
        stepSeconds(expected.seconds - 0.45);
        ASSERT_FALSE(effect.isNull());
        EXPECT_GT(effect->getParticleCount(), 0);
        stepSeconds(0.75);
        EXPECT_TRUE(effect.isNull());
    }
}

TEST_F(Particles, APaintCloudHasItsColourFromTheCatalogue) {
    const RHDict red = RHDict::create(), paints = RHDict::create(), table = RHDict::create();
    red.setInt("Red", 255);
    paints.setDictionary("Paint2", red);
    table.setDictionary("PaintColor", paints);
    // The catalogue has to be in place before the cloud is created. Number 2 finds Paint2, whose
    // red of 255 becomes 1, while number 3 has no entry and gets no red.
    CarLockManager::get()->setPaintColor(table);

    const GxParticleSettings& cloud = GxParticlePaint::create(2)->settings();
    EXPECT_EQ(cloud.startColor.value.r, 1);
    EXPECT_EQ(cloud.endColor.value.r, 1);
    EXPECT_EQ(cloud.endColor.value.g, 0);
    EXPECT_EQ(GxParticlePaint::create(3)->settings().startColor.value.r, 0);
}

} // namespace
