#pragma once

#include "ext/RHDict.h"

#include <vector>

/// The rules of the extras that can be bought for a product on sale. An option's "PriceInCoins" is a percentage:
/// what it costs of the model's "SaleValue", and what it adds to the price.
namespace ProductOptions {

/// Those of the spot that research has opened, bought or not.
std::vector<RHDict> offeredFor(const RHDict& spot);
bool isForSale(const RHDict& option);
int costOf(const RHDict& option, const RHDict& model);
double bonusOf(const std::vector<RHDict>& options);

} // namespace ProductOptions
