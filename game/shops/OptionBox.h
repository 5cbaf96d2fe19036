#pragma once

#include "ext/RHDict.h"
#include "quests/TutorialMenuDelegate.h"
#include "ui/Window.h"

#include <string>
#include <vector>

class CommercialShop;
class HDLabelTTF;
class OptionBoxAccessoriesList;
class TutorialMenu;

/// The window in which the player sets the price of a product on sale and buys it options.
/// Options count at once; the price and the new selling date when it is closed.
class OptionBox : public MenuScreen, public TutorialMenuDelegate {
public:
    static OptionBox* create(const std::string& spotKey, CommercialShop* shop);

    OptionBox() : MenuScreen(/*touchPriority*/ -2) {}
    using MenuScreen::init;
    bool init(const std::string& spotKey, CommercialShop* shop);
    /// Closes the box when a rush of customers has taken the product meanwhile.
    void update(float seconds) override;
    /// Stores the settings, and closes.
    void exitMenu() override;
    /// In the spot, while its product is on sale.
    void storeSettings();
    void performTutorialActionByName(const std::string& action) override;

    void onTouchMoved(const GxTouch& touch) override;
    void onTouchEnded(const GxTouch& touch) override;

    // Price, demand and selling date (OptionBoxPrice.cpp)
    void increasePrice();
    void decreasePrice();
    void updatePriceTag();
    void computeDemand();
    void updateDemandZone();
    void updateEstimatedDate();
    double getStartSalingDateSince1970() const { return spot_.getDouble("carStartSalingDate"); }
    double getTimeIntervalToBeSold() const;
    /// The selling time at this price, were every option bought.
    double getMinSalingDuration() const;

protected:
    // What the editions place differently
    virtual void makeNumberVehicleSold(int quality);
    virtual void makeDemandZone();
    void addQuality(int quality, float captionEnd, float valueStart);
    void addDemandZone(float barStartShare);

private:
    void createBackground();
    void makeTitle(const std::string& name);
    void makeEstimatedDate();
    void makePriceTagZone();
    void makeOkayButton();
    void initOptionList();
    void updateOptionList(float dy);
    void startTutorial();

    void tapOptionList(const GxTouch& touch);
    void buy(const std::vector<RHDict>& options);

    bool isOnSale() const;
    void changePrice(int step);
    bool canRaisePrice() const;
    bool canLowerPrice() const;
    double getSellingTimeWith(int bonus) const;

    GxWeakRef<CommercialShop> shop_;
    std::string spotKey_;
    /// The shop's own, not a copy.
    RHDict spot_;
    RHDict modelData_;
    int modelIndex_ = 0;
    double saleStart_ = 0;
    float quality_ = 0;
    // Both in percent of the price
    int priceSetting_ = 0;
    int priceBonus_ = 0;
    float demandPercentage_ = 0;
    double finalSaleDate_ = 0;

    /// How far the list is scrolled from its first row.
    float listScroll_ = 0;

    GxWeakRef<GxSprite> box_;
    GxWeakRef<OptionBoxAccessoriesList> optionList_;
    GxWeakRef<GxSprite> priceUpButton_;
    GxWeakRef<GxSprite> priceDownButton_;
    GxWeakRef<HDLabelTTF> priceLabel_;
    GxWeakRef<HDLabelTTF> demandLabel_;
    GxWeakRef<GxSprite> demandBar_;
    GxWeakRef<GxSprite> demandBarFrame_;
    GxWeakRef<HDLabelTTF> estimatedTimeLabel_;
    GxWeakRef<TutorialMenu> tutorialMenu_;
};
