#pragma once

#include "scene/GxLayer.h"

class HUDLayer;
class Sky;
class Worker;

/// The factory scene.
class MainGameLayer : public GxLayer {
public:
    HUDLayer* getMainHud() const;
    void setMainHud(HUDLayer* hud);
    Sky* getSky() const;
    void addPopupWindow(GxNode* node, int zOffset);
    Worker* addWorker(int workerModel, bool restored);
    void moveCameraTo(GxPoint target, float duration);
};
