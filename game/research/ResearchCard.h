#pragma once

#include "base/GxWeakRef.h"
#include "ext/RHDict.h"
#include "ui/ListCard.h"

class CountdownBar;
class GxSprite;
class ScrollingList;

/// One item of the research list. It waits, is blocked by another research, runs, or is done.
class ResearchCard : public ListCard {
public:
    static ResearchCard* create(GxDictionary* research);
    ResearchCard();
    using ListCard::init;
    bool init(GxDictionary* research);

    GxSprite* getBg() const;
    GxSprite* getGreenButton() const;
    int getTextureWidth() const;
    int getTextureHeight() const override;
    void setMenuSender(GxObject* list);
    /// The green button starts the research, or offers to finish it now.
    bool hasBeenClicked();

private:
    void drawCard();
    void setAsNotClickable();
    void setAsStarted();
    void setAsComplete();

    void checkStatus();
    void startResearch();
    void updateResearchStatus();
    void offerToFinishNow();
    void speedUp();
    void skipTime();
    void finishNow();
    /// The grey cards are made anew, and so is the percentage.
    void refreshListSoon();
    /// Whether the manager still runs this very item.
    bool isRunningResearch() const;

    RHDict researchData_;
    std::string category_;
    int itemIndex_ = 0;
    /// The category's level that the item is of.
    int level_ = 0;
    int status_ = 0;
    bool clickLocked_ = false;
    /// While another research runs.
    bool isGrey_ = false;

    GxWeakRef<ScrollingList> menuSender_;
    GxWeakRef<GxSprite> bg_, greenButton_, durationLabel_;
    GxWeakRef<GxNode> descriptionLabel_;
    GxWeakRef<CountdownBar> countdown_;
};
