#pragma once

#include "base/GxObject.h"

/// One gacha machine.
class Gacha : public GxObject {
public:
    int getNbTry() const;
};
