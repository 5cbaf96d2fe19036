#pragma once

#include "base/GxWeakRef.h"
#include "ui/EventPromptData.h"
#include "ui/Window.h"

class GxDictionary;
class GxSprite;
class Worker;
struct SavedFactory;

/// The general modal prompt: a title, two lines and one or two buttons. It drops in over whatever is open, so one that
/// can wait is created by a notice (`ui/Notices.h`). Any other is added with `Player::addPopupWindow`.
class EventPrompt : public PopupWindow {
public:
    /// The tutorial that counts as finished once the last daily gift is opened.
    static constexpr const char* kDailyGift = "dailyGift";
    /// That of a day before, if he hasn't taken it. Today's brings both.
    static constexpr const char* kEarlierDailyGift = "earlierDailyGift";

    // ---- The window (EventPrompt.cpp)

    /// Null when a picture is missing.
    static EventPrompt* createWithData(const EventPromptData& data);
    using PopupWindow::init;
    bool init(const EventPromptData& data);

    void validateOk();
    void validateRedButton();
    /// Closes without calling the callback or an action. Safe to repeat.
    void eraseObject() { exitMenu(); }

    bool canExit() override { return !data_.needsAnswer; }
    void onEnter() override;
    void cleanup() override;
    void keyBackClicked() override;
    bool onTouchBegan(const GxTouch& touch) override;
    void onTouchEnded(const GxTouch& touch) override;

    // ---- Notices of the game (EventPromptNotices.cpp)

    static EventPrompt* createForNewsReport();
    static EventPrompt* createForCollection();
    static EventPrompt* createForDailyGift();
    static EventPrompt* createForNewCarInCollection();
    static EventPrompt* createForBreedingIsFinish();
    static EventPrompt* createForCraftingIsFinish();
    static EventPrompt* createForStageKitCar(int productIndex);
    static EventPrompt* createForNewCarUnlock(int productIndex);
    static EventPrompt* createForNoMoreDonuts();
    static EventPrompt* createForGetMoreCash();
    /// Takes the free donuts and fuel away, now and again when the prompt goes.
    static EventPrompt* createForTimeHasChanged();
    static EventPrompt* createForNewLanguage();
    static EventPrompt* createForChangeLanguage(const std::string& code);
    static EventPrompt* createForMustPauseCampaign();
    /// Resuming fails the player's own quest.
    static EventPrompt* createForResumeCampaign();
    /// Null outside a battle.
    static EventPrompt* createForBattleRestoreLife();
    static EventPrompt* createNewFeatureRestRoom();
    static EventPrompt* createNewFeatureCrafting();
    static EventPrompt* createNewFeatureFuse(Worker* worker);
    static EventPrompt* createForExitGame();

    void makeTVReport();
    void displayCollection();
    void displayItemMenu();
    void inviteFriends();
    void displayBreedingWindow();
    void displayCraftingWindow();
    void displayCarMenuDetails();
    void displayCarDetails();
    void displayDonutsShop();
    void displayShopCash();
    void pauseCampaign();
    void resumeCampaign();
    /// Pays, then revives. A player who is short comes back here after buying cash.
    void restoreTeamLife();
    void youLoseBattle();
    /// Ends the application, which starts in the new language next time.
    void changeLanguage();
    void openEmployeeMenu();
    void openLaboratoryMenu();
    void openWorkerDetails();
    void exitGame();

    // ---- The network, friends, accounts and the cloud save (EventPromptOnline.cpp)

    static EventPrompt* createForNoInternet();
    static EventPrompt* createForNoMail();
    static EventPrompt* createForNoSMS();
    static EventPrompt* createForRequestSent();
    static EventPrompt* createForChallengeWithdrawn();
    static EventPrompt* createForChallengeUnderWay();
    static EventPrompt* createForSuccessPostOnSocial();
    static EventPrompt* createForNeedSocialLogin();
    static EventPrompt* createForNeedGameLogin();
    static EventPrompt* createForUpgradeGamePlatform();
    static EventPrompt* createForTransactionRestored();
    /// With `answer`, its buttons do nothing else.
    static EventPrompt* createDoYouWantToDownloadSave(EventPromptData::Callback answer = {});
    static EventPrompt* createDoYouWantToDownloadSaveMoreAdvancedVersion();
    static EventPrompt* createDoYouWantToUploadSave();
    static EventPrompt* createDoYouWantToDownloadOldSave();
    static EventPrompt* createOldSaveGameIsLessAdvanced();
    static EventPrompt* createForFullDisk();
    static EventPrompt* createForCloudSavingError();
    static EventPrompt* createForCloudLoadingError();
    static EventPrompt* createIncorrectTime();
    static EventPrompt* createForWrongTime();
    static EventPrompt* createFriendAcceptedRequest(const std::string& friendId);
    static EventPrompt* createFriendErrorRequest(const std::string& friendId);
    static EventPrompt* createFriendAlreadyAdded(const std::string& friendId);
    static EventPrompt* createForChallengeResponded(GxDictionary* challenge);
    static EventPrompt* createForLoadOrLink();
    static EventPrompt* createForLoadDeviceLinkOrDelete(const SavedFactory& inCloud, EventPromptData::Callback answer);
    /// The text says whose the other factory is. `staysInCloud`: whether the one on this device can be found there
    /// afterwards.
    static EventPrompt* createForLoadSocialAccount(const SavedFactory& other, const char* textKey, bool staysInCloud,
                                                   EventPromptData::Callback answer);
    /// Another factory would get what was paid for this one.
    static EventPrompt* createForOpenPayment();
    static EventPrompt* createForSwitchSocialAccount(EventPromptData::Callback answer);
    static EventPrompt* createForAlreadyLink();
    static EventPrompt* createForLinkError();
    /// The account's factory has never been saved in the cloud.
    static EventPrompt* createForMissingBackup();
    /// `done` is called by the button.
    static EventPrompt* createForSuccessLinkSocialAccount(std::function<void()> done);

    void connectToSocialPlatform();
    void connectToGamePlatform();
    void upgradeGamePlatform() {}
    void downloadSave();
    void downloadOldSave();
    void uploadSave();
    /// Asks once more, since the cloud's save is further along.
    void offerUpload();
    void deleteCloudSave();
    void displayFriendDetails();
    void displayEnterFriendCode();
    void linkAccount() { exitMenu(); }
    void loadAccount() { exitMenu(); }
    void showLinkOrLoad();
    void checkGameIsMoreAdvanced();
    /// Fetches the cloud's save, then offers to upload the local game or to download the other, whichever is ahead.
    static void compareWithCloudSave();

private:
    /// Keys of the text table; null for no text.
    struct TextKeys {
        const char* title;
        const char* line1;
        const char* line2;
        const char* greenButton;
        const char* orangeButton = nullptr;
    };

    static EventPromptData describe(const TextKeys& keys, EventPromptData::Action okAction = nullptr);
    /// Shows the other factory and that of this device. `line3` says what becomes of them.
    static EventPromptData describeChoice(const TextKeys& keys, const SavedFactory& other, const char* line3);
    static EventPrompt* createQuestion(EventPromptData data, EventPromptData::Callback answer);
    static void keepOnlyPaidResources();

    bool drawWindow();
    void drawTexts();
    bool drawButtons();
    void enterScreen();
    void checkForUserID();
    void restoreTeamLifeValid();

    EventPromptData data_;
    GxPointer<GxObject> targetObject_;
    GxWeakRef<GxSprite> window_;
    GxWeakRef<GxSprite> titleLabel_;
    bool touchStartedOnButton_ = false;
};
