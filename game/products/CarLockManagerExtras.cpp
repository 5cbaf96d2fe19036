/*
 * Brings further models into the catalogue while the game runs, from a downloaded document or from
 * a quest. A download is merged by loadExtraCarData, then the new models get their lock statuses,
 * and then pictures that neither the game nor the documents folder holds are fetched. Quest
 * changes are laid over the catalogue's entries by loadExtraCars, which keeps the first state of
 * each in allSavedCarData_, and loadOriginalCars puts that state back. Sheet paths are handled
 * without their extension, since a sheet is a frame list and a picture of the same name.
 */
#include "products/CarLockManager.h"

#include "base/GxSafeName.h"
#include "events/OnlineEventWindow.h"
#include "platform/PlatformInterface.h"
#include "player/Player.h"
#include "storage/DiskDataManager.h"
#include "storage/PublishedFaults.h"
#include "storage/RemoteAssetsManager.h"
#include "storage/RemoteLanguageManager.h"

#include <algorithm>

namespace {

constexpr const char* kExtraCatalogue = "Extra_Car_data.plist";

/// Laid over the game's own, a part of a species would be one that nobody can see, raise or sell.
bool isWhole(const RHDict& species) {
    constexpr const char* kNeeded[] = {"PriceCoins", "SaleValue", "totalWp", "steps"};
    return std::all_of(std::begin(kNeeded), std::end(kNeeded), [&](const char* key) { return species.hasObject(key); });
}

// Half a sheet counts as none, so a download that stopped between the two files is asked for
// again.
bool sheetExists(const std::string& path) {
    return PlatformInterface::fileExists(path + ".plist") && PlatformInterface::fileExists(path + ".png");
}

void redrawEventWindow() {
    if (OnlineEventWindow* window = Player::get()->getCurrentOnlineEventWindow())
        window->redrawSoon();
}

/// The frame list, then the picture. The answer is the picture's.
template <class Cache>
void downloadSheet(const std::string& gfx, std::function<void(bool)> done) {
    // The picture is requested whether or not the frame list arrived, as the first answer is
    // ignored.
    Cache::get()->cacheDictionary(gfx + ".plist", [gfx, done](bool) { Cache::get()->cacheImage(gfx + ".png", done); });
}

// The language's own pictures are tried first, and the general ones are asked for only if that
// picture doesn't arrive. The event window is redrawn once a picture is there.
void downloadPictures(const std::string& gfx) {
    downloadSheet<RemoteLanguageManager>(gfx, [gfx](bool hasArrived) {
        if (hasArrived) {
            redrawEventWindow();
            return;
        }
        downloadSheet<RemoteAssetsManager>(gfx, [](bool hasArrived) {
            if (hasArrived)
                redrawEventWindow();
        });
    });
}

} // namespace

void CarLockManager::checkIfCarDataAreAvailableOnServer() {
    RemoteLanguageManager::get()->cacheDictionary(kExtraCatalogue, [](bool isTranslated) {
        if (isTranslated)
            DiskDataManager::get()->updateLocalizedStrings();
        // Asked for whether or not a translation arrived, so a language without one still gets the
        // models.
        RemoteAssetsManager::get()->cacheDictionary(kExtraCatalogue, [](bool hasArrived) {
            if (!hasArrived)
                return;
            // The order matters: merging may add models, these need a lock status, and the picture
            // search goes through the merged catalogue.
            CarLockManager* catalogue = get();
            catalogue->loadExtraCarData();
            catalogue->addMissingLockStatuses();
            catalogue->preCacheAllCarPlistAndPng();
            Player::get()->checkIfNewCarInCollection();
        });
    });
}

void CarLockManager::loadExtraCarData() {
    const std::string path = DiskDataManager::getEncryptedDocumentPath(kExtraCatalogue);
    if (!PlatformInterface::fileExists(path))
        return;
    const RHDict extra = DiskDataManager::deserializeDictFromEncryptedXML(path);
    // Taken before the version check, so the tutorial's car is updated even when the models are
    // ignored.
    if (extra.hasDictionary("TutorialCar"))
        tutorialCar_ = extra.getDictionaryEx("TutorialCar");
    if (!areSpeciesForThisGame(extra))
        return gxLogOnce("The models of '%s' are ignored: its version must be %g, the game's own, or higher",
                         kExtraCatalogue, PlatformInterface::appVersion());

    const RHDict models = extra.getDictionary("CarPool");
    bool isMended = false;
    for (const std::string& key : models.getAllKeys()) {
        // A whole species replaces the known entry completely; the two aren't merged key by key.
        if (const RHDict entry = models.getObject<GxDictionary>(key); isWhole(entry)) {
            allCarData_->setObject(key, entry);
            continue;
        }
        gxLogOnce("'%s': %s is ignored, since it is no whole species", kExtraCatalogue, key.c_str());
        // The known entry goes back into the document in place of the incomplete one. A species
        // that the game doesn't know either is just skipped.
        if (auto* known = allCarData_->get<GxDictionary>(key)) {
            models.setDictionary(key, known);
            isMended = true;
        }
    }
    if (isMended) // Or the next start wouldn't know a species that is being raised.
        DiskDataManager::saveDocument(extra, kExtraCatalogue);
    // An empty list leaves the present album rows as they are.
    if (GxArray* rows = extra.getArray(kAlbumRowsKey); !rows->isEmpty())
        allCarAndCollectionData_->setObject(kAlbumRowsKey, rows);
}

std::string CarLockManager::getSheetPath(const std::string& gfx, PictureLocation location) {
    if (location == kPicturesInDocuments)
        return DiskDataManager::getEncryptedDocumentPath(gfx);
    // The path is looked up for the picture, whose extension is then cut off, so that both
    // locations give a path to which ".plist" or ".png" can be added.
    const std::string picture = DiskDataManager::getEncryptedResourcePath(gfx + ".png");
    return picture.substr(0, picture.rfind('.'));
}

CarLockManager::PictureLocation CarLockManager::isDataAvailableForCarIndex(int carIndex) const {
    const std::string gfx = getEntry(carIndex).getString("GFX");
    // The name becomes part of a file path, so one that isn't plain counts as having no pictures.
    if (!gxIsPlainName(gfx))
        return kPicturesMissing;
    // Pictures that come with the game win over downloaded ones of the same name.
    if (sheetExists(getSheetPath(gfx, kPicturesInResources)))
        return kPicturesInResources;
    const std::string downloaded = getSheetPath(gfx, kPicturesInDocuments);
    if (!sheetExists(downloaded))
        return kPicturesMissing;
    gxLog("textureFinalPath %s.png", downloaded.c_str());
    return kPicturesInDocuments;
}

void CarLockManager::preCacheAllCarPlistAndPng() {
    for (int model = 1; model <= getModelCount(); ++model) {
        const std::string gfx = getEntry(model).getString("GFX");
        // The name needs its own check, since a name that isn't plain is reported as missing too
        // and would otherwise be requested.
        if (gxIsPlainName(gfx) && isDataAvailableForCarIndex(model) == kPicturesMissing)
            downloadPictures(gfx);
    }
}

void CarLockManager::loadExtraCars(GxDictionary* questCars) {
    const RHDict changes = questCars;
    for (const std::string& key : changes.getAllKeys()) {
        const RHDict entry = allCarData_->get<GxDictionary>(key);
        if (entry.isNull()) {
            gxLogOnce("A quest changes %s, which the catalogue lacks", key.c_str());
            continue;
        }
        // Saved only the first time. If one quest changes a price from 100 to 80 and a second one
        // to 60, saving again would keep the 80, and loadOriginalCars could no longer return to
        // 100.
        if (!allSavedCarData_->objectForKey(key))
            allSavedCarData_->setObject(key, entry.copy());
        entry.copyAll(changes.getDictionaryEx(key));
    }
}

void CarLockManager::loadOriginalCars() {
    gxLog("LOAD original Cars");
    RHDict(allCarData_).copyAll(allSavedCarData_);
    // Emptied so that the next quest saves the entries afresh.
    allSavedCarData_->removeAllObjects();
}
