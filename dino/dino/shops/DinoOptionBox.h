#pragma once

#include "shops/OptionBox.h"

/// The option box, with three of its parts a little further right or down.
class DinoOptionBox : public OptionBox {
public:
    static DinoOptionBox* create(const std::string& spotKey, CommercialShop* shop) {
        return gxCreate<DinoOptionBox>(spotKey, shop);
    }

private:
    void makeNumberVehicleSold(int quality) override { addQuality(quality, /*captionEnd*/ 5, /*valueStart*/ 15); }
    void makeDemandZone() override { addDemandZone(/*barStartShare*/ 0.585f); }
};
