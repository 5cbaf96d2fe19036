#pragma once

#include "storage/ManagerInterface.h"

#include <functional>
#include <string>

class GxDictionary;
class GxArray;
class GxSprite;
class GxString;
class RHDict;

/// The player's social network: identity, friends and their requests.
class SocialManager : public ManagerInterface {
public:
    static SocialManager* get();

    void saveData() override;
    void loadData() override;

    /// Empty until the first login.
    std::string getPlayerID() const { return playerId_; }
    void setPlayerID(std::string id) { playerId_ = std::move(id); }
    int getFriendsInvited() const;
    int getNumberOfAllNotification() const;
    int getNumberOfGrandPrixNotification() const;
    bool isSessionValid() const;
    std::string getBuildPrefix() const { return "FB"; }
    void setFriendsInvited(int count);
    GxArray* getRequestPool() const;

    // This platform's client has nothing to do when the application leaves the screen and returns.
    void pause() {}
    void resume() {}
    void fetchAllAppRequest(float delay) {}
    void connect(bool login, std::function<void(bool)> done = {});
    void logOut();
    GxDictionary* getUserDict() const;
    GxArray* getAllFBFriends() const;
    GxArray* getPendingFriendPool() const;
    bool addRequest(GxDictionary* request);
    void sendRequestType(int type, const std::string& recipientId);
    /// Without recipients the request's type says whom it goes to. Gives the key of a race request that was sent.
    std::string sendRequestWithDic(GxDictionary* payload, GxArray* recipients);
    std::string getBuildFriendType() const { return "facebook"; }
    void eraseGameRequest(const std::string& id);
    void acceptRequest(GxDictionary* request);
    int getNumberOfGiftNotification() const;
    int getNumberOfRaceNotification() const;
    int getNumberOfMailNotification() const;
    int getNumberOfJobNotification() const;

    // What a request's card shows. The types are those of `RequestType`.
    GxString* getLocalizedStringForRequestDic(const RHDict& request);
    GxString* getLocalizedFirstButtonStringForRequestType(int type);
    GxString* getLocalizedSecondStringForRequestType(int type);
    GxSprite* getSecondButtonForRequestType(GxSprite* background, int type);

    // Posts
    GxSprite* getFacebookConnectButton();
    void postShareReferalCode();
    void postOnFacebookWall(const std::string& text, const std::string& picture);
    void postLevelUp();
    void postFinancialResult(GxDictionary* report);
    void postNewWorkerDiscovered(const RHDict& worker);

private:
    std::string playerId_;
};
