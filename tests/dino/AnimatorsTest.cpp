/*
 * Drives the wind, flip-book and breathing animators on a test stage and reads the outcome off the
 * nodes they change: skew, picture name, count of running actions or grid vertices. Actions
 * advance through the fixture's stepSeconds and stepFrames, while WindAnimator gets its time
 * through update. A gust is therefore started by update first and played by stepping afterwards.
 */
#include "dino/figure/Animator.h"
#include "dino/figure/Breathe.h"
#include "dino/figure/WindAnimator.h"
#include "graphics/GxGrid.h"
#include "graphics/GxSprite.h"
#include "support/StageFixture.h"

#include <cmath>

namespace {

using Animators = StageFixture;
using Layer = WindAnimator::LAYER;

TEST_F(Animators, GustsSlantCrownsMoreThanTrunksAndChangeSides) {
    WindAnimator wind;
    GxNode* trunk = show(GxNode::create());
    GxNode* crown = show(GxNode::create());
    wind.addToLayer(trunk, Layer::Trunks);
    wind.addToLayer(crown, Layer::Crowns);

    wind.update(4.9f);
    EXPECT_EQ(crown->numberOfRunningActions(), 0u);
    // However far past the due time this update goes, it starts one gust and not a backlog of
    // them.
    wind.update(100);
    EXPECT_EQ(crown->numberOfRunningActions(), 1u);
    stepSeconds(2.6);
    const float firstSlant = crown->getSkewX();
    EXPECT_LT(firstSlant, 0);
    EXPECT_GE(firstSlant, -0.7f);
    // Trunks bend by 2/7 of the crown's slant, so a crown at -0.7 goes with a trunk at -0.2.
    EXPECT_NEAR(trunk->getSkewX(), firstSlant * 2 / 7, 1e-5);

    wind.update(10);
    stepSeconds(2.6);
    EXPECT_GT(crown->getSkewX(), firstSlant);
}

TEST_F(Animators, TheWindSkipsDeadCoveredAndMissingNodes) {
    WindAnimator wind;
    const GxPointer<GxNode> covered = GxNode::create();
    GxNode* crown = show(GxNode::create());
    // The first node has no parent and no other holder, so the frame below frees it while the
    // layer still lists it. The covered one lives on through its pointer but never stands on the
    // stage.
    for (GxNode* node : {GxNode::create(), covered.data(), crown})
        wind.addToLayer(node, Layer::Crowns);
    stepFrames(1);

    wind.update(10);
    EXPECT_EQ(covered->numberOfRunningActions(), 0u);
    EXPECT_EQ(crown->numberOfRunningActions(), 1u);
    wind.clearLayers();
    wind.update(10);
    EXPECT_EQ(crown->numberOfRunningActions(), 1u);
}

TEST_F(Animators, AFlipBookPausesBetweenItsPassesAndEndsOnTheLastFrame) {
    Animator animator;
    animator.init({"smiley.png", "stars2.png"}, 0.2f, 2, 0.5f);
    const GxSprite* sprite = show(animator.getAnimatedSprite());
    animator.play();
    // Waits are relative: the checks fall at 0.1, 0.3, 0.8, 1.0 and 1.9 s. A pass takes 2 * 0.2 s
    // and the pause 0.5 s, so 0.8 s is still in the pause and 1.0 s is in the second pass, which
    // starts at 0.9 s.
    const std::pair<double, const char*> timeline[] = {
        {0.1, "smiley.png"}, {0.2, "stars2.png"}, {0.5, "stars2.png"}, {0.2, "smiley.png"}, {0.9, "stars2.png"}};
    for (const auto& [wait, picture] : timeline) {
        stepSeconds(wait);
        EXPECT_EQ(sprite->getPictureName(), picture);
    }
    EXPECT_EQ(sprite->numberOfRunningActions(), 0u);
}

TEST_F(Animators, AnEndlessFlipBookRunsUntilItIsSentToAFrameThatExists) {
    Animator animator;
    animator.init({}, 0.2f, 1, 0);
    animator.play();
    EXPECT_EQ(animator.getAnimatedSprite(), nullptr);

    animator.init({"smiley.png", "stars2.png"}, 0.2f, Animator::kEndless, 0);
    const GxSprite* sprite = show(animator.getAnimatedSprite());
    animator.play();
    stepSeconds(10.1);
    // With two frames, -1 and 2 are both just out of range and must leave the endless run going.
    animator.goToFrame(-1);
    animator.goToFrame(animator.getFramesCount());
    EXPECT_EQ(sprite->numberOfRunningActions(), 1u);

    animator.goToFrame(1);
    stepSeconds(0.4);
    EXPECT_EQ(sprite->getPictureName(), "stars2.png");
}

TEST_F(Animators, BreathingLiftsOnlyThePointsNearItsCentre) {
    GxSprite* body = show(GxSprite::create("whiteSquare.png", {0, 0, 40, 40}));
    Breathe* breathe = Breathe::create(1, {4, 4}, {5, 5}, 20, 1, 8);
    EXPECT_EQ(breathe->getPosition(), GxPoint(0, 0));
    EXPECT_FALSE(Breathe::create(1, {0, 4}, {}, 20, 1, 8));
    breathe->setPosition({20, 20});
    body->runAction(breathe);
    stepSeconds(1.1);

    const GxGrid* grid = GxGrid::of(body);
    EXPECT_NEAR(grid->getVertex(2, 2).y, 20 + 8 * std::sin(2), 0.001);
    // This vertex is 10 from the centre, half of the reach of 20: the lift drops from 8 to 2 and
    // the sine's argument from 2 to 1.
    EXPECT_NEAR(grid->getVertex(1, 2).y, 20 + 2 * std::sin(1), 0.001);
    EXPECT_EQ(grid->getVertex(1, 2).x, 10);
    EXPECT_EQ(grid->getVertex(0, 4).y, 40);
}

} // namespace
