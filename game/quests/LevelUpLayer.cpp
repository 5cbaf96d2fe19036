#include "quests/LevelUpLayer.h"

#include "base/GxLog.h"

GxScene* LevelUpLayer::scene() {
    GX_NOT_BUILT();
    return nullptr;
}
