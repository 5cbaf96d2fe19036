#pragma once

#include "store/CarShopLayer.h"

/// The dinosaur edition's store. It has one model tab less, so the later tabs are one below their categories, and it
/// has no tabs for fuel and chests.
class DinoShopLayer : public CarShopLayer {
public:
    static GxScene* scene();
    static DinoShopLayer* create();
    /// A tab's name for analytics.
    static std::string getCategoryString(int tab);

    std::vector<std::string> getItemForMenu() const override;

private:
    int getCategoryOfTab(int tab) const override;
    int getTabOfCategory(int category) const override;
    void displayCarCardForCategory(int tab, std::string& tipsCategory) override;
};
