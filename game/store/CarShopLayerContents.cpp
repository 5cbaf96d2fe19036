/*
 * Decides what each tab lists and how it is labelled. Two tables describe the tabs, first the
 * kinds of models and then one row for each further category, and the tab number picks a row from
 * them. displayCardForCategory resets the scroll position and the queue, fills cardQueue_ with
 * small descriptors, and sets title and tip; the cards themselves are made from that queue later,
 * one a frame. Model lists are ranked by how far a model is unlocked, while the other tabs draw on
 * pools, fixed numbers or the worker and gacha managers.
 */
#include "store/CarShopLayer.h"

#include "base/GxNumbers.h"
#include "ext/GxLocalize.h"
#include "ext/RHArray.h"
#include "factory/HUDLayer.h"
#include "gacha/Gacha.h"
#include "gacha/GachaManager.h"
#include "player/Player.h"
#include "products/CarLockManager.h"
#include "services/GameManager.h"
#include "storage/DiskDataManager.h"
#include "store/ShopCardFuel.h"
#include "store/ShopCardMystery.h"
#include "ui/Rest.h"
#include "workers/WorkerManager.h"

#include <algorithm>
#include <numeric>
#include <tuple>

namespace {

// The order of rows is the order of tabs, and the remembered tab is stored as such a number, so
// moving a row changes which tab opens next time. The last field is the catalogue's category and
// is independent of the position: the first tab lists category 4.
const CarShopLayer::ModelTabs kModelTabs = {
    {"CATEGORY_SUPER_CAR", "title_car_shop_super_car", "lbl_car_shop_choose_super_car", 4},
    {"CATEGORY_GREEN", "title_car_shop_green", "lbl_car_shop_choose_green_car", 7},
    {"CATEGORY_MINIVAN", "title_car_shop_mini_van", "lbl_car_shop_choose_mini_van", 8},
    {"CATEGORY_SEDAN", "title_car_shop_sedan", "lbl_car_shop_choose_sedan", 6},
    {"CATEGORY_SPORT", "title_car_shop_sport", "lbl_car_shop_choose_sport_car", 2},
    {"CATEGORY_CABRIOLET", "title_car_shop_cabriolet", "lbl_car_shop_choose_cabriolet", 5},
    {"CATEGORY_SUV", "title_car_shop_suv", "lbl_car_shop_choose_suv", 3},
    {"CATEGORY_BREAK", "title_car_shop_wagon", "lbl_car_shop_choose_wagon", 1},
    {"CATEGORY_COUPE", "title_car_shop_coupe", "lbl_car_shop_choose_coupe", 0},
};

constexpr const char* kModelTips = "allCar";

/// In the order of `StoreCategory`.
constexpr struct OtherTab {
    const char* name;
    const char* titleKey;
    const char* headerKey;
    const char* tips;
} kOtherTabs[] = {
    {"CATEGORY_ALL_CAR", "title_car_shop_all", "lbl_car_shop_choose_car", kModelTips},
    {"CATEGORY_NEW", "title_car_shop_new", "lbl_car_shop_newly_discovered", kModelTips},
    {"CATEGORY_MYSTERY_CARD", "title_car_shop_mystery", "lbl_car_shop_mystery_cards", "mystery"},
    {"CATEGORY_WORKER", "title_car_shop_worker", "lbl_car_shop_recruit_employees", "worker"},
    {"CATEGORY_BUILDING", "title_car_shop_building", "lbl_car_shop_choose_building", "building"},
    {"CATEGORY_DONUTS", "title_car_shop_donuts", "lbl_car_shop_get_more_donuts", "donuts"},
    {"CATEGORY_COINS", "title_car_shop_coins", "lbl_car_shop_get_more_coins", "coins"},
    {"CATEGORY_CASH", "title_car_shop_cash", "lbl_car_shop_get_more_cash", "cash"},
    {"CATEGORY_FUEL", "title_car_shop_fuel", "lbl_car_shop_get_more_fuel", "fuel"},
    {"CATEGORY_CHEST", "title_car_shop_chest", "lbl_car_shop_get_treasure_chest", "chest"},
};

constexpr int kDonutPacks = 5;
constexpr int kFewestCardsForCollectAll = 4;

/// Null when the tables have no such row.
template <class Table>
auto rowOf(const Table& table, long long index) {
    // Callers subtract in long long, where even the smallest int less 1 doesn't overflow. Negative
    // and too large indexes both give null.
    return index >= 0 && index < static_cast<long long>(std::size(table)) ? &table[index] : nullptr;
}

// First 1 and count 3 give 1, 2, 3; a count of 0 gives an empty list. The count must not be
// negative, as it sizes the vector.
std::vector<int> countFrom(int first, int count) {
    std::vector<int> numbers(count);
    std::iota(numbers.begin(), numbers.end(), first);
    return numbers;
}

int unlockPercentageOf(int model) {
    return gxSaturatedInt(CarLockManager::get()->getCurrentCompletitionPercentage(model));
}

/// The unlocked models first, then those that are nearest to it.
std::vector<int> listModels(const std::function<bool(int model)>& isListed) {
    // Has to come before the loop, which reads the locks.
    CarLockManager& catalogue = *CarLockManager::get();
    catalogue.checkAllCarLockStatus();
    std::vector<std::tuple<bool, int, int>> ranks;
    for (const int model : countFrom(1, RHDict(catalogue.getAllCarData()).count())) {
        if (isListed(model))
            ranks.emplace_back(catalogue.isCarIndexLocked(model), -unlockPercentageOf(model), model);
    }
    // False sorts before true and the percentage is negated, so an unlocked model 5 at 100, a
    // locked 3 at 90 and a locked 7 at 40 come out as 5, 3, 7. Equal ranks fall back on the model
    // number.
    std::sort(ranks.begin(), ranks.end());

    std::vector<int> models;
    for (const auto& rank : ranks)
        models.push_back(std::get<2>(rank));
    return models;
}

std::vector<int> filterCarByCategory(int catalogueCategory) {
    return listModels([catalogueCategory](int model) {
        const RHArray categories = RHDict(CarLockManager::get()->getCarData(model)).getArray("category");
        for (int index = 0; index < categories.count(); ++index) {
            // A model may belong to several categories and is listed under each. The fallback is
            // -1 because 0 is a real category, that of the last model tab.
            if (categories.getIntAt(index, -1) == catalogueCategory)
                return true;
        }
        return false;
    });
}

/// The model built last, to repeat it, and those that are unlocked but were never built.
std::vector<int> listNewModels() {
    const CarLockManager& catalogue = *CarLockManager::get();
    const int last = catalogue.getLastCarBuilt();
    std::vector<int> models = listModels([&](int model) {
        // The last model is left out here because it is put in front below, and would otherwise
        // appear twice.
        return model != last && unlockPercentageOf(model) == 100 && catalogue.getNumberOfCarBuilt(model) == 0;
    });
    if (last != 0)
        models.insert(models.begin(), last);
    return models;
}

} // namespace

// The tabs

std::string CarShopLayer::getCategoryString(int tab) {
    // Being static, this can't ask the virtual getModelTabs and uses the table above.
    return getNameOfTab(kModelTabs, tab);
}

const CarShopLayer::ModelTabs& CarShopLayer::getModelTabs() const {
    return kModelTabs;
}

// With 9 model tabs, tab 3 is CATEGORY_MINIVAN and tab 12 is row 12 - 1 - 9 = 2 of the others,
// CATEGORY_MYSTERY_CARD. A number outside both tables, such as 20 or 0, comes back as its digits.
std::string CarShopLayer::getNameOfTab(const ModelTabs& modelTabs, int tab) {
    if (const ModelTab* models = rowOf(modelTabs, tab - 1LL))
        return models->name;
    const OtherTab* other = rowOf(kOtherTabs, tab - 1LL - static_cast<int>(modelTabs.size()));
    return other ? other->name : std::to_string(tab);
}

std::vector<std::string> CarShopLayer::getItemForMenu() const {
    std::vector<std::string> titles;
    for (const ModelTab& tab : getModelTabs())
        titles.push_back(GxLocalize(tab.titleKey));
    // The titles must stand in the order that getShownCategory counts by. An edition whose
    // getLastCategory is an earlier one shows fewer tabs; here there are 9 + 10 = 19.
    for (int category = kAllModelsCategory; category <= getLastCategory(); ++category)
        titles.push_back(GxLocalize(kOtherTabs[category - kAllModelsCategory].titleKey));
    return titles;
}

void CarShopLayer::displayCardForCategory() {
    const StoreCategory category = getShownCategory();
    if (isModelCategory(category))
        Player::get()->setLastShopCategory(selectedTab_);
    // The scroll position and the queue index belong to the old list; a stale index would skip the
    // first of the new cards.
    scrollTo(kScrollStartX);
    cardQueue_.clear();
    nextCardIndex_ = 0;
    if (category == kModelKindCategory)
        displayCarCardForCategory(getModelTabs()[selectedTab_ - 1]);
    else
        displayOtherCardForCategory(category);
    // Comes after the branches above, since both set the tip category that this reads.
    updateTips();

    if (auto* hud = dynamic_cast<HUDLayer*>(getChildByTag(HUDLayer::kTag))) {
        if (category == kFuelCategory)
            hud->getFuelBar();
        else
            hud->disableFuelBar();
    }
    // The balance button belongs to the coin and cash tabs, and there it is shown just to a player
    // who is logged in.
    if (category != kCoinsCategory && category != kCashCategory)
        GameManager::get()->hideBalanceButton();
    else if (GameManager::get()->isLogin())
        GameManager::get()->displayBalanceButton();
}

void CarShopLayer::displayCarCardForCategory(const ModelTab& models) {
    queueCards(kModelCard, filterCarByCategory(models.catalogueCategory));
    titleLabel_->setString(GxLocalize(models.headerKey));
    tipsCategory_ = kModelTips;
}

void CarShopLayer::displayOtherCardForCategory(StoreCategory category) {
    // kModelKindCategory would give -1 here; the caller sends it to the other method.
    const OtherTab& tab = kOtherTabs[category - kAllModelsCategory];
    queueCardsOf(category);
    titleLabel_->setString(GxLocalize(tab.headerKey));
    tipsCategory_ = tab.tips;
}

// Their cards

RHDict CarShopLayer::makeDicForType(StoreCardType type, int index) {
    const RHDict descriptor = RHDict::create();
    descriptor.setInt("cardType", type);
    descriptor.setInt("cardIndexWithinType", index);
    return descriptor;
}

// For cards whose content isn't found by a number within the type: the descriptor carries the data
// itself.
RHDict CarShopLayer::makeDicForType(StoreCardType type, GxDictionary* data) {
    const RHDict descriptor = RHDict::create();
    descriptor.setInt("cardType", type);
    descriptor.setDictionary("cardWithinData", data);
    return descriptor;
}

void CarShopLayer::queueCards(StoreCardType type, const std::vector<int>& indexes) {
    for (const int index : indexes)
        cardQueue_.push_back(makeDicForType(type, index));
}

void CarShopLayer::queueCardsOf(StoreCategory category) {
    const Player& player = *Player::get();
    // Packs are numbered from 1, whereas buildings below count from 0: a pool of 3 gives 1, 2, 3.
    const auto packsOf = [](const RHArray& pool) { return countFrom(1, pool.count()); };
    switch (category) {
    case kModelKindCategory:
        return; // These tabs have a list of their own.
    case kAllModelsCategory:
        return queueCards(kModelCard, listModels([](int) { return true; }));
    case kNewModelsCategory:
        return queueCards(kModelCard, listNewModels());
    case kMysteryCardsCategory:
        return queueMysteryCards();
    case kWorkersCategory:
        return queueWorkers();
    case kBuildingsCategory:
        return queueCards(kBuildingCard, countFrom(0, RHArray(player.getAllShopPool()).count()));
    case kDonutsCategory:
        queueCards(kUpgradeCard, {1});
        return queueCards(kDonutsCard, countFrom(1, kDonutPacks));
    case kCoinsCategory:
        return queueCards(kCoinsCard, packsOf(player.getAllCoinPool()));
    case kCashCategory:
        return queueCards(kCashCard, {4, 5, 6, 3, 7, 8});
    case kFuelCategory:
        queueCards(kFuelCard, packsOf(ShopCardFuel::getPool()));
        return offerTutorial("fuelBar");
    case kChestsCategory:
        queueCards(kChestCard, packsOf(RHDict(DiskDataManager::get()->getTreasureData()).getArray("ChestPool")));
        return offerTutorial("chest");
    }
}

void CarShopLayer::queueMysteryCards() {
    const RHArray pool = Player::get()->getMysteryCardPool();
    gxLog("mystery_cards=%i", pool.count());
    for (int index = 0; index < pool.count(); ++index) {
        const RHDict card = pool.getDictionaryExAt(index);
        // A card of the pool serves as its own descriptor and just needs its type; the offers
        // below are told apart by index instead.
        card.setInt("cardType", kMysteryCard);
        cardQueue_.push_back(card);
    }
    queueCards(kMysteryCard, {ShopCardMystery::kOneCardOffer, ShopCardMystery::kSixCardOffer});
    // This one becomes the card that recruits a player.
    if (GameManager::get()->referalCodeIsActivated())
        queueCards(kMysteryCard, {ShopCardMystery::kOneCardOffer});

    offerTutorial("mysteryCard");
    // Dropped first, so that fewer than 4 cards leave no button, and otherwise a new one is made
    // for the present pool.
    discard(collectAllButton_);
    if (pool.count() >= kFewestCardsForCollectAll)
        updateCollectAllButton();
}

/// The gacha machines stand before the first model of which only one can be hired, or at the end.
void CarShopLayer::queueWorkers() {
    const WorkerManager& workers = *WorkerManager::get();
    bool machinesQueued = false;
    for (const int index : countFrom(0, workers.getNumberOfDifferentWorkerModel())) {
        const int limit = workers.getMaxNumberOfWorkerPerCategory(index);
        // A model at its limit gets no card, and a limit of 0 is reached from the start.
        if (workers.getNumberOfWorkerSameCategory(index) >= limit)
            continue;
        // The exchange gives false the first time alone. Open models with limits 3, 1, 1 give
        // worker, machines, worker, worker. A single model already hired was skipped above, so the
        // machines wait for the next one.
        if (limit == 1 && !std::exchange(machinesQueued, true))
            queueGachaMachines();
        const RHDict model = RHDict(workers.getAllWorkerData()).getWorkerDictionary(index);
        cardQueue_.push_back(model.hasObject("workerModelData") ? makeDicForType(kWorkerCard, model.data())
                                                                : makeDicForType(kWorkerCard, index));
    }
    // True when no open model has a limit of 1.
    if (!machinesQueued)
        queueGachaMachines();
}

void CarShopLayer::queueGachaMachines() {
    const RHDict machines = GachaManager::get()->getAllGachaData();
    for (const std::string& key : machines.getAllKeys()) {
        // An entry that gives no Gacha is still queued, under its key.
        const Gacha* machine = machines.getObject<Gacha>(key);
        const RHDict data = RHDict::create();
        data.setString("ModelType", "gachaWorker");
        data.setString("gachaName", machine ? machine->getName() : key);
        cardQueue_.push_back(makeDicForType(kGachaCard, data.data()));
    }
}

void CarShopLayer::updateCollectAllButton() {
    const bool flips = Player::get()->getNumberOfUnrevealedMysteryCard() > 0;
    // A button whose caption still fits is kept; it is replaced once the last hidden card was
    // turned or new hidden ones came.
    if (collectAllButton_ && flips == collectAllButtonFlips_)
        return;
    collectAllButtonFlips_ = flips;
    discard(collectAllButton_);
    const std::string caption = GxLocalize(flips ? "lbl_car_shop_layer_flip_all" : "lbl_car_shop_layer_collect_all");
    const Place place = ofParent(1, 0.12f) + GxPoint{-5, 0};
    collectAllButton_ =
        addButton(this, "whiteButton.png", caption, 8, place).anchor(1, 1).color({209, 74, 201}).z(1000);
    addSprite(collectAllButton_, "rpgHand.png", ofParent(0, 0.5f) + GxPoint{-10, 0}).attract();
    if (!flips)
        letRest(collectAllButton_); // Else the second tap on "Flip all" collects what nobody has seen.
}
