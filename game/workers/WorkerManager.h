#pragma once

#include "base/GxArray.h"
#include "base/GxDictionary.h"
#include "base/GxWeakRef.h"
#include "storage/ManagerInterface.h"

#include <functional>
#include <string>
#include <vector>

class GxSprite;
class GxString;
class HDLabelTTF;
class RHArray;
class RHDict;
class Worker;
struct GxLabelOptions;

/// All about workers that isn't a single one: their game data, the roster, the player's items, and the battle team.
/// Each topic below names the source file that holds it.
class WorkerManager : public ManagerInterface {
public:
    /// Stands in for a monster whose name is unknown.
    static constexpr const char* kFallbackMonster = "goblin";

    // ---- Game data and save files (WorkerManager.cpp)

    static WorkerManager* get();
    static WorkerManager* create();
    static void cleanupOnExit();
    bool init() override;
    /// The three pools. The workers themselves are in the player's worker line.
    void saveData() override;
    void loadData() override;
    void checkIfWorkerDataAreAvailableOnServer();

    /// "WorkerModel" of the game data; never null. A model's place in it is its index, or category, everywhere.
    GxArray* getWorkerModels() const;
    int getNumberOfDifferentWorkerModel() const;
    /// How many of the model the store sells.
    int getMaxNumberOfWorkerPerCategory(int modelIndex) const;
    /// The first model with the description's "characterIndex"; -1 when there is none.
    int getWorkerIndex(const RHDict& description) const;
    int getCharacterIndex(int modelIndex) const;
    GxString* getLocalizedLevelName(int level) const;

    // The "data" of requests to friends, as JSON
    GxString* getShortDicForRandomGift() const;
    GxString* getShortDicForWorkAtMyFactory() const;
    GxString* getShortDicForReferalCodeGift() const;
    std::string getShortDicForInvitationGift() const;

    // ---- The roster (WorkerManagerRoster.cpp)

    /// The worker gets a copy of the record.
    void addWorkerByData(GxDictionary* record, bool reveal);
    void addWorkerByIndex(int modelIndex, bool reveal);
    void workerAdded(Worker* worker, bool reveal);
    /// Writes the worker line at once.
    void eraseWorker(Worker* worker);
    void checkIfNeedToEraseTempWorker();
    void eraseAllTempWorker();
    void toggleWorkerToRest(Worker* worker);
    void putWorkerToWork(Worker* worker);
    void putWorkerToRest(Worker* worker);

    // Names are compared without regard to case.
    /// Never finds a rookie or an engineer, whose names are drawn by chance.
    Worker* hasWorker(const std::string& name) const;
    bool hasWorker(const Worker* worker) const;
    /// Temporary workers don't count.
    int countWorker(const std::string& name, const std::function<bool(Worker*)>& counts = {}) const;
    int getNumberOfWorkerSameCategory(int modelIndex) const;
    /// The permanent workers of his name and model, himself included: those whom a fusion merges.
    /// Empty for rookies.
    std::vector<GxPointer<Worker>> findDuplicates(const RHDict& record) const;
    bool hasDuplicate(const RHDict& record) const;
    bool isUserIdWorkerAtFactory(const std::string& id) const;
    bool isUserIDWorkerAtShop(const std::string& id) const;
    /// What a duplicate is worth.
    int transformWorkerInDonuts(GxDictionary* record) const;
    /// The worker who has the finger; while there is one, no other takes a touch.
    Worker* getWorkerClicked() const { return workerClicked_; }
    void setWorkerClicked(Worker* worker);

    // ---- The score, WF (WorkerManagerScore.cpp)

    /// Of a model.
    static int computeWfForData(const RHDict& model);
    /// Of a dictionary with a model's keys at that level, with its own "wfChange".
    static int computeWfForData(const RHDict& data, int level);
    static int computeWfForWorker(const Worker* worker);
    int computeWfForWorkerPool() const;
    /// The number ends at the label's position, and "WF" follows it.
    static HDLabelTTF* getWfLabelForValue(int score);
    static HDLabelTTF* getWfLabelForValue(int score, GxLabelOptions options);

    // ---- Items, skills and relics (WorkerManagerItems.cpp). An index outside its list does nothing.

    /// A pool has one entry for each "itemName", with a "quantity"; the one gained last comes last.
    void addItemQuantity(const RHDict& item, const RHArray& pool);
    void addItemToItemPool(GxDictionary* item);
    void addSkillToSkillPool(GxDictionary* skill);
    void addRelicToRelicPool(const RHDict& relic);
    void addItemByIndex(int index);
    void addSkillByIndex(int index);
    void addRelicByIndex(int index);
    void addRandomItem();
    void addRandomSkill();
    void addRandomRelic();
    void removeItemQuantityAtIndex(int index, const RHArray& pool);
    void removeItemPoolAtIndex(int index);
    void removeSkillPoolAtIndex(int index);
    void removeRelicPoolAtIndex(int index);
    /// Old saves hold an entry for each single item.
    void compressAllItemPool();
    void compressItemPool(const RHArray& pool);
    static int getQuantityOfItemInPool(const RHArray& pool);
    GxSprite* getSpriteForSkillItemIndex(int index) const;
    GxString* getLocalizedNameForSkillItemIndex(int index) const;
    static GxNode* getAllItemSpriteInArray(GxArray* items);

    // ---- What they do (WorkerManagerConsequences.cpp)

    /// To that worker or to the whole roster, as the item says.
    void applyItemConsequence(GxDictionary* item, Worker* worker);
    void applySpecialTrigger(int trigger, Worker* worker, int unusedSeconds = 0);
    static float getTargetScaleForSpecialTrigger(int trigger);
    /// The percentages of all the effects, added up.
    static GxDictionary* computeAllModificatorInOne(GxArray* effects);
    static GxNode* getAllConsequenceLabel(GxDictionary* consequence);
    static HDLabelTTF* makeConsequenceLabelForString(const std::string& text, int value, bool permanent);

    // ---- Figures (WorkerManagerFigures.cpp). A look is a customer's dictionary of body parts, with a race.

    /// Changes the dictionary itself.
    GxDictionary* transformCustomerDicIntoWorkerDic(GxDictionary* customer, const std::string& race);
    GxDictionary* getARandomWorkerDicForRace(const std::string& race);
    GxDictionary* getWorkerDicForCharacterIndex(int characterIndex);
    std::string getRaceOfWorkerModel(int modelIndex) const;
    /// Null when it can't be drawn.
    GxSprite* generateWorkerSpriteForDic(const RHDict& look);
    GxSprite* getWorkerSpriteForCharacterIndex(int characterIndex);
    GxSprite* getRandomWorkerSpriteForRace(const std::string& race);
    /// A description is a worker's record, a model or a monster.
    GxSprite* getWorkerSpriteForWorkerData(const RHDict& description, bool dark);
    bool isAllDataAvailable(const RHDict& description) const;

    // ---- Descriptions by name (WorkerManagerLookups.cpp)

    GxDictionary* getWorkerByIndex(int modelIndex) const;
    static std::string getFormattedName(const std::string& name);
    /// A story character's model takes the name over as it was asked for.
    GxDictionary* getWorkerByName(const std::string& name);
    GxDictionary* getWorkerByMonsterName(const std::string& name) const;
    std::string searchMonsterNameForWorkerName(const std::string& name) const;
    void saveMonsterData();

    // ---- Where to get a worker (WorkerManagerSources.cpp)

    /// The details of the one whom the player has, if any.
    void showNeedThisWorker(GxDictionary* description, Worker* owned, GxNode* parent);
    /// From 1; 0 when he is met in none.
    int searchWorkerInDungeonWorld(const std::string& name) const;

    // ---- The battle team (WorkerManagerTeam.cpp). Its members' records hold their slot.

    bool isBattleWorkerAssigned(int slot) const;
    Worker* getAssignedWorkerAtIndex(int slot) const;
    /// Null empties the slot.
    void assignBattleWorker(Worker* worker, int slot);
    void resetAllBattleWorker();
    void autoAssignBattleWorker();
    void assignBestWorkerToIndex(int slot);
    /// In the order of the roster.
    GxArray* getBattleTeamArray() const;
    /// `stat` is "speed", "stamina", "quality" or "wp".
    int computeTeamDataForString(const std::string& stat) const;
    int getTeamSpeed() const;
    int getTeamStamina() const;
    int getTeamQuality() const;
    int getTeamWP() const;
    int getTeamWF() const;
    static int computeBattleForce(const RHDict& record);
    /// Of the `count` strongest of the whole roster.
    int computeTeamBattleForce(int count) const;
    int computeAverageTeamBattleForce(int count) const;
    GxSprite* getBattleWorkerBox(int slot);

    // ---- The team's chances, as lines for an event page; for development (WorkerManagerAnalysis.cpp)

    GxArray* analyzeWorld(GxArray* pageElements);
    GxArray* analyzeBattleDic(GxDictionary* battle);

    // ---- Game data and pools. Shared, and never null.

    GxDictionary* getAllWorkerData() const { return allWorkerData_; }
    void setAllWorkerData(GxDictionary* data) { allWorkerData_ = data; }
    GxDictionary* getAllMonsterData() const { return allMonsterData_; }
    void setAllMonsterData(GxDictionary* data) { allMonsterData_ = data; }
    GxArray* getAllItemData() const { return allItemData_; }
    void setAllItemData(GxArray* items) { allItemData_ = items; }
    GxArray* getAllSkillsItem() const { return allSkillsItem_; }
    void setAllSkillsItem(GxArray* skills) { allSkillsItem_ = skills; }
    GxArray* getAllRelicData() const { return allRelicData_; }
    void setAllRelicData(GxArray* relics) { allRelicData_ = relics; }
    GxArray* getItemPool() const { return itemPool_; }
    void setItemPool(GxArray* pool) { itemPool_ = pool; }
    GxArray* getSkillPool() const { return skillPool_; }
    void setSkillPool(GxArray* pool) { skillPool_ = pool; }
    GxArray* getRelicPool() const { return relicPool_; }
    void setRelicPool(GxArray* pool) { relicPool_ = pool; }

private:
    GxPointer<GxDictionary> allWorkerData_ = GxDictionary::create();
    GxPointer<GxDictionary> allMonsterData_ = GxDictionary::create();
    GxPointer<GxArray> allItemData_ = GxArray::create();
    GxPointer<GxArray> allSkillsItem_ = GxArray::create();
    GxPointer<GxArray> allRelicData_ = GxArray::create();
    GxPointer<GxArray> itemPool_ = GxArray::create();
    GxPointer<GxArray> skillPool_ = GxArray::create();
    GxPointer<GxArray> relicPool_ = GxArray::create();
    GxWeakRef<Worker> workerClicked_;
};
