#pragma once

#include "scene/GxNode.h"

/// The banner that announces a new achievement. It shows itself.
class TrophyNewAchievement : public GxNode {
public:
    static TrophyNewAchievement* create();
};
