/*
 * Checks how research runs, finishes, is saved and survives a change of the table it comes from.
 * The tests start or complete items by category and index within the player's current level, and
 * read the outcome from ResearchManager. restartAll() carries the progress through a save and a
 * new start, while download() writes a changed table to disk and lets the manager read it again.
 * The price of 7 that download() sets marks its tables, so firstPrice() tells which one is in use.
 */
#include "support/Jvm.h"
#include "support/PlayerFixture.h"

#include "ext/GxForeach.h"
#include "ext/RHArray.h"
#include "research/ResearchManager.h"
#include "storage/DiskDataManager.h"

namespace {

constexpr const char* kCar = ResearchManager::kCarResearch;
constexpr int kOiledRails = 0; // 60 seconds
constexpr int kTeamwork = 1;

class ResearchTest : public PlayerFixture {
protected:
    ResearchTest() { player().addXp(1); }

    static ResearchManager& research() { return *ResearchManager::get(); }

    static void complete(int index) {
        // The manager takes the index within the level the player has reached, so complete(0)
        // means another item once a level is done.
        research().startResearchCategory(kCar, index);
        research().completeCurrentResearch();
    }

    static void restartAll(double secondsAway = 0) {
        // Saving comes first, since the manager's progress is gone after the cleanup and the
        // restart can only load what was written.
        player().saveAfterExit();
        ResearchManager::cleanupOnExit();
        restart(secondsAway);
    }

    /// The shipped data with fewer levels of product research, and another price for the first item.
    static void download(double version, std::size_t levels, const std::function<void(const RHArray&)>& change = {}) {
        const RHDict data = DiskDataManager::loadFromDiskOrResources("ResearchData.plist");
        data.setDouble("version", version);
        // Levels are taken off the end, so the ones that stay keep their index.
        while (data.getArray(kCar)->count() > levels)
            data.getArray(kCar)->removeLastObject();
        RHArray(data.getArrayEx(kCar).getArrayAt(0)).getDictionaryExAt(0).setInt("priceInCoins", 7);
        if (change)
            change(data.getArrayEx(kCar).getArrayAt(0));
        player().saveDictionary(data, "Extra_ResearchData.plist");
        // initData() reads the file back, so the write has to be finished by then.
        DiskDataManager::waitForWrites();
        research().initData();
    }

    static int firstPrice() {
        return RHArray(research().getAllCarResearchData()->at<GxArray>(0)).getDictionaryExAt(0).getInt("priceInCoins");
    }
};

TEST_F(ResearchTest, EndsAfterItsTimeAlsoAcrossARestart) {
    research().startResearchCategory(kCar, kOiledRails);
    play(20);
    research().skipTime(10);
    // Of the 60 seconds, 20 were played and 10 skipped, and the notification has to be set anew
    // for the remaining 30. The pattern also accepts 29.9, as the frames add up with rounding
    // errors.
    EXPECT_THAT(Jvm::journal(), testing::Contains(testing::ContainsRegex(R"(addNotification\((30|29\.9).*Oiled)")));
    restartAll(20);
    play(9);
    // The 20 seconds away count too: 30 - 20 - 9 leaves one second, so the research still runs and
    // the old transfer time of 3 holds. Three seconds later it is over.
    EXPECT_EQ(research().getStatusOfResearchOfCategory(kCar, kOiledRails), ResearchManager::kStarted);
    EXPECT_EQ(research().getRobotTransferTime(), 3);
    play(3);
    EXPECT_FALSE(research().isResearchActive());
    restartAll();
    EXPECT_EQ(research().getStatusOfResearchOfCategory(kCar, kOiledRails), ResearchManager::kCompleted);
    EXPECT_EQ(research().getRobotTransferTime(), 2);
    // One of the level's two items is still missing, so the level stays.
    EXPECT_EQ(research().getLevelIndexForString(kCar), 0);
}

TEST_F(ResearchTest, ALevelsLastItemOpensTheNextAndASecondCompletionGivesNothing) {
    complete(kOiledRails);
    complete(kTeamwork);
    // Nothing is running any more, so this call must neither count nor open a further level.
    research().completeCurrentResearch();
    EXPECT_EQ(research().getLevelIndexForString(kCar), 1);
    EXPECT_EQ(research().getNumberOfTotalCompleteResearch(), 2);
    // A technology is asked for with its exact value: having 3 doesn't mean having 2.
    EXPECT_TRUE(research().isTechnologyAcquired("maxWorkerPerCar", 3));
    EXPECT_FALSE(research().isTechnologyAcquired("maxWorkerPerCar", 2));
}

TEST_F(ResearchTest, ATechnologyFromElsewhereIsSavedToo) {
    player().saveAfterExit();
    const RHDict upgrade = RHDict::create();
    upgrade.setArray("searchConsequence",
                     GxArray::create({record({{"researchTrigger", "maxExtraDonuts"}, {"triggerValue", "10"}}).data()}));
    research().addResearchToTechTree(upgrade);
    // There is no saveAfterExit() behind the grant, so the restart finds it just because it was
    // written during these 8 seconds.
    play(8);
    ResearchManager::cleanupOnExit();
    restart();
    EXPECT_EQ(player().getMaxDonut(), 40);
}

TEST_F(ResearchTest, NewerDataTakeOverTheProgressThatIsNotSavedYet) {
    complete(kTeamwork);
    research().startResearchCategory(kCar, kOiledRails);
    // 1.5 isn't newer than the table in use and is ignored, which the price shows; 99 is taken.
    download(1.5, 4);
    EXPECT_NE(firstPrice(), 7);
    download(99, 4);
    EXPECT_EQ(firstPrice(), 7);
    EXPECT_EQ(research().getStatusOfResearchOfCategory(kCar, kTeamwork), ResearchManager::kCompleted);
    // The research that was running goes on under the new table and ends after its 60 seconds.
    // With Teamwork already done, that opens the next level.
    play(62);
    EXPECT_EQ(research().getLevelIndexForString(kCar), 1);
}

TEST_F(ResearchTest, CompletedResearchGrantsWhatItsTableSaysNow) {
    complete(kTeamwork);
    complete(kOiledRails);
    const RHDict later = record({{"title", "Later"}});
    later.setArray("searchConsequence",
                   GxArray::create({record({{"researchTrigger", "maxWorkerPerCar"}, {"triggerValue", "4"}}).data()}));
    research().addResearchToTechTree(later);
    // The new table changes what Oiled Rails grants and adds a second grant. Both have to reach a
    // player who completed it earlier.
    download(99, 4, [](const RHArray& level) {
        const RHArray grants = level.getDictionaryExAt(kOiledRails).getArrayEx("searchConsequence");
        grants.getDictionaryExAt(0).setString("triggerValue", "1.5");
        grants.addObject(record({{"researchTrigger", "restRoom"}, {"triggerValue", "1"}}).data());
    });
    EXPECT_EQ(research().getRobotTransferTime(), 1.5f);
    EXPECT_TRUE(research().isTechnologyAcquired("restRoom", 1));
    // Teamwork is granted anew with its 3, but that must not push back the 4 that came later from
    // elsewhere.
    EXPECT_EQ(research().getMaxWorkerPerCar(), 4);
}

TEST_F(ResearchTest, ARunningResearchThatTheDataLackIsFinished) {
    complete(kOiledRails);
    research().startResearchCategory(kCar, kTeamwork);
    download(99, 4, [](const RHArray& level) { level.removeObject(level.getObjectAt(kTeamwork)); });
    EXPECT_FALSE(research().isResearchActive());
    // What was paid for isn't lost: the item is completed with its grant, and as the level's
    // remaining item is done too, the next level opens.
    EXPECT_TRUE(research().isTechnologyAcquired("maxWorkerPerCar", 3));
    EXPECT_EQ(research().getLevelIndexForString(kCar), 1);

    // Published again, it isn't paid again.
    restartAll();
    download(99, 4);
    EXPECT_EQ(research().getNumberOfTotalCompleteResearch(), 2);
}

TEST_F(ResearchTest, ATableThatEndsBeforeThePlayersLevelCostsHimNothing) {
    complete(kOiledRails);
    complete(kTeamwork);
    // The third completion is the whole second level, which takes the player to level index 2. A
    // table of two levels ends before that.
    complete(0);
    for (const bool hadGoodOne : {false, true}) {
        if (hadGoodOne)
            download(99, 20);
        // This table is newer but too short and has to be refused. After the restart the good one
        // from before is in use, although both were written under the same file name, or the
        // shipped one if there was none.
        download(100, 2);
        restartAll();
        EXPECT_EQ(firstPrice() == 7, hadGoodOne);
        EXPECT_EQ(research().getLevelIndexForString(kCar), 2);
        EXPECT_EQ(research().getNumberOfTotalCompleteResearch(), 3);
    }
    download(1, 2); // Taken back
    EXPECT_NE(firstPrice(), 7);
}

TEST_F(ResearchTest, AnotherSeasonsResearchInTheSamePlaceIsAnotherOne) {
    // The version stays at 99 for each of these tables, so a changed table has to be noticed
    // without a higher number.
    const auto publish = [](const char* title, const char* value) {
        download(99, 4, [&](const RHArray& level) {
            const RHDict item = level.getDictionaryExAt(kOiledRails);
            item.setString("title", title);
            item.getArrayEx("searchConsequence").getDictionaryExAt(0).setString("triggerValue", value);
        });
    };
    publish("Spring", "1.5");
    // A copy, so that it keeps what the player was shown while the tables change.
    const RHDict shown = RHDict(RHArray(research().getCurrentLevelCarSearch()).getDictionaryAt(kOiledRails)).copy();
    publish("Spring", "1.1");
    // The title is the same but it grants something else, so the item that was shown is no longer
    // for sale.
    EXPECT_FALSE(research().isOnOffer(shown));
    publish("Spring", "1.5");
    research().startResearchCategory(kCar, kOiledRails);
    publish("Sprig", "1.5"); // A typo
    EXPECT_TRUE(research().isResearchActive());
    EXPECT_TRUE(research().isOnOffer(shown));
    publish("Sprig", "1.1"); // What is paid brings what it promised.
    EXPECT_TRUE(research().isResearchActive());

    // Now both title and grant differ, so another item stands in this place. The one that was
    // running is finished with the 1.5 it was paid for, and the new one hasn't been started.
    publish("Summer", "1");
    EXPECT_FALSE(research().isOnOffer(shown));
    EXPECT_FALSE(research().isResearchActive());
    EXPECT_EQ(research().getRobotTransferTime(), 1.5f);
    EXPECT_EQ(research().getStatusOfResearchOfCategory(kCar, kOiledRails), ResearchManager::kNotStarted);
}

TEST_F(ResearchTest, WhatMovesToAnotherPlaceWhileItRunsIsNotOnSaleAgain) {
    research().startResearchCategory(kCar, kOiledRails);
    int last = 0;
    download(99, 4, [&](const RHArray& level) {
        // The pointer keeps the item alive between its removal from the level and its return at
        // the end.
        const GxPointer<GxDictionary> moved = level.getDictionaryExAt(kOiledRails).data();
        level.removeObject(moved.data());
        level.addObject(moved.data());
        last = level.count() - 1;
    });
    EXPECT_FALSE(research().isResearchActive());
    EXPECT_NE(research().getRobotTransferTime(), 3);
    // The completion follows the item to its new index, so it can't be bought a second time there.
    EXPECT_EQ(research().getStatusOfResearchOfCategory(kCar, last), ResearchManager::kCompleted);
}

TEST_F(ResearchTest, AllShippedResearchCanBeCompletedInOrder) {
    player().finishTutorial("lab");
    player().finishTutorial("research");
    for (const char* category : {kCar, ResearchManager::kFactoryResearch, ResearchManager::kShopResearch}) {
        for (const GxArray* level : GxForeach<GxArray>(RHDict(research().getAllResearchData()).getArray(category))) {
            // The index starts at 0 again for each level, because the last completion of a level
            // has moved the player on to the next.
            for (std::size_t index = 0; index < level->count(); ++index) {
                // One notification while something can be started, none while it runs. After the
                // very last item there is none either.
                EXPECT_EQ(research().getNotificationNumberForResearchMenu(), 1);
                research().startResearchCategory(category, static_cast<int>(index));
                EXPECT_EQ(research().getNotificationNumberForResearchMenu(), 0);
                research().completeCurrentResearch();
            }
        }
    }
    EXPECT_EQ(research().getNumberOfTotalCompleteResearch(), research().getNumberOfTotalResearch());
    EXPECT_EQ(research().getNotificationNumberForResearchMenu(), 0);
    EXPECT_EQ(research().getMaxWorkerPerCar(), 3); // The Pterodactyl waits for exactly that.
}

} // namespace
