/*
 * Gives sprites and labels their shadows, outlines, blinking and button presses. Shadow and glow
 * are copies of a sprite's picture added as its children, and the shadow is found again by its
 * tag. validateButton and pressButton meet in press, which bans clicks through Player, starts the
 * dip and the glow and has the clicks authorized again; flash takes only the dip and the glow. Hit
 * tests and the making of buttons are handed on to Player.
 */
#include "ext/GxSpriteExt.h"

#include "actions/GxActions.h"
#include "ext/ActionWithSprite.h"
#include "ext/GxCallLambda.h"
#include "ext/HDLabelTTF.h"
#include "ext/RHDict.h"
#include "graphics/GxImage.h"
#include "graphics/GxLayerGradient.h"
#include "graphics/GxRenderTexture.h"
#include "player/Player.h"
#include "scene/GxDirector.h"

namespace {

constexpr std::uint8_t kShadowOpacity = 80;
constexpr int kOutlineMargin = 10;
constexpr std::uint8_t kMaxEdgeAlpha = 253;
constexpr int kGlowZOrder = 10;
constexpr float kGlowScale = 1.2f;
constexpr float kGlowLingerSeconds = 0.3f;
constexpr float kClickBanSeconds = 0.5f;
constexpr float kCarReach = 0.75f;

/// A new sprite that looks as the given one does in its own coordinates.
GxSprite* copyPicture(const GxSprite* sprite) {
    // A label's visible picture is its real-size sprite, whose scale is part of the look and is
    // copied. A plain sprite's own scale is left out, since the copy becomes its child and is
    // scaled along with it.
    const auto* label = dynamic_cast<const HDLabelTTF*>(sprite);
    const GxSprite* source = label ? label->getRealSizeSprite() : sprite;
    GxSprite* copy = GxSprite::createWithTexture(source->getTexture());
    copy->setTextureRect(source->getTextureRect());
    if (label)
        copy->setScale(source->getScaleX(), source->getScaleY());
    return copy;
}

// A pixel is on the edge when its alpha is at most 253 and it or one of its eight neighbours isn't
// fully clear. So clear pixels beside the picture count, and so does one of alpha 120, which the
// loop finds at its own place; 254 and 255 are inside.
bool isOnEdge(const GxImage& image, int x, int y) {
    if (image.getPixel(x, y).a > kMaxEdgeAlpha)
        return false;
    for (int column = x - 1; column <= x + 1; ++column) {
        for (int row = y - 1; row <= y + 1; ++row) {
            if (image.getPixel(column, row).a != 0)
                return true;
        }
    }
    return false;
}

/// The image's rows run downwards and the target's upwards, which makes the target's texture come out upright.
void stampEdges(const GxImage& image, GxRenderTexture& target) {
    // One sprite is moved and drawn again for each edge pixel. Without its picture the target
    // stays as it was cleared.
    GxSprite* stamp = GxSprite::create("stroke_circle.png");
    if (!stamp)
        return;
    for (int x = 0; x < image.getWidth(); ++x) {
        for (int y = 0; y < image.getHeight(); ++y) {
            if (isOnEdge(image, x, y)) {
                stamp->setPosition({x, y});
                target.draw(stamp);
            }
        }
    }
}

/// The scale is noted while the button stands still, so that a press in mid-bounce returns to it as well.
GxPoint restScaleOf(GxSprite* button) {
    if (button->numberOfRunningActions() == 0) {
        const RHDict note = RHDict::create();
        note.setDouble("initScaleX", button->getScaleX());
        note.setDouble("initScaleY", button->getScaleY());
        // This takes the place of whatever user object the button had.
        button->setUserObject(note.data());
    }
    // If the button rests at 1 and is pressed again while at 0.8, the note still says 1. Where
    // nothing was noted, the present scale serves.
    const RHDict note = dynamic_cast<GxDictionary*>(button->getUserObject());
    return {note.getDouble("initScaleX", button->getScaleX()), note.getDouble("initScaleY", button->getScaleY())};
}

GxSprite* addGlow(GxSprite* button) {
    GxSprite* glow = copyPicture(button);
    // copyPicture leaves out flips and colour, so they are set here.
    glow->setFlipX(button->isFlipX());
    glow->setFlipY(button->isFlipY());
    glow->setBlendFunc(kGxBlendAdditive);
    glow->setPosition(button->getTextureRect().size.center());
    glow->setColor(button->getColor());
    glow->setOpacity(0);
    glow->runAction(GxScaleBy::create(0.2f, kGlowScale));
    // Up to 200 in 0.1 s and gone after 0.3 s, which is the length of a default press.
    glow->runAction(GxSequence::create({GxFadeTo::create(0.1f, 200), GxFadeOut::create(0.2f)}));
    button->addChild(glow, kGlowZOrder, GxSpriteExt::kGlowTag);
    return glow;
}

/// Every press has a glow of its own: the callback rides on it, and a shared one would take a later callback along
/// when it goes.
void dipAndGlow(GxSprite* button, GxAction* callback, float duration, float pressScale) {
    // Has to come before runAction: with an action running the button no longer counts as standing
    // still, and its scale wouldn't be noted.
    const GxPoint rest = restScaleOf(button);
    button->runAction(GxSequence::create({GxScaleTo::create(duration / 2, rest.x * pressScale, rest.y * pressScale),
                                          GxScaleTo::create(duration / 2, rest.x, rest.y)}));
    // By default the callback comes at 0.3 s and the glow leaves at 0.6 s. Without a callback both
    // entries are null, which the sequence has to pass over, and the glow leaves at 0.3 s.
    GxAction* linger = callback ? GxDelay::create(kGlowLingerSeconds) : nullptr;
    addGlow(button)->runAction(
        GxSequence::create({GxDelay::create(duration), callback, linger, GxRemoveSelf::create()}));
}

void press(GxSprite* button, GxAction* callback, float duration, float pressScale) {
    if (!button)
        return;
    Player* player = Player::get();
    player->forbidClicksForSeconds(kClickBanSeconds);
    dipAndGlow(button, callback, duration, pressScale);
    // The release runs on the player and not on the button, so it comes even if the button is
    // removed meanwhile. By default that is at 0.3 s, before the 0.5 s asked for above are over.
    player->runAction(
        GxSequence::create({GxDelay::create(duration), GxCallFunc::create(player, &Player::authorizeClick)}));
}

} // namespace

GxSprite* GxSpriteExt::makeShadowSprite(GxSprite* sprite) {
    if (!sprite)
        return nullptr;
    GxSprite* shadow = copyPicture(sprite);
    shadow->setAnchorPoint({0, 0});
    shadow->setPosition({1, -1});
    shadow->setColor(kGxBlack);
    shadow->setOpacity(kShadowOpacity);
    // The negative order puts it behind the sprite, and the tag lets updateShadowedLabelText find
    // it.
    sprite->addChild(shadow, -1, kShadowTag);
    return shadow;
}

void GxSpriteExt::updateShadowedLabelText(HDLabelTTF* label, const std::string& text) {
    if (!label)
        return;
    label->setString(text);
    useAliasTexParams(label);
    if (auto* shadow = dynamic_cast<GxSprite*>(label->getChildByTag(kShadowTag))) {
        // The shadow has a texture and a rectangle of its own and would go on showing the old
        // text. Both are taken over after setString, once the label has its new ones.
        shadow->setTexture(label->getTexture());
        shadow->setTextureRect(label->getRealSizeSprite()->getTextureRect());
    }
}

GxSprite* GxSpriteExt::makeOutlineSprite(GxSprite* sprite) {
    if (!sprite)
        return nullptr;
    // A sprite of 100.7 by 40 gives 120 by 60: the fraction is dropped, and the margin on each
    // side leaves room for stamps that reach beyond the picture.
    const int width = static_cast<int>(sprite->getContentSize().width) + 2 * kOutlineMargin;
    const int height = static_cast<int>(sprite->getContentSize().height) + 2 * kOutlineMargin;
    sprite->setAnchorPoint({0, 0});
    sprite->setPosition({kOutlineMargin, kOutlineMargin});

    GxRenderTexture* shape = GxRenderTexture::create(width, height);
    GxRenderTexture* outline = GxRenderTexture::create(width, height);
    if (!shape || !outline)
        return GxSprite::create();
    shape->beginWithClear(0, 0, 0, 0);
    shape->draw(sprite);
    shape->end();
    const GxImage* image = shape->createImage();

    outline->beginWithClear(0, 0, 0, 0);
    if (image)
        stampEdges(*image, *outline);
    outline->end();
    return GxSprite::createWithTexture(outline->getTexture());
}

void GxSpriteExt::makeSpriteBlink(GxNode* node, GxColor3B first, GxColor3B second, int count, float duration) {
    if (!node || node->getActionByTag(kBlinkActionTag))
        return;
    GxAction* blink = GxSequence::create({GxTintTo::create(duration, first), GxTintTo::create(duration, second)});
    // The colour to return to is read before the tint starts, and the early return above keeps a
    // running blink's passing colour from being taken for it. A count of 3 and a duration of 0.2
    // make 3 * 0.4 + 0.2 = 1.4 s.
    node->runAction(GxSequence::create({GxRepeat::create(blink, count), GxTintTo::create(duration, node->getColor())}),
                    kBlinkActionTag);
}

GxLayerGradient* GxSpriteExt::createDarkBackground() {
    GxLayerGradient* layer = GxLayerGradient::create({1, 1, 1, 80}, {1, 1, 1, 200});
    layer->setOpacity(0);
    layer->runAction(GxFadeIn::create(0.3f));
    return layer;
}

void GxSpriteExt::tintSpritesOf(const GxNode* parent, GxColor3B color) {
    if (!parent)
        return;
    for (GxNode* child : parent->getChildren()) {
        if (dynamic_cast<GxSprite*>(child))
            child->setColor(color);
    }
}

void GxSpriteExt::coverWindow(GxSprite* sprite) {
    const GxSize window = GxDirector::get()->getWinSize();
    const GxSize picture = sprite->getContentSize();
    sprite->setPosition(window.center());
    // In a window of 480 by 320 a picture of 400 by 400 takes the larger of 1.2 and 0.8 and
    // becomes 480 by 480. Its content size must not be zero.
    sprite->setScale(std::max(window.width / picture.width, window.height / picture.height));
}

GxSprite* GxSpriteExt::useAliasTexParams(GxSprite* sprite) {
    if (sprite && sprite->getTexture())
        sprite->getTexture()->setAliasTexParameters();
    return sprite;
}

// Texture rectangles are in points at every density, so there is nothing to convert.
GxSprite* GxSpriteExt::setTextureRectForUpscaled(GxSprite* sprite, const GxRect& rect) {
    if (sprite)
        sprite->setTextureRect(rect);
    return sprite;
}

GxSprite* GxSpriteExt::upscaleOwnTextureRect(GxSprite* sprite) {
    return sprite ? setTextureRectForUpscaled(sprite, sprite->getTextureRect()) : nullptr;
}

ActionWithSprite* GxSpriteExt::createActionWithSprite(GxSprite* sprite, void (*function)(GxSprite*)) {
    return ActionWithSprite::create(sprite, function);
}

GxSprite* GxSpriteExt::makeButton(const std::string& text, float fontSize, const std::string& picture) {
    // The font size loses its fraction: 17.9 becomes 17.
    return Player::get()->makeButtonWithString(text, static_cast<int>(fontSize), picture);
}

GxSprite* GxSpriteExt::makeButtonWithFrameSprite(const std::string& text, float fontSize, const std::string& frame) {
    return Player::get()->makeButtonWithStringAndFrameName(text, static_cast<int>(fontSize), frame);
}

GxSprite* GxSpriteExt::getShareVideoButton() {
    return GxSprite::create("shareVideoButton.png");
}

GxSprite* GxSpriteExt::makeButtonScaleToAttract(GxSprite* sprite) {
    Player::get()->makeButtonScaleToAttract(sprite);
    return sprite;
}

void GxSpriteExt::validateButton(GxSprite* button, GxObject* target, GxMethod<GxObject*> callback, float duration,
                                 float pressScale) {
    press(button, target ? GxCallFunc::create(target, callback) : nullptr, duration, pressScale);
}

void GxSpriteExt::validateButton(GxSprite* button, GxObject*, std::nullptr_t, float duration, float pressScale) {
    press(button, nullptr, duration, pressScale);
}

void GxSpriteExt::flash(GxSprite* sprite) {
    if (sprite)
        dipAndGlow(sprite, nullptr, kPressSeconds, kPressScale);
}

void GxSpriteExt::pressButton(GxSprite* button, std::function<void()> callback, float duration, float pressScale) {
    press(button, GxCallLambda::create(std::move(callback)), duration, pressScale);
}

bool GxSpriteExt::doStandardCheck(const GxNode* sprite, const GxTouch& touch) {
    return Player::get()->touchCheckForSprite(sprite, touch, 1);
}

bool GxSpriteExt::doStandardCheck(const GxNode* sprite, const GxTouch& touch, float factor) {
    // The factor goes in the last place, behind the same 1 that the form without a factor passes.
    return Player::get()->touchCheckForSprite(sprite, touch, 1, factor);
}

bool GxSpriteExt::doStandardCheck(const GxNode* sprite, const GxTouch& touch, float factor, float secondFactor) {
    return Player::get()->touchCheckForSprite(sprite, touch, factor, secondFactor);
}

bool GxSpriteExt::doCloseButtonCheck(const GxNode* sprite, const GxTouch& touch) {
    return Player::get()->touchCheckForSprite(sprite, touch, kCloseButtonReach);
}

bool GxSpriteExt::doCarCheck(const GxNode* sprite, const GxTouch& touch) {
    return Player::get()->touchCheckForSprite(sprite, touch, kCarReach);
}
