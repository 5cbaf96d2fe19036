#pragma once

#include <functional>
#include <string>

class RHDict;

/// The platform's game service: sign-in, achievements and leaderboards. On a device without it nothing happens.
class RHGameCenterManager {
public:
    /// May be empty.
    using Callback = std::function<void()>;

    /// This platform needs none.
    static void setup() {}
    static bool IsGPGAvailable();

    static bool isGPSignedIn();
    static bool isGameCenterAvailable() { return isGPSignedIn(); }
    static bool isLocalPlayerAuthenticated() { return isGPSignedIn(); }
    static void GPSignIn(Callback done, bool askedByPlayer);
    static void signInGameCenter(Callback done, bool askedByPlayer) { GPSignIn(std::move(done), askedByPlayer); }
    /// Signs out.
    static void cleanupGameCenter(Callback done);

    // The service's own screens. They don't tell when they close.
    static bool showLeaderboard(const std::string& category, const Callback& unused);
    static bool showLeaderboard(const Callback& unused) { return showLeaderboard("", unused); }
    static bool showAchievements(const Callback& unused);

    static void reportScoreForCategory(long long score, const std::string& category);
    static void postAchievement(const std::string& identifier, double unusedPercent);
    /// Posts what the game has earned and the service doesn't know.
    static void loadAchievements();
    /// The service's answer: for each achievement, whether it is unlocked.
    using AchievementsCallback = std::function<void(const RHDict&)>;
};
