#include "services/GameManager.h"

#include "S3/GxCloudFile.h"
#include "ext/RHDict.h"
#include "files/GxPropertyListSerialization.h"
#include "platform/PlatformInterface.h"
#include "player/CloudFolder.h"
#include "social/MessageReader.h"

void GameManager::fetchMessagesList(std::function<void(bool, GxArray*)> callback) {
    const std::string path = PlatformInterface::getDocumentPath(CloudFolder::kMessageListName);
    const std::string key = getBuildPrefix() + getCurrentUserId() + "/message/" + CloudFolder::kMessageListName;
    CloudFolder::file(key)->downloadFromCloud(path, [path, callback](GxCloudError* error) {
        if (!error)
            return callback(true, GxPropertyListSerialization::deserializeArrayFromXML(path));
        CloudFolder::logError("", error);
        callback(false, nullptr);
    });
}

void GameManager::openWriteMessageToUserId(const std::string& userId, const std::string& name) {
    const RHDict recipient = RHDict::create();
    recipient.setString("id", userId);
    recipient.setString("name", name);
    const RHDict message = RHDict::create();
    message.setDictionary("to", recipient);
    MessageReader::create(message, /*reading*/ false);
}
