/*
 * Marks a sign-in begun without a valid session in the saved settings, so that endLeftover can
 * still log it out after a kill.
 */
#include "services/TrialSignIn.h"

#include "files/GxUserSettings.h"
#include "social/SocialManager.h"

namespace {

constexpr const char* kSetting = "trialSignIn";

void remember(const char* value) {
    GxUserSettings::get()->setStringForKey(kSetting, value);
    GxUserSettings::get()->flush();
}

} // namespace

// A session valid beforehand isn't the trial's: it is neither marked nor logged out.
TrialSignIn::TrialSignIn() : isOpen_(!SocialManager::get()->isSessionValid()) {
    if (isOpen_)
        remember("1");
}

TrialSignIn::~TrialSignIn() {
    if (isOpen_)
        endLeftover();
}

void TrialSignIn::keep() {
    if (std::exchange(isOpen_, false))
        remember("");
}

void TrialSignIn::endLeftover() {
    if (GxUserSettings::get()->getStringForKey(kSetting).empty())
        return;
    SocialManager::get()->logOut();
    remember("");
}
