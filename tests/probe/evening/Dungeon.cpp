// He fights his way down the dungeon. After a defeat he comes back when his team has grown.

#include "probe/evening/Hubs.h"

#include "base/GxText.h"
#include "battle/Battle.h"
#include "battle/BattleRules.h"
#include "events/EventManager.h"
#include "player/Player.h"
#include "research/ResearchManager.h"
#include "ui/Layout.h"
#include "workers/Worker.h"
#include "workers/WorkerManager.h"

#include <algorithm>

namespace evening {
namespace {

// Between two victories he waits this long as well, since it is the errand's pause.
constexpr double kSecondsBetweenBattles = 480;
constexpr double kLongestTurn = 40;

const Milestone won("won a dungeon battle");

struct Floor {
    // Completes the key "stars" under which the dungeon keeps the result, as in "stars11".
    int number;
    /// Null on the dungeon's first page.
    const char* world;
    const char* name;
};

// The order is that of the descent, as nextFloor() takes the first entry without stars.
constexpr Floor kFloors[] = {
    {1, nullptr, "Old lab"},        {2, nullptr, "Crypt"},        {3, nullptr, "Volcano"},
    {11, "Catacombs", "Bone hall"}, {12, "Catacombs", "Tomb"},    {21, "Secret base", "Hangar"},
    {22, "Secret base", "Reactor"}, {31, "Magma core", "Crater"}, {32, "Magma core", "Throne"},
};

// Starts at 0, so any team with a positive force dares the first battle.
int forceAtLastDefeat = 0;

int teamForce() {
    return WorkerManager::get()->computeTeamBattleForce(ResearchManager::get()->getMaxBattleSlot());
}

/// The first that he hasn't beaten; null while it is out of reach.
const Floor* nextFloor() {
    const RHDict stars = EventManager::get()->getVariableForEventIdentifier("dungeonMenu");
    for (const Floor& floor : kFloors) {
        // No stars means not beaten, and the search ends there either way. If floor 11 is the
        // first unbeaten one and his level is too low, the answer is null, and floor 12 isn't
        // considered.
        if (stars.getInt(gxFormat("stars%i", floor.number)) == 0)
            return !floor.world || player().getGeneralPlayerLevel() >= player().getMinDungeonLevel() ? &floor : nullptr;
    }
    return nullptr;
}

bool isHisTurn() {
    return isOnTop<Battle>() && player().getCurrentBattleScene()->isInterfaceVisible();
}

/// He turns on the weakest monster.
void attack() {
    const Battle::Team monsters = BattleRules::livingOf(player().getCurrentBattleScene()->getTeam(Battle::kTeamB));
    const auto weakest = std::min_element(monsters.begin(), monsters.end(), [](const Worker* one, const Worker* other) {
        return one->getStamina() < other->getStamina();
    });
    // A single monster needs no choosing. The test also keeps the iterator from being read when no
    // monster is left.
    if (monsters.size() > 1)
        tap((*weakest)->getWorkerSprite());
    drag(ofScreen(0.3f, 0.8f), ofScreen(0.6f, 0.8f));
}

/// True for a victory. He pays for no revival.
bool fight() {
    // One pass is one turn. It waits until he may attack or the battle shows its end, and only the
    // latter leaves the loop.
    for (;;) {
        expect(
            "his turn", [] { return isHisTurn() || sees("Victory!") || sees("Give up"); }, kLongestTurn);
        if (!isHisTurn())
            break;
        attack();
    }
    wait(1.5);
    // Read before the tap, which takes the text off the screen.
    const bool isVictory = sees("Victory!");
    tap(isVictory ? "Collect" : "Give up");
    expect(
        "the way out", [] { return !player().getCurrentBattleScene(); }, 10);
    return isVictory;
}

void descend() {
    // The reference points into the constant table, so it stays good through the battle. That a
    // floor exists was checked by daresDungeon() just before.
    const Floor& floor = *nextFloor();
    openMission("Dungeon");
    // Floors of a deeper world lie behind two more pages, and each has to be read before the next
    // tap.
    if (floor.world) {
        tap("Deeper");
        readPage();
        tap(floor.world);
        readPage();
    }
    tap("Best team");
    tap(floor.name);
    if (fight()) {
        note(won.name);
        note(std::string("beat the ") + floor.name);
    } else {
        note(std::string("lost in the ") + floor.name);
        // daresDungeon() asks for more than this: after a defeat with 120 he returns at 121 or
        // above.
        forceAtLastDefeat = teamForce();
    }
}

bool daresDungeon() {
    return isAmongMissions("dungeon") && nextFloor() && teamForce() > forceAtLastDefeat;
}

const Errand errand("fighting in the dungeon", Errand::kOuting, daresDungeon, descend, kSecondsBetweenBattles);

} // namespace
} // namespace evening
