#pragma once

#include "base/GxArray.h"
#include "storage/ManagerInterface.h"

#include <functional>
#include <string>

class GxDictionary;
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
    /// Null until the first request.
    GxArray* getRequestPool() const { return requestPool_; }
    void setRequestPool(GxArray* requests) { requestPool_ = requests; }
    /// The social network has named the player's friends.
    bool getHasReceivedFriendDic() const;
    void inviteFriends(std::function<void(bool success, int count)> done);
    void preloadUserImage(const std::string& socialId, const std::string& fileName,
                          std::function<void(bool success, const std::string&)> done = {});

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
    /// Ids are time stamps, so only the sender tells two requests apart. Without one, any sender will do.
    void eraseGameRequest(const std::string& id, const std::string& senderId = {});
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
    void postNewCarDiscovered(int carIndex);
    void postNewWorkerDiscovered(const RHDict& worker);

private:
    std::string playerId_;
    GxPointer<GxArray> requestPool_;
};
