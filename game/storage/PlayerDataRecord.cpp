/*
 * Moves the player's values between the object and a dictionary, using one list of keys and fields
 * for both directions. Saving writes the fields and then a hash of coins, cash, experience, donuts
 * and level. Loading reads the fields, corrects those for which a missing key must not mean 0 or
 * false, and last compares the stored hash with a fresh one. A mismatch is logged and flagged, but
 * the loaded values stay in use.
 */
#include "storage/PlayerDataRecord.h"

#include "base/GxNumbers.h"
#include "platform/PlatformInterface.h"
#include "player/Player.h"
#include "services/GameManager.h"
#include "storage/RecordFields.h"

#include <cstdint>

namespace {

constexpr const char* kIntegrityKey = "uh";

} // namespace

// `Record` is deduced as const when saving and as mutable when loading, so the same list fits both
// visitors. A field that isn't listed is neither saved nor loaded, and after a key is renamed,
// older saves load that field as missing.
template <class Record, class Visitor>
void PlayerDataRecord::forEachField(Record& record, Visitor visit) {
    visit("jackpotValue", record.jackpotValue_);
    visit("lastDayOfGiftSent", record.lastDayOfGiftSent_);
    visit("numberOfGiftSendToday", record.numberOfGiftSendToday_);
    visit("currentDayOfMonth", record.currentDayOfMonth_);
    visit("numberOfRace", record.numberOfRace_);
    visit("dollarSpent", record.dollarSpent_);
    visit("numberOfReferee", record.numberOfReferee_);
    visit("mysteryCardBought", record.mysteryCardBought_);
    visit("raceWithStrangerWon", record.raceWithStrangerWon_);
    visit("payingDonuts", record.payingDonuts_);
    visit("payingFuel", record.payingFuel_);
    visit("pendingAwardedCash", record.pendingAwardedCash_);
    visit("pendingSpentCash", record.pendingSpentCash_);
    visit("generalPlayerLevel", record.generalPlayerLevel_);
    visit("badgeCount", record.badgeCount_);
    visit("numberOfPlayDays", record.numberOfPlayDays_);
    visit("profilePictureType", record.profilePictureType_);
    visit("firstTimeOfPlay", record.firstTimeOfPlay_);
    visit("lastTimeOfPlay", record.lastTimeOfPlay_);
    visit("lastUptime", record.lastUptime_);
    visit("lastTimeDifference", record.lastTimeDifference_);
    visit("lastTimeOfPay", record.lastTimeOfPay_);
    visit("lastTimeRewarded", record.lastTimeRewarded_);
    visit("fileHackDetected", record.fileHackDetected_);
    visit("specialOffer", record.specialOffer_);
    visit("language", record.language_);
    visit("referalUserId", record.referalUserId_);
    visit("randomGroup", record.randomGroup_);
    visit("facebookRequestEnabled", record.facebookRequestEnabled_);
    visit("acquisitionNetwork", record.acquisitionNetwork_);
    visit("acquisitionCampaign", record.acquisitionCampaign_);
    visit("acquisitionAdGroup", record.acquisitionAdGroup_);
    visit("acquisitionCreative", record.acquisitionCreative_);
    visit("generalCoinValue", record.generalCoinValue_);
    visit("totalCoinEarned", record.totalCoinEarned_);
    visit("generalCashValue", record.generalCashValue_);
    visit("generalXpValue", record.generalXpValue_);
    visit("generalDonutValue", record.generalDonutValue_);
    visit("generalFuelValue", record.generalFuelValue_);
    visit("canDisplayADonutsPrompt", record.canDisplayADonutsPrompt_);
    visit("canDisplayAGetFreeCash", record.canDisplayAGetFreeCash_);
    visit("tutorialIsOn", record.tutorialIsOn_);
    visit("hasRaceFor1Cash", record.hasRaceFor1Cash_);
    visit("hasRaceFor2Cash", record.hasRaceFor2Cash_);
    // The key differs from the field's name here and in the next line. Existing saves contain the
    // key, so it can't follow the field.
    visit("shallConnectToFacebook", record.shallConnectToSocialPlatform_);
    visit("shallConnectToPlaynet", record.shallConnectToGamePlatform_);
    visit("generalSoundIsOn", record.generalSoundIsOn_);
    visit("generalNotificationIsOn", record.generalNotificationIsOn_);
    visit("bl", record.banLeaderboard_);
    visit("bc", record.banCommunication_);
}

void PlayerDataRecord::saveDataTo(GxDictionary* dictionary) const {
    const RHDict saved(dictionary);
    forEachField(*this, FieldSaver{saved});
    // From the coins as they will be read: 99.9999999 is written as 100.000000.
    saved.setInt(kIntegrityKey, integrityValue(saved.getDouble("generalCoinValue")));
}

void PlayerDataRecord::loadDataFrom(GxDictionary* dictionary) {
    const RHDict saved(dictionary);
    // The loader turns a missing key into 0, so a group of 37 drawn before loading would be lost.
    // A saved 0 is a real group and wins.
    const int drawnGroup = randomGroup_;
    forEachField(*this, FieldLoader{saved});

    if (!saved.hasObject("randomGroup"))
        randomGroup_ = drawnGroup;
    // A save without this time counts as begun now.
    if (saved.getString("firstTimeOfPlay").empty())
        firstTimeOfPlay_ = PlatformInterface::getCurrentTime();
    // Read a second time, because the loader makes a missing key false and here it has to mean
    // true.
    facebookRequestEnabled_ = saved.getBool("facebookRequestEnabled", true);
    if (Player::get() && Player::get()->cheatAreOn())
        generalSoundIsOn_ = false;

    // 0 stands for a save without an integrity value and skips the check. The fields must be
    // loaded by now, since `integrityValue` reads them.
    const int integrity = saved.getInt(kIntegrityKey);
    if (integrity != 0 && integrity != integrityValue(generalCoinValue_)) {
        GameManager::get()->logGameEvent("FILE_HACK_DETECTED");
        // Only set, never cleared here: a flag that came with the save stays even when the values
        // match.
        fileHackDetected_ = true;
    }
}

// The coins are an argument because saving passes the number read back from the dictionary; the
// other four come from the fields.
int PlayerDataRecord::integrityValue(double coins) const {
    return getHashValue(gxSaturatedInt(coins), generalCashValue_, generalXpValue_, generalDonutValue_,
                        generalPlayerLevel_);
}

// Every saved game holds a result of this function: changing it would mark all players as cheats.
int getHashValue(int coins, int cash, int experience, int donuts, int level) {
    constexpr std::uint32_t kSeed = 2166136261u;
    constexpr std::uint32_t kFactor = 16777619u;
    constexpr int kFold = 15;
    std::uint32_t hash = kSeed;
    // The order counts: swapping two different values generally gives another result.
    for (const int value : {coins, cash, experience, donuts, level}) {
        // Unsigned arithmetic wraps around, where int would overflow. A first value of 0 gives
        // 0x050C5D1F here, which the fold below turns into 0x050C5707.
        hash = (hash ^ static_cast<std::uint32_t>(value)) * kFactor;
        // A product passes changes on only towards higher bits; this brings the high bits back
        // into the low ones.
        hash ^= hash >> kFold;
    }
    return static_cast<int>(hash);
}
