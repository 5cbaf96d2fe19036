#include "dino/DinoSpyPhotographerBuilder.h"

#include "base/GxLog.h"

SpyPhotographer* DinoSpyPhotographerBuilder::createSpy(int roomIndex) {
    GX_NOT_BUILT();
    return nullptr;
}
