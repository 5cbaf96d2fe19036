#pragma once

#include "ui/RHMenuNode.h"

/// The window that tells what unlocks a species.
class DinoIsLocked : public RHMenuNode {
public:
    static DinoIsLocked* create(int carIndex);
};
