#pragma once

#include <string>

/// The screen that shows a tutorial: its pages trigger actions on it by name.
class TutorialMenuDelegate {
public:
    virtual ~TutorialMenuDelegate() = default;

    virtual void performTutorialActionByName(const std::string& action) = 0;
    virtual void performTutorialEnding() {}
};
