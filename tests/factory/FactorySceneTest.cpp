/*
 * Runs the whole factory scene and checks its layout, scrolling, zooming, saving, street traffic
 * and overlays. The game is launched first, the builders are swapped for simple ones next, and
 * only then is the factory started, because it is built with whatever builders are set. With the
 * plain street the world has a known length, and most expected camera positions are worked out
 * from it. Touches go straight to the factory layer, or through the dispatcher where that path
 * matters, and a few frames pass before positions are read.
 */
#include "base/GxSettings.h"
#include "dino/DinoCommercialShopBuilder.h"
#include "dino/DinoLayerBuilder.h"
#include "ext/HDLabelTTF.h"
#include "ext/RHDict.h"
#include "factory/FrontRoom.h"
#include "factory/HUDLayer.h"
#include "factory/JumpingIcon.h"
#include "factory/MainGameLayer.h"
#include "factory/Sky.h"
#include "racing/SimpleCar.h"
#include "scene/GxTouchDispatcher.h"
#include "scene/GxView.h"
#include "services/GameManager.h"
#include "shops/CommercialShop.h"
#include "support/Frames.h"
#include "support/GameFixture.h"
#include "support/Jvm.h"
#include "ui/GuiInfo.h"

#include <gmock/gmock.h>

namespace {

/// The yard is 275 points wide, five rooms 100 each and the way out 257, all drawn twice as large; the street begins
/// 164 before the end of that.
constexpr int kFactoryWidth = 2 * (275 + 5 * 100 + 257) - 164;

/// Lengthens the street by a fixed width in place of real shops.
struct PlainStreet : DinoCommercialShopBuilder {
    // The shop must join the player's line, since its length is checked after a reload and cars
    // take their start from its first entry.
    CommercialShop* createCommercialShop(int, bool) override {
        auto* shop = gxAutorelease(new CommercialShop());
        Player::get()->getCommercialShopLine()->addObject(shop);
        grow(60);
        return shop;
    }
    // An empty lot adds length but no object, so the factory has to accept null here.
    CommercialEmptyLot* createCommercialEmptyLot() override {
        grow(40);
        return nullptr;
    }
    static void grow(int width) { Player::get()->setLastRoomX(Player::get()->getLastRoomX() + width); }
};
// The factory is 2 * 1032 - 164 = 1900 wide; one shop of 60 and one empty lot of 40 bring the
// street's end to 2000.
constexpr int kStreetEnd = kFactoryWidth + 100;

// Adds up the scrolling instead of drawing it, so that a test can compare it with the way the
// camera went.
struct MeasuringSky : Sky {
    void moveScrolling(float distance) override { scrolled += distance; }
    float scrolled = 0;
};

class FactorySceneTest : public GameFixture {
protected:
    // The street builder must be in place before the factory starts, or the length would come from
    // real shops.
    static void start() {
        launch();
        CommercialShopBuilder::initInstance<PlainStreet>();
        startFactory();
    }
    static GxNode& camera() { return *player().getCameraNode(); }
    static MeasuringSky& measureSky() {
        auto* sky = gxAutorelease(new MeasuringSky());
        factory().setSky(sky);
        return *sky;
    }
    /// The factory alone gets the finger, whatever buttons lie there.
    static void drag(GxPoint from, GxPoint by) {
        factory().onTouchBegan({from, from, from});
        // The first point is where the finger is now, the second where it was before. The touch is
        // not ended, so the camera is moved by the drag alone.
        factory().onTouchMoved({from + by, from, from});
    }
};

TEST_F(FactorySceneTest, TheRoomsStandSideBySideAndEachGivesTheLineASlot) {
    start();
    const GxNode* rooms = player().getFrontRoomAtIndex(0)->getRoom()->getParent();
    std::vector<std::string> pictures;
    float end = 0;
    // The right edge of each room must be the left edge of the next, so a gap or an overlap shows
    // up with the name of the picture.
    for (const GxNode* room : rooms->getChildren()) {
        pictures.push_back(dynamic_cast<const GxSprite&>(*room).getPictureName());
        EXPECT_EQ(room->getBoundingBox().origin, GxPoint(end, -74)) << pictures.back();
        end = room->getBoundingBox().maxX();
    }
    EXPECT_THAT(pictures, testing::ElementsAre("exteriorRoom.png", "frontRoom1.png", "frontRoom2.png", "frontRoom3.png",
                                               "frontRoom4.png", "frontRoom5.png", "factoryExitWall.png"));
    EXPECT_EQ(player().getLastRoomX(), kStreetEnd);
    EXPECT_EQ(camera().getPosition(), GxPoint(-kFactoryWidth / 4, 0));

    // Six rooms are created but the line has five slots, and front rooms are found at the indexes
    // 0 to 4 only.
    EXPECT_EQ(player().getNumberOfRoomCreated(), 6);
    EXPECT_EQ(player().getGeneralProductionLineSlot(), 5);
    EXPECT_EQ(player().getProductionLine()->count(), 5u);
    EXPECT_TRUE(player().isProductionLineFree(4));
    ASSERT_EQ(player().getProductionLineToSave()->count(), 5u);
    // A free slot already has an entry in the data to be saved, with the status "0".
    EXPECT_EQ(RHDict(player().getProductionLineToSave()->at<GxDictionary>(4)).getString("slotStatus"), "0");
    EXPECT_EQ(player().getFrontRoomAtIndex(4)->getRoom()->getPictureName(), "frontRoom5.png");
    EXPECT_EQ(player().getFrontRoomAtIndex(5), nullptr);
    EXPECT_EQ(log.count("is missing"), 0);
}

TEST_F(FactorySceneTest, ThePierInFrontOfTheProductsCoversItsOwnPlaceOnTheExitWall) {
    start();
    const GxNode* rooms = player().getFrontRoomAtIndex(0)->getRoom()->getParent();
    const GxNode* wall = rooms->getChildAt(rooms->getChildCount() - 1);
    const GxNode* floor = player().getWorldNode();
    const auto things = floor->getChildren();
    // The pier has no name to look for, but it is cut from the same texture as the exit wall,
    // which is the last of the rooms.
    const auto found = std::find_if(things.begin(), things.end(), [wall](const GxNode* thing) {
        const auto* sprite = dynamic_cast<const GxSprite*>(thing);
        return sprite && sprite->getTexture() == static_cast<const GxSprite*>(wall)->getTexture();
    });
    ASSERT_NE(found, things.end());
    const auto& pier = static_cast<const GxSprite&>(*found->data());

    const GxRect cut = pier.getTextureRect();
    // Texture rectangles count y from the top and nodes from the bottom, so the lower edge of the
    // cut is the wall's height less maxY. The pier's own corner must land there within half a
    // point, or a seam would show.
    const GxPoint onWall = wall->convertToWorldSpace({cut.minX(), wall->getContentSize().height - cut.maxY()});
    EXPECT_LE((pier.convertToWorldSpace({0, 0}) - onWall).length(), 0.5);
}

TEST_F(FactorySceneTest, TheTreesSway) {
    start();
    const GxNode* yard = player().getFrontRoomAtIndex(0)->getRoom()->getParent()->getChildAt(0);
    // A tree may stand upright just when it is looked at, so the names are gathered over 20
    // samples. The set also sorts them for the comparison, and anything else that sways makes it
    // fail.
    std::set<std::string> swaying;
    for (int second = 0; second < 20; ++second) {
        stepSeconds(1);
        for (const GxNode* child : yard->getChildren()) {
            if (child->getSkewX() != 0 || child->getRotation() != 0)
                swaying.insert(dynamic_cast<const GxSprite&>(*child).getPictureName());
        }
    }
    EXPECT_THAT(swaying, testing::ElementsAre("exteriorRoomArbre1.png", "exteriorRoomArbre2.png",
                                              "exteriorRoomTronc1.png", "exteriorRoomTronc2.png"));
}

TEST_F(FactorySceneTest, ASavedGameComesBackInAFactoryOfTheSameSize) {
    start();
    EXPECT_TRUE(player().isShallSaveWorkerData());
    player().setGeneralXpValue(1);
    player().addCoins(345);
    const GxWeakRef<MainGameLayer> first = &factory();

    reloadFactory();
    // Of these, 345 were added above and 1200 were there before.
    EXPECT_EQ(player().getGeneralCoinValue(), 1545);
    EXPECT_TRUE(player().isPlayerLoaded());
    EXPECT_TRUE(player().isStartUpComplete());
    EXPECT_EQ(player().getLastRoomX(), kStreetEnd);
    // Loading must refill the lists and not add to them, or there would be ten slots and two
    // shops.
    EXPECT_EQ(player().getProductionLine()->count(), 5u);
    EXPECT_EQ(player().getProductionLineToSave()->count(), 5u);
    EXPECT_EQ(player().getCommercialShopLine()->count(), 1u);
    // Nothing may keep the old factory alive once the new one has taken its place.
    EXPECT_TRUE(first.isNull());
}

TEST_F(FactorySceneTest, EachPopupLiesAboveAllBeforeIt) {
    start();
    factory().addChild(GxNode::create(), 700);
    GxNode* nodes[] = {GxNode::create(), GxNode::create(), GxNode::create()};
    // A popup gets the highest order so far plus one plus its own offset: 700 + 1 + 0 is 701, then
    // 701 + 1 + 10 is 712. A null window is ignored, and what goes below the interface has the
    // fixed order 50.
    player().addPopupWindow(nodes[0], 0);
    player().addPopupWindow(nodes[1], 10);
    player().addPopupWindow(nullptr, 0);
    factory().addChildBellowInterface(nodes[2]);
    EXPECT_EQ(nodes[0]->getZOrder(), 701);
    EXPECT_EQ(nodes[1]->getZOrder(), 712);
    EXPECT_EQ(nodes[2]->getZOrder(), 50);
}

TEST_F(FactorySceneTest, ADragMovesCameraAndSkyBetweenTheEnds) {
    start();
    MeasuringSky& sky = measureSky();
    constexpr float kLeftEnd = -23;
    // The window is 480 wide and the camera may go 40 beyond the street, so this end is -2000 +
    // 520 = -1480.
    constexpr float kRightEnd = -kStreetEnd + 480 + 40;
    // The camera moves twice as far as the finger, but 16 times as far when the finger is below y
    // 40: -500 - 160 is -660. A drag scrolls if it goes at least as far sideways as upwards. Even
    // an upright drag brings a camera that is out of bounds back to the nearer end.
    const struct {
        const char* name;
        float cameraX;
        float fingerY;
        GxPoint by;
        float expectedX;
    } cases[] = {
        {"twice the finger", -500, 40, {10, 0}, -480},
        {"along the bottom", -500, 39, {-10, 0}, -660},
        {"diagonal", -500, 100, {-10, 10}, -520},
        {"upright", -500, 100, {10, 11}, -500},
        {"upright, out of bounds", 50, 100, {0, 11}, kLeftEnd},
        {"past the left end", -30, 100, {20, 0}, kLeftEnd},
        {"past the right end", kRightEnd + 10, 100, {-20, 0}, kRightEnd},
    };
    for (const auto& given : cases) {
        SCOPED_TRACE(given.name);
        camera().setPositionX(given.cameraX);
        // The sky follows the camera in the frame, so the jump to the starting place is let
        // through before the sum is cleared.
        stepFrames(1);
        sky.scrolled = 0;
        drag({240, given.fingerY}, given.by);
        stepFrames(1);
        EXPECT_EQ(camera().getPosition(), GxPoint(given.expectedX, 0));
        // The sky goes half as far as the camera really went, after the limit: from -30 to -23 it
        // scrolls 3.5, not 20.
        EXPECT_EQ(sky.scrolled, (given.expectedX - given.cameraX) / 2);
    }

    player().setLastRoomX(300); // Narrower than the window.
    drag({240, 100}, {-200, 0});
    // The right end is now 220, which is greater than the left end at -23. When the two contradict
    // each other, the right one wins.
    EXPECT_EQ(camera().getPosition().x, -300 + 480 + 40);
}

TEST_F(FactorySceneTest, NothingScrollsUnderAMenuAHeldWorkerOrALockedCamera) {
    start();
    const std::function<void(bool)> obstacles[] = {
        [](bool on) { on ? void(GuiInfo::pushGui()) : GuiInfo::popGui(); },
        [](bool on) { player().setInManipulation(on); },
        [](bool on) { factory().setLockCamera(on); },
    };
    // Each obstacle is set and lifted in turn. The drag that was refused must leave nothing behind
    // that would change the next one, which moves the camera by the usual 20.
    for (const auto& setObstacle : obstacles) {
        const float x = camera().getPosition().x;
        setObstacle(true);
        drag({240, 160}, {-10, 0});
        EXPECT_EQ(camera().getPosition().x, x);
        setObstacle(false);
        drag({240, 160}, {-10, 0});
        EXPECT_EQ(camera().getPosition().x, x - 20);
    }
}

TEST_F(FactorySceneTest, TheCameraGlidesUpToTheEndOfTheStreetUnlessAFingerStopsIt) {
    start();
    MeasuringSky& sky = measureSky();
    camera().setPositionX(-480);
    stepFrames(1);
    sky.scrolled = 0;
    // The target is limited to -1480 before the glide begins, so half the time gives -980; on the
    // way to -1800 it would be -1140. The height of 99 is ignored.
    factory().moveCameraTo({-1800, 99}, 2);
    stepSeconds(1);
    EXPECT_NEAR(camera().getPosition().x, -980, 10);
    stepSeconds(1.1);
    EXPECT_EQ(camera().getPosition(), GxPoint(-1480, 0));
    EXPECT_NEAR(sky.scrolled, -500, 0.1);

    factory().moveCameraTo({-480, 0}, 2);
    stepSeconds(1);
    // Halfway back the camera is near -980 again. The finger moves it by 2 * 5 to about -970 and
    // must end the glide, or the camera would go on to -480.
    GxTouchDispatcher::get()->touchBegan({240, 160});
    GxTouchDispatcher::get()->touchMoved({245, 160});
    stepFrames(1);
    const float stopped = camera().getPosition().x;
    stepSeconds(1.1);
    EXPECT_EQ(camera().getPosition().x, stopped);
    EXPECT_NEAR(stopped, -970, 10);

    for (const float place : {-600, -900, -700}) // The last one sent wins.
        factory().moveCameraTo({place, 0}, 0.5f);
    stepSeconds(0.6);
    EXPECT_EQ(camera().getPosition().x, -700);
}

TEST_F(FactorySceneTest, ATabletCentresTheFactoryAndSeesALittleFurtherLeft) {
    // Device and frame size are set before the start, so that the factory is laid out for the
    // tablet from the beginning.
    GxSettings::set("device", "tablet");
    GxView::get()->setFrameSize({1024, 768});
    start();
    factory().moveCameraTo({-800, 0}, 0);
    stepFrames(2);
    EXPECT_EQ(camera().getPosition(), GxPoint(-800 + 560 / 4, 50));
    // The drag asks for far more than there is room for, which shows the tablet's left end: -18.38
    // instead of -23.
    drag({50, 200}, {400, 0});
    EXPECT_NEAR(camera().getPosition().x, -18.38, 0.01);
}

TEST_F(FactorySceneTest, TwoFingersZoomAndTheEndsMoveWithTheScale) {
    start();
    const GxTouch resting{{100, 100}, {100, 100}, {}};
    // Both fingers were at (100, 100) before, a distance of 0 that must not become a divisor.
    factory().onTouchesMoved({resting, {{200, 100}, {100, 100}, {}}}); // They were in one place.
    factory().onTouchesMoved({{{200, 100}, {300, 100}, {}}});
    EXPECT_EQ(factory().getScale(), 1);
    // The distance shrinks from 200 to 100, so the scale is halved. One finger alone, as in the
    // call before, does not zoom.
    factory().onTouchesMoved({resting, {{200, 100}, {300, 100}, {}}});
    EXPECT_EQ(factory().getScale(), 0.5);

    // At half the scale the left end moves from -23 to -83, and the right end from -1480 to -1340.
    // The camera is put beyond each end first, so that the smallest drag brings it back to the
    // limit.
    factory().SetCamX(0, 0);
    drag({240, 160}, {1, 0});
    EXPECT_EQ(camera().getPosition().x, -20 - 60 - 3);
    factory().SetCamX(-5000, 0);
    drag({240, 160}, {1, 0});
    EXPECT_EQ(camera().getPosition().x, -kStreetEnd + 640 + 20);
}

TEST_F(FactorySceneTest, RewardsDriftToTheLastDragAndOneAtATimeIsCollected) {
    start();
    drag({240, 160}, {-10, 0});
    // The drag ends at (230, 160) in the window. Rewards live in the world node, which is drawn
    // twice as large, so its position is taken off and the rest halved.
    const GxPoint finger = (GxPoint(230, 160) - player().getWorldNode()->getPosition()) / 2;
    GxArray* pool = player().getAllJumpIconPool();
    for (const GxPoint away : {GxPoint(200, 0), GxPoint(20, 40), GxPoint(20, 41)}) {
        auto* icon = gxAutorelease(new JumpingIcon());
        icon->setPosition(finger + away);
        pool->addObject(icon);
    }

    // In one call the first icon drifts 10 points towards the finger and the second is collected.
    // The third comes after it in the pool and is not even moved.
    factory().gatherRewardTowardFinger();
    ASSERT_EQ(pool->count(), 2u);
    EXPECT_NEAR(pool->at<GxNode>(0)->getPosition().x, finger.x + 190, 0.01);
    EXPECT_EQ(pool->at<GxNode>(1)->getPosition(), finger + GxPoint(20, 41));
}

TEST_F(FactorySceneTest, TiltingTurnsTheFactoryByTheLatestSample) {
    start();
    for (const float tilt : {1.0f, -0.2f, 0.0f}) {
        factory().didAccelerate(0, tilt, 0);
        stepFrames(2);
        // A tilt of -0.2 gives -9 degrees, and 0 brings the factory upright again, so the samples
        // do not add up.
        EXPECT_FLOAT_EQ(factory().getOrbitAngle(), 45 * tilt);
    }
}

TEST_F(FactorySceneTest, TheFirstLoginIsTriedEvery15SecondsUntilThereIsANetwork) {
    start();
    stepSeconds(30); // Until what goes on at the start has ended.
    const std::size_t otherActions = factory().numberOfRunningActions();
    factory().rescheduleFirstLogin();
    // The try at 15 s fails for want of a network. At 29 s the action is still waiting, although
    // there is a network by now; the try at 30 s succeeds and ends it.
    stepSeconds(16);
    Jvm::setNetwork(true);
    stepSeconds(13);
    EXPECT_EQ(factory().numberOfRunningActions(), otherActions + 1);
    stepSeconds(2);
    EXPECT_EQ(factory().numberOfRunningActions(), otherActions);
}

TEST_F(FactorySceneTest, StreetCarsStartAtTheFirstShopAndGoBeyondTheStreetsEnd) {
    start();
    const GxNode* street = player().getFrontRoomNode();
    player().getCommercialShopLine()->at<GxNode>(0)->setPositionX(2000);
    factory().spawnACar();
    // The new car is the street's last child. It starts 100 to the right of the first shop, so
    // moving the shop to 2000 gives 2100.
    const GxWeakRef<GxNode> car = street->getChildAt(street->getChildCount() - 1);
    EXPECT_EQ(car->getPosition(), GxPoint(2100, 40));

    // At 500 beyond the end the car must stay, which the assertion at the start of the second
    // round proves; one point more and it is removed.
    for (const int beyondTheEnd : {500, 501}) {
        ASSERT_TRUE(car);
        car->setPositionX(kStreetEnd + beyondTheEnd);
        factory().checkAllCar();
        stepFrames(1);
    }
    EXPECT_FALSE(car);
}

TEST_F(FactorySceneTest, ARoomThatAddsNoLengthKeepsToTheEndAndItsMoverSlides) {
    // Its init adds two sprites but leaves the player's last room position alone, so the update
    // has to put the room at the end of the street. The using line opens the inherited members to
    // the test.
    struct Annex : Room {
        bool init(GxNode* parent, GxPoint, int) override {
            parent->addChild(roomSprite_ = GxSprite::create());
            parent->addChild(mover_ = GxSprite::create());
            return true;
        }
        void updateLogo() override {}
        using Room::mover_, Room::roomSprite_;
    };
    start();
    const GxPointer<Annex> annex = gxCreate<Annex>(&factory(), GxPoint(), 0);
    annex->update(0);
    EXPECT_EQ(annex->roomSprite_->getPosition(), GxPoint(kStreetEnd, 0));

    annex->moveAway(0, {500, 0});
    // The second move replaces the first. If both ran, the mover would not end at x 0.
    annex->moveAway(0, {0, 30});
    stepSeconds(1.1);
    EXPECT_EQ(annex->mover_->getPosition(), GxPoint(0, 30));
}

TEST_F(FactorySceneTest, ATintReachesTheStreetsPicturesButNotTheirParts) {
    start();
    GxSprite* picture = GxSprite::create();
    GxSprite* part = GxSprite::create();
    picture->addChild(part);
    player().getFrontRoomNode()->addChild(picture);
    factory().changeFactoryColor({1, 2, 3});
    // Only direct children of the street node are tinted; the part inside the picture keeps its
    // white.
    EXPECT_EQ(picture->getColor(), (GxColor3B{1, 2, 3}));
    EXPECT_EQ(part->getColor(), kGxWhite);
}

TEST_F(FactorySceneTest, TheDebugLinesTellVersionAndLastSaveOneUnderTheOther) {
    start();
    // Saving first gives the second line a time to show. The seconds are left out of the
    // comparison because the clock goes on.
    player().saveAfterExit();
    const GxNode* lines = factory().updateDebugLayer();
    ASSERT_EQ(lines->getChildCount(), 2u);
    const auto& version = dynamic_cast<const HDLabelTTF&>(*lines->getChildAt(0));
    const auto& lastSave = dynamic_cast<const HDLabelTTF&>(*lines->getChildAt(1));
    EXPECT_EQ(version.getString(), "Build/Version : 180/1.8");
    EXPECT_THAT(lastSave.getString(), testing::StartsWith("last save time : 2024-06-01 12:00:"));
    EXPECT_LE(lastSave.getBoundingBox().maxY(), version.getBoundingBox().minY());
}

TEST_F(FactorySceneTest, TheFactoryWorksWithoutASky) {
    struct NoSky : DinoLayerBuilder {
        Sky* createSky() override { return nullptr; }
    };
    // The steps of start() are repeated here because this builder has to be set between the launch
    // and the start of the factory.
    launch();
    LayerBuilder::initInstance<NoSky>();
    startFactory();
    // Both ways of moving the camera also scroll the sky, so the glide and the drag are each tried
    // without one.
    factory().moveCameraTo({-600, 0}, 0);
    stepFrames(2);
    drag({240, 160}, {10, 0});
    EXPECT_EQ(camera().getPosition().x, -580);
}

TEST_F(FactorySceneTest, TheEventCountdownIsOneLabelOnTheHud) {
    start();
    const HUDLayer* hud = factory().getMainHud();
    ASSERT_TRUE(hud);
    const std::size_t others = hud->getChildCount();
    factory().updateTimer(90);
    // The second update must change the label that is there and not add another, and hiding it
    // twice must take away no other child.
    factory().updateTimer(89);
    EXPECT_EQ(hud->getChildCount(), others + 1);
    factory().hideTimer();
    factory().hideTimer();
    EXPECT_EQ(hud->getChildCount(), others);
}

} // namespace
