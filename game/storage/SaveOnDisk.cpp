#include "storage/SaveOnDisk.h"

#include "files/GxFileUtils.h"
#include "files/GxPropertyListSerialization.h"
#include "storage/DiskDataManager.h"
#include "storage/SaveSeal.h"

SaveOnDisk::SaveOnDisk(const std::string& name)
    : name_(name), path_(DiskDataManager::getEncryptedDocumentPath(name)),
      content_(GxFileUtils::get()->readFile(path_)) {}

GxDictionary* SaveOnDisk::readDictionary() const {
    return content_ ? GxPropertyListSerialization::readDictionary(path_, *content_) : nullptr;
}

GxArray* SaveOnDisk::readArray() const {
    return content_ ? GxPropertyListSerialization::readArray(path_, *content_) : nullptr;
}

bool SaveOnDisk::isAsWritten() const {
    const SaveSeal::State seal = content_ ? SaveSeal::stateOf(*content_) : SaveSeal::kWhole;
    // A file of an older version has no seal, and neither has its backup.
    if (seal == SaveSeal::kWhole || (seal == SaveSeal::kNone && !hasWholeBackup(path_)))
        return true;
    gxLogOnce("'%s' is damaged: it isn't as the game wrote it", name_.c_str());
    return false;
}

bool SaveOnDisk::isWorseThanBackup() const {
    return !isAsWritten() && hasWholeBackup(path_);
}

bool SaveOnDisk::hasWholeBackup(const std::string& path) {
    const std::optional<std::string> backup = GxFileUtils::get()->readFile(path + DiskDataManager::kBackupSuffix);
    return backup && SaveSeal::stateOf(*backup) == SaveSeal::kWhole;
}
