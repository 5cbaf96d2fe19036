/*
 * Draws loot by laying the chances of the fitting entries end to end and taking the first whose
 * running sum exceeds one roll.
 */
#include "campaigns/CampaignManager.h"

#include "base/GxRandom.h"
#include "events/EventManager.h"
#include "ext/GxForeach.h"
#include "ext/RHDict.h"
#include "ext/StringUtils.h"

#include <algorithm>

GxDictionary* CampaignManager::getRandomLootFromArray(GxArray* loots, int carIndex) {
    // With chances of 30 and 50, a roll of 29 gives the first entry, 30 the second, and 80 or more
    // null.
    const auto roll = static_cast<float>(gxRandomBelow(1000) / 10);
    float sum = 0;
    for (const RHDict loot : GxForeach<GxDictionary>(loots)) {
        const bool fitsModel = !loot.hasObject("carIndex") || isCarIndex(carIndex, loot.getString("carIndex"));
        // A skipped entry adds nothing to the sum, so its share goes to the null result.
        if (!fitsModel || !EventManager::get()->isDataForCurrentUser(loot))
            continue;
        double weight = loot.getDouble("probability");
        // The chance moves with the campaign's progress: from 10 to 30 it is 20 at half time.
        if (loot.hasObject("endProbability") && isCampaignStarted())
            weight += (loot.getDouble("endProbability") - weight) * getEventPercentageProgress();
        sum += static_cast<float>(weight);
        if (roll < sum)
            return loot;
    }
    return nullptr;
}

// Entries are compared as numbers, so 1 doesn't match "12".
bool CampaignManager::isCarIndex(int carIndex, const std::string& list) {
    const std::vector<std::string> entries = StringUtils::split(list, ',');
    return std::any_of(entries.begin(), entries.end(),
                       [carIndex](const std::string& entry) { return StringUtils::parseInt(entry) == carIndex; });
}
