#pragma once

#include "graphics/GxSprite.h"

/// A figure whose picture was lost with the graphics context takes that of a fresh twin, and so do its tagged limbs.
inline void takeTextures(GxSprite* figure, const GxSprite* twin, std::initializer_list<int> limbTags) {
    if (!figure || !twin)
        return;
    figure->setTexture(twin->getTexture());
    for (const int tag : limbTags)
        takeTextures(dynamic_cast<GxSprite*>(figure->getChildByTag(tag)),
                     dynamic_cast<GxSprite*>(twin->getChildByTag(tag)), {});
}
