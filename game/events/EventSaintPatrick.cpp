/*
 * Sends a character across the factory for 1.1 seconds and rewards the player who taps him.
 * Creation attaches the node to the world, starts the run and sets its removal; the touch capture
 * begins and ends with the node's time in the scene. A hit stops the run and plays the press
 * effect, whose callback logs the catch, gives the reward and removes the node.
 */
#include "events/EventSaintPatrick.h"

#include "actions/GxActions.h"
#include "audio/GxAudio.h"
#include "events/EventManager.h"
#include "events/Rewards.h"
#include "ext/GxAfter.h"
#include "ext/GxParticleEffects.h"
#include "player/Player.h"
#include "quests/QuestManager.h"
#include "services/GameManager.h"
#include "social/RHGameCenterManager.h"
#include "ui/Flourishes.h"
#include "ui/Layout.h"
#include "ui/Palette.h"

namespace {

constexpr float kSecondsOfRun = 1.1f;
/// He is fast, and the finger comes late.
constexpr float kReach = 2;
constexpr int kIconsOfCoinShower = 30;

void rewardCatchAt(GxPoint point) {
    const QuestManager& quests = *QuestManager::get();
    // Without an active quest the dictionary is null and its loot counts as empty, so that case
    // and a quest without loot both end in the coin shower.
    const RHDict quest = quests.questIsActive() ? quests.getCurrentQuestData() : nullptr;
    const RHArray loot = quest.getArray("saintPatrickLoot");
    if (loot.count() == 0)
        return Player::get()->startCoinShower(kIconsOfCoinShower);
    Rewards::repeat(quest.getInt("saintPatrickLootNumber", 1),
                    [&] { EventManager::get()->makeRandomLootsAppear(loot, point, nullptr); });
}

} // namespace

bool EventSaintPatrick::init() {
    GxNode* world = Player::get()->getWorldNode();
    // Without a world the node is still created, but it gets no sprite, no run and no timed
    // removal.
    if (!world)
        return true;
    character_ = addSprite(this, "saintPatrickWheeling.png", {0, 0});
    addSprite(character_, "carRay.png", centered())
        .z(-1)
        .rotation(-90)
        .anchor(0.5f, 0)
        .opacity(120)
        .color(kBrightGreen)
        ->setBlendFunc(kGxBlendAdditive);
    addAt(world, this, {0, -30}).z(300).run(GxMoveBy::create(kSecondsOfRun, {500, 0}));
    gxAfter(this, kSecondsOfRun, [this] { removeFromParent(); });
    return true;
}

void EventSaintPatrick::onEnter() {
    GxNode::onEnter();
    touchCapture_.capture();
}

void EventSaintPatrick::onExit() {
    touchCapture_.release();
    GxNode::onExit();
}

bool EventSaintPatrick::onTouchBegan(const GxTouch& touch) {
    // isCaught_ is tested first, so a second tap during the press effect gives no second reward.
    if (!isCaught_ && Player::get()->touchCheckForSprite(character_, touch, kReach)) {
        isCaught_ = true;
        stopAndSparkle();
        // The captured GxPointer keeps the node alive until the callback has run.
        GxSpriteExt::pressButton(character_, [self = GxPointer(this)] { self->validateCatch(); });
    }
    return false;
}

void EventSaintPatrick::stopAndSparkle() {
    GxAudio::get()->playEffect("punchSound.mp3");
    stopAllActions();
    seeStars(character_);
}

void EventSaintPatrick::validateCatch() {
    GameManager::get()->logGameEvent("BONUSGAME_CATCHSAINTPAT");
    RHGameCenterManager::postAchievement("catchSaintPatrick_id", 100);
    rewardCatchAt(getPosition());
    removeFromParent();
}
