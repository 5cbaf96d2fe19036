/*
 * Checks how a game reaches the disk and comes back, and what time away or published values do to
 * it. The tests change the player, let a saving pass write the groups that were marked, and then
 * restart the game or reload single files to compare what returns. A pass writes main files,
 * makeAllBackUp copies them, and loading turns to a copy when the main file is of no use. Passes
 * may still be writing when they return, so tests wait for writes, save as on exit or end the game
 * before they tamper with a document. Clock and uptime are simulated, which lets hours pass at
 * once and makes the credited amounts exact.
 */
#include "audio/GxAudio.h"
#include "ext/RHArray.h"
#include "files/GxFileUtils.h"
#include "files/GxPropertyListSerialization.h"
#include "platform/PlatformInterface.h"
#include "research/ResearchManager.h"
#include "research/WorkerCraftingManager.h"
#include "scene/GxDirector.h"
#include "storage/DiskDataManager.h"
#include "support/Frames.h"
#include "support/Jvm.h"
#include "support/PlayerFixture.h"
#include "support/TestProcess.h"
#include "support/TestServer.h"

#include <gmock/gmock.h>

#include <filesystem>
#include <map>
#include <regex>

using testing::ElementsAre;
using testing::IsEmpty;

namespace {

constexpr const char* kMainFile = "PlayerSaveData.dat";
// Eight hours are 28,800 seconds: 96 donut periods of 300 seconds and 16 fuel periods of 1800,
// enough to fill either from nothing.
constexpr double kNight = 8 * 3600;

class Saving : public PlayerFixture {
protected:
    /// The logged lines that end in the suffix, without it.
    std::vector<std::string> steps(const std::string& suffix) const {
        // Keeps the order of the log, so a test can compare the sequence of steps: "WorkerManager
        // begin" yields "WorkerManager" when asked for " begin".
        std::vector<std::string> names;
        for (const GxLogLine& line : log.lines()) {
            if (const std::size_t end = line.text.find(suffix); end != std::string::npos)
                names.push_back(line.text.substr(0, end));
        }
        return names;
    }

    // The experience point is required, because a player without experience is not written to the
    // main file.
    static void saveGameWithCoins(double coins) {
        player().setGeneralCoinValue(coins);
        player().addXp(1);
        player().saveAllData(false);
    }

    // Goes straight to the document without waiting for the game, so no save of the same file may
    // be under way when it is called.
    static void write(const std::string& name, const GxArray* list) {
        GxPropertyListSerialization::serializeToXML(list, document(name));
    }
};

// The first automatic save comes at the seventh second, so 6 seconds leave no file and 1 more
// does. What is set before it must survive the restart: 1200 + 345 = 1545 coins, while the 1000
// added afterwards are lost. The total earned is 345 because the starting coins don't count as
// earnings.
TEST_F(Saving, ANewGameIsSavedAfterSevenSecondsAndComesBackWhole) {
    EXPECT_EQ(player().getGeneralCashValue(), 10);
    EXPECT_EQ(player().getGeneralCoinValue(), 1200);
    EXPECT_EQ(player().getGeneralDonutValue(), 20);
    EXPECT_EQ(player().getGeneralFuelValue(), 10);
    EXPECT_EQ(player().getGeneralPlayerLevel(), 1);
    const int group = player().getRandomGroup();

    player().addCoins(345);
    player().addXp(150);
    player().finishTutorial("firstCar");
    player().addCarToBuild(3);
    player().getMysteryCardPool()->addObject(record({{"cardIndexWithinType", "78"}}).data());
    player().getPendingConstructionData()->setText("plot", "2");
    player().setRewardedVideosWatched(1);
    player().setRewardedVideosTimestamp(Jvm::kStartTime);
    player().setGeneralSoundIsOn(false);
    play(6);
    EXPECT_FALSE(saved(kMainFile));
    play(1);
    EXPECT_EQ(RHDict(saved(kMainFile)).getString("timeStamp"), "1717243207000");
    player().addCoins(1'000); // Too late for the save.
    // Copied because the restart replaces the player, and the look must be compared with what it
    // was before.
    const RHDict look = RHDict(player().getPlayerAvatarDic()).copy();

    restart();
    EXPECT_TRUE(GxPropertyListSerialization::toXML(player().getPlayerAvatarDic()) ==
                GxPropertyListSerialization::toXML(look.data()));
    EXPECT_EQ(player().getGeneralCoinValue(), 1545);
    EXPECT_EQ(player().getTotalCoinEarned(), 345);
    EXPECT_EQ(player().getGeneralXpValue(), 150);
    EXPECT_EQ(player().getGeneralPlayerLevel(), 2);
    EXPECT_EQ(player().getRandomGroup(), group);
    EXPECT_FALSE(player().getFileHackDetected());
    EXPECT_TRUE(player().isTutorialFinished("firstCar"));
    EXPECT_EQ(player().getCurrentCarTobuild(), 3);
    EXPECT_EQ(RHArray(player().getMysteryCardPool()).getDictionaryExAt(0).getInt("cardIndexWithinType"), 78);
    EXPECT_EQ(RHDict(player().getPendingConstructionData()).getInt("plot"), 2);
    EXPECT_EQ(player().getRewardedVideosWatched(), 1);
    EXPECT_EQ(player().getRewardedVideosTimestamp(), Jvm::kStartTime);
    EXPECT_EQ(GxAudio::get()->getEffectsVolume(), 0);
}

// Each kind of damage must lead to the 5000 coins of the backup. The main file is missing, empty,
// cut in half, without entries, or it parses but holds a list or "nan" for the coins, or lacks the
// experience entry altogether.
TEST_F(Saving, TheBackupStandsInForAMainFileThatIsOfNoUse) {
    saveGameWithCoins(5000);
    // Three minutes of play are enough for the game to make its own backup, which the assertion
    // confirms before any damage is done.
    play(180);
    ASSERT_TRUE(saved("PlayerSaveData.dat_back"));
    const std::string good = readFile(document(kMainFile));

    const auto withCoins = [](const std::string& value) {
        return "<plist><dict><key>generalXpValue</key><string>1</string><key>generalCoinValue</key>" + value +
               "</dict></plist>";
    };
    const std::optional<std::string> damages[] = {
        std::nullopt,
        "",
        good.substr(0, good.size() / 2),
        "<plist><dict/></plist>",
        withCoins("<array/>"),
        withCoins("<string>nan</string>"),
        "<plist><dict><key>generalCoinValue</key><string>0.5</string></dict></plist>"};
    for (const auto& damage : damages) {
        // The game has to be ended before the file is changed, or a later save could repair it and
        // hide the case.
        kill();
        if (damage)
            writeFile(document(kMainFile), *damage);
        else
            std::filesystem::remove(document(kMainFile));
        launch();
        EXPECT_EQ(player().getGeneralCoinValue(), 5000) << damage.value_or("missing");
    }
    EXPECT_EQ(log.count("'PlayerSaveData.dat' is missing or damaged: reading its backup"), 1);
}

// The main file has a list where the experience should be, which alone would send loading to the
// backup. As the backup can't be parsed either, the main file is used after all, with the fields
// that can be read.
TEST_F(Saving, OneDamagedFieldDoesNotCostTheGameWhenTheBackupIsUnreadable) {
    saveGameWithCoins(1);
    kill();
    writeFile(document(kMainFile), "<plist><dict><key>generalXpValue</key><array/>"
                                   "<key>generalCoinValue</key><string>777</string></dict></plist>");
    writeFile(document("PlayerSaveData.dat_back"), "<plist><di");
    launch();
    EXPECT_EQ(player().getGeneralCoinValue(), 777);
}

// Backups are only made after a new pass. The campaign file appears without one, so the second
// call copies nothing; after another pass the third call does. The main file is cut off by then,
// and its older backup with 1 coin has to stay.
TEST_F(Saving, BackupsFollowAPassAndNeverCopyADamagedFile) {
    saveGameWithCoins(1);
    player().makeAllBackUp();
    DiskDataManager::waitForWrites();
    writeFile(document("campaignData.dat"), "<plist><dict><key>a</key><string>1</string></dict></plist>");
    player().makeAllBackUp();
    EXPECT_FALSE(saved("campaignData.dat_back"));

    writeFile(document(kMainFile), "<plist><di");
    player().saveAllData(false);
    player().makeAllBackUp();
    EXPECT_TRUE(saved("campaignData.dat_back"));
    EXPECT_EQ(RHDict(saved("PlayerSaveData.dat_back")).getDouble("generalCoinValue"), 1);
}

// Whoever adds a save file must also add its name to getAllFileToSaveName, or this fails: each
// document found after an exit save has to be in that list.
TEST_F(Saving, EveryFileOfAPassIsOneThatBackupsAndTheCloudKnow) {
    saveGameWithCoins(1);
    player().saveAfterExit();
    for (const auto& file : std::filesystem::directory_iterator(document(""))) {
        EXPECT_THAT(player().getAllFileToSaveName(), testing::Contains(file.path().filename()));
    }
}

// If a table is absent, the game can't build what the table describes, and saving that emptiness
// would wipe out the player's progress. Each case first shows that the file is written while its
// table exists, then that it is left alone once the table is gone.
TEST_F(Saving, WhatAMissingTableDescribesIsNotSavedOver) {
    namespace fs = std::filesystem;
    const std::string resources = temporaryFolder() + "resources/";
    // The tables are deleted below, so the game is pointed to a private copy of the resources.
    fs::copy(resourceFolder(), resources, fs::copy_options::recursive | fs::copy_options::copy_symlinks);
    GxFileUtils::get()->setResourceRoot(resources);
    // Gives the research file something to hold, so that its case has progress to lose.
    ResearchManager::get()->startResearchCategory(ResearchManager::kCarResearch, 0);
    saveGameWithCoins(1);

    const std::pair<const char*, const char*> cases[] = {{"commercialShop.plist", "commercialLineToSave.dat"},
                                                         {"ResearchData.plist", "ResearchSaveData.dat"},
                                                         {"questData.plist", "QuestSaveData.dat"},
                                                         {"dino/GD_data/Dino_data.plist", "carToBuildPool.dat"}};
    for (const auto& [table, file] : cases) {
        // The document is removed just before the exit save, so finding it afterwards proves that
        // this save wrote it. `file` is captured by a copy of its own because C++17 lambdas can't
        // capture a structured binding directly. Tables removed in earlier rounds stay away, so
        // later cases run without them too.
        const auto isWrittenAfterAStart = [&, file = file] {
            restart();
            WorkerCraftingManager::get()->loadGameData();
            fs::remove(document(file));
            player().saveAfterExit();
            return fs::exists(document(file));
        };
        EXPECT_TRUE(isWrittenAfterAStart()) << table;
        fs::remove(resources + table);
        EXPECT_FALSE(isWrittenAfterAStart()) << table;
    }
    EXPECT_EQ(log.count("dereferencing null"), 0);
}

// Entries the tables don't know are left out of the game but carried through the next save. Of the
// two shops only model 0 is built, yet 999 is still the second record on disk, and the recipe
// "gone" keeps its start date as well.
TEST_F(Saving, WhatATableLacksStaysInItsSaveFile) {
    saveGameWithCoins(1);
    kill();
    write("commercialLineToSave.dat",
          GxArray::create({record({{"localModelIndex", "0"}}).data(), record({{"localModelIndex", "999"}}).data()}));
    GxPropertyListSerialization::serializeToXML(record({{"currentRecipeKey", "gone"}, {"startDate", "5"}}),
                                                document("RecipeSave.dat"));
    WorkerCraftingManager::get()->loadGameData();
    launch();
    EXPECT_EQ(player().getCommercialShopLine()->count(), 1u);
    player().saveAfterExit();
    const RHArray shops = DiskDataManager::loadArrayOrBackup("commercialLineToSave.dat");
    EXPECT_EQ(shops.getDictionaryExAt(1).getInt("localModelIndex"), 999);
    EXPECT_EQ(RHDict(saved("RecipeSave.dat")).getString("currentRecipeKey"), "gone");
    EXPECT_EQ(RHDict(saved("RecipeSave.dat")).getString("startDate"), "5");
}

// Inserting a list before each text leaves files that still parse but no longer say what was
// saved. A start must notice this in every file except the main one, which is left out here, and
// use the backups instead.
TEST_F(Saving, EveryFileThatReadsButWasChangedComesFromItsBackup) {
    player().addCarToBuild(2);
    player().getMysteryCardPool()->addObject(record({{"cardIndexWithinType", "78"}}).data());
    player().getPendingConstructionData()->setText("plot", "2");
    saveGameWithCoins(1);
    player().saveAfterExit();
    const auto savesAfterAStart = [] {
        std::map<std::string, std::string> files;
        restart();
        player().saveAfterExit();
        for (const std::string& name : player().getAllFileToSaveName())
            files[name] = readFile(document(name));
        return files;
    };
    // One round of starting and saving comes first and its result is dropped, so that the next,
    // used as the measure, starts from files that a start has already been through.
    savesAfterAStart();
    const auto good = savesAfterAStart();
    player().makeAllBackUp();
    DiskDataManager::waitForWrites();
    for (const auto& [name, content] : good) {
        if (name != kMainFile && !content.empty())
            writeFile(document(name), std::regex_replace(content, std::regex("<string>"), "<array/><string>"));
    }
    EXPECT_EQ(savesAfterAStart(), good);
}

// Cash changes don't write at once; the save waits for the next frame. The purse on disk therefore
// stays at 10 cash and 1 coin during the deal, and then jumps to 10 - 3 + 1 = 8 and 501 together.
// A half-finished deal on disk would give or take money after a crash.
TEST_F(Saving, CashNeverReachesTheDiskInTheMiddleOfADeal) {
    saveGameWithCoins(1);
    const auto purse = [] {
        const RHDict save = saved(kMainFile);
        return std::pair(save.getInt("generalCashValue"), save.getInt("generalCoinValue"));
    };
    player().substractCash(3);
    player().addCash(1);
    EXPECT_EQ(purse(), std::pair(10, 1));
    player().addCoins(500);
    player().setPauseActions(true); // As when the price was a race's stake.
    // One frame is enough, even with actions paused, although an ordinary pass would wait for the
    // pause to end.
    GxDirector::get()->stepFrame();
    EXPECT_EQ(purse(), std::pair(8, 501));
}

// Only the main file depends on experience; the pending constructions are written regardless.
// saveFileExist goes by the main file, so such a game still counts as having no save.
TEST_F(Saving, APlayerWithoutExperienceIsNotWritten) {
    player().addCoins(5);
    player().saveAfterExit();
    EXPECT_FALSE(saved(kMainFile));
    EXPECT_TRUE(saved("pendingConstructionData.dat"));
    EXPECT_FALSE(player().saveFileExist());
}

// Writing a group clears its mark, which is why each second pass adds nothing to the log. The
// order is fixed by the pass and not by the marking: the workers are marked after the gacha but
// written before it.
TEST_F(Saving, APassWritesTheMarkedGroupsInOrder) {
    player().saveAllData(false);
    EXPECT_THAT(steps(" begin"), IsEmpty());

    player().setShallSaveGachaData(true);
    player().setShallSaveWorkerData(true);
    player().saveAllData(false);
    player().saveAllData(false);
    EXPECT_THAT(steps(" begin"), ElementsAre("WorkerManager", "saveWorkerLine", "GachaManager"));

    // Forgets the earlier steps so that the list below holds the full pass alone.
    log.clear();
    player().shallSaveAllDataTurnOn();
    player().saveAllData(false);
    player().saveAllData(false);
    EXPECT_THAT(steps(" begin"),
                ElementsAre("saveCommercialLine", "savePlayerData", "saveMysteryCardPool", "saveQualityPool",
                            "saveFriendsWorkerPool", "saveProductionLine", "CarLockManager", "WorkerManager",
                            "saveWorkerLine", "BrandManager", "ReputationManager", "DemandManager", "RacingManager",
                            "EventManager", "QuestManager", "CampaignManager", "ResearchManager", "GameManager",
                            "SocialManager", "Outbox", "saveTutorialData", "GachaManager", "RecipeManager"));
}

// resetData returns the player to the starting values and to not being loaded, so the 1 coin
// afterwards can only come from the file. The event mark is set before loading to show that
// loading clears it; otherwise a fresh load would at once ask to be saved.
TEST_F(Saving, LoadingRestoresResearchFirstAndLeavesNothingMarked) {
    saveGameWithCoins(1);
    player().resetData();
    EXPECT_EQ(player().getGeneralXpValue(), 0);
    EXPECT_EQ(player().getGeneralCoinValue(), 1200);
    EXPECT_FALSE(player().isPlayerLoaded());

    player().setShallSaveEventData(true);
    player().loadAllData();
    EXPECT_THAT(steps(" Data Succeed"),
                ElementsAre("LoadResearchManager", "LoadPlayer", "BrandManager", "loadCommercialLine",
                            "loadWorkerRevealPool", "loadWorkerLine", "CarLockManager", "RacingManager",
                            "DemandManager", "WorkerCraftingManager", "EventManager", "ReputationManager",
                            "WorkerManager", "CampaignManager", "sharedQuestManager", "productionLine", "SocialManager",
                            "GachaManager"));
    EXPECT_EQ(player().getGeneralCoinValue(), 1);
    EXPECT_FALSE(player().isShallSaveEventData());
}

// Both holds keep a pass back for 15 seconds, well beyond the usual 7, and a tutorial stops even a
// forced one. The request isn't forgotten: after the release a full pass follows within 7 seconds.
// The two rounds add 5 cash each, so the file ends with 20.
TEST_F(Saving, ARequestForEverythingOutlastsATutorialOrAPause) {
    play(2); // The first download logs its beginning too.
    player().addXp(1);
    for (const auto hold : {&Player::setRunningTutorial, &Player::setPauseActions}) {
        log.clear();
        (player().*hold)(true);
        player().addCash(5);
        play(15);
        if (player().isRunningTutorial()) // As when a crafting ends under it.
            player().saveAllData(/*force*/ true);
        EXPECT_THAT(steps(" begin"), IsEmpty());
        (player().*hold)(false);
        play(7);
        // The recipes are the last group of a full pass, so one such line means that exactly one
        // pass ran to its end.
        EXPECT_EQ(log.count("RecipeManager begin"), 1);
    }
    EXPECT_EQ(RHDict(saved(kMainFile)).getInt("generalCashValue"), 20);
}

// An exit save ignores a tutorial or a pause, but needs both a loaded player and a completed
// start. Each of the two flags is cleared alone, to show that either one is enough to stop it.
TEST_F(Saving, TheExitSaveIsOnDiskAtOnceButNeedsAStartedGame) {
    player().addXp(1);
    player().setRunningTutorial(true);
    player().setPauseActions(true);
    for (const auto ready : {&Player::setPlayerLoaded, &Player::setStartUpComplete}) {
        (player().*ready)(false);
        player().saveAfterExit();
        (player().*ready)(true);
    }
    EXPECT_THAT(steps(" begin"), IsEmpty());

    player().saveAfterExit();
    // Read without waiting for writes, since the application may be gone as soon as the exit save
    // returns.
    EXPECT_THAT(readFile(document(kMainFile)), testing::HasSubstr("generalXpValue"));
    EXPECT_TRUE(player().isRunningTutorial());
}

TEST_F(Saving, AFailedWriteIsMadeUpForByTheNextPass) {
    // A folder that isn't empty can't be replaced by a file, so the save fails until the folder is
    // removed. The next pass must then write the 77 coins although nothing has changed since.
    std::filesystem::create_directories(document(kMainFile) + "/in the way");
    saveGameWithCoins(77);
    DiskDataManager::waitForWrites();
    std::filesystem::remove_all(document(kMainFile));
    play(7);
    EXPECT_EQ(RHDict(saved(kMainFile)).getDouble("generalCoinValue"), 77);
}

// The main file and the pending constructions are saved as one unit. When the second can't be
// written, the first must keep its old content, hence still 1 coin; the following pass brings the
// 2.
TEST_F(Saving, FilesThatBelongTogetherGoInTogetherOutsideThePassToo) {
    saveGameWithCoins(1);
    DiskDataManager::waitForWrites();
    // On Linux every write to this device fails as if the disk were full, and the link leads the
    // temporary file there.
    std::filesystem::create_symlink("/dev/full", document("pendingConstructionData.dat_temp"));
    player().setGeneralCoinValue(2);
    player().savePlayerData();
    EXPECT_EQ(RHDict(saved(kMainFile)).getDouble("generalCoinValue"), 1);
    player().saveAllData(false);
    EXPECT_EQ(RHDict(saved(kMainFile)).getDouble("generalCoinValue"), 2);
}

// Changes in force are added up: 5 + 0 + 3 = 8 after 50 seconds. At 100 seconds the first runs
// out; the reading that meets this gives 0, and the next gives the 3 that remains. Durations go on
// counting across a restart.
TEST_F(Saving, QualityChangesAreSavedUntilTheyExpire) {
    for (const auto& [change, seconds] : {std::pair{"5", "100"}, {"0", "900"}, {"3", "900"}}) {
        const RHDict consequence = RHDict::create();
        consequence.setDictionary("quality", record({{"qualityChange", change}, {"qualityChangeDuration", seconds}}));
        player().applyConsequenceOnQuality(consequence);
    }
    saveGameWithCoins(1);
    restart(50);
    EXPECT_EQ(player().getCurrentQualityFactor(), 8);
    Jvm::advance(50);
    EXPECT_EQ(player().getCurrentQualityFactor(), 0);
    EXPECT_EQ(player().getCurrentQualityFactor(), 3);
    restart(10);
    EXPECT_EQ(player().getCurrentQualityFactor(), 3);
}

// An empty queue is a valid save and must not be taken for damage, or a car already taken would
// return from the backup. The card file is cut off and does need its backup.
TEST_F(Saving, ADamagedListComesFromItsBackupButAnEmptiedQueueStaysEmpty) {
    player().addCarToBuild(2);
    player().getMysteryCardPool()->addObject(RHDict::create());
    saveGameWithCoins(1);
    player().makeAllBackUp();
    DiskDataManager::waitForWrites();
    // Reading takes the car off the queue, so the first call returns 2 and the next gets 1, the
    // answer of an empty queue. The save between them stores the emptied queue while the backup
    // still has the car.
    EXPECT_EQ(player().getCurrentCarTobuild(), 2);
    player().saveAllData(false);
    EXPECT_EQ(player().getCurrentCarTobuild(), 1);
    kill();
    writeFile(document("mysteryCardPool.dat"), "<plist><dict><key>arr");
    launch();
    EXPECT_FALSE(player().hasAnyCarToBuild());
    EXPECT_EQ(player().getMysteryCardPool()->count(), 1u);
}

// Two saved slots give a line of two: 0 is a free slot, and slot 2 lies beyond the line and so
// isn't free. The unknown 9999 is turned into "0" in the line to be saved as well.
TEST_F(Saving, TheProductionLineIsRebuiltFromItsSavedSlots) {
    write("productionLineToSave.dat", GxArray::create({record({{"carToBuild", "2"}}).data()}));
    player().loadProdutionLine();
    EXPECT_TRUE(player().getProductionLineToSave()->isEmpty());

    write("productionLineToSave.dat",
          GxArray::create({record({{"carToBuild", "0"}}).data(), record({{"carToBuild", "9999"}}).data()}));
    player().loadProdutionLine();
    EXPECT_TRUE(player().isProductionLineFree(0));
    EXPECT_TRUE(player().isProductionLineFree(1)); // No such species: its slot is free again.
    EXPECT_FALSE(player().isProductionLineFree(2));
    EXPECT_EQ(RHArray(player().getProductionLineToSave()).getDictionaryExAt(1).getString("carToBuild"), "0");
}

// A line that has its rows but no worker in any of them counts as lost, so the backup with "Old"
// is loaded. A main file with a worker wins over the backup, as "New" shows.
TEST_F(Saving, AWorkerLineWithoutWorkersGivesWayToItsBackup) {
    const auto lineWith = [](const char* name) {
        return GxArray::create({GxArray::create(), GxArray::create({record({{"name", name}}).data()})});
    };
    const auto loadedName = [] {
        player().loadWorkerLine();
        return RHArray(RHArray(player().getWorkerLine()).getArrayAt(1)).getDictionaryExAt(0).getString("name");
    };
    write("workerLine.dat_back", lineWith("Old"));
    write("workerLine.dat", lineWith("New"));
    EXPECT_EQ(loadedName(), "New");
    write("workerLine.dat", GxArray::create({GxArray::create(), GxArray::create()}));
    EXPECT_EQ(loadedName(), "Old");

    player().saveAllData(false);
    player().makeAllBackUp();
    EXPECT_EQ(loadedName(), "Old") << "the empty line must not have become the backup";
}

// Code that looks up a model's row relies on finding a list there. Loading must supply the rows
// when the file has none, and also when a text stands where row 0 should be.
TEST_F(Saving, EveryModelHasItsRowAfterADamagedWorkerLine) {
    GxArray* damagedLines[] = {GxArray::create(), GxArray::create({GxString::create("x"), GxArray::create()})};
    for (GxArray* line : damagedLines) {
        write("workerLine.dat", line);
        player().loadWorkerLine();
        for (const int model : {0, 1, 2})
            EXPECT_FALSE(RHArray(RHArray(player().getWorkerLine()).getArrayAt(model)).isNull()) << model;
    }
}

// Donuts return one every 300 seconds up to 30 and fuel one every 1800 seconds up to 10. Bought
// amounts are part of the total but raise the maximum. The experience point lets the saves take
// place.
class TimeAway : public PlayerFixture {
protected:
    TimeAway() { player().addXp(1); }

    static int donuts() { return player().getGeneralDonutValue(); }
    static int fuel() { return player().getGeneralFuelValue(); }

    // The bought part is contained in the total: own(20, 15) means 5 free donuts and 15 bought
    // ones.
    static void own(int total, int bought) {
        player().setGeneralDonutValue(total);
        player().setPayingDonuts(bought);
    }

    // The save comes first because the time away is counted from it; restoring then credits what
    // has passed since.
    static void goToBackgroundFor(double seconds) {
        player().saveAfterExit();
        Jvm::advance(seconds);
        player().restoreDonutAfterNimb();
    }

    // Moves the clock while the game runs, then lets three frames pass so that the game can notice
    // it.
    static void setClock(const std::string& change) {
        play(1);
        Jvm::advance(1);
        Jvm::command("clock " + change);
        stepFrames(3);
    }
};

// The first donut comes at 300 seconds exactly, and 1500 more bring five others. The 1800 seconds
// in total return one fuel, from 6 to 7. The restart must not credit the same time again.
TEST_F(TimeAway, DonutsRunOutAndOneComesEveryFiveMinutes) {
    EXPECT_TRUE(player().substractDonuts(20));
    EXPECT_FALSE(player().substractDonuts(1));
    player().substractFuel(4);
    play(299);
    EXPECT_EQ(donuts(), 0);
    play(1);
    EXPECT_EQ(donuts(), 1);
    play(1500);
    EXPECT_EQ(donuts(), 6);
    EXPECT_EQ(fuel(), 7);
    play(7);
    restart();
    EXPECT_EQ(donuts(), 6);
    EXPECT_EQ(fuel(), 7);
}

// In an hour 12 donuts and 2 fuel return, so 5 becomes 17 and 3 becomes 5. Overnight the maximum
// applies, raised by what was bought: 30 + 15 = 45. The last case, 1e13 seconds, would give over
// 33 billion donuts, more than an int can hold, and must still stop at 30.
TEST_F(TimeAway, IsCreditedOnceWhetherTheGameWasClosedOrInTheBackground) {
    const struct {
        int donuts, bought, fuel, boughtFuel;
        double seconds;
        int donutsAfter, fuelAfter;
    } cases[] = {
        {5, 0, 3, 0, 1000, 8, 3},
        {5, 0, 3, 0, 3600, 17, 5},
        {0, 0, 0, 0, 3600, 12, 2},
        {5, 0, 3, 0, kNight, 30, 10},
        // What was bought comes on top of the maximum.
        {20, 15, 8, 4, 3600, 32, 10},
        {20, 15, 8, 4, kNight, 45, 14},
        {20, 5, 5, 2, 3600, 32, 7},
        {20, 5, 5, 2, kNight, 35, 12},
        {40, 40, 3, 0, kNight, 70, 10},
        {5, 0, 3, 0, 1e13, 30, 10},
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(&c - cases);
        const auto ownAndSave = [&] {
            own(c.donuts, c.bought);
            player().setGeneralFuelValue(c.fuel);
            player().setPayingFuel(c.boughtFuel);
            player().saveAfterExit();
        };
        const std::pair expected(c.donutsAfter, c.fuelAfter);
        ownAndSave();
        restart(c.seconds);
        EXPECT_EQ(std::pair(donuts(), fuel()), expected) << "closed";
        // No time passes before this second start, so the credit must be neither lost nor given
        // twice. Afterwards the same amounts are set up again for the background.
        restart();
        EXPECT_EQ(std::pair(donuts(), fuel()), expected) << "killed before its first save";
        ownAndSave();
        goToBackgroundFor(c.seconds);
        EXPECT_EQ(std::pair(donuts(), fuel()), expected) << "in the background";
    }
}

// loadPlayerData alone credits donuts but no fuel, and stops at 30 without room for bought ones:
// 20 with 5 bought becomes 30, where a full start gives 35. A total already above 30 isn't cut,
// and the result doesn't fall below the bought amount.
TEST_F(TimeAway, LoadingAloneStopsAtTheMaximumAndKeepsWhatWasBought) {
    for (const auto& [total, bought, loaded] : {std::tuple{20, 5, 30}, {40, 40, 40}, {10, 25, 25}}) {
        own(total, bought);
        player().setGeneralFuelValue(0);
        player().saveAfterExit();
        Jvm::advance(kNight);
        player().loadPlayerData();
        EXPECT_EQ(std::pair(donuts(), fuel()), std::pair(loaded, 0));
    }
}

// 600 seconds closed give 2 donuts and 900 in the background 3 more, so 5 becomes 10. Restoring
// again at the same moment adds nothing. With 7 bought, a night fills up to 30 + 7 = 37.
TEST_F(TimeAway, IsCreditedOnceOnComingBackFromTheBackground) {
    own(5, 0);
    player().saveAfterExit();
    restart(600);
    goToBackgroundFor(900);
    EXPECT_EQ(donuts(), 10);
    player().restoreDonutAfterNimb();
    EXPECT_EQ(donuts(), 10);

    player().addPayingDonuts(7);
    goToBackgroundFor(kNight);
    EXPECT_EQ(donuts(), 37);
}

// Time that seems to run backwards counts as none, both at a start and on return from the
// background. After that the new clock is the measure, so 600 seconds give 2 donuts again.
TEST_F(TimeAway, AClockSetBackTakesNothingAway) {
    player().substractFuel(5);
    player().saveAfterExit();
    kill();
    Jvm::advance(10);
    Jvm::setTime(Jvm::kStartTime - kNight);
    launch();
    EXPECT_EQ(donuts(), 20);
    EXPECT_EQ(fuel(), 5);

    player().saveAfterExit();
    Jvm::setTime(Jvm::kStartTime - 2 * kNight);
    player().restoreDonutAfterNimb();
    EXPECT_EQ(donuts(), 20);
    goToBackgroundFor(600);
    EXPECT_EQ(donuts(), 22);
}

// A jump of 150 seconds is tolerated and 151 is not. Both are checked but only the second fails,
// and the loss is the free part: 24 donuts fall to the 4 bought, 12 fuel to 2.
TEST_F(TimeAway, AClockSetForwardCostsTheFreePart) {
    player().addPayingDonuts(4);
    player().addPayingFuel(2);
    setClock("+150");
    EXPECT_EQ(donuts(), 24);
    setClock("+151");
    EXPECT_EQ(log.count("CHECK BOOT TIME"), 2);
    EXPECT_EQ(log.count("TIME_CHEAT_FAILED"), 1);
    EXPECT_TRUE(player().isCheated());
    EXPECT_TRUE(player().isTimeCheatDetected());
    EXPECT_TRUE(player().isSkipNextZombieAttack());
    play(7);
    restart();
    EXPECT_EQ(donuts(), 4);
    EXPECT_EQ(fuel(), 2);
}

// The clock gains eight hours each time, and the uptime shows whether the gain can be doubted. If
// it grew by less than 7200 seconds, the jump costs the free donuts. From 7200 on, or when the
// uptime is lower than before because the device restarted, the time is credited up to 30.
TEST_F(TimeAway, AClockMovedWhileTheGameWasClosedIsJudgedOnlyWhenItCanBe) {
    const struct {
        const char* what;
        double uptimeChange;
        int donutsAfter;
    } cases[] = {{"soon after", 7199, 0}, {"two hours later", 7200, 30}, {"after a reboot", -100, 30}};
    for (const auto& c : cases) {
        own(5, 0);
        player().saveAfterExit();
        kill();
        Jvm::setUptime(PlatformInterface::getSystemUptime() + c.uptimeChange);
        Jvm::setTime(PlatformInterface::getCurrentTime() + kNight);
        launch();
        EXPECT_EQ(donuts(), c.donutsAfter) << c.what;
    }
}

// The order matters, as a suspended check and an update each excuse one jump only. With the
// monster off the jump is still detected but costs nothing, as the 20 donuts after the next step
// show. The last jump has no excuse left.
TEST_F(TimeAway, ThePenaltyCanBeWaived) {
    player().setBootCheckSuspended(true);
    setClock("+900");
    EXPECT_FALSE(player().isTimeCheatDetected()) << "once after loading another factory";

    player().setTimeMonsterIsOn(false);
    setClock("+900");
    EXPECT_TRUE(player().isTimeCheatDetected());
    player().setTimeMonsterIsOn(true);

    player().setUpdated(true);
    setClock("+900");
    EXPECT_EQ(donuts(), 20);
    setClock("+900");
    EXPECT_EQ(donuts(), 0);
}

class Tuning : public PlayerFixture {
protected:
    // Stands in for values kept from an earlier download; they are read at a start and by
    // initGameValueFromServerData.
    static void keep(const RHDict& values) {
        GxPropertyListSerialization::serializeToXML(values.data(), document("gameValue.dat"));
    }
};

// A zero is refused where it would make no sense and a usable value stands instead: "fbcr" gives
// 5, "spc" 45 and the interval 30. For "freeDonutsPerShare" zero is a valid choice. Whole numbers
// drop their fraction, so 2.9 becomes 2.
TEST_F(Tuning, KeptValuesApplyAtEveryStart) {
    const RHDict values = record({{"fti", "7"},
                                  {"fbcr", "0"},
                                  {"mdl", "12"},
                                  {"freeDonutsPerShare", "0"},
                                  {"acs", "false"},
                                  {"deathCost", "9"},
                                  {"spc", "0"},
                                  {"confirmationDelay", "2.9"},
                                  {"fuseXPFactor", "0.25"}});
    values.setDictionary("treshold", record({{"b", "0"}, {"c", "40"}, {"like", "3"}}));
    values.setDictionary("InterstitialParameters", record({{"intervalInSeconds", "0"}}));
    values.setDictionary("RewardedVideoParameters",
                         record({{"intervalInSeconds", "60"}, {"rewardedVideosPerInterval", "4"}}));
    values.setDictionary("CashData", record({{"from", "server"}}));
    values.setDictionary("FuelData", record({{"from", "server"}}));
    keep(values);
    restart();

    EXPECT_EQ(player().getFriendsToInvite(), 7);
    EXPECT_EQ(player().getFacebookConnectReward(), 5);
    EXPECT_EQ(player().getMinDungeonLevel(), 12);
    EXPECT_EQ(player().getFreeDonutsPerShare(), 0);
    EXPECT_FALSE(player().isAntiCheatSystemIsOn());
    EXPECT_TRUE(player().isTimeMonsterIsOn());
    EXPECT_EQ(player().getDeathCost(), 9);
    EXPECT_EQ(player().getSecondPerCashToSpeedUpCar(), 45);
    EXPECT_EQ(player().getConfirmationDelay(), 2);
    EXPECT_EQ(player().getFuseXPFactor(), 0.25f);
    EXPECT_EQ(player().getDonutsOfferTreshold(), 15);
    EXPECT_EQ(player().getDoubleComboOfferTreshold(), 40);
    EXPECT_EQ(player().getLikeOnFacebookTutorial(), 3);
    EXPECT_EQ(player().getInterstitialVideosInterval(), 30);
    EXPECT_EQ(player().getInterstitialMaxDailyQuota(), 0);
    EXPECT_EQ(player().getRewardedMaxVideosPerInterval(), 4);
    EXPECT_EQ(RHDict(player().getCashFileData()).getString("from"), "server");
    EXPECT_EQ(DiskDataManager::get()->getFuelData().getString("from"), "server");

    player().setRewardedVideosWatched(4);
    player().setRewardedVideosTimestamp(PlatformInterface::getCurrentTime());
    // The count of watched videos holds for the whole interval of 60 seconds and returns to zero
    // when it is over, not a second earlier.
    play(59);
    EXPECT_EQ(player().getRewardedVideosWatched(), 4);
    play(1);
    EXPECT_EQ(player().getRewardedVideosWatched(), 0);
}

// Once the kept values no longer contain a table, the shipped one must return, after a new start
// as well as in a running game. The "from" entry exists only in the published tables and so tells
// the two apart.
TEST_F(Tuning, ATableThatIsNotPublishedAnyMoreGivesWayToTheShippedOne) {
    const auto comesFromServer = [] {
        DiskDataManager& disk = *DiskDataManager::get();
        std::vector<bool> answers;
        for (const RHDict& table : {RHDict(player().getCashFileData()), disk.getFuelData(), disk.getTreasureData()})
            answers.push_back(table.hasObject("from"));
        return answers;
    };
    const RHDict weekend = RHDict::create();
    for (const char* table : {"CashData", "FuelData", "ChestData"})
        weekend.setDictionary(table, record({{"from", "server"}}));
    for (const bool startsAnew : {true, false}) {
        keep(weekend);
        restart();
        EXPECT_THAT(comesFromServer(), testing::Each(true));
        keep(record({{"mdl", "12"}}));
        if (startsAnew)
            restart();
        else
            player().initGameValueFromServerData();
        EXPECT_THAT(comesFromServer(), testing::Each(false));
        // Rules out that the table without "from" is simply an empty one.
        EXPECT_GT(RHDict(player().getCashFileData()).count(), 0);
        restart();
        EXPECT_THAT(comesFromServer(), testing::Each(false));
    }
}

// Values may be applied repeatedly, so this must neither add a second timer nor restart a running
// one. 300 seconds at 60 each give 5 donuts. Had the call at second 50 restarted the timer, only
// four would have come by then. The negative fuel period isn't used, so fuel stays at 5.
TEST_F(Tuning, NewPeriodsReplaceTheTimers) {
    keep(record({{"secondsForFreeDonuts", "60"}, {"secondForFreeFuel", "-5"}, {"savedata_interval", "2"}}));
    player().initGameValueFromServerData();
    player().initGameValueFromServerData();
    player().substractFuel(5);
    play(2);
    EXPECT_EQ(log.count("savePlayerData begin"), 1);
    play(48);
    player().initGameValueFromServerData(); // The next donut isn't put off.
    play(250);
    EXPECT_EQ(player().getGeneralDonutValue(), 25);
    EXPECT_EQ(player().getGeneralFuelValue(), 5);
}

/// The server's folders are listed once, at the launch, so the file has to be there before.
class PublishedTuning : public Tuning {
public:
    // Runs once before the first test of the suite, and thus before the fixture launches the game.
    static void SetUpTestSuite() {
        TestServer::start();
        TestServer::put("gamedata/general/GameValue.plist",
                        GxPropertyListSerialization::toXML(record({{"deathCost", "33"}}).data()));
    }
};

TEST_F(PublishedTuning, ADownloadReplacesTheKeptValuesAndAFailedOneDoesNot) {
    player().loadAsynchronousGameValueFromServer();
    ASSERT_TRUE(stepUntil([] { return player().getDeathCost() == 33; }));

    // An answer that can't be read as a list must not replace the good file; the restart proves
    // that 33 is still the kept value and not just the one in memory.
    TestServer::put("gamedata/general/GameValue.plist", "no list");
    player().loadAsynchronousGameValueFromServer();
    ASSERT_TRUE(stepUntil([&] { return log.count("Can't save GameValue using AssetsManager") == 1; }));
    restart();
    EXPECT_EQ(player().getDeathCost(), 33);
}

} // namespace
