/*
 * Tests the queue that shows notices as popup windows in the factory. A notice is added with a
 * name, a function that creates its window and an optional condition, and the tests step time to
 * see which windows get created. The fixture notes the names in the order of creation, so its list
 * is what the player has seen.
 */
#include "ui/Notices.h"

#include "factory/MainGameLayer.h"
#include "scene/GxDirector.h"
#include "scene/GxScene.h"
#include "scene/GxTouchDispatcher.h"
#include "support/Frames.h"
#include "support/GameFixture.h"
#include "ui/GUILevelLocker.h"
#include "ui/GuiInfo.h"
#include "ui/Window.h"

#include <gmock/gmock.h>

using namespace testing;

namespace {

struct TestWindow : PopupWindow {};

class NoticesTest : public GameFixture {
protected:
    static constexpr double kLongEnough = 7;

    void SetUp() override {
        startFactory();
        stepSeconds(kLongEnough);
        ASSERT_EQ(GuiInfo::get()->getIsInMenuLevel(), 0);
    }

    void add(const std::string& name, std::function<bool()> holds = {}) {
        const auto createWindow = [this, name] {
            // The name is captured by value because the queue calls this long after add has
            // returned.
            shown.push_back(name);
            return window = gxCreate<TestWindow>();
        };
        Notices::add({name, createWindow, std::move(holds)});
    }

    std::vector<std::string> shown;
    GxWeakRef<TestWindow> window;
};

TEST_F(NoticesTest, ComeOneByOneWhenNothingIsOpenInTheFactory) {
    GxDirector::get()->pushScene(GxScene::create());
    stepFrames(1);
    add("first");
    add("second");
    // The same name again must not wait twice; at the end only two windows have come.
    add("second");
    // Three obstacles follow one after the other, each for long enough to show a notice: another
    // scene, a running tutorial and an open window.
    stepSeconds(kLongEnough);
    GxDirector::get()->popScene();
    player().setRunningTutorial(true);
    stepSeconds(kLongEnough);
    player().setRunningTutorial(false);
    {
        const GUILevelLocker otherWindow(true);
        stepSeconds(kLongEnough);
    }
    EXPECT_THAT(shown, IsEmpty());

    stepSeconds(kLongEnough);
    EXPECT_THAT(shown, ElementsAre("first"));
    ASSERT_TRUE(window);
    EXPECT_EQ(window->getParent(), &factory());

    window->exitMenu();
    stepSeconds(4); // He is left a moment.
    EXPECT_THAT(shown, SizeIs(1));
    stepSeconds(kLongEnough);
    EXPECT_THAT(shown, ElementsAre("first", "second"));
    window->exitMenu();
    stepSeconds(kLongEnough);
    EXPECT_THAT(shown, SizeIs(2));
}

TEST_F(NoticesTest, WaitWhileThePlayerTaps) {
    add("first");
    // Ten rounds of 1.5 seconds last 15 seconds, far beyond the usual wait, yet each touch starts
    // the wait anew. One second of rest is too short, two are enough.
    for (int tap = 0; tap < 10; ++tap) {
        GxTouchDispatcher::get()->touchBegan({1, 1});
        stepSeconds(0.5);
        GxTouchDispatcher::get()->touchEnded({1, 1});
        stepSeconds(1);
    }
    EXPECT_THAT(shown, IsEmpty());
    stepSeconds(1);
    EXPECT_THAT(shown, SizeIs(1));
}

TEST_F(NoticesTest, WhatIsNoLongerTrueDoesntComeNorWhatAnotherGameHadToSay) {
    bool isTrue = true;
    {
        const GUILevelLocker otherWindow(true);
        // The condition counts when the notice is due, not when it is added: this one turns false
        // in between and the next one true.
        add("changed", [&] { return isTrue; });
        add("true", [&] { return !isTrue; });
        isTrue = false;
    }
    stepSeconds(kLongEnough);
    EXPECT_THAT(shown, ElementsAre("true"));

    // No time is stepped before the reload, so this notice is still waiting when its game ends.
    add("old");
    reloadFactory();
    stepSeconds(kLongEnough);
    EXPECT_THAT(shown, SizeIs(1));
}

} // namespace
