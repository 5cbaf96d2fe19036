/*
 * Turns what the player lacks into a card that can supply it. The public methods choose by the
 * kind of need and pass on amount_, which is a quantity for a currency and a model number for a
 * worker or car. The helpers look up a fitting pack, worker or gacha machine in the game data and
 * create its card. The result can be null.
 */
#include "store/NeedThisItem.h"

#include "base/GxRandom.h"
#include "events/EventManager.h"
#include "ext/RHArray.h"
#include "gacha/Gacha.h"
#include "gacha/GachaManager.h"
#include "player/Player.h"
#include "store/ShopCardAds.h"
#include "store/ShopCardBuilder.h"
#include "store/ShopCardCar.h"
#include "store/ShopCardCash.h"
#include "store/ShopCardCoins.h"
#include "store/ShopCardCommercial.h"
#include "store/ShopCardDonuts.h"
#include "store/ShopCardFuel.h"
#include "store/ShopCardGacha.h"
#include "store/ShopCardMystery.h"
#include "store/ShopCardUpgrades.h"
#include "store/ShopCardWorker.h"
#include "workers/WorkerManager.h"

namespace {

/// Of draws from 0 to 99, those above this look for a gacha machine.
constexpr std::size_t kLastDrawForWorker = 30;

/// The number of the first pack that holds the amount, else of the last.
int findPackFor(const RHArray& pool, int amount) {
    // Packs of 100, 500 and 1000 give pack 2 for an amount of 300 and pack 3 for 5000. The first
    // match is the smallest only while the pool is in rising order. An empty pool gives 0.
    for (int index = 0; index < pool.count(); ++index) {
        if (pool.getDictionaryExAt(index).getInt("Quantity") >= amount)
            return index + 1;
    }
    return pool.count();
}

template <class Card>
Card* markedForPopup(Card* card) {
    if (card)
        card->setIsNeedThisCard();
    return card;
}

ShopCardInterface* getDonutsCardbestValue(int amount) {
    if (Player::get()->isNeedDonutsShowUpgrade())
        return ShopCardUpgrades::create(1);
    return markedForPopup(ShopCardDonuts::create(findPackFor(ShopCardDonuts::getPool(), amount)));
}

// Compares the pool's own quantities, before the bonus that ShopCardCash adds to them.
ShopCardInterface* getCashCardBestValue(int amount) {
    const RHArray pool = RHDict(Player::get()->getCashFileData()).getArray("CashPool");
    ShopCardCash* card = ShopCardCash::create(findPackFor(pool, amount));
    if (card)
        card->setIsNeedThisItemCard();
    return card;
}

/// From `firstModel` on, the first of which more can be hired, else the last.
int findWorkerToHire(int firstModel) {
    const RHArray models = RHDict(WorkerManager::get()->getAllWorkerData()).getArray("WorkerModel");
    const RHArray line = Player::get()->getWorkerLine();
    for (int model = firstModel; model < models.count(); ++model) {
        // A model lists one price for each hire, so three prices and three workers in line mean
        // that it is full.
        if (RHArray(line.getArrayAt(model)).count() < models.getDictionaryExAt(model).getArrayEx("Price").count())
            return model;
    }
    // Reached when all are full or firstModel lies past the end; without models it is -1.
    return models.count() - 1;
}

/// Of the machines meant for this player, the last that he can easily pay, else the first.
Gacha* findGachaMachine() {
    const RHDict machines = GachaManager::get()->getAllGachaData();
    Gacha* choice = nullptr;
    for (const std::string& name : machines.getAllKeys()) {
        Gacha* machine = machines.getObject<Gacha>(name);
        // The first choice skips the price check. With 50 cash and suitable machines at 80, 20, 50
        // and 30, the choice goes from 80 to 20 to 30; 50 fails because a price must be below the
        // cash.
        if (!machine || (choice && machine->getPriceInCash() >= Player::get()->getGeneralCashValue()))
            continue;
        if (EventManager::get()->isDataForCurrentUser(RHDict(machine->getData()).getDictionary("needWorker")))
            choice = machine;
    }
    return choice;
}

ShopCardInterface* getWorkerCard(int model) {
    return ShopCardWorker::create(model != NeedThisItem::kAnyWorker ? model : findWorkerToHire(0));
}

ShopCardInterface* getSecondWorkerCard(int model) {
    if (model != NeedThisItem::kAnyWorker)
        return ShopCardWorker::create(model);
    // Draws 31 to 99 look for a machine. When none suits, or on a lower draw, a worker from model
    // 1 on follows.
    if (Gacha* machine = gxRandomBelow(100) > kLastDrawForWorker ? findGachaMachine() : nullptr)
        return ShopCardGacha::create(machine);
    return ShopCardWorker::create(findWorkerToHire(1));
}

ShopCardInterface* getCarCard(int model) {
    ShopCardCar* card = ShopCardBuilder::get()->createShopCardCar(model);
    // ShopCardCar tags itself with the entry that it shows, which is 1 for an unknown number. This
    // puts back the number asked for.
    if (card)
        card->setTag(model);
    return card;
}

} // namespace

ShopCardInterface* NeedThisItem::checkItemToDisplay() const {
    switch (needType_) {
    case Need::Donuts:
        return getDonutsCardbestValue(amount_);
    case Need::Worker:
        return getSecondWorkerCard(amount_);
    case Need::Coins:
        return ShopCardCoins::create(findPackFor(Player::get()->getAllCoinPool(), amount_));
    case Need::Model:
        return getCarCard(amount_);
    case Need::Parking:
        return ShopCardCommercial::create(0);
    case Need::Cash:
        return getCashCardBestValue(amount_);
    case Need::Fuel:
        return markedForPopup(ShopCardFuel::create(findPackFor(ShopCardFuel::getPool(), amount_)));
    case Need::GivenCard:
        break;
    }
    return nullptr;
}

// Differs from checkItemToDisplay for workers alone: a free choice starts at model 0 and never
// becomes a gacha card.
ShopCardInterface* NeedThisItem::getBestValueCard() const {
    return needType_ == Need::Worker ? getWorkerCard(amount_) : checkItemToDisplay();
}

ShopCardInterface* NeedThisItem::getMysteryCardOrSomethingElse() const {
    const bool isCurrency =
        needType_ == Need::Donuts || needType_ == Need::Coins || needType_ == Need::Cash || needType_ == Need::Fuel;
    return isCurrency ? ShopCardMystery::createForNeed(static_cast<int>(needType_)) : checkItemToDisplay();
}

ShopCardInterface* NeedThisItem::getDonutsAdCard() {
    return markedForPopup(ShopCardAds::create(1));
}
