/*
 * Holds which campaign runs, its stage, its pause flags and its history. The campaign manager
 * works through the accessors, and storage calls the save and load pair.
 */
#pragma once

#include "base/GxArray.h"
#include "storage/ISerializableRecord.h"

#include <string>

/// What the campaign manager saves.
class CampaignManagerRecord : public ISerializableRecord {
public:
    /// Writes nothing while the player has no experience.
    void saveDataTo(GxDictionary* dictionary) const override;
    // Has no check of experience, unlike saving, so it reads whatever the dictionary holds.
    void loadDataFrom(GxDictionary* dictionary) override;

    // Null until a history has been set or loaded, so callers must check before using it.
    virtual GxArray* getAllEventHistory() const { return allEventHistory_; }
    virtual void setAllEventHistory(GxArray* value) { allEventHistory_ = value; }
    virtual std::string getCurrentCampaignId() const { return currentCampaignId_; }
    // Taken by value and moved in, which spares a second copy of the string.
    virtual void setCurrentCampaignId(std::string value) { currentCampaignId_ = std::move(value); }
    virtual int getCurrentStage() const { return currentStage_; }
    virtual void setCurrentStage(int value) { currentStage_ = value; }
    virtual bool getCampaignPaused() const { return campaignPaused_; }
    virtual void setCampaignPaused(bool value) { campaignPaused_ = value; }
    virtual bool getAutomaticPause() const { return automaticPause_; }
    virtual void setAutomaticPause(bool value) { automaticPause_ = value; }
    bool isFinalGoalAchieved() const { return isFinalGoalAchieved_; }
    virtual void setIsFinalGoalAchieved(bool value) { isFinalGoalAchieved_ = value; }

protected:
    GxPointer<GxArray> allEventHistory_; // May be null.
    std::string currentCampaignId_;
    int currentStage_ = 0;
    bool campaignPaused_ = false;
    bool automaticPause_ = false;
    bool isFinalGoalAchieved_ = false;

private:
    // Covers the plain fields only. A new one must be listed in its definition, or it is neither
    // saved nor loaded.
    template <class Record, class Visitor>
    static void forEachField(Record& record, Visitor visit);
};
