/*
 * Handles the touch that picks up a reward icon and pays out what it holds. A tap on a lone icon
 * collects it at once; with others in the factory's pool, the touch pulls them towards this icon
 * and collects them one by one as they arrive. Both ways end in `collectNow`, which works once for
 * an icon: it takes the icon out of the pool and the save, starts the flight and the text, and
 * grants the reward. The icon stays until the flight is over, so it can still catch the second
 * half of a double tap.
 */
#include "factory/JumpingIcon.h"

#include "actions/GxActions.h"
#include "audio/GxAudio.h"
#include "base/GxText.h"
#include "events/EventManager.h"
#include "events/Rewards.h"
#include "ext/GxForeach.h"
#include "ext/GxLocalize.h"
#include "ext/GxParticleEffects.h"
#include "ext/GxSpriteExt.h"
#include "factory/FactoryHud.h"
#include "factory/HUDLayer.h"
#include "factory/JumpingText.h"
#include "platform/AdsService.h"
#include "platform/PlatformInterface.h"
#include "player/Player.h"
#include "products/CarLockManager.h"
#include "products/PartRenderer.h"
#include "scene/GxTouchDispatcher.h"
#include "services/CashReport.h"
#include "ui/GuiInfo.h"
#include "ui/Palette.h"
#include "ui/UnderFinger.h"
#include "workers/WorkerManager.h"

#include <algorithm>
#include <cmath>

namespace {

// The share of the remaining way that an icon covers in one call. From 100 away it comes within
// `kGatherReach` at the 50th call, since 0.95^50 * 100 is about 7.7.
constexpr float kGatherShare = 0.05f;
constexpr float kGatherReach = 8;
constexpr float kFlightHeight = 700;
constexpr int kAdPackageOfCards = 2;

/// Where an icon flies, and what it says: the text of a key, or else its amount with a symbol.
struct Farewell {
    int kind;
    float targetX;
    const char* textKey;
    const char* symbol;
    GxColor3B color;
    float textScale;
};

constexpr GxColor3B kCardPink{255, 3, 221};
// Stands for the four kinds of part, which the table below doesn't list; its own kind isn't looked
// at.
constexpr Farewell kFarewellOfAPart{0, 240, nullptr, "", kGxWhite, 0.4f};
constexpr Farewell kFarewells[] = {
    {JumpingIcon::kCoins, 0, nullptr, "coinSymbol.png", kGxWhite, 0.5f},
    {JumpingIcon::kXp, 350, nullptr, "xpSymbol.png", kGxWhite, 0.5f},
    {JumpingIcon::kDonuts, 480, nullptr, "donutSymbol.png", kGxWhite, 0.4f},
    {JumpingIcon::kFuel, 480, nullptr, "fuelSymbol.png", kGxWhite, 0.4f},
    {JumpingIcon::kCash, 250, nullptr, "cashSymbol.png", kGxWhite, 0.4f},
    {JumpingIcon::kMysteryCard, 240, "msg_jumping_text_mystery_card", "", kCardPink, 0.4f},
    {JumpingIcon::kGoldenCard, 240, "msg_jumping_text_golden_mystery_card", "", kCardPink, 0.4f},
    {JumpingIcon::kBooster, 240, "msg_jumping_text_booster", "", {255, 127, 0}, 0.4f},
    {JumpingIcon::kSkill, 240, "msg_jumping_text_skill", "", {100, 255, 0}, 0.4f},
    {JumpingIcon::kMessage, 240, "msg_jumping_text_new_message", "", kBrightGreen, 0.25f},
    {JumpingIcon::kZombieChicken, 240, "msg_jumping_text_zombie_outbreak", "", {255, 0, 0}, 0.4f},
    {JumpingIcon::kNamed, 240, nullptr, "", kGxWhite, 0.25f},
};

const Farewell& farewellOf(int kind) {
    const Farewell* found = std::find_if(std::begin(kFarewells), std::end(kFarewells),
                                         [kind](const Farewell& farewell) { return farewell.kind == kind; });
    return found == std::end(kFarewells) ? kFarewellOfAPart : *found;
}

bool isPart(int kind) {
    // Relies on the four part kinds having successive numbers, 15 to 18.
    return kind >= JumpingIcon::kEnginePart && kind <= JumpingIcon::kWheelsPart;
}

/// The tap that last picked up a reward.
struct {
    GxPoint place;
    double time = 0;
} lastTap;

void rememberTap(const GxTouch& touch) {
    // `onTouchBegan` calls this just for a tap that starts collecting. A swallowed second tap
    // isn't remembered, so it doesn't stretch the time in which the next one is swallowed.
    lastTap = {touch.location, PlatformInterface::getSystemUptime()};
}

/// The second half of a double tap belongs to the reward that has flown away, not to what lay behind it.
bool isSecondHalfOfTap(const GxTouch& touch) {
    constexpr double kSecondsBetween = 0.4;
    constexpr float kReach = 16;
    // After a pickup at (100, 100), a tap at (110, 100) 0.3 seconds later belongs to it; after 0.5
    // seconds, or 20 away, it is a new tap.
    return std::abs(PlatformInterface::getSystemUptime() - lastTap.time) < kSecondsBetween &&
           (touch.location - lastTap.place).length() < kReach;
}

bool isOnWaitingIcon(const GxTouch& touch) {
    for (JumpingIcon* icon : GxForeach<JumpingIcon>(Player::get()->getAllJumpIconPool())) {
        if (GxSpriteExt::doStandardCheck(icon->getSprite(), touch))
            return true;
    }
    return false;
}

void addTrail(GxSprite* picture, int kind) {
    GxParticleSystem* trail = GxParticleSparklesTrail::create(100);
    if (kind <= JumpingIcon::kMysteryCard)
        trail->setBlendAdditive(true);
    if (kind == JumpingIcon::kCoins) {
        trail->settings().startColor.value = {1, 1, 0, 1};
        trail->settings().startSize.value = 32;
        trail->setPosition(picture->getContentSize().center());
    }
    picture->addChild(trail, 10);
}

} // namespace

// Touches

bool JumpingIcon::canGather() const {
    // Gathering walks the factory's icons, so it would never reach one that lies elsewhere.
    return GuiInfo::isOnGuiLevel(0) && Player::get()->getAllJumpIconPool()->containsObject(this);
}

bool JumpingIcon::onTouchBegan(const GxTouch& touch) {
    const bool isInFactory = GuiInfo::isOnGuiLevel(0);
    const HUDLayer* hud = factoryHud();
    // The collected icon catches this tap itself. If another icon waits under the finger, the tap
    // is meant for that one and goes on.
    if (isInFactory && collected_ && isSecondHalfOfTap(touch) && !isOnWaitingIcon(touch)) {
        GxTouchDispatcher::get()->swallowThisTouch();
        return true;
    }
    // HUD buttons come first in the factory; otherwise an icon lying near one would take its taps.
    if (!Player::get()->touchCheckForSprite(sprite_, touch, 2) || (isInFactory && hud && hud->isOnButton(touch)))
        return false;
    if (collected_)
        return true;
    if (isInFactory && GxSpriteExt::doStandardCheck(sprite_, touch))
        GxTouchDispatcher::get()->swallowThisTouch(); // What lies behind isn't meant.
    rememberTap(touch);
    if (canGather() && Player::get()->getAllJumpIconPool()->count() > 1) {
        schedule(&JumpingIcon::gatherAllOtherRewardTowardFinger);
        gatherAllOtherRewardTowardFinger(); // A quick tap is over before the next frame.
    } else {
        collectNow();
        Player::get()->authorizeClick();
    }
    return true;
}

void JumpingIcon::onTouchMoved(const GxTouch& touch) {
    if (collected_ || !isUnderFinger(sprite_, touch))
        return;
    if (canGather())
        gatherAllOtherRewardTowardFinger();
    else
        collectNow();
}

void JumpingIcon::onTouchEnded(const GxTouch& touch) {
    unschedule(&JumpingIcon::gatherAllOtherRewardTowardFinger);
}

void JumpingIcon::onTouchCancelled(const GxTouch& touch) {
    onTouchEnded(touch);
}

void JumpingIcon::gatherAllOtherRewardTowardFinger() {
    // This icon is in the pool too, at distance 0 from itself, so it is collected when its turn
    // comes. The node stays behind while its picture flies off, so the scheduled calls go on
    // pulling the others to that place until the finger lifts or the icon is erased.
    for (JumpingIcon* icon : GxForeach<JumpingIcon>(Player::get()->getAllJumpIconPool())) {
        icon->setPosition(icon->getPosition() + (getPosition() - icon->getPosition()) * kGatherShare);
        // `collectNow` takes the icon out of the pool that is being walked, so the walk has to end
        // here. A later call collects the next one.
        if ((icon->getPosition() - getPosition()).length() < kGatherReach)
            return icon->collectNow();
    }
}

// The reward

void JumpingIcon::collectNow() {
    if (collected_ || !sprite_)
        return;
    // Leaving the pool or closing the screen may drop the last reference while this method still
    // needs the icon.
    const GxPointer<JumpingIcon> keptAlive = this;
    collected_ = true;
    Player::get()->getAllJumpIconPool()->removeObject(this);
    // Out of the save before the reward is granted, or a later start could bring back what has
    // been paid out.
    leaveSave();
    if (kind_ != kNamed)
        GxAudio::get()->playEffect("xpcollectsound.mp3", /*loop*/ false, /*pitch*/ 1, /*pan*/ 0.5f, /*gain*/ 0.3f);
    flyAway();
    showWhatWasWon();
    grantReward(); // Last, since it may close the screen that the icon lies on.
}

void JumpingIcon::collectAllOn(GxNode* screen) {
    for (const GxPointer<GxNode>& child : screen->getChildren()) {
        if (auto* icon = dynamic_cast<JumpingIcon*>(child.data()))
            icon->collectNow();
        else
            collectAllOn(child);
    }
}

void JumpingIcon::grantReward() {
    Player* player = Player::get();
    switch (kind_) {
    case kCoins:
        player->addCoins(amount_);
        return;
    case kXp:
        return player->addXp(amount_);
    case kDonuts:
        return player->addFreeDonuts(amount_);
    case kFuel:
        return player->addFreeFuel(amount_);
    case kCash:
        player->addCash(amount_);
        return reportCashGain(amount_, "looting cash");
    case kMysteryCard:
        return amount_ == 0 ? player->addMysteryCard(1) : player->addMysteryCardByIndex(amount_);
    case kGoldenCard:
        return player->addMysteryCardByData(data_);
    case kBooster:
        return WorkerManager::get()->addRandomItem();
    case kSkill:
        return WorkerManager::get()->addRandomSkill();
    case kMessage:
        return openMessage();
    case kZombieChicken:
        return EventManager::get()->oweZombieAttack();
    case kNamed:
        return EventManager::get()->applyConsequence(data_);
    // The four parts: `init` turns away numbers that have no entry in `kLooks`, so no other kind
    // gets here.
    default:
        return CarLockManager::get()->incrementCollectedPart(kind_, amount_);
    }
}

void JumpingIcon::openMessage() {
    // A message for another user is dropped, though its icon flies off like the others.
    if (!EventManager::get()->isDataForCurrentUser(data_))
        return;
    const std::string identifier = data_.getString("eventIdentifier");
    const RHDict events = RHDict::create();
    events.setDictionary(identifier, data_);
    EventManager::get()->addCustomEventByName(identifier, events, true);
}

void JumpingIcon::flyAway() {
    if (kind_ != kNamed)
        addTrail(sprite_, kind_);
    // The move is relative, so the icon's place on the screen is taken off the target: coins at
    // (100, 200) move by (-100, 500) to reach (0, 700).
    const GxPoint way = GxPoint{farewellOf(kind_).targetX, kFlightHeight} - convertToWorldSpace({0, 0});
    sprite_->runAction(GxSequence::create(
        {GxEase::in(GxMoveBy::create(1, way), 2), GxCallFunc::create(this, &JumpingIcon::eraseObject),
         kind_ == kMysteryCard ? GxCallFunc::create(this, &JumpingIcon::callAds) : nullptr}));
}

void JumpingIcon::showWhatWasWon() {
    const Farewell& farewell = farewellOf(kind_);
    std::string text = farewell.textKey ? GxLocalize(farewell.textKey) : gxFormatText("%'i", amount_);
    // Named rewards and parts replace the amount, which for a part is just a model's index.
    if (kind_ == kNamed) {
        text = labelText_;
    } else if (isPart(kind_)) {
        text = PartRenderer::get()->describePart(kind_, amount_);
    }
    if (text.empty())
        return;
    JumpingText* label =
        JumpingText::createWithText(text, kind_ == kNamed ? imageName_ : farewell.symbol, sprite_->getPosition());
    label->setColor(farewell.color);
    label->setScale(farewell.textScale);
    // A child of the icon, so the text goes when the icon is erased.
    addChild(label, 100);
}

void JumpingIcon::callAds() {
    if (AdsService::get()->isShowInterstitialPackage(kAdPackageOfCards))
        AdsService::get()->showInterstitial("MysteryCardCollect");
}
