#pragma once

#include "ext/RHArray.h"

#include <string>

/// A prize machine, made from its record: weighted prizes ("components"), a price, and a stack of free tries.
class Gacha : public GxObject {
public:
    enum class ResultType { Worker, Donuts, Consequence, Nothing };

    static Gacha* create(const RHDict& machine) { return gxCreate<Gacha>(machine); }
    bool init(const RHDict& machine);

    GxDictionary* getData() const { return data_; }
    std::string getName() const { return data_.getString("name"); }
    std::string getTitle() const { return data_.getLocalizedString("title"); }
    std::string getDescription() const { return data_.getLocalizedString("description"); }
    std::string getCardGFX() const { return data_.getString("cardGFX"); }
    std::string getBannerGFX() const { return data_.getString("bannerGFX"); }
    int getPriceInCash() const { return data_.getInt("priceInCash"); }
    int getPriceInCoins() const { return data_.getInt("priceInCoins"); }
    /// The least seconds between two uses.
    int getDelay() const { return data_.getInt("delay"); }
    GxArray* getComponents() const { return data_.getArray("components"); }
    /// The models that run into the card, by the prize's rarity.
    RHArray getCarPool() const { return data_.getArray("carPool"); }

    // Tries: last in, first out. One may have "components" of its own.
    GxArray* getTries() const { return tries_; }
    void setTries(GxArray* tries) { tries_ = tries; }
    int getNbTry() const { return tries_.count(); }
    void addTry();
    void addTry(GxArray* components);
    RHDict useTry();

    /// Null also when the draw falls into the share of a component that isn't for this player.
    GxDictionary* getRandomComponent() const;
    /// The model of a drawn worker; null for any other prize.
    GxDictionary* getRandomWorker() const;
    /// Null only when no component can be won by this player.
    GxDictionary* drawPrize() const;

    static ResultType typeOf(const RHDict& component);
    static const char* getPictureForDonuts(int amount);

private:
    void pushTry(GxDictionary* record);
    GxDictionary* getComponentForTicket(long long ticket) const;

    RHDict data_;
    int totalWeight_ = 0;
    RHArray tries_;
};

/// The order of the prize list: the rarest first, and of two workers the stronger.
bool compareGachaWorker(const RHDict& first, const RHDict& second);
