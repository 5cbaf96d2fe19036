/*
 * Answers for a part, by its index, with a sprite and a name.
 */
#pragma once

#include "products/PartRenderer.h"

class DinoPartRenderer : public PartRenderer {
public:
    GxSprite* getSpriteByPartIndex(int partIndex, int carIndex) override;
    std::string getPartName(int partIndex) override;
};
