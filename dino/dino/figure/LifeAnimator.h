#pragma once

#include "graphics/GxSprite.h"

struct LifeAnimatorParams {
    /// Must have a parent. Without a model the owner puts the eye into the scene and places it.
    GxSprite* model = nullptr;
    GxPoint eyeAnchor{0.5f, 0};
    /// The model's file. The closed eye lies beside it, with "_eye" added to the name.
    std::string assetName;
};

/// Makes a still picture of a dinosaur blink. It draws nothing itself: model and eye live in the model's parent.
class LifeAnimator : public GxNode {
public:
    static LifeAnimator* create();
    /// Call once.
    void setModel(const LifeAnimatorParams& params);

    GxSprite* getModel() const { return model_; }
    /// The body, for whoever moves, tints or fades the figure.
    GxSprite* getBreathe() const { return model_; }
    GxSprite* getEye() const { return eye_; }
    static float getGlobalScale(const GxNode* node);

    void onEnter() override;
    void update(float seconds) override;
    /// Takes model and eye out of the scene; the animator itself stays.
    void removeFromParentAndCleanup(bool cleanup) override;

private:
    void setNextEyeBlinkTime();

    GxPointer<GxSprite> model_;
    GxPointer<GxSprite> eye_;
    float nextBlinkTime_ = 0;
};
