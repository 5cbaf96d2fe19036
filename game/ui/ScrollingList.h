#pragma once

#include "scene/GxNode.h"

#include <string>

/// The popup list of item, research, friend or request cards.
class ScrollingList : public GxNode {
public:
    static ScrollingList* create(const std::string& modeName, int requiredSelection, GxNode* sender);
    void setSenderAs(GxNode* sender);
    void switchCategoryTo(int category);
};
