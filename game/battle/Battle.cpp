#include "battle/Battle.h"

#include "base/GxLog.h"

float Battle::getCurrentRandomNumber() const {
    GX_NOT_BUILT();
    return 0;
}

int Battle::getRespawnCost() const {
    GX_NOT_BUILT();
    return 0;
}

void Battle::payToReliveTeam() {
    GX_NOT_BUILT();
}

void Battle::drawYouLose() {
    GX_NOT_BUILT();
}
