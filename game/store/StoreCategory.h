#pragma once

/// What a tab of the store shows, in the tabs' order, which `kOtherTabs` in CarShopLayerContents.cpp keeps too. Which
/// tab that is, from 1, differs between the editions.
enum StoreCategory : int {
    /// One kind of models; each kind has a tab of its own.
    kModelKindCategory = 9,
    kAllModelsCategory,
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

constexpr bool isModelCategory(StoreCategory category) {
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
