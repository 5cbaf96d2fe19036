/*
 * Builds the factory scene and starts the game in it. Creating the layer runs init, which puts up
 * the backdrop and the camera, then restores the save or starts afresh, and after that adds the
 * shops, the interface and the touch handling. Player is the shared state: it is given the nodes
 * made here, and later steps fetch them back from it, so the backdrop has to exist before workers
 * or cars do. Once running, update drives the player, the sky and the notices, while other code
 * comes in through the popup, worker, building and timer methods.
 */
#include "factory/MainGameLayer.h"

#include "addons/GxLocalNotification.h"
#include "app/AppDelegate.h"
#include "base/GxNumbers.h"
#include "base/GxRandom.h"
#include "campaigns/CampaignManager.h"
#include "campaigns/CampaignMiniWindow.h"
#include "customers/CustomerManager.h"
#include "events/EventManager.h"
#include "ext/GxAfter.h"
#include "factory/HUDLayer.h"
#include "factory/LayerBuilder.h"
#include "factory/Room.h"
#include "factory/Sky.h"
#include "platform/PlatformInterface.h"
#include "player/Player.h"
#include "products/BreedingKeys.h"
#include "products/CarLockManager.h"
#include "research/ResearchManager.h"
#include "scene/GxDirector.h"
#include "services/GameManager.h"
#include "shops/CommercialEmptyLot.h"
#include "shops/CommercialShopBuilder.h"
#include "social/SocialManager.h"
#include "ui/EventPrompt.h"
#include "ui/Flourishes.h"
#include "ui/GuiInfo.h"
#include "ui/Notices.h"
#include "workers/Worker.h"
#include "workers/WorkerManager.h"

namespace {

constexpr int kLayerTag = 558;
/// After the things in the factory, which may claim a touch for themselves.
constexpr int kTouchPriority = 5;

// On the layer
constexpr int kSkyZ = -100;
// Layers from back to front: sky at -100, camera with the whole factory at 1, nodes below the
// interface at 50, interface at 500.
constexpr int kCameraZ = 1;
constexpr int kBelowInterfaceZ = 50;
constexpr int kHudZ = 500;
// On the camera
constexpr int kFrontRoomNodeZ = 1;
constexpr int kRoomNodeZ = 2;
constexpr int kFloorZ = 10;
// On the floor
constexpr int kWorkerZ = 100;

constexpr float kFloorScale = 2;
constexpr int kFrontRooms = 6;
constexpr int kFrontRoomSpacing = 100;
constexpr float kPlayZoneHeight = 320;
constexpr float kSkyRise = 20;
constexpr float kRoomDepth = -20;

constexpr float kSecondsToShowBuilding = 1;
constexpr float kFirstVersionWithPreloading = 1.7f;
constexpr float kSecondsBetweenPreloads = 0.2f;
constexpr int kFirstWorkerModel = 1;
constexpr int kThirdWorkerCharacter = 2;
constexpr float kFirstWorkersSpacing = 4;
constexpr float kArrivalWidth = 100;

constexpr float kTimerFontSize = 16;

// With a random fraction from 0 to 1, y lies between -40 and -30, so workers don't stand in one
// exact row.
GxPoint workerPositionAt(float x) {
    return {x, gxRandomFraction() * 10 - 40};
}

GxPoint arrivalPosition() {
    return workerPositionAt(gxRandomFraction() * kArrivalWidth);
}

// Needs the player's world node, so the background must have been built first. Handing the worker
// back lets callers return it directly.
Worker* putOnFloor(Worker* worker) {
    Player::get()->getWorldNode()->addChild(worker, kWorkerZ);
    return worker;
}
constexpr float kSecondsBetweenMailChecks = 240;

/// Those on the device may be another factory's, or in another language.
void renewReminders() {
    // Both kinds are cancelled before any is set again, so a reminder whose work has already ended
    // simply stays gone.
    for (const char* type : {"research", "breeding"})
        GxLocalNotification::cancelAllWithType(type, "daveruruVidod.mp3");
    if (ResearchManager* research = ResearchManager::get(); research->getSecondsLeft() > 0)
        research->skipTime(0); // Sets its reminder.
    const RHDict egg = CarLockManager::get()->getBreedStatus();
    // A start of 1000, a length of 600 and a current time of 1200 leave 400 seconds. Zero or less
    // means the time is up, and no reminder is set.
    const double secondsLeft = egg.getDouble(BreedingKeys::kStart) + egg.getDouble(BreedingKeys::kLength) -
                               PlatformInterface::getCurrentTime();
    if (secondsLeft > 0)
        CarLockManager::get()->completeBreedingNotification(gxSaturatedInt(secondsLeft));
}

} // namespace

GxScene* MainGameLayer::scene() {
    // The layer's init runs inside create, so the player gets this scene only after the game has
    // been loaded.
    GxScene* scene = GxScene::createWithChild(create());
    Player::get()->setGameScene(scene);
    return scene;
}

MainGameLayer* MainGameLayer::create() {
    return gxCreate<MainGameLayer>();
}

MainGameLayer::MainGameLayer() = default;
MainGameLayer::~MainGameLayer() = default;

bool MainGameLayer::init() {
    gxLog("Main layer init");
    Player* player = Player::get();
    setKeypadEnabled(true);
    GxDirector::get()->setClearColor(kUsualClearColor);
    // Set before anything is built, so that code called during the loading below can reach this
    // layer through the player.
    player->setMainGameLayer(this);
    player->setTutorialIsOn(false);
    buildBackground();

    // Read once, before either branch runs, so the version check further down still knows which
    // way the game began.
    const bool hasSave = player->saveFileExist();
    CampaignManager::get()->initRefreshCampaigns();
    if (hasSave)
        restoreGame();
    else
        startNewGame();
    // Has to follow the loading: it looks at whether the player's line of shops is empty, and
    // would otherwise judge it before the saved shops are in.
    buildCommercialZone();

    setMainHud(HUDLayer::create(GxLayer::create(), HUDLayer::kFactoryScreen));
    addChild(mainHud_, kHudZ, HUDLayer::kTag);
    setTag(kLayerTag);
    // This asks the layer's own flag, not the player's flag that was cleared above. It starts
    // false, so the introduction runs here only if one of the steps before has switched it on.
    if (isTutorialOn())
        runTutorial();
    setTouchPriority(kTouchPriority, /*swallows*/ false);
    setTouchEnabled(true);
    CustomerManager::get()->getCurrentAvatarDic(); // Gives a new player a look.

    player->setStartUpComplete(true);
    player->checkIfCustomMessageAreAvailableOnS3ServerDelayed(kSecondsBetweenMailChecks);
    // Keeps the time spent on loading out of the first update, which would otherwise get it as one
    // huge step.
    GxDirector::get()->setNextDeltaTimeZero();
    displayTutorialFirstCar();
    if (hasSave && player->getSaveVersion() < PlatformInterface::appVersion())
        player->addLocalizationReferences();
    scheduleUpdate();
    gxAfter(this, 0, [] { EventManager::get()->checkMessageToOpen(); }); // Not at each return to the factory.
    return true;
}

// The player receives the front room node and the floor before initFactory runs, and the rooms
// come after that. The rooms put their pictures into roomNode, which joins the scene in addCamera.
void MainGameLayer::buildBackground() {
    Player* player = Player::get();
    LayerBuilder* builder = LayerBuilder::get();
    GxNode* floor = GxNode::create();
    floor->setScale(kFloorScale);
    setSky(builder->createSky());

    GxNode* roomNode = GxNode::create();
    player->setFrontRoomNode(GxNode::create());
    player->setRavo(floor);
    player->initFactory();
    // Held through a weak reference, so later code has to check that the room still exists.
    setFirstRoom(builder->createRoom(roomNode, {0, 0}, Room::kExterior));
    for (int index = 0; index < kFrontRooms; ++index)
        builder->createFrontRoom(roomNode, {index * kFrontRoomSpacing, 0}, index);

    addCamera(roomNode);
    addSky();
    if (player->useVertexZ())
        roomNode->setVertexZ(kRoomDepth);
}

void MainGameLayer::addCamera(GxNode* roomNode) {
    Player* player = Player::get();
    // Centres a zone 320 high: a window height of 640 gives (640 - 320) / 2 = 160. The cast drops
    // any fraction.
    setPlayZoneY(static_cast<int>((GxDirector::get()->getWinSize().height - kPlayZoneHeight) / 2));
    GxNode* camera = GxNode::create();
    camera->setAnchorPoint({0.5f, 0.5f});
    // The camera moves against the factory, hence the minus sign: a last room x of 400 puts it at
    // -100.
    camera->setPosition({-player->getLastRoomX() / 4, getPlayZoneY()});

    player->getWorldNode()->setPosition({player->getRavoOffSetX(), player->getRavoOffSetY()});
    camera->addChild(player->getFrontRoomNode(), kFrontRoomNodeZ);
    camera->addChild(player->getWorldNode(), kFloorZ);
    camera->addChild(roomNode, kRoomNodeZ);
    addChild(camera, kCameraZ, kCameraTag);
    player->setCameraNode(camera);
    // Remembers where the camera starts, as the sky's first reference for following it. It must
    // come after the position is set.
    skyCameraX_ = camera->getPosition().x;
}

void MainGameLayer::addSky() {
    if (!sky_)
        return;
    const GxSize window = GxDirector::get()->getWinSize();
    // Half of this difference, added to the window's centre, lines up the top edges of sky and
    // window; kSkyRise then lifts the sky 20 further. For a window height of 640 and a scaled sky
    // height of 600, the centre goes up by 20 + 20 = 40. A sky taller than the window gives a
    // negative difference and works the same way.
    const float uncovered = window.height - sky_->getSkySize().height * sky_->getScale();
    sky_->setAnchorPoint({0.5f, 0.5f});
    sky_->setPosition(window.center() + GxPoint(0, uncovered / 2 + kSkyRise));
    addChild(sky_, kSkyZ);
}

// Loading comes first because the steps after it test or use what was loaded: the workers, the
// production line, the research and the save version.
void MainGameLayer::restoreGame() {
    Player* player = Player::get();
    player->loadAllData();
    if (player->getWorkerPool()->isEmpty()) // Their file is lost, and nobody else can earn him new ones.
        spawnInitWorker();
    CarLockManager::get()->initRegisteredAchievements();
    if (firstRoom_)
        firstRoom_->updateLogo();
    // A line that the save has already filled is left alone, so no second car is put on it.
    if (player->isProductionLineFree(0))
        player->createCar(0, /*restored*/ true);
    player->checkLastTimeYouPlayed();
    renewReminders();
    if (player->getSaveVersion() < kFirstVersionWithPreloading) {
        CarLockManager::get()->setCarPreloaded(0);
        preloadRemainingCars();
    }
}

// Workers are placed before the first car is created, and the car is marked as new rather than
// restored.
void MainGameLayer::startNewGame() {
    Player* player = Player::get();
    player->setPlayerLoaded(true);
    player->updateTimeSinceBoot();
    CarLockManager::get()->checkAllCarLockStatus(); // What was never judged isn't saved.
    preloadRemainingCars();
    spawnInitWorker();
    player->createCar(0, /*restored*/ false);
}

void MainGameLayer::preloadRemainingCars() {
    schedule(&MainGameLayer::preloadNextCar, kSecondsBetweenPreloads);
}

// Puts three workers at x 4, 8 and 12. The third takes his figure from a character's dictionary.
// Also used for a save without workers, so the request to save them at the end matters in both
// cases.
void MainGameLayer::spawnInitWorker() {
    for (const int number : {1, 2})
        putOnFloor(Worker::create(kFirstWorkerModel, workerPositionAt(number * kFirstWorkersSpacing), false));
    const GxPoint position = workerPositionAt(3 * kFirstWorkersSpacing);
    GxDictionary* figure = WorkerManager::get()->getWorkerDicForCharacterIndex(kThirdWorkerCharacter);
    putOnFloor(Worker::createWithSprite(kFirstWorkerModel, position, false, figure));
    Player::get()->setShallSaveWorkerData(true);
}

void MainGameLayer::buildCommercialZone() {
    CommercialShopBuilder* builder = CommercialShopBuilder::get();
    // A restored line that has shops is kept; an empty one gets shop 0. The empty lot is created
    // afterwards in either case.
    if (Player::get()->getCommercialShopLine()->isEmpty())
        builder->createCommercialShop(0, false);
    emptyLot_ = builder->createCommercialEmptyLot();
}

void MainGameLayer::onEnterTransitionDidFinish() {
    GxLayer::onEnterTransitionDidFinish();
    if (const AppDelegate* application = AppDelegate::get())
        gxLog("End loading at : %f", PlatformInterface::getCurrentTime() - application->getLaunchTime());
    Player::get()->setShallConnectToSocialPlatform(SocialManager::get()->isSessionValid());
    showCampaignWindow();
}

void MainGameLayer::showCampaignWindow() {
    CampaignManager* campaigns = CampaignManager::get();
    // The tag check stops a second window from being put up when the layer already has one.
    if (!campaigns->isCampaignActive() || !GameManager::get()->isLogin() || getChildByTag(CampaignMiniWindow::kTag))
        return;
    campaigns->removeCurrentCampaignMiniWindow();
    CampaignMiniWindow* window = CampaignMiniWindow::create();
    // A failed creation is passed on as null, which is why the bar is updated only after a check.
    campaigns->setCurrentCampaignMiniWindow(window);
    if (window)
        window->updateBar();
}

// The player is updated before the sky, so the sky follows the camera position that this frame
// ends up with.
void MainGameLayer::update(float seconds) {
    Player::get()->update(seconds);
    scrollSky();
    Notices::update(seconds);
}

void MainGameLayer::keyBackClicked() {
    // The key works only with no GUI level open and clicks allowed. It then closes an open action
    // menu, or asks about leaving the game if there is none.
    if (!GuiInfo::isOnGuiLevel(0) || Player::get()->getForbidClicks()) // A button is still going down.
        return;
    if (mainHud_ && mainHud_->getActionMenu())
        mainHud_->closeActionMenu();
    else
        Player::get()->addPopupWindow(EventPrompt::createForExitGame(), 0);
}

void MainGameLayer::setMainHud(HUDLayer* hud) {
    mainHud_ = hud;
}

void MainGameLayer::setSky(Sky* sky) {
    sky_ = sky;
}

void MainGameLayer::setFirstRoom(Room* room) {
    firstRoom_ = room;
}

void MainGameLayer::addPopupWindow(GxNode* node, int zOffset) {
    // With the topmost child at 500 and an offset of 0, the popup goes to 501, and the next one is
    // placed above that.
    addChild(node, Player::get()->getTopZ(this) + zOffset + 1);
}

void MainGameLayer::addChildBellowInterface(GxNode* node) {
    addChild(node, kBelowInterfaceZ);
}

Worker* MainGameLayer::addWorker(int workerModel, bool restored) {
    return putOnFloor(Worker::create(workerModel, arrivalPosition(), restored));
}

Worker* MainGameLayer::addWorker(int workerModel, bool restored, GxDictionary* workerData) {
    return putOnFloor(Worker::createWithWorkerData(workerModel, arrivalPosition(), restored, workerData));
}

void MainGameLayer::buildNewBuilding(int buildingIndex) {
    if (emptyLot_)
        emptyLot_->startConstructionBuilding(buildingIndex);
    // aimCameraAt would move a locked camera too, so the lock has to be tested here. Construction
    // starts either way.
    if (!isLockCamera()) // The player may have bought it far away from there.
        aimCameraAt(viewOfPlot(), kSecondsToShowBuilding, /*across*/ 0.5f);
}

// Replaces the label at each call instead of changing its text. The old one goes first, so without
// an interface no outdated time stays behind.
void MainGameLayer::updateTimer(double secondsLeft) {
    hideTimer();
    if (!mainHud_)
        return;
    const std::string text = Player::get()->getLocalizedStringForRemainingTime(secondsLeft, "", /*showDays*/ true);
    timerLabel_ = addEdgedLabel(mainHud_, text, kTimerFontSize, {screenSize().width / 2 - 10, 20}).z(-1).get();
}

void MainGameLayer::hideTimer() {
    // The reference is cleared in the same step that reads it, so a second call finds nothing to
    // remove.
    if (GxNode* label = std::exchange(timerLabel_, nullptr))
        label->removeFromParent();
}
