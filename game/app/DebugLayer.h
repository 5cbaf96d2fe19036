#pragma once

#include "base/GxWeakRef.h"
#include "scene/GxLayer.h"

class GxScene;
class HDLabelTTF;

/// A list of debug entries that can be dragged, for a scene of its own. So far each entry only closes it.
class DebugLayer : public GxLayer {
public:
    static GxScene* scene();
    static DebugLayer* create() { return gxCreate<DebugLayer>(); }
    bool init() override;
    void exitMenu();

    bool onTouchBegan(const GxTouch& touch) override { return true; }
    void onTouchMoved(const GxTouch& touch) override;

private:
    GxWeakRef<GxNode> content_;
    GxWeakRef<HDLabelTTF> firstLabel_;
};
