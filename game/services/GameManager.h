#pragma once

#include "storage/ManagerInterface.h"

#include <string>

class GxArray;
class GxDictionary;

/// The game's side of the online backend: the user, friends, leaderboards and referrals.
class GameManager : public ManagerInterface {
public:
    static GameManager* get();

    void saveData() override;
    void loadData() override;

    std::string getCurrentUserId() const;
    bool isCurrentUserValid() const;
    std::string getReferalCodeString() const;
    double getScoreForWeeklyLeaderboard(const std::string& boardId);
    GxArray* getAllGamePlayingFriends() const;
    bool isLogin() const;
    bool hasEnableReferalCode() const;
    double getOnlineTime() const;
    std::string getBuildPrefix() const { return "MB"; }
    std::string getSavePrefix() const { return "QV"; }
    void logGameEvent(const std::string& name, GxDictionary* properties = nullptr);
};
