#pragma once

#include "probe/PlayValue.h"
#include "probe/evening/Eyes.h"
#include "probe/evening/Hands.h"

#include <functional>
#include <string>
#include <vector>

/// The hand "evening": somebody who plays the game as it is meant, with touches and time alone.
/// He answers the window that is on top; in the factory he runs the most urgent errand that is due; else he waits.
/// Each subject's file registers its own errands, answers and milestones.
namespace evening {

using Condition = std::function<bool()>;
using Deed = std::function<void()>;

/// Things that register themselves by being made.
template <class Thing>
struct Listed {
    Listed() { all().push_back(static_cast<const Thing*>(this)); }
    Listed(const Listed&) = delete;

    static std::vector<const Thing*>& all() {
        static std::vector<const Thing*> things;
        return things;
    }
};

/// Something to do. It begins in the factory, and may leave windows open: they are answered afterwards.
/// One that he gives up counts as idle time, and rests the longer the more often that happens. So an errand must
/// `expect` what it was for. A pastime brings him no further, and is idle time too.
struct Errand : Listed<Errand> {
    enum Urgency { kTutorial, kPickUp, kOuting, kChore, kPastime };

    /// He asks `isDue` once a second, unless he ran it less than `pause` seconds ago.
    Errand(const char* name, Urgency urgency, Condition isDue, Deed run, double pause = 0)
        : name(name), urgency(urgency), isDue(std::move(isDue)), run(std::move(run)), pause(pause) {}

    const char* name;
    Urgency urgency;
    Condition isDue;
    Deed run;
    double pause;
};

/// What he does about a window that no errand is dealing with. Without an answer he presses the back key.
///
///     const Answer levelUp(isOnTop<LevelUpLayer>, [] { tap("Continue"); });
struct Answer : Listed<Answer> {
    Answer(Condition applies, Deed give) : applies(std::move(applies)), give(std::move(give)) {}

    Condition applies;
    Deed give;
};

/// What an evening must bring. It is looked for between errands; one without a condition is reached when an errand
/// calls `note`.
struct Milestone : Listed<Milestone> {
    explicit Milestone(const char* name, Condition isReached = {}) : name(name), isReached(std::move(isReached)) {}

    const char* name;
    Condition isReached;
};

/// The first time, it goes into his diary.
void note(const std::string& event);
bool isNoted(const std::string& event);

/// What the game has opened to him so far: species, levels of quests, researches, side modes. Only an addition to these
/// is something new; what he merely does or buys for the first time isn't, since the store had it all along.
std::vector<std::string> listOpenings();

} // namespace evening
