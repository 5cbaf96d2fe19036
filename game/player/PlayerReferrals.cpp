/*
 * Checks a referral code and, if it holds, registers its use. checkIfUserHasActivatedReferalCode
 * keeps the code and its page in cloud_ and downloads the code's file, reporting the outcome to an
 * upload window. setReferalForFile then judges the downloaded copy against the pending code, so it
 * depends on that earlier call. It ends either in a refusal or in an outbox entry, a social
 * request, a gift and a new friend.
 */
#include "player/Player.h"

#include "S3/GxCloudFile.h"
#include "events/EventManager.h"
#include "events/EventUploadDataWindow.h"
#include "events/OnlineEventWindow.h"
#include "ext/GxForeach.h"
#include "ext/RHDict.h"
#include "platform/PlatformInterface.h"
#include "player/CloudFolder.h"
#include "player/ReferralFile.h"
#include "services/GameManager.h"
#include "services/Outbox.h"
#include "social/SocialManager.h"

namespace {

constexpr int kReferalCodeUsedRequest = 9;

/// The code is typed by the player, and becomes part of a file name and of a key.
bool isWellFormed(const std::string& code) {
    constexpr const char* kAllowed = "abcdefghijklmnopqrstuvwxyzABCDEFGHIJKLMNOPQRSTUVWXYZ0123456789-_";
    // An empty code would pass, so the caller deals with that case first.
    return code.find_first_not_of(kAllowed) == std::string::npos;
}

std::string localNameOf(const std::string& code) {
    return "referalCode" + code + ".plist";
}

bool canBeUsedBy(const std::string& userId, const std::string& code, const RHDict& referral) {
    bool hasUsedIt = false;
    for (const GxString* referee : GxForeach<GxString>(referral.getArray("referees"))) {
        gxLog("OTHER REFERRALS : %s", referee->getCString());
        hasUsedIt |= userId == referee->getCString();
    }
    // The code is its owner's user id, which is why comparing it with the player's id keeps
    // players from using their own. It must also be enabled and not yet list this player as a
    // referee.
    return referral.getInt("isEnable") != 0 && code != userId && !hasUsedIt;
}

void showVerdict(const char* eventName, OnlineEventWindow* page) {
    // The page is closed before the offer with the verdict is displayed.
    if (page)
        page->exitMenu();
    EventManager::get()->displayCustomOffer(eventName);
}

void refuseCode(OnlineEventWindow* page) {
    showVerdict("enterWrongReferalCode", page);
    gxLog("REFERAL CODE IS INVALID");
}

} // namespace

void Player::checkIfUserHasActivatedReferalCode(const std::string& code, OnlineEventWindow* page) {
    if (!CloudFolder::checkIsOnline())
        return;
    gxLog("CHECK IF USER HAS ACTIVATED REFERAL CODE");
    // An empty code ends quietly, while a malformed one closes the page and shows the refusal.
    if (code.empty())
        return gxLog("EMPTY REFERAL CODE");
    if (!isWellFormed(code))
        return refuseCode(page);
    gxLog("USER ID %s", code.c_str());
    cloud_.pendingReferalCode = code;
    cloud_.pageOfReferalCode = page;

    const std::string name = localNameOf(code);
    // A copy left from an earlier check has the same path; if it stayed, setReferalForFile could
    // read it in place of a new download.
    if (const std::string path = PlatformInterface::getDocumentPath(name); PlatformInterface::fileExists(path)) {
        PlatformInterface::removeFile(path);
        gxLog("ERASING REFERALCODE.PLIST");
    }
    gxLog("REFERAL CODE OF USER %s", code.c_str());

    const GxPointer file = CloudFolder::file(ReferralFile::keyOf(code));
    const GxPointer window = EventUploadDataWindow::createCheckIfReferalCodeExist();
    file->downloadFromCloud(name, [file, window, name](GxCloudError* error) {
        if (!error) {
            gxLog("cloud file loading - success (%s)", name.c_str());
            return window->setReferalCodeFile(file);
        }
        CloudFolder::logError("cloud file loading - ", error);
        // Nobody has this code. Any other error says nothing about it.
        if (CloudFolder::isMissing(error))
            window->setReferalCodeFile(nullptr);
        else
            window->finishWithError();
    });
}

void Player::setReferalForFile(GxCloudFile* file) {
    const std::string code = cloud_.pendingReferalCode;
    if (code.empty())
        return gxLog("EMPTY REFERAL CODE");
    // It may be the answer to an earlier check.
    if (file && file->getName() != ReferralFile::keyOf(code))
        return;
    const std::string path = PlatformInterface::getDocumentPath(localNameOf(code));
    gxLog("path : %s", path.c_str());
    const RHDict referral = CloudFolder::readDictionary(path);
    // Removed as soon as it is read, so one download is judged once.
    PlatformInterface::removeFile(path);

    GameManager* backend = GameManager::get();
    // The cloud may not have heard of the last use.
    const bool isOnItsWay = code == getReferalUserId() || Outbox::get()->isWaiting(Outbox::kReferral, code);
    // Refuses a code that the player has already registered or that still waits in the outbox,
    // even if the downloaded file doesn't list the player yet.
    if (isOnItsWay || !canBeUsedBy(backend->getCurrentUserId(), code, referral))
        return refuseCode(cloud_.pageOfReferalCode);

    gxLog("REFERAL CODE IS VALID");
    const RHDict entry = RHDict::create();
    entry.setString("owner", code);
    entry.setString("referee", backend->getCurrentUserId());
    Outbox::get()->send(Outbox::kReferral, code, entry);
    SocialManager::get()->sendRequestType(kReferalCodeUsedRequest, code);
    backend->deliverGiftToReferee();
    showVerdict("validReferalCodeEntered", cloud_.pageOfReferalCode);
    // From here on, entering the same code again is refused by the isOnItsWay check above,
    // whatever the cloud file says.
    setReferalUserId(code);
    setShallSavePlayerData(true);
    backend->addFriendByID(code, backend->getBuildFriendType());
}
