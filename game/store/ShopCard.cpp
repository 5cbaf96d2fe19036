/*
 * Draws, animates and times what the store's cards have in common. The order matters: setFrame
 * comes first, because it sets cardSprite_ and size_, on which the other parts are placed; then
 * the buy button, then the labels that sit on the button. The discount helpers read price_, so a
 * card fills that in before it calls them. Replacing the frame drops the button and its labels
 * too, and a card that does so has to add them again.
 */
#include "store/ShopCard.h"

#include "actions/GxActions.h"
#include "audio/GxAudio.h"
#include "base/GxNumbers.h"
#include "ext/GxAfter.h"
#include "ext/GxCallLambda.h"
#include "ext/GxLabelTTFUtil.h"
#include "ext/GxParticleEffects.h"
#include "ext/StringUtils.h"
#include "player/Player.h"
#include "ui/ConfirmationButton.h"
#include "ui/Palette.h"
#include "ui/RHMenuInterface.h"

#include <cmath>

// Measures the frame's bounding box, cut to whole points; a card that has no frame yet counts as 0
// wide.
int ShopCard::getTextureWidth() const {
    return cardSprite_ ? static_cast<int>(cardSprite_->getBoundingBox().size.width) : 0;
}

int ShopCard::getTextureHeight() const {
    return cardSprite_ ? static_cast<int>(cardSprite_->getBoundingBox().size.height) : 0;
}

void ShopCard::displayConfirmationButtonWithSender(GxNode* sender, GxMethod<GxObject*> selector) {
    ConfirmationButton::create(buyButton_, this, sender, selector);
}

ShopCard::NameLines ShopCard::splitName(const std::string& name) {
    NameLines lines;
    // "Super Fast Car" gives "Super" and "Fast Car ". Empty words from leading or doubled blanks
    // are skipped, and the blank at the end of the second part is left for the caller to trim.
    for (const std::string& word : StringUtils::split(name, ' ')) {
        if (lines.first.empty())
            lines.first = word;
        else if (!word.empty())
            lines.second += word + " ";
    }
    return lines;
}

float ShopCard::titleFontSize(float size) {
    return size * Player::get()->getFontSizeMultiplier("CardsTitles");
}

void ShopCard::addFrame(const std::string& picture) {
    setFrame(GxSprite::createOrEmpty(picture), getScaleFactor());
}

void ShopCard::setFrame(GxSprite* frame, float scale, int zOrder, int tag) {
    // The old button is a child of the old frame and goes with it, so buyButton_ is cleared below
    // instead of being discarded a second time.
    discard(cardSprite_);
    cardSprite_ = frame;
    buyButton_ = nullptr;
    // Taken from the texture and not from the scaled frame, so that children can be placed in the
    // frame's own points at any scale.
    size_ = frame->getTextureRect().size;
    frame->setScale(scale);
    addChild(frame, zOrder, tag);
}

GxSprite* ShopCard::addBuyButton(Place place, int zOrder, float scale) {
    discard(buyButton_);
    buyButton_ = addSprite(cardSprite_, "shopBuyButton.png", place).scale(scale).z(zOrder).shadow({0, -0.6f});
    return buyButton_;
}

void ShopCard::addLines(const std::string& first, const std::string& second, float firstSize) {
    const Place top = ofParent(0.6f, 0.91f);
    addColoredText(cardSprite_, first, firstSize, top, size_.width, {{255, 208, 0}, true, GxTextAlignment::Left});
    addColoredText(cardSprite_, second, 8, top + GxPoint{0, -10}, size_.width, {kGxWhite, true, GxTextAlignment::Left});
}

void ShopCard::addNameLines(const std::string& first, const std::string& second, float fontSize) {
    const Place top = ofParent(0.5f, 0.915f);
    // On a frame 108 wide this leaves 94 points. A name that fits stays on one line; otherwise the
    // first word and the rest get a line each, and each shrinks by itself if it is still too wide.
    const float room = size_.width - 14;
    HDLabelTTF* wholeName = GxLabelTTFUtil::create(StringUtils::trim(first + " " + second), fontSize);
    if (wholeName->getContentSize().width <= room) {
        addAt(cardSprite_, wholeName, top).z(10);
        return;
    }
    addLabel(cardSprite_, first, fontSize, top).shrinkToWidth(room).z(10);
    if (const std::string rest = StringUtils::trim(second); !rest.empty())
        addLabel(cardSprite_, rest, fontSize, top + GxPoint{0, -10}).shrinkToWidth(room).z(10);
}

void ShopCard::addUseButton(const std::string& text) {
    GxSprite* button = addBuyButton(ofParent(0.5f, 0.15f), 10);
    GxSprite* caption = addLabel(button, text, 10, centered())
                            .scale(0.5f)
                            .shrinkToWidth(button->getContentSize().width - 4)
                            .z(2)
                            .shadow({1, -1}, 50);
    // The shadow is a child of the caption, found by its tag, so it must have been added before
    // this line.
    caption->getChildByTag(GxSpriteExt::kShadowTag)->setColor({80, 80, 80});
}

HDLabelTTF* ShopCard::addPriceLabel(const std::string& text, const std::string& symbol) {
    HDLabelTTF* label = GxLabelTTFUtil::create(text, 10);
    putOnBuyButton(label);
    // The anchor of 1.2 puts the symbol's right edge a fifth of its width to the left of the
    // label. As the label's child it moves and scales along with the text.
    if (!symbol.empty())
        addSprite(label, symbol, {0, 0}).anchor(1.2f, 0.1f).z(1);
    return label;
}

void ShopCard::putOnBuyButton(HDLabelTTF* label, float across) {
    // Needs a buy button. The place is rounded down to whole points: 0.6 across a button 46 wide
    // is 27.6, so 27. The label's scale of 0.5 cancels the button's usual scale of 2.
    const GxSize button = buyButton_->getContentSize();
    const GxPoint place(std::floor(across * button.width), std::floor(button.height / 2));
    addAt(buyButton_, label, place).scale(0.5f).z(2).shadow({0, -1}, 110);
}

void ShopCard::addDiscountMarks(const std::string& side) {
    if (price_.discount == 0)
        return;
    Player::get()->makeDiscountCircleForSprite(cardSprite_, gxSaturatedInt(price_.discount), side);
    Player::get()->makeLimitedTimeOfferText(cardSprite_);
}

void ShopCard::strikeOutOldPrice(HDLabelTTF* priceLabel) {
    if (price_.discount == 0)
        return;
    // The old price is drawn in the currency that the card charges; a card that charges neither
    // shows none.
    if (price_.coins != 0)
        Player::get()->makeDiscountedPriceForSprite(priceLabel, price_.beforeDiscount, "coins");
    if (price_.cash != 0)
        Player::get()->makeDiscountedPriceForSprite(priceLabel, price_.beforeDiscount, "cash");
}

void ShopCard::addSparkles() {
    // A child of the card and not of the frame, so the sparkles outlast a call to setFrame.
    GxParticleSystem* sparkles = addAt(this, GxParticleSparkles::create(), {40, 20}).scale(4).z(10);
    sparkles->settings().source.value = {0, 0};
    sparkles->settings().startSize = {6, 2};
    sparkles->setBlendAdditive(true);
}

void ShopCard::turnIn(float fromDegrees) {
    setOrbitAngle(fromDegrees); // The action begins a frame later.
    // The last argument is the change and not the target: a start of -45 turns by 45 and ends at
    // 0, facing the player.
    runAction(GxOrbit::create(0.2f, fromDegrees, -fromDegrees));
}

void ShopCard::toss(std::function<void()> showFace) {
    const auto ring = [] { GxAudio::get()->playEffect("retroSelectSound.mp3"); };
    addSprite(this, "rayOfLight.png", {0, 0})
        .z(-1)
        .scale(4)
        .opacity(0)
        .color(kBrightGold)
        .run(GxRepeatForever::create(GxRotateBy::create(1, 360)))
        .run(GxSequence::create({GxDelay::create(kSecondsOfFlight), GxFadeIn::create(0.2f), GxCallLambda::create(ring),
                                 GxDelay::create(0.5f), GxFadeOut::create(0.5f)}))
        ->setBlendFunc(kGxBlendAdditive);
    GxAudio::get()->playEffect("mysteryCardReveal.mp3");

    runAction(GxEase::inOut(GxOrbit::create(1.5f, 0, -1080), 2));
    // One second up and one second down make up kSecondsOfFlight, after which the light and the
    // bumps begin. The landing place is read now, before the card moves. At 2.1 seconds, while the
    // card is shrunk to 0.2, showFace changes it; then it grows to 1.3 and keeps that size.
    runAction(GxSequence::create({GxEase::in(GxMoveBy::create(1, {0, 300}), 2),
                                  GxEase::elasticOut(GxMoveTo::create(1, getPosition())), GxScaleTo::create(0.1f, 0.2f),
                                  GxCallLambda::create(std::move(showFace)),
                                  GxEase::elasticOut(GxScaleTo::create(0.2f, 1.3f))}));
    GxAction* bump = GxSequence::create({GxMoveBy::create(0.05f, {0, -4}), GxMoveBy::create(0.05f, {0, 4})});
    runAction(GxSequence::create({GxDelay::create(kSecondsOfFlight), GxRepeat::create(bump, 3)}));
}

void ShopCard::playPurchaseSound() {
    GxAudio::get()->playEffect("spellSound.mp3");
}

void ShopCard::press(GxSprite* sprite) {
    GxSpriteExt::pressButton(sprite, nullptr);
}

void ShopCard::later(RHMenuInterface* menu, float seconds, std::function<void()> task) {
    // RHMenuInterface is not itself a node, hence the cast. Without a menu, or with one that is no
    // node, the card's own clock serves.
    auto* clock = dynamic_cast<GxNode*>(menu);
    gxAfter(clock ? clock : this, seconds, std::move(task));
}

void ShopCard::closeLater(RHMenuInterface* menu, float seconds) {
    if (menu)
        later(menu, seconds, [menu] { menu->exitMenu(); });
}

Placed<GxSprite> addPointingArrow(GxNode* parent, Place place) {
    // Both moves are relative and cancel out, so the arrow does not drift however long it repeats.
    GxAction* bob = GxSequence::create({GxMoveBy::create(0.5f, {0, 2}), GxMoveBy::create(0.5f, {0, -2})});
    return addSprite(parent, "greenArrow.png", place).run(GxRepeatForever::create(bob));
}
