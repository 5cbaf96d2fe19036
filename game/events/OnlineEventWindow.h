#pragma once

#include "scene/GxNode.h"

/// The window that shows the pages of an online event.
class OnlineEventWindow : public GxNode {
public:
    int getCurrentRandomNumber() const;
};
