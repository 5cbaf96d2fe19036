/*
 * Runs actions on one sprite in a shown scene and reads the result after a counted number of
 * frames. The fixture shows the sprite before the test body runs, which then adds an action and
 * steps the clock. A frame is 1/60 second, so 30 frames are half of a one-second action.
 */
#include "actions/GxActions.h"
#include "actions/GxRipple3D.h"
#include "base/GxWeakRef.h"
#include "ext/ActionWithSprite.h"
#include "graphics/GxProgressTimer.h"
#include "scene/GxScene.h"
#include "support/Frames.h"
#include "support/Graphics.h"

namespace {

class PictureActions : public testing::Test {
protected:
    PictureActions() { showScene(sprite); }

    static GxAnimate* flipBook(int loops) {
        std::vector<std::string> names = {"missing.png"};
        for (const char* name : {"a.png", "b.png", "c.png"})
            names.push_back(writePicture(name, 2, 2, {{{255, 0, 0, 255}}}));
        return GxAnimate::create(GxAnimation::createWithNames(names, 2 / 60.0f, loops));
    }

    std::string picturesOfFrames(int count) {
        std::string seen;
        while (count--) {
            stepFrames(1);
            seen += sprite->getPictureName().substr(0, 1);
        }
        return seen;
    }

    GxPointer<GxSprite> sprite = GxSprite::create();
};

TEST_F(PictureActions, AFlipBookShowsEachFrameInTurnAndKeepsTheLast) {
    sprite->runAction(flipBook(2));
    // The missing picture gets no turn. The others last two frames each, but a switch falls on the
    // frame that reaches the boundary, so a shows only once at first. Two loops of six frames end
    // at frame 12, and c stays.
    EXPECT_EQ(picturesOfFrames(13), "abbccaabbcccc");
    EXPECT_EQ(sprite->numberOfRunningActions(), 0u);
    sprite->runAction(flipBook(GxAnimation::kLoopForever)->reverse());
    // Ten seconds are 600 frames, exactly 100 loops, so the reversed book is back at its start.
    stepSeconds(10);
    EXPECT_EQ(picturesOfFrames(7), "cbbaacc");
}

TEST_F(PictureActions, AFlipBookWithoutFramesEndsAtOnce) {
    sprite->runAction(GxAnimate::create(GxAnimation::create({}, 0.1f, GxAnimation::kLoopForever)));
    stepFrames(1);
    EXPECT_EQ(sprite->numberOfRunningActions(), 0u);
}

TEST_F(PictureActions, ProgressStartsFromTheBarOrFromTheGivenValue) {
    GxProgressTimer* bar = GxProgressTimer::create(GxSprite::create());
    sprite->addChild(bar);
    bar->setPercentage(40);
    bar->runAction(GxSequence::create({GxProgressTo::create(1, 100), GxProgressFromTo::create(1, 0, 50)}));
    stepFrames(30);
    EXPECT_NEAR(bar->getPercentage(), 70, 0.01);
    stepFrames(60);
    // Frame 90 is halfway through the second action, which runs from 0 to 50 whatever the first
    // one left.
    EXPECT_NEAR(bar->getPercentage(), 25, 0.01);
}

TEST_F(PictureActions, FlipsAreInstant) {
    sprite->runAction(GxSequence::create({GxFlipX::create(true), GxFlipY::create(true)->reverse()}));
    stepFrames(1);
    EXPECT_TRUE(sprite->isFlipX());
    EXPECT_FALSE(sprite->isFlipY());
}

TEST_F(PictureActions, ARippleLiftsOnlyWhatLiesInsideItsRadius) {
    sprite->setContentSize({100, 100});
    sprite->runAction(GxRipple3D::create(1, {2, 2}, {50, 50}, 10 * kGxPi, 1, 8));
    stepFrames(15);
    const GxGrid* grid = GxGrid::of(sprite);
    ASSERT_TRUE(grid);
    EXPECT_NEAR(grid->getVertex(1, 1).z, -8, 0.01);
    // This vertex is 50 from the centre, beyond the radius of about 31.4.
    EXPECT_EQ(grid->getVertex(0, 1).z, 0);
}

TEST_F(PictureActions, AnActionWithASpriteKeepsItUntilItHasCalled) {
    static int calledTag = 0;
    // A weak reference, so that the action alone keeps the button alive through the delay.
    const GxWeakRef<GxSprite> button = GxSprite::create();
    button->setTag(7);
    GxAction* call = ActionWithSprite::create(button, [](GxSprite* held) { calledTag = held->getTag(); });
    sprite->runAction(GxSequence::create({GxDelay::create(0.1f), call}));
    stepFrames(6);
    EXPECT_EQ(calledTag, 7);
    EXPECT_TRUE(button.isNull());
}

} // namespace
