/*
 * Follows products through the factory: tapping through their steps, sliding along the line,
 * restoring, finishing, earning reputation and being drawn. The fixture empties the line and
 * replaces one model's entry, so the work points and positions are known numbers. Tests create a
 * product with startCart(), drive it by calls or by stepping frames, and read the result from the
 * product, the player or the saved line. Research and catalogue entries are shared, so a change
 * made early in a test holds for what follows it. The avatar tests also start the graphics and
 * look at pixels.
 */
#include "brand/ReputationManager.h"
#include "ext/GxForeach.h"
#include "ext/GxJSONConverter.h"
#include "ext/GxLocalize.h"
#include "ext/HDLabelTTF.h"
#include "ext/RHArray.h"
#include "factory/FactoryQualityScreen.h"
#include "graphics/GxImage.h"
#include "graphics/GxTexture.h"
#include "products/Car.h"
#include "products/CarLockManager.h"
#include "products/CarParts.h"
#include "products/CarRenderer.h"
#include "products/PartRenderer.h"
#include "research/ResearchManager.h"
#include "support/Frames.h"
#include "support/GameFixture.h"
#include "support/Graphics.h"

#include <filesystem>

namespace {

// SetUp() replaces this model's catalogue entry, so the numbers expected below don't depend on the
// game's own data.
constexpr int kCart = 2;

/// The real factory with an empty line, and a model that is made of the default parts.
class ProductTest : public GameFixture {
protected:
    void SetUp() override {
        startFactory();
        // The started factory may already hold products, which would occupy slots and change the
        // counts.
        for (Car* car : GxForeach<Car>(player().getCarArray()))
            remove(car);
        catalogue().getAllCarData()->setObject(RHDict::getCarKey(kCart), GxJSONConverter::getDictionary(R"({
            "GFX": "newVidadOdore", "totalWp": 1000, "SaleValue": 1000, "PriceInCoins": 400,
            "consequence": {"ressources": {}},
            "PositionEnd": {"chassis": "{38,10}", "panel1": "{14,30}", "door1": "{40,30}", "roue1": "{60,4}"}})"));
        // One product on record and a finished tutorial make the steps follow totalWp instead of
        // the fixed amounts of the tutorial.
        catalogue().addCarToBuildData(1);
        player().finishTutorial("carIsReadyToSale");
    }

    static CarLockManager& catalogue() { return *CarLockManager::get(); }
    // Reads the line as it is saved, which can change before the product on screen has arrived.
    static RHDict slot(int index) { return RHArray(player().getProductionLineToSave()).getDictionaryExAt(index); }

    static Car* startCart(int slot = 0) {
        Car* car = Car::create(player().getWorldNode(), slot, false);
        // create() isn't told the model; the player assigns it once the product stands in the
        // line.
        player().addCarToBuild(kCart);
        return car;
    }
    static void remove(Car* car) {
        // Erasing alone leaves the slot's record in place, which the restore test makes use of. To
        // get rid of a product for good, its slot has to be freed as well.
        car->freeOccupiedProductionLineSlot();
        car->eraseObject();
    }
    // Adds one finished research with a single consequence, so the tests can raise a technology to
    // the value they need.
    static void research(const std::string& technology, int value) {
        ResearchManager::get()->addResearchToTechTree(
            GxJSONConverter::getDictionary(R"({"searchConsequence": [{"researchTrigger": ")" + technology +
                                           R"(", "triggerValue": )" + std::to_string(value) + "}]}"));
    }

    /// "step:points" for each tap up to the paint.
    static std::string tapThrough(Car* car) {
        std::string taps;
        while (car->getCarBuildingStep() < CarParts::kPaintStep) {
            // The step is read again in each round because buildNextStep() may move it on over
            // steps that need no tap of their own. That is why numbers are missing from the
            // resulting text.
            const int step = car->getCarBuildingStep() + 1;
            car->setCarBuildingStep(step);
            car->buildNextStep(step);
            taps += std::to_string(step) + ":" + std::to_string(std::lround(car->getRequiredWorkingPoint())) + " ";
        }
        return taps;
    }

    // Searches the node and everything below it for a label with exactly this text; part of a text
    // doesn't match.
    static bool shows(const GxNode* node, const std::string& text) {
        if (const auto* label = dynamic_cast<const HDLabelTTF*>(node); label && label->getString() == text)
            return true;
        const auto children = node->getChildren();
        return std::any_of(children.begin(), children.end(), [&](const GxNode* child) { return shows(child, text); });
    }
};

TEST_F(ProductTest, ResearchMergesTheStepsOfTheBaseProduct) {
    Car* plain = startCart();
    // The points add up to 999, close to the model's totalWp of 1000. Steps 10 and 15 need no tap
    // for this model.
    EXPECT_EQ(tapThrough(plain),
              "1:50 2:20 3:20 4:18 5:200 6:40 7:50 8:50 9:100 11:50 12:50 13:20 14:100 16:1 17:230 ");
    remove(plain);

    for (const char* technology : {"fastInterior", "fastPanel", "fastAxle"})
        research(technology, 1);
    Car* quicker = startCart();
    // Step 2 now includes step 3, 20 + 20 = 40, and step 6 includes step 7, 40 + 50 = 90. Steps 11
    // to 14 become one, which also saves work: 220 points shrink to 170.
    EXPECT_EQ(tapThrough(quicker), "1:50 2:40 4:18 5:200 6:90 8:50 9:100 11:170 16:1 17:230 ");
    remove(quicker);

    research("fastInterior", 2);
    research("fastPanel", 2);
    research("reducePaintWp", 50);
    // At value 2 the panels take in step 8 as well, 90 + 50 = 140, and the paint costs half, 230
    // to 115. Not every merged figure is a plain sum: 54 replaces 20, 20 and 18.
    EXPECT_EQ(tapThrough(startCart()), "1:50 2:54 5:200 6:140 9:100 11:170 16:1 17:115 ");
}

TEST_F(ProductTest, ARestoredProductHasItsPartsAndItsPaint) {
    Car* car = startCart();
    tapThrough(car);
    const GxColor3B paint = CarParts::getPaintColor(car->getPaintColorIndex());
    // The slot isn't freed on purpose: its saved record is what the next product is restored from.
    car->eraseObject();

    // Passing true restores from the slot. The door must be at its PositionEnd at once, at full
    // size and in the colour chosen before, with no frame stepped in between.
    const GxNode* door = Car::create(player().getWorldNode(), 0, true)->getCarNode()->getChildByTag(CarParts::kDoor1);
    EXPECT_EQ(door->getScale(), 1);
    EXPECT_EQ(door->getPosition(), GxPoint(40, 30));
    EXPECT_EQ(door->getColor(), paint);
    EXPECT_NE(paint, kGxBlack);
}

TEST_F(ProductTest, ItSlidesOnlyIntoAFreeSlotAndTheFirstSlotIsFilledOnce) {
    Car* ahead = startCart(1);
    Car* car = startCart(0);
    // The next slot is taken, so the wish to move has to wait; a second later the product is still
    // in slot 0.
    car->setWaitToMove(true);
    stepSeconds(1);
    EXPECT_EQ(car->getCarSlotPosition(), 0);

    remove(ahead);
    stepSeconds(0.3);
    // The saved line changes as soon as the slide begins, while the product itself is still on its
    // way.
    EXPECT_EQ(slot(0).getInt("carToBuild"), 0);
    EXPECT_EQ(slot(1).getInt("carToBuild"), kCart);
    EXPECT_FALSE(car->getIsFinishMoving());

    Car::fillFirstSlot(); // As another product does when it leaves.
    stepSeconds(4);
    EXPECT_TRUE(car->getIsFinishMoving());
    EXPECT_FLOAT_EQ(car->getMasterNode()->getPosition().x, player().getCarTransferDistance());
    // The moved product and one new one. Both the call above and the departure from slot 0 could
    // have filled it, and a second filling would make three.
    EXPECT_EQ(player().getCarArray()->count(), 2u);
}

TEST_F(ProductTest, AnErasedProductIsFreedWithItsAlerts) {
    // A weak reference doesn't keep the product alive, so it turns null only when every other
    // holder, alerts included, has let go.
    const GxWeakRef<Car> car = startCart();
    car->setToolAlert();
    stepSeconds(0.5);
    remove(car);
    stepFrames(2);
    EXPECT_TRUE(player().getToolAlertPool()->isEmpty());
    EXPECT_TRUE(car.isNull());
}

TEST_F(ProductTest, ABoughtStepEndsOnceAlsoWhenItsWorkersHaveLeft) {
    Car* car = startCart();
    car->setCarBuildingStep(1);
    car->buildNextStep(1);
    car->workerHasStarted();
    // Takes the workers off the step while it is unfinished, so speedUp() has to end it without
    // any of them reporting.
    player().makeWorkerFinishWorkingOnId(car);
    stepSeconds(0.5);
    ASSERT_FALSE(car->isFinishBuilding());

    car->speedUp();
    stepFrames(1);
    EXPECT_TRUE(car->isFinishBuilding());
    EXPECT_EQ(player().getToolAlertPool()->count(), 1u);
    player().getToolAlertPool()->removeAllObjects(); // Each end of a step sets one.
    // Nothing is left to finish, so this must neither set another alert nor add quality.
    car->speedUp();
    stepSeconds(2);
    EXPECT_TRUE(player().getToolAlertPool()->isEmpty());
    EXPECT_EQ(car->getCurQuality(), 0);
}

TEST_F(ProductTest, QualityScalesTheReputationThatAProductEarns) {
    Car* car = startCart();
    // Both cases share the base of 1000 x 1.4 + 200 = 1600. Quality 0 multiplies it by 0.5 and
    // gives 800; quality 100 multiplies it by 2.5 and gives 4000.
    for (const auto& [quality, fans] : {std::pair(0, 800), {100, 4000}}) { // (1000 x 1.4 + 200) x 0.5, x 2.5
        const double before = ReputationManager::get()->getGeneralReputation();
        car->setCurQuality(quality);
        car->applyQualityConsequences();
        stepSeconds(1);
        EXPECT_EQ(ReputationManager::get()->getGeneralReputation() - before, fans);
    }
    // The scaled amount must not be written into the catalogue, which all products of the model
    // share; the next one would start from it.
    EXPECT_FALSE(RHDict(catalogue().getConsequenceDic(kCart)).getDictionaryEx("ressources").hasObject("reputation"));
}

TEST_F(ProductTest, TheQualityScreenGivesItsVerdictAndLeaves) {
    const std::pair<int, std::string> cases[] = {
        {0, "flawed"}, {30, "encouraging"}, {49, "improved"}, {50, "competitive"}, {100, "perfect"}};
    for (const auto& [quality, verdict] : cases) {
        // Only the world node keeps the screen alive, so a null reference at the end shows that it
        // has left and been freed. It analyses at 1.5 seconds, shows its verdict at 2.5 and is
        // gone at 4.
        const GxWeakRef<GxNode> screen = FactoryQualityScreen::create(quality, {0, 50}, nullptr);
        player().getWorldNode()->addChild(screen);
        stepSeconds(1.5);
        EXPECT_TRUE(shows(screen, GxLocalize("title_factory_analyzing")));
        stepSeconds(1);
        EXPECT_TRUE(shows(screen, GxLocalize("msg_factory_quality_" + verdict))) << quality;
        EXPECT_TRUE(shows(screen, std::to_string(quality)));
        stepSeconds(1.5);
        EXPECT_TRUE(screen.isNull());
    }
}

TEST_F(ProductTest, ThereAreFourKindsOfParts) {
    PartRenderer base;
    for (PartRenderer* renderer : {PartRenderer::get(), &base}) {
        // Kinds 14 and 19 lie just outside the valid range on either side. The shared renderer and
        // a plain base object have to agree.
        for (int kind = 14; kind <= 19; ++kind) {
            const bool exists = kind >= 15 && kind <= 18;
            EXPECT_EQ(renderer->getSpriteByPartIndex(kind, 1) != nullptr, exists) << kind;
            EXPECT_EQ(renderer->getPartName(kind).empty(), !exists) << kind;
        }
    }
    // A picture name that leads out of its folder yields no sprite, although the kind itself is
    // valid.
    RHDict(catalogue().getCarData(1)).getDictionaryEx("steps").setString("egg_final", "../resources/stars2.png");
    EXPECT_EQ(PartRenderer::get()->getSpriteByPartIndex(18, 1), nullptr);
}

class AvatarTest : public ProductTest {
protected:
    // Runs before SetUp(), so the graphics are ready when the factory starts.
    AvatarTest() { startGraphics(); }

    static GxImage* picture(GxSprite* avatar) {
        const GxSize size = avatar->getContentSize();
        // The canvas is as large as the avatar and the avatar sits at its centre, so canvas
        // coordinates are avatar coordinates.
        avatar->setPosition(size.center());
        return drawNode(avatar, size.width, size.height);
    }
};

TEST_F(AvatarTest, TheBaseRendererPaintsThePanelsOnly) {
    CarRenderer base;
    const GxImage* cart = picture(base.renderAvatarOfCar(nullptr, kCart, 1, false, false));
    const GxColor3B paint = CarParts::getPaintColor(1);
    EXPECT_THAT(colorAt(cart, {30, 41}), IsColor({paint.r, paint.g, paint.b, 255}, 12));
    EXPECT_GT(colorAt(cart, {30, 16}).b, colorAt(cart, {30, 16}).r) << "the chassis stays steel";
}

TEST_F(AvatarTest, ADinosaurIsDrawnOnceAndUprightAlsoWhenItCannotBeSaved) {
    constexpr int kDiplodocus = 5, kStyracosaurus = 16;
    const auto render = [](int model, int color = 0) {
        return CarRenderer::get()->renderAvatarOfCar(nullptr, model, color, false, false);
    };
    GxSprite* saved = render(kDiplodocus);
    // The colour makes no difference for this model: both calls share one texture, saved under
    // colour 0.
    EXPECT_EQ(render(kDiplodocus, /*color*/ 7)->getTexture(), saved->getTexture());
    EXPECT_TRUE(std::filesystem::exists(document("car5color0.png")));

    // A folder that isn't empty takes the place of the picture file, so saving must fail. The
    // avatar still has to be drawn, with one message in the log.
    std::filesystem::create_directories(document("car16color0.png/blocked"));
    GxSprite* unsaved = render(kStyracosaurus);
    EXPECT_EQ(log.count("Cannot save"), 1);
    for (GxSprite* avatar : {saved, unsaved}) {
        const GxImage* image = picture(avatar);
        const int width = image->getWidth(), height = image->getHeight();
        // Checks the saved and the unsaved picture alike. Heights count from the bottom, so an
        // upside-down drawing would fail both pixel checks.
        EXPECT_GT(paintedArea(image).size.height, height - 8);
        EXPECT_EQ(colorAt(image, {width * 0.4, height * 0.85}).a, 0) << "the sky above its back";
        EXPECT_EQ(colorAt(image, {width * 0.45, height * 0.3}).a, 255) << "its body";
    }

    // Clearing has to drop the file as well as the texture in memory; with either left, the next
    // call could return the old picture.
    CarRenderer::get()->clearAvatarOfCar(kDiplodocus);
    EXPECT_FALSE(std::filesystem::exists(document("car5color0.png")));
    EXPECT_NE(render(kDiplodocus)->getTexture(), saved->getTexture());
}

} // namespace
