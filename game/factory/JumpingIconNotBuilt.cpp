/*
 * Gives JumpingIcon method bodies that do no work of their own: each one runs GX_NOT_BUILT and,
 * where a result is due, returns an empty value. No field is read or written and no argument is
 * used, so the calls have no required order among themselves. Pointer results come back null and
 * yes-or-no results come back false.
 */
#include "factory/JumpingIcon.h"

#include "base/GxLog.h"

JumpingIcon* JumpingIcon::create(GxNode* parent, GxPoint origin, int kind, int amount, float heightOffset,
                                 bool deferWhilePopup) {
    GX_NOT_BUILT();
    // Empty braces turn into a null pointer for this return type, so a caller has to test the icon
    // before using it.
    return {};
}

RewardObjectInterface* JumpingIcon::create(GxNode* parent, GxPoint origin, int kind, int amount, float heightOffset,
                                           GxDictionary* data, bool silent) {
    GX_NOT_BUILT();
    // Null here too, though the declared type is the interface rather than the icon.
    return {};
}

JumpingIcon* JumpingIcon::create(GxNode* parent, GxPoint origin, const std::string& imageName, double scale,
                                 GxDictionary* consequence, const std::string& labelText) {
    GX_NOT_BUILT();
    return {};
}

// The false result has the same form as a failed initialisation, and the parent node is left
// untouched.
bool JumpingIcon::init(GxNode* parent, GxPoint origin, int kind, int amount, float heightOffset, bool deferWhilePopup,
                       GxDictionary* data, bool silent) {
    GX_NOT_BUILT();
    return {};
}

bool JumpingIcon::init(GxNode* parent, GxPoint origin, const std::string& imageName, double scale,
                       GxDictionary* consequence, const std::string& labelText) {
    GX_NOT_BUILT();
    return {};
}

void JumpingIcon::multiplyFinalScale(float factor) {
    GX_NOT_BUILT();
}

void JumpingIcon::setJumpSequence() {
    GX_NOT_BUILT();
}

void JumpingIcon::setDeathSequence(int seconds) {
    GX_NOT_BUILT();
}

void JumpingIcon::setDeathSequenceIfPossible(int seconds) {
    GX_NOT_BUILT();
}

void JumpingIcon::animatePotion() {
    GX_NOT_BUILT();
}

void JumpingIcon::animateSkill() {
    GX_NOT_BUILT();
}

void JumpingIcon::eraseObject() {
    GX_NOT_BUILT();
}

void JumpingIcon::onEnter() {
    GX_NOT_BUILT();
}

void JumpingIcon::onExit() {
    GX_NOT_BUILT();
}

void JumpingIcon::cleanup() {
    GX_NOT_BUILT();
}

// The answer is false for any touch, whatever its position.
bool JumpingIcon::onTouchBegan(const GxTouch& touch) {
    GX_NOT_BUILT();
    return {};
}

void JumpingIcon::onTouchMoved(const GxTouch& touch) {
    GX_NOT_BUILT();
}

void JumpingIcon::onTouchEnded(const GxTouch& touch) {
    GX_NOT_BUILT();
}

void JumpingIcon::onTouchCancelled(const GxTouch& touch) {
    GX_NOT_BUILT();
}

void JumpingIcon::gatherAllOtherRewardTowardFinger() {
    GX_NOT_BUILT();
}

void JumpingIcon::collectNow() {
    GX_NOT_BUILT();
}

void JumpingIcon::callAds() {
    GX_NOT_BUILT();
}

// Null stands for no picture, so a caller can't pass the result on unchecked.
GxSprite* JumpingIcon::makePicture(bool silent) {
    GX_NOT_BUILT();
    return {};
}

void JumpingIcon::appear(GxNode* parent, GxSprite* picture) {
    GX_NOT_BUILT();
}

bool JumpingIcon::canGather() const {
    GX_NOT_BUILT();
    return {};
}

void JumpingIcon::grantReward() {
    GX_NOT_BUILT();
}

void JumpingIcon::flyAway() {
    GX_NOT_BUILT();
}

void JumpingIcon::showWhatWasWon() {
    GX_NOT_BUILT();
}
