#pragma once

#include "ext/RHDict.h"
#include "store/ShopCard.h"

/// Sells a building: its construction begins on the empty plot.
class ShopCardCommercial : public ShopCard {
public:
    /// Buildings count from 0. Null for one that the pool lacks.
    static ShopCardCommercial* create(int buildingIndex);
    using ShopCard::init;
    bool init(int buildingIndex);
    int getBuildingIndex() const { return index_; }

    /// While any building is under construction.
    bool isItemLocked() const override;
    bool hasBeenSelected(RHMenuInterface* menu) override;

private:
    void readPrice();
    void addTitle();
    void addKindLine();
    void addPicture();
    void addPrice();
    void addSelectionHint();
    void explain(const std::string& text);

    RHDict generalData_;
    RHDict parkingSpotInfo_;
    int index_ = 0;
    bool isBought_ = false;
};
