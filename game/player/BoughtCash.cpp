#include "player/BoughtCash.h"

#include "base/GxNumbers.h"
#include "base/GxText.h"
#include "ext/RHDict.h"
#include "platform/PlatformInterface.h"
#include "player/Player.h"
#include "player/SaveFileNames.h"
#include "storage/DiskDataManager.h"

namespace {

/// So that the file's other entries aren't taken for cash. Older versions have one sum for each device.
constexpr std::string_view kPrefix = "device ";

} // namespace

void BoughtCash::add(int amount) {
    if (amount <= 0)
        return;
    const RHDict bought = DiskDataManager::loadDictionaryOrBackup(SaveFile::kBoughtCash);
    const std::string moment = std::string(kPrefix) + gxFormat("%.0f", PlatformInterface::getCurrentTime() * 1000);
    bought.setInt(moment, gxSaturatedSum(bought.getInt(moment), amount));
    Player::get()->saveDictionary(bought, SaveFile::kBoughtCash);
}

int BoughtCash::bring(const RHDict& from, const RHDict& to) {
    int cash = 0;
    for (const std::string& key : from.getAllKeys()) {
        const int missing = gxSaturatedDifference(from.getInt(key), to.getInt(key));
        if (key.rfind(kPrefix, 0) != 0 || missing <= 0)
            continue;
        cash = gxSaturatedSum(cash, missing);
        to.setInt(key, from.getInt(key));
    }
    return cash;
}
