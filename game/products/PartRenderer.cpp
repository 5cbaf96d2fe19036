/*
 * Turns a part number into a picture or a localized name through one table, after isPart() has
 * ruled out numbers that have no row.
 */
#include "products/PartRenderer.h"

#include "base/GxText.h"
#include "ext/GxLocalize.h"
#include "graphics/GxSprite.h"
#include "products/CarLockManager.h"

namespace {

// The rows follow the part numbers from kFirstPart on, so their order matters: part 17 reads row
// 17 - 15 = 2, the panel. A wider range of parts needs a row for each new number.
constexpr struct {
    const char* name;
    std::string (CarLockManager::*pickFrame)(int carIndex);
} kParts[] = {
    {"msg_engine", &CarLockManager::getEngineSpriteNameFor},
    {"msg_frame", &CarLockManager::getChassisSpriteNameFor},
    {"msg_panel", &CarLockManager::getPanelSpriteNameFor},
    {"msg_wheels", &CarLockManager::getWheelsSpriteNameFor},
};

} // namespace

GxSprite* PartRenderer::getSpriteByPartIndex(int partIndex, int carIndex) {
    if (!isPart(partIndex))
        return nullptr;
    return GxSprite::create((CarLockManager::get()->*kParts[partIndex - kFirstPart].pickFrame)(carIndex));
}

std::string PartRenderer::getPartName(int partIndex) {
    return isPart(partIndex) ? GxLocalize(kParts[partIndex - kFirstPart].name) : "";
}

std::string PartRenderer::describePart(int partIndex, int carIndex) {
    return gxFormatText(GxLocalize("lbl_part_for_model"), getPartName(partIndex), carIndex);
}
