/*
 * Draws the instruments over the road and turns taps on the shift buttons into recorded shifts. A
 * race that is driven gets the minimap, the rev counter and both buttons, while a race that is
 * only shown gets the minimap and names on the cars. The needle, the markers and the shift hint
 * follow the state of the cars, and a shift up takes the hint away again. The draw methods fill
 * the fields that the update methods read, so they have to run first.
 */
#include "racing/DragRacing.h"

#include "actions/GxActions.h"
#include "audio/GxAudio.h"
#include "customers/CustomerManager.h"
#include "ext/GxLocalize.h"
#include "ext/GxUtils.h"
#include "player/Player.h"
#include "racing/SimpleCar.h"
#include "ui/Layout.h"

#include <algorithm>

namespace {

constexpr float kMiniMapHeight = 8;
/// The share of a gear from which the player is told to shift.
constexpr float kHintProgress = 0.9f;
constexpr int kStarsTag = 250;

GxPoint middleOf(const GxNode& node) {
    return {node.getContentSize().width / 2, node.getContentSize().height / 2};
}

} // namespace

void DragRacing::drawRacingInterface() {
    drawMiniMap();
    drawTachyInterface();
    drawShiftUpBtn();
    drawShiftDownBtn();
}

void DragRacing::drawResultInterface() {
    drawMiniMap();
    // The names and the picture are children of the cars and travel with them, so both cars must
    // exist by now.
    addLabel(cpuCar_, opponentName_, 8, {20, 30}).z(3).shadow();
    addOpponentPicture(cpuCar_, {20, 50}, 25);
    addLabel(playerCar_, GxLocalize("lbl_drag_racing_you"), 8, {20, -30}).z(3).shadow();
}

// The minimap

void DragRacing::drawMiniMap() {
    const GxSize size{0.8f * screenSize().width, kMiniMapHeight};
    miniMapBar_ = addAt(this, GxNode::create(), ofScreen(0.5f, 0.95f)).anchor(0.5f, 0.5f);
    miniMapBar_->setContentSize(size);
    // The picture is 8 points wider than the bar and reaches 4 past each end. The bar itself is
    // the span on which the markers move.
    gxScaleNodeToFitSize(addSprite(miniMapBar_, "miniMapTrack.png", centered()), {size.width + 8, size.height + 4});
    addSprite(miniMapBar_, "miniMapFinish.png", ofParent(1, 0.5f));
    // In a first round this marker stays empty, and moveMiniMapMarkers() skips it.
    if (round_ != race::kFirstRound)
        cpuMarker_ = addSprite(miniMapBar_, "miniMapRival.png", {0, kMiniMapHeight});
    playerMarker_ = addSprite(miniMapBar_, "miniMapPlayer.png", {0, 0});
    moveMiniMapMarkers();
}

void DragRacing::moveMiniMapMarkers() {
    const auto move = [this](GxNode* marker, const SimpleCar* car) {
        // The share is capped because a car may roll on past the finish. On a bar 400 points wide
        // a share of 0.25 gives 100, and 1.1 gives 400, the end of the bar.
        if (marker && car)
            marker->setPositionX(miniMapBar_->getContentSize().width * std::min(getShareRun(*car), 1.0f));
    };
    if (!miniMapBar_)
        return;
    move(playerMarker_, playerCar_);
    move(cpuMarker_, cpuCar_);
}

// The rev counter

void DragRacing::drawTachyInterface() {
    tachometer_ = addSprite(this, "revCounter.png", {screenSize().width / 2, 240}).shadow().scale(2);
    tachometerNeedle_ = addSprite(tachometer_, "needle.png", centered()).anchor(0.9f, 0.5f);
    gearLabel_ = addLabel(tachometer_, "1", 16, ofParent(0.7f, 0.25f)).scale(0.5f);
}

void DragRacing::updateTachyInterface() {
    if (!tachometerNeedle_ || !playerCar_)
        return;
    // Each gear starts the needle 15 degrees further on, but all of them end at 135. In shift 2 it
    // starts at 30 - 45 = -15, and halfway through it stands at -15 + 0.5 * 150 = 60.
    const float gearStart = 15.0f * playerCar_->getCurShift();
    tachometerNeedle_->setRotation(gearStart - 45 + playerCar_->getCurrentPercentage() * (180 - gearStart));
}

void DragRacing::updateTachyShiftUp() {
    // Shifts count from zero and the label from one, in line with the "1" it is drawn with.
    gearLabel_->setString(std::to_string(playerCar_->getCurShift() + 1));
    // The blinking repeats forever and may be stopped while the label is red, so the colour is set
    // back as well.
    gearLabel_->stopAllActions();
    gearLabel_->setColor(kGxWhite);
}

void DragRacing::checkPerfectShift() {
    // The flag lets the hint appear once and is cleared by the next shift up. Without it every
    // call past the threshold would start another blinking action.
    if (shiftHintShown_ || !shiftUpButton_ || !isRacing() || !(playerCar_->getCurrentPercentage() > kHintProgress))
        return;
    shiftHintShown_ = true;
    Player* player = Player::get();
    player->makeButtonScaleToAttract(shiftUpButton_);
    displayNeedShiftUp();
    // The stars are only for a player with no race counted yet, and the bubble only for shifts 0
    // and 1, which the label shows as 1 and 2.
    if (player->getNumberOfRace() != 0)
        return;

    player->makeRotatingStarsForSprite(shiftUpButton_);
    if (playerCar_->getCurShift() > 1)
        return;
    const std::string hint = GxLocalize("msg_drag_racing_tap_me");
    if (GxSprite* bubble = CustomerManager::get()->getBubbleContentForText(hint, shiftUpButton_)) {
        bubble->setPosition(bubble->getPosition() + GxPoint(-15, 25));
        bubble->setRotation(-7);
        bubble->setScale(1);
    }
}

void DragRacing::displayNeedShiftUp() {
    gearLabel_->runAction(GxRepeatForever::create(
        GxSequence::create({GxTintTo::create(0.05f, {255, 0, 0}), GxTintTo::create(0.05f, kGxWhite)})));
}

// Shifting

void DragRacing::drawShiftUpBtn() {
    // Created at the origin first, because its place in the lower right corner depends on its
    // size.
    shiftUpButton_ = addButton(this, "greenButton.png", GxLocalize("btn_drag_racing_shift_up"), 8, {0, 0});
    const GxPoint middle = middleOf(*shiftUpButton_);
    shiftUpButton_->setPosition({screenSize().width - middle.x, middle.y});
    // Taps before the start and after the decision are ignored.
    taps_.add(shiftUpButton_, &DragRacing::shiftUpBtnTouched).withoutPress().when([this] { return isRacing(); });
}

void DragRacing::drawShiftDownBtn() {
    shiftDownButton_ = addButton(this, "blueButton.png", GxLocalize("btn_drag_racing_shift_down"), 8, {0, 0});
    shiftDownButton_->setPosition(middleOf(*shiftDownButton_));
    taps_.add(shiftDownButton_, &DragRacing::shiftDownBtnTouched).withoutPress().when([this] { return isRacing(); });
}

void DragRacing::shiftUpBtnTouched() {
    // Takes back what checkPerfectShift() added. The pulsing can stop at any size, so the scale is
    // reset after it.
    shiftUpButton_->removeChildByTag(kStarsTag);
    shiftUpButton_->removeChildByTag(CustomerManager::kBubbleTag);
    shiftUpButton_->stopAllActions();
    shiftUpButton_->setScale(1);
    shiftHintShown_ = false;
    shiftPlayerUp();
}

void DragRacing::shiftPlayerUp() {
    if (!canRecord())
        return;
    storeInput(race::kShiftUp);
    GxAudio::get()->playEffect("gearUp.mp3", /*loop*/ false, /*pitch*/ 1, /*pan*/ 0.5f);
    playerCar_->playerShiftUp();
    // Has to follow the car's own shift, since the label reads the gear from the car.
    updateTachyShiftUp();
}

void DragRacing::shiftDownBtnTouched() {
    if (!canRecord())
        return;
    storeInput(race::kShiftDown);
    playerCar_->playerShiftDown();
    updateTachyShiftUp();

    GxAction* hop = GxMoveBy::create(0.1f, {0, 10});
    // A tap during a hop would otherwise start the next one from a raised position and leave the
    // button too high. So the old hop is stopped and the button put back first.
    shiftDownButton_->stopAllActions();
    shiftDownButton_->setPosition(middleOf(*shiftDownButton_));
    shiftDownButton_->runAction(GxSequence::create({hop, hop->reverse()}));
}
