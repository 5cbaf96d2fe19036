#include "factory/MainGameLayer.h"

#include "actions/GxActions.h"
#include "ext/GxAfter.h"
#include "ext/GxForeach.h"
#include "ext/GxLocalize.h"
#include "ext/GxThreadExecutor.h"
#include "factory/FactoryHud.h"
#include "factory/HUDLayer.h"
#include "player/Player.h"
#include "products/CarLockManager.h"
#include "quests/TutorialMenu.h"
#include "scene/GxDirector.h"
#include "shops/CommercialEmptyLot.h"
#include "ui/DialogBox.h"
#include "ui/GuiInfo.h"
#include "workers/Worker.h"

#include <map>

namespace {

constexpr float kSecondsBetweenPolls = 0.1f;
constexpr float kCameraSeconds = 2;
constexpr float kSecondsToLookBack = 0.5f;
constexpr int kDonutsForALike = 10;
constexpr int kDialogZ = 100;

/// What else happens when a tutorial's speaker steps aside for the player.
enum Aside { kBottomBar = 1, kTopBar = 2, kLockedCamera = 4, kActionMenu = 8 };

GxPoint viewOfPlot() {
    return {700 - Player::get()->getLastRoomX(), 0};
}

GxPoint viewOfFirstShop() {
    return {-1800, 0};
}

struct Wait {
    void (MainGameLayer::*setFlag)(bool);
    int aside;
    /// Where the player has to do his part.
    GxPoint (*view)() = nullptr;
};

const std::map<std::string, Wait> kWaitsByAction = {
    {"tutorialWaitSelectCar", {&MainGameLayer::setWaitSelectCar, kBottomBar}},
    {"tutorialWaitWorkerToBeSent", {&MainGameLayer::setWaitSendWorker, kBottomBar}},
    {"tutorialWaitToMoveNextPosition", {&MainGameLayer::setWaitToMoveNextPosition, kBottomBar}},
    {"tutorialWaitBuildFrame", {&MainGameLayer::setWaitBuildFrame, kBottomBar}},
    {"tutorialWaitPaint", {&MainGameLayer::setWaitPaint, kBottomBar | kTopBar}},
    {"tutorialWaitCarToBeSold", {&MainGameLayer::setWaitCarSold, kBottomBar | kLockedCamera}},
    {"tutorialWaitToDisplayCarOptions", {&MainGameLayer::setWaitCarToDisplayOptions, kLockedCamera, viewOfFirstShop}},
    {"tutorialWaitFirstShopToBeSelected",
     {&MainGameLayer::setWaitingShopToBeSelected, kLockedCamera | kActionMenu, viewOfPlot}},
    {"tutorialWaitFeedWorker", {&MainGameLayer::setWaitingWorkerToBeFed, kBottomBar | kLockedCamera}},
};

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

bool mayInterrupt() {
    return Player::get()->popupAreOn() && !Player::get()->isRunningTutorial();
}

bool isScreenFree() {
    return GuiInfo::isOnGuiLevel(0) && !Player::get()->isRunningTutorial();
}

} // namespace

void MainGameLayer::setCurrentTutorial(TutorialMenu* tutorial) {
    currentTutorial_ = tutorial;
}

void MainGameLayer::runTutorial() {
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
    if (Player::get()->isTutorialFinished("firstCar") || CarLockManager::get()->getTotalNumberOfCarBuilt() != 0)
        return;
    GxDirector::get()->setNextDeltaTimeZero();
    currentTutorial_ = TutorialMenu::create("firstCar", 0, this);
    Player::get()->addPopupWindowDelayed(currentTutorial_, 0);
    hideActionMenu();
}

void MainGameLayer::displayCarIsReadyToSaleTutorial() {
    if (!Player::get()->popupAreOn())
        return;
    openTutorial("carIsReadyToSale");
    if (mainHud_)
        hideActionMenu();
    else
        gxPerformTaskOnMainThread(hideActionMenu);
}

void MainGameLayer::tutorialDisplayFirstBuilding() {
    if (!Player::get()->popupAreOn())
        return;
    if (!isScreenFree()) {
        schedule(&MainGameLayer::waitLayerZeroForFirstBuilding, kSecondsBetweenPolls);
        return;
    }
    openTutorial("firstBuilding");
    moveCameraTo(viewOfPlot(), kCameraSeconds);
    if (emptyLot_)
        emptyLot_->makeAStarForBuildButton();
}

void MainGameLayer::waitLayerZeroForFirstBuilding() {
    if (!isScreenFree() || !Player::get()->isTutorialFinished("carIsReadyToSale"))
        return;
    unschedule(&MainGameLayer::waitLayerZeroForFirstBuilding);
    tutorialDisplayFirstBuilding();
}

void MainGameLayer::tutorialCarOptions() {
    if (!Player::get()->popupAreOn())
        return;
    if (!isScreenFree()) {
        schedule(&MainGameLayer::waitTutorialOptions, kSecondsBetweenPolls);
        return;
    }
    openTutorial("carOptions");
    moveCameraTo(viewOfFirstShop(), kCameraSeconds);
    hideActionMenu();
}

void MainGameLayer::waitTutorialOptions() {
    if (!isScreenFree())
        return;
    unschedule(&MainGameLayer::waitTutorialOptions);
    tutorialCarOptions();
}

void MainGameLayer::tutorialDonuts() {
    if (mayInterrupt() && GuiInfo::isOnGuiLevel(0))
        openTutorial("donuts");
}

void MainGameLayer::tutorialDisplayRateNow() {
    if (mayInterrupt())
        openTutorial("rate5Stars");
}

void MainGameLayer::tutorialDisplayTwitter() {
    if (mayInterrupt())
        openTutorial("followTwitter");
}

void MainGameLayer::tutorialDisplayLikeUsOnFacebook() {
    if (mayInterrupt())
        openTutorial("likeOnFacebook");
}

void MainGameLayer::displayWelcomeBack() {
    unschedule(&MainGameLayer::displayWelcomeBack);
    if (!Player::get()->popupAreOn() || Player::get()->hasBeenUpdated())
        return;
    // The player may come back to an open window or a race, and is greeted, with his donuts, once he has left it.
    if (isScreenFree())
        openTutorial("1weekComingBack");
    else
        schedule(&MainGameLayer::displayWelcomeBack, kSecondsBetweenPolls);
}

// What the pages' buttons ask for

void MainGameLayer::performTutorialActionByName(const std::string& action) {
    if (const auto wait = kWaitsByAction.find(action); wait != kWaitsByAction.end()) {
        (this->*wait->second.setFlag)(true);
        stepAside(wait->second.aside);
        // A menu that was just opening may have taken the camera elsewhere, and now the player can't bring it back.
        if (wait->second.view && getChildByTag(kCameraTag)->numberOfRunningActions() == 0)
            moveCameraTo(wait->second.view(), kSecondsToLookBack);
        return;
    }
    if (const auto ending = kEndingsByAction.find(action); ending != kEndingsByAction.end())
        ending->second();
    else
        gxLog("MainGameLayer does not support such TutorialMenuDelegate action: %s", action.c_str());
    closeTutorial();
}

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
    flag = false;
    if (currentTutorial_)
        currentTutorial_->displayNextPage();
}

void MainGameLayer::tutorialCarHasBeenSold() {
    lockCamera_ = false;
    endWait(waitCarSold_);
    if (mainHud_)
        mainHud_->unhideActionMenuAndAlert();
}

void MainGameLayer::tutorialShopHasBeenSelected() {
    lockCamera_ = false;
    endWait(waitingShopToBeSelected_);
}

void MainGameLayer::tutorialWorkerHasBeenFeed() {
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
    closeTutorial();
}
