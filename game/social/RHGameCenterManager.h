#pragma once

#include <functional>
#include <string>

/// The platform's game service: sign-in, achievements and leaderboards.
class RHGameCenterManager {
public:
    /// This platform needs none.
    static void setup() {}
    static void signInGameCenter(std::function<void()> done, bool flag);
    static void cleanupGameCenter(std::function<void()> done);
    static bool isGameCenterAvailable();
    static void postAchievement(const std::string& identifier, int percent);
    static bool showAchievements(const std::function<void()>& done);
    static bool showLeaderboard(const std::function<void()>& done);
    static void loadAchievements();
    static void reportScoreForCategory(long long score, const std::string& category);
};
