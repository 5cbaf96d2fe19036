/*
 * Shows the progress of a step as a bar with two turning gears, a label with the points and a
 * speed-up button. init creates the parts that the other methods change, so it has to run first.
 * The owner passes in progress and work rate for each frame; the gears keep their angle between
 * calls.
 */
#include "dino/growth/DinoProgressBar.h"

#include "ext/GxLocalize.h"
#include "products/Car.h"
#include "ui/Layout.h"
#include "ui/ProgressBar.h"

#include <algorithm>
#include <cmath>

namespace {

// Degrees for each working point.
constexpr float kLargeGearTurn = 20;
// Negative, so the small gear turns against the large one, and 2.25 times as fast.
constexpr float kSmallGearTurn = -45;

std::string pointsText(int points) {
    return std::to_string(points) + GxLocalize("msg_working_point");
}

} // namespace

DinoProgressBar* DinoProgressBar::create() {
    return gxCreate<DinoProgressBar>();
}

DinoProgressBar::DinoProgressBar() = default;
DinoProgressBar::~DinoProgressBar() = default;

bool DinoProgressBar::init() {
    speedUpButton_ = addSprite(this, "speedUpFrame1.png", {0, 28}).visible(false);
    Car::launchClickArrowAnim(speedUpButton_);

    bar_ = ProgressBar::create();
    bar_->initWithArgs(
        {"dino/ui/progress_bar/progressBarBG.png", "dino/ui/progress_bar/progressBarYellow.png", {0, 0}});
    addAt(this, bar_.data(), {-bar_->getWidth() / 2, 0});
    addSprite(this, "dino/ui/progress_bar/progressBarStroke.png", {0, 0}).anchor(0.5f, 0);
    gear1_ = addSprite(this, "dino/ui/progress_bar/gear1.png", {-43, 15});
    gear2_ = addSprite(this, "dino/ui/progress_bar/gear2.png", {-30, 7}).rotation(22.5f);
    label_ = addLabel(this, pointsText(100), 8, {0, 0.27f * bar_->getHeight()});
    // Comes after the bar and both gears exist, because it changes all three.
    updateProgress(0, 0, 0);
    return true;
}

// The comparison is also false for a progress that is not a number, such as 0 / 0, so the bar is
// then empty. Values above 1 show a full bar.
void DinoProgressBar::updateProgress(float progress, float rate, float seconds) {
    // A step without points, and a frame without time, give no numbers.
    bar_->update(progress > 0 ? std::min(progress, 1.0f) : 0);
    // At 2 points a second, half a second makes 1 point: the large gear turns by 20 degrees and
    // the small one by -45.
    if (const float points = rate * seconds; std::isfinite(points)) {
        gear1_->setRotation(gear1_->getRotation() + points * kLargeGearTurn);
        gear2_->setRotation(gear2_->getRotation() + points * kSmallGearTurn);
    }
}

void DinoProgressBar::updateWorkingTime(int total) {
    label_->setString(pointsText(total));
}

void DinoProgressBar::setSpeedUpPosition(GxPoint position) {
    speedUpButton_->setPosition(position);
}

void DinoProgressBar::setSpeedUpButtonVisible(bool visible) {
    // Repeated calls with the same value change nothing, so the button's scale isn't reset in the
    // middle of its animation.
    if (visible == isSpeedUpButtonVisible())
        return;
    speedUpButton_->setVisible(visible);
    speedUpButton_->setScale(visible ? 1 : 0);
    if (visible)
        speedUpButton_->resumeSchedulerAndActions();
    else
        speedUpButton_->pauseSchedulerAndActions();
}

bool DinoProgressBar::isSpeedUpButtonVisible() const {
    return speedUpButton_->isVisible();
}
