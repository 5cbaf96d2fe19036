/*
 * Raises dinosaurs on a factory line through their sixteen steps and checks the pictures, step
 * numbers, quality and required work that result. Each test puts a car on the line, enters a step
 * with begin, completes it with endWork and lets time pass so that the animations can finish.
 * Workers are kept away so that progress comes from the test alone, and restart reloads the
 * factory to show what survives in the saved state. Expected figures come from picturesAfter,
 * actual ones from walking the car's node tree.
 */
#include "brand/BrandManager.h"
#include "brand/ReputationManager.h"
#include "dino/figure/DinoPuppet.h"
#include "dino/growth/Dino.h"
#include "ext/GxForeach.h"
#include "graphics/GxSprite.h"
#include "products/CarLockManager.h"
#include "research/ResearchManager.h"
#include "support/Frames.h"
#include "support/GameFixture.h"

#include <set>

namespace {

using Pictures = std::multiset<std::string>;

// Walks the tree depth first. A hidden node drops its whole subtree, whereas a transparent sprite
// drops only itself and its children are still visited. A puppet counts as one "adult" and its
// parts are not listed. Eye overlays are left out because they come and go with blinking. The
// multiset keeps duplicates, so a figure that is shown twice fails the comparison.
void collectShown(const GxNode* node, Pictures& pictures) {
    if (!node->isShown())
        return;
    if (dynamic_cast<const DinoPuppet*>(node)) {
        pictures.insert("adult");
        return;
    }
    const auto* sprite = dynamic_cast<const GxSprite*>(node);
    if (sprite && sprite->getOpacity() > 0 && !sprite->getPictureName().empty() &&
        sprite->getPictureName().find("_eye") == std::string::npos)
        pictures.insert(sprite->getPictureName());
    for (const GxNode* child : node->getChildren())
        collectShown(child, pictures);
}

/// What stands in the dinosaur's own node when that step is over.
Pictures picturesAfter(int step) {
    if (step <= 3)
        return {"egg.png"};
    if (step == 4)
        return {"hatchling.png", "bottom_part_1.png", "bottom_part_2.png"};
    // Steps 5 to 7 leave the baby, 8 to 13 the teenager and 14 onwards the puppet.
    return {step < 8 ? "baby.png" : step < 14 ? "teenager.png" : "adult"};
}

/// Raises a dinosaur without workers: the test begins each step and ends its work.
class Growth : public GameFixture {
protected:
    void SetUp() override {
        startFactory();
        player().addXp(1); // A game without any isn't saved.
        // Taken before the pool is emptied, so that a test can hand the workers back through
        // setWorkerPool.
        roster = GxArray::createWithArray(player().getWorkerPool());
        sendWorkersHome();
        CarLockManager::get()->addCarToBuildData(1);
    }

    static void sendWorkersHome() { player().getWorkerPool()->removeAllObjects(); }
    // Looks the car up anew at each call, so it also finds the new object after a reload. The cast
    // is unchecked and relies on the cars in production being Dinos.
    static Dino& dino() {
        for (Car* car : GxForeach<Car>(player().getCarArray()))
            if (car->getCarToBuild() > 0)
                return static_cast<Dino&>(*car);
        throw std::logic_error("no dinosaur is on the line");
    }
    static void begin(int step) {
        dino().setCarBuildingStep(step);
        dino().buildNextStep(step);
    }
    // Fills the points up to the requirement directly; the call with 0 then adds no work but lets
    // the car notice that the step is complete.
    static void endWork() {
        dino().setCurrentWorkingPoint(dino().getRequiredWorkingPoint());
        dino().workOnCar(0);
    }
    static Pictures shown() {
        Pictures pictures;
        collectShown(dino().getCarNode(), pictures);
        return pictures;
    }
    // Saving is switched on before the reload so that the present state is what gets loaded. The
    // pool is emptied again afterwards, or workers could advance the restored step.
    static void restart() {
        player().shallSaveAllDataTurnOn();
        reloadFactory();
        sendWorkersHome();
    }
    // Wraps the trigger in the nested form that the tech tree takes: an item whose
    // "searchConsequence" array holds one grant with the trigger's name and the value 1.
    static void research(const std::string& technology) {
        const RHDict grant = RHDict::create();
        grant.setString("researchTrigger", technology);
        grant.setInt("triggerValue", 1);
        const RHDict item = RHDict::create();
        item.setArray("searchConsequence", GxArray::create());
        item.getArray("searchConsequence")->addObject(grant.data());
        ResearchManager::get()->addResearchToTechTree(item);
    }

    GxPointer<GxArray> roster;
};

TEST_F(Growth, StepsLeaveTheirFigureAndNoMachineAlsoWhenTheWorkEndsAtOnce) {
    player().addCarToBuild(2);
    for (int step = 1; step <= 16; ++step) {
        SCOPED_TRACE(step);
        begin(step);
        // Even steps get a second of animation before their work ends, odd ones end at once, so
        // both orders are covered.
        if (step % 2 == 0)
            stepSeconds(1);
        endWork();
        stepSeconds(5);
        EXPECT_EQ(shown(), picturesAfter(step));
        EXPECT_TRUE(dino().isFinishBuilding());
    }
    EXPECT_EQ(dino().getCarSlotPosition(), 4);
}

TEST_F(Growth, EveryStepIsRestoredWithItsFinalPicture) {
    player().addCarToBuild(1);
    for (int step = 1; step <= 16; ++step) {
        SCOPED_TRACE(step);
        begin(step);
        restart();
        // The work is never ended here: the restored step has to reach its final picture by
        // itself.
        stepSeconds(4.2);
        EXPECT_EQ(dino().getCarBuildingStep(), step);
        EXPECT_EQ(shown(), picturesAfter(step));
    }
}

TEST_F(Growth, ASpeciesThatTheGameNoLongerHasLeavesAnEmptyNest) {
    player().addCarToBuild(1);
    begin(3);
    // The id is overwritten in the saved state behind the car's back. After the reload the car
    // must still be there, but with no species and at step 0.
    dino().getCarState()->setObject("carToBuild", GxString::create("99"));
    reloadFactory();
    ASSERT_EQ(player().getCarArray()->count(), 1u);
    const auto* nest = player().getCarArray()->at<Car>(0);
    EXPECT_EQ(nest->getCarToBuild(), 0);
    EXPECT_EQ(nest->getCarBuildingStep(), 0);
}

TEST_F(Growth, TheQualityIsSettledOnceHoweverOftenTheGameStarts) {
    const RHDict change = RHDict::create();
    // The change acts as a percentage: a quality of 50 becomes 50 * 1.10 = 55.
    change.setInt("qualityChange", 10);
    change.setInt("qualityChangeDuration", 1000);
    const RHDict consequence = RHDict::create();
    consequence.setDictionary("quality", change);
    player().applyConsequenceOnQuality(consequence);
    player().addCarToBuild(1);
    dino().setCurQuality(50);

    begin(16);
    player().setWorkerPool(roster);
    dino().validateClick(&dino());
    endWork(); // Nothing is added after the verdict.
    sendWorkersHome();
    const double fans = ReputationManager::get()->getGeneralReputation();
    EXPECT_GT(fans, 1);
    EXPECT_DOUBLE_EQ(dino().getCurQuality(), 55);
    // Two starts, because a bonus applied again on loading would give 60.5 after the first and
    // more after the second. Reputation and the brand's total must not grow either.
    for (int start = 0; start < 2; ++start) {
        restart();
        EXPECT_DOUBLE_EQ(dino().getCurQuality(), 55);
        EXPECT_EQ(ReputationManager::get()->getGeneralReputation(), fans);
        EXPECT_EQ(RHDict(BrandManager::get()->getCurrentBrandInfo()).getDouble("totalQuality"), 50);
    }
}

TEST_F(Growth, ResearchSkipsStepsAtThePriceOfTheFirstOneSkipped) {
    research("skipStep_6");
    research("skipStep_7");
    player().addCarToBuild(1);
    begin(6);
    // Steps 6 and 7 are both researched, so the request for 6 lands on 8. The work asked for is
    // still that of step 6, 0.05 * 240 = 12 points.
    EXPECT_EQ(dino().getCarBuildingStep(), 8);
    EXPECT_FLOAT_EQ(dino().getRequiredWorkingPoint(), 0.05f * 240);
    endWork();
    stepSeconds(3);
    EXPECT_EQ(shown(), picturesAfter(8));
}

TEST_F(Growth, TheFirstDinosaurGoesFromTheBathToItsMeal) {
    player().resetTutorial("carIsReadyToSale");
    player().addCarToBuild(1);
    begin(11);
    // With this tutorial stage reset, steps 11 to 13 are passed over without any research, and the
    // work required is 0.1 * 240 = 24 points.
    EXPECT_EQ(dino().getCarBuildingStep(), 14);
    EXPECT_FLOAT_EQ(dino().getRequiredWorkingPoint(), 0.1f * 240);
}

TEST_F(Growth, ATapBeforeTheFirstWorkerArrivesSkipsNoStep) {
    player().addCarToBuild(1);
    begin(1);
    player().setWorkerPool(roster);
    dino().validateClick(&dino());
    EXPECT_EQ(dino().getCarBuildingStep(), 1);
    // The tap brings two workers to the car instead of completing the step that nobody has worked
    // on yet.
    EXPECT_EQ(dino().getCarWorkerPool()->count(), 2u);
}

TEST_F(Growth, ASpeciesWhoseFilesAreMissingOrOutsideGrowsUpUnseen) {
    // The edits below go into the manager's own data, so they must be made before the car is added
    // and begins to read it.
    const RHDict steps = RHDict(CarLockManager::get()->getCarData(1)).getDictionaryEx("steps");
    // The path leads back into the species folder, yet the picture must not appear.
    steps.setString("egg_final", "dino/../dino/species/compy/egg.png");
    steps.getDictionaryEx("baby").setString("asset", "/etc/passwd");
    steps.getDictionaryEx("adult").setString("skeleton", "nowhere.json");
    steps.removeKeys({"teenager"});
    player().addCarToBuild(1);
    begin(3);
    EXPECT_EQ(shown().count("egg.png"), 0u);
    begin(15);
    endWork();
    stepSeconds(2);
    EXPECT_TRUE(dino().isFinishBuilding());
    // One message, although both the baby and later steps are passed on the way to 15.
    EXPECT_EQ(log.count("There is no species file \"/etc/passwd\""), 1);
    EXPECT_EQ(log.count("unable to load json skeleton nowhere.json"), 1);
}

TEST_F(Growth, ADinosaurThatIsErasedInMidAnimationIsFreed) {
    for (int step = 1; step <= 16; ++step) {
        SCOPED_TRACE(step);
        player().addCarToBuild(1);
        begin(step);
        stepSeconds(0.5);
        endWork();
        stepSeconds(0.15);
        // Weak references, since strong ones would keep the objects alive and hide a leak. The
        // wait below gives running animations time to let go of them.
        const GxWeakRef<Dino> erased = &dino();
        const GxWeakRef<GxNode> figure = dino().getCarNode();
        // The slot is given up before the object is erased, and fillFirstSlot at the end of the
        // round makes the line ready for the next car.
        dino().freeOccupiedProductionLineSlot();
        dino().eraseObject();
        stepSeconds(1.5);
        EXPECT_TRUE(erased.isNull());
        EXPECT_TRUE(figure.isNull());
        Car::fillFirstSlot();
    }
}

} // namespace
