/*
 * Collects a snapshot of the player as flat pairs of key and value. Player::getUserProperties
 * fills one new dictionary from the player's own fields and from the managers for login, social
 * account, events and platform, then hands that same dictionary to addCampaignProgress for the
 * campaign entries. The values are those of the moment of the call and don't follow later changes.
 */
#include "player/Player.h"

#include "base/GxNumbers.h"
#include "base/GxText.h"
#include "base/GxTime.h"
#include "campaigns/CampaignManager.h"
#include "events/EventManager.h"
#include "ext/RHDict.h"
#include "platform/PlatformInterface.h"
#include "player/SpendingTier.h"
#include "services/GameManager.h"
#include "social/SocialManager.h"

namespace {

void addCampaignProgress(const RHDict& properties) {
    const CampaignManager* campaigns = CampaignManager::get();
    std::string id = campaigns->getCurrentCampaignId();
    std::string stage = gxFormat("stage%i", campaigns->getCurrentStage());
    // Without a campaign, both entries say "noCampaign", whatever stage was formatted above. With
    // one, stage 3 is sent as "stage3" until the final goal is achieved.
    if (id.empty())
        id = stage = "noCampaign";
    else if (campaigns->isFinalGoalAchieved())
        stage = "campaignCompleted";
    properties.setString("currentCampaignId", id);
    properties.setString("currentStage", stage);
}

} // namespace

GxDictionary* Player::getUserProperties() const {
    const GameManager* backend = GameManager::get();
    const RHDict properties = RHDict::create();
    properties.setString("userId", backend->getCurrentUserId());
    properties.setInt("userLevel", generalPlayerLevel_);
    properties.setString("FBConnection", shallConnectToSocialPlatform() ? "Connected to FB" : "Not connected to FB");
    properties.setString("FBID", SocialManager::get()->getPlayerID());
    properties.setString("Server connection", backend->isLogin() ? "Connected" : "Not connected");
    // Group and value both come from dollarSpent_, so they can't contradict each other.
    properties.setString("payingGroup", spendingTierOf(dollarSpent_).group);
    properties.setInt("payingValue", dollarSpent_);
    properties.setInt("playTime", EventManager::get()->getFullTimeSpent());
    properties.setString("AdvertisingID", PlatformInterface::getAdvertisingID());
    properties.setString("Sandbox", isSandbox() ? "Sandbox" : "Real");
    properties.setInt("Cheating index", getCheatingIndex());
    properties.setInt("numberOfPlayDays", numberOfPlayDays_);
    // Elapsed time, not calendar dates as in PlayerClock::getDaysAway: two hours across midnight
    // are about 0.08 of a day here, but one day there.
    properties.setInt("daysSinceStarted",
                      gxSaturatedInt((PlatformInterface::getCurrentTime() - firstTimeOfPlay_) / kSecondsPerDay));
    properties.setString(backend->getStoreKey(), backend->getStoreId());
    properties.setInt("randomGroup", randomGroup_);
    properties.setInt("Cash", generalCashValue_);
    properties.setString("FilesHacked", fileHackDetected_ ? "True" : "False");
    properties.setString("Campaign", acquisitionCampaign_);
    properties.setString("Network", acquisitionNetwork_);
    properties.setString("AdGroup", acquisitionAdGroup_);
    properties.setString("Creative", acquisitionCreative_);
    addCampaignProgress(properties);
    return properties;
}
