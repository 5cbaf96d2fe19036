/*
 * Brings customers to a shop, sets how large its crowd may be and rests the shop while it is out
 * of view. The spawning methods pass what they create to welcome(), which adds it to
 * customerLine_; makeCustomerAppear() checks that line against maxNumberOfCustomer_, which
 * updateNumberOfMaxCustomer() works out from stock, zombie mode and boost. checkIsOnScreen()
 * switches between freeze() and wake(), with offScreen_ as the state and frozenChildren_ holding
 * the shop's children in between.
 */
#include "shops/CommercialShop.h"

#include "base/GxNumbers.h"
#include "base/GxRandom.h"
#include "customers/Customer.h"
#include "customers/CustomerManager.h"
#include "ext/GxForeach.h"
#include "ext/RHDict.h"
#include "player/Player.h"
#include "ui/Layout.h"

namespace {

constexpr int kFirstStrangers = 4;
constexpr int kFirstFriends = 2;

// Shares of the model's "maxCustomer"
constexpr float kCrowdWithoutStock = 0.05f;
constexpr double kCrowdOfZombies = 1.1;

/// One customer in so many, at most, goes to see a new product.
constexpr std::size_t kCustomersPerLooker = 4;

// The shop counts as in view from so many of its widths left of the screen, to so many screen widths on the right.
constexpr float kLeftViewLimit = 2.6f;
constexpr float kRightViewLimit = 1.3f;
constexpr int kTouchPriorityOnceWoken = -1;

// With 5 spots, 3 products give 3 / 4 = 0.75 and a full parking gives 1.25, more than the model's
// figure. A single spot is handled first, since it would divide by zero.
float crowdShare(int occupied, int spots) {
    if (spots == 1)
        return 1;
    return occupied == 0 ? kCrowdWithoutStock : static_cast<float>(occupied) / (spots - 1);
}

// The position is relative to the parent, so the node must have one; freeze() checks this before
// it asks.
float screenX(const GxNode& node) {
    return node.getParent()->convertToWorldSpace(node.getPosition()).x;
}

} // namespace

// Arrivals

void CommercialShop::spawnFirstCustomers() {
    // Set before the return, because a parking needs its limit too even though it starts without
    // customers.
    maxNumberOfCustomer_ = RHDict(getCustomerLaneDictionnary()).getInt("maxCustomer");
    if (typeText_ != "shop" && typeText_ != "raceTrack")
        return;
    for (int count = 0; count < kFirstStrangers; ++count)
        spawnARandomCustomer();
    for (int count = 0; count < kFirstFriends; ++count)
        spawnAFriendCustomer();
}

void CommercialShop::makeCustomerAppear() {
    if (static_cast<int>(customerLine_->count()) <= maxNumberOfCustomer_)
        spawnARandomCustomer();
}

void CommercialShop::spawnARandomCustomer() {
    if (CustomerManager::get()->canSpawnMoreCustomer())
        welcome(Customer::createWithModel(Customer::kOrdinary, this, lineIndex_));
}

void CommercialShop::spawnAFriendCustomer() {
    const GxArray* friends = Player::get()->getFriendPool();
    if (friends->isEmpty())
        return;
    if (auto* person = dynamic_cast<GxDictionary*>(friends->randomObject()))
        welcome(Customer::createWithDict(person, this, lineIndex_));
}

void CommercialShop::spawnAZombieCustomer() {
    welcome(Customer::createWithModel(Customer::kZombie, this, lineIndex_));
}

void CommercialShop::welcome(Customer* customer) {
    // The callers pass on the result of a create call unchecked, so a failed one ends here.
    if (!customer)
        return;
    customer->setShopIndex(lineIndex_);
    customerLine_->addObject(customer);
}

void CommercialShop::updateNumberOfMaxCustomer() {
    const int usual = RHDict(getCustomerLaneDictionnary()).getInt("maxCustomer");
    // Zombies come regardless of stock: a "maxCustomer" of 20 gives 22. Otherwise 3 products in 5
    // spots give 15. The boost is added on top in both cases.
    const double crowd = CustomerManager::get()->zombieOn()
                             ? usual * kCrowdOfZombies
                             : usual * crowdShare(getNumberOfOccupiedParkingSpot(), localParkingSpotData_->count());
    maxNumberOfCustomer_ = gxSaturatedInt(crowd + customerBoost_);
}

void CommercialShop::sendCustomerToLookCar() {
    const std::vector<Customer*> customers = getBrowsingCustomers();
    // Ten customers draw 0 to 9, which makes 0 to 2 lookers. The loop runs only with five
    // customers or more, so the index below has at least four to choose from. The same customer
    // can be drawn twice.
    for (std::size_t left = gxRandomBelow(customers.size()) / kCustomersPerLooker; left > 0; --left)
        customers[gxRandomBelow(customers.size() - 1)]->setActivity(
            Customer::kLookAtProduct); // The newest is still walking in.
}

// Out of view

void CommercialShop::checkIsOnScreen() {
    const float x = screenX(*this);
    // With a picture 400 wide and a screen of 1,000, the shop is in view between -1,040 and 1,300.
    // Only a change of state acts, so repeated calls cost little.
    const bool isInView = x > -kLeftViewLimit * pictureWidth_ && x < kRightViewLimit * screenSize().width;
    if (isInView && offScreen_)
        wake();
    else if (!isInView && !offScreen_)
        freeze();
}

// A node that is taken out without clean-up keeps its actions and timers for its return.
void CommercialShop::freeze() {
    for (Customer* customer : GxForeach<Customer>(customerLine_)) {
        // Customers hang on the street, so removing the shop's children doesn't reach them. Those
        // still visible on the screen stay there.
        if (customer->getParent() && (screenX(*customer) < 0 || screenX(*customer) > screenSize().width))
            customer->removeFromParentAndCleanup(false);
    }
    // The children must be listed before they are removed, as wake() has only this list to bring
    // them back from.
    for (GxNode* child : getChildren())
        frozenChildren_->addObject(child);
    removeAllChildren(/*cleanup*/ false);
    offScreen_ = true;
    setFiguresResting(true);
    touchCapture_.release();
}

void CommercialShop::wake() {
    for (GxNode* child : GxForeach<GxNode>(frozenChildren_))
        addChild(child);
    // Left filled, the list would hold these children twice after the next freeze.
    frozenChildren_->removeAllObjects();
    for (Customer* customer : GxForeach<Customer>(customerLine_)) {
        // Customers who stayed visible still have their parent and must not be added again.
        if (!customer->getParent())
            Player::get()->getFrontRoomNode()->addChild(customer);
    }
    offScreen_ = false;
    setFiguresResting(false);
    touchCapture_.capture(kTouchPriorityOnceWoken, /*swallows*/ false);
}

void CommercialShop::removeCustomerFromFrozenChildren(Customer* customer) {
    // wake() adds everything left in this list to the shop, so whoever is not to return must be
    // taken out first.
    frozenChildren_->removeObject(customer);
}
