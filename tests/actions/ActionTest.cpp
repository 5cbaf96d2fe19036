/*
 * Tests the actions that move, fade, repeat and call over time, by running them on nodes of a
 * shown scene and stepping the director by hand. A frame of stepFrames lasts a sixtieth of a
 * second, so 6 frames make 0.1 and 30 make 0.5 seconds. Callback steps append to a shared text,
 * whose order and length show what ran and when; other checks read the node's own values.
 */
#include "actions/GxActions.h"
#include "base/GxString.h"
#include "base/GxWeakRef.h"
#include "ext/GxCallLambda.h"
#include "scene/GxDirector.h"
#include "support/Frames.h"
#include "support/LogCapture.h"

#include <gtest/gtest.h>
#include <iomanip>

// googletest finds this by argument-dependent lookup, so it must stand in GxPoint's namespace and
// not in the unnamed one. Nine digits tell any two floats apart.
void PrintTo(const GxPoint& point, std::ostream* out) {
    *out << std::setprecision(9) << point.x << ',' << point.y;
}

namespace {

class Actions : public testing::Test {
protected:
    Actions() : scene(showScene()) { node = addNode(); }

    GxNode* addNode() {
        GxNode* added = GxNode::create();
        scene->addChild(added);
        return added;
    }
    GxAction* note(const std::string& text) {
        return GxCallLambda::create([this, text] { notes += text; });
    }

    GxPointer<GxScene> scene;
    // Not owned: the scene keeps it alive as a child, so it dangles once the scene lets go of it.
    GxNode* node;
    std::string notes;
};

TEST_F(Actions, EachKindPassesItsMiddleAndLandsExactly) {
    // The numbers follow from the start values set below. "two jumps" is at 40 halfway, 20 plus
    // half the way, because it touches down between its jumps; "jump to" is at its top, 30 + 50.
    // "short way" turns back by 40 degrees through 10 instead of on by 320. The orbit passes -540,
    // which reads as -180. Fading in and out start from 0 and 255, whatever the opacity was.
    const struct {
        const char* name;
        GxPointer<GxAction> action;
        float (*read)(GxNode*);
        float middle, end;
    } cases[] = {
        {"move to", GxMoveTo::create(1, {30.3f, 0}), [](GxNode* n) { return n->getPosition().x; }, 20.15f, 30.3f},
        {"move by", GxMoveBy::create(1, {30, 0}), [](GxNode* n) { return n->getPosition().x; }, 25, 40},
        {"jump to", GxJumpTo::create(1, {0, 40}, 50, 1), [](GxNode* n) { return n->getPosition().y; }, 80, 40},
        {"two jumps", GxJumpBy::create(1, {0, 40}, 50, 2), [](GxNode* n) { return n->getPosition().y; }, 40, 60},
        {"no jumps", GxJumpBy::create(1, {0, 40}, 50, 0), [](GxNode* n) { return n->getPosition().y; }, 40, 60},
        {"scale to", GxScaleTo::create(1, 5, 0), [](GxNode* n) { return n->getScaleY(); }, 1, 0},
        {"scale by", GxScaleBy::create(1, 3), [](GxNode* n) { return n->getScaleX(); }, 4, 6},
        {"short way", GxRotateTo::create(1, 350), [](GxNode* n) { return n->getRotation(); }, 10, 350},
        {"rotate by", GxRotateBy::create(1, 720), [](GxNode* n) { return n->getRotation(); }, 390, 750},
        {"skew to", GxSkewTo::create(1, 14, 0), [](GxNode* n) { return n->getSkewX(); }, 9, 14},
        {"skew by", GxSkewBy::create(1, 14, 0), [](GxNode* n) { return n->getSkewX(); }, 11, 18},
        {"orbit", GxOrbit::create(1, 0, -1080), [](GxNode* n) { return n->getOrbitAngle(); }, -180, 0},
        {"fade to", GxFadeTo::create(1, 200), [](GxNode* n) -> float { return n->getOpacity(); }, 150, 200},
        {"fade in", GxFadeIn::create(1), [](GxNode* n) -> float { return n->getOpacity(); }, 128, 255},
        {"fade out", GxFadeOut::create(1), [](GxNode* n) -> float { return n->getOpacity(); }, 128, 0},
        {"tint", GxTintTo::create(1, {0, 55, 0}), [](GxNode* n) -> float { return n->getColor().g; }, 155, 55},
    };
    for (const auto& test : cases) {
        SCOPED_TRACE(test.name);
        GxNode* subject = addNode();
        subject->runAction(GxCopy(test.action));
        // Start values are read when the action begins, not when it is added.
        subject->setPosition({10, 20});
        subject->setScale(2);
        subject->setRotation(30);
        subject->setSkewX(4);
        subject->setOpacity(100);

        GxDirector::get()->stepFrame(0.5f);
        EXPECT_NEAR(test.read(subject), test.middle, 0.01);
        stepFrames(29);
        EXPECT_EQ(subject->numberOfRunningActions(), 1u);
        stepFrames(1);
        EXPECT_EQ(test.read(subject), test.end);
        EXPECT_EQ(subject->numberOfRunningActions(), 0u);
    }
}

TEST_F(Actions, WithoutDurationTheyLandAtTheNextUpdate) {
    node->runAction(GxMoveTo::create(0, {7, 8}));
    // A negative duration counts like 0, and the elastic curve must not leave the node at an
    // overshoot.
    node->runAction(GxEase::elasticOut(GxScaleTo::create(-1, 3)));
    EXPECT_EQ(node->getPosition(), GxPoint());
    GxDirector::get()->stepFrame(0);
    EXPECT_EQ(node->getPosition(), GxPoint(7, 8));
    EXPECT_EQ(node->getScale(), 3);
}

TEST_F(Actions, MovesAddUpAndOtherwiseTheLastOneWins) {
    node->setPosition({400, 0});
    node->runAction(GxMoveBy::create(0.5f, {-190, 0}));
    // The move to 300 amounts to -100 from the start at 400. Added to the -190 of the first move,
    // this gives 110; the jump adds nothing once it has landed.
    node->runAction(GxSequence::create({GxMoveTo::create(1, {300, 0})}));
    node->runAction(GxJumpBy::create(0.7f, {}, 30, 3));
    node->runAction(GxScaleTo::create(1, 5));
    node->runAction(GxScaleTo::create(1, 3));
    stepFrames(30);
    // Halfway from 1 to 3. The scaling to 5 was added earlier, so its value is overwritten.
    EXPECT_NEAR(node->getScale(), 2, 1e-4);
    stepFrames(30);
    EXPECT_EQ(node->getPosition(), GxPoint(110, 0));
}

TEST_F(Actions, ChangesAndTheirReversesLeaveNoTrace) {
    node->setPosition({100.1f, 33.3f});
    node->setScale(0.7f);
    node->setRotation(0.1f);
    // One way takes 0.13 + 0.1 seconds, so 50 rounds there and back take 23, which the 24 below
    // cover. Rounding errors would add up over the rounds and fail the exact comparisons.
    GxAction* there = GxSequence::create({
        GxEase::bounceOut(GxJumpBy::create(0.13f, {10.3f, -7.7f}, 5, 2)),
        GxTogether::create({GxScaleBy::create(0.1f, 1.1f), GxRotateBy::create(0.05f, 33.3f), GxHide::create()}),
    });
    node->runAction(GxRepeat::create(GxSequence::create({there, there->reverse()}), 50));

    GxNode* box = addNode();
    box->setPosition({240, 160});
    for (int shake = 0; shake < 4; ++shake) {
        // The four shakes last from 0.11 to 0.2 seconds each way, so they overlap out of step and
        // must still cancel out.
        GxAction* up = GxMoveBy::create(0.11f + shake * 0.03f, {0, 10});
        box->runAction(GxRepeat::create(GxSequence::create({up, up->reverse()}), 50));
    }

    stepSeconds(24);
    EXPECT_EQ(node->getPosition(), GxPoint(100.1f, 33.3f));
    EXPECT_EQ(node->getScale(), 0.7f);
    EXPECT_EQ(node->getRotation(), 0.1f);
    EXPECT_TRUE(node->isVisible());
    EXPECT_EQ(box->getPosition(), GxPoint(240, 160));
}

TEST_F(Actions, EasingsShapeTheWayAndTheirReverseRetracesIt) {
    const auto move = [] { return GxMoveBy::create(1, {1000, 0}); };
    // The numbers are 1000 times the curve at 0.25 and 0.75: for "in" with a rate of 2 the
    // squares, 0.0625 and 0.5625. The elastic curve is past its goal both times.
    const struct {
        GxPointer<GxAction> action;
        float atQuarter, atThreeQuarters;
    } cases[] = {
        {GxEase::in(move(), 2), 62.5f, 562.5f},
        {GxEase::out(move(), 2), 500, 866.03f},
        {GxEase::inOut(move(), 2), 125, 875},
        {GxEase::exponentialIn(move()), 5.52f, 176.78f},
        {GxEase::exponentialOut(move()), 823.22f, 994.48f},
        {GxEase::elasticOut(move(), 0.5f), 1176.78f, 1005.52f},
        {GxEase::bounceOut(move()), 472.66f, 972.66f},
    };
    for (const auto& test : cases) {
        node->runAction(GxSequence::create({test.action, test.action->reverse()}));
        // Samples at 0.25, 0.75, 1.25 and 1.75 seconds. The reverse runs the same curve backwards,
        // so a quarter into it the node is where it was at three quarters.
        const float way[] = {test.atQuarter, test.atThreeQuarters, test.atThreeQuarters, test.atQuarter};
        stepFrames(15);
        for (float x : way) {
            EXPECT_NEAR(node->getPosition().x, x, 0.02);
            stepFrames(30);
        }
        EXPECT_EQ(node->getPosition().x, 0);
    }
}

TEST_F(Actions, AnOvershootDoesNotWrapTheOpacity) {
    // At 0.25 seconds the curve stands at about 1.177, which would make an opacity of 300; in one
    // byte that turns into 44.
    node->runAction(GxEase::elasticOut(GxFadeIn::create(1), 0.5f));
    stepFrames(15);
    EXPECT_EQ(node->getOpacity(), 255);
}

TEST_F(Actions, InstantStepsRunInTheFrameOfTheStepBeforeAndALateFrameSkipsNone) {
    node->runAction(GxSequence::create({note("a"), GxDelay::create(0.1f), note("b"), nullptr, note("c"),
                                        GxMoveBy::create(1, {5, 0}), note("d"), GxMoveBy::create(1, {10, 0})}));
    stepFrames(5);
    EXPECT_EQ(notes, "a");
    stepFrames(1);
    EXPECT_EQ(notes, "abc");
    // One second finishes the first move and runs d. The remaining half second carries on into the
    // second move: 5 + 5 = 10.
    GxDirector::get()->stepFrame(1.5f);
    EXPECT_EQ(notes, "abcd");
    EXPECT_NEAR(node->getPosition().x, 10, 0.01);
}

TEST_F(Actions, TogetherEndsWithItsLongestPartAndRunsTheOthersOnce) {
    node->runAction(GxSequence::create({GxTogether::create({note("a"), GxDelay::create(0.5f)}), note("b")}));
    stepFrames(29);
    EXPECT_EQ(notes, "a");
    stepFrames(1);
    EXPECT_EQ(notes, "ab");
}

TEST_F(Actions, RepeatRunsExactlyAsOftenAsAsked) {
    for (int times : {0, 1, 3, 100}) {
        // A delay of 0.007 is shorter than a frame, so several rounds fall into one. Without a
        // delay, 100 rounds have to fit into the spare 0.05 seconds, which are 3 frames.
        for (float delay : {0.0f, 0.007f, 0.1f}) {
            notes.clear();
            node->runAction(GxRepeat::create(GxSequence::create({note("x"), GxDelay::create(delay)}), times));
            stepSeconds(times * delay + 0.05);
            EXPECT_EQ(notes, std::string(times, 'x')) << delay;
            EXPECT_EQ(node->numberOfRunningActions(), 0u);
        }
    }
}

TEST_F(Actions, ABillionRoundsHoldUpNoFrame) {
    // A billion rounds of 1e-9 seconds last 1 second, those of 0 no time at all. Either way the
    // action must end after running only a fraction of them. notes isn't cleared in between, so
    // the limit holds for both together.
    for (const float delay : {0.0f, 1e-9f}) {
        node->runAction(GxRepeat::create(GxSequence::create({GxTintTo::create(delay, {255, 0, 0}), note("x")}), 1e9));
        stepSeconds(1.1);
        EXPECT_LT(notes.size(), 100'000u);
        EXPECT_EQ(node->numberOfRunningActions(), 0u);
    }
}

TEST_F(Actions, RepeatForeverKeepsItsBeatAndNeverHangs) {
    // A beat of 0.025 seconds is one and a half frames. The 10 seconds left hold 400 of them only
    // if the rest of a frame is carried over; waiting for whole frames would give 300.
    GxAction* beat = GxRepeatForever::create(GxSequence::create({GxDelay::create(0.025f), note("x")}));
    node->runAction(GxSequence::create({GxDelay::create(1), beat}));
    stepSeconds(11);
    EXPECT_EQ(notes.size(), 400u);

    node->stopAllActions();
    notes.clear();
    // A round without duration never uses up a frame's time, so it must run once per frame instead
    // of looping.
    node->runAction(GxRepeatForever::create(note("x")));
    stepFrames(3);
    EXPECT_EQ(notes, "xxx");
}

TEST_F(Actions, BlinkEndsAsItBegan) {
    node->runAction(GxBlink::create(1, 2));
    for (int quarter = 0; quarter < 4; ++quarter) {
        // The shorter first step puts the looks in the middle of the quarters, at 0.125, 0.375,
        // 0.625 and 0.875 seconds, away from the changes.
        GxDirector::get()->stepFrame(quarter ? 0.25f : 0.125f);
        notes += node->isVisible() ? '#' : '.';
    }
    EXPECT_EQ(notes, ".#.#");
    stepFrames(10);
    EXPECT_TRUE(node->isVisible());
}

TEST_F(Actions, TagsFindAndStopTheOldestAndCopiesKeepThem) {
    GxAction* first = node->runAction(GxSequence::create({GxDelay::create(0.1f), note("1")}), 7);
    // No tag is given here; the copy brings the 7 along.
    GxAction* second = node->runAction(GxCopy(first));
    EXPECT_EQ(node->getActionByTag(7), first);
    node->stopActionByTag(7);
    EXPECT_EQ(node->getActionByTag(7), second);
    EXPECT_EQ(node->getActionByTag(8), nullptr);
    stepFrames(10);
    EXPECT_EQ(notes, "1");
}

TEST_F(Actions, TheyWaitOutsideTheSceneAndDieWithCleanUp) {
    const GxPointer<GxNode> guest = GxNode::create();
    // This makes one point per frame. Only the second and the fourth ten frames move the guest: it
    // is outside the scene in the first and third, and its action is gone in the last.
    guest->runAction(GxMoveBy::create(1, {60, 0}));
    stepFrames(10);
    scene->addChild(guest);
    stepFrames(10);
    guest->removeFromParentAndCleanup(false);
    stepFrames(10);
    scene->addChild(guest);
    stepFrames(10);
    guest->removeFromParent();
    scene->addChild(guest);
    stepFrames(10);
    EXPECT_EQ(guest->getPosition().x, 20);
}

TEST_F(Actions, ACallbackMayRemoveItsNodeAndOthers) {
    GxNode* other = addNode();
    const GxWeakRef<GxNode> watched = node;
    stepFrames(1);
    // The node is removed while its own action runs. It must live through that moment, so the step
    // right behind still runs, while the part after the delay, the second round and the other
    // node's action don't.
    GxAction* closeAll = GxCallLambda::create([&] {
        scene->removeAllChildren();
        notes += watched ? "alive " : "dead ";
    });
    node->runAction(GxRepeat::create(
        GxSequence::create({closeAll, note("same moment"), GxDelay::create(0.001f), note(" later")}), 2));
    other->runAction(note(" other"));
    stepFrames(2);
    EXPECT_EQ(notes, "alive same moment");
    EXPECT_TRUE(watched.isNull());
}

TEST_F(Actions, WhatACallbackStartsBeginsInTheNextFrame) {
    GxAction* again = GxCallLambda::create([&] {
        notes += "x";
        GxActionManager::get()->removeAllActions();
        // A hundred new actions reach the manager while it is still running this callback and has
        // just been emptied.
        for (int filler = 0; filler < 100; ++filler)
            addNode()->runAction(GxDelay::create(1));
        node->runAction(again);
    });
    node->runAction(again);
    stepFrames(3);
    EXPECT_EQ(notes, "xxx");
}

TEST_F(Actions, OneActionGivenToTwoNodesMovesBothAndIsReported) {
    LogCapture log;
    GxNode* other = addNode();
    // runAction hands back the action, so both nodes get the very same object.
    other->runAction(node->runAction(GxMoveBy::create(0.1f, {6, 0})));
    stepFrames(6);
    EXPECT_EQ(node->getPosition().x, 6);
    EXPECT_EQ(other->getPosition().x, 6);
    EXPECT_EQ(log.count("running already"), 1);
}

TEST_F(Actions, CallsKeepTheirReceiverAndArgumentAlive) {
    struct Receiver : GxObject {
        void plain() { *notes += "plain "; }
        void withNode(GxNode* sender) { *notes += std::to_string(sender->getTag()); }
        void withText(GxString* text) { *notes += text->getText(); }
        std::string* notes = nullptr;
    };
    // Held only weakly here: the steps that call it must keep it alive through the delay and let
    // go of it once they are done.
    const GxWeakRef<Receiver> receiver = gxAutorelease(new Receiver());
    receiver->notes = &notes;
    node->setTag(5);
    node->runAction(GxSequence::create({GxDelay::create(0.1f), GxCallFunc::create(receiver, &Receiver::plain),
                                        GxCallFunc::create(receiver, &Receiver::withNode),
                                        GxCallFunc::create(receiver, &Receiver::withText, GxString::create(" text")),
                                        GxRemoveSelf::create()}));
    stepFrames(6);
    EXPECT_EQ(notes, "plain 5 text");
    EXPECT_TRUE(receiver.isNull());
    EXPECT_EQ(scene->getChildCount(), 0u);
}

} // namespace
