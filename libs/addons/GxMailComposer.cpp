#include "addons/GxMailComposer.h"

#include "addons/AddonJavaClass.h"
#include "base/GxString.h"

namespace {

constexpr AddonJavaClass kSender{"com/tulvex/revhavengearmill/EmailSender", "GxMailComposer"};

} // namespace

bool GxMailComposer::canSendMail() {
    return kSender.ask("canSendMail", "()Z");
}

void GxMailComposer::setSubject(const std::string& subject) {
    kSender.callWithText("setSubject", subject, "void GxMailComposer::setSubject(const std::string &subject)");
}

void GxMailComposer::setSubject(const GxString* subject) {
    setSubject(subject->getText());
}

void GxMailComposer::setMessageBody(const std::string& body, bool isHTML) {
    const JavaString string(body);
    if (kSender.wasMade(string, "void GxMailComposer::setMessageBody(const std::string &subject, bool isHTML)"))
        kSender.call("setMessageBody", "(Ljava/lang/String;Z)V", string.data(), isHTML);
}

void GxMailComposer::setMessageBody(const GxString* body, bool isHTML) {
    setMessageBody(body->getText(), isHTML);
}

void GxMailComposer::addRecipient(const std::string& address) {
    kSender.callWithText("addRecipient", address, "void GxMailComposer::addRecipient(const std::string &emailAddress)");
}

void GxMailComposer::addRecipient(const GxString* address) {
    addRecipient(address->getText());
}

void GxMailComposer::show() {
    kSender.call("show", "()V");
}
