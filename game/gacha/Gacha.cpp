/*
 * Draws weighted prizes from a machine's record and keeps its stack of free tries. A draw turns a
 * random ticket into a component by subtracting weights in table order until the ticket falls
 * below zero. getRandomComponent may miss; drawPrize builds on it and draws again among the prizes
 * this player may win. Adding or using a try marks the gacha data for saving.
 */
#include "gacha/Gacha.h"

#include "base/GxNumbers.h"
#include "base/GxRandom.h"
#include "events/EventManager.h"
#include "ext/GxForeach.h"
#include "player/Player.h"
#include "workers/WorkerManager.h"

namespace {

// Negative weights count as 0, and the sum saturates instead of overflowing.
template <class Counts>
int sumWeights(const GxArray* components, Counts counts) {
    int total = 0;
    for (const RHDict component : GxForeach<GxDictionary>(components)) {
        if (counts(component))
            total = gxSaturatedSum(total, std::max(component.getInt("weight"), 0));
    }
    return total;
}

bool isForPlayer(const RHDict& component) {
    return EventManager::get()->isDataForCurrentUser(component);
}

} // namespace

bool Gacha::init(const RHDict& machine) {
    data_ = machine;
    tries_ = GxArray::create();
    // Summed once, by group alone, so the total can exceed the weights that getComponentForTicket
    // admits; tickets in the excess win nothing.
    totalWeight_ = sumWeights(getComponents(), [](const RHDict& component) {
        return Player::get()->mustBeGroups(component.getString("mustBeGroups"));
    });
    return true;
}

// Tries

void Gacha::addTry() {
    pushTry(RHDict::create());
}

void Gacha::addTry(GxArray* components) {
    const RHDict record = RHDict::create();
    record.setArray("components", components);
    pushTry(record);
}

void Gacha::pushTry(GxDictionary* record) {
    tries_.addObject(record);
    Player::get()->setShallSaveGachaData(true);
}

RHDict Gacha::useTry() {
    if (getNbTry() == 0)
        return {};
    const RHDict top = tries_.getDictionaryAt(getNbTry() - 1);
    tries_.data()->removeObjectAtIndex(getNbTry() - 1);
    Player::get()->setShallSaveGachaData(true);
    return top;
}

// Draws

GxDictionary* Gacha::getComponentForTicket(long long ticket) const {
    // With weights 50, 30 and 20, the second not for this player, ticket 60 leaves 10 and then
    // -10, so the third wins. Ticket 75 leaves 25 and then 5, and the result is null. A skipped
    // component takes nothing off the ticket, and a weight of 0 can't win.
    for (const RHDict component : GxForeach<GxDictionary>(getComponents())) {
        if (isForPlayer(component) && (ticket -= std::max(component.getInt("weight"), 0)) < 0)
            return component;
    }
    return nullptr;
}

GxDictionary* Gacha::getRandomComponent() const {
    return totalWeight_ > 0 ? getComponentForTicket(gxRandomBelow(totalWeight_)) : nullptr;
}

GxDictionary* Gacha::getRandomWorker() const {
    const RHDict component = getRandomComponent();
    return component.hasObject("worker") ? WorkerManager::get()->getWorkerByName(component.getString("worker"))
                                         : nullptr;
}

GxDictionary* Gacha::drawPrize() const {
    if (GxDictionary* component = getRandomComponent())
        return component;
    // The second ticket stays below the sum of the admitted weights, so it must hit.
    const int admitted = sumWeights(getComponents(), isForPlayer);
    return admitted > 0 ? getComponentForTicket(gxRandomBelow(admitted)) : nullptr;
}

// Prizes

Gacha::ResultType Gacha::typeOf(const RHDict& component) {
    // The first match decides: a component with both a worker and donuts counts as a worker.
    return component.hasObject("worker")        ? ResultType::Worker
           : component.hasObject("donuts")      ? ResultType::Donuts
           : component.hasObject("consequence") ? ResultType::Consequence
                                                : ResultType::Nothing;
}

const char* Gacha::getPictureForDonuts(int amount) {
    return amount < 20 ? "donutsBox.png" : amount < 100 ? "donutsTower.png" : "donutsCart.png";
}

bool compareGachaWorker(const RHDict& first, const RHDict& second) {
    const int firstRarity = first.getInt("rarity"), secondRarity = second.getInt("rarity");
    if (firstRarity == secondRarity && first.hasObject("worker") && second.hasObject("worker"))
        return WorkerManager::computeWfForData(first) > WorkerManager::computeWfForData(second);
    return firstRarity > secondRarity;
}
