/*
 * Divides the models, in the order of their numbers, into the album's rows and works out how far
 * each row has come. The definitions give sizes, titles and rewards, while the saved list holds
 * the level last paid for each row. Levels are judged once, in the constructor, so models built
 * later count only in a new object. A reward is due as long as a row's level exceeds the paid one,
 * and collectReward closes that gap.
 */
#include "collection/CollectionRows.h"

#include "ext/GxLocalize.h"
#include "player/Player.h"
#include "products/CarLockManager.h"
#include "services/CashReport.h"

#include <algorithm>
#include <climits>

namespace {

constexpr int kUsualRowSize = 4;
constexpr const char* kRewarded = "PlayerHasAchievedGoal";
constexpr const char* kAmounts = "RewardPerRowAndStage";
constexpr const char* kTitle = "displayTextBar";

/// What every model of a row needs for level 1, 2...
constexpr struct {
    int built, stageKit;
    const char* text;
} kObjectives[] = {{1, 0, "lbl_collection_complete_line"},
                   {0, 2, "lbl_collection_upgrade_car_stage2"},
                   {0, 3, "lbl_collection_upgrade_car_stage3"},
                   {0, 4, "lbl_collection_upgrade_car_stage4"},
                   {300, 0, "lbl_collection_build_300_units"}};

CarLockManager& catalogue() {
    return *CarLockManager::get();
}

int modelCount() {
    return static_cast<int>(catalogue().getTotalNumberOfCar());
}

// A row is as good as its weakest model, so the lowest values decide. With a minimum of 1 built
// and stage kit 2, levels 5, 4 and 3 fail and the result is 2. Each level is tested alone: 300
// built of each model give 5 whatever the stage kits. The count must be at least 1, since an empty
// row would reach the top level.
int judgeModels(int row, int first, int count) {
    int built = INT_MAX;
    int stageKit = INT_MAX;
    for (int model = first; model < first + count; ++model) {
        gxLog("line %i stageKit %i number of car per row :%i", row, catalogue().getStageKitForCarIndex(model), count);
        built = std::min(built, catalogue().getNumberOfCarBuilt(model));
        stageKit = std::min(stageKit, catalogue().getStageKitForCarIndex(model));
    }
    int level = CollectionRows::kTopLevel;
    while (level > 0 && (built < kObjectives[level - 1].built || stageKit < kObjectives[level - 1].stageKit))
        --level;
    return level;
}

void pay(CollectionRows::Reward reward) {
    if (!reward.isCash) {
        Player::get()->addPayingDonuts(reward.amount);
        return;
    }
    Player::get()->addCash(reward.amount);
    reportCashGain(reward.amount, "collection line reward");
}

} // namespace

CollectionRows::CollectionRows()
    : definitions_(RHDict(catalogue().getAllCarAndCollectionData()).getArrayEx(CarLockManager::kAlbumRowsKey)),
      saved_(RHDict(catalogue().getCollectionData()).getArrayEx(CarLockManager::kAlbumRowsKey)) {
    checkLevelOfCompletitionForEachLine();
}

int CollectionRows::getCount() const {
    // Ten models in rows of 4 leave 6, then 2, which makes 3 rows; eight make exactly 2.
    int row = 1;
    for (int left = modelCount(); left > getSize(row); ++row)
        left -= getSize(row);
    return row;
}

int CollectionRows::getSize(int row) const {
    if (row > definitions_.count())
        return kUsualRowSize;
    // At least 1, because the album closes a row when its card count equals the size, which a size
    // of 0 would never allow.
    return std::max(definitions_.getDictionaryExAt(row - 1).getInt(CarLockManager::kAlbumRowsKey), 1);
}

bool CollectionRows::hasTitle(int row) const {
    return definitions_.getDictionaryExAt(row - 1).hasObject(kTitle);
}

std::string CollectionRows::getTitle(int row) const {
    return definitions_.getDictionaryExAt(row - 1).getLocalizedString(kTitle);
}

void CollectionRows::checkLevelOfCompletitionForEachLine() {
    gxLog("checkLevelOfCompletitionForEachLine");
    // The last defined row is judged as one of the usual size, whatever it says.
    const auto judgedSize = [this](int row) { return row < definitions_.count() ? getSize(row) : kUsualRowSize; };
    // Only full rows are judged: ten models in rows of 4 give two levels, and the last two models
    // none. The step needs the old row's size, so first moves on before row does.
    for (int row = 1, first = 1; judgedSize(row) <= modelCount() - first + 1; first += judgedSize(row), ++row)
        levels_.push_back(judgeModels(row, first, judgedSize(row)));
}

int CollectionRows::getLevel(int row) const {
    // A row that wasn't judged counts as 0. The paid level is the floor, so a lower judgement
    // can't take it back.
    return std::max(row <= static_cast<int>(levels_.size()) ? levels_[row - 1] : 0, getRewardedLevel(row));
}

int CollectionRows::getRewardedLevel(int row) const {
    return std::clamp(saved_.getDictionaryExAt(row - 1).getInt(kRewarded), 0, kTopLevel);
}

std::string CollectionRows::getObjectiveString(int level) {
    if (level < 0 || level > kTopLevel)
        return " ";
    return GxLocalize(level == kTopLevel ? "lbl_collection_objectives_completed" : kObjectives[level].text);
}

CollectionRows::Reward CollectionRows::getReward(int row) const {
    const RHDict definition = definitions_.getDictionaryExAt(row - 1);
    // Paid level 1 and reached level 3 give the third amount, and the second is passed over. With
    // nothing waiting, it is the amount that follows the paid level.
    const int level = isRewardWaiting(row) ? getLevel(row) : getRewardedLevel(row) + 1;
    const std::string type = definition.getString("rewardType");
    return {definition.getArrayEx(kAmounts).getIntAt(level - 1), type.empty() || type == "cash"};
}

std::optional<CollectionRows::Reward> CollectionRows::collectReward(int row) const {
    const int level = getLevel(row);
    // Without an amount for the level, nothing is paid or recorded, so the reward stays due.
    if (!isRewardWaiting(row) || level > definitions_.getDictionaryExAt(row - 1).getArrayEx(kAmounts).count())
        return std::nullopt;
    // Must be read before the level is recorded: afterwards nothing waits, and getReward would
    // answer for the next level.
    const Reward reward = getReward(row);
    while (saved_.count() < row)
        saved_.addObject(RHDict::create()); // The row is younger than the game.
    saved_.getDictionaryExAt(row - 1).setInt(kRewarded, level);
    Player::get()->setShallSaveCarLockData(true);
    pay(reward);
    return reward;
}
