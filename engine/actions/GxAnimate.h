#pragma once

#include "actions/GxAction.h"

class GxSpriteFrame;

/// A flip-book: frames and the time each is shown.
class GxAnimation : public GxObject {
public:
    static constexpr int kLoopForever = -1;

    /// Null frames are skipped.
    static GxAnimation* create(const std::vector<GxSpriteFrame*>& frames, float secondsPerFrame, int loops = 1);
    /// By the names of frames or picture files; missing ones are skipped.
    static GxAnimation* createWithNames(const std::vector<std::string>& names, float secondsPerFrame, int loops = 1);
    ~GxAnimation() override;

    std::size_t getFrameCount() const;
    GxSpriteFrame* getFrame(std::size_t index) const;
    float getSecondsPerFrame() const { return secondsPerFrame_; }
    int getLoops() const { return loops_; }

private:
    GxAnimation(float secondsPerFrame, int loops);

    std::vector<GxPointer<GxSpriteFrame>> frames_;
    float secondsPerFrame_;
    int loops_;
};

/// Plays an animation on a sprite, which keeps the last frame.
class GxAnimate : public GxAction {
public:
    static GxAnimate* create(GxAnimation* animation);
    GxAnimate* reverse() const override;
    GxAnimate* copy() const override { return new GxAnimate(*this); }

private:
    static constexpr std::size_t kNoFrame = static_cast<std::size_t>(-1);

    explicit GxAnimate(GxAnimation* animation);
    void start() override { shown_ = kNoFrame; }
    void seek(double time) override;

    GxPointer<GxAnimation> animation_;
    std::size_t shown_ = kNoFrame;
};
