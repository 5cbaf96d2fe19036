#pragma once

#include "base/GxWeakRef.h"
#include "scene/GxNode.h"
#include "ui/GUILevelLocker.h"

class HDLabelTTF;

/// A veil over the running scene that counts steps as a percentage, and leaves after the last.
class LoadingLayer : public GxNode {
public:
    /// It shows itself.
    static LoadingLayer* create(int steps) { return gxCreate<LoadingLayer>(steps); }
    /// The one that was made last, while it lives.
    static LoadingLayer* sharedLoadingLayer();
    using GxNode::init;
    bool init(int steps);

    void setCountStep(int steps) { countStep_ = steps; }
    void nextStep();
    /// Counts from the beginning again.
    void resetStep();
    void exit();

private:
    void drawBg();

    GxWeakRef<HDLabelTTF> label_;
    GUILevelLocker locker_{true};
    int count_ = 0;
    int countStep_ = 100;
};
