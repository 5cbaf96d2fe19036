/*
 * Carries a worker through a battle, from the blow he takes to his fall or his way back into line.
 * A hit enters at displayMinusStaminaPoint, which either lets the victim dodge or lowers his
 * stamina, and then sends an attacking worker home or has him strike once more. A second strike
 * comes back through the same entry, so it is rolled afresh. Movement, popups and delayed steps
 * run as timed actions after the methods have returned. Camera shake, life bar and popups depend
 * on battleScene_ and are skipped while it is null.
 */
#include "workers/Worker.h"

#include "actions/GxActions.h"
#include "audio/GxAudio.h"
#include "base/GxNumbers.h"
#include "base/GxRandom.h"
#include "base/GxText.h"
#include "battle/Battle.h"
#include "customers/CustomerManager.h"
#include "ext/GxAfter.h"
#include "ext/GxCallLambda.h"
#include "ext/GxLocalize.h"
#include "graphics/GxLabelBMFont.h"
#include "player/Player.h"
#include "racing/SimpleCar.h"
#include "ui/Flourishes.h"
#include "workers/WorkerFigure.h"
#include "workers/WorkerRules.h"

namespace {

// Chances, in percent
constexpr int kDodgeOfSlower = 20;
constexpr int kDodgeOfFaster = 5;
constexpr int kDodgeInDefense = 49;
constexpr int kCounterAttack = 49;
constexpr int kCriticalHit = 10;
constexpr int kCriticalHitOfBetter = 20;

constexpr int kSquashTag = 122;
constexpr int kPopupZ = 100;
constexpr GxColor3B kBlue{110, 200, 255};
constexpr GxColor3B kPink{255, 120, 190};

void playCombatSound(const char* file) {
    GxAudio::get()->playEffect(file, false, 1, 0.5f, 0.75f);
}

// A worker hits for half his WP plus a little luck, multiplied by his attack power: with 100 WP
// the luck is 0 to 4, so the blow is 50 to 54 before the multiplier. A car hits for half of 90 to
// 109 percent of its performance, plus the damage of its crew: 200 gives 90 to 109 before the
// crew. An attacker that is neither does no damage.
int damageBy(GxNode* attacker) {
    if (auto* fighter = dynamic_cast<Worker*>(attacker)) {
        const float wp = fighter->getCurentWp();
        const std::size_t luck = gxRandomBelow(std::max(gxSaturatedInt(wp), 0)) / 20;
        const int blow = gxSaturatedInt(wp * 0.5f + static_cast<float>(luck));
        return gxSaturatedInt(static_cast<float>(blow) * fighter->getAttackPower());
    }
    auto* car = dynamic_cast<SimpleCar*>(attacker);
    // The wide type keeps the product with the performance from overflowing an int before it is
    // divided by 100.
    const long long percent = 90 + static_cast<int>(gxRandomBelow(20));
    return car ? gxSaturatedSum(gxSaturatedInt(static_cast<double>(car->getPerfomance() * percent / 100) * 0.5),
                                car->getCrewDamage())
               : 0;
}

GxPoint randomFlight() {
    return {gxRandomBelow(20), gxRandomBelow(30) + 30};
}

GxAction* popAndFade(float delay, GxPoint flight, float scale, float stay) {
    return GxSequence::create({GxDelay::create(delay),
                               GxTogether::create({GxEase::bounceOut(GxMoveBy::create(0.3f, flight)),
                                                   GxEase::bounceOut(GxScaleTo::create(0.3f, scale))}),
                               GxDelay::create(stay), GxFadeOut::create(0.3f), GxRemoveSelf::create()});
}

/// The characters pop up one after the other, and fade together.
void popDamage(GxNode* arena, GxPoint victim, int damage) {
    // Rolled once for the whole number, so that its characters fly the same way and stay readable.
    const GxPoint flight = randomFlight();
    int index = 0;
    for (const char character : gxFormat("-%ihp", damage)) {
        // Characters stand 12 apart, but the narrow "p" moves 4 closer to the "h": in "-12hp" the
        // offsets are -20, -8, 4, 16 and 24.
        const GxPoint place = victim + GxPoint(12 * index - (character == 'p' ? 24 : 20), 30);
        // The delay is taken off the stay again below, so each character starts to fade 1.15
        // seconds after the hit, whatever its index.
        const float delay = 0.05f * static_cast<float>(index);
        const bool isUnit = character == 'h' || character == 'p';
        addAt(arena, GxLabelBMFont::create({character}, "hpFont.fnt"), place)
            .z(kPopupZ - index++)
            .scale(0)
            .run(popAndFade(delay, flight, isUnit ? 0.2f : 0.4f, 0.85f - delay));
    }
}

} // namespace

void Worker::setBattleScene(Battle* battle) {
    initStamina();
    battleScene_ = battle;
}

void Worker::displayMinusStaminaPoint(GxNode* attacker) {
    // The calls below reach into the battle and the other fighter, so both workers are held until
    // the method returns.
    const GxPointer<Worker> keptAlive = this;
    const GxPointer<Worker> fighter = dynamic_cast<Worker*>(attacker);
    gxLog("current Stamina %f", stamina_);
    // Only a worker's blow can be dodged. A car leaves fighter null, so it goes straight to the
    // damage and needs no way home.
    if (fighter && dodges(*fighter)) {
        dodge(*fighter);
    } else {
        takeDamage(damageBy(attacker));
        if (fighter) {
            // An attacker of higher quality than the victim has a 20 percent chance of a critical
            // hit, others 10. The stamina is read after the damage, so a beaten worker is not
            // struck again.
            const bool isBetter = static_cast<float>(stats_.quality) < fighter->getCurQuality();
            if (withChance(isBetter ? kCriticalHitOfBetter : kCriticalHit) && stamina_ > 0)
                fighter->strikeAgain(*this);
            else
                fighter->goBackToBattlePosition();
        }
        if (battleScene_)
            Player::get()->shakeCameraNode(battleScene_->getCameraNode(), {0, 2});
    }
    if (battleScene_)
        battleScene_->updateLifeBar();
}

// The first rule that fits decides: a hungry worker can't dodge, a defending one has 49 percent
// whatever the speeds, and equal speeds rule it out. Otherwise a worker of speed 8 has 20 percent
// against an attacker of speed 5, and 5 percent against one of speed 12.
bool Worker::dodges(const Worker& attacker) const {
    if (curState_ == kHungry)
        return false;
    if (defenseMode_ == kDefending)
        return withChance(kDodgeInDefense);
    if (attacker.stats_.speed == stats_.speed)
        return false;
    return withChance(attacker.stats_.speed < stats_.speed ? kDodgeOfSlower : kDodgeOfFaster);
}

void Worker::dodge(Worker& attacker) {
    playCombatSound("0012_combat_staff_swing_b.mp3");
    // Both rolls have to succeed, so about 24 percent of the blows against a defending worker end
    // in a counter-attack (0.49 times 0.49).
    if (defenseMode_ == kDefending && withChance(kCounterAttack)) {
        goToCar(&attacker, 1);
        attacker.runAction(GxCallFunc::create(this, &Worker::popCounterAttack));
        // The end of the counter-attack hands the turn on.
        gxAfter(&attacker, 1, [&attacker] { attacker.goBackToBattlePositionAndPerformNextAttack(false); });
        // The timer above sends the attacker home in this case; going on would send him a second
        // time.
        return;
    }
    attacker.goBackToBattlePosition();
    popMiss();
    // The two flips and the two opposite jumps of 20 cancel out, so he ends where he stood and
    // faces as before.
    if (defenseMode_ != kDefending)
        figure_->body->runAction(
            GxSequence::create({GxCallFunc::create(this, &Worker::flipX), GxJumpBy::create(0.2f, {-20, 0}, 20, 2),
                                GxCallFunc::create(this, &Worker::flipX), GxJumpBy::create(0.2f, {20, 0}, 20, 1)}));
}

void Worker::takeDamage(int damage) {
    stamina_ -= static_cast<float>(damage);
    // Exactly zero counts as beaten: 30 stamina and a blow of 30 make him hungry. The value may
    // also drop below zero.
    if (stamina_ > 0)
        figure_->joltHelmet();
    else
        makeWorkerHungry();
    if (GxNode* arena = battleScene_ ? battleScene_->getBattleNode() : nullptr)
        popDamage(arena, getPosition(), damage);
    playCombatSound("0012_combat_sword_hit_wood_a.mp3");
    Player::get()->shakeSprite(figure_->body, 1, {1, 0}, 0.1f);
    GxSpriteExt::makeSpriteBlink(figure_->body, {255, 0, 0}, kGxWhite, 2, 0.1f);
    squash();
}

void Worker::squash() {
    GxSprite* body = figure_->body;
    // The scale to return to is read while the action is built. During a running squash that would
    // be a distorted one, and he would keep it.
    if (!body->getActionByTag(kSquashTag))
        body->runAction(GxSequence::create({GxEase::bounceOut(GxScaleBy::create(0.1f, 1.4f, 0.8f)),
                                            GxEase::elasticOut(GxScaleTo::create(0.1f, body->getScale()))}),
                        kSquashTag);
}

void Worker::strikeAgain(Worker& defender) {
    runAction(
        GxSequence::create({GxJumpBy::create(0.4f, {-60, 0}, 20, 1), GxCallFunc::create(this, &Worker::popCritical),
                            GxCallFunc::create(this, &Worker::makeGreenFire), GxJumpBy::create(0.1f, {60, 0}, 20, 1),
                            GxCallLambda::create([this, victim = GxWeakRef<Worker>(&defender)] {
                                // The victim may be gone after that half second. The attacker then
                                // walks home, or he would be left standing out of line.
                                victim ? victim->displayMinusStaminaPoint(this) : goBackToBattlePosition();
                            })}));
}

void Worker::knockOut() {
    if (curDelayRound_ > 0)
        Player::get()->makeNotificationSpriteForSprite(figure_->body, 0, false);
    // He is thrown backwards, away from the side he faces, while the helmet flies off on its own.
    // restoreAllPositionAfterBattleDied puts both back.
    runAction(GxJumpBy::create(1, {figure_->isFlipped() ? 50 : -50, -20}, 20, 3));
    figure_->helmet->runAction(GxMoveBy::create(1, {0, 10 + gxRandomBelow(15)}));
    figure_->helmet->runAction(GxRotateBy::create(1, static_cast<float>(300 + gxRandomBelow(950))));
    if (battleScene_)
        battleScene_->workerDied(this);
}

void Worker::goBackToBattlePositionAndPerformNextAttack(bool performNext) {
    figure_->body->setColor(kGxWhite);
    standStill();
    animateEvery(0.2f);
    switchState(kGoing);
    // The jump aims at the fixed battlePosition_, so it brings him home from wherever a lunge left
    // him. He turns idle only on landing, but the next attack below is called for at once, without
    // waiting for that.
    runAction(GxSequence::create({soundAction("jumpSound.mp3"), GxJumpTo::create(0.5f, battlePosition_, 30, 1),
                                  GxCallLambda::create([this] { switchState(kIdle); }),
                                  GxCallFunc::create(this, &Worker::updateDelayRound)}));
    if (performNext && battleScene_)
        battleScene_->performNextAttack();
}

void Worker::popMiss() {
    popText(GxLocalize("lbl_worker_pop_miss"), kBlue);
}

void Worker::popCritical() {
    popText(GxLocalize("lbl_worker_pop_critical"), kPink);
}

void Worker::popCounterAttack() {
    popText(GxLocalize("lbl_worker_pop_counter_attack"), kBlue);
}

void Worker::popText(const std::string& text, GxColor3B color) {
    figure_->body->removeChildByTag(CustomerManager::kBubbleTag); // It would lie under the text.
    if (GxNode* arena = battleScene_ ? battleScene_->getBattleNode() : nullptr)
        addEdgedLabel(arena, text, 28, getPosition() + GxPoint(0, 50))
            .z(kPopupZ)
            .scale(0)
            .color(color)
            .run(popAndFade(0.15f, randomFlight(), 0.4f, 0.3f));

    direction_ = figure_->isFlipped() ? -1 : 1;
    figure_->body->runAction(GxSequence::create(
        {GxJumpBy::create(0.2f, {-20 * direction_, 0}, 20, 2), GxJumpBy::create(0.2f, {20 * direction_, 0}, 20, 1)}));
    // The running animation pauses during the hop of 0.4 seconds and starts again shortly after
    // it.
    stopActionByTag(kAnimationTag);
    gxAfter(this, 0.5f, [this] { animateNowAndEvery(0.25f); });
}

void Worker::setDelayRound(int rounds) {
    maxDelayRound_ = rounds;
    addDelayRound(rounds);
}

// Sets the rounds left, replacing what remained: 3 left and a call with 2 make 2. The maximum
// stays as it is, unlike in setDelayRound.
void Worker::addDelayRound(int rounds) {
    curDelayRound_ = rounds;
    if (GxSprite* badge = Player::get()->makeNotificationSpriteForSprite(figure_->body, curDelayRound_, false))
        badge->setPosition(badge->getPosition() + GxPoint(-20, -5));
}

void Worker::updateDelayRound() {
    Player::get()->makeNotificationSpriteForSprite(figure_->body, curDelayRound_, false);
}

// Only a change between plain and defending moves him, so repeating a mode doesn't push him
// further back. The step back is relative, but the way home aims at battlePosition_. Its random
// length, 0.3 to 0.69 seconds, keeps several workers from hopping in step.
void Worker::setDefenseMode(int mode) {
    if (defenseMode_ == kPlain && mode == kDefending) {
        const float seconds = 0.3f + static_cast<float>(gxRandomBelow(40)) / 100;
        runAction(GxJumpBy::create(seconds, {figure_->isFlipped() ? 20 : -20, 0}, 10, 2));
    } else if (defenseMode_ == kDefending && mode == kPlain) {
        runAction(GxJumpTo::create(0.2f, battlePosition_, 20, 1));
    }
    defenseMode_ = mode;
}

void Worker::setRunningForLength(float seconds) {
    switchState(kGoing);
    gxAfter(this, seconds, [this] { switchState(kIdle); });
    animateEvery(0.2f);
}

void Worker::raiseHand() {
    figure_->leftArm->runAction(GxRotateTo::create(0.3f, 130));
}

// Undoes the helmet's flight and spin from knockOut. The jump home passes false, so that no
// further attack is started.
void Worker::restoreAllPositionAfterBattleDied() {
    figure_->helmet->setPosition(figure_->helmet.rest);
    figure_->helmet->setRotation(0);
    figure_->shadow->setScale(1);
    goBackToBattlePositionAndPerformNextAttack(false);
}
