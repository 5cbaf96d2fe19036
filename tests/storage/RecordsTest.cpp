/*
 * Tests how the player, car, demand, brand, campaign and GUI records write themselves to a
 * dictionary and read themselves back. Typically savedFrom() fills a new dictionary, the test
 * changes it, and a record loads from it. The tests fix the key names, the defaults for missing
 * keys, the checksum under "uh" that reveals edited amounts, and the sharing of containers with
 * the dictionary. Campaign saving and the sound setting also depend on the global Player, so that
 * state must be set before a record is saved or loaded.
 */
#include "ext/RHDict.h"
#include "ext/StringUtils.h"
#include "player/Player.h"
#include "storage/BrandManagerRecord.h"
#include "storage/CampaignManagerRecord.h"
#include "storage/CarDataRecord.h"
#include "storage/DemandManagerRecord.h"
#include "storage/GuiStateRecord.h"
#include "support/Jvm.h"
#include "support/LogCapture.h"

#include <gtest/gtest.h>

#include <climits>
#include <cmath>

namespace {

RHDict savedFrom(const ISerializableRecord& record) {
    const RHDict dictionary = RHDict::create();
    record.saveDataTo(dictionary);
    return dictionary;
}

class Records : public testing::Test {
protected:
    Records() {
        Jvm::start();
        Player::initInstance<Player>();
        // Must not be zero: at zero experience CampaignManagerRecord writes no keys, and its round
        // trips would stop at hasObject().
        Player::get()->setGeneralXpValue(1);
    }

    /// Every key alone must come back, and must show up under no other key.
    template <class Record>
    static void expectKeysToRoundTrip(const std::string& keys, const std::string& value) {
        for (const std::string& key : StringUtils::split(keys, ' ')) {
            const RHDict file = savedFrom(Record());
            // A default record must already write the key, so a name misspelt in the lists below
            // fails here.
            ASSERT_TRUE(file.hasObject(key)) << key;
            file.setString(key, value);
            // The checksum still belongs to the default amounts. Left in, it would make a changed
            // amount count as an edit and set fileHackDetected, which the comparison below would
            // show as a second difference.
            file.removeKeys({"uh"});
            Record record;
            record.loadDataFrom(file);
            const RHDict saved = savedFrom(record);
            // Going through all keys, not just the changed one, catches a value that is loaded
            // into another key's field.
            for (const std::string& other : file.getAllKeys())
                EXPECT_EQ(saved.getString(other), file.getString(other)) << other << " after setting " << key;
        }
    }

    LogCapture log;
};

// These keys are in the players' files: none may be renamed or change its type.
TEST_F(Records, ReadAndWriteTheKeysOfExistingSaves) {
    // The value is INT_MIN, so a field that loses the sign or is narrower than 32 bits fails.
    expectKeysToRoundTrip<PlayerDataRecord>(
        "jackpotValue lastDayOfGiftSent numberOfGiftSendToday currentDayOfMonth numberOfRace dollarSpent "
        "numberOfReferee mysteryCardBought raceWithStrangerWon payingDonuts payingFuel pendingAwardedCash "
        "pendingSpentCash generalPlayerLevel badgeCount numberOfPlayDays profilePictureType randomGroup "
        "generalCashValue generalXpValue generalDonutValue generalFuelValue",
        "-2147483648");
    // The comparison is by text, so six decimals must be written. A float could not hold this
    // value: near 1.7 billion its steps are 128 wide.
    expectKeysToRoundTrip<PlayerDataRecord>(
        "firstTimeOfPlay lastTimeOfPlay lastUptime lastTimeDifference lastTimeOfPay "
        "lastTimeRewarded generalCoinValue totalCoinEarned",
        "1717243200.123456");
    expectKeysToRoundTrip<PlayerDataRecord>(
        "fileHackDetected facebookRequestEnabled canDisplayADonutsPrompt canDisplayAGetFreeCash tutorialIsOn "
        "hasRaceFor1Cash hasRaceFor2Cash shallConnectToFacebook shallConnectToPlaynet generalSoundIsOn "
        "generalNotificationIsOn bl bc",
        "1");
    expectKeysToRoundTrip<PlayerDataRecord>(
        "specialOffer language referalUserId acquisitionNetwork acquisitionCampaign "
        "acquisitionAdGroup acquisitionCreative",
        "é & x");
    expectKeysToRoundTrip<CarDataRecord>("carToBuild carBuildingStep paintColorIndex slotStatus", "7");
    // A half, like the quarter used for currentDemand, is exact in binary, so the text comes back
    // unchanged even from a float.
    expectKeysToRoundTrip<CarDataRecord>("curQuality currentWorkingPoint requiredWorkingPoint carNodeY", "-12.500000");
    expectKeysToRoundTrip<CarDataRecord>("waitToMove goToParking isFinishBuilding", "1");
    expectKeysToRoundTrip<DemandManagerRecord>("generalDemand", "7");
    expectKeysToRoundTrip<DemandManagerRecord>("currentDemand", "0.250000");
    expectKeysToRoundTrip<BrandManagerRecord>("currentMonth", "7");
    expectKeysToRoundTrip<CampaignManagerRecord>("currentCampaignId currentStage", "7");
    expectKeysToRoundTrip<CampaignManagerRecord>("isCampaignPaused automaticPause isFinalGoalAchieved", "1");
    expectKeysToRoundTrip<GuiStateRecord>("isInMenuLevel", "7");
}

TEST_F(Records, APlayerSaveWithoutKeysGivesTheDefaults) {
    // An empty dictionary and a null pointer must have the same effect on a load.
    for (GxDictionary* file : {GxDictionary::create(), static_cast<GxDictionary*>(nullptr)}) {
        PlayerDataRecord record;
        record.setRandomGroup(42);
        record.setGeneralCashValue(5);
        record.saveDataTo(nullptr);
        record.loadDataFrom(file);
        // The random group survives a load without its key, while the cash set to 5 falls back to
        // 0.
        EXPECT_EQ(record.getRandomGroup(), 42);
        EXPECT_EQ(record.getGeneralCashValue(), 0);
        EXPECT_EQ(record.getFirstTimeOfPlay(), Jvm::kStartTime);
        EXPECT_TRUE(record.getFacebookRequestEnabled());
        EXPECT_TRUE(record.shallConnectToGamePlatform());
        EXPECT_FALSE(record.getFileHackDetected());
    }
}

TEST_F(Records, CoinsThatAreNoAmountLoadAsNone) {
    // 1e999 is beyond the range of a double, so it stands for a number that overflows while being
    // parsed.
    for (const char* coins : {"nan", "inf", "-inf", "1e999"}) {
        const RHDict file = savedFrom(PlayerDataRecord());
        file.setString("generalCoinValue", coins);
        PlayerDataRecord record;
        record.loadDataFrom(file);
        EXPECT_EQ(record.getGeneralCoinValue(), 0) << coins;
    }
}

TEST_F(Records, TheCheatSwitchLoadsTheSoundAsOff) {
    PlayerDataRecord record;
    record.setGeneralSoundIsOn(true);
    Player::get()->setCheatOn(true);
    // The sound was on before this line, so the false read afterwards can only come from saving
    // and loading with the switch set.
    record.loadDataFrom(savedFrom(record));
    EXPECT_FALSE(record.generalSoundIsOn());
}

TEST_F(Records, AnEditedSaveIsReportedOnceAndStaysMarked) {
    for (const char* key :
         {"generalCoinValue", "generalCashValue", "generalXpValue", "generalDonutValue", "generalPlayerLevel"}) {
        const RHDict file = savedFrom(PlayerDataRecord());
        // Only the amount changes. The checksum in the file still describes the default record,
        // and this mismatch is what the load has to notice.
        file.setInt(key, 999);
        log.clear();
        PlayerDataRecord record;
        record.loadDataFrom(file);
        EXPECT_EQ(savedFrom(record).getInt(key), 999);
        // The second save carries a checksum that fits 999, so this load logs nothing new. The
        // mark remains because fileHackDetected is itself a saved key.
        record.loadDataFrom(savedFrom(record));
        EXPECT_TRUE(record.getFileHackDetected()) << key;
        EXPECT_EQ(log.count("FILE_HACK_DETECTED"), 1) << key;
    }
}

TEST_F(Records, NoHonestAmountOfCoinsLooksEdited) {
    // Coins are hashed as an int: fractions are cut off, amounts beyond the int range stop at its
    // limits, and NaN counts as 0. The last case depends on the saved text: with six decimals
    // 99.9999999 becomes 100.000000, so hashing 99 would make the reloaded 100 look edited.
    const std::pair<double, int> cases[] = {{1234.99, 1234}, {-0.5, 0}, {5e9, INT_MAX},
                                            {-5e9, INT_MIN}, {NAN, 0},  {99.9999999, 100}};
    for (const auto& [coins, counted] : cases) {
        PlayerDataRecord record;
        record.setGeneralCoinValue(coins);
        EXPECT_EQ(savedFrom(record).getInt("uh"), getHashValue(counted, 0, 0, 0, 0)) << coins;
        record.loadDataFrom(savedFrom(record));
        EXPECT_FALSE(record.getFileHackDetected()) << coins;
    }
    // Pins the hash function itself. The checks above would still pass if it changed, since they
    // compute both sides with it.
    EXPECT_EQ(getHashValue(1200, 10, 5, 20, 1), -41172390) << "existing saves hold this value";
}

TEST_F(Records, ContainersAreSharedWithTheDictionaryAndNeverMissing) {
    DemandManagerRecord demand;
    BrandManagerRecord brand;
    const RHDict file = savedFrom(DemandManagerRecord());
    BrandManagerRecord().saveDataTo(file);
    demand.loadDataFrom(file);
    brand.loadDataFrom(file);
    const std::pair<const char*, GxObject*> cases[] = {{"demandModificator", demand.getDemandModificator()},
                                                       {"allChest", demand.getAllChest()},
                                                       {"currentBrandInfo", brand.getCurrentBrandInfo()},
                                                       {"allBrandReport", brand.getAllBrandReport()},
                                                       {"allAnnualReport", brand.getAllAnnualReport()}};
    // Compares addresses, not contents: a record that copied its containers on loading would fail.
    for (const auto& [key, container] : cases)
        EXPECT_EQ(file.getObject(key), container) << key;

    brand.getAllBrandReport()->addObject(GxString::create("report"));
    // The array now holds a report, so finding it empty after this load shows that a missing key
    // gives a new container and not the previous one.
    brand.loadDataFrom(GxDictionary::create());
    ASSERT_TRUE(brand.getCurrentBrandInfo() && brand.getAllBrandReport());
    EXPECT_TRUE(brand.getAllBrandReport()->isEmpty());
}

TEST_F(Records, ACampaignSavesOnlyWithExperienceAndKeepsItsHistory) {
    CampaignManagerRecord campaign;
    campaign.setAllEventHistory(GxArray::create());
    // An empty history is left out of the save; the next save, with one entry, contains it.
    EXPECT_FALSE(savedFrom(campaign).hasObject("allEventHistory"));
    campaign.getAllEventHistory()->addObject(GxString::create("past"));
    CampaignManagerRecord loaded;
    loaded.loadDataFrom(savedFrom(campaign));
    EXPECT_EQ(loaded.getAllEventHistory(), campaign.getAllEventHistory());

    campaign.setCurrentStage(3);
    Player::get()->setGeneralXpValue(0);
    // Without experience no key is written at all. Loading that empty save takes the stage from 3
    // back to 0, yet the history in memory keeps its one entry.
    EXPECT_EQ(savedFrom(campaign).count(), 0);
    campaign.loadDataFrom(savedFrom(campaign));
    EXPECT_EQ(campaign.getCurrentStage(), 0);
    EXPECT_EQ(campaign.getAllEventHistory()->count(), 1u);
}

} // namespace
