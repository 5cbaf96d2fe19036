/*
 * Reads the option records of a spot: how many may be offered, which can still be bought, and what
 * they cost and add up to.
 */
#include "shops/ProductOptions.h"

#include "base/GxNumbers.h"
#include "ext/RHArray.h"
#include "research/ResearchManager.h"

#include <algorithm>

std::vector<RHDict> ProductOptions::offeredFor(const RHDict& spot) {
    const RHArray all = spot.getArray("carOptionData");
    std::vector<RHDict> offered;
    for (int index = 0; index < std::min(all.count(), ResearchManager::get()->getShopOptionMaxItem()); ++index)
        offered.push_back(all.getDictionaryAt(index));
    return offered;
}

bool ProductOptions::isForSale(const RHDict& option) {
    return option.count() > 0 && option.getInt("isEquiped") == 0;
}

// A "SaleValue" of 2000 and a "PriceInCoins" of 15 cost 2000 * 15 / 100 = 300; a negative product
// becomes 0.
int ProductOptions::costOf(const RHDict& option, const RHDict& model) {
    return std::max(0, gxSaturatedInt(model.getDouble("SaleValue") * option.getInt("PriceInCoins") / 100));
}

double ProductOptions::bonusOf(const std::vector<RHDict>& options) {
    double percent = 0;
    for (const RHDict& option : options)
        percent += option.getDouble("PriceInCoins");
    return percent;
}
