// The brand: its reports, its editor, the news, the fans and their map.

#include "probe/PlayGift.h"
#include "probe/PlayValue.h"

#include "brand/BrandManager.h"
#include "brand/NewsReportTV.h"
#include "brand/ReputationManager.h"
#include "player/Player.h"

namespace {

ReputationManager& fame() {
    return *ReputationManager::get();
}

// The brandSafety gift writes through the returned wrapper and then drops it, so this must hand
// out the live dictionary and not a copy.
RHDict brandInfo() {
    return BrandManager::get()->getCurrentBrandInfo();
}

const PlayValue values[] = {
    {"fans", [] { return fame().getGeneralReputation(); }},
    {"blots", [] { return fame().getAllSpot().size(); }},
    {"brandSymbol", [] { return brandInfo().getInt("brandLogoItem"); }},
    {"brandSafety", [] { return brandInfo().getInt("safetyValue"); }},
};

void setFans(int count) {
    fame().setGeneralReputation(count);
    // The flag asks for the brand data to be saved along with the new count.
    player().setShallSaveBrandData(true);
}

void passMonths(int count) {
    // Each report built stands for one month. A count of 0 or less builds none.
    for (int month = 0; month < count; ++month)
        BrandManager::get()->buildNewBrandReport();
}

// The names fans and brandSafety are also those of values, so what was given can be read back
// under the same name.
const PlayGift gifts[] = {
    {"fans", setFans},
    {"pastMonths", passMonths},
    {"brandSafety", [](int value) { brandInfo().setInt("safetyValue", value); }},
    {"report", [] { BrandManager::get()->makeCurrentBrandReport(); }},
    {"news", [] { player().addPopupWindow(NewsReportTV::create(), 0); }},
};

} // namespace
