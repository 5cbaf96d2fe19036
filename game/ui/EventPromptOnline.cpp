/*
 * Builds the prompts about the network, friends, accounts and the cloud save, and carries out what
 * their buttons do. Some prompts run a member function for a button; those made by createQuestion
 * pass the answer to a callback from the caller instead. Where one factory could replace another,
 * describeChoice shows both and lets the buttons rest at first. The prompts about the cloud's save
 * read CloudSave::lastCompared(), so a comparison such as the one compareWithCloudSave starts has
 * to come before them.
 */
#include "ui/EventPrompt.h"

#include "base/GxText.h"
#include "events/EventManager.h"
#include "ext/ColoredLabelWord.h"
#include "ext/GxLocalize.h"
#include "ext/RHDict.h"
#include "player/CloudSave.h"
#include "player/Player.h"
#include "player/SavedFactory.h"
#include "services/GameManager.h"
#include "social/FriendsDetails.h"
#include "social/SocialManager.h"

namespace {

// Looks the id up among the friends of the type this build uses. The prompts and
// displayFriendDetails share it, so both find the same entry.
GxDictionary* findFriend(const std::string& id) {
    return Player::get()->getDictionaryOfFriendNumber(id, GameManager::get()->getBuildFriendType());
}

// People choose their names freely. Escaping keeps characters in a name from being taken for the
// label's colour codes.
std::string nameOf(const RHDict& person) {
    return escapeColoredLabelCodes(person.getString("name"));
}

} // namespace

// The network and the outside services

EventPrompt* EventPrompt::createForNoInternet() {
    return createWithData(
        describe({"title_event_no_internet", "lbl_event_no_internet", "lbl_event_no_internet_tail", "btn_ok"}));
}

EventPrompt* EventPrompt::createForNoMail() {
    return createWithData(describe({"title_event_no_mail", "lbl_event_no_mail", "lbl_event_no_mail_tail", "btn_ok"}));
}

EventPrompt* EventPrompt::createForNoSMS() {
    return createWithData(describe({"title_event_no_sms", "lbl_event_no_sms", "lbl_event_no_sms_tail", "btn_ok"}));
}

EventPrompt* EventPrompt::createForRequestSent() {
    EventPromptData data = describe({"title_event_request_sent", "lbl_event_request_sent", nullptr, "btn_ok"});
    // A single space instead of the empty text that the null key stands for.
    data.line2 = " ";
    return createWithData(data);
}

EventPrompt* EventPrompt::createForChallengeWithdrawn() {
    return createWithData(describe({"title_event_challenge_withdrawn", "lbl_event_challenge_withdrawn",
                                    "lbl_event_challenge_withdrawn_tail", "btn_ok"}));
}

EventPrompt* EventPrompt::createForChallengeUnderWay() {
    return createWithData(describe({"title_event_challenge_under_way", "lbl_event_challenge_under_way",
                                    "lbl_event_challenge_under_way_tail", "btn_ok"}));
}

EventPrompt* EventPrompt::createForSuccessPostOnSocial() {
    return createWithData(describe(
        {"title_event_successful_post", "lbl_event_successful_post", "lbl_event_successful_post_tail", "btn_ok"}));
}

EventPrompt* EventPrompt::createForNeedSocialLogin() {
    return createWithData(describe({"title_event_need_facebook", "lbl_event_need_facebook",
                                    "lbl_event_need_facebook_tail", "btn_event_need_facebook"},
                                   &EventPrompt::connectToSocialPlatform));
}

EventPrompt* EventPrompt::createForNeedGameLogin() {
    EventPromptData data = describe(
        {"title_event_need_playnet", "lbl_event_need_playnet", "lbl_event_need_playnet_tail", "btn_event_need_playnet"},
        &EventPrompt::connectToGamePlatform);
    // The prompt asks for a login, so it can go by itself once the user id is known.
    data.closeWhenUserIdKnown = true;
    return createWithData(data);
}

EventPrompt* EventPrompt::createForUpgradeGamePlatform() {
    return createWithData(describe({"title_event_upgrade_playnet", "lbl_event_upgrade_playnet",
                                    "lbl_event_upgrade_playnet_tail", "btn_event_upgrade_playnet"},
                                   &EventPrompt::upgradeGamePlatform));
}

EventPrompt* EventPrompt::createForTransactionRestored() {
    return createWithData(describe({"title_event_transaction_restored", "lbl_event_transaction_restored",
                                    "lbl_event_transaction_restored_tail", "btn_event_transaction_restored"}));
}

// The cloud save

EventPrompt* EventPrompt::createDoYouWantToDownloadSave(EventPromptData::Callback answer) {
    EventPromptData data = describeChoice({"title_event_download_save", "lbl_factory_in_cloud", nullptr,
                                           "btn_event_download_save", "btn_event_keep_factory"},
                                          SavedFactory::of(CloudSave::lastCompared()), "lbl_event_download_save_tail");
    // A caller with its own `answer` gets the choice and nothing else happens: this returns before
    // downloadSave and offerUpload are set. Since the back key answers too, the callback must deal
    // with kYes, kNo and kNotNow.
    if (answer) {
        data.backAnswers = true;
        return createQuestion(data, std::move(answer));
    }
    data.okAction = &EventPrompt::downloadSave;
    // Keeping the local factory leads to a second question, because uploading it would replace a
    // cloud save that is further along.
    data.secondAction = &EventPrompt::offerUpload;
    return createWithData(data);
}

EventPrompt* EventPrompt::createDoYouWantToDownloadSaveMoreAdvancedVersion() {
    // There is no orange button, so the player can take the cloud's factory or close the prompt,
    // but isn't offered an upload from here.
    EventPromptData data = describeChoice(
        {"title_event_download_more_advanced", "lbl_factory_in_cloud", nullptr, "btn_event_download_more_advanced"},
        SavedFactory::of(CloudSave::lastCompared()), "lbl_event_download_save_tail");
    data.okAction = &EventPrompt::downloadSave;
    return createWithData(data);
}

EventPrompt* EventPrompt::createDoYouWantToUploadSave() {
    // A null copy means there is no cloud factory to show. The prompt then uses the plain texts
    // for a first save, and its buttons don't rest, since only describeChoice sets restsFirst.
    // Otherwise both factories are shown before one replaces the other.
    const RHDict copy = CloudSave::lastCompared();
    EventPromptData data =
        copy.isNull()
            ? describe({"title_event_upload_save", "lbl_event_upload_save", "lbl_event_upload_first_save",
                        "btn_event_upload_save"})
            : describeChoice({"title_event_upload_save", "lbl_factory_in_cloud", nullptr, "btn_event_upload_save"},
                             SavedFactory::of(copy), "lbl_event_upload_save_tail");
    // Set after both branches, as describeChoice takes no action.
    data.okAction = &EventPrompt::uploadSave;
    return createWithData(data);
}

EventPrompt* EventPrompt::createDoYouWantToDownloadOldSave() {
    EventPromptData data = describe({"title_event_download_old_save", "lbl_event_download_old_save",
                                     "lbl_event_download_old_save_tail", "btn_event_download_old_save"},
                                    &EventPrompt::downloadOldSave);
    // Set by hand because this prompt doesn't go through describeChoice, though its button also
    // loads another save.
    data.restsFirst = true;
    return createWithData(data);
}

EventPrompt* EventPrompt::createOldSaveGameIsLessAdvanced() {
    return createWithData(
        describe({"title_event_migrate_data", "lbl_event_migrate_data", "lbl_event_migrate_data_tail", "btn_ok"}));
}

EventPrompt* EventPrompt::createForFullDisk() {
    return createWithData(
        describe({"title_event_full_disk", "lbl_event_full_disk", "lbl_event_full_disk_tail", "btn_ok"}));
}

EventPrompt* EventPrompt::createForCloudSavingError() {
    return createWithData(
        describe({"title_event_saving_error", "lbl_event_saving_error", "lbl_event_saving_error_tail", "btn_ok"}));
}

EventPrompt* EventPrompt::createForCloudLoadingError() {
    return createWithData(
        describe({"title_event_loading_error", "lbl_event_loading_error", "lbl_event_loading_error_tail", "btn_ok"}));
}

EventPrompt* EventPrompt::createIncorrectTime() {
    return createWithData(describe(
        {"title_event_incorrect_time", "lbl_event_incorrect_time", "lbl_event_incorrect_time_tail", "btn_ok"}));
}

EventPrompt* EventPrompt::createForWrongTime() {
    return createWithData(
        describe({"title_event_wrong_time", "lbl_event_wrong_time", "lbl_event_wrong_time_tail", "btn_ok"}));
}

// Friends

EventPrompt* EventPrompt::createFriendAcceptedRequest(const std::string& friendId) {
    EventPromptData data =
        describe({"title_event_is_friend_now", nullptr, "lbl_event_is_friend_now_tail", "btn_event_is_friend_now"},
                 &EventPrompt::displayFriendDetails);
    // The name is filled in now, while the prompt is being built.
    data.line1 = gxFormatText(GxLocalize("lbl_event_is_friend_now"), nameOf(findFriend(friendId)));
    // Only the id is kept. displayFriendDetails looks the friend up again when the button is
    // pressed, so it works on the entry as it is then.
    data.friendId = friendId;
    return createWithData(data);
}

EventPrompt* EventPrompt::createFriendErrorRequest(const std::string&) {
    // The id isn't needed: the button leads to the page for entering a friend's code, not to a
    // particular friend.
    return createWithData(describe({"title_event_error_friend_request", "lbl_event_error_friend_request",
                                    "lbl_event_error_friend_request_tail", "btn_event_error_friend_request"},
                                   &EventPrompt::displayEnterFriendCode));
}

EventPrompt* EventPrompt::createFriendAlreadyAdded(const std::string& friendId) {
    EventPromptData data = describe(
        {"title_event_is_friend_already", nullptr, "lbl_event_is_friend_already_tail", "btn_event_is_friend_already"},
        &EventPrompt::displayFriendDetails);
    data.line1 = gxFormatText(GxLocalize("lbl_event_is_friend_already"), nameOf(findFriend(friendId)));
    data.friendId = friendId;
    return createWithData(data);
}

EventPrompt* EventPrompt::createForChallengeResponded(GxDictionary* challenge) {
    EventPromptData data = describe({"title_event_challenge_responded", nullptr, "lbl_event_challenge_responded_tail",
                                     "btn_event_challenge_responded"},
                                    &EventPrompt::displayFriendDetails);
    // Must be set before the first line is built, since the lookup of the name uses data.friendId.
    // displayFriendDetails reads it later as well.
    data.friendId = RHDict(challenge).getString("ChallengerID");
    data.line1 = gxFormatText(GxLocalize("lbl_event_challenge_responded"),
                              nameOf(Player::get()->getDictionaryOfFriendNumber(data.friendId)));
    return createWithData(data);
}

// Accounts

EventPrompt* EventPrompt::createForLoadOrLink() {
    // Colour and answer are crossed here: the green button says no and runs linkAccount, the
    // orange one says yes and runs loadAccount. Keep each text with its action when changing
    // either.
    EventPromptData data = describe(
        {"title_event_already_account", "lbl_event_already_account", "lbl_event_already_account2", "btn_no", "btn_yes"},
        &EventPrompt::linkAccount);
    data.secondAction = &EventPrompt::loadAccount;
    return createWithData(data);
}

EventPromptData EventPrompt::describeChoice(const TextKeys& keys, const SavedFactory& other, const char* line3) {
    EventPromptData data = describe(keys);
    data.line1 = other.describe(keys.line1);
    data.line2 = SavedFactory::ofThisDevice().describe("lbl_factory_on_device");
    data.line3 = GxLocalize(line3);
    // Set here so that each prompt comparing two factories gets the pause without its caller
    // having to remember it.
    data.restsFirst = true;
    return data;
}

EventPrompt* EventPrompt::createQuestion(EventPromptData data, EventPromptData::Callback answer) {
    // The callers leave okAction and secondAction unset, so the callback alone decides what
    // follows. It receives kYes for the green button and kNo for the orange one.
    data.callback = std::move(answer);
    return createWithData(data);
}

EventPrompt* EventPrompt::createForLoadDeviceLinkOrDelete(const SavedFactory& inCloud,
                                                          EventPromptData::Callback answer) {
    EventPromptData data = describeChoice({"title_event_load_delete_account", "lbl_factory_in_cloud", nullptr,
                                           "btn_event_load_factory", "btn_event_keep_factory"},
                                          inCloud, "lbl_event_download_save_tail");
    // The back key gives kNotNow, which the caller can tell from kNo, the choice to keep this
    // factory.
    data.backAnswers = true;
    return createQuestion(data, std::move(answer));
}

EventPrompt* EventPrompt::createForLoadSocialAccount(const SavedFactory& other, const char* textKey, bool staysInCloud,
                                                     EventPromptData::Callback answer) {
    // textKey becomes the pattern for the other factory's line. The last line depends on the fate
    // of the local one: if it stays in the cloud the text is the account's own, otherwise it is
    // the one used by the download prompts. backAnswers stays false, so unlike in the prompt above
    // the back key isn't an answer.
    return createQuestion(
        describeChoice(
            {"title_event_load_social_account", textKey, nullptr, "btn_event_load_factory", "btn_event_keep_factory"},
            other, staysInCloud ? "lbl_event_load_social_account_tail" : "lbl_event_download_save_tail"),
        std::move(answer));
}

EventPrompt* EventPrompt::createForOpenPayment() {
    // Shares its title with the cloud loading error, so a change to that text shows in both
    // prompts.
    return createWithData(
        describe({"title_event_loading_error", "lbl_event_open_payment", "lbl_event_open_payment_tail", "btn_ok"}));
}

EventPrompt* EventPrompt::createForSwitchSocialAccount(EventPromptData::Callback answer) {
    // Uses describe and not describeChoice: no factories are compared, and the buttons work at
    // once. Green is yes and orange is no, the reverse of createForLoadOrLink.
    return createQuestion(describe({"title_event_switch_social_account", "lbl_event_switch_social_account",
                                    "lbl_event_switch_social_account2", "btn_yes", "btn_no"}),
                          std::move(answer));
}

EventPrompt* EventPrompt::createForLinkError() {
    return createWithData(
        describe({"title_event_link_error", "lbl_event_link_error", "lbl_event_link_error_tail", "btn_ok"}));
}

EventPrompt* EventPrompt::createForMissingBackup() {
    // Shares its title with createForLinkError; only the two lines tell the cases apart.
    return createWithData(
        describe({"title_event_link_error", "lbl_event_missing_backup", "lbl_event_missing_backup_tail", "btn_ok"}));
}

EventPrompt* EventPrompt::createForAlreadyLink() {
    return createWithData(
        describe({"title_event_already_link", "lbl_event_already_link", "lbl_event_already_link2", "btn_ok"}));
}

EventPrompt* EventPrompt::createForSuccessLinkSocialAccount(std::function<void()> done) {
    EventPromptData data = describe({"title_event_success_link_social_account", "lbl_event_success_link_social_account",
                                     "lbl_event_success_link_social_account2", "btn_ok"});
    // Without `done` this is a plain notice that can be closed in the usual ways.
    if (done) {
        // There is only one button, so the answer's value tells nothing and is dropped.
        data.callback = [done](int) { done(); };
        // The caller goes on only when `done` is called, so the prompt mustn't be closed by other
        // means.
        data.needsAnswer = true;
    }
    return createWithData(data);
}

// What their buttons do

void EventPrompt::connectToSocialPlatform() {
    SocialManager::get()->connect(true);
}

void EventPrompt::connectToGamePlatform() {
    GameManager::get()->loginWithCallBack();
}

void EventPrompt::downloadSave() {
    Player::get()->downLoadUserDataOnS3();
}

void EventPrompt::downloadOldSave() {
    Player::get()->downLoadOldUserDataOnS3();
}

void EventPrompt::uploadSave() {
    // Comes before the upload, so the choice is already settled when the upload starts.
    GameManager::get()->settleGame(); // He has chosen this one, so the login needn't ask.
    Player::get()->upLoadUSerDataOnS3();
}

void EventPrompt::offerUpload() {
    // As an orange button's action this must close the prompt itself, or the second question would
    // lie on top of the first. The new prompt is built from CloudSave::lastCompared(), not from
    // this one's data.
    eraseObject();
    Player::get()->addPopupWindow(createDoYouWantToUploadSave(), 0);
}

void EventPrompt::deleteCloudSave() {
    Player::get()->deleteCloudGame();
    eraseObject();
}

void EventPrompt::displayFriendDetails() {
    // Uses the id stored when the prompt was built, so a prompt with this action must set
    // data.friendId.
    Player::get()->addPopupWindow(FriendsDetails::createForFriendDic(findFriend(data_.friendId)), 0);
}

void EventPrompt::displayEnterFriendCode() {
    // Who mistyped an invitation's code corrects it on that page, which brings him the gift.
    if (!Player::get()->getCurrentOnlineEventWindow())
        GameManager::get()->displayEnterFriendCode();
}

void EventPrompt::showLinkOrLoad() {
    // Closed first, so that the new question replaces this prompt instead of covering it.
    eraseObject();
    Player::get()->addPopupWindow(createForLoadOrLink(), 0);
}

void EventPrompt::checkGameIsMoreAdvanced() {
    // The comparison is static and needs nothing from this prompt, so closing it beforehand does
    // no harm.
    eraseObject();
    compareWithCloudSave();
}

void EventPrompt::compareWithCloudSave() {
    // Called with the result of the comparison, by which time the prompt that asked for it may be
    // gone. It therefore captures nothing and reaches the event manager through its singleton.
    const auto ask = [](bool localIsAhead) {
        // The two functions are named after the cloud's save, so the names read the opposite way
        // to the flag. If the local game is ahead, the cloud's is the less advanced and an upload
        // is offered; if not, the download is.
        if (localIsAhead)
            EventManager::get()->displaySaveGameIsLessAdvanced();
        else
            EventManager::get()->displaySaveGameIsMoreAdvanced();
    };
    Player::get()->checkIfSaveGameOnServerIsMoreAdvanced(ask, /*showWindow*/ true);
}
