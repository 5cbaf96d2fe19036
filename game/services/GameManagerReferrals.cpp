/*
 * Handles friend codes: the player's own, which is activated by a file in the cloud, shown and
 * tweeted, and those of others, which he types in to add a friend or to name his referrer. A typed
 * code is padded, its owner is looked up, and the result is shown where the player is by then.
 * Activation repeats on a timer until referalCodeEnabled_ is set, and displayReferalCode polls on
 * another while there is no code to show. The gifts for both sides are paid out at the end.
 */
#include "services/GameManager.h"

#include "S3/GxCloudFile.h"
#include "addons/GxTweetComposer.h"
#include "base/GxNumbers.h"
#include "base/GxText.h"
#include "campaigns/CampaignManager.h"
#include "events/EventManager.h"
#include "events/OnlineEventWindow.h"
#include "ext/GxLocalize.h"
#include "files/GxPropertyListSerialization.h"
#include "online/GameServices.h"
#include "online/QVClient.h"
#include "platform/PlatformInterface.h"
#include "player/CloudFolder.h"
#include "player/Player.h"
#include "player/ReferralFile.h"
#include "scene/GxDirector.h"
#include "ui/Notices.h"

namespace {

/// The backend fills every code up to one length with this letter.
constexpr char kCodePadding = 'a';
constexpr std::size_t kCodeLength = 11;
constexpr int kLevelOfCode = 3;
constexpr float kSecondsBetweenCodeChecks = 0.5f;
constexpr float kSecondsBetweenActivations = 60;
constexpr int kRefereeCards = 1;
constexpr int kRefereeDonuts = 20;
constexpr int kRefereeCoins = 1000;

/// Where the player typed a code. He may have left before the answer comes.
struct Origin {
    // Both are weak references, since page and scene may be gone when the answer comes.
    GxWeakRef<OnlineEventWindow> page = Player::get()->getCurrentOnlineEventWindow();
    GxWeakRef<GxScene> scene = GxDirector::get()->getComingScene();

    /// Shows what the answer brings: at once, or in the factory if he is in another scene now, perhaps in a race.
    void show(Notices::Notice notice) const {
        if (scene == GxDirector::get()->getComingScene())
            notice.createWindow();
        else
            Notices::add(std::move(notice));
    }
    void showError() const {
        show({"friendCodeError", [] {
                  EventManager::get()->makeAFriendErrorRequestEvent(GameManager::get()->getCurrentUserId());
                  return nullptr;
              }});
    }
};

void withOwnerOf(const std::string& code, std::function<void(const std::string& userId, const Origin&)> step) {
    // Origin() is made here, when the question is asked. Made inside the callback, it would
    // describe the scene that he is in when the answer arrives.
    const auto onAnswer = [step, origin = Origin()](bool found, game::Error*, game::User* owner) {
        if (origin.page)
            origin.page->redrawSoon(); // Its button was out of order.
        if (found && owner)
            step(owner->uid(), origin);
        else
            origin.showError();
    };
    // Without a valid user or the service the same callback runs at once with a failure, so the
    // page is redrawn and the error shown in that case as well.
    if (GameManager::get()->isCurrentUserValid() && tulvex::QVClient::knowsService("friend-codes"))
        game::People::getUserByFriendCode(GameManager::getRealFriendCode(code), onAnswer);
    else
        onAnswer(false, nullptr, nullptr);
}

/// False when the device can't; the player is then told so.
bool tweet(const std::string& text, const std::string& imagePath = {}) {
    if (!GxTweetComposer::canSendTweet()) {
        PlatformInterface::showAlert(GxLocalize("msg_playnet_no_twitter_caption"),
                                     GxLocalize("msg_playnet_no_twitter_text"), GxLocalize("btn_ok"));
        return false;
    }
    const auto composer = GxTweetComposer::create();
    composer->setText(text);
    // An image that can't be set is logged, and the composer opens with the text alone.
    if (!imagePath.empty() && !composer->setImage(imagePath))
        gxLog("TWEETER IMAGE NOT WORKING");
    composer->show();
    // True says that the composer was shown, not that the player sent the tweet.
    return true;
}

} // namespace

// The player's own code

std::string GameManager::getReferalCodeString() const {
    const std::string code = currentUser_ ? currentUser_->referalCode() : std::string();
    // Takes the padding off: "bcdaaaaaaaa" becomes "bcd". A real a at the end goes too, but
    // getRealFriendCode puts it back. A code that is empty or all padding is returned as it is.
    const size_t last = code.find_last_not_of(kCodePadding);
    return last == std::string::npos ? code : code.substr(0, last + 1);
}

bool GameManager::referalCodeIsActivated() const {
    return Player::get()->cheatAreOn() || Player::get()->getGeneralPlayerLevel() >= kLevelOfCode;
}

void GameManager::startToActivateReferalCode() {
    if (CloudFolder::ofPlayer().empty() || !PlatformInterface::isConnectedToNet())
        return;
    const RHDict referral = RHDict::create();
    referral.setString("isEnable", "1");
    // The list of referees starts empty, so an upload over an existing file wipes the record of
    // who has used the code. Call this when the file is known to be missing or not to enable the
    // code.
    referral.setArray("referees", GxArray::create());
    const std::string path = PlatformInterface::getDocumentPath("isEnable.plist");
    const std::string key = ReferralFile::keyOf(getCurrentUserId());
    gxLog("AT PATH: %s", key.c_str());
    GxPropertyListSerialization::serializeToXML(referral.data(), path);
    CloudFolder::file(key)->uploadToCloud(path, [this, path](GxCloudError* error) {
        // The local file is of no more use, whether the upload worked or not. After an error the
        // code isn't marked as enabled, so the repeated check, if it is running, goes on and can
        // try again.
        PlatformInterface::removeFile(path);
        if (error)
            return CloudFolder::logError("cloud upload - ", error);
        markReferalCodeEnabled();
    });
}

/// Anybody can delete or damage the file. One that enables the code stays, or those who have used it could use it
/// again. Repeated until it is certain.
void GameManager::activateReferalCodeIfMissing() {
    if (CloudFolder::ofPlayer().empty())
        return;
    // Planned before the fetch, so that a lost answer leads to another try after 60 seconds.
    // markReferalCodeEnabled ends the repetition.
    scheduleOnce(&GameManager::activateReferalCodeIfMissing, kSecondsBetweenActivations);
    ReferralFile::fetch(getCurrentUserId(), [this, owner = getCurrentUserId()](bool isCertain, const RHDict& file) {
        if (owner != getCurrentUserId())
            return; // He has loaded another factory meanwhile, whose file must stay.
        // There are three cases: a file that enables the code is kept, a certain answer without
        // one leads to a new file, and an uncertain answer changes nothing until the next round.
        if (file.getInt("isEnable") != 0)
            markReferalCodeEnabled();
        else if (isCertain)
            startToActivateReferalCode();
    });
}

void GameManager::markReferalCodeEnabled() {
    // Stopped here, so that both ways of success, a file found and a file uploaded, end the
    // repetition.
    unschedule(&GameManager::activateReferalCodeIfMissing);
    referalCodeEnabled_ = true;
    Player::get()->setShallSaveSocialData(true);
}

void GameManager::displayReferalCode() {
    if (!isCurrentUserValid())
        return;
    if (!referalCodeIsActivated())
        return EventManager::get()->displayCustomOffer("referalCodeIsLocked");
    // The user can be valid before his code is there. Then the code is looked for every half
    // second, and the scene is kept to notice when he leaves.
    if (getReferalCodeString().empty()) {
        sceneAwaitingCode_ = GxDirector::get()->getComingScene();
        return schedule(&GameManager::recheckReferalCode, kSecondsBetweenCodeChecks);
    }
    Player::get()->finishTutorial("referalCode");
    EventManager::get()->displayCustomOffer("referalCode");
}

void GameManager::recheckReferalCode() {
    const bool hasLeft = sceneAwaitingCode_ != GxDirector::get()->getComingScene();
    // The wait goes on while he is still in the scene and the code or its activation is missing.
    // If he has left, the polling ends and no window opens.
    if (!hasLeft && (!referalCodeEnabled_ || getReferalCodeString().empty()))
        return;
    unschedule(&GameManager::recheckReferalCode);
    if (!hasLeft)
        displayReferalCode();
}

void GameManager::shareReferalCodeOnTwitter() {
    tweet(gxFormatText(GxLocalize("msg_playnet_share_twitter_text"), getReferalCodeString()));
}

void GameManager::postTweeterMessage(const std::string& message, const std::string& imagePath, bool withReferralCode) {
    const std::string text =
        withReferralCode ? gxFormatText(GxLocalize("msg_playnet_post_twitter_message"), message, getReferalCodeString())
                         : message;
    if (tweet(text, imagePath))
        logGameEvent("FriendCodeSharedByTwitter");
}

// Other players' codes

std::string GameManager::getRealFriendCode(std::string code) {
    // "bcd" gets eight letters a to reach 11. The maximum keeps a longer code whole, where a plain
    // resize to 11 would cut it.
    code.resize(std::max(code.size(), kCodeLength), kCodePadding);
    return code;
}

void GameManager::displayEnterReferalCode() {
    Player::get()->finishTutorial("enterYourReferalCode");
    EventManager::get()->displayCustomOffer("enterReferalCode");
}

void GameManager::displayEnterFriendCode() {
    EventManager::get()->displayCustomOffer("enterFriendCode");
}

void GameManager::verifyReferalCode(const std::string& code) {
    withOwnerOf(code, [](const std::string& userId, const Origin& origin) {
        // The page is held weakly here too: when the notice has to wait for the factory, the check
        // may run after the page has gone.
        const auto check = [userId, page = origin.page] {
            Player::get()->checkIfUserHasActivatedReferalCode(userId, page);
            return nullptr;
        };
        // He may have sent it again meanwhile.
        origin.show({"referalCode", check, [userId] { return Player::get()->getReferalUserId() != userId; }});
    });
}

void GameManager::addFriendByReferalCode(const std::string& code) {
    withOwnerOf(code, [this](const std::string& userId, const Origin& origin) {
        // His own code leads back to himself, which is shown as an error and not added as a
        // friend.
        if (userId == getCurrentUserId())
            return origin.showError();
        addFriendByID(userId, getBuildFriendType());
    });
}

void GameManager::checkIfUserHasActivatedReferalCode(const std::string& userId) {
    Player::get()->checkIfUserHasActivatedReferalCode(userId);
}

// The gifts

void GameManager::deliverGiftToReferee() {
    logGameEvent("NewRefereeReceiveGift");
    Player* player = Player::get();
    // Nothing here remembers an earlier gift: each call pays one card, 20 donuts and 1000 coins,
    // so the caller decides whether it is due.
    player->addMysteryCard(kRefereeCards);
    player->addPayingDonuts(kRefereeDonuts);
    player->addCoins(kRefereeCoins);
}

void GameManager::deliverGiftForSenderOfReferalCode() {
    logGameEvent("RefererReceiveGift");
    EventManager* events = EventManager::get();
    // This gift is read from the custom offer data, while the referee's amounts are constants
    // above.
    const RHDict gift = RHDict(events->getCustomOfferData()).getDictionary("referralCodeGift");
    events->applyConsequence(gift.getDictionary("consequence"));
    Player* player = Player::get();
    // At its upper limit the count stays where it is and doesn't overflow.
    player->setNumberOfReferee(gxSaturatedSum(player->getNumberOfReferee(), 1));
    player->setShallSavePlayerData(true);
    CampaignManager::get()->addFriendByReferal();
}
