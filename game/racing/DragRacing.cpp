/*
 * Runs a drag race as a scene of its own above the factory. initRace sets up the road, sky and
 * input; loadCars and addOpponent put the racers on raceNode_, and startRace starts them and
 * pauses the factory. From then on update moves both cars in fixed steps, checks the finish and
 * lets the camera follow. exitDragRacing wakes the factory, settles a race that was left early and
 * pops the scene.
 */
#include "racing/DragRacing.h"

#include "audio/GxAudio.h"
#include "base/GxText.h"
#include "events/EventManager.h"
#include "ext/GxAfter.h"
#include "factory/HUDLayer.h"
#include "factory/JumpingIcon.h"
#include "factory/MainGameLayer.h"
#include "factory/Sky.h"
#include "player/Player.h"
#include "quests/QuestManager.h"
#include "quests/QuestMenu.h"
#include "racing/RacingManager.h"
#include "racing/SimpleCar.h"
#include "scene/GxDirector.h"
#include "scene/GxScene.h"
#include "scene/GxScheduler.h"
#include "services/GameManager.h"
#include "social/RHGameCenterManager.h"
#include "social/SocialManager.h"
#include "storage/DiskDataManager.h"
#include "ui/Layout.h"

#include <algorithm>

namespace {

constexpr int kTouchPriority = 1001;
constexpr int kRaceNodeTag = 101;
constexpr GxColor4F kClearColor{0.482353f, 0.486275f, 0.521569f, 1};
constexpr GxPoint kOpponentStart{100, 140};
/// A racer is through when its place is this far before the finish.
constexpr float kRacerReach = 240;
constexpr float kLongestFrame = 1.5f;
/// Level racers are drawn at this x; the leader at most the second number further right.
constexpr float kCameraAnchor = 120;
constexpr float kMaxCameraOffset = 80;

} // namespace

// Life

GxScene* DragRacing::scene() {
    return createSceneWith(create());
}

GxScene* DragRacing::createSceneWith(DragRacing* layer) {
    GxScene* scene = GxScene::create();
    scene->addChild(layer, 0, kLayerTag);
    return scene;
}

bool DragRacing::init() {
    DiskDataManager::addSpriteFramesWithEncryptedFile("DragRacingGFX_default.plist");
    initRace(Sky::create());
    return true;
}

void DragRacing::initRace(Sky* sky) {
    GxAudio::get()->playMusic("387358_RuviRudevIrederOvu.mp3", /*loop*/ true);
    Player::get()->setBackgroundMusicVolume(1);
    raceNode_ = addAt(this, GxNode::create(), {0, 0}).tag(kRaceNodeTag);
    // A screen 320 high keeps 240; one 600 high gives 600 - 160 = 440.
    const float skyY = std::max(240.0f, screenSize().height - 160); // It reaches the top of a tablet too.
    sky_ = addAt(this, sky, {screenSize().width / 2, skyY}).z(-2);
    drawBG();
    // No racers exist yet, so this places the road for kPlayerStart with no lead.
    moveCamera();

    raceLevel_.lock();
    setTouchPriority(kTouchPriority);
    setTouchEnabled(true);
    setKeypadEnabled(true);
    scheduleUpdate();
}

void DragRacing::onEnter() {
    GxLayer::onEnter();
    clearColorBefore_ = GxDirector::get()->getClearColor();
    GxDirector::get()->setClearColor(kClearColor);
}

void DragRacing::onExit() {
    GxDirector::get()->setClearColor(clearColorBefore_);
    GxLayer::onExit();
}

void DragRacing::cleanup() {
    // Done here so that the levels are also given back when the scene goes without exitDragRacing.
    giveBackGuiLevels();
    GxLayer::cleanup();
}

void DragRacing::giveBackGuiLevels() {
    for (GUILevelLocker& level : extraLevels_)
        level.unlock();
    raceLevel_.unlock();
}

void DragRacing::exitDragRacing() {
    if (std::exchange(hasLeft_, true))
        return;
    // Popping the scene and leaving the parent may drop the last other references, while members
    // are still needed below.
    const GxPointer<DragRacing> keptAlive = this;
    GxAudio::get()->stopMusic();
    resumeFactory();
    if (!isQuestRace_)
        RHGameCenterManager::reportScoreForCategory(Player::get()->getNumberOfRace(), "numberOfRace_id");
    else if (raceActive_)
        failQuest();
    // The stake counts as given up only once startRace has run; leaving before the start is
    // reported as such.
    if (raceActive_ && !isQuestRace_ && !settledFans_)
        RacingManager::get()->abandonStakedRace(/*isStakeGivenUp*/ raceStarted_);

    GxDirector::get()->popScene(); // First: the loot may open a screen of its own.
    dropLoot(this);
    JumpingIcon::collectAllOn(this);
    removeFromParent();

    GameManager* services = GameManager::get();
    if (!addedFriendId_.empty())
        services->addFriendByID(addedFriendId_, services->getBuildFriendType());
    // Not before the scene has changed: a window that an event opens would leave with the race.
    gxAfter(EventManager::get(), 2 * GxDirector::kFrameSeconds, &EventManager::checkAllEventDrivenAction);
}

void DragRacing::failQuest() {
    QuestManager* quests = QuestManager::get();
    quests->setQuestIsActive(false);
    quests->setCurQuestIndex(0);
    Player::get()->setShallSaveEventData(true);
    if (QuestMenu* list = quests->getActiveQuestMenu())
        list->eraseObject();
}

void DragRacing::addCurrencyHud(const char* screenName) {
    hudHolder_ = GxLayer::create();
    addChild(HUDLayer::create(hudHolder_, screenName), kHudZ, HUDLayer::kTag);
}

// The challenge names both sides. In the second round the opponent stands under PlayerID,
// otherwise under ChallengerID.
std::string DragRacing::getOpponentId() const {
    return challenge_.getString(round_ == race::kSecondRound ? "PlayerID" : "ChallengerID");
}

// The racers

SimpleCar* DragRacing::createSimpleCarWithDict(int carIndex, int color, GxDictionary* driver, bool updatesItself) {
    return SimpleCar::createSimpleCarWithDic(carIndex, color, driver, updatesItself);
}

SimpleCar* DragRacing::createSimpleCar(int carIndex, int color, bool updatesItself) {
    return SimpleCar::createSimpleCar(carIndex, color, updatesItself, /*singlePicture*/ false);
}

void DragRacing::loadCars() {
    // The last argument keeps the car from updating itself: update() already steps it, and a
    // second update would make it run too fast.
    playerCar_ = createSimpleCarWithDict(playerCarIndex_, kPlayerColor, Player::get()->getPlayerAvatarDic(), false);
    playerCar_->setPower(playerCarPower_);
    addAt(raceNode_, playerCar_.data(), kPlayerStart).scale(kRoadScale).z(10);
    playerCar_->setAsPlayerCar();
}

void DragRacing::setCpuCar(SimpleCar* car) {
    cpuCar_ = car;
}

void DragRacing::addOpponent(SimpleCar* car, int power) {
    setCpuCar(car);
    car->setPower(power);
    // Without a z of its own the opponent is drawn behind the player, who has 10.
    addAt(raceNode_, car, kOpponentStart).scale(kRoadScale);
}

// Holds only the cars' actions and scheduled calls; update() goes on calling doUpdate on them.
// Either car may be missing.
void DragRacing::holdRacers(bool held) {
    for (SimpleCar* car : {playerCar_.data(), cpuCar_.data()}) {
        if (car)
            held ? car->pauseSchedulerAndActions() : car->resumeSchedulerAndActions();
    }
}

bool DragRacing::canRecord() const {
    // Both limits must hold. storeInput does not check them itself, so ask here first.
    return recordedInputs_->count() < race::kRecordedShifts && raceTime_ <= race::kRecordedSeconds;
}

void DragRacing::storeInput(race::Input code) {
    // An entry is a pair of strings, the code and the time with five decimals: 3.25 seconds become
    // "3.25000".
    recordedInputs_->addObject(
        GxArray::create({GxString::create(gxFormat("%d", code)), GxString::create(gxFormat("%.5f", raceTime_))}));
}

// The race

void DragRacing::startRace() {
    if (hudHolder_)
        hudHolder_->setScale(0);
    raceStarted_ = true;
    discard(bannerPanel_);
    for (SimpleCar* car : {playerCar_.data(), cpuCar_.data()}) {
        if (car) {
            car->startEngine();
            car->playRecordedRace();
        }
    }

    // Remembers that there is something to undo, so resumeFactory acts once after a start and does
    // nothing if the race never began.
    isFactoryPaused_ = true;
    if (MainGameLayer* factory = Player::get()->getMainGameLayer())
        factory->pauseSchedulerAndActions();
    GxScheduler::get()->pauseTarget(SocialManager::get());
    GxScheduler::get()->pauseTarget(EventManager::get());
    Player::get()->setPauseActions(true);
}

void DragRacing::resumeFactory() {
    if (!std::exchange(isFactoryPaused_, false))
        return;
    if (MainGameLayer* factory = Player::get()->getMainGameLayer())
        factory->resumeSchedulerAndActions();
    GxScheduler::get()->resumeTarget(EventManager::get());
    GxScheduler::get()->resumeTarget(SocialManager::get());
    Player::get()->setPauseActions(false);
    Player::get()->checkIfCustomMessageAreAvailableOnS3Server(); // Its turn may have come during the race.
}

void DragRacing::update(float seconds) {
    // A longer frame, as after a stall, is dropped whole: neither the cars nor the clocks advance.
    if (seconds > kLongestFrame)
        return;
    // The rest that is shorter than a step waits for the next frame. If a step were 0.01, a frame
    // of 0.025 would run two and carry 0.005 over. The race thus does not depend on the frame
    // rate.
    for (secondsToRun_ += seconds; secondsToRun_ >= kStepSeconds; secondsToRun_ -= kStepSeconds) {
        for (SimpleCar* car : {cpuCar_.data(), playerCar_.data()}) {
            if (car)
                car->doUpdate(kStepSeconds);
        }
        // After both cars have moved, so that the finish is checked with the corrected places.
        keepSettledOrder();
        checkACarCrossedFinishLine(kStepSeconds);
    }
    moveMiniMapMarkers();
    moveCamera();
    updateTachyInterface();
    checkPerfectShift();
}

/// The player's own run stays as it was.
void DragRacing::keepSettledOrder() {
    constexpr float kGapAtFinish = 60;
    if (!contradictsRecordings_ || !raceActive_)
        return;
    const float x = playerCar_->getPosition().x;
    // The gap grows with the distance run, so the correction sets in gently. Halfway it is 30:
    // with the player at x 1000, an opponent who is to lose is held at 970 or less, one who is to
    // win at 1030 or more.
    const float gap = kGapAtFinish * getShareRun(*playerCar_);
    cpuCar_->setPositionX(playerWon_ ? std::min(cpuCar_->getPosition().x, x - gap)
                                     : std::max(cpuCar_->getPosition().x, x + gap));
}

void DragRacing::moveCamera() {
    const float playerX = playerCar_ ? playerCar_->getPosition().x : kPlayerStart.x;
    const float lead = cpuCar_ ? playerX - cpuCar_->getPosition().x : 0;
    // Half the lead goes to either side of the anchor. With a lead of 100 the player appears at
    // 170 and the opponent at 70; from 160 on the player stays at 200 and the opponent drops
    // further back.
    const float x = std::clamp(lead / 2, -kMaxCameraOffset, kMaxCameraOffset) - playerX + kCameraAnchor;
    // Must come before setPosition, since it needs the old place. The sky moves a tenth as far as
    // the road and so seems distant.
    if (sky_)
        sky_->moveScrolling((x - raceNode_->getPosition().x) / 10);
    raceNode_->setPosition({x, 16});
}

float DragRacing::getShareRun(const SimpleCar& car) {
    // Reaches 1 at the very place beyond which hasReachedFinish turns true.
    return (car.getPosition().x + kRacerReach) / (kRoadScale * kFinishDistance);
}

bool DragRacing::hasReachedFinish(const SimpleCar& car) {
    return car.getPosition().x + kRacerReach > kRoadScale * kFinishDistance;
}

void DragRacing::checkACarCrossedFinishLine(float seconds) {
    if (!playerCar_ || !isRacing())
        return;
    // Only the player's arrival ends the race. It is tested before the clock advances, so the step
    // that crosses the line is not added to raceTime_.
    if (hasReachedFinish(*playerCar_))
        return checkTheWinner();
    raceTime_ += seconds;
    // An opponent who arrives first merely stops his own clock.
    if (cpuCar_ && !hasReachedFinish(*cpuCar_))
        opponentTime_ += seconds;
}

float DragRacing::getSecondsToGo(const SimpleCar& car) {
    // The lower bound of 1 keeps a standing car from dividing by zero: 600 points take 3 seconds
    // at speed 200 and 600 seconds at rest.
    return (kRoadScale * kFinishDistance - car.getPosition().x) / std::max(car.getSpeed(), 1.0f);
}
