#pragma once

#include "scene/GxLayer.h"
#include "ui/TapTargets.h"

class GxScene;

/// A splash picture with the choice between a new game and an account. Only the first leads anywhere.
class StartGameLayer : public GxLayer {
public:
    static GxScene* scene();
    static StartGameLayer* create() { return gxCreate<StartGameLayer>(); }
    bool init() override;

    void startNewGame();
    void loadAccount() {}

    bool onTouchBegan(const GxTouch& touch) override { return true; }
    void onTouchEnded(const GxTouch& touch) override { taps_.tap(touch); }

private:
    TapTargets taps_{this};
};
