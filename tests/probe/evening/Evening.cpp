// How he decides, and the diary that he keeps.

#include "probe/evening/Evening.h"

#include "base/GxSettings.h"
#include "base/GxTime.h"
#include "player/Player.h"
#include "probe/PlayHand.h"
#include "probe/evening/Turns.h"
#include "scene/GxDirector.h"

#include <algorithm>
#include <map>
#include <set>

namespace evening {
namespace {

constexpr double kFramesPerSecond = 60;
constexpr double kSecondsToReadWindow = 1.5;
constexpr double kSecondsBetweenStockTakings = 600;
constexpr double kLongestStuck = 60;
constexpr double kRestAfterInterruption = 2, kFirstRest = 5, kLongestRest = 600;

/// The longest time that has passed without a certain kind of thing.
class Drought {
public:
    // An attempt under way stops the count at its start. With the last end at 0 and an attempt
    // begun at 100, the drought is still 100 at 130; if the attempt is dropped, it becomes 130.
    double longest() const { return std::max(longest_, attemptSince_.value_or(now()) - since_); }
    /// What he begins now may end it: the time that this takes counts only if it doesn't.
    void beginAttempt() { attemptSince_ = now(); }
    void dropAttempt() { attemptSince_.reset(); }
    void end() {
        // Must come before since_ moves, or the drought that ends here would be lost.
        longest_ = longest();
        since_ = now();
        dropAttempt();
    }

private:
    double since_ = 0;
    std::optional<double> attemptSince_;
    double longest_ = 0;
};

// When an errand may run again, and how long it rests after its next failure. The rests go 5, 10,
// 20 and so on, doubling up to 600 seconds.
struct Attempts {
    double notBefore = 0;
    double rest = kFirstRest;
};

Drought withoutErrand, withoutNews;
/// Since when he has failed to answer the windows that lie over the factory.
std::optional<double> stuckSince;
double nextStockTaking = kSecondsBetweenStockTakings;
std::set<std::string> diary;
std::map<const Errand*, Attempts> attempts;

void say(const std::string& text) {
    perform(gxFormat("say \"%6.1f min  %s\"", now() / kSecondsPerMinute, text.c_str()));
}

/// With `giveUps=shown` he tells why, and leaves a picture of it.
void giveUp(const std::string& what, const GivenUp& cause) {
    // Without a reason it was an interruption, not a failure, and leaves no trace.
    if (cause.reason.empty())
        return;
    const std::string complaint = "gave up " + what + ": " + cause.reason;
    gxLog("Evening: %s", complaint.c_str());
    if (GxSettings::get("giveUps") != "shown")
        return;
    say("(" + complaint + ")");
    perform(gxFormat("shot evening-%05.1f.png", now() / kSecondsPerMinute));
}

std::vector<const char*> missingMilestones() {
    std::vector<const char*> names;
    for (const Milestone* milestone : Milestone::all()) {
        if (!isNoted(milestone->name))
            names.push_back(milestone->name);
    }
    return names;
}

void takeStock() {
    say(gxFormat("-- level %d, %.0f coins of %.0f earned, %d cash, %d donuts, %zu workers; at most %.0f s idle, %.0f s "
                 "without news",
                 player().getGeneralPlayerLevel(), player().getGeneralCoinValue(), player().getTotalCoinEarned(),
                 player().getGeneralCashValue(), player().getGeneralDonutValue(), player().getWorkerPool()->count(),
                 withoutErrand.longest(), withoutNews.longest()));
    std::string missing;
    for (const char* name : missingMilestones())
        missing += (missing.empty() ? "-- not yet: " : ", ") + std::string(name);
    // In the first hour much is naturally still to come, so the list of missing milestones is held
    // back.
    if (!missing.empty() && now() > kSecondsPerHour)
        say(missing);
}

/// What is open when he sits down is no news.
void lookForOpenings() {
    // Both statics are filled on the first call only, which makes that moment's openings the ones
    // that are already known.
    static const std::vector<std::string> atFirst = listOpenings();
    static std::set<std::string> known(atFirst.begin(), atFirst.end());
    for (const std::string& opening : listOpenings()) {
        // The insertion fails for what is known, so an opening is announced once.
        if (!known.insert(opening).second)
            continue;
        withoutNews.end();
        say("NEW: " + opening);
    }
}

void keepDiary() {
    if (now() >= nextStockTaking) {
        // Moves on by a fixed step, not from the present time, which keeps the reports on the
        // ten-minute marks. If an errand lasts past two marks, two rounds in a row take stock.
        nextStockTaking += kSecondsBetweenStockTakings;
        takeStock();
    }
    lookForOpenings();
    note(gxFormat("level %d", player().getGeneralPlayerLevel()));
    for (const Milestone* milestone : Milestone::all()) {
        // The diary is asked first, so a condition is no longer evaluated once its milestone is
        // noted. One without a condition is left to the errands.
        if (milestone->isReached && !isNoted(milestone->name) && milestone->isReached())
            note(milestone->name);
    }
}

// Tries a tutorial page first, then the first answer that applies, then the back key. An answer
// that gives up falls through to the back key too.
void answerWindow() {
    if (confirmTutorialPage())
        return;
    const auto& answers = Answer::all();
    const auto answer = std::find_if(answers.begin(), answers.end(), [](auto* one) { return one->applies(); });
    try {
        if (answer != answers.end())
            return (*answer)->give();
    } catch (const GivenUp& cause) {
        // Keeps the time of the first failure, so that repeated ones add up. Only being back in
        // the factory clears it, in play().
        stuckSince = stuckSince.value_or(now());
        giveUp("a window", cause);
    }
    const GxWeakRef<GxNode> window = topWindow();
    wait(kSecondsToReadWindow);
    // The window may close or give way to another during the wait. Then the key would hit the
    // wrong one, so it is pressed only if the same window is still on top.
    if (window == topWindow() && !isInFactory())
        back();
}

/// With `only=WORD` he runs only the errands that have it in their name.
bool isAllowed(const Errand& errand) {
    // While a lesson runs, or before the one named here is finished, outings and pastimes are held
    // back; tutorials, pick-ups and chores may run.
    const bool menusAreClosed = player().isRunningTutorial() || !player().isTutorialFinished("carIsReadyToSale");
    const bool needsMenus = errand.urgency == Errand::kOuting || errand.urgency == Errand::kPastime;
    // An empty word is found in any name, so an empty setting lets them all through.
    return std::string_view(errand.name).find(GxSettings::get("only")) != std::string_view::npos &&
           !(needsMenus && menusAreClosed);
}

const Errand* mostUrgentErrand() {
    const Errand* best = nullptr;
    for (const Errand* errand : Errand::all()) {
        // Strictly more urgent, so among equals the one registered first wins.
        const bool isBetter = !best || errand->urgency < best->urgency;
        // isDue() comes last and is spared for errands that couldn't win or are still resting. The
        // lookup makes a fresh record for an errand seen for the first time, with notBefore at 0.
        if (isBetter && isAllowed(*errand) && now() >= attempts[errand].notBefore && errand->isDue())
            best = errand;
    }
    return best;
}

void run(const Errand& errand) {
    const double start = now();
    gxLog("Evening: %.1f min, %s", start / kSecondsPerMinute, errand.name);
    // References into a std::map survive later insertions, so this one holds while the errand
    // runs.
    Attempts& record = attempts[&errand];
    const bool isUseful = errand.urgency != Errand::kPastime;
    const bool wasTaught = player().isRunningTutorial();
    if (isUseful)
        withoutErrand.beginAttempt();
    try {
        errand.run();
        // Replaces the whole record, which also sets the rest back to its first 5 seconds.
        record = {now() + errand.pause};
        if (isUseful)
            withoutErrand.end();
    } catch (const GivenUp& cause) {
        withoutErrand.dropAttempt();
        // A lesson that began during the errand has pushed it aside. That isn't counted as a
        // failure, and only a short delay is set; the rest keeps its length.
        if (const bool hasLessonBegun = !wasTaught && player().isRunningTutorial();
            cause.reason.empty() || hasLessonBegun) {
            record.notBefore = now() + kRestAfterInterruption;
        } else {
            record = {now() + record.rest, std::min(2 * record.rest, kLongestRest)};
            giveUp(errand.name, cause);
        }
    }
    // An errand can return without a frame having passed. Without this wait it could be chosen
    // again and again at the same moment, and the game would never move on.
    if (now() == start)
        wait(1);
}

void play() {
    // Everything below reads the player, who doesn't exist until the game has started up.
    while (!Player::get() || !player().isStartUpComplete())
        wait(0.5);
    for (;;) {
        // Comes before the choice, so what the last errand or window brought is recorded before
        // the next begins.
        keepDiary();
        if (isInFactory())
            stuckSince.reset();
        if (!isInFactory())
            answerWindow();
        else if (const Errand* errand = mostUrgentErrand())
            run(*errand);
        else
            wait(1);
    }
}

Turns& turns() {
    // Made on first use and never deleted, so it has no destructor to run at exit.
    static auto* const his = new Turns(play);
    return *his;
}

const PlayHand hand("evening", [] {
    // If he isn't stuck the difference is 0. After more than 60 seconds among windows that he
    // failed to answer, the script ends with an error instead of going on for nothing.
    if (now() - stuckSince.value_or(now()) > kLongestStuck)
        throw std::invalid_argument("he finds no way out of a window; see the log");
    return turns().nextMove();
});

const PlayValue values[] = {
    {"longestIdle", [] { return withoutErrand.longest(); }},
    {"longestWithoutNews", [] { return withoutNews.longest(); }},
    {"milestonesMissing", [] { return missingMilestones().size(); }},
};

} // namespace

void perform(const std::string& line) {
    turns().make(line);
}

// Game time in seconds, counted in frames from the first call: 3600 frames later it is 60. It
// doesn't depend on how fast the frames are really drawn.
double now() {
    const auto frames = GxDirector::get()->getTotalFrames();
    static const auto framesAtFirst = frames;
    return (frames - framesAtFirst) / kFramesPerSecond;
}

// The diary is a set, so a repeated event is neither stored nor said again.
void note(const std::string& event) {
    if (diary.insert(event).second)
        say(event);
}

bool isNoted(const std::string& event) {
    return diary.count(event) != 0;
}

} // namespace evening
