#pragma once

#include "ext/NotificationListener.h"
#include "ext/RHDict.h"
#include "storage/ManagerInterface.h"

#include <unordered_set>

class GxSprite;
class GxString;

/// The catalogue of product models, with all that the game keeps for each. Models count from 1. Main thread only.
class CarLockManager : public ManagerInterface {
public:
    /// The first call reads the catalogue; it needs the player and the search paths.
    static CarLockManager* get();
    static CarLockManager* create();
    /// Stops the instance and lets go of it.
    static void cleanupOnExit();
    bool init() override;
    /// Reads every table anew.
    void initData();

    /// The model's entry itself, not a copy. An unknown number gives model 1; never null.
    GxDictionary* getCarData(int carIndex) const;
    GxString* getLocalizedCarNameForIndex(int carIndex) const;
    unsigned getTotalNumberOfCar() const;
    /// The working points that the tutorial's product takes, for this player's group.
    int getTutorialWp() const;
    bool isCarFramesCached(int carIndex) const { return carFramesCached_.count(carIndex) != 0; }
    void setCarFramesCached(int carIndex) { carFramesCached_.insert(carIndex); }
    int getLastCarBuilt() const { return lastCarBuilt_; }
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

    // What the player has done with the models (CarLockManagerProgress.cpp)
    void saveData() override;
    void loadData() override;
    void initCarToLockStatus(int carIndex);
    bool isCarIndexLocked(int carIndex);
    void initRegisteredAchievements();
    void addCarToBuildData(int carIndex);
    int getNumberOfCarBuilt(int carIndex) const;
    int getStageKitForCarIndex(int carIndex) const;
    void setLastCarBuilt(int carIndex);
    int getMenuColorIndexForCarIndex(int carIndex);
    void initAllBreedingPossibility();
    void computeBreeding();
    void resetBreeding();
    void loadExtraCarData();
    void checkIfCarDataAreAvailableOnServer();
    int getTotalDifferentCarBuit() const;
    GxSprite* getLoadingBarForCurrentBreeding();

private:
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
