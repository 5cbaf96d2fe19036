/*
 * Gives these ScrollingList methods bodies that consist of GX_NOT_BUILT() and do none of the
 * list's work.
 */
#include "ui/ScrollingList.h"

#include "base/GxLog.h"

GxArray* ScrollingList::sortArray(const GxArray* records, const std::string& key) {
    GX_NOT_BUILT();
    // Empty braces make a null pointer here, not an empty array.
    return {};
}

void ScrollingList::validateFacebookConnect() {
    GX_NOT_BUILT();
}

void ScrollingList::tapFriendCards(const GxTouch& touch) {
    GX_NOT_BUILT();
}

void ScrollingList::loadNextFriendCard() {
    GX_NOT_BUILT();
}

void ScrollingList::addGetMoreFriend() {
    GX_NOT_BUILT();
}

void ScrollingList::checkFBFriendsDic() {
    GX_NOT_BUILT();
}

void ScrollingList::displayInviteButton() {
    GX_NOT_BUILT();
}

void ScrollingList::tapFriendButtons(const GxTouch& touch) {
    GX_NOT_BUILT();
}
