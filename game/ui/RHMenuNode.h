#pragma once

#include "scene/GxKeyDelegate.h"
#include "scene/GxNode.h"
#include "ui/GUILevelLocker.h"
#include "ui/RHMenuInterface.h"

/// Base of windows and popups. It holds a GUI level until it dies or unlocks, and the back key closes it while it is
/// the top menu.
class RHMenuNode : public GxNode, public RHMenuInterface, public GxKeyDelegate {
public:
    /// Without `lockNow` the window takes no touches and no back key until it locks.
    explicit RHMenuNode(bool lockNow = true);

    /// Only has an effect on the stage: entering it always switches the back key on.
    void setKeypadEnabled(bool enabled);

    void onEnter() override;
    void onExit() override;
    void keyBackClicked() override;
    bool acceptsTouches() override { return locker_.acceptsTouches(); }

protected:
    GUILevelLocker locker_;
};
