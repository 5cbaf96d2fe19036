#pragma once

#include "ext/QVNSingleton.h"

#include <string>

class CommercialShop;
class OptionBox;

/// Makes the window with the options of a product that is on sale.
class OptionBoxBuilder : public QVNSingleton<OptionBoxBuilder> {
public:
    virtual ~OptionBoxBuilder() = default;

    virtual OptionBox* createOptionBox(const std::string& spot, CommercialShop* shop);
};
