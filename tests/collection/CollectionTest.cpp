/*
 * Puts the breeding catalogue, the breeding window, the album rows and the car details through
 * their rules against a started factory. The helpers write straight into shared state: pairs and
 * the running breeding into the catalogue, progress into the player's data. The tests then call
 * the game code and read the same singletons back. Order matters within a test, since each step
 * builds on what the earlier ones left there.
 */
#include "collection/BreedingWindow.h"
#include "collection/CarDetailsBox.h"
#include "collection/CollectionManager.h"
#include "collection/CollectionRows.h"
#include "collection/DetailBoxBuilder.h"
#include "ext/HDLabelTTF.h"
#include "platform/PlatformInterface.h"
#include "products/BreedingKeys.h"
#include "products/CarLockManager.h"
#include "support/FindAll.h"
#include "support/Frames.h"
#include "support/GameFixture.h"
#include "ui/GuiInfo.h"

#include <gmock/gmock.h>

using namespace BreedingKeys;

namespace {

class CollectionTest : public GameFixture {
protected:
    CollectionTest() { startFactory(); }

    static CarLockManager& catalogue() { return *CarLockManager::get(); }
    // Asked for again on each use, because setBreedStatus puts another dictionary in place.
    // Callers write through the returned handle and expect the catalogue to see it.
    static RHDict breeding() { return catalogue().getBreedStatus(); }

    static std::vector<int> numbersOf(const RHArray& texts) {
        std::vector<int> numbers;
        for (int i = 0; i < texts.count(); ++i)
            numbers.push_back(texts.getIntAt(i));
        return numbers;
    }
    // The pair travels in the fields of an objective: the amount holds the left model and the
    // object index the right one. addPair(2, 3, 7) therefore says that 2 and 3 give 7.
    static void addPair(int left, int right, int result) {
        const RHDict objective = RHDict::create();
        objective.setInt("ObjectiveAmount", left);
        objective.setInt("ObjectiveObjectIndex", right);
        catalogue().addPossibleCombination(objective, result);
    }
    // Describes a breeding of 2 and 3 that began some seconds ago. With 4000 and 3600 it ended 400
    // seconds ago; with 10 and 180 it has 170 seconds to go.
    static void breedSince(double seconds, double length) {
        breeding().setInt(kLeft, 2);
        breeding().setInt(kRight, 3);
        breeding().setDictionary(kCombination, catalogue().getCombinationForCar1(2, 3));
        breeding().setDouble(kStart, PlatformInterface::getCurrentTime() - seconds);
        breeding().setDouble(kLength, length);
        // Derived from the stored start and not from a second look at the clock, so that start,
        // length and finish agree.
        breeding().setDouble(kFinish, breeding().getDouble(kStart) + length);
    }
    static void setProgress(int model, int built, int stageKit) {
        const RHDict progress = RHDict::create();
        progress.setInt("numberOfCarBuilt", built);
        progress.setInt("stageKit", stageKit);
        player().getCarBuiltData()->setObject(RHDict::getCarKey(model), progress);
    }
};

TEST_F(CollectionTest, APairGivesOnlyItsFirstResult) {
    // An empty status clears the known combinations, so only the pairs added below count.
    catalogue().setBreedStatus(GxDictionary::create());
    EXPECT_TRUE(catalogue().getAllBreedableCar()->isEmpty());
    addPair(2, 3, 7);
    // Refused, because 7 already comes from 2 and 3. The next pair is refused too: 3 and 2 are the
    // same parents in the other order, so 9 gets no pair.
    addPair(5, 6, 7);
    addPair(3, 2, 9);
    addPair(4, 4, 10);
    catalogue().unlockCarIndex(4);

    EXPECT_EQ(RHDict(catalogue().getCombinationForCar1(3, 2)).getInt(kResult), 7);
    EXPECT_EQ(catalogue().getCombinationForCar1(5, 6), nullptr);
    // Model 4 is listed once although it is both parents of its pair.
    EXPECT_EQ(numbersOf(catalogue().getAllBreedableCar()), (std::vector{4, 2, 3})); // The nearest to unlocked first.
    // With 7 unlocked, the pair of 2 and 3 has nothing left to give, so 2 loses its partner.
    catalogue().unlockCarIndex(7);
    EXPECT_TRUE(catalogue().getBreedableCarWithCarIndex(2)->isEmpty());
    EXPECT_EQ(numbersOf(catalogue().getBreedableCarWithCarIndex(4)), (std::vector{4, 4}));
}

TEST_F(CollectionTest, AMovedClockGivesNothingAndRestartsTheBreeding) {
    breedSince(4000, 3600);
    EXPECT_EQ(catalogue().getLoadingBarForCurrentBreeding(), nullptr);
    // The breeding is past its end here, yet a player marked as cheating must get neither the
    // prompt nor model 7, whether the catalogue computes it or the window is opened and closed.
    player().setCheated(true);
    catalogue().computeBreeding();
    BreedingWindow::create()->cleanup();
    EXPECT_FALSE(breeding().getBool(kPrompted));
    EXPECT_TRUE(catalogue().isCarIndexLocked(7));

    // The full length counts again from now: the finish moves from 400 seconds ago to 3600 seconds
    // ahead.
    catalogue().resetBreeding();
    EXPECT_NEAR(breeding().getDouble(kFinish), PlatformInterface::getCurrentTime() + 3600, 1);
    EXPECT_NE(catalogue().getLoadingBarForCurrentBreeding(), nullptr);
}

TEST_F(CollectionTest, TheBreedingTutorialCountsAsFinishedWhenThereIsNothingToTeach) {
    // Each visit starts with the tutorial unfinished, so the answer comes from this visit alone.
    const auto isFinishedAfterAVisit = [] {
        player().resetTutorial("breeding");
        BreedingWindow::create()->cleanup();
        return player().isTutorialFinished("breeding");
    };
    EXPECT_FALSE(isFinishedAfterAVisit());
    breedSince(10, 180);
    EXPECT_TRUE(isFinishedAfterAVisit());
    // Without parents no breeding is running. Unlocking every car then leaves no result to breed
    // for, which is the second way of having nothing to teach.
    breeding().removeKeys({kLeft, kRight});
    catalogue().unlockAllCar();
    EXPECT_TRUE(isFinishedAfterAVisit());
}

TEST_F(CollectionTest, ARowIsAsFarAsItsWeakestModel) {
    for (const int model : {5, 6, 7})
        setProgress(model, 300, 4);
    // The level follows the stage kit until 300 are built: 299 with kit 4 is level 4, but 300 with
    // kit 1 is level 5. Models 5 to 7 are at the top, so model 8 alone decides row 2.
    const struct {
        int built, stageKit, level;
    } cases[] = {{0, 0, 0}, {1, 1, 1}, {1, 2, 2}, {20, 3, 3}, {299, 4, 4}, {300, 1, 5}};
    for (const auto& [built, stageKit, level] : cases) {
        setProgress(8, built, stageKit);
        const CollectionRows rows;
        EXPECT_EQ(rows.getLevel(2), level) << built << " built, kit " << stageKit;
        EXPECT_EQ(rows.getLevel(1), 0);
    }
}

TEST_F(CollectionTest, ARowThatSkipsLevelsPaysTheHighestOnce) {
    for (const int model : {5, 6, 7, 8})
        setProgress(model, 20, 3);
    // A save with an empty list of album rows stands for one in which no row has been paid yet.
    const RHDict olderSave = RHDict::create();
    olderSave.setArray(CarLockManager::kAlbumRowsKey, GxArray::create());
    catalogue().setCollectionData(olderSave);
    const double cash = player().getGeneralCashValue();
    // 20 built with kit 3 is level 3. The reward is that level's 15 alone, without the two levels
    // that were skipped.
    EXPECT_EQ(CollectionRows().getReward(2).amount, 15);
    EXPECT_TRUE(CollectionRows().collectReward(2));
    // Each call uses a new CollectionRows, so the level already paid must be kept outside that
    // object.
    EXPECT_FALSE(CollectionRows().collectReward(2));
    EXPECT_EQ(player().getGeneralCashValue(), cash + 15);
    EXPECT_EQ(CollectionRows().getRewardedLevel(2), 3);
}

TEST_F(CollectionTest, AModelThatIsMissingOrNamelessOpensNothing) {
    EXPECT_EQ(CollectionManager::get()->getcollectionSpriteForCar(99), nullptr);
    // Both names have to go from the catalogue's own entry; the box is then refused and no screen
    // level is taken.
    RHDict(catalogue().getCarData(2)).removeKeys({"Name", "localizedName"});
    EXPECT_EQ(DetailBoxBuilder::get()->createCarDetailBox(2), nullptr);
    EXPECT_TRUE(GuiInfo::isOnGuiLevel(0));
}

TEST_F(CollectionTest, TheBaseDetailsNameTheirModelAndGiveTheScreenBack) {
    player().finishTutorial("carDetails");
    // The builder is a temporary that is gone after this line, so the box has to work without it.
    CarDetailsBox* box = DetailBoxBuilder().createCarDetailBox(2);
    ASSERT_NE(box, nullptr);
    player().addPopupWindow(box, 0);
    stepSeconds(0.5);
    std::vector<std::string> texts;
    for (const HDLabelTTF* label : findAll<HDLabelTTF>(box))
        texts.push_back(label->getString());
    EXPECT_THAT(texts, testing::Contains(RHDict(catalogue().getCarData(2)).getLocalizedString("Name")));
    EXPECT_FALSE(GuiInfo::isOnGuiLevel(0));

    // The level is checked only after some frames, which gives the box time to go.
    box->eraseObject();
    stepSeconds(0.5);
    EXPECT_TRUE(GuiInfo::isOnGuiLevel(0));
}

} // namespace
