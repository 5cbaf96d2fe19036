#pragma once

#include "graphics/GxSpriteFrameCache.h"

/// A frame cache that reads its sheets through the protected property-list reader.
class GxSecuritySpriteCache : public GxSpriteFrameCache {
public:
    /// The engine's cache. It is of this class only when nobody has asked for it before.
    static GxSpriteFrameCache* sharedSpriteFrameCache();

    /// Only this form remembers the sheet, and reads it once.
    void addSpriteFramesWithSecurityFile(const char* sheet);
    void addSpriteFramesWithSecurityFile(const char* sheet, const char* textureFile);
    void addSpriteFramesWithSecurityFile(const char* sheet, GxTexture* texture);
};
