/*
 * Supplies the visual and sound effects that go with play: lights behind sprites, pulses and
 * shakes, movie bars, the coin shower, word sounds and the steps of a running counter. Most
 * effects are sequences of actions handed to a node, and many end by removing that node, so a
 * caller must not rely on it afterwards. The coin shower also touches saved state: its piles enter
 * the loot list at once and leave it one by one as their icons drop.
 */
#include "player/Player.h"

#include "actions/GxActions.h"
#include "audio/GxAudio.h"
#include "base/GxRandom.h"
#include "base/GxString.h"
#include "base/GxText.h"
#include "ext/GxCallLambda.h"
#include "ext/GxLabelTTFUtil.h"
#include "ext/GxLocalize.h"
#include "ext/GxParticleEffects.h"
#include "ext/GxSpriteExt.h"
#include "ext/GxUtils.h"
#include "factory/JumpingIcon.h"
#include "factory/MainGameLayer.h"
#include "player/MarkTags.h"
#include "quests/LevelUpLayer.h"
#include "quests/TrophyNewAchievement.h"
#include "scene/GxDirector.h"
#include "ui/Palette.h"

#include <algorithm>
#include <cmath>

namespace {

constexpr int kShakeActionTag = 987;
constexpr int kLowerBarTag = 10;

constexpr GxColor4F kCloverColor{0, 1, 0, 1};

constexpr float kAttractScale = 1.1f;
constexpr int kShowerZOrder = 1000;
constexpr float kShowerIconInterval = 0.05f;
constexpr float kShowerWidth = 500;
constexpr float kShowerHeight = 200;
constexpr int kMostShowerIcons = 1000;
constexpr int kVoiceCount = 8;

/// A counter takes the first of these steps that is less than its way to go.
constexpr double kCounterSteps[] = {1000000, 100000, 10000, 1000, 100, 10, 5};

// The light turns for as long as it exists; a full 360 degrees per round makes the loop seamless.
GxSprite* makeSpinningLight(const char* picture, float secondsPerTurn) {
    GxSprite* light = GxSprite::createOrEmpty(picture);
    light->setBlendFunc(kGxBlendAdditive);
    light->setColor(kBrightGold);
    light->runAction(GxRepeatForever::create(GxRotateBy::create(secondsPerTurn, 360)));
    return light;
}

GxSprite* makeFlashingRay(const char* picture, float scale) {
    GxSprite* ray = makeSpinningLight(picture, 1);
    ray->setScale(scale);
    ray->setOpacity(0);
    ray->runAction(GxSequence::create(
        {GxFadeIn::create(0.2f), GxDelay::create(0.5f), GxFadeOut::create(0.5f), GxRemoveSelf::create()}));
    return ray;
}

void addBehind(GxSprite* sprite, GxSprite* light, int tag = GxNode::kNoTag) {
    // The centre is taken in the sprite's own coordinates, since the light becomes its child and
    // moves with it.
    light->setPosition(sprite->getTextureRect().size.center());
    sprite->addChild(light, -1, tag);
}

// The second tint takes a fixed 0.1 seconds, so the whole lasts times * (firstSeconds + 0.1).
GxAction* tintInTurn(GxColor3B first, float firstSeconds, GxColor3B second, int times) {
    return GxRepeat::create(GxSequence::create({GxTintTo::create(firstSeconds, first), GxTintTo::create(0.1f, second)}),
                            times);
}

HDLabelTTF* makeShowerText(const char* key, float fontSize, GxColor3B color, GxColor3B shadowColor,
                           float shadowDistance) {
    HDLabelTTF* label = GxLabelTTFUtil::create(GxLocalize(key), fontSize);
    label->setColor(color);
    GxSprite* shadow = GxSpriteExt::makeShadowSprite(label);
    shadow->setOpacity(255);
    shadow->setColor(shadowColor);
    shadow->setPosition({shadowDistance, -shadowDistance});
    return label;
}

GxSprite* makeRainbow() {
    GxSprite* rainbow = GxSprite::createOrEmpty("rainbow.png");
    rainbow->setScale(2);

    GxParticleSystem* clovers = GxParticleExplosionStars::create(150);
    clovers->setPicture("fourLeaf.png");
    clovers->settings().startColor.value = kCloverColor;
    clovers->settings().endColor.value = kCloverColor;
    clovers->settings().duration = 2;
    clovers->setPosition(rainbow->getContentSize().center());
    rainbow->addChild(clovers, 10);
    return rainbow;
}

// Everything here hangs on the title, directly or through a child, so scaling, moving or removing
// the title takes the whole group along.
HDLabelTTF* makeShowerTitle() {
    HDLabelTTF* title = makeShowerText("title_card_golden_shower", 32, kBrightGold, {255, 127, 0}, 2);
    const GxSize size = title->getContentSize();
    Player::get()->makeRayOfLight2ForSprite(title);
    GxSpriteExt::makeSpriteBlink(title, kBrightGold, kGxWhite, 10, 0.1f);

    GxParticleSystem* sparkles = GxParticleSparkles::create();
    sparkles->setPosition({40, 20});
    sparkles->setBlendAdditive(true);
    title->addChild(sparkles);

    HDLabelTTF* subtitle = makeShowerText("title_card_irish", 48, kBrightGreen, {128, 0, 128}, 3);
    subtitle->setPosition({size.width / 2, size.height * 2});
    GxSpriteExt::makeSpriteBlink(subtitle, kBrightGreen, kGxWhite, 5, 0.05f);
    title->addChild(subtitle);

    GxSprite* rainbow = makeRainbow();
    rainbow->setPosition(size.center() - GxPoint(0, 25));
    // Order -2 puts the rainbow beneath the ray of light, which addBehind places at -1.
    title->addChild(rainbow, -2);
    return title;
}

int drawShowerCoins() {
    // A fraction of 0 gives 2 coins, 0.5 gives 102.
    return static_cast<int>(gxRandomFraction() * 200 + 2);
}

/// As the save knows a pile that lies in the factory.
GxDictionary* drawShowerPile() {
    const RHDict pile = RHDict::create();
    pile.setInt("lootItem", JumpingIcon::kCoins);
    pile.setInt("rewardValue", drawShowerCoins());
    pile.setBool("silent", true);
    pile.setBool(JumpingIcon::kComesByItself, true);
    return pile.data();
}

} // namespace

// Lights

GxSprite* Player::makeRayOfLight() {
    return makeFlashingRay("rayOfLight.png", 4);
}

// With a null sprite the ray comes back unattached, and the caller has to place it.
GxSprite* Player::makeRayOfLight2ForSprite(GxSprite* sprite) {
    GxSprite* ray = makeFlashingRay("rayOfLight2.png", 2);
    if (sprite)
        addBehind(sprite, ray);
    return ray;
}

// Unlike the rays, the stars do not remove themselves; the tag allows them to be found on the
// sprite later.
GxSprite* Player::makeRotatingStarsForSprite(GxSprite* sprite) {
    GxSprite* stars = makeSpinningLight("rayOfLight2.png", 6);
    stars->setOpacity(180);
    if (sprite) {
        // Makes the stars 1.3 times as wide as the sprite: for a sprite of 200 and a picture of
        // 100 the scale is 2.6, which gives 260.
        stars->setScale(1.3f * sprite->getTextureRect().size.width / stars->getContentSize().width);
        addBehind(sprite, stars, MarkTags::kStars);
    }
    return stars;
}

// Pulses and shakes

void Player::makeButtonScaleToAttract(GxNode* node) {
    if (!node)
        return;
    // Ends all actions of the node, not just an earlier beat, so other animations must be started
    // after this call.
    node->stopAllActions();
    // Fixed sizes, so that a press in the middle of a beat leaves none behind.
    const float x = node->getScaleX(), y = node->getScaleY();
    GxAction* beat = GxSequence::create(
        {GxScaleTo::create(0.1f, kAttractScale * x, kAttractScale * y), GxScaleTo::create(0.1f, x, y)});
    // One round is 1.5 seconds of rest and two beats of 0.2 seconds, 1.9 in all.
    node->runAction(GxRepeatForever::create(GxSequence::create({GxDelay::create(1.5f), GxRepeat::create(beat, 2)})),
                    GxSpriteExt::kAttractActionTag);
}

// One round lasts 2.75 seconds: ten changes between the two colours at 0.2 seconds each, then five
// between black and the first colour at 0.15.
void Player::makeStrobeAction(GxNode* sprite, GxColor3B first, GxColor3B second) {
    if (!sprite)
        return;
    sprite->runAction(GxRepeatForever::create(
        GxSequence::create({tintInTurn(first, 0.1f, second, 10), tintInTurn(kGxBlack, 0.05f, first, 5)})));
}

void Player::shakeSprite(GxNode* sprite, int times, GxPoint amplitude, float duration) {
    // A shake that is still running blocks a new one. Otherwise the new one would take a position
    // in mid-swing for the resting place, and the node would end up displaced.
    if (!isCorrectObjectAddress(sprite) || sprite->getActionByTag(kShakeActionTag))
        return;
    const GxPoint rest = sprite->getPosition();
    GxAction* swing = GxSequence::create(
        {GxMoveTo::create(duration, rest + amplitude), GxMoveTo::create(duration, rest - amplitude)});
    // Each swing ends at rest - amplitude, so a last move of no duration puts the node back. The
    // moves are absolute: a position set from elsewhere during the shake is lost.
    sprite->runAction(GxSequence::create({GxRepeat::create(swing, times), GxMoveTo::create(0, rest)}), kShakeActionTag);
}

void Player::shakeSprite(GxNode* sprite, int times, float verticalAmplitude, float duration) {
    shakeSprite(sprite, times, GxPoint(0, verticalAmplitude), duration);
}

// Uses a vertical swing of 4 and 0.1 seconds per move, so 3 times last 0.6 seconds.
void Player::shakeSprite(GxNode* sprite, int times) {
    shakeSprite(sprite, times, 4, 0.1f);
}

void Player::shakeCamera() {
    shakeCameraNode(getCameraNode(), {0, 4});
}

// The moves are relative and no resting place is stored. With {0, 4} the node goes down and up by
// 4 three times within 0.3 seconds and ends where it began.
void Player::shakeCameraNode(GxNode* node, GxPoint amplitude) {
    if (!node)
        return;
    node->runAction(GxRepeat::create(
        GxSequence::create({GxMoveBy::create(0.05f, {amplitude.x, -amplitude.y}), GxMoveBy::create(0.05f, amplitude)}),
        3));
}

// Scripted moments

GxSprite* Player::makeMovieBar() {
    const GxSize window = GxDirector::get()->getWinSize();
    const GxSize size{window.width, window.height * 0.2f};
    const auto makeBar = [size] {
        GxSprite* bar = GxSprite::createOrEmpty("whiteSquare.png", {{}, size});
        bar->setColor(kGxBlack);
        return bar;
    };
    GxSprite* upper = makeBar();
    GxSprite* lower = makeBar();
    // Measured from the lower left corner of the upper bar. In a window 1000 high the bars are 200
    // high; displayMovieMode centres the upper one at 900, so its bottom is at 800, and 700 below
    // that is 100, the centre of a bar along the lower edge.
    lower->setPosition({size.width / 2, size.height * -3.5f});
    upper->addChild(lower, 1, kLowerBarTag);
    return upper;
}

void Player::displayMovieMode(float seconds) {
    const GxSize window = GxDirector::get()->getWinSize();
    GxSprite* bars = makeMovieBar();
    bars->setPosition({window.width / 2, window.height * 0.9f});
    // Removing the upper bar takes the lower one with it, as that is its child.
    bars->runAction(GxSequence::create({GxDelay::create(seconds), GxRemoveSelf::create()}));
    addPopupWindow(bars, 0);
}

// The sounds play even when there is no game layer to show the shower.
void Player::startCoinShower(int iconCount) {
    GxAudio::get()->playEffect("applause.mp3");
    GxAudio::get()->playEffect("victoryFXA.mp3");
    GxNode* factory = getMainGameLayer();
    if (!factory)
        return;

    HDLabelTTF* title = makeShowerTitle();
    title->setPosition(GxDirector::get()->getWinSize().center() - GxPoint(0, 10));
    title->setScale(0);
    title->runAction(GxSequence::create(
        {GxEase::elasticOut(GxScaleTo::create(0.3f, 1)), GxDelay::create(3), GxRemoveSelf::create()}));
    factory->addChild(title, kShowerZOrder);

    // Until it falls, each pile is saved as if it lay there already.
    iconCount = std::min(iconCount, kMostShowerIcons);
    // The array is shared with the callback below, which keeps it alive after this method has
    // returned. It holds the same pile objects as the loot list, so each can be found there again.
    const GxPointer<GxArray> coming = GxArray::create();
    for (int icon = 0; icon < iconCount; ++icon)
        coming->addObject(drawShowerPile());
    getLootToPickUp()->addObjectsFromArray(coming);
    setShallSavePlayerData(true);
    // A pile leaves the loot list in the same step that launches its icon, so it is not saved as
    // lying there while it falls. If the layer goes away early, the piles still to come stay in
    // the list.
    const auto dropNext = [this, coming] {
        getLootToPickUp()->removeObject(coming->lastObject());
        coming->removeLastObject();
        callJumpingIcon();
    };

    // A long shower outlasts its title, so the icons are timed by a node of their own.
    GxNode* timer = GxNode::create();
    GxAction* nextIcon = GxSequence::create({GxCallLambda::create(dropNext), GxDelay::create(kShowerIconInterval)});
    // 100 icons take 5 seconds, while the title is gone after 3.3; the cap of 1000 icons limits a
    // shower to 50 seconds.
    timer->runAction(GxSequence::create({GxRepeat::create(nextIcon, iconCount), GxRemoveSelf::create()}));
    factory->addChild(timer);
}

void Player::callJumpingIcon() {
    const float x = gxRandomFraction() * kShowerWidth;
    // A fraction of 0 gives -15, 0.5 gives -10 and 1 would give -5.
    const float y = (gxRandomFraction() * 2 - 1) * 5 - 10;
    JumpingIcon* icon =
        JumpingIcon::create(getRavo(), {x, y}, JumpingIcon::kCoins, drawShowerCoins(), kShowerHeight, true);
    if (!icon)
        return;
    icon->comeByItself();
    GxParticleSystem* trail = GxParticleSparklesTrail::create(30);
    trail->setBlendAdditive(true);
    trail->setScale(2);
    icon->addChild(trail);
}

void Player::killSprite(GxNode* node) {
    if (!node)
        return;
    // Removal may drop the last reference to the node; this one keeps it valid until the method
    // ends.
    const GxPointer<GxNode> keptAlive = node;
    node->stopAllActions();
    node->unscheduleAllSelectors();
    node->removeFromParentAndCleanup(true);
}

void Player::displayLevelUp() {
    // The current scene stays on the stack beneath the level-up screen.
    GxDirector::get()->pushScene(LevelUpLayer::scene());
}

void Player::displayNewTrophyAcquired() {
    TrophyNewAchievement::create();
}

// Sounds

GxAction* Player::makeActionPlayWordSound(float position) {
    return GxCallFunc::create(this, &Player::playWordSound, GxString::create(gxFormat("%f", position)));
}

void Player::playWordSound(GxObject*) {
    // The draw gives 0 to 7, and the added 1 matches files numbered miniVoice1 to miniVoice8.
    const std::string voice = gxFormat("miniVoice%i.mp3", static_cast<int>(gxRandomBelow(kVoiceCount)) + 1);
    GxAudio::get()->playEffect(voice, false, 1.5f + gxRandomFraction() * 0.8f, 0.5f, 0.65f);
}

void Player::playEffect(GxString* file) {
    if (file)
        GxAudio::get()->playEffect(file->getText());
}

// Counting

int Player::signum(double value) {
    // Gives 1, 0 or -1; zero yields 0 because both comparisons are false.
    return (value > 0) - (value < 0);
}

int Player::getSign(int value) {
    // Unlike signum, zero counts as positive here.
    return value < 0 ? -1 : 1;
}

// Called repeatedly, it closes the gap in shrinking steps: from 0 to 1234 it goes 1000, 1100,
// 1200, 1210, 1220, 1230, 1234. Since a step must be smaller than the gap, the target is not
// overshot, in either direction. A gap of 5 or less is closed at once.
double Player::getIncrementedValue(double current, double target) {
    const double gap = target - current;
    for (const double step : kCounterSteps) {
        if (std::fabs(gap) > step)
            return current + signum(gap) * step;
    }
    return target;
}
