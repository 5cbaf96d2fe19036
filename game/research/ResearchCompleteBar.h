#pragma once

#include "scene/GxNode.h"

#include <string>

/// The bar that announces a finished research.
class ResearchCompleteBar : public GxNode {
public:
    /// Shows itself as soon as it may.
    static ResearchCompleteBar* create(const std::string& techName, const std::string& iconName);
    static void hideCurrentBar();
};
