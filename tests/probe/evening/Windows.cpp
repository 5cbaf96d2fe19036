// The windows that the back key doesn't close, or that deserve better.

#include "probe/evening/Evening.h"

#include "collection/CarDetailsBox.h"
#include "collection/CarIsLocked.h"
#include "events/EventBigWindow.h"
#include "events/EventOutcomeWindow.h"
#include "events/OnlineEventWindow.h"
#include "quests/LevelUpLayer.h"
#include "shops/OptionBox.h"
#include "ui/EventPrompt.h"

namespace evening {
namespace {

void confirm() {
    wait(2);
    tap("OK");
}

void celebrateLevel() {
    wait(2);
    perform("hold 240,150 2");
    tap("Continue");
}

/// The first answer is free.
void answerStory() {
    wait(6);
    note("a story");
    tap("A");
    expect("the outcome", [] { return !isOnTop<EventBigWindow>(); });
}

// The button may come later than the window, so it is awaited before confirm() taps it.
void watchOutcome() {
    expect(
        "the outcome", [] { return sees("OK"); }, 10);
    confirm();
}

// Takes the offer only if the window on top shows that text; any other prompt is closed with the
// back key.
void answerPrompt() {
    wait(2);
    if (const std::optional<GxPoint> button = placeOfText(topWindow(), "Watch"))
        tap(*button);
    else
        back();
}

// Serves as both the trigger and the end of acceptPresent(). An event window without this text
// isn't answered here.
bool isOfferedPresent() {
    return isOnTop<OnlineEventWindow>() && sees("Thank you!");
}

void acceptPresent() {
    wait(2);
    tap("Thank you!");
    expect("the present", [] { return !isOfferedPresent(); });
}

// Pairs what is on top with what he does about it. A window that needs no more than its OK can
// share confirm().
const Answer answers[] = {
    {isOnTop<LevelUpLayer>, celebrateLevel}, {isOnTop<EventPrompt>, answerPrompt},
    {isOnTop<EventBigWindow>, answerStory},  {isOnTop<EventOutcomeWindow>, watchOutcome},
    {isOnTop<OptionBox>, confirm},           {isOnTop<CarDetailsBox>, confirm},
    {isOnTop<CarIsLocked>, confirm},         {isOfferedPresent, acceptPresent},
};

} // namespace
} // namespace evening
