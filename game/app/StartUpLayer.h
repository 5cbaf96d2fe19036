#pragma once

#include "base/GxWeakRef.h"
#include "scene/GxLayer.h"

class GxScene;
class GxSprite;

/// The screen that is shown while the game loads. It replaces itself with the factory.
class StartUpLayer : public GxLayer {
public:
    static GxScene* scene();
    static StartUpLayer* create() { return gxCreate<StartUpLayer>(); }
    bool init() override;

    void loadAllGameData();
    void loadNextScene();
    void removeSplashFromCache();
    void imageLoaded(GxObject* texture) { ++loadedImages_; }
    void rotateBg();

private:
    void addSplash();
    void addVersion();

    GxWeakRef<GxSprite> splash_;
    int loadedImages_ = 0;
};
