/*
 * Reuses the base album's picture, shrunk to 0.8 and anchored at its bottom middle, so species of
 * different heights share one ground line at 17% of the card.
 */
#include "dino/collection/DinoCollectionLayer.h"

#include "ui/Layout.h"

GxScene* DinoCollectionLayer::scene() {
    return sceneWith(gxCreate<DinoCollectionLayer>());
}

GxSprite* DinoCollectionLayer::initCarSprite(GxSprite* card, int carIndex, int colorIndex) {
    GxSprite* picture = Placed(CollectionLayer::initCarSprite(card, carIndex, colorIndex)).anchor(0.5f, 0).scale(0.8f);
    picture->setPosition(ofParent(0.5f, 0.17f).within(*card));
    return picture;
}
