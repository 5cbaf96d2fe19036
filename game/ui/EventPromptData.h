#pragma once

#include <functional>
#include <string>

class EventPrompt;
class GxObject;

/// What a prompt says and does. The texts are translated already.
struct EventPromptData {
    using Action = void (EventPrompt::*)();
    /// The green button's, the orange one's, and the back key's where it gives one.
    enum Answer { kYes, kNo, kNotNow };
    using Callback = std::function<void(int answer)>;

    /// The green button's. The prompt has closed by then.
    Action okAction = nullptr;
    /// The orange button's. With one, the prompt stays unless the action closes it.
    Action secondAction = nullptr;
    Callback callback;

    std::string title;
    std::string line1;
    std::string line2;
    std::string line3;
    std::string button1Text;
    /// Empty for a prompt with one button.
    std::string button2Text;

    bool closeWhenUserIdKnown = false;
    /// Only the buttons close it: nothing would go on without an answer.
    bool needsAnswer = false;
    /// The back key is an answer, too.
    bool backAnswers = false;
    /// A tap by mistake would cost a factory. The buttons rest until he has looked for a second without tapping.
    bool restsFirst = false;
    /// Takes the free donuts and fuel away when the prompt goes.
    bool resetPaidResourcesOnClose = false;

    // What the actions work on
    std::string friendId;
    int productIndex = 0;
    std::string languageCode;
    GxObject* targetObject = nullptr;
};
