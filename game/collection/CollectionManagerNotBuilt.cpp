/*
 * Makes no card and gives the caller null for every model.
 */
#include "collection/CollectionManager.h"

#include "base/GxLog.h"

GxSprite* CollectionManager::getcollectionSpriteForCar(int modelIndex) {
    GX_NOT_BUILT();
    return {};
}
