#pragma once

#include "platform/AnalyticsService.h"

/// The product analytics service: it hears of everything, each time with the player's current properties.
/// Its key is the setting `amplitude_api_key`.
class AmplitudeAnalytics : public AnalyticsService {
public:
    static AmplitudeAnalytics* get();
    void init();

    /// Declines until start-up is complete; the next event then tries again.
    void startSession() override;
    void endSession() override;
    using AnalyticsService::reportEvent;
    void reportEvent(const std::string& category, const std::string& name, GxDictionary* properties) override;
    void reportPurchase(const std::string& productId, double price, tulvex::QVTransaction* transaction) override;
    void updateUserProperties();

private:
    AmplitudeAnalytics() = default;
    void prepareReport();

    bool sessionStarted_ = false;
};
