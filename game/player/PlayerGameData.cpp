/*
 * Loads the game's tables into the player, where the other methods look them up, and translates a
 * percentage into one of the level texts.
 */
#include "player/Player.h"

#include "events/EventManager.h"
#include "ext/RHArray.h"
#include "storage/DiskDataManager.h"
#include "workers/WorkerManager.h"

#include <algorithm>

void Player::loadGameData() {
    // The result is dropped: the call matters for its effect at this point of the order, as does
    // that of WorkerManager below.
    EventManager::get();
    setAllMysteryCardData(DiskDataManager::get()->getMysteryCardsData().getArray("CardPool"));
    setTipsPool(RHDict(DiskDataManager::loadTable("TipsData.plist")).getDictionary("TipsPool"));
    setDonutsData(DiskDataManager::loadTable("DonutsData.plist"));
    setAllCoinPool(RHDict(DiskDataManager::loadTable("CoinsData.plist")).getArray("CoinsPool"));
    setAllShopPool(RHDict(DiskDataManager::loadTable("commercialShop.plist")).getArray("AllShop"));
    setAllUpgradesPool(RHDict(DiskDataManager::loadTable("UpgradesData.plist")).getArray("UpgradesPool"));
    setCarOptionData(DiskDataManager::loadTable("Car_Option_Data.plist"));
    setAllTutorialData(RHDict(DiskDataManager::loadTable("tutorialData.plist")).getDictionary("AllTutorialData"));
    setFontScaleData(DiskDataManager::loadTable("FontScaleData.plist"));
    WorkerManager::get();

    const RHDict levels = DiskDataManager::loadTable("LevelData.plist");
    tables_.levelStatus = levels.getArray("LevelStatus");
    tables_.xpData = levels.getDictionaryEx("XpValue").getArray("XpData");
    setCashFileData(loadPropertyList("CashData"));
}

// Spreads 0 to 100 percent over the list, rounding down. With 5 texts, 50 gives index 2, 99 gives
// 3, and only 100 reaches the last, 4. Values outside the range are clamped.
GxString* Player::getStringStatusForLevel(int percent) const {
    const RHArray statuses = tables_.levelStatus;
    return statuses.getStringAt(std::clamp(percent, 0, 100) * (statuses.count() - 1) / 100);
}
