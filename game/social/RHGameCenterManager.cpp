/*
 * Passes the game's wishes for sign-in, leaderboards and achievements to static methods of a Java
 * class. `begin` stands before these calls, so without Google Play Games Services they end in a
 * log line. A C++ callback travels to Java as a number from `JavaHandles`. `loadAchievements`
 * sends `reconcile` that way; given the answer, it posts through `postAchievement` what
 * `AchievementChecker` finds earned.
 */
#include "social/RHGameCenterManager.h"

#include "Jni/JavaHandles.h"
#include "Jni/JavaObject.h"
#include "Jni/JavaString.h"
#include "base/GxLog.h"
#include "ext/RHDict.h"
#include "quests/AchievementChecker.h"
#include "services/GameManager.h"

namespace {

constexpr const char* kJavaClass = "com/tulvex/revhavengearmill/RHGameCenterManager";
constexpr double kComplete = 100;

/// Logs the operation, or why there is none.
bool begin(const char* operation) {
    if (!RHGameCenterManager::IsGPGAvailable()) {
        gxLog("Google Play Games Services are not active.");
        return false;
    }
    gxLog("gpg: %s", operation);
    return true;
}

// An empty callback isn't registered and goes to Java as 0.
jlong awaiting(RHGameCenterManager::Callback done) {
    return done ? JavaHandles::add(std::move(done)) : 0;
}

// Say the answer is a unlocked, b locked, and the checker watches a, b and c. The first loop posts
// b if earned and drops both a and b; the second then meets just c, which the service didn't name.
void reconcile(const RHDict& known) {
    AchievementChecker* checker = GameManager::get()->getAchievementsChecker();
    const auto postIfEarned = [checker](const std::string& identifier) {
        if (checker->checkAchievementCompleted(identifier))
            RHGameCenterManager::postAchievement(identifier, kComplete);
    };
    for (const std::string& identifier : known.getAllKeys()) {
        const bool isUnlocked = known.getBool(identifier);
        gxLog("===> achievement id %s, unlocked %s", identifier.c_str(), isUnlocked ? "true" : "false");
        if (!isUnlocked)
            postIfEarned(identifier);
        checker->removeSaveDataAchievement(identifier);
    }
    // A copy, because posting can call `savePostedAchievement` on the same checker while the loop
    // runs.
    const AchievementChecker::Predicates watched(checker->saveDataAchievementBegin(),
                                                 checker->saveDataAchievementEnd());
    for (const auto& [identifier, predicate] : watched)
        postIfEarned(identifier);
}

} // namespace

bool RHGameCenterManager::IsGPGAvailable() {
    gxLog("gpg: isGPGSupported");
    // Java is asked once; the static keeps its answer for the life of the process.
    static const bool isSupported = JavaObject::CallStaticBooleanMethod(kJavaClass, "isGPGSupported", "()Z");
    return isSupported;
}

bool RHGameCenterManager::isGPSignedIn() {
    if (!begin("isConnected"))
        return false;
    const bool isSignedIn = JavaObject::CallStaticBooleanMethod(kJavaClass, "isSignedIn", "()Z");
    gxLog("gpg: isConnected %s", isSignedIn ? "true" : "false");
    return isSignedIn;
}

void RHGameCenterManager::GPSignIn(Callback done, bool askedByPlayer) {
    if (begin("signInGameCenter"))
        JavaObject::CallStaticMethod(kJavaClass, "signIn", "(JZ)V", awaiting(std::move(done)), askedByPlayer);
}

void RHGameCenterManager::cleanupGameCenter(Callback done) {
    if (begin("cleanupGameCenter"))
        JavaObject::CallStaticMethod(kJavaClass, "signOut", "(J)V", awaiting(std::move(done)));
}

// The result is fixed and doesn't tell whether the screen opened.
bool RHGameCenterManager::showLeaderboard(const std::string& category, const Callback&) {
    if (begin("showLeaderboard"))
        JavaObject::CallStaticMethod(kJavaClass, "showLeaderboard", "(Ljava/lang/String;)V",
                                     JavaString(category).data());
    return false;
}

bool RHGameCenterManager::showAchievements(const Callback&) {
    if (begin("showAchievements"))
        JavaObject::CallStaticMethod(kJavaClass, "showAchievements", "()V");
    return true;
}

void RHGameCenterManager::reportScoreForCategory(long long score, const std::string& category) {
    // Java takes an `I` here, so the score must fit into 32 bits.
    if (begin("reportScoreForCategory"))
        JavaObject::CallStaticMethod(kJavaClass, "submitScore", "(Ljava/lang/String;I)V", JavaString(category).data(),
                                     static_cast<jint>(score));
}

void RHGameCenterManager::postAchievement(const std::string& identifier, double) {
    if (begin("postAchievement"))
        JavaObject::CallStaticMethod(kJavaClass, "postAchievement", "(Ljava/lang/String;)V",
                                     JavaString(identifier).data());
    // Noted as posted only while signed in; without that the checker isn't told.
    if (isLocalPlayerAuthenticated())
        GameManager::get()->getAchievementsChecker()->savePostedAchievement(identifier);
}

void RHGameCenterManager::loadAchievements() {
    // The handle must hold an `AchievementsCallback`, not a plain `Callback`, since the answer
    // brings a dictionary.
    if (begin("loadAchievements"))
        JavaObject::CallStaticMethod(kJavaClass, "loadAchievements", "(J)V",
                                     jlong{JavaHandles::add(AchievementsCallback(reconcile))});
}
