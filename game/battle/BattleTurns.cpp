/*
 * Runs the turns of a battle. startAttackForTeam sets the attacking side and puts the index at its
 * first fighter; a call of performNextAttack then sends at most one fighter, so it has to be
 * called again for the next strike. When the index passes the last fighter, endTurn hands over to
 * the opponent or brings the player's interface back. The support cars' attack takes the place of
 * a whole turn. currentAttackingTeam_ decides who counts as attacking and attacked, so it must be
 * set before those tests.
 */
#include "battle/Battle.h"

#include "actions/GxActions.h"
#include "audio/GxAudio.h"
#include "base/GxNumbers.h"
#include "base/GxRandom.h"
#include "battle/BattleRules.h"
#include "ext/GxAfter.h"
#include "ext/GxCallLambda.h"
#include "ext/GxLocalize.h"
#include "ext/GxParticleEffects.h"
#include "factory/JumpingIcon.h"
#include "player/Player.h"
#include "racing/SimpleCar.h"
#include "ui/Layout.h"
#include "workers/Worker.h"
#include "workers/WorkerRules.h"

#include <algorithm>

using BattleRules::isAlive;
using BattleRules::livingOf;

namespace {

constexpr int kCarAttackPercent = 20;
constexpr int kLootPercent = 10;
/// Of their working points. With less, or more, the battles' odds in docs/dungeon.md hold only without super attacks.
constexpr float kCrewShareOfSuperAttack = 0.65f;

void dropLoot(GxNode* arena, GxPoint place) {
    if (!withChance(kLootPercent))
        return;
    // The draw is 0 to 99: below 20 gives donuts, 20 to 39 fuel, 99 a card, and 40 to 98 nothing.
    // Together with the first chance, donuts drop for 2 in 100 deaths and a card for 1 in 1000.
    const std::size_t draw = gxRandomBelow(100);
    if (draw < 40)
        JumpingIcon::create(arena, place, draw < 20 ? JumpingIcon::kDonuts : JumpingIcon::kFuel, 1, 10);
    else if (draw == 99)
        JumpingIcon::create(arena, place, JumpingIcon::kMysteryCard, 1, 10);
}

bool contains(const Battle::Team& team, const Worker* fighter) {
    return std::any_of(team.begin(), team.end(), [&](const Worker* member) { return member == fighter; });
}

Battle::Side opponentOf(Battle::Side side) {
    return side == Battle::kTeamA ? Battle::kTeamB : Battle::kTeamA;
}

} // namespace

// The player's choices

void Battle::startLightAttackOnCPU() {
    startMediumAttackOnCpu();
    finishAttackTutorial();
}

void Battle::startMediumAttackOnCpu() {
    gxLog("startAttack On CPU");
    startAttackForTeam(kTeamA);
    hideInterface();
}

// Defending uses up the player's turn. The stance lasts through the opponent's attack, since
// endTurn sets team A back to plain only after a turn of its own.
void Battle::startDefendForTeamA() {
    setTeam(teamA_, Worker::kDefending);
    hideInterface();
    startAttackOnPlayer();
}

void Battle::startDefendForTeamB() {
    setTeam(teamB_, Worker::kDefending);
}

void Battle::startCarAttackOnCPU() {
    hideInterface();
    carAttackForTeam(kTeamA);
}

// The loop

void Battle::startAttackOnPlayer() {
    if (battleOver_ || livingOf(teamA_).empty())
        return;
    // The player's choice of target holds for one turn; from here on targets are random again
    // until a new one is chosen.
    selectedTarget_ = nullptr;
    gxLog("startAttack On PLAYER");
    // If the opponent has no car, carAttackForTeam itself falls back to an ordinary attack.
    if (withChance(kCarAttackPercent) && !carAttackDisabled_)
        carAttackForTeam(kTeamB);
    else
        startAttackForTeam(kTeamB);
}

void Battle::startAttackForTeam(Side side) {
    attackStrength_ = 1;
    lastAttackingWorkerIndex_ = 0;
    currentAttackingTeam_ = &getTeam(side);
    isTeamAAttacking_ = side == kTeamA;
    performNextAttack();
}

void Battle::performNextAttack() {
    gxLog("performNextAttack");
    if (battleOver_ || !currentAttackingTeam_)
        return;
    // The index is a member, so each call resumes where the last one stopped. It stays on a
    // fighter who has strikes left.
    for (; lastAttackingWorkerIndex_ < currentAttackingTeam_->size(); ++lastAttackingWorkerIndex_) {
        Worker* fighter = (*currentAttackingTeam_)[lastAttackingWorkerIndex_];
        if (!isAlive(fighter))
            continue;
        // Checked before each strike, as an earlier one may have felled the last opponent.
        if (!isTeamAttackedAlive())
            return checkTheWinner();
        if (fighter->getCurDelayRound() <= 0)
            return attackWith(fighter);
        // A delayed fighter loses this turn and the loop moves on: a delay of 2 costs two turns.
        fighter->setCurDelayRound(fighter->getCurDelayRound() - 1);
        fighter->updateDelayRound();
    }
    endTurn();
}

// With three strikes per turn the count goes 3, 2, 1; the third strike moves the index on and
// restores the count to 3. A maximum of 0 means a single strike. This bookkeeping precedes
// goToCar, so the state is ready for the next call of performNextAttack.
void Battle::attackWith(Worker* fighter) {
    if (fighter->getMaxAttackPerTurn() > 0 && fighter->getCurAttackPerTurn() > 1) {
        fighter->setCurAttackPerTurn(fighter->getCurAttackPerTurn() - 1);
    } else {
        ++lastAttackingWorkerIndex_;
        // The pause between a fighter's turns starts again after the last strike.
        fighter->setCurDelayRound(fighter->getMaxDelayRound());
        fighter->setCurAttackPerTurn(fighter->getMaxAttackPerTurn());
    }
    if (Worker* target = getBestTargetInTeam(isTeamAAttacking_ ? kTeamB : kTeamA, /*catchableOnly*/ false))
        fighter->goToCar(target, attackStrength_);
}

void Battle::endTurn() {
    const bool wasPlayers = currentAttackingTeam_ == &teamA_;
    gxLog("lastAttackingWorkerIndex %i", static_cast<int>(lastAttackingWorkerIndex_));
    gxLog("currentAttackingTeam count %i", static_cast<int>(currentAttackingTeam_->size()));
    gxLog(wasPlayers ? "team Attacking 1" : "team Attacking 2");
    // With no opponent left standing no further turn is scheduled.
    if (!isTeamAttackedAlive()) {
        gxLog("check The Winner");
    } else if (wasPlayers) {
        setTeam(teamA_, Worker::kPlain);
        gxAfter(this, 1, &Battle::startAttackOnPlayer);
    } else {
        gxLog("isTeamAttackedAlive");
        scheduleOnce(&Battle::unHideInterface, 2);
    }
}

// The pick is random among the candidates. For team B a living selected target replaces the whole
// list; catchableOnly then removes those who cannot be caught, which may leave nobody and give
// null.
Worker* Battle::getBestTargetInTeam(Side side, bool catchableOnly) {
    Team candidates =
        side == kTeamB && isAlive(selectedTarget_) ? Team{selectedTarget_.data()} : livingOf(getTeam(side));
    const auto isSpared = [&](const Worker* fighter) { return catchableOnly && !fighter->isCatchable(); };
    candidates.erase(std::remove_if(candidates.begin(), candidates.end(), isSpared), candidates.end());
    if (candidates.empty())
        return nullptr;
    Worker* target = candidates[gxRandomBelow(candidates.size())];
    displayTargetingInterfaceForSprite(target, side);
    return target;
}

void Battle::workerDied(Worker* fighter) {
    GxAudio::get()->playEffect("0012_combat_sword_hit_metal_b.mp3", false, 0.4f, 0.5f, 0.3f);
    if (contains(teamB_, fighter))
        dropLoot(battleNode_, fighter->getPosition());
    // A death ends the battle only if it leaves one of the sides without a living fighter.
    if (isTeamAttackedAlive() && isTeamAttackingAlive())
        return;
    flashBG(kOrange, kGxWhite, 1, 0.1f);
    checkTheWinner();
}

// The attacked team is the one that is not attacking, found by comparing addresses. Before the
// first turn there is no attacking team, and the answer is false.
bool Battle::isTeamAttackedAlive() const {
    return currentAttackingTeam_ && !livingOf(currentAttackingTeam_ == &teamA_ ? teamB_ : teamA_).empty();
}

bool Battle::isTeamAttackingAlive() const {
    return currentAttackingTeam_ && !livingOf(*currentAttackingTeam_).empty();
}

void Battle::checkTheWinner() {
    gxLog("CHECK THE WINNER");
    // From here on attacking means team A, whoever struck last. The comparison below therefore
    // reads as the player's side against the opponents, and equal answers end nothing.
    currentAttackingTeam_ = &teamA_;
    updateLifeBar();
    if (!battleOver_ && isTeamAttackingAlive() != isTeamAttackedAlive())
        isTeamAttackingAlive() ? winBattle() : loseBattle();
}

void Battle::refresh() {
    isTeamAttackedAlive() ? startAttackOnPlayer() : checkTheWinner();
}

// The support cars' attack

void Battle::carAttackForTeam(Side side) {
    gxLog("CAR ATTACK");
    // The method that follows the attack: the opponent's turn after the player's car, the
    // interface after the opponent's.
    const auto nextTurn = side == kTeamA ? &Battle::startAttackOnPlayer : &Battle::unHideInterface;
    const Team& victims = getTeam(opponentOf(side));
    SimpleCar* car = attackingCar_ = side == kTeamA ? carA_ : carB_;
    currentAttackingTeam_ = &getTeam(side);
    if (!car || victims.empty())
        return startAttackForTeam(side);

    // The first living member speaks for the team.
    if (const Team living = livingOf(*currentAttackingTeam_); !living.empty()) {
        living.front()->getWorkerSprite()->stopAllActions();
        callOut(living.front(), GxLocalize("lbl_battle_bubble_super_attack"));
    }
    for (Worker* victim : livingOf(victims))
        displayTargetingInterfaceForSprite(victim, side);
    // Lifts the car above the fighters for its jump; restoreOldZForCar undoes this and the hidden
    // shadow.
    car->setZOrder(500);
    car->setShadowVisible(false);
    // Both positions are read while the sequence is being built, so the second jump leads back to
    // where the car stands now. The damage falls between the jumps, and the next turn starts after
    // the car is restored.
    car->runAction(GxSequence::create(
        {GxJumpTo::create(1, victims.front()->getPosition(), 150, 1),
         GxCallLambda::create([this, side] { applyDamageByCarOnTeamIndex(side); }),
         GxCallFunc::create(this, &Battle::shakeCamera), GxJumpTo::create(0.8f, car->getPosition(), 150, 1),
         GxCallLambda::create([this, car] { restoreOldZForCar(car); }), GxCallFunc::create(this, nextTurn)}));
}

/// His dinosaur strikes with all the strength of his crew, which its victims share.
void Battle::payForSuperAttack() {
    Player::get()->substractFuel(kSuperAttackFuel);
    float workingPoints = 0;
    for (Worker* fighter : livingOf(teamA_))
        workingPoints += fighter->getCurentWp();
    // At least one victim is assumed, to avoid dividing by zero. A crew with 300 points in all
    // against three victims deals 0.65 * 300 / 3 = 65 to each.
    const auto victims = static_cast<float>(std::max<std::size_t>(livingOf(teamB_).size(), 1));
    attackingCar_->setCrewDamage(gxSaturatedInt(kCrewShareOfSuperAttack * workingPoints / victims));
}

void Battle::applyDamageByCarOnTeamIndex(Side side) {
    // The crew's damage must be set on the car before the car is handed to the victims.
    if (side == kTeamA)
        payForSuperAttack();
    // livingOf returns a copy, so the loop is not upset if a hit changes the team.
    for (Worker* victim : livingOf(getTeam(opponentOf(side)))) {
        victim->displayMinusStaminaPoint(attackingCar_);
        addAt(victim, GxParticleExplosionStars::create(5), {0, 0}).scale(1);
    }
}

void Battle::restoreOldZForCar(SimpleCar* car) {
    car->setZOrder(kCarZ);
    car->setShadowVisible(true);
    car->setSpeed(0);
}
