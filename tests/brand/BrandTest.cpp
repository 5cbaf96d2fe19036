/*
 * Checks the brand's values, its saved data and its logo, and the reputation that spreads as blots
 * over the world map. The tests work on the two managers directly and set up a state by writing
 * into the dictionary that info() returns, which is the brand's live data. Tests on saving change
 * the state in memory before they load, so that the expected value can come only from the disk.
 * Tests on drawing render a sprite to an image and compare single pixels, which needs
 * startGraphics() first.
 */
#include "brand/BrandManager.h"
#include "brand/ReputationManager.h"
#include "graphics/GxImage.h"
#include "graphics/GxSprite.h"
#include "storage/DiskDataManager.h"
#include "support/Graphics.h"
#include "support/StageFixture.h"
#include "worldmap/WorldMapTapChecker.h"

namespace {

class Brand : public StageFixture {
protected:
    static BrandManager& brand() { return *BrandManager::get(); }
    static RHDict info() { return brand().getCurrentBrandInfo(); }
    static ReputationManager& fans() { return *ReputationManager::get(); }
    // Wraps the amount as the manager expects a consequence, for example {"image": {"Sport":
    // -10}}.
    static void changeImage(const char* key, int amount) {
        const RHDict consequence = RHDict::create();
        consequence.setDictionary("image", RHDict::create());
        consequence.getDictionaryEx("image").setInt(key, amount);
        brand().applyConsequenceOnImage(consequence);
    }
    static GxColor4B opaque(GxColor3B color) { return {color.r, color.g, color.b, 255}; }
    // Puts the sprite in the middle of the canvas, so the pixels a test reads are at fixed places.
    static GxImage* picture(GxSprite* sprite, int width, int height) {
        sprite->setPosition({width / 2.0f, height / 2.0f});
        return drawNode(sprite, width, height);
    }
};

TEST_F(Brand, ImageValuesStayInRangeAndFade) {
    // 95 and 10 together pass the upper limit of 100, and the -10 would go below 0.
    changeImage("Confort", 95);
    changeImage("Confort", 10);
    changeImage("Sport", -10);
    EXPECT_EQ(info().getDouble("comfortValue"), 100);
    EXPECT_EQ(info().getDouble("sportinessValue"), 0);
    EXPECT_TRUE(player->isShallSaveBrandData());
    brand().reduceImageOverTime();
    brand().reduceImageOverTime();
    EXPECT_EQ(info().getDouble("comfortValue"), 64);
}

TEST_F(Brand, TheAverageQualityWaitsForTheFirstProduct) {
    // No product has been made, so the 80 must not show in the result yet.
    brand().addQualityValue(80);
    brand().computeCurQuality();
    EXPECT_EQ(info().getDouble("curQuality"), 5);
}

TEST_F(Brand, ADamagedSaveGivesWayToItsBackupAndANamelessBrandIsNotWritten) {
    info().setString("brandName", "Rawr");
    brand().setcurrentMonth(23);
    brand().saveData();
    DiskDataManager::makeBackup("brandInfoData.dat");
    // Without a name the next save must write nothing. If it did, the load below would find no
    // "Rawr".
    info().removeKeys({"brandName"});
    brand().saveData();
    brand().loadData();
    EXPECT_EQ(brand().getBrandName(), "Rawr");

    // Writes may still be under way, and a late one would replace the damaged text with a good
    // file.
    DiskDataManager::waitForWrites();
    writeFile(document("brandInfoData.dat"), "<plist><di");
    // Clears the month in memory, so that 23 can come only from the backup.
    brand().setcurrentMonth(0);
    brand().loadData();
    EXPECT_EQ(brand().getcurrentMonth(), 23);
}

TEST_F(Brand, LiveLogosFollowTheBrandAlsoAfterTheWindowGrew) {
    startGraphics();
    const GxPointer<GxSprite> logo = brand().getRetainedBrandLogo(100, 70);
    EXPECT_EQ(logo->getContentSize(), GxSize(200, 140));
    EXPECT_THAT(colorAt(picture(logo, 100, 70), {2, 35}), IsColor(opaque(brand().getPaintColor(1))));

    info().setInt("colorIndex1", 0);
    info().setInt("brandLogoItem", 5);
    // The logo was handed out before the window changed. refreshTexture() must redraw that same
    // sprite, as nobody asks for a new one.
    GxView::get()->setFrameSize({1920, 1280});
    brand().refreshTexture();
    const GxImage* image = picture(logo, 100, 70);
    EXPECT_THAT(colorAt(image, {2, 35}), IsColor({0, 0, 0, 255}));
    EXPECT_THAT(colorAt(image, {50, 52}), IsColor(opaque(brand().getPaintColor(6)), 12));
}

TEST_F(Brand, FansSpreadInBlotsThatASecondLoadDoesNotDouble) {
    fans().resetReputation();
    ASSERT_EQ(fans().getAllSpot().size(), 1u);
    EXPECT_EQ(fans().getAllSpot()[0].position, GxPoint(150, 150));

    // A reset leaves a reputation of 1, so this makes it exactly 1,000,000.
    fans().increaseReputation(999'999);
    // 100,000 is too little for a blot, and null says that none was added. The next call asks for
    // far more than exists, so the map stops at the general reputation of 1,000,000.
    EXPECT_EQ(fans().increaseReputationForWorldMap(100'000), nullptr);
    EXPECT_EQ(fans().increaseReputationForWorldMap(5'000'000)->count(), 4u);
    EXPECT_EQ(fans().getLastUpdatedGeneralReputation(), 1'000'000);

    // The position is stored as a whole number, so 150.75 comes back as 150.
    fans().setFactoryPositionX(150.75f);
    fans().saveData();
    fans().loadData();
    // A load must replace the blots and not add to them: one from the reset and four new ones make
    // 5, however often it runs.
    fans().loadData();
    EXPECT_EQ(fans().getAllSpot().size(), 5u);
    EXPECT_EQ(fans().getFactoryPositionX(), 150);

    fans().increaseReputation(200'000'000);
    // The number of blots ends at 100, whatever the amount.
    fans().increaseReputationForWorldMap(160'000'000);
    EXPECT_EQ(fans().getAllSpot().size(), 100u);
    const double spread = fans().getLastUpdatedGeneralReputation();
    // An amount too small for a blot still counts towards the total.
    EXPECT_EQ(fans().increaseReputationForWorldMap(1000), nullptr);
    EXPECT_EQ(fans().getLastUpdatedGeneralReputation(), spread + 1000);
    EXPECT_EQ(fans().increaseReputationForWorldMap(200'000)->count(), 1u); // A full map still pays.

    // The loss is larger than what is there, and the value stops at 1, not at 0 or below.
    fans().increaseReputation(-999'999'999);
    EXPECT_EQ(fans().getGeneralReputation(), 1);
}

TEST_F(Brand, AFreshReputationNeverReplacesASavedOne) {
    fans().increaseReputation(499);
    fans().saveData();
    // Puts the starting value back in memory. The save that follows must leave the file alone, or
    // the 500 would be lost.
    fans().resetReputation();
    fans().saveData();
    fans().loadData();
    EXPECT_EQ(fans().getGeneralReputation(), 500);
}

TEST_F(Brand, BlotsColourTheLandButNotTheSea) {
    startGraphics();
    const GxPoint sahara{152, 128};
    const GxPoint atlantic{112, 128};
    // Held by a pointer, because the picture is needed again after the map has been drawn a second
    // time.
    const GxPointer<GxImage> before = picture(fans().getWorldMap(), 284, 241);
    // The factory moves before the reputation grows, so that the new blots cover the point that is
    // tested.
    fans().setFactoryPositionX(sahara.x);
    fans().setFactoryPositionY(sahara.y);
    fans().increaseReputationForWorldMap(30'000'000);
    const GxImage* after = picture(fans().getWorldMap(), 284, 241);
    EXPECT_LT(colorAt(after, sahara).b, colorAt(before, sahara).b / 2);
    EXPECT_THAT(colorAt(after, atlantic), IsColor(colorAt(before, atlantic)));
}

TEST_F(Brand, AFactoryCanStandOnlyOnLand) {
    // The places are points on a map 284 wide. The last two lie outside it: without a check of the
    // column, 152 + 284 would read the Sahara's column in a neighbouring row, and -1 the far end
    // of one.
    const struct {
        const char* name;
        GxPoint place;
        bool isLand;
    } cases[] = {{"Sahara", {152, 128}, true},
                 {"Siberia", {220, 177}, true},
                 {"Australia", {246, 81}, true},
                 {"Antarctica", {142, 8}, true},
                 {"Atlantic", {112, 128}, false},
                 {"Indian Ocean", {220, 64}, false},
                 {"Arctic Ocean", {142, 233}, false},
                 {"left of the map", {-1, 8}, false},
                 {"a map's width to the right of the Sahara", {152 + 284, 128}, false}};
    const WorldMapTapChecker* checker = WorldMapTapChecker::create();
    for (const auto& [name, place, isLand] : cases)
        EXPECT_EQ(checker->tapsOnLand(place), isLand) << name;
}

} // namespace
