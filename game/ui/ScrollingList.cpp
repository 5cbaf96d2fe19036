/*
 * Runs a popup list of cards in one of four modes, chosen by name when it's created. The mode
 * decides which tutorial may open, which events refresh the list and which handler gets a tap on a
 * card. `initWithItems` stores mode and sender, sets up the mode, draws the frame and then fills
 * in the cards of the first category. A later change of category empties the list and fills it
 * again. `cleanup` takes back what the mode has set up, and `exitMenu` also tells the sender.
 */
#include "ui/ScrollingList.h"

#include "audio/GxAudio.h"
#include "ext/GxAfter.h"
#include "player/Player.h"
#include "quests/TutorialMenu.h"
#include "research/LaboratoryMenu.h"
#include "research/ResearchManager.h"
#include "services/GameManager.h"
#include "social/SocialManager.h"
#include "store/ShopCardWorker.h"
#include "ui/Rest.h"

#include <algorithm>

namespace {

/// In the order of `Mode`.
constexpr const char* kModeNames[] = {"Friends", "Items", "Research", "Requests"};
constexpr float kSecondsUntilFriendsArrive = 5;
/// Longer lists scroll faster than the finger.
constexpr double kCardsAtFingerSpeed = 100;

} // namespace

ScrollingList* ScrollingList::create(const std::string& modeName, int requiredSelection, GxNode* sender) {
    gxLog("bug58: ScrollingList::create");
    return gxCreate<ScrollingList>(modeName, requiredSelection, sender);
}

ScrollingList::ScrollingList() = default;

ScrollingList::~ScrollingList() = default;

bool ScrollingList::initWithItems(const std::string& modeName, int requiredSelection, GxNode* sender) {
    gxLog("bug58: ScrollingList::initWithItems");
    // Compares the text, and the position found becomes the mode: "Research" stands at index 2 and
    // gives the `Mode` with value 2. An unknown name ends the creation before anything is set up.
    const auto* name = std::find(std::begin(kModeNames), std::end(kModeNames), modeName);
    const bool isKnown = name != std::end(kModeNames);
    GX_ASSERT(isKnown, "catString == nullptr");
    if (!isKnown)
        return false;
    mode_ = static_cast<Mode>(name - kModeNames);
    requiredSelection_ = requiredSelection;
    sender_ = sender;
    // Needs `mode_` and `sender_`, so it comes after both are stored.
    setUpMode();

    gxLog("bug58: ScrollingList::initWithItems 2");
    drawPanel();
    gxLog("bug58: ScrollingList::initWithItems 3");
    drawHeader();
    drawDarkBg();
    initData();
    initCatButton();
    const bool hasPlayingFriends = RHArray(GameManager::get()->getAllGamePlayingFriends()).count() > 0;
    // Without friends who play, the friends list opens on the invitations instead of an empty
    // first category.
    callAllCard(mode_ == Mode::Friends && !hasPlayingFriends ? kInvitation : 0);
    updateFacebookRequestTicker();
    gxLog("bug58: ScrollingList::initWithItems 4");
    return true;
}

void ScrollingList::setUpMode() {
    const Player* player = Player::get();
    // Also false when there is no sender.
    const bool isInLaboratory = dynamic_cast<LaboratoryMenu*>(sender_.data());
    switch (mode_) {
    case Mode::Friends:
        // The friends lesson waits until "playnetConnect" is finished, so the two don't compete.
        if (!player->cheatAreOn() && !player->isTutorialFinished("friendList") &&
            player->isTutorialFinished("playnetConnect")) {
            gxLog("INIT TUTORIAL FRIENDS LIST");
            openTutorial("friendList", 1);
        }
        // The friends aren't there yet when the login is reported, so the cards are built again
        // five seconds later.
        socialLoginListener_.beginListen("Event.SocialLoginComplete", [this] {
            gxAfter(this, kSecondsUntilFriendsArrive, &ScrollingList::refreshAllCard);
        });
        // Scheduled rather than called, so the cards don't change while the event is still being
        // delivered.
        newFriendListener_.beginListen("Event.NewFriend", [this] { scheduleOnce(&ScrollingList::showNewFriend, 0); });
        break;
    case Mode::Items:
        if (isInLaboratory && !player->isRunningTutorial())
            openTutorial("items", 2);
        break;
    case Mode::Research:
        // `cleanup` resets this flag; the two must stay a pair.
        ResearchManager::get()->setInResearchMenu(true);
        if (isInLaboratory)
            openTutorial("research", 1);
        break;
    case Mode::Requests:
        SocialManager::get()->fetchAllAppRequest(0);
        openTutorial("request", 1);
        requestsListener_.beginListen("Event.UpdateReqiest", [this] { refreshAllCard(); });
        gxLog("%s : %s", "initWithItems", "Scrolling list requests");
        break;
    }
}

void ScrollingList::openTutorial(const std::string& name, int zOffset) {
    if (Player::get()->isTutorialFinished(name))
        return;
    tutorialMenu_ = TutorialMenu::create(name, 0, this);
    Player::get()->addPopupWindowDelayed(tutorialMenu_, zOffset);
}

void ScrollingList::performTutorialActionByName(const std::string& action) {
    gxLog("ScrollingList::performTutorialActionByName() does not support any action. Passed: %s", action.c_str());
}

void ScrollingList::onEnter() {
    touchCapture_.capture(kUsualTouchPriority, /*swallows*/ false); // Cards may have buttons of their own.
    TouchedMenuNode::onEnter();
    onlyDrawCardOnScreen(); // The opener may have moved the list.
}

void ScrollingList::exitMenu() {
    // Closing may drop the last other reference to the list, while this method is still running.
    const GxPointer<ScrollingList> keptAlive = this;
    // Taken out of the member first: a second call finds no sender and can't turn the tutorial's
    // page twice.
    GxNode* sender = std::exchange(sender_, nullptr);
    if (auto* card = dynamic_cast<ShopCardWorker*>(sender))
        card->setMenuAsNull();
    if (mode_ == Mode::Requests)
        gxLog("%s : %s", "exitMenu", "Scrolling list exitMenu");
    PopupWindow::exitMenu();
    // Last, so that the page takes the GUI level that the list has given back.
    if (auto* tutorial = dynamic_cast<TutorialMenu*>(sender))
        tutorial->displayNextPage();
}

void ScrollingList::cleanup() {
    if (mode_ == Mode::Research)
        ResearchManager::get()->setInResearchMenu(false);
    // The listeners' callbacks use `this`, so they must end with the list. All three are ended,
    // whichever the mode has begun.
    requestsListener_.endListen();
    socialLoginListener_.endListen();
    newFriendListener_.endListen();
    PopupWindow::cleanup();
}

// Touches

bool ScrollingList::onTouchBegan(const GxTouch& touch) {
    return acceptsTouches();
}

void ScrollingList::onTouchMoved(const GxTouch& touch) {
    if (!acceptsTouches() || cards_->isEmpty())
        return;
    // 250 cards move 2.5 times as far as the finger; up to 100 cards the factor stays 1.
    const double speed = std::max(1.0, static_cast<double>(cards_->count()) / kCardsAtFingerSpeed);
    scrollTo(cardNode_->getPosition().y + touch.getDelta().y * speed);
}

void ScrollingList::onTouchEnded(const GxTouch& touch) {
    if (!acceptsTouches())
        return;
    tapCategoryButtons(touch);
    // Cards don't answer a tap on the header, nor one that comes while they rest after a change.
    // `taps_` is asked in either case.
    if (!isOnHeader(touch) && !isResting(cardNode_))
        tapCards(touch);
    taps_.tap(touch);
}

void ScrollingList::tapCards(const GxTouch& touch) {
    switch (mode_) {
    case Mode::Friends:
        return tapFriendCards(touch);
    case Mode::Items:
        return tapItemCards(touch);
    case Mode::Research:
        return tapResearchCards(touch);
    case Mode::Requests:
        return tapRequestCards(touch);
    }
}

// Categories

void ScrollingList::tapCategoryButtons(const GxTouch& touch) {
    for (int category = 0; category < static_cast<int>(categoryButtons_.size()); ++category) {
        GxSprite* button = categoryButtons_[category];
        // The button of the category on show does nothing, so a second tap doesn't build the same
        // cards again.
        if (category == shownCategory_ || categoryLocked_ || !GxSpriteExt::doStandardCheck(button, touch))
            continue;
        // Set before the call, which reads it to choose the cards.
        shownCategory_ = category;
        validateCategoryButton();
        GxSpriteExt::validateButton(button, this, nullptr); // After its new badge, which stops the button's actions.
        return;
    }
}

void ScrollingList::switchCategoryTo(int category) {
    if (categoryLocked_ || category == shownCategory_)
        return;
    // For a switch that comes from code, not from a tap: the list's running actions belong to the
    // old category, and no button shows a press.
    stopAllActions();
    shownCategory_ = category;
    validateCategoryButton();
}

void ScrollingList::validateCategoryButton() {
    // The new category starts from the top, however far the old one was scrolled.
    cardNode_->setPositionY(0);
    GxAudio::get()->playEffect("click.mp3");
    // Friend cards are loaded bit by bit. A loader still at work would go on adding cards of the
    // old category to the new one, so it stops before the list is emptied.
    unschedule(&ScrollingList::loadNextFriendCard);
    emptyAllCard();
    callAllCard(shownCategory_);
}
