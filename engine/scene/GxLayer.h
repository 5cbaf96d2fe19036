#pragma once

#include "scene/GxKeyDelegate.h"
#include "scene/GxNode.h"
#include "scene/GxTouch.h"

/// A node as large as the window, placed by its lower left corner, that can listen to touches and the back key while
/// it is running.
class GxLayer : public GxNode, public GxTouchDelegate, public GxKeyDelegate {
public:
    static GxLayer* create();
    GxLayer();

    void setTouchEnabled(bool enabled);
    bool isTouchEnabled() const { return touchEnabled_; }
    void setTouchPriority(int priority, bool swallows = true);
    int getTouchPriority() const { return touchPriority_; }
    void setKeypadEnabled(bool enabled);

    void onEnter() override;
    void onExit() override;

private:
    void listenToTouches(bool listens);
    void listenToKeys(bool listens);

    int touchPriority_ = 0;
    bool swallowsTouches_ = true;
    bool touchEnabled_ = false;
    bool keypadEnabled_ = false;
};
