/*
 * Plays one visit of the spy, from the moment he steps out behind a front room until he removes
 * himself. The visit is a chain of actions on picture_, and callbacks inside those actions start
 * the next stage. Left alone, he takes his picture after nine seconds and walks back. A tap while
 * isCatchable_ is set breaks off that chain and starts another, in which he falls and a reward
 * appears. Both chains end in makeDisappear and then eraseObject.
 */
#include "factory/SpyPhotographer.h"

#include "audio/GxAudio.h"
#include "base/GxNumbers.h"
#include "events/EventManager.h"
#include "ext/GxLocalize.h"
#include "ext/GxParticleEffects.h"
#include "factory/FrontRoom.h"
#include "factory/JumpingIcon.h"
#include "factory/JumpingText.h"
#include "graphics/GxLayerColor.h"
#include "player/Player.h"
#include "products/CarMotion.h"
#include "quests/QuestManager.h"
#include "ui/Flourishes.h"
#include "ui/Layout.h"
#include "workers/WorkerDog.h"

using namespace CarMotion;

namespace {

constexpr int kTouchPriority = 1;
constexpr int kRewardIcons = 3;
/// An icon is worth anything up to this, for each of the player's levels.
constexpr float kMostRewardPerLevel = 12.5f;

// A node without a parent has no space to convert from, so its own position counts as the world
// position.
GxPoint worldPositionOf(const GxNode* node) {
    return node->getParent() ? node->getParent()->convertToWorldSpace(node->getPosition()) : node->getPosition();
}

} // namespace

SpyPhotographer* SpyPhotographer::create(int frontRoomIndex) {
    return gxCreate<SpyPhotographer>(frontRoomIndex);
}

// Touches are not swallowed, so a tap on the spy stays available to other handlers.
SpyPhotographer::SpyPhotographer() : touches_(this, kTouchPriority, /*swallows*/ false) {}

bool SpyPhotographer::init(int frontRoomIndex) {
    setVertexZ(-22.5f);
    return beginVisit(frontRoomIndex);
}

bool SpyPhotographer::beginVisit(int frontRoomIndex) {
    const Player* player = Player::get();
    const FrontRoom* room = player->getFrontRoomAtIndex(frontRoomIndex);
    // This check comes before he is added to anything, so a failed visit leaves no node and no
    // touch handler behind.
    if (!room || !room->getRoom())
        return false;
    const GxSize size = room->getRoom()->getTextureRect().size;
    const float left = player->getFrontRoomAtIndex(0)->getRoom()->getPosition().x;
    const float bottom = room->getParent() ? room->getParent()->getPosition().y : 0;
    // Each room index moves him on by twice the picture's width: with left at 10, a width of 100
    // and index 2 he stands at x = 410.
    addAt(player->getFrontRoomNode(), this, {left + 2 * frontRoomIndex * size.width, bottom + 0.75f * size.height})
        .z(15)
        .scale(2);
    picture_ = addSprite(this, "spyPhotographer.png", {0, 0});

    isCatchable_ = true;
    makeAppear();
    touches_.capture();
    return true;
}

void SpyPhotographer::makeAppear() {
    // The moves and the pause add up to 3 + 1 + 2 + 3 = 9 seconds before the picture is taken.
    // isHurt stops this whole sequence, so a spy caught earlier takes none.
    picture_->runAction(GxSequence::create({GxEase::inOut(GxMoveTo::create(3, {10, 0}), 2), GxMoveTo::create(1, {5, 0}),
                                            GxMoveTo::create(2, {20, 0}), GxDelay::create(3),
                                            GxCallFunc::create(this, &SpyPhotographer::takePicture),
                                            GxCallFunc::create(this, &SpyPhotographer::makeDisappear)}));
    callDog();
}

void SpyPhotographer::callDog() {
    if (auto* dog = Player::get()->getWorkerDogPool()->at<WorkerDog>(0)) {
        // Both positions are in world space, since the two nodes may have different parents. The
        // dog gets half the way across but the full height: a spy 200 to the right and 30 up gives
        // {100, 30}.
        const GxPoint way = worldPositionOf(this) - worldPositionOf(dog);
        dog->sniffAtPosition({way.x / 2, way.y});
    }
}

void SpyPhotographer::takePicture() {
    GxAudio::get()->playEffect("cameraFlash.mp3");
    GxLayerColor* flash = GxLayerColor::create({255, 255, 255, 255});
    // The flash is over after half a second. The spy needs longer than that to leave, so he is
    // still there to receive the callback.
    flash->runAction(GxSequence::create(
        {GxFadeIn::create(0.1f), GxFadeOut::create(0.4f), GxCallFunc::create(this, &SpyPhotographer::removeFlash)}));
    Player::get()->addPopupWindow(flash, 0);

    GxParticleSystem* sparkles = addAt(this, GxParticleSparkles::createWithTotalParticles(45), {40, 20}).z(1000);
    sparkles->settings().source.value = {0, 0};
    sparkles->setBlendAdditive(true);
    picture_->runAction(GxRepeat::create(thereAndBack(GxMoveBy::create(0.2f, {0, 10})), 3));
}

void SpyPhotographer::removeFlash(GxNode* flash) {
    flash->removeFromParent();
}

void SpyPhotographer::makeDisappear() {
    // A caught spy has already jumped down out of his place, so only the fade is left for him.
    // Otherwise he walks back first, and can still be caught on the way.
    GxAction* retreat = isCatchable_ ? GxEase::inOut(GxMoveTo::create(1.3f, {0, 0}), 2) : nullptr;
    picture_->runAction(
        GxSequence::create({retreat, GxFadeOut::create(1), GxCallFunc::create(this, &SpyPhotographer::eraseObject)}));
}

void SpyPhotographer::eraseObject() {
    touches_.release();
    removeFromParent();
}

bool SpyPhotographer::canBeCaughtBy(const GxTouch& touch) const {
    // Asked at both ends of a tap, because he may have been caught or have left between press and
    // release.
    return isCatchable_ && isRunning() && GxSpriteExt::doStandardCheck(picture_, touch);
}

bool SpyPhotographer::onTouchBegan(const GxTouch& touch) {
    return canBeCaughtBy(touch);
}

void SpyPhotographer::onTouchEnded(const GxTouch& touch) {
    if (canBeCaughtBy(touch))
        isHurt();
}

void SpyPhotographer::isHurt() {
    // Cleared first, so that a second tap during the fall cannot bring a second reward.
    isCatchable_ = false;
    GxAudio::get()->playEffect("punchSound.mp3");
    picture_->stopAllActions();
    // The two sequences run side by side. The reward comes after 0.5 seconds, while the fall takes
    // more than a second before makeDisappear, so he still exists when spawnReward needs his
    // position.
    picture_->runAction(
        GxSequence::create({GxTintTo::create(0.1f, {255, 20, 20}), GxTintTo::create(0.1f, kGxWhite),
                            GxDelay::create(0.3f), GxCallFunc::create(this, &SpyPhotographer::spawnReward)}));
    picture_->runAction(GxSequence::create(
        {GxMoveTo::create(0.1f, {20, 0}), thereAndBack(GxMoveBy::create(0.1f, {0, -5})),
         GxJumpBy::create(1, {20, -90}, -90, 1), GxCallFunc::create(this, &SpyPhotographer::makeDisappear)}));
    Player::get()->shakeCamera();
    seeStars(picture_);

    // The text hangs two levels above him, so it is not removed along with him.
    if (GxNode* camera = getParent()->getParent()) {
        JumpingText* text = JumpingText::createWithText(GxLocalize("msg_spy_caught"), "", getPosition());
        addAt(camera, text, {30, 0}).z(10000);
    }
}

void SpyPhotographer::spawnReward() {
    const Player* player = Player::get();
    // The floor is drawn at twice the size, and begins further right.
    const auto pickPlace = [this] { return getPosition() / 2 + GxPoint(scatter(25) - 300, scatter(4) - 100); };

    const RHDict quest = QuestManager::get()->questIsActive() ? QuestManager::get()->getCurrentQuestData() : nullptr;
    // Quest loot replaces the icons. A "spyLootNumber" of zero or less therefore gives nothing at
    // all.
    if (GxArray* loot = quest.getArray("spyLoot"); !loot->isEmpty()) {
        for (int left = quest.getInt("spyLootNumber", 1); left > 0; --left)
            EventManager::get()->makeRandomLootsAppear(loot, pickPlace(), nullptr);
        return;
    }
    for (int icon = 0; icon < kRewardIcons; ++icon) {
        const int kind = gxRandomFraction() < 0.5f ? JumpingIcon::kCoins : JumpingIcon::kXp;
        // At level 8 a fraction of 0.5 gives 12.5 * 0.5 * 8 = 50, and no icon is worth more than
        // 100.
        const int amount = gxSaturatedInt(kMostRewardPerLevel * gxRandomFraction() * player->getGeneralPlayerLevel());
        JumpingIcon::create(player->getWorldNode(), pickPlace(), kind, amount);
    }
}
