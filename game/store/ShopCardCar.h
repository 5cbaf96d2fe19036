#pragma once

#include "ext/RHDict.h"
#include "store/ShopCard.h"

/// The card of a product model. It sells one for coins, or stands for the model in a picker.
/// Make it through `ShopCardBuilder`.
class ShopCardCar : public ShopCard {
public:
    static ShopCardCar* create(int carIndex);
    using ShopCard::init;
    /// A number that the catalogue lacks shows model 1.
    bool init(int carIndex);

    virtual int getCarIndex() const { return carIndex_; }
    virtual void setCarIndex(int carIndex) { carIndex_ = carIndex; }
    virtual bool isLocked() const { return locked_; }
    virtual void setLocked(bool locked) { locked_ = locked; }
    bool isItemLocked() const override { return isLocked(); }

    // Buying (ShopCardCarPurchase.cpp)

    /// True when it was paid. A locked card opens the window that tells how to unlock it.
    bool hasBeenSelected(RHMenuInterface* menu) override;
    void reselectAfterNeedThis() { hasBeenSelected(senderMenu_); }

    // In a picker, which handles the taps itself. A locked card stays as it is.
    void setSelectMode();
    /// With "priceInDonuts", "priceInFuel", "priceInCoins", "priceInCash" and "priceInVariable".
    void setSelectModeForDic(const RHDict& prices);
    /// Takes all of those prices, or none and shows what is missing. False for a locked card.
    bool canPayPrice();

protected:
    /// Draws the model on the frame, as `carIcon_`.
    virtual void initCarIcon(GxSprite* frame, int carIndex, int colorIndex);

    GxWeakRef<GxSprite> carIcon_;

private:
    void readPrice(const RHDict& entry, int entryIndex);
    void addName(const std::string& name);
    void addFigures();
    void addPrice();
    HDLabelTTF* writeOnBuyButton(const std::string& text);
    void addLockedFace(int entryIndex);
    void addQuestMarker();

    void hasBeenValidated();
    void canBeSelectedAgain() { selectionPending_ = false; }

    int carIndex_ = 0;
    bool locked_ = false;
    /// A purchase is under way, and a second tap buys nothing.
    bool selectionPending_ = false;
    RHDict pickerPrices_;
    GxWeakRef<RHMenuInterface> senderMenu_;
};
