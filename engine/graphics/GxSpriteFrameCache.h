#pragma once

#include "graphics/GxSpriteFrame.h"

#include <unordered_map>
#include <unordered_set>

class GxDictionary;

/// The frames of the loaded sheets, by name. A sheet is a property list:
/// `frames` { name { `frame` "{{x,y},{width,height}}" } }, `metadata` { `textureFileName` }.
class GxSpriteFrameCache {
public:
    static GxSpriteFrameCache* get();
    /// Null before the first `get` or `install`.
    static GxSpriteFrameCache* getIfExists();
    static void install(std::unique_ptr<GxSpriteFrameCache> cache);
    virtual ~GxSpriteFrameCache() = default;

    // A sheet is read once, so adding it again is cheap. A name that is taken keeps its frame.
    void addSpriteFramesWithFile(const std::string& sheet);
    void addSpriteFramesWithFile(const std::string& sheet, const std::string& textureFile);
    void addSpriteFramesWithFile(const std::string& sheet, GxTexture* texture);
    void addSpriteFramesWithDictionary(const GxDictionary* sheet, GxTexture* texture);

    /// Null when no loaded sheet has it.
    GxSpriteFrame* spriteFrameByName(const std::string& name) const;
    bool isSheetLoaded(const std::string& sheet) const { return loadedSheets_.count(sheet) != 0; }

    void removeSpriteFrames();

protected:
    /// The file that the metadata name, beside the sheet; else the sheet's own name with ".png".
    static std::string textureFileOf(const std::string& sheet, const GxDictionary* content);
    void markSheetLoaded(const std::string& sheet) { loadedSheets_.insert(sheet); }

private:
    void addSheet(const std::string& sheet, const GxDictionary* content, GxTexture* texture);

    std::unordered_map<std::string, GxPointer<GxSpriteFrame>> frames_;
    std::unordered_set<std::string> loadedSheets_;
};
