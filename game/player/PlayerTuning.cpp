/*
 * Brings published tuning values into the running game. A download is copied to a kept file, and
 * `initGameValueFromServerData` lays that file over the table that comes with the game, then hands
 * single values to `tuning_`, whole tables to their owners and advertising parameters to the
 * player. The kept file also serves later starts without a connection. The same method runs again
 * after each successful download, so what it does has to bear repetition.
 */
#include "player/Player.h"

#include "ext/RHDict.h"
#include "platform/PlatformInterface.h"
#include "research/WorkerCraftingManager.h"
#include "storage/DiskDataManager.h"
#include "storage/RemoteAssetsManager.h"
#include "storage/RemoteLanguageManager.h"

namespace {

constexpr const char* kPublishedFile = "GameValue.plist";
constexpr const char* kKeptFile = "gameValue.dat";
constexpr int kDefaultInterstitialInterval = 30;

// Presence decides, so false or 0 can be published on purpose, and a missing key keeps the present
// value. The type of the field picks the overload: changing a field from `int` to `float` also
// changes how its value is read.
void takeIfPresent(const RHDict& values, const char* key, bool& value) {
    if (values.hasObject(key))
        value = values.getBool(key);
}

void takeIfPresent(const RHDict& values, const char* key, int& value) {
    if (values.hasObject(key))
        value = values.getInt(key);
}

void takeIfPresent(const RHDict& values, const char* key, float& value) {
    if (values.hasObject(key))
        value = static_cast<float>(values.getDouble(key));
}

// A published 0 counts as missing and can't be used to switch something off. Negative numbers are
// taken.
void takeUnlessZero(const RHDict& values, const char* key, int& value) {
    if (const int tuned = values.getInt(key))
        value = tuned;
}

/// True when that changes the value.
bool takeIfPositive(const RHDict& values, const char* key, int& value) {
    const int tuned = values.getInt(key);
    // With 300 in force, a published 240 is stored and gives true. Another 300 gives false, and so
    // does 0, which leaves the 300 alone because the exchange is then never reached.
    return tuned > 0 && std::exchange(value, tuned) != tuned;
}

/// Null when it is missing. The log names the file if something else stands there.
GxDictionary* findTable(const RHDict& values, const char* key) {
    // Asked for before the check, since this call is what writes the log entry. The result is
    // dropped if the value is no dictionary.
    GxDictionary* table = values.getDictionary(key);
    return values.hasDictionary(key) ? table : nullptr;
}

// The time already waited is lost: the next call comes a full interval from now.
void restartTimer(Player& player, GxSelector timer, float seconds) {
    player.unschedule(timer);
    player.schedule(timer, seconds);
}

/// Whole tables that can be published. The copy that is kept of one lasts until the makers take it back.
const struct {
    // Both the key in the published values and, with ".plist" added, the name of the table to go
    // back to.
    const char* name;
    // The file whose presence shows that a published table is in force. `applyTables` needs no
    // other record of it.
    const char* copy;
    // Used in both directions, for a published table and for the return to the game's own.
    void (*replace)(Player& player, GxDictionary* table);
} kTables[] = {
    {"CashData", "CashData.dat",
     [](Player& player, GxDictionary* cash) {
         // This entry writes its copy itself, so the name given to `saveDictionary` has to match
         // `copy` above. If they differed, `applyTables` wouldn't notice that the table was
         // withdrawn.
         player.setCashFileData(cash);
         player.saveDictionary(cash, "CashData.dat");
     }},
    {"FuelData", "FuelData.plist", [](Player&, GxDictionary* fuel) { DiskDataManager::get()->replaceFuelData(fuel); }},
    {"ChestData", "ChestData.plist",
     [](Player&, GxDictionary* chests) { DiskDataManager::get()->replaceTreasureData(chests); }},
};

void applyTables(Player& player, const RHDict& values) {
    // A published table replaces the one in use. If none is published but a copy is left from
    // earlier, the game's own table returns and the copy goes. With neither, nothing is touched.
    for (const auto& table : kTables) {
        const std::string copy = DiskDataManager::getEncryptedDocumentPath(table.copy);
        if (GxDictionary* published = findTable(values, table.name)) {
            table.replace(player, published);
        } else if (PlatformInterface::fileExists(copy)) {
            table.replace(player, DiskDataManager::loadTable(std::string(table.name) + ".plist"));
            // Has to come after `replace`, which for "CashData" saves the copy anew. Removed
            // first, the file would be back, and the table would be restored again at every run.
            PlatformInterface::removeFile(copy);
        }
    }
}

// Each of the three tables is optional, and a missing one leaves the parameters from before in
// force.
void applyAdParameters(Player& player, const RHDict& values) {
    if (auto* banners = findTable(values, "BannerParameters"))
        player.setBannerParameters(banners);
    if (const RHDict interstitials = findTable(values, "InterstitialParameters")) {
        const int interval = interstitials.getInt("intervalInSeconds");
        player.setInterstitialParameters(interstitials);
        player.setInterstitialMaxDailyQuota(interstitials.getInt("maxDailyQuota"));
        // An interval that is zero or negative becomes 30 seconds, so a mistake in the table can't
        // remove the pause between interstitials. The daily quota is taken as it stands.
        player.setInterstitialVideosInterval(interval > 0 ? interval : kDefaultInterstitialInterval);
    }
    if (const RHDict videos = findTable(values, "RewardedVideoParameters")) {
        // These two numbers feed `getAvailableRewardedVideos` and `getRewardedVideosCooldown`.
        // With 0 videos per interval none is available.
        player.setRewardedMaxVideosPerInterval(videos.getInt("rewardedVideosPerInterval"));
        player.setRewardedVideosInterval(videos.getInt("intervalInSeconds"));
        player.setRewardedVideoParameters(videos);
    }
}

// Runs only after a source has reported success. The copy comes first because
// `initGameValueFromServerData` reads the kept file and not the download. The player is fetched
// here, so the waiting callbacks needn't hold a pointer to him.
void keepAndApplyDownload() {
    const std::string download = DiskDataManager::getEncryptedDocumentPath(kPublishedFile);
    if (PlatformInterface::fileExists(download))
        PlatformInterface::copyFile(download, DiskDataManager::getEncryptedDocumentPath(kKeptFile));
    Player::get()->initGameValueFromServerData();
}

} // namespace

void Player::initGameValueFromServerData() {
    const RHDict values = DiskDataManager::loadTable(kPublishedFile); // What the game ships holds until then.
    if (const std::string path = DiskDataManager::getEncryptedDocumentPath(kKeptFile);
        PlatformInterface::fileExists(path)) {
        gxLog("loading GameValue");
        // Keys in the kept file win, and the others keep the game's own value. If the game has 60
        // for a key and the kept file 45, then 45 holds; once a later download lacks that key, 60
        // is read again.
        values.copyAll(DiskDataManager::deserializeDictFromEncryptedXML(path));
    }

    // Values come with every return to the game. A timer that each of them restarted might never fire.
    if (takeIfPositive(values, "secondsForFreeDonuts", tuning_.secondsForFreeDonuts))
        restartTimer(*this, &Player::addOneDonuts, tuning_.secondsForFreeDonuts);
    if (takeIfPositive(values, "secondForFreeFuel", tuning_.secondForFreeFuel))
        restartTimer(*this, &Player::addOneFuel, tuning_.secondForFreeFuel);
    // The short keys belong to the published format, so renaming one here would cut it off from
    // the values that are sent.
    takeUnlessZero(values, "fti", tuning_.friendsToInvite);
    takeUnlessZero(values, "fbcr", tuning_.facebookConnectReward);
    takeUnlessZero(values, "mdl", tuning_.minDungeonLevel);
    applyTables(*this, values);
    applyAdParameters(*this, values);

    takeIfPresent(values, "freeDonutsPerShare", tuning_.freeDonutsPerShare);
    takeIfPresent(values, "acs", tuning_.antiCheatSystemIsOn);
    takeIfPresent(values, "deathCost", tuning_.deathCost);
    takeIfPositive(values, "spc", tuning_.secondPerCashToSpeedUpCar);
    // Goes through a setter instead of `takeIfPresent`, so presence is checked here. The same
    // holds for "workerCraftingEnabled", which belongs to another manager.
    if (values.hasObject("confirmationDelay"))
        setConfirmationDelay(values.getInt("confirmationDelay"));
    takeIfPresent(values, "tm", tuning_.timeMonsterIsOn);
    takeIfPresent(values, "needDonutsShowUpgrade", tuning_.needDonutsShowUpgrade);
    if (values.hasObject("workerCraftingEnabled"))
        WorkerCraftingManager::get()->setWorkerCraftingEnabled(values.getBool("workerCraftingEnabled"));
    takeIfPresent(values, "fuseXPFactor", tuning_.fuseXPFactor);
    takeIfPresent(values, "fusePriceFactor", tuning_.fusePriceFactor);
    takeIfPresent(values, "comeBackFactor", tuning_.comeBackFactor);

    // The thresholds sit in a table of their own. A zero or negative entry is ignored, so none of
    // them can be published as 0.
    const RHDict levels = values.getDictionary("treshold");
    takeIfPositive(levels, "b", tuning_.donutsOfferTreshold);
    takeIfPositive(levels, "c", tuning_.doubleComboOfferTreshold);
    takeIfPositive(levels, "d", tuning_.mysteryCardOfferTreshold);
    takeIfPositive(levels, "ref", tuning_.promoteReferralCodeTreshold);
    takeIfPositive(levels, "twi", tuning_.twitterTutorial);
    takeIfPositive(levels, "like", tuning_.likeOnFacebookTutorial);

    // Sets how often `checkIfShouldSaveAllData` tries to save. Zero or less leaves the timer as it
    // is.
    if (const double seconds = values.getDouble("savedata_interval"); seconds > 0)
        restartTimer(*this, &Player::checkIfShouldSaveAllData, static_cast<float>(seconds));
}

void Player::loadAsynchronousGameValueFromServer() {
    loadGameValueFromServer();
}

void Player::loadGameValueFromServer() {
    gxLog("GameValue loading from server");
    // The second source is asked from within the first one's callback, so it is tried only after
    // the first has failed and the two can't overwrite each other's download. If both fail, the
    // values in force simply stay.
    RemoteLanguageManager::get()->cacheDictionary(kPublishedFile, [](bool foundForLanguage) {
        if (foundForLanguage)
            return keepAndApplyDownload();
        gxLog("Can't save GameValue using LanguageManager");
        RemoteAssetsManager::get()->cacheDictionary(kPublishedFile, [](bool found) {
            if (found)
                return keepAndApplyDownload();
            gxLog("Can't save GameValue using AssetsManager");
        });
    });
}
