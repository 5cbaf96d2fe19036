#pragma once

#include "base/GxWeakRef.h"
#include "scene/GxKeyDelegate.h"

#include <vector>

/// The back key and the keyboard. Delegates aren't kept alive: a dead engine object is forgotten.
class GxKeyDispatcher {
public:
    static GxKeyDispatcher* get();

    /// Adding and removing are safe to repeat.
    void addDelegate(GxKeyDelegate* delegate);
    void removeDelegate(const GxKeyDelegate* delegate);

    /// False when the present field doesn't let go or the new one refuses.
    bool attachKeyboard(GxTypingDelegate* field);
    /// False when the field doesn't have the keyboard or refuses.
    bool detachKeyboard(GxTypingDelegate* field);
    GxTypingDelegate* getTypingDelegate() const { return field_; }

    // From the platform
    /// Closes the keyboard when it is open; else goes to every delegate, oldest first.
    void backKeyPressed();
    void insertText(const std::string& text);
    void deleteBackward();
    void replaceText(const std::string& text);
    /// The return key, or the keyboard going away for another reason.
    void closeKeyboard();

private:
    std::vector<GxWeakRef<GxKeyDelegate>> delegates_;
    GxWeakRef<GxTypingDelegate> field_;
};
