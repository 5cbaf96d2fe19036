#pragma once

#include "ui/Window.h"

class finishNowLayer;
class GxCallFunc;
class ShopCardInterface;

/// The popup that offers what the player is short of, on one card or on two. Donuts get a video card as well.
class NeedThisItem : public PopupWindow {
public:
    enum class Need { Donuts = 1, Worker = 2, Coins = 3, Model = 4, Parking = 5, Cash = 6, Fuel = 7, GivenCard = 9 };
    /// The amount of a need for a worker of no certain model.
    static constexpr int kAnyWorker = -1;

    // The amount is what is missing, or the index of the model. The callback runs when the popup closes after any
    // confirmation, also one that bought nothing: the opener has to try its payment again.
    static NeedThisItem* create(Need need, int amount, GxCallFunc* callback = nullptr);
    static NeedThisItem* create(Need need, int amount, GxNode* target, GxMethod<GxObject*> callback);
    static NeedThisItem* createTwinPropal(Need need, int amount);
    static NeedThisItem* createTwinPropal(Need need, int amount, GxNode* target, GxMethod<GxObject*> callback);
    static NeedThisItem* createWithCard(Need need, ShopCardInterface* card);

    NeedThisItem();
    ~NeedThisItem() override;
    using PopupWindow::init;
    bool init(Need need, int amount, bool isTwinProposal, GxCallFunc* callback, ShopCardInterface* givenCard);
    /// Safe to repeat.
    void exitMenu() override;

    /// The single card, or the left one. A card that is used up clears it and calls `displayFirstCard`.
    GxNode* getCardToDisplay() const { return cardToDisplay_; }
    void setCardToDisplay(GxWeakRef<GxNode> card) { cardToDisplay_ = card; }
    /// Fills the main card's place if it is empty, and closes the popup when there is nothing to fill it with.
    void displayFirstCard();
    GxSprite* getWindowSprite() const { return windowSprite_; }
    void setWindowSprite(GxWeakRef<GxSprite> window) { windowSprite_ = window; }
    Need getNeedType() const { return needType_; }
    int getAmount() const { return amount_; }
    void removeArrow();
    /// The menu that opened the popup.
    void setSenderAs(RHMenuInterface* menu) { sender_ = menu; }
    void confirmCard(GxObject* card);

    void onTouchEnded(const GxTouch& touch) override;

private:
    void addTexts();
    void addTwinProposal();
    // Both pass null on.
    ShopCardInterface* hang(ShopCardInterface* card, float across);
    /// Hangs the card, with an arrow above it, and lets it pulse.
    ShopCardInterface* recommend(ShopCardInterface* card, float across);

    // Which card covers the need (NeedThisItemOffers.cpp). Null when there is none.
    ShopCardInterface* checkItemToDisplay() const;
    ShopCardInterface* getBestValueCard() const;
    ShopCardInterface* getMysteryCardOrSomethingElse() const;
    static ShopCardInterface* getDonutsAdCard();

    Need needType_ = Need::Coins;
    int amount_ = 0;
    GxWeakRef<GxSprite> windowSprite_;
    GxWeakRef<GxNode> cardToDisplay_;
    GxWeakRef<ShopCardInterface> bestValueCard_;
    GxWeakRef<ShopCardInterface> adCard_;
    GxWeakRef<RHMenuInterface> sender_;
    GxWeakRef<finishNowLayer> linkedFinishNow_;
    GxPointer<GxCallFunc> callback_;
    /// In widths of the window.
    float mainCardPlace_ = 0.2f;
    bool isConfirmed_ = false;
};
