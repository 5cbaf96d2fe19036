#pragma once

#include "storage/ManagerInterface.h"

#include <functional>
#include <string>

class GxSprite;
class RHDict;

/// A service through which players see and reach each other: the social network, or the makers' backend.
class SocialInterface : public ManagerInterface {
public:
    using FlagCallback = std::function<void(bool success)>;
    using PictureCallback = std::function<void(bool success, const std::string& path)>;

    /// Null until it is loaded.
    virtual GxSprite* getUserPicture(const std::string& userId, const std::string& unused) = 0;
    virtual bool isUserPictureLoaded(const std::string& userId) const = 0;
    virtual void preloadUserImage(const std::string& userId, const std::string& fileName,
                                  PictureCallback callback = {}) = 0;
    /// Without a sender it is the player's. Gives the cloud key of the request's file, if it has one.
    virtual std::string sendRequest(const std::string& graphPath, const RHDict& request, const std::string& senderId,
                                    const std::string& campaignId) = 0;

protected:
    static constexpr const char* kRequestPath = "apprequests";
};
