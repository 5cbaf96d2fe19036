#pragma once

#include "base/GxObject.h"

#include <string>

namespace game {

/// One real-money product, as the store describes it.
class ItemData : public GxObject {
public:
    virtual std::string itemId() const = 0;
    /// In US dollars.
    virtual double price() const = 0;
    /// The store's own price text, with its currency.
    virtual std::string ww_originPriceLabel() const = 0;
};

} // namespace game
