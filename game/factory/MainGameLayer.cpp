#include "factory/MainGameLayer.h"

#include "base/GxLog.h"

HUDLayer* MainGameLayer::getMainHud() const {
    GX_NOT_BUILT();
    return nullptr;
}

void MainGameLayer::setMainHud(HUDLayer* hud) {
    GX_NOT_BUILT();
}

Sky* MainGameLayer::getSky() const {
    GX_NOT_BUILT();
    return nullptr;
}

void MainGameLayer::addPopupWindow(GxNode* node, int zOffset) {
    GX_NOT_BUILT();
}

Worker* MainGameLayer::addWorker(int workerModel, bool restored) {
    GX_NOT_BUILT();
    return nullptr;
}

void MainGameLayer::moveCameraTo(GxPoint target, float duration) {
    GX_NOT_BUILT();
}
