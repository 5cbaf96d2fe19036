/*
 * Feeds the inherited frame cache with sheets read by securityDeserializeDictFromXML. The three
 * loading forms differ in where the texture comes from: the sheet itself, a file name or the
 * caller, and the second form ends in the third. Where the assertion on a null sheet name doesn't
 * stop the program, nothing is loaded.
 */
#include "ext/GxSecuritySpriteCache.h"

#include "files/GxFileUtils.h"
#include "files/GxPropertyListSerialization.h"
#include "graphics/GxTextureCache.h"

namespace {

bool isNamed(const char* sheet) {
    GX_ASSERT(sheet, "plist filename should not be NULL");
    return sheet;
}

GxDictionary* readSheet(const char* sheet) {
    return GxPropertyListSerialization::securityDeserializeDictFromXML(GxFileUtils::get()->fullPathForFilename(sheet));
}

GxTexture* loadTexture(const std::string& file) {
    GxTexture* texture = GxTextureCache::get()->addImage(file);
    if (!texture)
        gxLog("GxSecuritySpriteCache: couldn't load texture file. File not found %s", file.c_str());
    return texture;
}

} // namespace

GxSpriteFrameCache* GxSecuritySpriteCache::sharedSpriteFrameCache() {
    if (!getIfExists())
        install(std::make_unique<GxSecuritySpriteCache>());
    return get();
}

void GxSecuritySpriteCache::addSpriteFramesWithSecurityFile(const char* sheet) {
    if (!isNamed(sheet) || isSheetLoaded(sheet))
        return;
    const GxDictionary* content = readSheet(sheet);
    if (GxTexture* texture = loadTexture(textureFileOf(sheet, content))) {
        addSpriteFramesWithDictionary(content, texture);
        // Marked only once the texture is there, so a sheet whose picture failed to load is tried
        // again on the next call.
        markSheetLoaded(sheet);
    }
}

void GxSecuritySpriteCache::addSpriteFramesWithSecurityFile(const char* sheet, const char* textureFile) {
    GX_ASSERT(textureFile, "texture name should not be null");
    // The texture comes first: without it the sheet isn't even read.
    if (GxTexture* texture = textureFile ? loadTexture(textureFile) : nullptr)
        addSpriteFramesWithSecurityFile(sheet, texture);
}

void GxSecuritySpriteCache::addSpriteFramesWithSecurityFile(const char* sheet, GxTexture* texture) {
    if (isNamed(sheet))
        addSpriteFramesWithDictionary(readSheet(sheet), texture);
}
