#pragma once

#include "factory/SpyPhotographer.h"

/// The dinosaur edition's spy.
class DinoSpyPhotographer : public SpyPhotographer {
public:
    static DinoSpyPhotographer* create(int roomIndex);
};
