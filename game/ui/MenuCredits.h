#pragma once

#include "scene/GxNode.h"

/// The credits screen. It shows itself.
class MenuCredits : public GxNode {
public:
    static MenuCredits* create();
};
