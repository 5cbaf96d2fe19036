/*
 * Handles customers that react to a touch: the wanted one, who pays a reward when caught, and
 * zombies, which are shot. A touch is accepted in onTouchBegan and acted on in onTouchEnded, which
 * leads either to getCaught or, through the button animation, to validateKillZombie. That method
 * marks the zombie dead, breaks the figure apart, hands out quest loot or coins and schedules the
 * removal of the body. The flag dead_ ties these steps together: it blocks further touches, a
 * second kill and the walk away when zombie mode ends.
 */
#include "customers/Customer.h"

#include "actions/GxActions.h"
#include "audio/GxAudio.h"
#include "base/GxRandom.h"
#include "base/GxText.h"
#include "customers/CustomerManager.h"
#include "customers/customerDetails.h"
#include "events/EventManager.h"
#include "ext/GxLocalize.h"
#include "ext/GxParticleEffects.h"
#include "ext/GxSpriteExt.h"
#include "factory/JumpingText.h"
#include "player/Player.h"
#include "quests/QuestManager.h"
#include "services/CashReport.h"
#include "ui/GuiInfo.h"

#include <algorithm>

namespace {

constexpr int kWantedReward = 1;
constexpr float kCorpseSeconds = 3;
constexpr int kMostLootsOfAZombie = 100;

// True when the random fraction is above one half: 0.6 gives 6 > 5, while exactly 0.5 gives false.
bool flipCoin() {
    return 10 * gxRandomFraction() > 5;
}

GxNode* makeBrainBurst() {
    constexpr GxColor4F kCyan{0, 1, 1, 1};
    GxParticleSystem* burst = GxParticleExplosionStars::create(10);
    burst->setPicture("smileyBrain.png");
    burst->setBlendAdditive(false);
    // Start and end colour are the same, so the particles do not change hue while they fly.
    burst->settings().startColor.value = kCyan;
    burst->settings().endColor.value = kCyan;
    return burst;
}

// The cast cuts off the fraction of the jump count. With leastJumps 1 and a random 0.9, 3 * 0.9 +
// 1 = 3.7 becomes 3 jumps; with leastJumps 0 the same draw gives 2.
GxAction* tumble(float reach, float height, int leastJumps) {
    const GxPoint way{gxRandomAround(reach), 0};
    const float ownHeight = height * gxRandomFraction();
    return GxJumpBy::create(0.3f, way, ownHeight, static_cast<int>(3 * gxRandomFraction() + leastJumps));
}

} // namespace

bool Customer::onTouchBegan(const GxTouch& touch) {
    return (isZombie_ || isFindMe_) && !dead_ && !mustNotBeClicked_ && getParent() && GuiInfo::isOnGuiLevel(0) &&
           GxSpriteExt::doStandardCheck(visual_, touch);
}

void Customer::onTouchEnded(const GxTouch& touch) {
    // Tested again because the customer may have left its parent, or the finger moved off the
    // figure, since the touch began.
    if (!getParent() || !GxSpriteExt::doStandardCheck(visual_, touch))
        return;
    // Being wanted takes precedence: a customer with both flags is caught, not shot.
    if (isFindMe_)
        return getCaught();
    GxAudio::get()->playEffect("shotGunSound.mp3");
    Player::get()->shakeCamera();
    GxSpriteExt::validateButton(visual_, this, &Customer::validateKillZombie, 0.1f, 1.1f);
}

void Customer::validateDisplayDetails() {
    Player::get()->addPopupWindow(customerDetails::createForCustomer(this), 0);
}

// The wanted customer

void Customer::setAsFindMeCustomer(bool paysCash) {
    isFindMe_ = true;
    paysCash_ = paysCash;
}

// The place is worked out and both texts are added to the parent, not to the customer, so that
// they stay visible after eraseObject, which has to come last.
void Customer::getCaught() {
    GxAudio::get()->playEffect("retroXpSound.mp3");
    const GxPoint place = getPosition() + GxPoint{visual_->getBoundingBox().size.width / 2, 0};
    getParent()->addChild(JumpingText::createWithText(GxLocalize("msg_customer_busted"), "", place + GxPoint{0, 20}));
    getParent()->addChild(JumpingText::createWithText(gxFormat("+%i", kWantedReward),
                                                      paysCash_ ? "cashSymbol.png" : "donutSymbol.png", place));
    if (paysCash_) {
        Player::get()->addCash(kWantedReward);
        reportCashGain(kWantedReward, "find customer reward");
    } else {
        Player::get()->addFreeDonuts(kWantedReward);
    }
    eraseObject();
}

// Zombies

void Customer::validateKillZombie() {
    // Several taps can each start the button animation before the first kill arrives. Setting
    // dead_ before all else makes the shot count and the reward happen once.
    if (dead_)
        return;
    dead_ = true;
    dropEverything();
    EventManager::get()->addZombieShot();
    fallApart();
    // The coin is flipped only when no quest loot fell, so a zombie never gives both. The draw
    // below 10 is 0 to 9, which makes 1 to 10 coins.
    if (!dropQuestLoot() && flipCoin()) {
        const int coins = static_cast<int>(gxRandomBelow(10)) + 1;
        Player::get()->addCoins(coins);
        addChild(JumpingText::createWithText(gxFormatText("+%'i", coins), "coinSymbol.png", {0, 0}));
        GxAudio::get()->playEffect("xpcollectsound.mp3");
    }
    scheduleOnce(&Customer::killNow, kCorpseSeconds);
    if (isRunning())
        resumeSchedulerAndActions(); // It may have stopped to groan.
}

// One leg is thrown each time with at least one jump, the other in about half of the cases. The
// visual's running actions are stopped first, as they would otherwise move it along with the
// tumble.
void Customer::fallApart() {
    addChild(makeBrainBurst());
    throwLeg(leg1_, 1);
    visual_->stopAllActions();
    visual_->runAction(tumble(20, 60, 1));
    visual_->runAction(GxRotateBy::create(0.2f, gxRandomAround(1000)));
    if (flipCoin())
        throwLeg(leg2_, 0);
}

void Customer::throwLeg(const Leg& leg, int leastJumps) {
    // Keeps a reference while the leg has no parent; without it the removal could free the sprite
    // before addChild takes it. Passing false leaves its actions in place.
    const GxPointer<GxSprite> sprite = static_cast<GxSprite*>(leg.sprite);
    sprite->removeFromParentAndCleanup(false);
    addChild(sprite);
    sprite->runAction(tumble(40, 30, leastJumps));
    // A fraction of 0.5 turns the leg by 720 degrees, two full turns, in 0.4 seconds.
    sprite->runAction(GxRotateBy::create(0.4f, gxRandomFraction() * 1440));
}

// Returns true once the quest has loot to offer, even if "zombieLootNumber" is zero or less and
// the loop does not run. The number defaults to 1 and is capped, so 250 gives 100 rounds.
bool Customer::dropQuestLoot() {
    const RHDict quest = QuestManager::get()->questIsActive() ? QuestManager::get()->getCurrentQuestData() : nullptr;
    GxArray* loots = quest.getArray("zombieLoot");
    if (loots->isEmpty() || !getParent())
        return false;
    gxLog("ZOMBIE LOOT");
    // With the parent at (200, 100) and the customer at (400, 80) this gives x = 100 + 200 - 300 =
    // 0 and y = 50 + 20 = 70.
    const GxPoint place = getParent()->getPosition() / 2 + GxPoint{getPosition().x / 2 - 300, getPosition().y / 4};
    for (int left = std::min(quest.getInt("zombieLootNumber", 1), kMostLootsOfAZombie); left > 0; --left)
        EventManager::get()->makeRandomLootsAppear(loots, place, nullptr);
    return true;
}

void Customer::destroyIfZombieModeEnded() {
    // A dead zombie is left alone, since killNow is already scheduled to remove it.
    if (CustomerManager::get()->zombieOn() || dead_)
        return;
    unschedule(&Customer::destroyIfZombieModeEnded);
    exitArea();
}
