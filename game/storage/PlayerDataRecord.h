/*
 * Keeps the player's values in memory as plain fields, which the game reads and changes through
 * the accessors. Nothing reaches a dictionary until `saveDataTo` is called, and `loadDataFrom`
 * overwrites the fields from one. Both go through `forEachField`, which touches the fields
 * directly, so an accessor overridden in a derived class has no effect on what is saved or loaded.
 * The setters store what they are given, without a range check; keeping related values consistent
 * is up to the caller.
 */
#pragma once

#include "storage/ISerializableRecord.h"

#include <string>

/// The player's persistent scalars: currencies, level, counters, time stamps and switches.
class PlayerDataRecord : public ISerializableRecord {
public:
    // Writes the integrity value last, from the coins as the dictionary returns them, so that
    // rounding in the text can't cause a mismatch at the next load.
    void saveDataTo(GxDictionary* dictionary) const override;
    // Replaces the values in memory, also when called a second time. Only the random group can
    // survive, when the dictionary has no key for it. A failed integrity check sets a flag and
    // logs an event, but doesn't stop the load.
    void loadDataFrom(GxDictionary* dictionary) override;

    // The accessors from here to the acquisition texts are virtual, so a derived class can react
    // to a change or replace a value.
    virtual int getJackpotValue() const { return jackpotValue_; }
    virtual void setJackpotValue(int value) { jackpotValue_ = value; }
    virtual int getLastDayOfGiftSent() const { return lastDayOfGiftSent_; }
    virtual void setLastDayOfGiftSent(int value) { lastDayOfGiftSent_ = value; }
    virtual int getNumberOfGiftSendToday() const { return numberOfGiftSendToday_; }
    virtual void setNumberOfGiftSendToday(int value) { numberOfGiftSendToday_ = value; }
    virtual int getCurrentDayOfMonth() const { return currentDayOfMonth_; }
    virtual void setCurrentDayOfMonth(int value) { currentDayOfMonth_ = value; }
    virtual int getNumberOfRace() const { return numberOfRace_; }
    virtual void setNumberOfRace(int value) { numberOfRace_ = value; }
    virtual int getDollarSpent() const { return dollarSpent_; }
    virtual void setDollarSpent(int value) { dollarSpent_ = value; }
    virtual int getNumberOfReferee() const { return numberOfReferee_; }
    virtual void setNumberOfReferee(int value) { numberOfReferee_ = value; }
    virtual int getMysteryCardBought() const { return mysteryCardBought_; }
    virtual void setMysteryCardBought(int value) { mysteryCardBought_ = value; }
    virtual int getRaceWithStrangerWon() const { return raceWithStrangerWon_; }
    virtual void setRaceWithStrangerWon(int value) { raceWithStrangerWon_ = value; }
    virtual int getPayingDonuts() const { return payingDonuts_; }
    virtual void setPayingDonuts(int value) { payingDonuts_ = value; }
    virtual int getPayingFuel() const { return payingFuel_; }
    virtual void setPayingFuel(int value) { payingFuel_ = value; }
    virtual int getPendingAwardedCash() const { return pendingAwardedCash_; }
    virtual void setPendingAwardedCash(int value) { pendingAwardedCash_ = value; }
    virtual int getPendingSpentCash() const { return pendingSpentCash_; }
    virtual void setPendingSpentCash(int value) { pendingSpentCash_ = value; }
    virtual int getGeneralPlayerLevel() const { return generalPlayerLevel_; }
    // The level is part of the integrity value, which is computed afresh at each save; a setter
    // needn't update anything else.
    virtual void setGeneralPlayerLevel(int value) { generalPlayerLevel_ = value; }
    virtual int getBadgeCount() const { return badgeCount_; }
    virtual void setBadgeCount(int value) { badgeCount_ = value; }
    virtual int getNumberOfPlayDays() const { return numberOfPlayDays_; }
    virtual void setNumberOfPlayDays(int value) { numberOfPlayDays_ = value; }
    virtual int getProfilePictureType() const { return profilePictureType_; }
    virtual void setProfilePictureType(int value) { profilePictureType_ = value; }
    virtual double getFirstTimeOfPlay() const { return firstTimeOfPlay_; }
    // Overwritten by a load: with the saved time, or with the current time if the save has none.
    virtual void setFirstTimeOfPlay(double value) { firstTimeOfPlay_ = value; }
    virtual double getLastTimeOfPlay() const { return lastTimeOfPlay_; }
    virtual void setLastTimeOfPlay(double value) { lastTimeOfPlay_ = value; }
    virtual double getLastUptime() const { return lastUptime_; }
    virtual void setLastUptime(double value) { lastUptime_ = value; }
    virtual double getLastTimeDifference() const { return lastTimeDifference_; }
    virtual void setLastTimeDifference(double value) { lastTimeDifference_ = value; }
    virtual double getLastTimeOfPay() const { return lastTimeOfPay_; }
    virtual void setLastTimeOfPay(double value) { lastTimeOfPay_ = value; }
    virtual double getLastTimeRewarded() const { return lastTimeRewarded_; }
    virtual void setLastTimeRewarded(double value) { lastTimeRewarded_ = value; }
    virtual bool getFileHackDetected() const { return fileHackDetected_; }
    // The flag is saved with the other fields. Clearing it lasts until a load brings back a saved
    // flag that is set, or finds a mismatch again.
    virtual void setFileHackDetected(bool value) { fileHackDetected_ = value; }
    // The text getters return copies, so changing the result doesn't change the record. The
    // setters take their text by value and move it in, which spares a second copy for temporaries.
    virtual std::string getSpecialOffer() const { return specialOffer_; }
    virtual void setSpecialOffer(std::string value) { specialOffer_ = std::move(value); }
    virtual std::string getLanguage() const { return language_; }
    virtual void setLanguage(std::string value) { language_ = std::move(value); }
    virtual std::string getReferalUserId() const { return referalUserId_; }
    virtual void setReferalUserId(std::string value) { referalUserId_ = std::move(value); }
    virtual int getRandomGroup() const { return randomGroup_; }
    // Once saved, the group comes back at each load; a group set before loading survives only if
    // the save has none.
    virtual void setRandomGroup(int value) { randomGroup_ = value; }
    virtual bool getFacebookRequestEnabled() const { return facebookRequestEnabled_; }
    virtual void setFacebookRequestEnabled(bool value) { facebookRequestEnabled_ = value; }
    virtual std::string getAcquisitionNetwork() const { return acquisitionNetwork_; }
    virtual void setAcquisitionNetwork(std::string value) { acquisitionNetwork_ = std::move(value); }
    virtual std::string getAcquisitionCampaign() const { return acquisitionCampaign_; }
    virtual void setAcquisitionCampaign(std::string value) { acquisitionCampaign_ = std::move(value); }
    virtual std::string getAcquisitionAdGroup() const { return acquisitionAdGroup_; }
    virtual void setAcquisitionAdGroup(std::string value) { acquisitionAdGroup_ = std::move(value); }
    virtual std::string getAcquisitionCreative() const { return acquisitionCreative_; }
    virtual void setAcquisitionCreative(std::string value) { acquisitionCreative_ = std::move(value); }

    // From here on the accessors aren't virtual: a function of the same name in a derived class
    // would be bypassed by calls through this type.
    double getGeneralCoinValue() const { return generalCoinValue_; }
    void setGeneralCoinValue(double value) { generalCoinValue_ = value; }
    double getTotalCoinEarned() const { return totalCoinEarned_; }
    // Independent of the coin setter: whoever adds earned coins has to raise both values.
    void setTotalCoinEarned(double value) { totalCoinEarned_ = value; }
    int getGeneralCashValue() const { return generalCashValue_; }
    void setGeneralCashValue(int value) { generalCashValue_ = value; }
    int getGeneralXpValue() const { return generalXpValue_; }
    void setGeneralXpValue(int value) { generalXpValue_ = value; }
    int getGeneralDonutValue() const { return generalDonutValue_; }
    void setGeneralDonutValue(int value) { generalDonutValue_ = value; }
    int getGeneralFuelValue() const { return generalFuelValue_; }
    void setGeneralFuelValue(int value) { generalFuelValue_ = value; }
    bool canDisplayADonutsPrompt() const { return canDisplayADonutsPrompt_; }
    void setCanDisplayADonutsPrompt(bool value) { canDisplayADonutsPrompt_ = value; }
    bool canDisplayAGetFreeCash() const { return canDisplayAGetFreeCash_; }
    void setCanDisplayAGetFreeCash(bool value) { canDisplayAGetFreeCash_ = value; }
    bool tutorialIsOn() const { return tutorialIsOn_; }
    void setTutorialIsOn(bool value) { tutorialIsOn_ = value; }
    bool hasRaceFor1Cash() const { return hasRaceFor1Cash_; }
    void setHasRaceFor1Cash(bool value) { hasRaceFor1Cash_ = value; }
    bool hasRaceFor2Cash() const { return hasRaceFor2Cash_; }
    void setHasRaceFor2Cash(bool value) { hasRaceFor2Cash_ = value; }
    bool shallConnectToSocialPlatform() const { return shallConnectToSocialPlatform_; }
    void setShallConnectToSocialPlatform(bool value) { shallConnectToSocialPlatform_ = value; }
    /// Always: the stored flag is only carried from save to save.
    bool shallConnectToGamePlatform() const { return true; }
    void setShallConnectToGamePlatform(bool value) { shallConnectToGamePlatform_ = value; }
    bool generalSoundIsOn() const { return generalSoundIsOn_; }
    // Loading with cheats on puts this to false, whatever was saved.
    void setGeneralSoundIsOn(bool value) { generalSoundIsOn_ = value; }
    bool generalNotificationIsOn() const { return generalNotificationIsOn_; }
    void setGeneralNotificationIsOn(bool value) { generalNotificationIsOn_ = value; }
    bool banLeaderboard() const { return banLeaderboard_; }
    void setBanLeaderboard(bool value) { banLeaderboard_ = value; }
    bool banCommunication() const { return banCommunication_; }
    void setBanCommunication(bool value) { banCommunication_ = value; }

protected:
    // The initial values hold until a load or a setter changes them. They mostly equal what the
    // loader gives for a missing key, so a new field that starts with something else needs its own
    // handling in `loadDataFrom`.
    int jackpotValue_ = 0;
    // The initial 0 matches no real day.
    int lastDayOfGiftSent_ = 0; // A day of the month.
    int numberOfGiftSendToday_ = 0;
    int currentDayOfMonth_ = 0;
    int numberOfRace_ = 0;
    int dollarSpent_ = 0;
    int numberOfReferee_ = 0;
    int mysteryCardBought_ = 0;
    int raceWithStrangerWon_ = 0;
    // With 30 donuts of which 12 were bought, this is 12 and `generalDonutValue_` is 30. No setter
    // adjusts the one to the other.
    int payingDonuts_ = 0; // The bought part of the donuts.
    int payingFuel_ = 0;   // The bought part of the fuel.
    int pendingAwardedCash_ = 0;
    int pendingSpentCash_ = 0;
    int generalPlayerLevel_ = 0;
    int badgeCount_ = 0;
    int numberOfPlayDays_ = 0;
    int profilePictureType_ = 0;
    // 0 only until the first load or setter call.
    double firstTimeOfPlay_ = 0;
    double lastTimeOfPlay_ = 0;
    double lastUptime_ = 0;
    // A clock of 1000 and an uptime of 300 give 700. When both have advanced by 50 it is still
    // 700, so a different result means that the clock was set or the uptime restarted.
    double lastTimeDifference_ = 0; // Clock minus uptime at the last clock check.
    double lastTimeOfPay_ = 0;
    double lastTimeRewarded_ = 0;
    bool fileHackDetected_ = false; // A loaded save had a wrong integrity value.
    std::string specialOffer_;
    std::string language_;
    std::string referalUserId_; // Whose referral code this player used.
    int randomGroup_ = 0;       // 0 to 99, for targeting.
    // False in a new record, but true after loading a save that lacks the key.
    bool facebookRequestEnabled_ = false;
    std::string acquisitionNetwork_;
    std::string acquisitionCampaign_;
    std::string acquisitionAdGroup_;
    std::string acquisitionCreative_;
    // A double, unlike the other currencies. Loading turns a NaN or an infinity into 0, and the
    // value is converted to int for the integrity value.
    double generalCoinValue_ = 0;
    // Not covered by the integrity value, and neither is the fuel below.
    double totalCoinEarned_ = 0;
    // This and the next two fields enter the integrity value, together with the coins and the
    // level.
    int generalCashValue_ = 0;
    int generalXpValue_ = 0;
    int generalDonutValue_ = 0;
    int generalFuelValue_ = 0;
    bool canDisplayADonutsPrompt_ = false;
    bool canDisplayAGetFreeCash_ = false;
    bool tutorialIsOn_ = false;
    bool hasRaceFor1Cash_ = false;
    bool hasRaceFor2Cash_ = false;
    bool shallConnectToSocialPlatform_ = false;
    bool shallConnectToGamePlatform_ = false;
    bool generalSoundIsOn_ = false;
    bool generalNotificationIsOn_ = false;
    // Saved under the key "bl", and the next field under "bc".
    bool banLeaderboard_ = false;
    bool banCommunication_ = false;

private:
    // Defined in the source file, where both of its uses are. As a static member it can reach the
    // protected fields of the record it is given, whether const or not.
    template <class Record, class Visitor>
    static void forEachField(Record& record, Visitor visit);
    // Uses the current fields for all but the coins, so it must run before they change after a
    // save, and after they are filled in a load.
    int integrityValue(double coins) const;
};

/// The integrity value that is saved beside the currencies, to notice an edited file.
int getHashValue(int coins, int cash, int experience, int donuts, int level);
