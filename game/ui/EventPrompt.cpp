/*
 * Shows a window with a title, up to three lines and one or two buttons, all described by an
 * EventPromptData. init copies the data, draws the window above the screen and lets it drop in; it
 * fails if the picture of the window or of the green button is missing. Touches go to taps_, which
 * calls the handler registered for the button, and the handlers report the answer through the
 * callback and the optional actions. The data is read until cleanup, so handlers that close the
 * prompt first hold a reference to it.
 */
#include "ui/EventPrompt.h"

#include "actions/GxActions.h"
#include "audio/GxAudio.h"
#include "ext/GxLocalize.h"
#include "player/Player.h"
#include "services/GameManager.h"
#include "ui/Layout.h"
#include "ui/Rest.h"

namespace {

constexpr float kSecondsBetweenUserChecks = 0.1f;
constexpr float kDropSeconds = 0.5f;
constexpr GxPoint kWindowShadowOffset{4, -4};

constexpr GxColor3B kTitleColor{0, 229, 242};
constexpr float kTitleFontSize = 16;
constexpr int kTitleBlinks = 5;
constexpr float kTitleBlinkSeconds = 0.1f;

constexpr std::size_t kLongLineBytes = 56;
constexpr float kLineFontSize = 10;
constexpr float kLongLineFontSize = 8;
constexpr float kLineDistance = 20;
constexpr float kCaptionFontSize = 10;

} // namespace

EventPrompt* EventPrompt::createWithData(const EventPromptData& data) {
    return gxCreate<EventPrompt>(data);
}

bool EventPrompt::init(const EventPromptData& data) {
    data_ = data;
    targetObject_ = data.targetObject;
    if (!drawWindow())
        return false;
    enterScreen();
    return true;
}

// Building

bool EventPrompt::drawWindow() {
    // Starts a full screen height above its resting place; enterScreen moves it down to the
    // middle.
    window_ = addAt(this, GxSprite::create("finishNowWindow.png"), ofScreen(0.5f, 1.5f)).shadow(kWindowShadowOffset);
    if (!window_)
        return false;
    drawTexts();
    return drawButtons();
}

void EventPrompt::drawTexts() {
    const float width = window_->getContentSize().width * 0.91f;
    titleLabel_ = addLabel(window_, data_.title, kTitleFontSize, ofParent(0.5f, 0.8f))
                      .shrinkToWidth(width)
                      .color(kTitleColor)
                      .shadow();

    // Three lines start higher, at 0.62 of the window instead of 0.55, to make room for the last
    // one 40 units below the first.
    const Place firstLine = ofParent(0.5f, data_.line3.empty() ? 0.55f : 0.62f);
    // A third line brings the small font however short the lines are. Otherwise the longer of the
    // two decides, in bytes: 55 still gets size 10, 56 gets size 8.
    const bool isLong = !data_.line3.empty() || std::max(data_.line1.size(), data_.line2.size()) >= kLongLineBytes;
    const float fontSize = isLong ? kLongLineFontSize : kLineFontSize;
    const TextLook plain{kGxWhite, /*shadow*/ false};
    addColoredText(window_, data_.line1, fontSize, firstLine, width, plain);
    addColoredText(window_, data_.line2, fontSize, firstLine + GxPoint{0, -kLineDistance}, width, plain);
    if (!data_.line3.empty())
        addColoredText(window_, data_.line3, fontSize, firstLine + GxPoint{0, -2 * kLineDistance}, width, plain);
}

bool EventPrompt::drawButtons() {
    // The second caption alone decides the layout: with one, green stands at 0.75 and orange at
    // 0.25 of the width; without one, green stands in the middle.
    const bool hasTwo = !data_.button2Text.empty();
    GxSprite* green = addAt(window_, GxSprite::create("greenButton.png"), ofParent(hasTwo ? 0.75f : 0.5f, 0)).attract();
    if (!green)
        return false;
    addLabel(green, data_.button1Text, kCaptionFontSize, centered())
        .shrinkToWidth(0.86f * green->getContentSize().width);
    taps_.add(green, &EventPrompt::validateOk);

    if (hasTwo) {
        taps_.add(addButton(window_, "orangeButton.png", data_.button2Text, kCaptionFontSize, ofParent(0.25f, 0)),
                  &EventPrompt::validateRedButton);
    } else if (!data_.needsAnswer) {
        GxSprite* close = GxSprite::createOrEmpty("closeButton.png");
        // Moved in by half its own size, the close button lies flush with the corner: one of 40 by
        // 40 has its middle 20 left of and 20 below it.
        addAt(window_, close, ofParent(1, 1) + -close->getContentSize().center());
        taps_.add(close, &EventPrompt::eraseObject).asCloseButton();
    }
    return true;
}

// Coming and going

void EventPrompt::enterScreen() {
    GxAudio::get()->playEffect("slotMachineMusicalDitty06.mp3");
    GxSpriteExt::makeSpriteBlink(titleLabel_, kTitleColor, kGxWhite, kTitleBlinks, kTitleBlinkSeconds);
    window_->runAction(GxEase::bounceOut(GxMoveTo::create(kDropSeconds, ofScreen(0.5f, 0.5f))));
}

void EventPrompt::checkForUserID() {
    // Closes without calling back, since nobody has given an answer.
    if (!GameManager::get()->getCurrentUserId().empty())
        eraseObject();
}

void EventPrompt::onEnter() {
    PopupWindow::onEnter();
    // Not before: a timer would keep a prompt alive that is never added.
    if (data_.closeWhenUserIdKnown)
        schedule(&EventPrompt::checkForUserID, kSecondsBetweenUserChecks);
    if (data_.restsFirst)
        letRest(window_);
}

void EventPrompt::cleanup() {
    // Done on cleanup and not in a button's handler, so it does not depend on which button closed
    // the prompt.
    if (data_.resetPaidResourcesOnClose)
        keepOnlyPaidResources();
    PopupWindow::cleanup();
}

void EventPrompt::keepOnlyPaidResources() {
    Player* player = Player::get();
    // The general amounts are overwritten with the paying ones: 30 donuts in general and 10 paying
    // leave 10. The save flag is set last, once both values are in place.
    player->setGeneralDonutValue(player->getPayingDonuts());
    player->setGeneralFuelValue(player->getPayingFuel());
    player->setShallSavePlayerData(true);
}

// The buttons

void EventPrompt::keyBackClicked() {
    const GxPointer<EventPrompt> keptAlive = this;
    // The base class may leave the prompt open. Only a press that really took it out of its parent
    // counts as the answer kNotNow, and one on a prompt already closed does not.
    const bool wasOpen = getParent();
    PopupWindow::keyBackClicked();
    if (data_.backAnswers && data_.callback && wasOpen && !getParent())
        data_.callback(EventPromptData::kNotNow);
}

bool EventPrompt::onTouchBegan(const GxTouch& touch) {
    // A touch during the rest starts the rest anew and cannot press a button, so hasty tapping
    // only prolongs it.
    const bool rests = isResting(window_);
    if (rests)
        letRest(window_);
    touchStartedOnButton_ = !rests && taps_.isHit(touch);
    return acceptsTouches();
}

void EventPrompt::onTouchEnded(const GxTouch& touch) {
    // A release counts only if the touch also began on a button, so sliding onto one from
    // elsewhere does nothing.
    if (touchStartedOnButton_)
        taps_.tap(touch);
}

void EventPrompt::validateOk() {
    // Closing may drop the last other reference, while data_ and this are still needed for the
    // callback and the action.
    const GxPointer<EventPrompt> keptAlive = this;
    eraseObject(); // First: what the action opens must be the only window on top.
    if (data_.callback)
        data_.callback(EventPromptData::kYes);
    if (data_.okAction)
        (this->*data_.okAction)();
}

void EventPrompt::validateRedButton() {
    const GxPointer<EventPrompt> keptAlive = this;
    // With a second action the prompt stays open during the callback, and closing is left to that
    // action. Without one it closes first, as validateOk does.
    if (!data_.secondAction)
        eraseObject();
    if (data_.callback)
        data_.callback(EventPromptData::kNo);
    if (data_.secondAction)
        (this->*data_.secondAction)();
}

// For the prepared prompts

EventPromptData EventPrompt::describe(const TextKeys& keys, EventPromptData::Action okAction) {
    // A null key gives an empty text. For the orange button that means the layout with a single
    // button. The third line is not set here, so a caller that wants one adds it to the result.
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
