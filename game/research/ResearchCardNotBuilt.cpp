/*
 * The ResearchCard members create, getGreenButton, setMenuSender and hasBeenClicked only invoke
 * GX_NOT_BUILT; those with a result then return null or false.
 */
#include "research/ResearchCard.h"

#include "base/GxLog.h"

ResearchCard* ResearchCard::create(GxDictionary* research) {
    GX_NOT_BUILT();
    return {};
}

GxSprite* ResearchCard::getGreenButton() const {
    GX_NOT_BUILT();
    return {};
}

void ResearchCard::setMenuSender(GxObject* list) {
    GX_NOT_BUILT();
}

bool ResearchCard::hasBeenClicked() {
    GX_NOT_BUILT();
    return {};
}
