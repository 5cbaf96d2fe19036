#pragma once

#include <functional>
#include <map>
#include <set>
#include <string>

/// Knows how to tell that an achievement is earned, and which ones the game service has been told of.
class AchievementChecker {
public:
    /// Is given the achievement's identifier.
    using Predicate = std::function<bool(const std::string&)>;
    using Predicates = std::map<std::string, Predicate>;

    /// One that is posted already isn't registered.
    void registerSaveDataAchievement(const std::string& identifier, Predicate predicate);
    void removeSaveDataAchievement(const std::string& identifier) { predicates_.erase(identifier); }
    bool hasAchievementCallbackRegistered(const std::string& identifier) const { return predicates_.count(identifier); }
    bool checkAchievementCompleted(const std::string& identifier) const;
    Predicates::const_iterator saveDataAchievementBegin() const { return predicates_.begin(); }
    Predicates::const_iterator saveDataAchievementEnd() const { return predicates_.end(); }

    /// Writes its own file, outside the player's save pass.
    void savePostedAchievement(const std::string& identifier);
    void loadCompletedAchievements();

private:
    Predicates predicates_;
    std::set<std::string> posted_;
};
