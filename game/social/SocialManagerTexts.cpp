/*
 * Turns a received request into what its card shows: a sentence, the label of the first button
 * and, for some types, a second label or button. The request's type picks localization keys from
 * one table, and the payload fills in prices, titles and names. Races choose their sentence by
 * stake as well. A type the table doesn't know gets a sentence asking for an update, so requests
 * from newer editions still have a card.
 */
#include "social/SocialManager.h"

#include "base/GxNumbers.h"
#include "base/GxText.h"
#include "ext/ColoredLabelWord.h"
#include "ext/GxLocalize.h"
#include "ext/RHArray.h"
#include "graphics/GxSprite.h"
#include "player/Player.h"
#include "racing/RaceRules.h"
#include "racing/RacingManager.h"
#include "social/RequestType.h"

using namespace RequestType;

namespace {

// Holds localization keys, not finished texts; say() looks them up when a card is built.
struct CardTexts {
    int type;
    const char* sentence;
    const char* button;
};

// Kept out of the table, so its type 0 is never compared with a request's type.
constexpr CardTexts kUnknown{0, "msg_facebook_request_update_to_view", "btn_facebook_collect"};
// Searched by type, so the order of rows is free. kGrandPrixChallenge has no row, as such
// challenges are sent marked as kRaceChallenge.
constexpr CardTexts kCardTexts[] = {
    {kWillWork, "msg_facebook_request_work_ok", "btn_facebook_accept_offer"},
    {kGift, "msg_facebook_request_mystery_item", "btn_facebook_collect_gift"},
    {kWorkOffer, "msg_facebook_request_job_offer", "btn_facebook_accept_job"},
    {kRaceChallenge, "msg_facebook_request_race_me_for", "btn_facebook_race"},
    {kRaceResult, "msg_facebook_request_race_result1", "btn_facebook_watch_result"},
    {kJobOffer, "msg_facebook_request_job_offer1", "btn_facebook_accept_job"},
    {kJobAccepted, "msg_facebook_request_i_will_be", "btn_facebook_accept_offer"},
    {kMessage, "msg_facebook_request_new_message", "btn_facebook_view"},
    {kReferral, "msg_facebook_request_entered_code", "btn_facebook_get_reward"},
    {kChallengeNotice, "msg_facebook_request_race_declined", "btn_facebook_get_reward"},
    {kOpenChallenge, "msg_facebook_request_race_you_for", "btn_facebook_cancel"},
};

// The reference points into constant tables, so callers may keep it.
const CardTexts& textsOf(int type) {
    for (const CardTexts& texts : kCardTexts) {
        if (texts.type == type)
            return texts;
    }
    return kUnknown;
}

template <class... Arguments>
GxString* say(const char* key, const Arguments&... arguments) {
    return GxString::create(gxFormatText(GxLocalize(key), arguments...));
}

// The result has label codes of its own and must go into a sentence unescaped. Cash comes before
// coins, and a free race gives an empty text.
std::string priceOf(int stake) {
    const race::Price price = RacingManager::get()->getPrice(stake);
    if (price.cash != 0)
        return gxFormatText("&G&2%'i &CH&", price.cash);
    return price.coins != 0 ? gxFormatText("&Y&2%'i &CS&", price.coins) : "";
}

// Stakes below kCampaignStake are price indexes. The campaign and leaderboard stakes are markers
// with sentences of their own, and other values fall through to the unknown sentence.
GxString* describeRace(const RHDict& challenge, int type) {
    const bool isResult = type == kRaceResult;
    const int stake = challenge.getInt("stakeIndex");
    if (stake < race::kCampaignStake)
        return say(textsOf(type).sentence, priceOf(stake));
    if (stake == race::kCampaignStake) {
        const std::string title = challenge.getLocalizedString("campaignTitle");
        // A result carries its title as a key that is localized here; a challenge's title is used
        // as it comes. Stages count from 0, so a stored 2 is shown as 3.
        return say(isResult ? "msg_facebook_request_race_result_stage" : "msg_facebook_request_race_me_stage",
                   escapeColoredLabelCodes(isResult ? GxLocalize(title) : title),
                   gxSaturatedSum(challenge.getInt("currentStage"), 1));
    }
    if (stake == race::kLeaderboardStake) {
        return say(isResult ? "msg_facebook_request_race_result2" : "msg_facebook_request_race_me",
                   escapeColoredLabelCodes(challenge.getDictionaryEx("raceData").getLocalizedString("raceTitle")));
    }
    return say(kUnknown.sentence);
}

} // namespace

// Takes two steps: "t" picks the shop from the pool, then "j" picks the entry in that shop's
// employee data.
std::string SocialManager::getJobTitle(const RHDict& payload) {
    const RHDict shop = RHArray(Player::get()->getAllShopPool()).getDictionaryAt(payload.getInt("t"));
    return shop.getArrayEx("employeeData").getDictionaryExAt(payload.getInt("j")).getLocalizedString("title");
}

GxString* SocialManager::getLocalizedStringForRequestDic(const RHDict& request) {
    const RHDict payload = Request::payloadOf(request);
    const int type = Request::typeOf(request);
    const char* sentence = textsOf(type).sentence;
    switch (type) {
    case kRaceChallenge:
    case kRaceResult:
        return describeRace(payload, type);
    case kChallengeNotice:
    case kOpenChallenge:
        return say(sentence, priceOf(payload.getInt("stakeIndex")));
    case kJobOffer:
    case kJobAccepted:
        // The shop name comes from the payload, so it is escaped to keep its characters from being
        // read as label codes.
        return say(sentence, getJobTitle(payload), escapeColoredLabelCodes(payload.getLocalizedString("shopName")));
    default:
        return say(sentence);
    }
}

GxString* SocialManager::getLocalizedFirstButtonStringForRequestType(int type) {
    return say(textsOf(type).button);
}

// Null means the card has no second label, so callers must check.
GxString* SocialManager::getLocalizedSecondStringForRequestType(int type) {
    return type == kGift ? say("btn_facebook_return_favor") : nullptr;
}

GxSprite* SocialManager::getSecondButtonForRequestType(GxSprite* background, int type) {
    if (type != kRaceChallenge)
        return nullptr;
    GxSprite* button = Player::get()->makeButtonWithString(GxLocalize("btn_facebook_decline"), 12, "blueButton.png");
    const GxSize card = background->getBoundingBox().size;
    // On a card of 400 by 200 this gives x = 400 * 0.65 / 2 + 1 = 131 and y = 200 * 0.5 / 2 = 50.
    button->setPosition({card.width * 0.65f / 2 + 1, card.height * 0.5f / 2});
    button->setScale(0.5f);
    return button;
}
