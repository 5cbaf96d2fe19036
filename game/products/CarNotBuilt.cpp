/*
 * Gives the members of Car bodies that do no work on the car. Constructor and destructor aside,
 * they run GX_NOT_BUILT(), and those with a result then return an empty one: null for pointers,
 * false for bool, zero for numbers. The answers depend neither on the arguments nor on the state
 * of the car, and no body calls another member, so there is no order of calls to keep.
 * CarSpeedUp.cpp defines some of the same members, such as speedUp() and skipTime(), so a program
 * can link only one of the two files.
 */
#include "products/Car.h"

#include "base/GxLog.h"
#include "base/GxString.h"

// The result is a null pointer, and the parent is left as it was. A caller has to check before it
// uses the car.
Car* Car::create(GxNode* parent, int slot, bool restoring) {
    GX_NOT_BUILT();
    return {};
}

// The car hands over its own address while it is still under construction, so the constructor of
// touches_ must not rely on members that are declared after it.
Car::Car() : touches_(this, 0, false) {}

// Defaulted here and not inside the class, so the members are destroyed by code compiled in this
// file, where their types must be complete.
Car::~Car() = default;

// Reports false for every slot, whether restoring or not.
bool Car::init(GxNode* parent, int slot, bool restoring) {
    GX_NOT_BUILT();
    return {};
}

void Car::update(float seconds) {
    GX_NOT_BUILT();
}

void Car::checkIfNeedToBuildCar() {
    GX_NOT_BUILT();
}

void Car::startTheBuildingProcess() {
    GX_NOT_BUILT();
}

void Car::moveNextFreePosition() {
    GX_NOT_BUILT();
}

void Car::animMoveNextFreePosition() {
    GX_NOT_BUILT();
}

void Car::checkIfMustSpawnCar() {
    GX_NOT_BUILT();
}

void Car::fillFirstSlot() {
    GX_NOT_BUILT();
}

void Car::eraseObject() {
    GX_NOT_BUILT();
}

// Null, not an empty dictionary, so the result cannot be read without a check.
GxDictionary* Car::getCarState() const {
    GX_NOT_BUILT();
    return {};
}

void Car::freeOccupiedProductionLineSlot() {
    GX_NOT_BUILT();
}

void Car::resetDataInCarSlotProduction() {
    GX_NOT_BUILT();
}

void Car::updateDataInCarSlotProduction() {
    GX_NOT_BUILT();
}

// A separate overload: a call with a height lands here, one without arguments in the function
// above, and neither forwards to the other.
void Car::updateDataInCarSlotProduction(float carNodeY) {
    GX_NOT_BUILT();
}

void Car::updateWpPointInCarSlot() {
    GX_NOT_BUILT();
}

bool Car::onTouchBegan(const GxTouch& touch) {
    GX_NOT_BUILT();
    return {};
}

void Car::onTouchEnded(const GxTouch& touch) {
    GX_NOT_BUILT();
}

void Car::validateClick(GxObject* sender) {
    GX_NOT_BUILT();
}

// Zero for every step.
int Car::callWorkers(int step) {
    GX_NOT_BUILT();
    return {};
}

void Car::setBuildTime(float workingPoints) {
    GX_NOT_BUILT();
}

void Car::workerHasStarted() {
    GX_NOT_BUILT();
}

void Car::startBuildingSequence(float workingPoints) {
    GX_NOT_BUILT();
}

void Car::workOnCar(float seconds) {
    GX_NOT_BUILT();
}

void Car::buildWithWorkersTimeEnded() {
    GX_NOT_BUILT();
}

void Car::startAutoMode(float delay) {
    GX_NOT_BUILT();
}

void Car::refreshAutoMode() {
    GX_NOT_BUILT();
}

// A default point comes back. A caller cannot tell it from a real position with the same
// coordinates.
GxPoint Car::getWorkingPosition() {
    GX_NOT_BUILT();
    return {};
}

GxPoint Car::getJumpWorkingPosition() {
    GX_NOT_BUILT();
    return {};
}

void Car::cheatEndFactory() {
    GX_NOT_BUILT();
}

void Car::createProgressBarInstance(float workingPoints) {
    GX_NOT_BUILT();
}

void Car::displayProgressBar() {
    GX_NOT_BUILT();
}

void Car::hideProgressBar() {
    GX_NOT_BUILT();
}

void Car::updateProgressBar(float progress, float rate, float seconds) {
    GX_NOT_BUILT();
}

void Car::displayMinusWorkingPoint(int amount, Worker* worker) {
    GX_NOT_BUILT();
}

void Car::displayCriticalHit(int amount, Worker* worker) {
    GX_NOT_BUILT();
}

GxColor3B Car::getWpLabelColor() {
    GX_NOT_BUILT();
    return {};
}

void Car::createClickArrow() {
    GX_NOT_BUILT();
}

void Car::setClickArrowVisible(bool visible) {
    GX_NOT_BUILT();
}

void Car::workOnCarClickArroVisibility(GxArray* workers) {
    GX_NOT_BUILT();
}

void Car::makeArrowAppear() {
    GX_NOT_BUILT();
}

void Car::makeArrowDisappear() {
    GX_NOT_BUILT();
}

void Car::launchClickArrowAnim(GxNode* arrow) {
    GX_NOT_BUILT();
}

void Car::setToolAlert() {
    GX_NOT_BUILT();
}

void Car::displayName() {
    GX_NOT_BUILT();
}

void Car::displaySpeedUp() {
    GX_NOT_BUILT();
}

void Car::hideSpeedUp() {
    GX_NOT_BUILT();
}

bool Car::speedUpTouched(const GxTouch& touch) {
    GX_NOT_BUILT();
    return {};
}

void Car::speedUp() {
    GX_NOT_BUILT();
}

void Car::skipTime() {
    GX_NOT_BUILT();
}

void Car::makeSpeedUpRayParticles() {
    GX_NOT_BUILT();
}

void Car::cleanRayNode(GxNode* show) {
    GX_NOT_BUILT();
}

void Car::goToShop() {
    GX_NOT_BUILT();
}

void Car::logBuildNextStep(int progress, const std::string& group) const {
    GX_NOT_BUILT();
}

void Car::applyQualityConsequences() {
    GX_NOT_BUILT();
}

void Car::moveToParkingStep() {
    GX_NOT_BUILT();
}

// False whatever the state of the parking, so code that waits for true would go on waiting.
bool Car::checkIfFreeParkingIsAvaible() {
    GX_NOT_BUILT();
    return {};
}

void Car::moveToParking() {
    GX_NOT_BUILT();
}

void Car::callAddToCarBuild() {
    GX_NOT_BUILT();
}

void Car::waitForNextFreeParkingSpot() {
    GX_NOT_BUILT();
}

void Car::goToNextFreeParkingSpot() {
    GX_NOT_BUILT();
}

void Car::replaceByStaticSprite() {
    GX_NOT_BUILT();
}

void Car::goToTruck() {
    GX_NOT_BUILT();
}

void Car::initSprite(GxPoint position) {
    GX_NOT_BUILT();
}

void Car::updateRobotDisplayFrame() {
    GX_NOT_BUILT();
}

void Car::loadCarSprite() {
    GX_NOT_BUILT();
}

void Car::initSpritePosition() {
    GX_NOT_BUILT();
}

void Car::restoreAllParameters() {
    GX_NOT_BUILT();
}

void Car::restoreRunningBuildOnGameLoad() {
    GX_NOT_BUILT();
}

void Car::restoreCarBuildingStepAndPosition(int step, GxPoint position, int unused) {
    GX_NOT_BUILT();
}

void Car::moveAway(float unused, GxPoint offset) {
    GX_NOT_BUILT();
}

bool Car::checkIsOnScreen() const {
    GX_NOT_BUILT();
    return {};
}

bool Car::addAllFrameToCache() {
    GX_NOT_BUILT();
    return {};
}

// CarRenderer.cpp ignores this result when it paints an avatar: it goes on to look up the frames
// by name, and leaves out the parts whose frame is not found.
bool Car::addAllFrameToCache(const RHDict& entry, int carIndex) {
    GX_NOT_BUILT();
    return {};
}

// With false, canReadBack() in CarRenderer.cpp is true. Avatars are then painted upright and saved
// to files, and the answer is kept for the rest of the run.
bool Car::isAffectedByFBOReadPixelsBug() {
    GX_NOT_BUILT();
    return {};
}

// Null even for a valid part. The avatar painter calls this for upside-down canvases, which it is
// not asked for while isAffectedByFBOReadPixelsBug() gives false.
GxSprite* Car::flipYForAvatarOfCarPart(GxSprite* part) {
    GX_NOT_BUILT();
    return {};
}

// CarRenderer::findOrPaint() passes this result straight on, so its callers get null too, and the
// parent gets no child from here.
GxSprite* Car::finalizeAvatarOfCar(GxNode* parent, GxTexture* texture) {
    GX_NOT_BUILT();
    return {};
}

void Car::buildNextStep(int step) {
    GX_NOT_BUILT();
}

void Car::makeSparkles() {
    GX_NOT_BUILT();
}

void Car::setParkingSpot(GxString* spot) {
    GX_NOT_BUILT();
}

bool Car::loadModelData() {
    GX_NOT_BUILT();
    return {};
}

void Car::handleClick(GxObject* sender, bool finished) {
    GX_NOT_BUILT();
}

void Car::beginWork(float workingPoints) {
    GX_NOT_BUILT();
}

void Car::scheduleWork() {
    GX_NOT_BUILT();
}

// Zero, however many working points are passed in.
int Car::getPointsToShow(float workingPoints) const {
    GX_NOT_BUILT();
    return {};
}

void Car::showCriticalHit(int amount, Worker* worker) {
    GX_NOT_BUILT();
}

void Car::beginSlide() {
    GX_NOT_BUILT();
}

void Car::cheatToStep(int step) {
    GX_NOT_BUILT();
}

void Car::removeSelectLabel() {
    GX_NOT_BUILT();
}

void Car::removeBuildPreview() {
    GX_NOT_BUILT();
}

void Car::showModelToCome() {
    GX_NOT_BUILT();
}

void Car::showPrice() {
    GX_NOT_BUILT();
}

void Car::slideWhenNextSlotIsFree() {
    GX_NOT_BUILT();
}

void Car::leaveLine() {
    GX_NOT_BUILT();
}

void Car::markAsDelivered() {
    GX_NOT_BUILT();
}

bool Car::removeToolAlert() {
    GX_NOT_BUILT();
    return {};
}

// A default rectangle, which does not follow the position of the car.
GxRect Car::getTouchArea() const {
    GX_NOT_BUILT();
    return {};
}

void Car::addWorkers(GxObject* sender) {
    GX_NOT_BUILT();
}

void Car::stopCounting() {
    GX_NOT_BUILT();
}

// Zero whatever work has been done, so a caller cannot use it to see a step end.
float Car::getProgress() const {
    GX_NOT_BUILT();
    return {};
}

bool Car::dismissWorkers() {
    GX_NOT_BUILT();
    return {};
}

void Car::advanceTutorial() {
    GX_NOT_BUILT();
}

void Car::dropRewards(bool wasWorkedOn) {
    GX_NOT_BUILT();
}

bool Car::dropQuestLoot(GxPoint around) {
    GX_NOT_BUILT();
    return {};
}

void Car::offerSpeedUp() {
    GX_NOT_BUILT();
}

void Car::playSpeedUpShow() {
    GX_NOT_BUILT();
}

void Car::buildProgressBar() {
    GX_NOT_BUILT();
}

void Car::lightUp() {
    GX_NOT_BUILT();
}

// Null, so a caller must not chain calls on the label without a check.
HDLabelTTF* Car::raiseLabel(const std::string& text, GxColor3B color, int strength) {
    GX_NOT_BUILT();
    return {};
}
