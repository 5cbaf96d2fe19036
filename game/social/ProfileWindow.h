#pragma once

#include "ui/RHMenuNode.h"

/// The player's online profile.
class ProfileWindow : public RHMenuNode {
public:
    static ProfileWindow* create();
};
