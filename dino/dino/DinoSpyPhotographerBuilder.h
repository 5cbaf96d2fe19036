/*
 * Puts the dinosaur spy behind the general SpyPhotographerBuilder interface.
 */
#pragma once

#include "factory/SpyPhotographerBuilder.h"

class DinoSpyPhotographerBuilder : public SpyPhotographerBuilder {
public:
    SpyPhotographer* createSpy(int roomIndex) override;
};
