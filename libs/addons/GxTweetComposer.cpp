#include "addons/GxTweetComposer.h"

#include "addons/AddonJavaClass.h"
#include "base/GxString.h"

namespace {

constexpr AddonJavaClass kSender{"com/tulvex/revhavengearmill/tweetSender", "GxTweetComposer"};

} // namespace

bool GxTweetComposer::canSendTweet() {
    return kSender.ask("canSendTweet", "()Z");
}

void GxTweetComposer::setText(const std::string& text) {
    kSender.callWithText("setText", text, "void GxTweetComposer::setText(const std::string &text)");
}

void GxTweetComposer::setText(const GxString* text) {
    setText(text->getText());
}

bool GxTweetComposer::setImage(const std::string& path) {
    const JavaString string(path);
    return kSender.wasMade(string, "bool GxTweetComposer::setImage(const std::string &path)") &&
           kSender.ask("setImage", "(Ljava/lang/String;)Z", string.data());
}

void GxTweetComposer::show() {
    kSender.call("show", "()V");
}
