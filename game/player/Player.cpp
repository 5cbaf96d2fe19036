/*
 * Sets up the state of a new game and runs the timers that refill donuts and fuel, save, back up
 * and watch the video interval. The same init serves the first start and a reset, so it replaces
 * old state and timers before it builds new ones. A save must be loaded after it, since it would
 * overwrite the loaded values. Signals that the clock or time zone has changed lead to the boot
 * time check.
 */
#include "player/Player.h"

#include "addons/GxLocalNotification.h"
#include "audio/GxAudio.h"
#include "base/GxNotificationCenter.h"
#include "base/GxRandom.h"
#include "events/EventManager.h"
#include "events/OnlineEventWindow.h"
#include "factory/MainGameLayer.h"
#include "platform/PlatformInterface.h"
#include "scene/GxScene.h"
#include "services/GameManager.h"
#include "social/RHGameCenterManager.h"
#include "store/CarShopLayer.h"
#include "ui/GuiInfo.h"
#include "ui/Notices.h"

#include <algorithm>

namespace {

constexpr int kStartDonuts = 20;
constexpr int kStartFuel = 10;
constexpr int kStartCash = 10;
constexpr double kStartCoins = 1200;
constexpr int kStartJackpot = 5000;
constexpr int kRandomGroups = 100;

constexpr float kSecondsBetweenSaves = 7;
constexpr float kSecondsBetweenBackups = 180;
constexpr float kSecondsBetweenVideoChecks = 1;

constexpr int kCheatCash = 100'000;
constexpr int kCheatCoins = 50'000'000;

void startNewGame(PlayerDataRecord& record) {
    record.setGeneralDonutValue(kStartDonuts);
    record.setPayingDonuts(0);
    record.setGeneralFuelValue(kStartFuel);
    record.setGeneralCashValue(kStartCash);
    record.setGeneralCoinValue(kStartCoins);
    record.setTotalCoinEarned(0);
    record.setJackpotValue(kStartJackpot);
    record.setGeneralPlayerLevel(1);
    record.setNumberOfPlayDays(0);
    record.setRaceWithStrangerWon(0);
    record.setNumberOfReferee(0);
    record.setCanDisplayAGetFreeCash(true);
    record.setCanDisplayADonutsPrompt(true);
    record.setFacebookRequestEnabled(true);
    record.setFirstTimeOfPlay(PlatformInterface::getCurrentTime());
    // Gives a group from 0 to 99: a fraction of 0.578 becomes 57, and the cap keeps a fraction of
    // exactly 1 from giving 100.
    record.setRandomGroup(std::min(static_cast<int>(gxRandomFraction() * kRandomGroups), kRandomGroups - 1));
}

} // namespace

Player::Player() : guiInfo_(std::make_unique<GuiInfo>()) {
    jackpotValue_ = kStartJackpot;
    generalSoundIsOn_ = true;
    generalNotificationIsOn_ = true;
}

Player::~Player() = default;

Player* Player::create() {
    Player* player = gxAutorelease(new Player());
    return player->init() ? player : nullptr;
}

bool Player::init() {
    // What dies with the last game may still ask for the pools, so the new ones are in place by then.
    const Pools lastPools = std::exchange(pools_, {});
    const Waiting lastWaiting = std::exchange(waiting_, {});
    // Session defaults switch cheats and sandbox off again. The data tables, factory nodes and
    // scene pointers are not reset here.
    session_ = {};
    tuning_ = {};
    screens_ = {};
    cloud_ = {};
    startNewGame(*this);
    setWorkerLineReset();
    if (!GxNode::init())
        return false;

    if (mainGameLayer_)
        mainGameLayer_->setMainHud(nullptr);
    guiInfo_->reset();
    Notices::forgetAll();
    updateBadgeCount();

    // On a second init the old timers would otherwise still be scheduled when the new ones are
    // added.
    unscheduleAllSelectors();
    // No scene ever enters this node, so it has to enter itself for its timers to run.
    if (!isRunning())
        onEnter();
    // The refill intervals are the defaults just restored, 300 and 1800 seconds, because the kept
    // server values are applied only after the scheduling.
    schedule(&Player::addOneDonuts, tuning_.secondsForFreeDonuts);
    schedule(&Player::addOneFuel, tuning_.secondForFreeFuel);
    schedule(&Player::checkIfShouldSaveAllData, kSecondsBetweenSaves);
    schedule(&Player::makeAllBackUp, kSecondsBetweenBackups);
    schedule(&Player::updateRewardedVideoCooldown, kSecondsBetweenVideoChecks);
    initGameValueFromServerData();

    GxNotificationCenter::get()->addObserver(this, &Player::onTimeChanged, kEventTimeChanged);
    GxNotificationCenter::get()->addObserver(this, &Player::onTimeZoneChanged, kEventTimeZoneChanged);
    RHGameCenterManager::signInGameCenter({}, false);
    // Comes last, to drop any marks that the setup above has left: a new game that is merely set
    // up is no reason to save.
    changed_ = {};
    return true;
}

// Passes a default record through the dictionary form of a save, so that saved fields which
// startNewGame doesn't touch lose their old values too. The last time of play is set to now, as a
// default would not be a real time.
void Player::resetData() {
    PlayerDataRecord fresh;
    fresh.setLastTimeOfPlay(PlatformInterface::getCurrentTime());
    GxDictionary* values = GxDictionary::create();
    fresh.saveDataTo(values);
    loadDataFrom(values);
    init();
}

bool Player::initMysteryCardPool() {
    setMysteryCardPool(GxArray::create());
    return true;
}

void Player::updateRewardedVideoCooldown() {
    // An interval below 1 turns the check off, and the count of watched videos then stays as it
    // is.
    if (getRewardedVideosInterval() < 1)
        return;
    const double elapsed = PlatformInterface::getCurrentTime() - getRewardedVideosTimestamp();
    if (CarShopLayer* store = getShopScene())
        store->updateRewardedButton();
    // With the default interval of 600, the count stays at 599 seconds after the timestamp and
    // returns to 0 at 600.
    if (elapsed >= getRewardedVideosInterval())
        setRewardedVideosWatched(0);
}

void Player::setBackgroundMusicVolume(float volume) {
    GxAudio::get()->setMusicVolume(generalSoundIsOn() ? volume : 0);
}

void Player::updateBadgeCount() {
    GxLocalNotification::updateBadgeCount();
}

void Player::runCheat() {
    addCash(kCheatCash);
    addCoins(kCheatCoins);
    EventManager::get()->addLocalOnlineEvent();
}

void Player::setMainGameLayer(MainGameLayer* layer) {
    mainGameLayer_ = layer;
}

void Player::setGameScene(GxScene* scene) {
    gameScene_ = scene;
}

void Player::setCurrentOnlineEventWindow(OnlineEventWindow* window) {
    currentOnlineEventWindow_ = window;
}

void Player::onTimeChanged() {
    GameManager::get()->logGameEvent("Signal EVENT_TIME_CHANGED.");
    checkBootTime(true);
}

void Player::onTimeZoneChanged() {
    GameManager::get()->logGameEvent("Signal EVENT_TIMEZONE_CHANGED.");
    checkBootTime(true);
}
