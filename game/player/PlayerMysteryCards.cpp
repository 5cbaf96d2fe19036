/*
 * Draws mystery cards by weight and puts them into the player's card pool. addMysteryCard computes
 * the weights once and passes each drawn index to addMysteryCardByIndex, which also serves the
 * tutorial; addMysteryCardByData stores a card's content instead of its index. Both mark the
 * player data for saving. checkIfMysteryCardIsOkay works on positions in the same "CardPool" list
 * and redraws while the card there can't be given.
 */
#include "player/Player.h"

#include "base/GxNumbers.h"
#include "base/GxRandom.h"
#include "events/EventManager.h"
#include "ext/GxForeach.h"
#include "ext/RHArray.h"
#include "products/CarLockManager.h"
#include "storage/DiskDataManager.h"

#include <algorithm>
#include <numeric>
#include <optional>

namespace {

constexpr int kMysteryCardType = 2;
constexpr int kFirstTutorialCard = 77;
constexpr int kSecondTutorialCards[] = {17, 23, 25};
constexpr int kMostRedraws = 1000;

RHArray allCards() {
    return DiskDataManager::get()->getMysteryCardsData().getArray("CardPool");
}

/// For each card of the pool; 0 for those that aren't meant for this player.
std::vector<std::size_t> weightsOfCards() {
    const RHArray cards = allCards();
    std::vector<std::size_t> weights;
    for (int index = 0; index < cards.count(); ++index) {
        const RHDict card = cards.getDictionaryExAt(index);
        // A negative weight is raised to 0 before it becomes a std::size_t, where it would turn
        // into a huge number.
        weights.push_back(EventManager::get()->isDataForCurrentUser(card) ? std::max(card.getInt("weight", 1), 0) : 0);
    }
    return weights;
}

std::optional<int> drawCard(const std::vector<std::size_t>& weights) {
    // With weights {3, 0, 2} the sum is 5. A rest of 3 isn't below 3 and drops to 0, isn't below
    // 0, then is below 2, so index 2 is drawn. A card of weight 0 can't be hit.
    std::size_t rest = gxRandomBelow(std::accumulate(weights.begin(), weights.end(), std::size_t{0}));
    for (std::size_t index = 0; index < weights.size(); ++index) {
        if (rest < weights[index])
            return static_cast<int>(index);
        rest -= weights[index];
    }
    // Reached for an empty pool or when the weights are all 0.
    return std::nullopt;
}

bool canBeGiven(const RHDict& card) {
    return EventManager::get()->isDataForCurrentUser(card) &&
           (card.getString("ModelType") != "freePart" ||
            CarLockManager::get()->isCarIndexLocked(card.getInt("carIndex")));
}

} // namespace

void Player::addMysteryCard(int count) {
    const std::vector<std::size_t> weights = weightsOfCards();
    for (int drawn = 0; drawn < count; ++drawn) {
        const std::optional<int> index = drawCard(weights);
        if (!index)
            return;
        addMysteryCardByIndex(*index);
    }
}

void Player::addPayingMysteryCard(int count) {
    addMysteryCard(count);
    mysteryCardBought_ = gxSaturatedSum(mysteryCardBought_, count);
}

void Player::addMysteryCardByIndex(int poolIndex) {
    const RHDict card = RHDict::create();
    card.setInt("cardType", kMysteryCardType);
    // Stored counting from one: pool index 77 becomes 78.
    card.setInt("cardIndexWithinType", gxSaturatedSum(poolIndex, 1));
    getMysteryCardPool()->addObject(card.data());
    setShallSavePlayerData(true);
}

void Player::addMysteryCardByData(const RHDict& data) {
    if (data.isNull())
        return;
    const RHDict card = data.copy();
    card.setInt("cardType", kMysteryCardType);
    // The untouched data is nested in its copy, so the "cardType" set above doesn't show in it.
    card.setDictionary("cardWithinData", data);
    getMysteryCardPool()->addObject(card.data());
    setShallSavePlayerData(true);
}

void Player::addTutorialMysteryCard() {
    addMysteryCardByIndex(kFirstTutorialCard);
    addMysteryCardByIndex(kSecondTutorialCards[gxRandomBelow(std::size(kSecondTutorialCards))]);
}

int Player::checkIfMysteryCardIsOkay(int index) {
    const RHArray cards = allCards();
    if (cards.count() == 0)
        return 0;
    // The first card is passed over, unless it is the only one.
    const auto withinPool = [&](int wanted) { return std::min(std::max(wanted, 1), cards.count() - 1); };
    // In a pool of 10, 0 becomes 1 and 12 becomes 9. In a pool of one, the result is 0.
    index = withinPool(index);
    // The limit ends the loop even if no card can be given; the last index drawn is then returned
    // as it is. A draw of 0 also lands on card 1.
    for (int redraws = 0; redraws < kMostRedraws && !canBeGiven(cards.getDictionaryExAt(index)); ++redraws)
        index = withinPool(static_cast<int>(gxRandomBelow(cards.count())));
    return index;
}

int Player::getNumberOfUnrevealedMysteryCard() const {
    int count = 0;
    for (const RHDict card : GxForeach<GxDictionary>(getMysteryCardPool()))
        count += card.getInt("isRevealed") == 0;
    return count;
}
