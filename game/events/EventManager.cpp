/*
 * Starts the event engine. init() lets the base class go first, and initData() then takes the
 * starting state from the player, the clock and the tables, schedules the recurring checks and
 * loads the named offers. initCustomOfferData() can run again later to lay extra offers over the
 * table.
 */
#include "events/EventManager.h"

#include "base/GxText.h"
#include "platform/PlatformInterface.h"
#include "player/Player.h"
#include "research/WorkerCraftingManager.h"
#include "storage/DiskDataManager.h"
#include "storage/SharedManager.h"
#include "workers/WorkerManager.h"

namespace {

constexpr float kSecondsBetweenChecks = 1;
constexpr float kSecondsBetweenClockChecks = 10;
constexpr float kSecondsBetweenSweeps = 15;
constexpr float kSecondsBetweenDownloads = 600;

// Merges into the worker manager's own pool and saves it; with nothing to add it returns before
// the save.
void addMonsters(const RHDict& monsters) {
    if (monsters.count() == 0)
        return;
    RHDict(WorkerManager::get()->getAllMonsterData()).getDictionaryEx("MonsterPool").copyAll(monsters);
    WorkerManager::get()->saveMonsterData();
}

} // namespace

EventManager* EventManager::get() {
    return SharedManager<EventManager>::get();
}

bool EventManager::init() {
    if (!ManagerInterface::init())
        return false;
    initData();
    return true;
}

void EventManager::initData() {
    // Products built before this start count as dealt with, so they bring no prompts.
    totalCarBuiltSeen_ = Player::get()->getTotalCarBuilt();
    currentDayOfTheMonth_ = gxToInt(PlatformInterface::formatCurrentTime("dd").c_str());
    startDateOfPlay_ = PlatformInterface::getCurrentTime();
    setEventLog(false);
    setAllEventPool(RHDict(DiskDataManager::loadTable("eventData.plist")).getArray("eventPool"));
    scheduleWork();
    gxLog("%s : %s", __func__, "initCustomOfferData");
    // Null stands for no extras: only the table's own offers are loaded.
    initCustomOfferData(nullptr);
}

void EventManager::scheduleWork() {
    schedule(&EventManager::makeAllCheck, kSecondsBetweenChecks);
    schedule(&EventManager::updateSessionLengthOfPlay, kSecondsBetweenChecks);
    schedule(&EventManager::checkTheHour, kSecondsBetweenClockChecks);
    schedule(&EventManager::checkIfNeedToEraseSomeOutDatedEvent, kSecondsBetweenSweeps);
    schedule(&EventManager::checkAllTimers, kSecondsBetweenChecks);
    schedule(&EventManager::checkDownloadOnlineEvent, kSecondsBetweenDownloads);
}

void EventManager::initCustomOfferData(GxDictionary* extra) {
    const RHDict offers = DiskDataManager::loadTable("CustomOfferEvent.plist");
    setCustomOfferData(offers);
    // Extras need both the flag and a dictionary. An extra offer replaces the table's offer of the
    // same name.
    if (hasExtraCustomOffer_ && extra) {
        offers.copyAll(extra);
        addMonsters(RHDict(extra).getDictionary("extraMonsterData"));
    }
    WorkerCraftingManager::get()->loadGameData();
}
