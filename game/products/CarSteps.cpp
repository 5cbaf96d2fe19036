/*
 * Carries out the building steps: what appears, moves and sounds at each one, and how much work it
 * costs. buildNextStep handles shop and parking itself and hands the step to a short-lived
 * CarAssembly, which animates the parts that loadCarSprite has prepared and returns a sum of
 * working points. A sum above zero starts the work through setBuildTime. Research can merge steps,
 * and then carBuildingStep_ moves on during the run, so the slot data is updated only afterwards.
 * Steps that end a station also set waitToMove_, which keeps the end of work from calling for the
 * next tap.
 */
#include "products/Car.h"

#include "audio/GxAudio.h"
#include "base/GxNumbers.h"
#include "base/GxText.h"
#include "ext/GxAfter.h"
#include "ext/GxLocalize.h"
#include "ext/GxParticleEffects.h"
#include "factory/FactoryQualityScreen.h"
#include "graphics/GxSprite.h"
#include "player/Player.h"
#include "products/CarLockManager.h"
#include "products/CarMotion.h"
#include "products/CarParts.h"
#include "research/ResearchManager.h"

using namespace CarMotion;
using namespace CarParts;

namespace {

constexpr float kQualityCheckPoints = 4;
constexpr float kLastInteriorShare = 0.9f;

bool hasResearched(const char* technology, int level) {
    return ResearchManager::get()->isTechnologyAcquired(technology, level);
}

void soundHydraulics() {
    GxAudio::get()->playEffect("hydrauliclift_light.mp3", false, 1, 0.5f, 0.5f);
}

// Shakes a node when something lands on it, hence the delay, which callers set to the landing
// time. Null is accepted, since a product may have no parentLineNode_.
void bump(GxNode* node, GxPoint by, float delay, float seconds = 0.05f) {
    if (node)
        node->runAction(after(delay, thereAndBack(GxMoveBy::create(seconds, by))));
}

GxAction* vibration(float height) {
    return GxRepeat::create(thereAndBack(GxMoveBy::create(0.02f, {0, height})), 50);
}

} // namespace

/// One tap's worth of putting the base product together. It adds up the working points of what it mounts. A step that
/// research has merged with the next one goes on into it, and the record counts both as done.
class CarAssembly {
public:
    explicit CarAssembly(Car& car) : car_(car) {}

    /// Gives the working points that the step takes.
    float run(int step);

private:
    void mountEngine();
    void mountInterior(int step);
    void mountChassis();
    void mountPanel(int step);
    void mountFirstDoor();
    void liftAndMountFirstAxle();
    void mountUnderside(int step);
    void mountWheel(Step wheel, Step axle, const char* work);
    void dropOnGround();
    void paint();
    void checkQuality();
    void spinDrivenWheels();

    /// A missing part is a node that nobody sees.
    GxNode* part(int step) const;
    // The step must be in the parts table, as the result of find is used without a check. Steps
    // such as paint or drop have no place of their own.
    GxPoint placeOf(int step) const { return car_.partPositions_.getPoint(find(step)->name); }
    void show(int step, float seconds) const;
    void showLater(int step, float delay, float seconds) const;
    void addWork(const std::string& key) { points_ += RHDict(car_.carWaitBuildTime_).getDouble(key); }
    int nextStep() { return ++car_.carBuildingStep_; }
    /// The first product and a researched axle machine do the underside in one go.
    static bool isUndersideMerged() {
        return hasResearched("fastAxle", 1) || !Player::get()->isTutorialFinished("carIsReadyToSale");
    }

    Car& car_;
    float points_ = 0;
};

// The step is the one tapped, while carBuildingStep_ may be further on when this returns. A step
// without a case mounts nothing and gives 0 points, so buildNextStep starts no work for it.
float CarAssembly::run(int step) {
    switch (step) {
    case kEngine:
        mountEngine();
        break;
    case kInterior1:
    case kInterior2:
    case kInterior3:
        mountInterior(step);
        break;
    case kChassis:
        mountChassis();
        break;
    case kPanel1:
    case kPanel2:
    case kPanel3:
        mountPanel(step);
        break;
    case kDoor1:
        mountFirstDoor();
        break;
    case kDoor2:
        addWork("Door2");
        show(kDoor2, 0.5f);
        break;
    case kArm1:
        liftAndMountFirstAxle();
        break;
    case kArm2:
    case kExhaust:
    case kWheel1:
        mountUnderside(step);
        break;
    case kWheel2:
        mountWheel(kWheel2, kArm2, "Roue2");
        break;
    case kDropStep:
        dropOnGround();
        break;
    case kPaintStep:
        paint();
        break;
    case kQualityCheckStep:
        checkQuality();
        break;
    }
    return points_;
}

// Puts an empty node under the tag when the model lacks the part, so that the steps can animate
// without checks. From then on getChildByTag finds something too, so a test for a part's existence
// must not go through here.
GxNode* CarAssembly::part(int step) const {
    GxNode* sprite = car_.carNode_->getChildByTag(step);
    if (!sprite)
        car_.carNode_->addChild(sprite = GxNode::create(), 0, step);
    return sprite;
}

// The part slides from where it is, normally the start point set by initSpritePosition, to its end
// position.
void CarAssembly::show(int step, float seconds) const {
    part(step)->setScale(1);
    part(step)->runAction(GxMoveTo::create(seconds, placeOf(step)));
}

// The part must stay at scale 0 during the delay. The scaling with a duration of 0 makes it appear
// at the very moment it starts to move.
void CarAssembly::showLater(int step, float delay, float seconds) const {
    part(step)->runAction(
        GxSequence::create({GxDelay::create(delay), GxScaleTo::create(0, 1), GxMoveTo::create(seconds, placeOf(step))}),
        kPartActionTag);
}

void CarAssembly::mountEngine() {
    car_.removeBuildPreview();
    car_.removeSelectLabel();
    car_.masterNode_->addChild(GxParticleExplosionStars::create(40));
    // A restored product has its sprites already; loading again would hide the parts that are
    // shown.
    if (!car_.carNode_->getChildByTag(kEngine))
        car_.loadCarSprite();
    addWork("Engine");
    show(kEngine, 1);
    bump(car_.parentLineNode_, {0, -1}, 1);
}

void CarAssembly::mountInterior(int step) {
    // Merging happens only from the first interior step: level 1 adds the second part, level 2 all
    // three. At level 1 the third is therefore a tap of its own.
    const bool allAtOnce = step == kInterior1 && hasResearched("fastInterior", 2);
    const bool twoAtOnce = step == kInterior1 && hasResearched("fastInterior", 1);
    const int last = allAtOnce ? kInterior3 : twoAtOnce ? kInterior2 : step;
    for (int interior = step; interior <= last; ++interior) {
        addWork(gxFormat("Interior%i", interior - kInterior1 + 1));
        show(interior, 0.3f);
    }
    // The tapped step is already counted, so only the extra ones are added: from the first to the
    // third that is 2.
    car_.carBuildingStep_ += last - step;
    if (last == kInterior3) {
        // The discount covers whatever this tap has summed up. Three parts of 10 points in one go
        // cost 27, and the third alone costs 9.
        points_ *= kLastInteriorShare;
        car_.waitToMove_ = true;
    }
}

void CarAssembly::mountChassis() {
    // Sprite and upper robot share the same delay and the same 2 seconds down, so they arrive
    // together. The robot then returns to 145, its resting height from initSprite.
    const float wait = ResearchManager::get()->getRobotTransferTime();
    addWork("Chassis");
    soundHydraulics();
    showLater(kChassis, wait, 2);
    car_.upperRobot_->runAction(
        GxSequence::create({GxDelay::create(wait), GxMoveTo::create(2, {0, 65}), GxMoveTo::create(1, {0, 145})}));
    bump(car_.parentLineNode_, {0, -2}, wait + 1, 0.1f);
    car_.waitToMove_ = true;
}

void CarAssembly::mountPanel(int step) {
    addWork(gxFormat("Panel%i", step - kPanel1 + 1));
    show(step, 1);
    bump(car_.masterNode_, {0, -1}, 1);
    if (step == kPanel3) {
        // The third panel ends the chain. Before it, level 2 goes on after any panel and level 1
        // only after the first, so level 1 stops at the second. The recursion adds the points of
        // each panel to the same sum.
        car_.waitToMove_ = true;
    } else if (hasResearched("fastPanel", 2) || (step == kPanel1 && hasResearched("fastPanel", 1))) {
        nextStep();
        mountPanel(step + 1);
    }
}

void CarAssembly::mountFirstDoor() {
    addWork("Door1");
    show(kDoor1, 0.5f);
    bump(car_.carNode_, {1, 0}, 0.5f);
    // Asks the tree directly, because part() would create the missing door. Without a second door
    // its step is counted as done here, or the player would tap for nothing.
    if (!car_.carNode_->getChildByTag(kDoor2))
        nextStep();
}

void CarAssembly::liftAndMountFirstAxle() {
    soundHydraulics();
    // The robot first reaches 65, then rises 15 to 80 in the same half second in which the product
    // is lifted by 15. The axle follows at 1 second, when the lift is over.
    car_.upperRobot_->runAction(GxSequence::create({GxMoveTo::create(0.5f, {0, 65}), GxMoveTo::create(0.5f, {0, 80})}));
    car_.carNode_->runAction(after(0.5f, GxMoveBy::create(0.5f, {0, 15})));
    bump(car_.carNode_, {0, 1}, 1);
    showLater(kArm1, 1, 0.4f);
    // buildNextStep updates the slot data before the lift has begun, so it is done once more at
    // 1.2 seconds, when the product has come to rest. The lambda holds the Car and not this
    // object, which is gone by then.
    gxAfter(&car_, 1.2f, [&car = car_] { car.updateDataInCarSlotProduction(); });
    if (!isUndersideMerged()) {
        addWork("Arm1");
        return;
    }
    nextStep(); // The first axle then comes for free.
    mountUnderside(kArm2);
}

// Unmerged, one call mounts one part. Merged, it calls itself from the second axle over the
// exhaust to the wheels, which needs these steps to have consecutive numbers. Started by the first
// axle, one tap then covers five steps, and carBuildingStep_ ends at the second wheel.
void CarAssembly::mountUnderside(int step) {
    if (step == kWheel1) {
        GxAudio::get()->playEffect("pneumaticspin.mp3", false, 1, 1, 0.1f);
        // Both wheels come with this step, merged or not, so the second one is counted as well.
        mountWheel(kWheel1, kArm1, "Roue1");
        mountWheel(kWheel2, kArm2, "Roue2");
        nextStep();
        return;
    }
    const bool isAxle = step == kArm2;
    const float seconds = isAxle ? 0.4f : 0.5f;
    addWork(isAxle ? "Arm2" : "Exhaust1");
    show(step, seconds);
    bump(isAxle ? car_.parentLineNode_.data() : car_.carNode_.data(), {0, 1}, seconds);
    if (isUndersideMerged()) {
        nextStep();
        mountUnderside(step + 1);
    }
}

// The wheel hops twice and lands 3 below its end position, as it hangs from the lifted product.
// dropOnGround later pushes it up by 2.
void CarAssembly::mountWheel(Step wheel, Step axle, const char* work) {
    addWork(work);
    part(wheel)->setScale(1);
    part(wheel)->runAction(GxJumpTo::create(0.4f, placeOf(wheel) + GxPoint(0, -3), 20, 2));
    part(axle)->runAction(GxTintTo::create(0.4f, kGrey));
}

void CarAssembly::dropOnGround() {
    addWork("DropOnGround");
    soundHydraulics();
    // The robot is back at 145 after a second. The product sinks by 12 and springs up by 2, so it
    // ends 10 lower than on the lift.
    car_.upperRobot_->runAction(
        GxSequence::create({GxMoveTo::create(0.5f, {0, 58}), GxMoveTo::create(0.5f, {0, 145})}));
    car_.carNode_->runAction(
        GxSequence::create({GxEase::elasticOut(GxMoveBy::create(0.5f, {0, -12}), 1), GxMoveBy::create(0.1f, {0, 2})}));
    for (const Step wheel : {kWheel1, kWheel2})
        part(wheel)->runAction(after(0.3f, GxMoveBy::create(0.1f, {0, 2})));
    bump(car_.lowerRobotNode_, {0, 1}, 0.3f, 0.1f);
    car_.waitToMove_ = true;
}

void CarAssembly::paint() {
    addWork("Paint");
    // The research value is a percentage taken off: 200 points with a value of 25 become 150.
    points_ = points_ * (100 - ResearchManager::get()->getValueForTechName("reducePaintWp")) / 100;
    GxAudio::get()->playEffect("spraypaint.mp3", false, 1, 0.5f, 0.5f);
    part(kWindow)->setScale(1);
    part(kWindow)->setPosition(placeOf(kWindow));

    // The index must be set before the loop and the spray, as both read it. The loop asks for
    // existing children only, so it adds no empty nodes.
    car_.paintColorIndex_ = pickPaintColor();
    for (const Part& each : kAll) {
        GxNode* sprite = car_.carNode_->getChildByTag(each.step);
        if (!sprite || each.finish != Finish::Paint)
            continue;
        sprite->runAction(GxSequence::create({GxDelay::create(ResearchManager::get()->getRobotTransferTime()),
                                              GxTintTo::create(kPaintSeconds, getPaintColor(car_.paintColorIndex_)),
                                              GxCallFunc::create(&car_, &Car::makeSparkles)}),
                          kPartActionTag);
    }
    car_.masterNode_->addChild(GxParticlePaint::create(car_.paintColorIndex_), 10, Car::kPaintSprayTag);
}

void CarAssembly::checkQuality() {
    // The work of this step is fixed and doesn't come from the model's table.
    points_ = kQualityCheckPoints;
    // The factor is a percentage on top: a quality of 60 with a factor of 10 becomes 66. This has
    // to precede the consequences and the screen, which work with the new value.
    car_.curQuality_ = car_.curQuality_ * (Player::get()->getCurrentQualityFactor() + 100.0) / 100;
    car_.applyQualityConsequences();

    car_.carNode_->runAction(vibration(0.8f));
    // The wheels are children of the shaking node, so the opposite movement cancels its own. The
    // body trembles while they stay on the ground.
    for (const Step wheel : {kWheel1, kWheel2})
        part(wheel)->runAction(vibration(-0.8f));
    spinDrivenWheels();

    car_.qualityScreen_ = FactoryQualityScreen::create(gxSaturatedInt(car_.curQuality_),
                                                       car_.masterNode_->getPosition() + GxPoint(0, 50), nullptr);
    if (GxNode* floor = car_.getParent())
        floor->addChild(car_.qualityScreen_, 500);
}

void CarAssembly::spinDrivenWheels() {
    const std::string layout = CarLockManager::get()->getLocalizedLayoutString(car_.carToBuild_)->getText();
    // The layout may come as the plain abbreviation or in the player's language, so both are
    // compared. Any other layout leaves the wheels still. 2160 degrees are six turns in two
    // seconds.
    const auto is = [&](const char* plain, const char* key) { return layout == plain || layout == GxLocalize(key); };
    const bool allWheels = is("AWD", "lbl_car_data_layout_awd");
    if (allWheels || is("RWD", "lbl_car_data_layout_rwd"))
        part(kWheel2)->runAction(GxRotateBy::create(2, 2160));
    if (allWheels || is("FWD", "lbl_car_data_layout_fwd"))
        part(kWheel1)->runAction(GxRotateBy::create(2, 2160));
}

void Car::buildNextStep(int step) {
    logBuildNextStep(step, "maxRandomGroup10");
    if (step > 0)
        makeArrowDisappear();

    if (step == 0)
        goToShop();
    if (step == getFinalBuildingStep())
        moveToParkingStep();
    // The caller has already counted this tap. If the final step is 18, the tap after it arrives
    // as 19 and is set back to 17, so the next one counts up to 18 and reaches moveToParkingStep
    // again.
    if (step == getFinalBuildingStep() + 1)
        carBuildingStep_ -= 2; // The next tap tries to leave again.
    buildWaitTime_ = CarAssembly(*this).run(step);
    if (buildWaitTime_ > 0)
        setBuildTime(buildWaitTime_);
    // Comes last, because the run may have advanced carBuildingStep_. Once the product is past its
    // final step, its slot is no longer updated from here.
    if (step <= getFinalBuildingStep())
        updateDataInCarSlotProduction();
}

void Car::makeSparkles() {
    GxParticleSystem* sparkles = GxParticleSparkles::create();
    sparkles->settings().source.value = {0, 0};
    sparkles->setPosition({40, 20});
    sparkles->setBlendAdditive(true);
    carNode_->addChild(sparkles, 10);
}
