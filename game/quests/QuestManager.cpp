/*
 * Keeps the quest table, the player's marks for the current level and the state of the one running
 * quest. The level's data and its saved entries are parallel arrays with one index for both, and
 * finishing all quests of a level moves on to the next. A quest starts through acceptQuestData(),
 * which has startAfresh() clear old progress and load the new quest before the HUD or the race is
 * told. Loading always resets the previous quest first, including its giver, truck, timer and
 * cars.
 */
#include "quests/QuestManager.h"

#include "ext/RHArray.h"
#include "factory/FactoryHud.h"
#include "factory/HUDLayer.h"
#include "platform/PlatformInterface.h"
#include "player/DeferredSave.h"
#include "player/Player.h"
#include "products/CarLockManager.h"
#include "quests/Quest.h"
#include "quests/QuestCustomer.h"
#include "quests/QuestTruck.h"
#include "racing/RacingManager.h"
#include "research/LaboratoryMenu.h"
#include "storage/DiskDataManager.h"
#include "storage/SharedManager.h"

namespace {

constexpr const char* kIsNew = "questIsNew";
constexpr int kGiverZ = 800;
constexpr float kGiverScale = 2.4f;

// A numbered character comes first, then a look carried by the quest, and the player's own avatar
// stands in when the quest has neither.
QuestCustomer* createGiver(const Quest& quest) {
    if (quest.hasObject("character1"))
        return QuestCustomer::create(quest.getInt("character1"));
    if (quest.hasObject("characterDic"))
        return QuestCustomer::createWithDictionary(quest.getDictionary("characterDic"));
    return QuestCustomer::createWithDictionary(Player::get()->getPlayerAvatarDic());
}

} // namespace

QuestManager* QuestManager::get() {
    return SharedManager<QuestManager>::get();
}

bool QuestManager::init() {
    readQuestTable();
    return ManagerInterface::init();
}

void QuestManager::readQuestTable() {
    const RHDict table = DiskDataManager::loadTable("questData.plist");
    allQuestData_ = table.getArray("Quest");
    curQuestLevel_ = 0;
    initCurrentQuestLevelSave();
}

// Levels

void QuestManager::initCurrentQuestLevelSave() {
    currentQuestLevelData_ = GxArray::createWithArray(RHArray(allQuestData_).getArrayAt(curQuestLevel_));
    // The marks of the level before are dropped here, and each quest of the new level begins as
    // new and not complete.
    currentQuestLevelSave_ = GxArray::create();
    addMissingLevelEntries();
}

void QuestManager::addMissingLevelEntries() {
    // Only the missing tail is added: three saved entries for a level of five keep their marks and
    // gain two.
    while (currentQuestLevelSave_->count() < currentQuestLevelData_->count()) {
        const RHDict entry = RHDict::create();
        entry.setBool(kIsComplete, false);
        entry.setBool(kIsNew, true);
        currentQuestLevelSave_->addObject(entry.data());
    }
}

void QuestManager::checkIfQuestLevelComplete() {
    if (getNumberOfUnfinishedQuest() == 0)
        questLevelCompleted();
}

void QuestManager::questLevelCompleted() {
    // The last level is never left: with four levels, index 3 stops here.
    if (curQuestLevel_ >= RHArray(allQuestData_).count() - 1)
        return;
    ++curQuestLevel_;
    initCurrentQuestLevelSave();
    Player::get()->setShallSaveEventData(true);
}

int QuestManager::getNumberOfQuest() const {
    return RHArray(currentQuestLevelData_).count();
}

int QuestManager::getNumberOfUnfinishedQuest() const {
    int count = 0;
    for (int index = 0; index < getNumberOfQuest(); ++index)
        count += !checkIfQuestIsComplete(index);
    return count;
}

int QuestManager::getNumberOfNewQuest() const {
    int count = 0;
    // A finished quest doesn't count as new, even if its mark was never cleared.
    for (int index = 0; index < getNumberOfQuest(); ++index)
        count += isQuestNew(index) && !checkIfQuestIsComplete(index);
    return count;
}

bool QuestManager::checkIfQuestIsComplete(int index) const {
    return levelEntry(index).getBool(kIsComplete);
}

bool QuestManager::isQuestNew(int index) const {
    return levelEntry(index).getBool(kIsNew);
}

void QuestManager::setQuestAsNotNew(int index) {
    levelEntry(index).setBool(kIsNew, false);
    Player::get()->setShallSaveEventData(true);
}

// Returned by value, yet setQuestAsNotNew() writes through it into the saved level, so it has to
// wrap the stored dictionary and not a copy.
RHDict QuestManager::levelEntry(int index) const {
    return RHArray(currentQuestLevelSave_).getDictionaryExAt(index);
}

// Null when the table has no such level. acceptQuest() checks for it before it changes anything.
GxDictionary* QuestManager::getQuestData(int level, int index) const {
    const auto* quests = allQuestData_->at<GxArray>(level);
    return quests ? quests->at<GxDictionary>(index) : nullptr;
}

// Starting and clearing a quest

Quest QuestManager::currentQuest() const {
    return Quest(currentQuestData_);
}

void QuestManager::acceptQuest(int index) {
    GxDictionary* quest = getQuestData(curQuestLevel_, index);
    if (!quest)
        return;
    curQuestIndex_ = index;
    acceptQuestData(quest);
}

void QuestManager::acceptQuestData(const RHDict& data) {
    const Quest quest = data;
    startAfresh(quest);
    saveAfterThisAction();
    // A campaign quest is started and saved, but neither tells the HUD nor closes the hub.
    if (quest.isCampaignQuest())
        return;
    // The race takes over from here, so the factory's HUD is not told either.
    if (quest.asksFor(OBJECTIVE_TYPE::DragRace)) {
        RacingManager::get()->startQuestRacingForDic(quest);
        return;
    }
    if (HUDLayer* hud = factoryHud())
        hud->missionAccepted();
    closeHub();
}

// The order matters: loadQuestData() raises each objective to the saved progress, so a leftover 7
// would carry into the new quest unless the save is emptied first. initCurrentQuestSave() reads
// the quest that loading has just set.
void QuestManager::startAfresh(const Quest& quest) {
    currentQuestSave_ = GxDictionary::create(); // It holds the progress of the quest before.
    loadQuestData(quest);
    initCurrentQuestSave();
    if (quest.isCampaignQuest())
        return;
    // Completion marks live in the quest's own data, so a quest taken a second time would
    // otherwise still look done. Campaign quests keep theirs.
    for (const QuestObjective& objective : quest.getObjectives())
        objective.setComplete(false);
}

void QuestManager::closeHub() {
    if (activeQuestBackgroundMenu_)
        activeQuestBackgroundMenu_->exitMenu();
}

void QuestManager::loadQuestData(const RHDict& data) {
    const Quest quest = data;
    // This has to come before the lines below, as it switches questIsActive_ off and restores the
    // original cars, to which the quest's own are added at the end.
    resetCurrentQuestData();
    questIsActive_ = true;
    currentQuestData_ = quest.data();

    const Quest saved(currentQuestSave_);
    int index = 0;
    for (const QuestObjective& objective : quest.getObjectives())
        objective.advanceTo(saved.getObjective(index++).getProgress());

    // A limit of 0 means none, so there is no start time and no timer.
    if (quest.getInt(kTimeLimit) != 0) {
        quest.setDouble(kStartTime, PlatformInterface::getCurrentTime());
        displayTimer();
    }
    if (quest.asksFor(OBJECTIVE_TYPE::ProductsOfModel))
        displayCustomerAndTruck();
    CarLockManager::get()->loadExtraCars(quest.getDictionary("Cars"));
}

void QuestManager::initCurrentQuestSave() {
    GxArray* entries = GxArray::create();
    for (const QuestObjective& objective : currentQuest().getObjectives()) {
        objective.setProgress(0);
        // One empty entry per objective lets saved progress be found by the objective's index.
        entries->addObject(GxDictionary::create());
    }
    currentQuestSave_ = GxDictionary::create();
    currentQuestSave_->setObject(Quest::kObjectives, entries);
}

void QuestManager::resetCurrentQuestData() {
    // The member is null before the giver is erased, so code that runs during the removal no
    // longer finds him.
    if (QuestCustomer* giver = std::exchange(currentQuestCustomer_, nullptr))
        giver->eraseObject();
    if (QuestTruck* truck = std::exchange(currentQuestTruck_, nullptr))
        truck->exitZone();
    hasWinQuest_ = false;
    questIsActive_ = false;
    stopTimer();
    CarLockManager::get()->loadOriginalCars();
    Player::get()->setShallSaveEventData(true);
}

void QuestManager::displayCustomerAndTruck() {
    const Quest quest = currentQuest();
    currentQuestCustomer_ = createGiver(quest);
    // The truck gets its own copy, so it doesn't share the running quest's dictionary.
    currentQuestTruck_ = QuestTruck::create(quest.copy());
    GxNode* street = Player::get()->getFrontRoomNode();
    // Without a street the giver stays without a parent, a case eraseObject() handles when the
    // quest is reset.
    if (!currentQuestCustomer_ || !street)
        return;
    street->addChild(currentQuestCustomer_, kGiverZ);
    currentQuestCustomer_->setScale(kGiverScale);
    currentQuestCustomer_->setPosition({QuestTruck::getFirstShopX() + 540, 140});
}
