// The keywords of friends and sharing, the account, the cloud save and support.

#include "events/EventAction.h"

#include "events/EventManager.h"
#include "online/MatchMaker.h"
#include "online/QVClient.h"
#include "online/QVUser.h"
#include "player/Player.h"
#include "services/GameManager.h"
#include "social/FriendCard.h"
#include "social/FriendsDetails.h"
#include "social/SocialManager.h"
#include "ui/EventPrompt.h"
#include "ui/ScrollingList.h"

namespace {

// Makes a table entry out of a Player method without parameters. The method is a template
// argument, so each use becomes a plain function with the signature of an effect. The action
// itself isn't used.
template <void (Player::*operation)()>
void tellPlayer(const EventAction&) {
    (Player::get()->*operation)();
}

// Does the same for methods of GameManager. The result can itself be passed to ifLoggedIn, which
// is how the sharing keywords are built.
template <void (GameManager::*operation)()>
void tellServices(const EventAction&) {
    (GameManager::get()->*operation)();
}

// ---- Friends and sharing

template <ActionKeyword::Effect effect>
void ifLoggedIn(const EventAction& action) {
    // Both the login state and a current user are required. If either is missing, the effect is
    // skipped and the player sees the prompt about the connection instead.
    if (GameManager::get()->isLogin() && GameManager::get()->getCurrentUser())
        effect(action);
    else
        Player::get()->addPopupWindow(EventPrompt::createForNoInternet(), 1);
}

void shareCodeOnFacebook(const EventAction&) {
    SocialManager::get()->postShareReferalCode();
}

void postOnFacebook(const EventAction& action) {
    SocialManager::get()->postOnFacebookWall(action.data.getString("description"), action.data.getString("picture"));
}

void postOnTwitter(const EventAction& action) {
    GameManager::get()->postTweeterMessage(action.data.getString("description"), action.data.getString("picture"),
                                           /*withReferralCode*/ false);
}

void inviteFriends(const EventAction&) {
    ScrollingList* list = ScrollingList::create("Friends", 3, nullptr);
    // The category is chosen before it is locked, so the list opens on the playing friends and
    // stays there.
    list->switchCategoryTo(ScrollingList::kPlayingFriends);
    list->lockCategory();
    Player::get()->addPopupWindow(list, 0);
}

// The friend's data comes from the pressed card. If something other than a FriendCard was pressed,
// nothing opens.
void showFriend(const EventAction& action) {
    if (const auto* card = action.pressedCard<FriendCard>())
        Player::get()->addPopupWindow(FriendsDetails::createForFriendDic(card->getCompanyData()), 0);
}

void openRequests(const EventAction& action) {
    if (!GameManager::get()->isCurrentUserValid())
        return;
    ScrollingList* list = ScrollingList::create("Requests");
    // The list learns which window asked for it before it is shown.
    list->setSenderAs(action.window.data());
    Player::get()->addPopupWindow(list, 0);
}

// ---- The account and its save

/// An empty id asks for a new account. The change is made also when the old one couldn't be unlinked.
void changeAccountTo(const std::string& userId) {
    // The id is copied into the callback, since the answer may arrive after the caller's string is
    // gone. The callback ignores its three arguments, which is why a failed unlinking doesn't stop
    // the change.
    GameManager::get()->delinkAccount([userId](bool, const std::string&, const std::string&) {
        GameManager& services = *GameManager::get();
        // The id is set before the account service starts, so that the service starts with the new
        // account and not the old one.
        services.setCurrentUserId(userId);
        services.initAccountService();
        // With an empty id there is no known account yet whose matchmaking data could be updated.
        if (!userId.empty())
            services.getMatchMaker()->updateMyMatchMakingProperties();
    });
}

// Checks the id before any change: an empty one is refused, and where the "users" service is
// known, a session for that account must open first. Only then does changeAccountTo unlink the old
// account.
void setAccount(const EventAction& action) {
    const std::string userId = action.argument().value_or("");
    // An empty id must stop here, because changeAccountTo would take it as a request for a new
    // account.
    if (userId.empty())
        return gxLogError("Event action refused: setQVID without an id");
    if (!tulvex::QVClient::knowsService("users"))
        return changeAccountTo(userId);
    // What doesn't open for him would lock him out of his own.
    const auto onAnswer = [userId](bool, game::Error*, tulvex::QVUser* opened, const std::string&) {
        // The opened user decides, not the flag or the error. It must exist and carry the
        // requested id: if "A7" was asked for and "B2" came back, the account stays as it is.
        if (opened && opened->uid() == userId)
            changeAccountTo(userId);
        else
            gxLogError("Event action refused: that account doesn't open for the player");
    };
    tulvex::QVUser::getUserAndCreateSession(userId, onAnswer);
}

// Only adapts the prompt's function to the signature that the table expects.
void compareWithCloudSave(const EventAction&) {
    EventPrompt::compareWithCloudSave();
}

} // namespace

const std::vector<ActionKeyword>& getOnlineKeywords() {
    using K = ActionKeyword;
    // "resetQVID" and "setQVID" both end in changeAccountTo, the first with an empty id. The
    // upload keywords with and without "force" call the same method and differ only in whether the
    // window closes first. Sharing by SMS is listed without the login check that the other three
    // ways of sharing the code have.
    static const std::vector<ActionKeyword> keywords = {
        {"inviteFriendsToPlay", inviteFriends, K::kClosesWindowAfter},
        {"validateFriendCard", showFriend},
        {"openRequest", openRequests},
        {"postOnFacebook", postOnFacebook},
        {"postOnTwitter", postOnTwitter},
        {"displayReferalCode", tellServices<&GameManager::displayReferalCode>, K::kClosesWindowFirst},
        {"displayEnterReferalCode", tellServices<&GameManager::displayEnterReferalCode>, K::kClosesWindowFirst},
        {"shareReferalCodeOnTwitter", ifLoggedIn<tellServices<&GameManager::shareReferalCodeOnTwitter>>},
        {"shareReferalCodeOnFacebook", ifLoggedIn<shareCodeOnFacebook>},
        {"shareReferalCodeOnMail", ifLoggedIn<tellPlayer<&Player::sendReferalCodeByMail>>},
        {"shareReferalCodeOnSMS", tellPlayer<&Player::sendReferalCodeBySMS>},
        {"rateThisGame", tellPlayer<&Player::rateApplication>},

        {"facebookLogin", [](auto&) { SocialManager::get()->connect(true); }, K::kClosesWindowFirst},
        {"loginPlaynet", tellServices<&GameManager::loginWithCallBack>, K::kClosesWindowFirst},
        {"linkGame", tellServices<&GameManager::linkGame>, K::kClosesWindowFirst},
        {"resetQVID", [](auto&) { changeAccountTo(""); }, K::kLate},
        {"setQVID", setAccount, K::kPrefix | K::kLate},

        {"migrateOldData", tellPlayer<&Player::checkIfOldSaveGameOnServerIsMoreAdvanced>},
        {"checkIfSaveGameOnServerIsMoreAdvanced", compareWithCloudSave, K::kClosesWindowFirst | K::kLate},
        {"uploadSaveGameOnServer", tellPlayer<&Player::upLoadUSerDataOnS3>, K::kClosesWindowFirst | K::kLate},
        {"forceUploadSaveGameOnServer", tellPlayer<&Player::upLoadUSerDataOnS3>, K::kLate},
        {"downloadSaveGameOnServer", tellPlayer<&Player::downLoadUserDataOnS3>, K::kClosesWindowFirst | K::kLate},

        {"sendReportMail", tellPlayer<&Player::sendReportMail>, K::kClosesWindowAfter},
        {"sendReportMailEvent", tellPlayer<&Player::sendReportMailEvent>, K::kClosesWindowAfter},
        {"sendReportMailData", tellPlayer<&Player::sendReportMailData>, K::kClosesWindowAfter},
        {"sendReportMailSuggestion", tellPlayer<&Player::sendReportMailSuggestion>, K::kClosesWindowAfter},
    };
    return keywords;
}
