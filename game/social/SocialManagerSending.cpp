// Settings: `push_template_race`, `_gift`, `_work`, `_job`, `_message`; `facebook_gift_object`, `facebook_job_object`.

#include "social/SocialManager.h"

#include "base/GxNumbers.h"
#include "base/GxSettings.h"
#include "base/GxText.h"
#include "customers/CustomerManager.h"
#include "ext/GxForeach.h"
#include "ext/GxJSONConverter.h"
#include "ext/GxLocalize.h"
#include "player/Player.h"
#include "racing/RaceRules.h"
#include "racing/RacingManager.h"
#include "services/GameManager.h"
#include "social/RequestType.h"
#include "ui/EventPrompt.h"
#include "workers/WorkerManager.h"

using namespace RequestType;

namespace {

// Compared with size(), so it counts bytes rather than letters. A text of exactly 50 goes out
// whole; one of 51 is cut and gets "..." added.
constexpr std::size_t kLongestPreview = 50;
constexpr int kPromptZOrder = 10000000;

/// A request on its way.
struct Outgoing {
    // Null means there is nothing to send, and sendRequestWithDic then skips the recipient.
    RHDict forCloud;
    /// For a friend of the social network; null when there is none.
    RHDict forNetwork;
    /// Tells the push service which kind of message it is.
    std::string templateCode = {};
    // Stays empty except in a challenge notice, which puts the challenger's ID here. Both the
    // network and the cloud request are sent with it.
    std::string senderId = {};
};

// The kind completes the name of the setting: "race" reads `push_template_race`. `usual` is the
// default code.
std::string templateOf(const std::string& kind, const char* usual) {
    return GxSettings::get("push_template_" + kind, usual);
}

std::string raceTemplate() {
    return templateOf("race", "d1a00-00001");
}

std::string workTemplate() {
    return templateOf("work", "d1a00-00003");
}

std::string jobTemplate() {
    return templateOf("job", "d1a00-00004");
}

/// A "message" is pushed with the sender's name before it, a "full_message" as it stands.
RHDict makeRequest(const char* textKey, const std::string& text, const std::string& to, const GxString* data) {
    // The const covers only the handle; the setters still write to the dictionary behind it.
    const RHDict request = RHDict::create();
    // Without a text the key is left out altogether, as for a race challenge with nothing at
    // stake.
    if (!text.empty())
        request.setString(textKey, text);
    request.setString("to", to);
    // The data are dereferenced unchecked, so each caller must pass a string that isn't null.
    request.setString("data", data->getText());
    return request;
}

// The localized text serves as the format, with the sender's name as its one argument.
std::string signedText(const char* key) {
    return gxFormatText(GxLocalize(key), SocialManager::get()->getSenderName());
}

// Both halves share one dictionary, so a key set on one later would show up in the other too.
Outgoing notice(const std::string& text, const std::string& to, const GxString* data, std::string templateCode = {}) {
    const RHDict request = makeRequest("message", text, to, data);
    return {request, request, std::move(templateCode)};
}

// Needs two dictionaries, unlike a notice: the cloud gets the signed text as "full_message", the
// network gets it as "message" together with the keys for its help action.
Outgoing offer(const char* textKey, const std::string& to, const GxString* data, std::string templateCode) {
    const std::string text = signedText(textKey);
    const RHDict help = makeRequest("message", text, to, data);
    help.setString("actionType", "help");
    help.setString("objectId", GxSettings::get("facebook_job_object", "100000000000001"));
    return {makeRequest("full_message", text, to, data), help, std::move(templateCode)};
}

// Only the preview is shortened; the whole letter travels in "data" as JSON. With no network half,
// a message goes through the cloud alone.
Outgoing letter(const RHDict& payload, const std::string& to) {
    const std::string text = payload.getLocalizedString("text");
    const std::string preview = text.size() > kLongestPreview ? gxCutText(text, kLongestPreview) + "..." : text;
    return {makeRequest("message", preview, to, SocialManager::convertDicToString(payload, kMessage)),
            {},
            templateOf("message", "d1a00-00005")};
}

// Has side effects beyond building the request: the friend's gift count goes up and the event is
// logged before anything is sent. Compose a gift just once per recipient, and don't read the count
// as proof of delivery.
Outgoing gift(const std::string& to) {
    const RHDict receiver = GameManager::get()->getFriendByID(to);
    receiver.setInt("giftSent", gxSaturatedSum(receiver.getInt("giftSent"), 1));
    GameManager::get()->logSocialEvent("GIFT_SENT", to);
    const RHDict request = makeRequest("full_message", signedText("msg_facebook_request_gift"), to,
                                       WorkerManager::get()->getShortDicForRandomGift());
    request.setString("actionType", "send");
    request.setString("objectId", GxSettings::get("facebook_gift_object", "1000000000000002"));
    request.setString("deeplink", "social_gift");
    return {request, request, templateOf("gift", "d1a00-00002")};
}

// Takes no payload, because what travels is a customer string made from the player's own avatar.
// The text is unsigned and goes under "message", where the push adds the name.
Outgoing willWork(const std::string& to) {
    GameManager::get()->logSocialEvent("WORK_FACTORY_OFFER_ACCEPTED", to);
    const GxString* look = CustomerManager::get()->getSpecialStringForCustomerDic(Player::get()->getPlayerAvatarDic());
    return notice(GxLocalize("msg_facebook_request_will_work"), to, look, workTemplate());
}

// Leaves the template code empty, so the cloud request goes out without one.
Outgoing referral(const std::string& to) {
    GameManager::get()->logSocialEvent("REFERAL_CODE_ENTERED", to);
    return notice(GxLocalize("msg_facebook_request_referral"), to,
                  WorkerManager::get()->getShortDicForReferalCodeGift());
}

// Races

/// Empty when nothing is at stake.
std::string describeStake(const RHDict& payload) {
    const race::Price price = RacingManager::get()->getPrice(payload.getInt("currentStakeIndex"));
    const std::string sender = SocialManager::get()->getSenderName();
    // Cash wins when a price has both: 5 cash and 100 coins are described as 5 cash only.
    if (price.cash != 0)
        return gxFormatText(GxLocalize("msg_facebook_request_race_cash"), sender, price.cash);
    return price.coins != 0 ? gxFormatText(GxLocalize("msg_facebook_request_race_coins"), sender, price.coins) : "";
}

// Addressed to the payload's "ChallengerID", not to the recipient in the loop. A Grand Prix
// challenge passes through here as well, so its data also carry kRaceChallenge as "RT"; only text
// and template differ.
Outgoing challenge(const RHDict& payload, const std::string& text, std::string templateCode) {
    const RHDict request = makeRequest("full_message", text, payload.getString("ChallengerID"),
                                       SocialManager::convertDicToString(payload, kRaceChallenge));
    request.setString("actionType", "challenge");
    return {request, request, std::move(templateCode)};
}

Outgoing challengeNotice(const RHDict& payload, const std::string& to) {
    Outgoing outgoing = notice(GxLocalize("msg_facebook_request_race"), to,
                               SocialManager::convertDicToString(payload, kChallengeNotice));
    // Here the challenger is the sender, while the notice itself goes to the recipient from the
    // list.
    outgoing.senderId = payload.getString("ChallengerID");
    gxLog("challengerid = %s", outgoing.senderId.c_str());
    return outgoing;
}

Outgoing raceResult(const RHDict& payload) {
    // The IDs are removed from a copy, so the caller's payload keeps them and "PlayerID" can still
    // be read from it below.
    const RHDict result = payload.copy();
    result.removeKeys({"ChallengerID", "PlayerID"});
    return notice(GxLocalize("msg_facebook_request_race_result"), payload.getString("PlayerID"),
                  SocialManager::convertDicToString(result, kRaceResult), raceTemplate());
}

// Decides whether sendRequestWithDic stops after one recipient and hands back the request's key.
bool isRace(int type) {
    return type == kRaceChallenge || type == kGrandPrixChallenge || type == kRaceResult || type == kChallengeNotice;
}

/// Nothing for a type that players don't send.
Outgoing compose(int type, const RHDict& payload, const std::string& to) {
    // Writes "RT" into the payload when called, so the cases that don't use it leave the payload
    // alone.
    const auto encoded = [&] { return SocialManager::convertDicToString(payload, type); };
    switch (type) {
    case kMessage:
        return letter(payload, to);
    case kGift:
        return gift(to);
    case kWorkOffer:
        return offer("msg_facebook_request_work", to, WorkerManager::get()->getShortDicForWorkAtMyFactory(),
                     workTemplate());
    case kWillWork:
        return willWork(to);
    case kJobOffer:
        return offer("msg_facebook_request_job", to, encoded(), jobTemplate());
    case kJobAccepted:
        return notice(gxFormatText(GxLocalize("msg_facebook_request_job_ok"), SocialManager::getJobTitle(payload),
                                   payload.getLocalizedString("shopName")),
                      to, encoded(), jobTemplate());
    case kReferral:
        return referral(to);
    case kRaceChallenge:
        return challenge(payload, describeStake(payload), raceTemplate());
    case kGrandPrixChallenge:
        return challenge(payload, signedText("msg_facebook_request_gp"), "");
    case kChallengeNotice:
        return challengeNotice(payload, to);
    case kRaceResult:
        return raceResult(payload);
    default:
        return {};
    }
}

// Wraps the ID in the same shape as a friend list entry, since the sending loop reads "id" from a
// dictionary.
GxArray* listOfOne(const std::string& id) {
    const RHDict recipient = RHDict::create();
    recipient.setString("id", id);
    return GxArray::create({recipient.data()});
}

} // namespace

// Changes the caller's dictionary: "RT" is set, or overwritten, before the JSON is made.
GxString* SocialManager::convertDicToString(GxDictionary* payload, int type) {
    RHDict(payload).setInt("RT", type);
    return GxJSONConverter::getJSON(payload);
}

// The payload holds nothing but the type. That is enough for gifts, work offers, accepted work and
// referrals, which are composed without reading the payload.
void SocialManager::sendRequestType(int type, const std::string& recipientId) {
    const RHDict payload = RHDict::create();
    payload.setInt("RT", type);
    sendRequestWithDic(payload, listOfOne(recipientId));
}

// Returns the cloud's key for a race request. For other types the result is empty even when the
// requests went out.
std::string SocialManager::sendRequestWithDic(GxDictionary* payload, GxArray* recipients) {
    Player::get()->setShallSaveSocialData(true);
    // Read once before composing, because convertDicToString may overwrite "RT": a Grand Prix
    // payload comes back marked as a race challenge.
    const int type = RHDict(payload).getInt("RT");
    // Without a list, the challenger named in the payload becomes the only recipient.
    if (!recipients)
        recipients = listOfOne(RHDict(payload).getString("ChallengerID"));

    GameManager* backend = GameManager::get();
    for (const RHDict recipient : GxForeach<GxDictionary>(recipients)) {
        const std::string to = recipient.getString("id");
        const Outgoing outgoing = compose(type, payload, to);
        if (outgoing.forCloud.isNull())
            continue;
        // The network request is an extra. It needs a friend of this edition's network, the
        // player's setting and a network half; the cloud request below goes out regardless, so
        // such a friend gets both.
        const bool isOnNetwork = RHDict(backend->getFriendByID(to)).getString("friendType") == getBuildFriendType();
        if (isOnNetwork && Player::get()->getFacebookRequestEnabled() && !outgoing.forNetwork.isNull())
            sendRequest(kRequestPath, outgoing.forNetwork, outgoing.senderId, "");
        std::string key =
            backend->sendRequest(kRequestPath, outgoing.forCloud, outgoing.senderId, outgoing.templateCode);
        // An empty key counts as failure here, so the window appears only once the cloud has given
        // one.
        if (type == kJobAccepted && !key.empty())
            displayRequestSuccessWindow();
        // Leaves the loop after the first race request, even if its key is empty: of three
        // recipients, the other two get nothing.
        if (isRace(type))
            return key;
    }
    return {};
}

void SocialManager::displayRequestSuccessWindow() {
    Player::get()->addPopupWindow(EventPrompt::createForRequestSent(), kPromptZOrder);
}
