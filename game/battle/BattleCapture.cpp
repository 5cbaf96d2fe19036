/*
 * Carries out the throw of a ball at a monster. tryToCaptureWorker launches it, and testCapture
 * then runs once per shake, calling itself again through an action until a test fails or the last
 * one holds. Success takes the monster out of team B and gives the player a worker or a relic;
 * failure gives the monster back his size. Either way the throw has cost the player his turn.
 * captureTarget_ is set from the throw until the outcome is settled, and canExit refuses to leave
 * meanwhile.
 */
#include "battle/Battle.h"

#include "actions/GxActions.h"
#include "audio/GxAudio.h"
#include "base/GxRandom.h"
#include "base/GxText.h"
#include "battle/BattleRules.h"
#include "ext/GxAfter.h"
#include "ext/GxCallLambda.h"
#include "ext/GxLocalize.h"
#include "ext/GxParticleEffects.h"
#include "factory/JumpingText.h"
#include "player/Player.h"
#include "ui/Layout.h"
#include "workers/Worker.h"
#include "workers/WorkerDetails.h"
#include "workers/WorkerManager.h"

#include <algorithm>
#include <cmath>

using BattleRules::effectOf;

namespace {

constexpr int kShakes = 4;
// Lies above kShakes, so that testCapture ends in success at the first test.
constexpr int kStepOfCertainCatch = 5;
constexpr std::size_t kDrawRange = 65535;

/// The ball with the monster inside, which calls him into a later battle. It takes over the ball's consequence.
RHDict makeAllyRelic(const RHDict& ball, const Worker& monster) {
    const RHDict record = monster.getWorkerData();
    const RHDict relic = RHDict::create();
    relic.copyKeysFromDict({"itemSprite", "displayConsequence", "scale", "consequence"}, ball);
    effectOf(relic).setDictionary("workerData", record);
    effectOf(relic).setString("specialTrigger", "useAlly");
    relic.setString("effectString",
                    gxFormatText(GxLocalize("lbl_battle_effect_string"), WorkerManager::computeWfForWorker(&monster)));
    // Levels are stored from 0 and shown from 1.
    relic.setString("itemName", gxFormatText(GxLocalize("lbl_battle_item_name"), record.getString("name"),
                                             monster.getCurLevel() + 1));
    return relic;
}

} // namespace

void Battle::tryToCaptureWorker(Worker* monster, const RHDict& ball) {
    hideInterface();
    captureItem_ = ball.copy();
    captureTarget_ = monster;
    captureStep_ = 0;
    GxSprite* body = monster->getWorkerSprite();
    // Has to be read before the body shrinks to nothing below; captureFail restores this value.
    captureTargetScale_ = body->getScaleX();
    launch(Player::get()->getOnlineSprite(ball.getString("itemSprite")), ball,
           getWorkerBattlePositionForTeam(kTeamA) - GxPoint(200, 0), monster->getPosition(), monster->getZOrder() + 10,
           GxCallFunc::create(this, &Battle::testCapture));
    gxAfter(body, 1.2f, [body] { body->setScale(0); });
}

void Battle::testCapture() {
    ++captureStep_;
    if (!stepCaptureIsOkay())
        return captureFail();
    GxSprite* ball = thrownItemSprite_;
    Player::get()->shakeSprite(ball, 2, {kShakes - captureStep_, gxRandomBelow(4)}, 0.2f);
    if (captureStep_ >= kShakes)
        return captureSuccess();
    // Each pulse is weaker than the last: the ball swells to 1.3, 1.2 and 1.1 times its size after
    // the first three tests. The fourth ends in captureSuccess and has none.
    ball->runAction(GxSequence::create({GxScaleBy::create(0.1f, 1.4f - 0.1f * static_cast<float>(captureStep_)),
                                        GxScaleTo::create(0.1f, ball->getScale()), GxCallLambda::create([] {
                                            GxAudio::get()->playEffect("0051_liquid_shake.mp3");
                                        }),
                                        GxDelay::create(1.2f), GxCallFunc::create(this, &Battle::testCapture)}));
}

// Makes one draw of the four. If the threshold is a sixteenth of kCertainCatch, the fourth root is
// 0.5 and the bound 32767.5, so a single test holds about half the time and all four about once in
// sixteen. At kCertainCatch or more the bound is at least 65535, which no draw exceeds.
bool Battle::stepCaptureIsOkay() {
    const float threshold =
        BattleRules::catchThreshold(static_cast<float>(WorkerManager::computeWfForWorker(captureTarget_)),
                                    static_cast<float>(captureTarget_->getCurStamina()), captureTarget_->getStamina(),
                                    static_cast<float>(effectOf(captureItem_).getDouble("value")));
    if (threshold >= BattleRules::kCertainCatch)
        captureStep_ = kStepOfCertainCatch;
    // The fourth root, since all four shakes must hold.
    const float bound = kDrawRange * std::sqrt(std::sqrt(threshold / BattleRules::kCertainCatch));
    gxLog("b=%f", bound);
    return !(static_cast<float>(gxRandomBelow(kDrawRange)) > bound);
}

void Battle::captureSuccess() {
    GxSprite* ball = thrownItemSprite_;
    Worker* monster = captureTarget_;
    Player::get()->makeRayOfLight2ForSprite(ball);
    addAt(ball, GxParticleExplosionStars::create(40), centered()).scale(3);
    // He is about to leave the team, so he can't remain the chosen target.
    if (monster == selectedTarget_)
        dropTarget();
    GxSpriteExt::makeSpriteBlink(ball, kGxBlack, kGxWhite, 2, 0.1f);
    battleNode_->addChild(JumpingText::createWithText(GxLocalize("lbl_battle_jump_captured"), "", ball->getPosition()));
    GxAudio::get()->playEffect("0024_item_collected_09.mp3");

    // The monster must be in team B here, as erasing the end of a vector is undefined.
    teamB_.erase(std::find_if(teamB_.begin(), teamB_.end(), [&](const Worker* member) { return member == monster; }));
    // Catching the last one standing wins the wave just as killing him does, so the reward is
    // considered here, after he has left the team.
    if (BattleRules::livingOf(teamB_).empty())
        oweReward();
    // A permanent catch joins the workers for good; any other becomes a relic that calls him as an
    // ally. captureItem_ is read before it is given away.
    if (effectOf(captureItem_).getInt("permanent") != 0)
        WorkerManager::get()->addWorkerByData(monster->getWorkerData(), /*reveal*/ false);
    else
        WorkerManager::get()->addRelicToRelicPool(makeAllyRelic(std::exchange(captureItem_, RHDict()), *monster));
    Player::get()->setShallSaveWorkerData(true);
    // Made invisible but not removed, since showCapturedDetail still needs him three seconds
    // later: two of waiting and one of the ball's flight.
    monster->setScale(0);

    ball->runAction(
        GxSequence::create({GxDelay::create(2), GxEase::exponentialIn(GxMoveBy::create(1, {0, 400})),
                            GxRemoveSelf::create(), GxCallFunc::create(this, &Battle::showCapturedDetail)}));
    updateLifeBar();
}

void Battle::showCapturedDetail() {
    thrownItemSprite_ = nullptr;
    Worker* monster = std::exchange(captureTarget_, nullptr);
    // The page is made from the living monster, so killWorker comes last. Without a page the
    // battle goes on directly through refresh.
    WorkerDetails* details = WorkerDetails::create(monster);
    if (!details)
        return refresh();
    details->setSenderAs(this);
    details->hideButton();
    Player::get()->addPopupWindow(details, 0);
    Player::get()->makeRayOfLight2ForSprite(details->getWorkerSprite());
    monster->killWorker();
}

void Battle::captureFail() {
    // Both members are cleared at once, while the ball itself hops and fades for another second
    // before the monsters attack.
    GxSprite* ball = std::exchange(thrownItemSprite_, nullptr);
    std::exchange(captureTarget_, nullptr)->getWorkerSprite()->setScale(captureTargetScale_);
    ball->runAction(GxRotateBy::create(0.2f, 480));
    ball->runAction(
        GxSequence::create({GxJumpBy::create(0.5f, {60, 0}, 50, 2), GxFadeOut::create(0.5f), GxRemoveSelf::create(),
                            GxCallFunc::create(this, &Battle::startAttackOnPlayer)}));
    battleNode_->addChild(
        JumpingText::createWithText(GxLocalize("lbl_battle_jump_capture_fail"), "", ball->getPosition()));
    GxAudio::get()->playEffect("loseSound.mp3");
}
