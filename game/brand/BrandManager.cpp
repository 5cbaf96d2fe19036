/*
 * Holds the brand's state in one dictionary, fills it with defaults, saves and loads it with the
 * reports, and keeps its image and quality figures. Quality comes in as a running total, which
 * computeCurQuality divides by the number of cars built. Image values move with consequences and
 * fade when an annual report is made. Some of the changes flag the save themselves; the others
 * leave that to the caller.
 */
#include "brand/BrandManager.h"

#include "player/Player.h"
#include "player/SaveFileNames.h"
#include "products/CarLockManager.h"
#include "storage/DiskDataManager.h"
#include "storage/SharedManager.h"

#include <algorithm>

namespace {

constexpr double kMaxImageValue = 100;
constexpr float kImagePercentKept = 80;

/// The key of each image value in a consequence, and in the brand info.
constexpr std::pair<const char*, const char*> kImageValues[] = {{"Sport", "sportinessValue"},
                                                                {"Confort", "comfortValue"},
                                                                {"Safety", "safetyValue"},
                                                                {"Luxury", "luxuryValue"},
                                                                {"Innovation", "innovationValue"}};

} // namespace

BrandManager* BrandManager::get() {
    return SharedManager<BrandManager>::get();
}

bool BrandManager::init() {
    gxLog("BRAND MANAGER INIT");
    DiskDataManager::addSpriteFramesWithEncryptedFile("logoBrand_default.plist");
    allBrandData_ = DiskDataManager::loadTable("brandData.plist");
    paintColorData_ = CarLockManager::get()->getPaintColor();
    // Gives the getters something to read before loadData runs.
    currentBrandInfo_ = getInitialBrandInfo();
    gxLog("BRAND MANAGER INIT COMPLETE");
    return true;
}

GxDictionary* BrandManager::getInitialBrandInfo() {
    const RHDict info = RHDict::create();
    info.setString("brandName", "Tulvex");
    info.setInt("brandLogoItem", 0);
    info.setInt("colorIndex1", 1);
    info.setInt("colorIndex2", 6);
    // Stays at 5 until the first car is built, although the total below starts at 0.
    info.setDouble("curQuality", 5);
    info.setInt("totalQuality", 0);
    for (const auto& [consequenceKey, infoKey] : kImageValues)
        info.setInt(infoKey, 0);
    return info;
}

void BrandManager::saveData() {
    // Without a name the info isn't a filled-in brand, and nothing is written over the existing
    // save.
    if (!info().hasObject("brandName"))
        return;
    // Drops the oldest entries first, until at most 100 are left in each list.
    for (GxArray* reports : {allBrandReport_, allAnnualReport_}) {
        while (reports->count() > kMaxSavedReports)
            reports->removeObjectAtIndex(0);
    }
    GxDictionary* save = GxDictionary::create();
    saveDataTo(save);
    DiskDataManager::saveDocument(save, SaveFile::kBrand);
}

void BrandManager::loadData() {
    loadDataFrom(DiskDataManager::loadDictionaryOrBackup(SaveFile::kBrand));
    // An info that is empty after loading starts again from the defaults.
    if (info().count() == 0)
        currentBrandInfo_ = getInitialBrandInfo();
}

std::string BrandManager::getBrandName() const {
    return info().getString("brandName");
}

void BrandManager::applyConsequenceOnImage(const RHDict& consequence) {
    const RHDict image = consequence.getDictionaryEx("image");
    for (const auto& [consequenceKey, infoKey] : kImageValues) {
        const double value = info().getDouble(infoKey) + image.getDouble(consequenceKey);
        // 95 plus 10 stops at 100, and 5 minus 10 at 0. The order of the arguments to max also
        // turns a NaN into 0.
        info().setDouble(infoKey, std::min(kMaxImageValue, std::max(0.0, value)));
    }
    Player::get()->setShallSaveBrandData(true);
}

// Each call keeps 80 per cent: 50 becomes 40, then 32. It doesn't flag the save;
// makeCurrentAnnualReport has done so by then, through buildNewAnnualReport.
void BrandManager::reduceImageOverTime() {
    for (const auto& [consequenceKey, infoKey] : kImageValues)
        info().setDouble(infoKey, static_cast<float>(info().getDouble(infoKey)) * kImagePercentKept / 100);
}

// Adds to the total only. The average is out of date until computeCurQuality runs.
void BrandManager::addQualityValue(int quality) {
    info().setDouble("totalQuality", info().getDouble("totalQuality") + quality);
}

void BrandManager::computeCurQuality() {
    // A total of 120 over 30 cars gives 4. The test also keeps a count of 0 out of the division.
    if (const int built = getTotalCarBuilt(); built > 0)
        info().setDouble("curQuality", info().getDouble("totalQuality") / built);
}

int BrandManager::getTotalCarBuilt() const {
    return Player::get()->getTotalCarBuilt();
}
