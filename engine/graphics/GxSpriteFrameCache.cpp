/*
 * Builds named frames from property lists and hands them out by name. A sheet counts as loaded
 * once both its list and its texture are there, so one that failed is tried again at the next
 * call. The cache owns its frames and gives out bare pointers, so whoever wants a frame to outlast
 * removeSpriteFrames must hold a reference.
 */
#include "graphics/GxSpriteFrameCache.h"

#include "base/GxDictionary.h"
#include "base/GxString.h"
#include "files/GxFileUtils.h"
#include "files/GxPropertyListSerialization.h"
#include "graphics/GxTextureCache.h"

namespace {

GxSpriteFrameCache* instance = nullptr;

const GxDictionary* readSheet(const std::string& sheet) {
    const GxDictionary* content = GxPropertyListSerialization::readDictionary(sheet);
    if (content && content->get<GxDictionary>("frames"))
        return content;
    gxLogOnce("The sheet %s is missing or broken", sheet.c_str());
    return nullptr;
}

} // namespace

GxSpriteFrameCache* GxSpriteFrameCache::get() {
    if (!instance)
        instance = new GxSpriteFrameCache;
    return instance;
}

GxSpriteFrameCache* GxSpriteFrameCache::getIfExists() {
    return instance;
}

void GxSpriteFrameCache::install(std::unique_ptr<GxSpriteFrameCache> cache) {
    // The new cache is in place before the old one is deleted. Null leaves none, and the next call
    // of get makes a fresh one.
    delete std::exchange(instance, cache.release());
}

void GxSpriteFrameCache::addSpriteFramesWithFile(const std::string& sheet) {
    addSpriteFramesWithFile(sheet, std::string());
}

void GxSpriteFrameCache::addSpriteFramesWithFile(const std::string& sheet, const std::string& textureFile) {
    const GxDictionary* content = isSheetLoaded(sheet) ? nullptr : readSheet(sheet);
    if (!content)
        return;
    const std::string file = textureFile.empty() ? textureFileOf(sheet, content) : textureFile;
    addSheet(sheet, content, GxTextureCache::get()->addImage(file));
}

void GxSpriteFrameCache::addSpriteFramesWithFile(const std::string& sheet, GxTexture* texture) {
    if (!isSheetLoaded(sheet))
        addSheet(sheet, readSheet(sheet), texture);
}

void GxSpriteFrameCache::addSheet(const std::string& sheet, const GxDictionary* content, GxTexture* texture) {
    if (!content || !texture)
        return;
    addSpriteFramesWithDictionary(content, texture);
    markSheetLoaded(sheet);
}

void GxSpriteFrameCache::addSpriteFramesWithDictionary(const GxDictionary* sheet, GxTexture* texture) {
    const auto* frames = sheet ? sheet->get<GxDictionary>("frames") : nullptr;
    if (!frames || !texture)
        return;
    for (const auto& [name, object] : *frames) {
        if (frames_.count(name))
            continue;
        const auto* record = dynamic_cast<const GxDictionary*>(object.data());
        // A record that isn't a dictionary ends as an empty rectangle too. It is logged and left
        // out, and the other frames are still added.
        const GxRect rect = record ? gxRectFromText(record->valueForKey("frame")->getText()) : GxRect();
        if (rect.isEmpty())
            gxLogOnce("The frame %s of %s is broken", name.c_str(), texture->getName().c_str());
        else
            frames_[name] = GxPointer<GxSpriteFrame>::adopt(new GxSpriteFrame(texture, rect, name));
    }
}

GxSpriteFrame* GxSpriteFrameCache::spriteFrameByName(const std::string& name) const {
    const auto found = frames_.find(name);
    return found == frames_.end() ? nullptr : found->second.data();
}

void GxSpriteFrameCache::removeSpriteFrames() {
    // Both go together: if a sheet stayed marked as loaded, its frames could not be added again
    // from the file.
    frames_.clear();
    loadedSheets_.clear();
}

std::string GxSpriteFrameCache::textureFileOf(const std::string& sheet, const GxDictionary* content) {
    const auto* metadata = content ? content->get<GxDictionary>("metadata") : nullptr;
    const std::string file = metadata ? metadata->valueForKey("textureFileName")->getText() : "";
    if (!file.empty())
        return GxFileUtils::fullPathFromRelativeFile(file, sheet);
    // The last dot counts when no slash follows it: "ui/main.plist" gives "ui/main.png", while
    // "ui.v2/main" has no extension to cut and gives "ui.v2/main.png".
    const std::size_t dot = sheet.find_last_of("./");
    return (dot != std::string::npos && sheet[dot] == '.' ? sheet.substr(0, dot) : sheet) + ".png";
}
