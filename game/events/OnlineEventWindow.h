#pragma once

#include "scene/GxNode.h"

#include <string>

class RHDict;

/// The window that shows the pages of an online event.
class OnlineEventWindow : public GxNode {
public:
    int getCurrentRandomNumber() const;
    void drawBody();
    void exitMenu();
    void actionApplyConsequence(const RHDict& actionData);
    static OnlineEventWindow* createForData(const RHDict& event, const std::string& pageName, bool unused,
                                            const std::string& identifier, bool offersOnly);
    void applyChangeVariable(const RHDict& changes);
};
