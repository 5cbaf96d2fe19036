/*
 * Builds the race display, refreshes it during the race and answers taps on the shift button. The
 * dashboard node is made first, because the bars, the counter and the button hang on it and vanish
 * with it, while the speed, the arrows and the pause button belong to the race node. Each gear's
 * bar lengths are set apart from their filling, which follows the player's progress. A tap plays
 * its feedback from the current run state and only then hands the shift to the base race.
 */
#include "dino/racing/DinoDragRacing.h"

#include "actions/GxActions.h"
#include "base/GxNumbers.h"
#include "base/GxText.h"
#include "dino/figure/DinoPuppet.h"
#include "dino/racing/RaceArt.h"
#include "dino/racing/RacingDino.h"
#include "ext/GxAfter.h"
#include "ext/GxLocalize.h"
#include "ui/Button.h"
#include "ui/ProgressBar.h"

namespace {

/// The display's pictures are drawn twice as large as they are shown.
constexpr float kArtScale = 0.5f;
constexpr float kBarMargin = 7;
constexpr int kShakeTag = 1;
constexpr const char* kBurger = "dino/ui/drag_racing/hamburger.png";

struct Verdict {
    RacingDino::RunState state;
    const char* text;
    GxColor3B color;
};

// A run state without an entry here gives no verdict text and leaves the feedback's colour as it
// was.
constexpr Verdict kVerdicts[] = {{RacingDino::RunStateAccelerating, "lbl_drag_racing_too_soon", {251, 202, 6}},
                                 {RacingDino::RunStatePerfectShift, "lbl_drag_racing_perfect", kRaceGoodColor},
                                 {RacingDino::RunStateDecelerating, "lbl_drag_racing_too_late", kRaceBadColor}};

GxAction* forever(std::initializer_list<GxAction*> steps) {
    return GxRepeatForever::create(GxSequence::create(steps));
}

// Both moves cancel out, so a full cycle of twice the given seconds ends where it began. A
// negative height starts downwards.
GxAction* createBob(float seconds, float height) {
    return forever({GxMoveBy::create(seconds, {0, height}), GxMoveBy::create(seconds, {0, -height})});
}

GxAction* createFadeAfter(float delay, float seconds) {
    return GxSequence::create({GxDelay::create(delay), GxFadeTo::create(seconds, 0)});
}

/// A label's shadow doesn't fade with it.
void fadeWithShadow(GxNode* label, float delay, float seconds) {
    for (GxNode* part : {label, label->getChildByTag(GxSpriteExt::kShadowTag)}) {
        if (part)
            part->runAction(createFadeAfter(delay, seconds));
    }
}

ProgressBar* addPhaseBar(GxNode* parent, const char* picture) {
    ProgressBar* bar = ProgressBar::create();
    bar->initWithArgs({"", picture, {1, 0.5f}});
    return addAt(parent, bar, {0, 0}).scale(kArtScale);
}

/// It empties upwards as the rest runs out.
ProgressBar* addRestMask(GxNode* parent, const char* picture, GxPoint middle) {
    ProgressBar* mask = ProgressBar::create();
    mask->initWithArgs({"", picture, {0, 1}, ProgressBarParams::kVertical, /*inverted*/ true});
    // The position is the mask's upper left corner, found from the middle: a picture of 100 by 80
    // at half scale is shifted by -25 and +20.
    const GxPoint corner = middle + GxPoint(-mask->getWidth(), mask->getHeight()) * kArtScale / 2;
    return addAt(parent, mask, corner).scale(kArtScale).visible(false);
}

/// In the unit that the language names.
std::string describeSpeed(const RacingDino& dino) {
    const std::string unit = GxLocalize("lbl_drag_racing_speed_unit");
    return gxFormat("%i %s", gxSaturatedInt(unit == "MPH" ? dino.getMPHspeed() : dino.getKMHspeed()), unit.c_str());
}

void showArrow(GxSprite* shown, GxSprite* hidden) {
    // This runs in every frame of a phase, so it ends early once the right arrow is up. Both
    // arrows start hidden, and the first call shows one.
    if (shown->isVisible())
        return;
    hidden->setVisible(false);
    shown->setVisible(true);
}

} // namespace

// Drawing

void DinoDragRacing::displayYouHint() {
    constexpr int kBounces = 5;
    constexpr float kSwingSeconds = 0.2f;
    // Five swings of twice 0.2 seconds make 2 seconds, so the fade begins just as the hint comes
    // to rest.
    constexpr float kSecondsShown = kBounces * 2 * kSwingSeconds;
    GxNode* hint = addAt(playerDino_, GxNode::create(), {50, -10});
    GxSprite* arrow = addSprite(hint, "greenArrow.png", {0, 0}).rotation(90).run(createFadeAfter(kSecondsShown, 0.3f));
    const GxPoint besideArrow{arrow->getContentSize().width / 2 + 4, 0};
    fadeWithShadow(addLabel(hint, GxLocalize("lbl_drag_racing_you"), 16, besideArrow).anchor(0, 0.5f).shadow(),
                   kSecondsShown, 0.3f);
    hint->runAction(GxRepeat::create(
        GxSequence::create({GxMoveBy::create(kSwingSeconds, {-10, 0}), GxMoveBy::create(kSwingSeconds, {10, 0})}),
        kBounces));
}

void DinoDragRacing::drawRacingInterface() {
    // The dashboard has to exist before the base class draws, since the overridden drawing methods
    // attach their parts to it.
    dashboard_ = addAt(this, GxNode::create(), {0, 0});
    DragRacing::drawRacingInterface();
    pauseButton_ = Button::create({"dino/ui/drag_racing/pause_btn.png", "", [this] { pauseRace(); }, kArtScale});
    const GxSize size = pauseButton_->getContentSize();
    // Half the shown size plus a margin of 10 keeps the whole button on the screen: a picture 80
    // wide is shown 40 wide, and its middle stands 30 from the edge.
    const GxPoint fromCorner{size.width * kArtScale / 2 + 10, -size.height * kArtScale / 2 - 10};
    addAt(this, pauseButton_.data(), ofScreen(0, 1) + fromCorner).z(2); // Over the banner of the countdown.
}

void DinoDragRacing::drawTachyInterface() {
    const float width = screenSize().width;
    tachyBackground_ =
        addSprite(dashboard_, "dino/ui/drag_racing/progress_bg.png", {width - 72, 27}).scale(kArtScale).anchor(1, 0.5f);
    shiftBar_ = addPhaseBar(dashboard_, "dino/ui/drag_racing/shift_bar.png");
    perfectBar_ = addPhaseBar(dashboard_, "dino/ui/drag_racing/perfect_bar.png");
    decelBar_ = addPhaseBar(dashboard_, "dino/ui/drag_racing/decel_bar.png");

    const GxPoint counter{width - 21, 86};
    addSprite(dashboard_, "dino/ui/drag_racing/burger_bg.png", counter).scale(kArtScale);
    carrotLabel_ = addLabel(dashboard_, "", 16, counter);
    foodCoolDownMask_ = addRestMask(dashboard_, "dino/ui/drag_racing/burger_bg_mask.png", counter);

    // The label hangs on the race and not on the dashboard, so the speed stays visible when the
    // dashboard is hidden.
    speedLabel_ = addLabel(this, describeSpeed(*playerDino_), 16, {98, 21}).anchor(1, 0.5f).shadow();
    const auto addArrow = [this](const char* picture) {
        return addSprite(this, picture, {110, 19}).visible(false).run(createBob(0.2f, 3));
    };
    speedUpIcon_ = addArrow("dino/ui/drag_racing/speed_up.png");
    speedDownIcon_ = addArrow("dino/ui/drag_racing/speed_down.png");
    // The bars still lie at the origin here. This call gives them their lengths and places, and
    // the next one their filling.
    updateTachyShiftUp();
    updateTachyInterface();
}

void DinoDragRacing::drawShiftUpBtn() {
    // The tap tests the state itself, because resuming from a pause enables the button even during
    // a rest, until showRest sets it again in the next update.
    const auto shift = [this] {
        if (isRacing() && !isPaused_ && !playerDino_->isInCoolDown())
            shiftUpBtnTouched();
    };
    shiftButton_ = Button::create({"dino/ui/drag_racing/shift_up_btn.png", "", shift, kArtScale});
    const GxSize size = shiftButton_->getContentSize();
    // A quarter of the picture's size is half of its shown size, so the button keeps 5 units from
    // the right and lower edges.
    const GxPoint place = ofScreen(1, 0) + GxPoint(-size.width / 4 - 5, size.height / 4 + 5);

    perfectStars_ = addSprite(dashboard_, "dino/ui/drag_racing/stars_back_button.png", place).scale(0).opacity(127);
    touchFeedback_ = addSprite(dashboard_, "dino/ui/drag_racing/touch_feedback.png", place).scale(0);
    touchFeedbackParticles_ =
        addStoppedParticles(dashboard_, "dino/ui/drag_racing/touch_feedback.plist", place).scale(kArtScale);
    addAt(dashboard_, shiftButton_.data(), place);
    shiftButtonCoolDownMask_ = addRestMask(dashboard_, "dino/ui/drag_racing/shift_up_btn_mask.png", place);
    addSprite(dashboard_, kBurger, place).scale(2);
}

int DinoDragRacing::getRemainingCarrots() const {
    // With 5 gears and a current shift of 1, 3 burgers are left; at shift 4 there are none.
    return playerDino_->getGearsCount() - playerDino_->getCurShift() - 1;
}

/// The three bars lie end to end, each as long as its share of the gear's time.
void DinoDragRacing::updateTachyShiftUp() {
    const GxPoint rightEnd = tachyBackground_->getPosition();
    const float total = playerDino_->getTotalDuration();
    // x starts at the background's left end, inside its margin, and moves to the right end of each
    // bar in turn, where that bar is anchored. If the phases last 3, 1 and 1 of 5 seconds, the
    // scales are 0.3, 0.1 and 0.1, and bars 400 wide take up 120, 40 and 40. A total of zero gives
    // bars without length instead of a division by zero.
    float x = rightEnd.x - tachyBackground_->getContentSize().width * kArtScale + kBarMargin;
    const auto append = [&](ProgressBar* bar, float seconds) {
        bar->setScaleX(total > 0 ? seconds / total * kArtScale : 0);
        x += bar->getWidth() * bar->getScaleX();
        bar->setPosition({x, rightEnd.y});
    };
    append(shiftBar_, playerDino_->getShiftDuration());
    append(perfectBar_, playerDino_->getPerfectShiftDuration());
    append(decelBar_, playerDino_->getDecelDuration());
    carrotLabel_->setString(gxFormat("%i", getRemainingCarrots()));
}

// Each frame

void DinoDragRacing::updateTachyInterface() {
    if (!dashboard_)
        return;
    shiftBar_->update(playerDino_->getShiftPercentage());
    perfectBar_->update(playerDino_->getPerfectShiftPercentage());
    decelBar_->update(playerDino_->getDecelShiftPercentage());
}

void DinoDragRacing::updateDisplay() {
    // The label is rebuilt only when the rounded text differs, not for every small change of
    // speed.
    if (const std::string speed = describeSpeed(*playerDino_); speed != speedLabel_->getString())
        GxSpriteExt::updateShadowedLabelText(speedLabel_, speed);
    if (!raceActive_)
        return;
    showRunState();
    showRest();
}

void DinoDragRacing::showRunState() {
    const RacingDino::RunState state = playerDino_->getRunState();
    // The perfect phase leaves the arrows as they were. The other states fall through to the end,
    // which takes the sign away.
    if (state == RacingDino::RunStatePerfectShift)
        return showPerfectShiftSign();
    if (state == RacingDino::RunStateAccelerating)
        showArrow(speedUpIcon_, speedDownIcon_);
    if (state == RacingDino::RunStateDecelerating)
        showArrow(speedDownIcon_, speedUpIcon_);
    clearPerfectShiftSign();
}

void DinoDragRacing::showPerfectShiftSign() {
    // Running actions on the stars serve as the mark that the sign is on. Without this test every
    // frame would start further endless actions on the stars and the button.
    if (perfectStars_->numberOfRunningActions() > 0 || playerDino_->isInCoolDown())
        return;
    perfectStars_->setScale(0.5f);
    perfectStars_->runAction(forever({GxScaleTo::create(0.2f, 1), GxScaleTo::create(0.2f, 0.8f)}));
    perfectStars_->runAction(forever({GxRotateBy::create(5, 360)}));
    shiftButton_->runAction(forever({GxScaleTo::create(0.2f, kArtScale + 0.2f), GxScaleTo::create(0.2f, kArtScale)}));
}

void DinoDragRacing::clearPerfectShiftSign() {
    if (perfectStars_->numberOfRunningActions() == 0)
        return;
    perfectStars_->stopAllActions();
    perfectStars_->setScale(0);
    shiftButton_->stopActions();
}

void DinoDragRacing::showRest() {
    const bool isResting = playerDino_->isInCoolDown();
    shiftButton_->setEnabled(!isResting);
    // During a rest, the dashboard goes once the finish is nearer than one full rest: with 2
    // seconds to go and a rest of 3 it is hidden. Nothing in this class shows it again.
    if (isResting && getSecondsToGo(*playerDino_) < playerDino_->getCoolDownDuration())
        hideTachyInterface();
    for (ProgressBar* mask : {shiftButtonCoolDownMask_.data(), foodCoolDownMask_.data()}) {
        mask->setVisible(isResting);
        if (isResting)
            mask->update(playerDino_->getCoolDownProgress());
    }
}

void DinoDragRacing::hideTachyInterface() {
    dashboard_->setVisible(false);
}

void DinoDragRacing::checkScreenShake() {
    const bool isAtTop = playerDino_->isAtTheoricalMaxSpeed();
    // The exchange stands last in the condition, so the flag is used up only when the shake really
    // starts, and it starts only once.
    if (isAtTop && isRacing() && !std::exchange(hasShaken_, true)) {
        runAction(createBob(0.1f, -2), kShakeTag); // Downwards: the road ends at the screen's lower edge.
    } else if (!isAtTop && getActionByTag(kShakeTag)) {
        // The bob may be stopped halfway through a move, so the race is put back to its own
        // height.
        stopActionByTag(kShakeTag);
        setPositionY(0);
    }
}

// A shift

void DinoDragRacing::shiftUpBtnTouched() {
    // The verdict must be read before shiftPlayerUp, because it judges the run state at the moment
    // of the tap, and the shift starts a new gear.
    throwBurger();
    playerDino_->getDinoPuppet()->feedDino();
    for (const Verdict& verdict : kVerdicts) {
        if (verdict.state == playerDino_->getRunState()) {
            touchFeedback_->setColor(verdict.color);
            displayShiftLabelSign(GxLocalize(verdict.text), verdict.color);
        }
    }
    // A second tap can come while the last feedback still runs. Stopping it and resetting size and
    // opacity lets the new one begin afresh.
    touchFeedback_->stopAllActions();
    Placed<GxSprite>(touchFeedback_)
        .scale(0.5f)
        .opacity(180)
        .run(GxScaleTo::create(0.5f, 1.1f))
        .run(createFadeAfter(0.3f, 0.2f));
    touchFeedbackParticles_->resetSystem();
    shiftPlayerUp();
}

void DinoDragRacing::throwBurger() {
    // The target is where the dinosaur is at the tap, in the screen's coordinates, and the flight
    // doesn't follow it afterwards.
    const GxPoint mouth = raceNode_->convertToWorldSpace(playerDino_->getPosition());
    GxNode* flight = addAt(this, GxNode::create(), shiftButton_->getPosition())
                         .run(GxJumpTo::create(1, mouth, 100, 1))
                         .run(GxSequence::create({GxDelay::create(1.5f), GxRemoveSelf::create()}));
    GxParticleSystem* crumbs =
        addStoppedParticles(flight, "dino/ui/drag_racing/burger_parts.plist", {0, 0}).scale(0.2f).rotation(-20);
    crumbs->resetSystem();
    // The crumbs end at 0.7 seconds, when the burger starts to fade. The burger is gone at 1
    // second, on landing, and the node stays until 1.5 so that the last crumbs can die out.
    gxAfter(crumbs, 0.7f, &GxParticleSystem::stopSystem);
    addSprite(flight, kBurger, {0, 0})
        .scale(2)
        .run(GxSequence::create({GxRotateTo::create(0.7f, 180), GxFadeOut::create(0.3f)}))
        .run(GxSequence::create({GxScaleTo::create(0.2f, 3), GxScaleTo::create(0.2f, 2)}));
}

void DinoDragRacing::displayShiftLabelSign(const std::string& text, GxColor3B color) {
    // Two quick shifts would otherwise lay one verdict over the other.
    discard(shiftSignLabel_);
    shiftSignLabel_ = addLabel(this, text, 19, ofScreen(0.5f, 0.5f) + GxPoint(0, 70))
                          .color(color)
                          .scale(0.5f)
                          .run(GxSequence::create({GxScaleTo::create(0.2f, 1.1f), GxScaleTo::create(0.2f, 1),
                                                   GxMoveBy::create(0.3f, {0, 50}), GxRemoveSelf::create()}));
    // The fade ends after 0.5 + 0.2 seconds, together with the label's own steps of 0.2, 0.2 and
    // 0.3, which then remove it. The backing picture gets the same fade of its own.
    shiftSignLabel_->runAction(createFadeAfter(0.5f, 0.2f));
    addSprite(shiftSignLabel_, "dino/ui/drag_racing/verdict_bg.png", centered()).z(-1).run(createFadeAfter(0.5f, 0.2f));
}
