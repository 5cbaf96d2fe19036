#pragma once

#include "base/GxArray.h"
#include "base/GxDictionary.h"
#include "base/GxWeakRef.h"
#include "quests/TutorialMenuDelegate.h"
#include "scene/GxNode.h"
#include "storage/PlayerDataRecord.h"

#include <functional>
#include <memory>
#include <pthread.h>
#include <string>
#include <vector>

class Battle;
class Car;
class CarShopLayer;
class CollectionLayer;
class DisplayWorkingPointInterface;
class EventUploadDataWindow;
class finishNowLayer;
class FrontRoom;
class GuiInfo;
class GxCallFunc;
class GxCloudFile;
class GxLayer;
class GxScene;
class GxSprite;
class GxString;
class HDLabelTTF;
class LaboratoryMenu;
class MainGameLayer;
class OnlineEventWindow;
class RHArray;
class RHDict;
class ShopCardCash;
class TreasureChest;
class TutorialMenu;
class WorkerCraftingMenu;
namespace game {
class ItemData;
}

/// The one game-state object: what the player owns, the timers that refill and save it, and the helpers that every
/// screen calls. It is a node for the sake of its timers and is never part of a scene. Main thread only.
/// Each topic below names the source file that holds it.
class Player : public GxNode, public PlayerDataRecord, public TutorialMenuDelegate {
public:
    // ---- Life (Player.cpp)

    /// Makes the edition's player. `init` follows once the search paths and the save-file store exist.
    template <class Edition>
    static void initInstance() {
        instance_ = new Edition();
    }
    /// Null before `initInstance`.
    static Player* get() { return instance_; }
    /// A player of no edition, which `get` doesn't know.
    static Player* create();
    /// Sets up a new game and starts the timers. Loading then overwrites it.
    bool init() override;
    /// Back to a new game, before a restored save is loaded.
    void resetData();
    virtual void initFactory() {}
    bool initMysteryCardPool();
    void updateRewardedVideoCooldown();
    /// Stays silent while the player has switched the sound off.
    void setBackgroundMusicVolume(float volume);
    void updateBadgeCount();

    // Switches for development
    bool cheatAreOn() const { return session_.cheatOn; }
    void setCheatOn(bool on) { session_.cheatOn = on; }
    void runCheat();
    bool isSandbox() const { return session_.sandbox; }
    void setSandbox(bool on) { session_.sandbox = on; }

    // ---- The save and load pass (PlayerSaving.cpp)

    /// Writes the groups that are marked as changed. It waits for a tutorial to end and, unless forced, for a pause.
    void saveAllData(bool force);
    /// Saves, and tells the player once when the disk is full.
    void checkIfShouldSaveAllData();
    /// The next pass writes every group.
    void shallSaveAllDataTurnOn() { session_.shallSaveAllData = true; }
    /// Everything is on disk when this returns.
    void saveAfterExit();
    double getLastSaveDataTimestamp() const { return session_.lastSaveDataTimestamp; }
    /// Brings the main file back from its backup when it is missing.
    bool saveFileExist();
    void loadAllData();
    std::vector<std::string> getAllFileToSaveName() const;
    void makeAllBackUp();
    void makeABackUpOfFile(const std::string& name);

    // Files in the documents folder. The loaders never give null.
    void saveDictionary(const RHDict& dictionary, const std::string& name);
    void saveArray(const RHArray& array, const std::string& name);
    /// The backup when the file is missing, empty or damaged.
    GxDictionary* loadDictionary(const std::string& name);
    GxDictionary* loadDictionaryBackup(const std::string& name);
    GxArray* loadArray(const std::string& name);
    /// The downloaded "<table>.dat" if there is one, else the resource "<table>.plist".
    GxDictionary* loadPropertyList(const std::string& table);

    // Whoever changes saved state marks its group.
    bool isShallSavePlayerData() const { return changed_.player; }
    void setShallSavePlayerData(bool on) { changed_.player = on; }
    bool isShallSaveProductionData() const { return changed_.production; }
    void setShallSaveProductionData(bool on) { changed_.production = on; }
    bool isShallSaveCarLockData() const { return changed_.carLock; }
    void setShallSaveCarLockData(bool on) { changed_.carLock = on; }
    bool isShallSaveWorkerData() const { return changed_.worker; }
    void setShallSaveWorkerData(bool on) { changed_.worker = on; }
    bool isShallSaveBrandData() const { return changed_.brand; }
    void setShallSaveBrandData(bool on) { changed_.brand = on; }
    bool isShallSaveRacingData() const { return changed_.racing; }
    void setShallSaveRacingData(bool on) { changed_.racing = on; }
    bool isShallSaveEventData() const { return changed_.event; }
    void setShallSaveEventData(bool on) { changed_.event = on; }
    bool isShallSaveResearchData() const { return changed_.research; }
    void setShallSaveResearchData(bool on) { changed_.research = on; }
    bool isShallSaveSocialData() const { return changed_.social; }
    void setShallSaveSocialData(bool on) { changed_.social = on; }
    bool isShallSaveTutorialData() const { return changed_.tutorial; }
    void setShallSaveTutorialData(bool on) { changed_.tutorial = on; }
    bool isShallSaveGachaData() const { return changed_.gacha; }
    void setShallSaveGachaData(bool on) { changed_.gacha = on; }
    bool isShallSaveRecipeData() const { return changed_.recipe; }
    void setShallSaveRecipeData(bool on) { changed_.recipe = on; }

    // ---- The player's own files (PlayerFiles.cpp)

    void savePlayerData();
    void saveMysteryCardPool();
    void saveTutorialData();
    void saveCommercialLine();
    void saveProductionLine();
    void saveWorkerLine();
    void loadPlayerData();
    /// Where an edition converts older saves.
    virtual void applyPatches(GxDictionary* save) {}
    void loadCommercialLine();
    void loadWorkerRevealPool();
    void loadWorkerLine();
    void spawnSavedWorker();
    void loadProdutionLine();
    void spawnSavedCars();
    /// What lay about when the game ended lies in the factory again.
    void spawnSavedLoot();
    /// These announce a feature once, when it has become available.
    void checkCraftingFeatureUnlock();
    void checkRestRoomAvailable();
    double getSaveVersion() const { return session_.saveVersion; }
    void setSaveVersion(double value) { session_.saveVersion = value; }
    /// Which saved entry of its model the worker being restored takes.
    int getWorkerCreationIndex() const { return session_.workerCreationIndex; }
    void setWorkerCreationIndex(int value) { session_.workerCreationIndex = value; }

    // ---- Currencies, experience and level (PlayerCurrencies.cpp)

    int addCoins(int amount);
    void addCash(int amount);
    /// Free donuts and fuel stop at the maximum; bought ones come on top of it.
    void addFreeDonuts(int amount);
    int addPayingDonuts(int amount);
    void addOneDonuts();
    void addFreeFuel(int amount);
    int addPayingFuel(int amount);
    void addOneFuel();
    /// Credits the donuts and fuel of the time away, as far as loading hasn't.
    void restoreDonutAfterNimb();
    void addXp(double amount);

    // A player who is short keeps what he has and is offered the rest. After a purchase there, the callback runs
    // with nothing charged yet: it has to pay again.
    bool substractCash(int amount, GxCallFunc* afterPurchase = nullptr);
    bool substractCoins(int amount);
    bool substractCoins(int amount, GxNode* target, GxMethod<GxObject*> afterPurchase);
    bool substractDonuts(int amount);
    bool substractFuel(int amount);
    /// An empty identifier means the event on display.
    bool substractToVariable(const std::string& variableName, int amount, const std::string& eventIdentifier);
    /// Pays all of an event's prices, each times (1 + factor), or none.
    bool payPriceForDic(const RHDict& price, float factor);
    void openShopOnCategory(int category);

    int getMaxDonut() const { return tuning_.maxDonut; }
    void setMaxDonut(int value) { tuning_.maxDonut = value; }
    int getMaxFuel() const { return tuning_.maxFuel; }
    void setMaxFuel(int value) { tuning_.maxFuel = value; }
    int getSecondsForFreeDonuts() const { return tuning_.secondsForFreeDonuts; }
    int getSecondForFreeFuel() const { return tuning_.secondForFreeFuel; }
    bool canShowLevelUp() const { return session_.canShowLevelUp; }
    void setCanShowLevelUp(bool can) { session_.canShowLevelUp = can; }
    int getCoinsToAdd() const { return session_.coinsToAdd; }
    void setCoinsToAdd(int value) { session_.coinsToAdd = value; }
    bool isNextItemFree() const { return session_.nextItemFree; }
    void setNextItemFree(bool on) { session_.nextItemFree = on; }

    // ---- Tables of game data (PlayerGameData.cpp). Empty when their file is missing.

    void loadGameData();
    GxArray* getAllMysteryCardData() const { return tables_.allMysteryCardData; }
    void setAllMysteryCardData(GxArray* array) { tables_.allMysteryCardData = array; }
    GxArray* getAllCoinPool() const { return tables_.allCoinPool; }
    void setAllCoinPool(GxArray* array) { tables_.allCoinPool = array; }
    GxArray* getAllShopPool() const { return tables_.allShopPool; }
    void setAllShopPool(GxArray* array) { tables_.allShopPool = array; }
    GxArray* getAllUpgradesPool() const { return tables_.allUpgradesPool; }
    void setAllUpgradesPool(GxArray* array) { tables_.allUpgradesPool = array; }
    GxArray* getAllQuestData() const { return tables_.allQuestData; }
    void setAllQuestData(GxArray* array) { tables_.allQuestData = array; }
    GxDictionary* getCashFileData() const { return tables_.cashFileData; }
    void setCashFileData(GxDictionary* dictionary) { tables_.cashFileData = dictionary; }
    GxDictionary* getTipsPool() const { return tables_.tipsPool; }
    void setTipsPool(GxDictionary* dictionary) { tables_.tipsPool = dictionary; }
    GxDictionary* getDonutsData() const { return tables_.donutsData; }
    void setDonutsData(GxDictionary* dictionary) { tables_.donutsData = dictionary; }
    GxDictionary* getCarOptionData() const { return tables_.carOptionData; }
    void setCarOptionData(GxDictionary* dictionary) { tables_.carOptionData = dictionary; }
    GxDictionary* getAllTutorialData() const { return tables_.allTutorialData; }
    void setAllTutorialData(GxDictionary* dictionary) { tables_.allTutorialData = dictionary; }
    GxDictionary* getFontScaleData() const { return tables_.fontScaleData; }
    void setFontScaleData(GxDictionary* dictionary) { tables_.fontScaleData = dictionary; }
    /// The experience at which each level begins.
    GxArray* getXpData() const { return tables_.xpData; }
    GxString* getStringStatusForLevel(int percent) const;

    // ---- Values that the server can tune (PlayerTuning.cpp)

    /// Applies the values kept from the last download.
    void initGameValueFromServerData();
    void loadAsynchronousGameValueFromServer();
    void loadGameValueFromServer();
    int getSecondPerCashToSpeedUpCar() const { return tuning_.secondPerCashToSpeedUpCar; }
    void setSecondPerCashToSpeedUpCar(int value) { tuning_.secondPerCashToSpeedUpCar = value; }
    int getFreeDonutsPerShare() const { return tuning_.freeDonutsPerShare; }
    void setFreeDonutsPerShare(int value) { tuning_.freeDonutsPerShare = value; }
    int getFacebookConnectReward() const { return tuning_.facebookConnectReward; }
    void setFacebookConnectReward(int value) { tuning_.facebookConnectReward = value; }
    int getFriendsToInvite() const { return tuning_.friendsToInvite; }
    void setFriendsToInvite(int value) { tuning_.friendsToInvite = value; }
    int getMinDungeonLevel() const { return tuning_.minDungeonLevel; }
    void setMinDungeonLevel(int value) { tuning_.minDungeonLevel = value; }
    int getDeathCost() const { return tuning_.deathCost; }
    void setDeathCost(int value) { tuning_.deathCost = value; }
    float getConfirmationDelay() const { return tuning_.confirmationDelay; }
    void setConfirmationDelay(float value) { tuning_.confirmationDelay = value; }
    float getFuseXPFactor() const { return tuning_.fuseXPFactor; }
    void setFuseXPFactor(float value) { tuning_.fuseXPFactor = value; }
    float getFusePriceFactor() const { return tuning_.fusePriceFactor; }
    void setFusePriceFactor(float value) { tuning_.fusePriceFactor = value; }
    float getComeBackFactor() const { return tuning_.comeBackFactor; }
    void setComeBackFactor(float value) { tuning_.comeBackFactor = value; }
    bool isNeedDonutsShowUpgrade() const { return tuning_.needDonutsShowUpgrade; }
    void setNeedDonutsShowUpgrade(bool on) { tuning_.needDonutsShowUpgrade = on; }
    bool isAntiCheatSystemIsOn() const { return tuning_.antiCheatSystemIsOn; }
    void setAntiCheatSystemIsOn(bool on) { tuning_.antiCheatSystemIsOn = on; }
    bool isTimeMonsterIsOn() const { return tuning_.timeMonsterIsOn; }
    void setTimeMonsterIsOn(bool on) { tuning_.timeMonsterIsOn = on; }

    // The levels from which offers and hints appear
    int getDonutsOfferTreshold() const { return tuning_.donutsOfferTreshold; }
    void setDonutsOfferTreshold(int value) { tuning_.donutsOfferTreshold = value; }
    int getDoubleComboOfferTreshold() const { return tuning_.doubleComboOfferTreshold; }
    void setDoubleComboOfferTreshold(int value) { tuning_.doubleComboOfferTreshold = value; }
    int getmysteryCardOfferTreshold() const { return tuning_.mysteryCardOfferTreshold; }
    void setmysteryCardOfferTreshold(int value) { tuning_.mysteryCardOfferTreshold = value; }
    int getPromoteReferralCodeTreshold() const { return tuning_.promoteReferralCodeTreshold; }
    void setPromoteReferralCodeTreshold(int value) { tuning_.promoteReferralCodeTreshold = value; }
    int getTwitterTutorial() const { return tuning_.twitterTutorial; }
    void setTwitterTutorial(int value) { tuning_.twitterTutorial = value; }
    int getLikeOnFacebookTutorial() const { return tuning_.likeOnFacebookTutorial; }
    void setLikeOnFacebookTutorial(int value) { tuning_.likeOnFacebookTutorial = value; }

    // Ads
    GxDictionary* getBannerParameters() const { return tuning_.bannerParameters; }
    void setBannerParameters(GxDictionary* dictionary) { tuning_.bannerParameters = dictionary; }
    GxDictionary* getInterstitialParameters() const { return tuning_.interstitialParameters; }
    void setInterstitialParameters(GxDictionary* dictionary) { tuning_.interstitialParameters = dictionary; }
    GxDictionary* getRewardedVideoParameters() const { return tuning_.rewardedVideoParameters; }
    void setRewardedVideoParameters(GxDictionary* dictionary) { tuning_.rewardedVideoParameters = dictionary; }
    int getInterstitialMaxDailyQuota() const { return tuning_.interstitialMaxDailyQuota; }
    void setInterstitialMaxDailyQuota(int value) { tuning_.interstitialMaxDailyQuota = value; }
    int getInterstitialVideosInterval() const { return tuning_.interstitialVideosInterval; }
    void setInterstitialVideosInterval(int value) { tuning_.interstitialVideosInterval = value; }
    int getInterstitialSellingFrequency() const { return tuning_.interstitialSellingFrequency; }
    void setInterstitialSellingFrequency(int value) { tuning_.interstitialSellingFrequency = value; }
    int getRewardedVideosInterval() const { return tuning_.rewardedVideosInterval; }
    void setRewardedVideosInterval(int value) { tuning_.rewardedVideosInterval = value; }
    int getRewardedMaxVideosPerInterval() const { return tuning_.rewardedMaxVideosPerInterval; }
    void setRewardedMaxVideosPerInterval(int value) { tuning_.rewardedMaxVideosPerInterval = value; }

    // ---- The queue of models to build (PlayerProduction.cpp)

    void addCarToBuild(int carIndex);
    bool hasAnyCarToBuild() const;
    /// Takes the next model off the queue; 1 when it is empty.
    int getCurrentCarTobuild();
    virtual Car* createCar(int slot, bool restored);
    bool isProductionLineFree(int slot) const;
    void addFrontRoom(FrontRoom* room);
    FrontRoom* getFrontRoomAtIndex(int index) const;
    int getLastCarBuilt() const { return session_.lastCarBuilt; }
    void setLastCarBuilt(int value) { session_.lastCarBuilt = value; }

    // ---- Player groups (PlayerGroups.cpp)

    /// Whether a criterion such as "minLevel10" or "tutorialFinished:brand" holds.
    bool belongToGroup(const std::string& criterion);
    // Lists are criteria joined by commas. An empty list passes every check.
    bool mustBeGroups(const std::string& list);
    /// True when at least one criterion fails.
    bool mustNotBeGroups(const std::string& list);
    bool mustBeOfAnyGroup(const std::string& list);
    bool mustNotBeOfAnyGroup(const std::string& list);
    GxDictionary* getPlayerStateDic() const;

    // ---- Cloud save, referral codes and messages (PlayerCloud.cpp, PlayerReferrals.cpp, PlayerMessages.cpp)

    /// Told whether the local save is at least as advanced as the cloud's.
    using SaveComparison = std::function<void(bool)>;

    void upLoadUSerDataOnS3();
    void uploadOnS3FilePath(const std::string& localPath, const std::string& key, bool eraseAfterUpload);
    void uploadProfileIconOnS3();
    void checkIfSaveGameOnServerIsMoreAdvanced(SaveComparison callback, bool showWindow);
    void compareSaveGameFromServer(SaveComparison callback, const std::string& localPath, const std::string& name);
    void downLoadUserDataOnS3();
    void finishedDownListOfSaveFile(GxArray* files);
    void checkIfOldSaveGameOnServerIsMoreAdvanced();
    void compareOldSaveGameFromServer(const std::string& localPath);
    void downLoadOldUserDataOnS3();
    void compareSaveGameFail();
    // Each shows its prompt once a run.
    void showCloudSavingError();
    void showCloudLoadingError();
    void deleteCloudGame();
    void deleteFileOnS3ServerAtPath(const std::string& key);
    /// Enters a code. The answer opens a window, and closes the page on which the code was typed.
    void checkIfUserHasActivatedReferalCode(const std::string& code, OnlineEventWindow* page = nullptr);
    void setReferalForFile(GxCloudFile* file);
    void checkIfNewDataAreOnServer();
    void checkIfCustomMessageAreAvailableOnS3Server(float elapsed = 0);
    void checkIfCustomMessageAreAvailableOnS3ServerDelayed(float interval);
    GxString* getS3UserSaveFolderStringFromUserDoubleValue(double id) const;
    bool isCheckNewContentOnServer() const { return session_.checkNewContentOnServer; }
    void setCheckNewContentOnServer(bool on) { session_.checkNewContentOnServer = on; }

    // ---- Fair play (PlayerFairPlay.cpp, PlayerClock.cpp)

    /// How implausible the player's numbers are. A high score sends the save for review.
    int checkCheaterProbability();
    int getCheatingIndex() const { return cheatingIndex_; }
    int getTotalCarBuilt() const;
    void reportPotentialCheater();
    bool allowedToUseGameCenter() const;
    /// Notices that the device's clock was moved since the last check.
    void checkBootTime(bool fromSignal);
    void updateTimeSinceBoot();
    void resetAllTimerAfterCheat();
    double uptime() const;
    bool isCheated() const { return session_.cheated; }
    void setCheated(bool on) { session_.cheated = on; }
    bool isSkipNextZombieAttack() const { return session_.skipNextZombieAttack; }
    void setSkipNextZombieAttack(bool on) { session_.skipNextZombieAttack = on; }
    /// Withholds the next daily gift.
    bool isTimeCheatDetected() const { return session_.timeCheatDetected; }
    void setTimeCheatDetected(bool on) { session_.timeCheatDetected = on; }
    /// For a restored save, whose clock values come from another device.
    bool isBootCheckSuspended() const { return session_.bootCheckSuspended; }
    void setBootCheckSuspended(bool on) { session_.bootCheckSuspended = on; }
    bool hasUpdated() const { return session_.updated; }
    bool hasBeenUpdated() const { return session_.updated; }
    void setUpdated(bool on) { session_.updated = on; }

    // This platform keeps no safety file to check the clock against.
    bool checkIfTimeIsCorrectThenExecuteSelector() const { return false; }
    bool checkIfCanReadSafetyFile() const { return false; }
    bool cannotPushSafetyFile() const { return false; }
    bool cannotReadSafetyFile() const { return false; }
    void readSafetyFile() {}

    // ---- Reminders (PlayerNotifications.cpp)

    void makeDonutIsFullNotification();
    void makeMissYouNotifications();
    void makeAllCarAreSoldNotification();

    // ---- Pictures of online events (PlayerImages.cpp)

    void preCacheAllImageForevent(GxDictionary* event);
    void preCacheImageForEvent(GxDictionary* dictionary);
    void preCacheImageForEvent(GxArray* array);
    /// The completion runs only when this request has downloaded the picture.
    void addImageToLoadingQue(const std::string& name, std::function<void()> completion = {});

    // ---- Language (PlayerLanguage.cpp)

    std::string getLocalizedLanguage() const;
    float getFontSizeMultiplier(const std::string& category) const;
    GxString* getLocalizedTipsStringForCategory(const std::string& category) const;
    GxString* getLocalizedRandomWorkerName() const;

    // ---- Text keys for saved data (PlayerLocalization.cpp)

    void addLocalizationReferences();
    void addWorkerLineLocalization();
    void addWorkerLineMonsterLocalization();
    void addCommercialLineLocalization();
    void addCarLockSaveLocalization();
    void addCollectionLocalization();
    void addItemLocalization();
    void addQuestLocalization();
    void addCarConditionsLocalization(const RHDict& model, const RHDict& stored);

    // ---- Purchases and special offers (PlayerPurchases.cpp)

    /// Call before its payment is queued: the offer is kept on disk until its product is delivered.
    void beginSpecialOfferPurchase(const std::string& offerId, const RHDict& offer);
    void provideContent(game::ItemData* item);
    void provideContent(const std::string& productId);
    std::string convertProductId(std::string productName, bool unused = false) const;
    std::string getPriceForSpecialOffer() const;
    std::string getLocalizedSpecialOfferNameForCard() const;
    ShopCardCash* getActiveCashCard() const { return screens_.activeCashCard; }
    /// Raises the GUI level too.
    void setActiveCashCard(ShopCardCash* card);
    void addBadgeCount();
    void subBadgeCount();

    // ---- Mystery cards (PlayerMysteryCards.cpp)

    void addMysteryCard(int count);
    void addPayingMysteryCard(int count);
    void addMysteryCardByIndex(int poolIndex);
    void addMysteryCardByData(const RHDict& data);
    void addTutorialMysteryCard();
    int checkIfMysteryCardIsOkay(int index);
    int getNumberOfUnrevealedMysteryCard() const;

    // ---- Rewarded videos, interstitials and gifts (PlayerRewards.cpp)

    int getAvailableRewardedVideos() const;
    double getRewardedVideosCooldown() const;
    bool isRewardedVideoEnabledAndAvailable();
    void watchRewardedVideo(const std::string& placement, std::function<void()> callback);
    void watchRewardedVideo();
    int completeRewardedVideo();
    /// Counts the gift when it says yes.
    bool canSendGiftToday();
    void waitForSecondSessionInterstitial();
    bool checkIfShowInterstitial();
    int getRewardedVideosWatched() const { return session_.rewardedVideosWatched; }
    void setRewardedVideosWatched(int value) { session_.rewardedVideosWatched = value; }
    double getRewardedVideosTimestamp() const { return session_.rewardedVideosTimestamp; }
    void setRewardedVideosTimestamp(double value) { session_.rewardedVideosTimestamp = value; }
    int getCurrentInterstitialDisplay() const { return session_.currentInterstitialDisplay; }
    void setCurrentInterstitialDisplay(int value) { session_.currentInterstitialDisplay = value; }

    // ---- Friends (PlayerFriends.cpp)

    /// An empty dictionary for a stranger.
    GxDictionary* getDictionaryOfFriendNumber(const std::string& id, const std::string& friendType) const;
    GxDictionary* getDictionaryOfFriendNumber(const std::string& id) const;
    GxDictionary* getFriendEmployeeDic(const std::string& id) const;
    bool isFriendAlreadyEmployee(const std::string& id) const;
    void addFriendEmployee(GxDictionary* person, const std::string& title, const std::string& shopName);
    void addRaceIsWin(bool won, const std::string& id, const std::string& friendType);
    void addFriend(GxDictionary* person);
    void validateFriend(const std::string& uniqueId);
    bool isFriend(const std::string& id) const;
    bool isPendingFriend(const std::string& id) const;

    // ---- Mails and rating (PlayerMails.cpp)

    void sendReportMailForCategory(const std::string& subject, const std::string& firstLine);
    void sendReportMail();
    void sendReportMailEvent();
    void sendReportMailData();
    void sendReportMailSuggestion();
    void sendReportZaderEvezoDidu();
    void sendReferalCodeByMail();
    void sendReferalCodeBySMS();
    void openSupportUrl() {}
    void rateApplication();

    // ---- Coming back to the game (PlayerComeBack.cpp)

    /// Brings what the time away and a new day owe the player.
    void checkLastTimeYouPlayed();
    /// 1 after a long absence, else 0.
    float isComeBackToTheGame() const;

    // ---- Analytics (PlayerAnalytics.cpp)

    GxDictionary* getUserProperties() const;

    // ---- Times and amounts as text (PlayerTexts.cpp)

    static constexpr double kNow = -1;

    /// The time left until start + duration; empty once that is past.
    std::string getLocalizedStringForStartDate(double startDate, double duration, const std::string& separator = {},
                                               bool showDays = false, double now = kNow) const;
    std::string getLocalizedStringForStartDateWithOnlineDate(double startDate, double duration,
                                                             const std::string& separator, bool showDays) const;
    std::string getLocalizedStringForRemainingTime(double seconds, const std::string& separator, bool showDays) const;
    GxString* convertTimeIntervalInString(double seconds) const;
    GxString* getLocalizedBigValueStringString(float value) const;
    HDLabelTTF* getBigValueString(float value) const;

    // ---- Popups and input gating (PlayerPopups.cpp)

    /// Puts the node `zOffset` + 1 above everything shown. During start-up it waits for the factory.
    void addPopupWindow(GxNode* node, int zOffset);
    void addPopupWindowDelayed(GxNode* node, int zOffset);
    int getTopZ(const GxNode* scene) const;
    int getZOrderPopupWindow() const;
    bool popupAreOn() const { return session_.popupOn && !mainGameLayer_.isNull(); }
    void setPopupOn(bool on) { session_.popupOn = on; }
    /// The ban lasts until `authorizeClick`, whatever the seconds.
    void forbidClicksForSeconds(float seconds) { session_.clicksAuthorized = false; }
    void authorizeClick() { session_.clicksAuthorized = true; }
    bool getForbidClicks() const { return !session_.clicksAuthorized; }
    void displayWelcomeToPlaynet();
    /// Blocks touches until it is hidden. Null means the running scene.
    void showLoadingCircle(GxNode* parent = nullptr);
    void hideLoadingCircle();
    HDLabelTTF* displayLoadingOnTopOfSprite(GxNode* node);
    HDLabelTTF* displayLoadingOnTopOfSprite(GxNode* node, const std::string& text, GxColor3B color, float scale);
    GxLayer* drawDarkBg() const;
    bool isStartUpComplete() const { return session_.startUpComplete; }
    void setStartUpComplete(bool complete);
    bool isPlayerLoaded() const { return session_.playerLoaded; }
    void setPlayerLoaded(bool on) { session_.playerLoaded = on; }
    bool isPauseActions() const { return session_.pauseActions; }
    void setPauseActions(bool on) { session_.pauseActions = on; }
    bool isInGameCenter() const { return session_.inGameCenter; }
    void setInGameCenter(bool on) { session_.inGameCenter = on; }
    /// A finger holds a product or a worker, so the factory doesn't scroll.
    bool isInManipulation() const { return session_.inManipulation; }
    void setInManipulation(bool on) { session_.inManipulation = on; }
    bool hasLoaded() const { return session_.loaded; }
    void setLoaded(bool on) { session_.loaded = on; }

    // ---- Tutorials and other things that happen once (PlayerTutorials.cpp)

    bool isTutorialStarted(const std::string& name) const;
    bool isTutorialFinished(const std::string& name) const;
    void startTutorial(const std::string& name);
    /// Posts "tutorial_<name>" first.
    void finishTutorial(const std::string& name);
    void resetTutorial(const std::string& name);
    void performTutorialActionByName(const std::string& action) override;
    void tutorialGrandPrixIsFinished();
    bool isRunningTutorial() const { return session_.runningTutorial; }
    void setRunningTutorial(bool on) { session_.runningTutorial = on; }

    // ---- Labels, badges and buttons (PlayerWidgets.cpp)

    GxNode* getColoredLabelWithString(const std::string& text, GxSize box, GxTextAlignment alignment, float fontSize,
                                      GxColor3B color, bool shadow);
    GxNode* getColoredLabelWithString(const std::string& text, GxSize box, GxTextAlignment alignment, float fontSize,
                                      GxColor3B color, bool shadow, GxColor4B shadowColor, bool wordByWord = false,
                                      const std::string& fontName = {});
    int getNumberOfLineForTextNode(const GxNode* node) const;
    /// The resource is "coins", "cash", "donuts", "reputation" or "fuel".
    HDLabelTTF* getLabelForRessources(const std::string& resource, double amount);
    HDLabelTTF* getVariationLabelForPercentage(int percent);
    HDLabelTTF* getVariationLabelForValue(int value, bool plain);
    HDLabelTTF* makeStrokeForLabel(HDLabelTTF* label, GxColor3B color);
    HDLabelTTF* makeIsNewLabelForSprite(GxSprite* sprite, const std::string& side, float scale);
    GxSprite* makeNotificationSpriteForSprite(GxSprite* sprite, int count, bool animate);
    GxNode* makeLimitedTimeOfferText(GxSprite* card);
    void makeDiscountedPriceForSprite(GxSprite* card, int oldPrice, const std::string& resource);
    GxSprite* makeDiscountCircleForSprite(GxSprite* card, int percent, const std::string& side);
    HDLabelTTF* makeBestValueLabel(GxSprite* card);
    GxSprite* makeButtonWithString(const std::string& caption, int fontSize, const std::string& file);
    GxSprite* makeButtonWithStringAndFrameName(const std::string& caption, int fontSize, const std::string& frame);
    bool makeButtonClicked(GxNode* button);
    /// A placeholder while the picture is still to be downloaded.
    GxSprite* getOnlineSprite(const std::string& file);
    GxLayer* addBlackSquareToSelf(GxNode* node, int zOrder);
    GxLayer* addBigBlackSquareToSelf(GxNode* node, int zOrder);
    bool touchCheckForSprite(const GxNode* sprite, const GxTouch& touch, float factor, float secondFactor = 1) const;
    GxPoint getDiffForTouch(const GxTouch& touch) const;
    /// Makes up a look when the player has none.
    GxDictionary* getPlayerAvatarDic();
    void setPlayerAvatarDic(GxDictionary* dictionary) { pools_.playerAvatarDic = dictionary; }
    void validateFBButton();
    void validateTwitterButton();

    // ---- Effects (PlayerEffects.cpp)

    GxSprite* makeRayOfLight();
    GxSprite* makeRayOfLight2ForSprite(GxSprite* sprite);
    GxSprite* makeRotatingStarsForSprite(GxSprite* sprite);
    void makeButtonScaleToAttract(GxNode* node);
    void makeStrobeAction(GxNode* sprite, GxColor3B first, GxColor3B second);
    void shakeSprite(GxNode* sprite, int times, GxPoint amplitude, float duration);
    void shakeSprite(GxNode* sprite, int times, float verticalAmplitude, float duration);
    void shakeSprite(GxNode* sprite, int times);
    void shakeCamera();
    void shakeCameraNode(GxNode* node, GxPoint amplitude);
    void displayMovieMode(float seconds);
    GxSprite* makeMovieBar();
    void startCoinShower(int iconCount);
    void callJumpingIcon();
    void killSprite(GxNode* node);
    GxAction* makeActionPlayWordSound(float position);
    void playWordSound(GxObject* unused = nullptr);
    void playEffect(GxString* file);
    void displayLevelUp();
    void displayNewTrophyAcquired();
    static int signum(double value);
    static int getSign(int value);
    /// The next step of a counter that runs towards its target.
    static double getIncrementedValue(double current, double target);

    // ---- Progress bars (PlayerBars.cpp)

    GxSprite* getProgressBarWitdh(float width, float height, GxColor4B background, GxColor4B start, GxColor4B end,
                                  GxPoint direction);
    void updateBarPercentage(GxSprite* gauge, float fraction, float duration);
    GxSprite* createProgressBar(double start, double duration);

    // ---- Workers on their way (PlayerWorkers.cpp)

    /// Sends the best-placed workers to a product, a plot or a chest, and says how many went.
    int callSomeWorker(int count, GxNode* target, float delay);
    GxArray* getWorkerWorkingOnId(DisplayWorkingPointInterface* target) const;
    void makeWorkerFinishWorkingOnId(DisplayWorkingPointInterface* target);
    void updateWorkerLine();
    void setWorkerLineReset();

    // ---- Single features (PlayerFeatures.cpp)

    void applyConsequenceOnQuality(const RHDict& consequence);
    int getCurrentQualityFactor();
    void addChestToSave(TreasureChest* chest);
    void removeChest(TreasureChest* chest);
    /// Gives a saved album the rows that the catalogue has gained.
    void checkIfNewCarInCollection();
    bool isRestRoomAvailable() const;
    bool isCraftingAvailable() const;
    int getWfNeededToUnlockCraftingFeature() const;
    int getNumberOfRaceVictory() const;
    void displayGrandPrix();
    void displayHallOfFame();
    void displayDungeonMenu();
    /// Shows the finish-now popup.
    finishNowLayer* CreateForCar(GxCallFunc* onDone, GxCallFunc* onUpdate, double endTime, int priceInCash);
    int getActiveGrandPrix() const { return session_.activeGrandPrix; }
    void setActiveGrandPrix(int value) { session_.activeGrandPrix = value; }
    int getDungeonMenu() const { return session_.dungeonMenu; }
    void setDungeonMenu(int value) { session_.dungeonMenu = value; }
    int getMoonJumperBestScore() const { return session_.moonJumperBestScore; }
    void setMoonJumperBestScore(int value) { session_.moonJumperBestScore = value; }
    int getSaveOrder() const { return session_.saveOrder; }
    void setSaveOrder(int value) { session_.saveOrder = value; }
    /// The category on which the store opens.
    int getLastShopCategory() const { return session_.lastShopCategory; }
    void setLastShopCategory(int value) { session_.lastShopCategory = value; }
    float getUserCoordinateLatitude() const { return session_.userCoordinateLatitude; }
    void setUserCoordinateLatitude(float value) { session_.userCoordinateLatitude = value; }
    float getUserCoordinateLongitude() const { return session_.userCoordinateLongitude; }
    void setUserCoordinateLongitude(float value) { session_.userCoordinateLongitude = value; }

    // Replays
    bool isCurrentlyRecording() const;
    void startReplayRecording();
    void stopReplayRecording();
    void startManualReplayRecording();
    void stopManualReplayRecording();
    bool isFrontCameraSessionActive() const;
    void startFrontCameraDisplay();
    void stopFrontCameraDisplay();
    void displaySharingReplayModal();

    // ---- What the player owns. The containers are shared, not copied.

    // Products. The production line holds "free" or "occupied" for each slot; the car array holds the nodes.
    GxArray* getProductionLine() const { return pools_.productionLine; }
    void setProductionLine(GxArray* array) { pools_.productionLine = array; }
    GxArray* getProductionLineToSave() const { return pools_.productionLineToSave; }
    void setProductionLineToSave(GxArray* array) { pools_.productionLineToSave = array; }
    GxArray* getCarArray() const { return pools_.carArray; }
    void setCarArray(GxArray* array) { pools_.carArray = array; }
    GxArray* getCarToBuildPool() const { return pools_.carToBuildPool; }
    void setCarToBuildPool(GxArray* array) { pools_.carToBuildPool = array; }
    GxArray* getCarCollectionPool() const { return pools_.carCollectionPool; }
    void setCarCollectionPool(GxArray* array) { pools_.carCollectionPool = array; }
    GxArray* getQualityPool() const { return pools_.qualityPool; }
    void setQualityPool(GxArray* array) { pools_.qualityPool = array; }
    GxDictionary* getCarBuiltData() const { return pools_.carBuiltData; }
    void setCarBuiltData(GxDictionary* dictionary) { pools_.carBuiltData = dictionary; }
    GxDictionary* getStageKitData() const { return pools_.stageKitData; }
    void setStageKitData(GxDictionary* dictionary) { pools_.stageKitData = dictionary; }

    // Workers. The pool holds the nodes; the line holds their saved data, one array for each model.
    GxArray* getWorkerPool() const { return pools_.workerPool; }
    void setWorkerPool(GxArray* array) { pools_.workerPool = array; }
    GxArray* getWorkerLine() const { return pools_.workerLine; }
    void setWorkerLine(GxArray* array) { pools_.workerLine = array; }
    GxArray* getWorkerRevealPool() const { return pools_.workerRevealPool; }
    void setWorkerRevealPool(GxArray* array) { pools_.workerRevealPool = array; }
    GxArray* getWorkerDogPool() const { return pools_.workerDogPool; }
    void setWorkerDogPool(GxArray* array) { pools_.workerDogPool = array; }
    GxArray* getRelicPool() const { return pools_.relicPool; }
    void setRelicPool(GxArray* array) { pools_.relicPool = array; }

    // The street
    GxArray* getCommercialShopLine() const { return pools_.commercialShopLine; }
    void setCommercialShopLine(GxArray* array) { pools_.commercialShopLine = array; }
    GxArray* getCustomerLine() const { return pools_.customerLine; }
    void setCustomerLine(GxArray* array) { pools_.customerLine = array; }
    GxDictionary* getPendingConstructionData() const { return pools_.pendingConstructionData; }
    void setPendingConstructionData(GxDictionary* dictionary) { pools_.pendingConstructionData = dictionary; }
    GxDictionary* getCommercialSpotToSave() const { return pools_.commercialSpotToSave; }
    void setCommercialSpotToSave(GxDictionary* dictionary) { pools_.commercialSpotToSave = dictionary; }
    pthread_mutex_t* getCommercialMutex() const { return commercialMutex_; }
    void setCommercialMutex(pthread_mutex_t* mutex) { commercialMutex_ = mutex; }

    // Friends
    GxArray* getFriendPool() const { return pools_.friendPool; }
    void setFriendPool(GxArray* array) { pools_.friendPool = array; }
    GxArray* getPendingFriendPool() const { return pools_.pendingFriendPool; }
    void setPendingFriendPool(GxArray* array) { pools_.pendingFriendPool = array; }
    GxArray* getFriendsWorkerPool() const { return pools_.friendsWorkerPool; }
    void setFriendsWorkerPool(GxArray* array) { pools_.friendsWorkerPool = array; }

    // Rewards and progress
    GxArray* getMysteryCardPool() const { return pools_.mysteryCardPool; }
    void setMysteryCardPool(GxArray* array) { pools_.mysteryCardPool = array; }
    GxArray* getAllChestToSave() const { return pools_.allChestToSave; }
    void setAllChestToSave(GxArray* array) { pools_.allChestToSave = array; }
    GxArray* getAllJumpIconPool() const { return pools_.allJumpIconPool; }
    void setAllJumpIconPool(GxArray* array) { pools_.allJumpIconPool = array; }
    /// What has been earned and lies about uncollected, as `EventManager::makeLootAppear` takes it.
    GxArray* getLootToPickUp() const { return waiting_.loot; }
    void setLootToPickUp(GxArray* array) { waiting_.loot = array; }
    /// How many piles of the last level-up are still to be picked up.
    int getLevelUpPiles() const { return waiting_.levelUpPiles; }
    void setLevelUpPiles(int value) { waiting_.levelUpPiles = value; }
    GxArray* getPendingAchievement() const { return pools_.pendingAchievement; }
    void setPendingAchievement(GxArray* array) { pools_.pendingAchievement = array; }
    GxDictionary* getAllTutorialSave() const { return pools_.allTutorialSave; }
    void setAllTutorialSave(GxDictionary* dictionary) { pools_.allTutorialSave = dictionary; }

    // Alert icons
    GxArray* getAlertPool() const { return pools_.alertPool; }
    void setAlertPool(GxArray* array) { pools_.alertPool = array; }
    GxArray* getToolAlertPool() const { return pools_.toolAlertPool; }
    void setToolAlertPool(GxArray* array) { pools_.toolAlertPool = array; }
    GxArray* getOfferAlertPool() const { return pools_.offerAlertPool; }
    void setOfferAlertPool(GxArray* array) { pools_.offerAlertPool = array; }
    GxArray* getDonutAlertPool() const { return pools_.donutAlertPool; }
    void setDonutAlertPool(GxArray* array) { pools_.donutAlertPool = array; }

    // ---- The factory scene and the open screens (Player.cpp). Null while there is none.

    MainGameLayer* getMainGameLayer() const { return mainGameLayer_; }
    void setMainGameLayer(MainGameLayer* layer);
    GxScene* getGameScene() const { return gameScene_; }
    void setGameScene(GxScene* scene);
    /// The node that holds the rooms, the products and the street.
    GxNode* getRavo() const { return factory_.ravo; }
    void setRavo(GxNode* node) { factory_.ravo = node; }
    GxNode* getWorldNode() const { return getRavo(); }
    GxNode* getRoomNode() const { return factory_.roomNode; }
    void setRoomNode(GxNode* node) { factory_.roomNode = node; }
    GxNode* getFrontRoomNode() const { return factory_.frontRoomNode; }
    void setFrontRoomNode(GxNode* node) { factory_.frontRoomNode = node; }
    GxNode* getCameraNode() const { return factory_.cameraNode; }
    void setCameraNode(GxNode* node) { factory_.cameraNode = node; }

    // Its layout
    float getRavoOffSetX() const { return session_.ravoOffSetX; }
    void setRavoOffSetX(float value) { session_.ravoOffSetX = value; }
    float getRavoOffSetY() const { return session_.ravoOffSetY; }
    void setRavoOffSetY(float value) { session_.ravoOffSetY = value; }
    float getLastShopX() const { return session_.lastShopX; }
    void setLastShopX(float value) { session_.lastShopX = value; }
    float getCarTransferDistance() const { return session_.carTransferDistance; }
    void setCarTransferDistance(float value) { session_.carTransferDistance = value; }
    float getActionMenuOffset() const { return session_.actionMenuOffset; }
    void setActionMenuOffset(float value) { session_.actionMenuOffset = value; }
    int getLastRoomX() const { return session_.lastRoomX; }
    void setLastRoomX(int value) { session_.lastRoomX = value; }
    int getNumberOfRoomCreated() const { return session_.numberOfRoomCreated; }
    void setNumberOfRoomCreated(int value) { session_.numberOfRoomCreated = value; }
    int getGeneralProductionLineSlot() const { return session_.generalProductionLineSlot; }
    void setGeneralProductionLineSlot(int value) { session_.generalProductionLineSlot = value; }
    /// Whether things in the scene take their depth from their height.
    bool useVertexZ() const { return session_.useVertexZ; }

    OnlineEventWindow* getCurrentOnlineEventWindow() const { return currentOnlineEventWindow_; }
    void setCurrentOnlineEventWindow(OnlineEventWindow* window);
    /// Not `getMainGameLayer`: a reference of its own, which doesn't keep the layer alive.
    MainGameLayer* getMainGamelayer() const { return screens_.mainGamelayer; }
    void setMainGamelayer(GxWeakRef<MainGameLayer> layer) { screens_.mainGamelayer = layer; }
    CarShopLayer* getShopScene() const { return screens_.shopScene; }
    void setShopScene(GxWeakRef<CarShopLayer> store) { screens_.shopScene = store; }
    CollectionLayer* getCollectionScene() const { return screens_.collectionScene; }
    void setCollectionScene(GxWeakRef<CollectionLayer> album) { screens_.collectionScene = album; }
    Battle* getCurrentBattleScene() const { return screens_.currentBattleScene; }
    void setCurrentBattleScene(GxWeakRef<Battle> battle) { screens_.currentBattleScene = battle; }
    LaboratoryMenu* getQuestMenu() const { return screens_.questMenu; }
    void setQuestMenu(GxWeakRef<LaboratoryMenu> menu) { screens_.questMenu = menu; }
    WorkerCraftingMenu* getCraftingMenu() const { return screens_.craftingMenu; }
    void setCraftingMenu(GxWeakRef<WorkerCraftingMenu> menu) { screens_.craftingMenu = menu; }
    /// The last popup on a scene other than the factory.
    GxNode* getCurrentWindow() const { return screens_.currentWindow; }
    void setCurrentWindow(GxNode* node) { screens_.currentWindow = node; }

protected:
    Player();
    ~Player() override;

    void setUseVertexZ(bool use) { session_.useVertexZ = use; }

private:
    /// The groups of the save pass that have changed.
    struct Changes {
        bool player = false, production = false, carLock = false, worker = false, brand = false, racing = false;
        bool event = false, research = false, social = false, tutorial = false, gacha = false, recipe = false;
    };

    struct Tuning {
        int maxDonut = 30;
        int maxFuel = 10;
        int secondsForFreeDonuts = 300;
        int secondForFreeFuel = 1800;
        int secondPerCashToSpeedUpCar = 45;
        int freeDonutsPerShare = 1;
        int facebookConnectReward = 5;
        int friendsToInvite = 4;
        int minDungeonLevel = 30;
        int deathCost = 20;
        float confirmationDelay = 3.8f;
        float fuseXPFactor = 0.1f;
        float fusePriceFactor = 1;
        float comeBackFactor = 0.5f;
        bool needDonutsShowUpgrade = true;
        bool antiCheatSystemIsOn = true;
        bool timeMonsterIsOn = true;

        int donutsOfferTreshold = 15;
        int doubleComboOfferTreshold = 25;
        int mysteryCardOfferTreshold = 35;
        int promoteReferralCodeTreshold = 6;
        int twitterTutorial = 15;
        int likeOnFacebookTutorial = 22;

        GxPointer<GxDictionary> bannerParameters = GxDictionary::create();
        GxPointer<GxDictionary> interstitialParameters = GxDictionary::create();
        GxPointer<GxDictionary> rewardedVideoParameters;
        int interstitialMaxDailyQuota = 5;
        int interstitialVideosInterval = 30;
        int interstitialSellingFrequency = 0;
        int rewardedVideosInterval = 600;
        int rewardedMaxVideosPerInterval = 2;
    };

    /// What begins anew with every `init`.
    struct Session {
        bool cheatOn = false;
        bool sandbox = false;

        bool playerLoaded = false;
        bool startUpComplete = false;
        bool shallSaveAllData = false;
        bool needBackup = false;
        double lastSaveDataTimestamp = 0;
        double saveVersion = 0;
        int workerCreationIndex = 0;
        /// Up to when the time away has been turned into donuts and into fuel.
        double donutsCreditedUntil = 0;
        double fuelCreditedUntil = 0;

        bool popupOn = true;
        bool clicksAuthorized = true;
        bool pauseActions = false;
        bool runningTutorial = false;
        bool inManipulation = false;
        bool inGameCenter = false;
        bool loaded = false;
        bool canShowLevelUp = true;
        bool nextItemFree = false;
        bool checkNewContentOnServer = false;

        bool cheated = false;
        bool skipNextZombieAttack = false;
        bool timeCheatDetected = false;
        bool bootCheckSuspended = false;
        bool updated = false;

        int rewardedVideosWatched = 0;
        double rewardedVideosTimestamp = 0;
        std::function<void()> rewardedVideoCallback;
        int currentInterstitialDisplay = 0;

        int coinsToAdd = 0;
        int lastCarBuilt = 0;
        int activeGrandPrix = 0;
        int dungeonMenu = 0;
        int moonJumperBestScore = 0;
        int saveOrder = 0;
        int lastShopCategory = -1;
        float userCoordinateLatitude = 0;
        float userCoordinateLongitude = 0;

        float ravoOffSetX = 650;
        float ravoOffSetY = 140;
        float lastShopX = 0;
        float carTransferDistance = 100;
        float actionMenuOffset = 0;
        int lastRoomX = 0;
        int numberOfRoomCreated = 0;
        int generalProductionLineSlot = 0;
        bool useVertexZ = true;
    };

    struct Pools {
        /// Starts as an empty container instead of null.
        template <class T>
        struct Pool : GxPointer<T> {
            Pool() : GxPointer<T>(T::create()) {}
            using GxPointer<T>::operator=;
        };

        Pool<GxArray> productionLine, productionLineToSave, carArray, carToBuildPool, carCollectionPool, qualityPool;
        Pool<GxArray> workerPool, workerLine, workerRevealPool, workerDogPool, relicPool;
        Pool<GxArray> commercialShopLine, customerLine, frontRooms;
        Pool<GxArray> friendPool, pendingFriendPool, friendsWorkerPool;
        Pool<GxArray> mysteryCardPool, allChestToSave, allJumpIconPool, pendingAchievement;
        Pool<GxArray> alertPool, toolAlertPool, offerAlertPool, donutAlertPool;
        Pool<GxDictionary> carBuiltData, stageKitData, pendingConstructionData, allTutorialSave;
        GxPointer<GxDictionary> commercialSpotToSave, playerAvatarDic;
    };

    struct Tables {
        GxPointer<GxArray> allMysteryCardData = GxArray::create();
        GxPointer<GxArray> allCoinPool, allShopPool, allUpgradesPool, allQuestData, xpData, levelStatus;
        GxPointer<GxDictionary> cashFileData, tipsPool, donutsData, carOptionData, allTutorialData, fontScaleData;
    };

    struct FactoryNodes {
        GxPointer<GxNode> ravo, roomNode, frontRoomNode, cameraNode;
    };

    struct Screens {
        GxWeakRef<MainGameLayer> mainGamelayer;
        GxWeakRef<CarShopLayer> shopScene;
        GxWeakRef<CollectionLayer> collectionScene;
        GxWeakRef<Battle> currentBattleScene;
        GxWeakRef<LaboratoryMenu> questMenu;
        GxWeakRef<WorkerCraftingMenu> craftingMenu;
        GxWeakRef<TutorialMenu> grandPrixTutorial;
        GxWeakRef<ShopCardCash> activeCashCard;
        GxWeakRef<GxNode> currentWindow;
        GxWeakRef<GxNode> loadingCircle;
        /// The circle holds a GUI level, also when its scene has gone.
        bool loadingCircleShown = false;
    };

    struct Cloud {
        /// Each is shown once a run.
        GxPointer<GxNode> savingErrorPrompt, loadingErrorPrompt;
        GxWeakRef<EventUploadDataWindow> oldSaveCheckWindow;
        std::string pendingReferalCode;
        GxWeakRef<OnlineEventWindow> pageOfReferalCode;
    };

    /// What the player has yet to get.
    struct Waiting {
        Pools::Pool<GxArray> loot;
        int levelUpPiles = 0;
        /// What was saved of shops that the table lacks. It stays in the file, for when the table has them again.
        Pools::Pool<GxArray> unknownShops;
    };

    void onTimeChanged();
    void onTimeZoneChanged();

    static inline Player* instance_ = nullptr;

    Changes changed_;
    Tuning tuning_;
    Session session_;
    Pools pools_;
    Tables tables_;
    FactoryNodes factory_;
    Screens screens_;
    Cloud cloud_;
    GxPointer<MainGameLayer> mainGameLayer_;
    GxPointer<GxScene> gameScene_;
    GxPointer<OnlineEventWindow> currentOnlineEventWindow_;
    std::unique_ptr<GuiInfo> guiInfo_;
    pthread_mutex_t* commercialMutex_ = nullptr;
    int cheatingIndex_ = 0;
    Waiting waiting_;
};
