/*
 * Turns what he does into lines of a play script and has `perform` play them. A tap or a drag
 * first awaits its target through `expect`, which polls with `waitUntil` and throws `GivenUp` when
 * the time is over. While it polls, `waitUntil` also confirms tutorial pages and adds the time
 * they took to its deadline, so a lesson doesn't use up the caller's patience. Game time passes in
 * each of these calls, so a node found before one may be gone after it.
 */
#include "probe/evening/Hands.h"

#include "base/GxSettings.h"
#include "base/GxText.h"
#include "customers/CustomerFindMeBox.h"
#include "events/EventBigWindow.h"
#include "events/EventManager.h"
#include "events/OnlineEventWindow.h"
#include "factory/FactoryHud.h"
#include "factory/HUDLayer.h"
#include "player/Player.h"
#include "probe/PlayHand.h"
#include "probe/evening/Evening.h"
#include "quests/LevelUpLayer.h"
#include "quests/TutorialMenu.h"
#include "ui/EventPrompt.h"

namespace evening {
namespace {

constexpr double kSecondsToReact = 0.5;
constexpr double kSecondsToReadPage = 3;
constexpr double kSecondsBetweenLooks = 0.25;

// The pause goes into the same script as the action: `back` becomes the line "back", then "wait
// 0.5".
void act(const std::string& line) {
    perform(gxFormat("%s\nwait %g", line.c_str(), kSecondsToReact));
}

/// One that opens by itself.
bool isUnaskedPage() {
    const RHDict event = EventManager::get()->getCurrentOnlineEvent();
    return isOnTop<OnlineEventWindow>() && (event.hasObject("forceOpen") || sees("Did a friend invite you?"));
}

/// By what comes unasked.
bool isInterrupted() {
    return isOnTop<LevelUpLayer>() || isOnTop<EventPrompt>() || isOnTop<EventBigWindow>() ||
           isOnTop<CustomerFindMeBox>() || isUnaskedPage() || (factoryHud() && factoryHud()->isCelebrating());
}

std::string locate(const Target& target) {
    expect(target.describe(), [&] { return sees(target); });
    // The place is asked again after the wait. No play lies between the last look and this one, so
    // it is still there.
    return PlayHand::place(*target.place());
}

} // namespace

void wait(double seconds) {
    perform(gxFormat("wait %g", seconds));
}

bool waitUntil(const std::function<bool()>& condition, double seconds) {
    // A page that takes 3.5 seconds moves a deadline of 13 to 16.75: its own time, and the quarter
    // second that the loop waits after `continue`. The condition is tested before the deadline, so
    // even a limit of 0 gives it one look.
    for (double deadline = now() + seconds;; wait(kSecondsBetweenLooks)) {
        if (const double before = now(); confirmTutorialPage()) {
            deadline += now() - before + kSecondsBetweenLooks;
            continue;
        }
        if (condition())
            return true;
        if (now() >= deadline)
            return false;
    }
}

void expect(const std::string& what, const std::function<bool()>& condition, double seconds) {
    if (!waitUntil(condition, seconds))
        throw GivenUp{isInterrupted() ? "" : "he waited in vain for " + what};
}

void tap(const Target& target) {
    act("tap " + locate(target));
}

void drag(const Target& from, const Target& to, double seconds) {
    const std::string start = locate(from);
    act(gxFormat("drag %s %s %g", start.c_str(), locate(to).c_str(), seconds));
}

void back() {
    act("back");
}

void type(const std::string& text) {
    act("type \"" + text + "\"\nenter");
}

/// With `lessons=shown` he leaves a picture of each page, once all its words are there.
void showLesson(const TutorialMenu& page) {
    if (GxSettings::get("lessons") != "shown")
        return;
    // Put together before the wait, because the page may be gone after it. The index counts from
    // 0, so the first page is saved as 1.
    const std::string command =
        gxFormat("shot lesson-%s-%i.png", page.getTutorialName().c_str(), page.getTutorialIndex() + 1);
    wait(kSecondsToReadPage);
    perform(command);
}

/// He puts off whatever he may put off: ratings, sign-ins and mails.
bool confirmTutorialPage() {
    const GxWeakRef<TutorialMenu> page =
        player().isRunningTutorial() ? dynamic_cast<TutorialMenu*>(topWindow()) : nullptr;
    if (!page)
        return false;
    // Copied now, as the page may close while he reads.
    const std::string name = page->getTutorialName();
    wait(kSecondsToReadPage);
    if (page)
        showLesson(*page);
    const std::optional<GxPoint> later = placeOfText(page, "Later");
    // A page that can be put off isn't noted as a tutorial.
    if (!later)
        note("tutorial " + name);
    // Uses `act` and not `tap`, which would come back here through `expect` and `waitUntil`.
    // Without either button the page still counts as handled, and `waitUntil` meets it again at
    // its next look.
    if (const std::optional<GxPoint> button = later ? later : placeOfText(page, "OK"))
        act("tap " + PlayHand::place(*button));
    return true;
}

} // namespace evening
