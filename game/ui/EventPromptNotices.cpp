/*
 * Builds the prompts that report on the game itself and carries out what their buttons do. A
 * factory function has describe turn text keys into an EventPromptData, adds the actions and
 * whatever they will work on, and passes it to createWithData, so its result is null when a
 * picture is missing. The green button's action runs once the prompt has closed and finds its
 * subject in data_ or targetObject_. The orange button's action runs with the prompt still open
 * and has to close it itself if it should go.
 */
#include "ui/EventPrompt.h"

#include "actions/GxInstantActions.h"
#include "app/AppDelegate.h"
#include "base/GxString.h"
#include "base/GxText.h"
#include "battle/Battle.h"
#include "brand/NewsReportTV.h"
#include "campaigns/CampaignManager.h"
#include "collection/BreedingWindow.h"
#include "collection/CarDetailsBox.h"
#include "collection/DetailBoxBuilder.h"
#include "ext/GxLocalize.h"
#include "factory/LayerBuilder.h"
#include "factory/MainGameLayer.h"
#include "platform/PlatformInterface.h"
#include "player/Player.h"
#include "player/PromisedGifts.h"
#include "products/CarLockManager.h"
#include "products/CarRenderer.h"
#include "research/LaboratoryMenu.h"
#include "research/WorkerCraftingMenu.h"
#include "scene/GxDirector.h"
#include "services/CashReport.h"
#include "store/StoreCategory.h"
#include "ui/ScrollingList.h"
#include "workers/EmployeesMenu.h"
#include "workers/Worker.h"
#include "workers/WorkerDetails.h"
#include "workers/WorkerManager.h"

namespace {

/// The friend list invites through the social network's own dialog.
constexpr int kSelectionByInvitationDialog = 3;

// Accepts null, so callers can pass the result of a create function straight in. Without a factory
// layer the window isn't shown.
void showOverFactory(GxNode* window) {
    MainGameLayer* factory = Player::get()->getMainGameLayer();
    if (factory && window)
        factory->addPopupWindow(window, 0);
}

} // namespace

// The notices

EventPrompt* EventPrompt::createForNewsReport() {
    return createWithData(describe(
        {"title_event_news_report", "lbl_event_news_report", "lbl_event_news_report_tail", "btn_event_news_report"},
        &EventPrompt::makeTVReport));
}

EventPrompt* EventPrompt::createForCollection() {
    return createWithData(describe(
        {"title_event_collection", "lbl_event_collection", "lbl_event_collection_tail", "btn_event_collection"},
        &EventPrompt::displayCollection));
}

EventPrompt* EventPrompt::createForDailyGift() {
    EventPromptData data = describe({"title_event_daily_gift", "lbl_event_daily_gift", "lbl_event_daily_gift_tail",
                                     "btn_event_daily_gift", "btn_event_daily_gift2"},
                                    &EventPrompt::displayItemMenu);
    // inviteFriends doesn't close the prompt, and only the green button hands out the gift. A
    // player can therefore invite first and take the gift afterwards.
    data.secondAction = &EventPrompt::inviteFriends;
    return createWithData(data);
}

EventPrompt* EventPrompt::createForNewCarInCollection() {
    return createWithData(describe({"title_event_collection_new_car", "lbl_event_collection_new_car",
                                    "lbl_event_collection_new_car_tail", "btn_event_collection_new_car"},
                                   &EventPrompt::displayCollection));
}

EventPrompt* EventPrompt::createForBreedingIsFinish() {
    return createWithData(
        describe({"title_event_breeding", "lbl_event_breeding", "lbl_event_breeding_tail", "btn_event_breeding"},
                 &EventPrompt::displayBreedingWindow));
}

EventPrompt* EventPrompt::createForCraftingIsFinish() {
    return createWithData(
        describe({"title_event_crafting", "lbl_event_crafting", "lbl_event_crafting_tail", "btn_event_crafting"},
                 &EventPrompt::displayCraftingWindow));
}

EventPrompt* EventPrompt::createForStageKitCar(int productIndex) {
    // The first line has no key here because it must be filled with the car's name and stage kit
    // below.
    EventPromptData data =
        describe({"title_event_stage_kit", nullptr, "lbl_event_stage_kit_tail", "btn_event_stage_kit"},
                 &EventPrompt::displayCarMenuDetails);
    CarLockManager* catalogue = CarLockManager::get();
    // The name is used without a check, so productIndex must be that of a car the catalogue can
    // name.
    const GxString* name = catalogue->getLocalizedCarNameForIndex(productIndex);
    data.line1 = gxFormatText(GxLocalize("lbl_event_stage_kit"), name->getCString(),
                              catalogue->getStageKitForCarIndex(productIndex));
    // Kept for displayCarMenuDetails, which runs after this function has returned and has no other
    // way to know the car.
    data.productIndex = productIndex;
    return createWithData(data);
}

EventPrompt* EventPrompt::createForNewCarUnlock(int productIndex) {
    EventPromptData data = describe(
        {"title_event_car_unlock", "lbl_event_car_unlock", "lbl_event_car_unlock_tail", "btn_event_car_unlock"},
        &EventPrompt::displayCarDetails);
    // Read back by displayCarDetails when the green button is pressed.
    data.productIndex = productIndex;
    return createWithData(data);
}

EventPrompt* EventPrompt::createForNoMoreDonuts() {
    return createWithData(describe({"title_event_no_more_donuts", "lbl_event_no_more_donuts",
                                    "lbl_event_no_more_donuts_tail", "btn_event_no_more_donuts"},
                                   &EventPrompt::displayDonutsShop));
}

EventPrompt* EventPrompt::createForGetMoreCash() {
    return createWithData(
        describe({"title_event_more_cash", "lbl_event_more_cash", "lbl_event_more_cash_tail", "btn_ok"},
                 &EventPrompt::displayShopCash));
}

EventPrompt* EventPrompt::createForTimeHasChanged() {
    // Done before the prompt is built, so the resources go even if createWithData returns null.
    keepOnlyPaidResources();
    EventPromptData data =
        describe({"title_event_time_changed", "lbl_event_time_changed", "lbl_event_time_changed_tail", "btn_ok"});
    // What the player gains while the prompt is open would otherwise outlast the first removal.
    data.resetPaidResourcesOnClose = true;
    return createWithData(data);
}

EventPrompt* EventPrompt::createForNewLanguage() {
    return createWithData(
        describe({"title_event_new_language", "line1_event_new_language", "line2_event_new_language", "btn_ok"}));
}

EventPrompt* EventPrompt::createForChangeLanguage(const std::string& code) {
    EventPromptData data = describe(
        {"title_event_change_language", "lbl_event_change_language", "lbl_event_change_language_tail", "btn_ok"},
        &EventPrompt::changeLanguage);
    // Not checked here. changeLanguage tests the code when the player confirms.
    data.languageCode = code;
    return createWithData(data);
}

EventPrompt* EventPrompt::createForMustPauseCampaign() {
    return createWithData(describe(
        {"title_event_must_pause", "lbl_event_must_pause", "lbl_event_must_pause_tail", "btn_event_must_pause"},
        &EventPrompt::pauseCampaign));
}

EventPrompt* EventPrompt::createForResumeCampaign() {
    // The orange button has a text but no action of its own, so it just closes the prompt.
    // resumeCampaign isn't called and the player's own quest goes on.
    return createWithData(
        describe({"title_event_must_pause", "lbl_event_resume_campaign", "lbl_event_resume_campaign_tail",
                  "btn_event_resume_campaign", "btn_event_keep_quest"},
                 &EventPrompt::resumeCampaign));
}

EventPrompt* EventPrompt::createForBattleRestoreLife() {
    const Battle* battle = Player::get()->getCurrentBattleScene();
    if (!battle)
        return nullptr;
    EventPromptData data = describe({"title_event_battle_restore", nullptr, nullptr, "btn_event_battle_restore",
                                     "btn_event_battle_restore_abandon"},
                                    &EventPrompt::restoreTeamLife);
    // The price is named only while it is still owed. With a respawn cost of 5 and nothing paid
    // yet, the 5 is put into the text; once the revival is paid, the other text appears without a
    // number.
    data.line1 = battle->isRevivalPaid()
                     ? GxLocalize("lbl_event_battle_restore_paid")
                     : gxFormatText(GxLocalize("lbl_event_battle_restore"), battle->getRespawnCost());
    data.secondAction = &EventPrompt::youLoseBattle;
    // The battle waits for a decision, so canExit returns false and only the two buttons lead on:
    // revive the team or lose.
    data.needsAnswer = true;
    return createWithData(data);
}

EventPrompt* EventPrompt::createNewFeatureRestRoom() {
    return createWithData(describe({"lbl_tutorial_restroom_title", "lbl_event_restroom_available", nullptr, "btn_ok"},
                                   &EventPrompt::openEmployeeMenu));
}

EventPrompt* EventPrompt::createNewFeatureCrafting() {
    return createWithData(describe(
        {"title_event_crafting_available", "lbl_event_crafting_available", "lbl_event_crafting_available2", "btn_ok"},
        &EventPrompt::openLaboratoryMenu));
}

EventPrompt* EventPrompt::createNewFeatureFuse(Worker* worker) {
    EventPromptData data = describe(
        {"title_event_upgrade_available", "lbl_event_upgrade_available", "lbl_event_upgrade_available2", "btn_ok"},
        &EventPrompt::openWorkerDetails);
    // Stored as a plain GxObject, which is why openWorkerDetails casts it back to Worker.
    data.targetObject = worker;
    return createWithData(data);
}

EventPrompt* EventPrompt::createForExitGame() {
    return createWithData(
        describe({"title_event_exit_game", "lbl_event_exit_game", "lbl_event_exit_game_tail", "btn_yes"},
                 &EventPrompt::exitGame));
}

// What their buttons do

void EventPrompt::makeTVReport() {
    // If popupAreOn() is false at the time of the tap, the prompt has closed and no report is
    // created.
    if (!Player::get()->popupAreOn())
        return;
    showOverFactory(NewsReportTV::create());
}

void EventPrompt::displayCollection() {
    GxDirector::get()->pushScene(LayerBuilder::get()->createCollectionLayer());
}

void EventPrompt::displayItemMenu() {
    // An earlier gift still promised is handed out together with today's: two random items and
    // both tutorials finished. Otherwise it is one item and only kDailyGift. The list is created
    // last, when the items have been added.
    if (PromisedGifts::isPromised(kEarlierDailyGift)) {
        WorkerManager::get()->addRandomItem();
        Player::get()->finishTutorial(kEarlierDailyGift);
    }
    WorkerManager::get()->addRandomItem();
    Player::get()->finishTutorial(kDailyGift);
    Player::get()->addPopupWindow(ScrollingList::create("Items", 0, nullptr), 0);
}

// The prompt stays beneath the list, so that the gift can still be taken.
void EventPrompt::inviteFriends() {
    ScrollingList* list = ScrollingList::create("Friends", kSelectionByInvitationDialog, this);
    if (!list)
        return;
    list->switchCategoryTo(0);
    Player::get()->addPopupWindowDelayed(list, 0);
}

void EventPrompt::displayBreedingWindow() {
    if (!Player::get()->popupAreOn())
        return;
    // Offline, the green button does no more than close the prompt.
    if (PlatformInterface::isConnectedToNet())
        showOverFactory(BreedingWindow::create());
}

void EventPrompt::displayCraftingWindow() {
    GxDirector::get()->pushScene(WorkerCraftingMenu::scene());
}

void EventPrompt::displayCarMenuDetails() {
    // Opens a box over the factory, whereas displayCarDetails pushes a whole scene for its car.
    showOverFactory(DetailBoxBuilder::get()->createCarDetailBox(data_.productIndex));
}

void EventPrompt::displayCarDetails() {
    GxDirector::get()->pushScene(CarRenderer::get()->createCarRevealScene(data_.productIndex));
}

void EventPrompt::displayDonutsShop() {
    Player::get()->openShopOnCategory(kDonutsCategory);
}

void EventPrompt::displayShopCash() {
    Player::get()->openShopOnCategory(kCashCategory);
}

void EventPrompt::pauseCampaign() {
    CampaignManager::get()->pauseCampaign();
}

void EventPrompt::resumeCampaign() {
    // Resumed first, so that the main window opens on a campaign that is running again.
    CampaignManager::get()->resumeCampaign();
    CampaignManager::get()->displayCampaignMainWindow();
}

void EventPrompt::restoreTeamLife() {
    // Runs from the green button and again as the callback after a purchase of cash. The battle
    // may have ended in between, so it is fetched anew.
    const Battle* battle = Player::get()->getCurrentBattleScene();
    if (!battle)
        return;
    // A revival already paid for skips the charge below, so it can't be paid twice.
    if (battle->isRevivalPaid())
        return restoreTeamLifeValid();
    Player* player = Player::get();
    const int cost = battle->getRespawnCost();
    EventPrompt* offer = this;
    // After the green button this prompt has no parent any more. If the cash is short, a fresh
    // prompt takes its place, or the player could return to a battle with nothing to answer. With
    // a cost of 10 and 4 in cash a new one is added; with exactly 10, `cost > cash` is false and
    // this one pays. When the callback runs on a prompt still on screen, getParent() isn't null
    // and no second one is stacked on it.
    if (cost > player->getGeneralCashValue() && !getParent()) { // The way to the cash may lead back without any.
        offer = createForBattleRestoreLife();
        player->addPopupWindow(offer, 0);
    }
    // The callback belongs to the prompt that is on screen, so a later success closes that one. On
    // failure nothing has been paid, and neither the report nor the revival may follow.
    if (!player->substractCash(cost, GxCallFunc::create(offer, &EventPrompt::restoreTeamLife)))
        return;
    reportCashSpent(cost, "restore battle team");
    restoreTeamLifeValid();
}

void EventPrompt::restoreTeamLifeValid() {
    gxLog("RESTORETEAMLIFEVALID");
    // The battle isn't checked again: restoreTeamLife has done so and must stay the way in.
    Player::get()->getCurrentBattleScene()->payToReliveTeam();
    // Needed when the call came from a purchase, with the prompt still up. After the green button
    // it has closed already and this changes nothing.
    eraseObject();
}

void EventPrompt::youLoseBattle() {
    // An orange button's action has to close the prompt itself, and needsAnswer bars the other
    // ways out. Nothing below uses a member of the prompt.
    eraseObject();
    if (Battle* battle = Player::get()->getCurrentBattleScene())
        battle->drawYouLose();
}

void EventPrompt::changeLanguage() {
    // A language that isn't granted leaves everything as it was: no save, no clearing and no exit.
    if (!AppDelegate::isGrantLanguage(data_.languageCode))
        return;
    Player* player = Player::get();
    // Set before saveAfterExit, so that the save is made with the new language in place.
    player->setLanguage(data_.languageCode);
    player->addLocalizationReferences();
    player->saveAfterExit();
    // Downloaded texts and pictures go, to be fetched again in the new language.
    PlatformInterface::clearDocumentDir();
    // Comes last, since the steps above must be done before the application ends.
    exitGame();
}

void EventPrompt::openEmployeeMenu() {
    Player::get()->addPopupWindow(EmployeesMenu::createWithItems(), 0);
}

void EventPrompt::openLaboratoryMenu() {
    GxDirector::get()->pushScene(LaboratoryMenu::scene("lab"));
}

void EventPrompt::openWorkerDetails() {
    // The cast gives null for a missing target as well as for one that isn't a Worker, and then no
    // window opens.
    if (auto* worker = dynamic_cast<Worker*>(targetObject_.data()))
        Player::get()->addPopupWindow(WorkerDetails::create(worker), 0);
    // Lets go of the worker, so a second call opens nothing.
    targetObject_ = nullptr;
}

void EventPrompt::exitGame() {
    GxApplication::get()->applicationWillTerminate();
}
