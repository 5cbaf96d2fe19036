/*
 * Turns touches into the player's one action for the turn. onTouchBegan notes where the finger
 * landed and whether it was on the car, onTouchMoved aims the arrow and picks targets, and
 * onTouchEnded first tries the touch as a slide and then as a tap. Slides and taps on the action
 * buttons meet in chooseAction, which locks the panel before it starts the action. A zero
 * touchStart_ means that no slide is under way.
 */
#include "battle/Battle.h"

#include "battle/BattleRules.h"
#include "ext/GxLocalize.h"
#include "player/Player.h"
#include "racing/SimpleCar.h"
#include "scene/GxTouchDispatcher.h"
#include "ui/Layout.h"
#include "ui/UnderFinger.h"
#include "workers/Worker.h"

#include <cmath>

namespace {

// In points
constexpr float kAttackSlide = 100;
constexpr float kDefendSlide = 50;
// Measured in whatever direction the finger goes. A slide to the left counts from 50, so a short
// one defends without the arrow having shown.
constexpr float kArrowShowsFrom = 100;
constexpr float kRoomForTip = 50;

constexpr float kDegreesPerRadian = 57.29578f;

struct ArrowLook {
    GxColor3B shaft, tip;
    const char* text;
};
constexpr ArrowLook kAttackLook{{131, 171, 0}, {222, 255, 11}, "lbl_battle_action_attack"};
constexpr ArrowLook kDefendLook{{255, 127, 0}, {255, 127, 0}, "lbl_battle_action_defend"};
constexpr ArrowLook kSuperAttackLook{{173, 0, 78}, {225, 11, 90}, "lbl_battle_action_super_attack"};

bool isEnabledAndHit(const GxSprite* button, const GxTouch& touch) {
    return button->getColor().r == 255 && GxSpriteExt::doStandardCheck(button, touch);
}

Battle::Team livingUnder(const GxTouch& touch, const Battle::Team& team) {
    Battle::Team touched;
    for (Worker* fighter : BattleRules::livingOf(team)) {
        if (isUnderFinger(fighter->getWorkerSprite(), touch))
            touched.emplace_back(fighter);
    }
    return touched;
}

} // namespace

bool Battle::onTouchBegan(const GxTouch& touch) {
    if (!acceptsTouches())
        return false;
    // With the panel hidden the touch is still accepted, but the zero point keeps finishSlide from
    // reading it as a slide. It can still tap the close button.
    touchStart_ = interfaceVisible_ ? touch.location : GxPoint();
    if (interfaceVisible_) {
        initControlArrow(touchStart_);
        touchOnCar_ = carA_ && GxSpriteExt::doStandardCheck(carA_->getCarSprite(), touch);
    }
    return true;
}

void Battle::onTouchMoved(const GxTouch& touch) {
    // pointArrowAt enlarges the button aimed at, so the one from the previous move has to shrink
    // first.
    restButtons();
    if (!controlArrow_ || !interfaceVisible_ || battleOver_)
        return;
    pointArrowAt(touch.location);
    if (!GxTouchDispatcher::get()->isDrag() || touchOnCar_ || touch.location.x <= winSize_.width / 2)
        return;
    for (Worker* monster : livingUnder(touch, teamB_)) {
        // Without this test the circle would be built anew on each move over the same monster.
        if (monster != selectedTarget_)
            selectTarget(monster);
    }
}

void Battle::onTouchEnded(const GxTouch& touch) {
    // Needs touchStart_, so it runs before that is cleared.
    const bool slid = finishSlide(touch.location);
    touchStart_ = {};
    if (slid)
        return;
    removeControlArrow();
    restButtons();
    if (interfaceVisible_ && !GxTouchDispatcher::get()->isDrag())
        tapMonsters(touch);
    tapButtons(touch);
}

void Battle::onTouchCancelled(const GxTouch&) {
    touchStart_ = {};
    removeControlArrow();
    restButtons();
}

// The arrow

void Battle::initControlArrow(GxPoint point) {
    removeControlArrow();
    controlArrow_ = addSprite(this, "dungeonControlArrow.png", point).anchor(0, 0.5f).scale(1, 0.25f).opacity(0);
    controlArrowTip_ = addSprite(this, "dungeonControlArrowTip.png", point).anchor(0, 0.5f).scale(1.5f).opacity(0);
    actionLabel_ = addLabel(this, GxLocalize(kAttackLook.text), 8, point, {100, 16}).color(kAttackLook.tip).opacity(0);
}

void Battle::pointArrowAt(GxPoint finger) {
    // A slide of (150, 150) has a heading of -45 and a length of 150 - 50 = 100, which puts the
    // tip about (71, 71) from the start. For (-150, 0) the heading is -180, the rotation -360 and
    // the length -100: the negative length mirrors the shaft and carries the tip to the left. The
    // minus signs are there because node rotation runs clockwise and atan2 the other way.
    const GxPoint slide = finger - touchStart_;
    const bool attacks = slide.x > 0;
    const float heading = -std::atan2(slide.y, slide.x) * kDegreesPerRadian;
    // To the left the shaft is mirrored, not turned over: so its text stays upright.
    const float rotation = attacks ? heading : heading - 180;
    const float length = slide.x + (attacks ? -kRoomForTip : kRoomForTip);
    const GxPoint shaft =
        GxPoint(std::cos(rotation / kDegreesPerRadian), -std::sin(rotation / kDegreesPerRadian)) * length;
    const std::uint8_t opacity = slide.length() > kArrowShowsFrom ? 255 : 0;
    const ArrowLook& look = touchOnCar_ ? kSuperAttackLook : attacks ? kAttackLook : kDefendLook;

    Placed(controlArrow_.data()).rotation(rotation).color(look.shaft).opacity(opacity);
    controlArrow_->setScaleX(length / std::max(controlArrow_->getContentSize().width, 1.0f));
    Placed(controlArrowTip_.data())
        .rotation(heading)
        .color(look.tip)
        .opacity(opacity)
        ->setPosition(touchStart_ + shaft);
    actionLabel_->setString(GxLocalize(look.text));
    Placed(actionLabel_.data()).rotation(rotation).opacity(opacity)->setPosition(touchStart_ + shaft * 0.5f);
    (touchOnCar_ ? superAttackButton_ : attacks ? attackButton_ : defendButton_)->setScale(1.2f * getButtonScale());
}

void Battle::removeControlArrow() {
    discard(controlArrow_);
    discard(controlArrowTip_);
    discard(actionLabel_);
}

// Choosing

bool Battle::finishSlide(GxPoint finger) {
    // From a start at x 200, attacking needs more than 300 and defending less than 150. A result
    // of true means the touch is used up, even if no action came of it; false lets it go on as a
    // tap.
    const bool attacks = finger.x > touchStart_.x + kAttackSlide;
    const bool defends = finger.x < touchStart_.x - kDefendSlide;
    if (!interfaceVisible_ || touchStart_ == GxPoint() || !(attacks || defends))
        return false;
    removeControlArrow();
    if (!canChooseAction())
        return true;
    gxLog(attacks ? "ATTACK BY SLIDE" : "DEFEND BY SLIDE");
    // Leaves before the panel is marked hidden or locked, so the player can still choose something
    // else.
    if (attacks && touchOnCar_ && !hasFuelForSuperAttack())
        return true;
    interfaceVisible_ = false;
    if (defends)
        chooseAction(defendButton_, &Battle::startDefendForTeamA);
    else if (touchOnCar_)
        chooseAction(superAttackButton_, &Battle::startCarAttackOnCPU);
    else
        chooseAction(attackButton_, &Battle::startLightAttackOnCPU);
    return true;
}

void Battle::tapMonsters(const GxTouch& touch) {
    for (Worker* monster : livingUnder(touch, teamB_)) {
        // The first tap selects and shows the stamina, a second one on the same monster lets go.
        // Where several overlap, the last of them in teamB_ ends up selected.
        if (monster != selectedTarget_) {
            monster->displayRemainingStamina();
            selectTarget(monster);
            continue;
        }
        if (Player::get()->cheatAreOn())
            monster->setStamina(1);
        dropTarget();
    }
}

void Battle::tapButtons(const GxTouch& touch) {
    // Tested before canChooseAction, so a locked panel does not keep the player from leaving.
    if (canExit() && GxSpriteExt::doStandardCheck(closeButton_, touch))
        return exitMenu();
    if (!canChooseAction())
        return;
    // No colour test here: attack is the one button that the tutorial leaves enabled.
    if (GxSpriteExt::doStandardCheck(attackButton_, touch))
        chooseAction(attackButton_, &Battle::startLightAttackOnCPU);
    else if (isEnabledAndHit(defendButton_, touch))
        chooseAction(defendButton_, &Battle::startDefendForTeamA);
    else if (isEnabledAndHit(superAttackButton_, touch) && hasFuelForSuperAttack())
        chooseAction(superAttackButton_, &Battle::startCarAttackOnCPU);
    else if (isEnabledAndHit(itemButton_, touch) && itemButton_->getOpacity() == 255)
        GxSpriteExt::pressButton(itemButton_, [this] { validateItemButton(); });
}

/// One action a turn, and none before a thrown relic has done its work.
bool Battle::canChooseAction() const {
    return !interfaceLocked_ && !thrownItemSprite_;
}

/// It is taken when the dinosaur strikes. What lacks is offered, as with every payment that fails.
bool Battle::hasFuelForSuperAttack() {
    Player* player = Player::get();
    // With enough fuel the second half is not evaluated, so asking takes nothing.
    return player->getGeneralFuelValue() >= kSuperAttackFuel || player->substractFuel(kSuperAttackFuel);
}

void Battle::chooseAction(GxSprite* button, void (Battle::*action)()) {
    // Locked before the button's press plays, so a second tap meanwhile is refused. A pending
    // unHideInterface must be cancelled too, as it would open the lock in the middle of the
    // action.
    interfaceLocked_ = true;
    unschedule(&Battle::unHideInterface);
    restButtons();
    GxSpriteExt::pressButton(button, [this, action] { (this->*action)(); });
}

void Battle::selectTarget(Worker* monster) {
    selectedTarget_ = monster;
    displayPlayerTargetCircle(monster->getWorkerSprite());
}

void Battle::dropTarget() {
    // Target and circle go together; a circle left behind would mark a monster that is no longer
    // selected.
    selectedTarget_ = nullptr;
    discard(targetCircle_);
}
