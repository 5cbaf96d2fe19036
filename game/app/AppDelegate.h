#pragma once

#include "scene/GxApplication.h"

/// Through this the platform hands control to the game.
class AppDelegate : public GxApplication {
public:
    bool applicationDidFinishLaunching() override;
    void applicationDidEnterBackground() override;
    void applicationWillEnterForeground() override;
    void applicationWillTerminate() override;
    void refreshObjects() override;
};
