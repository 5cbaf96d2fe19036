#include "platform/NotificationBridge.h"

#include "campaigns/CampaignManager.h"
#include "events/EventManager.h"
#include "ext/GxAfter.h"
#include "ext/RHArray.h"
#include "factory/FactoryHud.h"
#include "factory/HUDLayer.h"
#include "factory/MainGameLayer.h"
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
    if (!pendingType_.empty() && player && player->isStartUpComplete())
        parseUserType(std::exchange(pendingType_, {}));
}

void NotificationBridge::parseUserType(const std::string& type) {
    const RHDict properties = RHDict::create();
    properties.setString("type", type);
    properties.setString("campaign_id", CampaignManager::get()->getCampaignId());
    GameManager::get()->logGameEvent("OPEN_APP_FROM_NOTIFICATION", properties);

    if (type == "missYou36" || (type == "breeding" && !isEggCollected())) {
        openLaboratory(showBreeding);
    } else if (type == "allCarAreSold") {
        showFirstShop();
    } else if (type == "research") {
        openLaboratory(showResearch);
    } else if (!PromisedGifts::isPromised(type)) {
        gxLog("The reminder %s brings nothing that is still owed", type.c_str());
    } else if (type == "missYou48") {
        displayReward("deeplinkRewardMysteryCards.plist");
    } else if (type == "missYou96") {
        displayReward("deeplinkRewardCash.plist");
    }
}

void NotificationBridge::displayReward(const std::string& fileName) {
    constexpr const char* kEventName = "message1";
    const RHDict events = DiskDataManager::loadTable(fileName);
    if (events.hasObject(kEventName))
        EventManager::get()->displayCustomEventByName(kEventName, events, "body");
}
