/*
 * Checks the grown dinosaur's figure: its bounds, stroll, shadow, ride, bite and touch area, along
 * with the blinking eye of still pictures and the fill of a progress bar. Most tests build a
 * puppet from a species' data with make, put it on the stage with show and then step frames while
 * reading positions or bone rotations. Puppets that are not shown have no owner and vanish with
 * the next frame, which the first test relies on.
 */
#include "dino/figure/DinoPuppet.h"
#include "dino/figure/LifeAnimator.h"
#include "graphics/GxImage.h"
#include "products/CarLockManager.h"
#include "scene/GxTouch.h"
#include "skeleton/GxSkeleton.h"
#include "support/Graphics.h"
#include "support/StageFixture.h"
#include "ui/ProgressBar.h"

#include <set>

namespace {

class Puppet : public StageFixture {
protected:
    static DinoPuppet* make(int model = 1) {
        DinoPuppet* puppet = DinoPuppet::create();
        puppet->initWithArgs(CarLockManager::get()->getCarData(model));
        return puppet;
    }
    // The body is found by its place among the children, so this index must follow any change in
    // the order in which the puppet adds them. The cast does not check it.
    static GxSkeleton* bodyOf(const DinoPuppet* puppet) { return static_cast<GxSkeleton*>(puppet->getChildAt(1)); }
};

TEST_F(Puppet, EverySpeciesStandsOnItsOriginAndIsFreedWithoutHavingBeenShown) {
    for (int model = 1; model <= static_cast<int>(CarLockManager::get()->getTotalNumberOfCar()); ++model) {
        SCOPED_TRACE(model);
        const GxWeakRef<DinoPuppet> puppet = make(model);
        // The child at 3 is watched separately, as it could outlive the puppet if something else
        // still held it.
        const GxWeakRef<GxNode> animator = puppet->getChildAt(3);
        EXPECT_NEAR(puppet->boundingBox().minY(), 0, 1);
        EXPECT_NEAR(puppet->boundingBox().size.width, puppet->getContentSize().width, 0.01);
        stepFrames(1);
        EXPECT_TRUE(puppet.isNull());
        EXPECT_TRUE(animator.isNull());
    }
    EXPECT_EQ(log.count("species file"), 0);
}

TEST_F(Puppet, ItStrollsBetweenThreeSpotsFacingItsWayWithItsDetachedShadow) {
    DinoPuppet* puppet = show(make());
    const GxWeakRef<GxNode> shadow = puppet->detachShadow(scene, 0.5f, -1);
    puppet->initIA({200.1f, 100});
    std::set<int> spots;
    for (int tick = 0; tick < 1500; ++tick) {
        const float before = puppet->getPosition().x;
        stepFrames(6);
        const float x = puppet->getPosition().x;
        ASSERT_LE(std::abs(x - 200.1f), 20.01f);
        ASSERT_EQ(shadow->getPosition(), puppet->getPosition());
        // A move to the right needs a positive flip and one to the left a negative one; standing
        // still gives 0 and passes either way.
        ASSERT_GE((x - before) * puppet->getSkeletonFlip(), 0);
        ASSERT_EQ(shadow->getScaleX(), 0.5f * puppet->getSkeletonFlip());
        // Only places where it rested through a whole tick count as spots. Around 200.1 they are
        // 20 apart and rounded to whole numbers.
        if (x == before)
            spots.insert(std::lround(x));
    }
    EXPECT_EQ(spots, (std::set{180, 200, 220}));
    puppet->removeFromParent();
    stepFrames(1);
    EXPECT_TRUE(shadow.isNull());
}

TEST_F(Puppet, ItsShadowIsEvenWherePartsOverlap) {
    startGraphics();
    DinoPuppet* puppet = make(2);
    // With the body hidden, only the shadow is drawn into the image.
    bodyOf(puppet)->setVisible(false);
    puppet->setPosition({60, 5});
    const GxImage* image = drawNode(puppet, 120, 40);
    int darkest = 0;
    for (int y = 0; y < 40; ++y)
        for (int x = 0; x < 120; ++x)
            darkest = std::max<int>(darkest, image->getPixel(x, y).a);
    // A single layer has an alpha of 60. Parts blended over each other one by one would reach
    // about 106 where two overlap.
    EXPECT_NEAR(darkest, 60, 1);
}

TEST_F(Puppet, ItRidesAwayForAsLongAsTheTargetIsFarFromTheOrigin) {
    const GxWeakRef<DinoPuppet> puppet = show(make(), {290, 400});
    puppet->rideTo({300, 400}, nullptr);
    // The target is only 10 away but 500 from the origin, and it is the latter that sets the
    // ride's length of about 6 s. At the end the puppet removes itself.
    stepSeconds(5.9);
    EXPECT_FALSE(puppet.isNull());
    stepSeconds(0.2);
    EXPECT_TRUE(puppet.isNull());
}

TEST_F(Puppet, ABiteOpensAndClosesTheJawAndTheRiderHopsBackIntoTheSaddle) {
    DinoPuppet* puppet = show(make());
    puppet->stence();
    GxSprite* rider = GxSprite::create();
    puppet->setCustomer(rider);
    const GxBone* jaw = bodyOf(puppet)->findBone("machoire");
    puppet->feedDino();
    stepSeconds(0.5);
    EXPECT_NEAR(jaw->setup.rotation, -29, 1.1);
    for (int bite = 0; bite < 4; ++bite) { // Each cuts the last one off.
        puppet->feedDino();
        stepSeconds(0.6);
        // A bite that is cut off must not leave its opening behind for the next one to add to, or
        // the jaw would go beyond -30.
        EXPECT_GT(jaw->setup.rotation, -30);
    }
    stepSeconds(1);
    EXPECT_NEAR(jaw->setup.rotation, 0, 0.01);
    EXPECT_LT((rider->getPosition() - bodyOf(puppet)->findBone("ride")->getWorldPosition()).length(), 0.1);
}

TEST_F(Puppet, OnlyATouchOnTheFigureTakesItsStarsAway) {
    DinoPuppet* puppet = show(make(), {100, 100});
    puppet->runStarAnimation();
    // The second call must not add another set of stars: one child is expected below.
    puppet->runStarAnimation();
    EXPECT_FALSE(puppet->checkTouch({{100, 95}, {}, {}}));
    // This point is inside the half width of 0.5 but still misses, so the touch area is narrower
    // than the content size. The point before it lies below the feet, at 95 against an origin of
    // 100.
    EXPECT_FALSE(puppet->checkTouch({{100 + puppet->getContentSize().width * 0.45f, 110}, {}, {}}));
    EXPECT_EQ(bodyOf(puppet)->getChildCount(), 1u);
    EXPECT_TRUE(puppet->checkTouch({{90, 120}, {}, {}}));
    EXPECT_EQ(bodyOf(puppet)->getChildCount(), 0u);
}

TEST_F(Puppet, AStillFigureBlinksWhereverItIsMoved) {
    LifeAnimatorParams params;
    params.assetName = "dino/species/compy/baby.png";
    params.model = show(GxSprite::create(params.assetName));
    LifeAnimator* animator = show(LifeAnimator::create());
    animator->setModel(params);
    // Moved only after setModel, so the eye has to follow the model and not a position copied at
    // the start.
    params.model->setPosition({10, 20});
    int blinks = 0;
    for (int frame = 0; frame < 35 * 60; ++frame) {
        const bool wasOpen = animator->getEye()->getOpacity() == 0;
        stepFrames(1);
        // Counts the change from transparent to visible, so a blink that lasts several frames
        // counts once.
        blinks += wasOpen && animator->getEye()->getOpacity() > 0;
    }
    EXPECT_THAT(blinks, testing::AllOf(testing::Ge(9), testing::Le(20)));
    EXPECT_EQ(animator->getEye()->getPosition(), GxPoint(10, 20));
    EXPECT_EQ(animator->getEye()->getPictureName(), "baby_eye.png");
}

TEST_F(Puppet, AProgressBarCutsItsFill) {
    const std::string fill = writePicture("fill.png", 200, 20, {{{255, 0, 0, 255}}});
    // The fill is 200 by 20 and the bar stands at 0.25. Direction 0 keeps 50 of the width, or 150
    // when inverted, direction 1 keeps 5 of the height and direction 2 cuts nothing. The bar's own
    // width stays at 200 throughout.
    const struct {
        int direction;
        bool inverted;
        GxSize shown;
    } cases[] = {{0, false, {50, 20}}, {0, true, {150, 20}}, {1, false, {200, 5}}, {2, false, {200, 20}}};
    for (const auto& [direction, inverted, shown] : cases) {
        ProgressBar* bar = ProgressBar::create();
        bar->initWithArgs({"", fill, {0, 0}, direction, inverted});
        bar->update(0.25f);
        EXPECT_EQ(bar->getChildAt(0)->getContentSize(), shown);
        EXPECT_EQ(bar->getWidth(), 200);
    }
}

} // namespace
