/*
 * Takes the monthly and annual reports from the state of the game's managers and appends them to
 * the brand's saved lists. A monthly report is a snapshot that the next month is compared with. An
 * annual one turns running totals into the year's share by subtracting the earlier reports. The
 * "make" methods build first and then create the window, which is either shown or cleaned up.
 */
#include "brand/BrandManager.h"

#include "base/GxNumbers.h"
#include "base/GxRandom.h"
#include "base/GxText.h"
#include "brand/BrandAnnualReport.h"
#include "brand/BrandReport.h"
#include "brand/ReputationManager.h"
#include "events/EventManager.h"
#include "ext/GxForeach.h"
#include "ext/GxLocalize.h"
#include "ext/StringUtils.h"
#include "factory/MainGameLayer.h"
#include "platform/PlatformInterface.h"
#include "player/Player.h"
#include "products/CarLockManager.h"

namespace {

constexpr int kYearOfABrokenClock = 2017;

std::string anyOf(const RHArray& texts) {
    return texts.getStringAt(static_cast<int>(gxRandomBelow(texts.count())))->getText();
}

/// What the earlier years leave of a total.
int thisYearsShare(double total, const GxArray* earlierYears, const char* key) {
    // Works because each report stores only its own year's share. A total of 500 after years of
    // 200 and 180 leaves 120.
    for (const RHDict year : GxForeach<GxDictionary>(earlierYears))
        total -= year.getInt(key);
    return gxSaturatedInt(total);
}

int findModelBuiltMost() {
    const CarLockManager& catalogue = *CarLockManager::get();
    // Models are numbered from 1. Only a strictly higher count takes over, so ties go to the lower
    // number: counts of 3, 5 and 5 give model 2, and a year without cars gives model 1.
    int best = 1;
    for (int model = 2; model <= static_cast<int>(catalogue.getTotalNumberOfCar()); ++model) {
        if (catalogue.getNumberOfCarBuiltThisYear(model) > catalogue.getNumberOfCarBuiltThisYear(best))
            best = model;
    }
    return best;
}

} // namespace

// Months

void BrandManager::makeCurrentBrandReport() {
    buildNewBrandReport();
    // The index is taken after the build, which may have removed old reports and shifted the
    // places.
    BrandReport* window = BrandReport::create(static_cast<int>(allBrandReport_->count()) - 1);
    if (Player::get()->popupAreOn())
        Player::get()->getMainGameLayer()->addPopupWindow(window, 0);
    else
        window->cleanup();
}

void BrandManager::buildNewBrandReport() {
    // Must come before the copy, so that the snapshot holds the current average.
    computeCurQuality();
    const RHDict report = RHDict::create();
    // A copy, because the live info goes on changing while the report must keep this month's
    // values.
    report.setDictionary("brandInfo", info().copy());
    // Uses the month before it is advanced below, so the first report carries the first month.
    report.setString("currentDate", getCurrentDateInString());
    report.setString("recommandationString", getRecommandationString());
    report.setString(GxLocalizedKey("recommandationString"), getReferencedRecommandationString());
    // Stored as text without decimals: 12.6 becomes "13".
    report.setString("reputationValue", gxFormat("%.0f", ReputationManager::get()->getGeneralReputation()));
    allBrandReport_->addObject(report);

    // A whole year goes, so that every twelfth place still ends one.
    if (allBrandReport_->count() > kMaxSavedReports) {
        // Going from 101 reports to 89 leaves the same remainder by twelve, 5, which BrandReport
        // relies on to find a year's end.
        for (int month = 0; month < kMonthsPerYear; ++month)
            allBrandReport_->removeObjectAtIndex(0);
    }
    // Stays at the largest int instead of overflowing.
    currentMonth_ = gxSaturatedSum(currentMonth_, 1);
    Player::get()->setShallSaveBrandData(true);
}

GxDictionary* BrandManager::getBrandReportIndex(int index) const {
    return RHArray(allBrandReport_).getDictionaryAt(index);
}

std::string BrandManager::getCurrentDateInString() const {
    // A negative month would give a negative index into the names.
    const int month = std::max(currentMonth_, 0);
    // Month 14 with a first year of 2020 falls in 2021 and takes the third name, index 2.
    const int year = getFirstYearOfGame() + month / kMonthsPerYear;
    std::vector<std::string> names = StringUtils::split(GxLocalize("msg_brand_months"), ' ');
    // A translation with fewer than twelve names is padded with empty ones, so the index stays in
    // range.
    names.resize(kMonthsPerYear);
    const std::string linkWord = GxLocalize("msg_brand_year");
    // The link word brings its own space, so leaving it out doesn't double the gap. A year below 1
    // is replaced by the fixed one.
    return gxFormat("%s %s%i", names[month % kMonthsPerYear].c_str(), linkWord.empty() ? "" : (linkWord + " ").c_str(),
                    year < 1 ? kYearOfABrokenClock : year);
}

int BrandManager::getFirstYearOfGame() {
    return gxToInt(PlatformInterface::formatCurrentTime("yyyy").c_str());
}

std::string BrandManager::getRecommandationString() {
    return anyOf(RHDict(Player::get()->getTipsPool()).getArray("brand"));
}

std::string BrandManager::getReferencedRecommandationString() {
    return anyOf(RHDict(Player::get()->getTipsPool()).getLocalizedArray("brand"));
}

// Years

void BrandManager::makeCurrentAnnualReport() {
    buildNewAnnualReport();
    BrandAnnualReport* window = BrandAnnualReport::create(allAnnualReport_);
    if (Player::get()->popupAreOn())
        Player::get()->addPopupWindow(window, 0);
    else
        window->cleanup();
    // Happens whether or not the window is shown.
    reduceImageOverTime();
}

void BrandManager::buildNewAnnualReport() {
    Player& player = *Player::get();
    const RHDict report = RHDict::create();
    // Worked out before this report joins the list; otherwise it would be subtracted from itself.
    report.setInt("coinResult", thisYearsShare(player.getTotalCoinEarned(), allAnnualReport_, "coinResult"));
    report.setInt("carProduction", thisYearsShare(getTotalCarBuilt(), allAnnualReport_, "carProduction"));
    report.setInt("nbOfEmployee",
                  RHArray(player.getWorkerPool()).count() + RHArray(player.getFriendsWorkerPool()).count());
    // The full running time, not the year's share.
    report.setDouble("timeSpent", EventManager::get()->getFullTimeSpent());
    // Has to read the year's counts before they are reset below.
    report.setInt("mostSoldCarIndex", findModelBuiltMost());
    CarLockManager::get()->resetNumberOfCarBuiltThisYear();

    // Trimmed before the new one is added, so the list can reach 101 until saveData cuts it to
    // 100.
    if (allAnnualReport_->count() > kMaxSavedReports)
        allAnnualReport_->removeObjectAtIndex(0);
    allAnnualReport_->addObject(report);
    player.setShallSaveBrandData(true);
    // The reset counts belong to the car data, which is saved separately.
    player.setShallSaveCarLockData(true);
}
