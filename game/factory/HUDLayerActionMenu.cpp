/*
 * Builds the factory's action menu, opens and closes it, and keeps the marks and badges on its
 * buttons. `addActionMenu` creates the opening button on the bar layer and the menu itself in a
 * separate node below the window's edge. `toggleActionMenu` refreshes colours, marks and badges
 * and slides that node up together with the camera and the sky; `hideActionMenu` undoes this.
 * `actionMenuIsOn_` guards both ways, so the shifts stay in pairs. Finished tutorials decide which
 * buttons exist and which are marked as new.
 */
#include "factory/HUDLayer.h"

#include "actions/GxActions.h"
#include "customers/CustomerManager.h"
#include "events/EventManager.h"
#include "ext/GxLabelTTFUtil.h"
#include "ext/GxLocalize.h"
#include "ext/GxSpriteExt.h"
#include "factory/MainGameLayer.h"
#include "factory/Sky.h"
#include "platform/PlatformInterface.h"
#include "player/MarkTags.h"
#include "player/Player.h"
#include "scene/GxDirector.h"
#include "services/GameManager.h"
#include "social/SocialManager.h"
#include "ui/Flourishes.h"
#include "ui/Notices.h"
#include "ui/RHCloseButton.h"

#include <algorithm>

namespace {

constexpr int kActionButtonZ = 9;
constexpr int kBottomInterfaceZ = 10;
// These depths count inside the bottom interface: the bar lies behind the menu buttons, and the
// options and close buttons lie in front of both.
constexpr int kBottomBarZ = -15;
constexpr int kMenuButtonZ = -10;
constexpr int kSideButtonZ = 1;
constexpr int kCloseButtonPriority = -129;

/// In parts of the window.
constexpr GxPoint kActionButtonPlace{0.1041667f, 0.09375f};
constexpr float kActionButtonScale = 2;
constexpr float kBadgeScale = 0.5f;
constexpr float kEventButtonDistance = 80;
constexpr float kWidestNarrowWindow = 530;
constexpr float kMenuYAtFirst = -20;
constexpr float kMenuYWhenClosed = -30;
constexpr float kSlideSeconds = 0.1f;
constexpr GxPoint kBubbleOffset{0, 25};
constexpr std::uint8_t kOfflineOpacity = 100;

struct MenuButton {
    const char* picture;
    const char* caption;
    /// White for a button that works without the network.
    GxColor3B offlineColor;
};

constexpr GxColor3B kLightGrey{150, 150, 150};
constexpr GxColor3B kDarkGrey{100, 100, 100};

// Indexed by `MenuSlot`, so the rows must keep the order of that enum. The offline colour also
// decides the opacity: a white button stays at 255, the others drop to 100.
constexpr MenuButton kMenuButtons[HUDLayer::kMenuSlotCount] = {
    {"workerButton.png", "btn_hud_emploees", kGxWhite}, {"collectionButton.png", "btn_hud_collection", kDarkGrey},
    {"worldIcon.png", "btn_hud_social", kLightGrey},    {"mysteryButton.png", "btn_hud_mystery_card", kGxWhite},
    {"questButton.png", "btn_hud_quest", kDarkGrey},    {"labIcon.png", "btn_hud_laboratory", kDarkGrey},
};

constexpr const char* kSocialTutorial = "playnetConnect";
constexpr const char* kReferralTutorial = "enterYourReferalCode";

Player& player() {
    return *Player::get();
}

bool hasSeen(const char* tutorial) {
    return player().isTutorialFinished(tutorial);
}

bool hasSeenAllMenus() {
    // The mystery card tutorial isn't among these five, so it doesn't hold back what waits for
    // them.
    const auto tutorials = {"collection", kSocialTutorial, "lab", "quest", "workerList"};
    return std::all_of(tutorials.begin(), tutorials.end(), hasSeen);
}

/// The professor speaks of them after the first sale.
bool areHubsOpen() {
    // Either tutorial is enough. The answer can change while the HUD is up, which is why
    // `toggleActionMenu` asks again.
    return hasSeen("carIsReadyToSale") || hasSeen(kSocialTutorial);
}

bool isRestRoomNew() {
    return !hasSeen("restRoom") && player().isRestRoomAvailable();
}

/// A count would cover half of it, and what is grey can't be used now.
void showNewMark(GxSprite* button, bool hasCount) {
    // The comparison is strict, so a button at exactly the offline opacity of 100 hides its mark.
    // The opacity must therefore be set before this runs.
    if (GxNode* mark = button->getChildByTag(MarkTags::kNew))
        mark->setVisible(!hasCount && button->getOpacity() > kOfflineOpacity);
}

void markAsNew(GxSprite* button) {
    // A button that already has its mark keeps it, and an empty slot is passed over, so callers
    // needn't check either.
    if (!button || button->getChildByTag(MarkTags::kNew))
        return;
    // The buttons are shown at scale 2. The mark is as large as their captions, and sits on their upper edge.
    if (GxNode* mark = player().makeIsNewLabelForSprite(button, "top", 2)) {
        mark->setScale(0.3f);
        mark->setPositionY(button->getContentSize().height - 3);
    }
    showNewMark(button, button->getChildByTag(MarkTags::kBadge));
}

float menuButtonY(const GxSprite* button) {
    // Below the interface's origin: a button 40 high sits at -24.
    return -0.6f * button->getContentSize().height;
}

void setBadge(GxSprite* button, int count) {
    if (!button)
        return;
    button->setPositionY(menuButtonY(button)); // A new count stops the last one's hop, perhaps in the air.
    player().makeNotificationSpriteForSprite(button, count, true);
    // Runs after the badge is renewed: a count above 0 hides the new mark, and a count of 0 lets
    // it show again on a button that isn't grey.
    showNewMark(button, count > 0);
}

void liftSky(float distance) {
    const MainGameLayer* factory = player().getMainGameLayer();
    // The shift is relative, so each rise needs one fall of the same distance or the sky drifts.
    if (Sky* sky = factory ? factory->getSky() : nullptr)
        sky->setPositionY(sky->getPosition().y + distance);
}

} // namespace

// Building

void HUDLayer::addActionMenu() {
    // Comes first, because `addButtonToBottomInterface` gives null without this node. The action
    // button must likewise exist before the event button, which takes its place and scale from it.
    bottomInterface_ = GxNode::create();
    bottomInterface_->setPositionY(kMenuYAtFirst);
    addChild(bottomInterface_, kBottomInterfaceZ);

    actionMenu_ = GxSpriteExt::useAliasTexParams(GxSprite::createOrEmpty("actionButton.png"));
    barLayer_->addChild(actionMenu_, kActionButtonZ);
    scaleActionButtons(kActionButtonScale);
    placeActionButton();
    if (!hasSeenAllMenus() || isRestRoomNew())
        markAsNew(actionMenu_);

    // Before the hubs open the menu gets slots 0 to 3 only. Quests and the laboratory follow at a
    // later opening.
    addMenuButtons(kEmployees, areHubsOpen() || player().cheatAreOn() ? kLaboratory : kMysteryCards);
    addBottomBar();
    addCloseButton();
    displayOnlineEventButton();
}

void HUDLayer::addMenuButtons(MenuSlot first, MenuSlot last) {
    for (int slot = first; slot <= last; ++slot) {
        const MenuButton& look = kMenuButtons[slot];
        // A slot stays null when its picture doesn't exist, so code that walks the slots has to
        // check.
        menuButtons_[slot] = addButtonToBottomInterface(look.picture, GxLocalize(look.caption), slot);
    }
}

GxSprite* HUDLayer::addButtonToBottomInterface(const std::string& picture, const std::string& caption, int index) {
    GxSprite* button = bottomInterface_ ? GxSpriteExt::useAliasTexParams(GxSprite::create(picture)) : nullptr;
    if (!button)
        return nullptr;
    const GxSize size = button->getContentSize();
    const float windowWidth = GxDirector::get()->getWinSize().width;
    const float pitch = size.width * kMenuButtonScale + 8;
    // The slot that would fall on the window's middle, before the shift of 1.2 widths. With a
    // window 568 wide and a picture 32 wide the pitch is 72, so slot 0 lands at 284 - 273.6 + 38.4
    // = 48.8 and slot 5 at 408.8.
    const float middleSlot = windowWidth > kWidestNarrowWindow ? 3.8f : 3.35f;
    button->setScale(kMenuButtonScale);
    button->setPosition({windowWidth / 2 + pitch * (index - middleSlot) + 1.2f * size.width, menuButtonY(button)});
    bottomInterface_->addChild(button, kMenuButtonZ, index);
    bottomButtons_->addObject(button);

    if (HDLabelTTF* label = GxLabelTTFUtil::create(caption, 8 * player().getFontSizeMultiplier("BottomUI"))) {
        // Cancels the button's scale of 2, which the label inherits as its child.
        label->setScale(1 / kMenuButtonScale);
        label->setPosition({size.width / 2, 0});
        GxSpriteExt::makeShadowSprite(label)->setOpacity(255);
        button->addChild(label, 2);
    }
    return button;
}

void HUDLayer::addBottomBar() {
    bottomBar_ = addAt(bottomInterface_, makeCrispSprite("bottomButtonBar.png"), {0, -38})
                     .anchor(0, 0.5f)
                     .visible(false) // It grows with the window's width, and would peep over the edge of a wide one.
                     .z(kBottomBarZ);
    // Stretches the bar to the window's width: a window of 600 and a bar of 300 give 2. The lower
    // limit of 1 prevents a division by zero when the picture is empty.
    const float scale = GxDirector::get()->getWinSize().width / std::max(bottomBar_->getContentSize().width, 1.0f);
    bottomBar_->setScale(scale * gameScale_, scale * 1.1f);
}

/// With the options button above it.
void HUDLayer::addCloseButton() {
    const GxPoint place{GxDirector::get()->getWinSize().width - 20, -37};
    optionButton_ = addAt(bottomInterface_, makeCrispSprite("optionIcon.png"), place + GxPoint(0, 40)).z(kSideButtonZ);
    closeButton_ =
        addAt(bottomInterface_, RHCloseButton::create(this, kCloseButtonPriority), place).scale(2).z(kSideButtonZ);
    if (!closeButton_)
        return;
    // The button goes on listening under another screen, and the store is opened with the menu left up.
    closeButton_->setTouchPredicate([this](const GxTouch&) { return actionMenuIsOn_ && isRunning(); });
    closeButton_->setCloseAction([this] { closeActionMenu(); });
}

// The action button and the event button beside it

void HUDLayer::placeActionButton() {
    const GxSize window = GxDirector::get()->getWinSize();
    // In a window of 960 by 640 this is about (100, 60).
    actionMenu_->setPosition({window.width * kActionButtonPlace.x, window.height * kActionButtonPlace.y});
}

void HUDLayer::placeOnlineEventButton() {
    onlineEventButton_->setPosition(actionMenu_->getPosition() + GxPoint(kEventButtonDistance * gameScale_, 0));
}

void HUDLayer::scaleActionButtons(float scale) {
    // Scale 0 hides both buttons, and `displayOnlineEventButton` reads it back as the sign that
    // they are hidden. The game scale is applied here, so callers pass the plain scale.
    for (GxSprite* button : {actionMenu_, onlineEventButton_}) {
        if (button)
            button->setScale(scale * gameScale_);
    }
}

void HUDLayer::displayOnlineEventButton() {
    if (!isOnFactory() || player().isRunningTutorial())
        return;
    const int events = EventManager::get()->getNumberOfActiveEvent();
    if (events == 0) {
        // The field is cleared in the same step, so the next active event makes a fresh button.
        barLayer_->removeChild(std::exchange(onlineEventButton_, nullptr));
        return;
    }
    if (!onlineEventButton_) {
        onlineEventButton_ = GxSpriteExt::useAliasTexParams(GxSprite::createOrEmpty("mailIcon.png"));
        // A button made while the action button is hidden starts hidden too, and appears with it
        // at the next `scaleActionButtons`.
        onlineEventButton_->setScale(actionMenu_->getScale() == 0 ? 0 : kActionButtonScale * gameScale_);
        GxSpriteExt::makeShadowSprite(onlineEventButton_);
        barLayer_->addChild(onlineEventButton_);
    }
    placeOnlineEventButton();
    player().makeNotificationSpriteForSprite(onlineEventButton_, events, false);
}

void HUDLayer::hideActionMenuAndAlert() {
    scaleActionButtons(0);
    alertsShown_ = false;
    if (actionMenuIsOn_)
        hideActionMenu();
    scaleAlerts(0);
}

void HUDLayer::unhideActionMenuAndAlert() {
    scaleActionButtons(kActionButtonScale);
    alertsShown_ = true;
    scaleAlerts(1);
    // Off the factory there is no action button to mark; `scaleActionButtons` has skipped it as
    // well.
    if (!actionMenu_)
        return;
    markAsNew(actionMenu_);
    // The stars turn until the social tutorial is finished. The tag check prevents a second set
    // when this is called again.
    if (!hasSeen(kSocialTutorial) && !actionMenu_->getChildByTag(MarkTags::kStars))
        player().makeRotatingStarsForSprite(actionMenu_);
    if (GxNode* badge = actionMenu_->getChildByTag(MarkTags::kBadge))
        badge->setScale(kBadgeScale);
}

// Opening and closing

void HUDLayer::toggleActionMenu() {
    if (!isOnFactory() || actionMenuIsOn_)
        return;
    alertsShown_ = false;
    // Called directly, so that the changed flag needn't wait for the half-second timer.
    checkAlert();
    clearActionButtonMarks();
    if (hasSeenAllMenus() && !hasSeen(kReferralTutorial))
        Notices::add({kReferralTutorial, [] {
                          GameManager::get()->displayEnterReferalCode();
                          return nullptr;
                      }});
    // The hubs may have opened since the menu was built. Both buttons are added together, so an
    // empty quest slot stands for the two. This has to come before the colours and marks, which
    // skip empty slots.
    if (areHubsOpen() && !menuButtons_[kQuests])
        addMenuButtons(kQuests, kLaboratory);
    // Colours go before marks, because a new mark is shown or hidden by its button's opacity.
    greyOutOnlineButtons();
    markNewButtons();

    // From here on the close button accepts touches and `checkAds` keeps the banner away.
    actionMenuIsOn_ = true;
    scaleActionButtons(0);
    hideBanner();
    slideMenuIn();
    showMenuBadges();
}

void HUDLayer::hideActionMenu() {
    alertsShown_ = true;
    checkAlert();
    // Alerts come back even if the menu was closed already, but the rest runs once per opening.
    // Otherwise a second call would lower the sky again.
    if (!std::exchange(actionMenuIsOn_, false))
        return;
    for (GxSprite* button : menuButtons_) {
        if (!button)
            continue;
        // Removed so that the next opening decides afresh, from the tutorials finished and the
        // connection at that time.
        button->removeChildByTag(MarkTags::kNew);
        button->removeChildByTag(MarkTags::kBubble);
    }
    slideMenuOut();
    scaleActionButtons(kActionButtonScale);
}

void HUDLayer::closeActionMenu() {
    hideActionMenu();
    // Left out of `hideActionMenu`, so closing the menu on the way to another screen doesn't bring
    // up the banner.
    showBannerIfWanted();
}

void HUDLayer::clearActionButtonMarks() {
    if (!actionMenu_->getChildByTag(MarkTags::kNew))
        return;
    // The stars go at the first opening, but the mark stays until all five tutorials are finished.
    if (hasSeenAllMenus())
        actionMenu_->removeChildByTag(MarkTags::kNew);
    actionMenu_->removeChildByTag(MarkTags::kStars);
}

void HUDLayer::greyOutOnlineButtons() {
    const bool offline = !PlatformInterface::isConnectedToNet() && !player().cheatAreOn();
    // All slots are set at each opening, so buttons greyed out earlier turn white and opaque again
    // once the network is back.
    for (int slot = 0; slot < kMenuSlotCount; ++slot) {
        const GxColor3B color = offline ? kMenuButtons[slot].offlineColor : kGxWhite;
        if (GxSprite* button = menuButtons_[slot]) {
            button->setColor(color);
            button->setOpacity(color == kGxWhite ? 255 : kOfflineOpacity);
        }
    }
}

void HUDLayer::markNewButtons() {
    // The rest room has no button of its own and is announced on the employees' one.
    const std::pair<MenuSlot, bool> news[] = {
        {kEmployees, !hasSeen("workerList") || isRestRoomNew()},
        {kCollection, !hasSeen("collection")},
        {kSocial, !hasSeen(kSocialTutorial)},
        {kMysteryCards, !hasSeen("mysteryCard")},
        {kQuests, !hasSeen("quest")},
        {kLaboratory, !hasSeen("lab")},
    };
    for (const auto& [slot, isNew] : news) {
        if (isNew)
            markAsNew(menuButtons_[slot]);
    }
}

float HUDLayer::getBottomBarHeight() const {
    // Leaves out the stretch to the window's width, unlike the bounding box that gives the
    // camera's rise. A bar 40 high at game scale 1.5 counts as 60, so the sky rises by 120 and the
    // menu ends at 180 - 18 = 162.
    return bottomBar_->getContentSize().height * gameScale_;
}

/// The factory and its sky rise with the menu, so that it hides nothing.
void HUDLayer::slideMenuIn() {
    const float rise = bottomBar_->getBoundingBox().size.height;
    player().setActionMenuOffset(rise);
    if (GxNode* camera = player().getCameraNode())
        camera->runAction(GxMoveTo::create(kSlideSeconds, camera->getPosition() + GxPoint(0, rise)));
    liftSky(2 * getBottomBarHeight());

    bottomBar_->setVisible(true);
    // Starts the slide at 0, wherever the closed menu was resting. The target is absolute, so that
    // resting place doesn't affect where the menu ends.
    bottomInterface_->setPositionY(0);
    bottomInterface_->runAction(GxMoveTo::create(kSlideSeconds, {0, 3 * getBottomBarHeight() - 12 * gameScale_}));
}

void HUDLayer::slideMenuOut() {
    player().setActionMenuOffset(0);
    const MainGameLayer* factory = player().getMainGameLayer();
    if (GxNode* camera = factory ? player().getCameraNode() : nullptr) {
        // The slide may still be running. Stopping it and setting an absolute height brings the
        // camera home from any point of the way.
        camera->stopAllActions();
        camera->setPositionY(factory->getPlayZoneY());
    }
    // Must mirror the lift in `slideMenuIn`, and so relies on the game scale being the same as at
    // the opening.
    liftSky(-2 * getBottomBarHeight());

    bottomBar_->setVisible(false);
    // Without this an unfinished slide would carry the menu up again after it was put away.
    bottomInterface_->stopAllActions();
    bottomInterface_->setPositionY(kMenuYWhenClosed);
}

void HUDLayer::showMenuBadges() {
    const bool isOffline = !PlatformInterface::isConnectedToNet();
    if (isOffline)
        explainGreyButtons();
    if (isOffline || !hasAccount()) {
        // A count of 0 clears what depends on the network or an account. The mystery card and
        // employee badges are left as they are.
        for (const MenuSlot slot : {kSocial, kQuests, kLaboratory, kCollection})
            setBadge(menuButtons_[slot], 0);
        return;
    }
    // Until its tutorial is finished the laboratory gets no count, which would hide its new mark.
    if (hasSeen("lab"))
        setBadge(menuButtons_[kLaboratory], getNotificationNumberForLaboratory());
    setBadge(menuButtons_[kCollection], getNotificationNumberForCollectionMenu());
    setBadge(menuButtons_[kMysteryCards], getNotificationNumberForMysteryMenu());
    setBadge(menuButtons_[kEmployees], getNotificationNumberForEmployeesMenu());
    setBadge(menuButtons_[kQuests], getNotificationNumberForQuestMenu());
    if (SocialManager::get()->getRequestPool())
        setBadge(menuButtons_[kSocial], getNotificationNumberForSocialMenu());
}

void HUDLayer::explainGreyButtons() {
    GxSprite* speaker = menuButtons_[kCollection];
    // The tag check keeps it to one bubble, and `hideActionMenu` removes it by the same tag.
    if (speaker && !speaker->getChildByTag(MarkTags::kBubble))
        displayNoInternetBubble(speaker, kBubbleOffset);
}

void HUDLayer::displayNoInternetBubble(GxSprite* sprite, GxPoint offset) {
    const std::string text = GxLocalize("lbl_hud_no_internet_bubble");
    // The offset is added to the place the bubble was given when made, so (0, 25) lifts it by 25.
    // Without a bubble nothing happens.
    if (GxSprite* bubble = CustomerManager::get()->getBubbleContentForText(text, sprite))
        bubble->setPosition(bubble->getPosition() + offset);
}
