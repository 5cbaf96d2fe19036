#pragma once

#include <string>

class GxDictionary;
class RHDict;
namespace tulvex {
class QVTransaction;
}

enum class EventCategory { Navigation, Game, Social };

/// An analytics service as GameManager sees it.
class IAnalyticsService {
public:
    virtual ~IAnalyticsService() = default;

    virtual void logNavigationEvent(const std::string& name) = 0;
    /// The properties may be null.
    virtual void logGameEvent(const std::string& name, GxDictionary* properties) = 0;
    virtual void logSocialEvent(const std::string& name, const std::string& detail) = 0;
    virtual void logPurchase(const std::string& productId, double price, tulvex::QVTransaction* transaction) = 0;
    virtual void endSession() = 0;
    virtual void startSession() = 0;
};

/// What each service does with an event.
class IReportAnalyticsService {
public:
    virtual ~IReportAnalyticsService() = default;

    virtual void reportNavigationEvent(const std::string& name) = 0;
    /// Neither dictionary is null.
    virtual void reportGameEvent(const std::string& name, GxDictionary* properties, GxDictionary* playerState) = 0;
    virtual void reportSocialEvent(const std::string& name, const std::string& detail) = 0;
    virtual void reportPurchase(const std::string& productId, double price, tulvex::QVTransaction* transaction) = 0;
};

/// Turns the game's calls into reports. The services all treat the three kinds of event alike, in `reportEvent`.
class AnalyticsService : public virtual IAnalyticsService, public virtual IReportAnalyticsService {
public:
    void logNavigationEvent(const std::string& name) override;
    void logGameEvent(const std::string& name, GxDictionary* properties) override;
    void logSocialEvent(const std::string& name, const std::string& detail) override;
    /// Also notes the time of payment in the player's record.
    void logPurchase(const std::string& productId, double price, tulvex::QVTransaction* transaction) override;
    /// Social events don't come this way, and are dropped.
    void logEvent(const std::string& name, const RHDict& properties, EventCategory category);

    void reportNavigationEvent(const std::string& name) override;
    void reportGameEvent(const std::string& name, GxDictionary* properties, GxDictionary* playerState) override;
    void reportSocialEvent(const std::string& name, const std::string& detail) override;
    /// The category is "navigation", "game" or "social".
    void reportEvent(const std::string& category, const std::string& name);
    virtual void reportEvent(const std::string& category, const std::string& name, GxDictionary* properties) = 0;

protected:
    /// Calls "reportEvent" of a Java class with "category_name" and the properties as JSON.
    static void sendEvent(const char* javaClass, const std::string& category, const std::string& name,
                          const GxDictionary* properties);
    static void logPurchaseReport(const std::string& productId, double price);
};
