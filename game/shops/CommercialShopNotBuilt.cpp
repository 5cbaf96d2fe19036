/*
 * Gives members of CommercialShop bodies of one simple shape: they run GX_NOT_BUILT(), and those
 * with a result then return {}, the empty value of its type, such as false, 0, null or an empty
 * string. Apart from the macro, these bodies read no argument and change nothing in the shop. The
 * constructor and the destructor are defaulted instead. A program may hold just one definition of
 * a member, so these bodies can't be linked together with others for the same members, such as
 * those of hireUserId or getSpotKey.
 */
#include "shops/CommercialShop.h"

#include "base/GxLog.h"
#include "ext/RHDict.h"

CommercialShop* CommercialShop::create(int buildingIndex, bool restoring) {
    GX_NOT_BUILT();
    // For a pointer, {} is null. A return is needed even after the macro, because a function with
    // a result that ends without one has undefined behaviour.
    return {};
}

bool CommercialShop::isGetCommercialShopDictionnary(int buildingIndex) {
    GX_NOT_BUILT();
    return {};
}

CommercialShop::CommercialShop() = default;

// The shop's own members are destroyed here, in the reverse order of their declaration, so their
// types must be complete at this point.
CommercialShop::~CommercialShop() = default;

bool CommercialShop::init(int buildingIndex, bool restoring) {
    GX_NOT_BUILT();
    return {};
}

void CommercialShop::loadBg() {
    GX_NOT_BUILT();
}

void CommercialShop::cleanup() {
    GX_NOT_BUILT();
}

void CommercialShop::visit(const GxTransform& parentToTarget) {
    GX_NOT_BUILT();
}

void CommercialShop::displaySparkles() {
    GX_NOT_BUILT();
}

GxDictionary* CommercialShop::getGeneralDataDicitonnary() const {
    GX_NOT_BUILT();
    return {};
}

GxDictionary* CommercialShop::getCustomerLaneDictionnary() const {
    GX_NOT_BUILT();
    return {};
}

GxDictionary* CommercialShop::getParkingSpotInfoDictionnary() const {
    GX_NOT_BUILT();
    return {};
}

std::string CommercialShop::getLocalizedShopName() const {
    GX_NOT_BUILT();
    return {};
}

GxPoint CommercialShop::getInfoBarPosition() const {
    GX_NOT_BUILT();
    return {};
}

GxPoint CommercialShop::getMovePosition() const {
    GX_NOT_BUILT();
    return {};
}

bool CommercialShop::hasFreeParkingSpot() const {
    GX_NOT_BUILT();
    return {};
}

GxString* CommercialShop::getAFreePositionForCar(Car* product) {
    GX_NOT_BUILT();
    // This is null, not the text "none" with which a full shop answers.
    return {};
}

std::string CommercialShop::stockProduct(int model, int color, double quality) {
    GX_NOT_BUILT();
    // An empty key is also the answer of a full shop, so a caller can't tell the two cases apart.
    return {};
}

GxArray* CommercialShop::getAllOccupiedParkingSpotDic() const {
    GX_NOT_BUILT();
    return {};
}

unsigned CommercialShop::getNumberOfOccupiedParkingSpot() const {
    GX_NOT_BUILT();
    // For unsigned, {} is 0, which reads as a shop with no product.
    return {};
}

void CommercialShop::generateStaticSpriteForCar(Car* product) {
    GX_NOT_BUILT();
}

void CommercialShop::generateStaticSprite(int model, int color, const std::string& spotKey) {
    GX_NOT_BUILT();
}

void CommercialShop::reorderCarZ() {
    GX_NOT_BUILT();
}

void CommercialShop::restoreAllCars() {
    GX_NOT_BUILT();
}

void CommercialShop::checkParkingPositionWithGD_Data() {
    GX_NOT_BUILT();
}

void CommercialShop::checkCarToRemove() {
    GX_NOT_BUILT();
}

void CommercialShop::carIsReadyToCollectAtPosition(int spot) {
    GX_NOT_BUILT();
}

void CommercialShop::validateSoldCar() {
    GX_NOT_BUILT();
}

void CommercialShop::soldCarAtPosition(const std::string& spotKey) {
    GX_NOT_BUILT();
}

void CommercialShop::spawnCarToSell(int model, int color, CommercialShop* shop, GxArray* buyers) {
    GX_NOT_BUILT();
}

int CommercialShop::getSalePrice(int model, float quality, int priceSetting, int priceBonus) const {
    GX_NOT_BUILT();
    // A price of 0 adds no coins when paySale passes it on to the player.
    return {};
}

double CommercialShop::getTimeForLastCarToBeSold() const {
    GX_NOT_BUILT();
    // 0 is also the answer when no spot is occupied, as the search for the latest date starts from
    // it.
    return {};
}

void CommercialShop::resetTimer() {
    GX_NOT_BUILT();
}

void CommercialShop::onChangedGuiLevel() {
    GX_NOT_BUILT();
}

bool CommercialShop::isCollectable() const {
    GX_NOT_BUILT();
    // False sends resetTimer to the dates of the single products instead of the collect cycle, and
    // keeps hireUserId from calling updateCollectBenefit.
    return {};
}

void CommercialShop::startCollectCycle() {
    GX_NOT_BUILT();
}

void CommercialShop::updateCollectBenefit() {
    GX_NOT_BUILT();
}

void CommercialShop::updateCollectCycle() {
    GX_NOT_BUILT();
}

void CommercialShop::setReadyToCollect() {
    GX_NOT_BUILT();
}

void CommercialShop::collectNow() {
    GX_NOT_BUILT();
}

void CommercialShop::addAlertForShop() {
    GX_NOT_BUILT();
}

void CommercialShop::speedUp() {
    GX_NOT_BUILT();
}

void CommercialShop::shakeBG() {
    GX_NOT_BUILT();
}

void CommercialShop::applySpeedUpConsequence() {
    GX_NOT_BUILT();
}

void CommercialShop::makeCustomerAppear() {
    GX_NOT_BUILT();
}

void CommercialShop::spawnARandomCustomer() {
    GX_NOT_BUILT();
}

void CommercialShop::spawnAFriendCustomer() {
    GX_NOT_BUILT();
}

void CommercialShop::spawnAZombieCustomer() {
    GX_NOT_BUILT();
}

void CommercialShop::updateNumberOfMaxCustomer() {
    GX_NOT_BUILT();
}

void CommercialShop::sendCustomerToLookCar() {
    GX_NOT_BUILT();
}

void CommercialShop::checkIsOnScreen() {
    GX_NOT_BUILT();
}

void CommercialShop::removeCustomerFromFrozenChildren(Customer* customer) {
    GX_NOT_BUILT();
}

int CommercialShop::getCurrentBenefit(const std::string& kind) const {
    GX_NOT_BUILT();
    // 0 percent is the neutral value: a price of 200 stays 200, and a selling time of 600 seconds
    // stays 600.
    return {};
}

int CommercialShop::getNumberOfCurrentEmployee() const {
    GX_NOT_BUILT();
    return {};
}

void CommercialShop::hireUserId(const std::string& userId, int jobIndex, const std::string& friendType) {
    // The job list stays as it is, so nobody is hired and nobody loses a place.
    GX_NOT_BUILT();
}

bool CommercialShop::onTouchBegan(const GxTouch& touch) {
    GX_NOT_BUILT();
    return {};
}

void CommercialShop::onTouchEnded(const GxTouch& touch) {
    GX_NOT_BUILT();
}

void CommercialShop::validateDisplayDetails() {
    GX_NOT_BUILT();
}

void CommercialShop::displayOptionListForParkingSpot(const std::string& spotKey) {
    GX_NOT_BUILT();
}

void CommercialShop::SetHasDisplayedTutorialOption() {
    GX_NOT_BUILT();
}

void CommercialShop::takePlaceOnStreet(GxSprite* bg) {
    GX_NOT_BUILT();
}

GxNode* CommercialShop::getFigure(const std::string& spotKey) const {
    GX_NOT_BUILT();
    // Null means that no product stands at the spot. soldCarAtPosition and
    // carIsReadyToCollectAtPosition leave at once when they get it.
    return {};
}

void CommercialShop::addFigure(const std::string& spotKey, GxNode* figure) {
    GX_NOT_BUILT();
}

GxPoint CommercialShop::getSpotOnStreet(const std::string& spotKey) const {
    GX_NOT_BUILT();
    return {};
}

bool CommercialShop::shouldPointAtOptions() {
    GX_NOT_BUILT();
    // With false, generateStaticSprite puts no rotating stars on a new figure.
    return {};
}

GxPoint CommercialShop::pickDeparturePoint(const CommercialShop& shop) {
    GX_NOT_BUILT();
    return {};
}

GxPoint CommercialShop::getArrowPosition(const GxNode& figure, GxSize arrow) const {
    GX_NOT_BUILT();
    return {};
}

bool CommercialShop::isFigureHit(GxNode& figure, const GxTouch& touch) {
    GX_NOT_BUILT();
    return {};
}

GxSprite* CommercialShop::beginPress(const std::string& spotKey) {
    GX_NOT_BUILT();
    return {};
}

void CommercialShop::removeFigure(const std::string& spotKey) {
    GX_NOT_BUILT();
}

void CommercialShop::addBrandLogo() {
    GX_NOT_BUILT();
}

void CommercialShop::addAlert(GxNode* sender, float offsetX) {
    GX_NOT_BUILT();
}

void CommercialShop::removeAlert(const GxNode* sender) {
    GX_NOT_BUILT();
}

std::string CommercialShop::getSpotKey(int spot) {
    GX_NOT_BUILT();
    // The key doesn't depend on the number here, so it can't tell one spot from another.
    return {};
}

RHDict CommercialShop::getSpot(const std::string& spotKey) const {
    GX_NOT_BUILT();
    // This is a default RHDict that belongs to no spot of the shop.
    return {};
}

std::vector<int> CommercialShop::getOccupiedSpots() const {
    GX_NOT_BUILT();
    // Loops over an empty list do nothing, so resetTimer and bringDatesForward leave the dates of
    // the products alone.
    return {};
}

void CommercialShop::addArrow(GxNode* figure, GxPoint spotPosition) {
    GX_NOT_BUILT();
}

void CommercialShop::findBuyer(const std::string& spotKey) {
    GX_NOT_BUILT();
}

bool CommercialShop::isBuyer(const Customer* customer) const {
    GX_NOT_BUILT();
    return {};
}

void CommercialShop::dismissBuyers(const std::string& spotKey) {
    GX_NOT_BUILT();
}

GxNode* CommercialShop::showSale(const RHDict& spot) {
    GX_NOT_BUILT();
    return {};
}

void CommercialShop::paySale(const RHDict& spot, GxNode* sign) {
    GX_NOT_BUILT();
}

void CommercialShop::freeSpot(const std::string& spotKey) {
    // The spot keeps its carStockedIndex and so goes on counting as occupied.
    GX_NOT_BUILT();
}

void CommercialShop::killObject(GxNode* node) {
    GX_NOT_BUILT();
}

void CommercialShop::bringDatesForward(double latest) {
    GX_NOT_BUILT();
}

void CommercialShop::spawnFirstCustomers() {
    GX_NOT_BUILT();
}

void CommercialShop::welcome(Customer* customer) {
    GX_NOT_BUILT();
}

void CommercialShop::freeze() {
    GX_NOT_BUILT();
}

void CommercialShop::wake() {
    GX_NOT_BUILT();
}

std::string CommercialShop::findTouchedSpot(const GxTouch& touch) {
    GX_NOT_BUILT();
    return {};
}

bool CommercialShop::isOnOwnGround(const GxTouch& touch) const {
    GX_NOT_BUILT();
    return {};
}

void CommercialShop::pressProduct(const std::string& spotKey) {
    GX_NOT_BUILT();
}

void CommercialShop::setCustomersUnclickable(bool unclickable) {
    GX_NOT_BUILT();
}
