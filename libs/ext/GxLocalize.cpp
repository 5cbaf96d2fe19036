/*
 * Looks up translated texts, falling back to the key while there is no DiskDataManager, and builds
 * the keys of translated twins.
 */
#include "ext/GxLocalize.h"

#include "ext/StringUtils.h"
#include "storage/DiskDataManager.h"

std::string GxLocalize(std::string_view key) {
    const DiskDataManager* disk = DiskDataManager::get();
    return disk ? disk->getLocalizedString(std::string(key)) : std::string(key);
}

std::string GxLocalizedKey(std::string_view key) {
    std::string twin = "localized" + StringUtils::getFirstUpperLetter(key);
    // On an empty key substr(1) would throw std::out_of_range, so it is not called then.
    return key.empty() ? twin : twin.append(key.substr(1));
}
