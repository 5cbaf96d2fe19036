#pragma once

#include "ext/NotificationListener.h"
#include "ext/RHDict.h"
#include "storage/ManagerInterface.h"

#include <unordered_set>

class GxSprite;
class GxString;
class HDLabelTTF;

/// The catalogue of product models, with all that the game keeps for each. Models count from 1. Main thread only.
/// Each topic below names the source file that holds it.
class CarLockManager : public ManagerInterface {
public:
    /// The album's rows, in the catalogue and in the collection data.
    static constexpr const char* kAlbumRowsKey = "NumberOfCarPerRow";
    /// How near a model is to its unlocking, in its lock status.
    static constexpr const char* kPercentageKey = "currentCompletitionPercentage";

    // ---- The catalogue and its save files (CarLockManager.cpp)

    /// The first call reads the catalogue; it needs the player and the search paths.
    static CarLockManager* get();
    static CarLockManager* create();
    /// Stops the instance and lets go of it.
    static void cleanupOnExit();
    bool init() override;
    /// Reads every table anew.
    void initData();
    void saveData() override;
    void loadData() override;

    /// The model's entry itself, not a copy. An unknown number gives model 1; never null.
    GxDictionary* getCarData(int carIndex) const;
    unsigned getTotalNumberOfCar() const;
    /// The working points that the tutorial's product takes, for this player's group.
    int getTutorialWp() const;
    bool isCarFramesCached(int carIndex) const { return carFramesCached_.count(carIndex) != 0; }
    void setCarFramesCached(int carIndex) { carFramesCached_.insert(carIndex); }
    int getCarPreloaded() const { return carPreloaded_; }
    void setCarPreloaded(int count) { carPreloaded_ = count; }

    // The tables are shared, not copied.
    /// The whole catalogue file.
    GxDictionary* getAllCarAndCollectionData() const { return allCarAndCollectionData_; }
    void setAllCarAndCollectionData(GxDictionary* dictionary) { allCarAndCollectionData_ = dictionary; }
    /// Its models, under "Car1", "Car2"...
    GxDictionary* getAllCarData() const { return allCarData_; }
    void setAllCarData(GxDictionary* dictionary) { allCarData_ = dictionary; }
    /// The models that a quest has changed, as they were before.
    GxDictionary* getAllSavedCarData() const { return allSavedCarData_; }
    void setAllSavedCarData(GxDictionary* dictionary) { allSavedCarData_ = dictionary; }
    GxDictionary* getCarLockStatus() const { return carLockStatus_; }
    void setCarLockStatus(GxDictionary* dictionary) { carLockStatus_ = dictionary; }
    GxDictionary* getBreedStatus() const { return breedStatus_; }
    void setBreedStatus(GxDictionary* dictionary) { breedStatus_ = dictionary; }
    GxDictionary* getCollectionData() const { return collectionData_; }
    void setCollectionData(GxDictionary* dictionary) { collectionData_ = dictionary; }
    GxDictionary* getPaintColor() const { return paintColor_; }
    void setPaintColor(GxDictionary* dictionary) { paintColor_ = dictionary; }

    // ---- Locks (CarLockManagerLocks.cpp)

    void initCarToLockStatus(int carIndex);
    /// Judges the model's objectives, and unlocks it when all are met.
    void checkCarLockStatus(int carIndex);
    /// Once the player is in the factory.
    static void announceUnlocked(int carIndex);
    void checkAllCarLockStatus();
    /// Judges them first.
    bool isCarIndexLocked(int carIndex);
    /// Never null.
    GxArray* getConditionForCarIndex(int carIndex) const;
    bool isCardTypeMystery(int carIndex) const;
    /// As of the last judgement.
    float getCurrentCompletitionPercentage(int carIndex) const;
    /// Without a prompt.
    void unlockCarIndex(int carIndex);
    void unlockAllCar();
    void incrementCollectedPart(int objectiveType, int carIndex);
    bool isBuildingConstructed(int shopModel, int amount) const;
    /// How many models are unlocked.
    int getTotalDifferentCarBuit();
    int getLevelRequiredForCarIndex(int carIndex) const;
    void initRegisteredAchievements();

    // ---- Prices and values (CarLockManagerEconomy.cpp). Quality, discount and bonus are percent.

    int getSalePriceForCarIndex(int carIndex) const;
    double getCarFinalDemandForCarIndex(int carIndex, float quality, float priceDiscount, float priceBonus) const;
    int getFinalPriceForCarIndex(int carIndex, float quality, float priceDiscount, float priceBonus) const;
    /// Seconds; 0 or less when the demand is huge.
    double getCarSalingTimeForCarIndex(int carIndex, float quality, float priceDiscount, float priceBonus) const;
    int getMinSalingTime(int carIndex) const;
    /// "PriceInCoins", the cost of production.
    int getCoinsPriceForCarIndex(int carIndex) const;
    /// "PriceCoins", the price on the store's card.
    int getCarPriceInCoins(int carIndex) const;
    int getPerformanceForCarIndex(int carIndex, int level) const;
    int getCo2ForCarIndex(int carIndex, int level) const;
    int getXpReward(int carIndex) const;
    GxDictionary* getConsequenceDic(int carIndex) const;
    int getTotalWpForCar(int carIndex) const;
    /// The working points of each build step, by its name.
    GxDictionary* getCarBuildWaitTimeTableForIndex(int carIndex) const;

    // ---- What was built, and the stage kits that it earns (CarLockManagerProgress.cpp)

    void addCarToBuildData(int carIndex);
    void buildOneOfAll();
    int getNumberOfCarBuilt(int carIndex) const;
    int getNumberOfCarBuiltThisYear(int carIndex) const;
    int getTotalNumberOfCarBuilt() const;
    void resetNumberOfCarBuiltThisYear();
    /// 0 until one was built.
    int getStageKitForCarIndex(int carIndex) const;
    void updateStageKiftForCarIndex(int carIndex);
    float getProfitForStageKit(int level) const;
    int getPriceOfStageKitUpgrade(int level) const;
    /// The model that was ordered last.
    int getLastCarBuilt() const { return lastCarBuilt_; }
    void setLastCarBuilt(int carIndex);

    // ---- What screens show of a model (CarLockManagerTexts.cpp). An unknown model gives empty texts.

    GxString* getLocalizedCarNameForIndex(int carIndex) const;
    GxString* getLocalizedEngineStringForIndex(int carIndex) const;
    GxString* getLocalizedFuel(int carIndex) const;
    GxString* getLocalizedEnginePosition(int carIndex) const;
    GxString* getLocalizedLayoutString(int carIndex) const;
    /// Without its markup.
    std::string getDescriptionStringForCarIndex(int carIndex) const;
    GxArray* getCarCategory(int carIndex) const;
    std::string getVersionStringForCarIndex(int carIndex) const;
    int getMenuColorIndexForCarIndex(int carIndex) const;
    GxColor4B getColorForReveal(int carIndex) const;
    HDLabelTTF* getWpLabel(int carIndex) const;
    HDLabelTTF* getPerformanceLabel(int carIndex) const;
    /// The model's picture, added to the parent if there is one.
    GxSprite* getDefaultColorCar(int carIndex, GxNode* parent) const;

    // ---- Frames of a model's parts (CarLockManagerParts.cpp). Each loads the sheet and picks one of its kind.

    std::string getElementSpriteNameFor(int carIndex, const std::vector<std::string>& partNames);
    std::string getEngineSpriteNameFor(int carIndex);
    std::string getChassisSpriteNameFor(int carIndex);
    std::string getPanelSpriteNameFor(int carIndex);
    std::string getWheelsSpriteNameFor(int carIndex);
    std::string getRandomCarPartSpriteFrameForCarIndex(int carIndex);
    bool addAllFrameToCacheForCarData(const RHDict& entry, int carIndex);
    static RHDict convertDicToUseUniqueSpriteFrameName(const RHDict& sheet, const RHDict& entry);

    // ---- Models from the server and from quests (CarLockManagerExtras.cpp)

    enum PictureLocation { kPicturesMissing = 0, kPicturesInResources = 1, kPicturesInDocuments = 2 };

    void checkIfCarDataAreAvailableOnServer();
    void loadExtraCarData();
    PictureLocation isDataAvailableForCarIndex(int carIndex) const;
    /// Without the extension.
    static std::string getSheetPath(const std::string& gfx, PictureLocation location);
    void preCacheAllCarPlistAndPng();
    /// Lays a quest's changes over the models, until `loadOriginalCars`.
    void loadExtraCars(GxDictionary* questCars);
    void loadOriginalCars();

    // ---- Breeding (CarLockManagerBreeding.cpp)

    void initAllBreedingPossibility();
    void addPossibleCombination(const RHDict& objective, int resultCar);
    void addToPossibleBreeder(int carIndex);
    bool isCombinationAlreadyIn(const RHDict& combination) const;
    /// Null when these two give nothing.
    GxDictionary* getCombinationForCar1(int firstParent, int secondParent) const;
    GxArray* getBreedableCarWithCarIndex(int carIndex);
    GxArray* getAllBreedableCar();
    static GxArray* sortArray(const GxArray* dictionaries, const std::string& key);
    void computeBreeding();
    void breedingIsFinish();
    void resetBreeding();
    /// Null unless a breeding runs.
    GxSprite* getLoadingBarForCurrentBreeding();
    void completeBreedingNotification(int seconds);

private:
    /// Empty for a model that the catalogue lacks.
    RHDict getEntry(int carIndex) const { return RHDict(allCarData_).getCarDictionary(carIndex); }
    RHDict getStatus(int carIndex) const { return RHDict(carLockStatus_).getCarDictionary(carIndex); }
    int getModelCount() const { return static_cast<int>(getTotalNumberOfCar()); }
    /// Every model that has none gets a fresh one.
    void addMissingLockStatuses();
    static std::string getBuiltAchievement(int carIndex);

    GxPointer<GxDictionary> carLockStatus_ = GxDictionary::create();
    GxPointer<GxDictionary> breedStatus_ = GxDictionary::create();
    GxPointer<GxDictionary> allCarData_;
    GxPointer<GxDictionary> allSavedCarData_ = GxDictionary::create();
    GxPointer<GxDictionary> allCarAndCollectionData_;
    GxPointer<GxDictionary> collectionData_;
    GxPointer<GxDictionary> paintColor_;
    int carPreloaded_ = 0;
    GxPointer<GxDictionary> stageKitData_;
    std::unordered_set<int> carFramesCached_;
    int lastCarBuilt_ = 0;
    RHDict tutorialCar_;
    NotificationListener newCarListener_;
};
