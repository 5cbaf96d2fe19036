/*
 * Turns catalogue entries into what can be shown of a car: texts, colours, figures with units and
 * a picture. Most methods pass the car index to getEntry() and read a key of that entry, the
 * technical texts through performanceText(), which looks one dictionary deeper. The two figure
 * labels take computed numbers instead and share makeFigure(). The index is not checked here, so
 * callers must pass one that getEntry() accepts.
 */
#include "products/CarLockManager.h"

#include "ext/GxLabelTTFUtil.h"
#include "ext/GxLocalize.h"
#include "ext/StringUtils.h"
#include "player/Player.h"
#include "products/CarRenderer.h"
#include "ui/Layout.h"
#include "ui/Palette.h"

namespace {

GxString* performanceText(const RHDict& entry, const char* key) {
    return GxString::create(entry.getDictionaryEx("Performance").getLocalizedString(key));
}

void addHardShadow(HDLabelTTF* label) {
    GxSprite* shadow = GxSpriteExt::makeShadowSprite(label);
    shadow->setOpacity(255);
    shadow->setColor({64, 80, 80});
}

/// A number with its unit to the right.
HDLabelTTF* makeFigure(int value, float fontSize, GxColor3B color, const std::string& unit) {
    HDLabelTTF* number = GxLabelTTFUtil::create(std::to_string(value), fontSize);
    number->setColor(color);
    addHardShadow(number);
    // The unit is a child of the number, so it moves with it. It starts one point right of and
    // above the number's lower right corner, and gets a shadow of its own.
    addHardShadow(addLabel(number, unit, 8, ofParent(1, 0) + GxPoint(1, 1)).anchor(0, 0).color({142, 213, 239}));
    return number;
}

} // namespace

GxString* CarLockManager::getLocalizedCarNameForIndex(int carIndex) const {
    return GxString::create(getEntry(carIndex).getLocalizedString("Name"));
}

GxString* CarLockManager::getLocalizedEngineStringForIndex(int carIndex) const {
    return performanceText(getEntry(carIndex), "engine");
}

GxString* CarLockManager::getLocalizedFuel(int carIndex) const {
    return performanceText(getEntry(carIndex), "fuel");
}

GxString* CarLockManager::getLocalizedEnginePosition(int carIndex) const {
    return performanceText(getEntry(carIndex), "enginePosition");
}

GxString* CarLockManager::getLocalizedLayoutString(int carIndex) const {
    return performanceText(getEntry(carIndex), "layout");
}

// Has the description laid out as labels, then reads their texts back and joins them with spaces.
// Children that are not labels are skipped. Labels "Fast " and "car" give "Fast car ", with a
// space at the end; no labels give an empty string.
std::string CarLockManager::getDescriptionStringForCarIndex(int carIndex) const {
    GxNode* words = Player::get()->getColoredLabelWithString(getEntry(carIndex).getString("Description"), {100, 100},
                                                             GxTextAlignment::Center, 8, kGxWhite, /*shadow*/ false);
    std::string text;
    for (const GxNode* child : words->getChildren()) {
        if (const auto* word = dynamic_cast<const HDLabelTTF*>(child))
            text += StringUtils::trim(word->getString()) + " ";
    }
    words->removeAllChildren();
    return text;
}

GxArray* CarLockManager::getCarCategory(int carIndex) const {
    return getEntry(carIndex).getArray("category");
}

std::string CarLockManager::getVersionStringForCarIndex(int carIndex) const {
    return getEntry(carIndex).getString("version");
}

int CarLockManager::getMenuColorIndexForCarIndex(int carIndex) const {
    return getEntry(carIndex).getInt("menuColorIndex");
}

// Expects four numbers separated by commas, alpha last: "255,0,0,128" is a half transparent red.
// Any other count, as in "10,20,30", gives opaque white. A number above 255 wraps round in the
// cast, so 300 becomes 44.
GxColor4B CarLockManager::getColorForReveal(int carIndex) const {
    const std::vector<std::string> parts = StringUtils::split(getEntry(carIndex).getString("revealColor"), ',');
    if (parts.size() != 4)
        return {255, 255, 255, 255};
    const auto part = [&](int index) { return static_cast<std::uint8_t>(StringUtils::parseInt(parts[index])); };
    return {part(0), part(1), part(2), part(3)};
}

HDLabelTTF* CarLockManager::getWpLabel(int carIndex) const {
    return makeFigure(getTotalWpForCar(carIndex), 14, kBrightGreen, GxLocalize("msg_working_point"));
}

HDLabelTTF* CarLockManager::getPerformanceLabel(int carIndex) const {
    // The figure depends on the car's current stage kit, so a label made earlier does not follow a
    // later change.
    const int performance = getPerformanceForCarIndex(carIndex, getStageKitForCarIndex(carIndex));
    return makeFigure(performance, 11, {255, 165, 200}, GxLocalize("msg_hit_points"));
}

GxSprite* CarLockManager::getDefaultColorCar(int carIndex, GxNode* parent) const {
    // The last argument is `force`: an avatar that is already kept may be reused.
    return CarRenderer::get()->renderAvatarOfCar(parent, carIndex, getMenuColorIndexForCarIndex(carIndex), false,
                                                 false);
}
