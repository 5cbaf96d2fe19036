/*
 * Runs the paid rush of a shop. speedUp moves the dates forward at once, then schedules customers
 * and shakes over nine seconds, and applySpeedUpConsequence ends the rush by making the products
 * ready and selling them. cashDeskOwed_ carries over from start to end whether the cash desk must
 * be filled. A running tutorial holds the end back, and it is tried again until the tutorial is
 * over.
 */
#include "shops/CommercialShop.h"

#include "audio/GxAudio.h"
#include "ext/GxAfter.h"
#include "ext/RHDict.h"
#include "platform/PlatformInterface.h"
#include "player/Player.h"
#include "services/GameManager.h"
#include "shops/OptionBox.h"
#include "shops/StreetShows.h"

#include <algorithm>

namespace {

constexpr int kRushCustomers = 30;
constexpr float kSecondsBetweenRushCustomers = 0.3f;
constexpr float kRushSeconds = 9;
constexpr float kSecondsBetweenPolls = 0.5f;

// A line of 15 customers shakes the camera by 1.5, and a longer one by more.
constexpr float kShakePerCustomer = 1.5f / 15;
constexpr float kShakeSeconds = 0.05f;

} // namespace

void CommercialShop::speedUp() {
    customerBoost_ = kRushCustomers;
    // A desk that is full already has nothing more to get from this rush.
    cashDeskOwed_ = isCollectable() && !cashDeskFull_;
    bringDatesForward(PlatformInterface::getCurrentTime() + kRushSeconds);
    GxAudio::get()->playEffect("speedUpRay.mp3", false, 1, 0.5f, 0.8f);
    GameManager::get()->logGameEvent("SPEEDUP_SHOP", {{"BUILDING_MODEL", std::to_string(localModelIndex_)}});

    for (int customer = 0; customer < kRushCustomers; ++customer) {
        gxAfter(this, kSecondsBetweenRushCustomers * customer, [this] {
            makeCustomerAppear();
            shakeBG();
        });
    }
    gxAfter(this, kRushSeconds, &CommercialShop::applySpeedUpConsequence);
    // The weak reference lets the bar call back after the shop has gone.
    StreetShows::displaySpeedUpBar([shop = GxWeakRef<CommercialShop>(this)] {
        if (shop)
            shop->shakeBG();
    });
}

/// So that a game which ends during the rush keeps what was bought.
void CommercialShop::bringDatesForward(double latest) {
    for (const int number : getOccupiedSpots()) {
        const RHDict spot = getSpot(getSpotKey(number));
        spot.setDouble("carFinalSalingDate", std::min(spot.getDouble("carFinalSalingDate"), latest));
    }
    const RHDict cycle = collectData_;
    if (const double gained = cycle.getDouble("nextCollectInterval") - latest; gained > 0) {
        // The start moves back as far as the end, so the cycle keeps its length. With start 100,
        // end 700 and latest 300, 400 are gained and the cycle runs from -300 to 300.
        cycle.setDouble("startTime", cycle.getDouble("startTime") - gained);
        cycle.setDouble("nextCollectInterval", latest);
    }
    Player::get()->setShallSavePlayerData(true);
}

void CommercialShop::shakeBG() {
    Player* player = Player::get();
    if (player->isRunningTutorial()) // It may move the camera, which each shake would put back.
        return;
    const float amplitude = customerLine_->count() * kShakePerCustomer;
    player->shakeSprite(player->getCameraNode(), 1, amplitude, kShakeSeconds);
    // The figures shake against the camera at half its strength: 1.5 there means -0.75 here.
    for (const std::string& key : stockedCarsLine_->allKeys())
        player->shakeSprite(getFigure(key), 1, -amplitude / 2, kShakeSeconds);
}

void CommercialShop::applySpeedUpConsequence() {
    if (Player::get()->isRunningTutorial()) { // It may be about these products.
        gxAfter(this, kSecondsBetweenPolls, &CommercialShop::applySpeedUpConsequence);
        return;
    }
    resetCustomerBoost();
    if (cashDeskOwed_)
        setReadyToCollect();
    if (optionBox_)
        optionBox_->storeSettings(); // The rush pays what it shows.
    for (const int spot : getOccupiedSpots()) {
        carIsReadyToCollectAtPosition(spot);
        if (Player::get()->isTutorialFinished("carIsReadyToSale")) // Or it begins now, and waits for him to sell one.
            soldCarAtPosition(getSpotKey(spot));
    }
}
