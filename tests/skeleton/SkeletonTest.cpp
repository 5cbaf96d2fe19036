/*
 * Checks the skeleton player with a small figure whose positions can be worked out by hand. The
 * fixture writes its description, atlas and page into a temporary folder, make() loads them, and
 * handOf() reads where the end of the chain of bones has come to. A pose follows from
 * setAnimation() and then update(), or from stepping frames once the skeleton is in a scene.
 * Pictures are checked by drawing into an image and reading single pixels. The setup pose has the
 * hand at (30, 40), from which the expected points are derived.
 */
#include "base/GxWeakRef.h"
#include "files/GxFileUtils.h"
#include "scene/GxScene.h"
#include "skeleton/GxSkeleton.h"
#include "support/Frames.h"
#include "support/Graphics.h"
#include "support/LogCapture.h"
#include "support/TestProcess.h"

namespace {

constexpr GxColor4B kRed{255, 0, 0, 255}, kGreen{0, 255, 0, 255}, kBlue{0, 0, 255, 255}, kWhite{255, 255, 255, 255};

// The page has four quarters: red and green above, blue and white below.
constexpr const char* kAtlas = R"(
page.png
size: 40,40
filter: Linear,Linear
whole
  rotate: false
  xy: 0, 0
  size: 40, 40
  orig: 40, 40
turned
  rotate: true
  xy: 0, 0
  size: 20, 40
  orig: 40, 40
  offset: 20, 0
)";

// An arm that points upwards from (30, 30), with a hand 10 along it.
constexpr const char* kFigure = R"({
  "bones": [{"name": "root", "x": 30, "y": 30},
            {"name": "arm", "parent": "root", "rotation": 90},
            {"name": "hand", "parent": "arm", "x": 10}],
  "slots": [{"name": "body", "bone": "root", "attachment": "whole"}, {"name": "unused", "bone": "arm"}],
  "skins": {"default": {"body": {"whole": {"width": 40, "height": 40}}},
            "trimmed": {"body": {"whole": {"name": "turned", "width": 40, "height": 40}}},
            "bare": {}},
  "animations": {
    "wave": {"bones": {"arm": {"rotate": [{"time": 0, "angle": 0}, {"time": 1, "angle": 270}, {"time": 2}]}}},
    "slide": {"bones": {"root": {"translate": [{"time": 0}, {"time": 1, "x": 20, "y": -10}]}}},
    "grow": {"bones": {"root": {"scale": [{"time": 0}, {"time": 1, "y": 3}]}}},
    "stepped": {"bones": {"root": {"translate": [{"x": 4, "curve": "stepped"}, {"time": 1, "x": 20}]}}},
    "eased": {"bones": {"root": {"translate": [{"curve": [0.3333, 0, 0.6667, 0]}, {"time": 1, "x": 80}]}}},
    "late": {"bones": {"root": {"translate": [{"time": 1, "x": 20}]}}}
  }
})";

testing::Matcher<GxPoint> IsAt(float x, float y) {
    return testing::AllOf(testing::Field("x", &GxPoint::x, testing::FloatNear(x, 0.05f)),
                          testing::Field("y", &GxPoint::y, testing::FloatNear(y, 0.05f)));
}

class Skeleton : public testing::Test {
protected:
    // The files are written anew for each test, so a test may replace them before its first
    // make().
    Skeleton() {
        GxFileUtils::get()->setResourceRoot(temporaryFolder());
        writeFile(temporaryFolder() + "figure/body.json", kFigure);
        writeFile(temporaryFolder() + "figure/body.atlas", kAtlas);
        writePicture("figure/page.png", 40, 40, {{kRed, kGreen}, {kBlue, kWhite}}, 4);
    }

    static GxSkeleton* make(float scale = 1) {
        return GxSkeleton::create("figure/body.json", "figure/body.atlas", scale);
    }
    static GxPoint handOf(GxSkeleton* skeleton) { return skeleton->findBone("hand")->getWorldPosition(); }
};

TEST_F(Skeleton, TimelinesMoveTheBonesAndTheirChildren) {
    // The hand is 10 above the root until the arm turns. In "wave", 270 degrees are -90 the short
    // way, so at 0.5 the arm is at 90 - 45, and 10 * cos 45 = 7.07. It lasts 2 seconds, so 5
    // seconds of the loop are the same as 1. "slide" isn't looped and stays at its end. "grow" has
    // doubled the height half way, so 10 becomes 20.
    const struct {
        const char* animation;
        bool loop;
        float time, x, y;
    } cases[] = {
        {"wave", false, 0, 30, 40},    {"wave", false, 0.5f, 37.07f, 37.07f}, // The short way round.
        {"wave", true, 5, 40, 30},     {"slide", false, 0.5f, 40, 35},        {"slide", false, 7.5f, 50, 30},
        {"grow", false, 0.5f, 30, 50}, {"stepped", false, 0.9f, 34, 40},      {"eased", false, 0.5f, 40, 40},
        {"late", false, 0.5f, 30, 40},
    };
    // One skeleton runs through the rows, so setAnimation() has to undo what the last animation
    // did to other bones.
    GxSkeleton* skeleton = make();
    for (const auto& test : cases) {
        ASSERT_TRUE(skeleton->setAnimation(test.animation, test.loop));
        // "stepped" holds its 4 until the next key. The curve of "eased" has both control heights
        // at 0, which gives 0.5 cubed = 0.125, and 80 * 0.125 = 10. "late" has no key yet at 0.5
        // and keeps the setup pose.
        skeleton->update(test.time);
        EXPECT_THAT(handOf(skeleton), IsAt(test.x, test.y)) << test.animation << " at " << test.time;
    }
}

TEST_F(Skeleton, ItPlaysInTheSceneAtItsOwnSpeedAndFreezesWhenPaused) {
    GxSkeleton* skeleton = make();
    showScene(skeleton);
    skeleton->setAnimation("slide", true);
    skeleton->setTimeScale(0.5f);
    // At half speed one second plays 0.5 of the slide: 10 to the right and 5 down.
    stepSeconds(1);
    skeleton->pauseSchedulerAndActions();
    stepSeconds(0.5);
    EXPECT_THAT(handOf(skeleton), IsAt(40, 35));
    skeleton->resumeSchedulerAndActions();
    // The pause has added nothing. Another 0.25 makes 0.75 in all: 15 to the right and 7.5 down.
    stepSeconds(0.5);
    EXPECT_THAT(handOf(skeleton), IsAt(45, 32.5f));
    skeleton->setToSetupPose();
    EXPECT_THAT(handOf(skeleton), IsAt(30, 40));
}

TEST_F(Skeleton, ATurnedSetupLastsUnderEveryAnimationAndIsItsOwn) {
    GxSkeleton* turned = make();
    // Changes the setup and not the current pose, so setToSetupPose() has to follow. The arm now
    // points left, and "slide" has no keys for it: the root ends at (50, 20), the hand at (40,
    // 20).
    turned->findBone("arm")->setup.rotation += 90;
    turned->setToSetupPose();
    turned->setAnimation("slide", false);
    turned->update(1);
    EXPECT_THAT(handOf(turned), IsAt(40, 20));
    // A second skeleton from the same files must not see that change.
    EXPECT_THAT(handOf(make()), IsAt(30, 40));
}

TEST_F(Skeleton, ItIsMeasuredOutsideASceneAndDiesThere) {
    const GxWeakRef<GxSkeleton> skeleton = make(2);
    // At scale 2 the root is at 60 and the picture, 80 wide, is centred on it: 20 to 100.
    EXPECT_EQ(skeleton->getBoundingBox(), GxRect(20, 20, 80, 80));
    skeleton->setScaleX(-1);
    skeleton->setPosition({200, 0});
    // Mirrored, 20 to 100 becomes -100 to -20, and the position adds 200.
    EXPECT_EQ(skeleton->getBoundingBox(), GxRect(100, 20, 80, 80));
    // Nothing has taken ownership of the skeleton, so emptying the pool deletes it.
    GxAutoreleasePool::drain();
    EXPECT_TRUE(skeleton.isNull());
}

TEST_F(Skeleton, PicturesAreUprightWhicheverWayTheyArePacked) {
    startGraphics();
    GxSkeleton* skeleton = make();
    // "bare" has no picture for the body, which must then come from the default skin.
    ASSERT_TRUE(skeleton->setSkin("bare"));
    const GxImage* image = drawNode(skeleton, 60, 60);
    EXPECT_THAT(colorAt(image, {20, 40}), IsColor(kRed));
    EXPECT_THAT(colorAt(image, {40, 40}), IsColor(kGreen));
    EXPECT_THAT(colorAt(image, {20, 20}), IsColor(kBlue));

    // The page's upper half, turned clockwise, in the right half of the attachment.
    skeleton->setSkin("trimmed");
    image = drawNode(skeleton, 60, 60);
    // The attachment covers 10 to 50 in both directions. The offset of 20 leaves its left half
    // empty, so painting starts at 30.
    EXPECT_EQ(paintedArea(image), GxRect(30, 10, 20, 40));
    EXPECT_THAT(colorAt(image, {40, 40}), IsColor(kRed));
    EXPECT_THAT(colorAt(image, {40, 20}), IsColor(kGreen));
}

TEST_F(Skeleton, ColourAndOpacityReachItsPictures) {
    startGraphics();
    GxSkeleton* shadow = make();
    shadow->setColor(kGxBlack);
    shadow->setOpacity(60);
    // The point lies in the white quarter, so the black can only come from the tint.
    EXPECT_THAT(colorAt(drawNode(shadow, 60, 60), {40, 20}), IsColor({0, 0, 0, 60}));
}

TEST_F(Skeleton, ANewerFileListsItsSkinsAndCurvesAndTintsItsSlots) {
    startGraphics();
    writeFile(temporaryFolder() + "figure/body.json", R"({
      "bones": [{"name": "hand", "x": 30, "y": 30}],
      "slots": [{"name": "body", "bone": "hand", "attachment": "whole", "color": "ff0000ff"},
                {"name": "glow", "bone": "hand", "attachment": "whole", "color": "000080ff", "blend": "additive"}],
      "skins": [{"name": "default", "attachments": {"body": {"whole": {}}, "glow": {"whole": {}}}}],
      "animations": {"eased": {"bones": {"hand": {"translate": [{"curve": 0.3333, "c3": 0.6667, "c4": 0},
                                                                {"time": 1, "x": 80}]}}}}
    })");
    GxSkeleton* skeleton = make();
    // White tinted red is (255, 0, 0), and the additive slot puts its blue of 0x80 = 128 on top.
    EXPECT_THAT(colorAt(drawNode(skeleton, 60, 60), {40, 20}), IsColor({255, 0, 128, 255}));
    skeleton->setAnimation("eased", false);
    skeleton->update(0.5f);
    // "c2" is left out and counts as 0, so the curve is the one of the older notation and 80 gives
    // 10 again.
    EXPECT_THAT(handOf(skeleton), IsAt(40, 30));
}

TEST_F(Skeleton, UnknownNamesAreLoggedOnceAndChangeNothing) {
    LogCapture log;
    GxSkeleton* skeleton = make();
    skeleton->setAnimation("slide", false);
    // The first call returns false, so || makes the second one too, and the log must still hold
    // one line.
    EXPECT_FALSE(skeleton->setAnimation("fly", true) || skeleton->setAnimation("fly", true));
    EXPECT_FALSE(skeleton->setSkin("gold"));
    EXPECT_EQ(skeleton->findBone("wing"), nullptr);
    skeleton->update(1);
    EXPECT_THAT(handOf(skeleton), IsAt(50, 30));
    EXPECT_EQ(log.count("no animation fly"), 1);
}

TEST_F(Skeleton, BrokenFilesAreLoggedOnceAndGiveAnEmptyFigure) {
    // The name is part of the path, which is how log.count() finds the messages of a case. The
    // files are broken in different ways: cut off, nested a million deep, of the wrong kinds, with
    // a bone that is its own parent, with a slot on an unknown bone, or with a page outside the
    // folder or not there. For "missing" no file is written.
    const struct {
        const char* name;
        std::string json, atlas;
    } cases[] = {
        {"cut", std::string(kFigure, 200), kAtlas},
        {"bottomless", std::string(1'000'000, '['), kAtlas},
        {"kinds", R"({"bones": 3, "slots": "x", "skins": [1]})", kAtlas},
        {"circle", R"({"bones": [{"name": "a", "parent": "a"}]})", kAtlas},
        {"stray", R"({"bones": [{"name": "a"}], "slots": [{"bone": "b"}]})", kAtlas},
        {"escape", kFigure, "../page.png\nwhole\n size: 1, 1"},
        {"pageless", kFigure, "pageless.png\nwhole\n size: 1, 1\nturned\n size: 1, 1"},
        {"missing", "", ""},
    };
    for (const auto& test : cases) {
        SCOPED_TRACE(test.name);
        const std::string stem = temporaryFolder() + test.name;
        if (!test.json.empty()) {
            writeFile(stem + ".json", test.json);
            writeFile(stem + ".atlas", test.atlas);
        }
        LogCapture log;
        // This figure isn't used. Loading the files a second time must not log the trouble again.
        GxSkeleton::create(stem + ".json", stem + ".atlas");
        GxSkeleton* skeleton = GxSkeleton::create(stem + ".json", stem + ".atlas");
        skeleton->setAnimation("wave", true);
        EXPECT_TRUE(skeleton->getBoundingBox().isEmpty());
        showScene(skeleton);
        stepFrames(2);
        EXPECT_EQ(log.count(test.name), 1);
    }
}

} // namespace
