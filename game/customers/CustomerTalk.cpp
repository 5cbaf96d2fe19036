/*
 * Makes customers speak in bubbles, with words drawn at random from the dialogs of
 * CustomerManager. In a meeting one customer asks, its talkPartner_ answers a moment later from
 * the pool that the question names, and both go back to strolling. A customer alone stands still
 * while it voices a desire, a joke or shop talk, then walks on. All bubbles are made by say, whose
 * result may be null, so callers that move the bubble or wait on it test it first.
 */
#include "customers/Customer.h"

#include "base/GxRandom.h"
#include "customers/CustomerManager.h"
#include "ext/GxAfter.h"
#include "ext/RHArray.h"
#include "factory/JumpingText.h"
#include "shops/CommercialShop.h"

namespace {

constexpr float kSecondsToAnswer = 1;
constexpr float kSecondsAfterSpeaking = 4;
constexpr float kStandStillSeconds = 2;
/// An answer stands above the question.
constexpr float kRiseOfText = 15;
constexpr float kRiseOfPicture = 26;

RHDict dialogs() {
    return CustomerManager::get()->getAllDialog();
}

// Gives 0 to count - 1, so the list must hold at least one entry for the index to point at
// something.
int anyIndexOf(const RHArray& list) {
    return static_cast<int>(gxRandomBelow(list.count()));
}

GxDictionary* anyOf(const RHArray& sayings) {
    return sayings.getDictionaryAt(anyIndexOf(sayings));
}

} // namespace

GxSprite* Customer::say(GxDictionary* words) {
    return CustomerManager::get()->getBubbleContentForDic(words, visual_);
}

// Two who meet

void Customer::askQuestion() {
    // Drawn once and handed to the partner as well, so that the answer belongs to the question
    // shown.
    const int index = anyIndexOf(dialogs().getArray("question"));
    setQuestion(index);
    gxAfter(this, kSecondsToAnswer, [this, index] {
        // Tested when the second is over, not when the question is asked, because the partner may
        // have gone by then.
        if (talkPartner_)
            talkPartner_->answerQuestion(index);
    });
    // Counted from the question, so the asker strolls on after 4 seconds. The partner counts from
    // its answer, one second later, and leaves at about 5.
    gxAfter(this, kSecondsAfterSpeaking, [this] { setActivity(kStroll); });
}

void Customer::setQuestion(int index) {
    if (GxSprite* bubble = say(dialogs().getArrayEx("question").getDictionaryAt(index)))
        bubble->setPositionY(bubble->getPosition().y - 5);
}

// The question's "answerPool" is an index into the "answer" array, whose entries are lists
// themselves. A customer who is spoken for stays silent and keeps its activity.
void Customer::answerQuestion(int questionIndex) {
    if (isSpokenFor())
        return;
    dropEverything();
    setAnswer(dialogs().getArrayEx("question").getDictionaryExAt(questionIndex).getInt("answerPool"));
    gxAfter(this, kSecondsAfterSpeaking, [this] { setActivity(kStroll); });
}

void Customer::setAnswer(int poolIndex) {
    GxDictionary* answer = anyOf(dialogs().getArrayEx("answer").getArrayAt(poolIndex));
    if (GxSprite* bubble = say(answer)) {
        // The bubble was placed by say, so this is added to its height: at y = 40 a text moves to
        // 55 and anything else to 66.
        const float rise = RHDict(answer).getString("type") == "text" ? kRiseOfText : kRiseOfPicture;
        bubble->setPositionY(bubble->getPosition().y + rise);
        bubble->setFlipX(true);
    }
}

// Thinking aloud

void Customer::stopAndSayOneOf(GxArray* sayings) {
    GxSprite* bubble = say(anyOf(sayings));
    // Without a bubble the customer must not be paused, because the bubble carries the timer that
    // wakes it.
    if (!bubble)
        return;
    setOrbitAngle(0); // Not frozen halfway through a turn.
    pauseSchedulerAndActions();
    // The timer runs on the bubble, since one on the customer would be paused together with its
    // scheduler and never fire.
    gxAfter(bubble, kStandStillSeconds, [this] { resumeSchedulerAndActions(); });
}

void Customer::displayCurrentDesire() {
    stopAndSayOneOf(dialogs().getArray("desire"));
}

void Customer::displayAJoke() {
    stopAndSayOneOf(dialogs().getArray("joke"));
}

void Customer::displayShopTalk() {
    if (shop_->isParking() && shop_->getNumberOfOccupiedParkingSpot() == 0)
        return displayCurrentDesire(); // There is nothing to talk about yet.
    // The lane's own sayings come first; a lane without them falls back on the jokes.
    GxArray* sayings = getLane().getArray("dialog");
    if (sayings->isEmpty())
        displayAJoke();
    else
        stopAndSayOneOf(sayings);
}

// Parting

void Customer::displayCurrentEmotion() {
    // A shop with at least one occupied parking spot pleases the customer; an empty one does not.
    const char* type = shop_->getNumberOfOccupiedParkingSpot() > 0 ? "positive" : "negative";
    displayEmotionType(type, anyIndexOf(dialogs().getDictionaryEx("emotion").getArray(type)));
}

void Customer::displayEmotionType(const std::string& type, int index) {
    say(dialogs().getDictionaryEx("emotion").getArrayEx(type).getDictionaryAt(index));
}

// Only shows the text, and only on screen; no coins are credited here.
void Customer::giveMoney() {
    if (isOnScreen() != 0)
        addChild(JumpingText::createWithText("+1", "coinSymbol.png", {0, 10}));
}
