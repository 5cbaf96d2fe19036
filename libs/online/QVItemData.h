#pragma once

#include "ext/RHDict.h"
#include "online/GameTypes.h"

namespace tulvex {

/// A product of the device's store. Each value is read from the store's own JSON object when it is asked for.
class QVItemData : public game::ItemData {
public:
    /// Null for null.
    static QVItemData* create(jobject object);
    explicit QVItemData(jobject object) : ItemData("org/json/JSONObject", object) {}

    std::string ww_originPriceLabel() const override { return text("price"); }
    std::string itemId() const override { return text("productId"); }
    std::string description() const override { return text("description"); }
    std::string name() const override { return text("title"); }
    std::string imageUrl() const override { return {}; }
    double price() const override { return usdConvertedPrice(); }
    /// The list price; 0 for an unknown product.
    double usdStorePrice() const override;
    /// The local price at the backend's exchange rate; 0 without one.
    double usdConvertedPrice() const override;
    double localPrice() const override;
    std::string currency() const override { return text("price_currency_code"); }

private:
    std::string text(const char* key) const;
    JavaObject& json() const;
};

/// How much of each currency a US dollar is worth, as the backend says.
class QVExchangeRates {
public:
    /// Null until the first answer.
    static RHDict& currencyExchangeRate();
    /// 0 for a currency without a rate.
    static double getUSDPrice(const std::string& currency, double amount);
};

} // namespace tulvex
