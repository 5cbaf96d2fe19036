#pragma once

#include "base/GxArray.h"
#include "base/GxDictionary.h"
#include "base/GxWeakRef.h"
#include "ext/TargetedTouchHandlerCapture.h"
#include "scene/GxNode.h"
#include "scene/GxTouch.h"
#include "ui/GuiInfo.h"

#include <string>
#include <vector>

class Car;
class CommercialShopInfoBar;
class Customer;
class GxSprite;
class GxString;
class OptionBox;
class RHDict;

/// A building on the street. A "parking" sells the products in its spots, and any building with a collect time fills
/// a cash desk. Its customers and stocked products are children of the street, not of the shop.
/// Each topic below names the source file that holds it.
class CommercialShop : public GxNode, public GxTouchDelegate, public GuiLevelChangeListener {
public:
    static constexpr float kScale = 2;
    /// This much of a building's picture lies over its right neighbour.
    static constexpr float kOverlap = 137;

    // ---- Life, model and place on the street (CommercialShop.cpp)

    static CommercialShop* create(int buildingIndex, bool restoring);
    static bool isGetCommercialShopDictionnary(int buildingIndex);

    CommercialShop();
    ~CommercialShop() override;
    /// Joins the player's commercial line, at the end of the street.
    virtual bool init(int buildingIndex, bool restoring);
    virtual void loadBg();
    void cleanup() override;
    void visit(const GxTransform& parentToTarget) override;
    void displaySparkles();

    // The building model. What it lacks is null.
    GxDictionary* getCommercialShopDictionnary() const { return currentData_; }
    GxDictionary* getCurrentData() const { return currentData_; }
    GxDictionary* getGeneralDataDicitonnary() const;
    GxDictionary* getCustomerLaneDictionnary() const;
    GxDictionary* getParkingSpotInfoDictionnary() const;
    /// "parking", "shop" or "raceTrack".
    const std::string& getShopType() const { return typeText_; }
    bool isParking() const { return typeText_ == "parking"; }
    std::string getLocalizedShopName() const;
    GxPoint getInfoBarPosition() const;

    /// Both are the model's index in the shop pool.
    int getLocalModelIndex() const { return localModelIndex_; }
    int getShopTypeIndex() const { return localModelIndex_; }
    /// The index in the commercial line.
    int getShopPositionIndex() const { return lineIndex_; }
    /// Where the camera has to be to show the shop.
    GxPoint getMovePosition() const;
    /// The first column of the picture, and the parent of the others.
    GxSprite* getBg() const { return bg_; }

    // ---- Parking spots (CommercialShopStock.cpp). They count from 1, and their keys are "spot1", "spot2"...

    GxDictionary* getLocalParkingSpotData() const { return localParkingSpotData_; }
    void setLocalParkingSpotData(GxDictionary* data) { localParkingSpotData_ = data; }
    /// For each spot whose product has arrived, an array that holds its figure.
    GxDictionary* getStockedCarsLine() const { return stockedCarsLine_; }
    bool hasFreeParkingSpot() const;
    /// Starts the product's sale and tells it its spot. Gives the spot's position as a text, or "none".
    GxString* getAFreePositionForCar(Car* product);
    /// The same for a product that isn't on the line. Gives the spot's key; empty when all are taken.
    std::string stockProduct(int model, int color, double quality);
    /// How long a sale takes here, with the employees' bonus.
    double getSellingTime(double usualSeconds) const;
    GxArray* getAllOccupiedParkingSpotDic() const;
    unsigned getNumberOfOccupiedParkingSpot() const;
    /// The product has arrived: from now on the shop shows it.
    void generateStaticSpriteForCar(Car* product);
    virtual void generateStaticSprite(int model, int color, const std::string& spotKey);
    /// That of a product without a buyer, whose options can be opened. Null when there is none.
    GxNode* findFigureOnSale() const;
    void reorderCarZ();
    void restoreAllCars();
    /// The saved spots take their places from the model.
    void checkParkingPositionWithGD_Data();
    /// Removes nothing: calls a buyer to each product whose sale is over, unless the player is setting its price.
    void checkCarToRemove();

    // ---- Sales (CommercialShopSales.cpp)

    /// The product gets its arrow, its buyer and an alert. Once: a product that has them is left alone.
    void carIsReadyToCollectAtPosition(int spot);
    void validateSoldCar();
    void soldCarAtPosition(const std::string& spotKey);
    virtual void spawnCarToSell(int model, int color, CommercialShop* shop, GxArray* buyers);
    /// What a sale pays here, with the employees' bonus.
    int getSalePrice(int model, float quality, int priceSetting, int priceBonus) const;
    /// 0 without products.
    double getTimeForLastCarToBeSold() const;
    /// Starts every wait anew, after the clock was tampered with.
    void resetTimer();
    void onChangedGuiLevel() override;

    // ---- The cash desk (CommercialShopCashDesk.cpp)

    GxDictionary* getCollectData() const { return collectData_; }
    /// What the next takings bring in cash; 0 if they bring coins.
    int getCashInDesk() const;
    void setCollectData(GxDictionary* data) { collectData_ = data; }
    bool isCollectable() const;
    void startCollectCycle();
    /// Works out the running period's length and amounts anew.
    void updateCollectBenefit();
    void updateCollectCycle();
    void setReadyToCollect();
    void collectNow();
    void addAlertForShop();

    // ---- The paid rush of customers (CommercialShopSpeedUp.cpp)

    void speedUp();
    bool isSpeedingUp() const { return customerBoost_ != 0; }
    void shakeBG();
    void resetCustomerBoost() { customerBoost_ = 0; }
    void applySpeedUpConsequence();

    // ---- Customers (CommercialShopCustomers.cpp). A customer takes itself off the line when it goes.

    GxArray* getCustomerLine() const { return customerLine_; }
    int getMaxNumberOfCustomer() const { return maxNumberOfCustomer_; }
    void makeCustomerAppear();
    void spawnARandomCustomer();
    void spawnAFriendCustomer();
    void spawnAZombieCustomer();
    void updateNumberOfMaxCustomer();
    void sendCustomerToLookCar();
    /// Out of view the shop is frozen: its timers go on, but its children, crowd and touches rest.
    void checkIsOnScreen();
    void removeCustomerFromFrozenChildren(Customer* customer);

    // ---- Jobs (CommercialShopJobs.cpp)

    GxArray* getEmployeeData() const { return employeeData_; }
    GxArray* getEmployeeArray() const { return employeeData_; }
    void setEmployeeData(GxArray* data) { employeeData_ = data; }
    /// The percentage that the filled jobs add to "speed", "coins" or "xp".
    int getCurrentBenefit(const std::string& kind) const;
    int getNumberOfCurrentEmployee() const;
    void hireUserId(const std::string& userId, int jobIndex, const std::string& friendType);

    // ---- Touches (CommercialShopTouches.cpp)

    bool onTouchBegan(const GxTouch& touch) override;
    void onTouchEnded(const GxTouch& touch) override;
    void onTouchCancelled(const GxTouch& touch) override;
    virtual void validateDisplayDetails();
    void displayOptionListForParkingSpot(const std::string& spotKey);
    /// A buyer stands beside the product, and pays what it costs.
    bool hasBuyer(const std::string& spotKey) const;
    /// For a tutorial: opens the options of the first product on sale, and ends the tutorial mode.
    void SetHasDisplayedTutorialOption();
    bool isMustNotBeClicked() const { return mustNotBeClicked_; }
    void setMustNotBeClicked(bool on) { mustNotBeClicked_ = on; }

protected:
    static constexpr int kPictureZ = -1000;
    static constexpr int kDepartureZ = 2000;

    /// Takes the next place on the street, which is as wide as the picture less the overlap.
    void takePlaceOnStreet(GxSprite* bg);
    /// Null for a free spot, and while its product is still on the way.
    GxNode* getFigure(const std::string& spotKey) const;
    void addFigure(const std::string& spotKey, GxNode* figure);
    GxPoint getSpotOnStreet(const std::string& spotKey) const;
    const std::string& getTouchedSpotKey() const { return touchedSpotKey_; }
    bool isOffScreen() const { return offScreen_; }
    /// Whether stars should draw the player to a product's options.
    static bool shouldPointAtOptions();
    /// Where a sold product sets out, in the world node.
    static GxPoint pickDeparturePoint(const CommercialShop& shop);

    // What depends on the kind of figure that stands for a product
    virtual GxPoint getArrowPosition(const GxNode& figure, GxSize arrow) const;
    virtual bool isFigureHit(GxNode& figure, const GxTouch& touch);
    /// The sprite that plays the press.
    virtual GxSprite* beginPress(const std::string& spotKey);
    virtual void removeFigure(const std::string& spotKey);
    virtual void setFiguresResting(bool resting) {}

private:
    static constexpr int kReadyTag = 1;
    static constexpr int kArrowTag = 2;
    static constexpr int kTouchPriority = -500;

    void addBrandLogo();
    void addAlert(GxNode* sender, float offsetX);
    static void removeAlert(const GxNode* sender);

    static std::string getSpotKey(int spot);
    RHDict getSpot(const std::string& spotKey) const;
    /// The numbers of the spots that hold a product, in order.
    std::vector<int> getOccupiedSpots() const;

    void addArrow(GxNode* figure, GxPoint spotPosition);
    void findBuyer(const std::string& spotKey);
    /// Those who aren't waiting at a product that they have bought.
    std::vector<Customer*> getBrowsingCustomers() const;
    void dismissBuyers(const std::string& spotKey);
    GxNode* showSale(const RHDict& sale);
    void paySale(const RHDict& sale, GxNode* sign);
    void freeSpot(const std::string& spotKey);
    void killObject(GxNode* node);

    void addCollectPanel();
    void bringDatesForward(double latest);

    void spawnFirstCustomers();
    void welcome(Customer* customer);
    void freeze();
    void wake();

    /// Empty when the touch is on none of the products.
    std::string findTouchedSpot(const GxTouch& touch);
    bool isOnOwnGround(const GxTouch& touch) const;
    void pressProduct(const std::string& spotKey);
    void setCustomersUnclickable(bool unclickable);

    int localModelIndex_ = 0;
    int lineIndex_ = 0;
    GxPointer<GxDictionary> currentData_;
    std::string typeText_;
    GxWeakRef<GxSprite> bg_;
    float pictureWidth_ = 0;
    GxWeakRef<CommercialShopInfoBar> infoBar_;

    // Saved with the commercial line
    GxPointer<GxDictionary> localParkingSpotData_ = GxDictionary::create();
    GxPointer<GxArray> employeeData_ = GxArray::create();
    GxPointer<GxDictionary> collectData_ = GxDictionary::create();

    GxPointer<GxDictionary> stockedCarsLine_ = GxDictionary::create();
    GxPointer<GxDictionary> buyersBySpot_ = GxDictionary::create();

    GxWeakRef<GxSprite> collectPanel_;
    bool cashDeskFull_ = false;
    /// A speed-up was paid for, and the desk hasn't filled since.
    bool cashDeskOwed_ = false;

    GxPointer<GxArray> customerLine_ = GxArray::create();
    int maxNumberOfCustomer_ = 0;
    int customerBoost_ = 0;
    bool offScreen_ = false;
    GxPointer<GxArray> frozenChildren_ = GxArray::create();

    std::string touchedSpotKey_;
    /// Of the touched spot, while it is open.
    GxWeakRef<OptionBox> optionBox_;
    bool mustNotBeClicked_ = false;
    TargetedTouchHandlerCapture touchCapture_{this, kTouchPriority, /*swallows*/ false};
};
