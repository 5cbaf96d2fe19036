/*
 * Fetches the online data and feeds it into the event pool, as a chain in which each download
 * starts the next step when it is complete. Texts come first, then the list of versions, and the
 * events and offers are fetched only if that list shows a difference from what is here. Arrived
 * files are read back from the encrypted documents on disk, not passed along by the download.
 * Reports are loaded independently of the events.
 */
#include "events/EventManager.h"

#include "ext/GxForeach.h"
#include "platform/PlatformInterface.h"
#include "player/Player.h"
#include "services/GameManager.h"
#include "storage/DiskDataManager.h"
#include "storage/RemoteAssetsManager.h"
#include "storage/RemoteLanguageManager.h"

#include <algorithm>

namespace {

constexpr const char* kTextsFile = "server-localized-messages.plist";
constexpr const char* kVersionsFile = "CheckUpdate.plist";
constexpr const char* kEventsFile = "OnlineEvent.plist";
constexpr const char* kOffersFile = "ExtraCustomOfferEvent.plist";
constexpr const char* kReportsFile = "ReportDataOnline.plist";

using Step = void (EventManager::*)();

// The step runs on the EventManager that exists on arrival, not on one remembered from the start.
// Without a failure step, a failed download only leaves its log lines. Both names are kept as bare
// pointers, so they must outlive the download, as literals do.
void download(const char* file, const char* stepName, Step onArrival, Step onFailure = nullptr) {
    RemoteAssetsManager::get()->cacheDictionary(file, [=](bool arrived) {
        gxLog("%s complete", file);
        if (const Step step = arrived ? onArrival : onFailure)
            (EventManager::get()->*step)();
        gxLog("%s complete", stepName);
    });
}

RHDict readDownloaded(const char* file) {
    return DiskDataManager::deserializeDictFromEncryptedXML(DiskDataManager::getEncryptedDocumentPath(file));
}

} // namespace

void EventManager::initOnlineEvent() {
    gxLog("initOnlineEvent - begin");
    gxLog("initOnlineEvent - cacheDictionary(%s)", kTextsFile);
    RemoteLanguageManager::get()->cacheDictionary(kTextsFile, [](bool arrived) {
        gxLog("%s complete", kTextsFile);
        // Only the update of the texts depends on their arrival; events and reports are requested
        // in either case.
        if (arrived)
            DiskDataManager::get()->updateLocalizedStrings();
        get()->checkDownloadOnlineEvent();
        download(kReportsFile, "onLoadReportComplete", &EventManager::onLoadReportComplete);
    });
}

void EventManager::checkDownloadOnlineEvent() {
    // If the versions can't be fetched, nothing can be compared and everything is downloaded.
    download(kVersionsFile, "onLoadCheckUpdate", &EventManager::onLoadCheckUpdate, &EventManager::downloadOnlineEvent);
}

void EventManager::downloadOnlineEvent() {
    download(kEventsFile, "onLoadOnlineComplete", &EventManager::onLoadOnlineComplete);
    download(kOffersFile, "onLoadExtraComplete", &EventManager::onLoadExtraComplete);
}

// Ends in one of three ways: the pool is up to date and nothing happens, the file on disk is up to
// date and is read again, or the events are downloaded anew.
void EventManager::onLoadCheckUpdate() {
    if (!PlatformInterface::fileExists(DiskDataManager::getEncryptedDocumentPath(kVersionsFile)))
        return downloadOnlineEvent();
    const RHDict versions = readDownloaded(kVersionsFile);
    // Tests a source of events against the list: each listed event must exist there with at least
    // the listed version. With version 3 listed, 2 or a missing event fails and 4 passes. An empty
    // list passes.
    const auto areAllIn = [&](auto findEvent) {
        const std::vector<std::string> identifiers = versions.getAllKeys();
        return std::all_of(identifiers.begin(), identifiers.end(), [&](const std::string& identifier) {
            const RHDict event = findEvent(identifier);
            return !event.isNull() && event.getDouble("version") >= versions.getDouble(identifier);
        });
    };
    if (areAllIn([this](const std::string& identifier) { return getEventForIdentifier(identifier); }))
        return;
    // One that isn't for this player yet is missing in the pool, but not in the file. One that is only there was
    // removed.
    const RHDict downloaded = readDownloaded(kEventsFile);
    // The count reveals removed events: with 5 in the file and 4 listed, all 4 may be current and
    // the file is still out of date.
    if (downloaded.count() != versions.count() ||
        !areAllIn([&](const std::string& identifier) { return downloaded.getObject<GxDictionary>(identifier); }))
        return downloadOnlineEvent();
    onLoadOnlineComplete();
    // The version list is compared with the events only, so the offers are fetched even when the
    // event file is reused.
    download(kOffersFile, "onLoadExtraComplete", &EventManager::onLoadExtraComplete);
}

void EventManager::onLoadOnlineComplete() {
    if (!Player::get()->isStartUpComplete())
        return; // Another game is being loaded. Its first check fetches them again.
    // Before the login nobody knows whether an event's time has come.
    const bool isTimeKnown = GameManager::get()->getCurrentUser();
    const RHDict events = readDownloaded(kEventsFile);
    for (const std::string& identifier : events.getAllKeys()) {
        const RHDict event = events.getDictionary(identifier);
        // An event with a start date is left out until the login; those without one enter the pool
        // at once.
        if (event.count() == 0 || (event.hasObject("startDate") && !isTimeKnown))
            continue;
        // The name is only the key in the file, so it is written into the event before the pool
        // gets it.
        event.setString(kIdentifierKey, identifier);
        if (!event.hasObject("version"))
            event.setInt("version", 0); // Only letters have none.
        addCustomEventToPool(event);
    }
    checkIfNeedToEraseSomeOutDatedEvent();
}

void EventManager::onLoadExtraComplete() {
    const RHDict offers = readDownloaded(kOffersFile);
    // Once set, the flag stays: a later file without offers doesn't clear it.
    hasExtraCustomOffer_ |= offers.count() > 0;
    initCustomOfferData(offers);
}

void EventManager::onLoadReportComplete() {
    const RHDict reports = readDownloaded(kReportsFile);
    // An empty or unreadable result keeps the report data already in use.
    if (reports.count() == 0)
        return;
    DiskDataManager::get()->replaceReportData(reports);
    addImagesFromSpriteArray(reports.getArray("sprite"));
}
