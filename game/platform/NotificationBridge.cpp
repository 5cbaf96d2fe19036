/*
 * Polls for the type of an opened notification and acts on it once start-up is complete. The first
 * tick that gets that far puts gifts that are still noted in the settings back into the mail; then
 * a waiting type goes to parseUserType. That logs the opening, puts the promised gifts into the
 * mail, and may open a laboratory window, the first shop or the gift's page. The note in the
 * settings bridges the time between the opening of a reminder and the saving of the mail.
 */
#include "platform/NotificationBridge.h"

#include "addons/GxLocalNotification.h"
#include "campaigns/CampaignManager.h"
#include "events/EventManager.h"
#include "ext/GxAfter.h"
#include "ext/RHArray.h"
#include "factory/FactoryHud.h"
#include "factory/HUDLayer.h"
#include "factory/MainGameLayer.h"
#include "files/GxUserSettings.h"
#include "player/DeferredSave.h"
#include "player/Player.h"
#include "player/PromisedGifts.h"
#include "products/BreedingKeys.h"
#include "products/CarLockManager.h"
#include "research/LaboratoryMenu.h"
#include "research/ResearchCompleteBar.h"
#include "scene/GxDirector.h"
#include "scene/GxScheduler.h"
#include "services/GameManager.h"
#include "shops/CommercialShop.h"
#include "storage/DiskDataManager.h"

namespace {

constexpr float kTickSeconds = 0.5f;
constexpr float kLaboratoryWindowDelay = 1;

struct Gift {
    const char* type;
    const char* file;
};

/// Of the reminders that bring one when they are opened.
constexpr Gift kGifts[] = {{PromisedGifts::kCardReminder, "deeplinkRewardMysteryCards.plist"},
                           {PromisedGifts::kCashReminder, "deeplinkRewardCash.plist"}};

void showBreeding(LaboratoryMenu& laboratory) {
    laboratory.displayBreedingMenu();
}

void showResearch(LaboratoryMenu& laboratory) {
    ResearchCompleteBar::hideCurrentBar();
    laboratory.displayResearchMenu();
}

void leaveOpenLaboratory() {
    const GxScene* scene = GxDirector::get()->getRunningScene();
    if (auto* laboratory = scene ? dynamic_cast<LaboratoryMenu*>(scene->getChildAt(0)) : nullptr)
        laboratory->exitMenu();
}

/// A new player, who may still be in his first lesson, isn't taken to a place that he doesn't know.
void openLaboratory(void (*showWindow)(LaboratoryMenu&)) {
    HUDLayer* hud = factoryHud();
    if (!hud || !hud->isLaboratoryKnown())
        return;
    leaveOpenLaboratory();
    LaboratoryMenu* laboratory = hud->validateLab();
    // Captured by value, since this runs a second after openLaboratory has returned. Whether the
    // laboratory accepts touches is asked then and not now, so one that has become busy meanwhile
    // is left alone.
    const auto showUnlessBusy = [=] {
        if (laboratory->acceptsTouches())
            showWindow(*laboratory);
    };
    gxAfter(laboratory, kLaboratoryWindowDelay, showUnlessBusy);
}

/// An open breeding window has collected the egg as soon as the game went on, and is about to reveal the species.
bool isEggCollected() {
    return RHDict(CarLockManager::get()->getBreedStatus()).getDouble(BreedingKeys::kFinish) == 0;
}

void showFirstShop() {
    const RHArray street = Player::get()->getCommercialShopLine();
    auto* shop = dynamic_cast<CommercialShop*>(street.getObjectAt(0));
    MainGameLayer* factory = Player::get()->getMainGameLayer();
    if (shop && factory)
        factory->moveCameraTo(shop->getMovePosition(), 0);
}

void keepSetting(const char* name, const std::string& text) {
    GxUserSettings::get()->setStringForKey(name, text);
    GxUserSettings::get()->flush();
}

/// There it waits until it is taken.
void putIntoMail(const Gift& gift) {
    const RHDict letter = RHDict::create();
    letter.setDictionary(gift.file, RHDict(DiskDataManager::loadTable(gift.file)).getDictionary("message1"));
    EventManager::get()->addCustomEventByName(gift.file, letter, /*stampStartDate*/ false);
    // The reference outlives the wait because both callers pass elements of kGifts, which has
    // static storage. A local Gift could be gone by the time this runs.
    whenOnDisk([&gift] { keepSetting(gift.type, ""); });
}

/// The device forgets a reminder that was opened, so its gift is noted here until the mail is saved.
void bringBackGifts() {
    for (const Gift& gift : kGifts) {
        if (PromisedGifts::isPromised(gift.type) && !GxUserSettings::get()->getStringForKey(gift.type).empty())
            putIntoMail(gift);
    }
}

/// By whatever reminder he came, since the next leaving cancels the others.
void takeGifts() {
    for (const Gift& gift : kGifts) {
        if (!PromisedGifts::isPromised(gift.type))
            continue;
        // The note is written before the reminder is cancelled and the mail is filled. If the game
        // dies in between, bringBackGifts finds the note at the next start.
        keepSetting(gift.type, "opened");
        GxLocalNotification::cancelAllWithType(gift.type, "daveruruVidod.mp3");
        putIntoMail(gift);
    }
}

} // namespace

NotificationBridge* NotificationBridge::get() {
    static auto* instance = new NotificationBridge();
    return instance;
}

NotificationBridge::NotificationBridge() {
    GxScheduler::get()->schedule(this, &NotificationBridge::handlePendingNotification, kTickSeconds);
}

void NotificationBridge::handlePendingNotification(float) {
    const Player* player = Player::get();
    if (!player || !player->isStartUpComplete())
        return;
    // The exchange hands back the old value, so gifts are brought back once per run. This must
    // come before parseUserType, whose fresh notes could otherwise make bringBackGifts put the
    // same gifts into the mail a second time.
    if (!std::exchange(hasStarted_, true))
        bringBackGifts();
    // The type is emptied before it is handled, so the next tick doesn't handle it again.
    if (!pendingType_.empty())
        parseUserType(std::exchange(pendingType_, {}));
}

void NotificationBridge::parseUserType(const std::string& type) {
    GameManager::get()->logGameEvent("OPEN_APP_FROM_NOTIFICATION",
                                     {{"type", type}, {"campaign_id", CampaignManager::get()->getCampaignId()}});
    takeGifts();

    // With a finish time of 0 the type "breeding" opens no window, while "missYou36" tries to open
    // it regardless.
    if (type == "missYou36" || (type == "breeding" && !isEggCollected())) {
        openLaboratory(showBreeding);
    } else if (type == "allCarAreSold") {
        showFirstShop();
    } else if (type == "research") {
        openLaboratory(showResearch);
    }
    // This has to follow takeGifts: displayReward looks the mail up by the file name under which
    // putIntoMail added it, and does nothing when it finds none.
    for (const Gift& gift : kGifts) {
        if (type == gift.type)
            displayReward(gift.file);
    }
}

void NotificationBridge::displayReward(const std::string& fileName) {
    EventManager& events = *EventManager::get();
    if (GxDictionary* gift = events.getEventForIdentifier(fileName))
        events.displayOnlineEventAtIndex(static_cast<int>(events.getAllCustomEvent()->indexOfObject(gift)));
}
