#include "factory/MainGameLayer.h"

#include "actions/GxActions.h"
#include "addons/DeviceInfo.h"
#include "factory/Sky.h"
#include "player/Player.h"
#include "scene/GxDirector.h"
#include "ui/GuiInfo.h"

#include <algorithm>
#include <cmath>
#include <numeric>

namespace {

// How much of each end of the factory stays out of view
constexpr float kRightEndMargin = 40;
constexpr float kLeftEndMargin = 20;
constexpr float kTabletMarginDivisor = 1.3f;
/// The camera stops this far before the sky would.
constexpr float kSkySlack = 3;
/// The sky moves by this share of the camera's way.
constexpr float kSkyScrolling = 0.5f;

// As a part of the window's width
constexpr float kFocus = 0.5f;
constexpr float kTabletFocus = 0.75f;

constexpr float kDragFactor = 2;
/// The bottom of the screen works as a scroll bar.
constexpr float kScrollBarHeight = 40;
constexpr float kScrollBarFactor = 16;

constexpr float kDegreesAtFullTilt = 45;

float windowWidth() {
    return GxDirector::get()->getWinSize().width;
}

} // namespace

void MainGameLayer::moveCameraTo(GxPoint target, float duration) {
    if (!isLockCamera())
        aimCameraAt(target, duration);
}

float MainGameLayer::getUsualFocus() {
    return DeviceInfo::isTabletDevice() ? kTabletFocus : kFocus;
}

void MainGameLayer::aimCameraAt(GxPoint target, float duration, float across) {
    GxNode* camera = getChildByTag(kCameraTag);
    const float shift = (across - kFocus) * windowWidth();
    const float x = std::max(target.x * camera->getScale() + shift, getLeftLimit());
    camera->stopAllActions(); // Moves would add up. This one may be of the action menu, which lifts the factory.
    camera->runAction(GxMoveTo::create(duration, {x, getPlayZoneY() + Player::get()->getActionMenuOffset()}));
}

void MainGameLayer::aimCameraAt(const GxNode& subject, float duration, float across) {
    const GxPoint fromMiddle = subject.convertToWorldSpace({0, 0}) - GxPoint(windowWidth() / 2, 0);
    aimCameraAt(getChildByTag(kCameraTag)->getPosition() - fromMiddle, duration, across);
}

GxPoint MainGameLayer::viewOfPlot() {
    return {700 - Player::get()->getLastRoomX(), 0};
}

void MainGameLayer::scrollSky() {
    const float x = getChildByTag(kCameraTag)->getPosition().x;
    if (sky_)
        sky_->moveScrolling((x - skyCameraX_) * kSkyScrolling);
    skyCameraX_ = x;
}

void MainGameLayer::SetCamX(float x, int unused) {
    getChildByTag(kCameraTag)->setPosition({x, getPlayZoneY()});
}

bool MainGameLayer::onTouchBegan(const GxTouch& touch) {
    return true;
}

void MainGameLayer::onTouchMoved(const GxTouch& touch) {
    if (!GuiInfo::isOnGuiLevel(0) || Player::get()->isInManipulation() || isLockCamera())
        return;
    lastTouchLocation_ = touch.location;
    const GxPoint delta = touch.getDelta();
    GxNode* camera = getChildByTag(kCameraTag);
    camera->stopAllActions();
    float x = camera->getPosition().x;
    if (std::abs(delta.x) >= std::abs(delta.y))
        x += delta.x * (touch.location.y < kScrollBarHeight ? kScrollBarFactor : kDragFactor);
    // The limits cross when the factory is narrower than the window; the left one then holds.
    // The drag may have ended a shake, or the lift by the action menu.
    camera->setPosition({std::max(std::min(x, getSkyLimit() - kSkySlack), getLeftLimit()),
                         getPlayZoneY() + Player::get()->getActionMenuOffset()});
}

void MainGameLayer::onTouchesMoved(const std::vector<GxTouch>& touches) {
    if (touches.size() != 2)
        return;
    const float spread = (touches[0].location - touches[1].location).length();
    const float spreadBefore = (touches[0].previousLocation - touches[1].previousLocation).length();
    if (spread > 0 && spreadBefore > 0)
        setScale(getScale() * spread / spreadBefore);
}

void MainGameLayer::didAccelerate(float x, float y, float z) {
    tiltSamples_.push_back(y * kDegreesAtFullTilt);
    if (tiltSamples_.size() > tiltWindowSize_)
        tiltSamples_.pop_front();
    const float degrees = std::accumulate(tiltSamples_.begin(), tiltSamples_.end(), 0.0f) / tiltWindowSize_;
    runAction(GxOrbit::create(0, degrees, 0));
}

float MainGameLayer::getLeftLimit() const {
    const float scale = getScale();
    return -Player::get()->getLastRoomX() + windowWidth() / (scale + (1 - scale) / 2) + kRightEndMargin * scale;
}

float MainGameLayer::getSkyLimit() const {
    const float margin = kLeftEndMargin / (DeviceInfo::isTabletDevice() ? kTabletMarginDivisor : 1);
    return -margin - windowWidth() * (1 - getScale()) / 4;
}
