#pragma once

#include "base/GxArray.h"
#include "base/GxDictionary.h"
#include "social/SocialInterface.h"

class GxString;

/// The player on the social network, and the requests that he and other players send each other (docs/online.md).
/// What talks to the network itself is in `FacebookManager`. Main thread only.
class SocialManager : public SocialInterface {
public:
    using IdCallback = std::function<void(const std::string& playerId)>;
    using InviteCallback = std::function<void(bool success, int count)>;

    static SocialManager* get();

    void saveData() override;
    void loadData() override;

    // ---- The network

    /// Signs in, unless there is a session, and fetches the profile. Before the backend's login only the player himself
    /// does it (`login`): it may need that account as a proof.
    virtual void connect(bool login, FlagCallback done = {}) = 0;
    /// Signs in, unless there is a session, and answers only the account's id. The game takes no notice until
    /// `connect`.
    virtual void signInToAskWho(IdCallback done) = 0;
    virtual std::string getAccessToken() const = 0;
    virtual std::string getSharedAppId() const = 0;
    virtual bool isSessionValid() const = 0;
    virtual void logOut() = 0;
    virtual void fetchAllAppRequest(float delay) = 0;
    virtual void getPermissions() = 0;
    virtual void checkAllFriendsThatHaveAppInstalled() = 0;
    virtual void fbDidLogout() = 0;
    virtual void checkInviteFriend(const std::string& result, const RHDict& dialog) = 0;
    virtual bool openUrlHook(const std::string& url) = 0;
    virtual bool openUrlHook(const std::string& url, const std::string& source) = 0;
    virtual void pause() = 0;
    virtual void resume() = 0;
    // Without a session these two only begin the sign-in, and never answer.
    virtual void shareLink(const std::string& link, const std::string& picture, const std::string& text,
                           FlagCallback done = {}) = 0;
    virtual void inviteFriends(InviteCallback done) = 0;

    std::string getBuildPrefix() const { return tags_.prefix; }
    std::string getBuildFriendType() const { return tags_.friendType; }
    std::string getBuildAnalyticsPostfix() const { return tags_.analytics; }
    std::string getBuildAnalyticsPostfixLower() const { return tags_.analyticsMixedCase; }

    // ---- The profile (SocialManager.cpp)

    // Both answer the player's id: empty without a session, and when the profile can't be had.
    void approveConnection(IdCallback callback);
    void updateUser(IdCallback callback);
    void ensureConnected();

    /// Empty until the profile has come.
    std::string getPlayerID() const { return playerId_; }
    void setPlayerID(std::string id) { playerId_ = std::move(id); }
    GxDictionary* getUserDict() const { return userDict_; }
    void setUserDict(GxDictionary* profile) { userDict_ = profile; }
    /// What other players read: the profile's name, or without a session the backend's nickname.
    std::string getSenderName() const;
    /// The reward for signing in was given.
    bool hasConnectedMoreThanOnce() const { return connectedMoreThanOnce_; }
    bool isLoggedAsRevhaven() const { return loggedAsRevhaven_; }
    void setLoggedAsRevhaven(bool logged) { loggedAsRevhaven_ = logged; }
    bool isTutorialWaitToConnect() const { return tutorialWaitsToConnect_; }
    void setTutorialWaitToConnect(bool waits) { tutorialWaitsToConnect_ = waits; }
    GxArray* getGrantedPermissions() const { return grantedPermissions_; }
    void setGrantedPermissions(GxArray* permissions) { grantedPermissions_ = permissions; }

    // ---- Friends. Those who play join the list of `GameManager`.

    GxArray* getAllFBFriends() const { return allFriends_; }
    /// May be null.
    GxArray* getPendingFriendPool() const { return pendingFriendPool_; }
    void setPendingFriendPool(GxArray* friends) { pendingFriendPool_ = friends; }
    int getFriendsInvited() const { return friendsInvited_; }
    void setFriendsInvited(int count) { friendsInvited_ = count; }
    bool getHasReceivedScores() const { return receivedScores_; }
    void setHasReceivedScores(bool received) { receivedScores_ = received; }
    /// The social network has named the player's friends.
    bool getHasReceivedFriendDic() const { return receivedFriendDic_; }
    void setHasReceivedFriendDic(bool received) { receivedFriendDic_ = received; }
    bool isUserPlaying(const std::string& id) const { return true; }
    GxSprite* getUserPicture(const std::string& socialId, const std::string& unused) override;
    bool isUserPictureLoaded(const std::string& socialId) const override;

    // ---- Requests that have come (SocialManagerInbox.cpp). Ids are time stamps: only the sender tells two apart.

    GxArray* getRequestPool() const { return requestPool_; }
    void setRequestPool(GxArray* requests) { requestPool_ = requests; }
    /// True when it is new, also when it is then refused or used up.
    bool addRequest(const RHDict& request);
    bool isRequestLegit(const RHDict& request) const;
    bool wasAlreadyErased(const std::string& id, const std::string& senderId) const;
    bool isDoubleRequestForType(int type, const std::string& senderId) const;
    /// Here and in the cloud. Without a sender, any will do.
    void eraseGameRequest(const std::string& id, const std::string& senderId = {});

    int getNumberOfAllNotification() const;
    int getNumberOfGiftNotification() const;
    int getNumberOfRaceNotification() const;
    int getNumberOfGrandPrixNotification() const;
    int getNumberOfMailNotification() const;
    int getNumberOfJobNotification() const;

    // ---- What they do (SocialManagerAccepting.cpp)

    /// The caller erases it.
    void acceptRequest(GxDictionary* request);

    // ---- What their cards show (SocialManagerTexts.cpp). The types are those of `RequestType`.

    /// With colour codes. What the sender wrote is escaped.
    GxString* getLocalizedStringForRequestDic(const RHDict& request);
    GxString* getLocalizedFirstButtonStringForRequestType(int type);
    /// Of the job that an offer or its answer is about.
    static std::string getJobTitle(const RHDict& payload);
    // Null for most types.
    GxString* getLocalizedSecondStringForRequestType(int type);
    GxSprite* getSecondButtonForRequestType(GxSprite* background, int type);

    // ---- Sending (SocialManagerSending.cpp)

    void sendRequestType(int type, const std::string& recipientId);
    /// Without recipients a race says whom it goes to. Gives the key of a race request that was sent.
    std::string sendRequestWithDic(GxDictionary* payload, GxArray* recipients);
    /// As JSON. The payload keeps the type.
    static GxString* convertDicToString(GxDictionary* payload, int type);
    void displayRequestSuccessWindow();

    // ---- Posts (SocialManagerPosts.cpp)

    GxSprite* getFacebookConnectButton();
    void postStartPlaying();
    void postShareReferalCode();
    void postOnFacebookWall(const std::string& text, const std::string& picture);
    void postLevelUp();
    void postNewCarDiscovered(int index);
    void postNewWorkerDiscovered(const RHDict& worker);
    /// `answered` is told whether it has been posted.
    void postFinancialResult(GxDictionary* report, std::function<void(bool)> answered = {});

protected:
    struct Tags {
        std::string friendType, prefix, analytics, analyticsMixedCase;
    };

    std::string getPictureName(const std::string& socialId) const { return socialId + tags_.prefix + "picture.png"; }

    Tags tags_;
    GxPointer<GxArray> allFriends_ = GxArray::create();

private:
    std::string getSaveFileName() const { return tags_.prefix + "SaveData.dat"; }
    void takeProfile(const RHDict& profile, const IdCallback& callback);
    void adoptProfilePicture();
    void erase(const RHDict& request);
    void rememberErasure(const std::string& name);
    /// False for a gift or referral that has to wait.
    bool takePlaceOfDay(const RHDict& request);
    /// True when that was all the request is for.
    static bool actOnArrival(const RHDict& payload);
    void postOnFeed(const std::string& picturePath, const std::string& message,
                    std::function<void(bool)> answered = {});

    std::string playerId_;
    GxPointer<GxDictionary> userDict_ = GxDictionary::create();
    GxPointer<GxArray> grantedPermissions_ = GxArray::create();
    int profileRetryCount_ = 0;
    bool connectedMoreThanOnce_ = false;
    bool loggedAsRevhaven_ = false;
    bool tutorialWaitsToConnect_ = false;

    GxPointer<GxArray> pendingFriendPool_;
    int friendsInvited_ = 0;
    bool receivedScores_ = false;
    bool receivedFriendDic_ = false;

    GxPointer<GxArray> requestPool_ = GxArray::create();
    /// When each was erased. They are saved with what they gave, since the cloud may not have heard of it.
    GxPointer<GxDictionary> erasedRequestIds_ = GxDictionary::create();
    /// When each gift and referral came for the first time.
    GxPointer<GxDictionary> giftDates_ = GxDictionary::create();
};
