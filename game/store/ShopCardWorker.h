#pragma once

#include "ext/RHDict.h"
#include "store/ShopCard.h"

class ScrollingList;

/// Hires a worker of a model or of an offer. The friends' card opens the list of friends instead, and the card of a
/// mystery worker leads to the mystery cards.
class ShopCardWorker : public ShopCard {
public:
    /// An index outside the models means the last one.
    static ShopCardWorker* create(int modelIndex, GxDictionary* data = nullptr);
    /// For its price step and its discount such a card counts as model 1.
    static ShopCardWorker* create(GxDictionary* data);
    using ShopCard::init;
    bool init(int modelIndex, GxDictionary* data);
    void cleanup() override;
    int getModelIndex() const { return index_; }

    bool isItemLocked() const override { return numberOfPriceSteps_ == 0; }
    /// A step with two prices takes both, and one with none hires nobody.
    bool hasBeenSelected(RHMenuInterface* menu) override;
    void reselectAfterNeedThis() { hasBeenSelected(menu_); }
    /// For the list of friends, when it closes.
    void setMenuAsNull() { friendsList_ = nullptr; }

private:
    void setData();
    std::string readName() const;
    void addTitle();
    void addWorker();
    void addPrice();
    void addFootnotes();

    bool pay();
    void hire();
    void showFriends();
    void showMysteryCards();

    RHDict cardData_;
    int index_ = 0;
    bool hasOwnData_ = false;
    bool isFriendsCard_ = false;
    bool isMystery_ = false;
    int numberOfPriceSteps_ = 0;
    /// Also the price step: never beyond the last.
    int ownedOfModel_ = 0;

    bool isValidated_ = false;
    GxWeakRef<RHMenuInterface> menu_;
    GxWeakRef<ScrollingList> friendsList_;
};
