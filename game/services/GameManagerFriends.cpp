/*
 * Keeps the list of playing friends, whose records are found by their id entry, and fills it from
 * users that the backend returns. Both addFriend overloads end in one place: a user is first
 * turned into a record, and a record is either appended or merged into the one with the same id.
 * Ids come in by two ways: addFriendByID with a callback asks at once, while the one without hands
 * the wish to the Outbox, for which lookUpFriend does the asking.
 */
#include "services/GameManager.h"

#include "base/GxLog.h"
#include "base/GxNotificationCenter.h"
#include "events/EventManager.h"
#include "ext/GxForeach.h"
#include "ext/RHArray.h"
#include "online/GameServices.h"
#include "online/QVClient.h"
#include "online/SocialUser.h"
#include "player/Player.h"
#include "services/Outbox.h"

GxDictionary* GameManager::getFriendByID(const std::string& id) const {
    const RHArray friends = allGamePlayingFriends_;
    for (int i = 0; i < friends.count(); ++i) {
        // The check for the key comes first, so a record without an id matches nothing, not even
        // an empty id.
        if (const RHDict record = friends.getDictionaryAt(i); record.hasObject("id") && record.getString("id") == id)
            return record;
    }
    return nullptr;
}

void GameManager::addFriend(game::User* user, const std::string& friendType) {
    const RHDict record = RHDict::create();
    record.setString("friendType", friendType);
    record.setString("id", user->uid());
    record.setString("name", user->nickname());
    record.setString("imageUrl", user->thumbnailUrl());
    record.setString("installed", "1");
    if (const game::SocialUser* socialUser = user->getSocialUser()) {
        const RHDict social = RHDict::create();
        social.setString("name", socialUser->getName());
        social.setString("id", socialUser->getId());
        record.setDictionary("social", social);
    }
    addFriend(record.data(), friendType);
}

void GameManager::addFriend(GxDictionary* record, const std::string& friendType) {
    // Keeps one record per id. A friend who is known already is merged, and no Event.NewFriend is
    // posted for him.
    if (friendExists(RHDict(record).getString("id")))
        return updateFriend(record, friendType);
    RHDict(record).setString("friendType", friendType);
    if (!allGamePlayingFriends_)
        allGamePlayingFriends_ = GxArray::create();
    RHArray(allGamePlayingFriends_).addObject(record);
    Player::get()->setShallSaveSocialData(true);
    GxNotificationCenter::get()->postNotification("Event.NewFriend");
}

void GameManager::updateFriend(GxDictionary* record, const std::string& friendType) {
    // The lookup returns the list's own record, so copying into it changes the list with no need
    // to store it back. The friend must exist, which addFriend has checked. The stored type
    // changes only if the new record carries one.
    RHDict(getFriendByID(RHDict(record).getString("id"))).copyAll(record);
    Player::get()->setShallSaveSocialData(true);
}

void GameManager::addFriendByID(const std::string& id, const std::string& friendType, FlagCallback callback) {
    game::People::getUser(GxString::create(id),
                          [this, id, friendType, callback](bool found, game::Error*, game::User* user) {
                              // The player's own id is refused when the answer comes, against the
                              // id he has by then.
                              const bool added = found && user && !id.empty() && id != getCurrentUserId();
                              if (added)
                                  addFriend(user, friendType);
                              else
                                  gxLog(found ? "NOT VALID userId = %s" : "USER DOESN'T EXIST userId = %s", id.c_str());
                              // True also when the friend was there before and has only been
                              // updated.
                              callback(added);
                          });
}

void GameManager::addFriendByID(const std::string& id, const std::string& friendType) {
    if (id.empty() || id == getCurrentUserId())
        return gxLog("NOT VALID userId = %s", id.c_str());
    const RHDict wanted = RHDict::create();
    wanted.setString("id", id);
    wanted.setString("friendType", friendType);
    Outbox::get()->send(Outbox::kFriend, id, wanted);
}

void GameManager::lookUpFriend(const RHDict& wanted, FlagCallback answered) {
    if (!tulvex::QVClient::knowsService("users"))
        return answered(false); // Not yet, so nothing would be sent, and no answer come.
    // A list also answers when nobody has that id.
    GxArray* ids = GxArray::create({GxString::create(wanted.getString("id"))});
    game::People::getUsers(ids, [wanted, answered](bool success, game::Error*, GxArray* users) {
        for (game::User* user : GxForeach<game::User>(users))
            GameManager::get()->addFriend(user, wanted.getString("friendType"));
        // Tells whether the backend answered, not whether a friend was found: an id that nobody
        // has gives success with no users, and adds nothing.
        answered(success);
    });
}

void GameManager::acceptFriendRequest(const std::string& id, const std::string& friendType) {
    addFriendByID(id, friendType, [this, id](bool added) {
        if (!added)
            return EventManager::get()->makeAFriendErrorRequestEvent(id);
        // Sent only once the friend is in the list; after a failed lookup just the error event is
        // made.
        sendFriendConfirmationMessage(id);
        EventManager::get()->makeAFriendAcceptedRequestEvent(id);
    });
}

void GameManager::inviteFriends() {
    game::SocialService::openPlayerInviter({});
}
