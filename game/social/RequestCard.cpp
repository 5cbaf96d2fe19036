/*
 * Draws one request with its text and buttons, and carries out what a tap on them means for its
 * type. A race challenge with a priced stake first asks the racing manager for a verdict, and the
 * rest runs in the callback that awaitVerdict wraps; other types are settled at once. pending_
 * tells whether the first accepting tap is still open: a shortage or an unknown verdict opens it
 * again, and a gift uses the tap after it to send one back. Answers end with a refresh of the
 * list, which may let go of this card.
 */
#include "social/RequestCard.h"

#include "audio/GxAudio.h"
#include "base/GxNumbers.h"
#include "base/GxText.h"
#include "base/GxTime.h"
#include "ext/GxLocalize.h"
#include "factory/JumpingText.h"
#include "platform/PlatformInterface.h"
#include "player/Player.h"
#include "services/CashReport.h"
#include "services/GameManager.h"
#include "social/RequestType.h"
#include "social/SocialManager.h"
#include "ui/EventPrompt.h"
#include "ui/Layout.h"
#include "ui/Palette.h"
#include "ui/ScrollingList.h"

namespace {

constexpr float kScale = 2;

// Ordered from the longest to the shortest, because describeAge stops at the first unit that fits
// into the age.
constexpr struct {
    double seconds;
    const char* one;
    const char* many;
} kAgeUnits[] = {{30 * kSecondsPerDay, "msg_month", "msg_months"},
                 {kSecondsPerDay, "msg_day", "msg_days"},
                 {kSecondsPerHour, "msg_hour", "msg_hours"},
                 {kSecondsPerMinute, "msg_minute", "msg_minutes"},
                 {1, "msg_second", "msg_seconds"}};

/// Shows the shortage, if there is one.
bool payStake(race::Price price) {
    // A currency with a price of 0 is left alone, so a price of nothing takes nothing and gives
    // false.
    const bool paidCoins = price.coins != 0 && Player::get()->substractCoins(price.coins);
    const bool paidCash = price.cash != 0 && payCash(price.cash, "accept PVP race");
    return paidCoins || paidCash;
}

// Only compares and takes nothing, so it can be asked before the verdict on a challenge is known.
bool canPay(race::Price price) {
    return Player::get()->getGeneralCoinValue() >= price.coins && Player::get()->getGeneralCashValue() >= price.cash;
}

} // namespace

// The sender and type are read before drawCard, which picks the texts and the second button by
// type.
bool RequestCard::init(GxDictionary* request) {
    GX_ASSERT(request, "dic not null");
    if (!request)
        return false;
    // The card outlives the request in the social manager's list, so it works on a copy.
    request_ = RHDict(request).copy();
    userId_ = Request::senderOf(request_);
    type_ = Request::typeOf(request_);
    gxLog("request = %s, type %i", request_.getString("id").c_str(), type_);
    drawCard();
    return true;
}

// Held weakly: the card doesn't keep its list alive, and refreshList does nothing once the list is
// gone.
void RequestCard::setMenuSenderAs(ScrollingList* list) {
    list_ = list;
}

// Drawing

std::string RequestCard::describeAge(double seconds) {
    // Written as a negation so that NaN, for which each comparison is false, ends here too and not
    // in the division below.
    if (!(seconds >= 0))
        return GxLocalize("msg_request_card_in_future");
    const auto* unit = std::begin(kAgeUnits);
    // 90000 seconds are less than a month but more than a day of 86400, so the day is taken. The
    // search stays on the last unit even for half a second.
    while (seconds < unit->seconds && unit + 1 != std::end(kAgeUnits))
        ++unit;
    // 7200 seconds give 2 hours and the plural. A count of 0 takes the plural as well.
    const int count = gxSaturatedInt(seconds / unit->seconds);
    return gxFormatText(GxLocalize("msg_ago"), count, GxLocalize(count == 1 ? unit->one : unit->many));
}

// Children are placed in the background's own measure, before kScale doubles it.
void RequestCard::drawCard() {
    SocialManager& social = *SocialManager::get();
    bg_ = addSprite(this, "requestCard.png", {0, 0}).scale(kScale).z(10).tag(1000);
    // Null for types without a second button; the texts then get 164 instead of 116 in width. It
    // is added to the background only at the end.
    GxSprite* decline = social.getSecondButtonForRequestType(bg_, type_);

    constexpr float kLeft = 7;
    const float room = decline ? 116 : 164;
    const Place heading = ofParent(0, 0.74f);
    const std::string name = gxCutText(request_.getDictionaryEx("from").getLocalizedString("name"), 30);
    const HDLabelTTF* sender = addLabel(bg_, name, 12, heading + GxPoint{kLeft, 0})
                                   .scale(0.5f)
                                   .shrinkToWidth(room - 45)
                                   .anchor(0, 0.5f)
                                   .shadow();
    // The age starts 4 to the right of the name, so the name has to be shrunk first: its bounding
    // box gives the final width.
    const double sent = PlatformInterface::dateFromString(request_.getString("created_time"), Request::kTimePattern);
    addLabel(bg_, describeAge(PlatformInterface::getCurrentTime() - sent), 9,
             heading + GxPoint{kLeft + sender->getBoundingBox().size.width + 4, -0.5f})
        .scale(0.5f)
        .anchor(0, 0.5f)
        .color({135, 170, 210});
    const GxString* text = social.getLocalizedStringForRequestDic(request_);
    // The label is scaled by half, so its width is doubled first: 116 becomes 232 and covers 116
    // again. Its centre at 7 + 58 makes it start at kLeft.
    addColoredText(bg_, text ? text->getCString() : "", 10, ofParent(0, 0.36f) + GxPoint{kLeft + room / 2, 0},
                   room * kScale, {kTipBlue, true, GxTextAlignment::Left})
        .scale(0.5f);

    const GxString* caption = social.getLocalizedFirstButtonStringForRequestType(type_);
    acceptButton_ = addButton(bg_, "greenButton.png", caption ? caption->getCString() : "", 12,
                              ofParent(0.86f, 0.5f) + GxPoint{4, 0})
                        .scale(0.5f);
    declineButton_ = decline;
    if (decline)
        bg_->addChild(decline);
}

// The drawn height rounded down after adding 1, so an image 60 high gives 121.
int RequestCard::getTextureHeight() const {
    return static_cast<int>(bg_->getContentSize().height * kScale + 1);
}

void RequestCard::checkIsOnScreen() {
    ListCard::checkIsOnScreen();
    // For a race against him. Strangers come without number, and each would leave a file.
    if (getIsOnScreen() && !std::exchange(pictureRequested_, true) && GameManager::get()->friendExists(userId_))
        GameManager::get()->preloadUserImage(userId_, "");
}

// Answering

bool RequestCard::hasBeenAccepted() {
    // The refresh at the end may release the list's hold on this card while the method still runs.
    const GxPointer<RequestCard> keptAlive = this;
    if (type_ == RequestType::kReferral)
        GxAudio::get()->playEffect("cashregister.mp3");
    // Closes the card to a second answer before anything else happens. A later tap gets here with
    // false and does something only for a gift.
    if (!std::exchange(pending_, false)) {
        if (type_ == RequestType::kGift)
            returnFavor();
    } else if (type_ == RequestType::kRaceChallenge) {
        acceptChallenge();
    } else if (type_ == RequestType::kOpenChallenge) {
        withdrawChallenge();
    } else {
        acceptOtherRequest();
    }
    return true;
}

// The stake is taken only after the verdict, so a challenge that is no longer his costs nothing.
// An unsound one is dropped without being accepted, and one without a price needs no verdict.
void RequestCard::acceptChallenge() {
    const int stake = getPayload().getInt("stakeIndex");
    if (!RacingManager::isSoundChallenge(getPayload()))
        return dropRequest();
    if (!race::isPriced(stake)) {
        SocialManager::get()->acceptRequest(request_);
        return dropRequest();
    }
    const race::Price price = RacingManager::get()->getPrice(stake);
    if (!canPay(price)) {
        // Called for the message about the shortage. The request stays, and pending_ lets him try
        // again once he can pay.
        payStake(price);
        pending_ = true;
        return;
    }
    const auto onVerdict = [this, price](bool isHis) {
        // payStake runs only if the challenge is his. If it fails, the card stays open and the
        // request is not erased.
        pending_ = isHis && !payStake(price); // Something may have cost him coins meanwhile.
        if (pending_)
            return;
        // Accepting comes before dropRequest, which erases the request.
        if (isHis)
            SocialManager::get()->acceptRequest(request_);
        else
            Player::get()->addPopupWindow(EventPrompt::createForChallengeWithdrawn(), 1);
        dropRequest();
    };
    RacingManager::takeChallenge(request_, awaitVerdict(onVerdict));
}

// Both verdicts only refresh the list; the request isn't erased here.
void RequestCard::withdrawChallenge() {
    RacingManager::get()->withdrawChallenge(request_.getString("id"), awaitVerdict([this](bool isRefunded) {
                                                if (isRefunded)
                                                    GxAudio::get()->playEffect("cashregister.mp3");
                                                else
                                                    Player::get()->addPopupWindow(
                                                        EventPrompt::createForChallengeUnderWay(), 1);
                                                refreshList();
                                            }));
}

/// Nothing else can be tapped meanwhile. Mail that comes makes the list's cards anew, so this one is kept. Who has left
/// the list by then sees the request again.
std::function<void(RacingManager::Verdict)> RequestCard::awaitVerdict(std::function<void(bool isYes)> task) {
    Player::get()->showLoadingCircle();
    // The pointer in the closure keeps the card alive, and with it the bare "this" that the tasks
    // capture.
    return [card = GxPointer<RequestCard>(this), task](RacingManager::Verdict verdict) {
        // Comes before the early returns, or the circle would stay when the list has been closed.
        Player::get()->hideLoadingCircle();
        if (!card->list_ || !card->list_->isRunning())
            return;
        // Only a clear yes or no reaches the task. Without an answer nothing is paid or erased,
        // and the card can be tapped again.
        if (verdict != RacingManager::Verdict::Unknown)
            return task(verdict == RacingManager::Verdict::Yes);
        card->pending_ = true;
        Player::get()->addPopupWindow(EventPrompt::createForNoInternet(), 1);
    };
}

// With a second caption the card stays in the list and offers a gift in return; without one the
// list is refreshed at once.
void RequestCard::acceptOtherRequest() {
    SocialManager& social = *SocialManager::get();
    social.acceptRequest(request_);
    // The example's sender is no player who could get a gift back, so it has no second step.
    const bool isExample = request_.getString("id") == kExampleId;
    const GxString* secondCaption = isExample ? nullptr : social.getLocalizedSecondStringForRequestType(type_);
    if (secondCaption)
        offerToReturnFavor(secondCaption->getCString());
    if (type_ == RequestType::kChallengeNotice)
        RacingManager::get()->refundChallenge(request_);
    // The request goes now, even if the card stays: returnFavor needs only userId_.
    eraseRequest();
    GxAudio::get()->playEffect("cashregister.mp3");
    if (!secondCaption)
        refreshList();
}

void RequestCard::offerToReturnFavor(const std::string& caption) {
    GxSpriteExt::updateShadowedLabelText(
        dynamic_cast<HDLabelTTF*>(acceptButton_->getChildByTag(GxSpriteExt::kCaptionTag)), caption);
    bg_->setColor({200, 255, 200});
    acceptButton_->addChild(
        JumpingText::createWithText(GxLocalize("msg_request_card_item"), "itemSymbol.png", {40, -10}));
    GxAudio::get()->playEffect("xpcollectsound.mp3");
}

// Reached by the second tap on a gift. Past the daily limit nothing is sent, but the card still
// leaves the list.
void RequestCard::returnFavor() {
    if (Player::get()->canSendGiftToday())
        SocialManager::get()->sendRequestType(RequestType::kGift, userId_);
    refreshList();
}

// Only a race challenge is declined here; for other types it returns true and changes nothing.
bool RequestCard::hasBeenDeclined() {
    if (type_ != RequestType::kRaceChallenge)
        return true;
    const GxPointer<RequestCard> keptAlive = this;
    // If the challenge is no longer his, the challenger gets no refusal, but the request is
    // dropped all the same.
    const auto decline = [this](bool isHis) {
        if (isHis)
            sendRefusal();
        dropRequest();
    };
    if (race::isPriced(getPayload().getInt("stakeIndex")))
        RacingManager::takeChallenge(request_, awaitVerdict(decline)); // He may be racing it on another device.
    else
        decline(true);
    return true;
}

void RequestCard::sendRefusal() const {
    // Copied because the type is changed below, while the card's own request has to remain a race
    // challenge.
    const RHDict answer = getPayload().copy();
    answer.setInt("RT", RequestType::kChallengeNotice);
    const RHDict challenger = RHDict::create();
    challenger.setString("id", userId_);
    challenger.setString("friendType", request_.getString("friendType"));
    SocialManager::get()->sendRequestWithDic(answer, GxArray::create({challenger.data()}));
}

// Takes the sender too, since ids are time stamps and two senders may share one.
void RequestCard::eraseRequest() {
    SocialManager::get()->eraseGameRequest(request_.getString("id"), userId_);
}

void RequestCard::dropRequest() {
    eraseRequest();
    refreshList();
}

// Callers do this last, as the list may destroy the card in the course of it.
void RequestCard::refreshList() {
    if (list_)
        list_->refreshAllCard();
}
