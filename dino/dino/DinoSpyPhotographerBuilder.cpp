#include "dino/DinoSpyPhotographerBuilder.h"

#include "dino/DinoSpyPhotographer.h"

SpyPhotographer* DinoSpyPhotographerBuilder::createSpy(int roomIndex) {
    return DinoSpyPhotographer::create(roomIndex);
}
