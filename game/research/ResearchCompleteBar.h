#pragma once

#include "scene/GxNode.h"

/// The bar that announces a finished research.
class ResearchCompleteBar : public GxNode {
public:
    static void hideCurrentBar();
};
