/*
 * Finds out whether the device's clock was set, and decides what follows. Player::checkBootTime
 * compares the clock with the uptime, the last save or the server, and passes the change to
 * PlayerClock::follow, which tells how much of it the game's dates move along. What is left of a
 * jump forward is punished, unless it can be explained by a device that was off. PlayerClock also
 * keeps the days already used for each purpose, so that a day reached again brings nothing twice.
 * The change has to be measured before rememberBoot replaces the values it is measured against.
 */
#include "player/PlayerClock.h"

#include "base/GxTime.h"
#include "customers/DemandManager.h"
#include "events/EventManager.h"
#include "ext/GxForeach.h"
#include "ext/RHArray.h"
#include "ext/StringUtils.h"
#include "factory/TreasureChest.h"
#include "gacha/GachaManager.h"
#include "platform/PlatformInterface.h"
#include "platform/PlatformJava.h"
#include "player/Player.h"
#include "products/CarLockManager.h"
#include "quests/QuestManager.h"
#include "racing/RacingManager.h"
#include "research/Recipe.h"
#include "research/ResearchManager.h"
#include "research/WorkerCraftingManager.h"
#include "services/GameManager.h"
#include "shops/CommercialShop.h"
#include "workers/Worker.h"

#include <algorithm>
#include <cmath>
#include <functional>
#include <iterator>
#include <set>

namespace {

/// Clocks run unevenly and are corrected.
constexpr double kClockTolerance = 150;
// In seconds of uptime since the boot values were last remembered, thus two hours.
constexpr double kLongestPunishedGap = 7200;
/// After switching on, a device may have to ask the network for the time.
constexpr double kSecondsUntilClockIsRight = 300;
// Counts entries, not dates: a day used for three purposes takes three.
constexpr std::size_t kDaysRemembered = 100;
constexpr const char* kBootKey = "bootId";
constexpr const char* kDaysKey = "usedDays";
constexpr const char* kBehindKey = "clockBehind";
constexpr const char* kBeganBehindKey = "clockBeganBehind";
constexpr const char* kAbsenceKey = "bootWithAbsence";
constexpr const char* kLeadKey = "clockLead";
constexpr const char* kDayFormat = "yyyy-MM-dd";

/// Under these keys the game's records keep when something began or ends. Play time, a far smaller number, is no date.
const std::set<std::string> kDateKeys = {
    "startDate", "finishDate",          "expirationDate", "carStartSalingDate", "carFinalSalingDate",
    "startTime", "nextCollectInterval", "startOfEffect",  "timeOfAcceptance",   "questStartTime"};
constexpr double kEarliestDate = 1e9;

// Walks through nested arrays and dictionaries and changes the dates in place. Anything else, null
// included, fails both casts and is left alone.
void moveDates(GxObject* saved, double seconds) {
    if (const auto* list = dynamic_cast<GxArray*>(saved)) {
        for (GxObject* entry : *list)
            moveDates(entry, seconds);
    } else if (auto* record = dynamic_cast<GxDictionary*>(saved)) {
        for (const std::string& key : record->allKeys()) {
            // A known key with a small value, like any other key, falls through to the recursion,
            // which does nothing unless a list or a record is stored there.
            const double date = kDateKeys.count(key) > 0 ? RHDict(record).getDouble(key) : 0;
            if (date > kEarliestDate)
                RHDict(record).setDouble(key, date + seconds);
            else
                moveDates(record->get<GxObject>(key), seconds);
        }
    }
}

// Writes the date without its time and reads it back, so the days begin where those of the entries
// in usedDays_ do.
double midnightBefore(double time) {
    return PlatformInterface::dateFromString(PlatformInterface::formatTime(kDayFormat, time), kDayFormat);
}

std::string currentBoot() {
    return AJavaStaticMethod(PlatformJava::kClass, "getBootId", "()Ljava/lang/String;").callString(0);
}

/// The moment of booting, as the clock sees it, moves only when somebody sets the clock.
double clockChange(const Player& player) {
    // Clock minus uptime is the moment of booting. If 50000 was remembered and the clock now shows
    // 55200 at an uptime of 1600, that moment is 53600: the clock was set forward by 3600. Across
    // a reboot the result means nothing.
    return PlatformInterface::getCurrentTime() - player.uptime() - player.getLastTimeDifference();
}

double leadOverServer() {
    return PlatformInterface::getCurrentTime() - GameManager::get()->getOnlineTime();
}

/// What waits, runs or lasts moves with the clock.
void moveDatesOfGame(double seconds) {
    // Each date may be reached by one of these ways only, or it would move twice. A new kind of
    // timer has to be added here, or it will run out early or late after a change of the clock.
    GachaManager::get()->moveUses(seconds);
    if (Recipe* recipe = WorkerCraftingManager::get()->getCurrentCraftingRecipe())
        recipe->moveStart(seconds);

    Player* player = Player::get();
    for (GxObject* records : std::initializer_list<GxObject*>{
             ResearchManager::get()->getCurrentResearch(), CarLockManager::get()->getBreedStatus(),
             player->getQualityPool(), player->getPendingFriendPool(), DemandManager::get()->getDemandModificator(),
             RacingManager::get()->getAllRacePool(), EventManager::get()->getAllTimers(),
             QuestManager::get()->getCurrentQuestData()})
        moveDates(records, seconds);
    for (const Worker* worker : GxForeach<Worker>(player->getWorkerPool()))
        moveDates(worker->getWorkerData(), seconds);
    for (TreasureChest* chest : GxForeach<TreasureChest>(player->getAllChestToSave()))
        chest->moveStart(seconds);
    for (const CommercialShop* shop : GxForeach<CommercialShop>(player->getCommercialShopLine())) {
        moveDates(shop->getLocalParkingSpotData(), seconds);
        moveDates(shop->getCollectData(), seconds);
    }
}

} // namespace

PlayerClock& PlayerClock::get() {
    static PlayerClock instance;
    return instance;
}

void PlayerClock::saveTo(const RHDict& save) const {
    save.setString(kBootKey, bootId_);
    // An entry is the purpose, a space and the date. A purpose must therefore contain neither a
    // comma nor a space, as loading splits at the one and searches for the other.
    save.setString(kDaysKey, StringUtils::join(usedDays_, ','));
    save.setDouble(kBehindKey, behind_);
    save.setBool(kBeganBehindKey, beganBehind_);
    save.setString(kAbsenceKey, bootWithAbsence_);
    // Measured anew at each save; savedLead_ keeps the value that was loaded, for
    // changeSinceBackup.
    save.setDouble(kLeadKey, leadOverServer());
}

void PlayerClock::loadFrom(const RHDict& save) {
    bootId_ = save.getString(kBootKey);
    usedDays_ = StringUtils::split(save.getString(kDaysKey), ',');
    // Where none were saved, that is an empty entry, and many a save holds one.
    const auto hasNoDate = [](const std::string& entry) { return entry.find(' ') == entry.npos; };
    usedDays_.erase(std::remove_if(usedDays_.begin(), usedDays_.end(), hasNoDate), usedDays_.end());
    behind_ = save.getDouble(kBehindKey);
    beganBehind_ = save.getBool(kBeganBehindKey);
    savedLead_ = save.getDouble(kLeadKey);
    // If this run has already used its absence in the present boot, that stands. Otherwise the
    // save decides, and it may name the present boot too, when only the game was restarted.
    if (bootWithAbsence_ != currentBoot()) // Another factory, loaded here, brings no second one.
        bootWithAbsence_ = save.getString(kAbsenceKey);
    // Needs the player's last time of play to be loaded before. That day is entered as played, so
    // it isn't given again.
    if (!save.hasObject(kDaysKey) && Player::get()->getLastTimeOfPlay() != 0) // An older version's save.
        useDay(kPlay, Player::get()->getLastTimeOfPlay());
}

bool PlayerClock::useDay(const std::string& purpose, double time) {
    const std::string date = ' ' + PlatformInterface::formatTime(kDayFormat, time);
    const std::string day = purpose + date;
    const bool isForPlayer = purpose != kGiftsToFriends;
    const auto isUsed = [this](const std::string& entry) {
        return std::count(usedDays_.begin(), usedDays_.end(), entry) > 0;
    };
    // A skipped day refuses every purpose but the gifts to friends.
    if (isUsed(day) || (isForPlayer && isUsed(kSkipped + date)))
        return false;
    usedDays_.push_back(day);
    // The entry that was added first goes, which need not be the one with the earliest date.
    if (usedDays_.size() > kDaysRemembered)
        usedDays_.erase(usedDays_.begin());
    Player::get()->setShallSavePlayerData(true);
    return true;
}

bool PlayerClock::useToday(const std::string& purpose) {
    return useDay(purpose, PlatformInterface::getCurrentTime());
}

bool PlayerClock::isSkipped(double time) const {
    const std::string day = std::string(kSkipped) + ' ' + PlatformInterface::formatTime(kDayFormat, time);
    return std::count(usedDays_.begin(), usedDays_.end(), day) > 0;
}

void PlayerClock::forgetSkippedDays() {
    // The list is emptied and refilled from this copy, which has to stay whole while the entries
    // are looked up in it. All entries of a skipped date go, the one that marks it as skipped
    // included.
    const std::vector<std::string> used = std::exchange(usedDays_, {});
    const auto isSkipped = [&](const std::string& entry) {
        return std::count(used.begin(), used.end(), kSkipped + entry.substr(entry.find(' '))) > 0;
    };
    std::copy_if(used.begin(), used.end(), std::back_inserter(usedDays_), std::not_fn(isSkipped));
}

/// What the day has brought under its old date, it doesn't bring again under the new one.
void PlayerClock::renameToday(double change) {
    const double now = PlatformInterface::getCurrentTime();
    const std::string oldDate = ' ' + PlatformInterface::formatTime(kDayFormat, now - change);
    // Runs over a copy, because useDay adds to the list and may erase from it. The old entries
    // stay, so the old date remains used as well.
    for (const std::string& entry : std::vector(usedDays_)) {
        if (StringUtils::hasSuffix(entry, oldDate))
            useDay(entry.substr(0, entry.size() - oldDate.size()), now);
    }
}

void PlayerClock::returnToEarlierDay(double change) {
    const double now = PlatformInterface::getCurrentTime();
    // The change is negative here, so now - change is what the clock would show had it not been
    // put back.
    if (midnightBefore(now) == midnightBefore(now - change))
        return;
    // Has to be asked before forgetSkippedDays removes the answer. Say day 5 was played and day 8
    // skipped: back on day 6, which is unplayed, that day is skipped too; back on day 5, useToday
    // finds it played and it isn't.
    const bool wasSkipped = isSkipped(now - change);
    forgetSkippedDays();
    renameToday(change);
    if (wasSkipped && useToday(kPlay)) // A day that he hasn't played yet may be ahead as well.
        skipToday();
}

// Put back by 3600, the clock is 3600 behind and all dates move by -3600. Set forward by 5000
// then, 3600 put it right and are returned; the other 1400 are a jump that checkBootTime judges. A
// clock that isn't behind gets 0 for any step forward.
double PlayerClock::follow(double change) {
    if (change < 0) {
        returnToEarlierDay(change);
        behind_ -= change;
        return change;
    }
    const double putRight = std::min(change, behind_);
    behind_ -= putRight;
    // After a boot with the clock behind, real days may have passed, so the new date counts as a
    // new day. Otherwise it is still the same day under another date.
    if (putRight > 0 && !beganBehind_)
        renameToday(change);
    return putRight;
}

double PlayerClock::changeSinceBackup() {
    const double sinceBackup = PlatformInterface::getCurrentTime() - Player::get()->getLastTimeOfPlay();
    // Capped by the time since the backup, so that the last time of play, moved by this, doesn't
    // end up in the future.
    const double change = std::min(leadOverServer() - savedLead_, sinceBackup);
    // A positive change is entered as time to be put right, so follow returns all of it and
    // nothing is left to punish.
    behind_ = std::max(0.0, change);
    return change;
}

bool PlayerClock::useAbsence() {
    const std::string boot = currentBoot();
    // True for the first call in a boot, and that call uses it up.
    return std::exchange(bootWithAbsence_, boot) != boot;
}

int PlayerClock::getDaysAway() {
    const double last = Player::get()->getLastTimeOfPlay();
    if (last == 0)
        return 0;
    const double seconds = midnightBefore(PlatformInterface::getCurrentTime()) - midnightBefore(last);
    // Rounded, since a day on which the clocks change has 23 or 25 hours: 23 / 24 is 0.96 and
    // still one day.
    return static_cast<int>(std::lround(seconds / kSecondsPerDay));
}

bool PlayerClock::isSameBoot() const {
    const Player* player = Player::get();
    // An uptime of 0 stands for no check yet, and one smaller than the last can only follow a
    // reboot.
    return player->getLastUptime() != 0 && player->uptime() >= player->getLastUptime() && bootId_ == currentBoot();
}

void PlayerClock::rememberBoot() {
    Player* player = Player::get();
    player->setLastUptime(player->uptime());
    // Uses the stored uptime instead of reading it again, so both values belong to the same
    // moment. Whatever change had not been noticed until now is lost with the old values.
    player->setLastTimeDifference(PlatformInterface::getCurrentTime() - player->getLastUptime());
    bootId_ = currentBoot();
}

// ---- The player's checks

double Player::uptime() const {
    return PlatformInterface::getSystemUptime();
}

/// A moved clock is left for `checkBootTime` to notice.
void Player::updateTimeSinceBoot() {
    // A drift within the tolerance goes into the remembered values, so small corrections don't add
    // up to a false alarm.
    if (!PlayerClock::get().isSameBoot() || std::abs(clockChange(*this)) <= kClockTolerance)
        PlayerClock::get().rememberBoot();
}

/// A clock that was set forward is punished. One that was put back costs and gives nothing, and neither does putting it
/// right after that: all goes on as before.
void Player::checkBootTime(bool) {
    gxLog("CHECK BOOT TIME");
    PlayerClock& clock = PlayerClock::get();
    // This and isSameBoot must be read before rememberBoot. In the same boot the uptime shows a
    // change in either direction; after a reboot only a clock earlier than the last play proves
    // anything, as a later one may just mean that the device was off.
    const double elapsed = uptime() - lastUptime_;
    const bool isSameBoot = clock.isSameBoot();
    // Over a reboot, the last save tells at least by how much it was put back.
    const double change = isBootCheckSuspended() ? clock.changeSinceBackup()
                          : isSameBoot           ? clockChange(*this)
                                                 : std::min(0.0, PlatformInterface::getCurrentTime() - lastTimeOfPlay_);
    clock.rememberBoot();
    setBootCheckSuspended(false); // The values of another device have just been replaced.
    // Within a boot the earlier finding stays, since the clock may be put right only several
    // checks later.
    if (!isSameBoot)
        clock.setBeganBehind(change < -kClockTolerance);
    if (std::abs(change) <= kClockTolerance)
        return;

    const double followed = clock.follow(change);
    if (followed != 0) {
        for (double* date : {&lastTimeOfPlay_, &lastTimeRewarded_, &lastTimeOfPay_, &session_.donutsCreditedUntil,
                             &session_.fuelCreditedUntil}) {
            // A date of 0 means that there is none, and must stay 0.
            if (*date != 0)
                *date += followed;
        }
        setRewardedVideosTimestamp(getRewardedVideosTimestamp() + followed);
        moveDatesOfGame(followed);
        shallSaveAllDataTurnOn();
    }
    const bool canShowAbsence = (followed > 0 && clock.hasBegunBehind()) || uptime() < kSecondsUntilClockIsRight;
    // For a clock put back nothing remains here, as follow returns the whole change. useAbsence
    // comes last because asking spends it: it must not be called when the jump is small or can't
    // be an absence.
    if (change - followed <= kClockTolerance || (canShowAbsence && clock.useAbsence()))
        return;

    setTimeCheatDetected(true);
    setSkipNextZombieAttack(true);
    // Only a jump within one boot gets this far, because follow takes up the whole change in the
    // other two cases. So elapsed compares uptimes of the same boot.
    if (isTimeMonsterIsOn() && elapsed < kLongestPunishedGap)
        resetAllTimerAfterCheat();
    setUpdated(false);
}
