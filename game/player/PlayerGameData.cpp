#include "player/Player.h"

#include "events/EventManager.h"
#include "ext/RHArray.h"
#include "storage/DiskDataManager.h"
#include "workers/WorkerManager.h"

#include <algorithm>

namespace {

RHDict readTable(const std::string& resource) {
    return DiskDataManager::createWithContentsOfEncryptedFile(resource);
}

} // namespace

void Player::loadGameData() {
    EventManager::get();
    setAllMysteryCardData(DiskDataManager::get()->getMysteryCardsData().getArray("CardPool"));
    setTipsPool(readTable("TipsData.plist").getObject<GxDictionary>("TipsPool"));
    setDonutsData(readTable("DonutsData.plist"));
    setAllCoinPool(readTable("CoinsData.plist").getObject<GxArray>("CoinsPool"));
    setAllShopPool(readTable("commercialShop.plist").getObject<GxArray>("AllShop"));
    setAllUpgradesPool(readTable("UpgradesData.plist").getObject<GxArray>("UpgradesPool"));
    setCarOptionData(readTable("Car_Option_Data.plist"));
    setAllTutorialData(readTable("tutorialData.plist").getObject<GxDictionary>("AllTutorialData"));
    setFontScaleData(readTable("FontScaleData.plist"));
    WorkerManager::get();

    const RHDict levels = readTable("LevelData.plist");
    tables_.levelStatus = levels.getObject<GxArray>("LevelStatus");
    tables_.xpData = levels.getDictionaryEx("XpValue").getObject<GxArray>("XpData");
    setCashFileData(loadPropertyList("CashData"));
}

GxString* Player::getStringStatusForLevel(int percent) const {
    const RHArray statuses = tables_.levelStatus;
    return statuses.getStringAt(std::clamp(percent, 0, 100) * (statuses.count() - 1) / 100);
}
