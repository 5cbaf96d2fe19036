#pragma once

#include <string>

/// The player's brand: its name and logo.
class BrandManager {
public:
    static BrandManager* get();

    std::string getBrandName() const;
};
