/*
 * Decorates nodes that a caller passes in with shadows, labels, particle bursts and reward texts.
 * Most helpers build a node, place it as a share of its parent through addAt and set its looks on
 * the Placed that comes back. The timed effects hand their end to action sequences or to delayed
 * calls on the node, so nothing is remembered here between calls. The share reward comes in two
 * steps: one shows the donuts on the button, the other pays them out.
 */
#include "ui/Flourishes.h"

#include "actions/GxActions.h"
#include "audio/GxAudio.h"
#include "base/GxRandom.h"
#include "base/GxText.h"
#include "customers/CustomerManager.h"
#include "ext/GxAfter.h"
#include "ext/GxLocalize.h"
#include "ext/GxParticleEffects.h"
#include "ext/LabelsCache.h"
#include "factory/JumpingText.h"
#include "graphics/GxFontLibrary.h"
#include "player/Player.h"

namespace {

constexpr int kBursts = 5;
constexpr float kSecondsApart = 0.3f;

} // namespace

// 50 and more is green, 31 to 49 yellow, 30 and less orange.
GxColor3B colorOfQuality(int quality) {
    if (quality >= 50)
        return {88, 203, 93};
    return quality > 30 ? GxColor3B{255, 228, 41} : GxColor3B{255, 160, 70};
}

GxSprite* makeCrispSprite(const std::string& picture) {
    return GxSpriteExt::useAliasTexParams(GxSprite::createOrEmpty(picture));
}

Placed<HDLabelTTF> addEdgedLabel(GxNode* parent, const std::string& text, float fontSize, Place place) {
    return addAt(parent,
                 LabelsCache::get()->create(text, {}, kGxEdgedFont, fontSize, GxTextAlignment::Center,
                                            GxVerticalTextAlignment::Top, 1),
                 place);
}

// Cuts the picture to the wanted height instead of squashing it. The strip's top edge lies 2
// points below the box's: at height 20 its middle is 12 below the top, so it covers 2 to 22.
Placed<GxSprite> addTitleStrip(GxSprite* box, float height) {
    GxSprite* strip = GxSprite::createOrEmpty("dialogTitleStrip.png");
    strip->setTextureRect({0, 0, strip->getContentSize().width, height});
    return addAt(box, strip, ofParent(0.5f, 1) + GxPoint(0, -2 - height / 2));
}

// The cut is half the wanted width because the scale doubles it again: for 480 the bar shows 240
// points of its texture.
void stretchAcross(GxSprite* bar, float width) {
    constexpr float kScale = 2;
    bar->setScale(kScale);
    bar->setTextureRect({0, 0, width / kScale, bar->getContentSize().height});
}

GxSprite* addColoredShadow(GxSprite* label, GxColor3B color) {
    return Placed(GxSpriteExt::makeShadowSprite(label)).color(color).opacity(255);
}

void addColoredShadow(GxSprite* label, GxColor3B color, GxPoint offset) {
    addColoredShadow(label, color)->setPosition(offset);
}

// The first burst has no delay, the last comes after 0.3 * 4 = 1.2 seconds.
void setOffFireworks(GxSprite* banner) {
    const auto makeFireWorks = [banner] {
        const float x = 0.5f + 0.3f * gxRandomFraction();
        const float y = 0.5f + 0.3f * gxRandomFraction();
        addAt(banner, GxParticleExplosionStars::create(40), ofParent(x, y)).scale(1.5f).z(-1);
    };
    for (int burst = 0; burst < kBursts; ++burst)
        gxAfter(banner, kSecondsApart * burst, makeFireWorks);
}

// The wait outlasts the last burst by 2 seconds: 1.2 + 2 = 3.2, then a fade of 1. The banner
// removes itself after 4.2 seconds, so a caller must not count on it later.
void makeAllFireWorks(GxSprite* banner) {
    setOffFireworks(banner);
    banner->runAction(GxSequence::create(
        {GxDelay::create(kSecondsApart * (kBursts - 1) + 2), GxFadeOut::create(1), GxRemoveSelf::create()}));
}

void showBlowPoints(GxNode* figure, const std::string& text) {
    constexpr GxColor3B kLightBlue{92, 222, 255};
    // The two actions run side by side. The fade takes 0.2 seconds longer than the rise, so the
    // text hangs still at the end before it removes itself.
    GxNode* label = addEdgedLabel(figure, text, 8, ofParent(0.5f, 1) + GxPoint{gxRandomAround(2), -10})
                        .color(kLightBlue)
                        .run(GxMoveBy::create(0.9f, {0, 20}))
                        .run(GxSequence::create({GxFadeOut::create(1.1f), GxRemoveSelf::create()}));
    GxSpriteExt::makeSpriteBlink(label, kGxWhite, kLightBlue, 1, 0.15f);
}

void seeStars(GxNode* figure) {
    GxParticleSystem* stars = addAt(figure, GxParticleExplosionStars::create(5), ofParent(0.35f, 0.4f)).z(15);
    stars->setBlendAdditive(true);
    stars->settings().startColor = {{255, 20, 0, 100}, {0, 50, 0, 10}};
    stars->settings().endColor.value = {255, 0, 0, 15};
}

void addShareReward(GxSprite* button, float height) {
    // A button without a caption still gets its donuts.
    if (GxNode* caption = button->getChildByTag(GxSpriteExt::kCaptionTag))
        caption->setPosition(caption->getPosition() + GxPoint(10, 6));
    Player* player = Player::get();
    GxNode* donuts =
        addAt(button, player->getLabelForRessources("donuts", player->getFreeDonutsPerShare()), ofParent(0.65f, height))
            .color(kGxWhite)
            .z(10);
    // The plus is a child of the donut label, so it moves along with it.
    addColoredText(donuts, "+", 10, {-20, 4}, button->getContentSize().width, {kGxWhite, /*shadow*/ false});
}

void payShareReward(GxNode* screen, GxPoint place) {
    // Read once, so that the number shown is also the number paid.
    const int donuts = Player::get()->getFreeDonutsPerShare();
    JumpingText* text = JumpingText::createWithText(gxFormat("+ %d", donuts), "donutSymbol.png", place);
    text->setScale(0.7f);
    screen->addChild(text);
    GxAudio::get()->playEffect("xpcollectsound.mp3");
    Player::get()->addFreeDonuts(donuts);
}

void showBubbleAbove(GxSprite* button, const char* textKey) {
    // Without a bubble nothing happens. Otherwise it is lifted 30 points from the place it already
    // has.
    if (GxSprite* bubble = CustomerManager::get()->getBubbleContentForText(GxLocalize(textKey), button))
        Placed(bubble).z(100).scale(1)->setPositionY(bubble->getPosition().y + 30);
}
