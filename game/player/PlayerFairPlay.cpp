/*
 * Scores how doubtful the player's wealth and output look, and takes back what a changed clock may
 * have brought. checkCheaterProbability adds up the points of scoreWealth and scoreProduction,
 * keeps the sum in cheatingIndex_, reports a high one through reportPotentialCheater and lifts a
 * leaderboard ban when it is low. The clock has its own path: resetAllTimerAfterCheat saves first,
 * then cuts donuts and fuel down to the paid part and resets the running timers.
 */
#include "player/Player.h"

#include "base/GxNumbers.h"
#include "base/GxSafeName.h"
#include "base/GxText.h"
#include "events/EventLetters.h"
#include "events/EventManager.h"
#include "ext/GxForeach.h"
#include "player/CheatScore.h"
#include "player/SaveFileNames.h"
#include "products/CarLockManager.h"
#include "research/ResearchManager.h"
#include "services/GameManager.h"
#include "shops/CommercialShop.h"
#include "storage/DiskDataManager.h"
#include "ui/EventPrompt.h"
#include "ui/Notices.h"
#include "workers/WorkerManager.h"

namespace {

// One finding of scoreProduction brings 15 points and passes this by itself. Wealth alone passes
// only when somebody who never paid shows all four signs: 2 + 4 + 4 + 4 = 14.
constexpr int kHighestScoreWithoutReview = 12;

constexpr int kMuchCash = 10'000;
constexpr int kNotableCash = 6000;
constexpr float kLowestPriceOfCash = 0.001f;
constexpr double kManyCoins = 100'000'000;
constexpr int kManyDonuts = 1000;
constexpr int kManyMysteryCards = 100;
constexpr float kManyProducts = 10'000;
constexpr double kFewestSecondsPerProduct = 5;
constexpr float kFewestCoinsPerProduct = 300;

// Divides the dollars spent by the cash held. With 5 dollars and 20,000 cash the price is 0.00025,
// which is too cheap; with 50 dollars it is 0.0025, which passes.
bool isCashTooCheap(const Player& player, int cash) {
    if (player.getDollarSpent() <= 0 || cash <= kMuchCash)
        return false;
    const float price = static_cast<float>(player.getDollarSpent()) / cash;
    if (price < kLowestPriceOfCash)
        gxLog("price of cash: %f", price);
    return price < kLowestPriceOfCash;
}

int scoreWealth(const Player& player) {
    const bool neverPaid = player.getDollarSpent() == 0;
    const double coins = player.getGeneralCoinValue();
    // Anybody can write him a letter, and who seldom feeds his crew saves up the donuts of prizes and capsules.
    const int cash = player.getGeneralCashValue() - EventLetters::getGiven("cash");
    const int donuts = player.getGeneralDonutValue() - player.getPayingDonuts();
    int score = 0;
    if (neverPaid && cash > kMuchCash)
        score += 2;
    if (isCashTooCheap(player, cash))
        score += 4;
    // A balance above the recorded earnings can't come from play alone, so this also counts for
    // those who have paid.
    if (coins > kManyCoins && player.getTotalCoinEarned() < coins)
        score += 4;
    if (neverPaid && donuts > kManyDonuts)
        score += 4;
    if (neverPaid && player.getMysteryCardBought() > kManyMysteryCards)
        score += 4;
    return score;
}

int scoreProduction(const Player& player) {
    const auto built = static_cast<float>(player.getTotalCarBuilt());
    // Both ratios below divide by this number.
    if (built == 0)
        return 0;
    const double secondsPlayed = EventManager::get()->getFullTimeSpent();
    int score = 0;
    // 20,000 cars in 60,000 seconds are 3 seconds each, which scores.
    if (built > kManyProducts && secondsPlayed / built < kFewestSecondsPerProduct)
        score += 15;
    if (static_cast<float>(player.getTotalCoinEarned()) / built < kFewestCoinsPerProduct)
        score += 15;
    return score;
}

} // namespace

int Player::checkCheaterProbability() {
    int score = 0;
    if (isAntiCheatSystemIsOn()) {
        score = scoreWealth(*this);
        // Production is looked at only when wealth gave a reason or the cash, gifts included, is
        // above 6,000.
        if (score > 0 || generalCashValue_ > kNotableCash)
            score += scoreProduction(*this);
    }
    if (score > kHighestScoreWithoutReview)
        reportPotentialCheater();
    cheatingIndex_ = score;
    // With the system off the score is 0, but it still passes through here. A ban can only be
    // lifted at this place; a high score doesn't set one.
    if (score < kCheatScoreOfBan && banLeaderboard()) {
        setBanLeaderboard(false);
        setShallSavePlayerData(true);
    }
    gxLog("CHEAT PROBA %i", score);
    return score;
}

int Player::getTotalCarBuilt() const {
    const int modelCount = RHDict(CarLockManager::get()->getAllCarData()).count();
    const RHDict built = getCarBuiltData();
    int total = 0;
    // Models are numbered from 1, so the last one is modelCount itself.
    for (int model = 1; model <= modelCount; ++model)
        total = gxSaturatedSum(total, RHDict(built.getCarDictionary(model)).getInt("numberOfCarBuilt"));
    return total;
}

void Player::reportPotentialCheater() {
    gxLog("REPORT CHEATER CANDIDATE");
    const std::string userId = GameManager::get()->getCurrentUserId();
    // The id becomes part of the uploaded file's name.
    if (!gxIsPlainName(userId))
        return;
    uploadOnS3FilePath(DiskDataManager::getEncryptedDocumentPath(SaveFile::kPlayer),
                       gxFormat("cheater/MB%s.plist", userId.c_str()), false);
}

bool Player::allowedToUseGameCenter() const {
    return !banLeaderboard() && !cheatAreOn();
}

void Player::resetAllTimerAfterCheat() {
    if (hasUpdated())
        return;
    setShallSavePlayerData(true);
    // Saves the state from before the losses below, which is why the flag is raised a second time
    // after them.
    saveAllData(false);
    GameManager::get()->logGameEvent("TIME_CHEAT_FAILED");
    Notices::add({"changed clock", EventPrompt::createForTimeHasChanged});
    setCheated(true);
    generalDonutValue_ = payingDonuts_;
    generalFuelValue_ = payingFuel_;
    setShallSavePlayerData(true);

    CarLockManager::get()->resetBreeding();
    WorkerManager::get()->eraseAllTempWorker();
    if (ResearchManager::get()->isResearchActive())
        ResearchManager::get()->resetCurrentResearch();
    for (CommercialShop* shop : GxForeach<CommercialShop>(getCommercialShopLine()))
        shop->resetTimer();
}
