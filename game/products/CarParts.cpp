/*
 * Looks up parts in the fixed table kAll, by step or by name, and reads paint colours from the
 * catalogue. Colours are addressed by number, as pickPaintColor() returns it and getPaintColor()
 * takes it.
 */
#include "products/CarParts.h"

#include "base/GxRandom.h"
#include "products/CarLockManager.h"
#include "storage/DiskDataManager.h"

namespace CarParts {
namespace {

template <class Condition>
const Part* findWhere(Condition fits) {
    const Part* part = std::find_if(std::begin(kAll), std::end(kAll), fits);
    return part == std::end(kAll) ? nullptr : part;
}

RHDict paints() {
    return RHDict(CarLockManager::get()->getPaintColor()).getDictionaryEx("PaintColor");
}

} // namespace

const Part* find(int step) {
    return findWhere([&](const Part& part) { return part.step == step; });
}

const Part* find(const std::string& name) {
    return findWhere([&](const Part& part) { return part.name == name; });
}

std::string useDefaultFrames() {
    DiskDataManager::addSpriteFramesWithEncryptedFile("newVidadOdore.plist");
    return "newVidadOdore_";
}

GxColor3B getPaintColor(int index) {
    return paints().getDictionaryEx("Paint" + std::to_string(index)).readAsRGB();
}

// The added 1 matches the keys: with 20 paints the result runs from 1 to 20, for "Paint1" to
// "Paint20".
int pickPaintColor() {
    return static_cast<int>(gxRandomBelow(paints().count())) + 1;
}

} // namespace CarParts
