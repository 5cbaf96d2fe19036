/*
 * Carries a changed nickname or picture to the backend and the cloud. Both senders also answer
 * true when nothing is left to send, so that a pointless change isn't tried for ever.
 */
#include "services/PublicProfile.h"

#include "S3/GxCloudFile.h"
#include "base/GxNotificationCenter.h"
#include "ext/RHDict.h"
#include "online/GameTypes.h"
#include "platform/PlatformInterface.h"
#include "player/CloudFolder.h"
#include "services/GameManager.h"

void PublicProfile::sendName(const RHDict& change, Done done) {
    game::User* user = GameManager::get()->getCurrentUser();
    // Without a user the change's owner can't be compared, so it stays unconfirmed.
    if (!user)
        return done(false);
    if (user->uid() != change.getString("user"))
        return done(true); // He plays with another account now.
    user->setNickname(change.getString("name"));
    user->updateUser([done](bool success, game::Error*) { done(success); });
    // Posted whether or not the update succeeds; only `done` hears the result.
    GxNotificationCenter::get()->postNotification("Event.ChangeUserName");
}

void PublicProfile::sendPicture(const RHDict& change, Done done) {
    if (!PlatformInterface::fileExists(PlatformInterface::getDocumentPath(CloudFolder::kPictureName)))
        return done(true);
    CloudFolder::file(change.getString("folder") + CloudFolder::kPictureName)
        ->uploadToCloud(CloudFolder::kPictureName, [done](GxCloudError* error) {
            if (error)
                CloudFolder::logError("upload to cloud - ", error);
            done(!error);
        });
}
