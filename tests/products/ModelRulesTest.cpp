/*
 * Runs the rules that CarLockManager applies to models: when they unlock, what they cost, how long
 * they take to sell, how their work is split, and which saved or downloaded data is accepted. Most
 * tests write a small JSON entry into the shared catalogue with define(), add products with
 * build(), and then read the answers back from the manager. The manager, the player, the demand
 * and the reputation are shared objects, so the order of calls within a test matters: later
 * expectations build on values set earlier. Files go to disk through writePlist() before the
 * manager is told to load them.
 */
#include "brand/ReputationManager.h"
#include "customers/DemandManager.h"
#include "ext/GxJSONConverter.h"
#include "ext/HDLabelTTF.h"
#include "ext/RHArray.h"
#include "platform/PlatformInterface.h"
#include "products/CarLockManager.h"
#include "storage/DiskDataManager.h"
#include "support/GameFixture.h"
#include "support/TestProcess.h"

namespace {

class ModelRulesTest : public GameFixture {
protected:
    ModelRulesTest() {
        startFactory();
        // Prices and demand are compared with exact numbers below, so the reputation starts from a
        // known value; the price test raises it on purpose.
        ReputationManager::get()->setGeneralReputation(0);
    }

    static CarLockManager& catalogue() { return *CarLockManager::get(); }
    static GxDictionary* json(const std::string& text) { return GxJSONConverter::getDictionary(text); }

    /// Gives the model that entry, and a fresh lock status.
    static void define(int model, const std::string& entry) {
        catalogue().getAllCarData()->setObject(RHDict::getCarKey(model), json(entry));
        // Loops define the same model again and again. Without this removal the status of the
        // previous case would still be there when initCarToLockStatus() runs, and an unlocked
        // model could leak into the next case. The entry is replaced first, so the new status is
        // made with the new conditions in place.
        catalogue().getCarLockStatus()->removeObjectForKey(RHDict::getCarKey(model));
        catalogue().initCarToLockStatus(model);
    }
    static void build(int model, int count) {
        // A count of zero or less builds nothing.
        while (count-- > 0)
            catalogue().addCarToBuildData(model);
    }
    static void writePlist(const std::string& name, const std::string& content) {
        DiskDataManager::get()->serializeToEncryptedXML(json(content), document(name));
        // Writing may still be under way when the call above returns. The tests load the file, or
        // overwrite it by hand, right afterwards, so it has to be on disk by then.
        DiskDataManager::waitForWrites();
    }
};

TEST_F(ModelRulesTest, EachObjectiveAddsItsShareAndAllOfThemUnlock) {
    // These four calls supply the amounts that the cases divide by their goal: level 5, one
    // referee, three races won against strangers and two products of model 1.
    player().setGeneralPlayerLevel(5);
    player().setNumberOfReferee(1);
    player().setRaceWithStrangerWon(3);
    build(1, 2);
    const struct {
        // A comma-separated list without its brackets, so one case can hold several objectives.
        const char* objectives;
        // The share reached, as current amount over goal: 2 of 8 products is 25, level 5 of 10 is
        // 50, 1 of 5 referees is 20. Objectives count equally, so one complete and one untouched
        // give (100 + 0) / 2 = 50. A missing amount for the level counts as reached. Type 16
        // carries its own progress, 3 of 4 being 75, and a negative progress gives 0.
        float percentage;
    } cases[] = {
        {R"({"ObjectiveType": 1, "ObjectiveAmount": 8, "ObjectiveObjectIndex": 1})", 25},
        {R"({"ObjectiveType": 1, "ObjectiveAmount": 8, "ObjectiveObjectIndex": 3})", 0},
        {R"({"ObjectiveType": 2, "ObjectiveAmount": 10})", 50},
        {R"({"ObjectiveType": 2, "ObjectiveAmount": 5})", 100},
        {R"({"ObjectiveType": 2})", 100},
        {R"({"ObjectiveType": 2, "ObjectiveAmount": 5}, {"ObjectiveType": 4, "researchTrigger": "no", "ObjectiveAmount": 1})",
         50},
        {R"({"ObjectiveType": 7})", 0},
        {R"({"ObjectiveType": 9})", 0},
        {R"({"ObjectiveType": 10, "ObjectiveAmount": 9})", 0},
        {R"({"ObjectiveType": 12, "ObjectiveAmount": 5})", 20},
        {R"({"ObjectiveType": 16, "ObjectiveAmount": 4, "currentObjectiveAmount": 3})", 75},
        {R"({"ObjectiveType": 16, "currentObjectiveAmount": -3})", 0},
        {R"({"ObjectiveType": 19, "ObjectiveAmount": 10})", 30},
    };
    for (const auto& [objectives, percentage] : cases) {
        SCOPED_TRACE(objectives);
        define(2, std::string(R"({"Condition": [)") + objectives + "]}");
        // The lock and the percentage have to agree: a model is open exactly when it shows 100.
        EXPECT_EQ(catalogue().isCarIndexLocked(2), percentage < 100);
        EXPECT_FLOAT_EQ(catalogue().getCurrentCompletitionPercentage(2), percentage);
    }
}

TEST_F(ModelRulesTest, AFinishedBreedingUnlocksNothingUntilItIsCollected) {
    define(2, R"({"Condition": [{"ObjectiveType": 3}]})");
    // The wrapper writes through to the manager's own data, so the values set here are what the
    // lock check reads.
    const RHDict breeding = catalogue().getBreedStatus();
    breeding.setDictionary("currentCombination", json(R"({"resultCar": 2})"));
    breeding.setDouble("breedingLength", 1000);
    // With a length of 1000, an elapsed time of 250 is 25 percent. A start that lies in the future
    // gives 0 instead of a negative value, and one long past stops at 99, because 100 would mean
    // unlocked.
    for (const auto& [elapsed, percentage] : {std::pair(-50, 0), {250, 25}, {5000, 99}}) {
        breeding.setDouble("startDate", PlatformInterface::getCurrentTime() - elapsed);
        EXPECT_TRUE(catalogue().isCarIndexLocked(2));
        // The clock goes on between setting the start and reading the percentage; 0.5 percent of
        // 1000 leaves room for 5 units of time.
        EXPECT_NEAR(catalogue().getCurrentCompletitionPercentage(2), percentage, 0.5);
    }
    // Only this explicit call opens the model; the time that has passed doesn't.
    catalogue().unlockCarIndex(2);
    EXPECT_FALSE(catalogue().isCarIndexLocked(2));
}

TEST_F(ModelRulesTest, AMysteryModelOpensWithItsFirstProductAndOneOfPartsWithItsLastPart) {
    // The second objective asks for level 50, which the test never grants. One product of the
    // model opens it all the same, so type 6 isn't averaged with its neighbours here.
    define(2, R"({"Condition": [{"ObjectiveType": 6}, {"ObjectiveType": 2, "ObjectiveAmount": 50}]})");
    EXPECT_TRUE(catalogue().isCarIndexLocked(2));
    build(2, 1);
    EXPECT_FALSE(catalogue().isCarIndexLocked(2));

    define(3, R"({"Condition": [{"ObjectiveType": 15, "ObjectiveAmount": 2}]})");
    // Cleared first, so that the flag found set below must come from collecting a part.
    player().setShallSaveCarLockData(false);
    catalogue().incrementCollectedPart(15, 3);
    // A part of kind 16 doesn't count towards an objective of type 15. After one part of each kind
    // the model still lacks one, and the second part of kind 15 opens it.
    catalogue().incrementCollectedPart(16, 3);
    EXPECT_TRUE(catalogue().isCarIndexLocked(3));
    EXPECT_TRUE(player().isShallSaveCarLockData());
    catalogue().incrementCollectedPart(15, 3);
    EXPECT_FALSE(catalogue().isCarIndexLocked(3));
}

TEST_F(ModelRulesTest, OnlyAHealthyBackupReplacesAReadableFile) {
    // The percentage of Car1 decides how healthy a file looks, and leftBreedCar is a mark that
    // tells afterwards which of the two files was read.
    const auto save = [](int health, int mark) {
        return R"({"carLockStatus": {"Car1": {"currentCompletitionPercentage": )" + std::to_string(health) +
               R"(}, "Car3": {"isLocked": 0}}, "breedStatus": {"eventPrompted": 1, "leftBreedCar": )" +
               std::to_string(mark) + "}}";
    };
    const struct {
        std::string main, backup;
        // The main file wins unless it is worse than the backup: 50 against 100 takes the backup,
        // 50 against 50 stays with the main file. An empty backup never wins, while an unreadable
        // main file gives way even to a backup at 50.
        int taken;
    } cases[] = {{save(100, 1), save(100, 2), 1},
                 {save(50, 1), save(100, 2), 2},
                 {save(50, 1), save(50, 2), 1},
                 {save(50, 1), "{}", 1},
                 {"{}", save(50, 2), 2}};
    for (const auto& [main, backup, taken] : cases) {
        SCOPED_TRACE(main + backup);
        writePlist("CarLockSaveData.dat", main);
        writePlist("CarLockSaveData.dat_back", backup);
        // An empty main entry stands for a file cut off in the middle. It is written after
        // writePlist() has waited; otherwise a late write could replace the broken text with a
        // readable file.
        if (main == "{}")
            writeFile(document("CarLockSaveData.dat"), "<plist><dict><key>carLo");
        catalogue().loadData();
        const RHDict breeding = catalogue().getBreedStatus();
        EXPECT_EQ(breeding.getInt("leftBreedCar"), taken);
        // This flag is in each saved text but must not survive loading.
        EXPECT_FALSE(breeding.hasObject("eventPrompted"));
        EXPECT_FALSE(catalogue().isCarIndexLocked(3));
        EXPECT_TRUE(catalogue().isCarIndexLocked(2)) << "a gap in the file unlocks nothing";
    }
}

TEST_F(ModelRulesTest, PricesFollowKitQualityOptionsAndDemand) {
    define(2, R"({"SaleValue": 1000, "PriceInCoins": 400, "totalWp": 500,
                  "Performance": {"min": 100, "max": 200, "co2": 120}})");
    EXPECT_EQ(catalogue().getXpReward(2), 380);
    // With the other modifiers at zero, 5 acts as a percentage: 1000 becomes 1050.
    EXPECT_EQ(catalogue().getFinalPriceForCarIndex(2, 0, 5, 0), 1050);
    DemandManager::get()->setCurrentDemand(10);
    EXPECT_EQ(catalogue().getFinalPriceForCarIndex(2, 10, -5, 20), 1270);
    ReputationManager::get()->setGeneralReputation(90'000'000);
    // The third argument, which raises the price, enters with a minus sign here: what makes a
    // model dearer makes it less wanted. The second and the fourth argument add to the demand.
    EXPECT_EQ(catalogue().getCarFinalDemandForCarIndex(2, 20, 10, 30), 30 - 10 + 20 + 5 + 10);

    // Performance starts at min for levels 0 and 1 and then gains a third of the range per level,
    // cut to 33: level 2 gives 133 and level 4 gives 100 + 3 x 33 = 199, not quite max. The co2
    // value drops by a tenth of 120 per level, so level 4 gives 120 - 48 = 72.
    for (const auto& [level, performance, co2] : {std::tuple(0, 100, 120), {1, 100, 108}, {2, 133, 96}, {4, 199, 72}}) {
        EXPECT_EQ(catalogue().getPerformanceForCarIndex(2, level), performance);
        EXPECT_EQ(catalogue().getCo2ForCarIndex(2, level), co2);
    }

    // Seven products leave the price alone. The eighth brings stage kit 2 and with it 6 percent,
    // 1000 to 1060. The demand of 10 set above doesn't touch this price.
    build(2, 7);
    EXPECT_EQ(catalogue().getSalePriceForCarIndex(2), 1000);
    build(2, 1);
    EXPECT_EQ(catalogue().getStageKitForCarIndex(2), 2);
    EXPECT_EQ(catalogue().getSalePriceForCarIndex(2), 1060);
    // An unknown model costs 0 and doesn't crash.
    EXPECT_EQ(catalogue().getSalePriceForCarIndex(999), 0);
}

TEST_F(ModelRulesTest, DemandSetsTheTimeOfASaleOnceTheTutorialIsOver) {
    define(2, R"({"SalingTime": 60})");
    const auto seconds = [](float quality = 0, float bonus = 0) {
        return catalogue().getCarSalingTimeForCarIndex(2, quality, 0, bonus);
    };
    player().resetTutorial("carIsReadyToSale");
    EXPECT_EQ(seconds(), 7.5);
    player().finishTutorial("carIsReadyToSale");
    // Finishing the tutorial isn't enough: the short time still holds with one product built and
    // ends with the second.
    build(1, 1);
    EXPECT_EQ(seconds(), 7.5);
    build(1, 1);
    // Both bonuses are beyond their useful maximum here, so raising them further changes nothing.
    EXPECT_EQ(seconds(50, 90), seconds(30, 70));
    // A neutral demand takes five times the SalingTime, 5 x 60 = 300, and a demand of -40 takes
    // fifteen times. A very high demand brings the time down to 0, never below in these cases.
    for (const auto& [demand, expected] : {std::pair(0, 300.0), {-40, 900}, {100, 173.95}, {238, 0}}) {
        DemandManager::get()->setCurrentDemand(demand);
        EXPECT_NEAR(seconds(), expected, 0.01) << demand;
    }
}

TEST_F(ModelRulesTest, TheYearsCountStartsAnewWhileTotalsAndBoughtKitsStay) {
    build(3, 2);
    // Sets the kit directly in the player's data, as a kit that the few products built here
    // wouldn't have earned.
    RHDict(RHDict(player().getCarBuiltData()).getCarDictionary(3)).setInt("stageKit", 3);
    build(7, 1);
    catalogue().resetNumberOfCarBuiltThisYear();
    build(3, 1);
    EXPECT_EQ(catalogue().getNumberOfCarBuiltThisYear(3), 1);
    EXPECT_EQ(catalogue().getNumberOfCarBuiltThisYear(7), 0);
    // The total counts across the reset: 2 + 1 before it and 1 after it.
    EXPECT_EQ(catalogue().getTotalNumberOfCarBuilt(), 4);
    EXPECT_EQ(catalogue().getStageKitForCarIndex(3), 3);
    // The pool holds each model once, in the order of its first product, so the third product of
    // model 3 adds no entry and model 7 stays at index 1.
    EXPECT_EQ(player().getCarCollectionPool()->count(), 2u);
    EXPECT_EQ(RHArray(player().getCarCollectionPool()).getIntAt(1), 7);
}

TEST_F(ModelRulesTest, TheStepsShareTheWorkOfTheModelOrOfTheTutorial) {
    const auto points = [](const char* step) {
        return RHDict(catalogue().getCarBuildWaitTimeTableForIndex(2)).getString(step);
    };
    define(2, R"({"totalWp": 333})");
    // No product has been built yet, so the chassis takes a fixed 20 whatever totalWp says. After
    // the first product it takes a fifth of 333, and the text shows the float's rounding,
    // 66.599998.
    EXPECT_EQ(points("Chassis"), "20.000000");
    build(1, 1);
    EXPECT_EQ(points("Chassis"), "66.599998");
    EXPECT_EQ(points("Door2"), "");
    // Door2 has points because PositionEnd names it; the model above has no such part and returned
    // an empty text.
    define(2, R"({"totalWp": 1000, "wpModel": 1, "PositionEnd": {"door2": "{0,0}"}})");
    EXPECT_EQ(points("Engine") + " " + points("Door1") + " " + points("Door2"), "200.000000 50.000000 50.000000");
    define(2, R"({"totalWp": 1000, "wpModel": 2})");
    EXPECT_EQ(points("Engine"), "");
}

TEST_F(ModelRulesTest, AQuestsChangesAreTakenBack) {
    const int price = catalogue().getCarPriceInCoins(1);
    const unsigned models = catalogue().getTotalNumberOfCar();
    catalogue().loadExtraCars(json(R"({"Car1": {"PriceCoins": 1}, "Car999": {"PriceCoins": 1}})"));
    // The second load changes a model that is already changed. The original has to be kept from
    // before the first load, or taking the changes back would restore a price of 1.
    catalogue().loadExtraCars(json(R"({"Car1": {"PriceCoins": 2}})"));
    EXPECT_EQ(catalogue().getCarPriceInCoins(1), 2);
    // Only the named fields are replaced; the rest of the entry stays.
    EXPECT_GT(catalogue().getTotalWpForCar(1), 0);
    catalogue().loadOriginalCars();
    EXPECT_EQ(catalogue().getCarPriceInCoins(1), price);
    // Car999 exists only through the first load, so it has to disappear too.
    EXPECT_EQ(catalogue().getTotalNumberOfCar(), models);
}

TEST_F(ModelRulesTest, ADownloadBringsWholeSpeciesUnlessItIsOlderThanTheGame) {
    const auto download = [](const std::string& version, const std::string& species) {
        writePlist("Extra_Car_data.plist", R"({"version": )" + version + R"(, "CarPool": {)" + species +
                                               R"(}, "TutorialCar": {"TutorialWP_A": {"value": 9}}})");
        catalogue().loadExtraCarData();
    };
    // Has what a downloaded species needs to be accepted; the last download below leaves fields
    // out and is refused.
    const std::string whole = R"({"PriceCoins": 7, "SaleValue": 9, "totalWp": 5, "steps": {}})";
    const int models = catalogue().getTotalNumberOfCar();
    const std::string added = "\"Car" + std::to_string(models + 1) + "\": ";
    download("1.7", "\"Car1\": " + whole);
    // Even when the species are refused for their version, the tutorial values of the same file
    // are used.
    EXPECT_EQ(catalogue().getTutorialWp(), 9);
    EXPECT_NE(catalogue().getCarPriceInCoins(1), 7);
    download("1.8", "\"Car1\": " + whole + ", " + added + whole);
    EXPECT_EQ(catalogue().getCarPriceInCoins(1), 7);

    // Somebody may be raising the added one when a slip follows.
    download("1.8", R"("Car1": {"PriceCoins": 8}, "Car2": "junk", "Car99": {"PriceCoins": 8}, )" + added + "{}");
    // The catalogue is then built anew, which has to find the last accepted species on disk and
    // not the incomplete ones: the price stays 7, the added model remains, and Car99 isn't
    // counted.
    DiskDataManager::waitForWrites();
    catalogue().initData();
    EXPECT_EQ(catalogue().getCarPriceInCoins(1), 7);
    EXPECT_EQ(catalogue().getCarPriceInCoins(models + 1), 7);
    EXPECT_EQ(catalogue().getTotalNumberOfCar(), models + 1);
}

TEST_F(ModelRulesTest, ASheetIsFoundOnlyWholeAndUnderAPlainName) {
    // One name has both sheet and picture, one lacks the sheet, and one has both but lies outside
    // the documents folder.
    for (const char* file : {"whole.plist", "whole.png", "half.png", "../outside.plist", "../outside.png"})
        writeFile(document(file), "x");
    const std::pair<std::string, CarLockManager::PictureLocation> cases[] = {
        {"newVidadOdore", CarLockManager::kPicturesInResources},
        {"whole", CarLockManager::kPicturesInDocuments},
        {"half", CarLockManager::kPicturesMissing},
        {"../outside", CarLockManager::kPicturesMissing},
        {"", CarLockManager::kPicturesMissing}};
    for (const auto& [gfx, location] : cases) {
        define(2, R"({"GFX": ")" + gfx + "\"}");
        EXPECT_EQ(catalogue().isDataAvailableForCarIndex(2), location) << gfx;
    }
    // The last case left the model with an empty GFX, so this shows the fallback name.
    EXPECT_EQ(catalogue().getPanelSpriteNameFor(2), "newVidadOdore_panel1");
}

TEST_F(ModelRulesTest, ScreensGetPlainTextsLabelsAndAColour) {
    define(2, R"({"Description": "Big and kind", "revealColor": "300,20,30,40", "totalWp": 12345})");
    EXPECT_EQ(catalogue().getDescriptionStringForCarIndex(2), "Big and kind ");
    // Each component is cut to a byte, so 300 becomes 300 - 256 = 44. A colour needs all four
    // components; with three the result is opaque white.
    EXPECT_EQ(catalogue().getColorForReveal(2), (GxColor4B{44, 20, 30, 40}));
    EXPECT_EQ(catalogue().getWpLabel(2)->getString(), "12345");
    define(2, R"({"revealColor": "10,20,30"})");
    EXPECT_EQ(catalogue().getColorForReveal(2), (GxColor4B{255, 255, 255, 255}));
    // An unknown model still gets a label, with an empty text, so that screens needn't check for
    // null.
    EXPECT_EQ(catalogue().getLocalizedCarNameForIndex(999)->getText(), "");
}

} // namespace
