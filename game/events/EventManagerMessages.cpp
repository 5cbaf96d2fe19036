/*
 * Handles messages and friend requests through the shared Player. A message starts from the stored
 * standard template, is written to an encrypted local file named after sender and minute, and is
 * then uploaded to the recipient's message folder. Accepted invitations are picked from the
 * pending pool, validated, and announced in a popup.
 */
#include "events/EventManager.h"

#include "base/GxSafeName.h"
#include "ext/GxForeach.h"
#include "platform/PlatformInterface.h"
#include "player/Player.h"
#include "social/SocialManager.h"
#include "storage/DiskDataManager.h"
#include "ui/EventPrompt.h"
#include "ui/GuiInfo.h"

// ---- Messages

void EventManager::checkMessageToOpen() {
    const Player& player = *Player::get();
    for (const RHDict event : GxForeach<GxDictionary>(allCustomEvent_)) {
        if (event.hasObject("forceOpenAtLaunch") && player.isTutorialFinished("carIsReadyToSale") &&
            !player.isRunningTutorial())
            callDisplayOnlineEventAtIndex(GxString::create(std::to_string(allCustomEvent_.count() - 1)));
    }
}

GxDictionary* EventManager::getStandardMessageWithBody(const std::string& text) const {
    const RHDict message = RHDict(customOfferData_).getDictionaryEx("standardMessage").copy();
    // The text goes into the second entry of the body.
    const RHDict zone = message.getArrayEx("body").getDictionaryAt(1);
    zone.removeKeys({"localizedText"}); // It would hide the text.
    zone.setString("text", text);
    return message;
}

void EventManager::postMessage(GxDictionary* message, const std::string& recipientId) {
    const SocialManager& social = *SocialManager::get();
    const std::string name =
        "messageFrom" + social.getPlayerID() + '_' + PlatformInterface::formatCurrentTime("yyyy-MM-dd-HH:mm");
    // Both strings become parts of a file name or upload path, so they are checked before anything
    // is written. A refused message is only logged.
    if (!gxIsPlainName(name) || !gxIsPlainName(recipientId))
        return gxLogError("No message can go from '%s' to '%s'", social.getPlayerID().c_str(), recipientId.c_str());
    const RHDict wrapper = RHDict::create();
    wrapper.setDictionary(name, message);
    const std::string file = name + ".plist";
    const std::string path = DiskDataManager::getEncryptedDocumentPath(file);
    DiskDataManager::get()->serializeToEncryptedXML(wrapper.data(), path);
    // The upload takes the file from disk, so the write has to be finished first.
    DiskDataManager::waitForWrites();
    Player::get()->uploadOnS3FilePath(path, social.getBuildPrefix() + recipientId + "/message/" + file,
                                      /*eraseAfterUpload*/ true);
}

// ---- Friends

void EventManager::checkPendingInvitation() {
    if (!GuiInfo::isLesserOrEqualGuiLevel(0))
        return;
    for (const RHDict person : GxForeach<GxDictionary>(Player::get()->getPendingFriendPool())) {
        if (PlatformInterface::getCurrentTime() > person.getDouble("timeOfAcceptance")) {
            const std::string id = person.getString("uniqueID");
            Player::get()->validateFriend(id);
            // Leaving here limits each call to one friend and one popup; others that are due are
            // left for a later call.
            return makeAFriendAcceptedRequestEvent(id);
        }
    }
}

void EventManager::makeAFriendAcceptedRequestEvent(const std::string& friendId) {
    Player::get()->subBadgeCount();
    Player::get()->addPopupWindow(EventPrompt::createFriendAcceptedRequest(friendId), 0);
}

void EventManager::makeAFriendErrorRequestEvent(const std::string& text) {
    Player::get()->subBadgeCount();
    Player::get()->addPopupWindow(EventPrompt::createFriendErrorRequest(text), 0);
}

// Unlike the accepted and error answers, this one leaves the badge count as it is.
void EventManager::makeAFriendAlreadyAddedError(const std::string& friendId) {
    Player::get()->addPopupWindow(EventPrompt::createFriendAlreadyAdded(friendId), 0);
}
