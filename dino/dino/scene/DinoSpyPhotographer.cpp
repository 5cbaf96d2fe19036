#include "dino/scene/DinoSpyPhotographer.h"

#include "base/GxLog.h"

DinoSpyPhotographer* DinoSpyPhotographer::create(int roomIndex) {
    GX_NOT_BUILT();
    return nullptr;
}
