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

namespace evening {
namespace {

constexpr double kSecondsBetweenVisits = 3600;
constexpr double kLongestAnswer = 30;

bool hasFriends() {
    return GameManager::get()->isLogin() && RHArray(GameManager::get()->getAllGamePlayingFriends()).count() > 0;
}

/// On every other day he races for cash, and takes his own challenges back.
bool isOddDay() {
    return static_cast<long long>(PlatformInterface::getCurrentTime() / kSecondsPerDay) % 2 != 0;
}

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

void challenge() {
    visitFriend();
    tap("Race now");
    tap(isOddDay() ? "Medium" : "Easy");
}

bool isWorthAnswering(const RHDict& request) {
    return Request::typeOf(request) != RequestType::kOpenChallenge || isOddDay();
}

bool hasMail() {
    return first<GxDictionary>(SocialManager::get()->getRequestPool(),
                               [](GxDictionary& request) { return isWorthAnswering(&request); });
}

/// The first one; what it opens is answered like any other window.
void answerMail() {
    openList("REQUESTS");
    const auto before = SocialManager::get()->getNumberOfAllNotification();
    RequestCard* card = shown<RequestCard>();
    if (!card)
        throw GivenUp{"no request is listed"};
    tap(card->getAcceptButton());
    waitUntil([=] { return SocialManager::get()->getNumberOfAllNotification() != before; }, kLongestAnswer);
}

const Errand errands[] = {
    {"friends: mail", Errand::kChore, [] { return hasFriends() && hasMail(); }, answerMail},
    {"friends: gift", Errand::kChore, hasFriends, sendGift, kSecondsBetweenVisits},
    {"friends: challenge", Errand::kChore, hasFriends, challenge, kSecondsBetweenVisits},
    {"friends: letter", Errand::kChore, hasFriends, write, kSecondsBetweenVisits},
};

} // namespace
} // namespace evening
