#pragma once

#include "scene/GxNode.h"

class RHDict;

/// The window that shows the pages of an online event.
class OnlineEventWindow : public GxNode {
public:
    int getCurrentRandomNumber() const;
    void drawBody();
    void exitMenu();
    void actionApplyConsequence(const RHDict& actionData);
};
