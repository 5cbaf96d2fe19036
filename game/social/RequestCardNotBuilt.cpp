/*
 * Bodies for the request card's methods that do none of its work: each one only calls
 * GX_NOT_BUILT.
 */
#include "social/RequestCard.h"

#include "base/GxLog.h"

// Gives null, so a caller has to check the result before using it.
RequestCard* RequestCard::create(GxDictionary* request) {
    GX_NOT_BUILT();
    return {};
}

bool RequestCard::getIsClickable() const {
    GX_NOT_BUILT();
    return {};
}

GxSprite* RequestCard::getAcceptButton() const {
    GX_NOT_BUILT();
    return {};
}

GxSprite* RequestCard::getDeclineButton() const {
    GX_NOT_BUILT();
    return {};
}

GxSprite* RequestCard::getIcon() const {
    GX_NOT_BUILT();
    return {};
}

void RequestCard::setMenuSenderAs(GxObject* list) {
    GX_NOT_BUILT();
}

// False here means that no answer was carried out.
bool RequestCard::hasBeenAccepted() {
    GX_NOT_BUILT();
    return {};
}

bool RequestCard::hasBeenDeclined() {
    GX_NOT_BUILT();
    return {};
}

void RequestCard::displayFriendsDetails() {
    GX_NOT_BUILT();
}
