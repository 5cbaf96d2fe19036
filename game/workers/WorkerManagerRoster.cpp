/*
 * Brings workers into the factory, takes them out and answers who is there. Both ways of adding
 * end in workerAdded, which queues the reveal, refreshes the crafting menu, may announce fusion
 * and asks for a save. Removal goes through eraseWorker, which clears the pool and the stored
 * records before the worker is killed. A startDate in the record marks a worker who stays for a
 * limited time, and the methods that erase temporary workers look for it.
 */
#include "workers/WorkerManager.h"

#include "events/EventManager.h"
#include "ext/GxThreadExecutor.h"
#include "ext/RHArray.h"
#include "ext/StringUtils.h"
#include "factory/MainGameLayer.h"
#include "platform/PlatformInterface.h"
#include "player/DeferredSave.h"
#include "player/Player.h"
#include "research/WorkerCraftingMenu.h"
#include "scene/GxDirector.h"
#include "ui/EventPrompt.h"
#include "ui/GuiInfo.h"
#include "ui/Notices.h"
#include "workers/WorkerReveal.h"
#include "workers/WorkerRules.h"

namespace {

/// Workers who come with a record of their own are kept among the rookies, whatever their model.
constexpr int kModelOfReadyRecords = 1;
constexpr int kDonutsForDuplicate = 200;
constexpr float kSecondsUntilReveal = 0.2f;
constexpr const char* kFusionTutorial = "fuseWorker";

// Case is ignored but spaces count, unlike in getFormattedName.
bool isNamed(const Worker* worker, const std::string& name) {
    return StringUtils::toLowerCase(worker->getName()) == StringUtils::toLowerCase(name);
}

bool hasDeadline(const Worker* worker) {
    return recordOf(worker).hasObject("startDate");
}

void revealSoon(Worker* worker) {
    // The task holds the record, not the worker, who may be gone by then. A battle running at that
    // moment cancels the reveal; it isn't put off.
    GxThreadExecutor::get()->runOnMainThread(
        [record = recordOf(worker)] {
            if (Player::get()->getCurrentBattleScene())
                return;
            if (GxScene* reveal = WorkerReveal::scene(record, /*isNewWorker*/ true))
                GxDirector::get()->pushScene(reveal);
        },
        kSecondsUntilReveal);
}

// Asked twice: when the worker is added and again when the notice's turn comes, since by then he
// may have been erased or the tutorial begun.
bool showsWhatFusionIs(const Worker* worker) {
    const Player* player = Player::get();
    return WorkerManager::get()->hasWorker(worker) && WorkerManager::get()->hasDuplicate(recordOf(worker)) &&
           !isOfCommonModel(recordOf(worker)) && !worker->isTempWorker() &&
           !player->isTutorialStarted(kFusionTutorial) && !player->isTutorialFinished(kFusionTutorial);
}

void announceFusionForFirstDuplicate(Worker* duplicate) {
    if (!showsWhatFusionIs(duplicate))
        return;
    // Weak, since the notice can outlive the worker; the condition below tests it before use.
    const GxWeakRef<Worker> worker = duplicate;
    const auto introduce = [worker] {
        Player::get()->startTutorial(kFusionTutorial);
        return EventPrompt::createNewFeatureFuse(worker);
    };
    Notices::add({kFusionTutorial, introduce, [worker] { return worker && showsWhatFusionIs(worker); }});
}

void markRest(Worker* worker, bool rests) {
    recordOf(worker).setBool("isRest", rests);
}

} // namespace

void WorkerManager::addWorkerByData(GxDictionary* record, bool reveal) {
    Player* player = Player::get();
    MainGameLayer* factory = player->getMainGameLayer();
    const RHArray records = RHArray(player->getWorkerLine()).getArrayAt(kModelOfReadyRecords);
    if (!factory || !record || records.isNull())
        return;
    // Copied so that the startDate set below doesn't reach the caller's dictionary.
    const RHDict copy = RHDict(record).copy();
    if (copy.hasObject("lengthInHours") && !copy.hasObject("startDate"))
        copy.setDouble("startDate", PlatformInterface::getCurrentTime());
    // A story character's bare model, as the capsules name it, isn't a worker's record yet.
    if (copy.hasObject("characterIndex") && !copy.hasObject("workerModelData")) {
        const int model = getWorkerIndex(copy);
        Worker* worker = model >= 0 ? factory->addWorker(model, false) : nullptr;
        // The worker was built from the model index alone, so the time limit has to be carried
        // over to his record.
        if (worker)
            recordOf(worker).copyKeysFromDict({"lengthInHours", "startDate"}, copy);
        return workerAdded(worker, reveal);
    }
    records.addObject(copy.data());
    // The new record is the last one, so with 5 records its index is 4. It is set before addWorker
    // builds the worker.
    player->setWorkerCreationIndex(records.count() - 1);
    workerAdded(factory->addWorker(kModelOfReadyRecords, true, copy), reveal);
}

void WorkerManager::addWorkerByIndex(int modelIndex, bool reveal) {
    MainGameLayer* factory = Player::get()->getMainGameLayer();
    if (factory && RHArray(getWorkerModels()).getDictionaryAt(modelIndex))
        workerAdded(factory->addWorker(modelIndex, false), reveal);
}

void WorkerManager::workerAdded(Worker* worker, bool reveal) {
    if (!worker)
        return;
    Player* player = Player::get();
    if (reveal && !isOfCommonModel(recordOf(worker)))
        revealSoon(worker);
    if (WorkerCraftingMenu* menu = player->getCraftingMenu())
        menu->resetRecipeList();
    // Needs the worker in the pool already, because showsWhatFusionIs asks hasWorker and counts
    // him among the duplicates.
    announceFusionForFirstDuplicate(worker);
    player->checkRestRoomAvailable();
    player->checkCraftingFeatureUnlock();
    player->setShallSaveWorkerData(true);
}

void WorkerManager::eraseWorker(Worker* worker) {
    Player* player = Player::get();
    // Leaving the pool may drop the last reference; retain with autorelease keeps him alive for
    // the rest of this method too.
    worker->retain();
    worker->autorelease(); // The caller may still read him.
    player->getWorkerPool()->removeObject(worker);
    // An engineer's record still lies among the rookies.
    for (GxObject* records : *player->getWorkerLine())
        RHArray(dynamic_cast<GxArray*>(records)).removeObject(worker->getWorkerData());
    worker->killWorker();
    player->setShallSaveWorkerData(true);
    saveAfterThisAction();
}

void WorkerManager::checkIfNeedToEraseTempWorker() {
    if (!GuiInfo::get() || GuiInfo::isGreaterOrEqualGuiLevel(2))
        return;
    for (Worker* worker : roster()) {
        if (hasDeadline(worker) && EventManager::get()->getSecondLeftForDic(worker->getWorkerData(), false) <= 0) {
            if (GuiInfo::isOnGuiLevel(0))
                worker->validateDisplayDetails(); // It offers to keep him.
            eraseWorker(worker);
            // One worker a call: erasing changes the pool behind the roster, so others whose time
            // is up wait for the next call.
            return;
        }
    }
}

void WorkerManager::eraseAllTempWorker() {
    // Collected first and erased afterwards, so that the roster isn't changed while it is walked.
    // The time left doesn't matter here.
    std::vector<Worker*> leaving;
    for (Worker* worker : roster()) {
        if (hasDeadline(worker))
            leaving.push_back(worker);
    }
    gxLog("NUMBER OF WORKER TO ERASE %i", static_cast<int>(leaving.size()));
    for (Worker* worker : leaving)
        eraseWorker(worker);
    Player::get()->setShallSaveWorkerData(true);
}

// isRest in the record decides, and both branches write it back before telling the worker.
void WorkerManager::toggleWorkerToRest(Worker* worker) {
    recordOf(worker).getBool("isRest") ? putWorkerToWork(worker) : putWorkerToRest(worker);
}

void WorkerManager::putWorkerToWork(Worker* worker) {
    markRest(worker, false);
    worker->setBackToWork();
}

void WorkerManager::putWorkerToRest(Worker* worker) {
    markRest(worker, true);
    worker->setToRest();
}

// Gives the first match and passes over common models, so null doesn't mean that nobody bears the
// name.
Worker* WorkerManager::hasWorker(const std::string& name) const {
    for (Worker* worker : roster()) {
        if (isNamed(worker, name) && !isOfCommonModel(recordOf(worker)))
            return worker;
    }
    return nullptr;
}

bool WorkerManager::hasWorker(const Worker* worker) const {
    return Player::get()->getWorkerPool()->containsObject(worker);
}

// Temporary workers are left out, and an empty counts function accepts everyone else of that name.
int WorkerManager::countWorker(const std::string& name, const std::function<bool(Worker*)>& counts) const {
    int count = 0;
    for (Worker* worker : roster())
        count += isNamed(worker, name) && !worker->isTempWorker() && (!counts || counts(worker));
    return count;
}

// A duplicate has the same name, whatever its case, and the same model, isn't temporary and isn't
// Human. The worker whose record is passed in can be among them.
std::vector<GxPointer<Worker>> WorkerManager::findDuplicates(const RHDict& record) const {
    // The capsules name a bare model.
    const std::string model = record.getString(record.hasObject("WorkerModel") ? "WorkerModel" : "Name");
    std::vector<GxPointer<Worker>> duplicates;
    for (Worker* worker : roster()) {
        if (isNamed(worker, record.getString("name")) && !worker->isTempWorker() && model != "Human" &&
            recordOf(worker).getString("WorkerModel") == model)
            duplicates.emplace_back(worker);
    }
    return duplicates;
}

// A worker of the roster finds himself, so one match means he is alone and two mean a twin.
bool WorkerManager::hasDuplicate(const RHDict& record) const {
    return findDuplicates(record).size() > 1;
}

// Counts by model only, so temporary workers and other names are included.
int WorkerManager::getNumberOfWorkerSameCategory(int modelIndex) const {
    const std::string model = RHArray(getWorkerModels()).getDictionaryExAt(modelIndex).getString("Name");
    int count = 0;
    for (const Worker* worker : roster())
        count += recordOf(worker).getString("WorkerModel") == model;
    return count;
}

// Looks through the factory's roster, while isUserIDWorkerAtShop looks through the friends' pool.
bool WorkerManager::isUserIdWorkerAtFactory(const std::string& id) const {
    for (const Worker* worker : roster()) {
        if (recordOf(worker).getString("id") == id)
            return true;
    }
    return false;
}

bool WorkerManager::isUserIDWorkerAtShop(const std::string& id) const {
    for (const RHDict employee : GxForeach<GxDictionary>(Player::get()->getFriendsWorkerPool())) {
        if (employee.getString("id") == id)
            return true;
    }
    return false;
}

int WorkerManager::transformWorkerInDonuts(GxDictionary*) const {
    return kDonutsForDuplicate;
}

void WorkerManager::setWorkerClicked(Worker* worker) {
    workerClicked_ = worker;
}
