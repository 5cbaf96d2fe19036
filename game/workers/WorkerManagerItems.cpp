/*
 * Keeps the player's items, skills and relics as stacks, one pool for each kind. The adding
 * methods end in addItemQuantity, which finds the stack by itemName and raises its quantity, and
 * the removing ones in removeItemQuantityAtIndex, which takes one off and drops an empty stack.
 * Both ask the player to save. Adding to a stack moves it to the end of its pool, so a position
 * read earlier may no longer fit.
 */
#include "workers/WorkerManager.h"

#include "base/GxNumbers.h"
#include "base/GxString.h"
#include "ext/GxForeach.h"
#include "ext/RHArray.h"
#include "ext/RHDict.h"
#include "player/Player.h"
#include "ui/Layout.h"

namespace {

constexpr float kPictureSpacing = 48;

int quantityOf(const RHDict& item) {
    return item.getInt("quantity", 1);
}

RHDict findEntry(const RHArray& pool, const std::string& itemName) {
    for (const RHDict entry : GxForeach<GxDictionary>(pool)) {
        if (entry.getString("itemName") == itemName)
            return entry;
    }
    return {};
}

// Gives null when the random object is null or no dictionary; addItemQuantity ignores null.
GxDictionary* randomEntryOf(const GxArray* items) {
    return dynamic_cast<GxDictionary*>(items->randomObject());
}

} // namespace

void WorkerManager::addItemQuantity(const RHDict& item, const RHArray& pool) {
    if (item.isNull())
        return;
    RHDict entry = findEntry(pool, item.getString("itemName"));
    if (entry.isNull()) {
        // The copy keeps the counting out of the shared item data that addItemByIndex and the
        // random methods pass in.
        entry = item.copy();
        entry.setInt("isNew", 0);
        entry.setInt("quantity", quantityOf(item));
    } else {
        // A stack of 3 and a gift of 2 make 5; a quantity left out counts as 1.
        entry.setInt("quantity", gxSaturatedSum(quantityOf(entry), quantityOf(item)));
        // A gift may name the item alone.
        if (const RHDict effect = item.getDictionary("consequence"); effect.count() != 0)
            entry.setDictionary("consequence", effect);
        pool.removeObject(entry.data());
    }
    pool.addObject(entry.data());
    Player::get()->setShallSaveWorkerData(true);
}

void WorkerManager::addItemToItemPool(GxDictionary* item) {
    addItemQuantity(item, itemPool_);
}

void WorkerManager::addSkillToSkillPool(GxDictionary* skill) {
    addItemQuantity(skill, skillPool_);
}

void WorkerManager::addRelicToRelicPool(const RHDict& relic) {
    addItemQuantity(relic, relicPool_);
}

void WorkerManager::addItemByIndex(int index) {
    addItemToItemPool(allItemData_->at<GxDictionary>(index));
}

void WorkerManager::addSkillByIndex(int index) {
    addSkillToSkillPool(allSkillsItem_->at<GxDictionary>(index));
}

void WorkerManager::addRelicByIndex(int index) {
    addRelicToRelicPool(allRelicData_->at<GxDictionary>(index));
}

void WorkerManager::addRandomItem() {
    addItemToItemPool(randomEntryOf(allItemData_));
}

void WorkerManager::addRandomSkill() {
    addSkillToSkillPool(randomEntryOf(allSkillsItem_));
}

void WorkerManager::addRandomRelic() {
    addRelicToRelicPool(randomEntryOf(allRelicData_));
}

// A quantity of 3 becomes 2 and stays; 1 becomes 0 and the entry leaves the pool. The index is a
// place in the pool, not in the item data.
void WorkerManager::removeItemQuantityAtIndex(int index, const RHArray& pool) {
    const RHDict entry = pool.getDictionaryAt(index);
    const int left = gxSaturatedDifference(quantityOf(entry), 1);
    entry.setInt("quantity", left);
    if (left < 1)
        pool.removeObject(entry.data());
    Player::get()->setShallSaveWorkerData(true);
}

void WorkerManager::removeItemPoolAtIndex(int index) {
    removeItemQuantityAtIndex(index, itemPool_);
}

void WorkerManager::removeSkillPoolAtIndex(int index) {
    removeItemQuantityAtIndex(index, skillPool_);
}

void WorkerManager::removeRelicPoolAtIndex(int index) {
    removeItemQuantityAtIndex(index, relicPool_);
}

void WorkerManager::compressAllItemPool() {
    compressItemPool(itemPool_);
    compressItemPool(skillPool_);
}

void WorkerManager::compressItemPool(const RHArray& pool) {
    // The entries are held in a second array because the pool is emptied next and filled again one
    // by one. Two entries of the same itemName with 2 and 3 come back as one with 5, and isNew is
    // set to 0.
    const GxForeach<GxDictionary> items(GxArray::createWithArray(pool));
    pool.removeAllObjects();
    for (GxDictionary* item : items)
        addItemQuantity(item, pool);
}

int WorkerManager::getQuantityOfItemInPool(const RHArray& pool) {
    int total = 0;
    for (GxDictionary* entry : GxForeach<GxDictionary>(pool))
        total = gxSaturatedSum(total, quantityOf(entry));
    return total;
}

GxSprite* WorkerManager::getSpriteForSkillItemIndex(int index) const {
    return GxSprite::createOrEmpty(RHArray(allSkillsItem_).getDictionaryExAt(index).getString("itemSpriteFrameName"));
}

GxString* WorkerManager::getLocalizedNameForSkillItemIndex(int index) const {
    return GxString::create(RHArray(allSkillsItem_).getDictionaryExAt(index).getLocalizedString("itemName"));
}

GxNode* WorkerManager::getAllItemSpriteInArray(GxArray* items) {
    GxNode* row = GxNode::create();
    // The child count before each addition sets the place: 0, 48, 96.
    for (const RHDict item : GxForeach<GxDictionary>(items))
        addSprite(row, item.getString("itemSpriteFrameName"), {kPictureSpacing * row->getChildCount(), 0});
    return row;
}
