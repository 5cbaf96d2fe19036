// The nodes that move by themselves or under a finger.

#include "graphics/GxImage.h"
#include "graphics/GxLayerColor.h"
#include "graphics/GxMenu.h"
#include "graphics/GxMotionStreak.h"
#include "graphics/GxParticleSystem.h"
#include "graphics/GxScrollView.h"
#include "scene/GxScene.h"
#include "scene/GxTouchDispatcher.h"
#include "support/Frames.h"
#include "support/Graphics.h"
#include "support/LogCapture.h"
#include "support/TestProcess.h"

namespace {

constexpr GxColor4B kWhite{255, 255, 255, 255};

// Gives out its particles at total / duration a second, so 30 in 0.03 s come at 1000 a second.
// Only plain values are set, without variances, which makes the outcome predictable: a life of 2 s
// and a white square of 4 points, until a test overrides a setting.
GxParticleSystem* burst(int total, float duration) {
    GxParticleSystem* system = GxParticleSystem::createWithTotalParticles(total);
    system->setPicture(writePicture("spark.png", 4, 4, {{kWhite}}));
    GxParticleSettings& settings = system->settings();
    settings.duration = duration;
    settings.emissionRate = total / duration;
    settings.life = {2};
    settings.startSize = settings.endSize = {4};
    settings.startColor = settings.endColor = {{1, 1, 1, 1}};
    return system;
}

// Adds 1 for a scroll reported while the finger drags and 0 for one reported at another time, so a
// glide does not count.
struct ScrollCounter : GxScrollViewDelegate {
    void scrollViewDidScroll(GxScrollView* view) override { whileDragging += view->isDragging(); }

    int whileDragging = 0;
};

/// 100 x 100 points at (50, 50), showing the top of a list 400 points long.
GxScrollView* showList() {
    GxScrollView* view = GxScrollView::create({100, 100});
    view->setPosition({50, 50});
    view->setContainerSize({100, 400});
    view->setDirection(GxScrollView::Direction::Vertical);
    // The lowest offset, 100 - 400 = -300, shows the top of the list and 0 shows its bottom,
    // because y grows upwards.
    view->setContentOffset({0, -300});
    showScene(view);
    return view;
}

// Moves the finger once a frame and lifts it where the last move ended. The still frames before
// lifting decide what follows: after 10 the list stays where it was left, after 0 it glides on.
void drag(GxPoint from, GxPoint step, int steps, int framesBeforeLifting) {
    GxTouchDispatcher* touches = GxTouchDispatcher::get();
    touches->touchBegan(from);
    while (steps-- > 0) {
        touches->touchMoved(from += step);
        stepFrames(1);
    }
    stepFrames(framesBeforeLifting);
    touches->touchEnded(from);
}

} // namespace

TEST(Particles, ABurstEmitsItsTotalAndRemovesItselfAfterTheLastOne) {
    GxScene* scene = showScene();
    for (auto [total, duration] : {std::pair(30, 0.03f), {100, 1.5f}, {7, 0.2f}, {0, 0.5f}}) {
        SCOPED_TRACE(total);
        // The pointer keeps the system alive once it has left the scene, so that it can still be
        // asked for its parent.
        const GxPointer<GxParticleSystem> system = burst(total, duration);
        system->setAutoRemoveOnFinish(true);
        scene->addChild(system);
        // Emission has just ended and even the first particle is younger than 2 s: with 1.5 s of
        // emission it is at most 1.55 s old. So all are alive, and only the system that had none
        // to wait for is already gone.
        stepSeconds(duration + 0.05);
        EXPECT_EQ(system->getParticleCount(), total);
        EXPECT_EQ(system->getParent() != nullptr, total > 0);
        // The last particle is now at least 2.05 s old.
        stepSeconds(2);
        EXPECT_FALSE(system->getParent());
    }
}

TEST(Particles, ParticlesFlyUnderGravityAndChangeOverTheirLife) {
    GxParticleSystem* system = burst(1, 0.01f);
    GxParticleSettings& settings = system->settings();
    settings.source = {{10, 20}};
    settings.speed = {100};
    settings.angle = {90};
    settings.gravity = {80, -100};
    settings.endSize = {16};
    settings.endColor = {{0, 1, 4, 0}};
    system->setPosition({20, 0});
    showScene(system);
    stepSeconds(1);

    const GxImage* image = drawNode(system, 100, 100);
    const GxRect area = paintedArea(image);
    // After one second the place is position + source + speed + gravity / 2: x is 20 + 10 + 0 + 40
    // = 70 and y is 0 + 20 + 100 - 50 = 70.
    EXPECT_NEAR(area.center().x, 70, 1.5);
    EXPECT_NEAR(area.center().y, 70, 1.5);
    // One second is half the life, so the size is halfway from 4 to 16.
    EXPECT_NEAR(area.size.width, 10, 1);
    // Halfway, red and alpha are 0.5, or 128, while blue is (1 + 4) / 2 = 2.5 and is capped at
    // 255.
    EXPECT_THAT(colorAt(image, area.center()), IsColor({128, 255, 255, 128}, 4));
}

TEST(Particles, ParticlesArePushedOutwardsAndRoundAndSpin) {
    const auto areaAfterASecond = [](GxVarying<float> GxParticleSettings::*setting, float value) {
        GxParticleSystem* system = burst(1, 0.01f);
        // With the position below, the particle starts at (50, 50) but 300 points from the
        // system's own origin. That far out, the outward direction hardly turns during the second.
        system->settings().source = {{300, 0}};
        system->settings().startSize = system->settings().endSize = {20};
        system->settings().*setting = {value};
        system->setPosition({-250, 50});
        showScene(system);
        stepSeconds(1);
        return paintedArea(drawNode(system, 100, 100));
    };
    // An acceleration of 40 moves it 40 / 2 = 20 points in one second, along x here and along y in
    // the next check.
    EXPECT_NEAR(areaAfterASecond(&GxParticleSettings::radialAcceleration, 40).center().x, 70, 1.5);
    EXPECT_NEAR(areaAfterASecond(&GxParticleSettings::tangentialAcceleration, 40).center().y, 70, 1.5);
    // Half of the 90 degrees are reached after half the life. A square of 20 standing at 45
    // degrees is as wide as its diagonal, 28.
    EXPECT_NEAR(areaAfterASecond(&GxParticleSettings::endSpin, 90).size.width, 28, 2);
}

TEST(Particles, FreeOnesStayBehindAndGroupedOnesFollow) {
    for (auto [type, x] : {std::pair(GxParticlePositionType::Free, 20), {GxParticlePositionType::Grouped, 60}}) {
        GxParticleSystem* system = burst(1, 0.01f);
        system->settings().positionType = type;
        system->setPosition({20, 20});
        system->setScale(2);
        showScene(system);
        // The particle must be born before the system moves, or both types would start at the new
        // place.
        stepFrames(2);
        system->setPosition({60, 20});
        EXPECT_EQ(paintedArea(drawNode(system, 100, 100)), GxRect(x - 4, 16, 8, 8));
    }
}

TEST(Particles, AFileDescribesAnEndlessSystemThatCanStopAndStartAgain) {
    const std::string path = temporaryFolder() + "effects/smoke.plist";
    writeFile(path, "<plist><dict><key>totalParticles</key><integer>20</integer>"
                    "<key>duration</key><real>-1</real><key>life</key><real>2</real>"
                    "<key>sourceVarianceX</key><real>7</real><key>endColorVarianceAlpha</key><real>0.5</real>"
                    "<key>additive</key><true/><key>textureFileName</key><string>puff.png</string></dict></plist>");
    // The file names its picture without a folder, so it is looked up beside the file.
    writePicture("effects/puff.png", 4, 4, {{kWhite}});
    GxParticleSystem* system = GxParticleSystem::create(path);
    ASSERT_TRUE(system);
    EXPECT_TRUE(system->getTexture());
    EXPECT_TRUE(system->isBlendAdditive());
    EXPECT_EQ(system->settings().source.variance, GxPoint(7, 0));
    EXPECT_EQ(system->settings().endColor.variance.a, 0.5f);

    showScene(system);
    stepSeconds(5);
    // The file gives no rate. 20 particles with a life of 2 s make 10 a second, and births and
    // deaths balance at 20.
    EXPECT_NEAR(system->getParticleCount(), 20, 1);
    system->stopSystem();
    stepSeconds(1);
    EXPECT_NEAR(system->getParticleCount(), 10, 1);
    stepSeconds(2);
    system->resetSystem();
    stepSeconds(0.5);
    // The old particles died during the 2 s before the restart, so these are 0.5 * 10 new ones.
    EXPECT_EQ(system->getParticleCount(), 5);

    LogCapture log;
    writeFile(path, "<plist><dict/></plist>");
    EXPECT_FALSE(GxParticleSystem::create(path));
    EXPECT_EQ(log.count("smoke.plist"), 1);
}

TEST(MotionStreak, ItTrailsItsPositionAndFadesWhenThatStops) {
    GxMotionStreak* streak = GxMotionStreak::create(1, 3, 10, kGxWhite, writePicture("streak.png", 4, 4, {{kWhite}}));
    showScene(streak);
    stepFrames(2);
    for (int x = 20; x <= 180; x += 4) {
        streak->setPosition({x, 50});
        stepFrames(1);
    }
    const GxImage* image = drawNode(streak, 200, 100);
    // The stroke is 10 wide around y = 50. The frames before the first position leave no mark, or
    // the area would not start at 20.
    EXPECT_EQ(paintedArea(image), GxRect(20, 45, 160, 10));
    EXPECT_LT(colorAt(image, {30, 50}).a + 100, colorAt(image, {170, 50}).a);

    stepSeconds(1.1);
    EXPECT_TRUE(paintedArea(drawNode(streak, 200, 100)).isEmpty());
}

TEST(ScrollView, ItFollowsTheFingerAlongItsDirectionOnly) {
    GxScrollView* view = showList();
    ScrollCounter counter;
    view->setDelegate(&counter);
    drag({10, 60}, {0, 10}, 5, 10);
    EXPECT_EQ(view->getContentOffset(), GxPoint(0, -300)) << "began outside";

    drag({100, 60}, {3, 10}, 5, 10);
    stepSeconds(1);
    // Five steps of 10 raise -300 to -250. The sideways 3s are ignored, and the second of waiting
    // shows that nothing glides after a held finger.
    EXPECT_EQ(view->getContentOffset(), GxPoint(0, -250));
    EXPECT_EQ(counter.whileDragging, 5);
    EXPECT_FALSE(view->isDragging());
}

TEST(ScrollView, AFlingGlidesAndTheEndsSpringBack) {
    GxScrollView* view = showList();
    drag({100, 60}, {0, 5}, 4, 0);
    stepSeconds(3);
    // The finger alone only gets to -300 + 20 = -280, the rest is the glide.
    EXPECT_GT(view->getContentOffset().y, -230);
    EXPECT_LT(view->getContentOffset().y, -100);

    drag({100, 60}, {0, 40}, 2, 0);
    stepSeconds(3);
    EXPECT_EQ(view->getContentOffset().y, 0);

    drag({100, 60}, {0, 10}, 4, 0);
    EXPECT_GT(view->getContentOffset().y, 0);
    // Set while the list is on its way back to 0, so this must also end the spring.
    view->setContentOffset({0, 30});
    stepSeconds(1);
    EXPECT_EQ(view->getContentOffset().y, 30) << "an offset set by the program stays";
}

TEST(ScrollView, ItClipsToItsView) {
    GxScrollView* view = showList();
    view->getContainer()->addChild(GxLayerColor::create(kWhite, 300, 400));
    EXPECT_EQ(paintedArea(drawNode(view, 200, 200)), GxRect(50, 50, 100, 100));
}

TEST(Menu, TheItemUnderTheLiftedFingerIsCalledAndMayCloseTheMenu) {
    std::vector<int> called;
    GxMenu* menu = nullptr;
    auto item = [&](int tag) {
        auto* made = GxMenuItemLabel::create(GxLayerColor::create(kWhite, 60, 20), [&](GxObject* sender) {
            // The item is still used after its menu has gone, so it has to stay alive until this
            // function returns. The tag is read from the sender because the parameter no longer
            // exists when the finger lifts.
            menu->removeFromParent();
            called.push_back(static_cast<GxNode*>(sender)->getTag());
        });
        made->setTag(tag);
        return made;
    };
    menu = GxMenu::create({item(1), item(2)});
    menu->alignItemsVertically();
    showScene(menu);
    const GxPoint upper = menu->getPosition() + GxPoint(0, 12);

    drag(upper, {100, 0}, 1, 0);
    EXPECT_TRUE(called.empty());
    // From 12 above the middle to 13 below it: the item where the finger is lifted counts, not the
    // one where it began.
    drag(upper, {0, -25}, 1, 0);
    EXPECT_EQ(called, std::vector{2});
}
