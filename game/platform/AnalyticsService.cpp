/*
 * Turns the game's log calls into report calls and brings the three kinds of event together in
 * reportEvent(), which each service implements. Navigation and game events pass through
 * logEvent(), while social events and purchases go directly to their report methods. Missing
 * dictionaries are replaced by empty ones on the way, so services needn't check for null. Two
 * static helpers serve the subclasses for sending JSON and logging purchases.
 */
#include "platform/AnalyticsService.h"

#include "Jni/JavaConverter.h"
#include "Jni/JavaObject.h"
#include "Jni/JavaString.h"
#include "ext/RHDict.h"
#include "platform/PlatformInterface.h"
#include "player/Player.h"

void AnalyticsService::logNavigationEvent(const std::string& name) {
    logEvent(name, RHDict(), EventCategory::Navigation);
}

void AnalyticsService::logGameEvent(const std::string& name, GxDictionary* properties) {
    logEvent(name, properties, EventCategory::Game);
}

void AnalyticsService::logSocialEvent(const std::string& name, const std::string& detail) {
    reportSocialEvent(name, detail);
}

// The payment time is stored after the report, so while the service is reporting, the player's
// record still holds the previous one.
void AnalyticsService::logPurchase(const std::string& productId, double price, tulvex::QVTransaction* transaction) {
    reportPurchase(productId, price, transaction);
    Player::get()->setLastTimeOfPay(PlatformInterface::getCurrentTime());
}

void AnalyticsService::logEvent(const std::string& name, const RHDict& properties, EventCategory category) {
    if (category == EventCategory::Navigation) {
        reportNavigationEvent(name);
    } else if (category == EventCategory::Game) {
        // The player's state is passed as a separate argument; the default reportGameEvent()
        // ignores it, and a service that wants it must override that method.
        GxDictionary* state = Player::get()->getPlayerStateDic();
        reportGameEvent(name, properties.isNull() ? RHDict::create() : properties.data(),
                        state ? state : RHDict::create());
        gxLog("LOGGING GAME EVENT END");
    }
}

void AnalyticsService::reportNavigationEvent(const std::string& name) {
    reportEvent("navigation", name);
}

void AnalyticsService::reportGameEvent(const std::string& name, GxDictionary* properties, GxDictionary*) {
    reportEvent("game", name, properties);
}

// The detail is dropped here; a service that needs it must override this method.
void AnalyticsService::reportSocialEvent(const std::string& name, const std::string&) {
    reportEvent("social", name);
}

void AnalyticsService::reportEvent(const std::string& category, const std::string& name) {
    reportEvent(category, name, RHDict::create());
}

void AnalyticsService::sendEvent(const char* javaClass, const std::string& category, const std::string& name,
                                 const GxDictionary* properties) {
    // The category becomes a prefix: "game" and "levelUp" arrive as "game_levelUp". If the
    // properties can't be converted to JSON, the whole event is skipped.
    if (const JavaObject* json = JavaConverter::convert(properties)) {
        JavaObject::CallStaticMethod(javaClass, "reportEvent", "(Ljava/lang/String;Lorg/json/JSONObject;)V",
                                     JavaString(category + "_" + name).data(), json->getObject());
    }
}

void AnalyticsService::logPurchaseReport(const std::string& productId, double price) {
    gxLog("reportPurchase : reportPurchase(%s, %f)", productId.c_str(), price);
}
