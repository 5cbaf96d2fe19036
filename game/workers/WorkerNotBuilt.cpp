/*
 * Gives Worker methods bodies that hold GX_NOT_BUILT() and, where a result is due, an empty value:
 * null, 0, false or an empty object. The bodies don't read their arguments and don't touch the
 * worker's fields. A program may hold just one definition of each method, so a body written
 * elsewhere has to replace the one here, not join it.
 */
#include "workers/Worker.h"

#include "base/GxLog.h"
#include "ext/GxLabelOptions.h"
#include "ext/RHDict.h"

// The braces make a null pointer, as in the other three factories, so a caller has to test the
// result before using it.
Worker* Worker::create(int modelIndex, GxPoint position, bool fromSavedData) {
    GX_NOT_BUILT();
    return {};
}

Worker* Worker::createWithSprite(int modelIndex, GxPoint position, bool fromSavedData, GxDictionary* figure) {
    GX_NOT_BUILT();
    return {};
}

Worker* Worker::createWithWorkerData(int modelIndex, GxPoint position, bool fromSavedData, GxDictionary* data) {
    GX_NOT_BUILT();
    return {};
}

// Takes the same arguments in the same order as init, which makes it the factory that can pass
// everything on.
Worker* Worker::createWithModel(int modelIndex, GxPoint position, bool fromSavedData, GxDictionary* data,
                                bool isBattleWorker) {
    GX_NOT_BUILT();
    return {};
}

// The braces give false, where WorkerMaster::init, for example, returns true once it has set
// itself up.
bool Worker::init(int modelIndex, GxPoint position, bool fromSavedData, GxDictionary* data, bool isBattleWorker) {
    GX_NOT_BUILT();
    return {};
}

void Worker::onEnter() {
    GX_NOT_BUILT();
}

void Worker::onExit() {
    GX_NOT_BUILT();
}

// Leaves age_ as it is, the clock by which updateAnim in WorkerMovement.cpp tells a late beat from
// one on time.
void Worker::update(float seconds) {
    GX_NOT_BUILT();
}

void Worker::visit(const GxTransform& parentToTarget) {
    GX_NOT_BUILT();
}

void Worker::killWorker() {
    GX_NOT_BUILT();
}

void Worker::setToRest() {
    GX_NOT_BUILT();
}

void Worker::setBackToWork() {
    GX_NOT_BUILT();
}

GxSprite* Worker::getStaticSprite() {
    GX_NOT_BUILT();
    return {};
}

void Worker::refreshTexture() {
    GX_NOT_BUILT();
}

bool Worker::isAllDataAvailable() const {
    GX_NOT_BUILT();
    return {};
}

void Worker::refreshSprite() {
    GX_NOT_BUILT();
}

// The result is a float and not a bool; in a condition its 0 counts as false.
float Worker::isOnScreen() const {
    GX_NOT_BUILT();
    return {};
}

// Const and without a result, so a caller can't learn whether a sound was played. soundAction
// wraps the call in an action to delay it within a sequence.
void Worker::playSound(const std::string& file) const {
    GX_NOT_BUILT();
}

void Worker::getCurrentGDValue() {
    GX_NOT_BUILT();
}

void Worker::updateCurrentModificator() {
    GX_NOT_BUILT();
}

// Not const, and neither is getCurentWp, so code that holds a const Worker, as many roster loops
// do, can't call them.
float Worker::getCurQuality() {
    GX_NOT_BUILT();
    return {};
}

float Worker::getCurentWp() {
    GX_NOT_BUILT();
    return {};
}

void Worker::initStamina() {
    GX_NOT_BUILT();
}

// setIdleSequence calls this before it looks at stamina_, so the field must still hold the current
// value afterwards.
void Worker::saveStamina() {
    GX_NOT_BUILT();
}

bool Worker::isTempWorker() const {
    GX_NOT_BUILT();
    return {};
}

// The team code gives 0 a meaning: assignBestWorkerToIndex wants a force above 0 and so picks
// nobody, and computeTeamBattleForce adds up to 0.
int Worker::getBattleForce() const {
    GX_NOT_BUILT();
    return {};
}

GxDictionary* Worker::customizeWorkerModelData(GxDictionary* model) {
    GX_NOT_BUILT();
    return {};
}

// The level is a float, so a point between two levels, such as 4.5, can be asked for, while the
// result is a whole number.
int Worker::getStatForLevel(const std::string& stat, float level) const {
    GX_NOT_BUILT();
    return {};
}

int Worker::getFakeStatForLevel(const std::string& stat, float level) const {
    GX_NOT_BUILT();
    return {};
}

// The return type stands after the arrow because names there are looked up inside Worker; in front
// it would have to be Worker::Stats.
auto Worker::getStatsForWF(int score) const -> Stats {
    GX_NOT_BUILT();
    return {};
}

auto Worker::getFakeStatsForWF(int score) const -> Stats {
    GX_NOT_BUILT();
    return {};
}

void Worker::patchFor1701Modificator() {
    GX_NOT_BUILT();
}

// WorkerMaster.cpp counts these answers. With false from each worker the count stays at 0, below
// the four it needs, and no product is moved on.
bool Worker::canGoToCar(GxNode* target) const {
    GX_NOT_BUILT();
    return {};
}

void Worker::goToCar(GxNode* target, float power) {
    GX_NOT_BUILT();
}

bool Worker::belongsToSender(const DisplayWorkingPointInterface* receiver) const {
    GX_NOT_BUILT();
    return {};
}

void Worker::switchState(int state) {
    GX_NOT_BUILT();
}

float Worker::workOnCar(float seconds) {
    GX_NOT_BUILT();
    return {};
}

void Worker::callDisplayMinusWorkingPointForCar() {
    GX_NOT_BUILT();
}

void Worker::jumpInsideSender() {
    GX_NOT_BUILT();
}

void Worker::playHitSoundForWp(int wp, float progress) const {
    GX_NOT_BUILT();
}

void Worker::stopWorking() {
    GX_NOT_BUILT();
}

void Worker::cancelWorking() {
    GX_NOT_BUILT();
}

float Worker::calculateSpeedFactorForCar(Car* car) const {
    GX_NOT_BUILT();
    return {};
}

float Worker::calculateSpeedFactorOfMovingToChest() const {
    GX_NOT_BUILT();
    return {};
}

float Worker::calculateTimeToReachNode(GxNode* node, float speedFactor) const {
    GX_NOT_BUILT();
    return {};
}

float Worker::distanceToNode(const GxNode* node) const {
    GX_NOT_BUILT();
    return {};
}

// setIdleSequence calls this after a short delay when no stamina is left. By then the actions are
// stopped and the hammer is put away, but the idle state hasn't been set.
void Worker::makeWorkerHungry() {
    GX_NOT_BUILT();
}

void Worker::setDonutAlert() {
    GX_NOT_BUILT();
}

void Worker::makeBubbleAppear() {
    GX_NOT_BUILT();
}

void Worker::makeWorkerEat() {
    GX_NOT_BUILT();
}

// MakeWorkerThrow ends its chain of actions with this call and relies on it to bring back the
// shadow and replace the faster beat.
void Worker::setIdleSequence() {
    GX_NOT_BUILT();
}

// Run by a repeating action without arguments, so the state, direction and phase have to come from
// the worker's fields.
void Worker::updateAnim() {
    GX_NOT_BUILT();
}

// Parameter names aren't part of the signature, so this is the same method as the one whose second
// parameter has no name.
void Worker::MakeWorkerThrow(GxPoint landing, float unusedDuration) {
    GX_NOT_BUILT();
}

// setDirectionRight and setDirectionLeft call this once after testing the figure's flip, so it has
// to turn him round and change that flip.
void Worker::flipX() {
    GX_NOT_BUILT();
}

void Worker::setDirectionRight() {
    GX_NOT_BUILT();
}

void Worker::setDirectionLeft() {
    GX_NOT_BUILT();
}

// The stroll calls this at its second stop, before the pause and the turn.
void Worker::makeWorkerStopWalking() {
    GX_NOT_BUILT();
}

bool Worker::onTouchBegan(const GxTouch& touch) {
    GX_NOT_BUILT();
    return {};
}

void Worker::onTouchMoved(const GxTouch& touch) {
    GX_NOT_BUILT();
}

void Worker::onTouchEnded(const GxTouch& touch) {
    GX_NOT_BUILT();
}

void Worker::onTouchCancelled(const GxTouch& touch) {
    GX_NOT_BUILT();
}

void Worker::dropOnGround() {
    GX_NOT_BUILT();
}

void Worker::checkIfNeedToDropAfterResumeActive() {
    GX_NOT_BUILT();
}

void Worker::stateIsClicked() {
    GX_NOT_BUILT();
}

void Worker::validateDisplayDetails() {
    GX_NOT_BUILT();
}

void Worker::displayName() {
    GX_NOT_BUILT();
}

void Worker::displayLevel() {
    GX_NOT_BUILT();
}

void Worker::displayRemainingStamina() {
    GX_NOT_BUILT();
}

// updateAnim calls this by chance on about one working beat in four, so two calls can follow each
// other closely.
void Worker::spawnCloud() {
    GX_NOT_BUILT();
}

void Worker::addRunningCloud(int count) {
    GX_NOT_BUILT();
}

void Worker::spawnRunningCloud() {
    GX_NOT_BUILT();
}

void Worker::makeGreenFire() {
    GX_NOT_BUILT();
}

void Worker::applyItemAnimation(GxDictionary* item) {
    GX_NOT_BUILT();
}

void Worker::startFartSequence(int kind, int seconds) {
    GX_NOT_BUILT();
}

void Worker::makeAFart(int kind) {
    GX_NOT_BUILT();
}

void Worker::resetEffect(GxDictionary* effect) {
    GX_NOT_BUILT();
}

void Worker::setBattleScene(Battle* battle) {
    GX_NOT_BUILT();
}

void Worker::displayMinusStaminaPoint(GxNode* attacker) {
    GX_NOT_BUILT();
}

void Worker::goBackToBattlePositionAndPerformNextAttack(bool performNext) {
    GX_NOT_BUILT();
}

void Worker::popMiss() {
    GX_NOT_BUILT();
}

void Worker::popCritical() {
    GX_NOT_BUILT();
}

void Worker::popCounterAttack() {
    GX_NOT_BUILT();
}

void Worker::popText(const std::string& text, const std::string& font) {
    GX_NOT_BUILT();
}

void Worker::setDelayRound(int rounds) {
    GX_NOT_BUILT();
}

void Worker::addDelayRound(int rounds) {
    GX_NOT_BUILT();
}

void Worker::updateDelayRound() {
    GX_NOT_BUILT();
}

void Worker::setDefenseMode(int mode) {
    GX_NOT_BUILT();
}

void Worker::setRunningForLength(float seconds) {
    GX_NOT_BUILT();
}

void Worker::raiseHand() {
    GX_NOT_BUILT();
}

void Worker::restoreAllPositionAfterBattleDied() {
    GX_NOT_BUILT();
}

// Null here, as from the three getters below, means there is no sprite to place; test for it as
// addPortrait does with its figure.
GxSprite* Worker::getWorkerSprite() const {
    GX_NOT_BUILT();
    return {};
}

GxSprite* Worker::getLeftArmSprite() const {
    GX_NOT_BUILT();
    return {};
}

GxSprite* Worker::getRightArmSprite() const {
    GX_NOT_BUILT();
    return {};
}

GxSprite* Worker::getHelmetSprite() const {
    GX_NOT_BUILT();
    return {};
}

RHDict Worker::record() const {
    GX_NOT_BUILT();
    return {};
}

RHDict Worker::model() const {
    GX_NOT_BUILT();
    return {};
}

void Worker::createRecord(GxDictionary* look) {
    GX_NOT_BUILT();
}

bool Worker::takeRecord(GxDictionary* saved) {
    GX_NOT_BUILT();
    return {};
}

void Worker::throwIn() {
    GX_NOT_BUILT();
}

int Worker::touchPriority() const {
    GX_NOT_BUILT();
    return {};
}

bool Worker::dropExpiredEffects() {
    GX_NOT_BUILT();
    return {};
}

GxPoint Worker::landingPointOn(GxNode* target) const {
    GX_NOT_BUILT();
    return {};
}

void Worker::startWorking() {
    GX_NOT_BUILT();
}

// setIdleSequence gets here only after the stamina test, so an exhausted worker still has his
// target when makeWorkerHungry runs.
void Worker::leaveTarget() {
    GX_NOT_BUILT();
}

void Worker::jumpToFloor(float seconds, float height, int jumps) {
    GX_NOT_BUILT();
}

void Worker::removeDonutAlerts() {
    GX_NOT_BUILT();
}

void Worker::knockOut() {
    GX_NOT_BUILT();
}

void Worker::eatDonut() {
    GX_NOT_BUILT();
}

// Stops all actions in WorkerMovement.cpp, so it has to come before any new timer or walk is
// started; called afterwards it would end them.
void Worker::standStill() {
    GX_NOT_BUILT();
}

void Worker::animateEvery(float seconds) {
    GX_NOT_BUILT();
}

void Worker::animateNowAndEvery(float seconds) {
    GX_NOT_BUILT();
}

// MakeWorkerThrow puts the result straight into a sequence without a test, so it counts on getting
// a real action.
GxAction* Worker::soundAction(const std::string& file) {
    GX_NOT_BUILT();
    return {};
}

void Worker::pickUp() {
    GX_NOT_BUILT();
}

// With a pointer as the result, null can stand for no product to join.
Car* Worker::findProductToJoin() const {
    GX_NOT_BUILT();
    return {};
}

// Takes the attacker as const and can only answer. dodge below takes him by plain reference, so it
// may change him as well as this worker.
bool Worker::dodges(const Worker& attacker) const {
    GX_NOT_BUILT();
    return {};
}

void Worker::dodge(Worker& attacker) {
    GX_NOT_BUILT();
}

void Worker::takeDamage(int damage) {
    GX_NOT_BUILT();
}

// The defender isn't const, so the blow can change him.
void Worker::strikeAgain(Worker& defender) {
    GX_NOT_BUILT();
}

void Worker::showDelayRound() {
    GX_NOT_BUILT();
}
