#pragma once

/// What a tab of the store shows, and the number by which other screens open it. Model tabs come first, from 1.
enum StoreCategory {
    kAllModelsCategory = 10,
    kNewModelsCategory,
    kMysteryCardsCategory,
    kWorkersCategory,
    kBuildingsCategory,
    kDonutsCategory,
    kCoinsCategory,
    kCashCategory,
    kFuelCategory,
    kChestsCategory,
};

constexpr bool isModelCategory(int category) {
    return category < kMysteryCardsCategory;
}

/// The "cardType" of a card's descriptor. Saved mystery cards hold it too.
enum StoreCardType {
    kModelCard = 1,
    kMysteryCard,
    kWorkerCard,
    kDonutsCard,
    kCoinsCard,
    kCashCard,
    kBuildingCard,
    kUpgradeCard,
    kFuelCard,
    kChestCard,
    kGachaCard,
};
