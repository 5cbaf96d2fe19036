/*
 * Turns the relative names of a species entry into full paths and sprites, checking each name
 * before the disk lookup.
 */
#include "dino/figure/SpeciesFiles.h"

#include "base/GxSafeName.h"
#include "ext/GxSpriteExt.h"
#include "storage/DiskDataManager.h"

std::string findSpeciesFile(const std::string& name) {
    const std::string path = gxIsPlainPath(name) ? DiskDataManager::getFullPathForFile(name) : "";
    if (path.empty())
        gxLogOnce("There is no species file \"%s\"", name.c_str());
    return path;
}

GxSprite* createSpeciesSprite(const std::string& name) {
    const std::string path = findSpeciesFile(name);
    return path.empty() ? GxSprite::create() : GxSpriteExt::useAliasTexParams(GxSprite::createOrEmpty(path));
}

// Cuts at the first dot, so "a/b.c.json" gives "a/b" too; a name without a dot stays whole.
std::string stemOfSpeciesFile(const std::string& name) {
    return name.substr(0, name.find('.'));
}
