// Linking the game to the social account. Who the player is changes at once, after the last question, or not at all;
// and no factory loses the account by which its owner finds it.

#include "services/GameManager.h"

#include "ext/RHDict.h"
#include "online/QVUser.h"
#include "player/CloudFolder.h"
#include "player/CloudSave.h"
#include "player/CloudSaveFiles.h"
#include "player/Player.h"
#include "player/SavedFactory.h"
#include "services/QVManager.h"
#include "services/TrialSignIn.h"
#include "social/SocialManager.h"
#include "ui/EventPrompt.h"

namespace {

/// What the questions are about. It ends with the last of them.
struct Attempt {
    TrialSignIn signIn;
    std::string socialId;
};
using AttemptPtr = std::shared_ptr<Attempt>;

Player& player() {
    return *Player::get();
}

void end(EventPrompt* prompt) {
    player().hideLoadingCircle();
    player().addPopupWindow(prompt, 0);
}

void keepSignIn(const AttemptPtr& attempt) {
    attempt->signIn.keep();
    SocialManager::get()->connect(false);
}

// ---- This device's factory gets the account

void showLinked() {
    player().addPopupWindow(EventPrompt::createForSuccessLinkSocialAccount({}), 0);
}

/// It can be loaded elsewhere only once it is in the cloud. Whether it replaces another one there, he decides.
void saveLinkedGame() {
    CloudSave::look(GameManager::get()->getCurrentUserId(), [](const std::optional<RHDict>& save) {
        player().hideLoadingCircle();
        const int experience = player().getGeneralXpValue();
        if (save && CloudSave::mayReplace(*save) && experience > 0)
            CloudSave::backUp(showLinked);
        else if (save && save->isNull())
            showLinked(); // What has only just begun is saved at a later login.
        else
            player().addPopupWindow(EventPrompt::createForSuccessLinkSocialAccount(&EventPrompt::compareWithCloudSave),
                                    0);
    });
}

void link(const AttemptPtr& attempt) {
    player().showLoadingCircle();
    GameManager::get()->linkAccount(attempt->socialId, [attempt](bool success) {
        gxLog("link success : %d", success);
        if (!success)
            return end(EventPrompt::createForLinkError());
        keepSignIn(attempt);
        saveLinkedGame();
    });
}

// ---- The account's factory comes to this device

/// Another factory that the player can have here.
struct Offer {
    std::string userId;
    /// Says whose it is.
    const char* textKey;
    /// The account that has signed in belongs to it, or is free.
    bool bringsAccount;
    /// When he keeps the one on this device.
    std::function<void()> otherwise;
};

void load(const Offer& offer, const AttemptPtr& attempt) {
    CloudSave::load(CloudFolder::of(offer.userId), offer.userId, "", [attempt, bringsAccount = offer.bringsAccount] {
        attempt->signIn.keep();
        if (bringsAccount)
            player().setShallConnectToSocialPlatform(true); // The login that has begun does it.
        else
            SocialManager::get()->logOut();
    });
}

/// It needs an account to be found by, and no other save in its place there.
bool canStayInCloud(const RHDict& cloudSave) {
    const tulvex::QVUser* user = QVManager::get()->getUser();
    return user && !(user->facebookId().empty() && user->getStoreId().empty()) && player().getGeneralXpValue() > 0 &&
           CloudSave::mayReplace(cloudSave);
}

void askForExchange(const Offer& offer, const SavedFactory& factory, const AttemptPtr& attempt) {
    CloudSave::look(GameManager::get()->getCurrentUserId(), [=](const std::optional<RHDict>& ownSave) {
        if (!ownSave)
            return end(EventPrompt::createForCloudLoadingError());
        const bool stays = canStayInCloud(*ownSave);
        end(EventPrompt::createForLoadSocialAccount(factory, offer.textKey, stays, [=](int answer) {
            if (answer != EventPromptData::kYes)
                return offer.otherwise();
            if (stays)
                CloudSave::backUp([=] { load(offer, attempt); });
            else
                load(offer, attempt);
        }));
    });
}

void makeOffer(const Offer& offer, const AttemptPtr& attempt, const std::function<void()>& whenNeverSaved) {
    if (QVManager::get()->getPendingTransactionMgr().isPaymentOpen())
        return end(EventPrompt::createForOpenPayment());
    CloudSave::look(offer.userId, [=](const std::optional<RHDict>& save) {
        if (!save)
            return end(EventPrompt::createForCloudLoadingError());
        if (save->isNull())
            return whenNeverSaved();
        askForExchange(offer, SavedFactory::of(*save), attempt);
    });
}

// ---- Which of the two it is

void linkUnlessDone(const AttemptPtr& attempt, const std::string& ownSocialId) {
    if (ownSocialId.empty())
        return link(attempt);
    if (ownSocialId != attempt->socialId) {
        return end(EventPrompt::createForSwitchSocialAccount([attempt](int answer) {
            if (answer == EventPromptData::kYes)
                link(attempt);
        }));
    }
    keepSignIn(attempt);
    end(EventPrompt::createForAlreadyLink());
}

void decide(const AttemptPtr& attempt, const std::string& ownSocialId, const std::string& linkedProfileId) {
    const std::string userId = GameManager::get()->getCurrentUserId();
    if (!linkedProfileId.empty() && linkedProfileId != userId) {
        return makeOffer({linkedProfileId, "lbl_factory_of_account", /*bringsAccount*/ true, [] {}}, attempt,
                         [] { end(EventPrompt::createForMissingBackup()); });
    }
    // Who has lent his device, and somebody has loaded his own factory there, finds his by the store account.
    tulvex::QVUser::askWhoHasStoreAccount([=](bool answered, const std::string& ownerId) {
        if (!answered && !QVManager::get()->getStoreId().empty())
            return end(EventPrompt::createForLinkError());
        const auto goOn = [=] { linkUnlessDone(attempt, ownSocialId); };
        if (ownerId.empty() || ownerId == userId)
            return goOn();
        makeOffer({ownerId, "lbl_factory_of_owner", /*bringsAccount*/ linkedProfileId.empty(), goOn}, attempt, goOn);
    });
}

} // namespace

void GameManager::linkGame() {
    player().showLoadingCircle();
    const auto attempt = std::make_shared<Attempt>();
    SocialManager::get()->signInToAskWho([this, attempt](const std::string& socialId) {
        if (socialId.empty())
            return player().hideLoadingCircle();
        attempt->socialId = socialId;
        getSocialStatus(socialId, [attempt](bool success, const std::string& ownId, const std::string& linkedId) {
            gxLog("%d, %s, %s", success, ownId.c_str(), linkedId.c_str());
            if (success)
                decide(attempt, ownId, linkedId);
            else
                end(EventPrompt::createForLinkError());
        });
    });
}
