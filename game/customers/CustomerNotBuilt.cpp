/*
 * Supplies bodies for methods of Customer that do no work of their own: each calls GX_NOT_BUILT
 * and then, where a value is due, returns the empty value of its type. No body reads its
 * parameters, touches a field or calls another method of the class, so the order of calls makes no
 * difference here. The result a caller sees follows from the return type alone: null for a
 * pointer, false for a bool, zero for a number, and an empty object otherwise.
 */
#include "customers/Customer.h"

#include "base/GxLog.h"

// The empty braces turn into a null pointer here, so a caller has to test the result before using
// it as a customer.
Customer* Customer::createWithModel(int model, GxNode* shopNode, int shopIndex) {
    GX_NOT_BUILT();
    return {};
}

Customer* Customer::createWithDict(GxDictionary* data, GxNode* shopNode, int shopIndex) {
    GX_NOT_BUILT();
    return {};
}

// The braces give false, which reads as a failed initialisation to a caller that tests the result.
bool Customer::initWithModel(int model, GxNode* shopNode, int shopIndex) {
    GX_NOT_BUILT();
    return {};
}

bool Customer::initWithDict(GxDictionary* data, GxNode* shopNode, int shopIndex) {
    GX_NOT_BUILT();
    return {};
}

void Customer::initCustomerData() {
    GX_NOT_BUILT();
}

void Customer::killNow() {
    GX_NOT_BUILT();
}

void Customer::cleanup() {
    GX_NOT_BUILT();
}

// Returns an empty string rather than a null, so the result can be compared or copied without a
// test.
std::string Customer::getCustomerSex() const {
    GX_NOT_BUILT();
    return {};
}

// Null for a sprite pointer: a caller that wants to add the copy to a node must test it first.
GxSprite* Customer::getCopyOfVisual() const {
    GX_NOT_BUILT();
    return {};
}

GxSprite* Customer::getAFullCopyOfVisual() const {
    GX_NOT_BUILT();
    return {};
}

void Customer::refreshTexture() {
    GX_NOT_BUILT();
}

void Customer::flipX() {
    GX_NOT_BUILT();
}

void Customer::setDirectionRight() {
    GX_NOT_BUILT();
}

void Customer::setDirectionLeft() {
    GX_NOT_BUILT();
}

void Customer::callUpdateAnim(float interval) {
    GX_NOT_BUILT();
}

void Customer::updateAnim() {
    GX_NOT_BUILT();
}

void Customer::callStopAnim() {
    GX_NOT_BUILT();
}

void Customer::resetLegPosition() {
    GX_NOT_BUILT();
}

void Customer::reorderZ() {
    GX_NOT_BUILT();
}

// The result is a float, not a bool, and the braces make it 0. Customer::giveMoney compares it
// with 0 and shows its text only when it differs.
float Customer::isOnScreen() const {
    GX_NOT_BUILT();
    return {};
}

void Customer::visit(const GxTransform& parentToTarget) {
    GX_NOT_BUILT();
}

void Customer::goToPosition(const Step& step) {
    GX_NOT_BUILT();
}

void Customer::followPath(const std::vector<Step>& steps) {
    GX_NOT_BUILT();
}

void Customer::makeAppear() {
    GX_NOT_BUILT();
}

void Customer::shouldChangeActivity() {
    GX_NOT_BUILT();
}

void Customer::setActivity(int code) {
    GX_NOT_BUILT();
}

void Customer::setIdleSequence() {
    GX_NOT_BUILT();
}

void Customer::lookAtParkingSpot(GxDictionary* spot) {
    GX_NOT_BUILT();
}

void Customer::discussWithCustomer(Customer* other) {
    GX_NOT_BUILT();
}

void Customer::lookAtCustomer(const Customer* other) {
    GX_NOT_BUILT();
}

void Customer::goToPointOfInterest() {
    GX_NOT_BUILT();
}

void Customer::waitAnimationForDuration(float seconds) {
    GX_NOT_BUILT();
}

void Customer::changeShop() {
    GX_NOT_BUILT();
}

void Customer::exitArea() {
    GX_NOT_BUILT();
}

void Customer::buyCar(GxNode* product) {
    GX_NOT_BUILT();
}

void Customer::update(float seconds) {
    GX_NOT_BUILT();
}

void Customer::askQuestion() {
    GX_NOT_BUILT();
}

void Customer::setQuestion(int index) {
    GX_NOT_BUILT();
}

void Customer::answerQuestion(int questionIndex) {
    GX_NOT_BUILT();
}

void Customer::setAnswer(int poolIndex) {
    GX_NOT_BUILT();
}

void Customer::displayCurrentDesire() {
    GX_NOT_BUILT();
}

void Customer::displayAJoke() {
    GX_NOT_BUILT();
}

void Customer::displayShopTalk() {
    GX_NOT_BUILT();
}

void Customer::displayCurrentEmotion() {
    GX_NOT_BUILT();
}

void Customer::displayEmotionType(const std::string& type, int index) {
    GX_NOT_BUILT();
}

void Customer::giveMoney() {
    GX_NOT_BUILT();
}

void Customer::setAsFindMeCustomer(bool paysCash) {
    GX_NOT_BUILT();
}

// False is the same answer that a touch beside the customer gets.
bool Customer::onTouchBegan(const GxTouch& touch) {
    GX_NOT_BUILT();
    return {};
}

void Customer::onTouchEnded(const GxTouch& touch) {
    GX_NOT_BUILT();
}

void Customer::validateKillZombie() {
    GX_NOT_BUILT();
}

void Customer::destroyIfZombieModeEnded() {
    GX_NOT_BUILT();
}

void Customer::validateDisplayDetails() {
    GX_NOT_BUILT();
}

bool Customer::enterStreet(GxDictionary* look, int shopIndex) {
    GX_NOT_BUILT();
    return {};
}

void Customer::takePicture(GxSprite* picture) {
    GX_NOT_BUILT();
}

void Customer::standAtEntry() {
    GX_NOT_BUILT();
}

void Customer::straightenLegs() {
    GX_NOT_BUILT();
}

// Returns a default-constructed RHDict. Customer::displayShopTalk reads the "dialog" array from
// the lane, and turns to a joke when that array is empty.
RHDict Customer::getLane() const {
    GX_NOT_BUILT();
    return {};
}

GxPoint Customer::getLanePoint(const char* path, const char* point) const {
    GX_NOT_BUILT();
    return {};
}

// An empty vector is a plan without steps, so a loop over it runs zero times.
std::vector<Customer::Step> Customer::planWalk(const std::vector<GxPoint>& points, float timeFactor) const {
    GX_NOT_BUILT();
    return {};
}

void Customer::dropEverything() {
    GX_NOT_BUILT();
}

void Customer::chooseInShop() {
    GX_NOT_BUILT();
}

void Customer::chooseInParking() {
    GX_NOT_BUILT();
}

void Customer::lookForPartner() {
    GX_NOT_BUILT();
}

// False means not free, so a caller that looks for someone to talk to passes this customer by.
bool Customer::isFreeToTalk() const {
    GX_NOT_BUILT();
    return {};
}

bool Customer::isInFrontOfShop() const {
    GX_NOT_BUILT();
    return {};
}

void Customer::leaveCustomerLine() {
    GX_NOT_BUILT();
}

void Customer::say(GxDictionary* words) {
    GX_NOT_BUILT();
}

void Customer::stopAndSayOneOf(GxArray* sayings) {
    GX_NOT_BUILT();
}

void Customer::getCaught() {
    GX_NOT_BUILT();
}

void Customer::fallApart() {
    GX_NOT_BUILT();
}

// False tells Customer::validateKillZombie that no quest loot fell, which leaves the way open for
// its coin reward.
bool Customer::dropQuestLoot() {
    GX_NOT_BUILT();
    return {};
}
