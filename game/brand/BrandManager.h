#pragma once

#include "storage/ManagerInterface.h"

#include <string>

class RHDict;
class GxSprite;

/// The player's brand: its name and logo.
class BrandManager : public ManagerInterface {
public:
    static BrandManager* get();

    void saveData() override;
    void loadData() override;

    std::string getBrandName() const;
    int getCountPaintColors() const;
    GxSprite* getRetainedBrandLogo(int width, int height);
    void applyConsequenceOnImage(const RHDict& consequence);
};
