/*
 * Puts products on the spots of a shop and draws the figures that stand for them.
 * localParkingSpotData_ holds what is saved, with keys numbered from 1 and a carStockedIndex of 0
 * for a free spot, while stockedCarsLine_ holds the figure under the same key. stockProduct fills
 * the first, generateStaticSprite the second, so a product can be stocked before it is seen. After
 * a load, restoreAllCars brings the two in line.
 */
#include "shops/CommercialShop.h"

#include "base/GxNumbers.h"
#include "base/GxString.h"
#include "base/GxText.h"
#include "ext/RHArray.h"
#include "ext/RHDict.h"
#include "platform/PlatformInterface.h"
#include "player/Player.h"
#include "products/Car.h"
#include "products/CarLockManager.h"
#include "products/CarRenderer.h"
#include "shops/CommercialShopInfoBar.h"
#include "shops/OptionBox.h"
#include "ui/Layout.h"

#include <cmath>

namespace {

void addGroundShadow(GxSprite* product) {
    if (!product->getTexture())
        return;
    GxSprite* shadow = GxSprite::createWithTexture(product->getTexture());
    // The shadow is the product's own picture in black, pressed to 30 percent of its height and
    // set behind it. As a child it moves and goes with the product.
    addAt(product, shadow, {0, 0}).anchor(0, 0).scale(1, 0.3f).color(kGxBlack).opacity(60).z(-1);
    shadow->setSkewX(-35);
}

} // namespace

std::string CommercialShop::getSpotKey(int spot) {
    return gxFormat("spot%i", spot);
}

RHDict CommercialShop::getSpot(const std::string& spotKey) const {
    // What is returned refers to the stored dictionary, so writing through it changes the spot
    // itself, as freeSpot does.
    return RHDict(localParkingSpotData_).getDictionary(spotKey);
}

GxPoint CommercialShop::getSpotOnStreet(const std::string& spotKey) const {
    // The spot's position is relative to the shop and unscaled. A shop at x 300 with a spot at x
    // 50 gives 300 + 50 * kScale.
    return getPosition() + getSpot(spotKey).getPoint("position") * kScale;
}

std::vector<int> CommercialShop::getOccupiedSpots() const {
    std::vector<int> occupied;
    // Relies on keys without gaps: with three entries it looks at spot1 to spot3, and an entry
    // under a higher number would be missed.
    for (int spot = 1; spot <= RHDict(localParkingSpotData_).count(); ++spot) {
        if (getSpot(getSpotKey(spot)).getInt("carStockedIndex") != 0)
            occupied.push_back(spot);
    }
    return occupied;
}

GxArray* CommercialShop::getAllOccupiedParkingSpotDic() const {
    GxArray* spots = GxArray::create();
    for (const int spot : getOccupiedSpots())
        spots->addObject(getSpot(getSpotKey(spot)).data());
    return spots;
}

unsigned CommercialShop::getNumberOfOccupiedParkingSpot() const {
    return getOccupiedSpots().size();
}

bool CommercialShop::hasFreeParkingSpot() const {
    return isParking() && getNumberOfOccupiedParkingSpot() < localParkingSpotData_->count();
}

// Stocking

GxString* CommercialShop::getAFreePositionForCar(Car* product) {
    // The same call stocks the product and finds its place, so asking twice fills two spots.
    const std::string key =
        stockProduct(product->getCarToBuild(), product->getPaintColorIndex(), product->getCurQuality());
    if (key.empty())
        return GxString::create("none");
    product->setParkingSpot(GxString::create(key));
    return getSpot(key).getGxString("position");
}

std::string CommercialShop::stockProduct(int model, int color, double quality) {
    int number = 1;
    // Ends at a free spot or one past the last, where a missing spot has to read as 0. With three
    // spots taken, number becomes 4, which is more than the count, and nothing is stocked.
    while (getSpot(getSpotKey(number)).getInt("carStockedIndex") != 0)
        ++number;
    if (number > RHDict(localParkingSpotData_).count())
        return {};

    Player* player = Player::get();
    const double usualSeconds = std::trunc(CarLockManager::get()->getCarSalingTimeForCarIndex(model, quality, 0, 0));
    const double now = PlatformInterface::getCurrentTime();
    const std::string key = getSpotKey(number);
    const RHDict spot = getSpot(key);
    spot.setInt("carStockedIndex", model);
    spot.setInt("carColorIndex", color);
    spot.setDouble("carStartSalingDate", now);
    // Both dates are written together with the model, since checkCarToRemove takes an occupied
    // spot with a past final date for a finished sale.
    spot.setDouble("carFinalSalingDate", now + std::trunc(getSellingTime(usualSeconds)));
    spot.setInt("carQuality", gxSaturatedInt(quality));
    spot.setInt("priceDiscount", 0);
    // The product gets its own copy, so that later changes to the player's option list don't reach
    // it.
    spot.setArray("carOptionData", GxCopy(RHDict(player->getCarOptionData()).getArray("OptionList")));
    localParkingSpotData_->setObject(key, spot.data());

    player->setShallSavePlayerData(true);
    player->makeAllCarAreSoldNotification();
    sendCustomerToLookCar();
    return key;
}

double CommercialShop::getSellingTime(double usualSeconds) const {
    // A "speed" benefit of 20 turns 600 seconds into 600 * 80 / 100 = 480.
    return usualSeconds * (100.0 - getCurrentBenefit("speed")) / 100;
}

void CommercialShop::restoreAllCars() {
    // The order matters: the figures are placed by the positions set here, and checkCarToRemove
    // can make a product ready only once its figure exists.
    checkParkingPositionWithGD_Data();
    for (const int number : getOccupiedSpots()) {
        const std::string key = getSpotKey(number);
        generateStaticSprite(getSpot(key).getInt("carStockedIndex"), getSpot(key).getInt("carColorIndex"), key);
    }
    checkCarToRemove();
}

void CommercialShop::checkParkingPositionWithGD_Data() {
    const RHDict modelSpots = getParkingSpotInfoDictionnary();
    // A parking whose save has lost its spots could never sell again.
    const int count = localParkingSpotData_->isEmpty() ? modelSpots.count() : localParkingSpotData_->count();
    for (int number = 1; number <= count; ++number) {
        const std::string key = getSpotKey(number);
        // A spot that the model doesn't know keeps the position it was saved with.
        if (!modelSpots.hasDictionary(key))
            continue;
        const RHDict spot = getSpot(key);
        // Just the position comes from the model. The stocked product, its dates and its price
        // settings stay as saved.
        spot.copyKeysFromDict({"position"}, modelSpots.getDictionary(key));
        localParkingSpotData_->setObject(key, spot.data());
    }
}

void CommercialShop::checkCarToRemove() {
    if (Player::get()->isRunningTutorial())
        return;
    const double now = PlatformInterface::getCurrentTime();
    for (const int spot : getOccupiedSpots()) {
        const std::string key = getSpotKey(spot);
        // While the option box is open, the touched product is left alone even if its date has
        // passed, so that it isn't sold during the choice. A later call takes it up.
        const bool isBeingPriced = optionBox_ && key == touchedSpotKey_;
        if (!isBeingPriced && getSpot(key).getDouble("carFinalSalingDate") < now)
            carIsReadyToCollectAtPosition(spot);
    }
}

// The figures that stand for the products

void CommercialShop::generateStaticSpriteForCar(Car* product) {
    if (const GxString* key = product->getParkingSpot())
        generateStaticSprite(product->getCarToBuild(), product->getPaintColorIndex(), key->getText());
}

void CommercialShop::generateStaticSprite(int model, int color, const std::string& spotKey) {
    Player* player = Player::get();
    GxSprite* product = CarRenderer::get()->renderAvatarOfCar(player->getFrontRoomNode(), model, color, false, false);
    if (!product)
        return;
    addGroundShadow(product);
    // The anchor is at the middle of the lower edge, so the figure stands on the spot whatever its
    // height.
    product->setAnchorPoint({0.5f, 0});
    product->setPosition(getSpotOnStreet(spotKey));
    product->setScale(kScale);
    if (shouldPointAtOptions()) {
        GxSprite* stars = player->makeRotatingStarsForSprite(product);
        stars->setScale(stars->getScale() / 2);
    }
    addFigure(spotKey, product);
}

bool CommercialShop::shouldPointAtOptions() {
    return Player::get()->isTutorialFinished("carIsReadyToSale") && !Player::get()->isTutorialFinished("carOptions");
}

GxNode* CommercialShop::getFigure(const std::string& spotKey) const {
    const GxArray* figures = stockedCarsLine_->get<GxArray>(spotKey);
    // The figure is the first object of the array that addFigure stores under the key.
    return figures ? figures->at<GxNode>(0) : nullptr;
}

// Finds a product that nobody has come to buy yet, and gives null if there is no product or each
// one has a buyer.
GxNode* CommercialShop::findFigureOnSale() const {
    for (const std::string& key : stockedCarsLine_->allKeys()) {
        if (!hasBuyer(key))
            return getFigure(key);
    }
    return nullptr;
}

void CommercialShop::addFigure(const std::string& spotKey, GxNode* figure) {
    // Replaces what was stored under the key, but doesn't take an earlier figure off the street.
    // That is the work of removeFigure.
    stockedCarsLine_->setObject(spotKey, GxArray::create({figure}));
    infoBar_->displayOccupationLabel();
    reorderCarZ();
}

void CommercialShop::removeFigure(const std::string& spotKey) {
    if (GxNode* figure = getFigure(spotKey)) {
        // The alert goes first, while the figure it belongs to is still in the scene.
        removeAlert(figure);
        figure->removeFromParent();
    }
    stockedCarsLine_->removeObjectForKey(spotKey);
}

void CommercialShop::reorderCarZ() {
    for (const std::string& key : stockedCarsLine_->allKeys()) {
        GxNode* figure = getFigure(key);
        // A lower figure is nearer and must cover those behind it: y 40 gives -45 and y 100 gives
        // -105. The positions must be set before this runs.
        figure->setZOrder(gxSaturatedInt(-5 - figure->getPosition().y));
    }
}
