#pragma once

#include "base/GxPointer.h"

#include <functional>
#include <string>

/// Follows one named notification until `endListen` or its own end. Held by value, as a member.
class NotificationListener : public GxObject {
public:
    NotificationListener();
    ~NotificationListener() override;

    /// Beginning again replaces the task, and the name if it is another one.
    void beginListen(const std::string& name, std::function<void()> task);
    /// The task gets the text of the posted string; "" when something else was posted.
    void beginListenWithParam(const std::string& name, std::function<void(const char*)> textTask);
    void endListen();
    void onEvent(GxObject* object);

private:
    struct Relay;

    void observe(const std::string& name);

    GxPointer<Relay> relay_; // Null while not listening.
    std::string name_;
    std::function<void()> task_;
    std::function<void(const char*)> textTask_;
};
