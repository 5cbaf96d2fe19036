#pragma once

#include "base/GxPointer.h"

#include <string>
#include <vector>

class GxAction;
class GxAnimation;
class GxSprite;

/// Plays frames as a flip-book on a sprite of its own, which the owner puts into the scene.
class Animator {
public:
    static constexpr int kEndless = -1;

    Animator();
    ~Animator();
    /// `loopDelay` is the pause after each pass. Without names there is no sprite, and nothing plays.
    void init(const std::vector<std::string>& frameNames, float frameDelay, int loops, float loopDelay);

    /// Starts from the first frame. An earlier run isn't stopped.
    void play();
    /// Stops the last run on the frame that it shows.
    void pause();
    /// Pauses on that frame; an index out of range does nothing.
    void goToFrame(int index);

    int getFramesCount() const;
    GxSprite* getAnimatedSprite() const { return sprite_; }

private:
    GxPointer<GxSprite> sprite_;
    GxPointer<GxAnimation> animation_;
    GxPointer<GxAction> action_;
    int loops_ = 0;
    float loopDelay_ = 0;
};
