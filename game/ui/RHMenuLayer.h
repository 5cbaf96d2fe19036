#pragma once

#include "scene/GxLayer.h"
#include "ui/GUILevelLocker.h"
#include "ui/RHMenuInterface.h"

/// Base of the full-screen menus. It holds a GUI level for as long as it lives, and the back key closes it while it is
/// the top menu.
class RHMenuLayer : public GxLayer, public RHMenuInterface {
public:
    RHMenuLayer();

    void onEnter() override;
    void onExit() override;
    void keyBackClicked() override;
    bool acceptsTouches() override { return locker_.acceptsTouches(); }

protected:
    GUILevelLocker locker_{true};
};
