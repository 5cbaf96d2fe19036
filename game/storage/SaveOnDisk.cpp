/*
 * Loads a save or, if that is damaged, unreadable or of no use, its backup. The constructor reads
 * the file into memory, and both the seal check and the parsing work on those bytes. loadBetter()
 * goes through loadEither(), which also copies a chosen backup over the save.
 */
#include "storage/SaveOnDisk.h"

#include "files/GxFileUtils.h"
#include "files/GxPropertyListSerialization.h"
#include "platform/PlatformInterface.h"
#include "storage/DiskDataManager.h"
#include "storage/SaveSeal.h"

namespace {

template <class Container, class Test>
Container* loadEither(const std::string& name, Container* (SaveOnDisk::*read)() const, Test isUseful) {
    const SaveOnDisk file(name);
    Container* saved = file.isWorseThanBackup() ? nullptr : (file.*read)();
    if (saved && isUseful(saved))
        return saved;
    const std::optional<std::string> path = DiskDataManager::backupInsteadOf(name);
    Container* backup = path ? (SaveOnDisk(name + DiskDataManager::kBackupSuffix).*read)() : nullptr;
    // A readable save without use still wins over a backup without use. If the save can't be read,
    // a readable backup is taken whatever isUseful() says, and an empty container is the last
    // resort.
    if (!backup || (saved && !isUseful(backup)))
        return saved ? saved : Container::create();
    // Else the next backup would be made of the useless file.
    PlatformInterface::copyFile(*path, DiskDataManager::getEncryptedDocumentPath(name));
    return backup;
}

} // namespace

// content_ is read from path_, so it has to stay declared after it.
SaveOnDisk::SaveOnDisk(const std::string& name)
    : name_(name), path_(DiskDataManager::getEncryptedDocumentPath(name)),
      content_(GxFileUtils::get()->readFile(path_)) {}

GxDictionary* SaveOnDisk::readDictionary() const {
    return content_ ? GxPropertyListSerialization::readDictionary(path_, *content_) : nullptr;
}

GxArray* SaveOnDisk::readArray() const {
    return content_ ? GxPropertyListSerialization::readArray(path_, *content_) : nullptr;
}

GxDictionary* SaveOnDisk::loadBetter(const std::string& name, bool (*isUseful)(const RHDict& save)) {
    return loadEither(name, &SaveOnDisk::readDictionary, isUseful);
}

GxArray* SaveOnDisk::loadBetter(const std::string& name, bool (*isUseful)(const GxArray* save)) {
    return loadEither(name, &SaveOnDisk::readArray, isUseful);
}

bool SaveOnDisk::isAsWritten() const {
    // A missing file counts as whole, so it isn't logged as damaged.
    const SaveSeal::State seal = content_ ? SaveSeal::stateOf(*content_) : SaveSeal::kWhole;
    // A file of an older version has no seal, and neither has its backup.
    if (seal == SaveSeal::kWhole || (seal == SaveSeal::kNone && !hasWholeBackup(path_)))
        return true;
    gxLogOnce("'%s' is damaged: it isn't as the game wrote it", name_.c_str());
    return false;
}

bool SaveOnDisk::isWorseThanBackup() const {
    // The backup matters only for a suspicious file. A damaged save without a whole backup is
    // still read.
    return !isAsWritten() && hasWholeBackup(path_);
}

// A backup that is missing or has no seal doesn't count as whole.
bool SaveOnDisk::hasWholeBackup(const std::string& path) {
    const std::optional<std::string> backup = GxFileUtils::get()->readFile(path + DiskDataManager::kBackupSuffix);
    return backup && SaveSeal::stateOf(*backup) == SaveSeal::kWhole;
}
