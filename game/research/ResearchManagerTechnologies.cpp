#include "research/ResearchManager.h"

#include "base/GxNumbers.h"
#include "base/GxString.h"
#include "ext/GxForeach.h"
#include "ext/RHDict.h"
#include "player/Player.h"
#include "products/Car.h"

namespace {

constexpr int kBaseMaxDonuts = 30;
constexpr int kDefaultBattleSlots = 3;

} // namespace

void ResearchManager::initTechDatabase() {
    for (const RHDict& item : allItems())
        addResearchToTechTreeDataBase(item);
}

void ResearchManager::addResearchToTechTreeDataBase(GxDictionary* item) {
    addTech(item, techDatabase_);
}

void ResearchManager::addResearchToTechTree(GxDictionary* item) {
    addTech(item, technologyTree_);
    applyGameModificationFromTechTree();
    Player::get()->setShallSaveResearchData(true);
}

void ResearchManager::addTech(GxDictionary* item, GxDictionary* target) {
    const RHDict research = item;
    for (const RHDict grant : GxForeach<GxDictionary>(research.getArray("searchConsequence"))) {
        const RHDict technology = RHDict::create();
        technology.setString("name", research.getString("title"));
        technology.setString("value", grant.getString("triggerValue"));
        if (research.hasObject("localizedTitle"))
            technology.setString("localizedName", research.getString("localizedTitle"));
        target->setObject(grant.getString("researchTrigger"), technology.data());
    }
}

void ResearchManager::applyGameModificationFromTechTree() {
    Player* player = Player::get();
    const RHDict tree = technologyTree_;
    const auto take = [&tree](const char* technology, int& value) {
        if (tree.hasDictionary(technology))
            value = tree.getDictionaryEx(technology).getInt("value");
    };
    gxLog("maxWorkerPerBuildingDic %s", tree.getDictionaryEx("maxWorkerPerBuilding").prettyPrint().c_str());

    if (tree.hasDictionary("maxExtraDonuts")) {
        take("maxExtraDonuts", values_.maxExtraDonuts);
        player->setMaxDonut(gxSaturatedSum(values_.maxExtraDonuts, kBaseMaxDonuts));
        gxLog("max donuts %d", player->getMaxDonut());
    }
    take("maxWorkerPerChest", values_.maxWorkerPerChest);
    take("maxWorkerPerCar", values_.maxWorkerPerCar);
    take("shopCollectReduceTime", values_.shopCollectReduceTime);
    take("shopRevenueBonus", values_.shopRevenueBonus);
    if (tree.hasDictionary("maxWorkerPerBuilding")) {
        gxLog("MaxWorkerPerBuilding before %i", values_.maxWorkerPerBuilding);
        take("maxWorkerPerBuilding", values_.maxWorkerPerBuilding);
        gxLog("MaxWorkerPerBuilding after %i", values_.maxWorkerPerBuilding);
    }
    if (tree.hasDictionary("robotTransferTime"))
        values_.robotTransferTime = getValueForTechName("robotTransferTime");
    take("shopOptionMaxItem", values_.shopOptionMaxItem);
    if (tree.hasDictionary("lowerRobotSpriteFrameName")) {
        values_.lowerRobotSpriteFrameName = tree.getDictionaryEx("lowerRobotSpriteFrameName").getString("value");
        for (Car* product : GxForeach<Car>(player->getCarArray()))
            product->updateRobotDisplayFrame();
    }
    player->setShallSavePlayerData(true);
}

float ResearchManager::getValueForTechName(const std::string& name) const {
    return static_cast<float>(RHDict(technologyTree_->get<GxDictionary>(name)).getDouble("value"));
}

bool ResearchManager::isTechnologyAcquired(const std::string& name, int level) const {
    const RHDict technology = technologyTree_->get<GxDictionary>(name);
    return !technology.isNull() && technology.getInt("value") == level;
}

GxString* ResearchManager::getLocalizedTechNameForTrigger(const std::string& name) const {
    return GxString::create(RHDict(techDatabase_).getDictionaryEx(name).getLocalizedString("name"));
}

int ResearchManager::getMaxBattleSlot() const {
    const int slots = gxSaturatedInt(getValueForTechName("maxBattleSlot"));
    gxLog("maxBattleSlot %i", slots);
    return slots != 0 ? slots : kDefaultBattleSlots;
}

GxString* ResearchManager::getLowerRobotSpriteFrameName() const {
    return GxString::create(values_.lowerRobotSpriteFrameName);
}
