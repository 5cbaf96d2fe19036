/*
 * Plays a timed presentation of one model, then offers to leave or to share it. makeCarEnter
 * brings the banner and the car at once and starts a chain of gxAfter calls: the name after 2.2 s,
 * the engine and the stars 3 s later, the buttons after another 3 s. Later steps build on what
 * earlier ones left in figure_ and nameLabel_. A login can rebuild the buttons once they stand.
 * Both buttons lead to exitMenu, the share button by way of postOnFB.
 */
#include "collection/CarReveal.h"

#include "actions/GxActions.h"
#include "addons/DeviceInfo.h"
#include "audio/GxAudio.h"
#include "base/GxText.h"
#include "brand/BrandManager.h"
#include "collection/CarDetailsBox.h"
#include "customers/CustomerManager.h"
#include "ext/GxAfter.h"
#include "ext/GxCallLambda.h"
#include "ext/GxLabelTTFUtil.h"
#include "ext/GxLocalize.h"
#include "ext/GxParticleEffects.h"
#include "platform/LiveRecordingService.h"
#include "platform/PlatformInterface.h"
#include "player/Player.h"
#include "products/CarLockManager.h"
#include "products/CarRenderer.h"
#include "racing/SimpleCar.h"
#include "scene/GxDirector.h"
#include "scene/GxScene.h"
#include "social/SocialManager.h"
#include "ui/Flourishes.h"
#include "ui/Layout.h"
#include "ui/Palette.h"
#include "ui/Plate.h"

#include <algorithm>

namespace {

constexpr int kTouchPriority = -100000;
constexpr float kFigureScale = 2;
constexpr float kStarScale = 0.4f;
/// The working points from which a model has each of its stars.
constexpr int kStarThresholds[] = {1, 1001, 2001, 4001, 10001, 50001, 200001};

CarLockManager& catalogue() {
    return *CarLockManager::get();
}

/// Each star sounds higher than the one before.
void callStarSound(int star) {
    GxAudio::get()->playEffect("xpcollectsound.mp3", /*loop*/ false, /*pitch*/ 1 + star / 10.0f, /*pan*/ 0.5f);
}

void callStarAnimation(GxSprite* star) {
    GxSpriteExt::makeSpriteBlink(star, kBrightGold, {255, 127, 0}, 2, 0.2f);
    addAt(star, GxParticleExplosionStars::create(10), {0, 0}).scale(4);
}

// Waits 2 s, as long as the name takes to rise in drawNameAndLogo, then fades to 240. Each call
// makes a new action, so the logo and its plate run one each.
GxAction* createLateEntrance() {
    return GxSequence::create({GxDelay::create(2), GxFadeTo::create(1, 240)});
}

GxPoint leftButtonPlace() {
    return ofScreen(0.35f, 0.1f);
}

} // namespace

GxScene* CarReveal::scene(int carIndex) {
    // displayButton ends this recording, so it spans the whole presentation.
    LiveRecordingService::get()->startReplayRecording();
    return sceneWith(create(), carIndex);
}

GxScene* CarReveal::sceneWith(CarReveal* layer, int carIndex) {
    GxScene* scene = GxScene::create();
    layer->makeCarEnter(carIndex);
    scene->addChild(layer);
    return scene;
}

CarReveal* CarReveal::create() {
    return gxCreate<CarReveal>();
}

CarReveal::CarReveal() : MenuScreen(kTouchPriority) {}

bool CarReveal::init() {
    GxDirector::get()->setClearColor({0, 0, 0, 1});
    // awaitsLogin_ stays false until displayButton has run without a session, so an early login
    // can't bring the buttons forward.
    loginListener_.beginListen("Event.SocialLoginComplete", [this] {
        if (awaitsLogin_ && SocialManager::get()->isSessionValid())
            displayButton();
    });
    return MenuScreen::init();
}

void CarReveal::exitMenu() {
    // A second call, such as a tap after the screen has already closed, must not pop the scene
    // beneath as well.
    if (!getParent())
        return;
    loginListener_.endListen();
    MenuScreen::exitMenu();
    GxDirector::get()->popScene();
}

bool CarReveal::onTouchBegan(const GxTouch& touch) {
    return acceptsTouches() && taps_.isHit(touch);
}

// The entrance

void CarReveal::makeCarEnter(int carIndex) {
    carIndex_ = carIndex;
    drawBackground();
    GxAudio::get()->playMusic("442728_ScifiAudioLogoIdent08ShinyRevealingGlossy.mp3");
    Player::get()->setBackgroundMusicVolume(1);
    sweepBanner();
    createCar(carIndex, catalogue().getMenuColorIndexForCarIndex(carIndex));
    makeSparkles();
    gxAfter(this, ENTRY_DURATION, &CarReveal::displayName);
}

void CarReveal::drawBackground() {
    const GxColor4B color = catalogue().getColorForReveal(carIndex_);
    addBackdrop(this, "revealBG.png").color({color.r, color.g, color.b}).opacity(color.a);
}

// The right anchor at x = 0 puts the banner just outside the left edge. It travels its own width
// plus the screen's: 900 wide on a 480 screen, it moves 1380 and its left end goes from -900 to
// 480. The scale must be set before the bounding box is read, since the box includes it.
void CarReveal::sweepBanner() {
    HDLabelTTF* banner =
        addAt(this, GxLabelTTFUtil::createUpscaled(GxLocalize("lbl_car_reveal_new_car"), 16, 4), ofScreen(0, 0.5f))
            .anchor(1, 0.5f)
            .color(kBrightGreen)
            .shadow()
            .scale(10);
    GxSpriteExt::makeSpriteBlink(banner, kBrightGold, kBrightGreen, 4, 0.2f);
    banner->runAction(GxMoveBy::create(ENTRY_DURATION, {banner->getBoundingBox().size.width + screenSize().width, 0}));
    gxAfter(banner, ENTRY_DURATION, &GxNode::removeFromParent); // Its shadow would still show.
}

void CarReveal::createCar(int carIndex, int colorIndex) {
    constexpr float kWay = 0.5f;
    // Goes first, since the reflection is placed from figure_. Both then move the same distance in
    // the same time, which keeps the reflection 100 points below the car.
    letFigureEnter(SimpleCar::createSimpleCar(carIndex, colorIndex, true, false), kWay);

    SimpleCar* reflection = SimpleCar::createSimpleCar(carIndex, colorIndex, true, true);
    if (!reflection)
        return;
    addAt(this, reflection, figure_->getPosition() - GxPoint(0, kFigureScale * 50)).scale(kFigureScale);
    reflection->removeChildByTag(SimpleCar::kShadowTag);
    ::setOpacity(reflection, 50);
    reflection->setFlipY(false);
    reflection->moveCarBy(ofScreen(kWay, 0), ENTRY_DURATION);
}

// A null figure leaves figure_ empty, and makeSparkles and displayEngine then skip what hangs on
// it. From -0.1 of the width, a way of 0.5 ends at 0.4; on a 480 screen that is from -48 to 192.
void CarReveal::letFigureEnter(SimpleCar* figure, float way) {
    if (!figure)
        return;
    figure_ = addAt(this, figure, ofScreen(-0.1f, 0.4f)).scale(kFigureScale).z(10);
    figure->moveCarBy(ofScreen(way, 0), ENTRY_DURATION);
    // A tap on the car opens its details only once plainButton_ exists, so not during the
    // presentation.
    taps_
        .add(figure->getCarSprite(),
             [this] { Player::get()->addPopupWindowDelayed(CarDetailsBox::create(carIndex_), 0); })
        .reach(GxSpriteExt::kCloseButtonReach)
        .when([this] { return !plainButton_.isNull(); })
        .withoutPress()
        .rank(1);
}

void CarReveal::makeSparkles() {
    if (!figure_)
        return;
    GxParticleSystem* sparkles = addAt(figure_, GxParticleSparkles::create(), {40, 20}).z(10);
    sparkles->settings().source.value = {0, 0};
    sparkles->setBlendAdditive(true);
}

// The name

void CarReveal::displayName() {
    drawNameAndLogo();
    gxAfter(this, kSecondsPerStep, &CarReveal::displayEngine);
}

void CarReveal::drawNameAndLogo() {
    addAt(this, Player::get()->makeRayOfLight(), ofScreen(0.5f, 0.5f)).scale(10).z(200);
    nameLabel_ = addLabel(this, catalogue().getLocalizedCarNameForIndex(carIndex_)->getText(), 16, ofScreen(0.5f, 0.5f))
                     .shadow()
                     .run(GxEase::out(GxMoveTo::create(2, ofScreen(0.5f, 0.7f)), 2))
                     .run(GxFadeIn::create(0.1f));
    GxSpriteExt::makeSpriteBlink(nameLabel_, kGxWhite, kBrightGold, 5, 0.1f);
    brandLogo_ = addAt(this, BrandManager::get()->getCurrentBrandLogo(getBrandLogoSize()), ofScreen(0.5f, 0.85f))
                     .z(1)
                     .opacity(0)
                     .run(createLateEntrance());
    const GxSize logoSize = brandLogo_->getContentSize();
    addPlate(brandLogo_, {logoSize.width + 8, logoSize.height + 8}, kGxWhite, centered(), 6)
        .z(-1)
        .opacity(0)
        .run(createLateEntrance());
}

GxSize CarReveal::getBrandLogoSize() const {
    const float side = (DeviceInfo::isTabletDevice() ? 50 : 35) * kFigureScale;
    return {side, side};
}

void CarReveal::refreshTexture() {
    // Takes only the texture from the new logo, so the sprite on screen keeps its place, its plate
    // and its fade.
    if (const GxSprite* fresh = brandLogo_ ? BrandManager::get()->getCurrentBrandLogo(getBrandLogoSize()) : nullptr)
        brandLogo_->setTexture(fresh->getTexture());
}

// The engine and the stars

void CarReveal::displayEngine() {
    // These two calls come before the check of figure_, so a model without a figure still gets its
    // stars and its buttons.
    displayStars();
    gxAfter(this, kSecondsPerStep, &CarReveal::displayButton);
    if (!figure_)
        return;
    const std::string position = catalogue().getLocalizedEnginePosition(carIndex_)->getText();
    const bool isAtRear = position == "back" || position == GxLocalize("lbl_car_data_engine_position_back");
    GxSprite* engine =
        addAt(this, figure_->getEngineSprite(), ofScreen(isAtRear ? 0.17f : 0.83f, 0.6f)).scale(kFigureScale);

    const auto makeNote = [](const GxString* text) {
        return Placed(GxLabelTTFUtil::create(text, 16)).color({177, 233, 255}).scale(0.5f).get();
    };
    HDLabelTTF* kind = makeNote(catalogue().getLocalizedEngineStringForIndex(carIndex_));
    // The notes are made at 16 and shown at half that, but content size ignores scale. A label 20
    // high puts the three lines at -10, -20 and -30 from the engine's lower edge.
    const float top = -kind->getContentSize().height / 2;
    const auto addLine = [&](HDLabelTTF* label, float x, float drop) {
        addAt(engine, label, ofParent(isAtRear ? 0.1f : x, 0) + GxPoint(0, top - drop))
            .anchor(isAtRear ? 0 : 0.5f, 0.5f);
    };
    addLine(kind, 0.7f, 0);
    addLine(catalogue().getPerformanceLabel(carIndex_), 0.65f, 10);
    addLine(makeNote(catalogue().getLocalizedFuel(carIndex_)), 0.7f, 20);
}

void CarReveal::displayStars() {
    const int work = RHDict(RHDict(catalogue().getAllCarData()).getCarDictionary(carIndex_)).getInt("totalWp");
    // upper_bound finds the first threshold above the work, so its index is the number already
    // reached: 2500 gives 3, 1001 gives 2, 0 gives none.
    const auto count = std::upper_bound(std::begin(kStarThresholds), std::end(kStarThresholds), work) - kStarThresholds;
    for (int i = 0; i < count; ++i) {
        GxSprite* star = GxSprite::createOrEmpty("stars2.png");
        const float step = 0.7f * kStarScale * star->getContentSize().width;
        // The stars hang on the name and move with it. Star i waits i times 0.3 s, sounds, grows
        // to 0.7, bursts and settles at kStarScale. The lambda can hold a plain pointer because
        // the star itself runs the action.
        addAt(nameLabel_, star, ofParent(0.5f, 0) + GxPoint(step * (i - (count - count % 3) / 2.0f), -16))
            .color(kBrightGold)
            .rotation(30)
            .shadow()
            .scale(0)
            .run(GxSequence::create({GxDelay::create(0.3f * i), GxCallLambda::create([i] { callStarSound(i); }),
                                     GxEase::elasticOut(GxScaleTo::create(0.4f, 0.7f), 2),
                                     GxCallLambda::create([star] { callStarAnimation(star); }),
                                     GxScaleTo::create(0.1f, kStarScale)}));
    }
}

// Leaving and sharing

/// The green button at the right is the one that the player is meant to press.
void CarReveal::displayButton() {
    LiveRecordingService::get()->stopReplayRecording();
    // On a second run, after a login, the old pair must go before the new one is placed with its
    // colours and sides swapped.
    discard(plainButton_);
    discard(shareButton_);
    const bool isLoggedIn = SocialManager::get()->isSessionValid();
    // Cleared once a session exists, so further login events don't rebuild the buttons.
    awaitsLogin_ = !isLoggedIn;
    const GxPoint left = leftButtonPlace();
    const GxPoint right = ofScreen(0.65f, 0.1f);
    shareButton_ = addButton(this, isLoggedIn ? "greenButtonFB.png" : "blueButtonFB.png",
                             GxLocalize("btn_car_reveal_ok_and_share"), 8, isLoggedIn ? right : left)
                       .z(150)
                       .attract();
    plainButton_ =
        addButton(this, isLoggedIn ? "blueButton.png" : "greenButton.png",
                  GxLocalize(isLoggedIn ? "btn_car_reveal_skip" : "btn_car_reveal_ok"), 11, isLoggedIn ? left : right)
            .z(150);
    addShareReward(shareButton_, 0.35f);
    taps_.add(shareButton_, &CarReveal::share).withoutPress();
    taps_.add(plainButton_, &CarReveal::exitMenu);
}

void CarReveal::share() {
    if (!PlatformInterface::isConnectedToNet())
        return showBubbleAbove(shareButton_, "lbl_event_no_internet");
    // The answer can come after the player has left, so the lambda holds the screen weakly. It
    // reads shareButton_ only then, since the login event may have replaced the button in the
    // meantime.
    SocialManager::get()->connect(false, [screen = GxWeakRef<CarReveal>(this)](bool connected) {
        if (connected && screen)
            GxSpriteExt::validateButton(screen->shareButton_, screen, &CarReveal::postOnFB);
    });
}

void CarReveal::postOnFB() {
    // The screen may have closed before this call; then nothing is posted or paid.
    if (!getParent())
        return;
    SocialManager::get()->postNewCarDiscovered(carIndex_);
    payShareReward(this, leftButtonPlace());
    exitMenu();
}
