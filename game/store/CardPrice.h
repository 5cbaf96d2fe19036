#pragma once

#include <functional>
#include <string>

class RHDict;

/// What a card costs. With two prices it shows, and takes, the one in coins.
struct CardPrice {
    int coins = 0;
    int cash = 0;
    /// In percent; negative lowers the price.
    float discount = 0;
    /// What is struck out during a discount.
    int beforeDiscount = 0;

    static CardPrice of(int coins, int cash);
    /// From "PriceInCoins" and "PriceInCash".
    static CardPrice read(const RHDict& entry);

    /// Cuts the fraction off the new price: 999 at -30 % is 699.
    CardPrice discounted(float percent) const;
    /// Cuts the fractions off the percentage and off the rebate: 999 at -30 % is 700.
    CardPrice discountedInWholeSteps(float percent) const;

    bool isFree() const { return coins == 0 && cash == 0; }
    int shown() const { return coins != 0 ? coins : cash; }
    const char* symbol() const { return coins != 0 ? "coinSymbol.png" : "cashSymbol.png"; }

    /// Takes the shown price, delivers, and saves both together. A player who is short is offered the rest instead.
    /// `use` and `item` tell analytics what cash went into.
    bool buy(const std::string& use, const std::string& item, const std::function<void()>& deliver) const;
};
