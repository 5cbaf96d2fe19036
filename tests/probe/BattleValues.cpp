/*
 * Gives the probe numbers about the running battle and a gift that drops fuel into it. Except for
 * inBattle and relicKinds, the values go through battle() and need a battle to be on, so inBattle
 * is the one to ask first.
 */
#include "probe/PlayGift.h"
#include "probe/PlayValue.h"

#include "battle/BattleRules.h"
#include "factory/JumpingIcon.h"
#include "player/Player.h"
#include "workers/Worker.h"
#include "workers/WorkerManager.h"

#include <cmath>

namespace {

Battle& battle() {
    return existing(player().getCurrentBattleScene());
}

double lifeOf(Battle::Side side) {
    // Only living fighters are added up, so a beaten team gives 0.
    double life = 0;
    for (const Worker* fighter : BattleRules::livingOf(battle().getTeam(side)))
        life += fighter->getStamina();
    return life;
}

double standing(Battle::Side side) {
    return static_cast<double>(BattleRules::livingOf(battle().getTeam(side)).size());
}

double smallestFighter() {
    // Starting from infinity lets the first fighter's scale win. With nobody standing the result
    // stays infinite, so a check for a small scale does not pass by accident.
    double scale = HUGE_VAL;
    for (const Worker* fighter : BattleRules::livingOf(battle().getTeam(Battle::kTeamA)))
        scale = std::min<double>(scale, fighter->getScale());
    return scale;
}

const PlayValue values[] = {
    {"inBattle", [] { return player().getCurrentBattleScene() != nullptr; }},
    {"playersTurn", [] { return battle().isInterfaceVisible(); }},
    {"wave", [] { return battle().getCurrentWave(); }},
    {"fighters", [] { return standing(Battle::kTeamA); }},
    {"smallestFighter", smallestFighter},
    {"monsters", [] { return standing(Battle::kTeamB); }},
    {"teamLife", [] { return lifeOf(Battle::kTeamA); }},
    {"monsterLife", [] { return lifeOf(Battle::kTeamB); }},
    {"relicKinds", [] { return WorkerManager::get()->getRelicPool()->count(); }},
};

/// A monster has dropped it.
const PlayGift droppedFuel("droppedFuel", [] {
    JumpingIcon::create(battle().getBattleNode(), {200, 100}, JumpingIcon::kFuel, 1);
});

} // namespace
