/*
 * Sends requests and texts to other players and keeps the message lists in the cloud. A text goes
 * to SocialManager as a payload, while sendRequest builds the request file with its push text and
 * hands them to Outbox. The key of a request is made of folder, stamp and the current player's id.
 * deleteMessageFromMessagesList reads folder and id back out of that key, so its form must stay
 * the same in both places.
 */
#include "services/GameManager.h"

#include "base/GxText.h"
#include "customers/CustomerManager.h"
#include "ext/GxLocalize.h"
#include "ext/StringUtils.h"
#include "files/GxUserSettings.h"
#include "platform/PlatformInterface.h"
#include "player/Player.h"
#include "services/MessageList.h"
#include "services/Outbox.h"
#include "social/MessageReader.h"
#include "social/RequestType.h"
#include "social/SocialManager.h"

namespace {

constexpr const char* kLastStampSetting = "lastRequestStamp";
constexpr const char* kLinkScheme = "com.tulvex.revhaven://";

/// The time to the second, counted on while that is taken: it names the request and its file.
std::string takeStamp() {
    GxUserSettings* settings = GxUserSettings::get();
    const long long now = gxToLongLong(PlatformInterface::formatCurrentTime("yyyyMMddHHmmss").c_str());
    const unsigned long long last = gxToLongLong(settings->getStringForKey(kLastStampSetting).c_str());
    // Stamps must grow even if two are taken within a second or the clock is set back: with N
    // stored and N or less on the clock, the result is N + 1. After second 59 the number may
    // therefore be no real time.
    std::string stamp = std::to_string(std::max<unsigned long long>(now, last + 1));
    settings->setStringForKey(kLastStampSetting, stamp);
    // Flushed before the stamp is used, so that a restart doesn't give the same one out again.
    settings->flush();
    return stamp;
}

GxDictionary* person(const std::string& id, const std::string& name = {}) {
    const RHDict record = RHDict::create();
    record.setString("id", id);
    if (!name.empty())
        record.setString("name", name);
    return record;
}

std::string makePushText(const RHDict& request) {
    // A request without "message" brings its finished text in "full_message", which goes out
    // without the sender's name added.
    if (!request.hasObject("message"))
        return request.getString("full_message");
    const std::string message = request.getString("message");
    const std::string sender = SocialManager::get()->getSenderName();
    if (sender.empty()) // Until the login.
        return message;
    return gxFormat("%s %s:  %s", GxLocalize("msg_message").c_str(), sender.c_str(), message.c_str());
}

} // namespace

// Requests

std::string GameManager::sendRequest(const std::string&, const RHDict& request, const std::string& senderId,
                                     const std::string& campaignId) {
    // Of a list such as "12,34" the first id, 12, is the recipient.
    const std::string recipient = StringUtils::split(request.getString("to"), ',').front();
    const std::string folder = MessageList::folderOf(recipient);
    // Without a folder there is no place for the file: nothing is sent, no stamp is used up, and
    // the empty key tells the caller.
    if (folder.empty())
        return {};
    const std::string sender = senderId.empty() ? currentUserId_ : senderId;
    // If the sender is a friend with a known name, that name goes into the file; otherwise it is
    // the current player's nickname.
    const std::string friendsName = RHDict(getFriendByID(sender)).getString("name");
    const std::string stamp = takeStamp();
    // The key carries the current player's id even when senderId names someone else, since
    // deletion recognises his own requests by this ending.
    const std::string key = folder + stamp + "_from" + currentUserId_ + ".req";
    // A copy, so that the fields added below don't turn up in the caller's dictionary.
    const RHDict file = request.copy();
    file.setDictionary("from", person(sender, friendsName.empty() ? getCurrentUserNickname() : friendsName));
    file.setDictionary("to", person(recipient));
    file.setString("created_time", PlatformInterface::formatCurrentTime(Request::kTimePattern));
    file.setString("id", stamp);
    file.setString("key", key);

    const RHDict letter = RHDict::create();
    letter.setDictionary("request", file);
    letter.setString("push", makePushText(request));
    letter.setString("template", campaignId);
    if (request.hasObject("deeplink"))
        letter.setString("link", kLinkScheme + request.getString("deeplink"));
    Outbox::get()->send(Outbox::kRequest, key, letter);
    return key;
}

// The lists in the cloud

void GameManager::addMessageToMessagesList(const std::string& userId, GxDictionary* request) {
    MessageList::add(MessageList::folderOf(userId), request);
}

void GameManager::addMessageToMessagesList(const std::string& userId, const std::string& fileName) {
    MessageList::add(MessageList::folderOf(userId), GxString::create(fileName));
}

void GameManager::fetchMessagesList(std::function<void(bool, GxArray*)> callback) {
    MessageList::read(MessageList::folderOf(currentUserId_), std::move(callback));
}

void GameManager::deleteMessageFromMessagesList(const std::string& requestKey, FlagCallback callback) {
    // The key tells whose list holds the entry. If A is logged in, "x/message/7_fromA.req" is a
    // request he sent, so it is taken out of the list in x/message/. For a key with another id at
    // its end, his own list is searched.
    const std::string itsFolder = StringUtils::extractFileDir(requestKey);
    const bool isPlayersOwn = StringUtils::hasSuffix(itsFolder, "/message/") &&
                              StringUtils::hasSuffix(requestKey, "_from" + currentUserId_ + ".req");
    const auto isItsEntry = [requestKey](GxObject* entry) {
        // Both overloads of addMessageToMessagesList feed these lists, so an entry is either a
        // bare file name or a dictionary that holds the full key.
        if (const auto* name = dynamic_cast<GxString*>(entry))
            return name->getText() == basename(requestKey);
        return RHDict(dynamic_cast<GxDictionary*>(entry)).getString("key") == requestKey;
    };
    MessageList::remove(isPlayersOwn ? itsFolder : MessageList::folderOf(currentUserId_), isItsEntry,
                        std::move(callback));
}

// Texts

void GameManager::sendMessage(GxDictionary* message) {
    const RHDict letter = message;
    // A message without text is dropped, and the caller isn't told.
    if (letter.getString("text").empty())
        return;
    const RHDict recipient = person(letter.getDictionaryEx("to").getString("id"));
    recipient.setString("friendType", getBuildFriendType());
    const RHDict payload = RHDict::create();
    payload.setInt("RT", RequestType::kMessage);
    payload.setString("text", letter.getString("text"));
    payload.setString(
        "avatarDic",
        CustomerManager::get()->getSpecialStringForCustomerDic(letter.getDictionary("avatarDic"))->getText());
    SocialManager::get()->sendRequestWithDic(payload, GxArray::create({recipient.data()}));
}

void GameManager::sendFriendConfirmationMessage(const std::string& userId) {
    // Builds the dictionary that sendMessage reads: "to" for the id, "avatarDic" for the picture
    // and a "text" that must not be empty, or nothing is sent.
    const RHDict message = RHDict::create();
    message.setDictionary("to", person(userId));
    message.setDictionary("avatarDic", RHDict(Player::get()->getPlayerAvatarDic()).copy());
    message.setString(
        "text", gxFormatText(GxLocalize("msg_playnet_friend_confirmation"), Player::get()->getGeneralPlayerLevel()));
    sendMessage(message);
}

void GameManager::readMessageFromDic(GxDictionary* request) {
    MessageReader::create(request, /*reading*/ true);
}

void GameManager::openWriteMessageToUserId(const std::string& userId, const std::string& name) {
    const RHDict message = RHDict::create();
    message.setDictionary("to", person(userId, name));
    MessageReader::create(message, /*reading*/ false);
}
