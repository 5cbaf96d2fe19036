/*
 * Puts a chosen relic to use in a battle. applyItemConsequence keeps the record in currentItem_
 * and branches on its specialTrigger: captures, allies and the player's new car are dealt with at
 * once, while the remaining effects go through throwItem and act when the picture lands. The
 * landing methods take no arguments and read currentItem_ again, so it must keep its value during
 * the flight. launch, updateMysteryBallStreak and stopStreak share thrownItemSprite_ and
 * itemStreak_: launch fills them, and stopStreak must run before the landing action discards the
 * sprite.
 */
#include "battle/Battle.h"

#include "actions/GxActions.h"
#include "audio/GxAudio.h"
#include "base/GxText.h"
#include "battle/BattleRules.h"
#include "ext/GxCallLambda.h"
#include "ext/GxLocalize.h"
#include "ext/GxParticleEffects.h"
#include "factory/JumpingText.h"
#include "graphics/GxMotionStreak.h"
#include "player/Player.h"
#include "scene/GxDirector.h"
#include "scene/GxScene.h"
#include "ui/Layout.h"
#include "ui/ScrollingList.h"
#include "ui/Toast.h"
#include "workers/Worker.h"
#include "workers/WorkerManager.h"

#include <algorithm>

using BattleRules::effectOf;

namespace {

constexpr std::size_t kFullTeam = 6;
// The jump and the spin in launch both last this long, so they end together.
constexpr float kSecondsOfFlight = 1.2f;

// A sprite frame name wins over an online sprite. A relic with neither key gets a sprite without a
// picture, so launch still has a node to move.
GxSprite* pictureOf(const RHDict& relic) {
    if (relic.hasObject("itemSpriteFrameName"))
        return GxSprite::createOrEmpty(relic.getString("itemSpriteFrameName"));
    return relic.hasObject("itemSprite") ? Player::get()->getOnlineSprite(relic.getString("itemSprite"))
                                         : GxSprite::create();
}

/// The fallen fighter with the lowest score; the team's end when all stand.
Battle::Team::iterator findReplaceable(Battle::Team& team) {
    // False sorts before true, so a fallen fighter ranks below a living one whatever their scores:
    // (false, 900) comes before (true, 100). The score decides only between two fighters of the
    // same state.
    const auto rankOf = [](const Worker* fighter) {
        return std::pair(BattleRules::isAlive(fighter), WorkerManager::computeWfForWorker(fighter));
    };
    const auto weakest = std::min_element(
        team.begin(), team.end(), [&](const Worker* one, const Worker* other) { return rankOf(one) < rankOf(other); });
    // If the lowest rank belongs to a living fighter, nobody has fallen. The test for the end
    // comes first because an empty team has no fighter to look at.
    return weakest == team.end() || BattleRules::isAlive(*weakest) ? team.end() : weakest;
}

} // namespace

void Battle::validateItemButton() {
    if (!canChooseAction())
        return;
    if (ScrollingList* relics = ScrollingList::create("Items", 1, this)) {
        relics->switchCategoryTo(ScrollingList::kRelics);
        relics->lockCategory();
        GxDirector::get()->getRunningScene()->addChild(relics, 20000);
    }
}

// The result is false when there is no monster to catch or callAlly finds no room. The thrown
// effects return true at the moment of the throw, before they have acted.
bool Battle::applyItemConsequence(const RHDict& item) {
    currentItem_ = item;
    itemButton_->setOpacity(128);
    const RHDict effect = effectOf(item);
    const std::string trigger = effect.getString("specialTrigger");
    if (trigger == "captureEnemy") {
        // A living selected target is the sole candidate, so if that one is not catchable the
        // toast appears even when others could be caught.
        Worker* monster = getBestTargetInTeam(kTeamB, /*catchableOnly*/ true);
        if (monster)
            tryToCaptureWorker(monster, item);
        else if (const auto toast = Toast::create(GxLocalize("lbl_monster_not_catchable"), 3, 16))
            toast->show();
        return monster;
    }
    if (trigger == "useAlly")
        return callAlly(effect.getDictionary("workerData"));
    if (trigger == "restoreTeamLife") {
        throwItem(item, kTeamA, &Battle::restoreTeamLife);
    } else if (trigger == "restoreAliveTeamLife") {
        throwItem(item, kTeamA, &Battle::restoreAliveTeamLife);
    } else if (trigger == "shufflePlayerCar") {
        // The player's car is swapped without a throw, so the effect at hand is passed on
        // directly. The opponent's swap waits for the landing and looks its effect up again.
        eraseCarA();
        loadSupportCar(kTeamA, effect);
    } else if (trigger == "shuffleOpponentCar") {
        throwItem(item, kTeamB, &Battle::changeOpponentCar);
    } else if (trigger == "delayRound") {
        throwItem(item, kTeamB, &Battle::addDelayRoundToOpponent);
    }
    return true;
}

// Adds an ally to the player's team, which holds at most six here. In a full team the ally takes
// over the place of the weakest fallen fighter; if all six stand, nothing changes and the result
// is false.
bool Battle::callAlly(const RHDict& record) {
    std::optional<GxPoint> freedPlace;
    if (const auto fallen = findReplaceable(teamA_); teamA_.size() == kFullTeam && fallen != teamA_.end()) {
        // The place is read before the fighter is killed and erased, because erasing invalidates
        // the iterator.
        freedPlace = (*fallen)->getBattlePosition();
        (*fallen)->killWorker();
        teamA_.erase(fallen);
    }
    // After a replacement the size is five, so this stops only a full team in which nobody has
    // fallen.
    if (teamA_.size() >= kFullTeam)
        return false;
    if (Worker* ally = addWorker(record, kTeamA)) {
        // Without a freed place the ally keeps the position that addWorker gave it.
        ally->setBattlePosition(freedPlace.value_or(ally->getBattlePosition()));
        ally->goBackToBattlePositionAndPerformNextAttack(false);
    }
    return true;
}

// Runs as the landing of a throw. The old car is erased first, so that the new one does not join
// it.
void Battle::changeOpponentCar() {
    eraseCarB();
    loadSupportCar(kTeamB, effectOf(currentItem_));
}

void Battle::addDelayRoundToOpponent() {
    GxAudio::get()->playEffect("loseSound.mp3");
    // performNextAttack makes a fighter sit out while its current delay is above 0, and takes one
    // off for each turn missed.
    const int rounds = effectOf(currentItem_).getInt("value");
    for (Worker* monster : teamB_) {
        if (BattleRules::isAlive(monster))
            monster->addDelayRound(rounds);
        GxSprite* body = monster->getWorkerSprite();
        // Resets the tint, so the red blink starts from white even if an earlier effect left the
        // body coloured.
        body->setColor(kGxWhite);
        GxSpriteExt::makeSpriteBlink(body, kGxWhite, {255, 0, 0}, 2, 0.1f);
        monster->squash();
        monster->addChild(JumpingText::createWithText(gxFormatText(GxLocalize("lbl_battle_jump_round"), rounds), "",
                                                      body->getPosition()));
    }
}

// The throw

void Battle::throwItem(const RHDict& item, Side side, void (Battle::*onLanding)()) {
    // A throw at the player's own team starts 50 below the window, at 80% of its width. One at the
    // opponents starts 200 to the left of the player's battle position.
    const GxPoint start =
        side == kTeamA ? GxPoint(0.8f * winSize_.width, -50) : getWorkerBattlePositionForTeam(kTeamA) - GxPoint(200, 0);
    // Besides choosing, this call shows the targeting interface on the fighter it picks. With no
    // living, catchable member it gives null, and the picture flies to the right-hand end of the
    // window's lower edge.
    const Worker* fighter = getBestTargetInTeam(side, /*catchableOnly*/ true);
    const GxPoint target = fighter ? fighter->getPosition() : GxPoint(winSize_.width, 0);
    gxLog("targetPosition %f,%f", target.x, target.y);
    // The effect runs first and the sprite is discarded after it, as the last step of the sprite's
    // own sequence.
    launch(pictureOf(item), item, start, target, 10, GxCallLambda::create([this, onLanding] {
               (this->*onLanding)();
               discard(thrownItemSprite_);
           }));
}

void Battle::launch(GxSprite* picture, const RHDict& item, GxPoint start, GxPoint target, int zOrder,
                    GxAction* landing) {
    thrownItemSprite_ = addAt(battleNode_, picture, start).anchor(0.5f, 0.5f).z(zOrder);
    // The streak lies one level below the picture. Its colour is used again by stopStreak for the
    // smoke, so a relic's trailColor tints both.
    itemStreak_ = addAt(battleNode_, GxMotionStreak::create(0.7f, 3, 60, kOrange, "streak.png"), start)
                      .z(zOrder - 1)
                      .color(item.hasObject("trailColor") ? item.getColor3B("trailColor", kGxBlack) : kPink);
    if (itemStreak_)
        itemStreak_->setBlendFunc(kGxBlendAdditive);
    // The streak is a sibling of the picture, not its child, so it has to be moved along until
    // stopStreak unschedules this.
    schedule(&Battle::updateMysteryBallStreak);

    // The picture is anchored at its centre, so half its height is added to keep its lower edge 5
    // above the target. An unscaled picture 40 high thrown at y 100 rests at y 125.
    const GxPoint rest = target + GxPoint(0, 5 + picture->getContentSize().height / 2);
    // The flight takes 1.2 seconds, the hop and the bounce 0.3 each, so the landing action runs
    // after about 1.8 seconds. It must stay last, since the callbacks before it still use the
    // thrown sprite.
    picture->runAction(GxSequence::create(
        {GxJumpTo::create(kSecondsOfFlight, rest, 100, 1), GxCallFunc::create(this, &Battle::flashBGWhite),
         GxCallFunc::create(this, &Battle::stopStreak),
         GxCallLambda::create([] { GxAudio::get()->playEffect("punchSound.mp3"); }),
         GxMoveTo::create(0.3f, rest + GxPoint(0, 35)), GxEase::bounceOut(GxMoveTo::create(0.3f, rest)), landing}));
    // 1800 degrees are five full turns, so the picture is upright again when it comes down.
    picture->runAction(GxRotateBy::create(kSecondsOfFlight, 1800));
    GxAudio::get()->playEffect("0012_combat_staff_swing_b.mp3");
}

void Battle::updateMysteryBallStreak() {
    if (itemStreak_ && thrownItemSprite_)
        itemStreak_->setPosition(thrownItemSprite_->getPosition());
}

// Called at the end of the jump. Its swelling lasts 0.4 seconds beside the hop and bounce of 0.6,
// and so is over before the sprite is discarded.
void Battle::stopStreak() {
    unschedule(&Battle::updateMysteryBallStreak);
    shakeCamera();
    GxSprite* picture = thrownItemSprite_;
    // getScale is read while the sequence is being built, before the picture grows, so the second
    // step returns to the old size: 0.8 swells to 1.2 and goes back to 0.8.
    picture->runAction(GxSequence::create(
        {GxEase::elasticOut(GxScaleBy::create(0.3f, 1.5f)), GxScaleTo::create(0.1f, picture->getScale())}));

    // As a child of the picture the smoke moves with it, and the negative order draws it behind.
    GxParticleSystem* smoke = addAt(picture, GxParticleSmokeTrail::create(30), centered()).z(-1).scale(3.5f);
    if (!smoke)
        return;
    const GxColor3B trail = itemStreak_ ? itemStreak_->getColor() : kPink;
    // Colour bytes run from 0 to 255, the particle colours from 0 to 1: 51 becomes 0.2. The smoke
    // keeps its tint and fades from alpha 0.3 to 0.
    const auto withAlpha = [trail](float alpha) {
        return GxColor4F{trail.r / 255.0f, trail.g / 255.0f, trail.b / 255.0f, alpha};
    };
    smoke->settings().startColor.value = withAlpha(0.3f);
    smoke->settings().endColor.value = withAlpha(0);
    smoke->settings().speed.value = 10;
    smoke->setBlendAdditive(true);
}
