/*
 * Shows a story event with up to three answers, charges the price of the chosen one and hands over
 * to a window with the outcome. init loads the event's record, draws the box and fills answers_,
 * the list that touches, highlighting and canExit all work on. A released touch leads to
 * selectAnswer, which pays, fades the other answers, prepares the outcome window and saves. Half a
 * second later callOutcomeWindow reveals that window and closes this one. isAnswered_ is set once
 * payment succeeds and blocks further touches from then on.
 */
#include "events/EventBigWindow.h"

#include "actions/GxActions.h"
#include "audio/GxAudio.h"
#include "base/GxText.h"
#include "events/EventManager.h"
#include "events/EventOutcomeWindow.h"
#include "ext/GxAfter.h"
#include "ext/GxLocalize.h"
#include "factory/JumpingText.h"
#include "graphics/GxLayerGradient.h"
#include "platform/AdsService.h"
#include "player/Player.h"
#include "services/CashReport.h"
#include "storage/DiskDataManager.h"
#include "ui/Layout.h"
#include "ui/Palette.h"

#include <algorithm>
#include <cmath>

namespace {

constexpr int kMostAnswers = 3;
constexpr float kSecondsToRead = 3;
constexpr float kSecondsBetweenAnswers = 2;
// Serves both as the length of the fade and as the wait before the outcome, so the rejected
// answers have vanished when the new window appears.
constexpr float kSecondsUntilOutcome = 0.5f;
constexpr GxColor3B kInk{0, 102, 143};

// A negative coin amount is a gain: -50 fits any balance of zero or more in canPay, and showChoice
// writes it as "+ 50".
struct Price {
    explicit Price(const RHDict& answer)
        : coins(answer.getInt("priceInCoins")), cash(answer.getInt("priceInCash")),
          donuts(answer.getInt("priceInDonuts")) {}

    bool isFree() const { return coins == 0 && cash == 0 && donuts == 0; }

    int coins, cash, donuts;
};

// Only asks and charges nothing. One currency is enough: with a price of 100 coins and 5 donuts, a
// player with 30 coins and 5 donuts can pay.
bool canPay(const Price& price) {
    const Player& player = *Player::get();
    return price.isFree() || (price.coins != 0 && price.coins <= player.getGeneralCoinValue()) ||
           (price.donuts != 0 && price.donuts <= player.getGeneralDonutValue()) ||
           (price.cash > 0 && price.cash <= player.getGeneralCashValue());
}

/// Each currency is charged by itself, and any one of them buys the answer.
bool pay(const Price& price) {
    bool isPaid = price.isFree();
    // Unlike ||, the operator |= evaluates its right side even when isPaid is already true. A
    // price in coins and donuts is thus charged in both if the player has both.
    isPaid |= price.coins != 0 && Player::get()->substractCoins(price.coins);
    isPaid |= price.donuts != 0 && Player::get()->substractDonuts(price.donuts);
    isPaid |= price.cash != 0 && payCash(price.cash, "random event");
    return isPaid;
}

float fontSize(float size) {
    return size * Player::get()->getFontSizeMultiplier("RandomEvent");
}

GxAction* after(float seconds, GxAction* action) {
    return GxSequence::create({GxDelay::create(seconds), action});
}

// Goes down through all children, so that the labels and price on a button fade along with its
// picture.
void fadeAway(GxNode* node) {
    node->runAction(GxFadeOut::create(kSecondsUntilOutcome));
    for (GxNode* child : node->getChildren())
        fadeAway(child);
}

} // namespace

bool EventBigWindow::init(int eventIndex) {
    AdsService::get()->showBanner(false, 35, 0);
    // Must be set before drawBG, which takes the texts and answers from it.
    eventDictionary_ = RHArray(EventManager::get()->getAllEventPool()).getDictionaryAt(eventIndex);
    Player::get()->shakeCamera();
    GxAudio::get()->playEffect("securityBreach.mp3");
    drawBG();
    // onTouchBegan refuses touches while controlLocked_ is set, which gives the player three
    // seconds before a tap can choose anything.
    gxAfter(this, kSecondsToRead, [this] { controlLocked_ = false; });
    return true;
}

// Leaving is possible only before an answer is given and only if the player can afford none of
// them, so nobody is stuck. Balances are read at each call. An event without answers can be left
// too.
bool EventBigWindow::canExit() {
    return !isAnswered_ && std::none_of(answers_.begin(), answers_.end(),
                                        [](const Answer& answer) { return canPay(Price(answer.record)); });
}

// Drawing

void EventBigWindow::drawBG() {
    addChild(GxSpriteExt::createDarkBackground(), -1);
    background_ = addSprite(this, "dialogBox2.png", ofScreen(0.5f, 0.5f) + GxPoint{0, -5}).softShadow();
    drawStory();
    drawAnswers();
    // The box starts at nothing and grows to scale 2. Whatever is placed in it at scale 0.5
    // therefore ends at its own size on the screen.
    Placed(background_.data()).scale(0).run(GxScaleTo::create(0.4f, 2));
}

void EventBigWindow::drawStory() {
    const auto [width, height] = background_->getContentSize();
    const float textWidth = width * 0.9f;
    GxSprite* band = addSprite(background_, "storyTitleBand.png", ofParent(0.5f, 0.9f) + GxPoint{0, 1});
    // One blink takes 0.2 seconds, and ten of them make the title flash for two seconds.
    GxAction* blink = GxSequence::create({GxTintTo::create(0.1f, kBrightGold), GxTintTo::create(0.1f, kGxWhite)});
    addLabel(band, eventDictionary_.getLocalizedString("title"), fontSize(16), centered())
        .scale(0.5f)
        .shrinkToWidth(textWidth)
        .shadow()
        .run(GxRepeat::create(blink, 10));
    addLabel(background_, eventDictionary_.getLocalizedString("title2"), fontSize(12), ofParent(0.5f, 0.78f))
        .scale(0.5f)
        .shrinkToWidth(textWidth)
        .color({255, 191, 0})
        .shadow({1, -1}, 245);
    // The text is wrapped at twice the wanted width because it is then halved: in a box 200 wide,
    // textWidth is 180, the lines break at 360 and are shown 180 wide within the box.
    addColoredText(background_, eventDictionary_.getLocalizedString("body"), 8, {width / 2, std::floor(height * 0.65f)},
                   2 * textWidth)
        .scale(0.5f);
    addLabel(background_, GxLocalize("lbl_event_big_choose_what_to_do"), fontSize(10), centered())
        .scale(0.5f)
        .color({145, 241, 255})
        .opacity(0)
        .run(after(1, GxFadeIn::create(0.5f)));
}

void EventBigWindow::drawAnswers() {
    const RHArray records = eventDictionary_.getArray("answerPool");
    // Records beyond the third are ignored, and a shorter pool simply gives fewer buttons.
    for (int index = 0; index < std::min(records.count(), kMostAnswers); ++index) {
        const RHDict record = records.getDictionaryAt(index);
        GxSprite* button = makeAnswerButtonForDic(record, index);
        // The answers start to grow one after another, at 2, 4 and 6 seconds.
        Placed(button).scale(0).run(after(kSecondsBetweenAnswers * (index + 1), GxScaleTo::create(0.5f, 1)));
        // answerAt gives out pointers into answers_, and highlight and showChoice compare such
        // addresses. The list must therefore not change once the drawing is done.
        answers_.push_back({record, button});
    }
}

GxSprite* EventBigWindow::makeAnswerButtonForDic(const RHDict& answer, int index) {
    GxSprite* button = GxSprite::createOrEmpty("storyAnswer.png");
    const GxSize size = button->getContentSize();
    const float textWidth = size.width * 0.65f;
    // Each answer sits its own height plus 4 below the one before: with a height of 40 the offsets
    // are 3, -41 and -85.
    addAt(background_, button, ofParent(0.5f, 0.38f) + GxPoint{0, 3 - (size.height + 4) * index}).shadow();
    addLabel(button, answer.getLocalizedString("line1"), fontSize(20),
             {size.width / 2, std::floor(size.height * 0.65f)})
        .scale(0.25f)
        .shrinkToWidth(textWidth)
        .color(kInk);
    addLabel(button, answer.getLocalizedString("line2"), fontSize(8), ofParent(0.5f, 0.28f))
        .scale(0.5f)
        .shrinkToWidth(textWidth)
        .color({92, 104, 116});
    // Letters the answers by position: index 0 gives A, index 2 gives C.
    addLabel(button, std::string(1, static_cast<char>('A' + index)), 16, {7, size.height / 2}).scale(0.5f);

    const Price price(answer);
    for (const auto& [currency, amount] :
         {std::pair{"coins", price.coins}, {"cash", price.cash}, {"donuts", price.donuts}}) {
        if (amount != 0)
            addAt(button, Player::get()->getLabelForRessources(currency, std::abs(static_cast<double>(amount))),
                  ofParent(0.98f, 0.5f))
                .anchor(1, 0.5f)
                .color(kInk)
                .scale(0.7f);
    }
    return button;
}

// Answering

const EventBigWindow::Answer* EventBigWindow::answerAt(const GxTouch& touch) const {
    // A button that hasn't appeared yet can't be hit. The result is null when the touch is on no
    // answer.
    for (const Answer& answer : answers_) {
        if (answer.hasAppeared() && GxSpriteExt::doStandardCheck(answer.button, touch))
            return &answer;
    }
    return nullptr;
}

void EventBigWindow::highlight(const Answer* touched, float scale) {
    // Passing null sets all visible buttons back to normal size. Those still to appear are left
    // alone, since setting a scale would show them early.
    for (const Answer& answer : answers_) {
        if (answer.hasAppeared())
            answer.button->setScale(&answer == touched ? scale : 1);
    }
}

bool EventBigWindow::onTouchBegan(const GxTouch& touch) {
    if (controlLocked_ || isAnswered_ || !acceptsTouches())
        return false;
    const Answer* touched = answerAt(touch);
    highlight(touched, 1.1f);
    // The pointer becomes a bool: the touch is claimed only if it began on an answer.
    return touched;
}

void EventBigWindow::onTouchMoved(const GxTouch& touch) {
    highlight(answerAt(touch), 1.05f);
}

// What counts is the answer under the finger at release, not the one where the touch began.
// Sliding off all of them chooses nothing.
void EventBigWindow::onTouchEnded(const GxTouch& touch) {
    highlight(nullptr, 1);
    if (const Answer* answer = answerAt(touch))
        selectAnswer(*answer);
}

void EventBigWindow::selectAnswer(const Answer& answer) {
    const DiskDataManager::SavePass pass; // Price and outcome must reach the disk together.
    // If the payment fails, isAnswered_ stays unset and the window remains open for another
    // choice.
    if (!pay(Price(answer.record)))
        return;
    isAnswered_ = true;
    showChoice(answer);
    settle(answer.record.getDictionaryEx("outcome"));
    // Saving comes after settle, so that the price and whatever settle changed are written in the
    // same pass.
    Player::get()->saveAllData(false);
    gxAfter(this, kSecondsUntilOutcome, &EventBigWindow::callOutcomeWindow);
}

void EventBigWindow::settle(const RHDict& outcome) {
    locker_.unlock(); // The outcome takes this window's level.
    auto* window = EventOutcomeWindow::createForConsequence(eventDictionary_.getDictionary("consequence"), outcome);
    // If popups are off, the new window is cleaned up and outcomeWindow_ isn't set.
    // callOutcomeWindow then just closes this window.
    if (!Player::get()->popupAreOn())
        return window->cleanup();
    Player::get()->addPopupWindow(window, 0);
    outcomeWindow_ = window;
}

void EventBigWindow::showChoice(const Answer& chosen) {
    // A price of 50 coins jumps up as "- 50" and a gain of 50 as "+ 50". Without coins no text
    // appears.
    if (const int coins = Price(chosen.record).coins) {
        const std::string text = gxFormat("%s%d", coins > 0 ? "- " : "+ ", std::abs(coins));
        addAt(background_, JumpingText::createWithText(text, "coinSymbol.png", chosen.button->getPosition()), {0, 0})
            .scale(0.5f);
    }
    Player::get()->makeButtonClicked(chosen.button);
    for (const Answer& other : answers_) {
        if (&other == &chosen)
            continue;
        fadeAway(other.button);
    }
}

void EventBigWindow::callOutcomeWindow() {
    if (outcomeWindow_)
        outcomeWindow_->reveal();
    exitMenu();
}
