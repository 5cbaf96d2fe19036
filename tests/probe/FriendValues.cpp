// Other profiles of a script, and what passes between them.

#include "probe/PlayGift.h"
#include "probe/PlayValue.h"

#include "base/GxSettings.h"
#include "ext/RHArray.h"
#include "graphics/GxSprite.h"
#include "graphics/GxTextField.h"
#include "online/QVClient.h"
#include "online/QVUser.h"
#include "player/Player.h"
#include "scene/GxDirector.h"
#include "services/GameManager.h"
#include "social/SocialManager.h"
#include "workers/WorkerManager.h"

namespace {

/// The backend knows a profile by its store account, which the host derives from its name.
void withIdOf(const std::string& profile, std::function<void(const std::string& userId)> step) {
    // Without an account of its own the host goes by its profile, so that name is what gets put
    // back at the end, and the setting exists from then on.
    const std::string own = GxSettings::get("account", GxSettings::get("profile"));
    GxSettings::set("account", profile);
    // The other account is set just while the request is being made, so the request has to take it
    // up before this call returns. The step may run later and mustn't count on that setting.
    tulvex::QVUser::fetchUserWithStoreId([step](bool, const std::string& userId) { step(userId); });
    GxSettings::set("account", own);
}

// The id arrives by callback, so the friend may still be missing when the command returns. Whether
// the adding succeeded is ignored.
void befriend(const std::string& profile) {
    withIdOf(profile, [](const std::string& userId) {
        GameManager::get()->addFriendByID(userId, GameManager::get()->getBuildFriendType(), [](bool) {});
    });
}

// Goes down the tree and stops at a field, so fields that aren't nested in one another all get the
// same text.
void typeInto(GxNode* node, const std::string& text) {
    if (auto* field = dynamic_cast<GxTextField*>(node))
        return field->replaceText(text);
    for (GxNode* child : node->getChildren())
        typeInto(child, text);
}

// Takes two answers in a row, first the id and then the code. The scene is looked up when the
// second one is there, so the text goes to whichever screen runs by then.
void typeCodeOf(const std::string& profile) {
    withIdOf(profile, [](const std::string& userId) {
        const auto type = [](tulvex::QVResponse* response) {
            const std::string code = RHDict(response->getData()).getString("code");
            // Keeps what stands before the first "a": "12a34" is typed as "12". Without an "a"
            // find gives npos, and the code stays whole.
            typeInto(GxDirector::get()->getRunningScene(), code.substr(0, code.find('a')));
        };
        tulvex::QVClient::sendToService("friend-codes", "?profileId=" + userId, GxHttpMethod::Get, type);
    });
}

RHDict firstFriend() {
    return RHArray(GameManager::get()->getAllGamePlayingFriends()).getDictionaryAt(0);
}

/// 0 without one.
int heightOfFriendPicture() {
    const GxSprite* picture = GameManager::get()->getUserPicture(firstFriend().getString("id"), "");
    return picture ? static_cast<int>(picture->getContentSize().height) : 0;
}

// Constructing the entries is what registers them, and nothing reads the array itself. With 5
// gifts sent and 3 received, giftsOnTheirWay is 2.
const PlayValue values[] = {
    {"friends", [] { return RHArray(GameManager::get()->getAllGamePlayingFriends()).count(); }},
    {"giftsSent", [] { return firstFriend().getInt("giftSent"); }},
    {"giftsOnTheirWay", [] { return firstFriend().getInt("giftSent") - firstFriend().getInt("giftReceived"); }},
    {"friendPictureHeight", heightOfFriendPicture},
    {"requestsWaiting", [] { return SocialManager::get()->getNumberOfAllNotification(); }},
    {"friendsAtWork", [] { return WorkerManager::get()->isUserIdWorkerAtFactory(firstFriend().getString("id")); }},
    {"friendsInShops", [] { return RHArray(player().getFriendsWorkerPool()).count(); }},
    {"rankInFans",
     [] { return RHDict(GameManager::get()->getAllWorldLeaderboardResults()).getInt("reputation_rank"); }},
    {"referees", [] { return player().getNumberOfReferee(); }},
    {"signedIn", [] { return !SocialManager::get()->getPlayerID().empty(); }},
};

const PlayGift gifts[] = {
    {"friend", befriend},
    {"typedCodeOf", typeCodeOf},
    {"referralEntry", [] { GameManager::get()->displayEnterReferalCode(); }},
};

} // namespace
