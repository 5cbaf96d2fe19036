/*
 * Opens the store, the menus and the recording dialogs for the HUD, and keeps the recording sign
 * on the community button. The collection, marketing, quests and laboratory are pushed as scenes,
 * which leaves the present scene waiting beneath them, while the employees and the profile open as
 * popups over it. The methods that open a menu also fold the action menu away, so it isn't still
 * open when the player returns. update() calls one of the two recording icon methods each time, so
 * both must bear being repeated.
 */
#include "factory/HUDLayer.h"

#include "actions/GxActions.h"
#include "events/EventManager.h"
#include "ext/RHDict.h"
#include "factory/LayerBuilder.h"
#include "graphics/GxSprite.h"
#include "platform/LiveRecordingService.h"
#include "player/Player.h"
#include "research/LaboratoryMenu.h"
#include "scene/GxDirector.h"
#include "services/GameManager.h"
#include "social/MarketingMenu.h"
#include "social/ProfileWindow.h"
#include "store/StoreCategory.h"
#include "ui/MenuOptions.h"
#include "workers/EmployeesMenu.h"

namespace {

constexpr int kRecordingIconTag = 355;
constexpr const char* kRecordingEvent = "streamYourself";

} // namespace

// The store

void HUDLayer::validateMysteryCard() {
    Player::get()->openShopOnCategory(kMysteryCardsCategory);
}

void HUDLayer::validateDonutButton() {
    Player::get()->openShopOnCategory(kDonutsCategory);
}

void HUDLayer::validateCoinButton() {
    Player::get()->openShopOnCategory(kCoinsCategory);
}

void HUDLayer::validateCashButton() {
    Player::get()->openShopOnCategory(kCashCategory);
}

// The menus

void HUDLayer::validateEmployee() {
    hideActionMenu();
    Player::get()->addPopupWindow(EmployeesMenu::createWithItems(), 0);
}

void HUDLayer::validateCollection() {
    hideActionMenu();
    GxDirector::get()->pushScene(LayerBuilder::get()->createCollectionLayer());
    gxLog("bug39: Open Collection");
}

void HUDLayer::validateMarketing() {
    hideActionMenu();
    GxDirector::get()->pushScene(MarketingMenu::scene());
}

void HUDLayer::validateQuest() {
    GxDirector::get()->pushScene(LaboratoryMenu::scene("quest"));
    hideActionMenu();
}

LaboratoryMenu* HUDLayer::validateLab() {
    LaboratoryMenu* laboratory = LaboratoryMenu::create("lab");
    // If the laboratory can't be made, no empty scene is pushed, but the action menu is still
    // hidden. Callers get null then and must test for it; otherwise the menu belongs to the new
    // scene.
    if (laboratory) {
        GxScene* scene = GxScene::create();
        scene->addChild(laboratory);
        GxDirector::get()->pushScene(scene);
    }
    hideActionMenu();
    return laboratory;
}

void HUDLayer::validateOptionButton() {
    hideActionMenu();
    MenuOptions::createAndShow();
}

void HUDLayer::displayCommunity() {
    // Without a current user there is no profile to show, and nothing happens.
    if (GameManager::get()->getCurrentUser())
        Player::get()->addPopupWindow(ProfileWindow::create(), 0);
}

// Replays

void HUDLayer::displayRecordingMenu() {
    Player& player = *Player::get();
    // During a manual recording the same call ends it: the recording is stopped before the dialog
    // for sharing it opens. In other cases the recording offer is shown.
    if (player.isCurrentlyRecording() && LiveRecordingService::get()->isManualRecording()) {
        player.stopManualReplayRecording();
        player.displaySharingReplayModal();
        return;
    }
    EventManager& events = *EventManager::get();
    events.displayCustomOffer(kRecordingEvent);
    // The front camera starts only if the event's own data asks for it with a value above 0.
    if (RHDict(events.getVariableForEventIdentifier(kRecordingEvent)).getInt("frontCamOn") > 0)
        player.startFrontCameraDisplay();
}

void HUDLayer::displayRecordingIcon() {
    // The tag tells that the icon is already there. Without this test each update() would add
    // another one.
    if (!communityButton_ || communityButton_->getChildByTag(kRecordingIconTag))
        return;
    GxSprite* icon = GxSprite::createOrEmpty("recordingIcon.png");
    icon->setPosition(communityButton_->getContentSize().center());
    // Half a second down to a quarter of the opacity and half a second back make one pulse a
    // second.
    icon->runAction(
        GxRepeatForever::create(GxSequence::create({GxFadeTo::create(0.5f, 64), GxFadeTo::create(0.5f, 255)})));
    communityButton_->addChild(icon, 0, kRecordingIconTag);
}

void HUDLayer::hideRecordingIcon() {
    if (communityButton_)
        communityButton_->removeChildByTag(kRecordingIconTag);
}
