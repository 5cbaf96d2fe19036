/*
 * Takes care of smaller jobs of the factory layer: retrying the login, sending cars down the
 * street, pulling reward icons to the finger and listing debug facts. A street car is held in two
 * places, the front room's node and streetCars_, and checkAllCar takes it out of both. The pull
 * toward the finger depends on lastTouchLocation_, which onTouchMoved stores.
 */
#include "factory/MainGameLayer.h"

#include "base/GxRandom.h"
#include "brand/BrandManager.h"
#include "ext/GxAfter.h"
#include "ext/GxForeach.h"
#include "ext/GxLabelTTFUtil.h"
#include "ext/GxSpriteExt.h"
#include "factory/JumpingIcon.h"
#include "platform/PlatformInterface.h"
#include "player/Player.h"
#include "products/CarLockManager.h"
#include "racing/SimpleCar.h"
#include "services/GameManager.h"
#include "social/SocialManager.h"
#include "ui/Layout.h"

namespace {

constexpr float kSecondsBetweenLoginAttempts = 15;

constexpr int kStreetCarZ = 500;
constexpr float kStreetCarScale = 2;
constexpr float kStreetCarKmh = 10;
/// Its x counts from the first shop.
constexpr GxPoint kStreetCarStart{100, 40};
constexpr float kStreetCarRunOut = 500;

constexpr float kRewardStepShare = 1 / 20.0f;
constexpr float kRewardReach = 20;
constexpr GxPoint kRewardGrip{-20, -40};

constexpr float kDebugFontSize = 10;

std::vector<std::string> debugLines() {
    std::vector<std::string> lines{"Build/Version : " + PlatformInterface::appVersionCodeString() + "/" +
                                   PlatformInterface::appVersionString()};
    if (GameManager::get()->isLogin())
        lines.push_back("QVID : " + GameManager::get()->getCurrentUserId());
    if (SocialManager::get()->isSessionValid())
        lines.push_back("FBID : " + SocialManager::get()->getPlayerID());
    const double savedAt = Player::get()->getLastSaveDataTimestamp();
    lines.push_back("last save time : " + PlatformInterface::formatTime("yyyy-MM-dd HH:mm:ss", savedAt));
    return lines;
}

} // namespace

// Calls itself again after 15 seconds for as long as there is no network. The first call that
// finds one starts the login and ends the chain.
void MainGameLayer::rescheduleFirstLogin() {
    if (PlatformInterface::isConnectedToNet())
        return GameManager::get()->loginWithCallBack();
    gxAfter(this, kSecondsBetweenLoginAttempts, &MainGameLayer::rescheduleFirstLogin);
}

void MainGameLayer::spawnACar() {
    const GxNode* firstShop = Player::get()->getCommercialShopLine()->at<GxNode>(0);
    if (!firstShop)
        return;
    // Models and colours are numbered from 1, hence the 1 added to the random value.
    const auto model = static_cast<int>(1 + gxRandomBelow(CarLockManager::get()->getTotalNumberOfCar()));
    const auto color = static_cast<int>(1 + gxRandomBelow(BrandManager::get()->getCountPaintColors()));
    SimpleCar* car = SimpleCar::createSimpleCar(model, color, /*updatesItself*/ true, /*singlePicture*/ false);
    if (!car)
        return;
    Player::get()->getFrontRoomNode()->addChild(car, kStreetCarZ);
    car->setPosition(kStreetCarStart + GxPoint(firstShop->getPosition().x, 0));
    car->setScale(kStreetCarScale);
    car->setCarSpeed(kStreetCarKmh);
    streetCars_->addObject(car);
    checkAllCar();
}

// Takes away at most one car per call: removeObject changes the array under the loop, so the
// method returns at once. With the last room at x 2000, a car goes once it is past 2500.
void MainGameLayer::checkAllCar() {
    for (GxNode* car : GxForeach<GxNode>(streetCars_)) {
        if (car->getPosition().x > Player::get()->getLastRoomX() + kStreetCarRunOut) {
            car->removeFromParent();
            streetCars_->removeObject(car);
            return;
        }
    }
}

void MainGameLayer::CreateForCar(GxCallFunc* onDone, GxCallFunc* onUpdate, double endTime, int priceInCash) {
    Player::get()->CreateForCar(onDone, onUpdate, endTime, priceInCash);
}

void MainGameLayer::gatherRewardTowardFinger() {
    const GxNode* floor = Player::get()->getWorldNode();
    // Undoes the floor's shift and scale, to compare finger and icons in the floor's own
    // coordinates: a touch at x 300 over a floor at 100 with scale 2 gives 100.
    const GxPoint finger = (lastTouchLocation_ - floor->getPosition()) / floor->getScale();
    GxArray* pool = Player::get()->getAllJumpIconPool();
    for (const GxPointer<JumpingIcon> icon : GxForeach<JumpingIcon>(pool)) {
        // A twentieth of the remaining way per call, so the icon slows down as it gets near: 200
        // points off becomes 190, then 180.5.
        icon->setPosition(icon->getPosition() + (finger - icon->getPosition()) * kRewardStepShare);
        if ((icon->getPosition() + kRewardGrip - finger).length() < kRewardReach) {
            icon->collectNow();
            pool->removeObject(icon);
            return;
        }
    }
}

void MainGameLayer::changeFactoryColor(GxColor3B color) {
    GxSpriteExt::tintSpritesOf(Player::get()->getFrontRoomNode(), color);
}

GxNode* MainGameLayer::updateDebugLayer() {
    GxNode* node = GxNode::create();
    float top = 0;
    for (const std::string& line : debugLines()) {
        // Each label hangs by its top left corner and the next starts below it: heights of 12 put
        // them at 0, -12 and -24.
        top -= addLabel(node, line, kDebugFontSize, {0, top}).anchor(0, 1)->getBoundingBox().size.height;
    }
    return node;
}
