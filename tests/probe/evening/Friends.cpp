// Whoever has a friend sends him gifts, words and challenges, and answers his.

#include "probe/evening/Ways.h"

#include "base/GxTime.h"
#include "ext/RHArray.h"
#include "platform/PlatformInterface.h"
#include "player/Player.h"
#include "services/GameManager.h"
#include "social/FriendCard.h"
#include "social/FriendsDetails.h"
#include "social/MarketingMenu.h"
#include "social/MessageReader.h"
#include "social/RequestCard.h"
#include "social/RequestType.h"
#include "social/SocialManager.h"
#include "ui/ScrollingList.h"
#include "workers/WorkerManager.h"

namespace evening {
namespace {

constexpr double kSecondsBetweenVisits = 3600;
constexpr double kLongestAnswer = 30;

bool hasFriends() {
    // The friends are counted only after a login.
    return GameManager::get()->isLogin() && RHArray(GameManager::get()->getAllGamePlayingFriends()).count() > 0;
}

/// On every other day he races for cash, and takes his own challenges back.
bool isOddDay() {
    // Whole days of the clock, cut off and not rounded: 20001.7 days give 20001, which is odd. The
    // answer changes when the clock passes a full day, not with the length of play.
    return static_cast<long long>(PlatformInterface::getCurrentTime() / kSecondsPerDay) % 2 != 0;
}

// Goes by way of the social menu. The pauses let each window settle before the next tap, and a
// window that doesn't come ends the errand.
void openList(const std::string& card) {
    openMenu(HUDLayer::kSocial);
    expectWindow<MarketingMenu>();
    wait(1);
    tap(card);
    expectWindow<ScrollingList>();
    wait(1);
}

void visitFriend() {
    openList("FRIENDS");
    tap(shown<FriendCard>());
    expectWindow<FriendsDetails>();
    wait(1);
}

void sendGift() {
    visitFriend();
    tap("Send a gift");
}

void write() {
    visitFriend();
    tap("mailIcon.png");
    expectWindow<MessageReader>();
    wait(1);
    tap("messageBubble.png");
    type("Race tonight?");
    tap("Send");
}

// Looks at the first friend alone, and needs one to be there; the errand's condition therefore
// asks `hasFriends` first.
bool isColleague() {
    return WorkerManager::get()->isUserIdWorkerAtFactory(
        RHArray(GameManager::get()->getAllGamePlayingFriends()).getDictionaryExAt(0).getString("id"));
}

void offerWork() {
    perform("give workOfferList");
    expectWindow<ScrollingList>();
    wait(1);
    // The sign-in is optional. A bare `tap` would wait for it and give up when it isn't asked for.
    if (sees("Sign in"))
        tap("Sign in");
    // May take longer than an ordinary window, hence 9 seconds instead of 3.
    expect(
        "the offer", [] { return sees("Send the offer"); }, 9);
    tap(shown<FriendCard>());
    tap("Send the offer");
}

void challenge() {
    visitFriend();
    tap("Race now");
    tap(isOddDay() ? "Medium" : "Easy");
}

bool isWorthAnswering(const RHDict& request) {
    // Requests of other types are answered on any day. An open challenge waits for an odd day, and
    // until then doesn't count as mail, so that `answerMail` isn't started for it alone.
    return Request::typeOf(request) != RequestType::kOpenChallenge || isOddDay();
}

bool hasMail() {
    return first<GxDictionary>(SocialManager::get()->getRequestPool(),
                               [](GxDictionary& request) { return isWorthAnswering(&request); });
}

/// The first one; what it opens is answered like any other window.
void answerMail() {
    openList("REQUESTS");
    // Taken before the tap, so that a quick answer is noticed as well.
    const auto before = SocialManager::get()->getNumberOfAllNotification();
    RequestCard* card = shown<RequestCard>();
    if (!card)
        throw GivenUp{"no request is listed"};
    tap(card->getAcceptButton());
    // The result is dropped on purpose of the flow: after 30 seconds without a change the errand
    // ends quietly, where `expect` would give up.
    waitUntil([=] { return SocialManager::get()->getNumberOfAllNotification() != before; }, kLongestAnswer);
}

// Where two conditions are joined, `hasFriends` stands first because the second reads the lists of
// a player who is logged in.
const Errand errands[] = {
    {"friends: mail", Errand::kChore, [] { return hasFriends() && hasMail(); }, answerMail},
    {"friends: gift", Errand::kChore, hasFriends, sendGift, kSecondsBetweenVisits},
    {"friends: work", Errand::kChore, [] { return hasFriends() && !isColleague(); }, offerWork, kSecondsBetweenVisits},
    {"friends: challenge", Errand::kChore, hasFriends, challenge, kSecondsBetweenVisits},
    {"friends: letter", Errand::kChore, hasFriends, write, kSecondsBetweenVisits},
};

} // namespace
} // namespace evening
