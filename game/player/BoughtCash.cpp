#include "player/BoughtCash.h"

#include "base/GxNumbers.h"
#include "ext/RHDict.h"
#include "player/Installation.h"
#include "player/Player.h"
#include "player/SaveFileNames.h"
#include "storage/DiskDataManager.h"

namespace {

/// Stands before an installation's id, so that the file's other entries aren't taken for one.
constexpr std::string_view kDevicePrefix = "device ";

} // namespace

void BoughtCash::add(int amount) {
    if (amount <= 0)
        return;
    const RHDict total = DiskDataManager::loadDictionaryOrBackup(SaveFile::kBoughtCash);
    const std::string device = std::string(kDevicePrefix) + getInstallationId();
    total.setInt(device, gxSaturatedSum(total.getInt(device), amount));
    Player::get()->saveDictionary(total, SaveFile::kBoughtCash);
}

int BoughtCash::bring(const RHDict& from, const RHDict& to) {
    int cash = 0;
    for (const std::string& device : from.getAllKeys()) {
        const int missing = gxSaturatedDifference(from.getInt(device), to.getInt(device));
        if (device.rfind(kDevicePrefix, 0) != 0 || missing <= 0)
            continue;
        cash = gxSaturatedSum(cash, missing);
        to.setInt(device, from.getInt(device));
    }
    return cash;
}
