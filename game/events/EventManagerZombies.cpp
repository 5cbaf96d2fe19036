/*
 * Runs the zombie attacks on the shops, from the moment one falls due to the reward at its end.
 * The nightly check only adds to zombieAttacksOwed_; makeOwedZombieAttack later takes one off and
 * starts it. makeZombieAttack switches the zombie mode on, fills the shops and sets a delayed call
 * to displayZombieIsFinish, which switches the mode off and pays reputation for the zombies shot.
 * Both ends show a banner, and lastBanner keeps a new attack from starting while one is still up.
 */
#include "events/EventManager.h"

#include "audio/GxAudio.h"
#include "base/GxNumbers.h"
#include "base/GxText.h"
#include "brand/ReputationManager.h"
#include "campaigns/CampaignManager.h"
#include "customers/CustomerManager.h"
#include "ext/GxAfter.h"
#include "ext/GxForeach.h"
#include "ext/GxLocalize.h"
#include "factory/MainGameLayer.h"
#include "platform/LiveRecordingService.h"
#include "player/Player.h"
#include "player/PlayerClock.h"
#include "quests/Quest.h"
#include "services/GameManager.h"
#include "shops/CommercialShop.h"
#include "social/RHGameCenterManager.h"
#include "ui/Layout.h"
#include "ui/Palette.h"

namespace {

constexpr double kPlayTimeBeforeZombies = 1000;
constexpr float kSecondsOfAttack = 20;
constexpr int kZombiesPerShop = 6;
// At most 7 shops with 6 zombies each, so 42 zombies in one attack.
constexpr int kMostShopsAttacked = 7;
constexpr double kReputationPerZombie = 1000;

constexpr float kSecondsOfBanner = 3;
constexpr GxColor3B kRed{255, 0, 0};
constexpr GxColor3B kOrange{255, 127, 0};

// A weak reference doesn't keep the banner alive and can be tested after it is gone.
GxWeakRef<GxNode> lastBanner;

void blink(GxNode* label, GxColor3B color) {
    GxSpriteExt::makeSpriteBlink(label, color, kGxWhite, 10, 0.1f);
}

void showBanner(const char* titleKey, GxColor3B color, const std::vector<std::string>& lines) {
    Player& player = *Player::get();
    player.displayMovieMode(kSecondsOfBanner);
    // Movie mode has been started by now; without popups only the banner is left out, and
    // lastBanner stays unchanged.
    if (!player.popupAreOn())
        return;
    GxNode* banner = GxNode::create();
    lastBanner = banner;
    addBand(banner, screenSize(), {12, 20, 40}, ofScreen(0.5f, 0.5f))
        .opacity(165); // The street is too busy to read on.
    HDLabelTTF* title =
        addLabel(banner, GxLocalize(titleKey), 32, ofScreen(0.5f, 0.5f), {320, 96}).color(color).shadow({3, -3}, 255);
    blink(title, color);
    float y = -10;
    for (const std::string& line : lines) {
        blink(addLabel(title, line, 16, ofParent(0.5f, 0) + GxPoint{0, y}).shadow({1, -1}, 255), kOrange);
        y -= 20;
    }
    player.getMainGameLayer()->addPopupWindow(banner, 0);
    // The delay hangs on the banner itself. Once removed it has no parent, which is how the other
    // methods know that it is gone.
    gxAfter(banner, kSecondsOfBanner, [banner] { banner->removeFromParent(); });
}

void spawnZombies() {
    int shopsLeft = kMostShopsAttacked;
    for (CommercialShop* shop : GxForeach<CommercialShop>(Player::get()->getCommercialShopLine())) {
        // Compared before it is lowered: seven shops pass, and the eighth ends the loop.
        if (shopsLeft-- == 0)
            return;
        for (int zombie = 0; zombie < kZombiesPerShop; ++zombie)
            shop->spawnAZombieCustomer();
    }
}

bool doesCampaignCountZombies() {
    const Quest campaign = CampaignManager::get()->getCurrentCampaignDic();
    return campaign.getObjective(0).getType() == OBJECTIVE_TYPE::Zombies;
}

} // namespace

void EventManager::makeZombieAttack() {
    MainGameLayer* factory = Player::get()->getMainGameLayer();
    // During a running attack the call is dropped, not owed.
    if (!factory || CustomerManager::get()->zombieOn())
        return;
    // At midnight one attack follows the other, and the two banners would cover each other.
    if (lastBanner && lastBanner->getParent())
        return oweZombieAttack();
    LiveRecordingService::get()->startReplayRecording();
    GameManager::get()->logGameEvent("BONUSGAME_ZOMBIEATTACK");
    CustomerManager::get()->setZombieMode(true);
    GxAudio::get()->playEffect("zombieSound.mp3");
    showBanner("title_event_zombie_outbreak", kRed, {GxLocalize("lbl_event_shoot_all")});
    gxAfter(factory, kSecondsOfAttack, [this] { displayZombieIsFinish(); });
    // Counts this attack alone and must be 0 before the first zombie can be shot; the reward is
    // worked out from it.
    totalZombieShot_ = 0;
    spawnZombies();
}

bool EventManager::isZombieAttackOn() {
    // The banner counts as part of the attack, so an owed one waits until the closing banner has
    // gone.
    return CustomerManager::get()->zombieOn() || (lastBanner && lastBanner->getParent());
}

void EventManager::makeNightlyZombieAttack(bool isMidnight) {
    Player& player = *Player::get();
    // True only on the first call after midnight has ended, since the exchange gives the previous
    // value. The wish to skip thus lasts through the whole of midnight, however often this is
    // called.
    if (std::exchange(isMidnight_, isMidnight) && !isMidnight)
        player.setSkipNextZombieAttack(false); // This one has been skipped.
    // useToday stands last on purpose of order: if it uses up the day's turn, that happens only
    // when every other condition holds. With an attack still owed, no further one is added.
    if (isMidnight && zombieAttacksOwed_ == 0 && !player.isRunningTutorial() &&
        totalPlayTime_ > kPlayTimeBeforeZombies && !player.isSkipNextZombieAttack() &&
        PlayerClock::get().useToday("zombies"))
        oweZombieAttack(); // A page may be open.
}

void EventManager::oweZombieAttack() {
    ++zombieAttacksOwed_;
    Player::get()->setShallSaveEventData(true);
}

void EventManager::makeOwedZombieAttack() {
    if (zombieAttacksOwed_ == 0 || isZombieAttackOn())
        return;
    // Taken off before the start, because makeZombieAttack may itself owe one again. Each call
    // starts one attack at most, so several owed ones follow one by one.
    --zombieAttacksOwed_;
    Player::get()->setShallSaveEventData(true);
    makeZombieAttack();
}

void EventManager::addZombieShot() {
    ++totalZombieShot_;
    // Stops at the limit instead of overflowing, unlike the count of this attack, which starts at
    // 0 each time.
    lifeTimeZombieShot_ = gxSaturatedSum(lifeTimeZombieShot_, 1);
    CampaignManager::get()->addZombieShot();
}

void EventManager::displayZombieIsFinish() {
    LiveRecordingService::get()->stopReplayRecording();
    CustomerManager::get()->setZombieMode(false);
    GxAudio::get()->playEffect("victoryFXA.mp3");
    RHGameCenterManager::reportScoreForCategory(lifeTimeZombieShot_, "zombieShot_id");

    // 12 zombies give 12000. The product is a double, so it can't overflow before it is limited to
    // the range of int.
    const int reputation = gxSaturatedInt(totalZombieShot_ * kReputationPerZombie);
    ReputationManager::get()->increaseReputation(reputation);
    showBanner("title_event_zombie_cleared", kBrightGreen,
               {GxLocalize("lbl_event_zombie_shot") + std::to_string(totalZombieShot_),
                GxLocalize("lbl_event_reputation") + gxFormatText("+%'i", reputation)});
    if (Player::get()->popupAreOn())
        LiveRecordingService::get()->displaySharingReplayModal();
    // A save is requested here when the first objective of the campaign counts zombies, as
    // addZombieShot passes each hit to the campaign without requesting one.
    if (doesCampaignCountZombies())
        Player::get()->setShallSaveEventData(true);
}
