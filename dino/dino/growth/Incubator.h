#pragma once

#include "base/GxGeometry.h"
#include "dino/figure/Animator.h"

#include <functional>

class GxNode;

/// The machine that unfolds around the egg: one flip-book behind it and one in front. Its sprites belong to the parent.
class Incubator {
public:
    Incubator();
    ~Incubator();
    void init(float frameDelay, GxNode* parent);

    /// Stands there, unfolded.
    void introNoAnim();
    /// Unfolds; `done` runs when the front part begins to move. `outroAnim` must come before the incubator goes.
    void introAnim(std::function<void()> done);
    /// Folds away, also when the incubator has gone meanwhile.
    void outroAnim(std::function<void()> done = {});
    void blink();
    void stopBlink();

    GxSprite* getFrontAnim() const { return frontAnimator_.getAnimatedSprite(); }
    GxSprite* getBackAnim() const { return backAnimator_.getAnimatedSprite(); }
    static constexpr GxPoint getPosition() { return {40, 20}; }

private:
    void initIntroAnim();
    void addPart(Animator& part, const std::vector<std::string>& frames, int zOrder) const;
    GxSprite* addLight(const char* picture, int zOrder) const;

    Animator frontAnimator_;
    Animator backAnimator_;
    GxPointer<GxSprite> blinkFront_;
    GxPointer<GxSprite> blinkBack_;
    float frameDelay_ = 0.2f;
    GxNode* parent_ = nullptr;
};
