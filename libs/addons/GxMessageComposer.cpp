#include "addons/GxMessageComposer.h"

#include "addons/AddonJavaClass.h"
#include "base/GxString.h"

namespace {

constexpr AddonJavaClass kSender{"com/tulvex/revhavengearmill/smsSender", "GxMessageComposer"};

} // namespace

bool GxMessageComposer::canSendText() {
    return kSender.ask("canSendText", "()Z");
}

void GxMessageComposer::setMessageBody(const std::string& body) {
    kSender.callWithText("setMessageBody", body, "void GxMessageComposer::setMessageBody(const std::string &subject)");
}

void GxMessageComposer::setMessageBody(const GxString* body) {
    setMessageBody(body->getText());
}

void GxMessageComposer::show() {
    kSender.call("show", "()V");
}
