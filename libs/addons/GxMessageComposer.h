#pragma once

#include <memory>
#include <string>

class GxString;

/// A text message that the player sends with the device's own program. Java keeps its text until `show`.
class GxMessageComposer {
public:
    static std::unique_ptr<GxMessageComposer> create() { return std::make_unique<GxMessageComposer>(); }

    static bool canSendText();
    void setMessageBody(const std::string& body);
    void setMessageBody(const GxString* body);
    void show();
};
