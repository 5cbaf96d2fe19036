#pragma once

#include "base/GxWeakRef.h"
#include "ext/RHArray.h"
#include "scene/GxLayer.h"
#include "ui/RHMenuInterface.h"

class GxScene;
class GxSprite;

/// The illustrated story of introData.plist. It takes no touch, and gives way to the factory after its last step.
class IntroLayer : public GxLayer, public RHMenuInterface {
public:
    static GxScene* scene();
    static IntroLayer* create() { return gxCreate<IntroLayer>(); }
    bool init() override;
    void exitMenu() override;

private:
    void drawStep(int step);
    void drawNextStep();
    void drawPicture(const RHDict& picture);
    static void displayParticleHeartSprite(GxSprite* sprite);
    static void displayBubble(GxSprite* sprite, const std::string& text);

    int step_ = 0;
    RHArray steps_;
    /// The pictures of earlier steps stay in it.
    GxWeakRef<GxNode> content_;
    GxWeakRef<GxNode> lines_;
};
