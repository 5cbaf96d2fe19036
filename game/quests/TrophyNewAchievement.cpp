#include "quests/TrophyNewAchievement.h"

#include "base/GxLog.h"

TrophyNewAchievement* TrophyNewAchievement::create() {
    GX_NOT_BUILT();
    return nullptr;
}
