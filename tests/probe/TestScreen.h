#pragma once

#include <functional>
#include <string>
#include <vector>

class GxNode;

/// A screen that `start screen=NAME` shows instead of the game. The files of tests/screens/ register them:
///
///     const TestScreen screen("Typing", [] { return gxCreate<TypingLayer>(); });
///
/// The engine is ready by then, with the design size and the language's search path. Nothing of the game is.
class TestScreen {
public:
    TestScreen(const char* name, std::function<GxNode*()> make);

    /// Makes the application that will show the screen. False when there is none of that name.
    static bool prepareLaunch(const std::string& name);
    static std::vector<std::string> names();
};
