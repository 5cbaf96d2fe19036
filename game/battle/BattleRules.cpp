/*
 * Holds the battle's arithmetic as free functions that keep no state between calls. They tell who
 * still stands, where a fighter is placed, which stats a record overrides and how likely a catch
 * is. Apart from applyChanges, which alters the fighter it is given, they only compute a result.
 */
#include "battle/BattleRules.h"

#include "base/GxNumbers.h"
#include "ext/StringUtils.h"
#include "workers/Worker.h"

#include <algorithm>

namespace {

constexpr float kMiddleOfArena = 284;
constexpr float kWideWindow = 568;
constexpr std::size_t kFightersInRow = 3;
constexpr float kHardestScore = 50000;
constexpr float kLowestMonsterRate = 3;

/// "quality bonus,speed,wp,stamina"; all 0 for any other number of parts.
Stats readAllChanges(const std::string& text) {
    const std::vector<std::string> parts = StringUtils::split(text, ',');
    if (parts.size() != 4)
        return {};
    // Reads a part as a double and saturates it, so a huge number ends at the limit of int instead
    // of overflowing.
    const auto number = [&](int index) { return gxSaturatedInt(StringUtils::parseDouble(parts[index])); };
    return {number(0), number(1), number(2), number(3)};
}

} // namespace

// A null fighter counts as fallen, so callers may pass an empty target.
bool BattleRules::isAlive(const Worker* fighter) {
    return fighter && fighter->getStamina() > 0;
}

Battle::Team BattleRules::livingOf(const Battle::Team& team) {
    Battle::Team living;
    // The team's order is kept, so the front of the result is the first fighter still standing.
    std::copy_if(team.begin(), team.end(), std::back_inserter(living), isAlive);
    return living;
}

RHDict BattleRules::effectOf(const RHDict& relic) {
    return relic.getDictionaryEx("consequence").getDictionary("battleConsequence");
}

GxPoint BattleRules::placeOf(Battle::Side side, std::size_t index, GxSize window) {
    const auto inRow = static_cast<float>(index % kFightersInRow);
    const float spacing = window.width < kWideWindow ? 48 : 85.2f;
    // In a window 480 by 320, index 4 is second in the second row: 48 + 52 + 90 = 190. Team A's
    // fighter stands at x 94, team B's at 438, both at y 110.
    const float distance = spacing + 52 * inRow + (index >= kFightersInRow ? 90 : 0);
    return {kMiddleOfArena + (side == Battle::kTeamA ? -distance : distance - 36), window.height / 2 - 50 * inRow};
}

void BattleRules::applyChanges(Worker& fighter, const RHDict& record) {
    const Stats all = readAllChanges(record.getString("changeAll"));
    // The level comes first because it refills the stamina, which would overwrite a stamina set by
    // the record further down.
    if (record.hasObject("changeLevel")) {
        fighter.setCurLevel(record.getInt("changeLevel"));
        fighter.initStamina();
    }
    fighter.getCurrentGDValue();
    // A part of changeAll that is 0 means no change, and any other value wins over the single key.
    // Stamina follows the same rule.
    if (all.wp != 0 || record.hasObject("changeWp"))
        fighter.setCurWp(all.wp != 0 ? all.wp : record.getInt("changeWp"));
    if (record.hasObject("attackPerTurn")) {
        fighter.setMaxAttackPerTurn(record.getInt("attackPerTurn"));
        fighter.setCurAttackPerTurn(fighter.getMaxAttackPerTurn());
    }
    if (all.stamina != 0 || record.hasObject("changeStamina")) {
        fighter.setStamina(static_cast<float>(all.stamina != 0 ? all.stamina : record.getDouble("changeStamina")));
        fighter.setCurStamina(gxSaturatedInt(fighter.getStamina()));
        gxLog("worker Stamina %f", fighter.getStamina());
    }
    if (record.hasObject("isCatchable"))
        fighter.setCatchable(record.getBool("isCatchable"));
    if (all.quality != 0)
        fighter.setCurQualityBonus(all.quality);
    if (all.speed != 0)
        fighter.setCurSpeed(all.speed);
}

float BattleRules::catchThreshold(float score, float maxStamina, float stamina, float ballRate) {
    // The rate falls as the score rises: 25000 gives 127.5, and 50000 gives 0, which is then
    // lifted to 3.
    const float unboundRate = kCertainCatch - kCertainCatch * score / kHardestScore;
    const float monsterRate = std::clamp(unboundRate, kLowestMonsterRate, kCertainCatch);
    // At rate 127.5 and ball rate 1, full stamina leaves a third, 42.5, and stamina 0 the whole
    // 127.5. Without a maximum the catch is certain, which also avoids dividing by zero.
    const float threshold =
        maxStamina > 0 ? monsterRate * (3 * maxStamina - 2 * stamina) * ballRate / (3 * maxStamina) : kCertainCatch;
    gxLog("wf %f", score);
    gxLog("monsterRate before %f", unboundRate);
    gxLog("staminaMax %f", maxStamina);
    gxLog("currentStamina %f", stamina);
    gxLog("monsterRate %f", monsterRate);
    gxLog("ballRate %f", ballRate);
    gxLog("successTreshold %f", threshold);
    return threshold;
}
