/*
 * Opens and closes the window for one worker and leads the player through its lessons. Opening
 * collects his data and the price of evolving, draws the window and then starts at most one lesson
 * that is due. The lesson's menu calls back with action names, while two pending flags let a
 * feeding or a press on the item button turn its page. As long as tutorialMenu_ is set, canExit
 * answers false. Closing ends the lesson first and then informs whoever opened the window.
 */
#include "workers/WorkerDetails.h"

#include "actions/GxInstantActions.h"
#include "base/GxNumbers.h"
#include "battle/Battle.h"
#include "events/EventManager.h"
#include "ext/GxAfter.h"
#include "factory/FactoryHud.h"
#include "factory/HUDLayer.h"
#include "graphics/GxProgressTimer.h"
#include "player/MarkTags.h"
#include "player/Player.h"
#include "quests/TutorialMenu.h"
#include "workers/CategoryPanel.h"
#include "workers/Celebrations.h"
#include "workers/Worker.h"
#include "workers/WorkerManager.h"

namespace {

constexpr int kCashToEvolve = 15;
constexpr int kTutorialItem = 6;
constexpr int kTutorialSkill = 1;
/// Its entry among the tutorials tells whether he has them. It has no pages of its own.
constexpr const char* kTutorialGift = "workerDetailsGift";
constexpr float kSecondsToWatchFusedStats = 2;

} // namespace

WorkerDetails* WorkerDetails::create(Worker* worker) {
    return gxCreate<WorkerDetails>(worker);
}

WorkerDetails::WorkerDetails() = default;

WorkerDetails::~WorkerDetails() = default;

bool WorkerDetails::init(Worker* worker) {
    // Has to come before openDueTutorial, which then finds the lesson finished and doesn't open
    // it.
    if (Player::get()->cheatAreOn())
        Player::get()->finishTutorial("workerDetails");
    if (!worker || !worker->getWorkerData())
        return false;
    worker_ = worker;
    workerData_ = worker->getWorkerData();
    workerDataCopy_ = workerData_.copy();
    evolveDiscount_ = EventManager::get()->getDiscountForItemType("workerEvolution", 1);
    evolveFullPrice_ = kCashToEvolve;
    // The discount is a percentage that is added, so a cheaper price needs a negative one: -20
    // turns 15 into 12, and 0 leaves it at 15.
    evolvePrice_ = gxSaturatedInt(kCashToEvolve * (1 + evolveDiscount_ / 100));

    if (HUDLayer* hud = factoryHud(); hud && hud->getActionMenu())
        hud->hideActionMenu();
    // The lesson is chosen by feedButton_ and canFuse_, so the window has to be laid out before
    // openDueTutorial asks for them.
    makeWindow();
    openDueTutorial();
    drawItemSlots();
    // A player in his first lesson gets no close button yet; performTutorialEnding adds it when
    // the lesson is over.
    if (canExit() || Player::get()->isTutorialFinished("workerDetails"))
        displayCloseButton();
    return true;
}

void WorkerDetails::setRefreshCallback(GxCallFunc* callback) {
    refreshCallback_ = callback;
}

void WorkerDetails::onEnterTransitionDidFinish() {
    PopupWindow::onEnterTransitionDidFinish();
    if (!WorkerManager::get()->hasWorker(worker_.data()) && !worker_->getBattleScene())
        gxAfter(this, 0, &WorkerDetails::exitMenu); // Not while the parent is still adding it.
}

void WorkerDetails::onTouchEnded(const GxTouch& touch) {
    if (!acceptsTouches())
        return;
    for (CategoryPanel* panel : categoryPanels_)
        panel->tap(touch);
    // With cheats on, a tap on the portrait exhausts him at once.
    if (Player::get()->cheatAreOn() && GxSpriteExt::doStandardCheck(workerSprite_, touch)) {
        worker_->setStamina(0);
        worker_->makeWorkerHungry();
    }
    // The tutorial would wait for ever for a worker who can't be fed.
    if (feedButton_ && !canBeFed() && !canExit())
        performTutorialActionByName("tutorialIsFinished");
    taps_.tap(touch);
}

void WorkerDetails::exitMenu() {
    // The battle and the callback run foreign code that may drop the last reference to this
    // window, which is still needed below.
    const GxPointer<WorkerDetails> keptAlive = this;
    closeTutorial();
    if (WorkerManager::get()->hasWorker(worker_.data()))
        worker_->resumeSchedulerAndActions();
    // The sender is cleared before it is used, so a second call can't refresh the battle again.
    // The callback below is taken out in the same way.
    if (auto* battle = dynamic_cast<Battle*>(std::exchange(sender_, nullptr).data()))
        battle->refresh();
    if (const GxPointer<GxCallFunc> callback = std::exchange(refreshCallback_, nullptr))
        callback->update(1);
    PopupWindow::exitMenu();
}

void WorkerDetails::cleanup() {
    // A window that is removed without exitMenu lets go of the callback without calling it.
    refreshCallback_ = nullptr;
    PopupWindow::cleanup();
}

// Tutorials

void WorkerDetails::openDueTutorial() {
    const Player* player = Player::get();
    if (player->getCurrentBattleScene())
        return;
    // Without a feed button the first lesson can't be taught, so the fusing lesson gets its turn
    // instead.
    if (!player->isTutorialFinished("workerDetails") && !player->getShopScene() && feedButton_) {
        openTutorial("workerDetails", 2);
        tutorialMenu_->hideBottomPart(); // It would cover the buttons that the lesson is about.
        hideHudButDonuts();
    } else if (canFuse_ && !player->isTutorialFinished("fuseWorker") && !player->getCraftingMenu()) {
        openTutorial("fuseWorker", 2);
    }
}

void WorkerDetails::startFuseConsequenceTutorial() {
    // An open lesson is not replaced by a second one; the stats are just brought up to date.
    if (tutorialMenu_)
        updateLabelValue(true);
    else
        openTutorial("showFuseDetails", 1);
}

void WorkerDetails::openTutorial(const std::string& name, int zOffset) {
    tutorialMenu_ = TutorialMenu::create(name, 0, this);
    Player::get()->addPopupWindowDelayed(tutorialMenu_, zOffset);
}

void WorkerDetails::closeTutorial() {
    if (tutorialMenu_)
        tutorialMenu_->exitMenu();
}

void WorkerDetails::performTutorialEnding() {
    tutorialMenu_ = nullptr;
    // A flag left standing would outlive its lesson, and feed would go on giving food for free.
    feedTutorialPending_ = itemTutorialPending_ = false;
    displayCloseButton();
}

void WorkerDetails::performTutorialActionByName(const std::string& action) {
    if (action == "tutorialIsFinished" || action == "tutorialFuseFinished" || action == "waitForGoingToFuse") {
        closeTutorial();
    } else if (action == "tutorialFeedButton") {
        // Until this flag is used up, feed takes no donuts, so a player without any can still
        // finish the lesson.
        feedTutorialPending_ = true;
        leaveScreenToPlayer();
        hideHudButDonuts();
    } else if (action == "tutorialItemButton") {
        startItemTutorial();
    } else if (action == "tutorialFuseShowStats" && tutorialMenu_) {
        // The character steps aside while the stats change, and the page turns two seconds later.
        // Without an open menu this action ends at the log line below.
        tutorialMenu_->hideCharacter();
        updateLabelValue(true);
        gxAfter(tutorialMenu_.data(), kSecondsToWatchFusedStats, &TutorialMenu::displayNextPage);
    } else {
        gxLog("WorkerDetails does not support such TutorialMenuDelegate action: %s", action.c_str());
    }
}

// Hides the menu's parts but leaves the lesson running, so canExit still answers false.
void WorkerDetails::leaveScreenToPlayer() {
    if (!tutorialMenu_)
        return;
    tutorialMenu_->hideCharacter();
    tutorialMenu_->hideBottomPart();
}

void WorkerDetails::tutorialHasPressFeed() {
    // Several levels may be gained before the page turns.
    if (!std::exchange(feedTutorialPending_, false) || !tutorialMenu_)
        return;
    tutorialMenu_->displayNextPage();
    tutorialMenu_->hideBottomPart();
    hideHudButDonuts();
}

void WorkerDetails::startItemTutorial() {
    // With no item button there is nothing to press, and the lesson would never end.
    if (!itemButton_)
        return closeTutorial();
    if (!Player::get()->isTutorialStarted(kTutorialGift)) { // Who left in the middle is taught again.
        // The mark is set along with the gift, so a repeated lesson finds it and adds no second
        // item or skill.
        Player::get()->startTutorial(kTutorialGift);
        WorkerManager::get()->addItemByIndex(kTutorialItem);
        WorkerManager::get()->addSkillByIndex(kTutorialSkill);
    }
    // Comes after the gift, so that the button and its count include the new item.
    updateItem(true);
    itemTutorialPending_ = true;
    // The call for attention moves from the feed button to the item button. Its scale is set anew
    // because a stopped action may leave it halfway.
    feedButton_->stopAllActions();
    feedButton_->removeChildByTag(MarkTags::kStars);
    feedButton_->setScale(kButtonScale);
    itemCountLabel_->setColor(kGxWhite);
    addSmallStars(Placed(itemButton_.data()).color(kGxWhite).attract());
    leaveScreenToPlayer();
}

void WorkerDetails::tutorialItemButtonWasPressed() {
    // Using up the flag lets only the first press turn the page. The stars go in either case.
    if (std::exchange(itemTutorialPending_, false) && tutorialMenu_)
        tutorialMenu_->displayNextPage();
    itemButton_->removeChildByTag(MarkTags::kStars);
}
