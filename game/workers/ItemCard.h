#pragma once

#include "base/GxWeakRef.h"
#include "ext/RHDict.h"
#include "ui/ListCard.h"

#include <string>

class GxSprite;
class HDLabelTTF;
class Worker;

/// An item, skill or relic of the player's in the item list, or the last card there, which gets him one more.
class ItemCard : public ListCard {
public:
    /// Keeps the pool's own entry.
    static ItemCard* create(GxDictionary* entry);
    ItemCard();
    using ListCard::init;
    bool init(GxDictionary* entry);
    int getTextureHeight() const override;
    GxSprite* getBg() const { return bg_; }

    void setAsSkill() { isSkill_ = true; }
    void setAsRelic() { isRelic_ = true; }
    /// The type is "item", "skill" or "relic". Only relics cost the given price.
    void setAsGetMoreCard(int price, const std::string& type);
    bool getIsGetMoreCard() const { return !getMoreType_.empty(); }
    /// In cash.
    int getPrice() const { return price_; }

    void setTargetWorker(Worker* worker);
    /// The window for which the card is used.
    void setMenuSender(GxNode* sender) { menuSender_ = sender; }
    /// Uses the entry, or hands out what the caller has paid for. False when a battle refuses the relic.
    bool hasBeenClicked();

private:
    void drawCard();
    void drawEffect(bool revealed);
    void drawDuration();
    void drawPicture();
    void refreshItemSprite();
    void makeIsNewAnimation();
    void updateRandomCard();
    void celebrate();
    bool use();
    bool applyAndTakeFromPool();
    void getMore();

    RHDict itemData_;
    bool isSkill_ = false, isRelic_ = false;
    std::string getMoreType_;
    int price_ = 0;
    float spinDelay_ = 0;
    GxWeakRef<GxNode> menuSender_;
    GxWeakRef<Worker> targetWorker_;

    GxWeakRef<GxSprite> bg_, picture_;
    GxWeakRef<HDLabelTTF> nameLabel_;
    GxWeakRef<GxNode> effectNode_;
};
