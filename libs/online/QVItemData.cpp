/*
 * Reads a store product from its JSON object through Java calls and works out its price in
 * dollars. There are two ways: a fixed table by product id, or the local price divided by an
 * exchange rate. The rates are one dictionary shared by all products, and nothing is cached, so a
 * price follows the rates as they change.
 */
#include "online/QVItemData.h"

#include "Jni/JavaString.h"
#include "ext/StringUtils.h"

game::ItemData* game::ItemData::create(jobject object) {
    return tulvex::QVItemData::create(object);
}

namespace tulvex {
namespace {

constexpr float kMicrosPerUnit = 1e6f;

constexpr std::pair<const char*, int> kDollarPrices[] = {
    {"dinoCashPack1", 3},       {"dinoCashPack2", 5},      {"dinoCashPack3", 10},     {"dinoCashPack4", 20},
    {"dinoCashPack5", 50},      {"dinoCashPack6", 100},    {"dinoSpecialOffer0", 1},  {"dinoSpecialOffer1", 2},
    {"dinoSpecialOffer2", 5},   {"dinoSpecialOffer3", 10}, {"dinoSpecialOffer4", 20}, {"dinoSpecialOffer5", 50},
    {"dinoSpecialOffer6", 100}, {"dinoSpecialOffer7", 3},  {"dinoSpecialOffer8", 7},  {"dinoSpecialOffer9", 30},
    {"dinoSpecialOffer10", 70},
};

} // namespace

QVItemData* QVItemData::create(jobject object) {
    return object ? gxAutorelease(new QVItemData(object)) : nullptr;
}

double QVItemData::usdStorePrice() const {
    const std::string id = itemId();
    for (const auto& [product, dollars] : kDollarPrices) {
        // The table's ids are in mixed case and the store's id is compared as it comes, so it
        // matches in lower case only.
        if (StringUtils::toLowerCase(product) == id)
            return dollars;
    }
    return 0;
}

double QVItemData::usdConvertedPrice() const {
    const std::string code = currency();
    const double amount = localPrice();
    const double dollars = QVExchangeRates::getUSDPrice(code, amount);
    gxLog("%f %s => %f USD", amount, code.c_str(), dollars);
    return dollars;
}

double QVItemData::localPrice() const {
    // In many currencies the amount is beyond 32 bits.
    const double micros = json().CallDoubleMethod(/*isStatic*/ false, "getDouble", "(Ljava/lang/String;)D",
                                                  JavaString("price_amount_micros").data());
    // 4990000 micros give about 4.99; a float keeps roughly seven digits.
    return static_cast<float>(micros) / kMicrosPerUnit;
}

std::string QVItemData::text(const char* key) const {
    return json().CallStringMethod("getString", "(Ljava/lang/String;)Ljava/lang/String;", JavaString(key).data());
}

JavaObject& QVItemData::json() const {
    return const_cast<QVItemData&>(*this); // The bridge can't know that these calls only read.
}

RHDict& QVExchangeRates::currencyExchangeRate() {
    // Made at the first use and never destroyed, so it stays valid while the program exits.
    static auto& rates = *new RHDict();
    return rates;
}

double QVExchangeRates::getUSDPrice(const std::string& currency, double amount) {
    const double rate = currencyExchangeRate().getDouble(currency);
    // The rate counts units per dollar: 9 units at a rate of 1.5 are 6 dollars. The test also
    // prevents a division by zero.
    return rate > 0 ? amount / rate : 0;
}

} // namespace tulvex
