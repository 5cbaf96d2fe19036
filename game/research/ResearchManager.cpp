/*
 * Picks the table of research items, carries the player's progress into it, and saves and loads
 * that progress. An item's state is kept in the table itself under "hasStarted", so the table is
 * part of every snapshot that describeProgress makes. restoreProgress takes such a snapshot back,
 * both from a save file and when a download replaces the table during play. The new table must be
 * set before that call, because levels are clamped to it and items are matched against it. A
 * matching item keeps its state; a paid research that no longer matches is granted at once.
 */
#include "research/ResearchManager.h"

#include "base/GxString.h"
#include "base/GxText.h"
#include "ext/GxForeach.h"
#include "ext/GxThreadExecutor.h"
#include "ext/RHArray.h"
#include "ext/RHDict.h"
#include "platform/PlatformInterface.h"
#include "player/SaveFileNames.h"
#include "storage/DiskDataManager.h"
#include "storage/RemoteAssetsManager.h"
#include "storage/RemoteLanguageManager.h"
#include "storage/SaveOnDisk.h"
#include "storage/SharedManager.h"

#include <algorithm>
#include <map>

namespace {

constexpr const char* kShippedData = "ResearchData.plist";
constexpr const char* kDownloadedData = "Extra_ResearchData.plist";
constexpr const char* kGrantsKey = "searchConsequence";
constexpr float kSecondsBetweenChecks = 1;

/// What is saved of the running research.
const std::vector<std::string> kRunningKeys = {"startDate",     "finishDate", "hasStarted",
                                               "displayString", "itemIndex",  "time"};

/// In the precision of the other, or 1.8 would be above 1.8.
bool isForLaterThanThisGame(const RHDict& download) {
    // With the game at 1.8, a table marked 1.8 is refused and one marked 1.9 is accepted.
    return static_cast<float>(download.getDouble("version")) > PlatformInterface::appVersion();
}

/// What is researched is saved within the table. In a shorter one it would be lost.
bool reachesLevelsOf(const RHDict& progress, const RHDict& download) {
    for (const char* category :
         {ResearchManager::kCarResearch, ResearchManager::kFactoryResearch, ResearchManager::kShopResearch}) {
        const int level = progress.getInt(gxFormat("cur%sLevel", category));
        // Levels count from 0. A player at level 4 needs a fifth list with at least one item in
        // it; a table with four lists is refused, and the log calls it level 5.
        if (RHArray(download.getArrayEx(category).getArrayAt(level)).count() > 0)
            continue;
        gxLogOnce("'%s' is ignored: its list '%s' ends before level %d, which the player has reached", kDownloadedData,
                  category, level + 1);
        return false;
    }
    return true;
}

GxDictionary* chooseData(const RHDict& progress) {
    const std::string downloadPath = DiskDataManager::getFullPathForFile(kDownloadedData);
    if (!downloadPath.empty()) {
        const RHDict download = DiskDataManager::deserializeDictFromEncryptedXML(downloadPath);
        const RHDict lastUsed = progress.getDictionary("allResearchData");
        // The download on disk comes first. If it is too short for the player, the table used last
        // may stay, provided that both are for a later version. After an update of the game to
        // 1.9, tables marked 1.9 fail this test and the shipped one takes over.
        if (isForLaterThanThisGame(download) && reachesLevelsOf(progress, download))
            return download;
        if (isForLaterThanThisGame(download) && isForLaterThanThisGame(lastUsed) && reachesLevelsOf(progress, lastUsed))
            return lastUsed;
    }
    return DiskDataManager::loadTable(kShippedData);
}

bool holdsProgress(const RHDict& save) {
    return save.hasObject("technologyTree") || save.getInt("isResearchActive") != 0;
}

/// The technologies with their values.
std::map<std::string, std::string> grantsOf(const RHDict& item) {
    // A map compares equal whatever the order of the grants in the table. If a technology is
    // listed twice, the last value counts.
    std::map<std::string, std::string> grants;
    for (const RHDict grant : GxForeach<GxDictionary>(item.getArray(kGrantsKey)))
        grants[grant.getString("researchTrigger")] = grant.getString("triggerValue");
    return grants;
}

/// Of two that stand in the same place. A correction changes the title or what it grants, another season both.
bool isSameResearch(const RHDict& item, const RHDict& other) {
    return !item.isNull() && !other.isNull() &&
           (item.getString("title") == other.getString("title") || grantsOf(item) == grantsOf(other));
}

/// What has moved, or is published again, isn't paid again.
bool isOwned(const RHDict& item, const RHDict& technologies) {
    const std::map<std::string, std::string> grants = grantsOf(item);
    // all_of is true for an empty range, so without the first test an item that grants nothing
    // would count as owned. Value and title must both match, as another research may have granted
    // the same technology.
    return !grants.empty() && std::all_of(grants.begin(), grants.end(), [&](const auto& grant) {
        const RHDict owned = technologies.getDictionaryEx(grant.first);
        return owned.getString("value") == grant.second && owned.getString("name") == item.getString("title");
    });
}

void restoreItemStates(const RHArray& levels, const RHArray& savedLevels) {
    for (int level = 0; level < levels.count(); ++level) {
        const RHArray items = levels.getArrayAt(level);
        const RHArray savedItems = savedLevels.getArrayAt(level);
        for (int index = 0; index < items.count(); ++index) {
            const RHDict item = items.getDictionaryExAt(index);
            // Level and index must agree as well as the research. An item that has moved gets
            // nothing here; restoreRunningResearch finds it later by its grants.
            if (const RHDict saved = savedItems.getDictionaryAt(index); isSameResearch(item, saved))
                item.copyKeysFromDict({"hasStarted"}, saved);
        }
    }
}

void adoptDownloadedData(bool arrived) {
    if (!arrived)
        return;
    const RHDict download =
        DiskDataManager::deserializeDictFromEncryptedXML(DiskDataManager::getEncryptedDocumentPath(kDownloadedData));
    gxLog("EXTRA RESEARCHDATA WAS SAVED TO DISK");
    // initData reads the file again and makes its own choice, so the version test further down
    // only decides what is logged.
    if (download.hasObject("version"))
        ResearchManager::get()->initData();
    if (isForLaterThanThisGame(download))
        gxLog("ALL RESEARCH DATA WAS UPDATED");
    else
        gxLogOnce("'%s' is ignored: its version must be above %g, the game's own", kDownloadedData,
                  PlatformInterface::appVersion());
}

} // namespace

ResearchManager* ResearchManager::get() {
    return SharedManager<ResearchManager>::get();
}

ResearchManager* ResearchManager::create() {
    return gxCreate<ResearchManager>();
}

void ResearchManager::cleanupOnExit() {
    SharedManager<ResearchManager>::release();
}

bool ResearchManager::init() {
    initData();
    initGameValueBeforeModification();
    initTechDatabase();
    schedule(&ResearchManager::checkCurrentResearchStatus, kSecondsBetweenChecks);
    checkIfResearchDataAreAvailableOnServer();
    return true;
}

void ResearchManager::initData() {
    // The snapshot must be taken before the table is replaced, since the item states are in the
    // old one. On the first call there is no table yet, and nothing is restored.
    const RHDict progress = allResearchData_ ? describeProgress() : nullptr;
    setAllResearchData(chooseData(progress));
    if (!progress.isNull())
        restoreProgress(progress);
}

void ResearchManager::checkIfResearchDataAreAvailableOnServer() {
    // The lambda holds no pointer to this manager but asks get() when it runs.
    GxThreadExecutor::get()->runOnMainThread([] { get()->loadExtraResearchData(); });
}

void ResearchManager::loadExtraResearchData() {
    RemoteLanguageManager::get()->cacheDictionary("server-localized-messages.plist", [](bool textsArrived) {
        if (textsArrived)
            DiskDataManager::get()->updateLocalizedStrings();
        // Requested after the texts have been handled, and also when they haven't arrived.
        RemoteAssetsManager::get()->cacheDictionary(kDownloadedData, adoptDownloadedData);
    });
}

void ResearchManager::saveData() {
    if (RHDict(allResearchData_).count() > 0) // Without its table the progress is unknown, and the file has it.
        DiskDataManager::saveDocument(describeProgress(), SaveFile::kResearch);
}

void ResearchManager::loadData() {
    DiskDataManager::convertIfNeeded(SaveFile::kResearch);
    const RHDict saved = SaveOnDisk::loadBetter(SaveFile::kResearch, holdsProgress);
    // A save from the cloud may be behind the game that it replaces.
    setAllResearchData(chooseData(saved));
    initGameValueBeforeModification();
    restoreProgress(saved);
}

GxDictionary* ResearchManager::describeProgress() const {
    const RHDict progress = RHDict::create();
    for (const Category& category : categories_)
        progress.setInt("cur" + category.name + "Level", category.level);
    for (const Category& category : categories_)
        progress.setInt("cur" + category.name + "Index", category.lastStarted);
    progress.setInt("isResearchActive", researchActive_);
    // This is the whole table, not just the states. chooseData may return to it, and
    // restoreRunningResearch looks up in it what the player paid for.
    progress.setDictionary("allResearchData", allResearchData_);
    progress.setDictionary("technologyTree", technologyTree_);
    if (researchActive_ && currentResearch_) {
        const RHDict running = RHDict::create();
        // These few keys are enough, because "displayString" and "itemIndex" lead back to the item
        // in the table.
        running.copyKeysFromDict(kRunningKeys, currentResearch_);
        progress.setDictionary("currentResearch", running);
        if (!currentResearchCategory_.empty())
            progress.setString("currentResearchCategory", currentResearchCategory_);
    }
    return progress;
}

void ResearchManager::restoreProgress(const RHDict& saved) {
    technologyTree_ = saved.getDictionary("technologyTree");
    for (Category& category : categories_) {
        const RHArray levels = levelsOf(category.name);
        // A saved level 7 becomes 4 in a table of five levels. The inner max keeps the upper bound
        // at 0 for an empty table, as std::clamp requires a range that isn't reversed.
        category.level = std::clamp(saved.getInt("cur" + category.name + "Level"), 0, std::max(levels.count() - 1, 0));
        category.lastStarted = saved.getInt("cur" + category.name + "Index");
        restoreItemStates(levels, saved.getDictionaryEx("allResearchData").getArray(category.name));
    }
    // The order matters from here. The running research is compared with the levels set above,
    // renewGrants reads the states that it corrects, and the game values are then applied from the
    // renewed tree.
    restoreRunningResearch(saved);
    renewGrants();
    applyGameModificationFromTechTree();
    for (const char* category : {kFactoryResearch, kCarResearch, kShopResearch})
        checkIfLevelStringIsComplete(category);
}

void ResearchManager::restoreRunningResearch(const RHDict& saved) {
    const RHDict running = saved.getDictionary("currentResearch");
    const std::string category = running.getString("displayString");
    const int level = saved.getInt("cur" + category + "Level");
    const RHArray levels = saved.getDictionaryEx("allResearchData").getArray(category);
    // The item as the saved table had it, at the saved level. Below, "item" is what stands at that
    // index in the present table.
    const RHDict paid = RHArray(levels.getArrayAt(level)).getDictionaryAt(running.getInt("itemIndex"));
    const bool wasActive = saved.getBool("isResearchActive");
    const RHDict item = findItem(running);

    // A level that was clamped from 7 to 4 fails here even if the titles agree, and the research
    // is then granted instead of continued.
    researchActive_ = wasActive && level == getLevelIndexForString(category) && isSameResearch(item, paid);
    currentResearch_ = researchActive_ ? item.data() : nullptr;
    currentResearchCategory_ = saved.getString("currentResearchCategory");
    if (researchActive_) {
        item.copyKeysFromDict(kRunningKeys, running);
        item.copyKeysFromDict({kGrantsKey}, paid); // It brings what was promised.
    } else if (wasActive && !paid.isNull()) {      // The makers have removed it.
        grantResearch(paid);
    }
    for (const RHDict& other : allItems()) {
        // This also marks items that have moved to another place. If nothing runs any more, an
        // item left as started goes back to not started, or it would wait for an end that never
        // comes.
        if (isOwned(other, technologyTree_))
            other.setInt("hasStarted", kCompleted);
        else if (!researchActive_ && other.getInt("hasStarted") == kStarted)
            other.setInt("hasStarted", kNotStarted);
    }
}

void ResearchManager::renewGrants() {
    // The grants are gathered apart from the tree, so that each technology is compared once, with
    // the last completed item that grants it. If a correction raises a value from 5 to 6 under the
    // same title, the tree gets 6.
    const RHDict grants = RHDict::create();
    for (const RHDict& item : allItems()) {
        if (item.getInt("hasStarted") == kCompleted)
            addTech(item, grants);
    }
    for (const std::string& technology : grants.getAllKeys()) {
        const RHDict grant = grants.getDictionary(technology);
        const RHDict owned = technologyTree_->get<GxDictionary>(technology);
        if (owned.isNull() || owned.getString("name") == grant.getString("name"))
            technologyTree_->setObject(technology, grant.data());
    }
}

GxArray* ResearchManager::levelsOf(const std::string& category) const {
    return RHDict(allResearchData_).getArray(category);
}

GxArray* ResearchManager::currentItemsOf(const std::string& category) const {
    auto* items = levelsOf(category)->at<GxArray>(getLevelIndexForString(category));
    // A level without a list gives an empty array, so callers can look up an index without a null
    // test.
    return items ? items : GxArray::create();
}

std::vector<RHDict> ResearchManager::allItems() const {
    std::vector<RHDict> all;
    for (const Category& category : categories_) {
        for (GxObject* level : *levelsOf(category.name)) {
            const RHArray items = dynamic_cast<GxArray*>(level);
            // These are handles to the table's own dictionaries; restoreRunningResearch relies on
            // that when it writes states through them.
            for (int index = 0; index < items.count(); ++index)
                all.push_back(items.getDictionaryExAt(index));
        }
    }
    return all;
}

RHDict ResearchManager::findItem(const RHDict& research) const {
    // Only the category's current level is searched, so the level must be set before this is
    // asked.
    return currentItemsOf(research.getString("displayString"))->at<GxDictionary>(research.getInt("itemIndex"));
}

bool ResearchManager::isOnOffer(const RHDict& research) const {
    const RHDict item = findItem(research);
    // Grants are compared and not titles, so an item whose title alone was corrected is still on
    // offer.
    return !item.isNull() && grantsOf(item) == grantsOf(research);
}
