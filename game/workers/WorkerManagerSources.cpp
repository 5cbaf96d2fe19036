/*
 * Opens the window that answers a request for a worker: his details if he is owned, otherwise an
 * offer showing where to get him. createWindowFor tries the sources in a fixed order (store,
 * recipe, gacha, dungeon world) and falls back to a special event card, so the first hit hides the
 * later ones. The dungeon search walks the nested offer data with three functions that call each
 * other until a key with the wanted text turns up.
 */
#include "workers/WorkerManager.h"

#include "base/GxString.h"
#include "base/GxText.h"
#include "customers/CustomerManager.h"
#include "events/EventManager.h"
#include "ext/RHArray.h"
#include "ext/RHDict.h"
#include "ext/StringUtils.h"
#include "gacha/GachaManager.h"
#include "player/Player.h"
#include "research/ShopCardRecipe.h"
#include "research/WorkerCraftingManager.h"
#include "store/NeedThisItem.h"
#include "store/ShopCardGacha.h"
#include "store/ShopCardSpecialEvent.h"
#include "store/ShopCardWorld.h"
#include "workers/WorkerDetails.h"

#include <algorithm>

namespace {

constexpr int kWindowZ = 200;
constexpr int kDungeonWorlds = 3;

// Declared ahead because the array and dictionary searches call it and it calls them back.
bool lookInside(const GxObject* object, const std::string& key, const std::string& value);

bool lookForKeyValueInArray(const GxArray* array, const std::string& key, const std::string& value) {
    return array && std::any_of(array->begin(), array->end(),
                                [&](const GxObject* element) { return lookInside(element, key, value); });
}

bool lookForKeyValueInDict(const GxDictionary* dictionary, const std::string& key, const std::string& value) {
    return dictionary && std::any_of(dictionary->begin(), dictionary->end(), [&](const GxDictionary::Entry& entry) {
               // Only entries under other keys are searched further down. Under the wanted key the
               // value itself must be the text; a container there isn't entered.
               if (entry.key != key)
                   return lookInside(entry.object, key, value);
               const auto* text = dynamic_cast<const GxString*>(entry.object.data());
               return text && text->getText() == value;
           });
}

bool lookInside(const GxObject* object, const std::string& key, const std::string& value) {
    // A failed cast gives null, which both searches take as no match. That ends the recursion at
    // plain values.
    return lookForKeyValueInArray(dynamic_cast<const GxArray*>(object), key, value) ||
           lookForKeyValueInDict(dynamic_cast<const GxDictionary*>(object), key, value);
}

/// -1 when no model is the story character of that name.
int findModelOfCharacter(const std::string& name) {
    const WorkerManager* workers = WorkerManager::get();
    const RHArray characters = RHDict(CustomerManager::get()->getAllCustomerData()).getArray("character");
    // Both sides are lowered, so differences in case don't matter.
    const std::string wanted = StringUtils::toLowerCase(name);
    for (int model = 0; model < workers->getNumberOfDifferentWorkerModel(); ++model) {
        const RHDict character = characters.getDictionaryAt(workers->getCharacterIndex(model));
        const std::string known = StringUtils::toLowerCase(character.getString("name"));
        gxLog("%s / %s", known.c_str(), wanted.c_str());
        // The null test keeps a model without a character record from matching, whatever its name
        // reads as.
        if (!character.isNull() && known == wanted)
            return model;
    }
    return -1;
}

GxNode* createWindowFor(const RHDict& description, Worker* owned) {
    using Need = NeedThisItem::Need;
    const WorkerManager* workers = WorkerManager::get();
    const std::string name = description.getString("name");
    // Ownership comes first: none of the sources is looked up for a worker the player already has.
    if (owned)
        return WorkerDetails::create(owned);
    // The name search can give -1, and that index goes into the price test below as it is.
    const int model =
        description.hasObject("characterIndex") ? workers->getWorkerIndex(description) : findModelOfCharacter(name);
    if (workers->getMaxNumberOfWorkerPerCategory(model) > 0) // The store has no card for one without prices.
        return NeedThisItem::create(Need::Worker, model);

    const auto offer = [](ShopCardInterface* card) { return NeedThisItem::createWithCard(Need::GivenCard, card); };
    if (Recipe* recipe = WorkerCraftingManager::get()->searchRecipeForWorkerData(description))
        return offer(ShopCardRecipe::create(Player::get()->getCraftingMenu(), recipe));
    if (Gacha* machine = GachaManager::get()->searchGachaForWorker(name))
        return offer(ShopCardGacha::create(machine));
    // Worlds count from 1, which leaves 0 free to mean that no world has him.
    if (const int world = workers->searchWorkerInDungeonWorld(name); world != 0)
        return offer(ShopCardWorld::createForWorld(world));

    gxLog("No recipe, gacha or world for this worker");
    // The event card is the last resort and names no particular source, so its window goes without
    // the arrow.
    NeedThisItem* window = offer(ShopCardSpecialEvent::create());
    if (window)
        window->removeArrow();
    return window;
}

} // namespace

void WorkerManager::showNeedThisWorker(GxDictionary* description, Worker* owned, GxNode* parent) {
    parent->addChild(createWindowFor(description, owned), kWindowZ);
}

int WorkerManager::searchWorkerInDungeonWorld(const std::string& name) const {
    const RHDict offers = EventManager::get()->getCustomOfferData();
    // The offers list monsters, so the worker's name has to be translated before the search.
    const std::string monster = searchMonsterNameForWorkerName(name);
    for (int world = 1; world <= kDungeonWorlds; ++world) {
        // Looks under menuDungeonW1, menuDungeonW2 and menuDungeonW3 in turn. A monster found in
        // two worlds is reported for the lower one.
        if (lookForKeyValueInDict(offers.getDictionary(gxFormat("menuDungeonW%i", world)), "monsterPoolName", monster))
            return world;
    }
    return 0;
}
