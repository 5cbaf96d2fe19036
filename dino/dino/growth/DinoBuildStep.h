#pragma once

#include "ext/QVObjectRegisterer.h"
#include "ui/Layout.h"

#include <functional>
#include <memory>

class Dino;
class LifeAnimator;

/// One step of a dinosaur's growth. `init` sets its scene up while the workers come; when their work is done
/// `launchAnim` plays its end. Steps hand their figures on through the dinosaur's registry.
class DinoBuildStep : public std::enable_shared_from_this<DinoBuildStep> {
public:
    enum class AnimState { Idle, Running, Finished };

    DinoBuildStep(Dino& dino, tulvex::QVObjectRegisterer& registry) : dino_(dino), registry_(registry) {}
    virtual ~DinoBuildStep() = default;

    /// Rebuilds the steps before it when their figure is missing.
    virtual void init() = 0;
    virtual void launchAnim() { animState_ = AnimState::Running; }
    /// In place of `launchAnim`: straight to the picture that it would leave.
    virtual void end() { setAnimFinished(); }
    /// Brings the final picture back, and has no other effect.
    virtual void restore();

    void setAnimFinished() { animState_ = AnimState::Finished; }
    AnimState getAnimState() const { return animState_; }

protected:
    /// Where machines come from and go to, in the car node: above the screen.
    static constexpr float kRafters = 300;

    template <class EarlierStep>
    void rebuildIfMissing(const char* key) {
        if (!registry_.hasObjectRegistered(key))
            EarlierStep(dino_, registry_).restore();
    }
    template <class T>
    T* registered(const char* key) const {
        return registry_.getRegisteredObject<T*>(key);
    }

    // The species
    /// The picture of a stage of life, such as `Dino::STEP_BABY`.
    std::string getAsset(const char* stage) const;
    GxPoint getPlace(const char* stage) const;

    // The scene
    GxNode* getCarNode() const;
    Placed<GxSprite> addProp(const std::string& picture, GxPoint position) const;
    /// A machine that waits above the screen, to be lowered through the ceiling.
    Placed<GxSprite> hang(const std::string& picture, float x) const;
    /// The stage's picture at its place, registered but still transparent.
    Placed<GxSprite> addFigure(const char* stage) const;
    /// Lets the stage's picture blink, and registers its animator in its place.
    LifeAnimator* bringToLife(const char* stage, GxSprite* picture) const;
    /// The young figure fades while the grown one bounces in; then the young one is removed and the task runs.
    void grow(LifeAnimator* young, GxNode* grown, std::function<void()> task) const;
    void removeFigure(const char* stage) const;

    // Endless motions
    static void loop(GxNode* node, const std::vector<GxAction*>& actions);
    static void moveToAndFro(GxNode* node, float seconds, GxPoint offset);
    static GxSprite* createFlipBook(const std::vector<std::string>& frames, float frameDelay);

    // Actions can outlive their step. These do nothing once it is gone, and never for a step that is only rebuilt.
    std::function<void()> whileAlive(std::function<void()> task);
    GxAction* call(std::function<void()> task);
    /// The machine stops, rises and is removed; then the step is finished, after `tidyUp`.
    void sendAway(GxNode* machine, float seconds, float height, std::function<void()> tidyUp = {});
    /// The machine comes down, and then the task runs.
    void lower(GxNode* machine, float seconds, float depth, std::function<void()> task = {});

    Dino& dino_;
    tulvex::QVObjectRegisterer& registry_;

private:
    AnimState animState_ = AnimState::Idle;
};
