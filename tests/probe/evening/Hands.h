#pragma once

#include "probe/evening/Eyes.h"

#include <functional>
#include <string>

/// What he can do. Each of these returns when the game has been played that far.
namespace evening {

/// Thrown to leave an errand or an answer.
struct GivenUp {
    /// Empty when something has merely come between.
    std::string reason;
};

/// Any line of a play script.
void perform(const std::string& line);
/// Seconds of play since he sat down.
double now();

void wait(double seconds);
/// False when it hasn't come in that time. Meanwhile he reads and confirms the pages of tutorials.
bool waitUntil(const std::function<bool()>& condition, double seconds);
/// Gives up when it doesn't come.
void expect(const std::string& what, const std::function<bool()>& condition, double seconds = 3);

template <class Window>
GxWeakRef<Window> expectWindow(double seconds = 3) {
    expect("a window", isOnTop<Window>, seconds);
    return dynamic_cast<Window*>(topWindow());
}

// At a person's pace: half a second follows each. He waits a moment for a target, and gives up without it.
void tap(const Target& target);
void drag(const Target& from, const Target& to, double seconds = 0.3);
void back();
void type(const std::string& text);

/// The page that is on top, if there is one.
bool confirmTutorialPage();

} // namespace evening
