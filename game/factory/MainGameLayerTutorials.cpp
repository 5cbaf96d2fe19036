/*
 * Leads the player through the tutorials. An opened tutorial becomes currentTutorial_, and its
 * buttons reach performTutorialActionByName by name: the action either starts a wait or ends the
 * tutorial. A wait raises a flag and moves the speaker out of the way, sometimes locking the
 * camera. The methods at the end report what the player has done: they clear the flag, then turn
 * the page or close the tutorial. A wait that locks the camera needs its report to unlock it
 * again, as the four for selling, shop, feeding and options do.
 */
#include "factory/MainGameLayer.h"

#include "actions/GxActions.h"
#include "ext/GxAfter.h"
#include "ext/GxForeach.h"
#include "ext/GxLocalize.h"
#include "ext/GxThreadExecutor.h"
#include "ext/RHArray.h"
#include "factory/FactoryHud.h"
#include "factory/HUDLayer.h"
#include "player/Player.h"
#include "products/Car.h"
#include "products/CarLockManager.h"
#include "quests/TutorialMenu.h"
#include "scene/GxDirector.h"
#include "shops/CommercialEmptyLot.h"
#include "shops/CommercialShop.h"
#include "ui/DialogBox.h"
#include "ui/GuiInfo.h"
#include "ui/Notices.h"
#include "workers/Worker.h"

#include <map>

namespace {

constexpr float kSecondsBetweenPolls = 0.1f;
constexpr float kCameraSeconds = 2;
constexpr float kSecondsToLookBack = 0.5f;
constexpr int kDonutsForALike = 10;
constexpr int kDialogZ = 100;
constexpr const char* kFirstCar = "firstCar";

/// What else happens when a tutorial's speaker steps aside for the player.
enum Aside { kBottomBar = 1, kTopBar = 2, kLockedCamera = 4, kActionMenu = 8 };

/// Where its options can be opened: beside a buyer they can't.
GxNode* findProductOnSale() {
    // Shops are asked in the order of the line and the first figure found wins, so several
    // products on sale still give the camera one target.
    for (const CommercialShop* shop : GxForeach<CommercialShop>(Player::get()->getCommercialShopLine())) {
        if (GxNode* figure = shop->findFigureOnSale())
            return figure;
    }
    return nullptr;
}

// Uses aimCameraAt, which ignores the lock that moveCameraTo obeys: during a wait, stepAside has
// already locked the camera when this runs. Without a product on sale the camera stays where it
// is.
void showProductOnSale(MainGameLayer& factory, float seconds) {
    if (const GxNode* product = findProductOnSale())
        factory.aimCameraAt(*product, seconds, TutorialMenu::kBesideBubble);
}

void showPlot(MainGameLayer& factory, float seconds) {
    factory.aimCameraAt(MainGameLayer::viewOfPlot(), seconds);
}

struct Wait {
    void (MainGameLayer::*setFlag)(bool);
    // A sum of Aside bits: kLockedCamera | kActionMenu is 4 + 8 = 12, and stepAside tests each bit
    // by itself.
    int aside;
    /// Takes the camera where the player has to do his part.
    void (*show)(MainGameLayer& factory, float seconds) = nullptr;
    /// Whether a product shows that he has done it: before the game was left, or while he read the page.
    bool (*isDone)(const Car&) = nullptr;
};

const std::map<std::string, Wait> kWaitsByAction = {
    {"tutorialWaitSelectCar",
     {&MainGameLayer::setWaitSelectCar, kBottomBar, nullptr, [](const Car& car) { return car.getCarToBuild() > 0; }}},
    {"tutorialWaitWorkerToBeSent",
     {&MainGameLayer::setWaitSendWorker, kBottomBar, nullptr,
      [](const Car& car) { return car.getCarBuildingStep() > 1; }}},
    {"tutorialWaitToMoveNextPosition",
     {&MainGameLayer::setWaitToMoveNextPosition, kBottomBar, nullptr,
      [](const Car& car) { return car.getCarSlotPosition() > 0; }}},
    {"tutorialWaitBuildFrame", {&MainGameLayer::setWaitBuildFrame, kBottomBar}},
    {"tutorialWaitPaint", {&MainGameLayer::setWaitPaint, kBottomBar | kTopBar}},
    {"tutorialWaitCarToBeSold", {&MainGameLayer::setWaitCarSold, kBottomBar | kLockedCamera}},
    {"tutorialWaitToDisplayCarOptions", {&MainGameLayer::setWaitCarToDisplayOptions, kLockedCamera, showProductOnSale}},
    {"tutorialWaitFirstShopToBeSelected",
     {&MainGameLayer::setWaitingShopToBeSelected, kLockedCamera | kActionMenu, showPlot}},
    {"tutorialWaitFeedWorker", {&MainGameLayer::setWaitingWorkerToBeFed, kBottomBar | kLockedCamera}},
};

// One product that meets the test is enough. A wait without a test, such as the one for painting,
// never counts as done and so is always taught.
bool isDone(const Wait& wait) {
    for (const Car* car : GxForeach<Car>(Player::get()->getCarArray())) {
        if (wait.isDone && wait.isDone(*car))
            return true;
    }
    return false;
}

/// A player who left in the middle of it goes on where he was.
int firstPageToTeach(const char* tutorial) {
    const RHArray pages = RHDict(Player::get()->getAllTutorialData()).getArray(tutorial);
    int first = 0;
    // The last page found done decides, even if an earlier one isn't. With waits on pages 1 and 3
    // both done, `first` becomes 2 and then 4, so teaching goes on at page 4. With none done it
    // stays 0.
    for (int page = 0; page < pages.count(); ++page) {
        const auto wait = kWaitsByAction.find(RHDict(pages.getDictionaryAt(page)).getString("buttonSelector"));
        if (wait != kWaitsByAction.end() && isDone(wait->second))
            first = page + 1;
    }
    return first;
}

void likeOurPage() {
    Player::get()->validateFBButton();
    Player::get()->addPayingDonuts(kDonutsForALike);
}

void feedEveryWorker() {
    for (Worker* worker : GxForeach<Worker>(Player::get()->getWorkerPool()))
        worker->makeWorkerEat();
}

/// The actions that close the tutorial, with what they do first.
const std::map<std::string, void (*)()> kEndingsByAction = {
    {"tutorialWaitRateNow", [] { Player::get()->rateApplication(); }},
    {"tutorialRateNowIsFinished", [] {}},
    {"tutorialFollowUs", [] { Player::get()->validateTwitterButton(); }},
    {"tutorialFollowUsIsFinished", [] {}},
    {"tutorialLikeUsOnFacebook", likeOurPage},
    {"tutorialLikeUsOnFacebookIsFinished", [] {}},
    {"endTutoComingBack", feedEveryWorker},
};

const struct {
    const char* title;
    const char* body;
    const char* button;
} kIntroduction[] = {
    {"msg_dialog_zizi_vadov_title", "msg_dialog_zizi_vadov_body", "btn_dialog_zizi_vadov"},
    {"msg_dialog_build_a_car_title", "msg_dialog_build_a_car_body", "btn_dialog_build_a_car"},
};

void hideActionMenu() {
    if (HUDLayer* hud = factoryHud())
        hud->hideActionMenuAndAlert();
}

// The tutorials of the street may have waited for the screen, and lock the camera until the player has done his part.

bool areOptionsToBeTaught() {
    return findProductOnSale() && !Player::get()->isTutorialFinished("carOptions");
}

bool isBuildingToBeTaught() {
    const Player* player = Player::get();
    // Exactly one shop: a second one shows that the player already knows how to build. A
    // construction under way counts as knowing too.
    return player->getCommercialShopLine()->count() == 1 &&
           RHDict(player->getPendingConstructionData()).getInt("isBuilding") == 0;
}

/// A second worker may get hungry while the first one is being fed.
bool isFeedingToBeTaught() {
    const Player* player = Player::get();
    return !player->isTutorialFinished("donuts") && !player->getDonutAlertPool()->isEmpty() &&
           player->getGeneralDonutValue() > 0;
}

/// When the screen is free, unless it has become pointless.
void openLater(const char* tutorial, std::function<void()> open, std::function<bool()> holds = {}) {
    // The notice gets nullptr as its result because `open` puts up the popup itself. The callbacks
    // passed in this way hold the layer's pointer, so the layer has to exist when the notice runs.
    const auto openByItself = [open = std::move(open)] {
        open();
        return nullptr;
    };
    // Without popupAreOn() the request is dropped, not kept for later.
    if (Player::get()->popupAreOn())
        Notices::add({tutorial, openByItself, std::move(holds)});
}

} // namespace

void MainGameLayer::setCurrentTutorial(TutorialMenu* tutorial) {
    currentTutorial_ = tutorial;
}

void MainGameLayer::runTutorial() {
    // Each dialog's button calls this method again, and the counter picks the next text. The first
    // two calls show steps 0 and 1; the third gets 2, the size of the table, and ends the
    // introduction.
    const std::size_t step = tutorialDialogStep_++;
    if (step >= std::size(kIntroduction))
        return;
    const auto& texts = kIntroduction[step];
    addChild(DialogBox::create(1, GxCallFunc::create(this, &MainGameLayer::runTutorial), GxLocalize(texts.title),
                               GxLocalize(texts.body), GxLocalize(texts.button), "zizi.png"),
             kDialogZ);
}

// Opening

void MainGameLayer::openTutorial(const std::string& name) {
    currentTutorial_ = TutorialMenu::create(name, 0, this);
    Player::get()->addPopupWindow(currentTutorial_, 0);
}

void MainGameLayer::displayTutorialFirstCar() {
    if (Player::get()->isTutorialFinished(kFirstCar))
        return;
    if (CarLockManager::get()->getTotalNumberOfCarBuilt() != 0)
        return Player::get()->finishTutorial(kFirstCar); // Parts of the street wait for it.
    GxDirector::get()->setNextDeltaTimeZero();
    // Starts at the first page still to be taught, where openTutorial starts at page 0.
    currentTutorial_ = TutorialMenu::create(kFirstCar, firstPageToTeach(kFirstCar), this);
    Player::get()->addPopupWindowDelayed(currentTutorial_, 0);
    hideActionMenu();
}

void MainGameLayer::displayCarIsReadyToSaleTutorial() {
    if (!Player::get()->popupAreOn())
        return;
    openTutorial("carIsReadyToSale");
    // With no HUD set yet, the hiding is handed to the main thread's queue. hideActionMenu looks
    // the HUD up when it runs, and does nothing if there still is none.
    if (mainHud_)
        hideActionMenu();
    else
        gxPerformTaskOnMainThread(hideActionMenu);
}

void MainGameLayer::tutorialDisplayFirstBuilding() {
    openLater(
        "firstBuilding",
        [this] {
            openTutorial("firstBuilding");
            // Unlike showPlot, this respects the lock: a locked camera stays where it is.
            moveCameraTo(viewOfPlot(), kCameraSeconds);
            if (emptyLot_)
                emptyLot_->makeAStarForBuildButton();
        },
        isBuildingToBeTaught);
}

void MainGameLayer::tutorialCarOptions() {
    openLater(
        "carOptions",
        [this] {
            openTutorial("carOptions");
            hideActionMenu(); // First, since an open menu takes the camera down with it.
            showProductOnSale(*this, kCameraSeconds);
        },
        areOptionsToBeTaught); // If not, the next one that is parked asks again.
}

void MainGameLayer::tutorialDonuts() {
    openLater(
        "donuts", [this] { openTutorial("donuts"); }, isFeedingToBeTaught);
}

void MainGameLayer::tutorialDisplayRateNow() {
    openLater("rate5Stars", [this] { openTutorial("rate5Stars"); });
}

void MainGameLayer::tutorialDisplayTwitter() {
    openLater("followTwitter", [this] { openTutorial("followTwitter"); });
}

void MainGameLayer::tutorialDisplayLikeUsOnFacebook() {
    openLater("likeOnFacebook", [this] { openTutorial("likeOnFacebook"); });
}

void MainGameLayer::displayWelcomeBack() {
    openLater(
        "1weekComingBack", [this] { openTutorial("1weekComingBack"); },
        [] { return !Player::get()->hasBeenUpdated(); });
}

// What the pages' buttons ask for

void MainGameLayer::performTutorialActionByName(const std::string& action) {
    if (const auto wait = kWaitsByAction.find(action); wait != kWaitsByAction.end()) {
        // A deed already done would leave the player waiting for something he has no reason to
        // repeat, so the page turns at once and no flag is raised.
        if (isDone(wait->second) && currentTutorial_)
            return currentTutorial_->displayNextPage();
        (this->*wait->second.setFlag)(true);
        stepAside(wait->second.aside);
        // A menu that was just opening may have taken the camera elsewhere, and now the player can't bring it back.
        if (wait->second.show && getChildByTag(kCameraTag)->numberOfRunningActions() == 0)
            wait->second.show(*this, kSecondsToLookBack);
        // The tutorial stays open during a wait. Only endings and unknown names get to
        // closeTutorial below.
        return;
    }
    if (const auto ending = kEndingsByAction.find(action); ending != kEndingsByAction.end())
        ending->second();
    else
        gxLog("MainGameLayer does not support such TutorialMenuDelegate action: %s", action.c_str());
    closeTutorial();
}

// The camera and the action menu come before the check for a tutorial, so they are dealt with even
// when there is none. For tutorialWaitPaint, 1 + 2 = 3 hides the bottom and upper parts and leaves
// the camera free.
void MainGameLayer::stepAside(int aside) {
    if (aside & kLockedCamera)
        lockCamera_ = true;
    if (aside & kActionMenu)
        hideActionMenu();
    if (!currentTutorial_)
        return;
    currentTutorial_->hideCharacter();
    if (aside & kBottomBar)
        currentTutorial_->hideBottomPart();
    if (aside & kTopBar)
        currentTutorial_->hideUpperPart();
}

void MainGameLayer::closeTutorial() {
    if (currentTutorial_)
        currentTutorial_->exitMenu();
}

void MainGameLayer::tutorialLikeUsOnFacebookIsFinished() {
    likeOurPage();
    closeTutorial();
}

// What the player has done

void MainGameLayer::endWait(bool& flag) {
    // The page turns whatever the flag was, so the caller has to know that the wait is over. The
    // flag falls first, so that it is already down when the next page appears.
    flag = false;
    if (currentTutorial_)
        currentTutorial_->displayNextPage();
}

void MainGameLayer::tutorialCarHasLeftLine() {
    if (!currentTutorial_ || currentTutorial_->getTutorialName() != kFirstCar)
        return;
    // These are the waits for work on the line, which a car that has left it can't fulfil any
    // more. The waits of the other tutorials keep their flags.
    waitSelectCar_ = waitSendWorker_ = waitToMoveNextPosition_ = waitBuildFrame_ = waitPaint_ = false;
    closeTutorial();
}

void MainGameLayer::tutorialCarHasBeenSold() {
    lockCamera_ = false;
    endWait(waitCarSold_);
    // Gives back the menu that displayCarIsReadyToSaleTutorial has hidden.
    if (mainHud_)
        mainHud_->unhideActionMenuAndAlert();
}

void MainGameLayer::tutorialShopHasBeenSelected() {
    lockCamera_ = false;
    endWait(waitingShopToBeSelected_);
}

void MainGameLayer::tutorialWorkerHasBeenFeed() {
    // The flag stays up while the method polls every 0.1 seconds. Once one call has ended the
    // wait, a poll still to come stops here, and the page turns just once.
    if (!waitingWorkerToBeFed_)
        return;
    // A window that the player has opened since the meal would hide the page, and the page would block it.
    if (!GuiInfo::isOnGuiLevel(0)) {
        gxAfter(this, kSecondsBetweenPolls, &MainGameLayer::tutorialWorkerHasBeenFeed);
        return;
    }
    lockCamera_ = false;
    endWait(waitingWorkerToBeFed_);
}

void MainGameLayer::tutorialCarOptionsHasBeenDisplayed() {
    lockCamera_ = false;
    waitCarToDisplayOptions_ = false;
    // Here the wait is the end of the tutorial, so it closes where the other reports turn the
    // page.
    closeTutorial();
}
