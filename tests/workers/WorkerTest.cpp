/*
 * Exercises factory workers in a running game: their stats, food and rest, strengths, fusion,
 * items, battle teams and saved records. SetUp starts a factory whose roster holds three workers,
 * and hire() adds more at its end by copying the first one's record with other numbers, so
 * expected counts and indexes build on these three. A test then acts through WorkerManager, the
 * worker or touches, lets game time pass with the step helpers, and reads the result from the
 * worker, the pools or the record. State meant to last is checked after reloadFactory(), which
 * brings the roster back from the save.
 */
#include "support/GameFixture.h"

#include "audio/GxAudio.h"
#include "base/GxString.h"
#include "events/EventManager.h"
#include "ext/RHArray.h"
#include "factory/MainGameLayer.h"
#include "products/Car.h"
#include "research/Recipe.h"
#include "research/WorkerCraftingManager.h"
#include "scene/GxDirector.h"
#include "scene/GxTouchDispatcher.h"
#include "store/NeedThisItem.h"
#include "support/Frames.h"
#include "ui/GuiInfo.h"
#include "workers/Fusion.h"
#include "workers/WorkerManager.h"
#include "workers/WorkerMaster.h"
#include "workers/WorkerRules.h"

#include <gmock/gmock.h>

namespace {

// Model indexes for addWorkerByIndex(). This one also selects the row of getWorkerLine() that
// holds the starters' records.
constexpr int kRookie = 1;
constexpr int kEngineer = 2;
constexpr int kRanger = 3;
// The product number for addCarToBuild(). The strength texts below must begin with the same 8 to
// affect this product.
constexpr int kTRex = 8;

using Numbers = std::initializer_list<std::pair<const char*, int>>;

// Builds a new dictionary on each call, so a test may add to the result or hand it over without
// touching another test's data.
RHDict numbers(Numbers entries) {
    const RHDict dictionary = RHDict::create();
    for (const auto& [key, value] : entries)
        dictionary.setInt(key, value);
    return dictionary;
}

// Nests the numbers two levels deep, under consequence and then workerConsequence, which is the
// shape that applyItemConsequence() is given here.
RHDict itemWith(Numbers changes) {
    const RHDict item = RHDict::create(), consequence = RHDict::create();
    consequence.setDictionary("workerConsequence", numbers(changes));
    item.setDictionary("consequence", consequence);
    return item;
}

// Null stands for no entry at all: the array is then empty and does not hold an empty text.
GxArray* texts(const char* text) {
    return text ? GxArray::create({GxString::create(text)}) : GxArray::create();
}

class WorkerTest : public GameFixture {
protected:
    void SetUp() override {
        startFactory();
        player().addXp(1); // Or nothing is saved.
        player().setPopupOn(false);
        stepSeconds(2.2);
    }

    static WorkerManager& manager() { return *WorkerManager::get(); }
    // The index is a place in the pool, so it shifts when an earlier worker is erased. Look a
    // worker up again after reloadFactory() and do not keep the reference.
    static Worker& worker(int index) { return *player().getWorkerPool()->at<Worker>(index); }
    static int rosterSize() { return RHArray(player().getWorkerPool()).count(); }
    // Needs a product in the array, so addCarToBuild() must have run and had its time first.
    static Car& product() { return *player().getCarArray()->at<Car>(0); }

    /// A worker who comes with a record: a copy of the first one's, with other numbers.
    static Worker& hire(Numbers modelChanges, Numbers recordChanges = {}, const std::string& name = "Ada") {
        // Numbers that a test does not override stay those of the first worker. The changes go
        // into the copy, before the worker is made from it.
        const RHDict record = recordOf(&worker(0)).copy();
        record.setString("name", name);
        // The starters are rookies, which fusion and duplicate searches pass over. Another model
        // name makes the hired ones count, and as they share it and the default name, two plain
        // hires are duplicates of each other.
        record.setString("WorkerModel", "Inventor");
        record.copyAll(numbers(recordChanges));
        record.getDictionaryEx("workerModelData").copyAll(numbers(modelChanges));
        manager().addWorkerByData(record, false);
        // Relies on the manager appending the new worker to the end of the pool.
        return worker(rosterSize() - 1);
    }

    // Adds the product, gives it half a second to appear, starts it by a click and waits until
    // work is under way. A failed assertion leaves just this helper, so the calling test still
    // goes on.
    static void startProduct() {
        player().addCarToBuild(kTRex);
        stepSeconds(0.5);
        product().validateClick(&product());
        ASSERT_TRUE(stepUntil([] { return product().getWorkHasStarted(); }));
    }
};

// The expected stats fit a gain of a tenth of the range from min to max for each level above the
// first, with the fraction dropped. Speed gains 1.5: level 2 has 11.5, shown as 11, and level 12
// has 10 + 11 * 1.5 = 26.5, shown as 26. The max is therefore no upper limit.
TEST_F(WorkerTest, StatsAndScoreFollowLevelChangesAndEffects) {
    // The second level begins at 3 points of experience, the twelfth at 143.
    const Numbers model = {{"qualityMin", 50}, {"wpMin", 10},      {"wpMax", 20},     {"speedMin", 10},
                           {"speedMax", 25},   {"staminaMin", 50}, {"staminaMax", 70}};
    const struct {
        int xp, level, wp, speed, score;
    } cases[] = {{2, 1, 10, 10, 50}, {3, 2, 11, 11, 56}, {143, 12, 21, 26, 125}};
    for (const auto& expected : cases) {
        const Worker& hired = hire(model, {{"curXp", expected.xp}});
        EXPECT_EQ(hired.getCurLevel(), expected.level);
        EXPECT_EQ(hired.getCurWp(), expected.wp);
        EXPECT_EQ(hired.getCurSpeed(), expected.speed);
        EXPECT_EQ(manager().computeWfForWorker(&hired), expected.score);
    }

    // The item's percentages apply to the level's own value, without the record's fixed change.
    // Half of speed 11 is 5 after rounding down, so 11 + 3 + 5 = 19; half of 14 would have given
    // 7. A quarter of 11 working points is 2.75, which takes away 2 and leaves 9.
    Worker& changed = hire(model, {{"curXp", 3}, {"speedChange", 3}});
    manager().applyItemConsequence(itemWith({{"target", 1}, {"duration", 5}, {"speedChange", 50}, {"wpChange", -25}}),
                                   &changed);
    EXPECT_EQ(changed.getCurSpeedBonus(), 5);
    EXPECT_EQ(changed.getCurSpeed(), 19);
    EXPECT_EQ(changed.getCurWp(), 9);
    // An item with target 1 changes the given worker and leaves his colleagues alone.
    EXPECT_EQ(worker(0).getCurWp(), 180);
    EXPECT_EQ(manager().computeWfForData(numbers({{"qualityMin", 50}, {"wpMin", 100}})), 0) << "without stamina";
}

// Crafting ends while the model is still listed, and delivery follows after its removal. The
// models are counted between the two, so the last check shows that delivery does not put the model
// back into the list.
TEST_F(WorkerTest, ACraftedWorkerComesAlsoWhenTheMakersHaveRemovedHisModel) {
    WorkerCraftingManager& crafting = *WorkerCraftingManager::get();
    Recipe* recipe = crafting.getRecipes()->get<Recipe>("captain");
    const int before = rosterSize();
    crafting.onCraftingFinished(recipe, true);
    manager().getWorkerModels()->removeObject(recipe->getWorkerResultData());
    const std::size_t models = manager().getWorkerModels()->count();
    crafting.deliverFinishedWorker();
    ASSERT_EQ(rosterSize(), before + 1);
    EXPECT_EQ(worker(before).getName(), "Captain Coral");
    EXPECT_EQ(manager().getWorkerModels()->count(), models);
}

// The texts read as product, points, tiredness divisor, quality and speed. For 120 working points
// the base is 120 / 60 = 2 points: a strength of 1.5 makes 3, and a divisor of 2 then makes the
// tiredness 1.5. A weakness for the same product replaces the strength and is not multiplied with
// it: 2 * 0.5 = 1, quality 30 * 0.5 = 15. Entries for 7 or chest change nothing here. In the short
// text the missing quality counts as 0, but the missing speed as 1.
TEST_F(WorkerTest, StrengthsAndWeaknessesSetPaceAndTiredness) {
    startProduct();
    const struct {
        int wp;
        const char *strong, *weak;
        float points, tiredness, quality, speed;
    } cases[] = {
        {59, nullptr, nullptr, 0, 59 / 60.0f, 30, 1},
        {120, "8:1.5:2:2:3", nullptr, 3, 1.5f, 60, 3},
        {120, "8:1.5:2:2:3", "8:0.5:1:0.5:2", 1, 1, 15, 2},
        {120, "7:3:3:3:3", "chest:0:0:0:0", 2, 2, 30, 1},
        {120, "8:1:1", nullptr, 2, 2, 0, 1},
    };
    // A new worker for each case starts with the full 600 stamina, from which the tiredness is
    // measured. With 59 working points he earns no whole point, yet the 59 / 60 still tires him.
    for (const auto& each : cases) {
        Worker& hired = hire({{"wpMin", each.wp}});
        // The lists go into the live record after hiring, so this also needs the factors to be
        // read from there when he works.
        const RHDict model = recordOf(&hired).getDictionary("workerModelData");
        model.setArray("strong", texts(each.strong));
        model.setArray("weak", texts(each.weak));
        hired.goToCar(&product(), 0);
        EXPECT_FLOAT_EQ(hired.workOnCar(1), each.points);
        EXPECT_NEAR(600 - hired.getStamina(), each.tiredness, 0.001);
        EXPECT_FLOAT_EQ(hired.getCurQuality(), each.quality);
        EXPECT_FLOAT_EQ(hired.calculateSpeedFactorForCar(&product()), each.speed);
    }
}

// The two other workers rest, so the first is the one who takes the product, and its worker pool
// must be empty once he is carried off.
TEST_F(WorkerTest, CarriedAwayHeLeavesAProductAndDroppedOnItHeJoins) {
    manager().putWorkerToRest(&worker(1));
    manager().putWorkerToRest(&worker(2));
    startProduct();
    Worker& carried = worker(0);
    // Presses a little above the worker's origin, moves the finger step by step and lets go. The
    // place adds up over the steps, so 600 steps of half a point move it 300 to the right. The
    // assertion inside ends the gesture early but not the test.
    const auto carry = [&carried](GxPoint step, int steps) {
        GxTouchDispatcher* finger = GxTouchDispatcher::get();
        GxPoint place = carried.convertToWorldSpace({0, 25});
        finger->touchBegan(place);
        ASSERT_EQ(manager().getWorkerClicked(), &carried);
        for (int count = 0; count < steps; ++count) {
            finger->touchMoved(place += step);
            finger->beginFrame(0);
        }
        finger->touchEnded(place);
    };
    carry({0.5f, 0}, 600);
    EXPECT_EQ(carried.getCurState(), Worker::kDropped);
    EXPECT_TRUE(product().getCarWorkerPool()->isEmpty());
    EXPECT_FALSE(player().isInManipulation());

    stepSeconds(1);
    // Ten steps of a fifth move the finger by twice the difference of the two positions. That
    // difference is in the nodes' own coordinates, while the finger's places are in world
    // coordinates.
    carry((product().getMasterNode()->getPosition() - carried.getPosition()) / 5, 10);
    EXPECT_EQ(carried.getCurState(), Worker::kGoing);
    EXPECT_EQ(product().getCarWorkerPool()->count(), 1u);

    // A grown-up who waits for a shop needs nobody, so he promises nothing.
    carried.cancelWorking();
    stepSeconds(1);
    // The same gesture as before now ends in a fall, because the product is on its way to the
    // parking. The sound check looks at the latest effect, so no other sound may follow the fall.
    product().setGoToParking(true);
    carry((product().getMasterNode()->getPosition() - carried.getPosition()) / 5, 10);
    EXPECT_EQ(carried.getCurState(), Worker::kDropped);
    EXPECT_EQ(GxAudio::get()->getRecentEffects().back().file, "humanFall.mp3");
}

// Resting takes a hungry worker out of the donut alerts, and he must stay out after the restart,
// hidden and unable to go to a product. His empty stamina is kept meanwhile, so he is hungry and
// listed again once he comes back.
TEST_F(WorkerTest, RestOutlivesARestartAndAHungryWorkerIsAnnouncedAgain) {
    const std::string name = worker(1).getName();
    worker(1).setStamina(0);
    worker(1).makeWorkerHungry();
    // The same call sends him to rest and later brings him back, so what it does depends on his
    // present state.
    manager().toggleWorkerToRest(&worker(1));
    EXPECT_TRUE(player().getDonutAlertPool()->isEmpty());

    reloadFactory();
    stepSeconds(1);
    EXPECT_EQ(worker(1).getName(), name);
    EXPECT_FALSE(worker(1).isShown());
    EXPECT_FALSE(worker(1).canGoToCar(nullptr));
    EXPECT_TRUE(player().getDonutAlertPool()->isEmpty());

    manager().toggleWorkerToRest(&worker(1));
    stepSeconds(1);
    EXPECT_EQ(worker(1).getCurState(), Worker::kHungry);
    EXPECT_EQ(player().getDonutAlertPool()->count(), 1u);
}

// Erases one worker who is on a product and one who is listed as hungry, since each is also held
// by a pool besides the roster.
TEST_F(WorkerTest, AnErasedWorkerLeavesNothingBehind) {
    startProduct();
    auto* busy = product().getCarWorkerPool()->at<Worker>(0);
    // The weak reference does not keep him alive, so it can show two frames later that nobody else
    // holds him.
    const GxWeakRef<Worker> hungry = &hire({});
    hungry->makeWorkerHungry();
    hungry->setWorkerModelIndex(2); // As after an evolution, which leaves his record where it was.
    manager().eraseWorker(hungry);
    manager().eraseWorker(busy);
    EXPECT_FALSE(product().getCarWorkerPool()->containsObject(busy));
    EXPECT_TRUE(player().getDonutAlertPool()->isEmpty());
    stepFrames(2);
    EXPECT_TRUE(hungry.isNull());

    reloadFactory();
    // Three starters and one hired, less the two erased. Counting after the reload proves that the
    // records are gone too, even the one whose model index no longer matched its row.
    EXPECT_EQ(rosterSize(), 2);
}

// Three hired workers are called Ada, but two of them are temporary, so countWorker() finds one,
// whatever the case of the letters. hasWorker() does find the temporary Bea.
TEST_F(WorkerTest, TemporaryWorkersLeaveOneAtATimeAndDontCountAsDuplicates) {
    hire({});
    hire({}, {{"lengthInHours", 0}});
    hire({}, {{"lengthInHours", 0}});
    hire({}, {{"lengthInHours", 1}}, "Bea");
    EXPECT_EQ(manager().countWorker("ADA"), 1);
    EXPECT_NE(manager().hasWorker("bea"), nullptr);
    EXPECT_EQ(manager().hasWorker(worker(0).getName()), nullptr) << "a rookie";

    // Seven workers at first. Each check removes at most one whose time is up, so two calls take
    // the two with 0 hours and the third finds none, as Bea still has an hour.
    for (const int left : {6, 5, 5}) {
        GuiInfo::pushGui();
        manager().checkIfNeedToEraseTempWorker();
        GuiInfo::popGui();
        EXPECT_EQ(rosterSize(), left);
    }
    // Unlike the check above, this also removes Bea before her hour is over. The three starters
    // and the permanent Ada remain.
    manager().eraseAllTempWorker();
    EXPECT_EQ(rosterSize(), 4);
}

// All three share a name, but the namesake's record has another WorkerModel, so he is no duplicate
// and must survive. The fusion is built from the weaker worker and still picks the one with more
// experience as survivor.
TEST_F(WorkerTest, AFusionMergesOnlyHisOwnKindAndKeepsWhatWasBought) {
    const Numbers model = {{"qualityMin", 100}, {"wpMin", 240}, {"wpMax", 480}, {"speedMin", 40}, {"staminaMin", 900}};
    Worker& best = hire(model, {{"curXp", 143}});
    Worker& other = hire(model);
    Worker& namesake = hire(model);
    recordOf(&namesake).setString("WorkerModel", "Foreman");
    manager().applyItemConsequence(itemWith({{"isPermanent", 1}, {"target", 1}, {"wpChange", 180}}), &best);
    // Taken after the permanent item, so the comparisons below fail if the fusion loses the bought
    // points.
    const int wp = best.getCurWp(), wf = manager().computeWfForWorker(&best);

    const Fusion fusion(&other);
    EXPECT_EQ(fusion.survivor, &best);
    EXPECT_THAT(fusion.duplicates, testing::ElementsAre(GxPointer<Worker>(&other)));
    EXPECT_GT(fusion.wfGain, 0);
    // From here on the reference to the other worker must not be used. The gain was computed when
    // the fusion was built, and the last score must match that promise exactly.
    fusion.eraseDuplicates();
    fusion.improveSurvivor();
    EXPECT_TRUE(manager().hasWorker(&namesake));
    EXPECT_GE(best.getCurWp(), wp);
    EXPECT_EQ(manager().computeWfForWorker(&best), wf + fusion.wfGain);

    worker(1).setName(worker(0).getName());
    EXPECT_FALSE(manager().hasDuplicate(recordOf(&worker(0)))) << "rookies can't be fused";
    // The names are made equal by hand, so the result does not depend on the names that
    // addWorkerByIndex() gives. Here a shared name is enough, while the two rookies above stay
    // apart.
    manager().addWorkerByIndex(kEngineer, false);
    manager().addWorkerByIndex(kEngineer, false);
    Worker& engineer = worker(rosterSize() - 2);
    worker(rosterSize() - 1).setName(engineer.getName());
    EXPECT_TRUE(manager().hasDuplicate(recordOf(&engineer)));
}

// The first point comes before the item and counts once. The meal's single point is raised by 100
// percent to 2, which makes 3, just enough for level 2, and the record must show that level as
// well.
TEST_F(WorkerTest, ALearnersMealsCountTwiceAndHisRecordKnowsHisLevel) {
    Worker& learner = hire({});
    learner.gainXp(1);
    EXPECT_EQ(learner.getCurXp(), 1);
    manager().applyItemConsequence(itemWith({{"target", 1}, {"duration", 5}, {"xpGainChange", 100}}), &learner);
    learner.makeWorkerHungry();
    learner.makeWorkerEat();
    EXPECT_EQ(learner.getCurXp(), 3);
    EXPECT_EQ(recordOf(&learner).getInt("level"), 2);
}

// The extra rookie has three others of his category and still starts nothing, and a first ranger
// has no double. The tutorial begins with the second ranger.
TEST_F(WorkerTest, TheFirstDuplicateOfAStoryWorkerAnnouncesFusion) {
    player().resetTutorial("fuseWorker");
    for (const int model : {kRookie, kRanger}) {
        manager().addWorkerByIndex(model, false);
        EXPECT_FALSE(player().isTutorialStarted("fuseWorker"));
    }
    manager().addWorkerByIndex(kRanger, false);
    stepSeconds(3); // The announcement waits for a quiet moment.
    EXPECT_TRUE(player().isTutorialStarted("fuseWorker"));
    EXPECT_EQ(manager().countWorker("Ranger Jo"), 2);
    EXPECT_EQ(manager().getNumberOfWorkerSameCategory(kRookie), 4);
}

// First the control: a save of the current version leaves the working points at 180 in spite of
// the fused score.
TEST_F(WorkerTest, OnlyAnOldSaveTurnsAFusedScoreIntoStatsAndOnlyOnce) {
    hire({}, {{"wfChange", 225}});
    reloadFactory();
    EXPECT_EQ(worker(3).getCurWp(), 180);

    player().saveAfterExit();
    const RHDict save = player().loadDictionary("PlayerSaveData.dat");
    // The file is changed after it is written and before resetData() and the new scene, so that
    // the game loads it as an old save.
    save.setString("version", "1.701");
    player().saveDictionary(save, "PlayerSaveData.dat");
    player().resetData();
    GxDirector::get()->replaceScene(MainGameLayer::scene());
    stepFrames(1);
    // Twice the model's score is 7 1/3 levels, each worth half of 12 points.
    EXPECT_NEAR(worker(3).getCurWp(), 180 + 44, 1);
    const int migrated = worker(3).getCurWp();
    // Each further migration would add about 44 points again, so three restarts with equal points
    // show that it ran once.
    for (int restart = 0; restart < 3; ++restart)
        reloadFactory();
    EXPECT_EQ(worker(3).getCurWp(), migrated);
}

TEST_F(WorkerTest, ADamagedRecordCostsNoOtherWorker) {
    // The text lands among the rookies' records, not after them, so the records behind it must
    // also be read.
    player().getWorkerLine()->at<GxArray>(kRookie)->insertObject(GxString::create("junk"), 1);
    reloadFactory();
    EXPECT_EQ(rosterSize(), 3);
}

// The reach ends between 49 and 50 points. The fourth worker lies at 10, well within it, but
// rests; a single donut alert shows that he was spared.
TEST_F(WorkerTest, AFartKnocksDownOnlyThoseNearby) {
    manager().putWorkerToRest(&hire({}));
    for (const auto& [index, x] : {std::pair{0, 0}, {1, 49}, {2, 50}, {3, 10}})
        worker(index).setPosition({x, -45});
    worker(0).makeAFart(1);
    EXPECT_EQ(worker(0).getCurState(), Worker::kIdle);
    EXPECT_EQ(worker(1).getCurState(), Worker::kHungry);
    EXPECT_EQ(worker(2).getCurState(), Worker::kIdle);
    EXPECT_EQ(player().getDonutAlertPool()->count(), 1u);

    // With target 0 and no worker given, the item reaches the whole floor: the fallen one starts
    // to eat, and the one who stayed up gets the same stamina value.
    manager().applyItemConsequence(itemWith({{"target", 0}, {"duration", 9}, {"staminaRefill", 50}}), nullptr);
    EXPECT_EQ(worker(1).getCurState(), Worker::kEating);
    EXPECT_EQ(worker(1).getStamina(), 300);
    EXPECT_EQ(worker(2).getStamina(), 300);
}

// Each entry shows as its initial and quantity. A gain moves the entry to the end: E1, E1F1, then
// F1E2. The indexes -1 and 999 add nothing.
TEST_F(WorkerTest, PoolsCountItemsInTheOrderOfTheirLastGain) {
    const auto describe = [] {
        std::string text;
        for (const RHDict entry : GxForeach<GxDictionary>(manager().getItemPool()))
            text += entry.getString("itemName").substr(0, 1) + entry.getString("quantity");
        return text;
    };
    for (const int index : {0, 1, 0, -1, 999})
        manager().addItemByIndex(index);
    EXPECT_EQ(describe(), "F1E2");

    const RHDict crate = numbers({{"quantity", 5}});
    crate.setString("itemName", "Zest");
    manager().addItemToItemPool(crate);
    // From F1E2Z5, index 1 takes one E, index 0 removes the last F together with its entry, and
    // index 7 is out of range and ignored.
    for (const int index : {1, 0, 7})
        manager().removeItemPoolAtIndex(index);
    EXPECT_EQ(describe(), "E1Z5");

    const RHArray all = manager().getAllItemData();
    manager().setItemPool(GxArray::create({all.getObjectAt(0), all.getObjectAt(0), all.getObjectAt(1)}));
    manager().compressAllItemPool();
    EXPECT_EQ(describe(), "E2F1");

    // Without a quantity the gift counts as one, so E rises from 2 to 3 and moves behind F. The
    // entry must still have its consequence, which the gift lacks.
    const RHDict gift = RHDict::create(); // It may name the item alone.
    gift.setString("itemName", all.getDictionaryExAt(0).getString("itemName"));
    manager().addItemToItemPool(gift);
    EXPECT_EQ(describe(), "F1E3");
    EXPECT_TRUE(RHArray(manager().getItemPool()).getDictionaryExAt(1).getDictionaryEx("consequence").count() > 0);
}

// The veteran equals the first worker except for one point of experience, which puts him ahead.
// The star leads in spite of his speed of 33 against their 78, so speed alone does not decide.
TEST_F(WorkerTest, TheStrongestMakeTheTeamAndExperienceBreaksTies) {
    Worker& veteran = hire({}, {{"curXp", 1}});
    Worker& star = hire({{"qualityMin", 90}, {"speedMin", 15}, {"speedMax", 20}, {"staminaMin", 1000}});
    manager().autoAssignBattleWorker();
    EXPECT_EQ(manager().getAssignedWorkerAtIndex(0), &star);
    EXPECT_EQ(manager().getAssignedWorkerAtIndex(1), &veteran);
    EXPECT_EQ(manager().getAssignedWorkerAtIndex(2), &worker(0));
    EXPECT_EQ(manager().getTeamSpeed(), 78 + 78 + 33);

    // Assigning a member again moves him: place 0 becomes empty, the veteran loses place 1, and
    // two remain in the team.
    manager().assignBattleWorker(&star, 1);
    EXPECT_FALSE(manager().isBattleWorkerAssigned(0));
    EXPECT_EQ(manager().getBattleTeamArray()->count(), 2u);

    // A rookie's force is (660 + 192) / 2, the star's (1020 + 192) / 2.
    EXPECT_EQ(manager().computeTeamBattleForce(2), 606 + 426);
    // Just five workers exist, the star and four with a rookie's force, but the sum is still
    // divided by the requested ten: 2310 / 10 = 231.
    EXPECT_EQ(manager().computeAverageTeamBattleForce(10), (606 + 4 * 426) / 10);
}

// The wave names its monster by a key into MonsterPool. Attack comes from the pool's record, while
// changeStamina in the wave's entry overrides the record's stamina of 1. The ogre has 100 times
// the worker's 462 points as stamina, and two of its hits use up his 1740, hence the low chance
// and the red bar.
TEST_F(WorkerTest, TheAnalysisGivesEachWaveItsChance) {
    manager().assignBattleWorker(&worker(0), 0); // 1740 stamina and 462 working points.
    const RHDict monster = numbers({{"stamina", 1}});
    monster.setDictionary("workerModelData", numbers({{"wpMin", 870}}));
    RHDict(manager().getAllMonsterData()).getDictionaryEx("MonsterPool").setDictionary("ogre", monster);
    const RHDict ogre = numbers({{"changeStamina", 46200}, {"attackPerTurn", 2}, {"delayRound", 2}});
    ogre.setString("monsterPoolName", "ogre");
    const RHDict wave = RHDict::create(), battle = RHDict::create();
    wave.setArray("teamB", GxArray::create({ogre.data()}));
    battle.setArray("enemyWave", GxArray::create({wave.data()}));

    const RHArray lines = manager().analyzeBattleDic(battle);
    ASSERT_EQ(lines.count(), 2);
    EXPECT_THAT(lines.getDictionaryExAt(0).getString("text"),
                testing::EndsWith(": &K46200 ATK: &B870 Rounds: &O1.500"));
    // The analysis also writes its result into the wave's own dictionary, so the test keeps that
    // handle.
    EXPECT_THAT(wave.getString("text"), testing::StartsWith("Wave1 2."));
    EXPECT_EQ(wave.getString("progressBarFillColor"), "255,0,0,255");
}

TEST_F(WorkerTest, AWorkerWhoIsNeededIsLookedForInTheStoreAndTheDungeon) {
    GxNode* parent = GxNode::create();
    factory().addChild(parent);
    manager().showNeedThisWorker(manager().getWorkerByName("Ranger Jo"), nullptr, parent);
    ASSERT_EQ(parent->getChildCount(), 1u);
    EXPECT_NE(dynamic_cast<NeedThisItem*>(parent->getChildAt(0)), nullptr);

    const RHDict ogre = RHDict::create(), entry = RHDict::create(), world = RHDict::create();
    ogre.setString("name", "Big Ogre");
    RHDict(manager().getAllMonsterData()).getDictionaryEx("MonsterPool").setDictionary("ogre", ogre);
    // The ogre is in the pool but no world lists it yet, and 0 means not found.
    EXPECT_EQ(manager().searchWorkerInDungeonWorld("Big Ogre"), 0);
    entry.setString("monsterPoolName", "ogre");
    world.setArray("body", GxArray::create({GxArray::create({entry.data()})}));
    // World 3 is entered before world 2, and the answer must still be the lower number.
    for (const char* key : {"menuDungeonW3", "menuDungeonW2"})
        RHDict(EventManager::get()->getCustomOfferData()).setDictionary(key, world);
    EXPECT_EQ(manager().searchWorkerInDungeonWorld("Big Ogre"), 2);
}

// The newest worker stands behind the three starters and the models tried before him. The count is
// asserted because one failed hire would shift the later indexes. At least 60 working points are
// needed for one whole point of work.
TEST_F(WorkerTest, EveryShippedModelCanBeHiredAndDoesWork) {
    for (int model = 0; model < manager().getNumberOfDifferentWorkerModel(); ++model) {
        manager().addWorkerByIndex(model, false);
        ASSERT_EQ(rosterSize(), 4 + model);
        const Worker& hired = worker(3 + model);
        EXPECT_GE(hired.getCurWp(), 60) << model;
        EXPECT_GT(manager().computeWfForWorker(&hired), 0) << model;
        EXPECT_THAT(recordOf(&hired).getLocalizedString("name"), testing::MatchesRegex("[A-Z][a-zA-Z ]+"));
    }
    EXPECT_GT(manager().getMaxNumberOfWorkerPerCategory(manager().getNumberOfDifferentWorkerModel() - 1), 0);
}

// Three free workers leave the product at its step and the foreman at his place. The fourth makes
// him start it without a click, and he then walks to the product's x while his y stays the same.
TEST_F(WorkerTest, TheForemanStartsAWaitingProductOnceFourWorkersAreFree) {
    player().addCarToBuild(kTRex);
    stepSeconds(0.5);
    const int step = product().getCarBuildingStep();
    WorkerMaster* foreman = WorkerMaster::create();
    factory().addChild(foreman);
    stepSeconds(1.2);
    ASSERT_EQ(rosterSize(), 3);
    EXPECT_EQ(product().getCarBuildingStep(), step);
    EXPECT_EQ(foreman->getPosition(), GxPoint(100, -30));

    hire({});
    ASSERT_TRUE(stepUntil([step] { return product().getCarBuildingStep() > step; }));
    stepSeconds(0.6);
    EXPECT_NEAR(foreman->getPosition().x, product().getMasterNode()->getPosition().x, 0.01);
    EXPECT_EQ(foreman->getPosition().y, -30);
}

TEST_F(WorkerTest, ASlowerAttackerIsDodgedMoreOften) {
    // The life is far above the 400 points that can be lost, so no defender runs out. At a dodge
    // rate of 0.2 the spread over 400 attacks is sqrt(0.2 * 0.8 / 400) = 0.02, which the tolerance
    // of 0.07 covers more than three times. Fewer attacks would make the test fail by chance.
    static constexpr int kLife = 100000, kAttacks = 400;
    // These fighters are made directly and do not join the roster, so the returned pointer is what
    // the test holds them by.
    const auto addFighter = [](int speed) {
        const RHDict record = RHDict::create();
        record.setDictionary("workerModelData", numbers({{"wpMin", 2}, {"staminaMin", kLife}, {"speedMin", speed}}));
        record.setDictionary("spriteDic", manager().getWorkerDicForCharacterIndex(5));
        GxPointer<Worker> fighter = Worker::createWithModel(kRookie, {}, true, record, /*isBattleWorker*/ true);
        fighter->setBattleScene(nullptr);
        fighter->setAttackPower(1);
        return fighter;
    };
    // New fighters for each speed start with full life, so hits do not carry over. The defender's
    // speed is always 50.
    for (const auto& [speed, dodged] : {std::pair{40, 0.2}, {50, 0.0}, {60, 0.05}}) {
        const GxPointer<Worker> attacker = addFighter(speed), defender = addFighter(50);
        for (int attack = 0; attack < kAttacks; ++attack)
            defender->displayMinusStaminaPoint(attacker);
        const double hits = kLife - defender->getStamina(); // Each takes one point.
        EXPECT_NEAR(1 - hits / kAttacks, dodged, 0.07) << speed;
    }
}

} // namespace
