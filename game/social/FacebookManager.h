#pragma once

#include "social/SocialManager.h"

/// The social network's client. The session lives in Java, whose answers come on a later frame.
/// Setting: `facebook_graph_server`, where the pictures are.
class FacebookManager : public SocialManager {
public:
    static FacebookManager* get();
    FacebookManager();

    // The session
    void connect(bool login, FlagCallback done = {}) override;
    bool isSessionValid() const override;
    void signInToAskWho(IdCallback done) override;
    std::string getAccessToken() const override;
    std::string getSharedAppId() const override;
    void getPermissions() override;
    void checkWritePermissions(FlagCallback done);
    void logOut() override;
    void fbDidLogout() override;

    // Friends. A backend id stands for its owner's social id, when he is a friend.
    void checkAllFriendsThatHaveAppInstalled() override;
    std::string userIdToFBID(const std::string& userId) const;
    GxSprite* getUserPicture(const std::string& userId, const std::string& unused) override;
    bool isUserPictureLoaded(const std::string& userId) const override;
    /// No answer comes when the file is there already.
    void preloadUserImage(const std::string& userId, const std::string& fileName, PictureCallback done = {}) override;

    // The network's dialogs
    void shareLink(const std::string& link, const std::string& picture, const std::string& text,
                   FlagCallback done = {}) override;
    void inviteFriends(InviteCallback done) override;
    std::string sendRequest(const std::string& graphPath, const RHDict& request, const std::string& unusedSender,
                            const std::string& unusedCampaign) override;
    void checkInviteFriend(const std::string& result, const RHDict& dialog) override;

    // This platform has none of these.
    void fetchAllAppRequest(float) override {}
    bool openUrlHook(const std::string&) override { return false; }
    bool openUrlHook(const std::string&, const std::string&) override { return false; }
    void pause() override {}
    void resume() override {}

private:
    /// Without a session it begins the sign-in instead.
    void whenPermissionsAreAsked(std::function<void()> step);
};
