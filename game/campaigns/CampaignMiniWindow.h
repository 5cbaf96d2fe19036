#pragma once

#include "scene/GxNode.h"

/// The running campaign's progress, at the edge of the factory screen.
class CampaignMiniWindow : public GxNode {
public:
    static constexpr int kTag = 3494;

    static CampaignMiniWindow* create();
    void updateBar();
};
