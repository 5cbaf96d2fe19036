/*
 * Ends a chest, either opened or failed. Both ways pass through finish, which lets only the first
 * caller go on and stops everything that was running. An opened chest then gives its guaranteed
 * loot at once and its random items one by one, counting them down in chestData_. In both cases
 * fadeAway leads to eraseObject, which takes the chest off the player's list and out of the scene.
 */
#include "factory/TreasureChest.h"

#include "actions/GxActions.h"
#include "audio/GxAudio.h"
#include "base/GxRandom.h"
#include "base/GxText.h"
#include "events/EventManager.h"
#include "ext/GxForeach.h"
#include "ext/GxParticleEffects.h"
#include "factory/JumpingIcon.h"
#include "player/Player.h"
#include "services/GameManager.h"
#include "store/finishNowLayer.h"
#include "ui/Layout.h"

#include <algorithm>

namespace {

constexpr float kSecondsPerDrop = 0.25f;

} // namespace

bool TreasureChest::finish() {
    // Sets the flag and tests its old value in one step, so a second ending finds it true and
    // leaves.
    if (std::exchange(finished_, true))
        return false;
    active_ = false;
    // This drops every scheduled call, so the loot sequence may only be scheduled after finish.
    unscheduleAllSelectors();
    Player::get()->makeWorkerFinishWorkingOnId(this);
    Player::get()->setShallSaveBrandData(true);
    if (countdown_)
        countdown_->removeFromParent();
    if (bar_)
        bar_->removeFromParent();
    if (finishNowPopup_)
        finishNowPopup_->withdrawOffer();
    return true;
}

void TreasureChest::openSucceed() {
    if (!finish())
        return;
    gxLog("CHEST OPEN SUCCEED");
    // Marked before the first item falls, so that a game closed in between resumes the giving
    // instead of the waiting.
    chestData_.setBool(kOpenKey, true);
    Player::get()->makeRayOfLight2ForSprite(picture_);
    Player::get()->makeRotatingStarsForSprite(picture_);
    addAt(picture_, GxParticleExplosionStars::create(40), {0, 0}).scale(2);
    GxSpriteExt::flash(picture_);
    startLootSequence();
    GameManager::get()->logGameEvent("CHESTSUCCESS");
}

void TreasureChest::startLootSequence() {
    const int drops = std::max(chestData_.getInt("nbOfItems"), 0);
    // The repeat count leaves out the first call. Four items repeat 3 times and fall at 0.25, 0.5,
    // 0.75 and 1 second, and the fade starts after 4 * 0.25 = 1 second.
    if (drops > 0)
        schedule(&TreasureChest::updateLootSequence, kSecondsPerDrop, drops - 1);
    fadeAway(drops * kSecondsPerDrop);
    GxAudio::get()->playEffect("frenchHorn.mp3");
    for (GxDictionary* loot : GxForeach<GxDictionary>(chestData_.getArray("guaranteedLoot"))) {
        if (!EventManager::get()->isDataForCurrentUser(loot))
            continue;
        const GxPoint place = getPosition() + GxPoint{gxRandomAround(50), 30};
        if (auto* treasure = dynamic_cast<JumpingIcon*>(EventManager::get()->makeLootAppear(loot, place, nullptr)))
            treasure->comeByItself();
    }
    // Removed once given, or a resumed chest would give it again.
    chestData_.removeKeys({"guaranteedLoot"});
}

void TreasureChest::updateLootSequence() {
    const GxPoint place = getPosition() + GxPoint{gxRandomAround(100), 30 * gxRandomFraction()};
    EventManager::get()->makeRandomLootsAppear(chestData_.getArray("chestLoot"), place, nullptr);
    // Counted after each drop, so a save in between holds just what is still owed.
    chestData_.setInt("nbOfItems", chestData_.getInt("nbOfItems") - 1);
    Player::get()->setShallSaveBrandData(true);
}

void TreasureChest::openFail() {
    if (!finish())
        return;
    gxLog("open Fail");
    fadeAway(0);
    // Reports whole tenths: a share of 0.37 becomes FAILAT3.
    GameManager::get()->logGameEvent("CHESTFAIL",
                                     {{"PERCENTAGE", gxFormat("FAILAT%i", static_cast<int>(10 * getShareDone()))}});
}

void TreasureChest::fadeAway(float delay) {
    picture_->runAction(GxSequence::create(
        {GxDelay::create(delay), GxFadeOut::create(1), GxCallFunc::create(this, &TreasureChest::eraseObject)}));
}

void TreasureChest::eraseObject() {
    Player::get()->removeChest(this);
    removeFromParent();
}

void TreasureChest::cleanup() {
    touchCapture_.release();
    RewardObjectInterface::cleanup();
}
