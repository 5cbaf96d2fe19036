/*
 * Gives five methods a body that only runs GX_NOT_BUILT() and, where a result is due, returns an
 * empty one: false for the flag, null for the pointers.
 */
#include "customers/CustomerManager.h"

#include "base/GxLog.h"

bool CustomerManager::zombieOn() const {
    GX_NOT_BUILT();
    return {};
}

GxSprite* CustomerManager::getASpecificCustomerSprite(int characterIndex) {
    GX_NOT_BUILT();
    return {};
}

GxDictionary* CustomerManager::generateDictionaryForCharacterIndex(int characterIndex) {
    GX_NOT_BUILT();
    return {};
}

GxSprite* CustomerManager::generateCustomerFrame(GxDictionary* bodyParts) {
    GX_NOT_BUILT();
    return {};
}

void CustomerManager::reloadTexture(GxSprite* figure, GxDictionary* bodyParts) {
    GX_NOT_BUILT();
}
