#include "ui/EventPrompt.h"

#include "actions/GxActions.h"
#include "audio/GxAudio.h"
#include "ext/GxLabelTTFUtil.h"
#include "ext/GxLocalize.h"
#include "ext/GxSpriteExt.h"
#include "player/Player.h"
#include "scene/GxDirector.h"
#include "services/GameManager.h"
#include "ui/GuiInfo.h"

namespace {

constexpr float kSecondsBetweenTriesToEnter = 0.5f;
constexpr float kSecondsBetweenUserChecks = 0.1f;
constexpr float kDropSeconds = 0.5f;
constexpr GxPoint kWindowShadowOffset{4, -4};

constexpr GxColor3B kTitleColor{0, 229, 242};
constexpr std::size_t kLongTitleBytes = 13;
constexpr float kTitleFontSize = 16;
constexpr float kLongTitleFontSize = 12;
constexpr int kTitleBlinks = 5;
constexpr float kTitleBlinkSeconds = 0.1f;

constexpr float kLineFontSize = 8;
constexpr float kLineHeight = 16;
constexpr float kLineDistance = 20;
constexpr float kGreenCaptionFontSize = 16; // Shown at half its size.
constexpr int kOrangeCaptionFontSize = 8;

enum Answer { kGreenButton, kOrangeButton };

} // namespace

EventPrompt* EventPrompt::createWithData(const EventPromptData& data) {
    return gxCreate<EventPrompt>(data);
}

EventPrompt::EventPrompt() : RHMenuNode(/*lockNow*/ false) {}

bool EventPrompt::init(const EventPromptData& data) {
    data_ = data;
    targetObject_ = data.targetObject;
    if (!drawWindow() || !drawTexts() || !drawButtons())
        return false;
    if (data_.showImmediately)
        waitToEnterScreen();
    return true;
}

// Building

bool EventPrompt::drawWindow() {
    window_ = GxSpriteExt::useAliasTexParams(GxSprite::create("finishNowWindow.png"));
    if (!window_)
        return false;
    const GxSize screen = GxDirector::get()->getWinSize();
    window_->setPosition({screen.width * 0.5f, screen.height * 1.5f});
    GxSpriteExt::makeShadowSprite(window_)->setPosition(kWindowShadowOffset);
    addChild(window_);
    return true;
}

bool EventPrompt::drawTexts() {
    const GxSize size = window_->getContentSize();
    const float titleFontSize = data_.title.size() < kLongTitleBytes ? kTitleFontSize : kLongTitleFontSize;
    titleLabel_ = GxSpriteExt::useAliasTexParams(GxLabelTTFUtil::create(data_.title, titleFontSize));
    if (!titleLabel_)
        return false;
    titleLabel_->setPosition({size.width * 0.5f, size.height * 0.8f});
    titleLabel_->setColor(kTitleColor);
    window_->addChild(titleLabel_);
    GxSpriteExt::makeShadowSprite(titleLabel_);

    GxPoint place{size.width * 0.5f, size.height * 0.55f};
    for (const std::string& text : {data_.line1, data_.line2}) {
        GxNode* line =
            Player::get()->getColoredLabelWithString(text, {size.width * 0.91f, kLineHeight}, GxTextAlignment::Center,
                                                     kLineFontSize, kGxWhite, /*shadow*/ false);
        if (!line)
            return false;
        line->setPosition(place);
        window_->addChild(line);
        place.y -= kLineDistance;
    }
    return true;
}

bool EventPrompt::drawButtons() {
    const GxSize size = window_->getContentSize();
    greenButton_ = GxSpriteExt::useAliasTexParams(GxSprite::create("greenButton.png"));
    GxSprite* caption =
        GxSpriteExt::useAliasTexParams(GxLabelTTFUtil::create(data_.button1Text, kGreenCaptionFontSize));
    if (!greenButton_ || !caption)
        return false;
    caption->setScale(0.5f);
    caption->setPosition(greenButton_->getContentSize().center());
    greenButton_->addChild(caption);
    greenButton_->setPosition({size.width * 0.5f, 0});
    window_->addChild(greenButton_);
    GxSpriteExt::makeButtonScaleToAttract(greenButton_);

    if (data_.button2Text.empty()) {
        closeButton_ = GxSpriteExt::useAliasTexParams(GxSprite::create("closeButton.png"));
        if (closeButton_)
            closeButton_->setPosition(GxPoint{size.width, size.height} - closeButton_->getContentSize().center());
        window_->addChild(closeButton_);
    } else {
        greenButton_->setPositionX(size.width * 0.75f);
        orangeButton_ =
            Player::get()->makeButtonWithString(data_.button2Text, kOrangeCaptionFontSize, "orangeButton.png");
        if (orangeButton_)
            orangeButton_->setPosition({size.width * 0.25f, 0});
        window_->addChild(orangeButton_);
    }
    return true;
}

// Coming and going

void EventPrompt::waitToEnterScreen() {
    if (!data_.showImmediately && (!GuiInfo::isOnGuiLevel(0) || Player::get()->isRunningTutorial()))
        return;
    GxAudio::get()->playEffect("slotMachineMusicalDitty06.mp3");
    GxSpriteExt::makeSpriteBlink(titleLabel_, kTitleColor, kGxWhite, kTitleBlinks, kTitleBlinkSeconds);
    window_->runAction(GxEase::bounceOut(GxMoveTo::create(kDropSeconds, GxDirector::get()->getWinSize().center())));
    locker_.lock();
    unschedule(&EventPrompt::waitToEnterScreen);
}

void EventPrompt::checkForUserID() {
    if (!GameManager::get()->getCurrentUserId().empty())
        eraseObject();
}

void EventPrompt::eraseObject() {
    if (getParent())
        removeFromParent();
}

void EventPrompt::onEnter() {
    RHMenuNode::onEnter();
    touchCapture_.capture();
    // Not before: timers would keep a prompt alive that is never added.
    if (!locker_.isLocked())
        schedule(&EventPrompt::waitToEnterScreen, kSecondsBetweenTriesToEnter);
    if (data_.closeWhenUserIdKnown)
        schedule(&EventPrompt::checkForUserID, kSecondsBetweenUserChecks);
}

void EventPrompt::onExit() {
    touchCapture_.release();
    RHMenuNode::onExit();
}

void EventPrompt::cleanup() {
    locker_.unlock();
    if (data_.resetPaidResourcesOnClose)
        keepOnlyPaidResources();
    RHMenuNode::cleanup();
}

void EventPrompt::keepOnlyPaidResources() {
    Player* player = Player::get();
    player->setGeneralDonutValue(player->getPayingDonuts());
    player->setGeneralFuelValue(player->getPayingFuel());
    player->setShallSavePlayerData(true);
}

// The buttons

bool EventPrompt::onTouchBegan(const GxTouch& touch) {
    touchStartedOnButton_ = GxSpriteExt::doStandardCheck(greenButton_, touch) ||
                            GxSpriteExt::doStandardCheck(orangeButton_, touch) ||
                            GxSpriteExt::doCloseButtonCheck(closeButton_, touch);
    return acceptsTouches();
}

void EventPrompt::onTouchEnded(const GxTouch& touch) {
    if (!touchStartedOnButton_)
        return;
    if (GxSpriteExt::doStandardCheck(greenButton_, touch))
        GxSpriteExt::validateButton(greenButton_, this, &EventPrompt::validateOk);
    else if (GxSpriteExt::doStandardCheck(orangeButton_, touch))
        GxSpriteExt::validateButton(orangeButton_, this, &EventPrompt::validateRedButton);
    else if (GxSpriteExt::doCloseButtonCheck(closeButton_, touch))
        GxSpriteExt::validateButton(closeButton_, this, &EventPrompt::eraseObject);
}

void EventPrompt::validateOk() {
    const GxPointer<EventPrompt> keptAlive = this; // Most actions close the prompt and go on.
    if (data_.callback)
        data_.callback(kGreenButton);
    if (data_.okAction)
        (this->*data_.okAction)();
    eraseObject();
}

void EventPrompt::validateRedButton() {
    const GxPointer<EventPrompt> keptAlive = this;
    if (data_.callback)
        data_.callback(kOrangeButton);
    if (data_.secondAction)
        (this->*data_.secondAction)();
    else
        eraseObject();
}

// For the prepared prompts

EventPromptData EventPrompt::describe(const TextKeys& keys, EventPromptData::Action okAction) {
    const auto text = [](const char* key) { return key ? GxLocalize(key) : std::string(); };
    EventPromptData data;
    data.title = text(keys.title);
    data.line1 = text(keys.line1);
    data.line2 = text(keys.line2);
    data.button1Text = text(keys.greenButton);
    data.button2Text = text(keys.orangeButton);
    data.okAction = okAction;
    return data;
}

EventPrompt* EventPrompt::createUrgent(EventPromptData data) {
    data.showImmediately = true;
    return createWithData(data);
}
