#include "dino/DinoDragRacingBuilder.h"

#include "base/GxLog.h"

GxScene* DinoDragRacingBuilder::createDragRacingScene() {
    GX_NOT_BUILT();
    return nullptr;
}
