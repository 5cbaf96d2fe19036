#pragma once

#include "platform/AnalyticsService.h"

#include <map>

/// The attribution service: it hears of purchases and a few milestones, and knows which ad brought the player.
/// Its event tokens are the settings `adjust_token_end_tutorial`, `adjust_token_purchase` and
/// `adjust_token_campaign_started`.
class AdjustAnalytics : public AnalyticsService {
public:
    static AdjustAnalytics* get();
    void init();

    void startSession() override {}
    void endSession() override {}
    using AnalyticsService::reportEvent;
    void reportEvent(const std::string& category, const std::string& name, GxDictionary* properties) override;
    void reportPurchase(const std::string& productId, double price, tulvex::QVTransaction* transaction) override;

    /// The answer comes on a later frame, as a call of `saveAttributionData`.
    void retreiveAttributionData();
    void saveAttributionData(const std::string& network, const std::string& adGroup, const std::string& campaign,
                             const std::string& creative);

private:
    AdjustAnalytics() { init(); }

    std::map<std::string, std::string> tokensByEvent_;
};
