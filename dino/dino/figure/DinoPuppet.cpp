/*
 * Builds an adult dinosaur from its entry and moves it about. initWithArgs must come first, since
 * walking, strolling and update use the skeletons, bones and animator it sets up. Motions go
 * through play, which gives body and shadow the same animation, while strolling, riding and biting
 * are sequences of actions run on the puppet itself. Each frame, update puts rider, saddle and eye
 * at the positions of their bones, drives the jaw and lets a detached shadow follow.
 */
#include "dino/figure/DinoPuppet.h"

#include "actions/GxActions.h"
#include "base/GxRandom.h"
#include "customers/Customer.h"
#include "dino/figure/LifeAnimator.h"
#include "dino/figure/SpeciesFiles.h"
#include "ext/GxAfter.h"
#include "ext/GxCallLambda.h"
#include "ext/RHDict.h"
#include "ext/StringUtils.h"
#include "skeleton/GxSkeleton.h"
#include "ui/Layout.h"
#include "ui/Palette.h"

#include <algorithm>
#include <cmath>

namespace {

/// The whole figure in one picture: translucent parts would darken each other where they overlap.
constexpr const char* kShadowSkin = "shadow";
constexpr float kShadowSlant = -35;
constexpr GxPoint kSaddleOffset{-10, -5};
constexpr int kRiderLegsTag = 2;
constexpr int kStarTag = 250;
constexpr int kBiteTag = 251;

constexpr float kStrollStep = 20;
constexpr float kStrollSeconds = 1;
constexpr float kRestSeconds = 3;
constexpr float kMountSeconds = 1;
constexpr float kRideSpeed = 100;
constexpr float kBiteAngle = 30;
constexpr float kBiteSeconds = 0.5f;
constexpr float kTouchShare = 0.8f;

bool tossIsEven() {
    return gxRandom() % 2 == 0;
}

GxPoint positionOf(const GxBone* bone) {
    return bone ? bone->getWorldPosition() : GxPoint();
}

} // namespace

DinoPuppet* DinoPuppet::create() {
    return gxCreate<DinoPuppet>();
}

DinoPuppet::DinoPuppet() = default;

// A detached shadow hangs on another node, which would go on showing it after the puppet is gone.
DinoPuppet::~DinoPuppet() {
    if (shadowDetached_)
        shadowSkeleton_->removeFromParent();
}

// The skeletons come first: later steps look up bones on the body. The jaw's angle is kept because
// bites change the setup pose itself.
void DinoPuppet::initWithArgs(const RHDict& modelEntry) {
    const RHDict steps = modelEntry.getDictionaryEx("steps");
    const RHDict adult = steps.getDictionaryEx("adult");
    createSkeletons(adult);
    if (adult.hasObject("saddle")) {
        saddleSprite_ = createSpeciesSprite(adult.getString("saddle"));
        saddleSprite_->setVisible(false);
        addChild(saddleSprite_);
    }
    createLifeAnimator(getAdultPath(steps));
    rideBone_ = bodySkeleton_->findBone("ride");
    jawBone_ = bodySkeleton_->findBone("machoire");
    closedJaw_ = jawBone_ ? jawBone_->setup.rotation : 0;
}

void DinoPuppet::createSkeletons(const RHDict& adult) {
    const std::string name = adult.getString("skeleton");
    GX_ASSERT(!name.empty(), "wrong skeleton file");
    const std::string skeletonFile = findSpeciesFile(name);
    const std::string atlasFile = findSpeciesFile(stemOfSpeciesFile(name) + ".atlas");
    if (skeletonFile.empty())
        gxLogOnce("unable to load json skeleton %s", name.c_str());

    // The shadow is added before the body so that it is drawn beneath it. Both get the entry's
    // skin first; a shadow skin, where there is one, replaces it afterwards.
    for (GxPointer<GxSkeleton>* skeleton : {&shadowSkeleton_, &bodySkeleton_}) {
        *skeleton = GxSkeleton::create(skeletonFile, atlasFile);
        if (adult.hasObject("skin"))
            (*skeleton)->setSkin(adult.getString("skin"));
        addChild(*skeleton);
    }
    skeletonSize_ = bodySkeleton_->getRecordedSize();

    if (shadowSkeleton_->hasSkin(kShadowSkin))
        shadowSkeleton_->setSkin(kShadowSkin);
    shadowSkeleton_->setColor(kGxBlack);
    shadowSkeleton_->setOpacity(60);
    shadowSkeleton_->setSkewX(kShadowSlant);
    shadowSkeleton_->setScaleY(0.3f);
}

std::string DinoPuppet::getAdultPath(const RHDict& steps) {
    return StringUtils::extractFileDir(steps.getDictionaryEx("teenager").getString("asset")) + "body";
}

void DinoPuppet::createLifeAnimator(const std::string& adultPath) {
    eyeBone_ = bodySkeleton_->findBone("eye");
    lifeAnimator_ = LifeAnimator::create();
    addChild(lifeAnimator_);
    lifeAnimator_->setModel({nullptr, {0.5f, 0.5f}, adultPath});
    lifeAnimator_->getEye()->setPosition(positionOf(eyeBone_));
    addChild(lifeAnimator_->getEye());
}

void DinoPuppet::walk() {
    play(Motion::Walking, "walk", 1.5f);
}

void DinoPuppet::setIdleAnim() {
    play(Motion::Idle, "idle", 0.5f);
}

// Asking for the motion already under way does nothing, so the animation isn't started over and a
// speed set since then stays.
void DinoPuppet::play(Motion motion, const char* animation, float speed) {
    if (motionState_ == motion)
        return;
    motionState_ = motion;
    setAnimSpeedFactor(speed);
    bodySkeleton_->setAnimation(animation, true);
    shadowSkeleton_->setAnimation(animation, true);
}

void DinoPuppet::stence() {
    if (motionState_ == Motion::Idle)
        return;
    scheduleUpdate();
    setIdleAnim();
}

void DinoPuppet::setAnimSpeedFactor(float factor) {
    bodySkeleton_->setTimeScale(factor);
    shadowSkeleton_->setTimeScale(factor);
}

void DinoPuppet::pause() {
    unscheduleUpdate();
    bodySkeleton_->unscheduleUpdate();
    shadowSkeleton_->unscheduleUpdate();
}

void DinoPuppet::resume() {
    bodySkeleton_->scheduleUpdate();
    shadowSkeleton_->scheduleUpdate();
    scheduleUpdate();
}

void DinoPuppet::feedDino() {
    bite();
    // A rider still hopping gets no second hop. update leaves it alone for the same reason: its
    // position belongs to the running action.
    if (rider_ && rider_->numberOfRunningActions() == 0) {
        rider_->setPosition(getRidePoint());
        rider_->runAction(GxJumpBy::create(0.3f, getRidePoint(), 15, 1));
    }
}

/// One that is cut off by the next would leave the jaw open.
void DinoPuppet::bite() {
    if (!jawBone_)
        return;
    stopActionByTag(kBiteTag);
    // The last frame of a turn adds nothing, so opening and closing may not cancel out exactly.
    // Starting each bite from the closed angle keeps such remainders from adding up.
    jawBone_->setup.rotation = closedJaw_;
    // The rotation is made only when the sequence gets there, because SpineAnimator holds one
    // animation and adding both at once would drop the opening. The jaw opens at -30 / 0.5 = -60
    // degrees a second and closes at 60.
    const auto turnJaw = [this](float angle) {
        return GxCallLambda::create([this, angle] {
            spineAnimator_.addAnimation(std::make_shared<SpineLinearRotation>(*jawBone_, angle, kBiteSeconds));
        });
    };
    GxAction* turns = GxSequence::create({turnJaw(-kBiteAngle), GxDelay::create(kBiteSeconds), turnJaw(kBiteAngle)});
    turns->setTag(kBiteTag);
    runAction(turns);
}

void DinoPuppet::initIA(GxPoint home) {
    homePosition_ = home;
    setPosition(home);
    runIA();
    scheduleUpdate();
}

void DinoPuppet::runIA() {
    if (tossIsEven())
        setIAIdle();
    else
        setIAMove();
}

// A stroll ends here too, so a rest of three seconds lies between two strolls.
void DinoPuppet::setIAIdle() {
    setIdleAnim();
    gxAfter(this, kRestSeconds, &DinoPuppet::runIA);
}

void DinoPuppet::setIAMove() {
    float direction = tossIsEven() ? 1 : -1;
    // Half a step is asked for, not a whole one, which rounding could miss.
    const float fromHome = getPosition().x - homePosition_.x;
    // From home the toss decides, say 20 to the right. The next stroll finds 20 > 10 and turns
    // back to 0, so the puppet stays within one step of home.
    if (std::abs(fromHome) > kStrollStep / 2)
        direction = fromHome < 0 ? 1 : -1;

    bodySkeleton_->setScaleX(direction);
    shadowSkeleton_->setScaleX(shadowScale_ * direction);
    shadowSkeleton_->setSkewX(kShadowSlant * direction);
    walk();
    runAction(GxSequence::create({GxMoveBy::create(kStrollSeconds, {kStrollStep * direction, 0}),
                                  GxCallLambda::create([this] { setIAIdle(); })}));
}

void DinoPuppet::rideTo(GxPoint target, Customer* customer) {
    runAction(GxSequence::create({GxDelay::create(kMountSeconds), GxCallLambda::create([this] { walk(); }),
                                  GxMoveTo::create(target.length() / kRideSpeed, target), GxRemoveSelf::create()}));
    if (saddleSprite_)
        saddleSprite_->setVisible(true);
    if (customer && getParent())
        letJumpOn(customer->getAFullCopyOfVisual());
    scheduleUpdate();
}

void DinoPuppet::letJumpOn(GxSprite* rider) {
    if (!rider)
        return;
    getParent()->addChild(rider);
    rider->setPosition(getPosition() - GxPoint(boundingBox().size.width / 2, 0));
    // The jump runs in the parent's coordinates and ends at the puppet's position plus the ride
    // point. The rider must leave the parent before setCustomer makes it a child of the puppet.
    // The puppet is held weakly because it may be gone before the landing.
    const auto sitDown = [puppet = GxWeakRef<DinoPuppet>(this), rider] {
        rider->removeFromParent();
        rider->setScale(1);
        if (puppet)
            puppet->setCustomer(rider);
    };
    rider->runAction(GxSequence::create(
        {GxJumpTo::create(kMountSeconds, getPosition() + getRidePoint(), 100, 1), GxCallLambda::create(sitDown)}));
}

void DinoPuppet::setCustomer(GxSprite* rider) {
    if (rider_)
        rider_->removeFromParent();
    rider_ = rider;
    if (!rider)
        return;
    if (GxNode* legs = rider->getChildByTag(kRiderLegsTag))
        legs->setVisible(false);
    rider->setPosition(getRidePoint());
    addChild(rider);
}

GxPoint DinoPuppet::getRidePoint() const {
    return positionOf(rideBone_);
}

GxNode* DinoPuppet::detachShadow(GxNode* parent, float scale, int zOrder) {
    // No cleanup, which would stop the updates that animate the shadow.
    shadowSkeleton_->removeFromParentAndCleanup(false);
    parent->addChild(shadowSkeleton_, zOrder);
    shadowDetached_ = true;
    shadowScale_ = scale;
    // Multiplies the flattened height: a scale of 0.5 gives 0.5 by 0.3 * 0.5 = 0.15. A second call
    // would shrink the height again.
    shadowSkeleton_->setScale(scale, shadowSkeleton_->getScaleY() * scale);
    shadowSkeleton_->setPosition(getPosition());
    return shadowSkeleton_;
}

void DinoPuppet::setShadowVisible(bool visible) {
    shadowSkeleton_->setVisible(visible);
}

void DinoPuppet::runStarAnimation() {
    if (starSprite_)
        return;
    starSprite_ = addSprite(bodySkeleton_, "stars2.png", {0, 20})
                      .opacity(120)
                      .color(kBrightGold)
                      .z(-1)
                      .tag(kStarTag)
                      .run(GxRepeatForever::create(GxRotateBy::create(2, 360)));
    // Stretches the stars to the figure's width: 300 over a picture of 100 gives 3. The lower
    // bound of 1 avoids dividing by zero when the picture has no width.
    starSprite_->setScale(skeletonSize_.width / std::max(starSprite_->getContentSize().width, 1.0f));
    starSprite_->setBlendFunc(kGxBlendAdditive);
}

GxColor3B DinoPuppet::getColor() const {
    return bodySkeleton_->getColor();
}

bool DinoPuppet::checkTouch(const GxTouch& touch) {
    if (!bodySkeleton_)
        return false;
    // The origin is the middle of the lower edge: a size of 200 by 100 leaves x from -80 to 80 and
    // y from 0 to 80.
    const GxSize area = skeletonSize_ * kTouchShare;
    if (!GxRect({-area.width / 2, 0}, area).containsPoint(bodySkeleton_->convertTouchToNodeSpace(touch)))
        return false;
    if (starSprite_)
        starSprite_->removeFromParent();
    starSprite_ = nullptr;
    return true;
}

float DinoPuppet::getSkeletonFlip() const {
    return bodySkeleton_->getScaleX();
}

GxRect DinoPuppet::boundingBox() const {
    if (!bodySkeleton_)
        return {};
    // Poses the skeleton without letting time pass, so that the box fits the present pose even
    // before the first frame.
    bodySkeleton_->update(0);
    const GxRect box = bodySkeleton_->getBoundingBox();
    return box.size.width > 0 ? box : GxRect({}, skeletonSize_);
}

void DinoPuppet::update(float seconds) {
    if (rider_ && rider_->numberOfRunningActions() == 0)
        rider_->setPosition(getRidePoint());
    if (saddleSprite_)
        saddleSprite_->setPosition(getRidePoint() + kSaddleOffset);

    GxSprite* eye = lifeAnimator_->getEye();
    const GxPoint eyePoint = positionOf(eyeBone_);
    // The eye is a child of the puppet, not of the body, so the mirroring has to be repeated here:
    // a bone at x 12 puts it at -12 when the figure faces left.
    eye->setPosition({eyePoint.x * getSkeletonFlip(), eyePoint.y});
    eye->setScaleX(getSkeletonFlip());

    spineAnimator_.update(seconds);
    if (shadowDetached_)
        shadowSkeleton_->setPosition(getPosition());
}
