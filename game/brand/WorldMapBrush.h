/*
 * Holds a blot's place and size, and carries them to a sprite for drawing and to a dictionary for
 * saving.
 */
#pragma once

#include "ext/RHDict.h"
#include "scene/GxNode.h"

/// One blot of fans on the world map.
struct WorldMapBrush {
    void applyTo(GxNode* sprite) const {
        sprite->setScale(scale);
        sprite->setPosition(position);
    }
    void saveToDict(const RHDict& dictionary) const {
        dictionary.setPoint("position", position);
        dictionary.setDouble("scale", scale);
    }
    // Reads the keys that saveToDict writes; both must change together.
    void loadFromDict(const RHDict& dictionary) {
        position = dictionary.getPoint("position");
        scale = static_cast<float>(dictionary.getDouble("scale"));
    }

    float scale = 1;
    GxPoint position;
};
