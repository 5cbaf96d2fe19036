#include "quests/TutorialMenu.h"

#include "actions/GxActions.h"
#include "audio/GxAudio.h"
#include "ext/GxAfter.h"
#include "ext/GxThreadExecutor.h"
#include "factory/FactoryHud.h"
#include "factory/HUDLayer.h"
#include "factory/MainGameLayer.h"
#include "player/Player.h"
#include "quests/DelegateCaller.h"
#include "ui/EventPrompt.h"
#include "ui/Layout.h"
#include "ui/Rest.h"

#include <algorithm>

namespace {

constexpr int kTouchPriority = -100000;

} // namespace

TutorialMenu* TutorialMenu::create(const std::string& name, int pageIndex, TutorialMenuDelegate* delegate) {
    return gxCreate<TutorialMenu>(name, pageIndex, delegate);
}

TutorialMenu::TutorialMenu() : PopupWindow(kTouchPriority) {}

TutorialMenu::~TutorialMenu() = default;

bool TutorialMenu::init(const std::string& name, int pageIndex, TutorialMenuDelegate* delegate) {
    Player* player = Player::get();
    tutorialName_ = name;
    delegate_ = delegate;
    pageIndex_ = pageIndex;
    ownsRunningFlag_ = !player->isRunningTutorial();
    setScale(getDeviceScale());
    player->startTutorial(name);
    player->setRunningTutorial(true);
    setData();
    drawMenu();
    return true;
}

void TutorialMenu::setData() {
    pages_ = RHDict(Player::get()->getAllTutorialData()).getArray(tutorialName_);
    page_ = pages_.getDictionaryAt(pageIndex_);
    if (page_.isNull()) {
        gxLogError("tutorialData.plist has no page %i of the tutorial %s", pageIndex_, tutorialName_.c_str());
        gxAfter(this, 0, &TutorialMenu::exitMenu); // Not at once: the caller still holds the overlay.
    }
}

void TutorialMenu::displayNextPage() {
    ++pageIndex_;
    setData();
    redrawPage();
    if (characterHidden_)
        unHideCharacter();
    if (bottomBarHidden_)
        displayBottomPart();
    if (topBarHidden_)
        displayUpperPart();
}

// Waiting for the player

void TutorialMenu::hideCharacter() {
    if (!std::exchange(characterHidden_, true))
        slideSpeaker(-1);
    if (page_.getBool("viewProduct"))
        viewSubject(); // It may have moved on while the player was reading.
    discard(bubble_);
    discard(mainButton_);
    hideDarkBg();
    putInWaitUpdateMode();
}

void TutorialMenu::putInWaitUpdateMode() {
    locker_.unlock();
    touchCapture_.release();
    unscheduleAllSelectors();
}

void TutorialMenu::unHideCharacter() {
    characterHidden_ = false;
    slideSpeaker(1);
    locker_.lock();
    if (isRunning())
        touchCapture_.capture();
    gxPerformTaskOnMainThread([overlay = GxWeakRef<TutorialMenu>(this)] {
        if (!overlay || !overlay->getParent())
            return;
        // An event's card, and with it each window that has opened since, may lie higher than their level tells.
        const Player* player = Player::get();
        overlay->setZOrder(std::max(player->getZOrderPopupWindow(), player->getTopZ(overlay->getParent())) + 1);
    });
}

// Closing

void TutorialMenu::exitMenu() {
    if (std::exchange(finished_, true))
        return;
    const GxPointer<TutorialMenu> keptAlive = this;
    Player* player = Player::get();
    restoreHud(); // Before the window that was explained, which may hide it.
    if (delegate_)
        delegate_->performTutorialEnding();
    if (MainGameLayer* factory = player->getMainGameLayer(); factory && factory->getCurrentTutorial() == this)
        factory->setCurrentTutorial(nullptr);
    if (HUDLayer* hud = factoryHud(); hud && (tutorialName_ == "firstBuilding" || tutorialName_ == "carOptions"))
        hud->unhideActionMenuAndAlert();
    player->finishTutorial(tutorialName_);
    endRun();
    putInWaitUpdateMode();
    if (getParent())
        removeFromParent();
    else
        runAction(GxRemoveSelf::create()); // It is still on its way to the screen.
}

void TutorialMenu::endRun() {
    if (std::exchange(ownsRunningFlag_, false))
        Player::get()->setRunningTutorial(false);
}

void TutorialMenu::cleanup() {
    endRun(); // Also when its screen goes first: nothing is saved while a tutorial runs.
    PopupWindow::cleanup();
}

// Touches and keys

void TutorialMenu::onEnter() {
    PopupWindow::onEnter();
    enableCommunityButton(false);
    viewSubject(); // Not sooner: a tutorial that opens with the game is made before the HUD.
}

void TutorialMenu::onExit() {
    enableCommunityButton(true);
    PopupWindow::onExit();
}

void TutorialMenu::enableCommunityButton(bool enabled) {
    // Not the HUD on the screen: when the factory is left or entered, the running scene may be the other one.
    if (HUDLayer* hud = factoryHud())
        hud->setEnableCommunityButton(enabled);
}

bool TutorialMenu::onTouchBegan(const GxTouch& touch) {
    if (!acceptsTouches())
        return false;
    if (taps_.isHit(touch))
        return true;
    if (isMeantForScreen(touch))
        stepAside();
    return false;
}

bool TutorialMenu::isMeantForScreen(const GxTouch& touch) const {
    const bool mayBeSkipped = page_.getString("buttonSelector").empty() || page_.getBool("handsOn");
    const bool hasOneWay = mainButton_ && !secondButton_ && !page_.getBool("buttonDisplayNextPage");
    return mayBeSkipped && hasOneWay && !isResting(bubble_) && !GxSpriteExt::doStandardCheck(bubble_, touch) &&
           !GxSpriteExt::doStandardCheck(speaker_, touch) && !isTouchOnBottomOrTopBar(touch);
}

void TutorialMenu::stepAside() {
    if (const std::string action = page_.getString("buttonSelector"); !action.empty())
        DelegateCaller::create(delegate_, action)->performAction();
    else
        exitMenu();
}

void TutorialMenu::onMainButton() {
    mainButton_->stopAllActions();
    mainButton_->setScale(kButtonScale);
    const std::string action = page_.getString("buttonSelector");
    if (page_.getBool("buttonDisplayNextPage")) {
        GxSpriteExt::validateButton(mainButton_, this, &TutorialMenu::displayNextPage);
    } else if (!action.empty()) {
        GxSpriteExt::validateButton(mainButton_, DelegateCaller::create(delegate_, action),
                                    &DelegateCaller::performAction);
        discard(secondButton_);
    } else {
        GxAudio::get()->playEffect("spellSound.mp3");
        GxSpriteExt::validateButton(mainButton_, this, &TutorialMenu::exitMenu);
    }
}

void TutorialMenu::keyBackClicked() {
    Player* player = Player::get();
    if (acceptsTouches() && !player->getForbidClicks() && player->isTutorialFinished("firstCar"))
        player->addPopupWindow(EventPrompt::createForExitGame(), 0);
}
