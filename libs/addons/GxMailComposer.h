#pragma once

#include <memory>
#include <string>

class GxString;

/// A mail that the player sends with the device's own program. Java keeps its parts until `show`.
class GxMailComposer {
public:
    static std::unique_ptr<GxMailComposer> create() { return std::make_unique<GxMailComposer>(); }

    static bool canSendMail();
    void setSubject(const std::string& subject);
    void setSubject(const GxString* subject);
    void setMessageBody(const std::string& body, bool isHTML);
    void setMessageBody(const GxString* body, bool isHTML);
    void addRecipient(const std::string& address);
    void addRecipient(const GxString* address);
    void show();
};
