/*
 * Builds a button from a container node with background, caption and icon, and turns a touch that
 * begins and ends on the background into a call of the callback. The `create` variants differ in
 * picture, icon and text and all end in the same `init`. Touches arrive only while the button is
 * on the stage. Disabling it dims the parts and makes `isHitBy` refuse touches.
 */
#include "ui/RHButton.h"

#include "base/GxString.h"
#include "ext/GxLabelTTFUtil.h"
#include "ext/GxSpriteExt.h"
#include "player/Player.h"
#include "scene/GxTouchDispatcher.h"

namespace {

constexpr int kTouchPriority = -1;
constexpr float kFontSize = 10;
constexpr GxPoint kIconPosition{30, 0};
constexpr std::uint8_t kDisabledBackgroundOpacity = 100;
constexpr std::uint8_t kDisabledLabelOpacity = 140;

} // namespace

RHButton* RHButton::create(const std::string& text, const std::string& backgroundFile, GxSprite* icon,
                           Callback callback) {
    return gxCreate<RHButton>(text, backgroundFile, icon, std::move(callback));
}

RHButton* RHButton::create(const std::string& text, GxSprite* icon, Callback callback) {
    return create(text, "blueButton.png", icon, std::move(callback));
}

RHButton* RHButton::create(const std::string& text, Callback callback) {
    return create(text, nullptr, std::move(callback));
}

RHButton* RHButton::createForCoins(int coins, Callback callback) {
    const GxString* price = Player::get()->getLocalizedBigValueStringString(static_cast<float>(coins));
    return create(price->getCString(), "greenButton.png", GxSprite::create("coinSymbol.png"), std::move(callback));
}

RHButton* RHButton::createForCash(int cash, Callback callback) {
    return create(std::to_string(cash), "greenButton.png", GxSprite::create("cashSymbol.png"), std::move(callback));
}

bool RHButton::init(const std::string& text, const std::string& backgroundFile, GxSprite* icon, Callback callback) {
    if (!GxNode::init())
        return false;
    content_ = GxNode::create();
    addChild(content_);
    // Background first: what is added later lies above it.
    setSprite(backgroundFile);
    setTextLabel(text);
    setIconLabel(icon);
    clickCallback_ = std::move(callback);
    return true;
}

void RHButton::setSprite(const std::string& file) {
    background_ = GxSprite::create(file);
    content_->addChild(background_);
}

void RHButton::setTextLabel(const std::string& text) {
    if (textLabel_)
        textLabel_->removeFromParent();
    textLabel_ = GxLabelTTFUtil::create(text, kFontSize);
    content_->addChild(textLabel_);
}

void RHButton::setIconLabel(GxSprite* icon) {
    const GxPointer<GxSprite> kept = icon; // It may be the one that is shown.
    if (iconLabel_)
        iconLabel_->removeFromParent();
    iconLabel_ = icon;
    if (!icon)
        return;
    icon->setPosition(kIconPosition);
    content_->addChild(icon);
}

void RHButton::setIconLabel(const std::string& frameName) {
    setIconLabel(GxSprite::create(frameName));
}

void RHButton::setContent(GxNode* content) {
    // Background, caption and icon are held by weak references only, so they may die with the old
    // container. This is why the methods below check them before use.
    removeChild(content_);
    content_ = content;
}

void RHButton::setbackground(GxSprite* sprite) {
    background_ = sprite;
}

void RHButton::setEnabled(bool enabled) {
    enabled_ = enabled;
    if (background_)
        background_->setOpacity(enabled ? 255 : kDisabledBackgroundOpacity);
    if (textLabel_)
        textLabel_->setOpacity(enabled ? 255 : kDisabledLabelOpacity);
}

void RHButton::scaleToAttract() {
    // Only the background pulses. Caption and icon are its siblings in the container, not its
    // children, and keep their size.
    if (background_)
        GxSpriteExt::makeButtonScaleToAttract(background_);
}

void RHButton::onClick() {
    if (clickCallback_)
        clickCallback_();
}

void RHButton::onEnter() {
    GxNode::onEnter();
    // The dispatcher is given a plain `this`, so each entry here needs its removal in `onExit`. As
    // it doesn't swallow, a list beneath can still scroll when the finger starts on the button.
    GxTouchDispatcher::get()->addDelegate(this, kTouchPriority, /*swallows*/ false);
}

void RHButton::onExit() {
    GxNode::onExit();
    GxTouchDispatcher::get()->removeDelegate(this);
}

void RHButton::onTouchEnded(const GxTouch& touch) {
    // Checked again at the end: a finger that has slid off, or a button disabled during the press,
    // causes no click. `onClick` is handed on as the action to run for the press.
    if (isHitBy(touch))
        GxSpriteExt::validateButton(background_, this, &RHButton::onClick);
}

bool RHButton::isHitBy(const GxTouch& touch) const {
    return enabled_ && GxSpriteExt::doStandardCheck(background_, touch);
}
