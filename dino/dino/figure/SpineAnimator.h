#pragma once

#include <memory>

struct GxBone;

/// Moves one bone, on top of the skeleton's own animations. The skeleton must outlive it.
class SpineAnimation {
public:
    virtual ~SpineAnimation() = default;
    virtual void update(float seconds) = 0;

protected:
    SpineAnimation(GxBone& bone, float duration) : bone_(bone), duration_(duration) {}

    GxBone& bone_;
    float duration_;
};

/// Turns the bone's setup pose at a steady pace, so the turn lasts. The frame in which the time runs out adds nothing.
class SpineLinearRotation : public SpineAnimation {
public:
    SpineLinearRotation(GxBone& bone, float angle, float duration);
    void update(float seconds) override;

private:
    float rate_;
    float elapsed_ = 0;
};

/// Drives one animation at a time.
class SpineAnimator {
public:
    /// The one before stops where it is.
    void addAnimation(std::shared_ptr<SpineAnimation> animation) { animation_ = std::move(animation); }
    void update(float seconds);

private:
    std::shared_ptr<SpineAnimation> animation_;
};
