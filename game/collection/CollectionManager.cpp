/*
 * Builds single album cards from the catalogue, in the album's order of blank card, picture and
 * finish, and asks the catalogue anew at each call instead of keeping its data.
 */
#include "collection/CollectionManager.h"

#include "collection/CollectionCard.h"
#include "products/CarLockManager.h"
#include "storage/SharedManager.h"

CollectionManager* CollectionManager::get() {
    return SharedManager<CollectionManager>::get();
}

void CollectionManager::cleanupOnExit() {
    SharedManager<CollectionManager>::release();
}

GxDictionary* CollectionManager::getCarPool() const {
    return CarLockManager::get()->getAllCarData();
}

GxSprite* CollectionManager::getcollectionSpriteForCar(int carIndex) const {
    const RHDict entry = getCarPool()->get<GxDictionary>(RHDict::getCarKey(carIndex));
    if (entry.isNull())
        return nullptr;
    GxSprite* card = CollectionCard::createBlank(carIndex);
    CollectionCard::addPicture(card, carIndex, entry.getInt("menuColorIndex"));
    // The name gets size 8 whatever its length, unlike in the album.
    CollectionCard::finish(card, carIndex, entry.getLocalizedString("Name"), 8, 0.55f);
    return card;
}
