#pragma once

#include "store/CarShopLayer.h"

/// The dinosaur edition's store. It has its own kinds of models, and no tabs for fuel and chests.
class DinoShopLayer : public CarShopLayer {
public:
    static GxScene* scene();
    static DinoShopLayer* create();
    /// A tab's name for analytics.
    static std::string getCategoryString(int tab);

private:
    const ModelTabs& getModelTabs() const override;
    StoreCategory getLastCategory() const override { return kCashCategory; }
};
