#include "player/BoughtCash.h"

#include "S3/GxS3Utils.h"
#include "base/GxNumbers.h"
#include "ext/RHDict.h"
#include "player/Installation.h"
#include "player/Player.h"
#include "player/SaveFileNames.h"
#include "services/QVManager.h"
#include "storage/DiskDataManager.h"

namespace {

/// So that the file's other entries aren't taken for a device's.
constexpr std::string_view kDevicePrefix = "device ";

/// A phone that got another's files has its installation id, too. Only a digest goes to the cloud, where others can
/// read it: the device's own id opens its player's profile.
std::string keyOfThisDevice() {
    return std::string(kDevicePrefix) + GxS3Utils::MD5(QVManager::get()->getDeviceId() + getInstallationId());
}

} // namespace

void BoughtCash::add(int amount) {
    if (amount <= 0)
        return;
    const RHDict total = DiskDataManager::loadDictionaryOrBackup(SaveFile::kBoughtCash);
    const std::string device = keyOfThisDevice();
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
