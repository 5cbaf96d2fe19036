/*
 * Finds a sprite name for a part of a model and loads the model's sheet on the way. The getters
 * for single parts pass their candidates to getElementSpriteNameFor, which draws one at random and
 * has addAllFrameToCacheForCarData put the frames into the shared cache. If the model's pictures
 * are in neither location, a default frame is named instead.
 */
#include "products/CarLockManager.h"

#include "base/GxRandom.h"
#include "graphics/GxSpriteFrameCache.h"
#include "graphics/GxTextureCache.h"
#include "products/Car.h"
#include "products/CarParts.h"
#include "storage/DiskDataManager.h"

std::string CarLockManager::getElementSpriteNameFor(int carIndex, const std::vector<std::string>& partNames) {
    // Also keeps the random draw from being asked for a number below 0.
    if (partNames.empty())
        return {};
    const std::string& pick = partNames[gxRandomBelow(partNames.size())];
    const RHDict entry = getEntry(carIndex);
    Car::addAllFrameToCache(entry, carIndex);
    if (addAllFrameToCacheForCarData(entry, carIndex))
        return entry.getString("GFX") + "_" + pick;
    // The default is always the first candidate, whichever was drawn: if "panel3" was picked,
    // "panel1" is used.
    return CarParts::useDefaultFrames() + partNames.front();
}

std::string CarLockManager::getEngineSpriteNameFor(int carIndex) {
    return getElementSpriteNameFor(carIndex, {"engine"});
}

std::string CarLockManager::getChassisSpriteNameFor(int carIndex) {
    return getElementSpriteNameFor(carIndex, {"chassis"});
}

std::string CarLockManager::getPanelSpriteNameFor(int carIndex) {
    return getElementSpriteNameFor(carIndex, {"panel1", "panel2", "panel3"});
}

std::string CarLockManager::getWheelsSpriteNameFor(int carIndex) {
    return getElementSpriteNameFor(carIndex, {"roue1", "roue2"});
}

// The order matters for the first name alone, as it is the one used with the default frames.
std::string CarLockManager::getRandomCarPartSpriteFrameForCarIndex(int carIndex) {
    return getElementSpriteNameFor(
        carIndex, {"panel1", "interior1", "interior2", "panel2", "panel3", "engine", "exhaust1", "roue1", "arm2"});
}

bool CarLockManager::addAllFrameToCacheForCarData(const RHDict& entry, int carIndex) {
    const PictureLocation location = isDataAvailableForCarIndex(carIndex);
    if (location == kPicturesMissing)
        return false;
    // Frame list and picture are taken from the same location, so a downloaded list is never
    // paired with the game's own picture.
    const std::string path = getSheetPath(entry.getString("GFX"), location);
    const RHDict sheet =
        convertDicToUseUniqueSpriteFrameName(DiskDataManager::deserializeDictFromEncryptedXML(path + ".plist"), entry);
    GxTexture* texture = GxTextureCache::get()->addImage(path + ".png");
    GX_ASSERT(texture, "a model's sheet has no readable picture");
    if (texture)
        GxSpriteFrameCache::get()->addSpriteFramesWithDictionary(sheet, texture);
    return true;
}

// Renames the frames within the given sheet and returns that same sheet. It has to be freshly
// read, as a second pass would put the prefix in front twice.
RHDict CarLockManager::convertDicToUseUniqueSpriteFrameName(const RHDict& sheet, const RHDict& entry) {
    GxDictionary* frames = sheet.getDictionary("frames");
    const std::string prefix = entry.getString("gfx") + "_";
    // The entries are listed before the dictionary is emptied, or there would be nothing to put
    // back under the new names.
    const std::vector<GxDictionary::Entry> plain = frames->entries();
    frames->removeAllObjects();
    for (const auto& [name, frame] : plain)
        frames->setObject(prefix + name, frame);
    return sheet;
}
