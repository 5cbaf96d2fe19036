/*
 * Finds friends in several lists and changes their dictionaries in place. An invitation goes from
 * addFriend into the pending pool and is moved to the friends by validateFriend. Hired friends
 * stand in a pool of their own, and race results are kept in the rival's dictionary or, for
 * strangers, in one counter. The changes are marked for saving by flags and not written here.
 */
#include "player/Player.h"

#include "addons/GxLocalNotification.h"
#include "base/GxNumbers.h"
#include "base/GxText.h"
#include "ext/GxForeach.h"
#include "ext/GxLocalize.h"
#include "ext/RHArray.h"
#include "platform/PlatformInterface.h"
#include "services/GameManager.h"
#include "social/SocialManager.h"

namespace {

constexpr int kMaxTimeOfAcceptance = 10;

// Returns the first match or null. The result is the list's own entry, so writing to it changes
// the list. Invited people are searched by "uniqueID", the others by "id".
GxDictionary* findPerson(const GxArray* people, const std::string& id, const char* idKey = "id") {
    for (GxDictionary* person : GxForeach<GxDictionary>(people)) {
        if (RHDict(person).getString(idKey) == id)
            return person;
    }
    return nullptr;
}

void countOneMore(const RHDict& person, const char* key) {
    person.setInt(key, gxSaturatedSum(person.getInt(key), 1));
}

} // namespace

GxDictionary* Player::getDictionaryOfFriendNumber(const std::string& id, const std::string& friendType) const {
    const bool isOfBackend = friendType == GameManager::get()->getBuildFriendType();
    GxDictionary* person = isOfBackend ? nullptr : findPerson(SocialManager::get()->getAllFBFriends(), id);
    if (!person) // Those who play are in the backend's list, wherever they were met.
        person = GameManager::get()->getFriendByID(id);
    // Callers get an empty dictionary instead of null. addRaceIsWin recognises a stranger by it,
    // and whatever is written to it is lost.
    return person ? person : GxDictionary::create();
}

GxDictionary* Player::getDictionaryOfFriendNumber(const std::string& id) const {
    return getDictionaryOfFriendNumber(id, SocialManager::get()->getBuildFriendType());
}

GxDictionary* Player::getFriendEmployeeDic(const std::string& id) const {
    return findPerson(getFriendsWorkerPool(), id);
}

bool Player::isFriendAlreadyEmployee(const std::string& id) const {
    return getFriendEmployeeDic(id);
}

/// Both texts may be keys of the text table: then they are shown in the player's language, also when he changes it.
void Player::addFriendEmployee(GxDictionary* person, const std::string& title, const std::string& shopName) {
    const RHDict employee = person;
    if (!person || isFriendAlreadyEmployee(employee.getString("id")))
        return;
    employee.setString("title", GxLocalize(title));
    // Despite its name, this field keeps the key as it was passed, while "title" holds the text in
    // the language of the moment.
    employee.setString("localizedTitle", title);
    employee.setString("shopName", GxLocalize(shopName));
    employee.setString("localizedShopName", shopName);
    getFriendsWorkerPool()->addObject(person);
    setShallSavePlayerData(true);
}

// For a known rival both races and wins are counted. Against a stranger only a win is, so a lost
// race changes no number.
void Player::addRaceIsWin(bool won, const std::string& id, const std::string& friendType) {
    const RHDict rival = getDictionaryOfFriendNumber(id, friendType);
    if (rival.count() > 0) {
        countOneMore(rival, "totalRace");
        if (won)
            countOneMore(rival, "raceWin");
    } else if (won) {
        raceWithStrangerWon_ = gxSaturatedSum(raceWithStrangerWon_, 1);
        setShallSavePlayerData(true);
    }
    setShallSaveRacingData(true);
    setShallSaveSocialData(true);
}

void Player::addFriend(GxDictionary* person) {
    setShallSaveSocialData(true);
    const RHDict invited = person;
    if (!person || isFriend(invited.getString("uniqueID")))
        return;
    // The same 10 seconds delay the notification below, so it arrives at the time of acceptance.
    invited.setDouble("timeOfAcceptance", PlatformInterface::getCurrentTime() + kMaxTimeOfAcceptance);
    getPendingFriendPool()->addObject(person);
    if (generalNotificationIsOn()) {
        const std::string text =
            gxFormatText(GxLocalize("notification_add_friend"), invited.getLocalizedString("name"));
        GxLocalNotification::createAndSend(kMaxTimeOfAcceptance, text, GxLocalNotification::Action::Open,
                                           "daveruruvidod.mp3", "");
    }
}

void Player::validateFriend(const std::string& uniqueId) {
    if (GxDictionary* person = findPerson(getPendingFriendPool(), uniqueId, "uniqueID")) {
        // He enters the friends before he leaves the pending pool, so one of the two holds him
        // throughout. An unknown id moves nobody.
        getFriendPool()->addObject(person);
        updateBadgeCount();
        getPendingFriendPool()->removeObject(person);
    }
    setShallSaveSocialData(true);
}

bool Player::isFriend(const std::string& id) const {
    return findPerson(SocialManager::get()->getAllFBFriends(), id);
}

bool Player::isPendingFriend(const std::string& id) const {
    return findPerson(SocialManager::get()->getPendingFriendPool(), id);
}
