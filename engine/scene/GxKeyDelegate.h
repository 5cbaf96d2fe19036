#pragma once

#include <string>

class GxKeyDelegate {
public:
    virtual ~GxKeyDelegate() = default;

    virtual void keyBackClicked() {}
};

/// What the keyboard types into.
class GxTypingDelegate {
public:
    virtual ~GxTypingDelegate() = default;

    virtual void insertText(const std::string& text) = 0;
    virtual void deleteBackward() = 0;
    virtual void replaceText(const std::string& text) = 0;
    /// Asked when the keyboard comes and goes; false refuses.
    virtual bool onKeyboardAttach() { return true; }
    virtual bool onKeyboardDetach() { return true; }
};
