#pragma once

#include "base/GxObject.h"

#include <string>

class RHDict;
class GxDictionary;
class GxArray;

/// One gacha machine.
class Gacha : public GxObject {
public:
    int getNbTry() const;
    int getPriceInCash() const;
    GxDictionary* getData() const;
    /// Autoreleased.
    static Gacha* create(const RHDict& machine);
    std::string getName() const;
    /// Null only when none of its components is for this player, unlike `getRandomComponent`.
    GxDictionary* drawPrize();
    void addTry();
    void addTry(GxArray* components);
    int getPriceInCoins() const;
    std::string getTitle() const;
    std::string getCardGFX() const;
};
