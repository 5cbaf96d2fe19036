/*
 * Gathers the smaller features of the player: timed changes of quality, chests, the car album, the
 * unlocking of rest room and crafting, some screens and the recording of replays. Changes of
 * quality are appended to a pool by applyConsequenceOnQuality and summed by
 * getCurrentQualityFactor, which also clears out the expired ones. What has to reach the disk only
 * raises a "shall save" flag here. The recording methods keep no state and pass each call on to
 * LiveRecordingService.
 */
#include "player/Player.h"

#include "base/GxNumbers.h"
#include "events/EventManager.h"
#include "ext/GxForeach.h"
#include "ext/RHDict.h"
#include "factory/TreasureChest.h"
#include "platform/LiveRecordingService.h"
#include "platform/PlatformInterface.h"
#include "products/CarLockManager.h"
#include "quests/TutorialMenu.h"
#include "research/ResearchManager.h"
#include "services/GameManager.h"
#include "store/finishNowLayer.h"
#include "workers/WorkerManager.h"

namespace {

// The comparison is strict, so the eighth worker opens the rest room.
constexpr std::size_t kMostWorkersWithoutRestRoom = 7;
constexpr int kWorkForceForCrafting = 2000;
constexpr int kFinishNowZ = 100;

GxArray* albumRowsOf(const RHDict& data) {
    return data.getObject<GxArray>("NumberOfCarPerRow");
}

} // namespace

// Stores the end as a date rather than as time left, so the change runs on while the game is
// closed. Begun at 1,000 with a duration of 600, it counts until just before 1,600. A consequence
// without "quality" changes nothing.
void Player::applyConsequenceOnQuality(const RHDict& consequence) {
    const RHDict quality = consequence.getObject<GxDictionary>("quality");
    if (quality.isNull())
        return;
    const double now = PlatformInterface::getCurrentTime();
    const int duration = quality.getInt("qualityChangeDuration");
    const RHDict change = RHDict::create();
    change.setDouble("startDate", now);
    change.setDouble("expirationDate", now + duration);
    change.setInt("qualityChange", quality.getInt("qualityChange"));
    change.setDouble("qualityChangeDuration", duration);
    getQualityPool()->addObject(change.data());
    setShallSavePlayerData(true);
}

// Sums the amounts in the pool's order and stops at the first entry that is expired or zero, which
// it removes. A pool of +10, an expired entry and +5 gives 10 on this call and 15 on the next.
int Player::getCurrentQualityFactor() {
    const double now = PlatformInterface::getCurrentTime();
    int factor = 0;
    for (const RHDict change : GxForeach<GxDictionary>(getQualityPool())) {
        const int amount = change.getInt("qualityChange");
        if (amount == 0 || change.getDouble("expirationDate") <= now) {
            // The changes behind this one count again from the next call on.
            getQualityPool()->removeObject(change.data());
            // The loop can't go on over a list that has just lost an entry.
            break;
        }
        factor = gxSaturatedSum(factor, amount);
    }
    return factor;
}

void Player::addChestToSave(TreasureChest* chest) {
    // Keeps a chest from being listed, and so saved, twice.
    if (!getAllChestToSave()->containsObject(chest))
        getAllChestToSave()->addObject(chest);
    setShallSaveBrandData(true);
}

void Player::removeChest(TreasureChest* chest) {
    getAllChestToSave()->removeObject(chest);
    setShallSaveBrandData(true);
}

// Brings the saved album up to the length of the catalogue. Only the number of rows is compared:
// with 5 saved and 7 in the catalogue, rows 5 and 6 are appended. New rows must therefore be added
// at the catalogue's end, and a change to an earlier row doesn't arrive here.
void Player::checkIfNewCarInCollection() {
    const GxArray* catalogueRows = albumRowsOf(CarLockManager::get()->getAllCarAndCollectionData());
    GxArray* savedRows = albumRowsOf(CarLockManager::get()->getCollectionData());
    if (!catalogueRows || !savedRows)
        return;
    for (std::size_t row = savedRows->count(); row < catalogueRows->count(); ++row)
        savedRows->addObject(catalogueRows->objectAtIndex(row));
}

// One of the three conditions is enough. A finished tutorial keeps the room open even if the
// number of workers falls again.
bool Player::isRestRoomAvailable() const {
    return getWorkerPool()->count() > kMostWorkersWithoutRestRoom || isTutorialFinished("restRoom") ||
           ResearchManager::get()->isTechnologyAcquired("restRoom", 1);
}

bool Player::isCraftingAvailable() const {
    return WorkerManager::get()->computeWfForWorkerPool() > getWfNeededToUnlockCraftingFeature() ||
           isTutorialFinished("workerCrafting");
}

int Player::getWfNeededToUnlockCraftingFeature() const {
    return kWorkForceForCrafting;
}

// Wins against known rivals are kept in their own dictionaries and the others in one counter, as
// addRaceIsWin writes them, so both are added.
int Player::getNumberOfRaceVictory() const {
    int victories = getRaceWithStrangerWon();
    for (const RHDict rival : GxForeach<GxDictionary>(GameManager::get()->getAllGamePlayingFriends()))
        victories = gxSaturatedSum(victories, rival.getInt("raceWin"));
    return victories;
}

void Player::displayGrandPrix() {
    if (!isTutorialFinished("grandPrix")) {
        screens_.grandPrixTutorial = TutorialMenu::create("grandPrix", 0, this);
        addPopupWindow(screens_.grandPrixTutorial, 0);
    } else if (cheatAreOn() || !GameManager::get()->getCurrentUserId().empty()) {
        EventManager::get()->displayCustomOffer("grandPrix");
    }
}

void Player::displayHallOfFame() {
    // There is no tutorial screen to show, so the first visit itself counts as finishing it.
    if (!isTutorialFinished("hallOfFame"))
        finishTutorial("hallOfFame");
    EventManager::get()->displayCustomOffer("hallOfFame");
}

void Player::displayDungeonMenu() {
    if (getGeneralPlayerLevel() >= getMinDungeonLevel())
        EventManager::get()->displayCustomOffer("dungeonMenu");
}

finishNowLayer* Player::CreateForCar(GxCallFunc* onDone, GxCallFunc* onUpdate, double endTime, int priceInCash) {
    finishNowLayer* popup = finishNowLayer::create(onDone, onUpdate, endTime, priceInCash);
    addPopupWindow(popup, kFinishNowZ);
    return popup;
}

bool Player::isCurrentlyRecording() const {
    return LiveRecordingService::get()->isCurrentlyRecording();
}

bool Player::isFrontCameraSessionActive() const {
    return LiveRecordingService::get()->isFrontCameraActive();
}

void Player::startReplayRecording() {
    LiveRecordingService::get()->startReplayRecording();
}

void Player::stopReplayRecording() {
    LiveRecordingService::get()->stopReplayRecording();
}

void Player::startManualReplayRecording() {
    LiveRecordingService::get()->startManualReplayRecording();
}

void Player::stopManualReplayRecording() {
    LiveRecordingService::get()->stopManualReplayRecording();
}

void Player::startFrontCameraDisplay() {
    LiveRecordingService::get()->startFrontCameraDisplay();
}

void Player::stopFrontCameraDisplay() {
    LiveRecordingService::get()->stopFrontCameraDisplay();
}

void Player::displaySharingReplayModal() {
    LiveRecordingService::get()->displaySharingReplayModal();
}
