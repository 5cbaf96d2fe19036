#pragma once

/// The rows of the store that other screens open it on.
enum StoreCategory { kMysteryCardsCategory = 12, kDonutsCategory = 15, kCoinsCategory, kCashCategory };
