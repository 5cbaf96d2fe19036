/*
 * Turns touches on the HUD into presses. `onTouchBegan` decides whether the HUD claims a touch,
 * and on the factory it also enlarges the button under the finger and lights the scroll bar.
 * `onTouchMoved` drags the camera by that bar, and `onTouchEnded` lets go of what was held before
 * it looks for the button to press. The factory has menus, alerts and a scroll bar to serve, other
 * screens just the community button and the currency bars.
 */
#include "factory/HUDLayer.h"

#include "actions/GxActions.h"
#include "base/GxRandom.h"
#include "base/GxText.h"
#include "campaigns/CampaignManager.h"
#include "events/EventManager.h"
#include "ext/GxForeach.h"
#include "ext/GxSpriteExt.h"
#include "factory/MainGameLayer.h"
#include "platform/LiveRecordingService.h"
#include "platform/PlatformInterface.h"
#include "player/Player.h"
#include "scene/GxDirector.h"
#include "services/GameManager.h"
#include "social/SocialManager.h"
#include "store/CarShopLayer.h"
#include "store/StoreCategory.h"
#include "ui/EventPrompt.h"
#include "ui/GuiInfo.h"
#include "ui/Palette.h"
#include "ui/TapTargets.h"
#include "ui/UnderFinger.h"

#include <algorithm>

namespace {

constexpr float kEventButtonReach = 1.2f;
constexpr float kHeldAlertScale = 1.8f;
constexpr float kHeldMenuButtonScale = 2.1f;
constexpr std::uint8_t kScrollBarOpacity = 200;
constexpr float kScrollBarFadeSeconds = 0.4f;
/// How much of each end of the factory the camera never shows.
constexpr float kCameraMargin = 20;
/// From this GUI level on a HUD leaves a touch on its donuts to the others.
constexpr int kFirstLevelWithoutDonuts = 2;

// Indexed by a bottom button's tag, so the order here must follow the slot numbers.
// `tapMenuButton` checks the tag against `kMenuSlotCount` before it reads.
const GxMethod<GxObject*> kMenuOpenings[HUDLayer::kMenuSlotCount] = {
    &HUDLayer::validateEmployee,    &HUDLayer::validateCollection, &HUDLayer::validateMarketing,
    &HUDLayer::validateMysteryCard, &HUDLayer::validateQuest,      &HUDLayer::validateLab,
};

Player& player() {
    return *Player::get();
}

bool isHit(const GxNode* sprite, const GxTouch& touch) {
    return sprite && GxSpriteExt::doStandardCheck(sprite, touch);
}

bool isEventButtonHit(const GxNode* button, const GxTouch& touch) {
    return button && player().touchCheckForSprite(button, touch, kEventButtonReach);
}

GxSprite* firstHit(const GxArray* buttons, const GxTouch& touch) {
    for (GxSprite* button : GxForeach<GxSprite>(buttons)) {
        if (isHit(button, touch))
            return button;
    }
    return nullptr;
}

GxSprite* makeScrollBarPart(GxSize size, GxColor3B color, GxPoint position) {
    GxSprite* part = GxSprite::createOrEmpty("whiteSquare.png", {{}, size});
    part->setColor(color);
    part->setOpacity(0);
    part->setPosition(position);
    return part;
}

/// For trying out the rankings.
void storeRandomRank() {
    // The rank is a random fraction of this, cut to a whole number: 0.5 gives 1000. The event is
    // named by the length of the history, so three entries give `event3`, and no history gives
    // `event0`.
    constexpr int kWorstRank = 2000;
    CampaignManager& campaigns = *CampaignManager::get();
    const GxArray* history = campaigns.getAllEventHistory();
    campaigns.storeRank(static_cast<int>(gxRandomFraction() * kWorstRank),
                        gxFormat("event%zu", history ? history->count() : 0));
}

/// A menu's HUD is live with it. The factory and the race have one without being menus.
bool isLive(const HUDLayer* hud, int guiLevel) {
    auto* menu = dynamic_cast<RHMenuInterface*>(hud->getParent());
    return menu ? menu->acceptsTouches() : GuiInfo::isOnGuiLevel(guiLevel);
}

} // namespace

// A finger comes down

bool HUDLayer::onTouchBegan(const GxTouch& touch) {
    if (!isVisible() || !isLive(this, menuLevel_))
        return false;
    const bool onCommunity = isHit(communityButton_, touch);
    // `beginOnFactory` has to stand first: it enlarges buttons and lights the scroll bar, and `||`
    // would skip it if the community button were asked before it and hit.
    if (isOnFactory())
        return beginOnFactory(touch) || onCommunity;
    return onCommunity || isHit(coinsBar_, touch) || isHit(cashBar_, touch) ||
           (menuLevel_ < kFirstLevelWithoutDonuts && isHit(donutBar_, touch));
}

// Asks without changing anything, so that `JumpingIcon` can use it too, to leave a touch to the
// HUD. Alerts and bottom buttons count just while they are shown.
bool HUDLayer::isOnButton(const GxTouch& touch) const {
    return isEventButtonHit(onlineEventButton_, touch) || isHit(optionButton_, touch) || isHit(donutBar_, touch) ||
           isHit(coinsBar_, touch) || isHit(cashBar_, touch) || isHit(actionMenu_, touch) ||
           (alertButtonsShown_ && firstHit(alerts_, touch)) || (actionMenuIsOn_ && firstHit(bottomButtons_, touch));
}

bool HUDLayer::beginOnFactory(const GxTouch& touch) {
    bool claimed = isOnButton(touch);
    if (isHit(scrollTrack_, touch) && !isCameraLocked()) {
        // A fade from the last touch may still run and would pull the opacity back to 0, so it is
        // stopped first.
        for (GxSprite* part : {scrollTrack_, scrollThumb_}) {
            part->stopAllActions();
            part->setOpacity(kScrollBarOpacity);
        }
        claimed = true;
    }
    if (alertButtonsShown_)
        holdButton(alerts_, touch, kHeldAlertScale);
    if (actionMenuIsOn_)
        holdButton(bottomButtons_, touch, kHeldMenuButtonScale);
    claimed |= beginOnLevelBar(touch);
    return claimed;
}

void HUDLayer::holdButton(const GxArray* buttons, const GxTouch& touch, float scale) {
    GxSprite* button = firstHit(buttons, touch);
    if (!button)
        return;
    // The earlier button gets its scale back before the new one is read. If the same alert were
    // pressed twice without a lift, its enlarged 1.8 would otherwise be stored as its normal
    // scale.
    letGoOfButton();
    heldButton_ = button;
    heldButtonScale_ = button->getScale();
    button->setScale(scale);
}

void HUDLayer::letGoOfButton() {
    if (heldButton_ && heldButton_->getScale() > 0) // It may have been hidden meanwhile.
        heldButton_->setScale(heldButtonScale_);
    heldButton_ = nullptr;
}

bool HUDLayer::beginOnLevelBar(const GxTouch& touch) {
    if (!levelBar_->getBoundingBox().containsPoint(touch.location))
        return false;
    if (player().cheatAreOn()) {
        storeRandomRank();
        if (isHit(levelBar_, touch)) // Not during a press.
            SocialManager::get()->setFriendsInvited(SocialManager::get()->getFriendsInvited() + 1);
    }
    return true;
}

// The scroll bar

void HUDLayer::addScrollBar() {
    const GxSize window = GxDirector::get()->getWinSize();
    scrollTrack_ =
        makeScrollBarPart({window.width * 0.6f, 20}, {20, 20, 20}, {window.width / 2, window.height * 0.05f});
    // The thumb is a child of the track and moves in its coordinates. With a window 1000 wide the
    // track is 600 and the thumb 100. Both start with opacity 0, until a finger touches the track.
    scrollThumb_ = makeScrollBarPart({window.width * 0.1f, 18}, kBrightGold, scrollTrack_->getContentSize().center());
    scrollTrack_->addChild(scrollThumb_);
    barLayer_->addChild(scrollTrack_);
}

void HUDLayer::fadeScrollBar() {
    if (!scrollTrack_ || scrollTrack_->getOpacity() == 0)
        return;
    for (GxSprite* part : {scrollTrack_, scrollThumb_})
        part->runAction(GxFadeTo::create(kScrollBarFadeSeconds, 0));
}

void HUDLayer::updateBottomScrollBar() {
    const GxNode* camera = player().getCameraNode();
    const int length = player().getLastRoomX();
    if (!scrollThumb_ || !camera || length <= 0 || !GuiInfo::isOnGuiLevel(0))
        return;
    const float halfThumb = scrollThumb_->getContentSize().width / 2;
    // The camera's x falls as the view moves right, hence the minus below. With a track of 600, a
    // thumb of 100 and the last room at 4000, a camera at -1000 puts the thumb at 0.25 * 550 + 50
    // + 2 = 189.5. The cap at 550 keeps its right edge on the track.
    const float travel = scrollTrack_->getContentSize().width - halfThumb;
    scrollThumb_->setPositionX(std::min(-camera->getPosition().x / length * travel + halfThumb + 2, travel));
}

void HUDLayer::onTouchMoved(const GxTouch& touch) {
    const MainGameLayer* factory = player().getMainGameLayer();
    GxNode* camera = player().getCameraNode();
    if (!factory || !camera)
        return;
    const float length = player().getLastRoomX();
    const float leftEnd = -kCameraMargin;
    // In a window 1000 wide with the last room at 4000, the camera stays between -20 and -2980.
    // The limits are applied at the end of a move even when the finger isn't on the bar.
    const float rightEnd = GxDirector::get()->getWinSize().width - length + kCameraMargin;
    // The open menu lies over the scroll bar: a finger that slips there must not drop the factory behind it.
    const float height = factory->getPlayZoneY() + player().getActionMenuOffset();

    if (isUnderFinger(scrollTrack_, touch) && !isCameraLocked()) {
        // The drag is scaled from the track to the factory: 60 along a track of 600 is a tenth of
        // it, so with the last room at 4000 the view goes 400 further right.
        const float distance = player().getDiffForTouch(touch).x / scrollTrack_->getContentSize().width * length;
        camera->setPosition({camera->getPosition().x - distance, height});
    }
    if (camera->getPosition().x > leftEnd)
        camera->setPosition({leftEnd, height});
    else if (camera->getPosition().x < rightEnd)
        camera->setPosition({rightEnd, height});
}

// The finger lifts. A press blocks all hit tests for a moment, so one tap presses one button at most.

void HUDLayer::letGo() {
    letGoOfButton();
    fadeScrollBar();
}

void HUDLayer::onTouchEnded(const GxTouch& touch) {
    letGo();
    if (tapCommunityButton(touch))
        return;
    if (!isOnFactory())
        tapBarsOffFactory(touch);
    else if (GuiInfo::isOnGuiLevel(0))
        tapOnFactory(touch);

    // Asked again, since the tap handled above may have opened a window. The tutorial keeps these
    // currency bars shut, though `tapOnFactory` still serves some buttons in it.
    if (!GuiInfo::isOnGuiLevel(0) || player().isRunningTutorial())
        return;
    if (isHit(donutBar_, touch))
        tapDonutBar();
    else if (isOnFactory())
        tapMoneyBars(touch);
}

bool HUDLayer::tapCommunityButton(const GxTouch& touch) {
    // A button that is still fading takes no tap. True ends the tap in `onTouchEnded`; false lets
    // it go on to the bars and buttons.
    if (!isHit(communityButton_, touch) || communityButton_->getOpacity() != 255 || !enableCommunityButton_)
        return false;
    if (LiveRecordingService::get()->isRecordingSupported()) {
        GxSpriteExt::validateButton(communityButton_, this, &HUDLayer::displayRecordingMenu);
        return true;
    }
    click();
    if (PlatformInterface::isConnectedToNet() && GameManager::get()->getCurrentUser())
        GxSpriteExt::validateButton(communityButton_, this, &HUDLayer::displayCommunity);
    else
        player().addPopupWindow(EventPrompt::createForNoInternet(), 0);
    return true;
}

/// A bar opens the store at its currency, or turns the open store to it.
void HUDLayer::tapBarsOffFactory(const GxTouch& touch) {
    CarShopLayer* store = player().getShopScene();
    // `store` was read before the tap. If the tap opens one, the pointer here is still null and
    // the second half returns, so the new store isn't turned to a category as well.
    if (!store && !player().isRunningTutorial() && isLive(this, menuLevel_)) {
        TapTargets bars(this);
        bars.add(donutBar_, &HUDLayer::validateDonutButton);
        bars.add(cashBar_, &HUDLayer::validateCashButton);
        bars.add(coinsBar_, &HUDLayer::validateCoinButton);
        bars.tap(touch);
    }
    // Just the HUD that belongs to the open store may turn it, and not while a cash card is active
    // or the store's scroll bar is locked.
    if (!store || store->getChildByTag(kTag) != this || player().getActiveCashCard() ||
        store->getScrollBarNodeIsLocked())
        return;
    const std::pair<GxSprite*, StoreCategory> tabs[] = {
        {coinsBar_, kCoinsCategory}, {cashBar_, kCashCategory}, {donutBar_, kDonutsCategory}};
    for (const auto& [bar, category] : tabs) {
        if (isHit(bar, touch)) {
            GxSpriteExt::validateButton(bar, this, nullptr);
            store->setActiveCategory(category);
        }
    }
}

// The checks follow one another without a return and rely on a press blocking the hit tests after
// it. A locked camera silences the event button and the menu toggle, but not the options.
void HUDLayer::tapOnFactory(const GxTouch& touch) {
    if (isEventButtonHit(onlineEventButton_, touch) && !isCameraLocked()) {
        EventManager::get()->displayNewCustomEvent();
        click();
    }
    if (isHit(optionButton_, touch)) {
        click();
        GxSpriteExt::validateButton(optionButton_, this, &HUDLayer::validateOptionButton);
    }
    if (alertButtonsShown_ && !player().isRunningTutorial())
        tapAlerts(touch);
    if (GxSprite* button = actionMenuIsOn_ ? firstHit(bottomButtons_, touch) : nullptr)
        tapMenuButton(button);
    if (isHit(actionMenu_, touch) && !isCameraLocked()) {
        click();
        GxSpriteExt::validateButton(actionMenu_, this, &HUDLayer::toggleActionMenu);
    }
}

void HUDLayer::tapMoneyBars(const GxTouch& touch) {
    if (isHit(coinsBar_, touch))
        GxSpriteExt::validateButton(coinsBar_, this, &HUDLayer::validateCoinButton);
    else if (isHit(cashBar_, touch))
        GxSpriteExt::validateButton(cashBar_, this, &HUDLayer::validateCashButton);
}

void HUDLayer::tapAlerts(const GxTouch& touch) {
    for (GxSprite* alert : GxForeach<GxSprite>(alerts_)) {
        if (!isHit(alert, touch))
            continue;
        // Scale 0 hides the alert, and `letGoOfButton` leaves a button at that scale alone.
        alert->setScale(0);
        viewAlert(alert->getTag());
        click();
    }
}

void HUDLayer::tapMenuButton(GxSprite* button) {
    const int slot = button->getTag();
    if (slot < 0 || slot >= kMenuSlotCount)
        return;
    click();
    // A tint other than white marks a greyed button: the tap brings an explanation and doesn't
    // open the menu.
    if (button->getColor() != kGxWhite) {
        explainGreyButtons();
        return;
    }
    if (slot == kCollection)
        gxLog("bug39: Click Collection");
    GxSpriteExt::validateButton(button, this, kMenuOpenings[slot]);
}

void HUDLayer::tapDonutBar() {
    if (player().cheatAreOn())
        player().runCheat();
    else
        GxSpriteExt::validateButton(donutBar_, this, &HUDLayer::validateDonutButton);
}
