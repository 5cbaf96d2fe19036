/*
 * Forwards a short list of events, and purchases, to a Java class as tokens read from the
 * settings. Building the instance fills the token map and then starts the Java side; later reports
 * look their token up in that map and send nothing when it is missing. Attribution data takes the
 * other direction: it is asked for here and ends up in the player's record.
 */
#include "platform/AdjustAnalytics.h"

#include "Jni/JavaObject.h"
#include "Jni/JavaString.h"
#include "base/GxSettings.h"
#include "player/Player.h"

namespace {

constexpr const char* kJavaClass = "com/tulvex/revhavengearmill/jniAdjust";
constexpr const char* kPurchaseEvent = "Purchase";

constexpr std::pair<const char*, const char*> kTokenSettings[] = {
    {"endTutorial", "adjust_token_end_tutorial"},
    {kPurchaseEvent, "adjust_token_purchase"},
    {"CAMPAIGNSTARTED", "adjust_token_campaign_started"},
};

} // namespace

// The constructor runs init() while this static is still being initialized, so nothing that init()
// calls may call get() again.
AdjustAnalytics* AdjustAnalytics::get() {
    static auto* instance = new AdjustAnalytics();
    return instance;
}

void AdjustAnalytics::init() {
    gxLog("AdjustAnalytics : initialization Adjust");
    // An event whose setting is empty gets no entry, which is how the report methods know to skip
    // it.
    for (const auto& [event, setting] : kTokenSettings) {
        if (const std::string token = GxSettings::get(setting); !token.empty())
            tokensByEvent_[event] = token;
    }
    JavaObject::CallStaticMethod(kJavaClass, "init", "()V");
}

// The category plays no part: an event named "endTutorial" is sent whether it comes as "game" or
// "social". Properties are not sent either.
void AdjustAnalytics::reportEvent(const std::string&, const std::string& name, GxDictionary*) {
    const auto token = tokensByEvent_.find(name);
    if (token == tokensByEvent_.end())
        return;
    gxLog("AdjustAnalytics : report %s", name.c_str());
    JavaObject::CallStaticMethod(kJavaClass, "reportEvent", "(Ljava/lang/String;)V", JavaString(token->second).data());
}

void AdjustAnalytics::reportPurchase(const std::string& productId, double price, tulvex::QVTransaction*) {
    logPurchaseReport(productId, price);
    // Looked up with find, since operator[] would insert an empty token for a missing event.
    const auto token = tokensByEvent_.find(kPurchaseEvent);
    if (token == tokensByEvent_.end())
        return;
    JavaObject::CallStaticMethod(kJavaClass, "reportPurchase", "(Ljava/lang/String;D)V",
                                 JavaString(token->second).data(), price);
}

void AdjustAnalytics::retreiveAttributionData() {
    JavaObject::CallStaticMethod(kJavaClass, "retreiveAttributions", "()V");
}

void AdjustAnalytics::saveAttributionData(const std::string& network, const std::string& adGroup,
                                          const std::string& campaign, const std::string& creative) {
    Player* player = Player::get();
    player->setAcquisitionNetwork(network);
    player->setAcquisitionAdGroup(adGroup);
    player->setAcquisitionCampaign(campaign);
    player->setAcquisitionCreative(creative);
}
