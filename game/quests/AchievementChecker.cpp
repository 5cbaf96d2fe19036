/*
 * Keeps a predicate for each achievement to be watched and a set of those already posted, which is
 * mirrored in an encrypted file. The file has to be loaded before predicates are registered,
 * because registration skips what the set holds and loading removes no predicate.
 */
#include "quests/AchievementChecker.h"

#include "platform/PlatformInterface.h"
#include "storage/DiskDataManager.h"

namespace {

std::string filePath() {
    return DiskDataManager::getEncryptedDocumentPath("completed_ach.dat");
}

} // namespace

void AchievementChecker::registerSaveDataAchievement(const std::string& identifier, Predicate predicate) {
    if (!posted_.count(identifier))
        predicates_[identifier] = std::move(predicate);
}

bool AchievementChecker::checkAchievementCompleted(const std::string& identifier) const {
    const auto entry = predicates_.find(identifier);
    // An unknown identifier and an empty predicate both count as not completed; calling an empty
    // std::function would throw.
    return entry != predicates_.end() && entry->second && entry->second(identifier);
}

void AchievementChecker::savePostedAchievement(const std::string& identifier) {
    posted_.insert(identifier);
    // The whole set is written each time, so the file needs no merging.
    const RHDict file = RHDict::create();
    for (const std::string& posted : posted_)
        file.setBool(posted, true);
    DiskDataManager::get()->serializeToEncryptedXML(file.data(), filePath());
}

void AchievementChecker::loadCompletedAchievements() {
    if (!PlatformInterface::fileExists(filePath()))
        return;
    // Only the keys count; the stored values are ignored.
    for (const auto& [identifier, value] : *DiskDataManager::deserializeDictFromEncryptedXML(filePath()))
        posted_.insert(identifier);
}
