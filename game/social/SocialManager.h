#pragma once

#include <string>

/// The player's social network: identity, friends and their requests.
class SocialManager {
public:
    static SocialManager* get();

    std::string getPlayerID() const;
    int getFriendsInvited() const;
    int getNumberOfAllNotification() const;
    int getNumberOfGrandPrixNotification() const;
};
