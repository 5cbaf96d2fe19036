/*
 * Keeps the player's coins, cash, donuts, fuel and experience, and takes payments in them or in
 * event variables. Additions are clamped, raise the save flag and may flash a HUD counter or
 * advance a quest. A payment either takes the full amount and returns true, or leaves the balance
 * alone, tells the player why in a popup or toast and returns false; a negative cash amount is
 * refused silently. Donuts and fuel keep a second count of the bought share, which has to move
 * together with the total. Prices in several currencies are checked in full before the first one
 * is paid.
 */
#include "player/Player.h"

#include "base/GxNumbers.h"
#include "events/EventManager.h"
#include "ext/GxAfter.h"
#include "ext/GxForeach.h"
#include "ext/GxLocalize.h"
#include "ext/RHDict.h"
#include "factory/FactoryHud.h"
#include "factory/HUDLayer.h"
#include "factory/LayerBuilder.h"
#include "factory/MainGameLayer.h"
#include "platform/PlatformInterface.h"
#include "player/DeferredSave.h"
#include "player/Energy.h"
#include "quests/LevelUpLayer.h"
#include "quests/QuestManager.h"
#include "scene/GxDirector.h"
#include "services/CashReport.h"
#include "store/CarShopLayer.h"
#include "store/NeedThisItem.h"
#include "ui/EventPrompt.h"
#include "ui/Notices.h"
#include "ui/Toast.h"

#include <algorithm>
#include <optional>

namespace {

using Need = NeedThisItem::Need;

constexpr const char* kWelcomeKitOffer = "welcomeKitOffer";
constexpr int kFirstLevelWithoutWelcomeKit = 10;
constexpr int kMostCoinsForTwoOffers = 1'500'000;

constexpr int kCashShortageZ = 101;
constexpr int kCashPromptZ = 1;
constexpr float kToastSeconds = 3;
constexpr float kToastFontSize = 16;
constexpr float kLevelUpDelay = 1;

// Without a HUD this does nothing, so balances can change while no counter is on screen.
void flash(void (HUDLayer::*counter)()) {
    if (HUDLayer* hud = factoryHud())
        (hud->*counter)();
}

// With a total of 8, a limit of 10 and a grant of 5 the result is 10. A total already above the
// limit would be pulled down to it, so callers return early when they hold the maximum.
int afterFreeGrant(const Energy& energy, int amount) {
    return std::min(gxSaturatedSum(energy.total, amount), energy.limit());
}

/// What was bought goes first.
void spendEnergy(int& total, int& bought, int amount) {
    total = gxSaturatedDifference(total, amount);
    // With 3 bought and 5 spent, the bought count stops at 0 and the other 2 come from the free
    // share. The total itself has no floor here, so callers check first that it covers the amount.
    bought = bought > 0 ? std::max(gxSaturatedDifference(bought, amount), 0) : 0;
}

// Levels count from 1, so level 3 starts at the entry with index 2. A missing table or entry gives
// 0.
int startOfLevel(const GxArray* thresholds, int level) {
    const auto* start = thresholds ? thresholds->at<GxString>(level - 1) : nullptr;
    return start ? start->intValue() : 0;
}

/// Each offer comes once in a player's life; its tutorial marker remembers that.
bool makeOfferOnce(Player& player, const std::string& offer) {
    // False sends the caller on to its next choice, either another offer or a plain notice.
    if (player.isTutorialFinished(offer))
        return false;
    EventManager::get()->addCustomEventByName(offer, EventManager::get()->getCustomOfferData());
    player.finishTutorial(offer);
    return true;
}

void offerMoreCash(Player& player) {
    // The condition reads the cash whenever it is called, not now, and holds the player by
    // reference, so the player must outlive the notice.
    if (!makeOfferOnce(player, kWelcomeKitOffer))
        Notices::add(
            {"no cash", EventPrompt::createForGetMoreCash, [&player] { return player.getGeneralCashValue() == 0; }});
}

void offerMoreDonuts(Player& player) {
    const int level = player.getGeneralPlayerLevel();
    // The order is the priority: the first offer that fits the level and was not made before wins,
    // and one call makes at most one. Level 9 can still get the welcome kit, level 10 goes
    // straight to the others.
    const std::pair<const char*, bool> offers[] = {
        {kWelcomeKitOffer, level < kFirstLevelWithoutWelcomeKit},
        {"donutOffer", level >= player.getDonutsOfferTreshold()},
        {"doubleComboOffer", level >= player.getDoubleComboOfferTreshold()},
        {"mysteryCardOffer", level >= player.getmysteryCardOfferTreshold()},
    };
    for (const auto& [offer, fitsLevel] : offers) {
        if (fitsLevel && makeOfferOnce(player, offer))
            return;
    }
    Notices::add(
        {"no donuts", EventPrompt::createForNoMoreDonuts, [&player] { return player.getGeneralDonutValue() == 0; }});
}

struct Callback {
    GxNode* target;
    GxMethod<GxObject*> selector;
};

// A shortage of exactly 1,500,000 still gets the twin proposal; one coin more gets the single one.
NeedThisItem* createCoinShortage(int missing, const std::optional<Callback>& callback) {
    if (missing > kMostCoinsForTwoOffers)
        return callback ? NeedThisItem::create(Need::Coins, missing, callback->target, callback->selector)
                        : NeedThisItem::create(Need::Coins, missing);
    return callback ? NeedThisItem::createTwinPropal(Need::Coins, missing, callback->target, callback->selector)
                    : NeedThisItem::createTwinPropal(Need::Coins, missing);
}

// With 30 coins and a price of 100, the popup asks for the missing 70 and the 30 stay untouched.
bool spendCoins(Player& player, int amount, const std::optional<Callback>& afterPurchase) {
    player.setShallSavePlayerData(true);
    const double coins = player.getGeneralCoinValue();
    if (amount > coins) {
        player.addPopupWindow(createCoinShortage(gxSaturatedInt(amount - coins), afterPurchase), 0);
        return false;
    }
    player.setGeneralCoinValue(coins - amount);
    return true;
}

// An empty identifier selects the variables of the current event.
RHDict variablesOf(const std::string& eventIdentifier) {
    EventManager* events = EventManager::get();
    return eventIdentifier.empty() ? events->getCurrentEventVariable()
                                   : events->getVariableForEventIdentifier(eventIdentifier);
}

float readVariable(const std::string& name, const std::string& eventIdentifier) {
    return static_cast<float>(variablesOf(eventIdentifier).getDouble(name));
}

} // namespace

// Returns the amount asked for, not what was really taken: a fine of 50 on 30 coins leaves 0 and
// returns -50. Fines do not lower the total of earned coins or the quest progress.
int Player::addCoins(int amount) {
    generalCoinValue_ = std::max(generalCoinValue_ + amount, 0.0); // A fine takes no more than there is.
    setShallSavePlayerData(true);
    if (amount > 0) {
        totalCoinEarned_ += amount;
        QuestManager::get()->incrementObjectiveAmount(OBJECTIVE_TYPE::CoinsEarned, amount);
    }
    flash(&HUDLayer::flashCoins);
    return amount;
}

void Player::addCash(int amount) {
    generalCashValue_ = std::max(gxSaturatedSum(generalCashValue_, amount), 0);
    setShallSavePlayerData(true);
    if (amount > 0)
        QuestManager::get()->incrementObjectiveAmount(OBJECTIVE_TYPE::CashEarned, amount);
    // Cash does more than raise the save flag as the other currencies do: it also requests a save
    // at once.
    shallSaveAllDataTurnOn();
    saveAfterThisAction();
    flash(&HUDLayer::flashCash);
}

// At or above the maximum nothing changes, so a total that purchases pushed past it is not cut
// back. The bought count stays as it is.
void Player::addFreeDonuts(int amount) {
    if (generalDonutValue_ >= getMaxDonut())
        return;
    generalDonutValue_ = afterFreeGrant(Energy::donutsOf(*this), amount);
    flash(&HUDLayer::flashDonuts);
    setShallSavePlayerData(true);
}

// Bought donuts ignore the maximum and raise both counts, which lets spendEnergy use them up
// first.
int Player::addPayingDonuts(int amount) {
    flash(&HUDLayer::flashDonuts);
    generalDonutValue_ = std::max(gxSaturatedSum(generalDonutValue_, amount), 0);
    payingDonuts_ = std::max(gxSaturatedSum(payingDonuts_, amount), 0);
    setShallSavePlayerData(true);
    return amount;
}

// Stops at the maximum, but raises the save flag even then.
void Player::addOneDonuts() {
    if (generalDonutValue_ < getMaxDonut())
        ++generalDonutValue_;
    setShallSavePlayerData(true);
}

// Same rules as addFreeDonuts: no change once the maximum is reached, otherwise a grant capped at
// the limit.
void Player::addFreeFuel(int amount) {
    if (generalFuelValue_ >= getMaxFuel())
        return;
    generalFuelValue_ = afterFreeGrant(Energy::fuelOf(*this), amount);
    flash(&HUDLayer::flashFuel);
    setShallSavePlayerData(true);
}

// Like bought donuts, bought fuel may pass the maximum and enters both counts.
int Player::addPayingFuel(int amount) {
    generalFuelValue_ = std::max(gxSaturatedSum(generalFuelValue_, amount), 0);
    payingFuel_ = std::max(gxSaturatedSum(payingFuel_, amount), 0);
    setShallSavePlayerData(true);
    return amount;
}

void Player::addOneFuel() {
    if (generalFuelValue_ < getMaxFuel())
        ++generalFuelValue_;
    setShallSavePlayerData(true);
}

void Player::restoreDonutAfterNimb() {
    const double now = PlatformInterface::getCurrentTime();
    // Credits one kind of energy for the time since its last credit in this session, or since the
    // last play if there was none. With a last play at 1000, a call at 1600 credits 600 and
    // another at 1700 only 100.
    const auto credit = [&](const Energy& energy, double& creditedUntil) {
        const double since = creditedUntil != 0 ? creditedUntil : lastTimeOfPlay_;
        // Moved forward even when nothing is refilled; without this the next call would credit the
        // same stretch again.
        creditedUntil = now;
        // A last play time of 0 means there is no stretch to measure, so the total is kept.
        return std::max(lastTimeOfPlay_ != 0 ? energy.refilled(now - since, energy.limit()) : energy.total, 0);
    };
    generalDonutValue_ = credit(Energy::donutsOf(*this), session_.donutsCreditedUntil);
    generalFuelValue_ = credit(Energy::fuelOf(*this), session_.fuelCreditedUntil);
    setShallSavePlayerData(true);
}

void Player::addXp(double amount) {
    const int before = generalXpValue_;
    const int oldLevel = generalPlayerLevel_;
    // A loss stops at the start of the current level: if that is 500, losing 50 from 520 gives
    // 500, not 470. The inner minimum covers experience that already lies below that start, so a
    // loss cannot raise it.
    generalXpValue_ = gxSaturatedSum(before, amount);
    if (amount > 0)
        QuestManager::get()->incrementObjectiveAmount(OBJECTIVE_TYPE::ExperienceGained, amount);
    else // A level that was reached stays: its gifts would come twice.
        generalXpValue_ = std::max(generalXpValue_, std::min(before, startOfLevel(getXpData(), oldLevel)));

    // The level is the number of thresholds reached: with 0, 100 and 250, an experience of 120
    // gives level 2. This matches startOfLevel only while the table ascends. Without a table the
    // old level stays.
    if (const GxArray* thresholds = getXpData(); thresholds && !thresholds->isEmpty()) {
        generalPlayerLevel_ = 0;
        for (const GxString* threshold : GxForeach<GxString>(thresholds))
            generalPlayerLevel_ += threshold->doubleValue() <= generalXpValue_;
    }
    gxLog("generalPlayer level %i", generalPlayerLevel_);

    // The permission is withdrawn as soon as the screen is scheduled, so another level gained
    // during the delay does not schedule a second one.
    if (generalPlayerLevel_ != oldLevel && canShowLevelUp() && mainGameLayer_) {
        gxAfter(mainGameLayer_.data(), kLevelUpDelay, [this] { displayLevelUp(); });
        setCanShowLevelUp(false);
        setLevelUpPiles(LevelUpLayer::kPileCount);
    }
    flash(&HUDLayer::flashXp);
    setShallSavePlayerData(true);
}

bool Player::substractCash(int amount, GxCallFunc* afterPurchase) {
    if (amount < 0)
        return false;
    // The cast makes the subtraction run in double, where it cannot overflow an int.
    const double pending = static_cast<double>(pendingAwardedCash_) - pendingSpentCash_;
    // Pending cash does not count here; only cash already in the balance can pay.
    const bool canPay = amount <= generalCashValue_;
    if (canPay) {
        generalCashValue_ -= amount;
        setShallSavePlayerData(true);
        // The exchange runs only once the sum is zero, so the permission is not used up earlier.
        // It then stays off until set again, as beginNewDay does.
        if (generalCashValue_ + pending == 0 && std::exchange(canDisplayAGetFreeCash_, false))
            offerMoreCash(*this);
    } else if (cheatAreOn() || PlatformInterface::isConnectedToNet()) {
        const int missing = gxSaturatedInt(pending + amount - generalCashValue_);
        addPopupWindow(NeedThisItem::create(Need::Cash, missing, afterPurchase), kCashShortageZ);
    } else {
        // Reached only offline with cheats off; afterPurchase is not used on this path.
        addPopupWindow(EventPrompt::createForNoInternet(), kCashPromptZ);
    }
    saveAfterThisAction();
    return canPay;
}

bool Player::substractCoins(int amount) {
    return spendCoins(*this, amount, std::nullopt);
}

bool Player::substractCoins(int amount, GxNode* target, GxMethod<GxObject*> afterPurchase) {
    return spendCoins(*this, amount, Callback{target, afterPurchase});
}

bool Player::substractDonuts(int amount) {
    const bool canPay = amount <= generalDonutValue_;
    if (canPay)
        spendEnergy(generalDonutValue_, payingDonuts_, amount);
    else
        addPopupWindow(NeedThisItem::createTwinPropal(Need::Donuts, amount), 0);
    // Also runs after a refusal, so a player who already stood at 0 can get the offer. The flag
    // lets one through until it is set again.
    if (generalDonutValue_ == 0 && std::exchange(canDisplayADonutsPrompt_, false))
        offerMoreDonuts(*this);
    setShallSavePlayerData(true);
    return canPay;
}

bool Player::substractFuel(int amount) {
    if (amount > generalFuelValue_) {
        addPopupWindow(NeedThisItem::createTwinPropal(Need::Fuel, amount), 0);
        return false;
    }
    spendEnergy(generalFuelValue_, payingFuel_, amount);
    setShallSavePlayerData(true);
    return true;
}

bool Player::substractToVariable(const std::string& variableName, int amount, const std::string& eventIdentifier) {
    const float value = readVariable(variableName, eventIdentifier);
    // The test comes before the write, so a refusal leaves the variable unchanged.
    if (value < amount) {
        if (const auto toast = Toast::create(GxLocalize("msg_not_enought_variable"), kToastSeconds, kToastFontSize))
            toast->show();
        return false;
    }
    variablesOf(eventIdentifier).setInt(variableName, gxSaturatedInt(value - amount));
    setShallSaveEventData(true);
    return true;
}

// Works in two passes, so a price in coins and donuts takes no coins when the donuts fall short.
// The factor is a surcharge on the listed price: 0 charges it as it stands, and 0.5 turns 200 into
// 300.
bool Player::payPriceForDic(const RHDict& price, float factor) {
    const std::string variable = price.getString("variableName");
    const std::string event = price.getString("variableIdentifier");
    struct Currency {
        const char* key;
        std::function<bool(int)> covers;
        std::function<bool(int)> pay;
    };
    // Each covers test has to agree with its pay function, or the second pass could fail halfway.
    // The variable test is the exact negation of the one in substractToVariable, and the cash test
    // refuses negative amounts as substractCash does.
    const Currency currencies[] = {
        {"priceInCash", [&](int n) { return n >= 0 && n <= generalCashValue_; },
         [](int n) { return payCash(n, "Event payPrice"); }},
        {"priceInCoins", [&](int n) { return n <= generalCoinValue_; }, [&](int n) { return substractCoins(n); }},
        {"priceInDonuts", [&](int n) { return n <= generalDonutValue_; }, [&](int n) { return substractDonuts(n); }},
        {"priceInFuel", [&](int n) { return n <= generalFuelValue_; }, [&](int n) { return substractFuel(n); }},
        {"priceInVariable", [&](int n) { return !(readVariable(variable, event) < n); },
         [&](int n) { return substractToVariable(variable, n, event); }},
    };

    std::vector<std::pair<const Currency*, int>> due;
    for (const Currency& currency : currencies) {
        const int listed = price.getInt(currency.key);
        if (listed == 0)
            continue;
        const int amount = gxSaturatedInt((factor + 1) * listed);
        // This payment fails, and shows the player what is missing.
        if (!currency.covers(amount))
            return currency.pay(amount);
        due.emplace_back(&currency, amount);
    }
    // The results can be ignored because each amount was covered above, and no currency appears
    // twice to drain another's balance.
    for (const auto& [currency, amount] : due)
        currency->pay(amount);
    return true;
}

// The layer is created before the shop is asked for, and the category is set before the scene is
// pushed, so the shop comes up with it already active. Without a shop the scene is pushed all the
// same.
void Player::openShopOnCategory(int category) {
    GxScene* scene = LayerBuilder::get()->createShopLayer();
    if (CarShopLayer* store = getShopScene())
        store->setActiveCategory(static_cast<StoreCategory>(category));
    GxDirector::get()->pushScene(scene);
}
