/*
 * Makes the standard box; a subclass may override this with another.
 */
#include "shops/OptionBoxBuilder.h"

#include "shops/OptionBox.h"

OptionBox* OptionBoxBuilder::createOptionBox(const std::string& spot, CommercialShop* shop) {
    return OptionBox::create(spot, shop);
}
