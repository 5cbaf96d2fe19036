/*
 * Checks the two skies, DinoSky and Sky, from outside: by the sprites in their node trees, by
 * positions after scrolling and by head counts after simulated time. Most tests put a sky on stage
 * with show() and then scroll it, spawn into it or step the clock that drives ticks, drift and
 * fades. Placing is partly random, so such tests check ranges and totals instead of a fixed
 * layout.
 */
#include "dino/scene/DinoSky.h"
#include "support/StageFixture.h"

#include <gmock/gmock.h>
#include <set>

namespace {

using Sprites = std::vector<GxSprite*>;

class SkyTest : public StageFixture {
protected:
    /// The sprites at or under the node whose picture's name holds the text, in drawing order.
    static Sprites find(GxNode* node, const std::string& text) {
        // Depth first, a node before its children, so back() is the match drawn last. The text may
        // stand anywhere in the name: "skyBuilding" also finds "skyBuilding2", and "skyCloud" also
        // finds the shadows.
        Sprites found;
        auto* sprite = dynamic_cast<GxSprite*>(node);
        if (sprite && sprite->getPictureName().find(text) != std::string::npos)
            found.push_back(sprite);
        for (GxNode* child : node->getChildren()) {
            const Sprites below = find(child, text);
            found.insert(found.end(), below.begin(), below.end());
        }
        return found;
    }
    // A position is given in the parent's space, so the parent converts it; the node must have
    // one.
    static float windowX(const GxNode* node) { return node->getParent()->convertToWorldSpace(node->getPosition()).x; }
};

TEST_F(SkyTest, CoversTheWindowsWidthAndMostOfItsHeight) {
    const std::pair<GxSize, float> cases[] = {{{540, 320}, 2}, {{480, 600}, 3}};
    for (const auto& [window, scale] : cases) {
        GxView::get()->setDesignResolutionSize(window);
        EXPECT_FLOAT_EQ(DinoSky::create()->getScale(), scale);
        EXPECT_FLOAT_EQ(Sky::create()->getScale(), scale);
    }
}

TEST_F(SkyTest, ThereIsNoneWithoutItsSheet) {
    GxFileUtils::get()->setResourceRoot(temporaryFolder());
    EXPECT_EQ(DinoSky::create(), nullptr);
    EXPECT_EQ(Sky::create(), nullptr);
}

TEST_F(SkyTest, NearerBandsAreDrawnLaterAndScrollFaster) {
    DinoSky* sky = show(DinoSky::create());
    // Copied before the cloud is spawned, so that the list holds the bands alone.
    const auto bands = find(sky, "skyBG.png").at(0)->getChildren();
    sky->spawnCloud();
    const GxSprite* cloud = find(sky, "skyCloud").back();
    const float cloudX = cloud->getPosition().x;

    sky->moveScrolling(100);
    std::vector<float> moved;
    for (const GxNode* band : bands)
        moved.push_back(band->getPosition().x);
    // Positions are compared as they stand: 10 after a scroll of 100 means a band that began at 0
    // and moves by a tenth.
    EXPECT_THAT(moved, testing::Pointwise(testing::FloatEq(), {10, 11, 12, 30, 40, 50}));
    EXPECT_FLOAT_EQ(cloud->getPosition().x, cloudX + 10);
}

TEST_F(SkyTest, ABandsTilesKeepTheirSlotsAroundGapsAndPlayForEver) {
    DinoSky* sky = show(DinoSky::create());
    const GxNode* background = find(sky, "skyBG.png").at(0);
    std::size_t tiles = 0;
    for (int band = 0; band < 20; ++band) {
        sky->addParallax({{"ilot3a.png", "ilot3b.png"}, 1, {0, 0}, /*gapChance*/ 0.25f, /*spacing*/ 70, 0.5f});
        for (const GxNode* tile : background->getChildren().back()->getChildren()) {
            EXPECT_THAT(tile->getPosition().x, testing::AnyOf(0, 100, 200, 300, 400));
            ++tiles;
        }
    }
    // 20 bands of 5 slots make 100 slots, a quarter of them gaps, which leaves about 75 tiles.
    EXPECT_NEAR(tiles, 75, 12);

    const GxSprite* tile = find(background->getChildren().back(), "ilot3").at(0);
    // At half a second a picture, 30.25 s is 60.5 pictures on, an even turn and so the first one;
    // 0.5 s later it is the second. The odd quarter keeps both checks away from the moment of
    // change.
    stepSeconds(30.25);
    EXPECT_EQ(tile->getPictureName(), "ilot3a.png");
    stepSeconds(0.5);
    EXPECT_EQ(tile->getPictureName(), "ilot3b.png");
}

TEST_F(SkyTest, CloudsComeWithShadowsDriftAndLeaveOneATick) {
    DinoSky* sky = show(DinoSky::create());
    // Just past the first tick at 2 s, when one pair exists and its fade-in has hardly begun.
    stepSeconds(2.1);
    const Sprites first = find(sky, "skyCloud");
    ASSERT_EQ(first.size(), 2u);
    const GxSprite* shadow = first[0];
    const GxSprite* cloud = first[1];
    EXPECT_EQ(shadow->getPictureName(), cloud->getPictureName().substr(0, 9) + "_shadow.png");
    // The pair is mirrored: a cloud 10 above 80 has its shadow 10 below 65.
    EXPECT_FLOAT_EQ(cloud->getPosition().y - 80, 65 - shadow->getPosition().y);
    EXPECT_LT(cloud->getOpacity(), 20);

    sky->moveScrolling(-1000); // Well away from the edge.
    const float x = cloud->getPosition().x;
    stepSeconds(10);
    EXPECT_EQ(cloud->getOpacity(), 255);
    EXPECT_NEAR(cloud->getPosition().x - x, 15 * cloud->getScale(), 0.1);
    EXPECT_EQ(shadow->getPosition().x, cloud->getPosition().x);
    EXPECT_EQ(find(sky, "skyCloud").size(), 6u);

    // Carries all three pairs out of the window. Sprites leave singly, one a tick: 6 becomes 5,
    // then 4; at the third tick a pair joins while one more leaves, 4 + 2 - 1 = 5.
    sky->moveScrolling(10'000);
    std::vector<std::size_t> counts;
    for (int tick = 0; tick < 3; ++tick) {
        stepSeconds(2);
        counts.push_back(find(sky, "skyCloud").size());
    }
    EXPECT_THAT(counts, testing::ElementsAre(5, 4, 5));
}

TEST_F(SkyTest, ThePlainSkyScrollsEachDepthByItsShare) {
    Sky* sky = show(Sky::create());
    sky->spawnCloud();
    sky->spawnPlane();
    const GxNode* far = find(sky, "skyBuilding2").at(0);
    const std::pair<const GxNode*, float> shares[] = {
        {sky->getBuilding(), 10}, {far, 7}, {find(sky, "skyCloud").at(0), 5}, {find(sky, "skyPlane").at(0), 30}};
    for (const auto& [node, share] : shares) {
        // Measured afresh for each node, as the scrolls add up. Window coordinates include a move
        // made by an ancestor, and dividing by the scale returns to the sky's own units.
        const float x = windowX(node);
        sky->moveScrolling(100);
        EXPECT_NEAR((windowX(node) - x) / sky->getScale(), share, 0.01);
    }
}

TEST_F(SkyTest, BoatsAndPlanesEnterFromEitherSideFacingTheirWay) {
    Sky* sky = show(Sky::create());
    for (int count = 0; count < 10; ++count) {
        sky->spawnBoat();
        sky->spawnPlane();
    }
    stepSeconds(1);
    const struct {
        const char* picture;
        float lowest, highest, speedFactor;
    } kinds[] = {{"skyBoat", 0.2, 0.4, 0.8}, {"skyPlane", 0.6, 0.9, 3.2}};
    for (const auto& kind : kinds) {
        std::set<bool> sides;
        for (const GxSprite* traveller : find(sky, kind.picture)) {
            const float height = traveller->getPosition().y / 160;
            EXPECT_THAT(height, testing::AllOf(testing::Ge(kind.lowest), testing::Le(kind.highest)));
            // The distance covered in one second. A plane of scale 0.5 at height 0.75 makes 6 /
            // 0.5 * 3.2 * 0.75 = 28.8.
            const float way = 6 / traveller->getScale() * kind.speedFactor * height;
            EXPECT_NEAR(traveller->getPosition().x,
                        traveller->isFlipX() ? sky->getSkySize().width + 10 - way : 10 + way, way / 30);
            sides.insert(traveller->isFlipX());
        }
        EXPECT_EQ(sides.size(), 2u) << kind.picture;
    }
}

TEST_F(SkyTest, ThePlainSkyFillsUpAndReplacesWhatHasLeftTheWindow) {
    Sky* sky = show(Sky::create());
    // Holding the planes by GxPointer keeps them alive after removal; otherwise a new plane could
    // get an old one's address and go uncounted.
    std::set<GxPointer<GxSprite>> everSeen;
    std::size_t mostClouds = 0;
    std::size_t mostTravellers = 0;
    for (int tick = 0; tick < 200; ++tick) {
        stepSeconds(2);
        const Sprites planes = find(sky, "skyPlane");
        everSeen.insert(planes.begin(), planes.end());
        mostClouds = std::max(mostClouds, find(sky, "skyCloud").size());
        mostTravellers = std::max(mostTravellers, planes.size() + find(sky, "skyBoat").size());
    }
    EXPECT_EQ(mostClouds, 5u);
    EXPECT_EQ(mostTravellers, 3u);
    // No more than three travellers exist at once, so a fourth plane must have replaced another.
    EXPECT_GT(everSeen.size(), 3u);
}

TEST_F(SkyTest, ANewColourTintsTheSceneryAndOnlyTheCloudsToCome) {
    constexpr GxColor3B kDusk{200, 100, 50};
    Sky* sky = show(Sky::create());
    sky->spawnCloud();
    sky->changeSkyColor(kDusk);
    sky->spawnCloud();
    EXPECT_EQ(find(sky, "skyBG").at(0)->getColor(), kDusk);
    for (const GxSprite* tile : find(sky->getBuilding(), "skyBuilding"))
        EXPECT_EQ(tile->getColor(), kDusk);
    EXPECT_EQ(find(sky, "skyCloud").at(0)->getColor(), kGxWhite);
    EXPECT_EQ(find(sky, "skyCloud").at(1)->getColor(), kDusk);
}

} // namespace
