#pragma once

#include "scene/GxScene.h"

#include <chrono>
#include <optional>

/// Runs the frames and keeps the stack of scenes.
class GxDirector {
public:
    static constexpr float kFrameSeconds = 1.0f / 60;

    static GxDirector* get();

    /// In points.
    GxSize getWinSize() const;
    /// Between points from the top left and points from the bottom left, either way.
    GxPoint convertToGL(GxPoint viewPoint) const;
    /// Parts above 1 count as 1.
    void setClearColor(GxColor4F color);
    GxColor4F getClearColor() const { return clearColor_; }

    // Scene changes take effect between frames. A null scene is skipped.
    void runWithScene(GxScene* scene) { pushScene(scene); }
    /// With `fadeSeconds` the old scene fades to black and the new one out of it; no touch begins meanwhile.
    void pushScene(GxScene* scene, float fadeSeconds = 0);
    void replaceScene(GxScene* scene, float fadeSeconds = 0);
    /// Popping the last scene ends the application.
    void popScene();
    GxScene* getRunningScene() const { return runningScene_; }
    /// The one that the next frame shows: the running scene, unless another was called for.
    GxScene* getComingScene() const { return stack_.empty() ? nullptr : stack_.back().data(); }
    bool isTransitionRunning() const { return fade_.has_value(); }
    /// Drawn over the scenes, also before the first one. It isn't running. Null takes it away.
    void setOverlay(GxNode* node) { overlay_ = node; }
    GxNode* getOverlay() const { return overlay_; }

    /// While paused, frames are drawn but no time passes.
    void pause() { paused_ = true; }
    void resume();
    bool isPaused() const { return paused_; }
    /// While stopped, frames do nothing at all.
    void stopAnimation() { animating_ = false; }
    void startAnimation();
    bool isAnimating() const { return animating_; }
    void setNextDeltaTimeZero() { nextDeltaIsZero_ = true; }
    /// The next frame takes all scenes down and stops every action and timer; then the platform closes.
    void end() { ending_ = true; }
    bool hasEnded() const { return ended_; }

    // From the platform, after it has handed over the frame's touches and keys.
    /// A frame for a window: time is measured, and the picture is drawn.
    void runFrame();
    /// A frame of a given length. The tree is walked, but nothing reaches the screen.
    void stepFrame(float seconds = kFrameSeconds);
    /// Draws the present state without letting time pass.
    void drawScreen() { drawScenes(true); }

    float getDeltaTime() const { return deltaTime_; }
    std::uint64_t getTotalFrames() const { return totalFrames_; }

private:
    struct Fade {
        GxPointer<GxScene> from;
        float duration;
        float elapsed = 0;
    };

    void frame(float seconds, bool toScreen);
    void changeScene();
    void finishFade();
    void cleanUpDroppedScenes();
    void drawScenes(bool toScreen);
    void shutDown();

    std::vector<GxPointer<GxScene>> stack_;
    std::vector<GxPointer<GxScene>> dropped_; // Off the stack, to be cleaned up between frames.
    GxPointer<GxScene> runningScene_;
    GxPointer<GxNode> overlay_;
    std::optional<Fade> fade_;
    float nextFadeSeconds_ = 0;
    GxColor4F clearColor_{0, 0, 0, 1};
    std::chrono::steady_clock::time_point lastFrameTime_;
    float deltaTime_ = 0;
    std::uint64_t totalFrames_ = 0;
    bool nextDeltaIsZero_ = true;
    bool paused_ = false;
    bool animating_ = true;
    bool ending_ = false;
    bool ended_ = false;
};
