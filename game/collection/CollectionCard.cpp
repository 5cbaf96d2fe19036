/*
 * Builds an album card in three steps on one sprite: createBlank makes it, addPicture hangs the
 * tagged picture on it, and finish finds that picture by its tag. So addPicture must come before
 * finish.
 */
#include "collection/CollectionCard.h"

#include "base/GxText.h"
#include "products/CarLockManager.h"
#include "products/CarRenderer.h"
#include "ui/Layout.h"

GxSprite* CollectionCard::createBlank(int carIndex) {
    GxSprite* card = GxSprite::createOrEmpty("collectionCardBG.png");
    // Model 7 is shown as 07, model 101 as 101.
    addLabel(card, gxFormat("%02i", carIndex), 15, ofParent(0.15f, 0.875f)).z(1000);
    return card;
}

GxSprite* CollectionCard::addPicture(GxSprite* card, int carIndex, int colorIndex) {
    GxSprite* picture = CarRenderer::get()->renderAvatarOfCar(nullptr, carIndex, colorIndex, false, false);
    return addAt(card, picture, ofParent(0.5f, 0.52f)).tag(kPictureTag).z(1);
}

void CollectionCard::finish(GxSprite* card, int carIndex, const std::string& name, float fontSize, float nameX) {
    // One built car is enough to reveal the name and give the picture its stronger shadow.
    const bool isKnown = CarLockManager::get()->getNumberOfCarBuilt(carIndex) != 0;
    const Placed picture(static_cast<GxSprite*>(card->getChildByTag(kPictureTag)));
    picture.shadow({2, -2}, isKnown ? 60 : 10);
    addLabel(card, isKnown ? name : "???", fontSize, ofParent(nameX, 0.08f)).z(2);
    if (!isKnown) {
        picture.color(kGxBlack).opacity(120);
        addLabel(card, "?", 24, ofParent(0.55f, 0.5f)).z(100);
    }
}
