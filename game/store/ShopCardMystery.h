#pragma once

#include "events/MysteryReward.h"
#include "store/ShopCard.h"

/// A mystery card. One of the player's lies face down until a tap turns it, and a second tap collects it. An offer
/// sells new cards for cash, and the recruit card shows the referral code.
class ShopCardMystery : public ShopCard {
public:
    // In place of the index of a card, which counts from 1
    static constexpr int kOneCardOffer = 0;
    static constexpr int kSixCardOffer = -1;

    static ShopCardMystery* create(int index);
    static ShopCardMystery* create(GxDictionary* definition);
    /// Of the player's pool. Null for a record that names no card.
    static ShopCardMystery* createForRecord(const RHDict& record);
    /// For a `NeedThisItem::Need`: a revealed card that helps, else one that lies face down, else the offer.
    static ShopCardMystery* createForNeed(int needType);
    using GxNode::init;
    bool init(int index);
    bool init(GxDictionary* definition);

    int getMysteryCardIndex_() const { return mysteryCardIndex_; }
    void setMysteryCardIndex_(int index) { mysteryCardIndex_ = index; }
    int getIndexInsideMysteryCardPool() const { return indexInsideMysteryCardPool_; }
    /// Ties the card to that record of the player's pool, also when the records move up later.
    void setIndexInsideMysteryCardPool(int position);
    /// Shows the face if the record says so. Call it once the position is set.
    void checkIsRevealed();
    /// For an offer.
    void setAsRecruitNewPlayer();

    void displayConfirmationButtonWithSender(GxNode* sender, GxMethod<GxObject*> selector) override;
    bool hasBeenSelected(RHMenuInterface* menu) override;

protected:
    // The face (ShopCardMysteryFace.cpp)
    virtual void createFreePartTexture();
    void addPartLines();
    /// In orange, as the names of models are written.
    Placed<GxNode> addModelName(const std::string& name, Place place);

    /// Known from the reveal on.
    MysteryReward reward_;

private:
    // The back
    void addBack(float scale);
    void updateAnim();
    void stopAnim();
    std::string getBackFrameName(int number) const;

    // An offer
    void offer(int cardCount, int priceInCash);
    void displayBuyNowButton();
    Placed<HDLabelTTF> addSmallLabel(const std::string& text, float fontSize, Place place);
    void buy();
    void buyNewMysteryCard();

    // One of the player's cards
    void flip();
    void collect();
    void showGainAbove();
    void refreshMenu(bool keepScrollPosition);

    // The face (ShopCardMysteryFace.cpp)
    void changeTextureToRevealTexture();
    void markCardasRevealed();
    void drawRarity();
    void drawStars(int count);
    void drawReward();
    void drawAmount(const std::string& unit, const char* picture);
    void drawJackpot();
    void drawXp();
    void drawGoldenShower();
    void drawWorker();
    void drawCar();
    Placed<GxSprite> addRainbow(float height);
    Placed<GxSprite> addPicture(GxSprite* picture, float height = 0.26f);
    Placed<HDLabelTTF> addName(const std::string& name);

    int mysteryCardIndex_ = kOneCardOffer;
    int indexInsideMysteryCardPool_ = 0;
    /// In the player's pool, until it is collected.
    RHDict record_;
    RHDict cardData_;
    int animationFrame_ = 0;
    bool revealStarted_ = false;
    bool isRevealed_ = false;
    bool isRecruitNewPlayer_ = false;
    int cardCount_ = 0;
    GxWeakRef<RHMenuInterface> menu_;
    GxWeakRef<HDLabelTTF> titleLabel_;
    GxWeakRef<HDLabelTTF> extraCardLabel_;
};
