/*
 * Puts the dinosaur option box behind the general OptionBoxBuilder interface.
 */
#pragma once

#include "shops/OptionBoxBuilder.h"

class DinoOptionBoxBuilder : public OptionBoxBuilder {
public:
    OptionBox* createOptionBox(const std::string& spot, CommercialShop* shop) override;
};
