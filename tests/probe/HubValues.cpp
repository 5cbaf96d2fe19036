// The social screens: friends, requests and boards to show there.

#include "probe/PlayGift.h"
#include "probe/PlayValue.h"

#include "customers/CustomerManager.h"
#include "ext/GxJSONConverter.h"
#include "online/GameTypes.h"
#include "platform/PlatformInterface.h"
#include "player/Player.h"
#include "services/GameManager.h"
#include "social/FriendCard.h"
#include "social/MessageReader.h"
#include "social/RequestType.h"
#include "social/SocialManager.h"
#include "ui/ScrollingList.h"

namespace {

// Everything follows from the rank, so a row can be recognised on the screen: rank 5 has the id
// "5", the name "Keeper 5" and the score 1995.
class MadeUpScore : public game::Score {
public:
    explicit MadeUpScore(int rank) : rank_(rank) {}
    std::string userId() const override { return std::to_string(rank_); }
    std::string userNickname() const override { return "Keeper " + userId(); }
    double scoreValue() const override { return 2000 - rank_; }
    int rank() const override { return rank_; }

private:
    int rank_;
};

/// Their fans count in thousands.
void meetFriends() {
    // They differ in what their data leaves out: Ann alone has numbers of races, Bob alone
    // victories, and Abe has no reputation. Ann's id, a1, returns in the requests and in the
    // helper card.
    for (const char* person :
         {R"({"id": "a1", "name": "Ann", "reputation": "12", "carBuiltTotal": "1", "totalRace": "3", "raceWin": "2"})",
          R"({"id": "b2", "name": "Bob &CS& Sons, Breeders Since Ever", "reputation": "1234", "raceVictory": "7"})",
          R"({"id": "c3", "name": "Abe", "carBuiltTotal": "40", "totalPlayTime": "7500"})"})
        GameManager::get()->addFriend(GxJSONConverter::getDictionary(person), "qv");
}

// Fills fifty rows in rising rank, so a first rank of 98 ends at 147.
void fillBoard(const RHDict& results, int firstRank) {
    GxArray* rows = GxArray::create();
    for (int rank = firstRank; rank < firstRank + 50; ++rank)
        rows->addObject(gxAutorelease(new MadeUpScore(rank)));
    results.setArray("reputation", rows);
}

void receiveBoards() {
    fillBoard(GameManager::get()->getAllTop50LeaderboardResults(), 1);
    fillBoard(GameManager::get()->getAllWorldLeaderboardResults(), 98);
    // The player's own rank has to lie within the ranks 98 to 147 of this board. It is also what
    // the value rankInFans reads.
    RHDict(GameManager::get()->getAllWorldLeaderboardResults()).setInt("reputation_rank", 128);
}

void readMessage(const std::string& text) {
    const RHDict message = GxJSONConverter::getDictionary(R"({"from": {"id": "d4", "name": "Dora"}, "data": {}})");
    const RHDict look = CustomerManager::get()->generateRandomCustomerDictionaryForSex("female");
    // Just the message goes to the reader, so the payload has to be a view of the dictionary
    // inside it and not a copy.
    const RHDict payload = message.getDictionary("data");
    payload.setString("avatarDic", CustomerManager::get()->getSpecialStringForCustomerDic(look)->getCString());
    // The text is set after parsing instead of being pasted into the JSON, so quotes in it do no
    // harm.
    payload.setString("text", text);
    MessageReader::create(message, /*reading*/ true);
}

/// The payload of a request from Ann, sent just now.
void receiveRequest(const char* payload) {
    // Sender and frame are the same for all kinds of request, and the payload's RT tells them
    // apart.
    const RHDict request =
        GxJSONConverter::getDictionary(R"({"from": {"id": "a1", "name": "Ann"}, "friendType": "qv"})");
    // The id is the time to the second, so two requests within one second share it.
    request.setString("id", PlatformInterface::formatCurrentTime("yyyyMMddHHmmss"));
    request.setString("created_time", PlatformInterface::formatCurrentTime(Request::kTimePattern));
    request.setDictionary("data", GxJSONConverter::getDictionary(payload));
    // A fresh pool replaces the old one, so the new request is the only one in it, whatever waited
    // before.
    SocialManager::get()->setRequestPool(GxArray::create());
    SocialManager::get()->getRequestPool()->addObject(request.data());
}

/// For 500 coins.
constexpr const char* kChallenge = R"({"RT": "4", "PlayerID": "a1", "ChallengerID": "me", "stakeIndex": "0", "c": "3",
                                       "ch": "35", "round1": [["1", "3.0"]]})";

// The card is for Ann's id, the same that madeUpFriends hands out.
void showHelperCard() {
    FriendCard* card = FriendCard::createWithUserId("a1", 1234, "points", "msg_race_points", 1200);
    card->setPosition({240, 160});
    player().addPopupWindow(card, 0);
}

// Reads the chosen part of the player's hair, as a number.
const PlayValue values[] = {
    {"avatarHair", [] { return RHDict(player().getPlayerAvatarDic()).getDictionaryEx("hair").getInt("partSelected"); }},
};

// The broken challenge has the RT of the proper one, but neither players nor rounds, so it shows
// how the game copes with gaps.
const PlayGift gifts[] = {
    {"madeUpFriends", meetFriends},
    {"madeUpBoards", receiveBoards},
    {"challengeRequest", [] { receiveRequest(kChallenge); }},
    {"brokenChallengeRequest", [] { receiveRequest(R"({"RT": "4", "stakeIndex": "0"})"); }},
    {"forgedRefusal", [] { receiveRequest(R"({"RT": "302", "stakeIndex": "0", "raceID": "1"})"); }},
    {"giftRequest", [] { receiveRequest(R"({"RT": "2"})"); }},
    {"helperCard", showHelperCard},
    {"messageToRead", readMessage},
    {"workOfferList",
     [] { player().addPopupWindow(ScrollingList::create("Friends", ScrollingList::kOfferingWork), 0); }},
};

} // namespace
