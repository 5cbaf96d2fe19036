/*
 * Takes a finished product off the production line, to a free shop spot or to the truck of a quest
 * that ordered its model. moveToParking plays the way out, and the last step of its animation
 * hands over to goToTruck or waitForNextFreeParkingSpot. No spot is reserved during that walk, so
 * one is looked for again on arrival, and comeBack puts the product back on its slot if none is
 * left. motion_ tells the other products that this one is under way, which keeps two of them from
 * walking to the same last spot.
 */
#include "products/Car.h"

#include "base/GxNotificationCenter.h"
#include "base/GxNumbers.h"
#include "brand/BrandManager.h"
#include "events/EventManager.h"
#include "ext/GxCallLambda.h"
#include "ext/GxForeach.h"
#include "factory/LayerBuilder.h"
#include "factory/MainGameLayer.h"
#include "graphics/GxSprite.h"
#include "player/DeferredSave.h"
#include "player/Player.h"
#include "products/CarLockManager.h"
#include "products/CarMotion.h"
#include "products/CarParts.h"
#include "quests/QuestManager.h"
#include "quests/QuestTruck.h"
#include "scene/GxDirector.h"
#include "services/GameManager.h"
#include "shops/CommercialShop.h"
#include "store/NeedThisItem.h"

using CarMotion::after;

namespace {

constexpr int kProductsWithLoggedSteps = 4;
constexpr int kMaxReputation = 500000;

CommercialShop* shopAt(int index) {
    return Player::get()->getCommercialShopLine()->at<CommercialShop>(index);
}

// The first shop in line order wins. Index 0 is a valid answer, so callers test the optional and
// not the number.
std::optional<int> findShopWithFreeSpot() {
    const int shops = static_cast<int>(Player::get()->getCommercialShopLine()->count());
    for (int index = 0; index < shops; ++index) {
        if (CommercialShop* shop = shopAt(index); shop && shop->hasFreeParkingSpot())
            return index;
    }
    return std::nullopt;
}

/// The truck of the quest that runs, if that still needs this model.
QuestTruck* truckFor(int carIndex) {
    const QuestManager* quests = QuestManager::get();
    const bool isOrdered = quests->questIsActive() &&
                           quests->checkIfIsQuestItemForConditionType(OBJECTIVE_TYPE::ProductsOfModel, carIndex);
    return isOrdered ? quests->getCurrentQuestTruck() : nullptr;
}

// Example: 25 built, price 1000, 500 working points and quality 50 give a fame of 3.4, so about
// 3400 from the price, 3500 with the work, and 5250 after the quality factor of 1.5.
int reputationFor(int carIndex, double quality) {
    const CarLockManager* catalogue = CarLockManager::get();
    // The division is between whole numbers, so fame rises in steps of ten products: 9 built give
    // 1.4, 10 give 2.4.
    const float fame = catalogue->getNumberOfCarBuilt(carIndex) / 10 + 1.4f;
    const int ofPrice = gxSaturatedInt(catalogue->getSalePriceForCarIndex(carIndex) * fame);
    const int withWork = gxSaturatedInt(ofPrice + catalogue->getTotalWpForCar(carIndex) * 0.2f);
    // Quality 0 halves the reputation, 25 leaves it as it is, and 100 multiplies it by 2.5. The
    // cap comes last, so it holds for the final figure.
    return std::min(kMaxReputation, gxSaturatedInt(withWork * (quality / 50 + 0.5)));
}

} // namespace

void Car::goToShop() {
    GxDirector::get()->pushScene(LayerBuilder::get()->createShopLayer(), 0.2f);
}

// Logs for the first products alone: with 3 built so far a step is still logged, with 4 it no
// longer is.
void Car::logBuildNextStep(int progress, const std::string& group) const {
    if (Player::get()->getTotalCarBuilt() >= kProductsWithLoggedSteps || !Player::get()->mustBeGroups(group))
        return;
    GameManager::get()->logGameEvent(
        "BUILD_STEP_EVENT", {{"CAR_MODEL", std::to_string(carToBuild_)}, {"progress", std::to_string(progress)}});
}

void Car::applyQualityConsequences() {
    BrandManager::get()->addQualityValue(gxSaturatedInt(curQuality_));
    // The reputation depends on the quality of this one product, so it goes into a copy of the
    // consequence.
    const RHDict consequence = carData_.getDictionaryEx("consequence").copy();
    consequence.getDictionaryEx("ressources").setInt("reputation", reputationFor(carToBuild_, curQuality_));
    EventManager::get()->applyConsequence(consequence);
}

void Car::moveToParkingStep() {
    isQuestCar_ = truckFor(carToBuild_) != nullptr;
    setClickArrowVisible(false);
    if (isQuestCar_) {
        moveToQuestTruck();
        return;
    }
    goToParking_ = true;
    // Called for its side effect: when there is no room, it shows the move arrow. The result is
    // not needed here.
    checkIfFreeParkingIsAvaible();
}

void Car::explainMissingParking() {
    if (!checkIfFreeParkingIsAvaible())
        Player::get()->addPopupWindow(NeedThisItem::create(NeedThisItem::Need::Parking, 0), 0);
}

// Also false when the product's slot lies beyond the player's production slots, even if a shop has
// room. A failed check shows the move arrow; a successful one does not hide it, which
// leaveWhenThereIsRoom does itself.
bool Car::checkIfFreeParkingIsAvaible() {
    if (carSlotPosition_ <= Player::get()->getGeneralProductionLineSlot() && findShopWithFreeSpot())
        return true;
    moveArrow_->setScale(1);
    return false;
}

void Car::leaveWhenThereIsRoom() {
    const bool isOrdered = truckFor(carToBuild_) != nullptr;
    // An ordered product needs no shop spot, so neither test holds it up. Others leave one at a
    // time, because a spot is taken only on arrival and two walkers could count on the same one.
    if (!isOrdered && (!checkIfFreeParkingIsAvaible() || isAnyWalkingToShop()))
        return;
    // Must be set before moveToParking, which picks the end of the walk by it.
    isQuestCar_ = isOrdered;
    moveArrow_->setScale(0);
    moveToParking();
}

// Products on their way to a truck do not count, as they take no spot. One whose truck has gone
// counts again, since goToTruck clears its isQuestCar_.
bool Car::isAnyWalkingToShop() {
    for (const Car* car : GxForeach<Car>(Player::get()->getCarArray())) {
        if (car->motion_ == Motion::Leaving && !car->isQuestCar_)
            return true;
    }
    return false;
}

void Car::moveToParking() {
    const auto move = [](float seconds, float x, float y) { return GxMoveBy::create(seconds, {x, y}); };
    motion_ = Motion::Leaving;
    goToParking_ = false;
    setClickArrowVisible(false);

    // The robot reaches down while the car waits half a second, then both rise by 20 and move on
    // together. Its vertical moves add up to 0, so it ends at its old height.
    upperRobot_->runAction(GxSequence::create(
        {move(0.5f, 0, -55), move(0.5f, 0, 20), move(1, 40, -25), move(0.5f, 0, -25), move(0.5f, 0, 85)}));
    // The wheels jolt when the car is set down after 2.5 seconds, then make six turns in 3
    // seconds. A car without these sprites just skips this.
    for (const int wheel : {CarParts::kWheel1, CarParts::kWheel2}) {
        if (GxNode* sprite = carNode_->getChildByTag(wheel)) {
            sprite->runAction(GxSequence::create(
                {GxDelay::create(2.5f), move(0.1f, 0, 2), move(0.1f, 0, -2), GxRotateBy::create(3, 2160)}));
        }
    }
    // The steps add up to 4.1 seconds before the callback. Which method is called is settled now,
    // so a later change of isQuestCar_ does not alter it.
    carNode_->runAction(GxSequence::create(
        {GxDelay::create(0.5f), move(0.5f, 0, 20), move(1, 40, -25), move(0.5f, 0, -32), move(0.1f, 0, 2),
         move(1.5f, 150, 0),
         GxCallFunc::create(this, isQuestCar_ ? &Car::goToTruck : &Car::waitForNextFreeParkingSpot)}));
    robotShadow_->runAction(GxSequence::create({GxDelay::create(1.5f), move(1, 80, -17), move(1.5f, 100, 0)}));
}

// CarLockManager listens for this event and parses the text back into a model number to count the
// product.
void Car::callAddToCarBuild() {
    GxNotificationCenter::get()->postNotification("Event.NewCarBuilt", GxString::create(std::to_string(carToBuild_)));
}

// Reached at the end of the walk, or from goToTruck when the truck is gone. Other products may
// have filled the shops meanwhile.
void Car::waitForNextFreeParkingSpot() {
    if (findShopWithFreeSpot())
        goToNextFreeParkingSpot();
    else
        comeBack();
}

// There is no walk back: the state is reset and written to the slot's data, then a new car is
// created there and this one is erased. It works because leaveLine has not yet run, so the slot is
// still taken by this product.
void Car::comeBack() {
    motion_ = Motion::Standing;
    goToParking_ = true;
    updateDataInCarSlotProduction();
    Player::get()->createCar(carSlotPosition_, /*restored*/ true);
    eraseObject();
}

void Car::goToNextFreeParkingSpot() {
    const std::optional<int> shopIndex = findShopWithFreeSpot();
    if (!shopIndex)
        return;
    // Comes after the search, so that a product without a spot keeps its slot.
    leaveLine();
    parkingShopIndex_ = *shopIndex;
    CommercialShop* shop = shopAt(parkingShopIndex_);

    // Leaving the old parent may drop the last reference to this object, so one is held until the
    // shop has taken it as a child.
    const GxPointer<Car> keepAlive = this;
    removeFromParentAndCleanup(false);
    shop->addChild(this, 2);
    setPosition({0, 0});
    masterNode_->setPosition({0, 0});
    carNode_->setPosition({90, 20});
    setClickArrowVisible(false);

    // The spot is taken and the data marked as changed before the save is asked for.
    parkingPositionString_ = GxCopy(shop->getAFreePositionForCar(this));
    markAsDelivered();
    saveAfterThisAction();
    const GxPoint spot = parkingPositionString_ ? gxPointFromText(parkingPositionString_->getText()) : GxPoint();
    carNode_->runAction(GxSequence::create(
        {GxJumpTo::create(1, spot + GxPoint(-45, 0), 100, 1), GxCallFunc::create(this, &Car::replaceByStaticSprite)}));
}

void Car::replaceByStaticSprite() {
    const Player* player = Player::get();
    MainGameLayer* factory = player->getMainGameLayer();
    if (factory && player->isTutorialFinished("carIsReadyToSale") && !player->isTutorialFinished("carOptions"))
        factory->tutorialCarOptions();
    // The shop is looked up anew by its index, because a second has passed since the jump began.
    if (CommercialShop* shop = shopAt(parkingShopIndex_))
        shop->generateStaticSpriteForCar(this);
    eraseObject();
}

// When findTruck returns null, it has already sent the product to a shop or back to its slot, and
// this object may be erased. The caller must then return without touching it.
void Car::goToTruck() {
    // It may be gone, or another quest's, now or by the end of the way.
    const auto findTruck = [this]() -> QuestTruck* {
        if (QuestTruck* truck = truckFor(carToBuild_))
            return truck;
        gxLog("%s : %s", "goToTruck", "SHARED QUEST MANAGER HAVE NO CURRENT QUEST TRUCK");
        isQuestCar_ = false;
        waitForNextFreeParkingSpot();
        return nullptr;
    };
    if (!findTruck())
        return;
    // The truck is not kept across the 2.5 seconds of driving but looked up again before loading.
    carNode_->runAction(GxSequence::create({GxMoveBy::create(2.5f, {300, 2}), GxCallLambda::create([this, findTruck] {
                                                if (QuestTruck* truck = findTruck())
                                                    truck->loadCar(this);
                                            })}));
}

void Car::leaveLine() {
    motion_ = Motion::Gone;
    const int lastSlot = static_cast<int>(Player::get()->getProductionLine()->count()) - 1;
    // The line may have become shorter than the slot number: slot 5 in a line of 4 becomes 3. This
    // has to happen before the slot is freed.
    carSlotPosition_ = std::min(carSlotPosition_, lastSlot);
    freeOccupiedProductionLineSlot();
    lowerRobotNode_->setScale(0);
    callAddToCarBuild();
    fillFirstSlot();
    if (MainGameLayer* factory = Player::get()->getMainGameLayer())
        factory->tutorialCarHasLeftLine();
}

void Car::markAsDelivered() {
    Player::get()->setShallSavePlayerData(true);
    Player::get()->setShallSaveProductionData(true);
}
