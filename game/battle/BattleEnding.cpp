/*
 * Carries a battle from the fall of a team to its last page. After a loss the player is offered a
 * revival, which leads back into the fight through restoreTeamLife; otherwise drawYouLose leads to
 * the losing page or out of the battle. After a win the reward is delivered first, and the chest
 * scene and the win page only show it. The number of paid revivals lives in the event variables
 * and so outlasts this battle, while deathCount_, revivals_ and revivalsPaidBefore_ do the
 * counting within it.
 */
#include "battle/Battle.h"

#include "actions/GxActions.h"
#include "audio/GxAudio.h"
#include "base/GxNumbers.h"
#include "base/GxRandom.h"
#include "base/GxText.h"
#include "battle/BattleRules.h"
#include "events/EventManager.h"
#include "events/OnlineEventWindow.h"
#include "events/Rewards.h"
#include "ext/GxAfter.h"
#include "ext/GxLocalize.h"
#include "ext/GxParticleEffects.h"
#include "player/DeferredSave.h"
#include "player/Player.h"
#include "racing/SimpleCar.h"
#include "services/GameManager.h"
#include "storage/DiskDataManager.h"
#include "ui/EventPrompt.h"
#include "ui/Layout.h"
#include "ui/Palette.h"
#include "workers/Worker.h"

namespace {

constexpr const char* kHealingSound = "0013_collectable_10.mp3";
constexpr const char* kWinPage = "winMessageToDisplay";
constexpr const char* kPaidRevivalsKey = "paidRevivals";

// savePaidRevivals writes through the dictionary returned here, so it must remain the event's own
// variables and not become a copy.
RHDict dungeonVariables() {
    return EventManager::get()->getVariableForEventIdentifier("dungeonMenu");
}

void addSparkles(GxNode* parent, int count, Place place, float scale, GxColor4F color) {
    if (GxParticleSystem* sparkles = addAt(parent, GxParticleSparklesTrail::create(count), place).scale(scale))
        sparkles->settings().startColor.value = color;
}

void heal(Worker* fighter) {
    fighter->makeWorkerEat();
    addSparkles(fighter, 100, fighter->getWorkerSprite()->getContentSize().center(), 3, {1, 0, 0.6f, 1});
}

void celebrate(Worker* fighter) {
    fighter->runAction(GxSequence::create({GxMoveBy::create(0.6f, {100 + gxRandomBelow(40), 0}),
                                           GxCallFunc::create(fighter, &Worker::raiseHand),
                                           GxJumpBy::create(3, {0, 0}, static_cast<float>(gxRandomBelow(100)), 4)}));
    fighter->setRunningForLength(1);
}

} // namespace

// Null means that battleDic_ has no such page; the callers then fall back to a popup or leave the
// battle.
OnlineEventWindow* Battle::displayPage(const char* key) {
    return battleDic_.hasObject(key) ? EventManager::get()->displayCustomEventByName(key, battleDic_, "body") : nullptr;
}

// Losing

void Battle::loseBattle() {
    battleOver_ = true;
    useUpRevivals();
    saveAfterThisAction();
    stopAllActions();
    cameraNode_->stopAllActions();
    // A shake stopped halfway would leave the camera off its place.
    cameraNode_->setPosition({0, 0});
    gxAfter(this, 2, &Battle::drawRestoreLife);
}

void Battle::drawRestoreLife() {
    drawCurrentProgress();
    // Counted before the offer appears, because the price depends on this number.
    ++deathCount_;
    if (OnlineEventWindow* offer = displayPage("messageToRestore"))
        offer->hideCloseButton();
    else
        Player::get()->addPopupWindow(EventPrompt::createForBattleRestoreLife(), 0);
}

// With one revival carried over, the first death is free and the second has to be paid.
bool Battle::isRevivalPaid() const {
    return deathCount_ <= revivalsPaidBefore_;
}

// The price rises with each death: at a death cost of 50 the third one asks 150. Multiplying as
// double keeps a huge product from overflowing before it is cut to the range of int.
int Battle::getRespawnCost() const {
    return isRevivalPaid() ? 0 : gxSaturatedInt(static_cast<double>(Player::get()->getDeathCost()) * deathCount_);
}

void Battle::payToReliveTeam() {
    // Has to precede the save, as countRevivalsLeft subtracts it. The added 1 is the revival just
    // bought, kept until the team falls again: with none carried over, 1 is stored now and
    // useUpRevivals puts back 0.
    revivals_ = deathCount_;
    savePaidRevivals(countRevivalsLeft() + 1);
    restoreTeamLife();
}

void Battle::loadPaidRevivals() {
    revivalsPaidBefore_ = dungeonVariables().getInt(kPaidRevivalsKey);
}

int Battle::countRevivalsLeft() const {
    return std::max(revivalsPaidBefore_ - revivals_, 0);
}

/// When the team falls again, and however the battle ends. Only whoever is thrown out while the revived team still
/// stands has the last one in his next battle.
void Battle::useUpRevivals() {
    savePaidRevivals(countRevivalsLeft());
}

void Battle::savePaidRevivals(int count) {
    dungeonVariables().setInt(kPaidRevivalsKey, count);
    Player::get()->setShallSaveEventData(true);
}

void Battle::restoreTeamLife() {
    battleOver_ = false;
    GxAudio::get()->playEffect(kHealingSound);
    // One past the last fighter, with the turn marked as the other team's. The scheduled
    // unHideInterface gives it back to teamA_ two seconds later.
    lastAttackingWorkerIndex_ = teamA_.size();
    currentAttackingTeam_ = &teamB_;
    isTeamAAttacking_ = false;
    totalLifeA_ = 0;
    for (Worker* fighter : teamA_) {
        heal(fighter);
        // Added up after healing, so the total matches the restored stamina and the bar is full
        // again.
        totalLifeA_ += fighter->getStamina();
    }
    scheduleOnce(&Battle::unHideInterface, 2);
    updateLifeBar();
}

// The fallen stay down and totalLifeA_ is kept, so the bar can stay short of full.
void Battle::restoreAliveTeamLife() {
    GxAudio::get()->playEffect(kHealingSound);
    for (Worker* fighter : BattleRules::livingOf(teamA_)) {
        heal(fighter);
        GxSpriteExt::makeSpriteBlink(fighter->getWorkerSprite(), kBrightGreen, kGxWhite, 2, 0.1f);
    }
    updateLifeBar();
}

void Battle::drawYouLose() {
    // loseBattle may have done this already. Repeating it does no harm, since the count is worked
    // out anew and not lowered step by step.
    useUpRevivals();
    if (battleDic_.hasObject("dungeonID")) {
        GameManager::get()->logGameEvent("DUNGEON_LOOSE",
                                         {{"dungeonID", gxFormat("%s_%i_%i", battleDic_.getString("dungeonID").c_str(),
                                                                 currentWave_, getStarCount())}});
    }
    dropBanner(GxLocalize("lbl_battle_wave_almost_there"), {400, 100}, 36, &Battle::displayLoseMessage);
}

void Battle::displayLoseMessage() {
    if (!displayPage("loseMessageToDisplay"))
        exitMenu();
}

// Winning

void Battle::winBattle() {
    battleOver_ = true;
    // Delivered before the pause and the chest scene, so the reward does not depend on the player
    // staying for them.
    oweReward();
    GxAudio::get()->playEffect("victoryFXA.mp3");
    gxAfter(this, 2, &Battle::loadNextWave);
}

void Battle::oweReward() {
    // Waves count from zero: of 5 waves, the one numbered 4 gets past this test. awaitsWinPage_
    // prevents a second delivery while the page is still to come.
    if (awaitsWinPage_ || currentWave_ + 1 < getWaveCount() || !battleDic_.hasObject(kWinPage))
        return;
    awaitsWinPage_ = true;
    // A copy, so that the entries set below do not end up in battleDic_.
    const RHDict event = battleDic_.getDictionaryEx(kWinPage).copy();
    event.setString("name", "Victory!");
    event.setString(GxLocalizedKey("name"), "title_dungeon_won");
    event.setBool("forceOpen", true);
    reward_ = Rewards::deliver("dungeonReward", event);
    useUpRevivals();
    saveAfterThisAction();
}

void Battle::drawRewardScene() {
    // Must happen before teamB_ is dismissed, or selectedTarget_ would still point at a monster
    // that is gone.
    dropTarget();
    hideInterface();
    dismiss(teamB_);
    discard(carB_);
    GxAudio::get()->playMusic("442728_ScifiAudioLogoIdent08ShinyRevealingGlossy.mp3");
    dropChest();
    for (Worker* fighter : BattleRules::livingOf(teamA_))
        celebrate(fighter);
    schedule(&Battle::callExplosionStars, 0.5f, /*repeat*/ 4, /*delay*/ 1);
    gxAfter(this, 4, &Battle::displayWinMessage);
}

void Battle::dropChest() {
    DiskDataManager::addSpriteFramesWithEncryptedFile("robotSpriteZwoptex.plist");
    const GxPoint place{384, winSize_.height / 2 - 20};
    GxSprite* chest = addSprite(battleNode_, "chest3.png", place + GxPoint(0, 500))
                          .z(100)
                          .run(GxEase::exponentialOut(GxMoveTo::create(3, place)));
    addSprite(battleNode_, "robotShadow.png", place - GxPoint(0, chest->getContentSize().height / 2))
        .opacity(100)
        .scale(1.5f);
    addSparkles(chest, 200, centered(), 4, {1, 0, 1, 1});
}

void Battle::callExplosionStars() {
    const auto below = [](float limit) { return gxRandomBelow(static_cast<std::size_t>(limit)); };
    addAt(this, GxParticleExplosionStars::create(30), {below(winSize_.width), below(winSize_.height)}).scale(1);
}

void Battle::displayWinMessage() {
    if (battleDic_.hasObject("dungeonID")) {
        GameManager::get()->logGameEvent(
            "DUNGEON_WIN", {{"dungeonID", gxFormat("%s %i", battleDic_.getString("dungeonID").c_str(), getStarCount())},
                            {"deathCount", std::to_string(deathCount_)}});
    }
    awaitsWinPage_ = false;
    if (GxDictionary* event = EventManager::get()->getEventForIdentifier(reward_)) {
        // displayCustomEventByName looks a page up by key, so the event is wrapped in a dictionary
        // under its own identifier.
        const RHDict source = RHDict::create();
        source.setDictionary(reward_, event);
        EventManager::get()->displayCustomEventByName(reward_, source, "body");
    }
    if (OnlineEventWindow* page = Player::get()->getCurrentOnlineEventWindow())
        page->hideCloseButton();
}
