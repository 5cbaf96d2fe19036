/*
 * Leads a new player through the hub, from an opening tutorial to a closing one. `beginTutorials`
 * shows the first with the hub as its delegate, and the player's choices come back by name to
 * `performTutorialActionByName`. Connecting closes that tutorial and starts a repeated check,
 * which brings the closing one once the player has an ID and the hub takes touches.
 * `tutorialMenu_` holds whichever of the two was opened last.
 */
#include "social/MarketingMenu.h"

#include "ext/GxLocalize.h"
#include "platform/PlatformInterface.h"
#include "player/Player.h"
#include "quests/TutorialMenu.h"
#include "services/GameManager.h"
#include "social/RequestCard.h"
#include "social/RequestType.h"
#include "social/SocialManager.h"
#include "ui/ScrollingList.h"

namespace {

constexpr const char* kOpeningTutorial = "playnetConnect";
constexpr const char* kClosingTutorial = "socialEnd";
constexpr float kSecondsBetweenSessionChecks = 0.05f;

/// A gift, so that a new player has a request to answer.
void addExampleRequest(const std::string& senderName, const std::string& nameKey = {}) {
    const RHDict sender = RHDict::create();
    sender.setString("name", senderName);
    if (!nameKey.empty())
        sender.setString(GxLocalizedKey("name"), nameKey);
    sender.setString("id", RequestCard::kExampleSenderId);
    const RHDict payload = RHDict::create();
    payload.setInt("RT", RequestType::kGift);

    const RHDict request = RHDict::create();
    request.setString("id", RequestCard::kExampleId);
    request.setString("friendType", GameManager::get()->getBuildFriendType());
    request.setString("created_time", PlatformInterface::formatCurrentTime(Request::kTimePattern));
    request.setDictionary("from", sender);
    request.setDictionary("data", payload);

    SocialManager& social = *SocialManager::get();
    // The pool may not exist yet, and the request has to go into the one that `SocialManager`
    // hands out.
    if (!social.getRequestPool())
        social.setRequestPool(GxArray::create());
    RHArray(social.getRequestPool()).addObject(request.data());
}

} // namespace

// Only an empty pool gets the example, so a repeat call does not add a second one.
void MarketingMenu::initFirstRequest() {
    if (RHArray(SocialManager::get()->getRequestPool()).count() == 0)
        addExampleRequest("Fidelio", "lbl_worker_data_fidelio");
}

void MarketingMenu::beginTutorials() {
    if (Player::get()->isTutorialFinished(kOpeningTutorial))
        return;
    tutorialMenu_ = TutorialMenu::create(kOpeningTutorial, 0, this);
    addChild(tutorialMenu_, 600);
}

void MarketingMenu::performTutorialActionByName(const std::string& action) {
    if (action == "tutorialConnectToPlaynet")
        connectFromTutorial();
    else if (action == "tutorialInviteFriends")
        inviteFromTutorial();
    else if (action == "tutorialCancelLoginFacebook")
        closeTutorial();
    else
        gxLog("MarketingMenu does not support such TutorialMenuDelegate action: %s", action.c_str());
}

void MarketingMenu::connectFromTutorial() {
    closeTutorial();
    if (SocialManager::get()->getPlayerID().empty())
        GameManager::get()->displayPromptToLogin();
    // Started even if the player already has an ID: the check then passes as soon as the hub takes
    // touches.
    schedule(&MarketingMenu::checkIfSessionIsValid, kSecondsBetweenSessionChecks);
    // Asks for no pool at all, unlike `initFirstRequest`, which also fills an empty one.
    if (!SocialManager::get()->getRequestPool())
        addExampleRequest(RequestCard::kExampleSenderId);
}

// The tutorial is hidden, not closed, since the list still receives it.
void MarketingMenu::inviteFromTutorial() {
    if (!tutorialMenu_)
        return;
    tutorialMenu_->hideCharacter();
    tutorialMenu_->hideBottomPart();
    tutorialMenu_->hideUpperPart();
    ScrollingList* list = ScrollingList::create("Friends", ScrollingList::kInviting, tutorialMenu_);
    list->switchCategoryTo(ScrollingList::kPlayingFriends);
    Player::get()->addPopupWindow(list, 0);
}

// The member is emptied before `exitMenu` runs, so a second call, even from within it, does
// nothing.
void MarketingMenu::closeTutorial() {
    if (TutorialMenu* tutorial = std::exchange(tutorialMenu_, nullptr))
        tutorial->exitMenu();
}

void MarketingMenu::checkIfSessionIsValid() {
    // The sign-in's own prompts come first.
    if (SocialManager::get()->getPlayerID().empty() || !acceptsTouches())
        return;
    // Stops the check whether or not the closing tutorial is still due; otherwise it would go on
    // every 0.05 seconds.
    unschedule(&MarketingMenu::checkIfSessionIsValid);
    if (Player::get()->isTutorialFinished(kClosingTutorial))
        return;
    tutorialMenu_ = TutorialMenu::create(kClosingTutorial, 0, this);
    Player::get()->addPopupWindowDelayed(tutorialMenu_, 0);
}
