/*
 * Puts two kinds of reminder on the HUD: a number on the action menu, summed from what several
 * managers report as waiting, and flickering buttons that point to places in the factory or to an
 * offer. checkAlert() goes through the alert types, asks isDue() about each, and shows or hides
 * its button; viewAlert() then opens the offers or turns the camera to the first waiting place.
 * The type number ties it together, as index into the pictures and alertButtons_, as child tag and
 * as place in the column. A button is made when first needed and from then on hidden by its scale,
 * so it can be shown again without being rebuilt.
 */
#include "factory/HUDLayer.h"

#include "actions/GxActions.h"
#include "base/GxNumbers.h"
#include "collection/BreedingWindow.h"
#include "events/EventManager.h"
#include "ext/GxForeach.h"
#include "ext/GxSpriteExt.h"
#include "ext/RHDict.h"
#include "factory/MainGameLayer.h"
#include "gacha/Gacha.h"
#include "gacha/GachaManager.h"
#include "player/MarkTags.h"
#include "player/Player.h"
#include "quests/QuestManager.h"
#include "research/ResearchManager.h"
#include "research/WorkerCraftingManager.h"
#include "scene/GxDirector.h"
#include "services/GameManager.h"
#include "social/SocialManager.h"
#include "ui/GuiInfo.h"

#include <cmath>

namespace {

/// Each has two frames, with "1.png" and "2.png" after its name.
constexpr const char* kAlertPictures[HUDLayer::kAlertTypeCount] = {"alertButton", "toolAlert", "alertDonut",
                                                                   "new_offer_button"};
constexpr int kAlertZ = 10;
constexpr float kAlertColumnX = 0.95f;
constexpr float kLowestAlertY = 44;
constexpr float kOfferAlertDistance = 44;

Player& player() {
    return *Player::get();
}

// A missing pool counts as an empty one, so callers can compare or add without a null test of
// their own.
int countOf(const GxArray* array) {
    return array ? static_cast<int>(array->count()) : 0;
}

/// The places in the factory that call for the player.
const GxArray* alertsOfType(int type) {
    // The offer has no pool of places and falls to the default. isDue() therefore asks hasOffer()
    // for it, and aimAtAlert() finds a count of 0 and leaves the camera alone.
    switch (type) {
    case HUDLayer::kGeneralAlert:
        return player().getAlertPool();
    case HUDLayer::kToolAlert:
        return player().getToolAlertPool();
    case HUDLayer::kDonutAlert:
        return player().getDonutAlertPool();
    default:
        return nullptr;
    }
}

bool hasOffer() {
    for (GxDictionary* event : GxForeach<GxDictionary>(EventManager::get()->getAllCustomEvent())) {
        if (RHDict(event).isOffer())
            return true;
    }
    return false;
}

bool isDue(int type) {
    return type == HUDLayer::kOfferAlert ? hasOffer() : countOf(alertsOfType(type)) > 0;
}

GxAction* makeFlicker(const std::string& name, float secondsPerFrame) {
    return GxRepeat::create(
        GxAnimate::create(GxAnimation::createWithNames({name + "1.png", name + "2.png"}, secondsPerFrame)), 5);
}

} // namespace

// Badges

void HUDLayer::checkAllNotification() {
    // The first count is turned into a double, so the whole sum is made in double and can't
    // overflow before gxSaturatedInt() brings it back to an int.
    const int total = gxSaturatedInt(static_cast<double>(getNotificationNumberForCollectionMenu()) +
                                     getNotificationNumberForMysteryMenu() + getNotificationNumberForQuestMenu() +
                                     getNotificationNumberForSocialMenu() + getNotificationNumberForEmployeesMenu() +
                                     getNotificationNumberForLaboratory());
    // The mark is rebuilt only for a new total. When the buttons aren't complete or the menu is
    // scaled to 0, the total isn't stored either, so the change is still noticed by a later call.
    if (total == notificationTotal_ || bottomButtons_->count() < kMenuSlotCount || actionMenu_->getScale() == 0)
        return;
    notificationTotal_ = total;
    // A running action could turn or move the button again after it is set straight, so the
    // actions stop first.
    actionMenu_->stopAllActions();
    actionMenu_->setRotation(0);
    placeActionButton();
    gxLog("NEED TO MAKE NOTIFICATION SPRITE FOR ACTION MENU");
    player().makeNotificationSpriteForSprite(actionMenu_, total, true);
    // The "new" mark and the number exclude each other: the mark shows only while nothing is
    // counted.
    if (GxNode* mark = actionMenu_->getChildByTag(MarkTags::kNew))
        mark->setVisible(total == 0);
}

int HUDLayer::getNotificationNumberForLaboratory() {
    return getNotificationNumberForBreedingMenu() + getNotificationNumberForResearchMenu() +
           WorkerCraftingManager::get()->getNumberOfNotificationForCarftingMenu();
}

int HUDLayer::getNotificationNumberForBreedingMenu() {
    // Breeding adds at most 1. isWorthAVisit() is asked only once both tutorials are finished.
    const bool canBreed = player().isTutorialFinished("lab") && player().isTutorialFinished("breeding");
    return canBreed && BreedingWindow::isWorthAVisit() ? 1 : 0;
}

int HUDLayer::getNotificationNumberForResearchMenu() {
    return ResearchManager::get()->getNotificationNumberForResearchMenu();
}

int HUDLayer::getNotificationNumberForCollectionMenu() {
    return countOf(player().getCarCollectionPool());
}

int HUDLayer::getNotificationNumberForMysteryMenu() {
    // Videos count only while they can be watched, and a card counts until its "isRevealed" is 1.
    // With 2 videos and cards at 1, 0 and 0 the result is 4.
    const int videos = player().isRewardedVideoEnabledAndAvailable() ? player().getAvailableRewardedVideos() : 0;
    int cards = 0;
    for (GxDictionary* card : GxForeach<GxDictionary>(player().getMysteryCardPool()))
        cards += RHDict(card).getInt("isRevealed") != 1;
    return gxSaturatedSum(videos, cards);
}

int HUDLayer::getNotificationNumberForEmployeesMenu() {
    const GxDictionary* machines = GachaManager::get()->getAllGachaData();
    if (!machines)
        return 0;
    int tries = 0;
    for (const auto& [name, object] : *machines) {
        if (const auto* machine = machines->get<Gacha>(name))
            tries += machine->getNbTry();
    }
    return tries;
}

int HUDLayer::getNotificationNumberForQuestMenu() {
    // New quests aren't announced while one is active.
    return QuestManager::get()->questIsActive() ? 0 : QuestManager::get()->getNumberOfNewQuest();
}

int HUDLayer::getNotificationNumberForSocialMenu() {
    return countOf(SocialManager::get()->getRequestPool());
}

// Alerts

void HUDLayer::checkAlert() {
    // Away from the factory the buttons keep the state they have.
    if (!isOnFactory())
        return;
    // The buttons normally need the factory in view, with no window above it. A running tutorial
    // that is past "firstCar" shows them even so, but a locked camera overrules both.
    const bool isFactoryInView = GuiInfo::isLesserOrEqualGuiLevel(0) && alertsShown_;
    const bool isTaught = player().isRunningTutorial() && player().isTutorialFinished("firstCar");
    const bool show = !isCameraLocked() && (isFactoryInView || isTaught);

    for (int type = 0; type < kAlertTypeCount; ++type) {
        // The result is stored back because the first call for a type creates the sprite; later
        // calls return the same one.
        if (show && isDue(type))
            alertButtons_[type] = displayAlertButtonSprite(alertButtons_[type], kAlertPictures[type], type);
        else
            hideAlertButton(type);
    }
    // hideAlertButton() leaves a button in alerts_, so this tells that a button has been put
    // there, not that one is visible now.
    if (show)
        alertButtonsShown_ = !alerts_->isEmpty();
}

void HUDLayer::unhideAlert() {
    if (alertButtonsShown_)
        return;
    alertsShown_ = true;
    scaleAlerts(1);
}

void HUDLayer::scaleAlerts(float scale) {
    for (GxSprite* button : GxForeach<GxSprite>(alerts_))
        button->setScale(scale);
}

GxSprite* HUDLayer::displayAlertButtonSprite(GxSprite* sprite, const std::string& name, int type) {
    if (!sprite)
        sprite = makeAlertButtonWithName(name, type);
    sprite->setScale(1);
    // This runs at each check while the alert is due, so the test keeps a button from entering the
    // list twice.
    if (!alerts_->containsObject(sprite))
        alerts_->addObject(sprite);
    return sprite;
}

GxSprite* HUDLayer::makeAlertButtonWithName(const std::string& name, int type) {
    GxSprite* button = GxSpriteExt::useAliasTexParams(GxSprite::createOrEmpty(name + "1.png"));
    // A quick burst draws the eye, then a slow run follows, and the pair repeats without end.
    button->runAction(GxRepeatForever::create(GxSequence::create({makeFlicker(name, 0.05f), makeFlicker(name, 0.3f)})));
    // The offer stands beside the column, over the road: higher up it would lie on what calls in the factory.
    const GxPoint lowest{std::floor(GxDirector::get()->getWinSize().width * kAlertColumnX), kLowestAlertY};
    // The type is the row: with buttons 40 points high, type 1 stands at 44 + 40 = 84 and type 2
    // at 124.
    button->setPosition(type == kOfferAlert ? lowest - GxPoint(kOfferAlertDistance, 0)
                                            : lowest + GxPoint(0, type * button->getContentSize().height));
    bottomInterface_->addChild(button, kAlertZ, type);
    return button;
}

void HUDLayer::hideAlertButton(int type) {
    // Scale 0 hides the button but keeps it as a child with its animation. A type out of range or
    // without a button is ignored.
    if (type >= 0 && type < kAlertTypeCount && alertButtons_[type])
        alertButtons_[type]->setScale(0);
}

void HUDLayer::viewAlert(int type) {
    if (alerts_->isEmpty())
        return;
    if (type == kOfferAlert) {
        EventManager::get()->makeOffersEvent();
        click();
        GameManager::get()->logGameEvent("OFFERS_BUTTON_PRESSED");
        return;
    }
    // The camera turns first; the check afterwards brings the buttons in line with what is still
    // due.
    aimAtAlert(type, MainGameLayer::getUsualFocus());
    checkAlert();
}

void HUDLayer::aimAtAlert(int type, float across) {
    const GxArray* alerts = alertsOfType(type);
    MainGameLayer* factory = player().getMainGameLayer();
    if (countOf(alerts) == 0 || !factory)
        return;
    // With several places waiting, the camera goes to the first in the pool.
    factory->aimCameraAt(RHDict(alerts->at<GxDictionary>(0)).getPoint("alertPosition"), 0, across);
}
