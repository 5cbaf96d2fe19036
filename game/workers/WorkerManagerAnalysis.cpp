/*
 * Judges the battles offered on a page and turns the result into list lines. analyzeWorld walks
 * the buttons and passes each battle to analyzeBattleDic, which adds up the monsters of a wave,
 * weighs the turns the team lasts against the turns it needs, and returns a summary followed by
 * the wave dictionaries themselves. Display keys are written straight into those waves, so the
 * battle data handed in is changed.
 */
#include "workers/WorkerManager.h"

#include "base/GxNumbers.h"
#include "base/GxText.h"
#include "events/EventManager.h"
#include "ext/GxForeach.h"
#include "ext/GxLocalize.h"
#include "ext/RHDict.h"
#include "products/CarLockManager.h"

#include <cmath>

namespace {

/// What monsters bring to a fight.
struct Threat {
    void add(const RHDict& entry, const RHDict& monster);

    int hitPoints = 0;
    int attack = 0;
    float attacksPerRound = 0;
};

// An entry tunes its monster: attackPerTurn multiplies the blow and adds to the count, delayRound
// spreads both over several rounds. With wpMin 30, attackPerTurn 2 and delayRound 4, attack grows
// by 30 * 2 / 4 = 15 and attacksPerRound by (1 + 2) / 4 = 0.75.
void Threat::add(const RHDict& entry, const RHDict& monster) {
    double blow = monster.getDictionaryEx("workerModelData").getDouble("wpMin");
    double blows = 1;
    if (entry.hasObject("attackPerTurn")) {
        blow *= entry.getDouble("attackPerTurn");
        blows += entry.getDouble("attackPerTurn");
    }
    if (const double delay = entry.getDouble("delayRound"); delay != 0) {
        blow /= delay;
        blows /= delay;
    }
    // changeStamina in the entry replaces the monster's own stamina rather than adding to it.
    hitPoints = gxSaturatedSum(hitPoints, entry.getDouble("changeStamina", monster.getDouble("stamina")));
    attack = gxSaturatedSum(attack, blow);
    attacksPerRound += static_cast<float>(blows);
}

const char* colorOfChance(float chance) {
    // NaN fails each comparison below and would end up with the colour for chances above 0.75, so
    // it is caught here and shown like an even chance.
    if (chance == 0.5f || std::isnan(chance))
        return "255,222,0,255";
    if (chance < 0.5f)
        return chance < 0.25f ? "255,0,0,255" : "255,128,0,255";
    return chance <= 0.75f ? "128,128,255,255" : "0,255,0,255";
}

float supportPowerOf(const RHDict& wave) {
    const RHDict support = wave.getDictionary("carSupport");
    const int carIndex = support.getInt("carIndex");
    const float power = CarLockManager::get()->getPerformanceForCarIndex(carIndex, support.getInt("stage"));
    gxLog("cpuCar % i Power %f", carIndex, power);
    return power;
}

void writeLine(const RHDict& element, const std::string& text) {
    element.setString("text", text);
    element.setInt("line", 1);
}

void writeChance(const RHDict& wave, int number, float chance) {
    writeLine(wave, gxFormat("%s%i %.3f%%", GxLocalize("lbl_worker_manager_wave").c_str(), number, chance * 100));
    wave.setString("alignment", "right");
    wave.setString("bgColor", "0,0,0,200");
    wave.setString("progressBarBgColor", "0,0,0,255");
    wave.setString("progressBarFillColor", colorOfChance(chance));
}

} // namespace

GxArray* WorkerManager::analyzeWorld(GxArray* pageElements) {
    const RHDict heading = RHDict::create();
    // The heading takes the first place now, and its text is written after the loop, once the
    // battles are counted.
    GxArray* lines = GxArray::create({heading.data()});
    int battles = 0;
    for (const RHDict element : GxForeach<GxDictionary>(pageElements)) {
        for (const RHDict button : GxForeach<GxDictionary>(element.getArray("buttonPool"))) {
            const RHDict gifts = button.getDictionaryEx("consequence").getDictionary("ressources");
            if (gifts.hasDictionary("battleDic")) {
                lines->addObjectsFromArray(analyzeBattleDic(gifts.getDictionary("battleDic")));
                ++battles;
            }
        }
    }
    writeLine(heading, gxFormat("%s %i", GxLocalize("lbl_worker_manager_nb_dungeon").c_str(), battles));
    heading.setString("alignment", "center");
    for (const RHDict line : GxForeach<GxDictionary>(lines))
        line.setBool("mustBeDeleted", true);
    gxLog("ANAYLZE WORLD ADDED");
    return lines;
}

GxArray* WorkerManager::analyzeBattleDic(GxDictionary* battle) {
    gxLog("analyzeBattleDic started");
    const auto teamStamina = static_cast<float>(getTeamStamina());
    const auto teamWp = static_cast<float>(getTeamWP());
    const RHDict monsters = RHDict(allMonsterData_).getDictionary("MonsterPool");
    const RHDict summary = RHDict::create();
    GxArray* lines = GxArray::create({summary.data()});
    Threat total;
    int waves = 0;
    for (const RHDict wave : GxForeach<GxDictionary>(RHDict(battle).getArray("enemyWave"))) {
        const float support = supportPowerOf(wave);
        // Starts afresh for each wave, while total runs through the whole battle for the summary.
        Threat threat;
        for (const RHDict entry : GxForeach<GxDictionary>(wave.getArray("teamB"))) {
            if (!EventManager::get()->isDataForCurrentUser(entry))
                continue;
            const RHDict monster = monsters.getDictionary(entry.getString("monsterPoolName"));
            threat.add(entry, monster);
            total.add(entry, monster);
        }
        // Each wave meets the team at full stamina. With stamina 300, attack 50 and support 50 the
        // team lasts 300 / (50 + 10) + 1 = 6 turns; 400 hit points against a teamWp of 100 take 4,
        // so the chance is 6 / 10, written as 60.000%. No attack and no support make this
        // infinite, and the chance then comes out as NaN, which colorOfChance handles.
        const float turnsSurvived = teamStamina / (static_cast<float>(threat.attack) + support / 5) + 1;
        const float turnsToWin = static_cast<float>(threat.hitPoints) / teamWp;
        gxLog("maxShot %i", gxSaturatedInt(turnsToWin));
        writeChance(wave, ++waves, turnsSurvived / (turnsSurvived + turnsToWin));
        lines->addObject(wave.data());
    }
    writeLine(summary,
              gxFormat("%s &O%s %s &Y%i %s: &K%i %s: &B%i %s: &O%.3f", GxLocalize("lbl_worker_manager_id").c_str(),
                       RHDict(battle).getString("dungeonID").c_str(), GxLocalize("lbl_worker_manager_wave").c_str(),
                       waves, GxLocalize("msg_hit_points_upper").c_str(), total.hitPoints,
                       GxLocalize("lbl_worker_manager_atk").c_str(), total.attack,
                       GxLocalize("lbl_worker_manager_rnd").c_str(), total.attacksPerRound));
    return lines;
}
