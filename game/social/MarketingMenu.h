#pragma once

#include "ui/RHMenuLayer.h"

class GxScene;

/// The hub of the social screens.
class MarketingMenu : public RHMenuLayer {
public:
    static GxScene* scene();
    void refreshAllButton();
    void refreshAllNotification();
};
