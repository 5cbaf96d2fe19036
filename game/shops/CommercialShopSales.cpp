/*
 * Takes a product from the end of its selling time to the payment. carIsReadyToCollectAtPosition
 * marks the figure, gives it an arrow and an alert, and has findBuyer tie a browsing customer to
 * the spot; soldCarAtPosition later sends a car off, shows the sign, frees the spot and pays.
 * Between these two steps the state lies in the figure's tag, in buyersBySpot_ and in the spot's
 * dictionary. resetTimer goes the other way and puts products back to the start of their selling
 * time.
 */
#include "shops/CommercialShop.h"

#include "actions/GxActions.h"
#include "audio/GxAudio.h"
#include "base/GxNumbers.h"
#include "base/GxRandom.h"
#include "base/GxText.h"
#include "customers/Customer.h"
#include "events/EventManager.h"
#include "ext/GxAfter.h"
#include "ext/GxForeach.h"
#include "ext/RHDict.h"
#include "factory/JumpingIcon.h"
#include "factory/JumpingText.h"
#include "factory/MainGameLayer.h"
#include "platform/AdsService.h"
#include "platform/PlatformInterface.h"
#include "player/Player.h"
#include "products/CarLockManager.h"
#include "quests/QuestManager.h"
#include "racing/SimpleCar.h"
#include "scene/GxDirector.h"
#include "shops/CommercialShopInfoBar.h"
#include "shops/StreetShows.h"
#include "ui/Layout.h"

#include <algorithm>

namespace {

/// A sale that is collected sooner than this is a turbo sale.
constexpr double kTurboSeconds = 10;
constexpr int kMostXpPerSale = 25000;
/// Each of the two icons that jump out is worth this part of the price.
constexpr int kIconsPerPrice = 20;
constexpr int kMostLootPerSale = 100;
// The twelfth sale is the last that can bring an ad, so a run shows at most six from here.
constexpr int kLastSaleWithAd = 12;

int plusPercent(int amount, int percent) {
    // 100.0 turns the product into a double, so a large amount can't overflow an int before the
    // result is limited. An amount of 250 with 10 percent gives 250 * 110 / 100 = 275.
    return gxSaturatedInt(amount * (100.0 + percent) / 100);
}

/// Every second one of a run's first sales is followed by an ad.
void callAds() {
    // Static, so the count is shared by the shops and starts again with each run of the program. A
    // sale counts even if no ad is ready for it.
    static int sales = 0;
    ++sales;
    AdsService* ads = AdsService::get();
    if (sales <= kLastSaleWithAd && sales % 2 == 0 && ads->isShowInterstitialPackage(AdsService::kExtraPackage))
        ads->showInterstitial("CommercialShopSoldCar");
}

void dropQuestLoot(int model, GxPoint place) {
    if (!QuestManager::get()->questIsActive())
        return;
    const RHDict quest = QuestManager::get()->getCurrentQuestData();
    GxArray* loot = quest.getObject<GxArray>("sellingLoot");
    if (!loot)
        return;
    // The limit bounds the loop whatever the quest's data says: 250 drops 100 pieces, and 0 or
    // less drops none.
    for (int left = std::min(quest.getInt("sellingLootNumber", 1), kMostLootPerSale); left > 0; --left)
        EventManager::get()->makeRandomLootsAppearForCar(loot, place, model, nullptr);
}

// Tells how far the node's origin is from the middle of the screen, measured in the camera's
// space. On a screen 1000 wide, a node at x 700 there gives 500 - 700 = -200. Without a camera it
// is just half the width.
float cameraXToCenter(const GxNode& node) {
    const GxNode* camera = Player::get()->getCameraNode();
    return screenSize().width / 2 - (camera ? camera->convertToNodeSpace(node.convertToWorldSpace({})).x : 0);
}

} // namespace

// A product finds its buyer

void CommercialShop::carIsReadyToCollectAtPosition(int spot) {
    const std::string key = getSpotKey(spot);
    GxNode* figure = getFigure(key);
    // The tag keeps a product from getting a second arrow, alert and buyer, since checkCarToRemove
    // and the end of a rush may both come here for the same spot.
    if (!figure || figure->getTag() == kReadyTag)
        return;

    const GxPoint position = getSpot(key).getPoint("position");
    figure->setTag(kReadyTag);
    addArrow(figure, position);
    findBuyer(key);
    // In the middle of the screen: the tutorial locks the camera there.
    addAlert(figure, cameraXToCenter(*figure) - getMovePosition().x);

    const Player* player = Player::get();
    if (player->isTutorialFinished("carIsReadyToSale") || player->isRunningTutorial())
        return;
    // The lesson has to wait for GUI level 0. The direct call after this covers the case that the
    // level is 0 already and no change would be reported.
    GuiInfo::registerChangeListener(this);
    onChangedGuiLevel();
    GxDirector::get()->resume();
}

void CommercialShop::onChangedGuiLevel() {
    if (!GuiInfo::isOnGuiLevel(0))
        return;
    // Leaving the listeners before the tutorial starts means that a GUI change it causes can't
    // start it a second time.
    GuiInfo::unregisterChangeListener(this);
    if (MainGameLayer* factory = Player::get()->getMainGameLayer())
        factory->displayCarIsReadyToSaleTutorial();
}

void CommercialShop::addArrow(GxNode* figure, GxPoint spotPosition) {
    GxNode* holder = GxNode::create();
    GxSprite* arrow = GxSprite::createOrEmpty("greenArrow.png");
    addAt(holder, arrow, getArrowPosition(*figure, arrow->getContentSize()))
        .z(1)
        .tag(kArrowTag)
        .run(StreetShows::makeArrowBounce());
    // The holder carries the tag so that resetTimer can remove it from the figure together with
    // the arrow. A spot at y 120 gives a z order of 380, and a lower spot gives more.
    figure->addChild(holder, gxSaturatedInt(500 - spotPosition.y), kArrowTag);
}

GxPoint CommercialShop::getArrowPosition(const GxNode& figure, GxSize arrow) const {
    const GxSize size = figure.getContentSize();
    // A figure of 200 by 100 with an arrow of 40 by 60 gives x = 0.75 * 160 = 120 and y = 50 + 60
    // = 110.
    return {0.75f * (size.width - arrow.width), size.height / 2 + arrow.height};
}

void CommercialShop::findBuyer(const std::string& spotKey) {
    if (getBrowsingCustomers().empty())
        spawnARandomCustomer();
    // The list is read again because a customer may just have been spawned. It can still be empty,
    // and then the product is ready without a buyer.
    const std::vector<Customer*> candidates = getBrowsingCustomers();
    if (candidates.empty())
        return;
    Customer* buyer = candidates[gxRandomBelow(candidates.size())];
    buyer->buyCar(getFigure(spotKey));
    // This entry takes the customer out of getBrowsingCustomers, so the next product can't choose
    // him too.
    buyersBySpot_->setObject(spotKey, GxArray::create({buyer}));
}

// Goes through the line and leaves out whoever is in the buyers' array of some spot. The cast has
// no check, so buyersBySpot_ must hold nothing but GxArray objects.
std::vector<Customer*> CommercialShop::getBrowsingCustomers() const {
    std::vector<Customer*> browsing;
    for (Customer* customer : GxForeach<Customer>(customerLine_)) {
        const auto holdsCustomer = [customer](const GxDictionary::Entry& buyers) {
            return static_cast<const GxArray*>(buyers.object.data())->containsObject(customer);
        };
        if (std::none_of(buyersBySpot_->begin(), buyersBySpot_->end(), holdsCustomer))
            browsing.push_back(customer);
    }
    return browsing;
}

void CommercialShop::dismissBuyers(const std::string& spotKey) {
    for (Customer* buyer : GxForeach<Customer>(buyersBySpot_->get<GxArray>(spotKey)))
        buyer->killNow();
    // Removed after the loop, which still reads the array stored under this key.
    buyersBySpot_->removeObjectForKey(spotKey);
}

// The player collects the sale

void CommercialShop::validateSoldCar() {
    // The spot is the one touched last. If its product has gone meanwhile, soldCarAtPosition finds
    // no figure and does nothing.
    soldCarAtPosition(touchedSpotKey_);
}

void CommercialShop::soldCarAtPosition(const std::string& spotKey) {
    // freeSpot removes the figure, so a second call for the same sale ends here and pays nothing.
    if (!getFigure(spotKey))
        return;
    gxLog("SoldCarAtPosition %s", spotKey.c_str());
    // A copy, because freeSpot sets the spot's model, discount and bonus to 0 before paySale reads
    // them. With the spot itself, the sale would be paid as model 0.
    const RHDict sale = GxDictionary::createWithDictionary(getSpot(spotKey));
    spawnCarToSell(sale.getInt("carStockedIndex"), sale.getInt("carColorIndex"), this,
                   buyersBySpot_->get<GxArray>(spotKey));
    GxNode* sign = showSale(sale);
    dismissBuyers(spotKey);
    freeSpot(spotKey);
    paySale(sale, sign);

    // Held weakly, since the layer may be gone when the delayed call runs three seconds later.
    const GxWeakRef<MainGameLayer> factory = Player::get()->getMainGameLayer();
    if (factory && factory->isWaitCarSold()) {
        gxAfter(this, 3, [factory] {
            if (factory && factory->isWaitCarSold()) // Another sale may have been reported meanwhile.
                factory->tutorialCarHasBeenSold();
        });
    }
}

GxNode* CommercialShop::showSale(const RHDict& sale) {
    // Collected 4 seconds after its final date, a product is a turbo sale; after 12 seconds it
    // isn't. A date still to come gives a negative difference and counts as turbo too.
    const bool isTurbo = PlatformInterface::getCurrentTime() - sale.getDouble("carFinalSalingDate") < kTurboSeconds;
    // On the street, since customers walk there: they would hide a sign of the shop.
    const GxPointer<GxNode> sign = addAt(Player::get()->getFrontRoomNode(), StreetShows::makeSoldSign(isTurbo),
                                         getPosition() + sale.getPoint("position") * kScale)
                                       .scale(kScale)
                                       .z(5000)
                                       .get();
    // The lambda holds the sign through its GxPointer until killObject is done with it.
    gxAfter(this, 1, [this, sign] {
        killObject(sign);
        callAds();
    });

    Player::get()->shakeCamera();
    GxAudio::get()->playEffect("speedUpRay.mp3");
    if (isTurbo)
        gxAfter(this, 0.3f, [] { GxAudio::get()->playEffect("turboSold.mp3"); });
    return sign;
}

// The caller must hold a reference of its own, because the node is still used after it has left
// its parent.
void CommercialShop::killObject(GxNode* node) {
    node->removeFromParent();
    frozenChildren_->removeObject(node);
}

void CommercialShop::freeSpot(const std::string& spotKey) {
    const RHDict spot = getSpot(spotKey);
    // A carStockedIndex of 0 is what makes the spot free for stockProduct. The position isn't in
    // the list, as the next product needs it.
    for (const char* key : {"carStockedIndex", "carColorIndex", "priceDiscount", "priceBonus", "OptionList"})
        spot.setInt(key, 0);
    for (const char* key : {"carStartSalingDate", "carFinalSalingDate"})
        spot.setDouble(key, 0);
    removeFigure(spotKey);
    infoBar_->displayOccupationLabel();
    Player::get()->setShallSavePlayerData(true);
    Player::get()->makeAllCarAreSoldNotification();
}

int CommercialShop::getSalePrice(int model, float quality, int priceSetting, int priceBonus) const {
    // The benefit comes on top of the final price: 1000 with a "coins" benefit of 15 gives 1150.
    return plusPercent(CarLockManager::get()->getFinalPriceForCarIndex(model, quality, priceSetting, priceBonus),
                       getCurrentBenefit("coins"));
}

void CommercialShop::paySale(const RHDict& sale, GxNode* sign) {
    Player* player = Player::get();
    const int model = sale.getInt("carStockedIndex");
    const int coins =
        getSalePrice(model, sale.getInt("carQuality"), sale.getInt("priceDiscount"), sale.getInt("priceBonus"));
    // Half the reward is made an int before the benefit is added: 75 becomes 37, and 20 percent
    // more makes 44.4 before the last conversion.
    const int xp = plusPercent(CarLockManager::get()->getXpReward(model) / 2, getCurrentBenefit("xp"));
    GxAudio::get()->playEffect("cashregister.mp3", false, 1, 0.5f, 0.5f);
    player->addCoins(coins);
    player->addXp(std::min(xp, kMostXpPerSale));

    const GxPoint spot = sale.getPoint("position");
    // For a shop at (800, 400) and a spot at (100, 40), x is 400 + 50 - 300 = 150 and y is 200 +
    // 10 = 210.
    const GxPoint place = getPosition() / 2 + GxPoint(spot.x / 2 - 300, spot.y / 4);
    sign->addChild(JumpingText::createWithText(gxFormatText("%'i", coins), "coinSymbol.png", {40, 20}), 20);
    JumpingIcon::create(player->getRavo(), place, JumpingIcon::kCoins, coins / kIconsPerPrice);
    // The amount on this icon follows the price as well, not the xp that was added: 1000 coins
    // show 50.
    JumpingIcon::create(player->getRavo(), place + GxPoint(50, 0), JumpingIcon::kXp, coins / kIconsPerPrice);
    dropQuestLoot(model, place);
}

GxPoint CommercialShop::pickDeparturePoint(const CommercialShop& shop) {
    // For a shop at x 1000 and a random fraction of 0.5, the car starts at (350, -45). The random
    // part keeps cars sold together from lining up exactly.
    return {shop.getPosition().x / 2 - 150, 10 * gxRandomFraction() - 50};
}

void CommercialShop::spawnCarToSell(int model, int color, CommercialShop* shop, GxArray*) {
    SimpleCar* car = SimpleCar::createSimpleCar(model, color, true, false);
    if (!car)
        return;
    addAt(Player::get()->getRavo(), car, pickDeparturePoint(*shop)).scale(1).z(kDepartureZ);
    car->schedule(&SimpleCar::checkWhenToKill, 0.3f);
    car->setWheelSpeed(2);
    car->setCarSpeed(10);
}

// Dates

double CommercialShop::getTimeForLastCarToBeSold() const {
    // The result is a date, not a duration, and stays 0 if nothing is on sale.
    double last = 0;
    for (const int spot : getOccupiedSpots())
        last = std::max(last, getSpot(getSpotKey(spot)).getDouble("carFinalSalingDate"));
    return last;
}

void CommercialShop::resetTimer() {
    // Asked for first, so that it also covers the early return of a collectable shop.
    Player::get()->setShallSavePlayerData(true);
    if (isCollectable())
        return startCollectCycle();

    const double now = PlatformInterface::getCurrentTime();
    for (const int number : getOccupiedSpots()) {
        const std::string key = getSpotKey(number);
        if (hasBuyer(key) && !Player::get()->isTutorialFinished("carIsReadyToSale"))
            continue; // That lesson needs him.
        const RHDict spot = getSpot(key);
        const double seconds =
            CarLockManager::get()->getCarSalingTimeForCarIndex(spot.getInt("carStockedIndex"), 0, 0, 0);
        spot.setDouble("carFinalSalingDate", now + seconds);
        spot.setDouble("carStartSalingDate", now);
        spot.setInt("priceDiscount", 0);

        if (GxNode* figure = getFigure(key); hasBuyer(key)) {
            // Undoes what carIsReadyToCollectAtPosition did. Without the tag's reset the product
            // could not become ready again, and its new date would have no effect.
            figure->setTag(0);
            figure->removeChildByTag(kArrowTag);
            removeAlert(figure);
            dismissBuyers(key);
        }
    }
}
