#pragma once

#include "base/GxWeakRef.h"
#include "dino/figure/SpineAnimator.h"
#include "scene/GxNode.h"

class Customer;
class GxSkeleton;
class GxSprite;
class LifeAnimator;
class RHDict;

/// An adult dinosaur: a skeleton with its shadow, a blinking eye, a saddle and a rider. It faces right and stands on
/// its origin. A species without usable files gives a puppet that shows nothing and otherwise works.
class DinoPuppet : public GxNode {
public:
    /// `initWithArgs` follows, once, with the species' catalogue entry.
    static DinoPuppet* create();
    DinoPuppet();
    ~DinoPuppet() override;
    void initWithArgs(const RHDict& modelEntry);

    // Motion
    void walk();
    void setIdleAnim();
    /// Stands idle, and starts the updates that keep eye, saddle and rider in place.
    void stence();
    void setAnimSpeedFactor(float factor);
    /// Freezes the figure; the actions that move it go on.
    void pause();
    void resume();
    /// A bite, and a hop of the rider.
    void feedDino();

    /// Strolls to and fro around that place from now on.
    void initIA(GxPoint home);
    /// The customer, if any, jumps on; then the puppet walks there and removes itself.
    void rideTo(GxPoint target, Customer* customer);
    void setCustomer(GxSprite* rider);

    // Looks
    /// Moves the shadow to a node with the coordinates of the puppet's parent, and returns it.
    GxNode* detachShadow(GxNode* parent, float scale, int zOrder);
    void setShadowVisible(bool visible);
    /// Stars turn behind the figure until it is touched.
    void runStarAnimation();
    /// Dinosaurs take no paint.
    void setColor(int paintIndex) {}
    using GxNode::setColor;
    GxColor3B getColor() const;
    int getPaintColorIndex() const { return 0; }

    // Measures
    /// A hit ends the stars.
    bool checkTouch(const GxTouch& touch);
    /// Negative while it faces left.
    float getSkeletonFlip() const;
    GxSize getContentSize() const override { return skeletonSize_; }
    /// Around the figure in its present pose, in the puppet's own coordinates and without the shadow.
    GxRect boundingBox() const;
    GxRect getBoundingBox() const override { return getNodeToParentTransform().apply(boundingBox()); }

    void update(float seconds) override;

private:
    enum class Motion { None, Idle, Walking };

    void createSkeletons(const RHDict& adult);
    void createLifeAnimator(const std::string& adultPath);
    static std::string getAdultPath(const RHDict& steps);
    void play(Motion motion, const char* animation, float speed);
    void runIA();
    void setIAIdle();
    void setIAMove();
    void letJumpOn(GxSprite* rider);
    void bite();
    GxPoint getRidePoint() const;

    GxPointer<GxSkeleton> bodySkeleton_;
    GxPointer<GxSkeleton> shadowSkeleton_;
    GxWeakRef<GxSprite> rider_;
    GxWeakRef<GxSprite> saddleSprite_;
    GxWeakRef<GxSprite> starSprite_;
    GxWeakRef<LifeAnimator> lifeAnimator_;
    GxBone* rideBone_ = nullptr;
    GxBone* eyeBone_ = nullptr;
    GxBone* jawBone_ = nullptr;
    float closedJaw_ = 0;
    SpineAnimator spineAnimator_;
    Motion motionState_ = Motion::None;
    GxPoint homePosition_;
    GxSize skeletonSize_;
    float shadowScale_ = 1;
    bool shadowDetached_ = false;
};
