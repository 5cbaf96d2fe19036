/*
 * Answers a request for a room's spy with a DinoSpyPhotographer.
 */
#include "dino/DinoSpyPhotographerBuilder.h"

#include "dino/scene/DinoSpyPhotographer.h"

SpyPhotographer* DinoSpyPhotographerBuilder::createSpy(int roomIndex) {
    return DinoSpyPhotographer::create(roomIndex);
}
