/*
 * Gives five FriendCard methods bodies that run GX_NOT_BUILT, with null, an empty string or false
 * to return where a result is due.
 */
#include "social/FriendCard.h"

#include "base/GxLog.h"

FriendCard* FriendCard::createWithCompanyData(GxDictionary* person, ScrollingList* list) {
    GX_NOT_BUILT();
    return {};
}

GxDictionary* FriendCard::getFriendData() const {
    GX_NOT_BUILT();
    return {};
}

std::string FriendCard::getFirstLetter() const {
    GX_NOT_BUILT();
    return {};
}

void FriendCard::setAsFirstLetterCard() {
    GX_NOT_BUILT();
}

bool FriendCard::hasBeenClicked() {
    GX_NOT_BUILT();
    return {};
}
