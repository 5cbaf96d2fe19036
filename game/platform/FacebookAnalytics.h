/*
 * Declares an analytics service without state of its own; the using line keeps the inherited
 * two-argument reportEvent() visible, which the override would otherwise hide.
 */
#pragma once

#include "platform/AnalyticsService.h"

/// The social network's analytics. Every call goes straight to Java.
class FacebookAnalytics : public AnalyticsService {
public:
    static FacebookAnalytics* get();
    void init() {}

    void startSession() override;
    void endSession() override;
    using AnalyticsService::reportEvent;
    void reportEvent(const std::string& category, const std::string& name, GxDictionary* properties) override;
    void reportPurchase(const std::string& productId, double price, tulvex::QVTransaction* transaction) override;
};
