/*
 * Counts bought cash in memory until `save()` moves it into a ledger file. Until then
 * `forgetUnsaved()` can still drop it. `bring` compares two such ledgers and evens out the second.
 */
#include "player/BoughtCash.h"

#include "base/GxNumbers.h"
#include "base/GxText.h"
#include "ext/RHDict.h"
#include "platform/PlatformInterface.h"
#include "player/Player.h"
#include "player/SaveFileNames.h"
#include "storage/DiskDataManager.h"

#include <algorithm>
#include <utility>

namespace {

/// So that the file's other entries aren't taken for cash. Older versions have one sum for each device.
constexpr std::string_view kPrefix = "device ";

int unsaved = 0;

} // namespace

void BoughtCash::add(int amount) {
    unsaved = gxSaturatedSum(unsaved, std::max(amount, 0));
}

void BoughtCash::forgetUnsaved() {
    unsaved = 0;
}

void BoughtCash::save() {
    if (unsaved == 0)
        return;
    const RHDict bought = DiskDataManager::loadDictionaryOrBackup(SaveFile::kBoughtCash);
    const std::string moment = std::string(kPrefix) + gxFormat("%.0f", PlatformInterface::getCurrentTime() * 1000);
    // Two saves within one millisecond share a key, so their sums are added.
    bought.setInt(moment, gxSaturatedSum(bought.getInt(moment), std::exchange(unsaved, 0)));
    Player::get()->saveDictionary(bought, SaveFile::kBoughtCash);
}

int BoughtCash::bring(const RHDict& from, const RHDict& to) {
    int cash = 0;
    for (const std::string& key : from.getAllKeys()) {
        // With 300 in `from` and 100 in `to`, 200 is missing. `to` then rises to 300, so a second
        // call brings nothing.
        const int missing = gxSaturatedDifference(from.getInt(key), to.getInt(key));
        if (key.rfind(kPrefix, 0) != 0 || missing <= 0)
            continue;
        cash = gxSaturatedSum(cash, missing);
        to.setInt(key, from.getInt(key));
    }
    return cash;
}
