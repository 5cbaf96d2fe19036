#pragma once

#include "factory/SpyPhotographer.h"

/// The dinosaur edition's spy, who has no depth of his own.
class DinoSpyPhotographer : public SpyPhotographer {
public:
    static DinoSpyPhotographer* create(int roomIndex);
    using SpyPhotographer::init;
    bool init(int roomIndex) override { return beginVisit(roomIndex); }
};
