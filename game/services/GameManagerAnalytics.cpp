/*
 * Passes each analytics call on to the registered services, so callers need not know which ones
 * there are. initAnalyticsService has to run first: until then the list is empty and events go
 * nowhere, without an error. Starting and ending a session also resume and pause the online core.
 */
#include "services/GameManager.h"

#include "ext/RHDict.h"
#include "online/GameServices.h"
#include "platform/AdjustAnalytics.h"
#include "platform/AmplitudeAnalytics.h"
#include "platform/FacebookAnalytics.h"

void GameManager::initAnalyticsService() {
    // Assigning replaces the list, so a second call registers no service twice.
    analyticsServices_ = {AmplitudeAnalytics::get(), AdjustAnalytics::get(), FacebookAnalytics::get()};
}

void GameManager::startGameSession() {
    // exchange sets the flag and returns its old value: of two starts in a row, the second only
    // resumes the core.
    if (!std::exchange(gameSessionStarted_, true)) {
        gxLog("startGameSession");
        for (IAnalyticsService* service : analyticsServices_)
            service->startSession();
    }
    game::Core::resume();
}

void GameManager::endGameSession() {
    gxLog("endGameSession");
    // Lets the next start open a new session.
    gameSessionStarted_ = false;
    for (IAnalyticsService* service : analyticsServices_)
        service->endSession();
    game::Core::pause();
}

void GameManager::logNavigationEvent(const std::string& screenName) {
    gxLog("logNavigationEvent %s", screenName.c_str());
    for (IAnalyticsService* service : analyticsServices_)
        service->logNavigationEvent(screenName);
}

void GameManager::logGameEvent(const std::string& name, GxDictionary* properties) {
    gxLog("logGameEvent %s", name.c_str());
    for (IAnalyticsService* service : analyticsServices_)
        service->logGameEvent(name, properties);
}

void GameManager::logGameEvent(const std::string& name,
                               std::initializer_list<std::pair<std::string, std::string>> properties) {
    const RHDict texts = RHDict::create();
    for (const auto& [key, text] : properties)
        texts.setString(key, text);
    // Passing a dictionary picks the overload above, which does the logging and the loop.
    logGameEvent(name, texts);
}

void GameManager::logSocialEvent(const std::string& name, const std::string& value) {
    gxLog("logSocialEvent %s", name.c_str());
    for (IAnalyticsService* service : analyticsServices_)
        service->logSocialEvent(name, value);
}

void GameManager::logPurchase(const std::string& productId, double price, tulvex::QVTransaction* transaction) {
    gxLog("logPurchase %s", productId.c_str());
    for (IAnalyticsService* service : analyticsServices_)
        service->logPurchase(productId, price, transaction);
}
