/*
 * Brings fighters and support cars into the battle and takes them out again. Both addWorkers, for
 * the player's team, and loadTeam, for a list of records, pass through addWorker, which creates
 * the fighter and hands him to walkIn or dropIn. Those two put him into his team and add his
 * stamina to the total that the life bars are measured against. A fighter's place follows from the
 * size of his team, so it is asked for before he joins.
 */
#include "battle/Battle.h"

#include "actions/GxActions.h"
#include "addons/DeviceInfo.h"
#include "base/GxNumbers.h"
#include "base/GxRandom.h"
#include "battle/BattleRules.h"
#include "customers/CustomerManager.h"
#include "events/EventManager.h"
#include "ext/GxAfter.h"
#include "ext/GxCallLambda.h"
#include "ext/GxForeach.h"
#include "ext/GxLocalize.h"
#include "ext/RHArray.h"
#include "ext/StringUtils.h"
#include "products/CarLockManager.h"
#include "racing/SimpleCar.h"
#include "ui/Layout.h"
#include "workers/Worker.h"
#include "workers/WorkerManager.h"
#include "workers/WorkerRules.h"

#include <algorithm>

namespace {

constexpr int kModelOfFighters = 1;
constexpr int kCarModels = 145;
constexpr int kTauntPercent = 39;
constexpr const char* kTaunts[] = {
    "lbl_battle_yolo_yolo",      "lbl_battle_yolo_trololo",    "lbl_battle_yolo_hahaha",
    "lbl_battle_yolo_evil",      "lbl_battle_yolo_battlemode", "lbl_battle_yolo_your_daddy",
    "lbl_battle_yolo_hate_you",  "lbl_battle_yolo_hashtag",    "lbl_battle_yolo_your_donuts",
    "lbl_battle_yolo_smell_bad", "lbl_battle_yolo_look_weak",  "lbl_battle_yolo_too_powerfull"};

/// A copy: a fighter writes his stamina into his record, which must feed neither a worker nor the monster pool.
GxDictionary* workerDataFor(const RHDict& record) {
    if (!record.hasObject("monsterPoolName"))
        return record.copy();
    WorkerManager* workers = WorkerManager::get();
    const RHDict pool = RHDict(workers->getAllMonsterData()).getDictionary("MonsterPool");
    const RHDict monster = pool.getDictionary(record.getString("monsterPoolName"));
    // A pool name that is not found gives an empty dictionary, and the fallback monster takes its
    // place.
    return (monster.count() > 0 ? monster : pool.getDictionaryEx(WorkerManager::kFallbackMonster)).copy();
}

// A list such as "12,40,7" yields one of its numbers at random, a single "12" yields 12. Zero
// counts as not given and leads to a random model from 1 to 145.
int drawCarIndex(const RHDict& record) {
    const std::vector<std::string> choice = StringUtils::split(record.getString("carIndex"), ',');
    int carIndex = choice.size() > 1 ? StringUtils::parseInt(choice[gxRandomBelow(choice.size())]) : 0;
    if (carIndex == 0)
        carIndex = record.getInt("carIndex");
    return carIndex != 0 ? carIndex : static_cast<int>(gxRandomBelow(kCarModels)) + 1;
}

void jumpAway(SimpleCar* car, GxPoint landing) {
    car->setShadowVisible(false);
    car->runAction(GxJumpTo::create(2, landing, 200, 1));
    gxAfter(car, 2, &SimpleCar::eraseObject);
}

} // namespace

void Battle::loadTeam(Side side, GxArray* records) {
    // Has to be reset before the loop, in which dropIn adds up the stamina of the new monsters.
    if (side == kTeamB)
        totalLifeB_ = 0;
    for (GxDictionary* record : GxForeach<GxDictionary>(records))
        addWorker(record, side);
    updateLifeBar();
}

void Battle::addWorkers(const RHArray& workers) {
    GxArray* team = workers;
    if (workers.count() == 0) {
        WorkerManager::get()->autoAssignBattleWorker();
        team = WorkerManager::get()->getBattleTeamArray();
    }
    for (const Worker* worker : GxForeach<Worker>(team)) {
        // A copy, so changeLevel stays out of the worker's own data. A worker at level 5 carries 4
        // into BattleRules::applyChanges.
        const RHDict trained = RHDict(worker->getWorkerData()).copy();
        trained.setInt("changeLevel", worker->getCurLevel() - 1);
        addWorker(trained, kTeamA);
    }
}

Worker* Battle::addWorker(const RHDict& record, Side side) {
    if (!EventManager::get()->isDataForCurrentUser(record))
        return nullptr;
    // Asked before walkIn or dropIn enlarges the team; afterwards it would be the next fighter's
    // place.
    const GxPoint place = getWorkerBattlePositionForTeam(side);
    Worker* fighter = Worker::createWithModel(kModelOfFighters, place, /*fromSavedData*/ true, workerDataFor(record),
                                              /*isBattleWorker*/ true);
    if (!fighter)
        return nullptr;
    battleNode_->addChild(fighter);
    fighter->setBattleScene(this);
    fighter->setBattlePosition(place);
    // Comes before he joins, because walkIn and dropIn read his stamina into the total.
    BattleRules::applyChanges(*fighter, record);
    side == kTeamA ? walkIn(fighter, place) : dropIn(fighter, place, record);
    // Multiplies the present scale instead of replacing it, so a size set in dropIn is kept.
    fighter->setScale(Worker::kFighterScale * fighter->getScale());
    updateLifeBar();
    return fighter;
}

void Battle::walkIn(Worker* fighter, GxPoint place) {
    teamA_.emplace_back(fighter);
    totalLifeA_ += fighter->getStamina();
    fighter->setPosition(place - GxPoint(0.7f * winSize_.width, 0));
    // Those further back take longer: the first arrives after 1.8 seconds, the second after 2.
    fighter->runAction(GxMoveTo::create(0.2f * static_cast<float>(teamA_.size()) + 1.6f, place));
    fighter->setRunningForLength(2);
}

void Battle::dropIn(Worker* monster, GxPoint place, const RHDict& record) {
    if (currentWave_ > 0)
        gxLog("BUGGED POSITION X %f,Y%f", place.x, place.y);
    teamB_.emplace_back(monster);
    totalLifeB_ += monster->getStamina();
    monster->flipX();
    monster->setPosition(place + GxPoint(0, 500));
    monster->setShadowVisible(false);
    // The monsters land one after another: the first starts after 0.4 seconds, the third after
    // 1.2. The shadow, hidden during the fall, returns on landing.
    monster->runAction(GxSequence::create({GxDelay::create(0.4f * static_cast<float>(teamB_.size())),
                                           GxEase::bounceOut(GxMoveTo::create(1.5f, place)),
                                           GxCallLambda::create([monster] { monster->setShadowVisible(true); })}));
    // Their bubbles would cover each other.
    const bool anotherTaunts = std::any_of(teamB_.begin(), teamB_.end(), [](const Worker* other) {
        return other->getWorkerSprite()->getChildByTag(CustomerManager::kBubbleTag) != nullptr;
    });
    if (!anotherTaunts && withChance(kTauntPercent))
        CustomerManager::get()->getBubbleContentForText(GxLocalize(kTaunts[gxRandomBelow(std::size(kTaunts))]),
                                                        monster->getWorkerSprite());
    // A missing scale reads as 0 and changes nothing. Bigger monsters are slower: size 2 turns a
    // speed of 50 into 25, size 0.5 into 100. A tiny size could push the speed past the range of
    // int, hence the saturation.
    if (const auto size = static_cast<float>(record.getDouble("scale")); size > 0) {
        monster->setScale(monster->getScale() * size);
        monster->setCurSpeed(gxSaturatedInt(static_cast<float>(monster->getCurSpeed()) / size));
    }
    if (record.hasObject("delayRound"))
        monster->setDelayRound(record.getInt("delayRound"));
}

// The team's size counts the fallen who are still in it, so a newcomer is not put on the place of
// one of them.
GxPoint Battle::getWorkerBattlePositionForTeam(Side side) const {
    return BattleRules::placeOf(side, getTeam(side).size(), winSize_);
}

void Battle::setTeam(const Team& team, int defenseMode) {
    const Team living = BattleRules::livingOf(team);
    for (Worker* fighter : living)
        fighter->setDefenseMode(defenseMode);
    // Past this point someone is defending, and the first of the living speaks for the team.
    if (defenseMode != Worker::kDefending || living.empty())
        return;
    living.front()->getRightArmSprite()->stopAllActions();
    callOut(living.front(), GxLocalize("lbl_battle_bubble_hold_position"));
}

void Battle::callOut(Worker* fighter, const std::string& text) {
    fighter->raiseHand();
    Placed(CustomerManager::get()->getBubbleContentForText(text, fighter->getWorkerSprite())).z(100);
}

void Battle::dismiss(Team& team) {
    // The team is emptied before the first killWorker, so nothing called from there finds a
    // fighter who is on his way out.
    for (Worker* fighter : std::exchange(team, {}))
        fighter->killWorker();
}

// Support cars

void Battle::loadSupportCar(Side side, const RHDict& record) {
    const bool isPlayers = side == kTeamA;
    const CarLockManager* catalogue = CarLockManager::get();
    const int carIndex = drawCarIndex(record);
    SimpleCar* car = SimpleCar::createSimpleCar(carIndex, catalogue->getMenuColorIndexForCarIndex(carIndex),
                                                /*updatesItself*/ true, /*singlePicture*/ false);
    (isPlayers ? carA_ : carB_) = car;
    // A null has been stored in carA_ or carB_ by now, which is why eraseCarA, eraseCarB and
    // onTouchBegan test for it.
    if (!car)
        return;
    const int stage = isPlayers ? catalogue->getStageKitForCarIndex(carIndex) : record.getInt("stage");
    car->setPower(catalogue->getPerformanceForCarIndex(carIndex, stage));
    const float y = winSize_.height * (DeviceInfo::isTabletDevice() ? 0.6f : 0.7f);
    addAt(battleNode_, car, {isPlayers ? -107.2f : 643.2f, y}).z(kCarZ).scale(1.5f);
    // The player's car comes in from the left, from -107.2 to 53.6, the other from 643.2 to 482.4.
    car->moveCarBy({isPlayers ? 160.8f : -160.8f, 0}, 3);
    if (isPlayers)
        return;
    carAttackDisabled_ = record.getInt("disableCarAttack") != 0;
    car->runAction(GxOrbit::create(0.3f, -90, -80));
}

void Battle::eraseCarA() {
    // Lands at the height of the other car if there is one, otherwise at its own.
    if (carA_)
        jumpAway(carA_, {carA_->getPosition().x - 500, (carB_ ? carB_ : carA_)->getPosition().y});
}

void Battle::eraseCarB() {
    if (carB_)
        jumpAway(carB_, carB_->getPosition() * 2 + GxPoint(100, 0));
}
