/*
 * Loads the game's tables, saves and texts, and writes saves back through the write queue. At
 * start each save is taken from the player's documents if it is intact, otherwise from the shipped
 * table; replacing one updates memory first and then queues the file. Contents are captured at the
 * call and turned into sealed XML when the queue asks for them. A SavePass groups several writes
 * and, where saving has to wait, waits once at its end. createInstance must run before get() is of
 * use.
 */
#include "storage/DiskDataManager.h"

#include "ext/StringUtils.h"
#include "files/GxDataFaults.h"
#include "files/GxFileUtils.h"
#include "files/GxPropertyListSerialization.h"
#include "files/GxSAXParser.h"
#include "files/GxWriteQueue.h"
#include "graphics/GxSpriteFrameCache.h"
#include "platform/PlatformInterface.h"
#include "storage/SaveOnDisk.h"
#include "storage/SaveSeal.h"
#include "storage/SaveSnapshot.h"

namespace {

constexpr const char* kFuelFile = "FuelData.plist";
constexpr const char* kTreasureFile = "ChestData.plist";
constexpr const char* kReportFile = "ReportData.plist";
constexpr const char* kMysteryCardFile = "MysteryCard.plist";
constexpr const char* kShippedTextsFile = "localized-messages.plist";
constexpr const char* kServerTextsFile = "server-localized-messages.plist";

// Null until createInstance has run; SavePass allows for that, other users of get() must too.
DiskDataManager* instance = nullptr;

// Counts nested passes, so only the outermost one decides about waiting.
int openPasses = 0;
bool passWaitsAtItsEnd = false;

template <class Container>
void save(Container* container, const std::string& path, bool wait) {
    // The snapshot is taken now, the XML made when the queue runs this. Changes to the container
    // in between don't reach the file.
    GxWriteQueue::Content content = [snapshot = SaveSnapshot(container), path] {
        std::optional<std::string> xml = snapshot.toXML();
        if (!xml)
            gxLogError("Cannot write '%s': its data are nested too deeply. The old file stays.", path.c_str());
        return xml ? std::optional(SaveSeal::seal(std::move(*xml))) : xml;
    };
    // Inside a pass that waits at its end, single files are only queued; otherwise each of them
    // would block in turn.
    if (wait && !passWaitsAtItsEnd)
        GxWriteQueue::get()->writeAndWait(path, std::move(content));
    else
        GxWriteQueue::get()->write(path, std::move(content));
}

/// Whether a loader would take this file: a list, or a dictionary with keys. Works on any thread.
bool isGoodSave(const std::string& xml) {
    // Notes just the first three opening tags. plist, dict, key is a good save; plist, dict with
    // nothing inside is not; plist, array passes even when empty.
    struct Opening : GxSAXDelegate {
        std::vector<std::string> elements; // "plist", the root container, its first child.

        void startElement(const std::string& name) override {
            if (elements.size() < 3)
                elements.push_back(name);
        }
        void endElement(const std::string&) override {}
        void textHandler(const std::string&) override {}
    } opening;
    GxSAXParser::parse(xml, opening);
    // Pads a short or broken file to three entries, so the indexes below exist and simply match no
    // name.
    opening.elements.resize(3);
    return opening.elements[1] == "array" || (opening.elements[1] == "dict" && opening.elements[2] == "key");
}

// A null file counts as one without texts. Entries of another kind are reported and skipped, so
// one bad entry doesn't cost the rest.
template <class Visitor>
void forEachText(const GxDictionary* file, Visitor visit) {
    if (!file)
        return;
    for (const auto& [key, object] : *file) {
        if (const auto* text = dynamic_cast<const GxString*>(object.data()))
            visit(key, StringUtils::unescape_xml(text->getText()));
        else
            GxDataFaults::report(file, key, "text");
    }
}

} // namespace

// Only the outermost pass reads the setting. Inner passes keep its choice, even if the setting
// changes meanwhile.
DiskDataManager::SavePass::SavePass() {
    if (openPasses++ == 0)
        passWaitsAtItsEnd = instance && instance->writeOnMainThread_;
    GxWriteQueue::get()->beginGroup();
}

DiskDataManager::SavePass::~SavePass() {
    GxWriteQueue::get()->endGroup();
    // With two passes open, closing the inner one goes from 2 to 1 and doesn't wait; the outer one
    // reaches 0, clears the flag and waits. The group is ended first, so the wait comes after it
    // is closed.
    if (--openPasses == 0 && std::exchange(passWaitsAtItsEnd, false))
        waitForWrites();
}

void DiskDataManager::createInstance() {
    if (instance)
        return;
    // Set before loading starts, so code called from initInstance can already use get(). A second
    // createInstance changes nothing.
    instance = new DiskDataManager;
    instance->initInstance();
}

DiskDataManager* DiskDataManager::get() {
    return instance;
}

void DiskDataManager::initInstance() {
    fuelData_.resetDict(loadFromDiskOrResources(kFuelFile));
    treasureData_.resetDict(loadFromDiskOrResources(kTreasureFile));
    reportData_.resetDict(loadFromDiskOrResources(kReportFile));
    // Has no saved copy to prefer, so it is read as a plain table.
    mysteryCardsData_.resetDict(loadTable(kMysteryCardFile));
    loadShippedStrings();
    // Runs after the shipped texts so that a server text replaces them, even if it is empty.
    updateLocalizedStrings();
}

std::string DiskDataManager::getEncryptedDocumentPath(const std::string& name) {
    return PlatformInterface::getDocumentPath(name);
}

std::string DiskDataManager::getEncryptedResourcePath(const std::string& name) {
    return PlatformInterface::getResourcePath(name);
}

// Documents are checked first, so a file there hides a shipped one of the same name.
DiskDataManager::Availability DiskDataManager::getFileAvailable(const std::string& name) {
    if (name.empty())
        return kNotAvailable;
    if (PlatformInterface::fileExists(getEncryptedDocumentPath(name)))
        return kInDocuments;
    return GxFileUtils::get()->isFileExist(name) ? kInResources : kNotAvailable;
}

// Gives an empty path when the file is in neither place.
std::string DiskDataManager::getFullPathForFile(const std::string& name) {
    switch (getFileAvailable(name)) {
    case kInDocuments:
        return getEncryptedDocumentPath(name);
    case kInResources:
        return getEncryptedResourcePath(name);
    default:
        return {};
    }
}

GxDictionary* DiskDataManager::loadTable(const std::string& name) {
    if (!GxFileUtils::get()->isFileExist(name))
        gxLogOnce("'%s' is missing", name.c_str());
    return deserializeDictFromEncryptedXML(name);
}

GxDictionary* DiskDataManager::loadFromDiskOrResources(const std::string& name) {
    const SaveOnDisk file(name);
    GxDictionary* kept = file.readDictionary();
    // The saved copy must have entries and pass its check; if either fails, the shipped table is
    // used.
    return kept && !kept->isEmpty() && file.isAsWritten() ? kept : loadTable(name);
}

// Null when the file doesn't exist, which forEachText accepts.
GxDictionary* DiskDataManager::createWithContentsOfEncryptedFile(const std::string& path) {
    return GxFileUtils::get()->isFileExist(path) ? GxPropertyListSerialization::readDictionary(path) : nullptr;
}

GxDictionary* DiskDataManager::deserializeDictFromEncryptedXML(const std::string& path, const std::string&) {
    return GxPropertyListSerialization::deserializeDictFromXML(path);
}

GxArray* DiskDataManager::deserializeArrayFromEncryptedXML(const std::string& path) {
    return GxPropertyListSerialization::deserializeArrayFromXML(path);
}

// Doesn't look at the main file: call it once that has turned out unusable. No value means there
// is no backup either.
std::optional<std::string> DiskDataManager::backupInsteadOf(const std::string& name) {
    std::string path = getEncryptedDocumentPath(name + kBackupSuffix);
    if (!PlatformInterface::fileExists(path))
        return std::nullopt;
    gxLogOnce("'%s' is missing or damaged: reading its backup", name.c_str());
    return path;
}

// An empty dictionary is refused, while loadArrayOrBackup takes an empty list; isGoodSave draws
// the same line for backups.
GxDictionary* DiskDataManager::loadDictionaryOrBackup(const std::string& name) {
    return SaveOnDisk::loadBetter(name, [](const RHDict& save) { return save.count() > 0; });
}

GxArray* DiskDataManager::loadArrayOrBackup(const std::string& name) {
    return SaveOnDisk::loadBetter(name, [](const GxArray*) { return true; });
}

void DiskDataManager::serializeToEncryptedXML(GxDictionary* dictionary, const std::string& path) const {
    save(dictionary, path, writeOnMainThread_);
}

void DiskDataManager::serializeToEncryptedXML(GxArray* array, const std::string& path) const {
    save(array, path, writeOnMainThread_);
}

// The file is read when the queue runs the job, not at the call, so the backup gets the bytes on
// disk at that moment.
void DiskDataManager::makeBackup(const std::string& name) {
    const std::string path = getEncryptedDocumentPath(name);
    GxWriteQueue::get()->write(path + kBackupSuffix, [path] {
        std::optional<std::string> bytes = GxFileUtils::get()->readFile(path);
        // A file whose seal isn't whole may become the backup only while no whole backup exists,
        // so it can't push out a better one.
        const bool isAsGood =
            bytes && (SaveSeal::stateOf(*bytes) == SaveSeal::kWhole || !SaveOnDisk::hasWholeBackup(path));
        return isAsGood && isGoodSave(*bytes) ? bytes : std::nullopt;
    });
}

void DiskDataManager::waitForWrites() {
    GxWriteQueue::get()->waitForAll();
}

void DiskDataManager::replaceFuelData(GxDictionary* dictionary) {
    replaceData(fuelData_, dictionary, kFuelFile);
}

void DiskDataManager::replaceTreasureData(GxDictionary* dictionary) {
    replaceData(treasureData_, dictionary, kTreasureFile);
}

void DiskDataManager::replaceReportData(GxDictionary* dictionary) {
    replaceData(reportData_, dictionary, kReportFile);
}

// Null leaves both memory and file as they were. Otherwise the file goes to the documents folder,
// where initInstance looks first at the next start.
void DiskDataManager::replaceData(RHDict& data, GxDictionary* dictionary, const char* fileName) const {
    if (!dictionary)
        return;
    data.resetDict(dictionary);
    serializeToEncryptedXML(dictionary, getEncryptedDocumentPath(fileName));
}

void DiskDataManager::addSpriteFramesWithEncryptedFile(const std::string& plist) {
    GxSpriteFrameCache::get()->addSpriteFramesWithFile(plist);
}

void DiskDataManager::addSpriteFramesWithEncryptedFile(const std::string& plist, const std::string& texture) {
    GxSpriteFrameCache::get()->addSpriteFramesWithFile(plist, texture);
}

// A missing text comes back as its own key, so callers always get something to show and can't tell
// the difference.
std::string DiskDataManager::getLocalizedString(const std::string& key) const {
    if (const auto found = localizedStrings_.find(key); found != localizedStrings_.end())
        return found->second;
    gxLog("%s : Missed localization for key '%s'", __func__, key.c_str());
    return key;
}

void DiskDataManager::loadShippedStrings() {
    // Search order decides: with "Hallo" in the first folder and "Hello" in the second, "Hallo"
    // stays. The file name is appended directly, so each folder must end with its separator.
    for (const std::string& folder : GxFileUtils::get()->getSearchPaths()) {
        if (folder.empty())
            continue;
        const std::string path = getEncryptedResourcePath(folder + kShippedTextsFile);
        forEachText(createWithContentsOfEncryptedFile(path), [this](const std::string& key, std::string text) {
            // The player's language comes first; English only fills its gaps.
            if (std::string& known = localizedStrings_[key]; known.empty())
                known = std::move(text);
        });
    }
    if (localizedStrings_.empty())
        gxLogOnce("'%s' is missing or holds no texts", kShippedTextsFile);
}

// May run again when new server texts arrive. Keys that the new file lacks keep the text they had.
void DiskDataManager::updateLocalizedStrings() {
    forEachText(createWithContentsOfEncryptedFile(getEncryptedDocumentPath(kServerTextsFile)),
                [this](const std::string& key, std::string text) { localizedStrings_[key] = std::move(text); });
}
