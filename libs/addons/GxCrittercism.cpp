#include "addons/GxCrittercism.h"

#include "addons/AddonJavaClass.h"
#include "base/GxString.h"

namespace {

constexpr AddonJavaClass kReporter{"com/tulvex/revhavengearmill/jniCrittercism", "GxCrittercism"};

} // namespace

void GxCrittercism::init(const std::string& appId, const std::string&, const std::string&) {
    kReporter.callWithText(
        "initCrittercism", appId,
        "void GxCrittercism::init(const std::string & appId, const std::string & key, const std::string & secret)");
}

void GxCrittercism::leaveBreadcrumb(const std::string& breadcrumb) {
    kReporter.callWithText("leaveBreadcrumb", breadcrumb,
                           "void GxCrittercism::leaveBreadcrumb(const std::string &breadcrumb)");
}

void GxCrittercism::setUsername(const std::string& username) {
    kReporter.callWithText("setUsername", username, "void GxCrittercism::setUsername(const std::string &username)");
}

void GxCrittercism::setUsername(const GxString* username) {
    setUsername(username->getText());
}
