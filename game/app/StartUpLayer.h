#pragma once

#include "scene/GxLayer.h"

class GxScene;

/// The screen that is shown while the game loads. It replaces itself with the factory.
class StartUpLayer : public GxLayer {
public:
    static GxScene* scene();
    static StartUpLayer* create() { return gxCreate<StartUpLayer>(); }
    bool init() override;

    void loadAllGameData();
    void loadNextScene();
    void removeSplashFromCache();

private:
    void addSplash();
    void addVersion();
};
