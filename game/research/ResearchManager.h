#pragma once

#include "base/GxArray.h"
#include "base/GxDictionary.h"
#include "storage/ManagerInterface.h"

#include <array>
#include <string>

class GxSprite;
class GxString;
class RHDict;

/// Research comes in three categories, each a row of levels of items, and one item runs at a time. A completed item
/// writes technologies into the tree, which sets the limits and bonuses of the rest of the game.
class ResearchManager : public ManagerInterface {
public:
    static constexpr const char* kCarResearch = "CarResearch";
    static constexpr const char* kFactoryResearch = "FactoryResearch";
    static constexpr const char* kShopResearch = "ShopResearch";
    /// An item's "hasStarted".
    enum Status { kNotStarted, kStarted, kCompleted };

    // ---- Data and save file (ResearchManager.cpp)

    static ResearchManager* get();
    static ResearchManager* create();
    static void cleanupOnExit();
    bool init() override;
    /// Takes the shipped data, or a download made for a later version, and carries the progress over by position.
    void initData();
    void checkIfResearchDataAreAvailableOnServer();
    void loadExtraResearchData();
    void saveData() override;
    void loadData() override;

    GxDictionary* getAllResearchData() const { return allResearchData_; }
    void setAllResearchData(GxDictionary* data) { allResearchData_ = data; }
    GxArray* getAllCarResearchData() const { return levelsOf(kCarResearch); }
    GxArray* getAllFactoryResearchData() const { return levelsOf(kFactoryResearch); }
    GxArray* getAllShopResearchData() const { return levelsOf(kShopResearch); }
    /// False for a card that still shows what a download has taken away.
    bool isOnOffer(const RHDict& research) const;

    // ---- Technologies (ResearchManagerTechnologies.cpp). A later grant replaces the value; nothing adds up.

    void initGameValueBeforeModification() { values_ = {}; }
    void initTechDatabase();
    void addResearchToTechTreeDataBase(GxDictionary* item);
    /// The item needs only a "title" and a "searchConsequence".
    void addResearchToTechTree(GxDictionary* item);
    static void addTech(GxDictionary* item, GxDictionary* target);
    void applyGameModificationFromTechTree();

    /// 0 for a technology that the player lacks.
    float getValueForTechName(const std::string& name) const;
    /// True only at exactly that level.
    bool isTechnologyAcquired(const std::string& name, int level) const;
    /// The title of the research that grants it.
    GxString* getLocalizedTechNameForTrigger(const std::string& name) const;
    int getMaxBattleSlot() const;
    int getExtraDonutsLimit() const { return values_.maxExtraDonuts; }
    int getMaxWorkerPerCar() const { return values_.maxWorkerPerCar; }
    int getMaxWorkerPerBuilding() const { return values_.maxWorkerPerBuilding; }
    int getMaxWorkerPerChest() const { return values_.maxWorkerPerChest; }
    float getRobotTransferTime() const { return values_.robotTransferTime; }
    GxString* getLowerRobotSpriteFrameName() const;
    int getShopOptionMaxItem() const { return values_.shopOptionMaxItem; }
    void setShopOptionMaxItem(int value) { values_.shopOptionMaxItem = value; }
    int getShopCollectReduceTime() const { return values_.shopCollectReduceTime; }
    void setShopCollectReduceTime(int value) { values_.shopCollectReduceTime = value; }
    int getShopRevenueBonus() const { return values_.shopRevenueBonus; }
    void setShopRevenueBonus(int value) { values_.shopRevenueBonus = value; }

    // ---- Running a research (ResearchManagerProgress.cpp)

    /// The item of the category's current level. The caller has charged its price, and seen that no other one runs.
    void startResearchCategory(const std::string& category, int index);
    void startResearch(GxDictionary* item);
    /// From now, with its full time.
    void resetCurrentResearch();
    /// Negative unless a research is active.
    double getSecondsLeft() const;
    void skipTime(double seconds);
    void checkCurrentResearchStatus();
    /// Does nothing unless a research is active.
    void completeCurrentResearch();
    void makeNewTechnologyAcquiredBarForTechName(const std::string& name, const std::string& icon);
    int getLevelIndexForString(const std::string& category) const;
    void increaseLevelIndexForString(const std::string& category);
    void checkIfLevelStringIsComplete(const std::string& category);

    int getStatusOfResearchOfCategory(const std::string& category, int index) const;
    GxArray* getCurrentLevelCarSearch() const { return currentItemsOf(kCarResearch); }
    GxArray* getCurrentLevelFactorySearch() const { return currentItemsOf(kFactoryResearch); }
    GxArray* getCurrentLevelShopSearch() const { return currentItemsOf(kShopResearch); }
    int getNumberOfTotalResearch() const;
    int getNumberOfTotalCompleteResearch() const;
    int getNotificationNumberForResearchMenu() const;
    /// Null unless a research is active.
    GxSprite* getLoadingBarForCurrentResearch() const;
    GxString* getLocalizedBuildingNameNumber(int shopModel) const;

    /// A copy of the item with its "startDate" and "finishDate". It stays after the completion.
    GxDictionary* getCurrentResearch() const { return currentResearch_; }
    void setCurrentResearch(GxDictionary* research) { currentResearch_ = research; }
    bool isResearchActive() const { return researchActive_; }
    bool isResearchProjectActive() const { return researchActive_; }
    void setResearchActive(bool active) { researchActive_ = active; }
    const std::string& getCurrentResearchCategory() const { return currentResearchCategory_; }
    void setCurrentResearchCategory(const std::string& category) { currentResearchCategory_ = category; }
    bool isInResearchMenu() const { return inResearchMenu_; }
    void setInResearchMenu(bool open) { inResearchMenu_ = open; }
    int getCurCarResearchLevel() const { return categories_[kCar].level; }
    int getCurFactoryResearchLevel() const { return categories_[kFactory].level; }
    int getCurShopResearchLevel() const { return categories_[kShop].level; }
    int getCurCarResearchIndex() const { return categories_[kCar].lastStarted; }
    int getCurFactoryResearchIndex() const { return categories_[kFactory].lastStarted; }
    int getCurShopResearchIndex() const { return categories_[kShop].lastStarted; }

private:
    enum { kCar, kFactory, kShop };

    struct Category {
        std::string name;
        int level = 0;
        int lastStarted = 0;
    };

    /// What holds before any research.
    struct Values {
        int maxExtraDonuts = 0;
        int maxWorkerPerCar = 2;
        int maxWorkerPerBuilding = 5;
        int maxWorkerPerChest = 3;
        float robotTransferTime = 3;
        std::string lowerRobotSpriteFrameName = "lowerRobotSprite.png";
        int shopOptionMaxItem = 3;
        int shopRevenueBonus = 0;
        int shopCollectReduceTime = 0;
    };

    // Never null.
    GxArray* levelsOf(const std::string& category) const;
    GxArray* currentItemsOf(const std::string& category) const;
    std::vector<RHDict> allItems() const;
    /// The item of the data that a running research stands for; without a dictionary when they have none.
    RHDict findItem(const RHDict& research) const;

    void grantResearch(const RHDict& item);

    GxDictionary* describeProgress() const;
    void restoreProgress(const RHDict& saved);
    void restoreRunningResearch(const RHDict& saved);
    /// What is completed grants what its table says now, unless another research has replaced that since.
    void renewGrants();

    GxPointer<GxDictionary> allResearchData_;
    std::array<Category, 3> categories_{{{kCarResearch}, {kFactoryResearch}, {kShopResearch}}};
    GxPointer<GxDictionary> currentResearch_;
    std::string currentResearchCategory_;
    bool researchActive_ = false;
    bool inResearchMenu_ = false;

    // Technology name -> {"name", "value"}: what the player has, and all that research can grant.
    GxPointer<GxDictionary> technologyTree_ = GxDictionary::create();
    GxPointer<GxDictionary> techDatabase_ = GxDictionary::create();
    Values values_;
};
