/*
 * Plays a list of frames on a sprite. GxAnimation holds the frames, their timing and the number of
 * loops, and GxAnimate turns the time since the start into a frame index. It works from seek and
 * not from a progress between 0 and 1, since an endless animation has no such fraction.
 */
#include "actions/GxAnimate.h"

#include "graphics/GxSprite.h"
#include "graphics/GxSpriteFrame.h"

#include <algorithm>
#include <cmath>

GxAnimation::GxAnimation(float secondsPerFrame, int loops) : secondsPerFrame_(secondsPerFrame), loops_(loops) {}

GxAnimation::~GxAnimation() = default;

GxAnimation* GxAnimation::create(const std::vector<GxSpriteFrame*>& frames, float secondsPerFrame, int loops) {
    auto* animation = gxAutorelease(new GxAnimation(secondsPerFrame, loops));
    // Null frames are left out, which shortens the pass: four names with one null frame give three
    // frames.
    for (GxSpriteFrame* frame : frames)
        if (frame)
            animation->frames_.emplace_back(frame);
    return animation;
}

GxAnimation* GxAnimation::createWithNames(const std::vector<std::string>& names, float secondsPerFrame, int loops) {
    std::vector<GxSpriteFrame*> frames;
    for (const std::string& name : names)
        frames.push_back(GxSpriteFrame::create(name));
    return create(frames, secondsPerFrame, loops);
}

std::size_t GxAnimation::getFrameCount() const {
    return frames_.size();
}

GxSpriteFrame* GxAnimation::getFrame(std::size_t index) const {
    return index < frames_.size() ? frames_[index].data() : nullptr;
}

GxAnimate::GxAnimate(GxAnimation* animation) : animation_(animation) {
    const double pass = static_cast<double>(animation->getSecondsPerFrame()) * animation->getFrameCount();
    // An endless animation without frames or with frames of no length gets a duration of 0, so it
    // ends at once instead of running for ever.
    const bool endless = animation->getLoops() == GxAnimation::kLoopForever && pass > 0;
    setDuration(endless ? INFINITY : pass * animation->getLoops());
}

GxAnimate* GxAnimate::create(GxAnimation* animation) {
    // The constructor reads the animation, so null is replaced by an empty one.
    return gxAutorelease(new GxAnimate(animation ? animation : GxAnimation::create({}, 0)));
}

void GxAnimate::seek(double time) {
    const std::size_t count = animation_->getFrameCount();
    if (count == 0 || animation_->getLoops() == 0)
        return;
    // The last frame is the answer at the end, where the remainder would lead back to the first.
    // For 4 frames of 0.1 seconds and 2 loops, a time of 0.55 gives 5.5, remainder 1.5 and index
    // 1, while 0.8 gives index 3.
    std::size_t index = count - 1;
    if (time + kTimeTolerance < getDuration())
        index = std::fmod((std::max(time, 0.0) + kTimeTolerance) / animation_->getSecondsPerFrame(), count);
    // The sprite is touched only when the index changes, not at each update.
    if (std::exchange(shown_, index) == index)
        return;
    auto* sprite = dynamic_cast<GxSprite*>(getTarget());
    GX_ASSERT(sprite, "GxAnimate: the node is no sprite");
    if (sprite)
        sprite->setDisplayFrame(animation_->getFrame(index));
}

GxAnimate* GxAnimate::reverse() const {
    std::vector<GxSpriteFrame*> frames;
    // The test comes before the decrement takes effect in the body, so the unsigned index covers
    // the last frame down to 0 and an empty list is skipped.
    for (std::size_t index = animation_->getFrameCount(); index-- > 0;)
        frames.push_back(animation_->getFrame(index));
    return create(GxAnimation::create(frames, animation_->getSecondsPerFrame(), animation_->getLoops()));
}
