/*
 * Drives the director frame by frame and checks in which order nodes, timers, touches, keys and
 * scenes are served. Actors write the steps they are asked for into one shared story, and told()
 * hands it out and empties it, so a test compares a whole sequence at once. Through its plans an
 * actor can change the tree in the middle of a callback, which is where most of the awkward cases
 * come from. Weak references show when an object has really gone.
 */
#include "base/GxWeakRef.h"
#include "scene/GxDirector.h"
#include "scene/GxKeyDispatcher.h"
#include "scene/GxLayer.h"
#include "scene/GxScheduler.h"
#include "scene/GxTouchDispatcher.h"
#include "scene/GxView.h"
#include "support/Frames.h"

#include <gtest/gtest.h>

#include <map>

namespace {

// Shared by all actors, also across tests. What isn't fetched with told() turns up in the next
// comparison.
std::string story;

std::string told() {
    return std::exchange(story, {});
}

/// Writes the steps it is asked to tell into the story, and then does what the test has planned for them.
class Actor : public GxLayer, public GxTypingDelegate {
public:
    static Actor* create(const std::string& name, const std::string& toldSteps = "") {
        Actor* actor = gxCreate<Actor>();
        actor->name_ = name;
        actor->toldSteps_ = toldSteps;
        return actor;
    }

    std::map<std::string, std::function<void()>> plans;
    bool agrees = true;
    int ticks = 0;

    // The base class acts first and the step is told afterwards, so a plan for one of these four
    // steps finds the layer's own work done.
    void onEnter() override { GxLayer::onEnter(), step("enter"); }
    void onEnterTransitionDidFinish() override { GxLayer::onEnterTransitionDidFinish(), step("arrive"); }
    void onExit() override { GxLayer::onExit(), step("exit"); }
    void cleanup() override { GxLayer::cleanup(), step("cleanup"); }
    void draw(const GxTransform&) override { step("draw"); }
    // The answer is read after the plan has run, so the actor has to live until the handler
    // returns, even if its plan removes it from the scene. The same goes for the counter in
    // tick().
    bool onTouchBegan(const GxTouch&) override { return step("began"), agrees; }
    void onTouchEnded(const GxTouch&) override { step("ended"); }
    void keyBackClicked() override { step("back"); }
    void insertText(const std::string&) override { step("type"); }
    void deleteBackward() override {}
    void replaceText(const std::string&) override {}
    bool onKeyboardDetach() override { return step("detach"), agrees; }
    void tick() { step("tick"), ++ticks; }

private:
    void step(const std::string& what) {
        // Looks for the step's name anywhere in the list of words. A plan runs whether or not its
        // step is told.
        if (toldSteps_.find(what) != std::string::npos)
            story += name_ + ":" + what + " ";
        if (plans.count(what))
            plans[what]();
    }

    std::string name_;
    std::string toldSteps_;
};

Actor* addTouchable(GxNode* parent, const std::string& name, int priority, bool swallows) {
    // Priority and swallowing are set before touches are switched on, so the actor is registered
    // with the right values from the start.
    Actor* actor = Actor::create(name, "began ended");
    actor->setTouchPriority(priority, swallows);
    actor->setTouchEnabled(true);
    parent->addChild(actor);
    return actor;
}

void expectNear(GxPoint got, GxPoint wanted) {
    EXPECT_NEAR(got.x, wanted.x, 1e-3);
    EXPECT_NEAR(got.y, wanted.y, 1e-3);
}

} // namespace

TEST(Nodes, TurnClockwiseAboutTheirAnchorAndConvertBothWays) {
    GxNode* parent = GxNode::create();
    parent->setScale(2);
    GxNode* node = GxNode::create();
    parent->addChild(node);
    node->setContentSize({20, 10});
    node->setAnchorPoint({0.5f, 0.5f});
    node->setPosition({100, 50});
    node->setRotation(90);
    // The point lies 10 to the right of the anchor in the node's centre. Turned clockwise by 90
    // degrees it lies 10 below, at (100, 40), and the parent's scale of 2 makes that (200, 80).
    expectNear(node->convertToWorldSpace({20, 5}), {200, 80});
    expectNear(node->convertToNodeSpace({200, 80}), {20, 5});
    // The box is in the parent's space, before its scale: turned, the node is 10 wide and 20 high
    // about (100, 50).
    expectNear(node->getBoundingBox().origin, {95, 40});

    // A scale of 0 can't be inverted. The conversion must then give a point outside the node, or
    // an invisible button would take touches.
    parent->setScale(0);
    EXPECT_FALSE(node->isShown());
    EXPECT_FALSE(GxRect(0, 0, 20, 10).containsPoint(node->convertToNodeSpace({0, 0})));
    node->setScale(0);
    EXPECT_FALSE(node->getBoundingBox().containsPoint(node->getPosition()));
}

TEST(Nodes, LayersStandOnTheirCornerAndScaleAboutTheirAnchor) {
    GxLayer* layer = GxLayer::create();
    layer->setContentSize({100, 40});
    layer->setAnchorPoint({1, 1});
    layer->setPosition({0, 40});
    // The position is the lower left corner although the anchor is at the upper right. The anchor
    // matters for the scale: the corner at (100, 80) stays in place, so the doubled box starts at
    // (100 - 200, 80 - 80).
    EXPECT_EQ(layer->getBoundingBox(), GxRect(0, 40, 100, 40));
    layer->setScale(2);
    EXPECT_EQ(layer->getBoundingBox(), GxRect(-100, 0, 200, 80));
}

TEST(Nodes, AreDrawnByZOrderThenArrivalAlsoWhenDrawingChangesTheTree) {
    Actor* parent = Actor::create("parent", "draw");
    std::map<char, Actor*> child;
    for (const auto& [name, zOrder] : {std::pair('a', 1), {'b', 0}, {'c', -1}, {'d', 0}})
        parent->addChild(child[name] = Actor::create({name}, "draw"), zOrder);
    showScene(parent);
    // Negative orders are drawn before the parent itself; b and d share an order and follow in the
    // sequence in which they were added.
    EXPECT_EQ(told(), "c:draw parent:draw b:draw d:draw a:draw ");

    child['b']->plans["draw"] = [&] {
        child['c']->removeFromParent();
        child['b']->removeFromParent();
        child['a']->setZOrder(0);
    };
    stepFrames(2);
    // The frame in which b changes the tree is still drawn in the old order, without skipping d or
    // a. In the next frame a comes before d, as it was added earlier and now has the same order.
    EXPECT_EQ(told(), "c:draw parent:draw b:draw d:draw a:draw parent:draw a:draw d:draw ");
}

TEST(Nodes, EnterOnceEvenWhenAddedOrRemovedDuringTheirParentsEntry) {
    const std::string steps = "enter arrive exit cleanup";
    Actor* parent = Actor::create("parent");
    Actor* first = Actor::create("first");
    Actor* doomed = Actor::create("doomed", steps);
    parent->addChild(first);
    parent->addChild(doomed);
    first->plans["enter"] = [&] {
        doomed->removeFromParent();
        parent->addChild(Actor::create("late", steps));
    };
    showScene(parent);
    // The doomed child was removed before its turn, so it gets a cleanup but neither enter nor
    // exit. The late one is added while the parent is entering and must not be entered twice.
    EXPECT_EQ(told(), "doomed:cleanup late:enter late:arrive ");
}

TEST(Nodes, TimersOfATreeThatNeverEntersDoNotKeepItAlive) {
    const GxWeakRef<Actor> child = Actor::create("child");
    child->schedule(&Actor::tick);
    // No one owns this parent, so it goes with the frame. A timer that held its target would keep
    // the child.
    GxNode::create()->addChild(child);
    stepFrames(1);
    EXPECT_FALSE(child);
}

TEST(Timers, FireOnTheRightFrames) {
    struct Case {
        float interval;
        unsigned repeat;
        float delay;
        std::vector<int> frames;
    };
    // The repeat count is the number of further calls: 2 gives three of them. The delay comes
    // before the first call: 0.25 seconds are 15 frames, and 0.1 more make 21.
    const Case cases[] = {{0.1f, kGxRepeatForever, 0, {6, 12, 18, 24, 30}},
                          {0, 2, 0, {1, 2, 3}},
                          {0.1f, 1, 0.25f, {15, 21}},
                          {0, 0, 0.5f, {30}},
                          {0.125f, kGxRepeatForever, 0, {8, 15, 23, 30}}};
    for (const Case& timer : cases) {
        Actor* actor = Actor::create("actor");
        showScene(actor);
        actor->schedule(&Actor::tick, timer.interval, timer.repeat, timer.delay);
        std::vector<int> frames;
        for (int frame = 1; frame <= 30; ++frame) {
            stepFrames(1);
            if (std::exchange(actor->ticks, 0))
                frames.push_back(frame);
        }
        EXPECT_EQ(frames, timer.frames) << "interval " << timer.interval;
    }
}

TEST(Timers, NeitherDoubleNorRestartNorCatchUp) {
    Actor* actor = Actor::create("actor");
    showScene(actor);
    for (int frame = 0; frame < 60; ++frame) {
        // Scheduling the same method again must leave the running timer alone. A restart in every
        // frame would keep it from firing, and a second timer would double the count.
        actor->schedule(&Actor::tick, 1);
        stepFrames(1);
    }
    EXPECT_EQ(actor->ticks, 1);
    // The long frame brings at most one call, not a hundred, and the 59 frames after it are just
    // short of another second.
    GxDirector::get()->stepFrame(100);
    stepFrames(59);
    EXPECT_EQ(actor->ticks, 2);
}

TEST(Timers, WaitOutsideTheSceneAndEndWithCleanUp) {
    // Held by a pointer, because the actor spends whole frames outside any tree.
    const GxPointer<Actor> actor = Actor::create("actor");
    actor->schedule(&Actor::tick);
    GxScene* scene = showScene();
    const auto ticksInAFrame = [&] { return stepFrames(1), std::exchange(actor->ticks, 0); };
    EXPECT_EQ(ticksInAFrame(), 0);
    scene->addChild(actor);
    EXPECT_EQ(ticksInAFrame(), 1);
    // Without cleanup the timer is merely suspended and goes on when the actor returns.
    // removeFromParent() below cleans up, and then nothing is left to resume.
    actor->removeFromParentAndCleanup(false);
    EXPECT_EQ(ticksInAFrame(), 0);
    scene->addChild(actor);
    EXPECT_EQ(ticksInAFrame(), 1);
    actor->removeFromParent();
    scene->addChild(actor);
    EXPECT_EQ(ticksInAFrame(), 0);
}

TEST(Timers, ACalleeMayRemoveItselfAndOthersAndALastCallMayScheduleAnew) {
    GxScene* scene = showScene();
    const GxWeakRef<Actor> first = Actor::create("first", "tick"), second = Actor::create("second", "tick");
    Actor* manager = Actor::create("manager", "tick");
    for (Actor* actor : {first, second}) {
        scene->addChild(actor);
        actor->schedule(&Actor::tick);
    }
    first->plans["tick"] = [&] { scene->removeAllChildren(); };
    // Repeat 0 means a single call, so the manager plans itself anew during its last one. The new
    // timer must not be swept away with the finished one and is due in the next frame.
    const auto once = [&] { GxScheduler::get()->schedule(manager, &Actor::tick, 0, 0); };
    manager->plans["tick"] = once;
    once();
    stepFrames(2);
    // The second actor was removed in the same frame before its turn and doesn't tick. The manager
    // is in no scene and ticks in both frames.
    EXPECT_EQ(told(), "first:tick manager:tick manager:tick ");
    EXPECT_FALSE(first || second);
}

TEST(Touches, GoByPriorityNewestFirstUntilAClaimerSwallows) {
    GxScene* scene = showScene();
    addTouchable(scene, "hidden", 5, false);
    addTouchable(scene, "swallower", 0, true);
    addTouchable(scene, "refuser", 0, true)->agrees = false;
    addTouchable(scene, "sharer", -10, false);
    tapAt({1, 1});
    // Low numbers come first, and at equal priority the newest. The sharer claims without
    // swallowing, the refuser passes the touch on, the swallower stops it before the hidden one.
    // The end goes just to those who claimed the beginning.
    EXPECT_EQ(told(), "sharer:began refuser:began swallower:began sharer:ended swallower:ended ");
}

TEST(Touches, AHandlerMayCloseEverythingOrChangeItsPriority) {
    GxScene* scene = showScene();
    const GxWeakRef<Actor> mover = addTouchable(scene, "mover", 0, false);
    addTouchable(scene, "victim", 1, false);
    // The list of receivers changes while the touch is being handed out. The mover must neither be
    // asked twice nor lose its claim.
    mover->plans["began"] = [&] { mover->setTouchPriority(-1, false); };
    mover->plans["ended"] = [&] {
        scene->removeAllChildren();
        addTouchable(scene, "newcomer", 2, false);
        EXPECT_TRUE(mover);
    };
    stepFrames(1);
    tapAt({1, 1});
    // At the end the mover comes first because of its new priority, and clears the scene. The
    // victim gets no end although it claimed the touch, and the newcomer isn't drawn into it.
    EXPECT_EQ(told(), "mover:began victim:began mover:ended ");
    EXPECT_FALSE(mover);
}

TEST(Touches, ADragIsOneWhereverItEndsAndTheMovesOfAFrameComeAsOne) {
    struct Listener : GxTouchDelegate {
        bool onTouchBegan(const GxTouch&) override { return true; }
        void onTouchMoved(const GxTouch& touch) override { moves.push_back(touch.getDelta()); }
        void onTouchEnded(const GxTouch&) override { wasDrag = GxTouchDispatcher::get()->isDrag(); }

        std::vector<GxPoint> moves;
        bool wasDrag = false;
    } listener;
    GxTouchDispatcher* finger = GxTouchDispatcher::get();
    finger->addDelegate(&listener, 0, true);

    const struct {
        const char* name;
        GxPoint step;
        int steps;
        bool returns;
        bool isDrag;
    } cases[] = {{"still", {0, 0}, 1, false, false},
                 {"wobbling", {1, 1}, 4, true, false},
                 {"creeping", {0.1f, 0}, 70, false, true},
                 {"there and back", {1, 0}, 20, true, true}};
    for (const auto& each : cases) {
        SCOPED_TRACE(each.name);
        listener.moves.clear();
        GxPoint place{100, 100};
        finger->touchBegan(place);
        // Each round is one frame of moves. Where the finger doesn't return, the second round
        // moves it on the spot, and that counts as a move too.
        for (int direction : {1, each.returns ? -1 : 0}) {
            for (int count = 0; count < each.steps; ++count)
                finger->touchMoved(place += each.step * direction);
            stepFrames(1);
        }
        finger->touchEnded(place);
        EXPECT_EQ(listener.moves.size(), 2u);
        // The moves of one frame are reported as their sum, such as 70 * 0.1 = 7 for the creeping
        // finger.
        EXPECT_NEAR(listener.moves[0].x, each.step.x * each.steps, 0.01);
        EXPECT_EQ(listener.wasDrag, each.isDrag);
    }
    // The listener lives on the stack and has to be signed off before the test ends.
    finger->removeDelegate(&listener);
}

TEST(Touches, ADoubleTapDoesNotReachTheWindowThatItOpened) {
    const struct {
        bool isWindow;
        int framesBetween;
        GxPoint secondTap;
        bool isDropped;
        float frameSeconds = GxDirector::kFrameSeconds;
        int framesOfPress = 3;
    } cases[] = {{true, 6, {1, 1}, true},
                 {true, 30, {1, 1}, false},
                 {true, 6, {50, 1}, false},
                 {false, 6, {1, 1}, false},
                 // What comes late, as after a button's press, is as new to the finger.
                 {true, 6, {1, 1}, true, GxDirector::kFrameSeconds, 20},
                 {true, 20, {1, 1}, false, GxDirector::kFrameSeconds, 20},
                 {true, 1, {1, 1}, true, 0.1f, 0}, // A slow machine: the press began
                                                   // and ended in one frame.
                 {true, 4, {1, 1}, false, 0.1f, 1}};
    for (const auto& [isWindow, framesBetween, secondTap, isDropped, frameSeconds, framesOfPress] : cases) {
        // Hides the helper of the same name, so that the pauses below use the case's own frame
        // length. The binding is copied into a capture of its own, since a plain capture of a
        // structured binding isn't accepted by every compiler.
        const auto stepFrames = [frameSeconds = frameSeconds](int count) {
            while (count-- > 0)
                GxDirector::get()->stepFrame(frameSeconds);
        };
        GxScene* scene = showScene();
        Actor* button = addTouchable(scene, "button", 0, true);
        bool isOpen = false;
        button->plans["ended"] = [&, isWindow = isWindow] {
            // Just the first release opens the newcomer; a second tap that lands on the button
            // again must not add another.
            if (!std::exchange(isOpen, true))
                addTouchable(scene, "newcomer", -1, isWindow);
        };
        stepFrames(30);
        GxTouchDispatcher::get()->touchBegan({1, 1});
        stepFrames(framesOfPress);
        GxTouchDispatcher::get()->touchEnded({1, 1});
        stepFrames(framesBetween);
        // Drops what the first tap told, so that the search below sees the second one alone.
        told();
        tapAt(secondTap);
        EXPECT_EQ(told().find("newcomer:ended") == std::string::npos, isDropped) << framesBetween << " frames";
    }
}

TEST(Keys, BackClosesTheKeyboardFirstThenReachesEveryDelegateWhileAllLive) {
    GxScene* scene = showScene();
    const GxWeakRef<Actor> older = Actor::create("older", "back"), newer = Actor::create("newer", "back type detach");
    for (Actor* actor : {older, newer}) {
        actor->setKeypadEnabled(true);
        scene->addChild(actor);
    }
    stepFrames(1);
    older->plans["back"] = [&] { older->removeFromParent(); };
    newer->plans["back"] = [&] { EXPECT_TRUE(older); };

    GxKeyDispatcher* keys = GxKeyDispatcher::get();
    ASSERT_TRUE(keys->attachKeyboard(newer));
    // The one who types may refuse to let go. The keyboard then stays, and the x still arrives.
    newer->agrees = false;
    keys->closeKeyboard();
    keys->insertText("x");
    newer->agrees = true;
    // This press is used up by closing the keyboard, so no delegate hears of it, and the y goes
    // nowhere.
    keys->backKeyPressed();
    keys->insertText("y");
    EXPECT_EQ(told(), "newer:detach newer:type newer:detach ");
    keys->backKeyPressed();
    // The older one removes itself in its handler but has to stay alive until the newer one has
    // been told as well.
    EXPECT_EQ(told(), "older:back newer:back ");
    EXPECT_FALSE(older);
}

TEST(Scenes, ChangeBetweenFramesAndPopThenPushIsAReplace) {
    const std::string steps = "enter arrive exit cleanup";
    GxDirector* director = GxDirector::get();
    showScene(Actor::create("base", steps));
    const GxWeakRef<Actor> menu = Actor::create("menu", steps);
    director->pushScene(GxScene::createWithChild(menu));
    // Pushing just notes the change; the base scene isn't left before the next frame.
    EXPECT_EQ(told(), "base:enter base:arrive ");
    stepFrames(1);
    EXPECT_EQ(told(), "base:exit menu:enter menu:arrive ");

    director->popScene();
    director->pushScene(GxScene::createWithChild(Actor::create("next", steps)));
    EXPECT_TRUE(menu);
    stepFrames(1);
    // Both calls fall between two frames, so the base scene below isn't entered in between. The
    // menu goes for good and therefore gets its cleanup.
    EXPECT_EQ(told(), "menu:exit menu:cleanup next:enter next:arrive ");
    EXPECT_FALSE(menu);

    director->end();
    stepFrames(1);
    // The base scene was left when the menu came, so it is cleaned up without another exit.
    EXPECT_EQ(told(), "next:exit next:cleanup base:cleanup ");
    EXPECT_TRUE(director->hasEnded());
    // Whatever is still counted here is held by someone who should have let go with the scenes.
    EXPECT_EQ(GxObject::getLiveCount(), 0u);
}

TEST(Scenes, AFadeShowsOneThenTheOtherAndTakesNoTouches) {
    showScene(Actor::create("old", "draw exit"));
    GxScene* next = GxScene::createWithChild(Actor::create("new", "draw arrive"));
    addTouchable(next, "button", 0, true);
    // 0.06 seconds take 4 frames, two for each scene. The tap during the fade finds no receiver,
    // and the new scene arrives just after the last of these frames.
    GxDirector::get()->pushScene(next, 0.06f);
    told();
    stepFrames(4);
    tapAt({1, 1});
    EXPECT_EQ(told(), "old:exit old:draw old:draw new:draw new:draw ");
    stepFrames(1);
    EXPECT_EQ(told(), "new:arrive new:draw ");
}

TEST(Scenes, OneThatIsGoingRestsFromTheCallOnAndGoesOnWhenItIsBack) {
    GxDirector* director = GxDirector::get();
    Actor* old = Actor::create("old");
    Actor* part = Actor::create("part");
    old->addChild(part);
    showScene(old);
    const auto ticksIn = [&](int frames) {
        // Counts both actors together, so 2 means one tick each. The part is a child, which shows
        // that rest and return reach down the tree.
        const int before = old->ticks + part->ticks;
        stepFrames(frames);
        return old->ticks + part->ticks - before;
    };
    for (Actor* actor : {old, part})
        actor->schedule(&Actor::tick);
    for (const float fade : {0.0f, 0.1f}) {
        EXPECT_EQ(ticksIn(1), 2);
        director->pushScene(GxScene::create(), fade);
        // During the fade the old scene may still be visible, but its timers stand still from the
        // push on.
        EXPECT_EQ(ticksIn(10), 0);
        director->popScene();
        // The return takes one frame in which nothing ticks, also when push and pop cancel each
        // other out below.
        EXPECT_EQ(ticksIn(1), 0);
        EXPECT_EQ(ticksIn(1), 2);

        director->pushScene(GxScene::create(), fade); // Thought better of in the same frame.
        director->popScene();
        EXPECT_EQ(ticksIn(1), 0);
        EXPECT_EQ(ticksIn(1), 2);
    }
}

TEST(Frames, NoTimePassesInAPauseOrInTheFrameAfterIt) {
    GxDirector* director = GxDirector::get();
    Actor* actor = Actor::create("actor");
    showScene(actor);
    actor->schedule(&Actor::tick, 1);
    director->pause();
    // Each of these four frames would be long enough to fire the one-second timer. The frame right
    // after a pause is left out as well, since its length is the time spent waiting.
    director->stepFrame(5);
    director->resume();
    director->stepFrame(5);
    director->stopAnimation();
    director->stepFrame(5);
    director->startAnimation();
    director->stepFrame(5);
    EXPECT_EQ(actor->ticks, 0);
    director->stepFrame(1);
    EXPECT_EQ(actor->ticks, 1);
}

TEST(View, CentresTheDesignSizeInAWiderWindow) {
    GxView::get()->setFrameSize({1160, 640});
    GxView::get()->setDesignResolutionSize({480, 320});
    // The height allows a scale of 2 and the width 2.4, so 2 is used: 960 of the 1160 pixels are
    // filled and 100 stay free on each side. Pixels count from the top and points from the bottom,
    // so pixel row 0 is height 320.
    expectNear(GxView::get()->pixelToPoint({100, 0}), {0, 320});
    expectNear(GxView::get()->pointToPixel({480, 0}), {1060, 640});
}
