#pragma once

#include "ext/QVNSingleton.h"

class SpyPhotographer;

/// Makes the spy who appears behind a front room.
class SpyPhotographerBuilder : public QVNSingleton<SpyPhotographerBuilder> {
public:
    virtual ~SpyPhotographerBuilder() = default;

    virtual SpyPhotographer* createSpy(int roomIndex) = 0;
};
