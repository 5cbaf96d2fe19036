/*
 * Builds the employees popup and turns touches on it into actions: opening a worker, using his
 * rest button, giving him an item or placing him in the battle team. init() draws the panel and
 * its buttons, fills the column of cards and starts a repeating check of the roster. A touch goes
 * first to the registered buttons and then to the cards in view, where attributionMode_ and
 * battleSlot_ decide what a tap means. During the rest room lesson restButtonStep_ and
 * tutorialCard_ narrow what can be tapped, and the menu can't be closed while tutorial_ is set.
 */
#include "workers/EmployeesMenu.h"

#include "actions/GxActions.h"
#include "audio/GxAudio.h"
#include "base/GxText.h"
#include "events/OnlineEventWindow.h"
#include "ext/GxLocalize.h"
#include "factory/HUDLayer.h"
#include "graphics/GxLayerGradient.h"
#include "player/Player.h"
#include "quests/TutorialMenu.h"
#include "research/WorkerCraftingMenu.h"
#include "scene/GxDirector.h"
#include "services/GameManager.h"
#include "storage/DiskDataManager.h"
#include "store/StoreCategory.h"
#include "ui/ListPanel.h"
#include "ui/ScrollingList.h"
#include "workers/BattleForce.h"
#include "workers/EmployeeCard.h"
#include "workers/ItemCard.h"
#include "workers/WorkerManager.h"
#include "workers/WorkerRules.h"

#include <algorithm>

namespace {

constexpr float kSecondsBetweenChecks = 0.4f;
constexpr float kQuickPress = 0.1f;
constexpr float kSideButtonScale = 0.35f;
constexpr int kRecruitFrames = 14;

// One round takes 14 * 0.1 = 1.4 seconds. The action is only made here; checkAllCardForRefresh()
// runs it and stops it.
GxAction* makeRecruitAnimation() {
    std::vector<std::string> frames;
    for (int frame = 1; frame <= kRecruitFrames; ++frame)
        frames.push_back(gxFormat("recruitWorkersButtonAnim%d.png", frame));
    return GxRepeatForever::create(GxAnimate::create(GxAnimation::createWithNames(frames, 0.1f)));
}

} // namespace

EmployeesMenu* EmployeesMenu::createWithItems() {
    return gxCreate<EmployeesMenu>(false);
}

EmployeesMenu* EmployeesMenu::createWithItemsForItemAttribution() {
    return gxCreate<EmployeesMenu>(true);
}

EmployeesMenu::EmployeesMenu() = default;

EmployeesMenu::~EmployeesMenu() = default;

bool EmployeesMenu::init(bool attribution) {
    attributionMode_ = attribution;
    // The panel comes first because tabs, side buttons and cards hang from panel_ or cardLayer_.
    // The tabs must exist before callAllCard() marks the chosen one, and recruitAnimSprite_ before
    // the scheduled check uses it.
    drawPanel();
    initSortingButton();
    drawSideButtons();
    drawDarkBg();
    callAllCard();
    schedule(&EmployeesMenu::checkAllCardForRefresh, kSecondsBetweenChecks);
    openTutorial();
    GameManager::get()->logNavigationEvent("WORKER_MENU");
    return true;
}

void EmployeesMenu::onEnter() {
    PopupWindow::onEnter();
    scrollTo(cardLayer_->getPosition().y); // The opener may have moved the menu.
}

void EmployeesMenu::exitMenu() {
    // assignBattleWorker() closes the menu through here too, so a running tutorial keeps it open
    // even after a pick.
    if (canExit())
        PopupWindow::exitMenu();
}

// Drawing

void EmployeesMenu::drawPanel() {
    panel_ = addAt(this, GxNode::create(), {0, 0}).anchor(0.5f, 0).scale(ListPanel::kScale);
    GxSprite* background =
        addSprite(panel_, "rankingMenuBackground.png", {0, 0}).anchor(0, 0).color(ListPanel::kColor).shadow();
    const GxSize size = background->getContentSize();
    panel_->setContentSize(size);
    // At half scale, so lengths inside this layer are twice those on the panel: a card 100 high
    // takes up 50 there.
    cardLayer_ = addAt(panel_, GxNode::create(), {0, 0}).scale(0.5f).z(2);
    headerStrip_ = ListPanel::addTopStrip(panel_, *background);

    ListPanel::addTitleBar(panel_);
    const char* key = attributionMode_ ? "title_employees_menu_select_worker" : "title_employees_menu_employees";
    HDLabelTTF* title =
        addLabel(panel_, GxLocalize(key), 16, ofParent(0.45f, 1.05f)).scale(0.5f).color(ListPanel::kTitleColor).z(101);
    // Blank until updateSortingButtonVisual() writes the count, which it does outside attribution
    // mode.
    countLabel_ = addLabel(title, " ", 16, ofParent(1, 0) + GxPoint(10, 0)).anchor(0, 0).color({255, 127, 0});
    ListPanel::addCloseButton(panel_, this, ofParent(0.95f, 1.07f)).z(103);

    ListPanel::fillBelow(background);
    setPosition({screenSize().width / 2, ListPanel::getLift()});
}

void EmployeesMenu::drawSideButtons() {
    const Place side = ofParent(-0.16f, 0);
    const Place recruitPlace = side + ofScreen(0, 0.35f);
    DiskDataManager::addSpriteFramesWithEncryptedFile("workerRecruitButtonAnimSpriteSheet.plist");
    recruitAnimSprite_ = addSprite(panel_, "recruitWorkersButtonAnim1.png", recruitPlace).scale(kSideButtonScale).z(10);
    // Held by the menu so that the same action can be run again after the sprite's actions have
    // been stopped.
    recruitAnimAction_ = makeRecruitAnimation();
    GxSprite* recruit =
        addSprite(panel_, "recruitWorkersButton.png", recruitPlace).scale(kSideButtonScale).z(20).attract();
    taps_.add(recruit, &EmployeesMenu::openWorkerShop).when([this] { return !restButtonStep_; });
    const int gachaTries = HUDLayer::getNotificationNumberForEmployeesMenu();
    if (GxSprite* badge = Player::get()->makeNotificationSpriteForSprite(recruit, gachaTries, true)) {
        badge->setScale(1.5f);
        badge->setPosition(badge->getPosition() + GxPoint(-20, -20));
    }

    if (Player::get()->isCraftingAvailable() && canOpenCraftingMenu()) {
        taps_.add(addSprite(panel_, "craftWorkersButton.png", side + ofScreen(0, 0.2f))
                      .scale(kSideButtonScale)
                      .z(20)
                      .attract(),
                  &EmployeesMenu::validateCraftingButton);
    }
}

void EmployeesMenu::drawDarkBg() {
    // Higher than the screen, since the menu doesn't always stand on its lower edge.
    addAt(this, GxSpriteExt::createDarkBackground(), ofScreen(-0.5f, 0)).scale(1, 1.3f).z(-1);
}

// Touches

bool EmployeesMenu::onTouchBegan(const GxTouch& touch) {
    return acceptsTouches();
}

void EmployeesMenu::onTouchMoved(const GxTouch& touch) {
    // In the first step no card is chosen yet, and the player may scroll to find one. Once a
    // chosen card is being pointed at, dragging is off, so that it stays where
    // pointAtTutorialCard() put it.
    const bool isPointingAtCard = restButtonStep_ && tutorialCard_;
    if (acceptsTouches() && !isPointingAtCard)
        scrollTo(cardLayer_->getPosition().y + touch.getDelta().y);
}

void EmployeesMenu::onTouchEnded(const GxTouch& touch) {
    // A registered button that takes the tap ends the matter here, as does a touch on the header
    // strip or above it, even if a card has scrolled up that far.
    if (!acceptsTouches() || taps_.tap(touch) || ListPanel::isOnOrAbove(headerStrip_, touch))
        return;
    for (EmployeeCard* card : cards_) {
        if (card->getIsOnScreen() && GxSpriteExt::doStandardCheck(card->getBg(), touch))
            return tapCard(card, touch);
    }
}

void EmployeesMenu::tapCard(EmployeeCard* card, const GxTouch& touch) {
    if (attributionMode_) {
        // A battle slot accepts any worker, but an item needs a free place: without one the tap
        // does nothing.
        if (!battleSlot_ && !hasFreeItemSlot(card->getWorker()))
            return;
        // The pointer keeps the menu alive through the callback, since assignBattleWorker() may
        // close it and still reads sender_ afterwards.
        GxSpriteExt::pressButton(card->getBg(), [self = GxPointer<EmployeesMenu>(this), worker = card->getWorker()] {
            self->battleSlot_ ? self->assignBattleWorker(worker) : self->giveItemToEmployee(worker);
        });
    } else if (GxSpriteExt::doStandardCheck(card->getRestButton(), touch, 1.3f, 1)) {
        // Checked before the card's own action, because a touch on the rest button has already
        // passed the test on the card's background.
        tapRestButton(card);
    } else if (!restButtonStep_) {
        GxAudio::get()->playEffect("click.mp3");
        GxSpriteExt::validateButton(card->getBg(), card, &EmployeeCard::hasBeenClicked, kQuickPress);
    }
}

void EmployeesMenu::tapRestButton(EmployeeCard* card) {
    // Once the lesson has settled on a card, the rest buttons of the others don't respond.
    if (tutorialCard_ && tutorialCard_.data() != card)
        return;
    // The exchange ends the step with this tap, so a second tap can't turn another page. The card
    // tapped in the first step is remembered, and "waitGoToWork" later points at it.
    if (std::exchange(restButtonStep_, false) && tutorial_) {
        tutorialCard_ = card;
        discard(tutorialArrow_);
        tutorial_->displayNextPage();
    }
    GxSpriteExt::validateButton(card->getRestButton(), card, &EmployeeCard::restButtonClicked, kQuickPress);
}

void EmployeesMenu::selectBattleWorker(int slot) {
    // The slot must be set before the list is rebuilt, since it switches both sorting and cards to
    // battle force. From the initial kByRest, chooseOrder(kByWf) puts the strongest first; if that
    // order were already chosen, it would reverse it instead.
    battleSlot_ = slot;
    ListPanel::setTabText(sortButtons_.front(), GxLocalize(kBattleForceUnit));
    chooseOrder(kByWf);
}

void EmployeesMenu::assignBattleWorker(Worker* worker) {
    WorkerManager::get()->assignBattleWorker(worker, *battleSlot_);
    exitMenu();
    if (auto* window = dynamic_cast<OnlineEventWindow*>(sender_.data()))
        window->drawBody();
}

void EmployeesMenu::giveItemToEmployee(Worker* worker) {
    // The item comes from the parent list's selected card. With another kind of parent, or no item
    // selected, nothing happens.
    const auto* list = dynamic_cast<ScrollingList*>(getParent());
    auto* item = list ? dynamic_cast<ItemCard*>(list->getSelectedCard()) : nullptr;
    if (!item)
        return;
    // The card must know its target and this menu before the click that acts on them.
    item->setTargetWorker(worker);
    item->setMenuSender(this);
    item->hasBeenClicked();
}

void EmployeesMenu::openWorkerShop() {
    Player::get()->openShopOnCategory(kWorkersCategory);
}

void EmployeesMenu::validateCraftingButton() {
    if (GxScene* scene = WorkerCraftingMenu::scene())
        GxDirector::get()->pushScene(scene);
}

// Tutorials

void EmployeesMenu::openTutorial() {
    Player* player = Player::get();
    if (!player->isTutorialFinished("workerList"))
        tutorial_ = TutorialMenu::create("workerList", 0, this);
    else if (!player->isTutorialFinished("restRoom") && player->isRestRoomAvailable() && !attributionMode_)
        tutorial_ = TutorialMenu::create("restRoom", 0, this);
    // tutorial_ is set from the moment the lesson is created, so canExit() already refuses during
    // the delay.
    player->addPopupWindowDelayed(tutorial_, 1);
}

void EmployeesMenu::performTutorialActionByName(const std::string& action) {
    if (!tutorial_)
        return;
    if (action == "showRestRoomButton") {
        // Set before the rebuild, because callCard() reads it to put stars behind the rest
        // buttons.
        restButtonStep_ = true;
        tutorial_->hideCharacter();
        callAllCard();
    } else if (action == "waitGoToWork") {
        pointAtTutorialCard();
        restButtonStep_ = true;
        tutorial_->hideCharacter();
    } else if (action == "finishRestRoomTutorial") {
        tutorial_->exitMenu();
    }
}

void EmployeesMenu::pointAtTutorialCard() {
    // With no tutorial card the comparison fails for each card, so all the stars go out.
    for (EmployeeCard* card : cards_)
        card->setRestButtonStarred(card == tutorialCard_.data());
    const GxSprite* button = tutorialCard_ ? tutorialCard_->getRestButton() : nullptr;
    if (!button)
        return;
    // Into one of the first three rows: the lesson's bar covers the last.
    const float scale = cardLayer_->getScaleY();
    // The layer height at which this card would stand in the first row. With rows of 50, the sixth
    // card gives 250, so the layer is held between 150 and 250: from 0 it moves to 150, which puts
    // the card in the third row.
    const float atTop = (cards_.front()->getPosition().y - tutorialCard_->getPosition().y) * scale;
    const float rowHeight = tutorialCard_->getTextureHeight() * scale;
    scrollTo(std::clamp(cardLayer_->getPosition().y, atTop - 2 * rowHeight, atTop));
    GxAction* nudge = GxMoveBy::create(0.5f, {2, 0});
    tutorialArrow_ =
        addSprite(cardLayer_, "greenArrow.png", tutorialCard_->getPosition() + button->getPosition() + GxPoint(22, 0))
            .rotation(90)
            .z(40)
            .run(GxRepeatForever::create(GxSequence::create({nudge, nudge->reverse()})));
}

void EmployeesMenu::performTutorialEnding() {
    // Clearing these lets the menu close again and gives the sorting tabs, the recruit button and
    // plain taps on cards back to the player.
    tutorial_ = nullptr;
    tutorialCard_ = nullptr;
    restButtonStep_ = false;
}
