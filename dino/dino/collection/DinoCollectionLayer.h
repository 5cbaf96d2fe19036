#pragma once

#include "collection/CollectionLayer.h"

/// The album of the species, which stand on the ground of their cards.
class DinoCollectionLayer : public CollectionLayer {
public:
    static GxScene* scene();

protected:
    GxSprite* initCarSprite(GxSprite* card, int carIndex, int colorIndex) override;
};
