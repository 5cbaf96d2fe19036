/*
 * Finds the picture and name of a collectable part. Amber, bone and DNA have fixed pictures, while
 * the egg's file is looked up in the species' own data, so the car index matters for the egg
 * alone.
 */
#include "dino/figure/DinoPartRenderer.h"

#include "dino/figure/SpeciesFiles.h"
#include "ext/GxLocalize.h"
#include "ext/GxSpriteExt.h"
#include "graphics/GxSprite.h"
#include "products/CarLockManager.h"

namespace {

// Ordered by part index, counted from kFirstPart.
constexpr struct {
    const char* name;
    /// Null for the egg, of which each species has its own.
    const char* picture;
} kParts[] = {
    {"lbl_amber_part", "dino/dino_parts/amber.png"},
    {"lbl_bone_part", "dino/dino_parts/bone.png"},
    {"lbl_dna_part", "dino/dino_parts/dna.png"},
    {"lbl_egg_part", nullptr},
};

} // namespace

GxSprite* DinoPartRenderer::getSpriteByPartIndex(int partIndex, int carIndex) {
    // Guards the table: an index outside it gives null here and an empty name in getPartName.
    if (!isPart(partIndex))
        return nullptr;
    if (const char* picture = kParts[partIndex - kFirstPart].picture)
        return GxSprite::create(picture);
    const RHDict steps = RHDict(CarLockManager::get()->getCarData(carIndex)).getDictionaryEx("steps");
    const std::string egg = findSpeciesFile(steps.getString("egg_final"));
    // A species without an egg file gives null, so callers must check.
    return egg.empty() ? nullptr : GxSpriteExt::useAliasTexParams(GxSprite::create(egg));
}

std::string DinoPartRenderer::getPartName(int partIndex) {
    return isPart(partIndex) ? GxLocalize(kParts[partIndex - kFirstPart].name) : "";
}
