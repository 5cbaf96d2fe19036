/*
 * Runs a product's time on the production line, from its creation in a slot, through taking a
 * queued model and sliding onward, to its removal. A timer calls update, which fetches a model if
 * there is none, asks getPhase what the flags add up to, and then tries to leave or to slide. A
 * slot is recorded twice, as a text in the player's live line and as an entry of the line to save,
 * and both are found by carSlotPosition_. Code that moves a product must therefore change both
 * records before and after that number changes, in the order moveNextFreePosition shows.
 */
#include "products/Car.h"

#include "actions/GxActions.h"
#include "audio/GxAudio.h"
#include "base/GxNumbers.h"
#include "base/GxText.h"
#include "events/EventManager.h"
#include "ext/GxAfter.h"
#include "ext/GxLocalize.h"
#include "ext/HDLabelTTF.h"
#include "ext/RHArray.h"
#include "factory/JumpingText.h"
#include "factory/MainGameLayer.h"
#include "player/Player.h"
#include "products/CarLockManager.h"
#include "products/CarRenderer.h"
#include "research/ResearchManager.h"
#include "ui/Layout.h"
#include "ui/Palette.h"

namespace {

constexpr int kTouchPriority = -5;
constexpr float kSecondsBetweenUpdates = 0.2f;
/// A slide earns this share of the experience of a sale.
constexpr int kSlideXpDivisor = 10;
// The cap takes effect once the sale's experience exceeds 100000, a tenth of which is 10000.
constexpr int kMaxSlideXp = 10000;

// The two words are for the live line. The saved entry has its own field, kSlotStatus, where an
// occupied slot is 1.
constexpr const char* kFree = "free";
constexpr const char* kOccupied = "occupied";
constexpr const char* kSlotStatus = "slotStatus";

// Does nothing when the line yields no text for the slot.
void markSlot(int slot, const char* status) {
    if (auto* entry = Player::get()->getProductionLine()->at<GxString>(slot))
        entry->setText(status);
}

} // namespace

Car* Car::create(GxNode* parent, int slot, bool restoring) {
    return gxCreate<Car>(parent, slot, restoring);
}

Car::Car() : touches_(this, kTouchPriority, /*swallows*/ false) {}

// The player can be gone before the last product is, and then there is nobody to dismiss the
// workers for.
Car::~Car() {
    if (Player::get())
        dismissWorkers();
}

// The order matters: the sprites must exist before a saved state is restored onto them, and the
// restored model and step decide whether the silhouette is shown.
bool Car::init(GxNode* parent, int slot, bool restoring) {
    Player* player = Player::get();
    touches_.capture();
    parentLineNode_ = parent;
    carSlotPosition_ = slot;

    GxPoint position;
    // With a transfer distance of 300, slot 2 lies at x = 600. A slot number beyond the general
    // line claims nothing and leaves the position at its default.
    if (slot < player->getGeneralProductionLineSlot()) {
        position.x = slot * player->getCarTransferDistance();
        RHDict(getCarState()).setInt(kSlotStatus, 1);
        markSlot(slot, kOccupied);
    }
    // update is virtual, so naming the base class's method still runs the one of Car.
    schedule(&GxNode::update, kSecondsBetweenUpdates);
    initSprite(position);
    if (restoring)
        restoreAllParameters();
    // A model at step 0 has been chosen but not begun, as when the game was saved in between.
    if (carToBuild_ > 0 && carBuildingStep_ == 0)
        showModelToCome();
    player->getCarArray()->addObject(this);
    createProgressBarInstance(0);
    hideProgressBar();

    workOnCar(1); // Ends a step that has all its points; a new product's step 0 is one.
    return true;
}

// The phase is worked out afresh from the flags, and the order of the tests ranks them. A moving
// product is Moving whatever else is set, and one bound for a shop counts as waiting for it before
// its work is looked at.
Car::Phase Car::getPhase() const {
    if (motion_ != Motion::Standing)
        return Phase::Moving;
    if (carToBuild_ == 0)
        return Phase::Empty;
    if (isAnimating())
        return Phase::Growing;
    if (goToParking_)
        return Phase::WaitingForShop;
    if (!isFinishBuilding_)
        return Phase::Working;
    return waitToMove_ ? Phase::WaitingForSlot : Phase::Ready;
}

void Car::update(float seconds) {
    // Comes before the phase is read, so that a product which has just got its model isn't treated
    // as Empty in the same pass.
    checkIfNeedToBuildCar();
    const Phase phase = getPhase();
    if (phase == Phase::WaitingForShop)
        leaveWhenThereIsRoom();
    // Workers still in the pool hold the product back, so it doesn't slide away from under them.
    if (phase == Phase::WaitingForSlot && carWorkerPool_->isEmpty())
        slideWhenNextSlotIsFree();
    refreshAutoMode(seconds);
}

void Car::checkIfNeedToBuildCar() {
    if (carToBuild_ == 0 && Player::get()->hasAnyCarToBuild())
        startTheBuildingProcess();
}

// Taking a model isn't a building step yet. Setting isFinishBuilding_ makes getPhase report Ready
// instead of Working, so the first step waits to be started.
void Car::startTheBuildingProcess() {
    carToBuild_ = Player::get()->getCurrentCarTobuild();
    // Must precede showModelToCome, which reads the colour index from carData_.
    loadCarSprite();
    showModelToCome();
    isFinishBuilding_ = true;
}

void Car::showModelToCome() {
    buildPreviewSprite_ = CarRenderer::get()->renderAvatarOfCar(masterNode_, carToBuild_,
                                                                carData_.getInt("menuColorIndex"), false, false);
    if (GxSprite* silhouette = buildPreviewSprite_) {
        silhouette->setPosition({0, 10});
        silhouette->setZOrder(-10);
        silhouette->setOpacity(80);
        silhouette->setColor({0, 0, 255});
        silhouette->setBlendFunc(kGxBlendShadow);
    }
    // The label is a weak reference and may have been removed. Without it there is nothing to
    // lift, reword or put the turning star behind.
    if (!selectLabel_)
        return;
    selectLabel_->setPosition(selectLabel_->getPosition() + GxPoint(0, 10));
    selectLabel_->setString(GxLocalize("lbl_workline_start"));

    addSprite(selectLabel_, "stars2.png", centered())
        .opacity(120)
        .color(kBrightGold)
        .z(-1)
        .run(GxRepeatForever::create(GxRotateBy::create(2, 360)))
        ->setBlendFunc(kGxBlendAdditive);
}

void Car::showPriceOf(int model) {
    Player* player = Player::get();
    std::string text = GxLocalize("msg_free");
    if (!player->isNextItemFree()) {
        const double price = RHDict(CarLockManager::get()->getCarData(model)).getInt("PriceCoins");
        const float discount = EventManager::get()->getDiscountForItemType("car", model);
        // The discount is a signed percentage that gets added: at -20, a price of 1000 shows as
        // "-800", grouped as the format does it.
        text = gxFormatText("-%'i", gxSaturatedInt(price + price * discount / 100));
    }
    // The free item is used up by being shown here, so the next model has its price again.
    player->setNextItemFree(false);
    masterNode_->addChild(JumpingText::createWithText(text, "coinSymbol.png", {0, 0}), 40);
}

// Runs at each update while the product waits, so the move arrow shows as long as the next slot is
// taken and vanishes at the moment the slide begins.
void Car::slideWhenNextSlotIsFree() {
    const bool isFree = Player::get()->isProductionLineFree(carSlotPosition_ + 1);
    moveArrow_->setScale(isFree ? 0 : 1);
    setClickArrowVisible(false);
    if (isFree)
        moveNextFreePosition();
}

void Car::moveNextFreePosition() {
    Player* player = Player::get();
    makeArrowDisappear();
    if (!player->isProductionLineFree(carSlotPosition_ + 1))
        return;
    // The next slot is claimed first, then the own one is freed while carSlotPosition_ still names
    // it. From slot 2, slot 3 is marked occupied and entry 2 is blanked; after the count goes up
    // below, the product is saved into entry 3.
    markSlot(carSlotPosition_ + 1, kOccupied);
    freeOccupiedProductionLineSlot();

    // A model worth 2500 gives 250 for a slide; one worth 150000 would give 15000 and is held to
    // 10000.
    const int xp = std::min(CarLockManager::get()->getXpReward(carToBuild_) / kSlideXpDivisor, kMaxSlideXp);
    player->addXp(xp);
    masterNode_->addChild(
        JumpingText::createWithText(gxFormatText("+%'i", xp), "xpSymbol.png", carNode_->getPosition()));

    waitToMove_ = false;
    // getPhase reports Moving from here until the delayed setIsFinishMovingTrue, which keeps
    // update from starting a second slide.
    motion_ = Motion::Sliding;
    const float seconds = ResearchManager::get()->getRobotTransferTime();
    clickArrow_->runAction(
        GxSequence::create({GxScaleTo::create(0, 0), GxDelay::create(seconds), GxScaleTo::create(0, 1)}));
    // Not an action of the arrow, whose actions others stop.
    gxAfter(this, seconds, &Car::setIsFinishMovingTrue);
    animMoveNextFreePosition();

    // Counted up at the start of the slide, not at its end, so that a save made on the way already
    // finds the product in its new slot.
    ++carSlotPosition_;
    updateDataInCarSlotProduction(carNode_->getPosition().y + carTransferDistance_);
}

void Car::animMoveNextFreePosition() {
    beginSlide();
    const float seconds = ResearchManager::get()->getRobotTransferTime();
    // Overshoots by 2 and springs back, so the net shift is exactly the transfer distance: 302 and
    // then -2 for a distance of 300.
    masterNode_->runAction(GxSequence::create(
        {GxEase::in(GxMoveBy::create(seconds, {carTransferDistance_ + 2, 0}), 2), GxMoveBy::create(0.02f, {-2, 0})}));
}

void Car::beginSlide() {
    GxAudio::get()->playEffect("hydrauliclifterShort.mp3", false, 1, 0.5f, 0.1f);
    removeToolAlert();
    // The callbacks wait for the same transfer time as the slide, so the tool alert is set and the
    // first slot refilled when the product has arrived.
    carNode_->runAction(GxSequence::create({GxDelay::create(ResearchManager::get()->getRobotTransferTime()),
                                            GxCallFunc::create(this, &Car::makeArrowAppear),
                                            GxCallFunc::create(this, &Car::setToolAlert),
                                            GxCallFunc::create(this, &Car::checkIfMustSpawnCar)}));
}

void Car::checkIfMustSpawnCar() {
    // Arriving in slot 1 means that slot 0 has just been left. Arrivals further on don't concern
    // the first slot.
    if (carSlotPosition_ != 1)
        return;
    fillFirstSlot();
    MainGameLayer* factory = Player::get()->getMainGameLayer();
    if (factory && factory->isWaitToMoveNextPosition())
        factory->tutorialHasMoveNextPosition();
}

void Car::fillFirstSlot() {
    if (Player::get()->isProductionLineFree(0))
        Player::get()->createCar(0, /*restored*/ false);
}

void Car::eraseObject() {
    // Leaving the array and the parent may drop the last other references. This one keeps the
    // object alive until the method has returned.
    const GxPointer<Car> keepAlive = this;
    Player* player = Player::get();
    player->getCarArray()->removeObject(this);
    removeToolAlert();
    touches_.release();
    cleanup();
    removeFromParent();
    markAsDelivered();
}

// If the assertion lets the game run on, the caller gets a new dictionary that belongs to no slot,
// and whatever is written to it is not saved.
GxDictionary* Car::getCarState() const {
    if (auto* state = Player::get()->getProductionLineToSave()->at<GxDictionary>(carSlotPosition_))
        return state;
    GX_ASSERT(false, gxFormat("No car state exists for car %i", carSlotPosition_).c_str());
    return GxDictionary::create();
}

// Acts on the slot that carSlotPosition_ names, so call it before that number changes.
void Car::freeOccupiedProductionLineSlot() {
    markSlot(carSlotPosition_, kFree);
    resetDataInCarSlotProduction();
}

void Car::resetDataInCarSlotProduction() {
    // Writes a newly made record over the entry, so the next product in this slot finds none of
    // the old values.
    CarDataRecord().saveDataTo(getCarState());
}

void Car::updateDataInCarSlotProduction() {
    updateDataInCarSlotProduction(carNode_->getPosition().y);
}

// Takes the height as a parameter because a caller may want to save one that the node doesn't have
// yet.
void Car::updateDataInCarSlotProduction(float carNodeY) {
    if (motion_ == Motion::Gone) // The slot may be another product's by now.
        return;
    carNodeY_ = carNodeY;
    const RHDict state = getCarState();
    saveDataTo(state);
    // Set after saveDataTo, so the entry ends up occupied whatever the record wrote.
    state.setInt(kSlotStatus, 1);
    Player::get()->setShallSaveProductionData(true);
}

// Writes just the progress of the step, not the whole record. The product must still hold its
// slot, since the entry is found by carSlotPosition_.
void Car::updateWpPointInCarSlot() {
    const RHDict state = getCarState();
    state.setDouble("currentWorkingPoint", currentWorkingPoint_);
    state.setDouble("requiredWorkingPoint", requiredWorkingPoint_);
    state.setBool("isFinishBuilding", isFinishBuilding_);
    Player::get()->setShallSaveProductionData(true);
}

void Car::setParkingSpot(GxString* spot) {
    parkingSpot_ = spot;
}
