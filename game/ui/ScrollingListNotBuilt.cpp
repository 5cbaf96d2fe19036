#include "ui/ScrollingList.h"

#include "base/GxLog.h"

ScrollingList* ScrollingList::create(const std::string& modeName, int requiredSelection, GxNode* sender) {
    GX_NOT_BUILT();
    return {};
}

bool ScrollingList::initWithItems(const std::string& modeName, int requiredSelection, GxNode* sender) {
    GX_NOT_BUILT();
    return {};
}

void ScrollingList::performTutorialActionByName(const std::string& action) {
    GX_NOT_BUILT();
}

void ScrollingList::exitMenu() {
    GX_NOT_BUILT();
}

bool ScrollingList::onTouchBegan(const GxTouch& touch) {
    GX_NOT_BUILT();
    return {};
}

void ScrollingList::onTouchMoved(const GxTouch& touch) {
    GX_NOT_BUILT();
}

void ScrollingList::onTouchEnded(const GxTouch& touch) {
    GX_NOT_BUILT();
}

void ScrollingList::switchCategoryTo(int category) {
    GX_NOT_BUILT();
}

void ScrollingList::refreshMainTitle() {
    GX_NOT_BUILT();
}

void ScrollingList::refreshCatButton() {
    GX_NOT_BUILT();
}

void ScrollingList::updateFacebookRequestTicker() {
    GX_NOT_BUILT();
}

void ScrollingList::refreshAllCard() {
    GX_NOT_BUILT();
}

GxArray* ScrollingList::sortArray(const GxArray* records, const std::string& key) {
    GX_NOT_BUILT();
    return {};
}

void ScrollingList::validateFacebookConnect() {
    GX_NOT_BUILT();
}

void ScrollingList::setUpMode() {
    GX_NOT_BUILT();
}

void ScrollingList::openTutorial(const std::string& name, int zOffset) {
    GX_NOT_BUILT();
}

void ScrollingList::tapCategoryButtons(const GxTouch& touch) {
    GX_NOT_BUILT();
}

void ScrollingList::validateCategoryButton() {
    GX_NOT_BUILT();
}

void ScrollingList::drawPanel() {
    GX_NOT_BUILT();
}

void ScrollingList::drawHeader() {
    GX_NOT_BUILT();
}

void ScrollingList::drawDarkBg() {
    GX_NOT_BUILT();
}

void ScrollingList::initCatButton() {
    GX_NOT_BUILT();
}

GxSprite* ScrollingList::createCategoryButton(const std::string& text, GxColor3B color) {
    GX_NOT_BUILT();
    return {};
}

void ScrollingList::updateCatButtonVisual() {
    GX_NOT_BUILT();
}

std::string ScrollingList::getTitle() const {
    GX_NOT_BUILT();
    return {};
}

void ScrollingList::initData() {
    GX_NOT_BUILT();
}

void ScrollingList::callAllCard(int category) {
    GX_NOT_BUILT();
}

void ScrollingList::callFriendCards() {
    GX_NOT_BUILT();
}

void ScrollingList::callCards(const GxArray* records, const std::string& displayString) {
    GX_NOT_BUILT();
}

void ScrollingList::callCard(GxDictionary* record, const std::string& displayString) {
    GX_NOT_BUILT();
}

CardInterface* ScrollingList::createCard(GxDictionary* record) {
    GX_NOT_BUILT();
    return {};
}

CardInterface* ScrollingList::createFriendCard(GxDictionary* record) {
    GX_NOT_BUILT();
    return {};
}

void ScrollingList::placeCard(CardInterface* card, int zOrder) {
    GX_NOT_BUILT();
}

void ScrollingList::placeGetMoreCard(CardInterface* card) {
    GX_NOT_BUILT();
}

void ScrollingList::addGetMoreCard() {
    GX_NOT_BUILT();
}

void ScrollingList::emptyAllCard() {
    GX_NOT_BUILT();
}

void ScrollingList::onlyDrawCardOnScreen() {
    GX_NOT_BUILT();
}

void ScrollingList::tapItemCards(const GxTouch& touch) {
    GX_NOT_BUILT();
}

void ScrollingList::buyGetMoreCard(ItemCard* card) {
    GX_NOT_BUILT();
}

void ScrollingList::validateGetMoreCard() {
    GX_NOT_BUILT();
}

void ScrollingList::validateStandardCard() {
    GX_NOT_BUILT();
}

void ScrollingList::displayWorkerMenu() {
    GX_NOT_BUILT();
}

void ScrollingList::tapResearchCards(const GxTouch& touch) {
    GX_NOT_BUILT();
}

void ScrollingList::tapRequestCards(const GxTouch& touch) {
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
