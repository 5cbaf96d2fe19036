/*
 * Supplies what the laboratory's screens and cards share: leaving a screen that has its own scene,
 * a corner button, two kinds of bar, and the liquid, smoke and nudge effects. sceneAround() makes
 * the screen a direct child of its scene, and exitMenu() depends on that when it takes getParent()
 * for the scene. Both bars are filled by cropping the fill picture through shareOf(), so their art
 * is not stretched.
 */
#include "research/LaboratoryPieces.h"

#include "actions/GxActions.h"
#include "audio/GxAudio.h"
#include "ext/GxLocalize.h"
#include "ext/GxParticleEffects.h"
#include "factory/HUDLayer.h"
#include "graphics/GxProgressTimer.h"
#include "player/Player.h"
#include "scene/GxDirector.h"
#include "scene/GxScene.h"

#include <algorithm>

namespace {

constexpr int kScreenTag = 1;
constexpr int kHudTag = 123;

// Cuts the width to the share and keeps the full height. The clamp matters because progress can
// pass 1 once a clock is overdue: on a bar 200 wide, 0.25 gives 50, and 1.2 gives 200 rather than
// 240.
GxRect shareOf(const GxNode* bar, float share) {
    const auto [width, height] = bar->getContentSize();
    return {0, 0, width * std::clamp(share, 0.0f, 1.0f), height};
}

// The angle is per half second, so 45 makes a full turn in 4 seconds and -90 makes one in 2
// seconds the other way round.
GxAction* createSpin(float degreesPerHalfSecond) {
    return GxRepeatForever::create(GxRotateBy::create(0.5f, degreesPerHalfSecond));
}

} // namespace

GxScene* LaboratoryScreen::sceneAround(LaboratoryScreen* screen) {
    GxScene* scene = GxScene::create();
    scene->addChild(screen, 0, kScreenTag);
    return scene;
}

void LaboratoryScreen::addCloseButton(int zOrder) {
    taps_.add(addCornerButton(this, ofScreen(1, 1)).z(zOrder), [this] { exitMenu(); })
        .asCloseButton()
        .sound("click.mp3");
}

void LaboratoryScreen::drawHud(int zOrder) {
    addChild(HUDLayer::create(GxLayer::create(), "CarShopLayer"), zOrder, kHudTag);
}

void LaboratoryScreen::exitMenu() {
    GxNode* scene = getParent();
    // Once the screen has left its scene there is no parent, so a repeated call stops here and
    // does not pop a second scene.
    if (!scene)
        return;
    // removeAllChildren() below drops the scene's hold on this screen while its own method is
    // still running.
    const GxPointer<LaboratoryScreen> keptAlive = this;
    // A screen that never called drawHud() has no child with this tag. The cast then gives null
    // and the step is skipped.
    if (auto* hud = dynamic_cast<HUDLayer*>(getChildByTag(kHudTag)))
        hud->exitMenu();
    // Now, and not with the scene: the next screen may take its GUI level within this frame.
    scene->removeAllChildren();
    GxAudio::get()->stopMusic();
    GxDirector::get()->popScene();
}

Placed<GxSprite> addCornerButton(GxNode* parent, GxPoint corner) {
    const Placed<GxSprite> button = addSprite(parent, "closeButton.png", corner).scale(2);
    const auto [width, height] = button->getContentSize();
    // At scale 2 the picture reaches one content size from its centre, so an inset of 1.3 leaves a
    // margin of 0.3 between button and corner.
    button->setPosition(corner - GxPoint(1.3f * width, 1.3f * height));
    return button;
}

Placed<GxSprite> addShareBar(GxNode* parent, float share, Place place) {
    const Placed<GxSprite> bar = addSprite(parent, "loadBarBack.png", place);
    addAt(bar, GxSprite::createOrEmpty("loadBar.png", shareOf(bar, share)), {0, 0}).anchor(0, 0);
    return bar;
}

bool CountdownBar::init() {
    frame_ = addSprite(this, "loadBarBack.png", {0, 0});
    fill_ = addSprite(frame_, "loadBar.png", {0, 0}).anchor(0, 0);
    timeLabel_ = addLabel(frame_, " ", 8, centered()).scale(0.6f).z(10).color({44, 34, 51});
    addSprite(frame_, "whiteGear.png", {0.8f, 6}).scale(0.25f).z(10).run(createSpin(45));
    addSprite(frame_, "whiteGear.png", {5.8f, 11}).scale(0.15f).color({10, 200, 255}).z(10).run(createSpin(-90));
    addLabel(frame_, GxLocalize("lbl_ready_in"), 8, ofParent(0.5f, 1) + GxPoint{0, -1})
        .anchor(0.5f, 0)
        .scale(0.5f)
        .color({255, 207, 84})
        .z(100)
        .shadow();
    return true;
}

void CountdownBar::show(float progress, double startDate, double duration) {
    // The crop is measured on the frame, not on the fill, whose own rectangle changes with each
    // call. init() must have run before, since it makes the three nodes used here.
    GxSpriteExt::setTextureRectForUpscaled(fill_, shareOf(frame_, progress));
    GxSpriteExt::updateShadowedLabelText(timeLabel_,
                                         Player::get()->getLocalizedStringForStartDate(startDate, duration));
}

GxProgressTimer* fillTube(GxSprite* tube) {
    GxProgressTimer* liquid = GxProgressTimer::create(GxSprite::createOrEmpty("labTubeFilling.png"));
    // With the midpoint at the bottom and a change rate in y alone, a rising percentage lifts the
    // liquid's surface.
    liquid->setMidpoint({0, 0});
    liquid->setBarChangeRate({0, 1});
    liquid->setPercentage(40);
    return addAt(tube, liquid, {0, 0}).anchor(0, 0).color({0, 255, 100}).z(-1);
}

void boil(GxProgressTimer* liquid) {
    // Rises to 100 in one second and drops to 20 in half a second. The level then stays at 20, not
    // at the 40 that fillTube() set.
    liquid->runAction(GxSequence::create(
        {GxEase::bounceOut(GxProgressTo::create(1, 100)), GxEase::bounceOut(GxProgressFromTo::create(0.5f, 100, 20))}));
}

void makeSmokeColor(GxSprite* tube, int paintIndex) {
    if (GxParticlePaint* smoke = addAt(tube, GxParticlePaint::create(paintIndex), ofParent(0.5f, 1)).scale(0.5f)) {
        smoke->settings().duration = 0.4f;
        // Positive y points up, so this gravity makes the smoke rise.
        smoke->settings().gravity = {0, 200};
    }
}

GxAction* createNudge(GxPoint offset, float secondsEachWay) {
    // The second move is the exact opposite of the first, so the node ends where it began and the
    // action can be repeated without drifting.
    return GxSequence::create(
        {GxMoveBy::create(secondsEachWay, offset), GxMoveBy::create(secondsEachWay, GxPoint() - offset)});
}
